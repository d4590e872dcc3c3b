#include "app/teacher/mission_options_panel.h"

#include <algorithm>

#include "app/printing/report_print_jobs.h"
#include "app/shell/tpw_app.h"
#include "app/teacher/texts.h"
#include "data/database/texts.h"
#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"

namespace {

enum ControlId : uint16_t { kTable, kDefaults, kPrint };

struct Column {
  SActivity activity;
  STextId title;
};
constexpr Column kColumns[] = {{kJournal, text::kNotebook},
                               {kRodururu, text::kRodururu},
                               {kZidoviduziDadeva, text::kZidoviduziDadeva},
                               {kDareZovez, text::kDareZovez},
                               {kRadeduvezOrididu, text::kRadeduvezOrididu},
                               {kZivAdavevi, text::kZivAdavevi}};
static_assert(HasAllActivities(kColumns, &Column::activity));
constexpr int kColumnCount = 1 + std::size(kColumns);  // the missions stand in the first

constexpr int32_t kBarWidth = 16, kHintHeight = 22, kColumnWidth = 77;

// What is required stands out, and what is off steps back.
class SwitchItem : public ICtrlTableStringItem {
 public:
  void Set(int value, bool differs) {
    SetString(differs ? text::kMixed : TextAt(text::kActivitySwitches, value));
    color_ = differs                      ? SColor{0x1F1FB0}
             : value == kActivityRequired ? SColor{0x000000}
             : value == kActivityOff      ? SColor{0xA8A8A8}
                                          : SColor{0x606060};
    isRequired_ = !differs && value == kActivityRequired;
  }

  void Draw(const SRect& cell, SDrawObj& port, ICtrlTable* table, HAlign hAlign,
            VAlign vAlign) override {
    if (isRequired_) port.FillRect(SRect(cell).Inset(2, 2), 0x9CE8C0);
    port.SetTextColor(color_);
    ICtrlTableStringItem::Draw(cell, port, table, hAlign, vAlign);
  }

 private:
  SColor color_ = 0;
  bool isRequired_ = false;
};

int16_t GetNext(int value) {
  return value == kActivityOff        ? kActivityOptional
         : value == kActivityOptional ? kActivityRequired
                                      : kActivityOff;
}

// Titles and empty cells. What the activities leave of the width goes to the missions.
void SetUpTable(ICtrlTable& table, int32_t width, int32_t columnWidth, uint16_t font) {
  table.SetSize(1 + kMissionCount, kColumnCount);
  table.SetHeaderRowShown(true);
  table.SetHeaderColumnShown(true);
  table.SetHeaderFont(font);
  table.SetCellFont(font);
  table.SetDefaultRowHeight(21);
  table.SetRowHeight(0, 39);
  table.SetDefaultColumnWidth(columnWidth);
  table.SetColumnWidth(0, width - (kColumnCount - 1) * columnWidth);
  table.SetDefaultAlignment(HAlign::kCenter, VAlign::kMiddle);
  table.SetColumnAlignment(0, HAlign::kLeft);

  const auto setTitle = [&](STableCell cell, const SString& text) {
    auto item = std::make_unique<ICtrlTableMultiLineStringItem>();
    item->SetString(text);
    table.SetCellItem(cell, std::move(item));
  };
  setTitle({0, 0}, text::kMission);
  for (int mission = 1; mission <= kMissionCount; ++mission) {
    setTitle({0, mission}, GetMissionLabel(mission));
  }
  for (int column = 1; column < kColumnCount; ++column) {
    setTitle({column, 0}, kColumns[column - 1].title);
    for (int mission = 1; mission <= kMissionCount; ++mission) {
      table.SetCellItem({column, mission}, std::make_unique<SwitchItem>());
    }
  }
}

}  // namespace

// --- The table

int SFocusableTable::HandleKey(uint8_t code, const KeyEvent& event, char ch) {
  STableCell cell = GetAnchor();
  switch (ch) {
    case kCharUp:
      --cell.row;
      break;
    case kCharDown:
      ++cell.row;
      break;
    case kCharLeft:
      --cell.column;
      break;
    case kCharRight:
      ++cell.column;
      break;
    case ' ':
      PostNotify(kNotifyActivated);
      return kKeyHandled;
    default:
      return SBoxTable::HandleKey(code, event, ch);
  }
  SelectCells(cell, cell);
  ScrollCellIntoView(cell);
  return kKeyHandled;
}

// --- The panel

SMissionOptionsPanel::SMissionOptionsPanel(SOrbTeacherOptionDlgScreen& dialog)
    : SOptionsPanel(dialog, false) {}

