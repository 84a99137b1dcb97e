// Stands on screens that have buttons for the portal's pages, and hears what came of them: $value
// is the message to show, empty after a success.
#pragma once

#include "engine/objects/ComponentType.h"
#include "engine/objects/EventList.h"
#include "startup/portal/IPlatformSDKStrategy.h"

class UITemplateCard;

class PlatformSDKComponent : public Component {
 public:
  void OpenLoginPage();
  void OpenMemberCenterPage();
  void OpenBindingPage();
  void OpenTakeoverPage();
  void Logout();

  EventList loginCallback, memberCenterCallback, bindingPageCallback, takeoverPageCallback,
      logoutCallback;

  void enabled() override { HandleBindingReward(); }

 private:
  // Shows what binding the account earns, where it earns anything.
  void HandleBindingReward();
  IPlatformSDKStrategy::Callback Tell(EventList PlatformSDKComponent::*event);

  Ref<UITemplateCard> bindingReward;
  FIELDS(PlatformSDKComponent, Component, loginCallback, memberCenterCallback, bindingPageCallback,
         takeoverPageCallback, logoutCallback, bindingReward)
  OPERATIONS(PlatformSDKComponent, OpenLoginPage, OpenMemberCenterPage, OpenBindingPage,
             OpenTakeoverPage, Logout)
};
