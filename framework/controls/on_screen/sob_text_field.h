// What the fields on a screen share in which a text is edited: the pointer's shape, the beat of the
// caret, and drawing no more than a change has touched.
#pragma once

#include <cstdint>
#include <utility>

#include "framework/controls/on_screen/sob_ctrl.h"
#include "framework/platform/windows/cursor.h"

template <class Control>
class SSobTextField : public SSobCtrl<Control> {
 public:
  // While the button is down, the pointer is the field's wherever it goes.
  bool HitTest(const SPoint& point) const override {
    return this->IsPressed() || SSobCtrl<Control>::HitTest(point);
  }

  void Update(CtrlUpdate code) override {
    SSobCtrl<Control>::Update(code);
    if (code != CtrlUpdate::kPressed && code != CtrlUpdate::kPointer) return;
    if (this->IsPressed() || this->IsPointerInside()) {
      gIBeamCursor.Activate(kCursorLevel);
    } else {
      gIBeamCursor.Deactivate(kCursorLevel);
    }
  }

  bool GetPartRect(int index, SRect& area) override {
    if (index > 0 || pending_.IsEmpty()) return false;
    area = std::exchange(pending_, SRect()).Intersect(this->GetBounds());
    return true;
  }

 protected:
  static constexpr int32_t kDragScrollMs = 80;  // a line, while the pointer is dragged out of view

  // --- The caret
  bool IsCaretShown() const { return caretShown_; }
  // For a whole beat from now on.
  void ShowCaret() {
    caretShown_ = true;
    blinkMs_ = kBlinkMs;
  }
  // Lets that time pass. True when the caret came or went.
  bool Blink(uint32_t ms) {
    blinkMs_ -= static_cast<int32_t>(ms);
    if (blinkMs_ > 0) return false;
    blinkMs_ = kBlinkMs;
    caretShown_ = !caretShown_;
    return true;
  }
  // Whether `Tick` is called.
  void SetTimed(bool on) {
    this->SetFlags(on ? this->GetFlags() | SSob::kTimed : this->GetFlags() & ~SSob::kTimed);
  }

  // --- Drawing: what is pending is drawn at the end of the present change, or when asked for
  void AddPending(const SRect& area) { pending_.Union(area); }
  void RedrawPending() {
    this->BeginChange();
    this->EndChangeAndDraw();
  }

 private:
  static constexpr int kCursorLevel = 2;
  static constexpr int32_t kBlinkMs = 400;

  SRect pending_;
  bool caretShown_ = true;
  int32_t blinkMs_ = 0;
};
