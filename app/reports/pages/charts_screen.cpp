#include "app/reports/pages/charts_screen.h"

#include "app/printing/report_print_jobs.h"
#include "app/reports/loading_notice.h"
#include "app/reports/pages/own_results.h"
#include "app/reports/results_table.h"
#include "app/reports/texts.h"
#include "app/shell/screen_names.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/key_codes.h"

namespace {

enum ControlId : uint16_t { kGraphs, kBack };
enum Layer { kGroundLayer, kButtonLayer, kBackLayer, kScrollBarLayer, kMaskLayer = 5 };

constexpr int32_t kWidestName = 200;
constexpr int32_t kTop = 145, kBottom = 365, kRowHeight = 22;
constexpr int32_t kListFrame = 2;  // which every list keeps free around its rows

// Where the art has its columns, and which column of the printed table each of them shows.
struct Column {
  int32_t left;
  int32_t right;
  int source;
};
constexpr Column kColumns[] = {{63, 107, 0},   {115, 175, 1}, {180, 217, 2}, {219, 254, 3},
                               {257, 303, 10}, {305, 349, 6}, {351, 396, 5}, {399, 435, 7},
                               {439, 472, 8},  {481, 521, 9}, {530, 558, 4}};

class ChartItem : public ICtrlListItem {
 public:
  explicit ChartItem(const SixStringRecord& row) {
    const auto& source = GetReportTable(ReportKind::kCharts).columns;
    for (const Column& column : kColumns) texts_.push_back(source[column.source].getText(row));
  }

  SString GetText() const override { return texts_[0]; }
  void Draw(const SRect& row, SDrawObj& port, bool, ICtrlList&, bool) override {
    port.SetTextColor(kBlack);
    for (size_t i = 0; i < texts_.size(); ++i) {
      port.DrawTextInRect(texts_[i], {kColumns[i].left, row.top, kColumns[i].right, row.bottom},
                          kTextCenter | kTextVCenter | kTextSingleLine | kTextNoClip);
    }
  }

 private:
  std::vector<SString> texts_;
};

}  // namespace

// --- The table

ChartList::ChartList() {
  SetSelectable(false);
  SetAcceptsFocus(false);
  SetFixedRowHeight(kRowHeight);
}

bool ChartList::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  if (code != kKeyUp && code != kKeyDown) return ICtrlList::KeyDown(code, event, ch);
  SetScrollPos(kVertical, GetScrollPos(kVertical) + (code == kKeyUp ? -1 : 1));
  return true;
}

// --- The screen

SChartsScreen::SChartsScreen(SScreenContainer* host) : STPWScreen(host, screen::kCharts) {}

void SChartsScreen::Started() {
  if (!GetContainer()) return;
  ground_.ShowFrame(SDatFileManager::GetPoolAnimation("SPR_BACKGROUND", true), 0);
  ground_.SetContainer(GetContainer());
  SetUpHead();
  SetUpButton(graphs_, kGraphs, "BTN_GRAPHS", 'g');
  SetUpButton(back_, kBack, "BTN_BACKTOPROGRAM", 'm');
  if (Options().allowPrinting) SetUpNavButtons(kNavPrint, kButtonLayer);
  back_.TakeFocus();
  SetUpScrollBar();
}

void SChartsScreen::SetUpHead() {
  const auto setUp = [this](STextSob& text, const SRect& rect, const SString& value, HAlign align) {
    text.SetupStyled(rect, value, headFont_, kBlack, align, VAlign::kMiddle);
    text.SetLayer(kButtonLayer);
    text.SetContainer(GetContainer());
  };
  SString name = GetOwnName();
  {
    const SDrawState state(*GetPort());
    GetPort()->SetFont(headFont_);
    GetPort()->FitTextWithEllipsis(name, kWidestName, kEllipsisEnd);
  }
  setUp(name_, {92, 39, 342, 59}, name, HAlign::kLeft);
  setUp(accuracy_, {438, 39, 478, 59}, SString().Format("%d%%", App().GetProgress().accuracy.value),
        HAlign::kCenter);
  setUp(speed_, {557, 39, 587, 59}, SString().Format("%d", App().GetProgress().speed.value),
        HAlign::kCenter);
}

