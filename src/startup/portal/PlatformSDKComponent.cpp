#include "startup/portal/PlatformSDKComponent.h"

#include "core/settings/ConfigIntData.h"
#include "core/settings/ProjectConfig.h"
#include "masterdata/items/Stuff.h"
#include "startup/portal/PlatformSDKManager.h"
#include "ui/framework/cells/UITemplateCard.h"

REGISTER_COMPONENT(PlatformSDKComponent);

using This = PlatformSDKComponent;

void This::OpenLoginPage() { PlatformSDKManager::OpenLoginPage(Tell(&This::loginCallback)); }
void This::OpenMemberCenterPage() {
  PlatformSDKManager::OpenMemberCenterPage(Tell(&This::memberCenterCallback));
}
void This::OpenBindingPage() {
  PlatformSDKManager::OpenBindingPage(Tell(&This::bindingPageCallback));
}
void This::OpenTakeoverPage() {
  PlatformSDKManager::OpenTakeoverPage(Tell(&This::takeoverPageCallback));
}
void This::Logout() { PlatformSDKManager::Logout(Tell(&This::logoutCallback)); }

IPlatformSDKStrategy::Callback This::Tell(EventList This::*event) {
  return [self = Ref(this), event](std::string error) {
    if (self) ((*self).*event).Invoke(self->GetObject(), error);
  };
}

void This::HandleBindingReward() {
  if (!bindingReward) return;
  constexpr int kNone = -1;
  const std::string edition = ProjectConfig::SYMBOL;
  ConfigIntData& settings = ConfigIntData::GetInstance();
  const int item = settings.GetConfig("binding_reward_ItemID_" + edition, kNone);
  const int amount = settings.GetConfig("binding_reward_ItemAmount_" + edition, 0);
  bindingReward->SetActive(item != kNone);
  if (item != kNone) bindingReward->Setup(0, Stuff(item, amount));
}
