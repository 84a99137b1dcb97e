/*
 * Settles whether a feature is open by testing just one condition of the record. They are tried in
 * a fixed order: passed battle, player level, card with level, day of a pass, VIP level. The first
 * one set decides, and later ones are not looked at even when set too. The caption is chosen
 * before the test, so a caller gets it for a met condition as well.
 */
#include "model/Unlocking.h"

#include <algorithm>

#include "core/Ports.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "masterdata/AccountPort.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/quests/UnlockConditions.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/things/Qualify.h"

namespace {
// A LevelStage other than -1 goes into the caption as it stands, without a lookup of area or
// quest.
std::string QuestHint(const UnlockConditions& conditions) {
  if (conditions.LevelStage != -1) {
    return Caption::Get("ui_locker_hint_stage", std::to_string(conditions.LevelStage));
  }
  int areaID = conditions.LimitArea, questID = conditions.LimitStage;
  auto area = BattleAreaData::GetInstance().GetDataInfo(areaID);
  auto quest = area ? BattleMapData::GetInstance().GetDataInfo(areaID, questID) : nullptr;
  if (quest) {
    return Caption::Get("ui_locker_hint_stage",
                        Caption::Get("ui_map_area_quest", {area->GetName(), quest->GetName()}));
  }
  // Reached when either the area or the quest in it has no entry; the caller still gets a text to
  // show.
  LogWarning("Lock areaID:" + std::to_string(areaID) + " questID:" + std::to_string(questID));
  return Caption::Get("ui_locker_hint_cannotFindBattleDataInfo");
}

// A single card has to meet both demands, so a low copy and another card's level do not add up.
bool HasCard(int id, int level) {
  const CardList& cards = ClientData::instance().myCards;
  return std::any_of(cards.begin(), cards.end(), [id, level](const auto& card) {
    return card->id == id && card->GetLevel() >= level;
  });
}

// A pass opens something more on each of its days.
bool HasReachedDay(const UnlockConditions& conditions) {
  const Qualify* pass = Qualify::Find(conditions.QualifyID);
  if (!pass) return false;
  // With 30 days in all, day 1 gives 30 and opens once the server time is past the end less 30
  // days; day 30 gives 1 and opens for the last day.
  int daysToEnd = conditions.TotalQualifyDays - conditions.QualifyDayCount + 1;
  return CorePorts::Current().serverTime() > pass->GetEndTime() - TimeSpan::FromDays(daysToEnd);
}
}  // namespace

bool IsUnlocked(std::string& hint, const UnlockConditions& conditions) {
  const ClientData& account = ClientData::instance();
  auto fill = [&hint](std::string_view caption, const std::string& param) {
    if (hint.empty()) hint = Caption::Get(caption, param);
  };
  if (conditions.LimitArea != 0 && conditions.LimitStage != -1) {
    if (hint.empty()) hint = QuestHint(conditions);
    return account.IsPassedBattle(conditions.LimitArea, conditions.LimitStage);
  }
  if (conditions.PlayerLevel != 0) {
    fill("ui_locker_hint_playerLevel", std::to_string(conditions.PlayerLevel));
    return AccountPort::Current().level() >= conditions.PlayerLevel;
  }
  if (conditions.CardID != 0 && conditions.CardLevel != 0) {
    auto info = CardData::GetInstance().GetDataInfo(conditions.CardID);
    if (!info) {
      hint = "（X）不存在的角色";
      return false;
    }
    if (hint.empty()) {
      hint = Caption::Get("ui_locker_hint_cardLevel",
                          {info->GetName(), std::to_string(conditions.CardLevel)});
    }
    return HasCard(conditions.CardID, conditions.CardLevel);
  }
  if (conditions.QualifyDayCount != 0) {
    if (hint.empty()) hint = Caption::Get("2_Qualify_Day_Locker_Msg");
    return HasReachedDay(conditions);
  }
  if (conditions.VIPLevel != 0) {
    fill("ui_locker_hint_vipLevel", std::to_string(conditions.VIPLevel));
    return UserInfo::GetVIPLevel() >= conditions.VIPLevel;
  }
  return false;
}
