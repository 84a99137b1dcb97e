/*
 * Checks name comparison, sorting, the insertion-ordered map and random numbers. Several tests
 * hold the engine's result against the standard library's over many values, drawn from a Random
 * with a fixed seed, so that a failure comes back in the next run.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <memory>
#include <stdexcept>

#include "engine/values/Fields.h"
#include "engine/values/NameOrder.h"
#include "engine/values/OrderedMap.h"
#include "engine/values/Random.h"
#include "engine/values/StableSort.h"

namespace {
TEST(NameOrder, PutsNamesInOrder) {
  // Each before the next.
  const char* texts[] = {"a_1", "a-1", "a0", "a10", "a2", "aa", "Aa", "ab", "b", "貓"};
  for (size_t i = 0; i < std::size(texts); ++i) {
    for (size_t j = 0; j < std::size(texts); ++j) {
      // Comparing each pair both ways also shows that the order never contradicts itself and that
      // the result is exactly -1, 0 or 1.
      int expected = i < j ? -1 : i > j ? 1 : 0;
      EXPECT_EQ(CompareNames(texts[i], texts[j]), expected) << texts[i] << " " << texts[j];
    }
  }
  // Runs of digits compare by value, so 9 comes before 010 and leading zeros make no difference.
  EXPECT_LT(CompareNames("9", "010"), 0);
  EXPECT_LT(CompareNames("-5", "0"), 0);
  EXPECT_EQ(CompareNames("000123", "123"), 0);
  // Too large for a whole number: text.
  EXPECT_GT(CompareNames("9", "10000000000"), 0);
  EXPECT_LT(CompareNames("0_1", "00"), 0);
}

TEST(StableSort, KeepsEqualEntriesInOrder) {
  Random random(5);
  std::vector<std::pair<int, int>> list;
  // The second number is the original place. Sorting whole pairs therefore gives just what a
  // stable sort by the first number must give.
  for (int i = 0; i < 1000; ++i) list.push_back({random.Range(0, 20), i});
  auto expected = list;
  std::sort(expected.begin(), expected.end());
  StableSort(list, [](auto& a, auto& b) { return a.first < b.first; });
  EXPECT_EQ(list, expected);
}

TEST(StableSort, LosesNothingToBadComparisons) {
  Random random(7);
  std::vector<std::unique_ptr<int>> list;
  for (int i = 0; i < 333; ++i) list.push_back(std::make_unique<int>(i));
  // These answers contradict each other, which std::sort does not allow. Here the order may be
  // anything, but no entry may be lost or doubled.
  StableSort(list, [&](auto&, auto&) { return random.Range(0, 2) == 1; });
  std::vector<int> numbers;
  for (auto& number : list) numbers.push_back(*number);
  EXPECT_FALSE(std::is_sorted(numbers.begin(), numbers.end()));
  std::sort(numbers.begin(), numbers.end());
  for (int i = 0; i < 333; ++i) ASSERT_EQ(numbers[i], i);

  // A comparison that throws must leave the list's entries in place, not moved out.
  auto gone = [](auto&, auto&) -> bool { throw std::runtime_error("gone"); };
  int* first = list[0].get();
  EXPECT_THROW(StableSort(list, gone), std::runtime_error);
  EXPECT_EQ(list[0].get(), first);
}

TEST(OrderedMap, KeepsTheOrderOfItsEntries) {
  OrderedMap<int, int> map;
  std::map<int, int> expected;
  std::vector<int> order;
  Random random(3);
  for (int step = 0; step < 5000; ++step) {
    // Multiples of 1024 share their low bits, which crowds a hash table that chooses places by
    // them.
    int key = random.Range(0, 100) * 1024;
    if (random.Range(0, 3) == 0) {
      EXPECT_EQ(map.Remove(key), expected.erase(key) == 1);
      std::erase(order, key);
      continue;
    }
    // A known key keeps its place when it gets a new value; one that was removed goes to the end.
    if (!expected.contains(key)) order.push_back(key);
    map[key] = expected[key] = step;
  }
  ASSERT_EQ(map.size(), order.size());
  size_t place = 0;
  for (auto& [key, value] : map) {
    EXPECT_EQ(key, order[place++]);
    EXPECT_EQ(value, expected[key]);
  }
  EXPECT_EQ(map.Find(7), nullptr);
}

TEST(OrderedMap, GoesThroughJsonInItsOrder) {
  OrderedMap<std::string, std::vector<int>> map;
  std::string json = R"({"zh-TW":[2],"en":[1,3],"ja":[]})";
  ASSERT_TRUE(ReadJson(json, map));
  EXPECT_EQ(WriteJson(map), json);
  EXPECT_EQ(map.Get(std::string_view("en")), (std::vector{1, 3}));
}

TEST(Random, StaysInRangeAndRepeats) {
  Random random(1), again(1);
  int counts[3] = {};
  for (int i = 0; i < 3000; ++i) {
    // The upper end is left out, so the values are -1, 0 and 1, about a thousand times each. An
    // empty range gives its lower end.
    int value = random.Range(-1, 2);
    ASSERT_EQ(value, again.Range(-1, 2));
    ++counts[value + 1];
  }
  for (int count : counts) EXPECT_NEAR(count, 1000, 150);
  EXPECT_EQ(random.Range(5, 5), 5);
  // The width of this range does not fit in an int32_t.
  EXPECT_GE(random.Range(INT32_MIN, INT32_MAX), INT32_MIN);
  EXPECT_NE(MakeIdentifier(), MakeIdentifier());
}
}  // namespace
