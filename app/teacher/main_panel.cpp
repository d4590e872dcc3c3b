#include "app/teacher/main_panel.h"

#include "app/shell/tpw_app.h"
#include "app/teacher/panel_ids.h"
#include "maker/application/password_dialog.h"

namespace {

constexpr uint16_t kPasswordButton = 0;

constexpr struct {
  int textId;
  int panelId;
} kPanels[] = {
    {20611, kRosterPanel},  {20612, kWhomPanel},         {20613, kNamesPanel},
    {20614, kReportsPanel}, {20615, kImportExportPanel}, {20616, kDataFolderPanel},
};

}  // namespace

STOMainPanel::STOMainPanel(SOrbTeacherOptionDlgScreen& dialog) : SJustButtonsTOPanel(dialog) {
  for (const auto& [textId, panelId] : kPanels) {
    AddPanelButton(SString::FromTable(textId), panelId);
  }
  AddButton(SString::FromTable(16816), kPasswordButton);
}

SString STOMainPanel::GetTitle() const { return SString::FromTable(20610); }

bool STOMainPanel::HandleCommand(uint16_t, uint16_t) {
  const SPasswordStore password = SPasswordStore::ForTeacher(STPWApp::Get().GetStore());
  SOrbPasswordDialog(SOrbPasswordDialog::kChange, password).DoModal();
  return true;
}
