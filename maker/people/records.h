// The simple form of the store's own files: numbers of four bytes, the most significant first, and
// texts with a NUL behind them.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "framework/foundation/file_spec.h"
#include "host/base/clock.h"

class RecordReader {
 public:
  explicit RecordReader(std::string_view bytes) : rest_(bytes) {}

  // Takes the next value; false when the bytes end before it does.
  bool TakeNumber(uint32_t* value);
  bool TakeText(SString* text);
  // Takes somebody's name without the control characters but tabs: a line break that was written
  // into it by hand would begin a new row in exported tables.
  bool TakeName(SString* name);

 private:
  std::string_view rest_;
};

void AppendNumber(uint32_t value, std::string* bytes);
void AppendText(const SString& text, std::string* bytes);

// Others hold these files for moments only, so reading and writing waits a little for them. Nothing
// when the file isn't there or can't be read. Whatever blocks the place of a new one is set aside.
std::optional<std::string> LoadRecords(const SFileSpec& folder, const char* name);
bool SaveRecords(const SFileSpec& folder, const char* name, const std::string& bytes);

// Whether it is certain that nothing is at the path. What can't be looked at is not missing.
bool IsMissing(const SString& path);
// Whether something lies there that can never be read as such a file: a folder, say, or a link that
// doesn't count.
bool IsBlocked(const SString& path);

// Makes room for a new file. What was there stays in its folder, under a name that tells what it is
// and that lists leave out.
bool MoveDamagedFileAside(const SString& path);
// Before writing: makes room where the path is blocked.
void Unblock(const SString& path);

// Calls `attempt` until it answers something else than "in use", or for about a second.
template <class Attempt>
host::FileError WaitForOthers(Attempt attempt) {
  constexpr int kAttempts = 50;
  constexpr int kPause = 20;  // milliseconds
  host::FileError error = attempt();
  for (int i = 1; i < kAttempts && error == host::FileError::kInUse; ++i) {
    host::Wait(kPause);
    error = attempt();
  }
  return error;
}
