#include "app/reports/panels/report_panel.h"

#include <algorithm>

#include "app/reports/loading_notice.h"
#include "app/shell/tpw_app.h"
#include "app/teacher/teacher_option_dlg_screen.h"

namespace {

constexpr int32_t kButtonGap = 10;
constexpr int32_t kTextMargin = 6;  // at either side of a label

}  // namespace

SReportPanel::SReportPanel(SOrbTeacherOptionDlgScreen& dialog)
    : SGenericTOPanel(dialog), rowLeft_(dialog.GetRightButtonRect().left) {}

void SReportPanel::Show() {
  {
    const SLoadingNotice notice(Dialog(), box_look::kText);
    Load();
  }
  SGenericTOPanel::Show();
}

void SReportPanel::AddButtons(std::initializer_list<RowButton> fromRight) {
  const SRect model = Dialog().GetRightButtonRect();
  for (const RowButton& entry : fromRight) {
    const SString label = entry.label;
    SString text = label;
    text.RemoveMnemonics();
    const int32_t width =
        std::max({entry.width, model.GetWidth(),
                  GetTextWidth(Dialog().GetFont(), text.view()) + 2 * kTextMargin});
    const int32_t right = rowLeft_ - kButtonGap;
    rowLeft_ = right - width;
    entry.button.Create(label, {rowLeft_, model.top, right, model.bottom}, Dialog().GetFont());
  }
  for (auto entry = std::rbegin(fromRight); entry != std::rend(fromRight); ++entry) {
    AddControl(entry->button, entry->id);
  }
}

ProgressReports& SReportPanel::Reports() { return STPWApp::Get().GetReports(); }
