/*
 * Turns clicks on slots into changes of a shared draft and draws that draft again. A setup
 * function picks the slots in use and the number of pages; the draft must be there before the
 * screen is enabled, or it normally closes. A click gathers candidates and opens the picker, whose
 * answer comes back through SelectCardCB. That one checks the choice, writes it, sorts the members
 * and hands the former draft to Changed, which redraws unless a derived screen does otherwise.
 * Slots count within a page, positions in the draft over all pages, and PositionOf leads from one
 * to the other.
 */
#include "features/quests/team/UITeam.h"

#include <algorithm>

#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/values/Contains.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Toggle.h"
#include "features/cards/list/CardFill.h"
#include "features/cards/list/CardSelector.h"
#include "features/cards/profile/CharaProfile.h"
#include "features/quests/team/AutoTeam.h"
#include "features/quests/team/UIMember.h"
#include "lobby/LobbyMode.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "masterdata/skills/Strength.h"
#include "ui/framework/animated/NumAnimation.h"
#include "ui/framework/cells/CardFace.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

REGISTER_COMPONENT(UITeam);
REGISTER_COMPONENT(UITeamForIndependent);

using AssetIDs = UITeam::AssetIDs;

namespace {
// From the first place on; what it does not reach is emptied.
void WriteOver(AssetIDs& list, AssetIDs chosen) {
  // Three chosen cards over a list of 12 give 3 ids and 9 empty texts. A longer choice makes the
  // list longer.
  chosen.resize(std::max(chosen.size(), list.size()));
  list = std::move(chosen);
}
}  // namespace

UITeam* UITeam::OpenTeamUI(bool active, const std::string& teamUIType) {
  if (!LobbyMode::instance) return nullptr;
  Object* screen = LobbyMode::instance->Screens().OpenByConfig("2_lobby_" + teamUIType, active);
  UITeam* editor = screen ? screen->Get<UITeam>() : nullptr;
  // A screen that turns out to be no team editor is closed again instead of being left open.
  if (screen && !editor) screen->SetActive(false);
  return editor;
}

void UITeam::Tell(const std::string& caption) {
  ::StartRoutine(Inform(Caption::Get("uipop_changeTeam"), Caption::Get(caption)));
}

// ---- Setting it up

void UITeam::SetupByQuest(MapPtr map) {
  // Callers must assign their rules after the setup, as it drops those of the quest before.
  selectCardSetMemberCallback = nullptr;
  multiSelectCardSetMemberCallback = nullptr;
  for (const auto& slot : Members) SetShown(slot->waveHint, false);
  // Without a map only the rules and wave hints are cleared. The map, the modes and the slots are
  // then up to the caller, as in SetupWithOutQuest.
  if (!map) return;
  mapInfo = map;
  isMultiWave = map->MyTeamHasMultiWave();
  isMultiBattle = map->IsGvGBattle();
  // Must follow both flags, since HasPages reads them to pick the slots.
  UseSlots();
  // Waves are marked on the slots only where no pages separate them. They count from 0, so wave 0
  // reads "WAVE 1".
  const std::vector<int> waves = HasPages() ? std::vector<int>() : map->GetMyTeammateWave();
  for (size_t k = 0; k < std::min(waves.size(), Members.size()); ++k) {
    SetShown(Members[k]->waveHint, true);
    SetText(Members[k]->waveHint, Format("WAVE {0}", waves[k] + 1));
  }
  // An entry of -1 among the memory card points is what opens the places for the player's memory
  // cards.
  SetHasMemoryCard(Contains(map->GetMembers(BattleMapPoint::PointType::TeammateMemory), -1));
}

void UITeam::SetupWithOutQuest(bool isMultiWave) {
  // Clears the stored map as well, because rules and Spread would otherwise still go by the former
  // quest.
  SetupByQuest(mapInfo = nullptr);
  this->isMultiWave = isMultiWave;
  isMultiBattle = false;
  UseSlots();
  SetHasMemoryCard(hasMemoryCard);
}

