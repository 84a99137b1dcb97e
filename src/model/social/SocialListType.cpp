/*
 * Finds a list's name in a table and turns its place there into the enum value.
 */
#include "model/social/SocialListType.h"

#include <algorithm>
#include <array>

namespace {
char Lower(char letter) {
  return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
}
}  // namespace

SocialListType ParseSocialType(std::string_view type) {
  // Has to keep the order of SocialListType and stay in lower case, since only the given letters
  // are lowered.
  static constexpr std::array<std::string_view, 6> names = {
      "chatglobal", "mylist", "applylist", "confirmlist", "recommandlist", "searchlist"};
  auto found = std::find_if(names.begin(), names.end(), [type](std::string_view name) {
    return std::equal(name.begin(), name.end(), type.begin(), type.end(),
                      [](char known, char given) { return known == Lower(given); });
  });
  if (found == names.end()) return SocialListType::none;
  // none takes 0, so "mylist" at place 1 becomes 2.
  return static_cast<SocialListType>(found - names.begin() + 1);
}
