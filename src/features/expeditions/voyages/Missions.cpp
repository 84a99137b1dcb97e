/*
 * Works out each answer afresh from the account and the master data and keeps no state, so a
 * result is only as current as the account at the time of the call. Limit and CountRunning feed
 * both HasRoom, which guards setting out, and IsOverLimit, which turns collecting into stopping.
 * Filter, IsListed and Choose decide what a list shows and which entry is picked, while Candidates
 * and IsAnyAway look through the records for cards that are taken. Terms::Of turns a team's levels
 * and limit breaks into the clock and rewards that a row displays.
 */
#include "features/expeditions/voyages/Missions.h"

#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "engine/Log.h"
#include "engine/values/Contains.h"
#include "engine/values/Rounding.h"
#include "features/cards/list/CardFill.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/items/GiftLines.h"
#include "model/ClientData.h"
#include "model/account/Benefit.h"
#include "model/features/Expedition.h"
#include "net/ServerUtil.h"

namespace Missions {
namespace {
ClientData& Account() { return ClientData::instance(); }

// One extra place at most, and none where `needed` is 0 or less. With 10 needed, 9 limit breaks
// give 0, while 10 and 25 both give 1.
int ExtraSlots(int limitBreaks, int needed) { return needed > 0 && limitBreaks >= needed ? 1 : 0; }
}  // namespace

// ---- How many

int Limit() {
  const int base = ConfigIntData::GetInstance().GetConfig("2_lobby_expedition_processing_Max");
  return Benefit::CalculateValue(base, Account().GetBenefit("times", "expeditionlimit")).value;
}

int CountRunning() {
  return static_cast<int>(std::ranges::count_if(Account().myExpedition, [](const auto& record) {
    const auto mission = ExpeditionData::GetInstance().Find(record->id);
    // Eternal missions take up no place. A started one that the master data does not know still
    // counts.
    return record->isStarted && !(mission && mission->isEternal);
  }));
}

// With a limit of 3, 2 running leave room, 3 leave none without being over, and 4 are over.
bool HasRoom() { return Limit() <= 0 || CountRunning() < Limit(); }
bool IsOverLimit() { return Limit() > 0 && CountRunning() > Limit(); }

// ---- Which

std::vector<int> CardsOf(int baseCardID) {
  std::vector<int> ids{baseCardID};
  for (const auto& card : CardData::GetInstance().GetPlayerCardDatas()) {
    if (card->originIDBind == baseCardID && card->id != baseCardID) ids.push_back(card->id);
  }
  return ids;
}

ExpeditionData::Infos Filter(ExpeditionData::Infos missions, const std::vector<int>& cardIDs) {
  if (cardIDs.empty()) return missions;
  const auto isAmong = [&](int id) { return Contains(cardIDs, id); };
  std::erase_if(missions, [&](const auto& mission) {
    // Of the available cards one is enough, but the required ones must all be there. With {1, 2}
    // available and {2} required, the list {1} fails and {1, 2} passes.
    const bool takesOne =
        mission->availableCards.empty() || std::ranges::any_of(mission->availableCards, isAmong);
    return !takesOne || !std::ranges::all_of(mission->requireCards, isAmong);
  });
  return missions;
}

bool IsListed(const ExpeditionInformation& mission, const Expedition* record) {
  // The second test also lets in a mission that has not begun yet, as it is not in time but not
  // expired either.
  return mission.IsInTime() || !mission.time().IsExpiredTime(ServerUtil::serverTime()) ||
         (record && record->isStarted);
}

bool CanReceive(const Expedition* record) {
  return record && record->isStarted && record->accumulateCount >= 1;
}

// The chosen mission stays unless it is in the list and out of its time; an id that is not in the
// list is kept too. If 7 has closed and 8 is the first open one, the result is 8.
int Choose(const ExpeditionData::Infos& missions, int chosenID) {
  const bool hasClosed = std::ranges::any_of(missions, [&](const auto& mission) {
    return mission->id == chosenID && !mission->IsInTime();
  });
  if (chosenID != -1 && !hasClosed) return chosenID;
  const auto open =
      std::ranges::find_if(missions, [](const auto& mission) { return mission->IsInTime(); });
  return open == missions.end() ? -1 : (*open)->id;
}

// ---- Who

AssetIDs FixedTeam(const ExpeditionInformation& mission) {
  AssetIDs team;
  for (int id : mission.requireCards) {
    const auto card = FindFirst(Account().myCards, [id](const Card& own) { return own.id == id; });
    // A card the player lacks is logged and left out, so the team can be shorter than
    // `requireCards`.
    card ? team.push_back(card->assetID) : LogWarning("Invalid card ID: " + std::to_string(id));
  }
  return team;
}

// One shared card is enough. Only started missions count here, whereas Candidates goes by every
// other record, started or not.
bool IsAnyAway(const AssetIDs& team, int exceptMissionID) {
  return std::ranges::any_of(Account().myExpedition, [&](const auto& record) {
    return record->id != exceptMissionID && record->isStarted &&
           std::ranges::find_first_of(team, record->assetIDs) != team.end();
  });
}

AssetIDs Candidates(AssetIDs offered, const ExpeditionInformation& mission) {
  std::erase_if(offered, [&](const std::string& assetID) {
    if (assetID.empty()) return false;
    for (const auto& record : Account().myExpedition) {
      if (record->id != mission.id && Contains(record->assetIDs, assetID)) return true;
    }
    const auto card = CardFill::Owned(assetID);
    // Entries that match no owned card stay in, like the empty ones above; only known cards are
    // judged.
    if (!card) return false;
    return Contains(CharBaseData::GetInstance().baseCharIDList(), card->id) ||
           (!mission.availableCards.empty() && !Contains(mission.availableCards, card->id));
  });
  return offered;
}

Terms Terms::Of(const ExpeditionInformation& mission, const Expedition* record) {
  int levels = 0, limitBreaks = 0;
  for (const auto& card : CardFill::AllOwned(record ? record->assetIDs : AssetIDs())) {
    levels += card->GetLevel();
    // Added as doubles and then clamped, so that a large sum stops at the limit of int instead of
    // overflowing.
    limitBreaks = SaturatingCast<int>(1.0 * limitBreaks + card->limit);
  }
  Terms terms;
  terms.accumulateMax = record ? record->GetAccumulateMaxCount() : mission.GetAccumulatedMax();
  // The reduction is in minutes, hence the 60. With 3600 seconds and a reduction of 10, a step is
  // 3000, and an `accumulateMax` of 5 makes the cap 15000.
  const double step = mission.GetPerSecond() - 60.0 * mission.GetReduceTimeByLevel(levels);
  terms.clock = {SaturatingCast<int>(step), SaturatingCast<int>(step * terms.accumulateMax)};
  const int gifts =
      mission.giftSize() + ExtraSlots(limitBreaks, mission.limitBreakForExtraGiftSize);
  const int loots =
      mission.lootSize() + ExtraSlots(limitBreaks, mission.limitBreakForExtraLootSize);
  terms.gifts = GetGifts(mission, gifts, "", "_gift{0}");
  terms.loots = GetGifts(mission, loots, "", "_loots{0}");
  return terms;
}

}  // namespace Missions
