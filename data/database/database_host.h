// What the database needs of the program around it. Every operation has an answer for programs
// without a window, so each implements only what it cares about.
#pragma once

#include "framework/foundation/string.h"

// The questions differ in their buttons; their texts say what they are about.
enum class SDatabaseQuestion {
  kRetryOpen,    // Retry or Cancel. Before the event loop runs Retry is the default, later Cancel
  kRetryReopen,  // Retry (default) or Exit. After Exit the program has to end
  kRetryLock,    // Retry (default) or Cancel
  kOptimize,     // Yes or No (default)
};

// The numbers of the database's texts in the string table of the program: by default the main
// program's.
struct SDatabaseTexts {
  // By SActivity. The import finds activities by these names.
  int activityNames[8] = {20882, 20883, 20877, 20965, 20878, 20879, 20881, 20880};
  int cannotOpen = 20970;
  int cannotReopen = 20906;
  int isLocked = 20968;
  int askOptimize = 20902;
  int leaveOtherCopies = 20901;
  int cannotOptimize = 20903;
  int cannotReindex = 20904;
  int onlyFirstRows = 20916;
  int onlyFirstOfSelection = 20898;
  int dateOrder = 20907;
  int dateSeparator = 20908;
  int noDate = 20943;

  static SDatabaseTexts OfImporter() {
    return {.activityNames = {20405, 20406, 20400, 20407, 20401, 20402, 20404, 20403},
            .cannotOpen = 20408,
            .cannotReopen = 20414,
            .isLocked = 20424,
            .askOptimize = 20426,
            .leaveOtherCopies = 20410,
            .cannotOptimize = 20411,
            .cannotReindex = 20412,
            .onlyFirstRows = 20420,
            .onlyFirstOfSelection = 20421,
            .dateOrder = 20415,
            .dateSeparator = 20416,
            .noDate = 20428};
  }
};

class SDatabaseHost {
 public:
  explicit SDatabaseHost(const SDatabaseTexts& numbers = {}) : texts(numbers) {}
  virtual ~SDatabaseHost() = default;

  const SDatabaseTexts texts;

  // True for Retry and Yes.
  virtual bool Ask(SDatabaseQuestion, const SString&) { return false; }
  virtual void Announce(const SString&) {}

  // The busy cursor; calls nest.
  virtual void BeginBusy() {}
  virtual void EndBusy() {}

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
