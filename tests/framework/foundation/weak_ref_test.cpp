#include "framework/foundation/weak_ref.h"

#include <gtest/gtest.h>

#include "tests/support/same_place.h"

namespace {

struct Seen : virtual SWeakTarget {
  int colour = 1;
};
struct Heard : virtual SWeakTarget {
  int pitch = 2;
};
struct SeenAndHeard : Seen, Heard {};

TEST(WeakRef, IsNotFooledByAnotherObjectInTheSamePlace) {
  std::optional<SeenAndHeard> object(std::in_place);
  const SWeakRef<SeenAndHeard> whole = &*object;
  const SWeakRef<Heard> part = whole;
  const SWeakRef<const void> any = &*object;
  EXPECT_EQ(part->pitch, 2);
  EXPECT_EQ(any.Get(), &*object);

  ReplaceInPlace(object);
  EXPECT_FALSE(whole || part || any || SWeakRef<Seen>(whole));
  EXPECT_TRUE(SWeakRef<Seen>(&*object));
}

TEST(WeakRef, StaysWithItsObjectWhenThatIsCopied) {
  Seen copy;
  const SWeakRef<Seen> toCopy = &copy;
  SWeakRef<Seen> toOriginal;
  {
    Seen original;
    toOriginal = &original;
    copy = original;
  }
  EXPECT_FALSE(toOriginal);
  EXPECT_EQ(toCopy.Get(), &copy);
}

}  // namespace
