/*
 * Picks teams greedily: cards are ranked, then offered one by one, and each is taken if there is
 * room and its cost still fits. The panels turn their toggles into a TeamWish, the wish ranks and
 * picks, and the asset ids go to the team screen through SelectCardCB. A card once taken is not
 * given back, so the order of the offers decides the result. The expedition button goes without a
 * wish and ranks by level and experience instead.
 */
#include "features/quests/team/AutoTeam.h"

#include <algorithm>
#include <tuple>

#include "engine/values/Contains.h"
#include "engine/values/StableSort.h"
#include "engine/widgets/Toggle.h"
#include "features/cards/list/CardFill.h"
#include "features/quests/team/UITeam.h"
#include "masterdata/quests/ExpeditionData.h"
#include "masterdata/skills/Strength.h"
#include "model/ClientData.h"

REGISTER_COMPONENT(AutoTeam);
REGISTER_COMPONENT(AutoTeamExpand);
REGISTER_COMPONENT(AutoTeamForExpedition);

namespace {
using CardFill::CardPtr;

// Takes cards while there is room for them and they can be afforded.
struct Chosen {
  // A refusal changes nothing, so callers can go on and offer the same card again in a later pass.
  // With a limit of 10 and 7 spent, a card of cost 4 is refused, but a later one of cost 3 still
  // gets in.
  bool Take(const CardPtr& card) {
    if (std::ssize(cards) >= most || Contains(cards, card)) return false;
    if (costMax != TeamDraft::kAnyCost && cost + card->GetCost() > costMax) return false;
    cost += card->GetCost();
    cards.push_back(card);
    return true;
  }
  // Callers fill the first two by position, so their order must stay.
  int most, costMax, cost = 0;
  CardList cards;
};

RecordPtr<CardInformation> InfoOf(const CardPtr& card) {
  return CardData::GetInstance().Find(card->id);
}
bool IsBonus(const CardPtr& card) { return ClientData::instance().IsBonusCard(card->id, -1, -1); }
bool IsOn(const Ref<Toggle>& toggle) { return toggle && toggle->Value(); }
}  // namespace

CardList TeamWish::Ranked(CardList cards) const {
  using Key = std::tuple<bool, double, int>;
  std::vector<std::pair<Key, CardPtr>> keyed;
  for (CardPtr& card : cards) {
    const auto info = InfoOf(card);
    const AbilityStatus::ForDouble& stats = CardFill::FullStatus(card);
    // Cards that miss the wish are only moved back, not removed, so they can still fill places
    // that would stay empty.
    const bool isPreferred = (costMax == TeamDraft::kAnyCost || info->baseCost <= costMax) &&
                             (element == -1 || info->elem == element);
    // Balance gives all cards the same value here, which leaves the decision to the strength that
    // follows in the key.
    const double first = priority == Priority::Attack  ? stats.atk
                         : priority == Priority::Magic ? stats.mag
                                                       : 0;
    keyed.emplace_back(Key{isPreferred, first, StrengthOf(stats)}, std::move(card));
  }
  StableSort(keyed, [](const auto& a, const auto& b) { return a.first > b.first; });
  // The pointers were moved out of `cards` above, so its slots are empty but its size still fits,
  // and the sorted cards go back into them.
  for (size_t i = 0; i < keyed.size(); ++i) cards[i] = std::move(keyed[i].second);
  return cards;
}

CardList TeamWish::Members(int memberMax) const {
  const CardList ranked = Ranked(CardFill::OfKind(CardType::Unit));
  Chosen chosen{memberMax, costMax};
  for (const CardPtr& card : ranked) {
    if (bonusFirst && IsBonus(card)) chosen.Take(card);
  }
  for (int role = 0; role < std::ssize(quotas); ++role) {
    const auto hasRole = [role](const CardPtr& card) { return InfoOf(card)->role == role; };
    // Bonus cards already taken count towards their role. With 2 attackers asked for and one among
    // them, a single one is still wanted; at zero or below the pass takes none.
    auto wanted = quotas[size_t(role)] - std::ranges::count_if(chosen.cards, hasRole);
    for (const CardPtr& card : ranked) {
      if (wanted > 0 && hasRole(card) && chosen.Take(card)) --wanted;
    }
  }
  // Offers everyone again to fill the rest of the places; Take turns away those who are already
  // in.
  for (const CardPtr& card : ranked) chosen.Take(card);
  return chosen.cards;
}

CardList TeamWish::MemoryCards(int count, int memoryCardCostMax) const {
  Chosen chosen{count, memoryCardCostMax};
  // Leaves out the element and the other wishes for members, so they do not affect the order of
  // the memory cards.
  const TeamWish wish{priority, costMax};
  for (const CardPtr& card : wish.Ranked(CardFill::OfKind(CardType::MemoryCard))) chosen.Take(card);
  return chosen.cards;
}

