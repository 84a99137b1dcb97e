// One quest of a quest area: its map and conditions, its rewards, the stories around it and the
// rules by which it opens. Where an operation takes the player's progress and none is given, it is
// that of the signed-in player.
#pragma once

#include <string>
#include <vector>

#include "core/settings/ProjectConfig.h"
#include "core/texts/LanguageTable.h"
#include "masterdata/PlayLogLimit.h"
#include "masterdata/QuestProgress.h"
#include "masterdata/TimeWindow.h"
#include "masterdata/items/RewardSlot.h"
#include "masterdata/items/Stuff.h"
#include "masterdata/quests/BattleMapPoint.h"
#include "masterdata/quests/DisplayRule.h"
#include "masterdata/quests/LockStatus.h"

class Sprite;

// Something that happens at a place of the map.
struct BattleEvent {
  int x = 0, y = 0;
  int turn = 0;
  std::string eventName;
  // The buffs that it gives to either side.
  std::vector<int> buff_self, buff_enemy;
  FIELDS(BattleEvent, void, x, y, turn, eventName, buff_self, buff_enemy)
};

struct BattleMapInformation : PlayLogLimit, TimeWindow {
  using PointData = BattleMapPoint;
  using PointType = PointData::PointType;
  using EVENT_TYPE = ProjectConfig::EVENT_TYPE;
  enum class WinCondition { WipeEnemyInTurns = 0, DefendVIP = 3, SurviveTurns = 5 };
  enum class StarCondition {
    Victory = 0,
    AllTeammateAlive = 1,
    HasSpecifyCard = 2,
    PassedInTurns = 3,
    NeverGotDamage = 4,
    SpecifyCardDamage = 5,
  };
  // Whether a quest that was won can be swept, or repeated by itself.
  enum class MapSpeedBattleType { None = 0, MopUp = 1, AutoContinuous = 2 };

  // ---- Texts and pictures.
  std::string GetName() const;
  std::string GetSubName() const;
  std::string GetInfo() const;
  std::string GetStrategyHint() const;
  // Of the story before the battle, or of the one after it.
  std::string GetOutline(bool isEnd) const;
  bool GetSprite(Sprite* sprite) const;

  // ---- The map.
  // "normal" where the record names none.
  std::string teamType() const { return teamType_.empty() ? "normal" : teamType_; }
  void SetTeamType(std::string type) { teamType_ = std::move(type); }
  bool IsBossQuest() const;
  bool hasBattle() const { return !pointObject.empty(); }
  bool hasBoss() const;
  // The player brings no card of their own.
  bool IsRolePlay() const;
  bool IsGvGBattle() const;
  int BattleCount() const;
  bool IsEnemyWave() const;
  bool MyTeamHasMultiWave() const;
  // The wave of each place for the player's cards; none when all enter in the first one.
  std::vector<int> GetMyTeammateWave() const;
  std::vector<int> GetMembers(PointType pointType) const;
  int GetPointCount(PointType pointType) const;
  // Null when nobody stands exactly there.
  const PointData* GetPoint(float x, float y) const;
  bool HasPoint(float x, float y) const { return GetPoint(x, y); }
  bool IsContainedLoot(int itemID) const;

  // ---- Conditions, by their index. Texts are empty where there is no such condition.
  std::string GetWinConditionInfo(int idx) const;
  std::string GetStarConditionInfo(int idx) const;
  // Its parameters; null where there is no such condition.
  const std::vector<int>* GetStarCondition(int idx) const;

  // ---- The player's progress.
  bool IsPassedThisQuest(const QuestProgress* progress = nullptr) const;
  bool IsGotStar(int idx, const QuestProgress* progress = nullptr) const;
  // With `checkCard` also whether the card that the quest asks for is strong enough. Items that it
  // asks for are not looked at; they show in the lock status.
  bool CanOpenQuest(const QuestProgress* progress, bool checkCard) const;
  // The first quest that still has to be won, -1 and -1 for none.
  void GetOneNoPassedID(const QuestProgress* progress, int& noPassedArea, int& noPassedQuest) const;
  LockStatus GetLockStatus() const;
  int GetOwnItemCount() const;

  // ---- What it costs and how often it can be played, with the player's benefits.
  int GetCost(bool* hasBenefit = nullptr) const;
  int GetPlayLogLimit() const override;

  // Completes the record once it was read.
  void AutoSetup();

  int areaID = 0;
  int questID = 0;
  LanguageTable subName, questName, questInfo;
  // Backgrounds of the team screen and of the battles.
  std::string previewTeamBG;
  std::string BattleBG = "2";
  std::string BG;
  std::string bgm;
  // In cells; a terrain above 0 is a road.
  int width = 4, height = 3;
  std::vector<int> terrain = {0, 0, 0, 1, 1, 1, 1, 1, 1, 1, 1, 0};
  std::vector<BattleEvent> mapEvent;
  int maxTurn = 3600;
  std::vector<PointData> pointObject;
  // Where the quest screen goes on to; -1: stays.
  int nextArea = -1;
  bool noHeroine = false;

