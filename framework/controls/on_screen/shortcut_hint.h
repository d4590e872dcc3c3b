#pragma once

#include <cstdint>

#include "framework/foundation/string.h"
#include "framework/media/objects/sob.h"

// Where a hint lies at its control, along one axis.
struct SHintRule {
  enum Kind {
    kCentred,
    kEndsAt,    // that many pixels from the control's left (top) edge
    kBeginsAt,  // at that part of the control's width (height)
  };
  Kind kind = kCentred;
  double value = 0;
};

struct SHintPlace {
  SHintRule horizontal{SHintRule::kBeginsAt, 2.0 / 3};
  SHintRule vertical{SHintRule::kBeginsAt, 1.0 / 2};
};

// A small yellow box with the name of a control's shortcut key, above everything else.
class SSobShortcutHint : public SSob {
 public:
  // Puts it on a screen, beside the control's rectangle and within the window; null hides it.
  void ShowAt(SSobContainer* container, uint16_t keyWord, const SRect& anchor,
              const SHintPlace& place);

  const SString& GetText() const { return text_; }
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  SString text_;
};
