#pragma once

#include <array>
#include <memory>
#include <vector>

#include "app/shell/box_screen.h"
#include "app/teacher/generic_to_panel.h"
#include "app/teacher/panel_ids.h"
#include "maker/people/login_name.h"

// Whose options are edited: everybody's, those of some classes, or those of some students of one
// class. The panels with options save to all of them.
//
// Somebody who is chosen is known by his folder, which he keeps under another name.
struct STOSelection {
  SLoginList classes;     // empty: everybody
  SLoginList students;    // of the one class; empty: the classes themselves
  bool isNobody = false;  // whatever the lists say, until the teacher has chosen anew

  bool IsEverybody() const { return classes.empty() && !isNobody; }
  bool IsStudents() const { return !students.empty(); }
  // "All classes", "Class Room 12", "Ann Lee", "3 students"
  SString GetText() const;

  // Somebody was deleted, and another one may get his folder: whoever isn't everybody is chosen
  // anew.
  void FollowDeletion() { isNobody = !IsEverybody(); }
  // Students went to another class, where they may have other folders. If all who are chosen were
  // among them they stay so; if some were, she chooses anew. `there` is who is in that class now.
  void FollowMove(const SLoginNameObj& from, const SLoginList& moved, const SLoginNameObj& to,
                  const SLoginList& there);
};

// The teacher's dialog, from which she runs her classes. It shows one panel at a time, with its
// title above it and two buttons below it: one goes back to the panel before, the other one closes
// the dialog. Both save what the panel holds. Escape goes back, too, but asks before it saves.
class SOrbTeacherOptionDlgScreen : public SBoxScreen {
 public:
  // Makes the panel of a TOPanelId; null when there is none.
  using PanelMaker = std::unique_ptr<SGenericTOPanel> (*)(int id,
                                                          SOrbTeacherOptionDlgScreen& dialog);

  SOrbTeacherOptionDlgScreen(SScreenContainer* dialog, PanelMaker makePanel);
  ~SOrbTeacherOptionDlgScreen() override;

  // --- Panels, by TOPanelId
  // False when there is no such panel, or when the present one has to stay.
  bool ShowPanel(int id);
  void GoBack();  // from the first one: closes the dialog
  // Made when it is first asked for. Null when there is none.
  SGenericTOPanel* GetPanel(int id);

  // --- Where things stand. The dialog has 640 x 442 pixels.
  SRect GetPanelArea() const { return {15, 50, 625, 392}; }
  // "Back" and "Done". A panel's own buttons stand between them, at their height; most begin at the
  // right one and go to the left with gaps of 10 pixels.
  SRect GetLeftButtonRect() const { return {15, 400, 95, 426}; }
  SRect GetRightButtonRect() const { return {545, 400, 625, 426}; }

  // --- Fonts
  uint16_t GetFont() const { return font_; }                // 14 points: controls, lists, tables
  uint16_t GetCaptionFont() const { return captionFont_; }  // 16 points: of group boxes
  uint16_t GetPopupFont() const { return popupFont_; }      // 13 points

  // What panels share.
  STOSelection& GetSelection() { return selection_; }

  // --- As a screen
  void Started() override;
  bool CanLeave(bool quitting) override;
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  bool DoCommand(uint16_t command) override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;

 private:
  enum ControlId : uint16_t { kBackButton = 60000, kDoneButton };

  void SwitchTo(int id);
  void Finish();

  SProductFont titleFont_{20};
  SProductFont captionFont_{16};
  SProductFont popupFont_{13};
  STextSob title_;
  SBoxButton back_, done_;

  const PanelMaker makePanel_;
  std::array<std::unique_ptr<SGenericTOPanel>, kTOPanelCount> panels_;
  SGenericTOPanel* current_ = nullptr;
  std::vector<int> way_;  // the panels that led here, the present one last

  STOSelection selection_;
};

// The teacher's dialog as a screen of this program, "TEACHER_DLG".
class STeacherOptionDlgScreen : public SOrbTeacherOptionDlgScreen {
 public:
  using SOrbTeacherOptionDlgScreen::SOrbTeacherOptionDlgScreen;
};
