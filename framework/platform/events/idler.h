// Interval timers: everything that moves by itself.
//
// The event loop calls `RunIdlers` once a pass. An idler runs at most once a pass, first after one
// whole interval, and missed periods are not made up. Starting or stopping any idler ends the pass;
// those that are due come in the next one.
#pragma once

#include <cstdint>
#include <optional>

class SIdler {
 public:
  SIdler() = default;
  virtual ~SIdler();  // stops it
  SIdler(const SIdler&) = delete;
  SIdler& operator=(const SIdler&) = delete;

  virtual void Idle() {}
};

// Starts it, or starts its interval anew. 0 means "in every pass".
void StartIdler(SIdler* idler, int32_t intervalMs);
void StopIdler(SIdler* idler);
void RunIdlers();

// When the next pass is wanted, on the clock of the host; none without idlers. Those that run in
// every pass ask for one 20 ms after the last.
std::optional<int64_t> NextIdlerDue();
