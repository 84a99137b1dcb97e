// Whether a quest is open to the player, why it is locked, and what it asks for.
#include <algorithm>

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/Log.h"
#include "engine/values/Contains.h"
#include "masterdata/AccountPort.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/skills/AttributeKey.h"

namespace {
// Decides the unit of time limits in the texts below: turns for GvG battles and maps with a
// script, otherwise 60ths of what is shown.
bool CountsTurns(const BattleMapInformation& map) {
  return map.IsGvGBattle() || !map.script.empty();
}

using Information = BattleMapInformation;
using WinCondition = Information::WinCondition;
using StarCondition = Information::StarCondition;

// Null stands for the current player's own progress. The result is a reference, so a progress that
// is passed in must outlive its use.
const QuestProgress& OrPlayers(const QuestProgress* progress) {
  return progress ? *progress : AccountPort::Current().questProgress();
}

// What the card that a quest asks for must have reached; each by some copy, not all by one.
struct CardRequirement {
  // The field of the quest that holds the wanted value. Below 1 it asks for nothing, see IsMet.
  int Information::*wanted;
  int (*reached)(const Card& card);
  std::string (*reason)(const CardInformation& card, int wanted);
};
// CanOpenQuest and CheckCard both walk this table, so a new row counts for the lock and for its
// reasons at once. The order of the rows is that of the lines the player reads.
constexpr CardRequirement kCardRequirements[] = {
    {&Information::ownCardLevel, [](const Card& card) { return card.GetLevel(); },
     [](const CardInformation&, int wanted) {
       return Caption::Get("2_lobby_character_story_cantWatch_lv", std::to_string(wanted));
     }},
    {&Information::ownCardKizuna,
     [](const Card& card) { return card.GetAttribute(AttributeKey::Card::kizuna); },
     [](const CardInformation& card, int wanted) {
       return Caption::Get("2_lobby_character_story_cantWatch_kizuna",
                           {CardData::GetKizunaNameByCardType(card), std::to_string(wanted)});
     }},
    {&Information::ownCardRare, [](const Card& card) { return card.rare; },
     [](const CardInformation&, int wanted) {
       return Caption::Get("2_lobby_character_story_cantWatch_rare", std::to_string(wanted));
     }},
};

// A player can hold several copies of one card, so this gathers each with that ID; an empty list
// means that the card is not owned.
CardList OwnCards(int cardID) {
  CardList own;
  for (const auto& card : AccountPort::Current().cards()) {
    if (card->id == cardID) own.push_back(card);
  }
  return own;
}

bool IsMet(const CardRequirement& requirement, const Information& quest, const CardList& copies) {
  int wanted = quest.*requirement.wanted;
  // Each requirement looks for its own copy. With level 50 and rarity 4 wanted, one copy at level
  // 50 and rarity 3 and another at level 10 and rarity 4 meet both together. With no copies,
  // whatever is wanted is unmet.
  return wanted < 1 || std::ranges::any_of(copies, [&](const auto& card) {
           return requirement.reached(*card) >= wanted;
         });
}

void CheckCard(const Information& quest, LockStatus& status) {
  if (quest.ownCardID <= 0) return;
  auto info = CardData::GetInstance().Find(quest.ownCardID);
  if (!info) {
    LogWarning("Get lock status failed. Didn't find CardData Info [" +
               std::to_string(quest.ownCardID) + "]");
    // Leaves without a line, because the texts need the card's record. The lock that GetLockStatus
    // has set stays.
    return;
  }
  CardList copies = OwnCards(quest.ownCardID);
  if (copies.empty()) {
    status.Add(Caption::Get("2_lobby_character_story_cantWatch_cardID",
                            {info->GetTitle(), info->GetName()}));
    // Stops here, since without a copy each value asked for would add a further line about a card
    // that the player does not have.
    return;
  }
  for (const CardRequirement& requirement : kCardRequirements) {
    if (IsMet(requirement, quest, copies)) continue;
    status.Add(requirement.reason(*info, quest.*requirement.wanted));
  }
}

void CheckItem(const Information& quest, LockStatus& status) {
  // Without an item ID nothing is held, so a quest that asks for no item passes as long as its
  // count is 0 or less.
  int held = quest.ownItemID < 1 ? 0 : AccountPort::Current().amount(quest.ownItemID);
  int wanted = quest.GetOwnItemCount();
  if (held >= wanted) return;
  auto item = ItemData::GetInstance().GetDataInfo(quest.ownItemID);
  // An unknown item still locks the quest; its name is just left blank in the line.
  std::string name = item ? item->GetName() : std::string();
  status.Add(wanted == 1 ? Caption::Get("2_lobby_character_story_cantWatch_needItem", name)
                         : Caption::Get("2_lobby_character_story_cantWatch_needItem_withAmount",
                                        {name, std::to_string(wanted)}));
}

// ---- Texts of conditions.
int First(const std::vector<int>& params) { return params.empty() ? 0 : params.front(); }

// The caption with a card's title and name, and one more value where there is one. Empty, with a
// word in the log, when there is no such card.
std::string WithCard(const std::string& caption, int cardID, std::string_view condition,
                     const std::string& value = {}) {
  if (auto card = CardData::GetInstance().Find(cardID)) {
    // The value goes in as the third argument even when it is empty, so captions that take just
    // title and name can share this call.
    return Caption::Get(caption, {card->GetTitle(), card->GetName(), value});
  }
  LogWarning(std::string(condition) +
             " condition specify card, invalid ID: " + std::to_string(cardID));
  return {};
}

// One piece for each pair of a card and a value.
std::string WithCards(const std::string& caption, const std::vector<int>& params) {
  std::string text;
  // Reads params as card, value, card, value. {101, 5000, 102, 3000} gives two pieces; in {101,
  // 5000, 102} the last card has no value and is passed over. Comparing i + 1 keeps an empty list
  // from wrapping below zero.
  for (size_t i = 0; i + 1 < params.size(); i += 2) {
    std::string piece = WithCard(caption, params[i], "Star", CountText(params[i + 1]));
    // Skipped before the joining text is added, so an unknown card leaves no stray joint between
    // its neighbours.
    if (piece.empty()) continue;
    if (!text.empty()) text += Caption::Get("2_lobby_btSettle_starCon_5_add");
    text += piece;
  }
  return text;
}

template <typename List>
bool IsIndexOf(const List& list, int idx) {
  return idx >= 0 && idx < static_cast<int>(list.size());
}
}  // namespace

