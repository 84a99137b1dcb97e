// Setting out, collecting and calling back.
#include <set>
#include <utility>

#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "core/texts/Caption.h"
#include "engine/loop/Called.h"
#include "engine/values/Contains.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Optional.h"
#include "features/cards/list/CardFill.h"
#include "features/expeditions/ExpeditionAPI.h"
#include "features/expeditions/ExpeditionRewards.h"
#include "features/expeditions/voyages/ExpeditionSelector.h"
#include "features/expeditions/voyages/Missions.h"
#include "features/quests/team/UITeam.h"
#include "lobby/AfterRefresh.h"
#include "lobby/LobbyMode.h"
#include "lobby/Retelling.h"
#include "lobby/ScreenName.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"
#include "ui/display/artwork/CardAnimate.h"
#include "ui/framework/screens/Dialogs.h"

namespace {
constexpr Asking kStart{.captions = {"2_lobby_expedition_start", "2_lobby_expedition_startFailed"},
                        .followsUp = true};
constexpr Asking kSettle{
    .captions = {"2_lobby_expedition_settleResult", "2_lobby_expedition_settleResultFailed"}};

std::string Title() { return Caption::Get("2_lobby_expedition_subTitle"); }

// The cards whose scene of that kind is passed over. The server marks a scene as seen in the very
// reply that brings it, so this is asked before the request.
std::set<std::string> SkippedCards(const char* seenKey) {
  std::set<std::string> skipped;
  // With the setting off the set stays empty, so the callers pass over nothing.
  if (!ClientConfig::Get<bool>(ClientConfigKey::ForBool::expedition_skipEvent)) return skipped;
  for (const auto& card : ClientData::instance().myCards) {
    if (card->GetAttribute(seenKey) > 0) skipped.insert(card->assetID);
  }
  return skipped;
}

// Empty where there is no such card.
std::string SceneOf(const std::string& assetID, std::string CardInformation::* scene) {
  // Goes from the player's own copy to the card's master record, and `scene` says which of its
  // fields to read, so one lookup serves both setting out and coming back.
  const auto card = CardFill::Owned(assetID);
  const auto info = card ? CardData::GetInstance().Find(card->id) : nullptr;
  return info ? (*info).*scene : std::string();
}

// Reads the player's records as they stand, so Settle calls it before the request changes them. A
// mission without a record, or whose card is in the skipped set, adds nothing; the others keep the
// order of `missionIDs`.
std::vector<std::string> EndScenes(const std::vector<int>& missionIDs) {
  const std::set<std::string> skipped = SkippedCards(AttributeKey::Card::expeditionEventEnd);
  std::vector<std::string> scenes;
  for (int id : missionIDs) {
    const auto record = FindExpedition(id);
    if (!record || skipped.contains(record->eventAssetID)) continue;
    scenes.push_back(SceneOf(record->eventAssetID, &CardInformation::expeditionEventEnd));
  }
  return scenes;
}

// On the lobby: the rewards are shown even if the screen has closed meanwhile.
Routine ShowHomecoming(std::vector<std::string> scenes, std::shared_ptr<BattleResult> rewards,
                       std::function<void()> closed) {
  // Without rewards no scene is told, but Present still runs, because it is what gets `closed`,
  // and with it the way back to the screen.
  if (!rewards) scenes.clear();
  for (const std::string& scene : scenes) co_await Retelling::Scene({.name = scene});
  co_await ExpeditionRewards::Present(rewards, {.key = "Expedition", .closed = closed});
}
}  // namespace

void ExpeditionSelector::ShowFigures(bool shown) { prepareUI->SwtichSpine(shown); }

// The common end of the dialogs: a no in AskToStop, a failed settling, an empty collecting of all
// and the closing of the rewards all come here, so that figures hidden before are shown again.
void ExpeditionSelector::MsgBoxResponse() {
  ShowFigures(true);
  LobbyMode::instance->Refresh().MustTriggerAfterEveryGetUserData();
}

// ---- Setting out

Routine ExpeditionSelector::GoExpedition() {
  if (!selectMissionData) co_return;
  // Checked before anything is sent. With a limit of 3 and 3 running, the player gets the notice
  // and no request goes out.
  if (!Missions::HasRoom()) {
    co_return co_await Inform(Title(),
                              Format(Caption::Get("2_lobby_expedition_cannotGo_content"),
                                     Caption::Get("2_lobby_expedition_cannotGo_processingMax")));
  }
  // Kept in a local, since the chosen mission is a field that can change while the request is
  // awaited; the record and the scene must belong to the mission that was sent.
  const int id = selectorMissionID;
  ServerAPI::Texts members = team_->memberList;
  // Free places in the team are empty strings, and only real members are sent: {"a", "", "b"}
  // becomes {"a", "b"}.
  std::erase(members, "");
  const std::set<std::string> skipped = SkippedCards(AttributeKey::Card::expeditionEventStart);
  const ExpeditionAnswer answer =
      co_await AskExpedition(kStart, ServerAPI::StartExpedition, id, members);
  // A lost answer closes the screen. After any other failure it stays open with the team as it was
  // chosen.
  if (answer.isLost) Close();
  if (!answer) co_return;
  ShowList(Occasion::Entering);

  // Looked up again after the reply, as the record that names the card for the scene may have
  // changed with it.
  const auto record = FindExpedition(id);
  const std::string teller = record ? record->eventAssetID : "";
  // Passing over the scene passes over the departure animation as well, since the routine ends
  // here.
  if (skipped.contains(teller)) co_return;
  std::vector<int> cardIDs;
  for (const auto& card : CardFill::AllOwned(members)) {
    // Two copies of one card have different asset IDs but the same id, and the animation gets each
    // id once: 5, 7, 5 gives 5, 7.
    if (!Contains(cardIDs, card->id)) cardIDs.push_back(card->id);
  }
  co_await Retelling::Scene({.name = SceneOf(teller, &CardInformation::expeditionEventStart)});
  co_await ShowDeparture(std::move(cardIDs));
}

