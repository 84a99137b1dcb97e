// Another player, as far as the server shows them.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/values/DateFields.h"
#include "masterdata/Card.h"
#include "masterdata/Item.h"
#include "model/Castle.h"
#include "model/KnightInfo.h"
#include "model/Ranking.h"
#include "model/Records.h"
#include "model/SupportTime.h"
#include "model/Team.h"
#include "model/UserInfo.h"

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
