#pragma once

#include "app/shell/box_controls.h"
#include "app/teacher/generic_to_panel.h"
#include "maker/people/login_name.h"

// Classes and their students: new ones, other names, other classes, forgotten passwords.
//
// Delete, F2 and Insert do in each list what its buttons do.
class SRosterPanel : public SGenericTOPanel {
 public:
  using SGenericTOPanel::SGenericTOPanel;

  SString GetTitle() const override;
  void Layout() override;
  void Show() override;
  void Refresh() override;  // reads everything anew
  bool HandleCommand(uint16_t id, uint16_t code) override;
  bool CatchUp() override;

 private:
  class List : public SBoxList {
   public:
    // Besides CtrlNotify.
    enum Notify : uint16_t { kNotifyInsert = 100, kNotifyRename, kNotifyDelete };
    int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  };
  struct Column {
    STOGroupBox box;
    List list;
    SBoxScrollBar bar;
    SLoginList names;  // as they are listed
  };
  enum ControlId : uint16_t {
    kClassList,
    kStudentList,
    kAddClass,
    kRenameClass,
    kDeleteClass,
    kAddStudents,
    kRenameStudent,
    kMoveStudents,
    kDeleteStudents,
    kShowPassword,
    kChangePassword,
    kClearPasswords,
    kCleanUp,
    kControlCount,
  };
  static constexpr int kButtonCount = kControlCount - kAddClass;
  struct Button;
  static const Button kButtons[kButtonCount];

  void LayoutColumn(Column& column, uint16_t id, const SRect& box, int32_t listWidth,
                    int32_t listBottom);
  SBoxButton& ButtonOf(uint16_t id) { return buttons_[id - kAddClass]; }
  void Do(uint16_t id);

  // Each reads a list anew and selects those people who are in it.
  void ReadClasses(const SLoginNameObj& selected);
  void ReadStudents(const SLoginList& selected);
  void UpdateCaption(Column& column, STextId textId);
  void UpdateButtons();

  const SLoginNameObj* GetClass() const;    // null without any
  const SLoginNameObj* GetStudent() const;  // the first of those selected
  SLoginList GetSelectedStudents() const;
  // Who is selected when those who are selected now have gone.
  static SLoginNameObj GetNeighbour(const Column& column);

  void AddClass();
  void RenameClass();
  void DeleteClass();
  void AddStudents();
  void RenameStudent();
  void MoveStudents();
  void DeleteStudents();
  void ShowPassword();
  void ChangePassword();
  void ClearPasswords();
  void CleanUpFiles();

  Column classes_, students_;
  // The rows that were selected when students and buttons followed last.
  int32_t shownClass_ = -1;
  std::vector<int> shownStudents_;
  SBoxButton buttons_[kButtonCount];
};
