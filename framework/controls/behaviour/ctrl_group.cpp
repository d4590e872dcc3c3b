#include "framework/controls/behaviour/ctrl_group.h"

#include <algorithm>

#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/foundation/data_stream.h"
#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/windows/window.h"

void ICtrlGroup::AddChild(IControl* control) {
  if (!control || std::find(children_.begin(), children_.end(), control) != children_.end()) return;
  children_.push_back(control);
  if (GetWindow()) GetWindow()->GetCtrlManager().AddControlTo(control, this);
}

void ICtrlGroup::RemoveChild(IControl* control) {
  if (!control || std::erase(children_, control) == 0) return;
  if (GetWindow()) GetWindow()->RemoveControl(control);
  control->SetParent(nullptr);
}

std::vector<IControl*> ICtrlGroup::GetChildren() const {
  std::vector<IControl*> living(children_.begin(), children_.end());
  std::erase(living, nullptr);
  return living;
}

void ICtrlGroup::Update(CtrlUpdate code) {
  for (IControl* child : GetChildren()) {
    if (code == CtrlUpdate::kWindow && GetWindow()) {
      GetWindow()->GetCtrlManager().AddControlTo(child, this);
    } else if (code == CtrlUpdate::kWindow && child->GetWindow()) {
      child->GetWindow()->RemoveControl(child);
    } else if (code == CtrlUpdate::kEnabled || code == CtrlUpdate::kVisible) {
      if (!IsEnabled() || !IsVisible()) child->SetFocus(false, false);
      child->Update(code);
    }
  }
}

void ICtrlGroupBox::SetCaptionAlignment(HAlign alignment) {
  if (std::exchange(captionAlignment_, alignment) != alignment) Update(CtrlUpdate::kContent);
}

void ICtrlPanel::SetBevel(const SRect& sides) {
  if (std::exchange(bevel_, sides) != sides) Update(CtrlUpdate::kContent);
}

void ICtrlPanel::SetBorder(const SRect& widths) {
  const SRect border(std::max(widths.left, 0), std::max(widths.top, 0), std::max(widths.right, 0),
                     std::max(widths.bottom, 0));
  if (std::exchange(border_, border) != border) Update(CtrlUpdate::kContent);
}

void ICtrlPanel::DrawFace(SDrawObj& port, const SRect& rect) {
  port.FillRect(rect, GetFaceColor());
  const uint32_t color = IsWindowInactive() ? 0x525252 : 0x000000;
  port.FillRect({rect.left, rect.top, rect.left + border_.left, rect.bottom}, color);
  port.FillRect({rect.left, rect.top, rect.right, rect.top + border_.top}, color);
  port.FillRect({rect.right - border_.right, rect.top, rect.right, rect.bottom}, color);
  port.FillRect({rect.left, rect.bottom - border_.bottom, rect.right, rect.bottom}, color);
}

void ICtrlPanel::DrawBevel(SDrawObj& port, const SRect& rect) {
  const auto drawSide = [&](int32_t style, const SRect& line) {
    if (style != 0) port.FillRect(line, style == 1 ? GetLightColor() : GetShadowColor());
  };
  drawSide(bevel_.left, {rect.left, rect.top, rect.left + 1, rect.bottom});
  drawSide(bevel_.top, {rect.left, rect.top, rect.right, rect.top + 1});
  drawSide(bevel_.right, {rect.right - 1, rect.top, rect.right, rect.bottom});
  drawSide(bevel_.bottom, {rect.left, rect.bottom - 1, rect.right, rect.bottom});
}

bool ICtrlPanel::WriteLayout(SDataStream& stream) const {
  IControl::WriteLayout(stream);
  return !stream.WriteRect(bevel_).HasError();
}

bool ICtrlPanel::ReadLayout(SDataStream& stream) {
  IControl::ReadLayout(stream);
  return !stream.ReadRect(&bevel_).HasError();
}
