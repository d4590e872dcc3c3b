#include "framework/platform/events/event_loop.h"

#include "framework/media/sound/sound_interface.h"
#include "framework/platform/application.h"
#include "framework/platform/events/idler.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/events/window_proc.h"
#include "framework/platform/windows/window_registry.h"
#include "host/base/clock.h"
#include "host/desktop/desktop.h"

namespace {

constexpr int64_t kLongestSleep = 60'000;  // ms; input ends it

bool IsAppRunning() { return TheApp() && TheApp()->IsRunning(); }

void RunIdleStep() {
  SoundService();
  RunIdlers();
  FlushMsgQueue();
}

// Rests until something is due. What is due already costs no time.
void SleepUntilDue() {
  const int64_t now = host::Now();
  const int64_t next = HasQueuedMsgs() ? now : NextIdlerDue().value_or(now + kLongestSleep);
  host::Desktop::Current().Wait(next);
}

}  // namespace

void SEventLoop::Run(bool& flag) {
  if (!flag) return;
  flag_ = &flag;
  if (this == TheApp()) PostMsg(std::make_unique<SAppMsg>(kAppRun));
  while (flag && IsAppRunning()) {
    Pass();
    if (!flag || !IsAppRunning()) break;
    PaintWindows();
    SleepUntilDue();
  }
  flag_ = nullptr;
}

void SEventLoop::RunOnce() {
  if (!IsRunning() || !IsAppRunning()) return;
  Pass();
  PaintWindows();
  host::Desktop::Current().Present();
}

void SEventLoop::Pass() {
  PumpMessages();
  if (*flag_ && IsAppRunning()) RunIdleStep();
}

void SEventLoop::Stop() {
  if (flag_) *flag_ = false;
}

void PumpMessages() {
  while (auto event = host::Desktop::Current().NextEvent()) FrameworkWindowProc(*event);
  PaintWindows();
}
