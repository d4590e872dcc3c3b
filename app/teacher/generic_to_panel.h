#pragma once

#include <vector>

#include "framework/foundation/rect.h"
#include "framework/foundation/string.h"
#include "framework/media/objects/sob.h"
#include "framework/platform/events/msg_receiver.h"

class SOrbTeacherOptionDlgScreen;

// One panel of the teacher's dialog: it fills the dialog between its title and its two buttons.
//
// Panels are made when they are first shown and live as long as the dialog. `Layout` runs once,
// right after the constructor; `Show` and `Hide` then follow each other. A panel has its objects as
// members, and hands them to the base in `Layout`: it puts them on the screen while the panel is
// shown, in the order in which they were added, which is also that of the Tab key.
//
//   void SMyPanel::Layout() {
//     button_.Create(text::kPrintButton, rect, Dialog().GetFont());
//     AddControl(button_, kPrint);
//   }
//   bool SMyPanel::HandleCommand(uint16_t id, uint16_t code) {
//     if (id != kPrint || code != kNotifyActivated) return false;
//     ...
//
// All places are in the dialog's coordinates.
class SGenericTOPanel : public SMsgReceiver {
 public:
  explicit SGenericTOPanel(SOrbTeacherOptionDlgScreen& dialog);

  // The '&' of a button's label may stay in it.
  virtual SString GetTitle() const = 0;
  virtual void Layout() {}

  // The user wants to come here, and the panel begins anew. It isn't called for whoever comes back
  // from a panel to which this one led: he finds it as it was. False, when he gave up waiting for
  // the panel's data, leaves him where he is.
  virtual bool Prepare() { return true; }

  // Overrides read their data and call this one, then set the focus. `Show` may leave objects off
  // the screen or add others; `Hide` takes off whatever was added.
  virtual void Show();
  virtual void Hide();
  bool IsShown() const { return shown_; }

  // The user leaves the panel or closes the dialog. False, after the user was told why, keeps him
  // here.
  virtual bool Save() { return true; }

  // Before that when he presses Escape, with which others give up what they changed. False keeps
  // him here.
  virtual bool AskBeforeSaving() { return true; }

  // What the user did to a control of the panel; the codes are CtrlNotify. True when it is dealt
  // with.
  virtual bool HandleCommand(uint16_t /*id*/, uint16_t /*code*/) { return false; }

  // Lists and popups change at once, but say so only later: behind a command that was given in the
  // same pass. So before every command the panel brings what it shows, and which buttons it has
  // enabled, in line with what is selected. True when it had to: the command is then dropped, for
  // nobody can tell whom it meant.
  virtual bool CatchUp() { return false; }

  // A key, before the controls get it. True when the panel takes it.
  virtual bool HandleKey(uint8_t /*code*/) { return false; }

  // The data behind the panel changed.
  virtual void Refresh() {}

  // --- For the dialog
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;

 protected:
  SOrbTeacherOptionDlgScreen& Dialog() const { return dialog_; }

  // Controls report to `HandleCommand` under that id.
  template <class Control>
  void AddControl(Control& control, uint16_t id) {
    control.SetId(id);
    control.SetReceiver(this);
    AddObject(control);
  }
  // Anything else that is seen, and controls that report to nobody.
  void AddObject(SSob& object) { objects_.push_back(&object); }

 private:
  SOrbTeacherOptionDlgScreen& dialog_;
  std::vector<SSob*> objects_;
  bool shown_ = false;
};
