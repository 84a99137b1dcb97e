#include "lobby/AfterRefresh.h"

#include <utility>

#include "battle/rules/BattleDataCache.h"
#include "core/Ports.h"
#include "core/files/FileManager.h"
#include "core/scenes/CoRoutineHub.h"
#include "core/scenes/MySceneManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "core/settings/ConfigStringData.h"
#include "core/settings/ProjectConfig.h"
#include "engine/objects/Object.h"
#include "engine/values/Contains.h"
#include "lobby/AfterBattle.h"
#include "lobby/FirstProfile.h"
#include "lobby/IdleGamePanel.h"
#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyScreens.h"
#include "lobby/LobbyStories.h"
#include "lobby/MainInfo.h"
#include "lobby/Ports.h"
#include "lobby/ReminderPort.h"
#include "lobby/ScreenName.h"
#include "masterdata/lobby/NextData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "net/ServerAPI.h"
#include "net/ServerUtil.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/Ports.h"
#include "ui/framework/screens/UIPopManager.h"

REGISTER_COMPONENT(AfterRefresh);

namespace {

constexpr float kClearSeconds = 1.45f;

// ---- Forced tutorials: the first one whose conditions all hold.

// A flag of the account; one that begins with "#" is named by the configuration under that key.
struct FlagCondition {
  const char* name = nullptr;
  bool isSet = false;

  bool Holds() const {
    if (!name) return true;
    return ClientData::instance().HasFlag(ResolveName(name, Hash::IsConfigKey)) == isSet;
  }
};
constexpr char kSettleFlag[] = "#flag_tutorial_settleExpedition";
constexpr char kQuickIdleFlag[] = "#flag_tutorial_quickIdleGame";

struct ForcedTutorial {
  const char* asset;
  // Quests of the main story, the first won and the second not; 0 for none.
  int won = 0, notWon = 0;
  FlagCondition flags[2];
  // A feature that is open.
  const char* feature = nullptr;
  bool hasNoGuildSkill = false;

  bool Holds() const {
    if (won && !MainInfo::IsCleared(won)) return false;
    if (notWon && MainInfo::IsCleared(notWon)) return false;
    if (!flags[0].Holds() || !flags[1].Holds()) return false;
    std::string hint;
    if (feature && !NextData::GetInstance().IsUnlock(hint, feature)) return false;
    const auto& profile = ClientData::instance().myProfile;
    return !hasNoGuildSkill || (profile && profile->guildSkills.empty());
  }
};
using Config = ProjectConfig;
constexpr ForcedTutorial kForcedTutorials[] = {
    {"Tutorial_3", 5, 8},
    {"Tutorial_4", 8, 9},
    {"Tutorial_5_gacha", 9, 11, {{Config::TUTORIAL_FLAG_GACHA, false}}},
    {"Tutorial_5_goStage", 9, 11, {{Config::TUTORIAL_FLAG_GACHA, true}}},
    {"Tutorial_6", 11, 12},
    {"Tutorial_8_1", 12, 13, {{kSettleFlag, false}}},
    {"Tutorial_8_2", 12, 13, {{kSettleFlag, true}, {kQuickIdleFlag, false}}},
    {"Tutorial_8_3", 12, 13, {{kSettleFlag, true}, {kQuickIdleFlag, true}}},
    {"Tutorial_cardLevelUp", 13, 0, {{Config::TUTORIAL_FLAG_CARD_LEVEL_UP, false}}},
    {"Tutorial_idleGameCollection", 13, 0, {{Config::TUTORIAL_FLAG_IDLE_GAME_COLLECTION, false}}},
    {"Tutorial_9", 13, 0, {{Config::TUTORIAL_FLAG_SYSTEM_WARNING_AND_TACHIE, false}}},
    {"Tutorial_rune", 0, 0, {}, "RUNE", true},
    {"Tutorial_mission", 0, 0, {{Config::TUTORIAL_FLAG_MISSION, false}}, "MISSION_EXP"},
    {"Tutorial_crafting", 0, 0, {{Config::TUTORIAL_FLAG_CRAFTING, false}}, "CRAFTING"},
};

// Whether it is the first time in the server's day, which it then no longer is.
bool IsFirstToday(const char* key) {
  if (ClientConfig::AlreadyWatched(key)) return false;
  ClientConfig::Set(key, ServerUtil::serverTime().ToString("yyyy-MM-dd"));
  return true;
}

}  // namespace

// ---- From the refresh to the pass

void AfterRefresh::TriggerUpdateUserData() {
  ServerAPI::GetUserData({}, {.needRetryWhenFailed = true},
                         [self = Ref(this)] { self->GetUserDataCB(); });
}

void AfterRefresh::GetUserDataCB() {
  isEnterUpdateFinish = true;
  CoRoutineHub::GetInstance().StartRoutine(ShowLobby(this));
}

Routine AfterRefresh::ShowLobby(Ref<AfterRefresh> self) {
  co_await NextFrame();
  const Ref<LobbyMode> lobby = self->GetComponent<LobbyMode>();
  if (const Ref<IdleGamePanel> idleGame = lobby->idleGameUI) {
    idleGame->AutoCheckProgress();
    co_await Until([idleGame] { return !idleGame || !idleGame->IsCheckingProgress(); });
    // A forced quest has led into a battle.
    if (!idleGame) co_return;
  }
  lobby->Blocker().FadeToClear(kClearSeconds);
  co_await NextFrame();
  if (lobby->ProfileUI) lobby->ProfileUI->SetActive(true);
  co_await NextFrame();
  lobby->Display().InitializeLobbyChar();
  // An announcement may keep the pass below waiting.
  self->UpdateLobbyDefaultView();
  co_await NextFrame();
  self->MustTriggerAfterEveryGetUserData();
}

