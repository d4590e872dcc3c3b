#pragma once

#include "framework/foundation/string.h"
#include "framework/media/objects/sob.h"

// One line of white text. Where it is too long for its bounds it ends in "...".
class SElipTextSob : public SSob {
 public:
  void Create(const SRect& bounds, uint16_t fontId);  // who acquired the font keeps it
  void SetText(const SString& text) { Change(text_, text); }
  const SString& GetText() const { return text_; }

  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  SString text_;
  uint16_t fontId_ = 0;
};
