#include "framework/foundation/mem_block.h"

#include <gtest/gtest.h>

#include <cstring>

namespace {

TEST(MemBlock, KeepsItsBytesAndMovesOnlyWhileUnlocked) {
  const SMemHandle block = MemAlloc(4);
  std::memcpy(MemLock(block), "abc", 4);
  MemLock(block);
  EXPECT_FALSE(MemRealloc(block, 0));
  EXPECT_FALSE(MemRealloc(block, 100)) << "one of the two locks is left";

  const uint64_t available = MemAvailable();
  ASSERT_TRUE(MemRealloc(block, 64 << 20));
  EXPECT_STREQ(static_cast<char*>(MemLock(block)), "abc");
  EXPECT_GT(MemAvailable(), 0u);
  EXPECT_LT(MemAvailable(), available);

  MemFree(block);
  const SMemHandle next = MemAlloc(4);
  for (const SMemHandle none : {block, SMemHandle::kNull}) {
    EXPECT_EQ(MemLock(none), nullptr);
    EXPECT_FALSE(MemRealloc(none, 8));
    MemUnlock(none);
    MemFree(none);
  }
  EXPECT_NE(MemLock(next), nullptr);
  MemFree(next);
}

}  // namespace
