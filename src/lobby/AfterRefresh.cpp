/*
 * Once the account has been refreshed, ShowLobby lets the idle game check its progress, clears the
 * curtain and marks the hall as shown; after that the pass can run in full. The pass is a chain of
 * early returns in order of priority, from a battle being entered through popups, tutorial, first
 * profile and lessons down to the notices and the arrival from another scene. Panels and display
 * are reached through the LobbyMode component on the same object, and three flags carry the state
 * from one pass to the next.
 */
#include "lobby/AfterRefresh.h"

#include <utility>

#include "battle/rules/BattleDataCache.h"
#include "core/Ports.h"
#include "core/files/FileManager.h"
#include "core/scenes/MySceneManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "core/settings/ConfigStringData.h"
#include "core/settings/ProjectConfig.h"
#include "engine/objects/Object.h"
#include "lobby/AfterBattle.h"
#include "lobby/FirstProfile.h"
#include "lobby/IdleGamePanel.h"
#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyLessons.h"
#include "lobby/LobbyMode.h"
#include "lobby/MainInfo.h"
#include "lobby/ports/NoticePorts.h"
#include "lobby/ports/ReminderPorts.h"
#include "lobby/ports/StoryPorts.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "net/ServerAPI.h"
#include "net/ServerUtil.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/Ports.h"
#include "ui/framework/screens/UILoading.h"
#include "ui/framework/screens/UIPopManager.h"

REGISTER_COMPONENT(AfterRefresh);

namespace {

constexpr float kClearSeconds = 1.45f;

// Whether it is the first time in the server's day, which it then no longer is.
bool IsFirstToday(const char* key) {
  if (ClientConfig::AlreadyWatched(key)) return false;
  ClientConfig::Set(key, ServerUtil::serverTime().ToString("yyyy-MM-dd"));
  return true;
}

}  // namespace

// ---- From the refresh to the pass

void AfterRefresh::TriggerUpdateUserData() {
  // The cover is captured by the callback, so the screen stays covered for as long as the request
  // keeps that callback.
  ServerAPI::GetUserData({}, {.needRetryWhenFailed = true},
                         [self = Ref(this), cover = UILoading::Cover()] {
                           // The player may have left before the answer came.
                           if (self) self->GetUserDataCB();
                         });
}

void AfterRefresh::GetUserDataCB() {
  isEnterUpdateFinish = true;
  ReminderPorts::Current().start();
  StartRoutine(ShowLobby());
}

// Ends with the lobby, wherever the player has gone.
Routine AfterRefresh::ShowLobby() {
  co_await NextFrame();
  LobbyMode& lobby = *GetComponent<LobbyMode>();
  // This copy of the reference is held across the wait. If the panel is destroyed meanwhile, the
  // condition counts that as finished instead of waiting for good.
  if (const Ref<IdleGamePanel> idleGame = lobby.idleGameUI) {
    idleGame->AutoCheckProgress();
    co_await Until([idleGame] { return !idleGame || !idleGame->IsCheckingProgress(); });
  }
  // What has opened is announced from here on, ahead of any lesson.
  hasLookedAhead_ = true;
  // The fade is not awaited, so the profile and the character are set up while the curtain is
  // still clearing.
  lobby.Blocker().FadeToClear(kClearSeconds);
  co_await NextFrame();
  if (lobby.ProfileUI) lobby.ProfileUI->SetActive(true);
  co_await NextFrame();
  lobby.Display().InitializeLobbyChar();
  // An announcement may keep the pass below waiting.
  UpdateLobbyDefaultView();
  co_await NextFrame();
  // Passes asked for earlier stop at the isHallShown_ check, so the call below is the first that
  // can get further.
  isHallShown_ = true;
  MustTriggerAfterEveryGetUserData();
}

void AfterRefresh::AutoCheckProgressByIdleGame() {
  if (const auto& idleGame = GetComponent<LobbyMode>()->idleGameUI) idleGame->AutoCheckProgress();
}

bool AfterRefresh::MayLeadOn() const {
  const auto& idleGame = GetComponent<LobbyMode>()->idleGameUI;
  // True until ShowLobby has seen the first check through, and later again while a check runs.
  // Without an idle game it is false from the start.
  return idleGame && (!hasLookedAhead_ || idleGame->IsCheckingProgress());
}

// ---- The pass

