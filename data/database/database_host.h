// What the database needs of the program around it. Every operation has an answer for programs
// without a window, so each implements only what it cares about.
#pragma once

#include "framework/foundation/string.h"

// The questions differ in their buttons; their texts say what they are about.
enum class SDatabaseQuestion {
  kRetryStart,   // Retry (default) or Cancel, when the database is opened for the first time
  kRetryOpen,    // Retry or Cancel (default), later on
  kRetryReopen,  // Retry (default) or Exit. After Exit the program has to end
  kRetryLock,    // Retry (default) or Cancel
  kOptimize,     // Yes or No (default)
};

class SDatabaseHost {
 public:
  virtual ~SDatabaseHost() = default;

  // True for Retry and Yes.
  virtual bool Ask(SDatabaseQuestion, const SString&) { return false; }
  virtual void Announce(const SString&) {}

  // The busy cursor; calls nest.
  virtual void BeginBusy() {}
  virtual void EndBusy() {}
  // How much is done of the work for which the cursor is busy, and what that is. It may be told for
  // every single step, and must not use the database.
  virtual void ShowProgress(const SString& /*work*/, size_t /*done*/, size_t /*all*/) {}

  // Called again and again while the database waits for somebody else: timers and animations go on,
  // input waits. It must not use the database.
  virtual void RunIdleStep() {}
  // Draws the whole screen after a question has covered it.
  virtual void RedrawScreen() {}
};

// Shows the busy cursor for the rest of a block.
class SBusyCursor {
 public:
  explicit SBusyCursor(SDatabaseHost& host) : host_(host) { host_.BeginBusy(); }
  ~SBusyCursor() { host_.EndBusy(); }
  SBusyCursor(const SBusyCursor&) = delete;
  SBusyCursor& operator=(const SBusyCursor&) = delete;

 private:
  SDatabaseHost& host_;
};
