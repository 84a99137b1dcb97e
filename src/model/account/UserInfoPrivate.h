// The part of the signed-in player's profile that nobody else sees.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/values/Fields.h"
#include "engine/values/OrderedMap.h"

struct UserInfoPrivate {
  // What the stories call the player.
  std::string eventName;
  // What single characters call the player, by the id of their base card.
  OrderedMap<std::string, std::string> nickName;
  // The story tags that the player wants to be warned of; none before any choice.
  std::optional<std::vector<int>> warningStoryTagList;
  bool displayMainCharOnWipe = true;
  // The profile has been changed once.
  bool isChangedProfileFirst = false;
  FIELDS(UserInfoPrivate, void, eventName, nickName, warningStoryTagList, displayMainCharOnWipe,
         isChangedProfileFirst)
};
