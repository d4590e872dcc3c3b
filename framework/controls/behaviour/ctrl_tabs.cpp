#include "framework/controls/behaviour/ctrl_tabs.h"

#include <algorithm>

#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/controls/behaviour/ctrl_popup_menu.h"
#include "framework/foundation/data_stream.h"
#include "framework/platform/windows/window.h"

SString ICtrlTabs::GetTabLabel(int32_t index) const {
  return index >= 0 && index < GetTabCount() ? tabs_[index].label : SString();
}

IControl* ICtrlTabs::GetTabPage(int32_t index) const {
  return index >= 0 && index < GetTabCount() ? tabs_[index].page : nullptr;
}

// Only the chosen page is in the window.
void ICtrlTabs::AttachPage(bool attach) {
  IControl* page = GetTabPage(selection_);
  if (page && attach && GetWindow()) {
    GetWindow()->GetCtrlManager().AddControlTo(page, this);
  } else if (page && !attach && page->GetWindow()) {
    page->GetWindow()->RemoveControl(page);
  }
}

void ICtrlTabs::AddTab(const SString& label, IControl* page) {
  tabs_.push_back({label, page});
  FireLinks(LinkEvent::kRangeChanged);
  if (selection_ >= 0) return;
  SetValue(0);
  Update(CtrlUpdate::kContent);
}

void ICtrlTabs::RemoveTab(int32_t index) {
  if (index < 0 || index >= GetTabCount()) return;
  if (index == selection_) SetValue(-1);
  tabs_.erase(tabs_.begin() + index);
  if (index < selection_) --selection_;  // the same tab stays chosen
  FireLinks(LinkEvent::kRangeChanged);
  Update(CtrlUpdate::kContent);
}

void ICtrlTabs::RemoveAllTabs() {
  if (tabs_.empty()) return;
  SetValue(-1);
  tabs_.clear();
  FireLinks(LinkEvent::kRangeChanged);
  Update(CtrlUpdate::kContent);
}

void ICtrlTabs::SetValue(int32_t index) {
  const int32_t next = std::max(index, -1);
  if (next == selection_ || next > GetMaxValue()) return;
  AttachPage(false);
  const LinkEvent event = SelectionEvent(selection_, next);
  selection_ = next;
  FireLinks(event);
  FireLinks(LinkEvent::kValueChanged);
  Update(CtrlUpdate::kContent);
  AttachPage(true);
}

void ICtrlTabs::SetText(const SString& label) {
  auto found = std::find_if(tabs_.begin(), tabs_.end(),
                            [&label](const Tab& tab) { return tab.label == label; });
  SetValue(found == tabs_.end() ? -1 : static_cast<int32_t>(found - tabs_.begin()));
}

void ICtrlTabs::ChooseTab(int32_t index) {
  if (validator_ && !validator_->CanChoose(*this, index)) return Update(CtrlUpdate::kContent);
  SetValue(index);
  PostNotify(kNotifyValueChanged);
}

void ICtrlTabs::Update(CtrlUpdate code) {
  ICtrlGroup::Update(code);
  if (code == CtrlUpdate::kWindow) {
    AttachPage(GetWindow());
  } else if (code == CtrlUpdate::kEnabled || code == CtrlUpdate::kVisible) {
    if (IControl* page = GetTabPage(selection_)) page->Update(code);
  }
}

bool ICtrlTabs::WriteLayout(SDataStream& stream) const {
  IControl::WriteLayout(stream);
  stream.WriteLong(GetTabCount());
  for (const Tab& tab : tabs_) stream.WriteString(tab.label);
  stream.WriteLong(selection_);
  return !stream.HasError();
}

bool ICtrlTabs::ReadLayout(SDataStream& stream) {
  uint32_t count = 0;
  IControl::ReadLayout(stream);
  stream.ReadValue(&count);
  SString label;
  for (uint32_t i = 0; i < count && stream.ReadString(&label); ++i) AddTab(label, nullptr);
  return stream.ReadValue(&selection_);
}