Routine ExpeditionSelector::ShowDeparture(std::vector<int> cardIDs) {
  const ScreenName name = ScreenName::ByKey("2_lobby_expedition_go");
  if (!name.IsComplete()) co_return;
  // The skip button is there only while the animation is awaited. Leaving early above keeps it
  // from being shown at all.
  SetShown(skipCutInBtn, true);
  // `name` and `cardIDs` can be captured by reference because both live in this coroutine's frame
  // until it ends. That is also why `cardIDs` is a parameter by value.
  co_await Called([&](std::function<void()> done) {
    cardAnimate = CardAnimate::Open(name.bundle, name.asset, cardIDs, std::move(done));
  });
  SetShown(skipCutInBtn, false);
}

// Reaches the animation through `cardAnimate`, which ShowDeparture has filled while it waits.
// Without one the call does nothing.
void ExpeditionSelector::SkipGoAnimation() {
  if (cardAnimate) cardAnimate->Close();
}

// ---- Collecting

Routine ExpeditionSelector::BackExpedition() {
  if (!selectMissionData) co_return;
  const int count = selectMissionData->accumulateCount;
  const bool isFull = count >= selectMissionData->GetAccumulateMaxCount();
  // The order of the cases matters: a count of 0 is always "too short", even if the maximum were
  // 0. With a maximum of 10, a count of 4 gets the plain question and 10 the one for a full load.
  co_await AskToStop(Caption::Get(count < 1 ? "2_lobby_expedition_settleResultAsk_tooShort"
                                  : isFull  ? "2_lobby_expedition_settleResultAsk_reachMax"
                                            : "2_lobby_expedition_settleResultAsk"),
                     {selectorMissionID});
}

Routine ExpeditionSelector::ReceivedAndContinueExpd() {
  if (!selectMissionData) co_return;
  const std::vector<int> ids{selectorMissionID};
  // Going on is possible only with something to collect and no more missions out than allowed. In
  // the other two cases the player is asked, and a yes stops the mission.
  if (selectMissionData->accumulateCount < 1) {
    co_await AskToStop(Caption::Get("2_lobby_expedition_settleResultAsk"), ids);
  } else if (Missions::IsOverLimit()) {
    co_await AskToStop(Caption::Get("2_lobby_expedition_settleResultAsk_reachExceed"), ids);
  } else {
    co_await Settle(ids, Then::Continue);
  }
}

Routine ExpeditionSelector::ReceiveExpeditionAll() {
  std::vector<int> ids;
  for (const auto& mission : currentExpeditionInfos) {
    // CanReceive accepts null, so a mission without a record simply drops out.
    if (Missions::CanReceive(FindExpedition(mission->id).get())) ids.push_back(mission->id);
  }
  if (ids.empty()) {
    co_await Inform(Title(), Caption::Get("2_lobby_expedition_settleResultAllEmpty"));
    MsgBoxResponse();
  } else if (Missions::IsOverLimit()) {
    // A yes stops every mission in `ids`, not just as many as are over the limit: with 3 allowed
    // and 4 ready to collect, all 4 end.
    co_await AskToStop(Caption::Get("2_lobby_expedition_settleResultAllAsk_reachExceed"), ids);
  } else {
    co_await Settle(ids, Then::Continue);
  }
}

// The figures are hidden only while the question is open. Either answer brings them back, the no
// through MsgBoxResponse.
Routine ExpeditionSelector::AskToStop(std::string question, std::vector<int> ids) {
  ShowFigures(false);
  if (!co_await Confirm(Title(), std::move(question))) co_return MsgBoxResponse();
  ShowFigures(true);
  co_await Settle(std::move(ids), Then::Stop);
}

Routine ExpeditionSelector::Settle(std::vector<int> ids, Then then) {
  // Must come before the request: afterwards the scenes just earned would already count as seen
  // and be skipped.
  std::vector<std::string> scenes = EndScenes(ids);
  const ExpeditionAnswer answer =
      co_await AskExpedition(kSettle, ServerAPI::SettleExpedition, ids, then == Then::Continue);
  if (!answer) {
    MsgBoxResponse();
    // A dropped answer leaves the screen open; after any other failure it closes.
    if (!answer.isDropped) Close();
    co_return;
  }
  ShowList(Occasion::Entering);
  // Hidden from here until the rewards are closed, when the callback below calls MsgBoxResponse.
  ShowFigures(false);
  LobbyMode::instance->StartRoutine(
      ShowHomecoming(std::move(scenes), answer->finalRewards, [self = Ref(this)] {
        // The routine belongs to the lobby and can outlive this screen, so the callback holds a
        // Ref and tests it.
        if (self) self->MsgBoxResponse();
      }));
}
