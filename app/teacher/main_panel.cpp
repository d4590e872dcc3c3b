#include "app/teacher/main_panel.h"

#include "app/shell/tpw_app.h"
#include "app/teacher/panel_ids.h"
#include "app/teacher/texts.h"
#include "maker/application/password_dialog.h"
#include "maker/application/texts.h"

namespace {

constexpr uint16_t kPasswordButton = 0;

constexpr struct {
  STextId textId;
  int panelId;
} kPanels[] = {
    {text::kClassesAndStudentsButton, kRosterPanel}, {text::kGoalsAndOptionsButton, kWhomPanel},
    {text::kLoggingOnButton, kNamesPanel},           {text::kProgressReportsButton, kReportsPanel},
    {text::kImportExportButton, kImportExportPanel}, {text::kDataFolderButton, kDataFolderPanel},
};

}  // namespace

STOMainPanel::STOMainPanel(SOrbTeacherOptionDlgScreen& dialog) : SJustButtonsTOPanel(dialog) {
  for (const auto& [textId, panelId] : kPanels) {
    AddPanelButton(textId, panelId);
  }
  AddButton(text::kChangePasswordButton, kPasswordButton);
}

SString STOMainPanel::GetTitle() const { return text::kTeacherOptions; }

bool STOMainPanel::HandleCommand(uint16_t, uint16_t) {
  const SPasswordStore password = SPasswordStore::ForTeacher(STPWApp::Get().GetStore());
  SOrbPasswordDialog(SOrbPasswordDialog::kChange, password).DoModal();
  return true;
}
