#pragma once

#include "app/teacher/teacher_option_dlg_screen.h"
#include "data/objects/teacher_options_dob.h"

// A panel that edits the options of whomever the teacher chose, and says who that is.
//
// A derived panel sets what the teacher changes in `options_`, by `Set`. Leaving the panel saves
// it, after a question when that sends students back to an earlier mission, or several ahead.
class SOptionsPanel : public SGenericTOPanel {
 public:
  // Some options can't be different for classes and students.
  SOptionsPanel(SOrbTeacherOptionDlgScreen& dialog, bool isForEverybody);

  void Layout() override;
  bool Prepare() override;
  void Show() override;
  bool Save() override;
  bool AskBeforeSaving() override;

 protected:
  // Brings the options to the controls. Where they differ, no value is shown; the answer is whether
  // there is such a place.
  virtual bool ShowOptions() = 0;

  // Whether `Save` has anything to store.
  virtual bool IsChanged() const { return options_.IsDirty(); }

  SString GetWhomText() const;   // the line that says whose options they are
  SRect GetOptionsArea() const;  // below that line

  STeacherOptionsDob options_;

 private:
  STOSelection GetSelection() const;
  bool AskAboutMoving();
  bool SaveToSelection();

  const bool isForEverybody_;
  SProductFont whomFont_{16};
  SSobStdStaticText whom_;
  SSobStdStaticText mixedHint_;
};
