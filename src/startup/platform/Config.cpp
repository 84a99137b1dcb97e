/*
 * Holds the addresses of both platform environments and the choice between them, taken from the
 * settings built into the game. The choice is shared by all callers and changes only through
 * SetEnvironment.
 */
#include "startup/platform/Config.h"

#include "engine/Singleton.h"
#include "engine/packages/BuiltInContent.h"

namespace VuzevaZovazidu::SDK {
namespace {

Config::EnvironmentConfig Supplied(std::string_view api, std::string_view site, bool isDebug) {
  const std::string& root = BuiltInContent::Setting(site);
  // The file name is appended as it stands, so the setting has to end with a slash: "site/" gives
  // "site/login.html".
  return {BuiltInContent::Setting(api), isDebug, root + "login.html", root};
}

struct Environments {
  // Applies until SetEnvironment is called.
  SDKEnvironment current = SDKEnvironment::Dev;
  Config::EnvironmentConfig dev = Supplied("platform_dev_api_url", "platform_dev_site_url", true);
  Config::EnvironmentConfig production = Supplied("platform_api_url", "platform_site_url", false);
};

}  // namespace

SDKEnvironment Config::CurrentEnvironment() { return Singleton<Environments>().current; }

void Config::SetEnvironment(SDKEnvironment environment) {
  Singleton<Environments>().current = environment;
}

const Config::EnvironmentConfig& Config::Dev() { return Singleton<Environments>().dev; }

const Config::EnvironmentConfig& Config::Production() {
  return Singleton<Environments>().production;
}

const Config::EnvironmentConfig& Config::Current() {
  // Any value other than Production gets the Dev addresses.
  return CurrentEnvironment() == SDKEnvironment::Production ? Production() : Dev();
}

const std::string& GameConfig::GameId() const {
  // A value set on the object wins over the built-in one.
  return gameId.empty() ? BuiltInContent::Setting("platform_game_id") : gameId;
}

const std::string& GameConfig::DeepLinkScheme() const {
  return deepLinkScheme.empty() ? BuiltInContent::Setting("platform_link_scheme") : deepLinkScheme;
}

}  // namespace VuzevaZovazidu::SDK
