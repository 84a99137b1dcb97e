/*
 * Leads the player from a quest's IDs to a battle, a sweep or an offer to buy plays back.
 * ForceIntoQuest looks the quest up, checks the limits and opens the preparation, which ends in
 * prepareDone or in a sweep. A sweep is a routine that asks the server, closes the preparation if
 * no plays are left and then shows the settlement. Screens are opened and closed through
 * LobbyMode::instance, so the lobby has to exist by then.
 */
#include "features/quests/entry/QuestEntry.h"

#include <algorithm>
#include <memory>

#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "features/gacha_shop/points/UIRecoverPoint.h"
#include "features/quests/QuestAPI.h"
#include "features/quests/entry/PlaysLeft.h"
#include "features/quests/preparation/QuestPrepareUIForNormal.h"
#include "features/quests/selection/QuestSelector.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyStories.h"
#include "lobby/ScreenName.h"
#include "lobby/SettleScreens.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/quests/DefPointData.h"
#include "model/ClientData.h"
#include "model/battle/BattleResult.h"
#include "model/battle/Team.h"
#include "net/BattleReplies.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIPopUp_.h"

namespace QuestEntry {
namespace {
using Point = DefPointData::Type;

constexpr char kPreparation[] = "2_lobby_questPrepare";
constexpr Asking kSweep{
    .captions = {"2_lobby_questInfo_MopUpBattle", "2_lobby_questInfo_MopUpBattle"},
    .followsUp = true};

const FillPort<FeaturePorts> filled([](FeaturePorts& ports) {
  // Whoever comes through the port gets only prepareDone: closing, buying back and sweeping report
  // to nobody.
  ports.forceIntoQuest = [](int areaID, int questID) {
    ForceIntoQuest(areaID, questID, {.prepareDone = SetOut});
  };
});

void Run(const Action& action) {
  if (action) action();
}

void Prepare(const RecordPtr<BattleMapInformation>& quest, const Callbacks& callbacks) {
  QuestPrepareUIForNormal* page = OpenPreparation(kPreparation);
  // Without a page no closeCB could ever run, so the caller is told at once.
  if (!page) return Run(callbacks.close);
  page->closeCB = callbacks.close;
  // Keeps its own copy of endMopUp, because `callbacks` is a reference that need not outlive this
  // call. After the sweep the page's `done` runs first, then endMopUp.
  page->mopUpCB = [end = callbacks.endMopUp](const RecordPtr<BattleMapInformation>& quest,
                                             int count, Action done) {
    MopUpCB({{quest, count}}, quest->teamType(), [end, done] {
      Run(done);
      Run(end);
    });
  };
  page->Setup(quest, PlanFor(*quest), callbacks.prepareDone);
}

// ---- Sweeping

bool IsUsedUp(const MopupInfomation& order) {
  // PlaysLeft gives -1 when neither the quest nor its area has a limit, so an unlimited quest is
  // never used up.
  return order.questInfo && PlaysLeft(*order.questInfo) == 0;
}

// The parameters are taken by value so that they live in the routine's frame across the co_await;
// references could dangle once MopUpCB has returned.
Routine Sweep(std::vector<MopupInfomation> orders, std::string teamType, Action done) {
  const int teamID = ClientData::instance().GetTeamStatus(teamType);
  const Answer answer = co_await Ask(kSweep, ServerAPI::MopUpBattle, orders, teamType, teamID);
  // The lobby may have gone while the server was answering. `done` is dropped then, as it is after
  // a refusal.
  if (!answer || !LobbyMode::instance) co_return;
  // There is nothing left to prepare for. Before the settlement opens, which would go with it.
  if (!orders.empty() && std::ranges::all_of(orders, IsUsedUp)) ClosePreparation();

  APIData::ExitBattleResult result;
  ReadJson(answer.text, result);
  const auto& rewards = result.finalRewards;
  // With nothing to show there is no settlement whose closing could run `done`, so it runs here.
  if (!rewards || (!rewards->HasAnyExp() && !rewards->HasReward())) co_return Run(done);
  SettleScreens::Open({.titleKey = "2_lobby_questInfo_MopUpFinish",
                       .rewards = rewards,
                       .members = ClientData::instance().GetTeam(teamType, teamID)->member,
                       .place = orders.front().questInfo->previewTeamBG,
                       .closeCB = done});
}

// ---- Buying plays back

bool CanBuyBack(Point kind, const std::vector<int>& place) {
  // The count is kept under a key made from `place`: the area ID alone, or area and quest ID. With
  // a consume_limit of 3, a count of 2 still allows a purchase and 3 does not.
  const auto point = DefPointData::GetInstance().GetDataInfo(kind);
  return point &&
         point->consume_limit > ClientData::instance().GetPlayLogCount(point->GetPlayLogKey(place));
}
}  // namespace

void ClosePreparation() {
  const ScreenName name = ScreenName::ByKey(kPreparation);
  Object* object = LobbyMode::instance->Screens().GetUI(name.bundle, name.asset);
  auto* page = object && object->IsActive() ? object->Get<QuestPrepareUIForNormal>() : nullptr;
  if (!page) return;
  const auto& screens = UIViewFlow::openingViewFlowList();
  const auto place = std::ranges::find_if(
      screens, [page](const UIViewFlow::InfoPtr& info) { return info->viewFlow == page; });
  // The first entry has no predecessor for std::prev. The flag is set before Close, so that it is
  // in place when the selector comes back to the front.
  if (place != screens.end() && place != screens.begin()) {
    auto* quests = dynamic_cast<QuestSelector*>((*std::prev(place))->viewFlow.Get());
    if (quests) quests->skipFocusOnce = true;
  }
  page->Close();
}

void SetOut(BattlePlan plan) { LobbyMode::instance->Battle().EnterBattleInit(std::move(plan)); }

void ForceIntoQuest(int areaID, int questID, Callbacks callbacks) {
  const auto area = BattleAreaData::GetInstance().GetDataInfo(areaID);
  // Looked up only within a known area, so a quest that was found also means that `area` is set.
  const auto quest = area ? BattleMapData::GetInstance().GetDataInfo(areaID, questID) : nullptr;
  if (!quest) {
    LogWarning(Format("Cannot find map data at {0}:{1}", areaID, questID));
    return Run(callbacks.close);
  }
  // Neither recovery branch goes on into the quest; a caller that wants to has to call again from
  // recoverDone.
  if (!area->CanUse()) return AskRecoverAreaLimitTimes(*area, callbacks.recoverDone);
  if (!quest->CanUse()) return AskRecoverQuestLimitTimes(*quest, callbacks.recoverDone);
  if (!quest->isPureStory) return Prepare(quest, callbacks);
  if (callbacks.prepareDone) callbacks.prepareDone(PlanFor(*quest));
}

// infoList has to begin with an entry that has a quest, since the settlement takes its `place`
// from that one.
void MopUpCB(std::vector<MopupInfomation> infoList, std::string teamType, Action endAPICB) {
  StartRoutine(Sweep(std::move(infoList), std::move(teamType), std::move(endAPICB)));
}

void AskRecoverAreaLimitTimes(const BattleAreaInformation& areaInfo, Action recoverCB) {
  // The area must permit recovery and purchases must be left. recoverCB follows the plain notice
  // too, so it is no proof of a purchase.
  if (areaInfo.canRecoverPlayLogLimit && CanBuyBack(Point::sp_battleareatimes, {areaInfo.id})) {
    return UIRecoverPoint::Open(Point::sp_battleareatimes, std::move(recoverCB), areaInfo.id);
  }
  UIPopUp_::Open(Caption::Get("2_lobby_area_cantPlay_reachLimit_title"),
                 Caption::Get("2_lobby_area_cantPlay_reachLimit_msg"),
                 [recoverCB] { Run(recoverCB); });
}

void AskRecoverQuestLimitTimes(const BattleMapInformation& questInfo, Action recoverCB) {
  const int areaID = questInfo.areaID, questID = questInfo.questID;
  if (questInfo.canRecoverPlayLogLimit && CanBuyBack(Point::sp_battletimes, {areaID, questID})) {
    return UIRecoverPoint::Open(Point::sp_battletimes, std::move(recoverCB), areaID, questID);
  }
  UIPopUp_::Open(Caption::Get("2_lobby_quest_cantPlay_reachLimit_title"),
                 Caption::Get("2_lobby_quest_cantPlay_reachLimit_msg"),
                 [recoverCB] { Run(recoverCB); });
}

QuestPrepareUIForNormal* OpenPreparation(const std::string& key, const std::string& version) {
  const ScreenName name = ScreenName::ByKey(key);
  Object* screen = LobbyMode::instance->Screens().OpenUI(name.bundle, name.asset, false);
  if (!screen)
    return LogWarning("Cannot find prefab at " + name.bundle + "/" + name.asset), nullptr;
  auto* page = screen->Get<QuestPrepareUIForNormal>();
  if (!page) LogWarning("Cannot find script [QuestPrepareUIForNormal]" + version);
  return page;
}
}  // namespace QuestEntry
