#include "app/reports/panels/activity_report_panel.h"

#include "app/reports/texts.h"
#include "app/teacher/teacher_option_dlg_screen.h"

namespace {

const STableReport kReport = {.kind = ReportKind::kActivity,
                              .popupsTop = 69,
                              .table = {14, 97, 613, 352},
                              .title = text::kActivityReport,
                              .name = text::kActivityReport,
                              .fileName = text::kActivityReportFile,
                              .exported = text::kActivityReportExported};

enum ControlId : uint16_t { kActivity = 110, kScore };

// The items of the popup behind "All".
constexpr SActivity kActivities[] = {kRadeduvezOrididu, kZivAdavevi, kRodururu, kDareZovez,
                                     kZidoviduziDadeva};
static_assert(HasAllActivities(kActivities, {}, {kJournal}));  // it has no score

constexpr char kGap[] = "          ";

}  // namespace

SPRActivityReportPanel::SPRActivityReportPanel(SOrbTeacherOptionDlgScreen& dialog)
    : STableReportPanel(dialog, kReport) {}

void SPRActivityReportPanel::LayoutControls() {
  const SRect button = Dialog().GetLeftButtonRect();
  SRect place(button.right + 10, button.top - 35, button.right + 250, button.top - 10);
  activityPopup_.Create(SString(text::kActivity) + ":", place, Dialog().GetPopupFont());
  activityPopup_.AddItem(text::kAll);
  for (const SActivity activity : kActivities) activityPopup_.AddItem(GetActivityName(activity));
  AddControl(activityPopup_, kActivity);

  place.left = place.right + 10;
  place.right = place.left + 160;
  scorePopup_.Create(SString(text::kScore) + ":", place, Dialog().GetPopupFont());
  for (const STextId item : {text::kAll, text::kAverage, text::kHigh}) {
    scorePopup_.AddItem(item);
  }
  AddControl(scorePopup_, kScore);
  STableReportPanel::LayoutControls();
}

SReportRows SPRActivityReportPanel::Query(const SReportSelection& whom) {
  const int32_t index = activityPopup_.GetValue() - 1;
  return Reports().QueryActivityResults(
      whom, index >= 0 ? std::optional(kActivities[index]) : std::nullopt,
      static_cast<SActivityReport>(scorePopup_.GetValue()));
}

// A page for each student is only to be had of one activity.
void SPRActivityReportPanel::UpdateButtons() {
  STableReportPanel::UpdateButtons();
  printAll_.SetEnabled(activityPopup_.GetValue() > 0 && HasStudents());
}

bool SPRActivityReportPanel::HandleCommand(uint16_t id, uint16_t code) {
  if (id != kActivity && id != kScore) return STableReportPanel::HandleCommand(id, code);
  if (code == kNotifyValueChanged) Refresh();
  return true;
}

SString SPRActivityReportPanel::GetHeading(const SString& student) const {
  SString people = STableReportPanel::GetHeading(student);
  people.Replace("\n", kGap);
  return people + "\n" + WithLabel(text::kActivity, activityPopup_.GetText()) + kGap +
         WithLabel(text::kScore, scorePopup_.GetText());
}

SString SPRActivityReportPanel::GetExportTitle() const {
  return STableReportPanel::GetExportTitle() + "  " +
         WithLabel(text::kActivity, activityPopup_.GetText()) + "  " +
         WithLabel(text::kScore, scorePopup_.GetText());
}
