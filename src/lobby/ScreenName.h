// The package and the asset of a lobby screen, as data and the configuration name them.
#pragma once

#include <string>
#include <string_view>

struct ScreenName {
  // By the configuration's `key` + "_uiBundle" and `key` + "_uiAsset".
  static ScreenName ByKey(const std::string& key);

  bool IsComplete() const { return !bundle.empty() && !asset.empty(); }
  // Whether a package of the game holds it. Whatever leads to a screen that is not there hides.
  bool Exists() const;

  std::string bundle, asset;
};

// What "#" in front of a name says. A name of the other kind stands without it.
enum class Hash { IsLiteral, IsConfigKey };
std::string ResolveName(std::string_view name, Hash hash);