// ---- The panels

void AutoTeam::Open(int costMax) {
  teamCostMax = costMax;
  SetActive(true);
}

TeamWish AutoTeam::Wish() const {
  using enum TeamWish::Priority;
  // Magic wins should both toggles be on.
  return {IsOn(UIToggleMagic) ? Magic : IsOn(UIToggleAttack) ? Attack : Balance, teamCostMax};
}

void AutoTeam::OK() {
  const TeamWish wish = Wish();
  const CardList members = wish.Members(Team->memberMax);
  // Stays without a value, which is not the same as an empty list, if the team takes no memory
  // cards or the player owns none. Otherwise at most one is chosen for each member.
  std::optional<TeamDraft::AssetIDs> memoryCards;
  if (Team->hasMemoryCard && !CardFill::OfKind(CardType::MemoryCard).empty()) {
    memoryCards = CardFill::AssetIDs(wish.MemoryCards(int(members.size()), memoryCardCostMax));
  }
  Close();
  Team->SelectCardCB(CardFill::AssetIDs(members), memoryCards);
}

CardList AutoTeamExpand::GetListAll() {
  // An empty wish has no limit of cost and no element, so strength alone sets the order.
  return TeamWish().Ranked(CardFill::OfKind(CardType::Unit));
}

TeamWish AutoTeamExpand::Wish() const {
  TeamWish wish = AutoTeam::Wish();
  for (size_t i = 0; i < elementToggles.size(); ++i) {
    // Should several be on, the one with the highest number wins.
    if (IsOn(elementToggles[i])) wish.element = int(i);
  }
  wish.bonusFirst = IsOn(UIToggleBonusBenefit);
  const auto count = [](const Toggles& list) { return int(std::ranges::count_if(list, IsOn)); };
  if (!IsOn(UIToggleRoleNoLimit)) {
    // The order is that of the role numbers that Members compares with. Two attack toggles and one
    // tank toggle on give 2, 1, 0. With no limit the quotas stay at zero and the pass by role
    // takes nobody.
    wish.quotas = {count(UIToggleRoleAttack), count(UIToggleRoleTank), count(UIToggleRoleHeal)};
  }
  return wish;
}

void AutoTeamExpand::OnClickRoleNoLimit() {
  if (!IsOn(UIToggleRoleNoLimit)) return;
  for (const Toggles* list : {&UIToggleRoleAttack, &UIToggleRoleTank, &UIToggleRoleHeal}) {
    for (const Ref<Toggle>& toggle : *list) {
      // Out of its group for a moment, the toggle can be switched off without regard to the others
      // in it; afterwards it gets its group back.
      const int group = std::exchange(toggle->group, 0);
      toggle->SetValue(false);
      toggle->group = group;
    }
  }
}

void AutoTeamExpand::OnClickAnyRoleToggle() {
  // Reacts only to a toggle that went on, so switching the roles off in OnClickRoleNoLimit cannot
  // cancel the choice that caused it.
  if (IsOn(Toggle::Current()) && UIToggleRoleNoLimit) UIToggleRoleNoLimit->SetValue(false);
}

CardList AutoTeamForExpedition::Choose(CardList cards, const ExpeditionInformation& mission,
                                       int memberMax, int costMax) {
  const auto key = [&](const CardPtr& card) {
    // Those who reach the mission's level come first, and experience decides within both groups.
    return std::pair(card->GetLevel() >= mission.level, card->experience);
  };
  StableSort(cards, [&](const CardPtr& a, const CardPtr& b) { return key(a) > key(b); });
  Chosen chosen{memberMax, costMax};
  for (const CardPtr& card : cards) {
    // The tag belongs to the next free place and moves on only when a card is taken. With the
    // single tag 4, the first fitting card that bears it opens the team, and the places after it
    // take cards with any tags.
    const size_t place = chosen.cards.size();
    const int tag = place < mission.limitTag.size() ? mission.limitTag[place] : -1;
    if (tag == -1 || Contains(InfoOf(card)->tag, tag)) chosen.Take(card);
  }
  return chosen.cards;
}

void AutoTeamForExpedition::BtnClick() {
  const auto mission = ExpeditionData::GetInstance().Find(selectorMissionID);
  if (!mission || !Team) return;
  const CardList offered = CardFill::AllOwned(Team->GetExchangeAllForOverride());
  Team->SelectCardCB(CardFill::AssetIDs(Choose(offered, *mission, Team->memberMax, teamCostMax)));
}
