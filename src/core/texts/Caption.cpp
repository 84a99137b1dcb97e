/*
 * Turns caption ids into finished texts by way of LanguageLoader. The overloads with parameters
 * fetch the text first and fill its numbered places afterwards. The named getters put an id
 * together from a fixed prefix and a number or name, then go through the same lookup. Nothing is
 * kept here between calls.
 */
#include "core/texts/Caption.h"

#include <span>

#include "core/texts/LanguageLoader.h"
#include "engine/values/TextFormat.h"

namespace {
std::string WithNumber(const char* prefix, int number) {
  // WithNumber("rare_", 3) looks up "rare_3"; a negative number keeps its minus sign in the id.
  return Caption::Get(prefix + std::to_string(number));
}

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// One pass over the caption, so a parameter that itself contains "{1}" is not filled again.
// "{0}/{1}" with "3" and "5" gives "3/5", and with "3" alone "3/". A place has exactly one digit:
// "{10}" is copied as it stands.
std::string Fill(std::string_view caption, std::span<const std::string_view> params) {
  std::string filled;
  for (size_t i = 0; i < caption.size(); ++i) {
    bool isPlace = i + 2 < caption.size() && caption[i] == '{' && IsDigit(caption[i + 1]) &&
                   caption[i + 2] == '}';
    if (!isPlace) {
      filled += caption[i];
      continue;
    }
    size_t index = caption[i + 1] - '0';
    if (index < params.size()) filled += params[index];
    // Passes the digit and the closing brace only, since the loop's own step passes the opening
    // one.
    i += 2;
  }
  return filled;
}
}  // namespace

std::string Caption::Get(std::string_view input) {
  return LanguageLoader::GetInstance().GetCaption(input);
}

std::string Caption::Get(std::string_view input, std::string_view param) {
  // The braces choose the initializer_list overload; a bare `param` would call this same function
  // without end.
  return Get(input, {param});
}

std::string Caption::Get(std::string_view input, std::initializer_list<std::string_view> params) {
  return Fill(Get(input), {params.begin(), params.size()});
}

std::string Caption::Get(std::string_view input, const std::vector<std::string>& paramList) {
  // The views point into `paramList` and last just long enough for Fill to copy from them.
  return Fill(Get(input), std::vector<std::string_view>(paramList.begin(), paramList.end()));
}

std::string Caption::GetEmptyCaption(std::string_view captionID) {
  return LanguageLoader::GetEmptyCaption(captionID);
}

std::string Caption::GetScene(int scene) { return WithNumber("scene_type_", scene); }
std::string Caption::GetRare(int rare) { return WithNumber("rare_", rare); }
std::string Caption::GetSkillTarget(int target) {
  return WithNumber("2_lobby_character_skill_target_", target);
}
std::string Caption::GetAbility(std::string_view ability) {
  return Get("ability_" + std::string(ability));
}
std::string Caption::GetAbilityEnhance(int ability) {
  return Format(Get("ability_enhance"), ability);
}
std::string Caption::GetAbilityEnhance(double ability) {
  return Format(Get("ability_enhanceDouble"), ability);
}
std::string Caption::GetAreaCategory(int category) {
  return WithNumber("ui_area_category_", category);
}
std::string Caption::GetKnight_RecruitmentPolicy(int policy) {
  return WithNumber("2_lobby_knight_recruitment_policy_", policy);
}
std::string Caption::GetKnight_RecruitmentMode(int mode) {
  return WithNumber("2_lobby_knight_recruitment_mode_", mode);
}
std::string Caption::GetKnight_Position(std::string_view position) {
  return Get("2_lobby_knight_position_" + std::string(position));
}
