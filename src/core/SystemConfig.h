// The server settings: where the game server is, and a few switches. The title downloads them anew
// at each start.
#pragma once

#include <string>
#include <string_view>

#include "engine/loop/Routine.h"
#include "engine/values/OrderedMap.h"

class SystemConfig {
 public:
  using Settings = OrderedMap<std::string, std::string>;

  static SystemConfig& instance();
  // The next use makes a new instance; what was downloaded stays until there is something newer.
  static void Reset();

  // Reads the settings when they have not been read yet.
  const Settings& global();
  void Load();

  // Downloads the settings, and tries again until it succeeds.
  static Routine LoadConfigFromURL();

  static std::string GetProductID() { return product_id; }
  // The name under which the configuration folder keeps the settings of that version.
  static std::string GetPath(std::string_view game_version, std::string_view product_id,
                             std::string_view langTag, std::string_view proxyIndex);
  // The settings of a build that downloads none.
  static Settings GenerateConfig(std::string_view settingName);
  // Writes a file of settings, ready for the configuration folder, below "GlobalFile". Empty texts
  // leave the setting as the build key has it.
  static void GenerateConfigForAutoBuild(std::string_view game_version, std::string_view product_id,
                                         std::string_view langTag, std::string_view key,
                                         std::string_view address, std::string_view port,
                                         std::string_view protocol, std::string_view proxyIndex);

  // Given at the program's start: the keys of the settings' name and content, the address of the
  // configuration folder (with a slash at its end), and that of the test servers.
  static std::string pathKey, dataKey, config_url_root, test_server_address;
  // Off: the settings are those of the file "Global.txt".
  static bool LoadFromURL;
  static constexpr const char* config_file_name = "Global.txt";
  static constexpr const char* config_default_generate_key = "moraine_prod";
  static constexpr const char* product_id = "kx27_jp_android";

 private:
  bool isLoad_ = false;
  Settings global_;
};
