/*
 * Starts the account platform, opens its screens once it is ready, and loads the title when they
 * close; a failed start is reported instead.
 */
#include "startup/editions/AccountMode.h"

#include "core/scenes/MySceneManager.h"
#include "engine/objects/Object.h"
#include "startup/editions/UITollenGamesSDKController.h"
#include "startup/platform/Reply.h"

REGISTER_COMPONENT(AccountMode);

void AccountMode::started() {
  bridge_->InitSDK([self = Ref(this)](bool isReady, std::string problem) {
    if (self) self->OpenScreens(isReady, problem);
  });
}

void AccountMode::OpenScreens(bool isReady, const std::string& problem) {
  waiting_->SetActive(false);
  if (!isReady) return VuzevaZovazidu::SDK::ShowFailure("OperationFailed", problem);
  // After a logout they stay open, for the next login.
  auto stayOpen = [](bool) {};
  bridge_->OpenSDK({}, stayOpen, [bridge = bridge_] {
    // This callback replaces the bridge's own, so the hold on the game has to be released here.
    bridge->CloseCB();
    MySceneManager::SwitchScene(MySceneManager::Type::TITLE);
  });
}
