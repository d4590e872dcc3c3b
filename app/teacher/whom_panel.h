#pragma once

#include <array>

#include "app/shell/box_controls.h"
#include "app/teacher/generic_to_panel.h"
#include "app/teacher/teacher_option_dlg_screen.h"

// Where the teacher says whose options she wants to set: everybody's, those of some classes, or
// those of some students of one class. The buttons beside the lists lead to the options.
class SWhomPanel : public SGenericTOPanel {
 public:
  using SGenericTOPanel::SGenericTOPanel;

  SString GetTitle() const override;
  void Layout() override;
  void Show() override;
  bool CatchUp() override;
  bool HandleCommand(uint16_t id, uint16_t code) override;

 private:
  // The first row stands for all, and is never marked beside others. Where none is marked nobody is
  // chosen, and there are no options to set.
  struct People {
    SSobStdStaticText label;
    SBoxCheckList list;
    SBoxScrollBar scrollBar;
    SLoginList names;         // of the rows below the first
    std::vector<int> marked;  // as the selection has them
  };
  static constexpr int kButtonCount = 5;

  void LayOutPeople(People& people, uint16_t id, STextId labelText, int32_t left);
  // An empty list means all. When one of those who are chosen is gone, none is marked.
  void Fill(People& people, const SLoginNameObj* classLogin, STextId allText,
            const SLoginList& chosen);
  SLoginList TakeMarked(People& people);
  void ShowStudents();
  void ShowWhom();

  SProductFont whomFont_{16};
  SSobStdStaticText whom_;
  People classes_, students_;
  std::array<SBoxButton, kButtonCount> buttons_;
};
