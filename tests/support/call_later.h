#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "framework/platform/events/action.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"

// Calls something from the message queue, so that the script goes on while a box is open.
inline void CallLater(std::function<void()> call) {
  class Action : public SAction {
   public:
    explicit Action(std::function<void()> call) : call_(std::move(call)) {}
    void Perform() override { call_(); }
    std::unique_ptr<SAction> Clone() const override { return std::make_unique<Action>(call_); }

   private:
    const std::function<void()> call_;
  };
  PostMsg(std::make_unique<SActionMsg>(std::make_unique<Action>(std::move(call))));
}
