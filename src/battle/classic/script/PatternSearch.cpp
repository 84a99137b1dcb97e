/*
 * Walks a pattern over a text by backtracking and counts the steps, so that the caller can stop a
 * search that takes too long. FindFirst and FindAll try start places one after another. Match
 * guards the depth and calls Walk, which handles simple items in its loop and calls Match again
 * wherever a repetition or a capture may have to be taken back. The captures, the depth and the
 * step count are shared by all these calls, so a branch that fails must restore the captures it
 * changed. Only the steps leave the object, through `spend_`.
 */
#include "battle/classic/script/PatternSearch.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>
#include <utility>

namespace {
[[noreturn]] void Refuse() { throw std::invalid_argument("malformed pattern"); }

// Past the end this answers 0, so Walk and ItemAt can look ahead in the pattern without checking
// its length first.
char CharAt(std::string_view text, size_t place) { return place < text.size() ? text[place] : 0; }

// A letter that names no class stands for itself, which is how "%." matches a dot. An upper-case
// letter inverts its class: for '7' and 'D', isdigit is true and isupper is true, so the answer is
// false.
bool IsOfClass(unsigned char c, char name) {
  const auto is = [c](char lower) {
    switch (lower) {
      case 'a':
        return std::isalpha(c);
      case 'c':
        return std::iscntrl(c);
      case 'd':
        return std::isdigit(c);
      case 'g':
        return std::isgraph(c);
      case 'l':
        return std::islower(c);
      case 'p':
        return std::ispunct(c);
      case 's':
        return std::isspace(c);
      case 'u':
        return std::isupper(c);
      case 'w':
        return std::isalnum(c);
      case 'x':
        return std::isxdigit(c);
      default:
        return -1;
    }
  };
  const auto letter = static_cast<unsigned char>(name);
  const int found = is(static_cast<char>(std::tolower(letter)));
  if (found < 0) return c == letter;
  return (found != 0) != (std::isupper(letter) != 0);
}
}  // namespace

PatternSearch::PatternSearch(std::string_view text, std::string_view pattern, Spend spend)
    : text_(text), pattern_(pattern), spend_(std::move(spend)) {}

// An anchored search starts at rule 1, behind the "^", and ends after one attempt. Otherwise `at`
// may equal the text's size, since an empty match is possible there.
void PatternSearch::FindFirst(size_t begin) {
  const bool isAnchored = pattern_.starts_with('^');
  for (size_t at = begin; at <= text_.size(); ++at) {
    captures_ = 0;
    if (Match(at, isAnchored) != kNowhere || isAnchored) break;
  }
  SpendSteps();
}

void PatternSearch::FindAll() {
  for (size_t at = 0; at <= text_.size();) {
    captures_ = 0;
    const size_t end = Match(at, 0);
    // Goes on where the match ended, but by at least one character. A match from 3 to 5 continues
    // at 5; an empty one at 3 continues at 4, without which the loop would never end.
    at = end == kNowhere ? at + 1 : std::max(at + 1, end);
  }
  SpendSteps();
}

void PatternSearch::Step() {
  constexpr size_t kTogether = 1000;
  if (++steps_ == kTogether) SpendSteps();
}

// The count is set back before `spend_` runs, so steps are not reported twice even if it throws.
void PatternSearch::SpendSteps() { spend_(std::exchange(steps_, 0)); }

size_t PatternSearch::Match(size_t at, size_t rule) {
  if (depth_ == kMostDepth) Refuse();
  ++depth_;
  const size_t end = Walk(at, rule);
  --depth_;
  return end;
}

// Follows the pattern in a loop as long as there is only one way to go on. Where there are
// several, or a capture must be undone on failure, it returns what the deeper Match finds for the
// whole rest of the pattern.
size_t PatternSearch::Walk(size_t at, size_t rule) {
  while (rule < pattern_.size()) {
    Step();
    const char sign = pattern_[rule], kind = sign == '%' ? CharAt(pattern_, rule + 1) : 0;
    if (sign == '(') return MatchOpening(at, rule + 1);
    if (sign == ')') return MatchClosing(at, rule + 1);
    // Only as the last character does "$" mean the end of the text; elsewhere it falls through to
    // ItemAt as an ordinary character.
    if (sign == '$' && rule + 1 == pattern_.size()) return at == text_.size() ? at : kNowhere;
    if (kind == 'b') {
      if (rule + 3 >= pattern_.size()) Refuse();
      at = SkipBalanced(at, pattern_[rule + 2], pattern_[rule + 3]);
      rule += 4;
    } else if (kind == 'f') {
      if (CharAt(pattern_, rule + 2) != '[') Refuse();
      const Item set = ItemAt(rule + 2);
      // Both ends of the text count as a 0 character here, so "%f[%a]" can match at place 0 when
      // the text begins with a letter.
      const char before = at > 0 ? text_[at - 1] : 0;
      if (IsInSet(before, set) || !IsInSet(CharAt(text_, at), set)) return kNowhere;
      rule = set.end;
    } else if (std::isdigit(static_cast<unsigned char>(kind))) {
      // "%1" becomes index 0. "%0" becomes -1, which SkipCaptured refuses.
      at = SkipCaptured(at, kind - '1');
      rule += 2;
    } else {
      const Item item = ItemAt(rule);
      const char repetition = CharAt(pattern_, item.end);
      if (repetition == '*') return MatchMost(at, item);
      if (repetition == '-') return MatchFewest(at, item);
      const bool fits = Fits(at, item);
      if (repetition == '+') return fits ? MatchMost(at + 1, item) : kNowhere;
      if (repetition == '?') {
        // Tries with the character first. If the rest then fails, the loop goes on without it from
        // the same place, which needs no further depth.
        const size_t end = fits ? Match(at + 1, item.end + 1) : kNowhere;
        if (end != kNowhere) return end;
        rule = item.end + 1;
        continue;
      }
      if (!fits) return kNowhere;
      ++at;
      rule = item.end;
    }
    if (at == kNowhere) return kNowhere;
  }
  return at;
}