bool Information::IsPassedThisQuest(const QuestProgress* progress) const {
  return IsQuestPassed(OrPlayers(progress), std::to_string(areaID), questID);
}

bool Information::IsGotStar(int idx, const QuestProgress* progress) const {
  if (!IsPassedThisQuest(progress)) return false;
  // With this setting a won quest counts as having each star, whatever idx is, so the list of
  // stars is not consulted.
  if (ProjectConfig::IS_QUEST_START_ONLY_ONE) return true;
  if (!IsIndexOf(starType, idx)) return false;
  // Both lookups are dereferenced at once, which relies on the check for a won quest above. Keep
  // that check first.
  const auto& quests = *OrPlayers(progress).Find(std::to_string(areaID));
  // Progress holds the kinds of the stars won, not their positions. If starType holds kinds 3 and
  // 5 and the progress lists 5, then idx 1 is won and idx 0 is not.
  return Contains(*quests.Find(std::to_string(questID)), static_cast<int>(starType[idx]));
}

// Looks at earlier quests and the card. Time and items are left to GetLockStatus, so true here
// does not yet mean that the quest is unlocked.
bool Information::CanOpenQuest(const QuestProgress* progress, bool checkCard) const {
  if (!BattleMapData::IsPreBattleeAllPassed(preBattle, progress)) return false;
  if (ownCardID <= 0) return true;
  CardList copies = OwnCards(ownCardID);
  // Without checkCard, owning a copy is enough, whatever its level, kizuna or rarity.
  if (copies.empty() || !checkCard) return !copies.empty();
  return std::ranges::all_of(kCardRequirements, [&](const CardRequirement& requirement) {
    return IsMet(requirement, *this, copies);
  });
}

void Information::GetOneNoPassedID(const QuestProgress* progress, int& noPassedArea,
                                   int& noPassedQuest) const {
  BattleMapData::GetOneNoPassedID(progress, preBattle, noPassedArea, noPassedQuest);
}

LockStatus Information::GetLockStatus() const {
  LockStatus status;
  status.CheckTime(time());
  if (!CanOpenQuest(nullptr, true)) {
    // Set by hand because the two calls below may find no line to add. An area listed without
    // quests, for example, fails CanOpenQuest but gives CheckPreBattle nothing to name.
    status.isLock = true;
    status.CheckPreBattle(preBattle);
    CheckCard(*this, status);
  }
  // Stands outside the branch because CanOpenQuest does not look at items; a missing item can be
  // the sole reason for a lock.
  CheckItem(*this, status);
  return status;
}