void UITeam::SetMultiBattle(bool is) {
  isMultiBattle = is;
  UseSlots();
}

// From here on drawing, choosing and counting go through targetMembers. The page goes back to the
// first, as the former number may not exist in the new layout.
void UITeam::UseSlots() {
  targetMembers = HasPages() ? multiMembers : Members;
  SetShown(MembersRoot, !HasPages());
  SetShown(MultiMembersRoot, HasPages());
  ShowPage(1);
}

void UITeam::SetupBonusForMember(int areaID, int questID) {
  this->areaID = areaID;
  this->questID = questID;
}

void UITeam::SetHasMemoryCard(bool has) {
  hasMemoryCard = has;
  for (const Ref<Object>& object : memoryCardUIRoot) object->SetActive(has);
}

// With pages the count is fixed and does not depend on how many slots a page shows.
int UITeam::Places() const {
  return HasPages() ? TeamDraft::kManyPlaces : int(targetMembers.size());
}

int UITeam::PositionOf(int slot) const {
  // Slot 1 on page 3 is 1 + 2 * 4 = 9. Without pages the number stays 1, so slot and position are
  // the same.
  return slot + (multiMemberCurrentNumber - 1) * TeamDraft::kPageSize;
}

// ---- Drawing

void UITeam::enabled() {
  UIViewFlow::enabled();
  // There is nothing to edit without a draft, so the screen closes itself unless
  // isIgnoreManagement is set.
  if (!draft) return isIgnoreManagement ? void() : Close();
  ShowPage(1);
  SwtichSpine(true);
  UpdateTeamList();
  if (!isIgnoreManagement) StartRoutine(CardFill::WorkOutStats());
}

void UITeam::ShowPage(int page) {
  multiMemberCurrentNumber = page;
  // Pages count from 1, the toggles from 0. A layout with fewer toggles is left alone.
  if (page <= std::ssize(togglesList)) togglesList[size_t(page - 1)]->SetValue(true);
}

void UITeam::GetOtherWaveOrBattleTeam() {
  const Toggle* toggle = Toggle::Current();
  // Changing pages can report the toggle that goes off as well as the one that goes on; only one
  // that is on may choose the page.
  if (!toggle || !toggle->Value()) return;
  for (size_t i = 0; i < togglesList.size(); ++i) {
    if (togglesList[i].Get() == toggle) multiMemberCurrentNumber = int(i) + 1;
  }
  UpdateTeamList();
}

void UITeam::UpdateTeamList() {
  // Stopped before the check, so that an older fill does not go on once the draft is gone or the
  // screen is inactive.
  filling_.Stop();
  if (!draft || !IsActive()) return;
  const bool hasOthers = teamMax > 1;
  SetText(teamLabel,
          hasOthers ? Caption::Get("2_lobby_teamID", std::to_string(selectTeamID + 1)) : "");
  for (const auto& object : {nextBtn, lastBtn, teamPager}) SetShown(object, hasOthers);
  for (const auto& object : bossUI)
    object->SetActive(Contains(ProjectConfig::IS_BOSS_UI(), teamType));
  // The leader stands at position 0, which is on the first page.
  SetShown(leaderHint, PositionOf(0) == 0);
  RefreshUI_loopMembers();
  filling_ = StartRoutine(FillSlots());
}

// One figure is loaded in each frame.
Routine UITeam::FillSlots() {
  for (size_t k = 0; k < targetMembers.size(); ++k) {
    const int slot = int(k), position = PositionOf(slot);
    // Read from the draft at each step rather than copied at the start. At gives the empty text
    // beyond the end, so a short draft draws empty slots.
    const std::string member = TeamDraft::At(draft->memberList, position);
    // A lent place belongs to the friend's card, so the player's own slot is hidden there.
    targetMembers[k]->SetActive(!IsLent(position));
    targetMembers[k]->Show(*this, slot, member);
    if (k < memberMemoryCards.size()) {
      // Tells the slot whether a member stands beside it, as a memory card cannot be chosen for an
      // empty place.
      memberMemoryCards[k]->SetHasMember(!member.empty());
      memberMemoryCards[k]->Show(*this, slot, TeamDraft::At(draft->memoryCardList, position));
    }
    co_await NextFrame();
  }
}

