/*
 * Leads from a battle plan to the battle scene, or through a story played in the lobby. SetOut
 * takes the record and asks the server, then branches into Refuse, BeginStoryQuest or the change
 * of scene. A story quest ends in EnterBattlePureStory, which reports the win and runs the
 * follow-up kept in Lobby().btCB. The shared flag isEnteringBattle keeps a second entry out, and
 * hold_ owns the record meanwhile.
 */
#include "lobby/LobbyBattle.h"

#include <utility>

#include "core/Ports.h"
#include "core/scenes/AndroidBackManager.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "lobby/BattleRequests.h"
#include "lobby/IdleGamePanel.h"
#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyPanels.h"
#include "lobby/LobbyStories.h"
#include "lobby/MainInfo.h"
#include "lobby/SettleScreens.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/quests/DefPointData.h"
#include "model/ClientData.h"
#include "model/features/CampaignInfo.h"
#include "net/ServerAPI.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UILoading.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(LobbyBattle);

namespace {
using Cache = BattleDataCache;
using Error = ServerAPI::ERROR;

constexpr float kFadeSeconds = 1.45f;

LobbyMode& Lobby() { return *LobbyMode::instance; }

void CheckIdleProgress() {
  if (Lobby().idleGameUI) Lobby().idleGameUI->AutoCheckProgress();
}

// Who lets the idle game go through the main story may do without its scenes.
bool IsPassedOver(const BattleMapInformation& quest) {
  // All four conditions must hold. Another area, no idle game, an unfinished tutorial or the
  // setting that plays the scenes each bring the story back.
  return quest.areaID == MainInfo::areaID() && Lobby().idleGameUI &&
         ClientData::instance().HasFlag(ProjectConfig::TUTORIAL_FLAG_END) &&
         !ClientConfig::Get<bool>(ClientConfigKey::ForBool::system_playEventWhenMainStory);
}

void EnterNextQuest() {
  // After quest 4 this looks for quest 5 of the same area. Past the last quest there is no entry,
  // and then not even the idle check follows.
  const auto next =
      BattleMapData::GetInstance().GetDataInfo(Cache::lastAreaID, Cache::lastQuestID + 1);
  if (!next) return;
  if (Cache::noMoreAutoNext) return CheckIdleProgress();
  Lobby().Battle().EnterBattleInit(PlanFor(*next), CheckIdleProgress);
}

// The points that the present battle costs, and the question whether to buy some.
struct PointOffer {
  DefPointData::Type kind = DefPointData::Type::none;
  std::string question;
};
PointOffer OfferPoints() {
  if (Cache::type() == "normal") {
    return {DefPointData::Type::ap, Caption::Get("2_lobby_recoverPoint_askAP")};
  }
  // Other battle types name their point through the arena's entry. If the arena or the point is
  // missing, the kind stays none and Refuse shows a plain failure.
  const auto arena = ClientData::instance().GetPVPInfo(Cache::type());
  const auto point = arena ? DefPointData::GetInstance().GetDataInfo(arena->defPointKey) : nullptr;
  if (!point) return {};
  return {static_cast<DefPointData::Type>(point->id),
          Caption::Get("2_lobby_recoverPoint_askOther", point->GetName())};
}
}  // namespace

// ---- Entering

void LobbyBattle::EnterBattleInit(BattlePlan plan, Action cb, Action recoverPointCB) {
  if (Cache::isEnteringBattle || isLeavingLobby) return;
  // Set before the routine starts, so a second request is turned away even while SetOut still
  // waits for the record.
  Cache::isEnteringBattle = true;
  StartRoutine(SetOut(std::move(plan), std::move(cb), std::move(recoverPointCB)));
}

Routine LobbyBattle::SetOut(BattlePlan plan, Action cb, Action recoverPointCB) {
  // Read now, because the plan is moved away on the next line.
  const BATTLE_MODE mode = plan.mode;
  hold_ = co_await BattleRequests::TakeRecord(std::move(plan));
  // The flag is shared and the wait may be long, so it is set again.
  Cache::isEnteringBattle = true;
  if (!Cache::isMapOpening) {
    Cache::isMapOpening = Lobby().Panels().IsQuestMapShown();
    LogInfo(Format("Set BattleDataCache.isMapOpening: {0}", Cache::isMapOpening));
  }
  // The server does not hear of a battle that is fought again for nothing.
  if (mode == BATTLE_MODE::MEMORY) co_return EnterBattleGoBattleScene();
  // The callbacks are stored only once the record is taken, so a battle that still waits cannot
  // overwrite those of the one before it.
  Lobby().btCB = std::move(cb);
  btRecoverPointCB = std::move(recoverPointCB);
  const BattleRequests::Entry entry = co_await BattleRequests::Enter();
  if (!entry) {
    Lobby().btCB = nullptr;
    co_return co_await Refuse(entry);
  }
  Cache::randomSeed = entry.randomSeed;
  if (entry.quest->isPureStory) {
    BeginStoryQuest(entry.quest);
  } else {
    EnterBattleGoBattleScene();
  }
}

