#include "framework/media/screens/sob_screen.h"

#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/controls/on_screen/sob_default_ring.h"
#include "framework/controls/standard/std_ctrl_factory.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/pools/media_host.h"
#include "framework/media/screens/screen_container.h"
#include "framework/media/sound/sound.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/media/texts.h"
#include "framework/platform/application.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/framework_options.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/printing/print_picture_jobs.h"

namespace {
constexpr int kScreenSoundMode = 2;  // of the application's sound setting
}  // namespace

// --- Building and taking down

SSobScreen::SSobScreen(SScreenContainer* host, const SString& name, const SSize* size,
                       bool useBackground)
    : SScreen(host, name) {
  const SPoolFile* pool = SDatFileManager::FindPool(name);
  if (!pool) return;
  if (size) {
    size_ = *size;
  } else if (!useBackground) {
    size_ = pool->Header().size;
  }
  if (LoadPool()) CreatePort(size_.cx > 0 && size_.cy > 0 ? &size_ : nullptr, useBackground);
  for (const SPoint& corner :
       {SPoint{0, 0}, SPoint{size_.cx, 0}, SPoint{size_.cx, size_.cy}, SPoint{0, size_.cy}}) {
    outline_.AddPoint(corner);
  }
  if (!host) return;
  controlFactory_ = std::make_unique<SSobScreenCtrlFactory>(container_.get(), *host);
  host->GetCtrlManager().SetFactory(controlFactory_.get());
}

bool SSobScreen::LoadPool() {
  if (LoadExtraPool(GetName())) return true;
  AskToContinue(
      SString().FormatArgs(text::kPoolNotLoaded, SDatFileManager::GetPoolPath(GetName())));
  return false;
}

void SSobScreen::CreatePort(const SSize* size, bool useBackground) {
  const SPoolHeader& header = SDatFileManager::FindPool(GetName())->Header();
  if (GetHost() && GetHost()->GetKind() != WindowKind::kDialog) {
    TheApp()->SetPaletteName(header.palette);
  }
  port_ = std::make_unique<SScreenPort>(
      GetName(), SString(), size, useBackground,
      header.largeOverlapped ? SScreenPort::kMergeAll : SScreenPort::kMergeLast);
  if (!size) size_ = port_->GetRect().GetSize();
  container_ = std::make_unique<SSobContainer>(*this, *port_);
}

SSobScreen::~SSobScreen() {
  if (controlFactory_ && GetHost()->GetCtrlManager().GetFactory() == controlFactory_.get()) {
    GetHost()->GetCtrlManager().SetFactory(TheApp() ? TheApp()->GetCtrlFactory() : nullptr);
  }
  container_.reset();
  port_.reset();
  for (const SString& pool : extraPools_) SDatFileManager::UnloadPoolFile(pool);
}

bool SSobScreen::LoadExtraPool(const SString& name) {
  if (!SDatFileManager::LoadPoolFile(name)) return false;
  extraPools_.push_back(name);
  return true;
}

std::unique_ptr<ICtrlDefaultRing> SSobScreen::CreateDefaultRing() {
  return std::make_unique<SSobStdDefaultRing>();
}

bool SSobScreen::Activate(bool active) {
  if (!SScreen::Activate(active)) return false;
  if (!active) {
    for (SSobButton** button : {&hover_, &pressed_}) {
      if (!*button) continue;
      (*button)->SetRollover(false, nullptr);
      (*button)->SetPressed(false);
      *button = nullptr;
    }
  }
  // A floating window doesn't silence the others.
  const bool parkSounds = !GetHost() || GetHost()->GetKind() != WindowKind::kFloating;
  if (container_) container_->SetActive(active, parkSounds);
  if (GetHost() && !GetHost()->IsSwitching()) CopyToWindow();
  return true;
}

// --- Drawing

void SSobScreen::Update() {
  if (container_) {
    container_->BeginChange();
    container_->Animate();
    container_->EndChange();
  }
  CopyToWindow();
}

void SSobScreen::CopyToWindow(SDrawObj* dest) {
  if (!port_ || !GetHost() || !GetHost()->IsOpen()) return;
  port_->CopyDirtyToWindow(dest ? *dest : GetHost()->GetDrawObj(), GetOrigin());
}

void SSobScreen::Draw(SDrawObj& dest, const SRect& area) {
  if (port_ && GetHost() && GetHost()->IsOpen()) port_->CopyRectToWindow(dest, GetOrigin(), area);
}

bool SSobScreen::CanDoCommand(uint16_t command, SMenuItem& item) {
  if (command != kCmdPrint || !port_) return false;
  item.SetEnabled(true);
  return true;
}

bool SSobScreen::DoCommand(uint16_t command) {
  if (command != kCmdPrint || !port_) return false;
  SPrintScreenJob(port_.get(), TheApp()->GetName()).Print();
  return true;
}

// --- The screen's sound

void SSobScreen::SetScreenSound(SSound* sound, bool loop) {
  screenSound_ = sound;
  screenSoundLoop_ = loop;
  screenSoundPending_ = true;
  if (sound && gSoundMode == kScreenSoundMode) sound->PlayOnLastChannelUnlessPlaying(loop);
}

void SSobScreen::StopScreenSound() {
  screenSoundPending_ = false;
  SoundStopChannel(SoundLastChannel());
}

bool SSobScreen::ReceiveMsg(uint32_t code, uint32_t parameter) {
  if (code != kReplayScreenSound) return SScreen::ReceiveMsg(code, parameter);
  if (screenSoundPending_) SetScreenSound(screenSound_, screenSoundLoop_);
  return true;
}