  // ---- What the player needs.
  PreBattle preBattle;
  // A card, and what one like it must have reached. Below 1: not asked for.
  int ownCardID = 0;
  int ownCardLevel = 0;
  int ownCardKizuna = 0;
  int ownCardRare = 0;
  int ownItemID = -1;
  int ownItemCount = -1;
  DisplayRule displayRule = DisplayRule::DEFAULT;

  // ---- Stories before and after the battle, with the tags handed to their player.
  bool showSkipPoPUP = ProjectConfig::DEFAULT_STORY_SHOWSKIPPOPPUP;
  bool isPureStory = false;
  std::string story, endStory;
  std::vector<int> storyTag, storyTag_end;
  LanguageTable storyOutline, endStoryOutline;
  // A battle even where there is a story.
  bool forceBattle = false;
  bool cantRetreat = false;

  // ---- Conditions to win, and for each star. The third list is for all conditions from there on.
  std::vector<WinCondition> winType;
  std::vector<int> winParam1, winParam2, winParam3;
  std::vector<StarCondition> starType;
  std::vector<int> starParam1, starParam2, starParam3;
  // The parameters of each condition to win.
  std::vector<std::vector<int>> _winParam;

  int cost = 0;
  int level = 0;
  int experience = 0, cardExperience = 0;
  // -1: a team may cost anything.
  int teamCostMax = -1;

  // ---- Rewards, one for each star, and what may drop.
  REWARD_SLOT(gift, 1)
  REWARD_SLOT(gift, 2)
  REWARD_SLOT(gift, 3)
  REWARD_SLOT(loots, 1)
  REWARD_SLOT(loots, 2)
  REWARD_SLOT(loots, 3)
  REWARD_SLOT(loots, 4)
  REWARD_SLOT(loots, 5)
  REWARD_SLOT(loots, 6)
  REWARD_SLOT(loots, 7)
  REWARD_SLOT(loots, 8)
  REWARD_SLOT(loots, 9)
  REWARD_SLOT(loots, 10)
  // The slots that hold something.
  std::vector<Stuff> gift, loots;

  bool canRecoverPlayLogLimit = false;
  MapSpeedBattleType mapSpeedBattleType = MapSpeedBattleType::None;
  // The quest screen stays here after a win.
  bool canRecover = false;

  // ---- On the quest map: place, a card beside the icon, and the tab that lists it.
  float mapX = 0, mapY = 0;
  int cardID = 0;
  std::string atlasName, iconName;
  int filter = 0;
  LanguageTable strategyHint;

  // ---- The battle.
  bool canSupport = false;
  bool canAutoNext = false;
  std::string winResultPrefab_bundle, winResultPrefab_asset;
  std::string loseResultPrefab_bundle, loseResultPrefab_asset;
  EVENT_TYPE isAdult = EVENT_TYPE::NORMAL;
  bool saveDetailBattleLog = false;
  bool saveDetailBattleLogWithAllEffect = true;
  std::string script;
  std::vector<int> globalBuff;
  // Can be fought again from the memory screens, which show this picture of it.
  bool canBattleInMemory = false;
  std::string previewTexture;

 private:
  std::string teamType_;
  std::vector<std::vector<int>> starParam_;

  FIELDS(BattleMapInformation, PlayLogLimit, areaID, questID, subName, questName, questInfo,
         previewTeamBG, BattleBG, BG, bgm, width, height, terrain, mapEvent, maxTurn, pointObject,
         nextArea, noHeroine, preBattle, ownCardID, ownCardLevel, ownCardKizuna, ownCardRare,
         ownItemID, ownItemCount, displayRule, showSkipPoPUP, isPureStory, story, storyTag,
         storyTag_end, storyOutline, endStory, endStoryOutline, forceBattle, cantRetreat,
         TIME_WINDOW, winType, winParam1, winParam2, winParam3, cost, level, experience,
         cardExperience, teamCostMax, teamType_, starType, starParam1, starParam2, starParam3,
         REWARD_SLOT_FIELDS(gift, 1), REWARD_SLOT_FIELDS(gift, 2), REWARD_SLOT_FIELDS(gift, 3),
         REWARD_SLOT_FIELDS(loots, 1), REWARD_SLOT_FIELDS(loots, 2), REWARD_SLOT_FIELDS(loots, 3),
         REWARD_SLOT_FIELDS(loots, 4), REWARD_SLOT_FIELDS(loots, 5), REWARD_SLOT_FIELDS(loots, 6),
         REWARD_SLOT_FIELDS(loots, 7), REWARD_SLOT_FIELDS(loots, 8), REWARD_SLOT_FIELDS(loots, 9),
         REWARD_SLOT_FIELDS(loots, 10), canRecoverPlayLogLimit, mapSpeedBattleType, canRecover,
         mapX, mapY, cardID, atlasName, iconName, filter, strategyHint, canSupport, canAutoNext,
         winResultPrefab_bundle, winResultPrefab_asset, loseResultPrefab_bundle,
         loseResultPrefab_asset, isAdult, saveDetailBattleLog, saveDetailBattleLogWithAllEffect,
         script, globalBuff, canBattleInMemory, previewTexture)
};
