#include "framework/platform/windows/cursor_manager.h"

#include "framework/platform/windows/cursor.h"
#include "host/desktop/desktop.h"

namespace {
SCursorManager* theManager = nullptr;
}

SCursorManager* GetCursorManager() { return theManager; }

SCursorManager::SCursorManager() {
  theManager = this;
  Update();
}

SCursorManager::~SCursorManager() {
  theManager = nullptr;
  Reset();
}

void SCursorManager::Reset() {
  levels_ = {};
  forcedHidden_ = false;
  Update();
}

void SCursorManager::SetCursor(SCursor* cursor, int level) {
  if (!IsValidLevel(level) || levels_[level].cursor == cursor) return;
  levels_[level].cursor = cursor;
  Update();
}

void SCursorManager::ClearCursor(SCursor* cursor, int level) {
  if (IsValidLevel(level) && levels_[level].cursor == cursor) SetCursor(nullptr, level);
}

void SCursorManager::ClearLevelCursor(int level) { SetCursor(nullptr, level); }

void SCursorManager::SetVisibility(int visibility, int level) {
  if (!IsValidLevel(level) || visibility < kNoOpinion || visibility > kHide) return;
  if (levels_[level].visibility == visibility) return;
  levels_[level].visibility = visibility;
  Update();
}

void SCursorManager::ClearVisibility(int level) { SetVisibility(kNoOpinion, level); }

void SCursorManager::SetBusyCursor(SCursor* cursor, int level) {
  if (!IsValidLevel(level) || levels_[level].busyCursor == cursor) return;
  levels_[level].busyCursor = cursor;
  if (levels_[level].busyCount > 0) Update();
}

void SCursorManager::BeginBusy(int level) {
  if (!IsValidLevel(level)) return;
  ++levels_[level].busyCount;
  forcedHidden_ = false;
  Update();
}

void SCursorManager::EndBusy(int level) {
  if (!IsValidLevel(level) || levels_[level].busyCount == 0) return;
  --levels_[level].busyCount;
  Update();
}

void SCursorManager::ClearBusy(int level) {
  if (!IsValidLevel(level) || levels_[level].busyCount == 0) return;
  levels_[level].busyCount = 0;
  Update();
}

void SCursorManager::HideCursor() {
  if (forcedHidden_) return;
  forcedHidden_ = true;
  Update();
}

void SCursorManager::ShowCursor() {
  if (!forcedHidden_) return;
  forcedHidden_ = false;
  Update();
}

void SCursorManager::SetInactive(bool inactive) {
  if (inactive_ == inactive) return;
  inactive_ = inactive;
  Update();
}

void SCursorManager::ForgetCursor(SCursor* cursor) {
  if (!cursor) return;
  for (Level& level : levels_) {
    if (level.cursor == cursor) level.cursor = nullptr;
    if (level.busyCursor == cursor) level.busyCursor = nullptr;
  }
  if (current_ != cursor) return;
  current_ = nullptr;
  Update();
}

void SCursorManager::BeginDeferUpdates() {
  if (deferDepth_++ == 0) updatePending_ = false;
}

void SCursorManager::EndDeferUpdates() {
  if (deferDepth_ > 0 && --deferDepth_ == 0 && updatePending_) Update();
}

void SCursorManager::Update() {
  if (inactive_) {
    if (current_) current_->Deselect();
    current_ = nullptr;
    gArrowCursor.Apply();
    ForceShown(true);
    return;
  }
  if (deferDepth_ > 0) {
    updatePending_ = true;
    return;
  }
  if (forcedHidden_) {
    ForceShown(false);
    return;
  }
  const int source = ChooseCursor();
  for (int level = 0; level <= source; ++level) {
    if (levels_[level].visibility == kNoOpinion) continue;
    ForceShown(levels_[level].visibility == kShow);
    return;
  }
  ForceShown(true);
}

int SCursorManager::ChooseCursor() {
  for (int i = 0; i < kLevels; ++i) {
    const Level& level = levels_[i];
    if (level.busyCount > 0) {
      if (!ApplyCursor(level.busyCursor)) gWaitCursor.Apply();
      return 0;
    }
    if (level.cursor && ApplyCursor(level.cursor)) return i;
  }
  ApplyCursor(&gArrowCursor);
  return kLevels - 1;
}

bool SCursorManager::ApplyCursor(SCursor* cursor) {
  if (cursor && cursor == current_) return true;
  if (current_) current_->Deselect();
  current_ = cursor && cursor->Apply() ? cursor : nullptr;
  return current_;
}

void SCursorManager::ForceShown(bool shown) {
  if (shown_ == shown) return;
  shown_ = shown;
  host::Desktop::Current().ShowCursor(shown);
}
