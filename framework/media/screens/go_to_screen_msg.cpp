#include "framework/media/screens/go_to_screen_msg.h"

#include "framework/media/screens/screen_container.h"

SGoToScreenMsg::SGoToScreenMsg(SScreenContainer* window, const SString& name, bool fade)
    : SReceiverMsg(window), name_(name), fade_(fade) {}

SScreenContainer* SGoToScreenMsg::GetWindow() const {
  return static_cast<SScreenContainer*>(receiver_.Get());
}

std::unique_ptr<SMsg> SGoToScreenMsg::Clone() const {
  return std::make_unique<SGoToScreenMsg>(GetWindow(), name_, fade_);
}

void SGoToScreenMsg::Dispatch() {
  if (receiver_) GetWindow()->SwitchToScreen(name_, fade_);
}

bool SGoToScreenMsg::IsTwinOf(const SMsg& queued) const {
  const auto& other = static_cast<const SGoToScreenMsg&>(queued);
  return other.receiver_ == receiver_ && other.name_.CompareNoCase(name_) == 0;
}
