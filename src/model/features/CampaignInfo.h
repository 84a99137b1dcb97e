// An event: a campaign with its own quests and shops, a season of the arena, a boss that all fight,
// or the casino. Its own play limit is that of the event.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "core/utilities/IconDecorator.h"
#include "core/utilities/TransformOffset.h"
#include "masterdata/PlayLogLimit.h"
#include "masterdata/TimeWindow.h"
#include "masterdata/items/GiftContents.h"
#include "masterdata/lobby/BannerInfo.h"

struct CampaignInfo : PlayLogLimit, TimeWindow, BannerInfo {
  enum class Type {
    NONE = 0,
    NORMAL = 1,
    CASTLE = 10,
    PLAYER_CPU = 11,
    PLAYER_3v3 = 12,
    WORLD_BOSS = 20,
    RAID_BOSS = 21,
    CASINO = 23,
  };
  // One of the casino's games. Its play limit counts the free plays.
  struct Casino : PlayLogLimit {
    // Coins for one play or one unit of a bet.
    int consume = 0;
    // The most that may be staked on one area.
    int limit = 0;
    double houseAdv = 0;
    FIELDS(Casino, PlayLogLimit, consume, limit, houseAdv)
  };

  std::string GetName() const;
  // The text by which records and maps name that type.
  static std::string_view GetType(Type type);
  // From its begin until it is no longer shown, at all hours.
  TimePeriod viewTime() const { return TimePeriod(dateBegin, viewDateEnd, 0); }
  const BannerInfo& banner() const { return *this; }
  BannerInfo lobbyBanner() const;

  int id = 0;
  LanguageTable name;
  std::string type;
  std::string viewDateEnd;

  // ---- Its entrance in the lobby.
  int entranceOrder = 0;
  std::string lobbyBannerBundle, lobbyBannerAsset;
  bool lobbyBannerIsTexture = false;
  std::string lobbyBannerURL;
  std::string atlasName, iconName;
  float lobby_progress = 0;
  std::string lobby_message;

  // ---- Its screen, or the web page that takes its place.
  std::string uiPrefabBundle, uiPrefabAsset;
  std::string webURL;
  TransformOffset logoOffset;
  std::vector<IconDecorator> bgCGDecorate, bgParticleDecorate;
  std::string bg, bgm;
  // The prize or the character that it features.
  int displayID = 0;

  // ---- What belongs to it.
  // Its own action points; empty: the ordinary ones.
  std::string defPointKey;
  int areaID = 0;
  std::vector<int> extraAreaID;
  std::vector<int> questIDs;
  std::vector<int> shops;
  // A shop inside its screen; 0 or less: none.
  int extraShop = 0;
  // Its currencies; the first is the casino's coin.
  std::vector<int> items;
  std::vector<int> gachas;
  std::vector<int> tasks, taskGroups, extraTasks;
  std::vector<int> benefits;
  // The largest drop bonus; 1 is 100 %.
  float bonusMax = 0;
  // Flags of its help page and of its introduction, one for each page.
  std::string infoFlag;
  std::vector<std::string> extraFlag;

  // ---- A boss.
  int bossID = 0;
  int bossHPType = 0;
  int bossHP = 0, bossHPMax = 0;
  int bossDead = 0;
  int id_killerGift = 0, rare_killerGift = 0, limit_killerGift = 0;
  int buildID_killerGift = 0, buildID_suffix_killerGift = 0;
  int amount_killerGift = 0;
  // A number for each of the rewards for breaking it.
  std::vector<int> breakTimes;
  std::shared_ptr<GiftContents> breakGift;

  // ---- An arena.
  std::string defenceTeamType;
  bool isTeamDefenceEquipAttack = false;
  // -1: no cap.
  int defenceTeamCostMax = -1;

  // ---- Its rankings, of players and of guilds.
  bool canRank = false;
  std::string rewardPointType, rewardRankType;
  bool knight_canRank = false;
  std::string knight_rewardRankType;

  // ---- The games of a casino.
  std::shared_ptr<Casino> roulette, slot, dice, race;

  FIELDS(CampaignInfo, PlayLogLimit, id, name, type, TIME_WINDOW, viewDateEnd, entranceOrder,
         lobbyBannerBundle, lobbyBannerAsset, lobbyBannerIsTexture, lobbyBannerURL, atlasName,
         iconName, uiPrefabBundle, uiPrefabAsset, webURL, lobby_progress, lobby_message,
         bannerBundle, bannerAsset, bannerIsTexture, bannerURL, logoOffset, bgCGDecorate,
         bgParticleDecorate, bg, bgm, displayID, defPointKey, areaID, extraAreaID, questIDs, shops,
         extraShop, items, gachas, tasks, taskGroups, extraTasks, benefits, bonusMax, infoFlag,
         extraFlag, bossID, bossHPType, bossHP, bossHPMax, bossDead, defenceTeamType,
         isTeamDefenceEquipAttack, defenceTeamCostMax, id_killerGift, rare_killerGift,
         limit_killerGift, buildID_killerGift, buildID_suffix_killerGift, amount_killerGift,
         breakTimes, breakGift, canRank, rewardPointType, rewardRankType, knight_canRank,
         knight_rewardRankType, roulette, slot, dice, race)
};
