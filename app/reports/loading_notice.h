#pragma once

#include "app/shell/product_font.h"
#include "framework/media/objects/text_sob.h"
#include "framework/media/screens/sob_screen.h"

// "Loading Data..." in the middle of a screen, for as long as the object lives. It is seen at once,
// so the work may follow without a pass of the event loop.
class SLoadingNotice {
 public:
  SLoadingNotice(SSobScreen& screen, SColor color);

 private:
  const SProductFont font_{16};
  STextSob text_;
};
