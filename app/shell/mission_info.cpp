#include "app/shell/mission_info.h"

#include "app/shell/texts.h"
#include "app/shell/tpw_app.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/screens/sob_screen.h"
#include "framework/platform/events/key_codes.h"

namespace {

constexpr SColor kGreen = 0x00BB00;

struct IconArt {
  int16_t activity;
  const char* picture;  // once the activity is done, with "_DONE" behind it
};
constexpr IconArt kIconArt[] = {
    {kLesson, "SPR_LESSON"},
    {kZidoviduziDadeva, "SPR_ZIDOVIDUZIDADEVA"},
    {kRodururu, "SPR_RODURURU"},
    {kDareZovez, "SPR_DAREZOVEZ"},
    {kJournal, "SPR_NOTEBOOK"},
    {kZivAdavevi, "SPR_ZIVADAVEVI"},
    {kRadeduvezOrididu, "SPR_RADEDUVEZORIDIDU"},
};
static_assert(HasAllActivities(kIconArt, &IconArt::activity));

}  // namespace

// --- What is seen

void SMissionSprite::Start(SAnimation* animation, int openFrame) {
  STPWApp& app = STPWApp::Get();
  openFrame_ = openFrame;
  name_ = app.IsPlayAndPractice() ? SString(text::kPlayAndPractice)
                                  : app.GetLogin().studentLogin.GetDisplayName();
  title_ = GetMissionTitle(app.GetMission());
  FindIcons();
  SetAnimation(animation);
}

void SMissionSprite::UpdateIcons() {
  if (!GetContainer()) return;
  FindIcons();
  Invalidate();
}

void SMissionSprite::FindIcons() {
  STPWApp& app = STPWApp::Get();
  icons_.clear();
  if (app.IsPlayAndPractice()) return;
  const int16_t mission = app.GetMission();
  for (const IconArt& art : kIconArt) {
    const int16_t state = app.GetOptions().GetMissionActivity(art.activity, mission);
    const bool done = app.GetProgress().GetActivityDone(art.activity, mission);
    if (state == kActivityOptional || (state == kActivityOff && !done)) continue;
    SString name = art.picture;
    if (done) {
      name += "_DONE";
    } else if (art.activity == kLesson) {
      name += SString().Format("_%d", mission);
    }
    if (SOrbDib* picture = SDatFileManager::GetPoolDib(name, true)) {
      icons_.push_back({art.activity, picture});
    }
  }
}

void SMissionSprite::Draw(const SRect& area, SScreenPort& port) {
  SASprite::Draw(area, port);
  if (GetBounds().IsEmpty()) return;
  const bool open = player_.GetFrame() == openFrame_;
  const int32_t left = GetBounds().left + 28;
  const int32_t top = GetBounds().bottom - (open ? 116 : 99);

  SDrawState state(port);
  port.SetFont(font_);
  port.SetTextColor(kGreen);
  SString name = name_;
  port.FitTextWithEllipsis(name, 118, kEllipsisEnd);
  port.DrawTextInRect(name, SRect(left - 5, top, left + 113, top + 17), kTextSingleLine);
  port.DrawTextInRect(title_, SRect(left + 115, top, left + 215, top + 17),
                      kTextSingleLine | kTextRight);
  DrawIcons(port, left + 9, top + (open ? 57 : 53), area);
}

bool SMissionSprite::Shows(int activity) const {
  return std::ranges::find(icons_, activity, &Icon::activity) != icons_.end();
}

// Some icons reach into each other.
int32_t SMissionSprite::GetGapBehind(int activity) const {
  switch (activity) {
    case kRodururu:
      return Shows(kDareZovez) && Shows(kJournal) ? -2 : 2;
    case kDareZovez:
      return 0;
    case kJournal:
      return Shows(kRodururu) && Shows(kDareZovez) ? 0 : 2;
    default:
      return 2;
  }
}

