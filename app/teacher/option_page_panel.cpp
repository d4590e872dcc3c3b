#include "app/teacher/option_page_panel.h"

#include <algorithm>

#include "app/shell/tpw_app.h"
#include "app/teacher/texts.h"
#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/platform/events/key_codes.h"

namespace {

constexpr int32_t kLineHeight = 20, kGap = 8, kIndent = 18;
constexpr int32_t kCaptionHeight = 20, kBelowLines = 6, kBesideLines = 12;
constexpr int32_t kFieldWidth = 40;
constexpr uint16_t kFirstChoice = 1000;  // below are the ids of the lines

}  // namespace

void SOptionPagePanel::Label::SetPale(bool pale) {
  color_ = pale ? box_look::kPaleText : box_look::kText;
  Invalidate();
}

SOptionPagePanel::SOptionPagePanel(SOrbTeacherOptionDlgScreen& dialog, int panelId)
    : SOptionsPanel(dialog, GetOptionPage(panelId).isForEverybody), page_(GetOptionPage(panelId)) {}

SOptionPagePanel::~SOptionPagePanel() = default;

SString SOptionPagePanel::GetTitle() const { return page_.title; }

// --- Building

void SOptionPagePanel::Layout() {
  SOptionsPanel::Layout();
  const SRect area = GetOptionsArea();
  const int32_t middle = (area.left + area.right) / 2;
  const SRect columns[] = {{area.left, 0, middle - kGap / 2, 0},
                           {middle + kGap / 2, 0, area.right, 0},
                           {area.left, 0, area.right, 0}};
  int32_t tops[] = {area.top, area.top};  // of what comes next in the two columns
  for (const SOptionGroup& group : page_.groups) {
    SRect rect = columns[group.column];
    const bool isWide = group.column == SOptionGroup::kBoth;
    rect.top = isWide ? std::max(tops[0], tops[1]) : tops[group.column];
    const auto lineCount = static_cast<int32_t>(group.lines.size());
    rect.bottom = rect.top + kCaptionHeight + lineCount * kLineHeight + kBelowLines;
    AddGroup(group, rect);
    if (isWide || group.column == SOptionGroup::kLeft) tops[0] = rect.bottom + kGap;
    if (isWide || group.column == SOptionGroup::kRight) tops[1] = rect.bottom + kGap;
  }
}

void SOptionPagePanel::AddGroup(const SOptionGroup& group, const SRect& rect) {
  auto box = std::make_unique<STOGroupBox>();
  box->Create(group.caption, HAlign::kLeft, rect, Dialog().GetCaptionFont());
  AddObject(*box);
  captions_.push_back(std::move(box));
  SRect line({rect.left + kBesideLines, rect.top + kCaptionHeight},
             SSize{rect.GetWidth() - 2 * kBesideLines, kLineHeight});
  for (const SOptionLine& option : group.lines) {
    AddLine(option, line);
    line.Offset(0, kLineHeight);
  }
}

template <class Control>
Control& SOptionPagePanel::AddLineControl(const SOptionLine& line) {
  auto object = std::make_unique<Control>();
  Control& control = *object;
  AddControl(control, static_cast<uint16_t>(lines_.size()));
  lines_.push_back({&line, std::move(object), &control});
  return control;
}

SOptionPagePanel::Label* SOptionPagePanel::AddLabel(STextId text, const SRect& rect) {
  auto label = std::make_unique<Label>();
  label->Create(text, rect, Dialog().GetFont(), HAlign::kLeft, VAlign::kMiddle);
  AddObject(*label);
  Label* const added = label.get();
  captions_.push_back(std::move(label));
  return added;
}

