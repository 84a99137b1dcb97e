// Another player, as far as the server shows them.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/values/DateFields.h"
#include "masterdata/cards/Card.h"
#include "masterdata/items/Item.h"
#include "model/Records.h"
#include "model/account/SupportTime.h"
#include "model/account/UserInfo.h"
#include "model/battle/Team.h"
#include "model/social/Castle.h"
#include "model/social/KnightInfo.h"
#include "model/social/Ranking.h"

struct PlayerData {
  // When their card last helped out; 0 for never.
  int64_t GetLastUseTime(SupportTime timing) const;
  // Whether it has to rest before it can help out again.
  bool IsCDing(SupportTime timing) const;

  std::shared_ptr<UserInfo> profile;
  std::shared_ptr<KnightInfo> knightInfo;
  CardList cards;
  ItemList items;
  RecordList<Asset> assets;
  RecordList<Team> teams;
  std::shared_ptr<Castle> castle;
  // By ranking type.
  RecordListMap<Ranking> ranking;
  // With which they ask to join the guild.
  std::string applyMsg;
  // When they last helped out, by the name of a SupportTime.
  OrderedMap<std::string, DateTime> lastupdate;
  FIELDS(PlayerData, void, profile, knightInfo, cards, items, assets, teams, castle, ranking,
         applyMsg, lastupdate)
};
