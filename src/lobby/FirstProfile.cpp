/*
 * Opens the screen for the first profile, sends what was entered and closes the screen behind a
 * fade. The screen gets a callback that starts Save, and Save goes on to Leave only when the
 * request has succeeded.
 */
#include "lobby/FirstProfile.h"

#include "core/scenes/CoRoutineHub.h"
#include "core/scenes/TrackLogController.h"
#include "lobby/AfterRefresh.h"
#include "lobby/IdleGamePanel.h"
#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyMode.h"
#include "lobby/MainInfo.h"
#include "lobby/ProfileRequest.h"
#include "lobby/ports/StoryPorts.h"
#include "model/ClientData.h"
#include "model/account/UserInfoPrivate.h"
#include "ui/framework/screens/UILoading.h"

namespace {

constexpr float kFadeSeconds = 1.45f;

// Closes the screen in the dark, unless a story has begun that hides it.
Routine Leave(Ref<Object> screen) {
  auto cover = UILoading::Cover();
  LobbyMode::instance->Refresh().AutoCheckProgressByIdleGame();
  const auto& isStoryRunning = StoryPorts::Current().isStoryRunning;
  co_await Until([isStoryRunning, idleGame = LobbyMode::instance->idleGameUI] {
    return isStoryRunning() || !idleGame || !idleGame->IsCheckingProgress();
  });
  // A forced quest has led into a battle.
  if (!screen) co_return;
  if (isStoryRunning()) {
    screen->SetActive(false);
    co_return;
  }
  // The cover must go before the fade, or it would hide it. The earlier returns drop it by leaving
  // the scope.
  cover.reset();
  LobbyMode::instance->Blocker().FadeToBlack(kFadeSeconds, [screen] {
    if (screen) screen->SetActive(false);
    LobbyMode::instance->Blocker().FadeToClear(kFadeSeconds);
  });
}

Routine Save(ProfileRequest request, Ref<Object> screen) {
  // After a failed request the screen stays open.
  if (!co_await request.Send()) co_return;
  TrackLogController::GetInstance().LogEvent({TrackLogType::character});
  co_await Leave(screen);
}

}  // namespace

bool FirstProfile::IsPending() {
  const auto& own = ClientData::instance().myProfilePrivate;
  // While the private profile is not loaded, nothing counts as pending.
  return own && !own->isChangedProfileFirst && MainInfo::IsCleared(3);
}

bool FirstProfile::IsOpen() {
  const Object* screen = LobbyMode::instance->Screens().GetUI("lobbyui1", "ChangeProfileFirst");
  // Leave deactivates the screen and does not destroy it, so its existence alone does not mean
  // that it is open.
  return screen && screen->IsActive();
}

bool FirstProfile::Open() {
  const Ref<Object> screen =
      LobbyMode::instance->Screens().OpenUI("lobbyui1", "ChangeProfileFirst", true);
  if (!screen) return false;
  StoryPorts::Current().editFirstProfile(*screen, [screen](ProfileRequest request) {
    request.isFirst = true;
    // The hub runs the routine, not the screen, which is deactivated on the way.
    CoRoutineHub::GetInstance().StartRoutine(Save(std::move(request), screen));
  });
  return true;
}