void UITeam::RefreshUI_loopMembers() {
  int power = 0, cost = 0;
  const auto add = [&](const AssetIDs& list, size_t slots) {
    for (int k = 0; k < int(slots); ++k) {
      // Lent places, empty ones and ids that the player does not own add neither power nor cost.
      const auto card = IsLent(k) ? nullptr : CardFill::Owned(TeamDraft::At(list, k));
      if (!card) continue;
      power += StrengthOf(CardFill::FullStatus(card));
      cost += card->GetCost();
    }
  };
  add(draft->memberList, targetMembers.size());
  add(draft->memoryCardList, TeamDraft::kPageSize);
  // Setup is skipped while the target is the same, so a refresh without a change does not start
  // the number again.
  if (bpNum && bpNum->target != power) bpNum->Setup(power);
  ShowCost(cost);
}

void UITeam::ShowCost(int cost) { SetText(nowTeamCost, std::to_string(cost)); }

// The pickers and the profile switch this off before they open. Each of their answers, cancelling
// included, has to switch it on again.
void UITeam::SwtichSpine(bool shown) {
  for (const auto& slot : targetMembers) {
    if (slot->card->cardFace) slot->card->cardFace->ShowBattlePlace(shown);
  }
}

void UITeam::TurnTeam(int step) {
  // Turning waits until the slots are filled, and the check of teamMax also keeps the remainder
  // below from dividing by zero.
  if (filling_.IsRunning() || teamMax < 1) return;
  ShowPage(1);
  // Adding teamMax keeps the remainder from going negative: from team 0 of 5, a step of -1 gives
  // 4.
  SelectTeam((selectTeamID + step + teamMax) % teamMax);
  UpdateTeamList();
}

// ---- Choosing

AssetIDs UITeam::GetExchangeOneForOverride(const Card* inSlot) {
  return teamCostMax == TeamDraft::kAnyCost
             ? TeamDraft::Candidates(inSlot, draft->memberList, CardType::Unit)
             : TeamDraft::CandidatesWithin(teamCostMax, inSlot, draft->memberList);
}

AssetIDs UITeam::GetExchangeAllForOverride() {
  CardList cards = CardFill::OfKind(CardType::Unit);
  if (teamCostMax != TeamDraft::kAnyCost) {
    // Drops only cards that exceed the limit on their own; the sum of a whole team is not looked
    // at here.
    std::erase_if(cards, [this](const auto& card) { return card->GetCost() > teamCostMax; });
  }
  return CardFill::AssetIDs(cards);
}

void UITeam::ClickMember(const Card* inSlot, int slot) {
  // An empty slot has nobody to remove, and the leader at position 0 can be replaced but not
  // removed.
  PickOne(slot, CardType::Unit, GetExchangeOneForOverride(inSlot), inSlot && PositionOf(slot) != 0);
}

void UITeam::ClickMemberMemoryCard(const Card* inSlot, int slot) {
  // A memory card goes with a member, so she has to be chosen first.
  if (TeamDraft::At(draft->memberList, PositionOf(slot)).empty()) {
    return Tell("2_lobby_choose_team_memberFirst");
  }
  const CardType kind = CardType::MemoryCard;
  PickOne(slot, kind, TeamDraft::Candidates(inSlot, draft->memoryCardList, kind), true);
}

