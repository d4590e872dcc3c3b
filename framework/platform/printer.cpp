#include "framework/platform/printer.h"

#include <algorithm>
#include <utility>

#include "framework/platform/print_dialogs.h"
#include "host/desktop/desktop.h"

namespace {

constexpr double kPointsPerInch = 72;

int32_t ToPoints(double inches) { return static_cast<int32_t>(inches * kPointsPerInch); }

}  // namespace

SPrinter::SPrinter() : paper_(host::Desktop::Current().GetPrinter().GetPaper()) {}

bool SPrinter::IsReady() const { return paper_.width > 0 && paper_.height > 0; }

// The sheet is turned counter-clockwise, and its printable part with it.
void SPrinter::SetLandscape(bool landscape) {
  if (std::exchange(landscape_, landscape) == landscape) return;
  const host::Rect& part = paper_.printable;
  if (landscape) {
    paper_.printable = {part.top, paper_.width - part.right, part.bottom, paper_.width - part.left};
  } else {
    paper_.printable = {paper_.height - part.bottom, part.left, paper_.height - part.top,
                        part.right};
  }
  std::swap(paper_.width, paper_.height);
}

bool SPrinter::ShowPrintSetup() { return IsReady() && RunPrintSetupDialog(*this); }
bool SPrinter::ShowPrintDialog(SPrintRange& range) {
  return IsReady() && RunPrintDialog(*this, range);
}

SRect SPrinter::GetUnprintableMargins() const {
  const host::Rect& part = paper_.printable;
  return {part.left, part.top, paper_.width - part.right, paper_.height - part.bottom};
}

SPrinter::Bands SPrinter::GetBands(const SPageLayout& layout) const {
  int32_t left = ToPoints(layout.leftMargin);
  int32_t right = ToPoints(layout.rightMargin);
  int32_t headerBottom = ToPoints(layout.topMargin);
  int32_t headerTop = std::min(headerBottom, ToPoints(layout.header.distance));
  int32_t footerTop = ToPoints(layout.bottomMargin);  // from the bottom for now
  int32_t footerBottom = std::min(footerTop, ToPoints(layout.footer.distance));
  if (!layout.ignorePrintableArea) {
    // What would begin beyond the printable part moves into it, whole.
    const SRect margins = GetUnprintableMargins();
    left = std::max(left, margins.left);
    right = std::max(right, margins.right);
    const int32_t down = std::max(margins.top - headerTop, 0);
    const int32_t up = std::max(margins.bottom - footerBottom, 0);
    headerTop += down;
    headerBottom += down;
    footerTop += up;
    footerBottom += up;
  }
  return {left,         paper_.width - right,      headerTop,
          headerBottom, paper_.height - footerTop, paper_.height - footerBottom};
}

SRect SPrinter::GetHeaderRect(const SPageLayout* layout) const {
  if (!layout) return {};
  const Bands bands = GetBands(*layout);
  return {bands.left, bands.headerTop, bands.right, bands.headerBottom};
}

SRect SPrinter::GetFooterRect(const SPageLayout* layout) const {
  if (!layout) return {};
  const Bands bands = GetBands(*layout);
  return {bands.left, bands.footerTop, bands.right, bands.footerBottom};
}

SRect SPrinter::GetContentRect(const SPageLayout* layout) const {
  if (!layout) return GetPageRect();
  const Bands bands = GetBands(*layout);
  return {bands.left, bands.headerBottom, bands.right, bands.footerTop};
}

SPrinter& GetSharedPrinter() {
  static SPrinter printer;
  return printer;
}
