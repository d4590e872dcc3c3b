#include "framework/platform/events/drag_session.h"

#include "framework/controls/behaviour/control.h"
#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/events/window_proc.h"
#include "framework/platform/windows/cursor_manager.h"
#include "framework/platform/windows/window.h"
#include "framework/platform/windows/window_registry.h"

namespace {

// The controls of the front-most window under the pointer that has one for it.
class WindowTargetFinder : public IDragTargetFinder {
 public:
  IDragTarget* FindTarget(const SDragRecord& record) override {
    for (SWindow* window = GetFrontWindowAny(); window; window = GetNextWindow(window)) {
      SRect frame = window->GetClientRect();
      window->ClientToScreen(frame);
      if (!window->IsVisible() || !frame.Contains(record.point)) continue;
      SPoint point = record.point;
      window->ScreenToClient(point);
      IControl* control = window->GetCtrlManager().FindControlAt(point);
      IDragTarget* target = control ? control->GetDragTarget() : nullptr;
      if (target) return target;
    }
    return nullptr;
  }
};

int GetEffect(uint32_t flags) {
  const uint16_t modifiers = GetModifiers();
  const uint16_t keys = modifiers & (kModCtrl | kModShift | kModAlt);
  if (flags & SDragRecord::kRightButton && modifiers & kModRightButton) return 1;
  if (flags & SDragRecord::kCtrlOrShift && (keys == kModCtrl || keys == kModShift)) return 2;
  if (flags & SDragRecord::kCtrlShiftOrAlt && (keys == (kModCtrl | kModShift) || keys == kModAlt)) {
    return 3;
  }
  return 0;
}

}  // namespace

IDragSource::~IDragSource() { GetDragSession().Forget(this); }
IDragTarget::~IDragTarget() { GetDragSession().Forget(this); }

SDragSession& GetDragSession() {
  static auto& session = *new SDragSession;
  return session;
}

SDragSession::SDragSession() { AddTargetFinder(std::make_unique<WindowTargetFinder>()); }

void SDragSession::AddTargetFinder(std::unique_ptr<IDragTargetFinder> finder) {
  finders_.push_back(std::move(finder));
}

bool SDragSession::StartDrag(SDragRecord& record) {
  if (active_) EndWithoutDrop();
  if (!record.source || !record.source->CanStartDrag(record) || record.data == 0) return false;
  record.effect = GetEffect(record.flags);
  record_ = record;
  active_ = true;
  return true;
}

bool SDragSession::Track(IDragSource* source, SPoint screenPoint) {
  if (!active_ || source != record_.source) return false;
  record_.point = screenPoint;
  record_.flags |= SDragRecord::kHasPoint;
  record_.effect = GetEffect(record_.flags);
  IDragTarget* target = nullptr;
  for (size_t i = 0; i < finders_.size() && !target; ++i) target = finders_[i]->FindTarget(record_);
  if (target != target_) {
    if (target_) target_->DragLeave();
    target_ = target;
    if (target_) target_->DragEnter(record_);
  }
  if (target_) accepts_ = target_->DragOver(record_);
  return target_;
}

bool SDragSession::Drop(SDragRecord& record) {
  if (!active_ || !record.source || record.source != record_.source) return false;
  if (!(record.flags & SDragRecord::kHasData)) record.data = record_.data;
  if (!(record.flags & SDragRecord::kHasData2)) record.data2 = record_.data2;
  if (!(record.flags & SDragRecord::kHasData3)) record.data3 = record_.data3;
  if (!(record.flags & SDragRecord::kHasPoint)) record.point = record_.point;
  record.flags |= record_.flags;
  record.effect = GetEffect(record.flags);
  if (!accepts_ || !target_ || !record.source->CanDrop(target_, record)) {
    EndWithoutDrop();
    return false;
  }
  SCursorManager* cursors = record.flags & SDragRecord::kBusyCursor ? GetCursorManager() : nullptr;
  inDrop_ = true;
  if (cursors) cursors->BeginBusy(0);
  const bool taken = target_->Drop(record);
  if (cursors) cursors->ClearBusy(0);
  inDrop_ = false;
  if (record_.source) record_.source->DragEnded(taken, target_, record);
  if (target_) target_->DragLeave();
  Clear();
  return taken;
}

void SDragSession::ModifiersChanged(bool ended) {
  if (!active_ || inDrop_) return;
  if (ended) {
    EndWithoutDrop();
  } else {
    record_.effect = GetEffect(record_.flags);
  }
}

void SDragSession::EndWithoutDrop() {
  active_ = false;
  if (record_.source) record_.source->DragEnded(false, nullptr, record_);
  if (target_) target_->DragLeave();
  Clear();
}

void SDragSession::Clear() {
  active_ = false;
  accepts_ = false;
  target_ = nullptr;
  record_ = SDragRecord();
}

void SDragSession::Forget(const IDragSource* source) {
  if (record_.source != source) return;
  record_.source = nullptr;
  if (active_ && !inDrop_) EndWithoutDrop();
}

void SDragSession::Forget(const IDragTarget* target) {
  if (target_ != target) return;
  target_ = nullptr;
  accepts_ = false;
}