void UITeam::PickOne(int slot, CardType kind, AssetIDs candidates, bool canRemove) {
  CardSelector* picker = CardSelector::GetCardSelectorUI();
  if (!picker) return;
  SwtichSpine(false);
  const Ref<UITeam> self = this;
  picker->Setup(CardSelector::One{
      .displayList = std::move(candidates),
      .cardType = kind,
      .canRemoveOrigin = canRemove,
      .hintKey = kind == CardType::Unit ? "2_lobby_choose_team" : "2_lobby_choose_team_memoryCard",
      .okCB = [=](const std::string& assetID) { self->SelectCardCB(slot, assetID, kind); },
      .noCB = [self] { self->SwtichSpine(true); }});
  picker->SetUpBonusHintByAreaQuestID(areaID, questID);
  picker->Open();
}

// Opens the picker with the present members already selected. Its answer passes members alone, so
// the memory cards stay in the draft.
void UITeam::ExchangeAll() {
  CardSelector* picker = CardSelector::GetCardSelectorUI();
  if (!picker) return;
  SwtichSpine(false);
  const Ref<UITeam> self = this;
  picker->Setup(
      CardSelector::Several{.type = CardSelector::Type::TEAM,
                            .displayList = GetExchangeAllForOverride(),
                            .defaultSelect = draft->memberList,
                            .limit = memberMax,
                            .hintKey = "2_lobby_choose_teamAll",
                            .okCB = [self](const AssetIDs& chosen) { self->SelectCardCB(chosen); },
                            .noCB = [self] { self->SwtichSpine(true); }});
  picker->SetUpBonusHintByAreaQuestID(areaID, questID);
  picker->Open();
}

void UITeam::AutoTeammate() {
  auto* autoUI = LobbyMode::instance->Screens().OpenUIByConfig<AutoTeam>("2_lobby_teamAuto", false);
  if (!autoUI) return;
  autoUI->Team = this;
  autoUI->Open(teamCostMax);
}

void UITeam::OpenProfile(const std::string& assetID, CardType kind) {
  CharaProfile* profile = CharaProfile::GetProfileUI(kind);
  if (!profile) return;
  AssetIDs cards = kind == CardType::Unit ? draft->memberList : draft->memoryCardList;
  // Works on a copy, so the draft keeps its empty places while the profile pages through real
  // cards only.
  std::erase(cards, "");
  const auto closed = [self = Ref(this)] {
    // The editor may be gone by the time the profile closes.
    if (!self) return;
    self->SwtichSpine(true);
    self->UpdateTeamList();
  };
  // Comes after the check for the profile, so the figures do not stay off when none opens.
  SwtichSpine(false);
  profile->InitialData({.assetID = assetID,
                        .assetidList = std::move(cards),
                        .isPreparingBattle = IsPreparingBattle(),
                        .closeCB = closed});
  profile->Open();
}

// ---- Placing

void UITeam::SelectCardCB(int slot, const std::string& assetID, CardType kind) {
  // Done before the checks, so that the figures come back even when the choice is refused.
  SwtichSpine(true);
  const int position = PositionOf(slot);
  if (position == 0 && assetID.empty() && kind == CardType::Unit) {
    return Tell("2_lobby_choose_team_leaderCantEmpty");
  }
  // The quest's rule is asked before anything is written. Its text is the reason shown to the
  // player, and the empty text lets the choice through.
  if (selectCardSetMemberCallback) {
    const std::string refusal = selectCardSetMemberCallback(position, assetID, mapInfo);
    if (!refusal.empty()) return UIPopUpNoReply::Quick(refusal);
  }
  // A full copy, since the draft is changed in place and Changed needs the former state to compare
  // with.
  const TeamDraft before = *draft;
  draft->Pad(Places());
  if (kind == CardType::Unit) {
    draft->PlaceMember(position, assetID);
    // Sorting leaves the memory cards where they are, so after it one may lie beside another
    // member than before.
    SortMembers();
  } else {
    draft->PlaceMemoryCard(position, assetID);
  }
  Changed(before);
}

