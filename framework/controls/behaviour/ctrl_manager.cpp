#include "framework/controls/behaviour/ctrl_manager.h"

#include <algorithm>

#include "framework/controls/behaviour/control.h"
#include "framework/controls/behaviour/ctrl_default_ring.h"
#include "framework/controls/behaviour/ctrl_factory.h"
#include "framework/platform/application.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/framework_options.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/windows/window.h"
#include "framework/platform/windows/window_registry.h"

namespace {

constexpr int kHintDelay = 500;  // ms that Alt is held before the hints appear

void RefreshMouseLater() { PostMsg(std::make_unique<SRefreshMouseMsg>()); }

bool CanTakeFocus(const IControl& control) {
  return control.AcceptsFocus() && control.IsVisible() && control.IsEnabled();
}

template <class Map>
IControl* Find(const Map& map, uint16_t key) {
  auto found = map.find(key);
  return found == map.end() ? nullptr : found->second;
}

}  // namespace

SCtrlManager::SCtrlManager(SWindow& owner) : owner_(owner) {}
SCtrlManager::~SCtrlManager() { RemoveAllControls(); }

// --- Registration

bool SCtrlManager::IsRegistered(const IControl* control) const {
  return std::find(controls_.begin(), controls_.end(), control) != controls_.end();
}

void SCtrlManager::AddControl(IControl* control, bool noAutoFocus) {
  AddControlTo(control, nullptr, noAutoFocus);
}

void SCtrlManager::AddControlTo(IControl* control, ICtrlContainer* parent, bool noAutoFocus) {
  if (!control || IsRegistered(control)) return;
  controls_.push_back(control);
  byId_[control->GetId()] = control;
  MoveToTabEnd(control);
  control->SetParent(parent);
  // A control that was constructed with its window isn't attached yet.
  if (control->GetWindow() == &owner_) control->SetWindow(nullptr);
  control->SetWindow(&owner_);
  if (!focused_ && !noAutoFocus && CanTakeFocus(*control)) SetFocusTo(control, false);
  RefreshMouseLater();
}

// Takes it off the lists, but not off the window.
void SCtrlManager::Unregister(IControl* control) {
  std::erase(tabOrder_, control);
  std::erase(controls_, control);
  if (Find(byId_, control->GetId()) == control) byId_.erase(control->GetId());
}

void SCtrlManager::RemoveControl(IControl* control) {
  if (!IsRegistered(control)) return;
  Unregister(control);
  ForgetControl(control);
}

void SCtrlManager::RemoveControlById(uint16_t id) { RemoveControl(GetControlById(id)); }

void SCtrlManager::ForgetControl(IControl* control) {
  if (control == tracked_) {
    control->CancelTracking();
    control->SetPointerInside(false);
    tracked_ = nullptr;
  }
  if (control == hover_) {
    control->SetPointerInside(false);
    hover_ = nullptr;
    if (GetCursorManager()) GetCursorManager()->ClearLevelCursor(2);
    RefreshMouseLater();
  }
  if (control == focused_) {
    control->SetFocus(false, false);
    focused_ = nullptr;
  }
  if (control == keyPressed_) keyPressed_ = nullptr;
  if (control == permanentDefault_) permanentDefault_ = nullptr;
  if (control == defaultButton_) DropDefault();
  control->SetWindow(nullptr);
}

void SCtrlManager::RemoveAllControls() {
  StopIdler(this);
  hover_ = tracked_ = keyPressed_ = focused_ = nullptr;
  RemoveDefaultRing(true);
  tabOrder_.clear();
  byId_.clear();
  for (IControl* control : std::exchange(controls_, {})) control->SetWindow(nullptr);
  owned_.clear();
}