SString SMissionOptionsPanel::GetTitle() const { return text::kMissionOptions; }

void SMissionOptionsPanel::Layout() {
  SOptionsPanel::Layout();
  const SRect area = GetOptionsArea();
  const int32_t bottom = area.bottom - kHintHeight;
  LayoutTable({area.left, area.top, area.right - kBarWidth, bottom});
  JoinScrollBar(table_, scrollBar_, kBarWidth);
  AddControl(table_, kTable);
  AddObject(scrollBar_);

  hint_.Create(text::kClickToChangeMissions, {area.left, bottom, area.right, area.bottom},
               Dialog().GetPopupFont(), HAlign::kLeft, VAlign::kMiddle);
  AddObject(hint_);

  SRect button = Dialog().GetRightButtonRect();
  button.Offset(-button.GetWidth() - 10, 0);
  defaults_.Create(text::kDefaultsButton, button, Dialog().GetFont());
  AddControl(defaults_, kDefaults);
  button.Offset(-button.GetWidth() - 10, 0);
  print_.Create(text::kPrintButton, button, Dialog().GetFont());
  AddControl(print_, kPrint);
}

void SMissionOptionsPanel::LayoutTable(const SRect& rect) {
  table_.SetBounds(rect);
  SetUpTable(table_, table_.GetContentRect().GetWidth() + 1, kColumnWidth, Dialog().GetPopupFont());
  table_.SetHighlightStyle(ICtrlTable::kOutlineAnchor);
  table_.SetCallback(this);
}

void SMissionOptionsPanel::Show() {
  SOptionsPanel::Show();
  table_.SelectCells({1, 1}, {1, 1});
  table_.TakeFocus();
}

bool SMissionOptionsPanel::ShowOptions() {
  ShowAllCells(table_);
  return options_.missions.HasDifferences();
}

void SMissionOptionsPanel::ShowAllCells(ICtrlTable& table) const {
  for (int column = 1; column < kColumnCount; ++column) {
    for (int mission = 1; mission <= kMissionCount; ++mission) ShowCell(table, {column, mission});
  }
}

bool SMissionOptionsPanel::Differs(int activity, int mission) const {
  const STOMissionDob* const switches = options_.missions.Find(mission);
  return switches && (switches->*STOMissionDob::FindSwitch(activity)).differs;
}

void SMissionOptionsPanel::ShowCell(ICtrlTable& table, STableCell cell) const {
  const SActivity activity = kColumns[cell.column - 1].activity;
  static_cast<SwitchItem*>(table.GetCellItem(cell))
      ->Set(options_.GetMissionActivity(activity, cell.row), Differs(activity, cell.row));
  table.InvalidateCells({cell, cell});
}

// A press on an activity's name changes all missions alike.
STableCallback::Answer SMissionOptionsPanel::PressCell(STableCell cell, bool&) {
  if (cell.column < 1 || cell.column >= kColumnCount || cell.row > kMissionCount) return kContinue;
  const SActivity activity = kColumns[cell.column - 1].activity;
  const int first = std::max(cell.row, 1), last = cell.row > 0 ? cell.row : kMissionCount;
  const int16_t value = Differs(activity, first)
                            ? int16_t{kActivityOptional}
                            : GetNext(options_.GetMissionActivity(activity, first));
  for (int mission = first; mission <= last; ++mission) {
    options_.SetMissionActivity(activity, mission, value);
    ShowCell(table_, {cell.column, mission});
  }
  return kContinue;
}

// The table on the screen is too wide for a sheet.
void SMissionOptionsPanel::Print() const {
  constexpr int32_t kPaperColumnWidth = 72;
  const SProductFont font(10);
  SSobStdTable table;
  SetUpTable(table, kWidestPrintedTable, kPaperColumnWidth, font);
  ShowAllCells(table);
  SString name = GetTitle();
  name.RemoveMnemonics();
  STeacherOptionsTableJob(GetPrintTitle(name), table, GetPrintHeading(name, GetWhomText())).Print();
}

bool SMissionOptionsPanel::HandleCommand(uint16_t id, uint16_t code) {
  if (code != kNotifyActivated) return false;
  if (id == kTable) {
    bool onBorder = false;
    PressCell(table_.GetAnchor(), onBorder);
    return true;
  }
  if (id == kPrint) {
    Print();
    return true;
  }
  const STeacherOptionsDob defaults;
  for (const Column& column : kColumns) {
    for (int mission = 1; mission <= kMissionCount; ++mission) {
      options_.SetMissionActivity(column.activity, mission,
                                  defaults.GetMissionActivity(column.activity, mission));
    }
  }
  ShowOptions();
  return true;
}
