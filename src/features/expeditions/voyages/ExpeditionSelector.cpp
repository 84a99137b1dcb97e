/*
 * Fetches the player's missions, lists them and shows the chosen one with its team and buttons.
 * Opening the screen runs Fetch, which leads to ShowList, then ShowRows for the rows and
 * ClickMissionCB for the detail. ClickMissionCB sets mission_, selectMissionData and team_
 * together, and ShowTeam and SetMissionInfo read them, so neither may run before a mission is
 * chosen. ShowRows also works out nextFind_, the moment at which frame asks the server again
 * without disturbing the player.
 */
#include "features/expeditions/voyages/ExpeditionSelector.h"

#include <algorithm>
#include <utility>

#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/values/StableSort.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Toggle.h"
#include "features/cards/list/CardFill.h"
#include "features/expeditions/ExpeditionAPI.h"
#include "features/expeditions/voyages/Missions.h"
#include "features/expeditions/voyages/UIExpeditionMission.h"
#include "features/quests/team/AutoTeam.h"
#include "features/quests/team/UITeam.h"
#include "lobby/LobbyMode.h"
#include "lobby/buttons/OpenWebviewButton.h"
#include "model/ClientData.h"
#include "net/ExpeditionReplies.h"
#include "net/ServerUtil.h"
#include "ui/display/artwork/CardAnimate.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Ask.h"

REGISTER_COMPONENT(ExpeditionSelector);

using std::to_string;

namespace {
using Setting = ClientConfigKey::ForBool;

constexpr FailureCaptions kList{"2_lobby_expedition_getList", "2_lobby_expedition_getListFailed"};
// The server is asked so much later, lest its clock be a little behind.
constexpr double kGraceSeconds = 2;
// After sleep the network may not be there at once.
constexpr double kRetrySeconds = 10;

bool IsOut(const RecordPtr<ExpeditionInformation>& mission) {
  const auto record = FindExpedition(mission->id);
  return record && record->isStarted;
}

void ShowAll(const std::vector<Ref<Object>>& objects, bool shown) {
  for (const Ref<Object>& object : objects) SetShown(object, shown);
}

// The earliest moment at which a running mission should have something new. With a step of 3600
// seconds and one find so far, the next is due at 7200; if 7000 have passed, the answer is 202
// seconds from now, grace included.
std::optional<DateTime> NextFind(const ExpeditionData::Infos& missions) {
  std::optional<DateTime> next;
  for (const auto& mission : missions) {
    if (!IsOut(mission)) continue;
    const auto record = FindExpedition(mission->id);
    const ExpeditionClock clock = Missions::Terms::Of(*mission, record.get()).clock;
    const double since = ExpeditionClock::Since(record->startDateTime()).TotalSeconds();
    const double due = clock.step * (record->accumulateCount + 1.0);
    // Finds beyond the cap never come. One that is overdue even with the grace is skipped too, as
    // its moment would already be past and frame would ask again after every answer.
    if (due > clock.cap || due + kGraceSeconds <= since) continue;
    const DateTime at =
        ServerUtil::serverTime() + TimeSpan::FromSeconds(due + kGraceSeconds - since);
    if (!next || at < *next) next = at;
  }
  return next;
}
}  // namespace

// ---- Opening and closing

void ExpeditionSelector::JumpToDetailList(int missionID) {
  const auto mission = ExpeditionData::GetInstance().Find(missionID);
  if (!mission) return;
  // The required cards go before the merely available ones, and only the first card of the list
  // decides whose missions are opened.
  const auto& ids = mission->requireCards.empty() ? mission->availableCards : mission->requireCards;
  const auto card = ids.empty() ? nullptr : CardData::GetInstance().Find(ids.front());
  if (!card || card->originIDBind < 1) return;
  auto* list =
      LobbyMode::instance->Screens().OpenUIByConfig<ExpeditionScreen>("2_lobby_expedition", false);
  if (list) list->SpecifyCharacterID(card->originIDBind);
}

void ExpeditionSelector::SpecifyCharacterID(int baseCardID) {
  selectBaseCardID = baseCardID;
  filterCardList = Missions::CardsOf(baseCardID);
  // Forgets the earlier choice, which may not belong to this character and would otherwise be
  // offered to Missions::Choose.
  selectorMissionID = -1;
  selectMissionData = nullptr;
  // A screen that is already open shows the new filter at once from the records at hand. Otherwise
  // it is switched on, and the list follows the fetch in enabled.
  IsActive() ? ShowList(Occasion::Entering) : SetActive(true);
}

