/*
 * Decides whether an expedition is open, what it yields and how fast. Idle ones are judged by the
 * quests won, missions by the cards owned and the characters unlocked. Yields start from a
 * configured number of slots and gain one when the cards that are away have enough limit breaks
 * together. On loading, the table works out the character of each mission, which the records
 * themselves do not carry.
 */
#include "masterdata/quests/ExpeditionData.h"

#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "engine/values/Contains.h"
#include "engine/values/TextFormat.h"
#include "masterdata/AccountPort.h"
#include "masterdata/account/CurveData.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/items/GiftLines.h"
#include "masterdata/lobby/NextData.h"
#include "masterdata/quests/BattleMapData.h"

REGISTER_TABLE(ExpeditionData, "Expedition.json");

namespace {
using Information = ExpeditionInformation;

int GetConfig(auto... keyAndDefault) {
  return ConfigIntData::GetInstance().GetConfig(keyAndDefault...);
}

bool IsOwned(int cardID) {
  return std::ranges::any_of(AccountPort::Current().cards(),
                             [cardID](const auto& card) { return card->id == cardID; });
}

// A character whose cards go on missions has to be unlocked first. One without a rule for that
// stays locked.
bool IsCharacterUnlocked(int baseCardID) {
  std::string key = Format(
      ConfigStringData::GetInstance().GetConfig("z_next_get_base_character_key"), baseCardID);
  // IsUnlock takes a hint, which is dropped here; only its answer counts.
  std::string hint;
  return NextData::GetInstance().IsUnlock(hint, key);
}

// The limit breaks of all cards that are away on the expedition.
int LimitSum(int expeditionID) {
  AccountPort& account = AccountPort::Current();
  int sum = 0;
  for (const std::string& assetID : account.expeditionAssetIDs(expeditionID)) {
    auto card =
        std::ranges::find(account.cards(), assetID, [](const auto& own) { return own->assetID; });
    // An asset that is no longer among the player's cards adds nothing.
    if (card != account.cards().end()) sum += (*card)->limit;
  }
  return sum;
}

// The limit is tested first, so 0 or less never adds a slot. With size 3, a limit of 10 and limit
// breaks of 12 in sum, four slots are read; a sum far above the limit still adds just one.
std::vector<Stuff> Yields(const Information& info, int size, int limitForExtra,
                          std::string_view suffix) {
  bool hasExtra = limitForExtra > 0 && LimitSum(info.id) >= limitForExtra;
  return GetGifts(info, size + (hasExtra ? 1 : 0), "", suffix);
}

// Required cards, if there are any, replace the available ones entirely. The loop does not stop at
// a match, so the last card with a base of 1 or more decides; without one the result is -1.
int FindBaseCard(const Information& info) {
  if (info.isEternal) return -1;
  int baseCardID = -1;
  for (int id : info.requireCards.empty() ? info.availableCards : info.requireCards) {
    int base = CardData::GetInstance().GetCardBaseID(id);
    if (base >= 1) baseCardID = base;
  }
  return baseCardID;
}
}  // namespace

bool Information::CanOpenExpedition(const QuestProgress* progress) const {
  // Only idle expeditions look at `progress`; for missions it has no effect.
  if (isEternal) return BattleMapData::IsPreBattleeAllPassed(preBattle, progress);
  if (!std::ranges::all_of(requireCards, IsOwned)) return false;

  std::vector<int> characters;
  auto add = [&characters](int cardID) {
    int base = CardData::GetInstance().GetCardBaseID(cardID);
    // Several cards of one character are checked once, and cards without a base are passed over.
    if (base != -1 && !Contains(characters, base)) characters.push_back(base);
  };
  std::ranges::for_each(requireCards, add);
  // Available cards need not be owned, yet each of their characters has to be unlocked, unless
  // only the required cards may go.
  if (!onlyRequireCard) std::ranges::for_each(availableCards, add);
  return std::ranges::all_of(characters, IsCharacterUnlocked);
}

void Information::GetOneNoPassedID(const QuestProgress* progress, int& noPassedArea,
                                   int& noPassedQuest) const {
  BattleMapData::GetOneNoPassedID(progress, preBattle, noPassedArea, noPassedQuest);
}

std::vector<Stuff> Information::GetGifts() const {
  return Yields(*this, giftSize(), limitBreakForExtraGiftSize, "_gift{0}");
}
std::vector<Stuff> Information::GetLoots() const {
  return Yields(*this, lootSize(), limitBreakForExtraLootSize, "_loots{0}");
}
int Information::giftSize() { return GetConfig("stuffMax_expeditionGifts", 3); }
int Information::lootSize() { return GetConfig("stuffMax_expeditionProb", 3); }

int Information::GetPerSecond() const {
  int minutes = perMinutes > 0 ? perMinutes : GetConfig("2_lobby_expedition_perMinutes");
  // The -1 for a missing setting is passed on as it is, since multiplying would turn it into -60.
  // Ten minutes give 600.
  return minutes == -1 ? -1 : minutes * 60;
}
int Information::GetAccumulatedMax() const {
  return accumulatedMax >= 1 ? accumulatedMax : GetConfig("2_lobby_expedition_accumulatedMax");
}

// Takes the last step that the level has reached, which relies on steps sorted by rising
// `ordinal`. With steps 1 and 5 worth 10 and 20, level 4 gives 10 and level 5 gives 20; below the
// first step it is 0.
int Information::GetReduceTimeByLevel(int level) const {
  int reduced = 0;
  if (reduceCDTimeCurve <= 0) return reduced;
  for (const auto& step : CurveData::GetInstance().GetDataInfos(reduceCDTimeCurve)) {
    if (level < step->ordinal) break;
    reduced = step->param;
  }
  return reduced;
}

// ---------------------------------------------------------------------------------------------

void ExpeditionData::Loaded(Records& records) {
  // `referenceBaseCardID` is not among the FIELDS, so it has to be set here. For missions this
  // asks CardData while the table is loading.
  for (Information& info : records) info.referenceBaseCardID = FindBaseCard(info);
}

ExpeditionData::Infos ExpeditionData::GetDataInfosByAreaGroup(int areaID, int group) const {
  auto infos = FindAll(
      [&](const Information& info) { return info.areaID == areaID && info.group == group; });
  if (infos.empty()) LogWarning("Missing Expedition Group: " + std::to_string(group));
  return infos;
}

ExpeditionData::Infos ExpeditionData::GetDataInfosByGroup(int group) const {
  auto infos = FindAll([group](const Information& info) { return info.group == group; });
  if (infos.empty()) LogWarning("Missing Expedition Group: " + std::to_string(group));
  return infos;
}

// Whatever `ids` held is discarded; afterwards ids[i] is the id of the i-th record returned.
ExpeditionData::Infos ExpeditionData::GetAvailableData(std::vector<int>& ids) const {
  auto infos = FindAll([](const Information& info) { return !info.isEternal; });
  ids.clear();
  for (const auto& info : infos) ids.push_back(info->id);
  return infos;
}
