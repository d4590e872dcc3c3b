#include "framework/platform/events/drag_session.h"

#include <gtest/gtest.h>

#include "tests/support/scripted_desktop.h"

namespace {

struct Source : IDragSource {
  bool CanStartDrag(const SDragRecord&) override { return true; }
  bool CanDrop(IDragTarget*, const SDragRecord&) override { return true; }
  void DragEnded(bool dropped, IDragTarget*, const SDragRecord&) override {
    log += dropped ? "dropped " : "ended ";
  }
  std::string log;
};

struct Target : IDragTarget {
  void DragEnter(const SDragRecord&) override { log += "enter "; }
  bool DragOver(const SDragRecord&) override { return true; }
  void DragLeave() override { log += "leave "; }
  bool Drop(const SDragRecord& record) override { return record.data == 7; }
  std::string log;
};

// Finds the target right of x = 100.
struct Finder : IDragTargetFinder {
  explicit Finder(Target*& t) : target(t) {}
  IDragTarget* FindTarget(const SDragRecord& record) override {
    return record.point.x >= 100 ? target : nullptr;
  }
  Target*& target;
};

TEST(DragSessionTest, DropsOnTheTargetUnderThePointer) {
  host::ScriptedDesktop desktop;
  SDragSession session;
  Source source;
  Target object;
  Target* target = &object;
  session.AddTargetFinder(std::make_unique<Finder>(target));

  SDragRecord record;
  record.source = &source;
  EXPECT_FALSE(session.StartDrag(record));  // nothing to drag
  record.data = 7;
  EXPECT_TRUE(session.StartDrag(record));
  EXPECT_FALSE(session.Track(&source, {50, 0}));
  EXPECT_TRUE(session.Track(&source, {150, 0}));
  SDragRecord drop;
  drop.source = &source;
  EXPECT_TRUE(session.Drop(drop));
  EXPECT_EQ(source.log, "dropped ");
  EXPECT_EQ(object.log, "enter leave ");

  EXPECT_TRUE(session.StartDrag(record));
  session.Track(&source, {150, 0});
  session.ModifiersChanged(true);  // released, and nobody dropped
  EXPECT_EQ(source.log, "dropped ended ");
  EXPECT_FALSE(session.Drop(drop));
}

}  // namespace
