#include "framework/platform/windows/busy_pause.h"

#include "framework/platform/windows/cursor.h"
#include "framework/platform/windows/cursor_manager.h"

namespace {

int pauses = 0;

void SetBusyCursor(SCursor* cursor) {
  if (GetCursorManager()) GetCursorManager()->SetBusyCursor(cursor, 0);
}

}  // namespace

SBusyPause::SBusyPause() {
  if (pauses++ == 0) SetBusyCursor(&gArrowCursor);
}

SBusyPause::~SBusyPause() {
  if (--pauses == 0) SetBusyCursor(nullptr);
}
