// Searches as Lua's own pattern functions do, only to see how long they would take: they count as
// one instruction, and repetitions that can share a text in many ways keep them busy for hours.
#pragma once

#include <cstddef>
#include <functional>
#include <string_view>

class PatternSearch {
 public:
  // `spend` hears of the steps from time to time, and may throw to end the search.
  using Spend = std::function<void(size_t steps)>;
  PatternSearch(std::string_view text, std::string_view pattern, Spend spend);

  // A "^" at the begin of the pattern holds the first one to that place, and is a character like
  // any other for the second. A malformed pattern throws std::invalid_argument.
  void FindFirst(size_t begin);
  void FindAll();

 private:
  // Of a pattern: a character, a class or a set, without the sign of its repetition.
  struct Item {
    size_t begin, end;
  };
  struct Capture {
    static constexpr size_t kOpen = -1, kPosition = -2;
    size_t begin = 0, length = kOpen;
  };
  static constexpr size_t kNowhere = std::string_view::npos;
  // Lua's own limits.
  static constexpr int kMostCaptures = 32, kMostDepth = 200;

  // These answer where the match ends that begins at `at` with that place of the pattern.
  size_t Match(size_t at, size_t rule);
  size_t Walk(size_t at, size_t rule);
  size_t MatchMost(size_t at, Item item);
  size_t MatchFewest(size_t at, Item item);
  size_t MatchOpening(size_t at, size_t rule);
  size_t MatchClosing(size_t at, size_t rule);
  // And these where the text goes on.
  size_t SkipBalanced(size_t at, char open, char close);
  size_t SkipCaptured(size_t at, int index);

  Item ItemAt(size_t rule);
  // No character stands at either end of the text.
  bool Fits(size_t at, Item item);
  bool IsInSet(unsigned char c, Item set);
  void Step();
  void SpendSteps();

  const std::string_view text_, pattern_;
  const Spend spend_;
  size_t steps_ = 0;
  int depth_ = 0, captures_ = 0;
  Capture capture_[kMostCaptures];
};
