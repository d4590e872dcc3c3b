#pragma once

#include <memory>
#include <optional>

#include "app/reports/graphs/graph_sob.h"
#include "app/reports/pages/student_graph_data.h"
#include "app/shell/box_controls.h"
#include "app/shell/tpw_screen.h"
#include "data/database/progress_reports.h"

// How a student does from mission to mission: one kind of result at a time, as bars or as a line.
//
// Students come here from their charts. To the teacher the same screen belongs as a dialog over her
// reports.
class SGraphsScreen : public STPWScreen {
 public:
  // With a student that she has chosen it is the teacher's; else that of whoever is logged on.
  explicit SGraphsScreen(SScreenContainer* host, std::optional<SReportSelection> chosen = {});
  ~SGraphsScreen() override;

  void Started() override;
  void Opened() override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;

 protected:
  void Print() override;

 private:
  // What stands around the graph.
  struct StudentLook;
  struct TeacherLook;

  bool IsTeachers() const { return chosen_.has_value(); }
  void SetUpStudentLook();
  void SetUpTeacherLook();
  void SetUpPopup(STPWTOPopup& popup, uint16_t id, STextId title, const SRect& rect,
                  std::span<const STextId> items);
  void FindStudent();
  void FillValues();
  void ShowGraph();
  void SetUpGraph(SStudentGraphData& graph, bool withName) const;
  SString BuildTitle(bool withName) const;
  void Leave();

  const std::optional<SReportSelection> chosen_;
  const SProductFont listFont_{13};
  const SProductFont nameFont_{16};
  std::unique_ptr<StudentLook> studentLook_;  // one of them
  std::unique_ptr<TeacherLook> teacherLook_;
  STPWTOPopup plot_, type_;

  SString studentName_;
  STeacherOptionsDob options_;  // with the student's goals
  SReportRows rows_;
  SStudentGraphData data_;
  SSobGraph graph_;
};

// Shows the teacher the graphs of that student, until she goes back.
void RunGraphsDialog(const SReportClass& reportClass, const SLoginNameObj& student);
