// Jobs of one page that show one picture, as large as it fits.
#pragma once

#include "framework/platform/printing/print_job.h"

class SDib;
class SOffscreenPort;

class SPrintPictureJob : public SPrintJob {
 public:
  // The title stands above the picture; `footerDate` is made of SDateFormat bits.
  SPrintPictureJob(const SString& title, uint32_t footerDate);

  // Where the picture lies when it doesn't fill the page.
  void SetAlignment(HAlign horizontal) { horizontal_ = horizontal; }
  void SetAlignment2(VAlign vertical) { vertical_ = vertical; }

  bool Prepare(SPageLayout& layout) override;

 protected:
  SRect FitIntoPage(const SSize& size) const;

 private:
  const uint32_t footerDate_;
  HAlign horizontal_ = HAlign::kCenter;
  VAlign vertical_ = VAlign::kTop;
};

class SPrintDibJob : public SPrintPictureJob {
 public:
  explicit SPrintDibJob(SDib* picture, const SString& title = SString(), uint32_t footerDate = 0)
      : SPrintPictureJob(title, footerDate), picture_(picture) {}

  bool Prepare(SPageLayout& layout) override;
  bool PrintPage(int16_t page, SPrinterPort& port) override;

 private:
  SDib* picture_;
};

// What a screen shows.
class SPrintScreenJob : public SPrintPictureJob {
 public:
  explicit SPrintScreenJob(SOffscreenPort* screen, const SString& title = SString(),
                           uint32_t footerDate = 0)
      : SPrintPictureJob(title, footerDate), screen_(screen) {}

  bool Prepare(SPageLayout& layout) override;
  bool PrintPage(int16_t page, SPrinterPort& port) override;

 private:
  SOffscreenPort* screen_;
};
