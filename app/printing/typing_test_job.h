#pragma once

#include <vector>

#include "app/shell/product_font.h"
#include "framework/platform/drawing/flow_string.h"
#include "framework/platform/printing/print_job.h"

class SSessionDob;

// A typing test on paper: its figures, the text that was to be typed, and what the student made of
// it, with his errors in red.
class SPrintTest : public SPrintJob {
 public:
  enum class Kind { kDareZovez, kRadeduvezOrididu };  // only the first one has a speed
  // `isNamed`: with student and class.
  SPrintTest(const SSessionDob& session, Kind kind, bool isNamed);

  bool Prepare(SPageLayout& layout) override;
  bool BeginDocument(SPageLayout& layout, SPrinterPort& port) override;
  bool HasNextPage(int16_t page, SPageLayout& layout, SPrinterPort& port) override;
  void DrawHeaderFooter(int16_t page, const SRect& header, const SRect& footer, SPrinterPort& port,
                        SPageLayout& layout) override;
  bool PrintPage(int16_t page, SPrinterPort& port) override;

 private:
  struct Figure {
    STextId label;
    SString value;
    SString goal;
  };
  // With the errors underlined.
  class WorkFlow : public SFlowString {
   public:
    void SetWork(const SSessionDob& session);

   private:
    void DrawLine(SDrawObj& port, std::string_view line, int offset, int32_t lineHeight, int32_t x,
                  int32_t y) override;
    std::vector<bool> wrong_;
  };

  std::vector<Figure> GetFigures() const;
  int32_t DrawFigures(SPrinterPort& port, const SRect& page) const;  // answers where they end
  void FlowPage(int16_t page, SPrinterPort& port);

  const SSessionDob& session_;
  const Kind kind_;
  const bool isNamed_;
  const SProductFont plainFont_, boldFont_, captionFont_;
  SFlowString textCaption_, text_, workCaption_;
  WorkFlow work_;
  int16_t nextPage_ = 1;
};
