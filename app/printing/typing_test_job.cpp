#include "app/printing/typing_test_job.h"

#include <algorithm>

#include "app/printing/report_print_jobs.h"
#include "app/printing/texts.h"
#include "app/typing/error_marks.h"
#include "data/database/texts.h"
#include "data/objects/session_dob.h"

namespace {

constexpr STextId kActivityTexts[] = {text::kDareZovez, text::kRadeduvezOrididu};  // by Kind

constexpr int32_t kGap = 20;  // above the texts

SString Number(int value) { return std::to_string(value); }
SString Goal(const SString& value) { return SString().FormatArgs(text::kGoalNote, value); }

int16_t GetSize(const SSessionDob& session) { return session.textSize == 1 ? 16 : 12; }

}  // namespace

SPrintTest::SPrintTest(const SSessionDob& session, Kind kind, bool isNamed)
    : SPrintJob(GetPrintTitle(kActivityTexts[static_cast<int>(kind)])),
      session_(session),
      kind_(kind),
      isNamed_(isNamed),
      plainFont_(GetSize(session), 0),
      boldFont_(GetSize(session)),
      captionFont_(GetSize(session), kBold | kUnderline) {
  const int lineCount = std::min(session.stringsToType.GetCount(), session.typedStrings.GetCount());
  SString text;
  for (int i = 0; i < lineCount; ++i) text += session.stringsToType[i] + "\r";
  textCaption_.SetText(text::kTheText);
  text_.SetText(text);
  workCaption_.SetText(text::kStudentsWork);
  work_.SetWork(session);
}

void SPrintTest::WorkFlow::SetWork(const SSessionDob& session) {
  const SErrorList errors = CompareForPrint(session);
  SString text;
  for (const SString& line : session.typedStrings) text += line + "\r";
  MarkOmissions(text, errors);
  wrong_ = FindWrongCharacters(text, errors);
  SetText(text);
}

void SPrintTest::WorkFlow::DrawLine(SDrawObj& port, std::string_view line, int offset, int32_t,
                                    int32_t x, int32_t y) {
  DrawErrors(port, line, wrong_, offset, {x, y}, {.width = 1, .offset = -1});
}

// --- The pages

bool SPrintTest::Prepare(SPageLayout& layout) {
  layout.leftMargin = layout.rightMargin = 0.75;
  layout.header = {.text = GetPrintHeading(kActivityTexts[static_cast<int>(kind_)]),
                   .alignment = HAlign::kCenter};
  layout.footer = {.alignment = HAlign::kCenter};
  return true;
}

bool SPrintTest::BeginDocument(SPageLayout&, SPrinterPort&) {
  for (SFlowString* flow :
       {&textCaption_, &text_, &workCaption_, static_cast<SFlowString*>(&work_)}) {
    flow->Restart();
  }
  nextPage_ = 1;
  return true;
}

bool SPrintTest::HasNextPage(int16_t, SPageLayout&, SPrinterPort&) { return !work_.IsDone(); }

void SPrintTest::DrawHeaderFooter(int16_t page, const SRect& header, const SRect& footer,
                                  SPrinterPort& port, SPageLayout& layout) {
  layout.footer.showPageNumber = page > 1;
  SPrintJob::DrawHeaderFooter(page, header, footer, port, layout);
}

bool SPrintTest::PrintPage(int16_t page, SPrinterPort& port) {
  // The user may have asked for a later page: what comes before it is drawn where nobody sees it.
  port.PushClip();
  port.ClipTo(SRect());
  while (nextPage_ < page) FlowPage(nextPage_++, port);
  port.PopClip();
  if (page > 1 && work_.IsDone()) return false;
  FlowPage(nextPage_++, port);
  return true;
}

// The texts go on where the page before ended.
void SPrintTest::FlowPage(int16_t page, SPrinterPort& port) {
  SRect rest = GetPageRect();
  const int32_t top = rest.top;
  if (page == 1) rest.top = DrawFigures(port, rest) + kGap;
  const std::pair<SFlowString*, uint16_t> flows[] = {{&textCaption_, captionFont_},
                                                     {&text_, plainFont_},
                                                     {&workCaption_, captionFont_},
                                                     {&work_, plainFont_}};
  for (const auto& [flow, font] : flows) {
    if (flow->IsDone()) continue;
    if (flow == &workCaption_ && rest.top != top) rest.top += kGap;
    port.SetFont(font);
    port.SetTextColor(0);
    if (flow->DrawNext(rest, HAlign::kLeft, port, &rest)) return;
  }
}

// --- The figures

std::vector<SPrintTest::Figure> SPrintTest::GetFigures() const {
  std::vector<Figure> figures;
  if (isNamed_) {
    figures.push_back({text::kStudentLabel, session_.studentName, ""});
    figures.push_back({text::kClassLabel, session_.className, ""});
  }
  figures.push_back({text::kMissionLabel, Number(session_.lesson), ""});
  figures.push_back({text::kDateLabel, session_.date, ""});
  figures.push_back({text::kAccuracyLabel, Number(session_.accuracy) + "%",
                     Goal(Number(session_.accGoal) + "%")});
  if (kind_ == Kind::kDareZovez) {
    figures.push_back({text::kSpeedLabel, Number(session_.wpm), Goal(Number(session_.wpmGoal))});
  }
  if (session_.numWordsGoal > 0) {
    figures.push_back({text::kWordsTypedLabel, Number(session_.numberOfWordsTyped),
                       Goal(Number(session_.numWordsGoal))});
  }
  figures.push_back({text::kErrorsLabel, Number(session_.errors), ""});
  figures.push_back({text::kErrorsRemainingLabel, Number(session_.errorsRemaining), ""});
  return figures;
}

int32_t SPrintTest::DrawFigures(SPrinterPort& port, const SRect& page) const {
  const std::vector<Figure> figures = GetFigures();
  port.SetFont(boldFont_);
  port.SetTextColor(0);
  int32_t valueLeft = 0;
  for (const Figure& figure : figures) {
    valueLeft = std::max(valueLeft, port.GetTextWidth(SString(figure.label).view()));
  }
  valueLeft += page.left + 10;
  const int32_t goalLeft = valueLeft + (session_.textSize == 1 ? 100 : 70);
  int32_t y = page.top;
  for (const Figure& figure : figures) {
    port.DrawTextAt(SString(figure.label).view(), page.left, y);
    port.DrawTextAt(figure.value.view(), valueLeft, y);
    port.DrawTextAt(figure.goal.view(), goalLeft, y);
    y += port.GetCurrentFontMetrics().lineHeight;
  }
  return y;
}
