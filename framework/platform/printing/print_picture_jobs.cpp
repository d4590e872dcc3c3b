#include "framework/platform/printing/print_picture_jobs.h"

#include "framework/platform/drawing/dib.h"
#include "framework/platform/drawing/offscreen_port.h"

SPrintPictureJob::SPrintPictureJob(const SString& title, uint32_t footerDate)
    : SPrintJob(title), footerDate_(footerDate) {}

bool SPrintPictureJob::Prepare(SPageLayout& layout) {
  layout.header.text = GetTitle();
  layout.footer.dateFormat = footerDate_;
  return true;
}

SRect SPrintPictureJob::FitIntoPage(const SSize& size) const {
  SRect place({0, 0}, size);
  ScaleRectToFit(&place, GetPageRect(), horizontal_, vertical_);
  return place;
}

bool SPrintDibJob::Prepare(SPageLayout& layout) {
  return SPrintPictureJob::Prepare(layout) && picture_;
}

bool SPrintDibJob::PrintPage(int16_t, SPrinterPort& port) {
  if (picture_->Load(true)) {
    port.StretchDib(*picture_, FitIntoPage(picture_->GetRect().GetSize()), picture_->GetRect());
  }
  return true;
}

bool SPrintScreenJob::Prepare(SPageLayout& layout) {
  return SPrintPictureJob::Prepare(layout) && screen_;
}

bool SPrintScreenJob::PrintPage(int16_t, SPrinterPort& port) {
  screen_->StretchTo(port, FitIntoPage(screen_->GetRect().GetSize()), screen_->GetRect(), false);
  return true;
}
