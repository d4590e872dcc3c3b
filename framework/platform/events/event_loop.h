// The loop that drives everything on the program's one thread.
//
// Each pass takes all waiting input, paints what became invalid, runs the due idlers and delivers
// the messages that were queued before. A pass never blocks; between passes the program sleeps
// until something is due or happens.
//
// The application, dialogs and screen dialogs each run a loop of their own, on a flag of their own.
// All of them end as soon as the application's loop does.
#pragma once

class SEventLoop {
 public:
  SEventLoop() = default;
  virtual ~SEventLoop() = default;
  SEventLoop(const SEventLoop&) = delete;
  SEventLoop& operator=(const SEventLoop&) = delete;

  // Returns once the flag is cleared, by `Stop` or by its owner. Nothing when it isn't set.
  void Run(bool& flag);

  // One pass, for long work inside the loop that keeps the windows alive. Doesn't sleep.
  void RunOnce();

  bool IsRunning() const { return flag_ && *flag_; }
  void Stop();

 private:
  void Pass();

  bool* flag_ = nullptr;  // null outside `Run`
};

// Takes all waiting input and paints. Part of a pass.
void PumpMessages();