void ExpeditionSelector::Close() {
  // The filter lasts for one visit, so the next opening shows all missions unless a character is
  // specified again.
  filterCardList.clear();
  UIViewFlow::Close();
}

void ExpeditionSelector::OnFocus() {
  if (refreshOnUIFocus && IsActive()) ShowList(Occasion::Returning);
}

void ExpeditionSelector::enabled() {
  UIViewFlow::enabled();
  if (!missionScrollView) return Close();
  ResetDetail();
  // A moment left from the last visit would make frame start a second fetch beside this one.
  nextFind_.reset();
  StartRoutine(Fetch(false));
}

void ExpeditionSelector::frame() {
  if (!nextFind_ || ServerUtil::serverTime() < *nextFind_) return;
  // Cleared before the request goes out, or each frame until the answer would send another.
  nextFind_.reset();
  StartRoutine(Fetch(true));
}

Routine ExpeditionSelector::Fetch(bool isQuiet) {
  // A quiet fetch runs while the player is busy, so it neither covers the screen nor reports a
  // failure.
  const Asking asking{.captions = kList, .covers = !isQuiet, .showsFailure = !isQuiet};
  const auto answer =
      co_await AskFor<APIData::GetExpeditionResult>(asking, ServerAPI::GetExpedition);
  if (answer.isLost && !isQuiet) Close();
  if (!answer && isQuiet) {
    // Only a quiet fetch tries again by itself. Without a new moment here the timer would stay
    // off, as ShowRows is not reached.
    nextFind_ = ServerUtil::serverTime() + TimeSpan::FromSeconds(kRetrySeconds);
  }
  if (!answer) co_return;
  ClientData& account = ClientData::instance();
  // Empty entries are dropped before the account takes over the list.
  std::erase(answer->list, nullptr);
  account.UpdateExpeditionList(answer->list);
  account.UpdateHint({HintType::Expedition});
  if (answer->rewards) account.myExpeditionReward = *answer->rewards;
  skipEventToggle->SetValueQuietly(ClientConfig::Get<bool>(Setting::expedition_skipEvent));
  // A team that is being chosen stays as it is.
  const bool isChoosing = isQuiet && selectMissionData && !selectMissionData->isStarted;
  // ShowList would choose the mission anew and replace team_, losing the cards picked so far.
  // ShowRows touches just the rows and the timer.
  isChoosing ? ShowRows() : ShowList(Occasion::Entering);
}

void ExpeditionSelector::OnSkipEventValueChanged() {
  ClientConfig::Set(Setting::expedition_skipEvent, skipEventToggle->Value());
}

// ---- The list

void ExpeditionSelector::ShowList(Occasion occasion) {
  std::vector<int> ids;
  ExpeditionData::Infos missions = ExpeditionData::GetInstance().GetAvailableData(ids);
  if (isOnlyDisplayStarted) std::erase_if(missions, std::not_fn(IsOut));
  // Decided before the filter, so a character without missions out does not count as nobody being
  // out.
  const bool isNobodyOut = isOnlyDisplayStarted && missions.empty();
  currentExpeditionInfos = Missions::Filter(std::move(missions), filterCardList);
  ShowFilter();
  ShowProcessHint();
  // The old choice is handed over and cleared in one step. ClickMissionCB ignores the id that is
  // already chosen, so without the clearing a mission chosen again would keep its outdated record.
  const int chosen = Missions::Choose(currentExpeditionInfos, std::exchange(selectorMissionID, -1));
  ShowRows();
  if (isNobodyOut || chosen == -1) ResetDetail();
  // If nothing was chosen, both ids are -1 and the call returns without effect.
  if (!isNobodyOut) ClickMissionCB(chosen);
  ShowAll(inactiveWhenMissionListEmpty, !currentExpeditionInfos.empty() && chosen != -1);
  if (!isNobodyOut) return;
  (occasion == Occasion::Entering ? emptyOverviewEvent_enter : emptyOverviewEvent_back)
      .Invoke(GetObject());
}

