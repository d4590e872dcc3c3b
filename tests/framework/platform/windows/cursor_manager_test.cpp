#include "framework/platform/windows/cursor_manager.h"

#include <gtest/gtest.h>

#include "framework/platform/windows/busy_pause.h"
#include "framework/platform/windows/cursor.h"
#include "tests/support/scripted_desktop.h"

namespace {

using host::CursorShape;

class CursorManagerTest : public testing::Test {
 protected:
  host::ScriptedDesktop desktop_;
  SCursorManager manager_;
};

TEST_F(CursorManagerTest, TheLowestLevelWins) {
  manager_.SetCursor(&gCrossCursor, 3);
  manager_.SetCursor(&gIBeamCursor, 1);
  EXPECT_EQ(desktop_.Cursor(), CursorShape::kTextBeam);
  manager_.BeginBusy(2);
  EXPECT_EQ(desktop_.Cursor(), CursorShape::kTextBeam);
  manager_.BeginBusy(0);
  manager_.BeginBusy(0);
  manager_.EndBusy(0);
  EXPECT_EQ(desktop_.Cursor(), CursorShape::kWait);
  manager_.EndBusy(0);
  manager_.EndBusy(0);
  EXPECT_EQ(desktop_.Cursor(), CursorShape::kTextBeam);
  manager_.ClearLevelCursor(1);
  manager_.ClearBusy(2);
  EXPECT_EQ(desktop_.Cursor(), CursorShape::kCross);
  manager_.SetCursor(&gIBeamCursor, 4);
  manager_.SetCursor(&gIBeamCursor, -1);
  manager_.ClearCursor(&gIBeamCursor, 3);  // another one is there
  EXPECT_EQ(desktop_.Cursor(), CursorShape::kCross);
}

TEST_F(CursorManagerTest, NobodyWaitsWhileHeIsAsked) {
  manager_.BeginBusy(0);
  {
    const SBusyPause box;
    { const SBusyPause boxAboveIt; }
    EXPECT_EQ(desktop_.Cursor(), CursorShape::kArrow);
  }
  EXPECT_EQ(desktop_.Cursor(), CursorShape::kWait);
}

TEST_F(CursorManagerTest, HidingCountsFromTheLevelOfTheShape) {
  manager_.SetVisibility(SCursorManager::kHide, 3);
  EXPECT_FALSE(desktop_.IsCursorShown());
  manager_.SetCursor(&gIBeamCursor, 1);
  EXPECT_TRUE(desktop_.IsCursorShown());
  manager_.SetVisibility(SCursorManager::kHide, 0);
  EXPECT_FALSE(desktop_.IsCursorShown());
  manager_.SetInactive(true);
  EXPECT_TRUE(desktop_.IsCursorShown());
  EXPECT_EQ(desktop_.Cursor(), CursorShape::kArrow);
  manager_.SetInactive(false);
  EXPECT_FALSE(desktop_.IsCursorShown());
}

TEST_F(CursorManagerTest, TypingHidesItOnceForAll) {
  manager_.HideCursor();
  manager_.HideCursor();
  EXPECT_FALSE(desktop_.IsCursorShown());
  manager_.ShowCursor();
  EXPECT_TRUE(desktop_.IsCursorShown());
}

TEST_F(CursorManagerTest, ForcingLastsUntilTheNextUpdate) {
  manager_.HideCursor();
  manager_.ForceShown(true);
  EXPECT_TRUE(desktop_.IsCursorShown());
  manager_.Update();
  EXPECT_FALSE(desktop_.IsCursorShown());
}

TEST_F(CursorManagerTest, DeferredChangesTakeEffectTogether) {
  manager_.BeginDeferUpdates();
  manager_.BeginDeferUpdates();
  manager_.SetCursor(&gIBeamCursor, 1);
  manager_.EndDeferUpdates();
  EXPECT_EQ(desktop_.Cursor(), CursorShape::kArrow);
  manager_.EndDeferUpdates();
  EXPECT_EQ(desktop_.Cursor(), CursorShape::kTextBeam);
}

TEST_F(CursorManagerTest, ADestroyedShapeLeavesItsLevel) {
  {
    SSystemCursor cross(SSystemCursor::kCross);
    cross.Activate(1);
    EXPECT_EQ(desktop_.Cursor(), CursorShape::kCross);
  }
  EXPECT_EQ(desktop_.Cursor(), CursorShape::kArrow);
}

}  // namespace
