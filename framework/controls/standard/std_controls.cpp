#include "framework/controls/standard/std_controls.h"

#include <algorithm>

#include "framework/platform/drawing/palette.h"

namespace {

constexpr int kDark = 15;  // shades of engraved lines
constexpr int kPale = 5;

// Takes the shortcut from the label's '&' unless there is one already, and shows the rest.
void SetLabelWithShortcut(IControl& control, const SString& label) {
  control.IControl::SetLabel(label);
  control.ShortcutFromLabel(false);
  control.IControl::SetLabel(control.GetLabelText(true));
}

}  // namespace

SColor gCtrlTextColor = kBlack;

// --- Static text

void SSobStdStaticText::Create(const SString& label, const SRect& rect, uint16_t fontId,
                               HAlign alignH, VAlign alignV) {
  BeginChange();
  SetLabel(label);
  SetAlignment(alignH, alignV);
  SetBounds(rect);
  SetFontId(fontId);
  EndChange();
}

void SSobStdStaticText::Draw(const SRect&, SScreenPort& port) {
  SDrawState state(port);
  SRect rect = GetBounds();
  --rect.right;
  --rect.bottom;
  const uint16_t format = HorizontalFormat(GetAlignH()) | (IsWordWrap() ? kTextWordBreak : 0);
  port.SetFont(GetFontId());
  if (GetAlignV() != VAlign::kTop) {
    SRect extent = rect;
    port.DrawLabelInRect(GetLabel(), extent, format | kTextMeasure);
    const int32_t free = rect.GetHeight() - extent.GetHeight();
    if (GetAlignV() == VAlign::kBottom) {
      rect.top += free;
    } else {
      rect.Offset(0, free / 2);
    }
  }
  if (IsEnabled()) {
    port.SetTextColor(GetTextColor());
    port.DrawLabelInRect(GetLabel(), rect, format);
  } else {
    port.DrawEngravedLabel(GetLabel(), rect, format);
  }
}

// --- Group box

void SSobStdGroupBox::Create(const SString& label, HAlign captionAlignment, const SRect& rect,
                             uint16_t fontId) {
  BeginChange();
  SetCaption(label, captionAlignment);
  SetBounds(rect);
  SetFontId(fontId);
  EndChange();
}

void SSobStdGroupBox::SetCaption(const SString& label, HAlign captionAlignment) {
  BeginChange();
  SetLabel(label);
  SetCaptionAlignment(captionAlignment);
  EndChange();
}

void SSobStdGroupBox::SetValue(int32_t value) {
  thick_ = value > 0;
  Update(CtrlUpdate::kContent);
}

// Answers where the caption lies; the upper line leaves two pixels free on both its sides.
SRect SSobStdGroupBox::DrawCaption(SScreenPort& port) {
  const SRect& box = GetBounds();
  if (GetLabel().IsEmpty()) return {box.left + 10, box.top, box.left + 6, box.top};
  SRect caption{box.left + 10, box.top, box.right - 10, box.bottom};
  const int32_t room = caption.GetWidth();
  port.SetFont(GetFontId());
  port.SetTextColor(GetTextColor());
  port.DrawLabelInRect(GetLabel(), caption, kTextSingleLine | kTextMeasure);
  caption.Offset(RoomBefore(GetCaptionAlignment(), room - caption.GetWidth()), 0);
  port.DrawLabelInRect(GetLabel(), caption, kTextSingleLine);
  return caption;
}

void SSobStdGroupBox::Draw(const SRect&, SScreenPort& port) {
  SDrawState state(port);
  const SRect caption = DrawCaption(port);
  const auto [l, t, r, b] = GetBounds();
  const int32_t y = t + caption.GetHeight() / 2;
  const int32_t left = caption.left - 2, right = caption.right + 2;  // where the upper line is cut

  // Above and left of the caption, right of it, then the left, lower and right side.
  const SRect thinDark[] = {{l, y, left, y + 1},
                            {right, y, r - 2, y + 1},
                            {l, y + 1, l + 1, b - 2},
                            {l + 1, b - 3, r - 3, b - 2},
                            {r - 3, y + 1, r - 2, b - 2}};
  const SRect thinPale[] = {{l + 1, y + 1, left, y + 2},
                            {right, y + 1, r - 3, y + 2},
                            {l + 1, y + 2, l + 2, b - 1},
                            {l + 1, b - 2, r - 2, b - 1},
                            {r - 2, y + 1, r - 1, b - 1}};
  const SRect thickDark[] = {{l, y, left, y + 4},
                             {right, y, r - 2, y + 4},
                             {l, y + 1, l + 4, b - 2},
                             {l + 1, b - 6, r - 3, b - 2},
                             {r - 6, y + 1, r - 2, b - 2}};
  const SRect thickPale[] = {{l + 4, y + 4, left, y + 5},
                             {right, y + 4, r - 6, y + 5},
                             {l + 4, y + 4, l + 5, b - 5},
                             {l + 1, b - 2, r - 1, b - 1},
                             {r - 2, y + 1, r - 1, b - 1}};
  for (const SRect& line : thick_ ? thickDark : thinDark) port.ShadeRect(line, thick_ ? 18 : kDark);
  for (const SRect& line : thick_ ? thickPale : thinPale) port.ShadeRect(line, kPale);
}

