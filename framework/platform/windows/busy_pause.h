#pragma once

// Shows the arrow in place of the busy cursor for as long as this object lives: long work may ask
// something, and nobody waits while he is asked. These nest.
class SBusyPause {
 public:
  SBusyPause();
  ~SBusyPause();
  SBusyPause(const SBusyPause&) = delete;
  SBusyPause& operator=(const SBusyPause&) = delete;
};
