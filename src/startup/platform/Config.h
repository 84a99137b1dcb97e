// Where the account platform is, and by which names it knows this game. The values are supplied to
// the build (content/settings.json).
#pragma once

#include <string>
#include <string_view>

#include "engine/values/Fields.h"

namespace VuzevaZovazidu::SDK {

enum class SDKEnvironment { Dev, Production };
constexpr std::string_view kSDKEnvironmentNames[] = {"dev", "production"};
constexpr auto& NamesOf(SDKEnvironment) { return kSDKEnvironmentNames; }

class Config {
 public:
  struct EnvironmentConfig {
    // Ends in "/".
    std::string API_BASE_URL;
    bool DEBUG_LOG;
    std::string WEB_LOGIN_URL;
    // The root of the platform's web site; ends in "/".
    std::string SITE_URL;
  };

  static SDKEnvironment CurrentEnvironment();
  static void SetEnvironment(SDKEnvironment environment);

  static const EnvironmentConfig& Dev();
  static const EnvironmentConfig& Production();
  static const EnvironmentConfig& Current();

  static const std::string& API_BASE_URL() { return Current().API_BASE_URL; }
  static const std::string& WEB_LOGIN_URL() { return Current().WEB_LOGIN_URL; }
  static bool DEBUG_LOG() { return Current().DEBUG_LOG; }
};

// What a template leaves empty is the build's.
struct GameConfig {
  std::string gameId, deepLinkScheme;

  const std::string& GameId() const;
  const std::string& DeepLinkScheme() const;

  FIELDS(GameConfig, void, gameId, deepLinkScheme)
};

// What the client and its screens keep from one run to the next.
namespace PreferenceKeys {
// In the protected store.
constexpr std::string_view AccessToken = "pf_access_token", RefreshToken = "pf_refresh_token",
                           LocalGuestToken = "pf_local_guest_token";
constexpr std::string_view DisplayName = "pf_display_name", Email = "pf_email",
                           PlatformUserId = "pf_platform_user_id",
                           LocalGameAccountId = "pf_local_game_account_id";
constexpr std::string_view UiLanguage = "pf_ui_lang", UiAcceptUserTreaty = "pf_ui_acceptUserTreaty";
}  // namespace PreferenceKeys

}  // namespace VuzevaZovazidu::SDK
