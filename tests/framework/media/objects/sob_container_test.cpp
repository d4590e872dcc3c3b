#include "framework/media/objects/sob_container.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>
#include <string>

#include "framework/media/screens/screen_port.h"
#include "framework/media/screens/sob_screen.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr SSize kSize{100, 100};

class SobContainerTest : public testing::Test {
 protected:
  // An object that notes what is drawn of it.
  class Object : public SSob {
   public:
    Object(SobContainerTest& test, char name, const SRect& bounds) : test_(test), name_(name) {
      bounds_ = bounds;
    }
    void Draw(const SRect&, SScreenPort& port) override {
      test_.drawn_.push_back(name_);
      test_.areas_.push_back(port.GetClipRect());
    }
    void SetBounds(const SRect& bounds) {
      BeginChange();
      bounds_ = bounds;
      EndChange();
    }
    char Name() const { return name_; }

   private:
    SobContainerTest& test_;
    const char name_;
  };

  Object& Add(char name, int layer = 0, const SRect& bounds = {0, 0, 10, 10}) {
    objects_.push_back(std::make_unique<Object>(*this, name, bounds));
    objects_.back()->SetLayer(layer);
    objects_.back()->SetContainer(&container_);
    return *objects_.back();
  }
  // From back to front.
  std::string Order() const {
    std::string order;
    for (const SSob* object : container_.Objects()) {
      order += static_cast<const Object*>(object)->Name();
    }
    return order;
  }
  // What was drawn since the last call.
  std::string Drawn() {
    areas_.clear();
    return std::exchange(drawn_, {});
  }

  SSobScreen screen_{nullptr, "none", nullptr, false};
  SScreenPort port_{{}, {}, &kSize, false, SScreenPort::kMergeLast};
  SSobContainer container_{screen_, port_};
  std::string drawn_;
  std::vector<SRect> areas_;
  std::vector<std::unique_ptr<Object>> objects_;
};

TEST_F(SobContainerTest, KeepsObjectsInLayers) {
  Object& a = Add('a');
  Add('b');
  Object& c = Add('c', 5);
  Add('d', -1);
  Object& e = Add('e');
  EXPECT_EQ(Order(), "dabec");
  a.SetLayer(0);  // again: above the others of the layer
  EXPECT_EQ(Order(), "dbeac");
  c.SetLayer(-1);
  EXPECT_EQ(Order(), "dcbea");
  container_.PlaceBehind(&a, &c);
  EXPECT_EQ(Order(), "dacbe");
  EXPECT_EQ(a.GetLayer(), -1);
  container_.PlaceBehind(&a, &e);
  EXPECT_EQ(Order(), "dcbae");
  a.SetContainer(nullptr);
  EXPECT_EQ(Order(), "dcbe");
}

TEST_F(SobContainerTest, RedrawsOnlyWhatChanged) {
  Object& moving = Add('m', 0, {10, 10, 30, 30});
  Add('t', 1, {25, 10, 50, 30});
  Add('f', 0, {60, 60, 90, 90});
  Drawn();

  // One pixel to the right: the new place, and the column that is left.
  moving.MoveTo({11, 10});
  EXPECT_EQ(drawn_, "mt");
  EXPECT_THAT(areas_, ElementsAre(SRect(11, 10, 31, 30), SRect(25, 10, 31, 30)));
  Drawn();

  moving.BeginChange();
  moving.BeginChange();
  moving.MoveTo({60, 60});
  moving.EndChange();
  EXPECT_EQ(Drawn(), "") << "the bracket is still open";
  moving.EndChange();
  EXPECT_EQ(Drawn(), "mft");

  container_.BeginChange();
  moving.Show(false);
  moving.MoveTo({0, 0});
  container_.EndChange();
  EXPECT_EQ(Drawn(), "f");
  moving.Show(true);
  EXPECT_EQ(Drawn(), "m");
}

// As an open list does, which closes when its screen loses it.
TEST_F(SobContainerTest, RedrawsAllThatALeavingObjectCovered) {
  struct List : Object {
    using Object::Object;
    void ContainerChanged() override {
      if (!GetScreen()) bounds_ = {0, 0, 10, 10};
    }
  };
  Add('b', 0, {50, 50, 60, 60});
  List list(*this, 'l', {0, 0, 100, 100});
  list.SetContainer(&container_);
  Drawn();
  list.SetContainer(nullptr);
  EXPECT_EQ(Drawn(), "b");
}

// Text and shades would come out too strong if a place was drawn twice.
TEST_F(SobContainerTest, DrawsEveryPlaceOnce) {
  Add('a', 0, {0, 0, 100, 100});
  Object& b = Add('b', 1, {0, 0, 40, 40});
  Object& c = Add('c', 1, {20, 20, 60, 60});
  Drawn();
  container_.BeginChange();
  b.MoveTo({10, 5});
  c.MoveTo({25, 30});
  b.Invalidate();
  container_.EndChange();
  std::vector<SRect> ground;
  for (size_t i = 0; i < areas_.size(); ++i) {
    if (drawn_[i] == 'a') ground.push_back(areas_[i]);
  }
  for (int y = 0; y < 100; ++y) {
    for (int x = 0; x < 100; ++x) {
      int times = 0;
      for (const SRect& area : ground) times += area.Contains({x, y});
      const bool changed =
          SRect(0, 0, 40, 40).Contains({x, y}) || SRect(10, 5, 50, 45).Contains({x, y}) ||
          SRect(20, 20, 60, 60).Contains({x, y}) || SRect(25, 30, 65, 70).Contains({x, y});
      ASSERT_EQ(times, changed) << x << "," << y;
    }
  }
}

TEST_F(SobContainerTest, FindsTheNextObjectForTheFocus) {
  Object& a = Add('a');
  Object& b = Add('b');
  Object& c = Add('c');
  for (Object* object : {&a, &b, &c}) object->SetFlags(SSob::kFocusable);
  b.Show(false);
  const auto next = [&](SSob* from, bool wrap, bool hidden) {
    return container_.NextFocusable(from, SSob::kFocusable, wrap, hidden);
  };
  EXPECT_EQ(next(nullptr, false, false), &a);
  EXPECT_EQ(next(&a, false, false), &c);
  EXPECT_EQ(next(&a, false, true), &b);
  EXPECT_EQ(next(&c, false, false), nullptr);
  EXPECT_EQ(next(&c, true, false), &a);
  EXPECT_EQ(container_.PrevFocusable(&a, SSob::kFocusable, true, false), &c);
  c.SetFlags(0);
  EXPECT_EQ(next(&a, true, false), nullptr) << "there is no other";
}

}  // namespace
