// Whose face the player's own character wears.
#pragma once

#include <memory>

#include "masterdata/cards/CardData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"

// The signed-in player's where none is given; null before there is one.
inline std::shared_ptr<const UserInfo> AvatarOr(std::shared_ptr<const UserInfo> avatar) {
  return avatar ? avatar : ClientData::instance().myProfile;
}

inline bool IsPlayersOwn(const CardInformation& card) { return card.isMain && card.isUsedSkin; }
