#include "host/desktop/display_loss.h"

#include <csetjmp>

namespace host {
namespace {

bool displayLost = false;
thread_local std::jmp_buf* wayOut = nullptr;

}  // namespace

bool WithDisplay(const std::function<void()>& calls) {
  if (displayLost) return false;
  std::jmp_buf here;
  std::jmp_buf* const outer = wayOut;
  wayOut = &here;
  if (setjmp(here) == 0) calls();
  wayOut = outer;
  return !displayLost;
}

bool IsDisplayLost() { return displayLost; }

void LoseDisplay() {
  displayLost = true;
  if (wayOut) std::longjmp(*wayOut, 1);
}

}  // namespace host
