/*
 * Moves one byte offset, shown_, through a text that stays as it is after Begin. Advance picks the
 * next stop by the byte at the offset, and Shown cuts the text there, so each stop has to lie
 * between whole characters.
 */
#include "story/script/Typewriter.h"

#include <algorithm>

#include "core/texts/ReplaceAll.h"
#include "engine/widgets/RichText.h"

namespace {
// Of a bracket that is no mark, in one step.
constexpr int kMostCharacters = 30;

// In UTF-8 the later bytes of a character are 10xxxxxx: 0xE3 begins one, 0x81 does not.
bool BeginsCharacter(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) != 0x80; }
}  // namespace

void Typewriter::Begin(const std::string& message) {
  text_ = ReplaceAll(message, "\\n", "\n");
  shown_ = 0;
  isBBCode_ = false;
  idle_ = 0;
}

bool Typewriter::Advance(float seconds, float secondsPerStep) {
  idle_ += seconds;
  // Completeness is tested first, as text_[shown_] needs a byte to look at. After the last step
  // idle_ goes on growing.
  if (IsComplete() || idle_ <= secondsPerStep) return false;
  idle_ = 0;
  if (text_[shown_] == '[') {
    isBBCode_ = !isBBCode_;
    shown_ = AfterBracket(shown_);
  } else {
    shown_ = text_[shown_] == '<' ? AfterToken(shown_) : AfterCharacter(shown_);
  }
  return true;
}

void Typewriter::Finish() { shown_ = text_.size(); }

std::string Typewriter::Shown() const {
  return text_.substr(0, shown_) + (isBBCode_ && !IsComplete() ? "[-]" : "");
}

bool Typewriter::IsNearlyComplete() const {
  // At the end AfterCharacter would give size + 1, so IsComplete has to answer first.
  return IsComplete() || AfterCharacter(shown_) == text_.size();
}

int Typewriter::Length() const {
  return static_cast<int>(std::ranges::count_if(text_, BeginsCharacter));
}

size_t Typewriter::AfterCharacter(size_t at) const {
  do {
    ++at;
  } while (at < text_.size() && !BeginsCharacter(text_[at]));
  return at;
}

size_t Typewriter::AfterBracket(size_t at) const {
  const size_t close = text_.find(']', at);
  if (close != text_.npos && StripMarks(text_.substr(at, close + 1 - at)).empty()) return close + 1;
  // Without a "]" close is npos, the largest size_t, and only the other two limits end the loop.
  for (int i = 0; i < kMostCharacters && at < text_.size() && at <= close; ++i) {
    at = AfterCharacter(at);
  }
  return at;
}

// "<5001>" stands for a small picture.
size_t Typewriter::AfterToken(size_t at) const {
  const size_t end = text_.find_first_of("> \n<", at + 1);
  // For "<5001>" at 0 the end is 5 and the result 6. In "<3 " the blank comes first, so "<" is
  // shown alone.
  return end != text_.npos && text_[end] == '>' ? end + 1 : at + 1;
}
