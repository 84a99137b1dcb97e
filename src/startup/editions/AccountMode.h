// The first scene of an edition whose players sign in to the maker's own account platform. The
// title follows once its screens have closed, which they do after a login.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class UITollenGamesSDKController;

class AccountMode : public Component {
 public:
  void started() override;

 private:
  void OpenScreens(bool isReady, const std::string& problem);

  Ref<UITollenGamesSDKController> bridge_;
  // Shown until the platform's client has started.
  Ref<Object> waiting_;

  FIELDS(AccountMode, Component, bridge_, waiting_)
};