void AfterRefresh::AutoCheckProgressByIdleGame() {
  if (const auto& idleGame = GetComponent<LobbyMode>()->idleGameUI) idleGame->AutoCheckProgress();
}

// ---- The pass

void AfterRefresh::MustTriggerAfterEveryGetUserData() {
  const LobbyPorts& ports = LobbyPorts::Current();
  const bool isProfilePending = FirstProfile::IsPending();
  UIPopManager& notices = UIPopManager::GetInstance();
  if (BattleDataCache::isEnteringBattle) return;
  if (notices.IsPopping() && !isProfilePending) return;
  RefreshCampaigns();
  if (CorePorts::Current().inTutorial()) return;
  if (ports.isShowingUnlock() && !isProfilePending) return;
  UpdateLobbyDefaultView();
  if (isProfilePending && FirstProfile::Open()) return;
  if (OpenForcedTutorial()) return;
  if (!ClientData::instance().HasFlag(ProjectConfig::TUTORIAL_FLAG_END)) return;
  ReminderPort::Current().start();
  QueueNotices();
  HandleArrival();
}

void AfterRefresh::RefreshCampaigns() {
  if (lobbyCampaignUI_) return lobbyCampaignUI_->SendMessage("RefreshUI");
  const Ref<Object>& place = GetComponent<LobbyMode>()->lobbyTopUI;
  auto& config = ConfigStringData::GetInstance();
  const std::string bundle = config.GetConfig("2_lobby_campaignUI_uiBundle");
  const std::string asset = config.GetConfig("2_lobby_campaignUI_uiAsset");
  if (place && FileManager::LoadUI(bundle, asset)) {
    lobbyCampaignUI_ = FileManager::OpenUI(bundle, asset, place.Get());
  }
}

// The card waits behind the curtain until the player has met her.
void AfterRefresh::UpdateLobbyDefaultView() {
  const bool hasMetHer = ClientData::instance().HasFlag(ProjectConfig::TUTORIAL_FLAG_END);
  LobbyDisplay& display = GetComponent<LobbyMode>()->Display();
  if (display.CG) display.CG->SetActive(hasMetHer);
  if (display.CVTrigger) display.CVTrigger->SetActive(hasMetHer);
  if (!hasMetHer) display.UpdateBG();
}

bool AfterRefresh::OpenForcedTutorial() {
  // Leaving the draw asks again.
  if (!LobbyMode::IsInLobby() || UIPorts::Current().isGachaOpen()) return false;
  for (const ForcedTutorial& tutorial : kForcedTutorials) {
    if (Contains(passedOver_, tutorial.asset) || !tutorial.Holds()) continue;
    if (TriggerTutorial(tutorial.asset)) return true;
    passedOver_.emplace_back(tutorial.asset);
  }
  return false;
}

// Also counts as having dealt with the arrival. False for one that has nothing to show.
bool AfterRefresh::TriggerTutorial(const char* uiName) {
  LobbyScreens& screens = GetComponent<LobbyMode>()->Screens();
  Object* screen = screens.OpenUI("tutorialforce", uiName, false, false, nullptr);
  if (!screen || !StoryPorts::Current().hasLesson(*screen)) {
    screens.ReleaseUI("tutorialforce", uiName);
    return false;
  }
  screen->SetActive(true);
  MySceneManager::LastScene() = MySceneManager::Type::LOBBY;
  return true;
}

void AfterRefresh::QueueNotices() {
  using Key = ClientConfigKey::ForString;
  const LobbyPorts& ports = LobbyPorts::Current();
  if (std::exchange(LobbyMode::isLevelUpAnimate, false))
    ports.queueLevelUp(LobbyMode::tmpLastLevel);
  if (IsFirstToday(Key::lastUpdate_announcement)) ports.queueAnnouncement();
  if (IsFirstToday(Key::lastUpdate_loginbonus)) ports.queueLoginBonus();
  ports.queueNotice();
  ports.queueBanners();
  UIPopManager::GetInstance().TriggerPOPUI("TriggerAfterEveryGetUserData");
}

// ---- The arrival from another scene

void AfterRefresh::HandleArrival() {
  MySceneManager::Type& lastScene = MySceneManager::LastScene();
  if (lastScene == MySceneManager::Type::LOBBY) return;
  const bool hasGoneOn = TriggerAfterBackLobby();
  const auto& idleGame = GetComponent<LobbyMode>()->idleGameUI;
  const bool isBusy =
      LobbyPorts::Current().isStoryRunning() || (idleGame && idleGame->IsCheckingProgress());
  if (!hasGoneOn && !isBusy) {
    LobbyDisplay& display = GetComponent<LobbyMode>()->Display();
    LobbyDisplay::autoPlayCV() ? display.CV() : display.ForceStopCV();
  }
  lastScene = MySceneManager::Type::LOBBY;
}

bool AfterRefresh::TriggerAfterBackLobby() {
  if (!std::exchange(LobbyMode::isBackLobby, false)) return false;
  if (MySceneManager::LastScene() != MySceneManager::Type::BATTLE) return false;
  return AfterBattle::ReturnToItsPlace();
}
