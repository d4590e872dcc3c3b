#include "app/shell/box_controls.h"

#include <algorithm>

#include "framework/media/screens/sob_screen.h"
#include "framework/platform/drawing/plain_look.h"

namespace {

constexpr int32_t kCorner = 12;
constexpr SColor kGroupLine = MakeColor(83, 58, 166);
constexpr SColor kDisabledMark = MakeColor(71, 47, 151);
constexpr SColor kSelectedTitle = MakeColor(150, 176, 255);
constexpr SColor kSelectedCell = MakeColor(188, 243, 250);

// The colours of a button; as in content/art/parts.py, but with lips that show on the ground of
// boxes.
struct Cap {
  SColor face, light, lip, text;
};
struct CapStates {
  Cap up, over, down;
};
constexpr SColor kInk = plain_look::kText;
constexpr SColor kPlainLip = MakeColor(20, 11, 55);
constexpr CapStates kPlainCap = {
    .up = {box_look::kAccent, MakeColor(112, 84, 204), kPlainLip, kWhite},
    .over = {MakeColor(100, 73, 189), MakeColor(156, 138, 228), kPlainLip, kWhite},
    .down = {MakeColor(62, 39, 138), MakeColor(51, 32, 119), kPlainLip, kWhite},
};
constexpr CapStates kMainCap = {
    .up = {plain_look::kMain, MakeColor(188, 243, 250), MakeColor(13, 122, 164), kInk},
    .over = {MakeColor(164, 238, 248), MakeColor(232, 253, 255), MakeColor(13, 122, 164), kInk},
    .down = {MakeColor(48, 187, 215), MakeColor(25, 153, 190), MakeColor(13, 122, 164), kInk},
};
constexpr Cap kDisabledCap = {MakeColor(44, 27, 106), MakeColor(48, 30, 112), MakeColor(27, 15, 71),
                              MakeColor(122, 98, 210)};
constexpr SColor kInsideRing = MakeColor(20, 11, 55);

void DrawPaleLabel(const SString& label, SScreenPort& port, const SRect& rect) {
  port.SetTextColor(box_look::kPaleText);
  port.DrawTextInRect(label, rect, kTextSingleLine | kTextVCenter);
}

void DrawFocusMark(SScreenPort& port, const SRect& rect) {
  port.SetPen(1, box_look::kRing);
  port.FrameRoundRect(SRect(rect).Inset(-1, -1), 6, 6);
}

SColor GetMarkGround(bool enabled, bool down) {
  return !enabled ? kDisabledMark : down ? kSelectedTitle : box_look::kPaper;
}

// Says that those who are chosen have it in different ways.
void DrawMixedMark(SScreenPort& port, const SRect& box) {
  port.FillRect(SRect(box).Inset(3, 5), kInk);
}

}  // namespace

void SBoxButton::AddTo(SSobScreen& screen, uint16_t id, STextId textId, const SRect& rect,
                       uint16_t font) {
  Create(textId, rect, font);
  SetId(id);
  SetReceiver(&screen);
  SetContainer(screen.GetContainer());
}

// Pressing moves the face down onto the lip. Rings lie inside, so neighbours may stand close.
void SBoxButton::Draw(const SRect&, SScreenPort& port) {
  constexpr int32_t kLip = 3;
  const SDrawState state(port);
  const CapStates& states = IsDefaultButton() ? kMainCap : kPlainCap;
  const Cap& cap = !IsEnabled()        ? kDisabledCap
                   : IsDown()          ? states.down
                   : IsPointerInside() ? states.over
                                       : states.up;
  SRect whole = GetBounds();
  if (IsDown()) whole.top += kLip - 1;
  const SRect face(whole.GetTopLeft(), SSize{whole.GetWidth(), GetBounds().GetHeight() - kLip});
  const auto fill = [&](SRect rect, int32_t inset, SColor color) {
    port.FillRoundRect(rect.Inset(inset, inset), kCorner - 2 * inset, kCorner - 2 * inset, color);
  };
  fill(whole, 0, cap.lip);
  if (IsEnabled() && IsFocused()) {
    fill(face, 0, kWhite);
    fill(face, 2, kInsideRing);
    fill(face, 3, cap.face);
  } else {
    fill(face, 0, cap.light);
    fill({face.left, face.top + 1, face.right, face.bottom}, 0, cap.face);
  }
  port.SetFont(GetFontId());
  port.SetTextColor(cap.text);
  port.DrawTextInRect(GetLabel(), face, kTextCenter | kTextSingleLine | kTextVCenter);
}