// --- Divider

void SSobStdDivider::Draw(const SRect&, SScreenPort& port) {
  SDrawState state(port);
  DrawLine(port, GetBounds());
}

// --- Push button

void SSobStdButton::Create(const SString& label, const SRect& rect, uint16_t fontId) {
  BeginChange();
  SetLabel(label);
  SetBounds(rect);
  SetFontId(fontId);
  EndChange();
}

void SSobStdButton::SetLabel(const SString& label) {
  BeginChange();
  SetLabelWithShortcut(*this, label);
  EndChange();
}

void SSobStdButton::Update(CtrlUpdate code) {
  SSobCtrlButton::Update(code);
  if (code == CtrlUpdate::kFocus) Invalidate();
}

SColor SSobStdButton::GetTextColor() const { return system_color::kText; }

void SSobStdButton::Draw(const SRect&, SScreenPort& port) {
  using namespace system_color;
  SDrawState state(port);
  SRect text = GetBounds();
  const auto [l, t, r, b] = GetBounds();
  port.SetFont(GetFontId());
  port.SetPen(1, kBlack);
  port.SetFillColor(kFace);
  port.DrawRect(text);
  if (IsDown()) {
    for (const int32_t i : {1, 2}) {
      port.DrawPath(kShadow, {{l + 1, t + i}, {r - 1, t + i}});
      port.DrawPath(kShadow, {{l + i, t + 1}, {l + i, b - 1}});
    }
    text.left += 2;
    text.top += 2;
  } else {
    port.SetPen(1, kShadow);
    port.FrameRect({l + 1, t + 1, r - 1, b - 1});
    port.FrameRect({l + 2, t + 2, r - 2, b - 2});
    for (const int32_t i : {1, 2}) {
      port.DrawPath(kLight, {{l + i, t + i}, {r - i, t + i}});
      port.DrawPath(kLight, {{l + i, t + i}, {l + i, b - i}});
    }
  }
  if (IsFocused()) port.DrawFocusFrame(SRect(text).Inset(5, 5));

  SRect extent = text;
  port.DrawTextInRect(GetLabel(), extent, kTextCenter | kTextMeasure);
  text.top += std::max(text.GetHeight() - extent.GetHeight(), 0) / 2;
  if (IsEnabled()) {
    port.SetTextColor(GetTextColor());
    port.DrawTextInRect(GetLabel(), text, kTextCenter);
  } else {
    port.DrawEngravedLabel(GetLabel(), text, kTextCenter);
  }
}

// --- Edit field

void SSobStdEditText::DrawFrame(SRect& rect, SScreenPort* port) const {
  if (port) {
    const auto [l, t, r, b] = rect;
    if (IsEnabled()) {
      port->ShadeRect({l, t, r, t + 1}, kDark);
      port->ShadeRect({l, t + 1, l + 1, b}, kDark);
      port->ShadeRect({r - 1, t, r, b}, kPale);
      port->ShadeRect({l + 1, b - 1, r - 1, b}, kPale);
    }
    port->SetPen(1, IsEnabled() ? kBlack : 0x444444);
    port->FrameRect(SRect(rect).Inset(1, 1));
  }
  rect.Inset(2, 2);
}

void SSobStdEditText::DrawBackground(const SRect& rect, SScreenPort& port) const {
  port.FillRect(rect, kWhite);
}

// --- Toggles

template <class Base>
void SSobStdToggle<Base>::Create(const SString& label, const SRect& rect, bool on,
                                 uint16_t fontId) {
  this->BeginChange();
  SetLabel(label);
  this->SetState(on);
  this->SetBounds(rect);
  this->SetFontId(fontId);
  this->EndChange();
}

