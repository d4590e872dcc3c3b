#include "framework/platform/events/action.h"

#include "framework/platform/events/msg.h"
#include "framework/platform/windows/window.h"

SMsgAction::SMsgAction(std::unique_ptr<SMsg> message, uint16_t mode)
    : message_(std::move(message)), mode_(mode) {}
SMsgAction::~SMsgAction() = default;

void SMsgAction::Perform() {
  if (message_) message_->PostCopy(mode_);
}

std::unique_ptr<SAction> SMsgAction::Clone() const {
  return std::make_unique<SMsgAction>(message_ ? message_->Clone() : nullptr, mode_);
}

SWindowMsgAction::SWindowMsgAction(SWindow* window, uint16_t result)
    : window_(window), result_(result) {}

void SWindowMsgAction::Perform() {
  if (window_) window_->EndModal(result_);
}

std::unique_ptr<SAction> SWindowMsgAction::Clone() const {
  return std::make_unique<SWindowMsgAction>(window_, result_);
}
