#include "app/reports/pages/own_results.h"

#include "app/shell/tpw_app.h"

SReportRows QueryOwnResults() {
  const SLoginBlock& login = STPWApp::Get().GetLogin();
  if (!login.isLoggedIn) return {};
  ProgressReports& reports = STPWApp::Get().GetReports();
  const SReportClass found = reports.SelectClassInDatabase(login.classLogin, false);
  if (!found) return {};
  return reports.QueryCurrentStudentResults({found, login.studentLogin}, true);
}

SString GetOwnName() { return STPWApp::Get().GetLogin().studentLogin.GetDisplayName(); }