void SMissionSprite::DrawIcons(SScreenPort& port, int32_t left, int32_t bottom,
                               const SRect& area) const {
  constexpr int32_t kRowWidth = 212;
  int32_t width = 0;
  for (const Icon& icon : icons_) width += icon.picture->GetWidth() + GetGapBehind(icon.activity);
  left += (kRowWidth - width) / 2;
  for (const Icon& icon : icons_) {
    icon.picture->DrawClipped(port, {left, bottom - icon.picture->GetHeight()}, area);
    left += icon.picture->GetWidth() + GetGapBehind(icon.activity);
  }
}

// --- Sliding

void SSobMissionInfo::SetUp(SSobScreen& screen, int layer, bool enabled) {
  SMsgReceiver::SetParentReceiver(&screen);
  SOrbMsgReceiver::SetParentReceiver(&screen);
  container_ = screen.GetContainer();
  constexpr const char* kButtons[] = {"BTN_MISSIONINFO", "BTN_MISSIONINFO_BACK"};
  for (int i : {kOut, kBack}) {
    SSobRODibButton& button = halves_[i].button;
    button.SetId(static_cast<uint16_t>(i));
    button.SetReceiver(this);
    button.SetShortcutKey(kModAlt | CharToKeyCode('i'));
    if (STPWApp::Get().GetOptions().rolloverButtons) {
      button.SetTrackSound(SDatFileManager::GetPoolSound("MissionR", true));
    }
    button.SetAnimation(SDatFileManager::GetPoolAnimation(kButtons[i], true));
    button.SetHintPlace({.vertical = {SHintRule::kBeginsAt, 0.1}});  // clear of those of the bar
    button.SetLayer(layer + i);
    halves_[i].panel.SetLayer(layer + 2 + i);
  }
  SetEnabled(enabled);
  shown_ = kOut;
  halves_[kOut].button.SetContainer(container_);
}

void SSobMissionInfo::SetEnabled(bool on) {
  for (Half& half : halves_) half.button.SetEnabled(on);
}

void SSobMissionInfo::Focus() { halves_[shown_].button.TakeFocus(); }
bool SSobMissionInfo::HasFocus() const { return halves_[shown_].button.IsFocused(); }

bool SSobMissionInfo::Contains(const SPoint& point) {
  SSobRODibButton& button = halves_[shown_].button;
  return button.GetContainer() && button.IsPointerInside() && button.SSob::Contains(point);
}

void SSobMissionInfo::UpdateIcons() {
  for (Half& half : halves_) half.panel.UpdateIcons();
}

void SSobMissionInfo::Close() {
  if (halves_[kBack].button.GetContainer()) ReceiveCtrlNotify(kBack, kNotifyActivated);
}

bool SSobMissionInfo::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (code != kNotifyActivated || id != shown_) return false;
  hadFocus_ = HasFocus();
  halves_[shown_].button.SetContainer(nullptr);
  Slide(shown_);
  return true;
}

void SSobMissionInfo::Slide(Direction direction) {
  const bool out = direction == kOut;
  SAnimation* animation = SDatFileManager::GetPoolAnimation(
      out ? "SPR_MISSIONINFO_SLIDEOUT" : "SPR_MISSIONINFO_SLIDEBACK", true);
  SMissionSprite& panel = halves_[direction].panel;
  container_->BeginChange();
  panel.Start(animation, out && animation ? animation->FrameCount() - 1 : 0);
  panel.Player().SetNotify(this, direction);
  panel.SetContainer(container_);
  if (!out) halves_[kOut].panel.SetContainer(nullptr);
  container_->EndChange();
  if (!STPWApp::Get().GetOptions().soundEffects) return;
  if (SSound* sound = SDatFileManager::GetPoolSound("MissionS", true)) sound->Play();
}

// The button for the other direction takes over, with the focus if the pressed one had it.
bool SSobMissionInfo::ReceiveOrbMsg(const void*, int32_t direction) {
  if (direction == kBack) halves_[kBack].panel.SetContainer(nullptr);
  shown_ = direction == kOut ? kBack : kOut;
  halves_[shown_].button.SetContainer(container_);
  if (hadFocus_) Focus();
  return true;
}