// Without the ids that name no card; none when the choice is refused.
std::optional<AssetIDs> UITeam::Checked(const AssetIDs& chosen) const {
  // Refused only when the choice exceeds both the slots and memberMax. With 4 slots and a
  // memberMax of 12, 12 cards pass and 13 do not.
  if (chosen.size() > targetMembers.size() && std::ssize(chosen) > memberMax) {
    LogWarning("WTF!? why select so many cards? " + WriteJson(chosen));
    return {};
  }
  AssetIDs kept;
  for (const std::string& assetID : chosen) {
    // An id without an owned card is left out and the later ones move up. Empty ids are kept, so
    // they still hold their places, and may occur more than once.
    if (!assetID.empty() && !CardFill::Owned(assetID)) {
      LogWarning("WTF!? cannot find cardData (uuid: " + assetID + ")");
    } else if (!assetID.empty() && Contains(kept, assetID)) {
      Tell("2_lobby_choose_team_cantChooseSameCard");
      return {};
    } else {
      kept.push_back(assetID);
    }
  }
  // At least one real card must remain. An empty list fails too, as 0 is not less than 0.
  if (std::ranges::count(kept, "") < std::ssize(kept)) return kept;
  Tell("2_lobby_choose_team_cantEmpty");
  return {};
}

bool UITeam::SelectCardCB(const AssetIDs& members, std::optional<AssetIDs> memoryCards) {
  SwtichSpine(true);
  // The draft is not touched until the whole choice has passed.
  const std::optional<AssetIDs> chosen = Checked(members);
  if (!chosen) return false;
  const TeamDraft before = *draft;
  WriteOver(draft->memberList, Spread(*chosen));
  // A rule that lays out the list itself also decides the order, which sorting would undo.
  if (!multiSelectCardSetMemberCallback) SortMembers();
  if (memoryCards) WriteOver(draft->memoryCardList, Spread(*memoryCards));
  Changed(before);
  return true;
}

AssetIDs UITeam::Spread(const AssetIDs& chosen) const {
  if (multiSelectCardSetMemberCallback) return multiSelectCardSetMemberCallback(chosen, mapInfo);
  // With a map, or for a single battle, the choice is written in its own order. Several battles
  // without a map share the cards instead: 12 places make 12 / 4 = 3 battles, and each gets one
  // card in turn.
  if (!isMultiBattle || mapInfo) return chosen;
  return TeamDraft::Deal(chosen, Places(), Places() / TeamDraft::kPageSize);
}

void UITeam::SortMembers() {
  const int lent = IsLent(ProjectConfig::SUPPORT_INDEX) ? ProjectConfig::SUPPORT_INDEX : -1;
  // Where each page is a battle, sorting across pages would move members from one battle into
  // another.
  isMultiBattle ? draft->SortEachPage(lent) : draft->SortMemberListByInitPos(lent);
}

// ---- Over the caller's lists

void UITeamForIndependent::Setup(std::shared_ptr<TeamDraft> lists, int memberMax, ExchangeOne one,
                                 ExchangeEveryone all) {
  // Must come first: it picks the slots that Places counts below, and clears the rules of an
  // earlier use.
  SetupWithOutQuest(false);
  // The draft is shared, so the caller sees the changes in its own lists. Without one the editor
  // makes an empty draft for itself.
  draft = lists ? std::move(lists) : std::make_shared<TeamDraft>();
  this->memberMax = memberMax == -1 ? Places() : memberMax;
  overwriteGetExchangeOne = std::move(one);
  overwriteGetExchangeAll = std::move(all);
}

AssetIDs UITeamForIndependent::GetExchangeOneForOverride(const Card* inSlot) {
  // The caller's function takes the place of the usual choice altogether, including the cost
  // limit.
  return overwriteGetExchangeOne ? overwriteGetExchangeOne(inSlot, draft->memberList)
                                 : UITeam::GetExchangeOneForOverride(inSlot);
}

AssetIDs UITeamForIndependent::GetExchangeAllForOverride() {
  return overwriteGetExchangeAll ? overwriteGetExchangeAll() : UITeam::GetExchangeAllForOverride();
}
