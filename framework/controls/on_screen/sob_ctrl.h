// Controls that stand on a screen.
//
// Each is two things: a control, which holds the state and gets the window's input, and a screen
// object, which is drawn among the others. The templates here keep the two together; the classes
// that derive from them add a look.
#pragma once

#include <memory>

#include "framework/controls/behaviour/control.h"
#include "framework/controls/on_screen/shortcut_hint.h"
#include "framework/media/objects/sob.h"
#include "framework/media/screens/screen_port.h"

// What the templates have in common for all kinds of control.
namespace sob_ctrl {
// Attaches the control to the window of the object's screen, or detaches it when it is on none.
void FollowContainer(IControl& control, SSob& object);
SRect MovedTo(const SRect& rect, const SPoint& topLeft);
// From the window's client area to the screen that the object is on.
SPoint ToScreen(const SSob& object, const SPoint& point);
// Whether the pointer is, or was pressed, over something that reacts to it.
void ShowButtonCursor(const IControl& control);
}  // namespace sob_ctrl

// A control is in its window exactly while its object is on a screen. Both have the same bounds, in
// the screen's coordinates, and are visible together.
template <class Control>
class SSobCtrl : public Control, public SSob {
 public:
  using Control::GetBounds;
  using Control::IsVisible;
  using Control::SetBounds;

  ~SSobCtrl() override { SetContainer(nullptr); }

  bool HitTest(const SPoint& point) const override {
    return SSob::GetBounds().Contains(sob_ctrl::ToScreen(*this, point));
  }

  void MoveTo(const SPoint& topLeft) override {
    this->SetBounds(sob_ctrl::MovedTo(GetBounds(), topLeft));
  }

  void ContainerChanged() override { sob_ctrl::FollowContainer(*this, *this); }

  void Update(CtrlUpdate code) override {
    Control::Update(code);
    switch (code) {
      case CtrlUpdate::kBounds:
        SetObjectBounds(GetBounds());
        break;
      case CtrlUpdate::kVisible:
        Show(IsVisible());
        break;
      case CtrlUpdate::kEnabled:
      case CtrlUpdate::kLabel:
      case CtrlUpdate::kContent:
        Invalidate();
        break;
      default:
        break;
    }
  }

 protected:
  void SetObjectBounds(const SRect& bounds) {
    if (SSob::bounds_ == bounds) return;
    BeginChange();
    SSob::bounds_ = bounds;
    EndChange();
  }
};

// A control that is clicked: the pointer changes over it, and a hint can show its shortcut key.
template <class Control>
class SSobPressCtrl : public SSobCtrl<Control> {
 public:
  void SetHintPlace(const SHintPlace& place) { hintPlace_ = place; }

  void ShowShortcutHint(bool show) override {
    const bool shows = show && this->IsEnabled() && this->IsVisible();
    if (shows && !this->GetShortcutKey()) return;
    if (shows && !hint_) hint_ = std::make_unique<SSobShortcutHint>();
    if (!hint_) return;
    hint_->ShowAt(shows ? this->GetContainer() : nullptr, this->GetShortcutKey(), GetHintAnchor(),
                  hintPlace_);
  }

  void ContainerChanged() override {
    if (!this->GetContainer()) ShowShortcutHint(false);
    SSobCtrl<Control>::ContainerChanged();
  }

  void Update(CtrlUpdate code) override {
    SSobCtrl<Control>::Update(code);
    if (code != CtrlUpdate::kPressed && code != CtrlUpdate::kPointer) return;
    sob_ctrl::ShowButtonCursor(*this);
    this->Invalidate();
  }

 protected:
  // What the hint is placed against.
  virtual SRect GetHintAnchor() const { return this->GetBounds(); }

  bool IsDown() const { return this->IsPressed() && this->IsPointerInside(); }

 private:
  SHintPlace hintPlace_;
  std::unique_ptr<SSobShortcutHint> hint_;
};