void SCtrlManager::ControlDeleted(const IControl* control) {
  if (control == defaultButton_) DropDefault();
  for (IControl** pointer : {&hover_, &focused_, &tracked_, &keyPressed_, &permanentDefault_}) {
    if (*pointer == control) *pointer = nullptr;
  }
  std::erase(tabOrder_, control);
  std::erase(controls_, control);
  std::erase_if(byId_, [control](const auto& entry) { return entry.second == control; });
  std::erase_if(byShortcut_, [control](const auto& entry) { return entry.second == control; });
}

IControl* SCtrlManager::GetControlById(uint16_t id) const { return Find(byId_, id); }

IControl* SCtrlManager::FindControlAt(const SPoint& point) const {
  for (auto control = controls_.rbegin(); control != controls_.rend(); ++control) {
    if ((*control)->IsEnabled() && (*control)->IsVisible() && (*control)->HitTest(point)) {
      return *control;
    }
  }
  return nullptr;
}

// --- Default button

// The ring stays for the next default button.
void SCtrlManager::DropDefault() {
  defaultButton_ = permanentDefault_ = nullptr;
  if (!ring_) return;
  static_cast<ICtrlDefaultRing&>(*ring_).SetButton(nullptr);
  RemoveControl(ring_.get());
}

void SCtrlManager::SetDefaultButton(IControl* button, bool permanent) {
  IControl* old = defaultButton_;
  if (!button) {
    DropDefault();
    if (old) old->Update(CtrlUpdate::kDefault);
    return;
  }
  if (!factory_ || button->GetKind() != CtrlKind::kButton || !IsRegistered(button)) return;
  if (!ring_) ring_ = factory_->CreateControl(CtrlKind::kDefaultRing);
  if (!ring_) return;
  AddControlTo(ring_.get(), button->GetParent());
  static_cast<ICtrlDefaultRing&>(*ring_).SetButton(button);
  factory_->AttachControl(ring_.get(), CtrlKind::kDefaultRing);
  defaultButton_ = button;
  if (permanent) permanentDefault_ = button;
  // Drawn right before the button, so that it lies beneath.
  std::erase(controls_, ring_.get());
  controls_.insert(std::find(controls_.begin(), controls_.end(), button), ring_.get());
  if (old && old != button) old->Update(CtrlUpdate::kDefault);
  button->Update(CtrlUpdate::kDefault);
}

bool SCtrlManager::IsDefaultButton(const IControl* control) const {
  return control && control == defaultButton_;
}

void SCtrlManager::RemoveDefaultRing(bool deleteRing) {
  DropDefault();
  if (!deleteRing || !ring_) return;
  if (factory_) factory_->DetachControl(ring_.get(), CtrlKind::kDefaultRing);
  ring_.reset();
}

void SCtrlManager::ClearDefaultAndUnfocus() {
  RemoveDefaultRing(true);
  IControl* focused = std::exchange(focused_, nullptr);
  if (focused) focused->SetFocus(false, false);
  focused_ = focused;
}

// --- Focus and tab order

bool SCtrlManager::SetFocusTo(IControl* control, bool byTab) {
  if (control == focused_) return false;
  IControl* old = std::exchange(focused_, control);
  if (old) old->SetFocus(false, false);
  if (control) {
    if (!owner_.IsKeyActive()) SetKeyWindow(&owner_);
    control->SetFocus(true, byTab);
    if (control->GetKind() == CtrlKind::kButton) {
      SetDefaultButton(control, false);
    } else {
      SetDefaultButton(permanentDefault_, false);
    }
  } else if (owner_.GetKind() == WindowKind::kFloating && owner_.IsKeyActive()) {
    SetKeyWindow(GetFrontWindow());
  }
  if (TheApp() && TheApp()->GetMenuBar()) {
    UpdateMenuState(TheApp()->GetMenuBar()->SMenu::FindSubmenu(kCmdEditMenu));
  }
  return true;
}

void SCtrlManager::FocusControl(IControl* control, bool on) {
  if (on) {
    SetFocusTo(control, false);
  } else if (control == focused_) {
    SetFocusTo(nullptr, false);
  }
}

