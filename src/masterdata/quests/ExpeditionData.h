// The expeditions. Idle ones go on for ever and open as the player wins quests; missions take a
// team of cards away for a while and open with the cards that the player has.
#pragma once

#include <string>
#include <vector>

#include "masterdata/QuestProgress.h"
#include "masterdata/SerialDataInfo.h"
#include "masterdata/TimeWindow.h"
#include "masterdata/items/RewardSlot.h"
#include "masterdata/items/Stuff.h"

struct ExpeditionInformation : SerialDataInfo, TimeWindow {
  // By the player's progress where none is given.
  bool CanOpenExpedition(const QuestProgress* progress = nullptr) const;
  // The first quest that still has to be won, -1 and -1 for none.
  void GetOneNoPassedID(const QuestProgress* progress, int& noPassedArea, int& noPassedQuest) const;

  // ---- What it yields. Strong cards in the team that is away add a slot.
  std::vector<Stuff> GetGifts() const;
  std::vector<Stuff> GetLoots() const;
  // The number of slots without that.
  static int giftSize();
  static int lootSize();
  // Seconds for each yield, and how many pile up; -1 when nothing is configured.
  int GetPerSecond() const;
  int GetAccumulatedMax() const;
  int GetReduceTimeByLevel(int level) const;

  // Idle; otherwise a mission.
  bool isEternal = false;
  int group = 0;
  PreBattle preBattle;
  // In ExpeditionAreaData.
  int areaID = 0;
  // On the idle map: its place, and the expedition before it; below 1: none.
  int mapPreNode = 0;
  float mapX = 0, mapY = 0;
  std::string BattleBG;

  // ---- Whom a mission takes.
  std::vector<int> requireCards;
  // Nobody else may go.
  bool onlyRequireCard = false;
  std::vector<int> availableCards;
  // In CurveData; 0 or less: none.
  int reduceCDTimeCurve = 0;
  // The limit breaks that the team must have together for one more slot; 0 or less: never.
  int limitBreakForExtraGiftSize = 0, limitBreakForExtraLootSize = 0;
  int bp = 0;
  // The automatic team takes no card below it.
  int level = 0;
  // For each place in the team the tag that its card must have; -1: any.
  std::vector<int> limitTag;

  // ---- Yields. 0 or less: as configured for all.
  int perMinutes = 0;
  int accumulatedMax = 0;
  int experience = 0;

  // ---- The collection: its upgrades, below 0 for none, and its shop.
  int refineType = 0;
  int shopID = -1;
  std::vector<int> goodsID;

  REWARD_SLOT(gift, 1)
  REWARD_SLOT(gift, 2)
  REWARD_SLOT(gift, 3)
  REWARD_SLOT(gift, 4)
  REWARD_SLOT(gift, 5)
  REWARD_SLOT(loots, 1)
  REWARD_SLOT(loots, 2)
  REWARD_SLOT(loots, 3)
  REWARD_SLOT(loots, 4)
  REWARD_SLOT(loots, 5)
  // A page that explains the mission.
  std::string url;
  // The character whose mission it is, -1 for none. The table works it out.
  int referenceBaseCardID = -1;
  FIELDS(ExpeditionInformation, SerialDataInfo, TIME_WINDOW, isEternal, group, preBattle, areaID,
         mapPreNode, mapX, mapY, BattleBG, requireCards, onlyRequireCard, availableCards,
         reduceCDTimeCurve, limitBreakForExtraGiftSize, limitBreakForExtraLootSize, bp, level,
         limitTag, perMinutes, accumulatedMax, experience, refineType, shopID, goodsID,
         REWARD_SLOT_FIELDS(gift, 1), REWARD_SLOT_FIELDS(gift, 2), REWARD_SLOT_FIELDS(gift, 3),
         REWARD_SLOT_FIELDS(gift, 4), REWARD_SLOT_FIELDS(gift, 5), REWARD_SLOT_FIELDS(loots, 1),
         REWARD_SLOT_FIELDS(loots, 2), REWARD_SLOT_FIELDS(loots, 3), REWARD_SLOT_FIELDS(loots, 4),
         REWARD_SLOT_FIELDS(loots, 5), url)
};

class ExpeditionData : public Table<ExpeditionInformation> {
 public:
  using Infos = std::vector<RecordPtr<ExpeditionInformation>>;

  static ExpeditionData& GetInstance() { return Singleton<ExpeditionData>(); }
  ExpeditionData() : Table("Expedition") {}

  // A group without any is logged.
  Infos GetDataInfosByAreaGroup(int areaID, int group) const;
  Infos GetDataInfosByGroup(int group) const;
  // The missions.
  Infos GetAvailableData(std::vector<int>& ids) const;

 protected:
  void Loaded(Records& records) override;
};
