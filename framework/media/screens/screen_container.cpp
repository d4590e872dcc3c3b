#include "framework/media/screens/screen_container.h"

#include <utility>

#include "framework/controls/behaviour/ctrl_default_ring.h"
#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/media/pools/media_host.h"
#include "framework/media/screens/go_to_screen_msg.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/media/texts.h"
#include "framework/platform/application.h"
#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/drawing/fade_palette.h"
#include "framework/platform/events/msg_queue.h"
#include "host/desktop/desktop.h"

namespace {
constexpr int kFadeMs = 250;
constexpr int kScreenLevel = 1;  // of the cursor manager: the pointer's visibility
constexpr int kCursorLevel = 2;  // the pointer's shape over controls
}  // namespace

SScreenContainer::SScreenContainer() { StartIdling(0); }

SScreenContainer::~SScreenContainer() {
  CloseScreen();
  ShowPointer(true);
}

// --- The screen

void SScreenContainer::SetScreen(std::unique_ptr<SScreen> screen) {
  screen_ = std::move(screen);
  if (SCursorManager* cursors = GetCursorManager()) cursors->ClearLevelCursor(kCursorLevel);
  if (screen_) {
    screen_->host_ = this;
    screenSize_ = screen_->GetSize();
  }
  SetKeyFocus(screen_.get());
  PostMsg(std::make_unique<SAppMsg>(kAppUpdateMenu));
}

void SScreenContainer::StartScreen(std::unique_ptr<SScreen> screen) {
  SetScreen(std::move(screen));
  if (screen_ && TheApp()->IsRunning()) screen_->Started();
  pointerHiddenOnDeactivate_ = false;
  pointerShown_ = true;
  if (SCursorManager* cursors = GetCursorManager()) cursors->ShowCursor();
}

std::unique_ptr<SScreen> SScreenContainer::CreateScreenByName() {
  return TheApp()->CreateScreen(*this, currentName_);
}

// The screen is told while it still has its place, and deleted when nothing leads to it any more.
void SScreenContainer::CloseScreen() {
  if (!screen_) return;
  place_.reset();
  screen_->closing_ = true;
  if (TheApp() && TheApp()->HasStudentName()) screen_->StudentLeaving();
  screenPressed_ = false;
  const std::unique_ptr<SScreen> leaving = std::move(screen_);
  SetScreen(nullptr);
  leaving->Closing();
  RemoveAllControls();
}

std::unique_ptr<ICtrlDefaultRing> SScreenContainer::CreateDefaultRing() {
  return screen_ ? screen_->CreateDefaultRing() : nullptr;
}

// --- Switching

void SScreenContainer::GoToScreen(const SString& name, bool fade) {
  if (screen_) screen_->leaving_ = true;
  PostMsg(std::make_unique<SGoToScreenMsg>(this, name, fade));
}

void SScreenContainer::SwitchToScreen(const SString& name, bool fade) {
  SApplication& app = *TheApp();
  if (screen_) screen_->leaving_ = false;  // it may yet refuse
  const bool toLogin = name == app.GetLoginScreenName();
  if (!toLogin && screen_ && !screen_->CanLeave(false)) return;
  if (toLogin) app.ReloadLoginLists();

  app.BeginBusyCursor();
  const SString beforePrevious = previousName_;
  previousName_ = currentName_;
  switching_ = true;
  openPending_ = false;
  const bool fades = fade && GetKind() != WindowKind::kDialog && IsVisible();
  SoundService();
  if (screen_) TakeDownScreen(fades);

  currentName_ = name;
  app.InstallPendingGame();
  const bool buttonsTookFocus = ButtonsTakeFocus();
  SetButtonsTakeFocus(gTabBetweenAll);
  const bool loaded = LoadScreen();
  if (loaded) {
    ShowNewScreen(fades);
  } else {
    SetButtonsTakeFocus(buttonsTookFocus);
    if (fades) app.GetPalette().FadeIn(1);
  }
  app.EndBusyCursor();

  if (screen_) failedSwitches_ = 0;
  if (!loaded) {
    if (!screen_) GoBack(beforePrevious);
  } else if (IsVisible()) {
    TellOpened();
  } else {
    openPending_ = true;
  }
}

// The program has no screen of that name: the one before comes back, or else the login screen. When
// that is missing too, there is nothing left to show.
void SScreenContainer::GoBack(const SString& beforePrevious) {
  if (GetKind() == WindowKind::kDialog) return;
  const SString missing = currentName_;
  currentName_ = beforePrevious;  // what the screen that comes back will see as the one before it
  const bool first = failedSwitches_++ == 0 && !previousName_.IsEmpty();
  if (first || failedSwitches_ <= 2) {
    GoToScreen(first ? previousName_ : TheApp()->GetLoginScreenName(), false);
    return;
  }
  EndProgram(SString().FormatArgs(text::kPoolNotLoaded, missing));
}

