#include "framework/controls/behaviour/list_items.h"

#include <algorithm>
#include <numeric>

#include "framework/controls/behaviour/ctrl_list.h"
#include "framework/foundation/data_stream.h"
#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/drawing/fit_among.h"

void ICtrlListItem::Draw(const SRect& row, SDrawObj& port, bool selected, ICtrlList& list,
                         bool focusFrame) {
  const bool enabled = list.IsEnabled();
  const bool highlighted = selected && enabled;
  if (highlighted) port.FillRect(row, 0x000000);
  port.SetTextColor(!enabled ? 0x444444 : highlighted ? 0xFFFFFF : 0x000000);
  DrawContent(row, port, selected, list, focusFrame);
  if (focusFrame) port.DrawFocusFrame(row);
}

void ICtrlStrListItem::DrawContent(const SRect& row, SDrawObj& port, bool, ICtrlList& list, bool) {
  SString text = text_;
  FitTextAmong(port, text, row.GetWidth(), list.GetItemCount(),
               [&](int32_t i) { return list.GetItemText(i); });
  port.DrawTextInRect(text.view(), row, kTextVCenter | kTextSingleLine);
}

int32_t ICtrlStrListItem::GetHeight(SDrawObj& port) const {
  return port.GetCurrentFontMetrics().lineHeight;
}

void SCtrlListItemStore::Tell(const SListChange& change) const {
  if (owner_) owner_->ItemsChanged(change);
}

ICtrlListItem* SCtrlListItemStore::GetItem(int index) const {
  return index >= 0 && index < GetCount() ? items_[index].get() : nullptr;
}

SString SCtrlListItemStore::GetItemText(int index) const {
  const ICtrlListItem* item = GetItem(index);
  return item ? item->GetText() : SString();
}

int SCtrlListItemStore::FindText(const SString& text) const {
  for (int i = 0; i < GetCount(); ++i) {
    if (items_[i]->GetText().CompareNoCase(text) == 0) return i;
  }
  return -1;
}

int SCtrlListItemStore::AddItem(std::unique_ptr<ICtrlListItem> item) {
  if (!item) return -1;
  auto place = items_.end();
  if (sorted_) {
    place = std::lower_bound(items_.begin(), items_.end(), item->GetText(),
                             [](const auto& other, const SString& text) {
                               return other->GetText().CompareNoCase(text) < 0;
                             });
  }
  const auto inserted = items_.insert(place, std::move(item));
  const int index = static_cast<int>(inserted - items_.begin());
  Tell({SListChange::kInserted, index, index + 1});
  return index;
}

void SCtrlListItemStore::DeleteItem(int index) {
  if (!GetItem(index)) return;
  const auto item = std::move(items_[index]);
  items_.erase(items_.begin() + index);
  Tell({SListChange::kDeleted, index, index + 1});
}

void SCtrlListItemStore::DeleteAll() {
  const auto items = std::exchange(items_, {});
  Tell({SListChange::kCleared});
}

void SCtrlListItemStore::SetSorted(bool on) {
  if (std::exchange(sorted_, on) != on) Sort();
}

void SCtrlListItemStore::Sort() {
  if (!sorted_) return;
  std::vector<SString> texts;
  for (const auto& item : items_) texts.push_back(item->GetText());
  std::vector<int> order(items_.size());
  std::iota(order.begin(), order.end(), 0);
  std::stable_sort(order.begin(), order.end(),
                   [&texts](int a, int b) { return texts[a].CompareNoCase(texts[b]) < 0; });

  SListChange change{SListChange::kSorted};
  change.places.resize(items_.size());
  std::vector<std::unique_ptr<ICtrlListItem>> sorted;
  for (int old : order) {
    change.places[old] = static_cast<int>(sorted.size());
    sorted.push_back(std::move(items_[old]));
  }
  items_ = std::move(sorted);
  Tell(change);
}

bool SCtrlListItemStore::WriteLayout(SDataStream& stream) const {
  stream.WriteValue(sorted_);
  stream.WriteValue(true);  // the store owns its items
  stream.WriteLong(GetCount());
  for (const auto& item : items_) stream.WriteString(item->GetText());
  return !stream.HasError();
}

bool SCtrlListItemStore::ReadLayout(SDataStream& stream) {
  bool ownsItems = true;
  uint32_t count = 0;
  stream.ReadValue(&sorted_);
  stream.ReadValue(&ownsItems);
  stream.ReadValue(&count);
  SString text;
  for (uint32_t i = 0; i < count && stream.ReadString(&text); ++i) {
    AddItem(std::make_unique<ICtrlStrListItem>(text));
  }
  return !stream.HasError();
}
