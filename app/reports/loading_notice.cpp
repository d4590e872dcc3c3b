#include "app/reports/loading_notice.h"

#include "app/reports/texts.h"
#include "host/desktop/desktop.h"

SLoadingNotice::SLoadingNotice(SSobScreen& screen, SColor color) {
  text_.Setup({320, 231}, text::kLoadingData, font_, color, HAlign::kCenter, VAlign::kMiddle);
  text_.SetContainer(screen.GetContainer());
  screen.CopyToWindow();
  host::Desktop::Current().Present();
}