void AfterRefresh::MustTriggerAfterEveryGetUserData() {
  // Reminders start ahead of the checks, so even a pass that comes too early starts them.
  ReminderPorts::Current().start();
  if (!isHallShown_) return;
  const NoticePorts& ports = NoticePorts::Current();
  // A pending first profile outranks notices: it lets the pass through both the popup check and
  // the unlock check, which would otherwise end it.
  const bool isProfilePending = FirstProfile::IsPending();
  UIPopManager& notices = UIPopManager::GetInstance();
  if (BattleDataCache::isEnteringBattle) return;
  if (notices.IsPopping() && !isProfilePending) return;
  // This stands before the tutorial check, so the campaigns are brought up to date even when the
  // pass ends there.
  RefreshCampaigns();
  if (CorePorts::Current().inTutorial()) return;
  if (ports.isShowingUnlock() && !isProfilePending) return;
  UpdateLobbyDefaultView();
  // When the screen cannot be opened the pass goes on, so a missing screen does not hold back
  // lessons and notices.
  if (isProfilePending && FirstProfile::Open()) return;
  if (GetObject().GetOrAdd<LobbyLessons>().TriggerTutorial()) return;
  // Returning here also skips HandleArrival, so the last scene stays unhandled for a later pass.
  if (!ClientData::instance().HasFlag(ProjectConfig::TUTORIAL_FLAG_END)) return;
  QueueNotices();
  HandleArrival();
}

void AfterRefresh::RefreshCampaigns() {
  // An open panel is only told to refresh. Otherwise each pass tries again to open it, until both
  // its place and its bundle are there.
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

bool AfterRefresh::IsLevelUntold() {
  const auto& profile = ClientData::instance().myProfile;
  const std::optional<int> told = LobbyMode::toldLevel();
  // A told level of 11 with a profile at 12 gives true, 12 with 12 gives false. A missing profile
  // or told level also counts as nothing to tell.
  return profile && told && *told < profile->GetLevel();
}

void AfterRefresh::QueueNotices() {
  using Key = ClientConfigKey::ForString;
  const NoticePorts& ports = NoticePorts::Current();
  // While an answer is dealt with, what it has brought is still to be shown.
  const bool isOpen = UILoading::Count() == 0 && GetObject().GetOrAdd<LobbyLessons>().LiesOpen();
  hasNews_ = !isOpen;
  if (isOpen && IsLevelUntold()) ports.queueLevelUp(*LobbyMode::toldLevel());
  // isOpen must be tested first. IsFirstToday stores the date as it answers, so asking it too
  // early would use up the day with nothing shown.
  if (isOpen && IsFirstToday(Key::lastUpdate_announcement)) ports.queueAnnouncement();
  if (isOpen && IsFirstToday(Key::lastUpdate_loginbonus)) ports.queueLoginBonus();
  ports.queueNotice();
  if (isOpen) ports.queueBanners();
  UIPopManager::GetInstance().TriggerPOPUI("TriggerAfterEveryGetUserData");
}

// ---- The arrival from another scene

void AfterRefresh::HandleArrival() {
  // This is a reference, so the assignment at the end reaches the scene manager and later passes
  // return on the next line.
  MySceneManager::Type& lastScene = MySceneManager::LastScene();
  if (lastScene == MySceneManager::Type::LOBBY) return;
  // This has to run before lastScene is overwritten, because it reads the same value to recognise
  // a return from battle.
  const bool hasGoneOn = TriggerAfterBackLobby();
  const auto& idleGame = GetComponent<LobbyMode>()->idleGameUI;
  const bool isBusy =
      StoryPorts::Current().isStoryRunning() || (idleGame && idleGame->IsCheckingProgress());
  if (!hasGoneOn && !isBusy) {
    LobbyDisplay& display = GetComponent<LobbyMode>()->Display();
    LobbyDisplay::autoPlayCV() ? display.CV() : display.ForceStopCV();
  }
  lastScene = MySceneManager::Type::LOBBY;
}

bool AfterRefresh::TriggerAfterBackLobby() {
  // The mark is taken down even if the next line turns the return away, so it never leads to a
  // second one.
  if (!std::exchange(LobbyMode::isBackLobby, false)) return false;
  if (MySceneManager::LastScene() != MySceneManager::Type::BATTLE) return false;
  return AfterBattle::ReturnToItsPlace();
}
