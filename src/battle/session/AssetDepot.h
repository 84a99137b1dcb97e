// Where the lane battle gets its figures, effects and voices. An id such as "fx/hit" names its own
// package; any other is looked for in the caller's.
#pragma once

#include <memory>
#include <string>

#include "core/files/AssetBundleManager.h"

namespace RBattleSystem::Client {

class AssetDepot {
 public:
  struct Name {
    std::string package, asset;
  };
  static Name Resolve(const std::string& defaultPackage, const std::string& id);

  // Null where there is none.
  template <IsAsset T>
  static std::shared_ptr<T> GetAssetWithID(const std::string& defaultPackage,
                                           const std::string& id) {
    const auto [package, asset] = Resolve(defaultPackage, id);
    if (package.empty() || asset.empty()) return nullptr;
    return AssetBundles::AssetBundleManager::GetAsset<T>(package, asset);
  }
};

}  // namespace RBattleSystem::Client
