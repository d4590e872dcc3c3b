#include "framework/platform/windows/dialog.h"

#include <cstdio>

#include "framework/platform/application.h"
#include "framework/platform/drawing/plain_look.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/windows/window_registry.h"
#include "host/desktop/desktop.h"

SDialog::SDialog() = default;
SDialog::~SDialog() { ReleaseOwner(); }

void SDialog::SetPositionKeys(int placementMode, const SPrefKey& keys) {
  placementMode_ = placementMode;
  positionKeys_ = keys;
}

int SDialog::DoModal() {
  result_ = kNoResult;
  if (!modal_) return result_;
  inLoop_ = true;
  if (!IsOpen()) Show();
  Run(inLoop_);
  Close();
  return result_;
}

void SDialog::Show() {
  if (!modal_) return;
  SWindow* front = GetFrontWindow();
  owner_ = front ? front : TheApp();
  disabledWindow_ = front && front->GetKind() == WindowKind::kDialog ? front : TheApp();
  Open(dialogTitle_, dialogFrame_, width_, height_, kThirdDown);
  if (IsOpen() && disabledWindow_) {
    disabledWindow_->Enable(false);
  } else {
    disabledWindow_ = nullptr;
  }
}

void SDialog::Close() {
  if (!IsOpen()) return;
  inLoop_ = false;
  ReleaseOwner();
  SWindow::Hide(false);
}

void SDialog::ReleaseOwner() {
  if (SWindow* owner = std::exchange(disabledWindow_, nullptr)) owner->Enable(true);
}

void SDialog::SetTitle(const SString& title) {
  dialogTitle_ = title;
  SWindow::SetTitle(title);
}

bool SDialog::Hide(bool ask) {
  if (ask && !CanClose(false)) return false;
  if (!inLoop_) return SWindow::Hide(false);
  inLoop_ = false;
  return true;
}

bool SDialog::DoCommand(uint16_t command) {
  if (command != kCmdClose && command != kCmdCancel) return SWindow::DoCommand(command);
  inLoop_ = false;
  return true;
}

void SDialog::EndModal(uint16_t result) {
  if (!inLoop_) return;
  inLoop_ = false;
  result_ = result;
}

void SDialog::OnCreated() {
  place_ = std::make_unique<host::Place>(dialogTitle_.c_str());
  SPoint place;
  if (!LoadPosition(place)) {
    const bool inOwner = placementMode_ == kThirdDownOwner || placementMode_ == kCentredOwner;
    const bool centred = placementMode_ == kCentredMain || placementMode_ == kCentredOwner;
    place = PlaceRelative(centred ? kCentred : kThirdDown, inOwner ? owner_.Get() : TheApp(),
                          GetScreenSize());
  }
  MoveTo(FitIntoWorkArea(SRect(place, GetScreenSize())).GetTopLeft());
  moved_ = false;
}

void SDialog::BeforeHide() {
  place_.reset();
  if (moved_) SavePosition(GetFrameRect().GetTopLeft());
}

bool SDialog::LoadPosition(SPoint& position) const {
  SString text;
  if (!positionKeys_.IsSet() || !TheApp() ||
      !TheApp()->GetPrefs().GetValue(positionKeys_.section, positionKeys_.key, &text) ||
      text.IsEmpty()) {
    return false;
  }
  // What can't be read lies far outside, and is then brought to the edge.
  position = {-32766, -32766};
  std::sscanf(text, "(%9d,%9d)", &position.x, &position.y);
  return true;
}

void SDialog::SavePosition(SPoint position) const {
  if (!positionKeys_.IsSet() || !TheApp()) return;
  TheApp()->GetPrefs().SetValue(positionKeys_.section, positionKeys_.key,
                                SString().Format("(%ld,%ld)", position.x, position.y));
}

uint32_t SGrayscaleDialog::GetBackgroundColor() const { return plain_look::kPaper; }