void SChartsScreen::SetUpButton(SSobRODibButton& button, uint16_t id, const char* art, char key) {
  button.SetId(id);
  button.SetReceiver(this);
  button.SetShortcutKey(kModAlt | CharToKeyCode(key));
  button.SetHintPlace(kHintOnButton);
  button.SetAnimation(SDatFileManager::GetPoolAnimation(art, true));
  button.SetLayer(id == kBack ? kBackLayer : kButtonLayer);
  button.SetContainer(GetContainer());
}

void SChartsScreen::SetUpScrollBar() {
  scrollBar_.SetAnimation(SDatFileManager::GetPoolAnimation("SCROLLBAR", true));
  // The arrows are small, so what surrounds them belongs to them.
  scrollBar_.SetShape({{588, 139}, {621, 139}, {598, 341}, {565, 341}},
                      {{597, 113}, {624, 113}, {624, 132}, {597, 132}},
                      {{573, 342}, {599, 342}, {599, 361}, {573, 361}});
  scrollBar_.SetLayer(kScrollBarLayer);
  scrollBar_.SetContainer(GetContainer());
  scrollBarMask_.ShowFrame(SDatFileManager::GetPoolAnimation("SPR_SCROLLBARMASK", true), 0);
  scrollBarMask_.SetLayer(kMaskLayer);
  scrollBarMask_.SetContainer(GetContainer());

  chart_.SetBoundsAndFont(
      {kColumns[0].left, kTop - kListFrame, std::end(kColumns)[-1].right, kBottom + kListFrame},
      rowFont_);
  chart_.AttachScrollBar(kVertical, &scrollBar_);
  chart_.SetLayer(kButtonLayer);
  chart_.SetContainer(GetContainer());
}

void SChartsScreen::Opened() {
  if (GetContainer()) {
    const SLoadingNotice notice(*this, kBlack);
    rows_ = QueryOwnResults();
  }
  for (const SixStringRecord& row : rows_) chart_.AddItem(std::make_unique<ChartItem>(row));
  STPWScreen::Opened();
}

int SChartsScreen::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  return chart_.KeyDown(code, event, ch) ? kKeyHandled : STPWScreen::KeyDown(code, event, ch);
}

bool SChartsScreen::KeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) {
  return chart_.HandleKeyRepeat(code, event, ch, count) ||
         STPWScreen::KeyRepeat(code, event, ch, count);
}

bool SChartsScreen::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (code != kNotifyActivated || (id != kGraphs && id != kBack)) {
    return STPWScreen::ReceiveCtrlNotify(id, code);
  }
  GoTo(id == kGraphs ? screen::kGraphs : screen::kMain);
  return true;
}

void SChartsScreen::Print() {
  constexpr int32_t kTitleHeight = 40;  // of three lines
  const SProductFont titleFont(9), cellFont(10, 0);
  SProgressResultsTable table(ReportKind::kCharts);
  table.SetupForPaper(titleFont, cellFont);
  table.SetRowHeight(0, kTitleHeight);
  table.SetResults(rows_);

  const SString title = text::kStudentChart;
  const SString student = WithLabel(text::kStudent, GetOwnName());
  SString speed, accuracy;
  speed.FormatArgs(text::kSpeedGoal, std::to_string(App().GetProgress().speed.value));
  accuracy.FormatArgs(text::kAccuracyGoal, std::to_string(App().GetProgress().accuracy.value));
  const SString subject = student + "\n" + speed + "    " + accuracy;
  STeacherOptionsTableJob(GetPrintTitle(title), table, GetPrintHeading(title, subject)).Print();
}
