#pragma once

#include <memory>
#include <vector>

#include "app/teacher/option_table.h"
#include "app/teacher/options_panel.h"

// A panel whose options stand in the table of options: groups of lines, in two columns.
class SOptionPagePanel : public SOptionsPanel {
 public:
  SOptionPagePanel(SOrbTeacherOptionDlgScreen& dialog, int panelId);
  ~SOptionPagePanel() override;

  SString GetTitle() const override;
  void Layout() override;
  void Show() override;
  void Hide() override;
  bool Save() override;
  bool HandleCommand(uint16_t id, uint16_t code) override;
  bool HandleKey(uint8_t code) override;  // Return after a number saves and goes back

 protected:
  bool ShowOptions() override;
  bool IsChanged() const override;

 private:
  // Pale while its field is disabled.
  class Label : public SSobStdStaticText {
   public:
    void SetPale(bool pale);

   protected:
    SColor GetTextColor() const override { return color_; }

   private:
    SColor color_ = box_look::kText;
  };
  struct Line {
    const SOptionLine* option;
    std::unique_ptr<SSob> object;
    IControl* control;                 // the same object
    ICtrlRadioGroup* group = nullptr;  // of a choice
    Label* label = nullptr;            // of a number
  };

  void AddGroup(const SOptionGroup& group, const SRect& rect);
  void AddLine(const SOptionLine& line, const SRect& rect);
  template <class Control>
  Control& AddLineControl(const SOptionLine& line);
  Label* AddLabel(STextId text, const SRect& rect);
  ICtrlRadioGroup* FindChoice(const SOptionLine& line);

  void ShowValue(const Line& line);
  void ShowMission(ICtrlPopupMenu& popup, int mission);  // 0: they differ
  int GetChosenMission(const Line& line) const;
  void EnableLines();
  void TakeValue(const Line& line);
  bool HasNewMission(const Line& line) const;
  bool HasNewNumber(const Line& line) const;
  bool TakeNumber(const Line& line);

  const SOptionPage& page_;
  std::vector<std::unique_ptr<ICtrlRadioGroup>> choices_;  // outlive their buttons
  std::vector<Line> lines_;
  std::vector<std::unique_ptr<SSob>> captions_;
  int shownMission_ = 0;  // none until the teacher has chosen one
};

// For the table of panels, which makes each panel from its class alone.
template <int panelId>
class SOptionPagePanelOf : public SOptionPagePanel {
 public:
  explicit SOptionPagePanelOf(SOrbTeacherOptionDlgScreen& dialog)
      : SOptionPagePanel(dialog, panelId) {}
};
