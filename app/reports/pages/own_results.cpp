#include "app/reports/pages/own_results.h"

#include "app/shell/tpw_app.h"

SReportRows QueryOwnResults() {
  const SLoginBlock& login = STPWApp::Get().GetLogin();
  if (!login.isLoggedIn) return {};
  ProgressReports& reports = STPWApp::Get().GetReports();
  reports.SetSelection({login.classLogin, login.studentLogin});
  if (!reports.SelectClassInDatabase(false)) return {};
  return reports.QueryCurrentStudentResults(true);
}

SString GetOwnName() { return STPWApp::Get().GetLogin().studentLogin.GetDisplayName(); }
