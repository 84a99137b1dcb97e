// The lists in which a player's friends, requests and search results stand.
#pragma once

#include <string_view>

enum class SocialListType {
  none = 0,
  chatglobal = 1,
  mylist = 2,
  applylist = 3,
  confirmlist = 4,
  recommandlist = 5,
  searchlist = 6,
};

// From the server's name for it, in any case of its letters.
SocialListType ParseSocialType(std::string_view type);
