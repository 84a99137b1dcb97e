// The record of what went into a battle: the seed, the player's choices and everything that stats
// come from, so that the same battle can be computed again. It travels as packed JSON.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/rules/BattleDataCache.h"
#include "battle/rules/RBattleReplayLog.h"
#include "model/account/UserInfo.h"
#include "model/social/KnightInfo.h"
#include "model/social/PlayerData.h"

// What a unit was told to do in one turn.
struct BattleReplayLogCommand {
  int NextSkillID = 0;
  int NextTarget = 0;
  FIELDS(BattleReplayLogCommand, void, NextSkillID, NextTarget)
};

// The part of the player's profile that stats come from.
struct BattleReplayLogUserInfo {
  void SetUserInfo(const UserInfo& profile);
  // The profile as it was, for computing the battle again.
  UserInfo ToUserInfo() const;

  std::string UID;
  std::string name;
  Gender gender = Gender::FEMALE;
  int hairID = 0;
  int faceID = 0;
  int experience = 0;
  AbilityStatus::ForInt libraryAbility;
  UserInfo::Abilities libraryAbilityDictionary;
  AbilityStatus::ForInt teamTrainingAbilityLevel;
  std::vector<int> guildSkills;
  OrderedMap<std::string, int> attribute;
  std::vector<int> yggdrasillLearnedIDs;
  UserInfo::Abilities expeditionCollectionLevel;
  FIELDS(BattleReplayLogUserInfo, void, UID, name, gender, hairID, faceID, experience,
         libraryAbility, libraryAbilityDictionary, teamTrainingAbilityLevel, guildSkills, attribute,
         yggdrasillLearnedIDs, expeditionCollectionLevel)
};

struct BattleReplayLog {
  // One turn's choices by the acting unit's `assetID`, or by kGuildSkill.
  using TurnCommands = OrderedMap<std::string, BattleReplayLogCommand>;
  static constexpr char kGuildSkill[] = "UIBattleGuildSkill";

  std::string Pack() const;
  // Throws when the text is damaged.
  static std::shared_ptr<BattleReplayLog> Unpack(const std::string& packed);

  int randomSeed = 0;
  // The lane battle: the player's commands, what the ultimate skills did, and the latter two as
  // short texts.
  std::vector<RBattleReplayLogCommand> rbattleCommands;
  std::vector<RBattleReplayLogEffect> rbattleUltEffects;
  std::vector<std::string> rbattleUltEffectStrings;
  std::vector<RBattleReplayLogCommand> rbattleUltLogs;
  std::vector<std::string> rbattleUltLogStrings;
  // The turn-based battle, from the first turn on.
  std::vector<TurnCommands> commands;
  std::shared_ptr<BattleReplayLogUserInfo> userInfo = std::make_shared<BattleReplayLogUserInfo>();
  std::shared_ptr<KnightInfo> userKnightInfo = std::make_shared<KnightInfo>();
  std::shared_ptr<PlayerData> enemyData;
  std::shared_ptr<PlayerData> supportData;
  bool isOverwriteRes = false;
  std::shared_ptr<OverwriteMapResult> overwriteRes;
  FIELDS(BattleReplayLog, void, randomSeed, rbattleCommands, rbattleUltEffects,
         rbattleUltEffectStrings, rbattleUltLogs, rbattleUltLogStrings, commands, userInfo,
         userKnightInfo, enemyData, supportData, isOverwriteRes, overwriteRes)
};

// A stored battle, as the server hands it back to be watched again.
struct BattleLog {
  std::string UID;
  std::string type;
  int areaID = 0;
  int questID = 0;
  int teamID = 0;
  std::string targetUID;
  // The team's cards by their asset ids.
  std::vector<std::string> member;
  std::vector<std::string> memoryCard;
  // What the player owned.
  CardList card;
  ItemList item;
  RecordList<Asset> asset;
  // A packed BattleReplayLog.
  std::string battleReplayLog;
  // Packed too.
  std::string battleLog;
  BATTLE_RESULT result = BATTLE_RESULT::RETREAT;
  int randomSeed = 0;
  FIELDS(BattleLog, void, UID, type, areaID, questID, teamID, targetUID, member, memoryCard, card,
         item, asset, battleReplayLog, battleLog, result, randomSeed)
};
