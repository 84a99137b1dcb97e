/*
 * Starts a further battle by three entrances that share one course: refresh the account, ask the
 * server where a map is needed, build a plan and hand it to Enter, which takes the record and
 * makes the last request. A quest goes to Enter by its numbers alone, while arena and campaign put
 * the map that the server has sent into the plan. A step that fails ends the course and answers
 * where the player goes, so later steps can count on the earlier replies.
 */
#include "battle/session/NextBattle.h"

#include "battle/session/BattleSetup.h"
#include "battle/session/EventAPI.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/loop/Called.h"
#include "engine/values/Random.h"
#include "lobby/BattleRequests.h"
#include "masterdata/quests/BattleMapData.h"
#include "model/ClientData.h"
#include "model/battle/BattleEnemyData.h"
#include "model/features/CampaignInfo.h"
#include "net/ServerAPI.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UILoading.h"

namespace NextBattle {
namespace {
using Cache = BattleDataCache;

constexpr FailureCaptions kGetArena{"", "20_pvp_GetPVPInfo_failed"};
constexpr FailureCaptions kEnterArena{"", "20_pvp_EnterPVP_failed"};
constexpr FailureCaptions kGetCampaign{"", "2a_worldboss_GetWorldBossInfo_failed"};
constexpr FailureCaptions kEnterCampaign{"", "2a_pve_EnterPVE_failed"};
constexpr char kInvalidQuest[] = "2a_pve_invalidQuest";

// After a dropped failure the player is already on the way elsewhere, so the lobby must not be the
// answer.
Way After(const Outcome& failure) { return failure.isDropped ? Way::Elsewhere : Way::Lobby; }

RoutineOf<Way> GiveUp(std::string caption) {
  co_await Inform(Caption::Get("uipop_system"), Caption::Get(caption));
  co_return Way::Lobby;
}

// The result offers one more battle by the points of the account, which has to know by then what
// the battles before have cost. False when the player has been sent elsewhere.
RoutineOf<bool> RefreshAccount() {
  return Called([](std::function<void()> done) {
    // The callback holds the cover, so the loading screen stays for as long as the callback does.
    ServerAPI::GetUserData({}, {}, [done, cover = UILoading::Cover()] { done(); });
  });
}

// Whoever goes on with a series goes on with what is left of it.
RoutineOf<Way> Enter(BattlePlan plan) {
  // Both come from the cache and not from the caller, and are set before the plan is moved into
  // TakeRecord.
  plan.series = Cache::autoContinuousCounter;
  plan.cardList = Cache::cardList;
  const auto hold = co_await BattleRequests::TakeRecord(std::move(plan));
  const BattleRequests::Entry entry = co_await BattleRequests::Enter();
  if (entry) {
    // Kept only after a successful entry, whose seed the next Prepare will use.
    BattleSetup::KeepSeedForNextBattle(entry.randomSeed);
    hold->Keep();
    co_return Way::Battle;
  }
  // What the failed entry may have used up comes with the lobby's next refresh.
  for (const char* collection : {"campaign", "PlayLog"}) {
    ServerAPI::UserDataAdditionUpdateList().push_back(collection);
  }
  co_await ShowFailure(BattleRequests::kEnter, entry);
  co_return After(entry);
}

// The battle on the map that the server has sent.
BattlePlan PlanOn(const OverwriteMapResult& map, const BattleMapInformation& quest,
                  std::string type) {
  BattlePlan plan = PlanFor(quest);
  plan.type = std::move(type);
  plan.sentMap = std::make_shared<OverwriteMapResult>(map);
  return plan;
}
}  // namespace

RoutineOf<Way> EnterQuest(BattleDataCacheCopy quest) {
  if (!co_await RefreshAccount()) co_return Way::Elsewhere;
  co_return co_await Enter({.areaID = quest.areaID,
                            .questID = quest.questID,
                            .type = quest.type,
                            .teamID = quest.teamID});
}

RoutineOf<Way> EnterArena(std::string type) {
  if (!co_await RefreshAccount()) co_return Way::Elsewhere;
  const Answer arena = co_await Ask(kGetArena, ServerAPI::GetPVPInfo, type);
  if (!arena) co_return After(arena);
  const std::vector<BattleEnemyData> opponents = ClientData::instance().GetBattleList(type);
  if (opponents.empty()) co_return Way::Lobby;
  // The list is not empty here, so there is something to draw: of three opponents, index 0, 1 or
  // 2.
  const std::string enemyUID =
      opponents[Random::Shared().Range(0, static_cast<int>(opponents.size()))].UID;

  const auto bout = co_await AskFor<APIData::OverwriteMapResult>(
      kEnterArena, [type, enemyUID](ServerAPI::callback_sro cb) {
        return ServerAPI::EnterPVP(type, enemyUID, std::move(cb));
      });
  if (!bout) co_return After(bout);
  // Null and empty are told apart, each with its own caption; of several quests the first is
  // fought.
  const auto quests = BattleMapData::GetInstance().GetSentQuests(bout->areaID, bout->mapData);
  if (!quests) co_return co_await GiveUp(kInvalidQuest);
  if (quests->empty()) co_return co_await GiveUp("2a_pve_noQuest");
  BattlePlan plan = PlanOn(*bout.reply, *quests->front(), type);
  plan.enemyUID = enemyUID;
  co_return co_await Enter(std::move(plan));
}

RoutineOf<Way> EnterCampaign(std::string type, std::shared_ptr<const BattleMapInformation> map,
                             std::string supporterUID) {
  if (!co_await RefreshAccount()) co_return Way::Elsewhere;
  const Answer info =
      co_await Ask({.captions = kGetCampaign, .followsUp = true}, ServerAPI::GetCampaignInfo, type);
  if (!info) co_return After(info);
  // The reply itself is not read; the campaign comes from ClientData, so this has to follow the
  // request.
  const auto campaign = ClientData::instance().campaignInfo.Get(map->teamType());
  if (!campaign) {
    LogWarning("Campaign info is null.");
    co_return Way::Lobby;
  }

  const Answer entry =
      co_await Ask({.captions = kEnterCampaign, .followsUp = true}, ServerAPI::EnterPVE,
                   campaign->type, campaign->id, map->questID, false);
  if (!entry) co_return After(entry);
  OverwriteMapResult sent;
  ReadJson(entry.text, sent);
  // From here on the quest that the server has sent counts. The caller's map only served to find
  // the campaign and to name the quest in the request.
  const auto quest =
      BattleMapData::GetInstance().GetSentQuest(sent.areaID, sent.questID, sent.mapData);
  if (!quest) co_return co_await GiveUp(kInvalidQuest);
  BattlePlan plan = PlanOn(sent, *quest, campaign->type);
  plan.supporterUID = supporterUID;
  co_return co_await Enter(std::move(plan));
}

}  // namespace NextBattle