// Those with something to collect come first.
void ExpeditionSelector::ShowRows() {
  // Rows are dropped and sorted in a copy. The full list still serves the timer and the button for
  // receiving all.
  ExpeditionData::Infos listed = currentExpeditionInfos;
  std::erase_if(listed, [](const auto& mission) {
    return !Missions::IsListed(*mission, FindExpedition(mission->id).get());
  });
  const auto key = [](const auto& mission) {
    // False sorts before true, hence the negation. With 5 ready to collect and 2 and 3 not, the
    // order is 5, 2, 3.
    return std::pair(!Missions::CanReceive(FindExpedition(mission->id).get()), mission->id);
  };
  StableSort(listed, [&](const auto& a, const auto& b) { return key(a) < key(b); });
  // The row's mission is chosen first, because the action that follows takes no id and has to work
  // on the current choice.
  const auto chooseAnd = [this](Routine (ExpeditionSelector::*action)()) {
    return [this, action](int id) {
      ClickMissionCB(id);
      StartRoutine((this->*action)());
    };
  };
  const UIExpeditionMission::Actions actions{
      .clkCB =
          [this](int id) {
            // Where only started missions are listed, a click also opens the list of the mission's
            // character.
            ClickMissionCB(id);
            if (isOnlyDisplayStarted) JumpToDetailList(id);
          },
      .goCB = chooseAnd(&ExpeditionSelector::GoExpedition),
      .backCB = chooseAnd(&ExpeditionSelector::BackExpedition),
      .continueCB = chooseAnd(&ExpeditionSelector::ReceivedAndContinueExpd)};
  // The list goes to its start the first time only. Later calls, such as those after a quiet
  // fetch, leave the player's place alone.
  missionScrollView->Show<UIExpeditionMission>(
      std::move(listed),
      [this, actions](UIExpeditionMission& row, const auto& mission) {
        // The record is looked up by id when the row is filled, and may be null for a mission that
        // was never started.
        row.Setup(mission, FindExpedition(mission->id), actions);
        row.SwitchSelect(mission->id == selectorMissionID);
      },
      std::exchange(isFirstTime, false) ? kListToStart : kListStays);
  // Filtered missions only: those hidden by the character filter do not wake the timer.
  nextFind_ = NextFind(currentExpeditionInfos);
  if (!receiveAllBtn) return;
  receiveAllBtn->SetReady(std::ranges::any_of(currentExpeditionInfos, [](const auto& mission) {
    return Missions::CanReceive(FindExpedition(mission->id).get());
  }));
}

void ExpeditionSelector::ShowFilter() {
  SetShown(filterRoot, !filterCardList.empty());
  SetShown(unfilteredRoot, filterCardList.empty());
  const auto card = FindFirst(ClientData::instance().myCards,
                              [this](const Card& own) { return own.id == selectBaseCardID; });
  SetShown(baseCard, card != nullptr);
  if (baseCard && card) baseCard->Setup(0, card);
  // The name comes from the master data, so the title can name a character whose card the player
  // does not own, while the card picture above needs an owned one.
  const auto heroine = CardData::GetInstance().Find(selectBaseCardID);
  SetText(filterCardTitle, Format(Caption::Get("2_lobby_expedition_filterCardTitle"),
                                  heroine ? heroine->GetName() : ""));
}

void ExpeditionSelector::ShowProcessHint() {
  processHint->SetActive(true);
  const std::string count = to_string(Missions::CountRunning());
  // A limit of zero or less means there is none, so just the count is shown. Otherwise both are,
  // for example 3 and 5.
  if (Missions::Limit() <= 0) return processHint->SetText(Caption::Get("voyage_out", count));
  processHint->SetText(Caption::Get(Missions::IsOverLimit()
                                        ? "2_lobby_expedition_processHint_exceedLimit"
                                        : "2_lobby_expedition_processHint",
                                    {count, to_string(Missions::Limit())}));
}

// ---- The chosen one

void ExpeditionSelector::ResetDetail() {
  // Clears only what is seen. selectorMissionID stays, so ShowList can offer the last choice again
  // after reopening.
  selectMission->ResetMissionInfo();
  prepareUI->SetActive(false);
  fakeCard->SetActive(false);
  infoRoot->SetActive(false);
  for (const Ref<Button>& button : {goMissionBtn, backMissionBtn, receivedAndContinueBtn}) {
    button->SetActive(false);
  }
  skipEventToggle->SetActive(false);
  SetShown(missionInfoBtn, false);
  SetShown(infoBtn, false);
  SetShown(skipCutInBtn, false);
  SetShown(noSelectHint, true);
}

void ExpeditionSelector::ClickMissionCB(int id) {
  const auto mission = ExpeditionData::GetInstance().Find(id);
  // Clicking the chosen mission again must not throw away the team being put together.
  if (!mission || id == selectorMissionID) return;
  mission_ = mission;
  selectorMissionID = id;
  if (autoTeam) autoTeam->selectorMissionID = id;
  selectMissionData = std::make_shared<Expedition>(id);
  // The record is copied into an object of its own, so the change to assetIDs below leaves the
  // account's record as it was. Without a record the mission counts as not started.
  if (const auto record = FindExpedition(id)) selectMissionData->Copy(*record);
  // Comes after the copy, which could otherwise overwrite the fixed team, and before the draft,
  // which starts from these ids.
  if (mission->onlyRequireCard) selectMissionData->assetIDs = Missions::FixedTeam(*mission);
  team_ = std::make_shared<TeamDraft>(TeamDraft{selectMissionData->assetIDs});
  for (auto* row : missionScrollView->Rows<UIExpeditionMission>()) {
    row->SwitchSelect(row->missionID == id);
  }
  ShowTeam();
  SetMissionInfo();
}

