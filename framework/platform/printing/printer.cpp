#include "framework/platform/printing/printer.h"

#include <algorithm>

#include "framework/platform/application.h"
#include "framework/platform/printing/print_dialogs.h"
#include "host/desktop/desktop.h"

namespace {

constexpr double kPointsPerInch = 72;

int32_t ToPoints(double inches) { return static_cast<int32_t>(inches * kPointsPerInch); }

// --- The user's choice

constexpr char kSection[] = "PRINT";
constexpr char kQueueKey[] = "PRINTER";
constexpr char kPaperKey[] = "PAPER";  // empty: whatever the queue holds

SPrinterChoice RecallChoice() {
  SPrinterChoice choice{host::Desktop::Current().GetPrinter().FindQueues()};
  choice.paper = choice.queues.front().paper;
  if (!TheApp()) return choice;
  SPrefFile& prefs = TheApp()->GetPrefs();
  const SString queueName = prefs.GetValueOr(kSection, kQueueKey, "");
  const auto queue = std::ranges::find(choice.queues, queueName.view(), &host::PrintQueue::name);
  if (queue == choice.queues.end()) return choice;

  choice.queue = static_cast<int32_t>(queue - choice.queues.begin());
  choice.paper = queue->paper;
  const SString paperName = prefs.GetValueOr(kSection, kPaperKey, "");
  for (const host::Paper& paper : GetPapersOf(*queue)) {
    if (GetPaperName(paper).CompareNoCase(paperName) == 0) choice.paper = paper;
  }
  return choice;
}

// Answers the chosen queue with the chosen paper in it.
host::PrintQueue KeepChoice(const SPrinterChoice& choice) {
  host::PrintQueue queue = choice.queues[choice.queue];
  const SString paperName = choice.paper == queue.paper ? SString() : GetPaperName(choice.paper);
  queue.paper = choice.paper;
  if (!TheApp()) return queue;
  SPrefFile& prefs = TheApp()->GetPrefs();
  // A server that is away today must not make us forget the printer.
  if (queue.name.empty() && !prefs.GetValueOr(kSection, kQueueKey, "").IsEmpty()) return queue;
  prefs.SetValue(kSection, kQueueKey, queue.name);
  prefs.SetValue(kSection, kPaperKey, paperName);
  return queue;
}

}  // namespace

bool SPrinter::IsReady() const { return queue_.paper.width > 0 && queue_.paper.height > 0; }

bool SPrinter::ShowPrintSetup() {
  if (!IsReady()) return false;
  SPrinterChoice choice = RecallChoice();
  if (!RunPrintSetupDialog(choice, landscape_)) return false;
  queue_ = KeepChoice(choice);
  return true;
}

bool SPrinter::ShowPrintDialog(SPrintRange& range) {
  if (!IsReady()) return false;
  SPrinterChoice choice = RecallChoice();
  if (!RunPrintDialog(choice, range)) return false;
  queue_ = KeepChoice(choice);
  return true;
}

// --- The page

// The sheet is turned counter-clockwise, and its printable part with it.
host::Paper SPrinter::GetPaper() const {
  if (!landscape_) return queue_.paper;
  const auto& [width, height, part] = queue_.paper;
  return {height, width, {part.top, width - part.right, part.bottom, width - part.left}};
}

SRect SPrinter::GetPageRect() const {
  const host::Paper paper = GetPaper();
  return {0, 0, paper.width, paper.height};
}

SRect SPrinter::GetUnprintableMargins() const {
  const auto [width, height, part] = GetPaper();
  return {part.left, part.top, width - part.right, height - part.bottom};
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
  const host::Paper paper = GetPaper();
  return {left,         paper.width - right,      headerTop,
          headerBottom, paper.height - footerTop, paper.height - footerBottom};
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
