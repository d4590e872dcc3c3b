#include "framework/platform/msg.h"

#include <set>
#include <tuple>

#include "framework/platform/action.h"
#include "framework/platform/application.h"
#include "framework/platform/msg_queue.h"
#include "framework/platform/window_proc.h"
#include "framework/platform/window_registry.h"

namespace {

// Marks of the kinds of which only one may wait with the same content.
using NotifyKey = std::tuple<const void*, uint16_t, uint16_t>;

struct PendingMarks {
  std::set<NotifyKey> notifications;
  std::set<uint16_t> commands;
  std::set<uint32_t> appCodes;
  bool refreshMouse = false;
  bool single2 = false;
  bool single3 = false;
};

PendingMarks& Pending() {
  static auto& marks = *new PendingMarks;
  return marks;
}

bool Mark(bool& pending) { return !std::exchange(pending, true); }

template <class Key>
bool Mark(std::set<Key>& pending, const Key& key) {
  return pending.insert(key).second;
}

}  // namespace

SMsg::~SMsg() = default;

bool SMsg::OnQueued() { return queued_ = true; }
void SMsg::OnUnqueued() { queued_ = false; }

void SMsg::PostCopy(uint16_t mode) const {
  if (mode != kDeferred && mode != kAtOnce) return;
  auto copy = Clone();
  if (!copy) return;
  if (mode == kAtOnce) {
    copy->Dispatch();
  } else {
    PostMsg(std::move(copy));
  }
}

std::unique_ptr<SMsg> SCodeMsg::Clone() const {
  return std::make_unique<SCodeMsg>(receiver_, code_, param_);
}
void SCodeMsg::Dispatch() {
  if (IsReceiverAlive()) receiver_->ReceiveMsg(code_, param_);
}

std::unique_ptr<SMsg> SValueMsg::Clone() const {
  return std::make_unique<SValueMsg>(receiver_, value_);
}
void SValueMsg::Dispatch() {
  if (IsReceiverAlive()) receiver_->ReceiveValue(value_);
}

std::unique_ptr<SMsg> SPtrMsg::Clone() const {
  return std::make_unique<SPtrMsg>(receiver_, ptr_, param_);
}
void SPtrMsg::Dispatch() {
  if (IsReceiverAlive()) receiver_->ReceivePtrMsg(ptr_, param_);
}

std::unique_ptr<SMsg> SOrbCodeMsg::Clone() const {
  return std::make_unique<SOrbCodeMsg>(receiver_, sender_, code_);
}
void SOrbCodeMsg::Dispatch() {
  if (IsReceiverAlive()) receiver_->ReceiveOrbMsg(sender_, code_);
}

// The kinds with a mark. A refused duplicate clears the mark as it is deleted, so of three equal
// messages in a row two are delivered; handlers count on the last state being told.

SCtrlNotifyMsg::~SCtrlNotifyMsg() {
  Pending().notifications.erase(NotifyKey(receiver_, id_, code_));
}
std::unique_ptr<SMsg> SCtrlNotifyMsg::Clone() const {
  return std::make_unique<SCtrlNotifyMsg>(receiver_, id_, code_);
}
void SCtrlNotifyMsg::Dispatch() {
  if (IsReceiverAlive()) receiver_->ReceiveCtrlNotify(id_, code_);
}
bool SCtrlNotifyMsg::OnQueued() {
  return Mark(Pending().notifications, NotifyKey(receiver_, id_, code_)) && SMsg::OnQueued();
}
void SCtrlNotifyMsg::OnUnqueued() {
  Pending().notifications.erase(NotifyKey(receiver_, id_, code_));
  SMsg::OnUnqueued();
}

SOrbSingleMsg2::~SOrbSingleMsg2() { Pending().single2 = false; }
std::unique_ptr<SMsg> SOrbSingleMsg2::Clone() const {
  return std::make_unique<SOrbSingleMsg2>(receiver_, value_, code_);
}
void SOrbSingleMsg2::Dispatch() {
  if (IsReceiverAlive()) receiver_->ReceiveOrbMsg2(value_, code_);
}
bool SOrbSingleMsg2::OnQueued() { return Mark(Pending().single2) && SMsg::OnQueued(); }
void SOrbSingleMsg2::OnUnqueued() {
  Pending().single2 = false;
  SMsg::OnUnqueued();
}

SOrbSingleMsg3::~SOrbSingleMsg3() { Pending().single3 = false; }
std::unique_ptr<SMsg> SOrbSingleMsg3::Clone() const {
  return std::make_unique<SOrbSingleMsg3>(receiver_, value_, code_);
}
void SOrbSingleMsg3::Dispatch() {
  if (IsReceiverAlive()) receiver_->ReceiveOrbMsg3(value_, code_);
}
bool SOrbSingleMsg3::OnQueued() { return Mark(Pending().single3) && SMsg::OnQueued(); }
void SOrbSingleMsg3::OnUnqueued() {
  Pending().single3 = false;
  SMsg::OnUnqueued();
}

const void* SApplicationMsg::GetReceiver() const { return static_cast<SMsgReceiver*>(TheApp()); }
bool SApplicationMsg::IsReceiverAlive() const { return TheApp(); }
bool SApplicationMsg::CanQueue() const { return TheApp() && SMsgReceiver::CanReceive(TheApp()); }

SCommandMsg::~SCommandMsg() { Pending().commands.erase(command_); }
std::unique_ptr<SMsg> SCommandMsg::Clone() const { return std::make_unique<SCommandMsg>(command_); }
void SCommandMsg::Dispatch() {
  if (TheApp()) TheApp()->RouteCommand(command_);
}
bool SCommandMsg::CanQueue() const {
  const SWindow* front = GetFrontWindow();
  return (!front || front->GetKind() != WindowKind::kDialog) && SApplicationMsg::CanQueue();
}
bool SCommandMsg::OnQueued() { return Mark(Pending().commands, command_) && SMsg::OnQueued(); }
void SCommandMsg::OnUnqueued() {
  Pending().commands.erase(command_);
  SMsg::OnUnqueued();
}

SAppMsg::~SAppMsg() { Pending().appCodes.erase(code_); }
std::unique_ptr<SMsg> SAppMsg::Clone() const { return std::make_unique<SAppMsg>(code_); }
void SAppMsg::Dispatch() {
  if (TheApp()) TheApp()->HandleAppMsg(code_);
}
bool SAppMsg::OnQueued() { return Mark(Pending().appCodes, code_) && SMsg::OnQueued(); }
void SAppMsg::OnUnqueued() {
  Pending().appCodes.erase(code_);
  SMsg::OnUnqueued();
}

SRefreshMouseMsg::~SRefreshMouseMsg() { Pending().refreshMouse = false; }
std::unique_ptr<SMsg> SRefreshMouseMsg::Clone() const {
  return std::make_unique<SRefreshMouseMsg>();
}
void SRefreshMouseMsg::Dispatch() { RefreshMouse(); }
bool SRefreshMouseMsg::OnQueued() { return Mark(Pending().refreshMouse) && SMsg::OnQueued(); }
void SRefreshMouseMsg::OnUnqueued() {
  Pending().refreshMouse = false;
  SMsg::OnUnqueued();
}

SActionMsg::SActionMsg(std::unique_ptr<SAction> action) : action_(std::move(action)) {}
SActionMsg::~SActionMsg() = default;
std::unique_ptr<SMsg> SActionMsg::Clone() const { return nullptr; }
void SActionMsg::Dispatch() {
  if (action_) action_->Perform();
}
