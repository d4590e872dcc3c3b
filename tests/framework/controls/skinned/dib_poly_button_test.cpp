#include "framework/controls/skinned/dib_poly_button.h"

#include <gtest/gtest.h>

namespace {

TEST(DibPolyButtonTest, TakesThePointerWithinItsOutline) {
  SSobDibPolyButton button;
  EXPECT_FALSE(button.HitTest({5, 5}));
  SPolygon triangle;
  for (SPoint point : {SPoint{0, 0}, SPoint{20, 0}, SPoint{0, 20}}) triangle.AddPoint(point);
  button.SetPolygon(&triangle);
  EXPECT_TRUE(button.HitTest({5, 5}));
  EXPECT_FALSE(button.HitTest({18, 18}));
  button.SetPolygon(nullptr);
  EXPECT_FALSE(button.HitTest({5, 5}));
}

}  // namespace
