// What the password of a new account must hold. Letters, digits and signs are Unicode's.
#pragma once

#include <string>
#include <string_view>

namespace VuzevaZovazidu::UI {

constexpr int kShortestPassword = 8;

// In UTF-16 units; never for an empty text.
bool HasMinimumLength(std::string_view text, int minimumLength = kShortestPassword);
bool HasUppercaseLetter(std::string_view text);
bool HasLowercaseLetter(std::string_view text);
bool HasDigit(std::string_view text);
// Punctuation or a symbol; a space is neither.
bool HasSpecialCharacter(std::string_view text);

bool IsRegisterPasswordValid(std::string_view password);
// The first rule that is not met, in the player's language.
std::string GetRegisterPasswordRequirementMessage(std::string_view password);

}  // namespace VuzevaZovazidu::UI
