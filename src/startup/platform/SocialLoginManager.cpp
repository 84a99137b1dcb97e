#include "startup/platform/SocialLoginManager.h"

#include "engine/objects/Object.h"

namespace VuzevaZovazidu::SDK::ThirdParty {

REGISTER_COMPONENT(SocialLoginManager);

void SocialLoginManager::created() {
  if (instance_) return GetObject().Destroy();
  instance_ = this;
  GetObject().KeepAcrossScenes();
}

void SocialLoginManager::LoginApple(Completion completion) {
  if (completion) completion(false, "", "Apple 原生登入在此平台未啟用 (需在 iOS 環境下)");
}

}  // namespace VuzevaZovazidu::SDK::ThirdParty
