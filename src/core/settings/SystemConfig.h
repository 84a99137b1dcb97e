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
  static Settings GenerateConfig();
  // Supplied to the build: the keys of the settings' name and of their content, and the address of
  // the folder where they lie, with a slash at its end.
  static const std::string& pathKey();
  static const std::string& dataKey();
  static const std::string& config_url_root();
  // Off: the settings are those of the file "Global.txt".
  static bool LoadFromURL;
  static constexpr const char* config_file_name = "Global.txt";
  static constexpr const char* product_id = "kx27_jp_android";

 private:
  bool isLoad_ = false;
  Settings global_;
};
