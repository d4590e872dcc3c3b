#include "app/reports/pages/graphs_screen.h"

#include "app/printing/report_print_jobs.h"
#include "app/reports/graphs/graph_print_job.h"
#include "app/reports/loading_notice.h"
#include "app/reports/pages/own_results.h"
#include "app/reports/texts.h"
#include "app/shell/course.h"
#include "app/shell/screen_names.h"
#include "app/teacher/texts.h"
#include "framework/controls/boxes/message_box_screens.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/screens/screen_dialog.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/key_codes.h"
#include "maker/people/options_files.h"

namespace {

enum ControlId : uint16_t { kBack, kPrint, kCharts, kPlot, kType };
constexpr int kButtonLayer = 1, kPopupLayer = 2;

// What can be shown.
struct Measure {
  int16_t SixStringRecord::*value;
  STextId axisTitle;
  bool hasPercentScale = false;
};
constexpr Measure kMeasures[] = {
    {&SixStringRecord::lessonAccuracy, text::kAccuracyAxis, true},
    {&SixStringRecord::lessonSpeed, text::kSpeedAxis},
    {&SixStringRecord::rodururu, text::kPercentAxis},
    {&SixStringRecord::zidoviduziDadeva, text::kPercentAxis},
    {&SixStringRecord::dareZovezAccuracy, text::kAccuracyAxis, true},
    {&SixStringRecord::dareZovezSpeed, text::kSpeedAxis},
    {&SixStringRecord::radeduvezOrididu, text::kPercentAxis},
    {&SixStringRecord::zivAdavevi, text::kScoreAxis},
};
static_assert(std::size(kMeasures) == std::size(text::kGraphMeasures) &&
              std::size(kMeasures) == std::size(text::kGraphTitles) &&
              std::size(kMeasures) == std::size(text::kGraphTitlesWithName));
constexpr int kLessonSpeed = 1;

// The table of screens can't tell the screen whose graphs it shows.
class SGraphsDialog : public SScreenDialog {
 public:
  explicit SGraphsDialog(SReportSelection chosen)
      : SScreenDialog(screen::kGraphs), chosen_(std::move(chosen)) {}

 private:
  bool LoadScreen() override {
    StartScreen(std::make_unique<SGraphsScreen>(this, chosen_));
    return SScreenDialog::LoadScreen();
  }

  const SReportSelection chosen_;
};

}  // namespace

void RunGraphsDialog(const SReportClass& reportClass, const SLoginNameObj& student) {
  SGraphsDialog({reportClass, student}).DoModal();
}

struct SGraphsScreen::StudentLook {
  SSprite ground, groundDetail, buttonStrip;
  SSobROAnimButton charts, back;
  STextSob name;
};

struct SGraphsScreen::TeacherLook {
  SImageSob ground{MessageBoxBackground()};
  SFrameSob frame{gMsgBoxStyle.frame, gMsgBoxStyle.frameState};
  SBoxButton print, back;
};

SGraphsScreen::SGraphsScreen(SScreenContainer* host, std::optional<SReportSelection> chosen)
    : STPWScreen(host, screen::kGraphs), chosen_(std::move(chosen)) {
  watchesCapsLock_ = false;
}
SGraphsScreen::~SGraphsScreen() = default;

// --- Building

void SGraphsScreen::Started() {
  if (!GetContainer()) return;
  IsTeachers() ? SetUpTeacherLook() : SetUpStudentLook();
  graph_.SetTransparent(!IsTeachers());
  graph_.SetContainer(GetContainer());
}

void SGraphsScreen::SetUpStudentLook() {
  studentLook_ = std::make_unique<StudentLook>();
  StudentLook& look = *studentLook_;
  const auto show = [this](SSprite& sprite, const char* art) {
    sprite.ShowFrame(SDatFileManager::GetPoolAnimation(art, true), 0);
    sprite.SetContainer(GetContainer());
  };
  show(look.ground, "SPR_BACKGROUND");
  show(look.groundDetail, "SPR_BACKGROUND_EXTRA");
  show(look.buttonStrip, "SPR_BUTTONS_UP");

  // The strip shows the buttons at rest.
  const auto setUp = [this](SSobROAnimButton& button, uint16_t id, const SString& art,
                            uint16_t key) {
    const auto find = [&](const char* state) {
      return SDatFileManager::GetPoolAnimation(art + state, true);
    };
    button.SetId(id);
    button.SetReceiver(this);
    button.SetShortcutKey(key);
    button.SetHintPlace(kHintOnButton);
    button.SetDownAnimation(find("_DOWN"));
    button.SetCursorOverAnimation(find("_CURSOROVER"));
    button.SetFocusAnimation(find("_FOCUS"));
    button.SetLayer(kButtonLayer);
    button.SetContainer(GetContainer());
  };
  setUp(look.charts, kCharts, "BTN_CHARTS", kModAlt | kModShift | CharToKeyCode('h'));
  setUp(look.back, kBack, "BTN_BACK", kModAlt | CharToKeyCode('m'));
  SetUpNavButtons(kNavPrint, kButtonLayer);

  look.name.SetupStyled({45, 70, 600, 90}, GetOwnName(), nameFont_, kBlack, HAlign::kCenter,
                        VAlign::kMiddle);
  look.name.SetContainer(GetContainer());
  SetUpPopup(plot_, kPlot, {}, {115, 37, 315, 62}, text::kGraphMeasures);
  SetUpPopup(type_, kType, {}, {506, 37, 576, 62}, text::kGraphTypes);
}