IControl* SCtrlManager::NextInTabOrder(IControl* from, bool forward) const {
  const int count = static_cast<int>(tabOrder_.size());
  int place = forward ? 0 : count - 1;
  if (from) {
    place =
        static_cast<int>(std::find(tabOrder_.begin(), tabOrder_.end(), from) - tabOrder_.begin());
    if (place == count) return from;
  }
  for (int i = 0; i < count; ++i) {
    IControl* control = tabOrder_[place];
    if (control != from && CanTakeFocus(*control)) return control;
    place = (place + (forward ? 1 : count - 1)) % count;
  }
  return from;
}

void SCtrlManager::MoveToTabEnd(IControl* control) {
  if (!IsRegistered(control)) return;
  std::erase(tabOrder_, control);
  tabOrder_.push_back(control);
}

void SCtrlManager::MoveToTabStart(IControl* control) {
  if (!IsRegistered(control)) return;
  std::erase(tabOrder_, control);
  tabOrder_.insert(tabOrder_.begin(), control);
}

void SCtrlManager::MoveInTabOrderAfter(IControl* control, IControl* after) {
  if (control == after || !IsRegistered(control) || !IsRegistered(after)) return;
  std::erase(tabOrder_, control);
  auto place = std::find(tabOrder_.begin(), tabOrder_.end(), after);
  tabOrder_.insert(place == tabOrder_.end() ? place : place + 1, control);
}

// --- Shortcuts

void SCtrlManager::SetShortcut(IControl* control, uint16_t keyWord) {
  if (control && (keyWord & 0xFF) != 0) {
    byShortcut_[keyWord] = control;
  } else {
    RemoveShortcut(keyWord);
  }
}

void SCtrlManager::RemoveShortcut(uint16_t keyWord) { byShortcut_.erase(keyWord); }

void SCtrlManager::Idle() {
  StopIdler(this);
  if (std::exchange(hintsShown_, true) || !gShowKeyboardShortcuts) return;
  for (IControl* control : Controls(controls_)) control->ShowShortcutHint(true);
}

void SCtrlManager::HideHints() {
  StopIdler(this);
  if (!std::exchange(hintsShown_, false)) return;
  for (IControl* control : Controls(controls_)) control->ShowShortcutHint(false);
}

// --- Keys

void SCtrlManager::DropFinishedTracking() {
  if (tracked_ && !tracked_->IsPressed()) tracked_ = nullptr;
}

// Asks the focused control, then what holds it, until one answers other than 0 or false. Answers
// that control too.
template <class Ask>
auto SCtrlManager::AskFocusChain(Ask ask) {
  SWeakRef<IControl> control = focused_;
  decltype(ask(*control)) answer{};
  while (control) {
    answer = ask(*control);
    if (answer || !IsRegistered(control)) break;
    ICtrlContainer* parent = control->GetParent();
    control = parent ? parent->GetControl() : nullptr;
    while (control && !control->AcceptsFocus()) {
      parent = control->GetParent();
      control = parent ? parent->GetControl() : nullptr;
    }
  }
  return std::pair(answer, answer ? control.Get() : nullptr);
}

// A key presses a control by its shortcut, or as the default button.
bool SCtrlManager::PressWithKey(IControl* control) {
  if (!control || !control->IsEnabled() || !control->IsVisible() || control->IsPressed()) {
    return false;
  }
  keyPressed_ = control;
  control->Press();
  if (control == tracked_) tracked_ = nullptr;
  if (keyPressed_ && !keyPressed_->IsPressed()) keyPressed_ = nullptr;
  return true;
}

