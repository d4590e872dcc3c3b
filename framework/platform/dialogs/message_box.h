// The plain message box, for the time before the first screen and for trouble that no screen can
// show.
#pragma once

#include <cstdint>

// Flags of the box: one of each group, added up.
enum MessageBoxFlags : uint16_t {
  kBoxOk = 0x000,
  kBoxOkCancel = 0x001,
  kBoxYesNo = 0x002,
  kBoxYesNoCancel = 0x003,
  kBoxRetryCancel = 0x004,
  kBoxDefaultCancel = 0x020,  // what Return presses; else the first button
  kBoxDefaultNo = 0x040,
  kBoxStop = 0x100,
  kBoxInformation = 0x200,
  kBoxExclamation = 0x300,
  kBoxQuestion = 0x400,
};

enum class BoxAnswer { kNone = 0, kOk = 1, kCancel = 2, kYes = 3, kNo = 4, kRetry = 5 };

// `second` may be null; it stands on a line of its own.
BoxAnswer ShowMessageBox(const char* text, const char* second, uint16_t flags);
