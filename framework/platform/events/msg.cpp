#include "framework/platform/events/msg.h"

#include <algorithm>
#include <typeinfo>
#include <vector>

#include "framework/controls/behaviour/control.h"
#include "framework/platform/application.h"
#include "framework/platform/events/action.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/events/window_proc.h"
#include "framework/platform/windows/window_registry.h"

namespace {

// The queued messages that would refuse a twin.
std::vector<const SMsg*>& Pending() {
  static auto& pending = *new std::vector<const SMsg*>;
  return pending;
}

}  // namespace

SMsg::~SMsg() = default;

bool SMsg::OnQueued() {
  const auto twin = std::ranges::find_if(Pending(), [this](const SMsg* queued) {
    return typeid(*queued) == typeid(*this) && IsTwinOf(*queued);
  });
  if (twin == Pending().end()) {
    Pending().push_back(this);
    return true;
  }
  if (!RefusesAllTwins()) Pending().erase(twin);
  return false;
}

void SMsg::OnUnqueued() { std::erase(Pending(), this); }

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
  if (receiver_) receiver_->ReceiveMsg(code_, param_);
}

std::unique_ptr<SMsg> SValueMsg::Clone() const {
  return std::make_unique<SValueMsg>(receiver_, value_);
}
void SValueMsg::Dispatch() {
  if (receiver_) receiver_->ReceiveValue(value_);
}

std::unique_ptr<SMsg> SPtrMsg::Clone() const {
  return std::make_unique<SPtrMsg>(receiver_, ptr_, param_);
}
void SPtrMsg::Dispatch() {
  if (receiver_) receiver_->ReceivePtrMsg(ptr_, param_);
}

std::unique_ptr<SMsg> SOrbCodeMsg::Clone() const {
  return std::make_unique<SOrbCodeMsg>(receiver_, sender_, code_);
}
void SOrbCodeMsg::Dispatch() {
  if (receiver_) receiver_->ReceiveOrbMsg(sender_, code_);
}

std::unique_ptr<SMsg> SCtrlNotifyMsg::Clone() const {
  return std::make_unique<SCtrlNotifyMsg>(receiver_, id_, code_);
}
void SCtrlNotifyMsg::Dispatch() {
  if (!receiver_ || (code_ == kNotifyActivated && !receiver_->HeedsButtons())) return;
  receiver_->ReceiveCtrlNotify(id_, code_);
}
bool SCtrlNotifyMsg::IsTwinOf(const SMsg& queued) const {
  const auto& other = static_cast<const SCtrlNotifyMsg&>(queued);
  return other.receiver_ == receiver_ && other.id_ == id_ && other.code_ == code_;
}

const void* SApplicationMsg::GetReceiver() const { return static_cast<SMsgReceiver*>(TheApp()); }
bool SApplicationMsg::IsReceiverAlive() const { return TheApp(); }
bool SApplicationMsg::CanQueue() const { return TheApp() && TheApp()->CanReceive(); }

std::unique_ptr<SMsg> SCommandMsg::Clone() const { return std::make_unique<SCommandMsg>(command_); }
void SCommandMsg::Dispatch() {
  if (TheApp()) TheApp()->RouteCommand(command_);
}
bool SCommandMsg::CanQueue() const {
  const SWindow* front = GetFrontWindow();
  return (!front || front->GetKind() != WindowKind::kDialog) && SApplicationMsg::CanQueue();
}
bool SCommandMsg::IsTwinOf(const SMsg& queued) const {
  return static_cast<const SCommandMsg&>(queued).command_ == command_;
}

std::unique_ptr<SMsg> SAppMsg::Clone() const { return std::make_unique<SAppMsg>(code_); }
void SAppMsg::Dispatch() {
  if (TheApp()) TheApp()->HandleAppMsg(code_);
}
bool SAppMsg::IsTwinOf(const SMsg& queued) const {
  return static_cast<const SAppMsg&>(queued).code_ == code_;
}

std::unique_ptr<SMsg> SRefreshMouseMsg::Clone() const {
  return std::make_unique<SRefreshMouseMsg>();
}
void SRefreshMouseMsg::Dispatch() { RefreshMouse(); }

SActionMsg::SActionMsg(std::unique_ptr<SAction> action) : action_(std::move(action)) {}
SActionMsg::~SActionMsg() = default;
std::unique_ptr<SMsg> SActionMsg::Clone() const { return nullptr; }
void SActionMsg::Dispatch() {
  if (action_) action_->Perform();
}
