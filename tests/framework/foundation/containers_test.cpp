#include <gmock/gmock.h>

#include "framework/foundation/arrays.h"
#include "framework/foundation/lists.h"
#include "framework/foundation/maps.h"

namespace {

using testing::ElementsAre;

template <class Array, class... Values>
Array Make(const Values&... values) {
  Array array;
  (array.SetAtGrow(array.GetSize(), values), ...);
  return array;
}

TEST(Arrays, GrowInTheirSteps) {
  SUInt32Array a;
  a.SetSize(5);
  EXPECT_THAT(a, ElementsAre(0, 0, 0, 0, 0));
  EXPECT_EQ(a.GetCapacity(), 5);
  a.SetAtGrow(5, 7);
  EXPECT_EQ(a.GetCapacity(), 9);
  a.FreeExtra();
  EXPECT_EQ(a.GetCapacity(), 6);
  EXPECT_EQ(a[5], 7u);

  const struct {
    int32_t from, growBy, to, capacity;
  } steps[] = {
      {10, 100, 11, 110}, {10, 100, 500, 500}, {4000, 0, 4001, 4500}, {20000, 0, 20001, 21024}};
  for (const auto& step : steps) {
    SDoubleArray b;
    b.SetSize(step.from, step.growBy);
    b.SetSize(step.to);
    EXPECT_EQ(b.GetCapacity(), step.capacity);
  }
}

TEST(Arrays, ClearWhatTheyGrowOver) {
  auto texts = Make<SStringArray>("a", "b", "c");
  texts.SetSize(1);
  texts.SetSize(3);
  EXPECT_THAT(texts, ElementsAre("a", "", ""));
  EXPECT_EQ(texts.GetCapacity(), 5);
}

TEST(Arrays, InsertAndRemove) {
  auto a = Make<SLongArray>(1, 2, 3, 4, 5);
  a.RemoveAt(3, 3);
  a.RemoveAt(0, -1);
  EXPECT_EQ(a.GetSize(), 5);
  a.RemoveAt(2, 3);
  EXPECT_THAT(a, ElementsAre(1, 2));
  a.InsertAt(1, a[1], 2);
  EXPECT_THAT(a, ElementsAre(1, 2, 2, 2));
  a.InsertAt(5, 9, 2);
  EXPECT_THAT(a, ElementsAre(1, 2, 2, 2, 0, 9, 9));
  a.InsertArrayAt(1, Make<SLongArray>(7, 8));
  EXPECT_THAT(a, ElementsAre(1, 7, 8, 2, 2, 2, 0, 9, 9));
  EXPECT_EQ(a.Append(a), 9);
  EXPECT_EQ(a.GetSize(), 9);

  auto texts = Make<SStringArray>("a", "b");
  EXPECT_EQ(texts.Append(texts), 2);
  EXPECT_THAT(texts, ElementsAre("a", "b", "a", "b"));
}

TEST(Arrays, SortAndSearch) {
  auto a = Make<SLongArray>(9, 1, 5);
  a.Sort();
  EXPECT_EQ(a.InsertSorted(5), 1);
  EXPECT_EQ(a.InsertSorted(10), 4);
  EXPECT_THAT(a, ElementsAre(1, 5, 5, 9, 10));
  EXPECT_EQ(a.BSearch(9), 3);
  EXPECT_EQ(a.BSearch(2), -1);
  EXPECT_EQ(a.Find(5), 1);

  auto texts = Make<SStringArray>("a", "B");
  texts.Sort();
  EXPECT_THAT(texts, ElementsAre("B", "a"));
  texts.Sort(SStringArray::CompareNoCase);
  EXPECT_THAT(texts, ElementsAre("a", "B"));
  EXPECT_EQ(texts.Find("b"), -1);
  EXPECT_EQ(texts.Find("b", SStringArray::CompareNoCase), 1);

  // No strict order: whatever comes out, it ends and keeps every element.
  a.Sort([](const int32_t&, const int32_t&) { return -1; });
  EXPECT_EQ(a.GetSize(), 5);
}

TEST(Arrays, Shuffle) {
  SeedRandom(1);
  auto a = Make<SLongArray>(1, 2, 3, 4, 5, 6, 7, 8);
  const SLongArray before = a;
  a.Shuffle();
  EXPECT_THAT(a, testing::Not(testing::ElementsAreArray(before)));
  EXPECT_THAT(a, testing::UnorderedElementsAreArray(before));
}

TEST(Arrays, InDataObjectsFillWhatIsNew) {
  SArray<int16_t> a(-1);
  a.SetAtGrow(10, 5);
  EXPECT_EQ(a.GetCapacity(), 20);
  a.SetSize(12);
  EXPECT_THAT(a, ElementsAre(-1, -1, -1, -1, -1, -1, -1, -1, -1, -1, 5, -1));
  a.SetSize(40000);
  EXPECT_EQ(a.GetCount(), 32767);
  a.SetAtGrow(32767, 1);
  EXPECT_EQ(a.GetCount(), 32767);
}

std::string Order(const SPtrListOf<const char>& list) {
  std::string order;
  for (auto* node = list.GetHead(); node; node = node->next) order += node->value;
  std::string backwards;
  for (auto* node = list.GetTail(); node; node = node->previous)
    backwards = node->value + backwards;
  EXPECT_EQ(order, backwards);
  return order;
}

TEST(Lists, KeepTheirOrder) {
  const char *a = "a", *b = "b", *c = "c";
  SPtrListOf<const char> one, two;
  EXPECT_EQ(one.RemoveHead(), nullptr);
  one.AddTail(b);
  one.AddHead(a);
  two.AddTail(c);
  two.AddHead(one);
  EXPECT_EQ(Order(two), "abc");
  two.AddTail(one);
  EXPECT_EQ(Order(two), "abcab");
  auto* const first = two.Find(a);
  auto* const second = two.Find(a, first);
  EXPECT_EQ(two.FindIndex(3), second);
  EXPECT_EQ(two.FindIndex(5), nullptr);
  two.InsertBefore(second, b);
  two.InsertAfter(nullptr, c);
  two.InsertBefore(nullptr, c);
  EXPECT_EQ(Order(two), "cabcbabc");
  two.RemoveAt(second);
  EXPECT_EQ(two.RemoveTail(), c);
  EXPECT_EQ(Order(two), "cabcbb");
}

TEST(BlockPool, HandsOutAndTakesBack) {
  SBlockPool pool(2, 0);
  EXPECT_EQ(pool.GetElementSize(), sizeof(void*));
  ASSERT_TRUE(pool.AddBlock(3));
  auto* const first = static_cast<std::byte*>(pool.Take());
  EXPECT_EQ(pool.Take(), first + pool.GetElementSize());
  pool.Give(first);
  EXPECT_EQ(pool.Take(), first);

  SBlockPool rects(16, 32);
  EXPECT_TRUE(rects.Reserve(33) && rects.Reserve(64));
  EXPECT_EQ(rects.GetBlockCount(), 1u);
  EXPECT_EQ(rects.GetElementTotal(), 64u);
}

template <class Map>
auto Keys(const Map& map) {
  std::vector<std::decay_t<decltype((*map.begin()).key)>> keys;
  for (const auto& entry : map) keys.push_back(entry.key);
  return keys;
}

TEST(Maps, GoThroughBucketsNewestFirst) {
  SMapLongToLong map;
  for (int32_t key : {16, 5, 6, 7, 272, -1}) map[key] = key * 2;
  EXPECT_THAT(Keys(map), ElementsAre(272, 7, 6, 5, 16, -1));
  SMapLongToLong copy(map);
  EXPECT_THAT(Keys(copy), ElementsAre(5, 6, 7, 272, 16, -1));
  EXPECT_TRUE(map.RemoveKey(6));
  EXPECT_FALSE(map.RemoveKey(6));
  EXPECT_THAT(Keys(map), ElementsAre(272, 7, 5, 16, -1));
  int32_t value = 1;
  EXPECT_TRUE(map.Lookup(7, &value));
  EXPECT_EQ(value, 14);
  map = copy;
  EXPECT_EQ(map.GetCount(), 6);
  EXPECT_TRUE((SMapShortToPtr().IsEmpty()));
}

TEST(Maps, CanIgnoreCase) {
  SMapStringToShort exact, folded(true);
  exact["File"] = folded["File"] = 1;
  EXPECT_EQ(exact["FILE"], 0);
  EXPECT_EQ(exact.GetCount(), 2);
  EXPECT_EQ(folded["FILE"], 1);
  SString key;
  EXPECT_TRUE(folded.LookupKey("file", &key));
  EXPECT_EQ(key, "File");
  EXPECT_TRUE(folded.RemoveKey("fILE"));
  EXPECT_TRUE(folded.IsEmpty());
}

TEST(Maps, Hash) {
  EXPECT_EQ(HashString("ab", false), 3299u);
  EXPECT_EQ(HashString("ab", true), 2211u);
  EXPECT_EQ(HashString("\xFF", false), 0xFFFFFFFFu);
  const int32_t sizes[][2] = {{0, 17},    {14, 17},   {15, 23},    {100, 131},
                              {814, 977}, {815, 997}, {99999, 997}};
  for (const auto& [count, size] : sizes) {
    EXPECT_EQ(SuggestHashTableSize(count), static_cast<uint32_t>(size)) << count;
  }
}

}  // namespace
