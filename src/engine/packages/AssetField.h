// Lets authored fields hold assets: a member `std::shared_ptr<AudioClip> clip` is written as
// "package/name" and reads none where no open package has that asset. Copies share the asset.
#pragma once

#include "engine/packages/Package.h"
#include "engine/values/Fields.h"

template <IsAsset T>
struct ValueTraits<std::shared_ptr<T>> {
  static bool Read(std::shared_ptr<T>& asset, JsonCursor& json) {
    if (json.TakeNull()) return asset.reset(), true;
    std::string path;
    if (!json.Read(path)) return false;
    if (checkAsset && !path.empty()) {
      std::string problem = checkAsset(T::kAssetKind, path);
      if (!problem.empty()) json.Report(problem);
      return true;
    }
    asset = path.empty() ? nullptr : LoadAsset<T>(path);
    return true;
  }
  // An asset does not know where it came from.
  static void Write(const std::shared_ptr<T>&, std::string& json) { json += "null"; }
};
