#include "framework/controls/skinned/dib_toggles.h"

#include <span>

#include "framework/media/pools/animation.h"
#include "framework/media/pools/orb_dib.h"

namespace {

// Fills in the pictures of the labels that the animation has.
void TakePictures(const SAnimation& animation, std::span<const char* const> labels,
                  std::span<SSkinPicture> pictures) {
  for (size_t i = 0; i < labels.size(); ++i) {
    const int frame = animation.FindBeginLabel(labels[i]);
    if (frame >= 0 && frame < animation.FrameCount())
      pictures[i] = {animation.Frame(frame).picture, animation.GetFrameOffset(frame)};
  }
}

}  // namespace

SRect SSkinPicture::GetRect(const SPoint& origin) const {
  const SPoint corner{origin.x + offset.x, origin.y + offset.y};
  return dib ? SRect(corner, SSize{dib->GetWidth(), dib->GetHeight()}) : SRect(corner, SSize{});
}

void SSkinPicture::Draw(const SPoint& origin, const SRect& clip, SScreenPort& port) const {
  if (dib) dib->DrawClipped(port, GetRect(origin).GetTopLeft(), clip);
}

// --- Radio button

void SSobDibRadioBtn::SetAnimation(SAnimation* animation) {
  static constexpr const char* kLabels[kLookCount] = {"UP", "DOWN", "DISABLED", "FOCUS_ON",
                                                      "CLICK_DOWN"};
  if (animation) TakePictures(*animation, kLabels, pictures_);
  Layout();
}

void SSobDibRadioBtn::SetPicture(Look look, const SSkinPicture& picture) {
  if (!picture.dib) return;
  pictures_[look] = picture;
  Layout();
}

void SSobDibRadioBtn::MoveTo(const SPoint& topLeft) {
  origin_ = topLeft;
  Layout();
}

bool SSobDibRadioBtn::HasGroupFocus() const {
  return GetState() == kOn && GetGroup() && GetGroup()->IsFocused();
}

SSkinPicture SSobDibRadioBtn::ChoosePicture() const {
  if (!IsEnabled()) return pictures_[kDisabled];
  if (HasGroupFocus() && pictures_[kFocusOn].dib) return pictures_[kFocusOn];
  if (IsPressed()) return pictures_[pictures_[kClickDown].dib ? kClickDown : kDown];
  return pictures_[GetState() == kOn ? kDown : kUp];
}

// The bounds leave room for the line below a focused button.
void SSobDibRadioBtn::Layout() {
  BeginChange();
  current_ = ChoosePicture();
  const SSkinPicture& raised = pictures_[pictures_[kUp].dib ? kUp : kDown];
  if (raised.dib) hitRect_ = raised.GetRect(origin_);
  SetBounds(SRect(hitRect_).Inset(-1, -1).Union(current_.GetRect(origin_)));
  EndChange();
}

void SSobDibRadioBtn::Update(CtrlUpdate code) {
  SSobCtrlRadioBtn::Update(code);
  if (code != CtrlUpdate::kBounds && current_ != ChoosePicture()) Layout();
  if (code == CtrlUpdate::kFocus) Invalidate();
}

bool SSobDibRadioBtn::HitTest(const SPoint& point) const {
  const SPoint local = sob_ctrl::ToScreen(*this, point);
  return current_.dib ? current_.dib->IsOpaqueAt(current_.GetRect(origin_).GetTopLeft(), local)
                      : hitRect_.Contains(local);
}

void SSobDibRadioBtn::Draw(const SRect& area, SScreenPort& port) {
  SDrawState state(port);
  current_.Draw(origin_, area, port);
  if (HasGroupFocus() && !pictures_[kFocusOn].dib) DrawFocusUnderline(port, hitRect_);
}

// --- Check box

void SSobDibCheckBox::SetAnimation(SAnimation* animation) {
  static constexpr const char* kLabels[kLookCount] = {"UP",
                                                      "DOWN",
                                                      "INDETERMINATE",
                                                      "UP_FOCUS",
                                                      "DOWN_FOCUS",
                                                      "INDETERMINATE_FOCUS",
                                                      "UP_DISABLED",
                                                      "DOWN_DISABLED",
                                                      "INDETERMINATE_DISABLED",
                                                      "SEPERATEFOCUSINDICATOR"};
  pictures_ = {};
  if (animation) TakePictures(*animation, kLabels, pictures_);
  Layout();
}

void SSobDibCheckBox::SetPicture(Look look, const SSkinPicture& picture) {
  pictures_[look] = picture;
  Layout();
}

void SSobDibCheckBox::SetUnderlineOnFocus(bool on) {
  underline_ = on;
  Layout();
}

void SSobDibCheckBox::MoveTo(const SPoint& topLeft) {
  origin_ = topLeft;
  Layout();
}

// While it is pressed, the box shows what letting go will make of it.
SSkinPicture SSobDibCheckBox::ChoosePicture() const {
  int look = GetState() == kOff ? kUp : GetState() == kOn ? kDown : kIndeterminate;
  if (IsDown()) look = look == kDown ? kUp : kDown;
  const int special = !IsEnabled() ? look + kUpDisabled : IsFocused() ? look + kUpFocus : look;
  return pictures_[pictures_[special].dib ? special : look];
}

void SSobDibCheckBox::Layout() {
  BeginChange();
  current_ = ChoosePicture();
  const SSkinPicture& raised = pictures_[pictures_[kUp].dib ? kUp : kDown];
  hitRect_ = raised.dib ? raised.GetRect(origin_) : SRect();
  SRect bounds = current_.GetRect(origin_);
  if (IsFocused()) {
    // The line stands out below.
    if (underline_ && !hitRect_.IsEmpty()) bounds.Union(SRect(hitRect_).Inset(0, -1));
    bounds.Union(pictures_[kFocusMark].GetRect(origin_));
  }
  SetBounds(bounds);
  EndChange();
}

void SSobDibCheckBox::Update(CtrlUpdate code) {
  SSobCtrlCheckBox::Update(code);
  if (code == CtrlUpdate::kFocus || (code != CtrlUpdate::kBounds && current_ != ChoosePicture()))
    Layout();
}

bool SSobDibCheckBox::HitTest(const SPoint& point) const {
  return hitRect_.Contains(sob_ctrl::ToScreen(*this, point));
}

void SSobDibCheckBox::Draw(const SRect& area, SScreenPort& port) {
  SDrawState state(port);
  current_.Draw(origin_, area, port);
  if (!IsFocused()) return;
  if (underline_ && hitRect_.GetHeight() >= 2) DrawFocusUnderline(port, hitRect_);
  pictures_[kFocusMark].Draw(origin_, GetBounds(), port);
}
