// Decides which pointer shape is shown, and whether the pointer is shown at all.
//
// Several parties have a say, on four levels, of which 0 wins: 0 busy states and drags, 1 and 2
// the screen and its controls, 3 the application. The window procedure clears 1 and 2 when the
// pointer goes to another window. Operations ignore levels outside 0 to 3.
#pragma once

#include <array>
#include <cstdint>

class SCursor;

class SCursorManager {
 public:
  static constexpr int kLevels = 4;
  enum Visibility { kNoOpinion = 0, kShow = 1, kHide = 2 };

  SCursorManager();
  ~SCursorManager();
  SCursorManager(const SCursorManager&) = delete;
  SCursorManager& operator=(const SCursorManager&) = delete;

  // The cursor objects stay with the caller.
  void SetCursor(SCursor* cursor, int level);
  void ClearCursor(SCursor* cursor, int level);  // only when it is the one there
  void ClearLevelCursor(int level);

  // A visibility only counts when it comes from the level that gives the cursor or from a
  // lower-numbered one.
  void SetVisibility(int visibility, int level);
  void ClearVisibility(int level);

  // While a level is busy it shows the busy cursor: its own, or the desktop's when that is null.
  void SetBusyCursor(SCursor* cursor, int level);
  void BeginBusy(int level);
  void EndBusy(int level);
  void ClearBusy(int level);

  // Hides the pointer while somebody types. It comes back when the pointer moves.
  void HideCursor();
  void ShowCursor();
  // At once, whatever the levels say; it lasts until the next update.
  void ForceShown(bool shown);

  // While another program is active, the pointer is the arrow.
  void SetInactive(bool inactive);

  void Reset();
  void ForgetCursor(SCursor* cursor);

  // Changes between the two take effect together at the end. The brackets nest.
  void BeginDeferUpdates();
  void EndDeferUpdates();
  void Update();

 private:
  struct Level {
    SCursor* cursor = nullptr;
    SCursor* busyCursor = nullptr;
    int visibility = kNoOpinion;
    int busyCount = 0;
  };

  static bool IsValidLevel(int level) { return level >= 0 && level < kLevels; }
  int ChooseCursor();  // answers the level that gave it
  bool ApplyCursor(SCursor* cursor);

  std::array<Level, kLevels> levels_;
  SCursor* current_ = nullptr;  // the one applied last
  bool forcedHidden_ = false;
  bool shown_ = true;
  bool inactive_ = false;
  bool updatePending_ = false;
  int deferDepth_ = 0;
};

// Null before the application exists and after it is gone.
SCursorManager* GetCursorManager();
