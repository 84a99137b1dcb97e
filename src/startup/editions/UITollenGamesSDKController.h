// The bridge from the game to the screens of the maker's own account platform (startup/platform).
// While those are open the game's screens take no touches, and the back key does nothing.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"
#include "startup/platform/VuzevaZovaziduSDK.h"

class AndroidBackManager;

class UITollenGamesSDKController : public Component {
 public:
  using Client = VuzevaZovazidu::SDK::VuzevaZovaziduSDK;

  void InitSDK(Client::Completion done);
  // For a callback that is not given, the one below stands in.
  void OpenSDK(Client::LoginCallback login = {}, Client::LogoutCallback logout = {},
               Client::CloseCallback close = {});

  // A success closes the account screens.
  void LoginCB(bool success, const std::string& token);
  void LogoutCB(bool success);
  void CloseCB();

  void created() override;
  void destroyed() override { HoldGame(false); }

 private:
  void HoldGame(bool holds);

  // Only in an edition with the account platform; everywhere else its object destroys itself.
  bool stays_ = false;
  // Lies under the account screens and takes all touches.
  Ref<Object> cover_;
  bool holdsGame_ = false;
  Ref<AndroidBackManager> backKey_;

  FIELDS(UITollenGamesSDKController, Component, stays_, cover_)
};
