#include "framework/media/go_to_screen_msg.h"

#include <algorithm>
#include <vector>

#include "framework/media/screen_container.h"
#include "framework/platform/window_registry.h"

namespace {

std::vector<const SGoToScreenMsg*>& Pending() {
  static std::vector<const SGoToScreenMsg*> pending;
  return pending;
}

}  // namespace

SGoToScreenMsg::SGoToScreenMsg(SScreenContainer* window, const SString& name, bool fade)
    : window_(window), receiver_(window), name_(name), fade_(fade) {}

SGoToScreenMsg::~SGoToScreenMsg() { std::erase(Pending(), this); }

std::unique_ptr<SMsg> SGoToScreenMsg::Clone() const {
  return std::make_unique<SGoToScreenMsg>(window_, name_, fade_);
}

void SGoToScreenMsg::Dispatch() {
  if (IsWindowRegistered(window_)) window_->SwitchToScreen(name_, fade_);
}

const void* SGoToScreenMsg::GetReceiver() const { return receiver_; }
bool SGoToScreenMsg::IsReceiverAlive() const { return SOrbMsgReceiver::IsRegistered(receiver_); }
bool SGoToScreenMsg::CanQueue() const {
  return IsReceiverAlive() && SOrbMsgReceiver::CanReceive(receiver_);
}

bool SGoToScreenMsg::OnQueued() {
  const bool isPending =
      std::any_of(Pending().begin(), Pending().end(), [&](const SGoToScreenMsg* other) {
        return other->window_ == window_ && other->name_.CompareNoCase(name_) == 0;
      });
  if (isPending) return false;
  Pending().push_back(this);
  return SMsg::OnQueued();
}

void SGoToScreenMsg::OnUnqueued() {
  std::erase(Pending(), this);
  SMsg::OnUnqueued();
}