void SScreenContainer::TakeDownScreen(bool fades) {
  screen_->closing_ = true;
  screen_->Activate(false);
  if (fades) {
    TheApp()->GetPalette().FadeOut(kFadeMs);
    SDrawState state(GetDrawObj());
    GetDrawObj().FillRect(GetClientRect(), kBlack);
  }
  SoundService();
  if (IsVisible()) screen_->Hiding();
  SoundService();
  CloseScreen();
}

void SScreenContainer::ShowNewScreen(bool fades) {
  SoundService();
  if (IsVisible()) screen_->Shown();
  SoundService();
  switching_ = false;
  if (IsVisible()) DrawAll();
  if (fades) TheApp()->GetPalette().FadeIn(kFadeMs);
  screen_->Activate(IsActive());
  SoundService();
}

void SScreenContainer::TellOpened() {
  openPending_ = false;
  const SString& name = currentName_.IsEmpty() ? screen_->GetName() : currentName_;
  place_ = std::make_unique<host::Place>(name.c_str());
  screen_->Opened();
}

// --- The window

void SScreenContainer::Idle() {
  if (screen_) screen_->Update();
}

void SScreenContainer::Activate(bool active) {
  const bool wasActive = IsActive();
  SWindow::Activate(active);
  if (IsActive() == wasActive) return;
  SOrbMsgReceiver::SetActive(active);
  if (screen_ && TheApp()->IsRunning()) {
    screen_->WindowActivated(active);
    if (active && openPending_) TellOpened();
  }
  // A pointer that the screen has hidden shows over other windows.
  if (active) {
    if (pointerHiddenOnDeactivate_) ShowPointer(false);
  } else {
    pointerHiddenOnDeactivate_ = !pointerShown_;
    ShowPointer(true);
  }
}

void SScreenContainer::ShowPointer(bool show) {
  if (show == pointerShown_) return;
  pointerShown_ = show;
  if (SCursorManager* cursors = GetCursorManager()) {
    cursors->SetVisibility(show ? SCursorManager::kShow : SCursorManager::kHide, kScreenLevel);
  }
}

void SScreenContainer::Draw(SDrawObj& port, const SRect& rect) {
  if (!screen_) return;
  SRect area = SRect(screenOrigin_, screenSize_).Intersect(rect);
  if (area.IsEmpty()) return;
  screen_->Draw(port, area.Offset(-screenOrigin_.x, -screenOrigin_.y));
}

bool SScreenContainer::DoCommand(uint16_t command) {
  return (screen_ && screen_->DoCommand(command)) || SWindow::DoCommand(command);
}

bool SScreenContainer::UpdateMenuItem(uint16_t command, SMenuItem& item) {
  return (screen_ && screen_->CanDoCommand(command, item)) ||
         SWindow::UpdateMenuItem(command, item);
}

bool SScreenContainer::CanClose(bool quitting) { return !screen_ || screen_->CanLeave(quitting); }

bool SScreenContainer::PrepareForMenu() {
  return (!TakesInput() || screen_->MenuOpening()) && SWindow::PrepareForMenu();
}

void SScreenContainer::MenuLoopEnded() {
  if (TakesInput()) screen_->MenuClosed();
}

// --- Pointer

SPoint SScreenContainer::ToScreenPoint(const SPoint& point) const {
  return {point.x - screenOrigin_.x, point.y - screenOrigin_.y};
}

bool SScreenContainer::IsOverScreen(const SPoint& point) const {
  return SRect(screen_->GetOrigin(), screen_->GetSize()).Contains(point);
}

// The window's controls come first, and may close the screen.
void SScreenContainer::MouseDown(const SPoint& point) {
  SWindow::MouseDown(point);
  screenPressed_ = TakesInput();
  if (screenPressed_ && !GetCtrlManager().WasPressForList()) {
    screen_->MouseDown(ToScreenPoint(point));
  }
}

void SScreenContainer::DoubleClick(const SPoint& point) {
  SWindow::DoubleClick(point);
  screenPressed_ = TakesInput();
  if (screenPressed_ && !GetCtrlManager().WasPressForList()) {
    screen_->DoubleClick(ToScreenPoint(point));
  }
}

void SScreenContainer::MouseUp(const SPoint& point, bool inside) {
  SWindow::MouseUp(point, inside);
  if (std::exchange(screenPressed_, false) && TakesInput()) {
    screen_->MouseUp(ToScreenPoint(point), inside && IsOverScreen(point));
  }
}

void SScreenContainer::MouseMove(const SPoint& point, bool inside) {
  SWindow::MouseMove(point, inside);
  if (screen_) screen_->MouseMove(ToScreenPoint(point), inside && IsOverScreen(point));
  SCursorManager* cursors = GetCursorManager();
  if (inside || !cursors) return;
  for (int level = 1; level < SCursorManager::kLevels; ++level) cursors->ClearVisibility(level);
}