void ExpeditionSelector::ShowTeam() {
  // Three cases give a card: a started mission with a free team shows its first member, and a
  // mission with a fixed team shows its first required card. A free team not yet started shows
  // none.
  std::shared_ptr<Card> card;
  if (!mission_->onlyRequireCard) {
    if (selectMissionData->isStarted) card = CardFill::Owned(TeamDraft::At(team_->memberList, 0));
  } else if (!mission_->requireCards.empty()) {
    const int id = mission_->requireCards.front();
    const auto info = CardData::GetInstance().Find(id);
    // The player may not own the required card, so one is made up from the master data just for
    // display.
    if (info) card = std::make_shared<Card>("fakeCard_" + to_string(id), id, info->rare, 0, 0, 0);
  }
  fakeCard->SetActive(card != nullptr);
  if (card) fakeCard->Setup(0, card);
  // A fixed team leaves nothing to pick, so the preparing part stays away.
  if (mission_->onlyRequireCard) return prepareUI->SetActive(false);

  // Both functions hold the mission by value. They may be called long after this method, when
  // mission_ could already be another one.
  const auto one = [mission = mission_](const Card* inSlot, const TeamDraft::AssetIDs& team) {
    return Missions::Candidates(TeamDraft::Candidates(inSlot, team, CardType::Unit), *mission);
  };
  const auto all = [mission = mission_] {
    return Missions::Candidates(CardFill::AssetIDs(CardFill::OfKind(CardType::Unit)), *mission);
  };
  prepareUI->Setup(team_, ConfigIntData::GetInstance().GetConfig("2_lobby_expedition_startCardMax"),
                   one, all);
  // An open team view is told to redraw, since switching it on again would change nothing.
  prepareUI->IsActive() ? prepareUI->UpdateTeamList() : prepareUI->SetActive(true);
}

void ExpeditionSelector::SetMissionInfo() {
  selectMission->Setup(mission_, selectMissionData);
  if (missionInfoBtn) missionInfoBtn->url = mission_->url;
  SetShown(missionInfoBtn, !mission_->url.empty());
  SetShown(noSelectHint, false);
  infoRoot->SetActive(true);

  const bool isOpen = mission_->CanOpenExpedition();
  // At most one of canStart and isRunning is true, and both are false while the mission is closed.
  const bool canStart = isOpen && !selectMissionData->isStarted;
  const bool isRunning = isOpen && selectMissionData->isStarted;
  const bool hasRecords = !ClientData::instance().myExpedition.empty();
  ShowAll(DontShowAfterGO, isRunning);
  ShowAll(exchangeButtonList, canStart && !mission_->onlyRequireCard);
  if (isOpen) skipEventToggle->SetActive(true);
  // An account with no records at all sees the button even if it cannot start, but then the next
  // line disables it.
  goMissionBtn->SetActive(canStart || !hasRecords);
  goMissionBtn->SetInteractable(canStart);
  goMissionBtn->SetReady(Missions::HasRoom());
  backMissionBtn->SetActive(isRunning && hasRecords);
  receivedAndContinueBtn->SetActive(isRunning && hasRecords);
  // With nothing found yet there is nothing to take, so the mission can only be called back, as
  // the label below says.
  receivedAndContinueBtn->SetInteractable(selectMissionData->accumulateCount > 0);
  SetText(backLabel,
          Caption::Get(selectMissionData->accumulateCount > 0 ? "voyage_take" : "voyage_callBack"));
  buttonRoot->SetActive(isOpen);

  // Checked for fixed teams only, whose cards the player cannot exchange for others.
  const bool isAway =
      mission_->onlyRequireCard && Missions::IsAnyAway(team_->memberList, selectorMissionID);
  cannotExpeditionHint->SetActive(!isOpen || isAway);
  // Being closed outranks having members away: if both hold, the text speaks of the closed
  // mission.
  cannotExpeditionHint->SetText(
      Caption::Get(isOpen ? "2_lobby_expedition_cannotExpedtionCauseExcuteOtherMission"
                          : "2_lobby_expedition_cannotExpedtionHint"));
}