void SOptionPagePanel::AddLine(const SOptionLine& line, const SRect& whole) {
  SRect rect = whole;
  if (line.isSub) rect.left += kIndent;
  const uint16_t font = Dialog().GetFont();
  switch (line.kind) {
    case SOptionLine::kSwitch:
      AddLineControl<SBoxCheckBox>(line).Create(line.text, rect, false, font);
      break;
    case SOptionLine::kChoice: {
      ICtrlRadioGroup* const choice = FindChoice(line);
      auto& button = AddLineControl<SBoxRadioBtn>(line);
      button.Create(line.text, rect, false, font);
      choice->AddButton(&button);
      lines_.back().group = choice;
      break;
    }
    case SOptionLine::kNumber: {
      rect.right = std::min(rect.right, whole.left + GetOptionsArea().GetWidth() / 2 - 30);
      Label* const label =
          AddLabel(line.text, {rect.left, rect.top, rect.right - kFieldWidth, rect.bottom});
      auto& field = AddLineControl<SBoxEditText>(line);
      field.Create("", HAlign::kLeft, {rect.right - kFieldWidth, rect.top, rect.right, rect.bottom},
                   font);
      field.SetCharFilter(ICtrlEditText::kDigits);
      field.SetMaxLength(3);
      lines_.back().label = label;
      break;
    }
    case SOptionLine::kMission:
      rect.right = (GetOptionsArea().left + GetOptionsArea().right) / 2;
      AddLineControl<STPWTOPopup>(line).Create(line.text, rect, font);
      break;
    case SOptionLine::kNote:
      AddLabel(line.text, rect);
      break;
  }
}

// The lines of one choice follow each other.
ICtrlRadioGroup* SOptionPagePanel::FindChoice(const SOptionLine& line) {
  if (!lines_.empty() && lines_.back().option->option.get == line.option.get) {
    return lines_.back().group;
  }
  choices_.push_back(std::make_unique<ICtrlRadioGroup>());
  choices_.back()->SetId(static_cast<uint16_t>(kFirstChoice + choices_.size() - 1));
  choices_.back()->SetReceiver(this);
  return choices_.back().get();
}

// --- Showing

// The groups of buttons are no objects of the screen, but they have a place in the tab order.
void SOptionPagePanel::Show() {
  SOptionsPanel::Show();
  SCtrlManager& controls = Dialog().GetHost()->GetCtrlManager();
  for (const auto& choice : choices_) controls.AddControl(choice.get(), true);
  for (const Line& line : lines_) {
    controls.MoveToTabEnd(line.group ? line.group : line.control);
  }
  IControl* const first = lines_[0].group ? lines_[0].group : lines_[0].control;
  first->TakeFocus();
}

void SOptionPagePanel::Hide() {
  SCtrlManager& controls = Dialog().GetHost()->GetCtrlManager();
  for (const auto& choice : choices_) controls.RemoveControl(choice.get());
  SOptionsPanel::Hide();
}

bool SOptionPagePanel::ShowOptions() {
  for (const auto& choice : choices_) choice->ClearSelection();
  for (const Line& line : lines_) ShowValue(line);
  EnableLines();
  return std::ranges::any_of(
      lines_, [&](const Line& line) { return line.option->option.differs(options_); });
}

void SOptionPagePanel::ShowValue(const Line& line) {
  const bool differs = line.option->option.differs(options_);
  const int value = line.option->option.get(options_);
  switch (line.option->kind) {
    case SOptionLine::kSwitch: {
      const bool isOn = (value > 0) == (line.option->value > 0);
      line.control->SetValue(differs ? ICtrlToggle::kMixed
                             : isOn  ? ICtrlToggle::kOn
                                     : ICtrlToggle::kOff);
      break;
    }
    case SOptionLine::kChoice:
      if (!differs && value == line.option->value) line.control->SetValue(ICtrlToggle::kOn);
      break;
    case SOptionLine::kNumber:
      line.control->SetText(differs ? SString() : SString().Format("%d", value));
      break;
    case SOptionLine::kMission:
      ShowMission(static_cast<ICtrlPopupMenu&>(*line.control), differs ? 0 : value);
      break;
    case SOptionLine::kNote:
      break;
  }
}

// Offers the missions of the students' level. Where their own missions differ, an entry that leaves
// them so comes first.
void SOptionPagePanel::ShowMission(ICtrlPopupMenu& popup, int mission) {
  const int last = options_.vocabLevel.differs ? kMissionCount : GetLastMission(options_);
  popup.RemoveAllItems();
  if (mission == 0) popup.AddItem(text::kAsTheyAre);
  for (int i = 1; i <= last; ++i) popup.AddItem(GetMissionTitle(i));
  shownMission_ = std::min(mission, last);
  popup.SetValue(std::max(shownMission_ - 1, 0));
}

