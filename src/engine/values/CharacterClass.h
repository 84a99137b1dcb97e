// What kind of character something is, by Unicode's categories: "É" is a capital, "７" a digit.
#pragma once

#include <string_view>

enum class CharacterClass {
  Uppercase,
  Lowercase,
  Digit,  // decimal ones
  Sign,   // punctuation and symbols
  Other,
};

CharacterClass ClassOf(char32_t character);
// The text is UTF-8.
bool HasAny(std::string_view text, CharacterClass wanted);
