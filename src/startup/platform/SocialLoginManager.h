// Signing in through a provider's own program on the device. This edition has none, and sends
// players to the web login.
#pragma once

#include <functional>
#include <string>

#include "engine/objects/ComponentType.h"

namespace VuzevaZovazidu::SDK::ThirdParty {

class SocialLoginManager : public Component {
 public:
  using Completion = std::function<void(bool success, std::string idToken, std::string error)>;

  // Null where no scene has brought one.
  static SocialLoginManager* Instance() { return instance_.Get(); }

  void Initialize() {}
  // Never answers.
  void LoginGoogle(const std::string& webClientId, Completion completion) {}
  void LoginApple(Completion completion);

  void created() override;

 private:
  static inline Ref<SocialLoginManager> instance_;

  FIELDS(SocialLoginManager, Component)
};

}  // namespace VuzevaZovazidu::SDK::ThirdParty