int SOptionPagePanel::GetChosenMission(const Line& line) const {
  return line.control->GetValue() + (shownMission_ == 0 ? 0 : 1);
}

void SOptionPagePanel::EnableLines() {
  bool isOn = true;  // the line to which the next indented ones belong
  for (const Line& line : lines_) {
    if (!line.option->isSub) isOn = line.control->GetValue() != 0;
    const bool isEnabled = isOn || !line.option->isSub;
    if (line.group) line.group->SetEnabled(isEnabled);
    if (line.label) line.label->SetPale(!isEnabled);
    line.control->SetEnabled(isEnabled);
  }
}

// --- Changing

bool SOptionPagePanel::HandleCommand(uint16_t id, uint16_t code) {
  if (code != kNotifyValueChanged) return false;
  IControl* changed = id < lines_.size() ? lines_[id].control : nullptr;
  if (id >= kFirstChoice) {
    const ICtrlRadioGroup& choice = *choices_[id - kFirstChoice];
    changed = choice.GetButton(choice.GetValue());
  }
  const auto line = std::ranges::find(lines_, changed, &Line::control);
  if (line == lines_.end()) return false;
  TakeValue(*line);
  EnableLines();
  return true;
}

bool SOptionPagePanel::HandleKey(uint8_t code) {
  const bool isTyping = std::ranges::any_of(lines_, [](const Line& line) {
    return line.option->kind == SOptionLine::kNumber && line.control->IsFocused();
  });
  if (!isTyping || (code != kKeyReturn && code != kKeyEnter)) return false;
  Dialog().GoBack();
  return true;
}

// Numbers and missions are taken when the panel is left: until then she can change them back.
void SOptionPagePanel::TakeValue(const Line& line) {
  const SOptionLine& option = *line.option;
  if (option.kind != SOptionLine::kSwitch && option.kind != SOptionLine::kChoice) return;
  const int off = option.value == 0 ? 1 : 0;
  option.option.set(options_, line.control->GetValue() == ICtrlToggle::kOn ? option.value : off);
}

bool SOptionPagePanel::IsChanged() const {
  return SOptionsPanel::IsChanged() || std::ranges::any_of(lines_, [&](const Line& line) {
           return HasNewNumber(line) || HasNewMission(line);
         });
}

bool SOptionPagePanel::HasNewMission(const Line& line) const {
  return line.option->kind == SOptionLine::kMission && GetChosenMission(line) != shownMission_;
}

// An empty field leaves the option as it is.
bool SOptionPagePanel::HasNewNumber(const Line& line) const {
  if (line.option->kind != SOptionLine::kNumber || !line.control->IsEnabled()) return false;
  const SOptionAccess& option = line.option->option;
  return !line.control->GetText().IsEmpty() &&
         (option.differs(options_) || line.control->GetValue() != option.get(options_));
}

// A number out of range gives way to the old one: whoever closes the message without reading it must
// not have chosen something.
bool SOptionPagePanel::TakeNumber(const Line& line) {
  if (!HasNewNumber(line)) return true;
  const SOptionLine& option = *line.option;
  const int32_t typed = line.control->GetValue();
  if (option.value <= typed && typed <= option.highest) {
    option.option.set(options_, typed);
    return true;
  }
  ShowValue(line);
  MessageBoxOK(SString().FormatArgs(text::kNumberOutOfRange, std::to_string(option.value),
                                    std::to_string(option.highest)));
  auto& field = static_cast<SBoxEditText&>(*line.control);
  field.TakeFocus();
  field.SelectAll();  // so that the next digits replace the number
  return false;
}

bool SOptionPagePanel::Save() {
  if (!std::ranges::all_of(lines_, [&](const Line& line) { return TakeNumber(line); }))
    return false;
  for (const Line& line : lines_) {
    if (HasNewMission(line)) line.option->option.set(options_, GetChosenMission(line));
  }
  return SOptionsPanel::Save();
}