int SCtrlManager::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  if (code == kKeyAlt) {
    StartIdler(this, kHintDelay);
    return kKeyWantsUp;
  }
  DropFinishedTracking();
  if (tracked_) {
    if (code == kKeyEscape) {
      std::exchange(tracked_, nullptr)->CancelTracking();
      return kKeyHandled;
    }
    const int answer = tracked_->HandleKey(code, event, ch);
    DropFinishedTracking();
    if (answer != kKeyIgnored) return answer;
    if (code != kKeyTab || (tracked_ && tracked_ != focused_)) return kKeyIgnored;
  } else if (keyPressed_) {
    return kKeyIgnored;
  } else {
    const auto [answer, control] =
        AskFocusChain([&](IControl& asked) { return asked.HandleKey(code, event, ch); });
    if (answer != kKeyIgnored) {
      if (IsRegistered(control) && control->IsPressed()) {
        if (answer == kKeyWantsUp) {
          keyPressed_ = control;
        } else {
          tracked_ = control;
        }
      }
      return answer;
    }
    if ((code == kKeyEnter || code == kKeyReturn) && PressWithKey(defaultButton_)) {
      return kKeyWantsUp;
    }
    const uint16_t keyWord = static_cast<uint16_t>((event.modifiers & ~kModCapsLock) | code);
    if (PressWithKey(Find(byShortcut_, keyWord))) return kKeyWantsUp;
  }
  if (code != kKeyTab) return kKeyIgnored;
  if (!SetFocusTo(NextInTabOrder(focused_, !(event.modifiers & kModShift)), true)) {
    return kKeyIgnored;
  }
  DropFinishedTracking();
  return kKeyHandled;
}

bool SCtrlManager::KeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) {
  DropFinishedTracking();
  if (tracked_) {
    if (code == kKeyEscape) {
      std::exchange(tracked_, nullptr)->CancelTracking();
      return true;
    }
    const bool handled = tracked_->HandleKeyRepeat(code, event, ch, count);
    if (handled || code != kKeyTab || tracked_ != focused_) return true;
  } else if (keyPressed_) {
    return true;
  } else if (AskFocusChain([&](IControl& asked) {
               return asked.HandleKeyRepeat(code, event, ch, count);
             }).first) {
    return true;
  }
  if (code != kKeyTab) return false;
  const bool forward = !(event.modifiers & kModShift);
  for (int i = 0; i < count; ++i) SetFocusTo(NextInTabOrder(focused_, forward), false);
  return true;
}

bool SCtrlManager::KeyUp(uint8_t code) {
  const bool hidHints = code == kKeyAlt && hintsShown_;
  if (code == kKeyAlt) HideHints();
  if (tracked_) return tracked_->HandleKeyUp(code);
  if (keyPressed_) {
    const SWeakRef<IControl> control = keyPressed_;
    control->MouseUp();
    if (!IsRegistered(control)) {
      keyPressed_ = nullptr;
    } else if (control->IsPressed()) {
      tracked_ = std::exchange(keyPressed_, nullptr);
      return true;
    } else {
      control->SetPointerInside(false);
    }
    RefreshMouseLater();
    keyPressed_ = nullptr;
    return true;
  }
  const bool handled =
      AskFocusChain([&](IControl& asked) { return asked.HandleKeyUp(code); }).first;
  return handled || hidHints;
}

// --- Pointer

void SCtrlManager::UpdateHover(const SPoint& point) {
  if (keyPressed_) return;
  IControl* control = FindControlAt(point);
  if (hover_ && hover_ != control) {
    const SWeakRef<IControl> left = hover_;
    left->TrackMouse(point);
    if (IsRegistered(left)) left->SetPointerInside(false);
  }
  hover_ = control;
  if (control) control->TrackMouse(point);
}