template <class Base>
void SSobStdToggle<Base>::SetLabel(const SString& label) {
  this->BeginChange();
  SetLabelWithShortcut(*this, label);
  this->EndChange();
}

template <class Base>
void SSobStdToggle<Base>::Update(CtrlUpdate code) {
  Base::Update(code);
  if (code == CtrlUpdate::kFocus) this->Invalidate();
}

template <class Base>
void SSobStdToggle<Base>::DrawDisabledText(SScreenPort& port, const SRect& rect) {
  port.DrawEngravedLabel(this->GetLabel(), rect, kTextSingleLine | kTextVCenter);
}

template <class Base>
void SSobStdToggle<Base>::Draw(const SRect&, SScreenPort& port) {
  constexpr int32_t kSize = 13;
  constexpr uint16_t kFormat = kTextSingleLine | kTextVCenter;
  SDrawState state(port);
  const SRect& bounds = this->GetBounds();
  const SPoint corner{bounds.left, bounds.top + (bounds.GetHeight() - kSize) / 2};
  DrawMark(port, SRect(corner, SSize{kSize, kSize}),
           this->IsEnabled() ? kBlack : system_color::kGrayText,
           this->IsDown() ? system_color::kFace : kWhite);

  const SRect text{bounds.left + 17, bounds.top, bounds.right - 1, bounds.bottom};
  port.SetFont(this->GetFontId());
  if (!this->IsEnabled()) return DrawDisabledText(port, text);
  port.SetTextColor(GetTextColor());
  port.DrawTextInRect(this->GetLabel(), text, kFormat);
  if (!ShowsFocus()) return;
  SRect extent = text;
  port.DrawTextInRect(this->GetLabel(), extent, kFormat | kTextMeasure);
  extent.Inset(-2, 0).Offset(0, std::max(text.GetHeight() - extent.GetHeight(), 0) / 2);
  DrawFocusRect(port, extent);
}

template class SSobStdToggle<SSobCtrlCheckBox>;
template class SSobStdToggle<SSobCtrlRadioBtn>;

void SSobStdCheckBox::DrawMark(SScreenPort& port, const SRect& box, SColor mark, SColor face) {
  using namespace system_color;
  const auto [l, t, r, b] = box;
  port.DrawPath(kShadow, {{l, b - 1}, {l, t}, {r - 1, t}});
  port.DrawPath(kBlack, {{l + 1, b - 2}, {l + 1, t + 1}, {r - 2, t + 1}});
  port.DrawPath(kLight, {{r - 1, t}, {r - 1, b - 1}, {l, b - 1}});
  port.DrawPath(kFace, {{r - 2, t + 1}, {r - 2, b - 2}, {l + 1, b - 2}});
  const SRect inside = SRect(box).Inset(2, 2);
  port.FillRect(inside, face);
  const int32_t x = inside.left, y = inside.top;
  if (GetState() == kOn) {
    for (int32_t i = 0; i < 3; ++i)
      port.DrawPath(mark, {{x + 1, y + i + 3}, {x + 3, y + i + 5}, {x + 7, y + i}});
  } else if (GetState() == kMixed) {
    port.DrawPath(mark, {{x + 2, y + 4}, {x + 7, y + 4}});
  }
}

bool SSobStdRadioBtn::ShowsFocus() const {
  return GetState() == kOn && GetGroup() && GetGroup()->IsFocused();
}

void SSobStdRadioBtn::DrawMark(SScreenPort& port, const SRect& box, SColor mark, SColor face) {
  using namespace system_color;
  const SRect inner = SRect(box).Inset(1, 1);
  constexpr int16_t kUpperLeft = 45, kLowerRight = 225, kHalf = 180;
  port.FillPie(box, kUpperLeft, kHalf, kShadow);
  port.FillPie(box, kLowerRight, kHalf, kLight);
  port.FillPie(inner, kUpperLeft, kHalf, kBlack);
  port.FillPie(inner, kLowerRight, kHalf, kFace);
  port.FillEllipse(SRect(box).Inset(2, 2), face);
  if (GetState() == kOn) {
    port.FillEllipse(SRect(box).Inset(4, 4), mark);
  } else if (GetState() == kMixed) {
    port.DrawPath(mark, {{box.left + 4, box.top + 6}, {box.right - 4, box.top + 6}});
  }
}