void SBoxButton::Update(CtrlUpdate code) {
  SSobStdButton::Update(code);
  if (code == CtrlUpdate::kDefault) Invalidate();
}

// The caption stands at the left, in a gap of the upper line.
void STOGroupBox::Draw(const SRect&, SScreenPort& port) {
  constexpr int32_t kIndent = 10;
  const int32_t gap = GetLabel().IsEmpty() ? 0 : 3;
  const SDrawState state(port);
  const SRect& box = GetBounds();
  SRect caption(box.left + kIndent, box.top, box.right - kIndent, box.bottom);
  port.SetFont(GetFontId());
  port.SetTextColor(box_look::kText);
  port.DrawLabelInRect(GetLabel(), caption, kTextSingleLine | kTextMeasure);
  port.DrawLabelInRect(GetLabel(), caption, kTextSingleLine);

  const SRect line(box.left, box.top + caption.GetHeight() / 2, box.right - 1, box.bottom - 1);
  port.SetPen(1, kGroupLine);
  const SRect aroundCaption[] = {{box.left, box.top, caption.left - gap, box.bottom},
                                 {caption.right + gap, box.top, box.right, box.bottom},
                                 {box.left, caption.bottom, box.right, box.bottom}};
  for (const SRect& part : aroundCaption) {
    port.PushClip();
    port.ClipTo(part, true);
    port.FrameRoundRect(line, kCorner, kCorner);
    port.PopClip();
  }
}

void SBoxCheckBox::DrawMark(SScreenPort& port, const SRect& box, SColor, SColor) {
  port.FillRoundRect(box, 4, 4, GetMarkGround(IsEnabled(), IsDown()));
  if (GetState() == kMixed) DrawMixedMark(port, box);
  if (GetState() != kOn) return;
  for (int32_t y = box.top + 3; y < box.top + 6; ++y) {
    port.DrawPath(kInk, {{box.left + 3, y + 2}, {box.left + 5, y + 4}, {box.left + 10, y - 1}});
  }
}
void SBoxCheckBox::DrawDisabledText(SScreenPort& port, const SRect& rect) {
  DrawPaleLabel(GetLabel(), port, rect);
}
void SBoxCheckBox::DrawFocusRect(SScreenPort& port, const SRect& rect) {
  DrawFocusMark(port, rect);
}

// Only the chosen one is a bright disc; the others are rings.
void SBoxRadioBtn::DrawMark(SScreenPort& port, const SRect& box, SColor, SColor) {
  const SColor ground = GetMarkGround(IsEnabled(), IsDown());
  if (GetState() == kOff) {
    port.SetPen(2, ground);
    return port.FrameEllipse(box);
  }
  port.FillEllipse(box, ground);
  if (GetState() == kMixed) DrawMixedMark(port, box);
  if (GetState() == kOn) port.FillEllipse(SRect(box).Inset(3, 3), kInk);
}
void SBoxRadioBtn::DrawDisabledText(SScreenPort& port, const SRect& rect) {
  DrawPaleLabel(GetLabel(), port, rect);
}
void SBoxRadioBtn::DrawFocusRect(SScreenPort& port, const SRect& rect) {
  DrawFocusMark(port, rect);
}

SPopupColors STPWTOPopup::GetColors() const {
  using namespace plain_look;
  return {.text = kText,
          .line = box_look::kAccent,
          .disabled = kPaleText,
          .face = box_look::kPaper,
          .flat = true,
          .ground = {{.title = IsEnabled() ? box_look::kText : box_look::kPaleText,
                      .focus = box_look::kRing}}};
}

// --- Tables

void SBoxTableLook::DrawBackground(ICtrlTable&, const SRect& bounds, const SRect&, SDrawObj& port) {
  port.FillRoundRect(bounds, 6, 6, kWhite);
}

void SBoxTableLook::DrawHeaderCell(ICtrlTable&, STableCell, const SRect& rect, SDrawObj& port,
                                   bool selected) {
  port.FillRect({rect.left, rect.top, rect.right - 1, rect.bottom - 1},
                selected ? kSelectedTitle : box_look::kRuling);
}

void SBoxTableLook::DrawSelection(ICtrlTable&, STableCell, const SRect& rect, bool filled,
                                  SDrawObj& port) {
  if (filled) return port.FillRect(rect, kSelectedCell);
  port.SetPen(2, box_look::kAccent);
  port.FrameRect(rect);
}

void SBoxTable::DrawFocusFrame(SDrawObj& port, const SRect& bounds) {
  port.SetPen(2, box_look::kRing);
  port.FrameRoundRect(bounds, 6, 6);
}