void SCtrlManager::StartTracking(const SPoint& point, bool doubleClick) {
  if (tracked_) std::exchange(tracked_, nullptr)->MouseUp();
  IControl* control = FindControlAt(point);
  // The first half may have put something else in its place, which nobody has read yet.
  const bool isReplaced = std::exchange(clicked_, control) != control;
  if (!control || (doubleClick && isReplaced) || control->IsPressed()) return;
  tracked_ = control;
  if (!doubleClick) {
    if (!control->IsFocused() && control->AcceptsFocus() && control->TakesFocusOnClick()) {
      control->TakeFocus();
    }
    if (hover_ != control) {
      hover_ = control;
      control->TrackMouse(point);
    }
  }
  if (tracked_ == control) control->MouseDown(point, doubleClick);
  DropFinishedTracking();
}

bool SCtrlManager::HasOpenList() const { return tracked_ && tracked_->HasOpenList(); }

bool SCtrlManager::HasKeysForList() const {
  const bool isListHeld =
      tracked_ && tracked_->IsPressed() && tracked_->GetKind() == CtrlKind::kList;
  return isListHeld || HasOpenList();
}

void SCtrlManager::HandlePress(const SPoint& point, bool doubleClick) {
  DropFinishedTracking();
  // A double click on an item finds the list closed by its first half.
  pressWasForList_ = HasOpenList() || (doubleClick && pressWasForList_);
  if (HasOpenList()) {
    tracked_->MouseDown(point, doubleClick);
  } else if (!pressWasForList_ && !keyPressed_) {
    StartTracking(point, doubleClick);
  }
}

void SCtrlManager::MouseDown(const SPoint& point) { HandlePress(point, false); }
void SCtrlManager::DoubleClick(const SPoint& point) { HandlePress(point, true); }

void SCtrlManager::MouseMove(const SPoint& point) {
  DropFinishedTracking();
  if (tracked_) {
    tracked_->TrackMouse(point);
  } else {
    UpdateHover(point);
  }
}

void SCtrlManager::MouseUp(const SPoint& point) {
  DropFinishedTracking();  // a press that was cancelled has no release
  if (IControl* control = tracked_) {
    control->MouseUp();
    if (tracked_ == control) control->TrackMouse(point);
    if (HasOpenList()) return;
    tracked_ = nullptr;
  }
  UpdateHover(point);
}

void SCtrlManager::CancelTracking() {
  if (IControl* control = std::exchange(tracked_, nullptr)) {
    control->SetPointerInside(false);
    control->CancelTracking();
  }
  if (IControl* control = std::exchange(keyPressed_, nullptr)) control->CancelTracking();
}

void SCtrlManager::SetInactive(bool inactive) {
  if (inactive) {
    const SWeakRef<IControl> pressed[] = {std::exchange(tracked_, nullptr),
                                          std::exchange(keyPressed_, nullptr)};
    for (const SWeakRef<IControl>& control : pressed) {
      if (!control) continue;
      if (control->IsPressed()) control->CancelTracking();
      if (IsRegistered(control)) control->SetPointerInside(false);
    }
    HideHints();
  }
  for (IControl* control : Controls(controls_)) control->Update(CtrlUpdate::kActivation);
}

// --- The rest of what the window hands on

bool SCtrlManager::CanClose(bool quitting) {
  return std::all_of(controls_.begin(), controls_.end(),
                     [quitting](IControl* control) { return control->CanClose(quitting); });
}

bool SCtrlManager::CanEnterMenu() {
  HideHints();
  if (HasOpenList()) CancelTracking();
  return std::all_of(controls_.begin(), controls_.end(),
                     [](IControl* control) { return control->CanEnterMenu(); });
}

bool SCtrlManager::DoCommand(uint16_t command) { return focused_ && focused_->DoCommand(command); }

bool SCtrlManager::UpdateMenuItem(uint16_t command, SMenuItem& item) {
  return focused_ && focused_->UpdateMenuItem(command, item);
}

void SCtrlManager::DrawControls(SDrawObj& port, const SRect& rect) {
  if (!owner_.IsVisible()) return;
  for (IControl* control : controls_) {
    SRect seen = control->GetBounds();
    if (control->IsVisible() && !seen.Intersect(rect).IsEmpty()) control->Draw(port, rect);
  }
}
