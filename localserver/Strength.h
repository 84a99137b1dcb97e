// How strong a player's cards are together. It is worked out by the game's own rules, which lie far
// above the folders that this server stands on: localserver/rules fills this in for the programs
// that hold them. None where nobody has.
#pragma once

#include <optional>

#include "engine/values/Json.h"

class Account;

struct StrengthRules {
  using WorkOut = int (*)(Account& account, const Json& assetIDs);
  explicit StrengthRules(WorkOut workOut);
};

std::optional<int> StrengthOf(Account& account, const Json& assetIDs);