Routine LobbyBattle::Refuse(Outcome entry) {
  // The offer is worked out before the record is released, since OfferPoints reads the battle type
  // from the cache.
  const PointOffer offer =
      entry.errorCode == Error::NOT_ENOUGH_DEF_POINT ? OfferPoints() : PointOffer();
  const bool hasOffer = offer.kind != DefPointData::Type::none;
  // Released before the dialogs, so the record is not held while the player decides.
  hold_.reset();
  if (!hasOffer) {
    co_await ShowFailure(BattleRequests::kEnter, entry);
  } else if (co_await Confirm(Caption::Get("uipop_system"),
                              entry.Explain(BattleRequests::kEnter) + "\n" + offer.question)) {
    FeaturePorts::Current().offerPoints(offer.kind, btRecoverPointCB);
  }
}

// ---- Quests that are only a story

void LobbyBattle::BeginStoryQuest(std::shared_ptr<const BattleMapInformation> quest) {
  // The story may outlast this component, so the report starts only if it still exists.
  auto report = [self = Ref(this), quest] {
    if (self) self->StartRoutine(self->EnterBattlePureStory(quest));
  };
  if (IsPassedOver(*quest)) {
    // Here the caller's follow-up is replaced, not extended: going on to the next quest takes its
    // place.
    Lobby().btCB = EnterNextQuest;
    return report();
  }
  // The caller's follow-up runs first, then the idle check. The curtain is cleared last, because
  // the story was begun behind a black one.
  Lobby().btCB = [callers = Lobby().btCB] {
    if (callers) callers();
    CheckIdleProgress();
    Lobby().Blocker().FadeToClear(kFadeSeconds);
  };
  auto play = [quest, report] {
    LobbyStories::TriggerEvent({.name = quest->story,
                                .outline = quest->GetOutline(false),
                                .showSkipPoPUP = quest->showSkipPoPUP,
                                .tagList = quest->storyTag},
                               report);
  };
  // The steps hang on each other: the end of the fade starts the story, and the story gets the
  // report as its callback.
  Lobby().Blocker().CustomBlockerStart(
      {.toBlack = true, .skipsAnimate = true, .duration = kFadeSeconds, .end = play});
}

Routine LobbyBattle::EnterBattlePureStory(std::shared_ptr<const BattleMapInformation> quest) {
  Cache::starType.push_back(0);
  Cache::result = BATTLE_RESULT::WIN;
  BattleRequests::Exit exit;
  // Each round waits for the failure to be shown before it asks again. An answer with any code but
  // WARNING ends the loop.
  do {
    exit = co_await BattleRequests::Report();
    co_await ShowFailure(BattleRequests::kExit, exit);
  } while (exit.IsUnanswered() || exit.errorCode == Error::WARNING);

  // Copied before the record is released, because the settle screen below still needs the type and
  // the team.
  const BattleDataCacheCopy battle;
  hold_.reset();
  // Taken out before it is called, so it cannot run twice, and a battle begun inside it can store
  // its own.
  const Action btCB = std::exchange(Lobby().btCB, nullptr);
  if (!exit) {
    // On failure the follow-up is dropped, and with it the fade that would have cleared the
    // curtain, so that is done here.
    bool isBlocked = false, isBlack = false;
    Lobby().Blocker().GetCustomBlockerState(isBlocked, isBlack);
    if (isBlocked) Lobby().Blocker().FadeToClear(kFadeSeconds);
    co_return;
  }
  const auto& rewards = exit->finalRewards;
  if (rewards && rewards->HasReward() && ClientData::instance().HasFlag("TutorialGacha")) {
    SettleScreens::Open(
        {.titleKey = "x_btSettle_winTitle_normal2",
         .rewards = rewards,
         .members = ClientData::instance().GetTeam(battle.type, battle.teamID)->member,
         .place = quest->previewTeamBG,
         .isExpUpdated = exit->updateList.empty()});
  }
  // With nothing to update the follow-up runs at once; otherwise it waits for the refreshed
  // account.
  if (exit->updateList.empty()) {
    if (btCB) btCB();
    co_return;
  }
  ServerAPI::GetUserData(exit->updateList,
                         {.needRetryWhenFailed = true, .triggerLobbyThings = true},
                         [btCB, self = Ref(this), cover = UILoading::Cover()] {
                           if (self && btCB) btCB();
                         });
}

// ---- Leaving

void LobbyBattle::EnterBattleGoBattleScene() {
  // Leave unlocks this again after it has asked for the new scene.
  AndroidBackManager::GetInstance().LockBack();
  LeaveLobby(MySceneManager::Type::BATTLE, [this] {
    if (hold_) hold_->Keep();
    Cache::noMoreAutoNext = false;
    Cache::isEnteringBattle = false;
  });
}

void LobbyBattle::LeaveLobby(MySceneManager::Type goWhere, Action leaveLobbyCallBack) {
  // Set before the routine runs, so no battle is entered while a tutorial delays the departure.
  isLeavingLobby = true;
  StartRoutine(Leave(goWhere, std::move(leaveLobbyCallBack)));
}

Routine LobbyBattle::Leave(MySceneManager::Type goWhere, Action leaveLobbyCallBack) {
  // Nothing covers it, so the player can finish it.
  while (CorePorts::Current().inTutorial()) co_await NextFrame();
  prepareToLeaveLobby = goWhere;
  UIViewFlow::ClearViewFlow(true);
  if (goWhere != MySceneManager::Type::NONE) UILoading::ResetAll();
  isLeavingLobby = false;
  Cache::isLobbyMode = false;
  if (leaveLobbyCallBack) leaveLobbyCallBack();
  // The member is read here, not the parameter, so a destination changed by the callback counts.
  MySceneManager::SwitchScene(prepareToLeaveLobby);
  AndroidBackManager::GetInstance().unlockBack();
}