// --- Focus

void SSobScreen::SetFocusObject(SSob* object) {
  const bool canHaveIt =
      !object || (container_ && container_->Contains(object) && object->IsVisible() &&
                  (object->GetFlags() & SSob::kFocusable));
  if (canHaveIt) ChangeFocus(object);
}

bool SSobScreen::ChangeFocus(SSob* object) {
  if (object == focus_) return false;
  SSob* before = std::exchange(focus_, object);
  if (before) before->FocusChanged(false);
  if (object) object->FocusChanged(true);
  return true;
}

bool SSobScreen::FocusNext() {
  return container_ &&
         ChangeFocus(container_->NextFocusable(focus_, SSob::kFocusable, true, false));
}

void SSobScreen::ForgetObject(SSob* object) {
  if (object == hover_) hover_ = nullptr;
  if (object == pressed_) pressed_ = nullptr;
  if (object == focus_) FocusNext();
}

// --- Pointer

SSobButton* SSobScreen::ButtonAt(const SPoint& point) const {
  return container_ ? dynamic_cast<SSobButton*>(container_->HitTest(point)) : nullptr;
}

// A button that is held by its shortcut key stays the one that is lit.
void SSobScreen::SetHover(SSobButton* button, const SPoint* point) {
  if (button == hover_) return;
  if (hover_ && !pressed_) {
    hover_->SetPressed(false);
    hover_->SetRollover(false, point);
  }
  hover_ = button;
  if (hover_ && !pressed_) hover_->SetRollover(true, point);
}

bool SSobScreen::OutlinePressHook(const SPoint&, bool& wantRelease) {
  wantRelease = false;
  return false;
}

void SSobScreen::MouseDown(const SPoint& point) {
  if (!IsActive()) return;
  hookedPress_ = false;
  const bool taken =
      HasOutline() && outline_.Contains(point) && OutlinePressHook(point, hookedPress_);
  if (!taken) {
    SetHover(ButtonAt(point), nullptr);
    if (hover_ && !pressed_) {
      hover_->SetMousePoint(point);
      hover_->SetPressed(true);
      hover_->SetRollover(true, &point);
    }
  }
  CopyToWindow();
}

void SSobScreen::DoubleClick(const SPoint& point) { MouseDown(point); }

void SSobScreen::MouseUp(const SPoint& point, bool) {
  if (!IsActive()) return;
  if (hookedPress_) OutlineReleaseHook(point);
  hookedPress_ = false;
  if (hover_ && hover_->IsPressed() && !pressed_) {
    if (hover_->IsRolledOver()) hover_->Click(point);
    if (hover_) hover_->SetPressed(false);
  }
  CopyToWindow();
}

void SSobScreen::MouseMove(const SPoint& point, bool inside) {
  if (!IsActive()) return;
  bool inOutline = false;
  if (!MouseMoveHook(point) && HasOutline()) {
    inOutline = outline_.Contains(point);
    OutlineHover(point, inOutline);
  }
  if (GetHost() && (inOutline || !inside)) GetHost()->ShowPointer(true);

  if (pressed_) {
    pressed_->SetRollover(true, nullptr);
  } else if (hover_ && hover_->IsPressed()) {
    hover_->PointerMoved(point);
    hover_->SetRollover(inside && hover_->Contains(point), &point);
  } else if (inside) {
    SetHover(ButtonAt(point), &point);
  }
  CopyToWindow();
}

// --- Keys

int SSobScreen::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  if (!IsActive() || !container_) return kKeyIgnored;
  if (focus_ && focus_->KeyDown(code, event, ch)) return kKeyHandled;
  const bool pointerHoldsButton = hover_ && hover_->IsPressed();
  if (!pointerHoldsButton && !pressed_ && PressShortcut(code, event)) return kKeyWantsUp;
  if (code == kKeyEscape && pointerHoldsButton) {
    hover_->SetPressed(false);
    hover_->SetRollover(false, nullptr);
    hover_ = nullptr;
    return kKeyHandled;
  }
  return code == kKeyTab && MoveFocusByTab(event) ? kKeyHandled : kKeyIgnored;
}

bool SSobScreen::PressShortcut(uint8_t code, const KeyEvent& event) {
  SSobButton* button = container_->FindShortcut(code, event.modifiers);
  if (!button) return false;
  SetHover(nullptr, nullptr);
  pressed_ = button;
  button->SetRollover(true, nullptr);
  button->SetPressed(true);
  CopyToWindow();
  return true;
}

bool SSobScreen::MoveFocusByTab(const KeyEvent& event) {
  const uint16_t modifiers = event.modifiers & ~kModCapsLock;
  if ((modifiers & ~kModRightButton) == kModShift) {
    return ChangeFocus(container_->PrevFocusable(focus_, SSob::kFocusable, true, false));
  }
  return modifiers == 0 && FocusNext();
}

bool SSobScreen::KeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) {
  return IsActive() && !pressed_ && focus_ && focus_->KeyRepeat(code, event, ch, count);
}

bool SSobScreen::KeyUp(uint8_t) {
  if (!IsActive() || !pressed_) return false;
  pressed_->Click({0, 0});
  if (SSobButton* button = std::exchange(pressed_, nullptr)) {
    button->SetPressed(false);
    button->SetRollover(false, nullptr);
  }
  if (hover_) hover_->SetRollover(true, nullptr);
  CopyToWindow();
  return true;
}
