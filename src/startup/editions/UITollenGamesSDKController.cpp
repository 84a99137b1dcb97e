/*
 * Opens and closes the account screens and holds the game back in the meantime. OpenSDK takes the
 * hold before the client opens its screens, and a successful login or logout, a close or the
 * component's destruction releases it. All of them go through HoldGame, which acts only on a
 * change.
 */
#include "startup/editions/UITollenGamesSDKController.h"

#include <utility>

#include "core/scenes/AndroidBackManager.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(UITollenGamesSDKController);

namespace {
template <typename... Arguments>
auto CallOn(Ref<UITollenGamesSDKController> bridge,
            void (UITollenGamesSDKController::*callback)(Arguments...)) {
  return [bridge, callback](Arguments... arguments) {
    // The client may call back after the component is gone; the call is then dropped.
    if (bridge) ((*bridge).*callback)(arguments...);
  };
}
}  // namespace

void UITollenGamesSDKController::created() {
  if (!stays_) GetObject().Destroy();
}

void UITollenGamesSDKController::InitSDK(Client::Completion done) {
  Client::Instance().SetEnvironment(VuzevaZovazidu::SDK::SDKEnvironment::Production);
  Client::Instance().InitSDK(std::move(done));
}

void UITollenGamesSDKController::OpenSDK(Client::LoginCallback login, Client::LogoutCallback logout,
                                         Client::CloseCallback close) {
  HoldGame(true);
  // Each callback is replaced on its own, so a caller that passes one must release the hold itself
  // where needed.
  if (!login) login = CallOn(this, &UITollenGamesSDKController::LoginCB);
  if (!logout) logout = CallOn(this, &UITollenGamesSDKController::LogoutCB);
  if (!close) close = CallOn(this, &UITollenGamesSDKController::CloseCB);
  Client::Instance().OpenUI(std::move(login), std::move(logout), std::move(close));
}

void UITollenGamesSDKController::LoginCB(bool success, const std::string&) { LogoutCB(success); }

void UITollenGamesSDKController::LogoutCB(bool success) {
  if (!success) return;
  HoldGame(false);
  Client::Instance().CloseUI();
}

void UITollenGamesSDKController::CloseCB() { HoldGame(false); }

void UITollenGamesSDKController::HoldGame(bool holds) {
  // Repeated calls stop here, so each LockBack is matched by at most one unlockBack.
  if (std::exchange(holdsGame_, holds) == holds) return;
  if (cover_) cover_->SetActive(holds);
  if (holds) {
    backKey_ = AndroidBackManager::GetInstance();
    backKey_->LockBack();
  } else if (backKey_) {
    backKey_->unlockBack();
  }
}