int Information::GetOwnItemCount() const {
  // A quest that names an item but leaves the count at -1 wants one of it. A count that is set,
  // such as 3, is kept, and without an item the -1 stays, which CheckItem lets pass.
  return ownItemCount == -1 && ownItemID != -1 ? 1 : ownItemCount;
}

int Information::GetCost(bool* hasBenefit) const {
  auto benefited = AccountPort::Current().withBenefits(cost, "point_cost", areaID, questID);
  // The flag is optional and tells whether a benefit changed the cost, so that a caller need not
  // compare the two values.
  if (hasBenefit) *hasBenefit = benefited.hasChanged;
  return benefited.value;
}

int Information::GetPlayLogLimit() const {
  return AccountPort::Current().withBenefits(playLogLimit, "times", areaID, questID).value;
}

std::string Information::GetWinConditionInfo(int idx) const {
  if (!IsIndexOf(winType, idx)) return {};
  std::string caption = "2_lobby_btSettle_winCon_" + std::to_string(static_cast<int>(winType[idx]));
  // The parameters may be fewer than the conditions; a missing or empty entry reads as 0.
  int param = IsIndexOf(_winParam, idx) ? First(_winParam[idx]) : 0;
  // Here the parameter is a card's ID and not a limit, so this case has to come before the number
  // is read as turns or time.
  if (winType[idx] == WinCondition::DefendVIP) return WithCard(caption, param, "Win");
  if (CountsTurns(*this)) {
    // A negative limit in turns means none at all and has a caption of its own.
    caption += param < 0 ? "_unlimited" : "_turns";
    return Caption::Get(caption, std::to_string(param));
  }
  // The lane counts in 60ths of what players are told.
  return Caption::Get(caption, std::to_string(param / 60));
}

std::string Information::GetStarConditionInfo(int idx) const {
  if (!IsIndexOf(starType, idx)) return {};
  std::string caption =
      "2_lobby_btSettle_starCon_" + std::to_string(static_cast<int>(starType[idx]));
  static const std::vector<int> none;
  const std::vector<int>* params = GetStarCondition(idx);
  // Stands in for a condition without parameters, so the cases below can read an empty list
  // instead of testing for null.
  if (!params) params = &none;
  switch (starType[idx]) {
    case StarCondition::HasSpecifyCard:
      return WithCard(caption, First(*params), "Star");
    case StarCondition::PassedInTurns:
      if (CountsTurns(*this)) caption += "_turns";
      // Passes the limit both raw and divided, and the caption picks: 1800 arrives as "1800" for
      // turns and as "30" for time.
      return Caption::Get(caption,
                          {std::to_string(First(*params)), std::to_string(First(*params) / 60)});
    case StarCondition::SpecifyCardDamage:
      return WithCards(caption, *params);
    default:
      return Caption::Get(caption);
  }
}

// ---------------------------------------------------------------------------------------------

bool BattleMapData::IsPreBattleeAllPassed(const PreBattle& preBattle,
                                          const QuestProgress* progress) {
  const QuestProgress& passed = OrPlayers(progress);
  for (const auto& [areaID, quests] : preBattle) {
    // An entry without quests is an error in the data and keeps the quest closed, whereas an empty
    // preBattle skips the loop and counts as passed.
    if (quests.empty()) {
      LogError("must give questID at area key: " + areaID);
      return false;
    }
    for (int questID : quests) {
      // Nobody can win those of the edition for adults here.
      if (!IsQuestPassed(passed, areaID, questID) &&
          !GetInstance().IsQuestAdault(ToAreaID(areaID), questID)) {
        return false;
      }
    }
  }
  return true;
}

void BattleMapData::GetOneNoPassedID(const QuestProgress* progress, const PreBattle& preBattle,
                                     int& noPassedArea, int& noPassedQuest) {
  // Set before the search, so -1 in both tells the caller that no listed quest is still to be won.
  noPassedArea = noPassedQuest = -1;
  const QuestProgress& passed = OrPlayers(progress);
  for (const auto& [areaID, quests] : preBattle) {
    for (int questID : quests) {
      if (IsQuestPassed(passed, areaID, questID)) continue;
      noPassedArea = ToAreaID(areaID);
      noPassedQuest = questID;
      return;
    }
  }
}
