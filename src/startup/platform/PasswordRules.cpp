#include "startup/platform/PasswordRules.h"

#include "engine/input/TextEdit.h"
#include "engine/values/CharacterClass.h"
#include "startup/platform/Localizer.h"

namespace VuzevaZovazidu::UI {
namespace {

// The key of its text; null when all are met.
const char* FirstUnmetRule(std::string_view password) {
  if (!HasMinimumLength(password)) return "Password must be at least 8 characters";
  if (!HasUppercaseLetter(password)) return "Password must contain at least one uppercase letter";
  if (!HasLowercaseLetter(password)) return "Password must contain at least one lowercase letter";
  if (!HasDigit(password)) return "Password must contain at least one digit";
  if (!HasSpecialCharacter(password)) return "Password must contain at least one special character";
  return nullptr;
}

}  // namespace

bool HasMinimumLength(std::string_view text, int minimumLength) {
  return !text.empty() && Utf16Length(text) >= minimumLength;
}

bool HasUppercaseLetter(std::string_view text) { return HasAny(text, CharacterClass::Uppercase); }
bool HasLowercaseLetter(std::string_view text) { return HasAny(text, CharacterClass::Lowercase); }
bool HasDigit(std::string_view text) { return HasAny(text, CharacterClass::Digit); }
bool HasSpecialCharacter(std::string_view text) { return HasAny(text, CharacterClass::Sign); }

bool IsRegisterPasswordValid(std::string_view password) { return !FirstUnmetRule(password); }

std::string GetRegisterPasswordRequirementMessage(std::string_view password) {
  const char* rule = FirstUnmetRule(password);
  return SDK::Localizer::GetLocalizedString(rule ? rule : "Password does not meet requirements");
}

}  // namespace VuzevaZovazidu::UI
