// Every text that the player sees, by its id, in the player's language.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

class Caption {
 public:
  static std::string Get(std::string_view input);
  // Fills {0} to {9}; a place without a parameter becomes empty.
  static std::string Get(std::string_view input, std::string_view param);
  static std::string Get(std::string_view input, std::initializer_list<std::string_view> params);
  static std::string Get(std::string_view input, const std::vector<std::string>& paramList);
  static std::string GetEmptyCaption(std::string_view captionID);

  static std::string GetScene(int scene);
  static std::string GetRare(int rare);
  static std::string GetSkillTarget(int target);
  // By the stat's name, "atk".
  static std::string GetAbility(std::string_view ability);
  static std::string GetAbilityEnhance(int ability);
  static std::string GetAbilityEnhance(double ability);
  static std::string GetAreaCategory(int category);
  static std::string GetKnight_RecruitmentPolicy(int policy);
  static std::string GetKnight_RecruitmentMode(int mode);
  // By the position's name, "President".
  static std::string GetKnight_Position(std::string_view position);
};
