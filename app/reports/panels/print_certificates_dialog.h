#pragma once

#include "framework/media/screens/screen_dialog.h"
#include "maker/people/login_name.h"

// Prints certificates for those who have completed the course. The teacher marks whom she wants
// one for; the dialog stays open until she cancels it.
class SPrintCertificatesTODlg : public SScreenDialog {
 public:
  // The students must outlive the dialog.
  SPrintCertificatesTODlg(const SLoginList& students, const SString& className);
};
