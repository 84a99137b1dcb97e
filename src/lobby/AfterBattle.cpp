/*
 * Takes the player back to where the last battle was started, and hands out what is known of that
 * battle. ReturnToItsPlace tries the memories, the arena, a campaign and then the plain area, each
 * of which returns whether it took over. They work from the static fields of BattleDataCache,
 * which must still hold the last battle when they are called. The memory and arena steps clear
 * these fields themselves, while TakeLast copies and clears them in one go.
 */
#include "lobby/AfterBattle.h"

#include <algorithm>
#include <utility>

#include "battle/rules/BattleDataCache.h"
#include "core/settings/ProjectConfig.h"
#include "engine/Log.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyPanels.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/cards/Card.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "model/ClientData.h"
#include "model/features/CampaignInfo.h"

namespace {

using Battle = BattleDataCache;

// The event whose battles are fought in that area: its key, and its record or null.
std::pair<std::string, std::shared_ptr<CampaignInfo>> EventOf(const RecordMap<CampaignInfo>& events,
                                                              int areaID) {
  // The first event with that area wins, in the order of the map. Null records are passed over,
  // and without a match the returned record is null, which is what the callers test.
  for (const auto& [key, event] : events) {
    if (event && event->areaID == areaID) return {key, event};
  }
  return {};
}

bool ReturnToMemories() {
  if (Battle::lastBattleMode != BATTLE_MODE::MEMORY) return false;
  CommandManager::Execute(CommandData(CommandType::MEMORY_STORY, Battle::lastAreaID, -1));
  // Has to be built before the cache is cleared, since it takes its area from there.
  Battle::ClearLastCache();
  return true;
}

bool ReturnToArena() {
  const auto [key, arena] = EventOf(ClientData::instance().pvpInfo, Battle::lastAreaID);
  if (!arena) return false;
  // The arena is named by its key in strParam1, so area and quest stay at -1.
  CommandData command(CommandType::PVP, -1, -1);
  command.strParam1 = key;
  CommandManager::Execute(command);
  Battle::ClearLastCache();
  return true;
}

bool ReturnToCampaign() {
  const auto [key, campaign] = EventOf(ClientData::instance().campaignInfo, Battle::lastAreaID);
  if (!campaign) return false;
  // Area and quest are passed on if the campaign is in its time and the quest is found. Otherwise
  // both are -1, and the command still names the campaign and its screen.
  const bool isQuestOpen = campaign->IsInTime() && BattleMapData::GetInstance().GetDataInfo(
                                                       Battle::lastAreaID, Battle::lastQuestID);
  CommandData command(CommandType::CAMPAIGN_UI, isQuestOpen ? Battle::lastAreaID : -1,
                      isQuestOpen ? Battle::lastQuestID : -1);
  command.strParam1 = campaign->uiPrefabBundle;
  command.strParam2 = campaign->uiPrefabAsset;
  command.strParam3 = key;
  CommandManager::Execute(command);
  return true;
}

// A card's own story was fought from her profile, whose number its area has.
bool ReturnToCard() {
  if (!ProjectConfig::IS_OTHER_AREA_REOPEN_PROFILE) return false;
  Object* profile = LobbyMode::instance->Screens().OpenScreen(LobbyScreen::CharaProfile, false);
  if (!profile) return false;
  const auto& cards = ClientData::instance().myCards;
  // The area number is compared with the ids of the player's cards: area 120 would belong to the
  // card with id 120. The story is then opened by that card's assetID, a separate number.
  auto card = std::ranges::find_if(
      cards, [](const auto& owned) { return owned && owned->id == Battle::lastAreaID; });
  if (card == cards.end()) return false;
  FeaturePorts::Current().openCardStory(*profile, (*card)->assetID, Battle::cardList,
                                        [] { LobbyMode::instance->BackToLobby(); });
  return true;
}

bool ReturnToMainStory() {
  // Reads and resets the flag in one step, so the map is opened once for it. The result is true
  // without the map as well: the main story counts as handled.
  if (std::exchange(Battle::isMapOpening, false)) LobbyMode::instance->Panels().OpenQuestMap();
  return true;
}

bool ReturnToQuest() {
  LogWarning("關卡復位:" + std::to_string(Battle::lastAreaID) + "," +
             std::to_string(Battle::lastQuestID));
  CommandManager::Execute(CommandData(CommandType::QUEST, Battle::lastAreaID, Battle::lastQuestID));
  return true;
}

bool ReturnToArea() {
  const auto area = BattleAreaData::GetInstance().GetDataInfo(Battle::lastAreaID);
  // An area of -1, or one without a record, belongs to no place, and the caller learns that
  // nothing was opened.
  if (Battle::lastAreaID == -1 || !area) return false;
  using Category = BattleAreaData::Category;
  if (area->category == Category::OTHER) return ReturnToCard();
  if (area->category == Category::MAIN) return ReturnToMainStory();
  return ReturnToQuest();
}

}  // namespace

bool AfterBattle::ReturnToItsPlace() {
  // Stops at the first that succeeds, so the order decides. Events go before the plain area: an
  // area used by an event may have a record of its own too, and ReturnToArea would then take it.
  return ReturnToMemories() || ReturnToArena() || ReturnToCampaign() || ReturnToArea();
}

AfterBattle::Fought AfterBattle::TakeLast() {
  // Copied before the clearing, as these fields are what ClearLastCache is there to reset.
  const Fought last{Battle::lastAreaID, Battle::lastQuestID, Battle::alreadyPassedBattleBeforEnter};
  Battle::ClearLastCache();
  return last;
}
