#pragma once

#include "app/reports/panels/class_popup.h"
#include "app/reports/panels/report_panel.h"
#include "app/reports/results_table.h"
#include "app/reports/texts.h"
#include "app/shell/box_controls.h"
#include "app/teacher/texts.h"
#include "framework/controls/standard/table_draw_procs.h"

// What makes a report, besides its columns.
struct STableReport {
  ReportKind kind;
  int32_t popupsTop;
  SRect table;  // with its scroll bar
  STextId title;
  STextId name;  // on paper and in files
  STextId fileName;
  STextId exported;  // the message when it is done
};

// A report that is a table: of a class, and there of all students or one.
//
// A click on a title sorts by that column, another one reverses the order. The table can be
// printed, also for each student of the class by himself, and exported.
//
// A report derives from it, says what it is, and makes the query. One with controls of its own adds
// them in `LayoutControls`, and deals with their ids in `HandleCommand`.
class STableReportPanel : public SReportPanel, private STableCallback, private SBoxTableLook {
 public:
  STableReportPanel(SOrbTeacherOptionDlgScreen& dialog, const STableReport& report);

  SString GetTitle() const override;
  void Layout() override;
  bool Prepare() override;  // the first class and all its students
  void Show() override;     // the table gets the focus
  bool HandleCommand(uint16_t id, uint16_t code) override;
  bool CatchUp() override;
  void Refresh() override;  // makes the query anew

 protected:
  // The ids of the panel's controls. Those from 110 on are free for the reports.
  enum ControlId : uint16_t { kClass = 100, kStudent, kPrint, kPrintAll, kExport };

  virtual SReportRows Query(const SReportSelection& whom) = 0;

  // Adds what stands below the table, but for "Print All Students", which comes last.
  virtual void LayoutControls() { AddButtons({GetPrintButton(), GetExportButton()}); }
  RowButton GetPrintButton() { return {print_, kPrint, text::kPrintButton}; }
  RowButton GetExportButton() { return {export_, kExport, text::kExportButton}; }

  // Enables what can be used with the present rows and selection.
  virtual void UpdateButtons();

  // What stands above the table on paper, for that student; below the name of the program.
  virtual SString GetHeading(const SString& student) const;
  // The first line of an exported file.
  virtual SString GetExportTitle() const;

  const SReportClass& GetReportClass() const { return reportClass_; }
  const SLoginNameObj* GetSelectedStudent() const;  // null while all are selected
  bool HasStudents() const { return !students_.empty(); }
  SString GetClassText() const { return classPopup_.GetText(); }

  const SReportRows& GetRows() const { return rows_; }  // as they are shown
  const SixStringRecord* GetSelectedRow() const;        // null without one

  SBoxButton print_, printAll_, export_;

 private:
  void Load() override { Refresh(); }
  void FillStudents();
  SReportRows QueryFor(const SLoginNameObj* student);
  void SortBy(int column);

  struct Sheet {
    SString student;
    SReportRows rows;
  };
  void PrintSheets(const std::vector<Sheet>& sheets);
  void PrintAllStudents();
  void Export();

  Answer PressCell(STableCell cell, bool& onBorder) override;
  void DrawHeaderCell(ICtrlTable& table, STableCell cell, const SRect& rect, SDrawObj& port,
                      bool selected) override;

  const STableReport report_;
  SLoginList students_;
  SClassPopup classPopup_;
  STPWTOPopup studentPopup_;
  SProgressResultsTable table_;
  SBoxScrollBar scrollBar_;
  SReportClass reportClass_;  // whose rows these are
  SReportRows rows_;
  int32_t shownClass_ = -1, shownStudent_ = -1;  // the items whose rows these are
  int sortColumn_ = 0;
};
