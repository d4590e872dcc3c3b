#include "app/teacher/just_buttons_to_panel.h"

#include <algorithm>

#include "app/teacher/teacher_option_dlg_screen.h"
#include "framework/platform/events/key_codes.h"

void SJustButtonsTOPanel::AddButton(const SString& title, uint16_t id) {
  rows_.push_back({std::make_unique<SBoxButton>(), -1});
  rows_.back().button->SetLabel(title);
  AddControl(*rows_.back().button, id);
}

// The ids of these buttons lie above those of the panel's own.
void SJustButtonsTOPanel::AddPanelButton(const SString& title, int panelId) {
  AddButton(title, static_cast<uint16_t>(kPanelButton + panelId));
  rows_.back().panelId = panelId;
}

void SJustButtonsTOPanel::Layout() {
  constexpr int32_t kWidth = 300, kMaxHeight = 34, kGap = 12;
  const SRect area = Dialog().GetPanelArea();
  const auto count = static_cast<int32_t>(rows_.size());
  const int32_t height =
      std::min(kMaxHeight, (area.GetHeight() + kGap) / std::max(count, 1) - kGap);
  int32_t top = area.top + (area.GetHeight() - count * (height + kGap) + kGap) / 2;
  const int32_t left = (area.left + area.right - kWidth) / 2;
  for (const Row& row : rows_) {
    row.button->SetFontId(Dialog().GetCaptionFont());
    row.button->SetBounds({left, top, left + kWidth, top + height});
    top += height + kGap;
  }
}

void SJustButtonsTOPanel::Show() {
  SGenericTOPanel::Show();
  if (!rows_.empty()) rows_[current_].button->MakeDefault();
}

bool SJustButtonsTOPanel::HandleKey(uint8_t code) {
  const int step = code == kKeyUp ? -1 : code == kKeyDown ? 1 : 0;
  const int count = static_cast<int>(rows_.size());
  if (!step) return false;
  for (int next = current_ + step; next >= 0 && next < count; next += step) {
    if (!rows_[next].button->IsEnabled()) continue;
    current_ = next;
    rows_[next].button->MakeDefault();
    break;
  }
  return true;
}

bool SJustButtonsTOPanel::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (!IsShown() || code != kNotifyActivated) return false;
  const auto row = std::ranges::find(rows_, id, [](const Row& r) { return r.button->GetId(); });
  if (row == rows_.end()) return false;
  current_ = static_cast<int>(row - rows_.begin());
  return row->panelId < 0 ? HandleCommand(id, code) : Dialog().ShowPanel(row->panelId);
}