void SGraphsScreen::SetUpTeacherLook() {
  teacherLook_ = std::make_unique<TeacherLook>();
  TeacherLook& look = *teacherLook_;
  const SRect all({0, 0}, GetSize());
  look.ground.SetBounds(all);
  look.frame.SetBounds(all);
  look.ground.SetContainer(GetContainer());
  look.frame.SetContainer(GetContainer());
  SetUpPopup(plot_, kPlot, text::kGraphPlot, {50, 14, 300, 39}, text::kGraphMeasures);
  SetUpPopup(type_, kType, text::kGraphType, {340, 14, 500, 39}, text::kGraphTypes);

  look.print.AddTo(*this, kPrint, text::kPrintButton, {455, 400, 535, 426}, listFont_);
  look.back.AddTo(*this, kBack, text::kBackButton, {545, 400, 625, 426}, listFont_);
  look.back.TakeFocus();
}

void SGraphsScreen::SetUpPopup(STPWTOPopup& popup, uint16_t id, STextId title, const SRect& rect,
                               std::span<const STextId> items) {
  popup.Create(title, rect, listFont_);
  for (const STextId item : items) popup.AddItem(item);
  popup.SetId(id);
  popup.SetReceiver(this);
  popup.SetLayer(kPopupLayer);
  popup.SetContainer(GetContainer());
}

// --- The results

void SGraphsScreen::Opened() {
  if (!GetContainer()) return;
  {
    const SLoadingNotice notice(*this, IsTeachers() ? box_look::kText : kBlack);
    FindStudent();
  }
  FillValues();
  ShowGraph();
}

// The goals of a student may differ from those that hold for everybody.
void SGraphsScreen::FindStudent() {
  if (!IsTeachers()) {
    studentName_ = GetOwnName();
    options_.CopyFrom(Options());
    rows_ = QueryOwnResults();
    return;
  }
  const SLoginNameObj& student = chosen_->student.value();
  studentName_ = student.GetDisplayName();
  AccessTeacherOptionsFile(App().GetStore(), &chosen_->reportClass.login, &student, options_);
  rows_ = App().GetReports().QueryCurrentStudentResults(*chosen_, true);
}

// The game keeps what was shown last.
void SGraphsScreen::FillValues() {
  SArray<int16_t> values(-1);
  values.SetSize(kMissionCount);
  for (const SixStringRecord& row : rows_) {
    if (row.mission < 1 || row.mission > kMissionCount) continue;
    values[row.mission - 1] = row.*kMeasures[plot_.GetValue()].value;
  }
  App().GetGame().Set(App().GetGame().studGraphData, values);
}

void SGraphsScreen::ShowGraph() {
  data_.SetBounds(IsTeachers() ? SRect(40, 44, 600, 386) : SRect(45, 85, 600, 375));
  SetUpGraph(data_, IsTeachers());
  graph_.SetGraphData(&data_);
}

void SGraphsScreen::SetUpGraph(SStudentGraphData& graph, bool withName) const {
  const Measure& measure = kMeasures[plot_.GetValue()];
  graph.SetGraphType(type_.GetValue() == 0 ? FourCode("bara") : FourCode("lina"));
  graph.SetMissionCount(GetLastMission(options_));
  graph.SetPercentScale(measure.hasPercentScale);
  graph.SetTitle(BuildTitle(withName));
  graph.SetCategoryAxisTitle(text::kMissionsAxis);
  graph.SetValueAxisTitle(measure.axisTitle);
  graph.SetShowLegend(false);
}

// The first two measures have a goal, which stands in a line of its own.
SString SGraphsScreen::BuildTitle(bool withName) const {
  const int measure = plot_.GetValue();
  const STeacherOptionsGameDob& goals = options_.gameOptions;
  const SString goal =
      std::to_string(measure == kLessonSpeed ? goals.speed.value : goals.accuracy.value);
  SString title;
  if (withName) {
    title.FormatArgs(text::kGraphTitlesWithName[measure], studentName_, goal);
  } else {
    title.FormatArgs(text::kGraphTitles[measure], goal);
  }
  return title;
}

// --- Input

bool SGraphsScreen::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (code == kNotifyActivated && id == kBack) {
    Leave();
  } else if (code == kNotifyActivated && id == kPrint) {
    Print();
  } else if (code == kNotifyActivated && id == kCharts) {
    GoTo(screen::kCharts);
  } else if (code == kNotifyValueChanged && (id == kPlot || id == kType)) {
    FillValues();
    ShowGraph();
  } else {
    return STPWScreen::ReceiveCtrlNotify(id, code);
  }
  return true;
}

void SGraphsScreen::Leave() {
  if (IsTeachers()) {
    GetHost()->EndModal(0);
  } else {
    GoTo(screen::kMain);
  }
}

// On paper nothing but the title tells whose graph it is.
void SGraphsScreen::Print() {
  SStudentGraphData paper;
  SetUpGraph(paper, true);
  SGraphPrintJob(GetPrintTitle(text::kStudentGraph), paper).Print();
}