size_t PatternSearch::MatchMost(size_t at, Item item) {
  size_t last = at;
  while (Fits(last, item)) ++last;
  // Gives back one character at a time, the longest run first. With `at` 2 and `last` 4 it tries
  // 4, 3 and 2; comparing before the decrement keeps the unsigned counter from wrapping when `at`
  // is 0.
  for (size_t next = last + 1; next-- > at;) {
    const size_t end = Match(next, item.end + 1);
    if (end != kNowhere) return end;
  }
  return kNowhere;
}

size_t PatternSearch::MatchFewest(size_t at, Item item) {
  for (;; ++at) {
    const size_t end = Match(at, item.end + 1);
    if (end != kNowhere || !Fits(at, item)) return end;
  }
}

// ---- Captures

size_t PatternSearch::MatchOpening(size_t at, size_t rule) {
  if (captures_ == kMostCaptures) Refuse();
  const bool isPosition = CharAt(pattern_, rule) == ')';
  // A "()" has its length set at once, so MatchClosing never takes it for an open capture. Its ")"
  // is skipped by adding `isPosition` to the rule.
  capture_[captures_++] = {at, isPosition ? Capture::kPosition : Capture::kOpen};
  const size_t end = Match(at, rule + isPosition);
  if (end == kNowhere) --captures_;
  return end;
}

// Closes the innermost capture that is still open. If the rest fails, it is opened again, so that
// another branch can close it elsewhere.
size_t PatternSearch::MatchClosing(size_t at, size_t rule) {
  int last = captures_ - 1;
  while (last >= 0 && capture_[last].length != Capture::kOpen) --last;
  if (last < 0) Refuse();
  capture_[last].length = at - capture_[last].begin;
  const size_t end = Match(at, rule);
  if (end == kNowhere) capture_[last].length = Capture::kOpen;
  return end;
}

size_t PatternSearch::SkipCaptured(size_t at, int index) {
  if (index < 0 || index >= captures_ || capture_[index].length == Capture::kOpen) Refuse();
  const auto [begin, length] = capture_[index];
  // Also turns away a position capture, whose length kPosition is larger than any text that could
  // be left.
  if (length > text_.size() - at) return kNowhere;
  for (size_t i = 0; i < length; ++i, Step()) {
    if (text_[begin + i] != text_[at + i]) return kNowhere;
  }
  return at + length;
}

size_t PatternSearch::SkipBalanced(size_t at, char open, char close) {
  if (at == text_.size() || text_[at] != open) return kNowhere;
  for (int depth = 1; ++at < text_.size(); Step()) {
    // The closing character is tested first, so "%b||" ends at the second bar. For "(a(b)c)" the
    // depth goes 1, 2, 1, 0 and the answer is 7.
    if (text_[at] == close) {
      if (--depth == 0) return at + 1;
    } else if (text_[at] == open) {
      ++depth;
    }
  }
  return kNowhere;
}

// ---- Single characters

PatternSearch::Item PatternSearch::ItemAt(size_t rule) {
  size_t end = rule + 1;
  if (pattern_[rule] == '%') {
    if (end == pattern_.size()) Refuse();
    return {rule, end + 1};
  }
  if (pattern_[rule] != '[') return {rule, end};
  if (CharAt(pattern_, end) == '^') ++end;
  // The first character belongs to the set, even a bracket.
  do {
    if (end >= pattern_.size()) Refuse();
    // An escaped character is skipped in pairs, so "%]" does not end the set. If this jumps past
    // the pattern's end, the next round refuses it.
    end += pattern_[end] == '%' ? 2 : 1;
    Step();
  } while (CharAt(pattern_, end) != ']');
  return {rule, end + 1};
}

bool PatternSearch::Fits(size_t at, Item item) {
  Step();
  if (at >= text_.size()) return false;
  const auto c = static_cast<unsigned char>(text_[at]);
  switch (pattern_[item.begin]) {
    case '.':
      return true;
    case '%':
      return IsOfClass(c, pattern_[item.begin + 1]);
    case '[':
      return IsInSet(c, item);
    default:
      return text_[at] == pattern_[item.begin];
  }
}

bool PatternSearch::IsInSet(unsigned char c, Item set) {
  const size_t last = set.end - 1;
  size_t at = set.begin + 1;
  const bool isInverted = pattern_[at] == '^';
  for (at += isInverted; at < last; ++at, Step()) {
    const auto from = static_cast<unsigned char>(pattern_[at]);
    if (from == '%') {
      if (IsOfClass(c, pattern_[++at])) return !isInverted;
    } else if (pattern_[at + 1] == '-' && at + 2 < last) {
      at += 2;
      if (from <= c && c <= static_cast<unsigned char>(pattern_[at])) return !isInverted;
    } else if (from == c) {
      return !isInverted;
    }
  }
  return isInverted;
}
