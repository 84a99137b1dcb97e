// Brings the content packages of the game: art, sound, screens and scripts. The download scene
// drives it in this order:
//
//   AssetBundleManager::SetSourceAssetBundleURL(address);
//   co_await *AssetBundleManager::Initialize();
//   co_await AssetBundleManager::FileSizeFetch();
//   ...                            // ask the player when needToUpdateFileCount() is above 0
//   co_await AssetBundleManager::PrepareAllAssetBundle();
//
// From then on every package stays open, and screens take what they need without waiting. Whatever
// fails is tried again after a pause until it succeeds.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/packages/Package.h"

class PackageManifest;
class PackageRequest;

namespace AssetBundles {

class AssetBundleLoadOperation;

struct LoadedAssetBundle {
  std::shared_ptr<Package> m_AssetBundle;
  int m_ReferencedCount = 1;
};

// The component gives it a step in each frame.
class AssetBundleManager : public Component {
 public:
  // One entry of the list by which the size of a download is known before it begins.
  struct AssetBundleFileInfo {
    std::string filename;
    int64_t size = 0;
    int64_t crc = 0;
    FIELDS(AssetBundleFileInfo, void, filename, size, crc)
  };

  // ---- The download.
  // Where the packages of all platforms lie, with a slash at its end.
  static void SetSourceAssetBundleURL(std::string_view address);
  // Asks for the manifest anew; the operation is done when it has come.
  static std::shared_ptr<AssetBundleLoadOperation> Initialize();
  static bool isInitDone();
  // Finds out how much there is to download.
  static Routine FileSizeFetch();
  static int needToUpdateFileCount();
  static int64_t needToUpdateFileSize();
  // Opens every package, and downloads those that this device lacks.
  static Routine PrepareAllAssetBundle();
  // How many packages there are, how many have come, and the share of the latest, 0 to 1.
  static int DownloadingMax();
  static int DownloadingCurrent();
  static float DownloadingCurrentProg();

  // ---- Packages.
  // Opens a package and all that it needs. Each further request adds a reference.
  static void LoadAssetBundle(std::string_view name);
  static void UnloadAssetBundle(std::string_view name);
  // Whatever the references. Packages that came with the program stay.
  static void UnloadAllAssetBundle();
  // Null until the package and all that it needs have come. `error` tells what went wrong, also
  // when only a package that it needs is missing.
  static const LoadedAssetBundle* GetLoadedAssetBundle(std::string_view name, std::string& error);

  // At once; none when no open package has that asset.
  template <IsAsset T>
  static std::shared_ptr<T> GetAsset(std::string_view package, std::string_view asset) {
    std::shared_ptr<Package> open = asset.empty() ? nullptr : FindOpen(package);
    return open ? open->Load<T>(asset) : nullptr;
  }

  // Of packages that come in several forms ("voices.hd"), the forms wanted, best first.
  static std::vector<std::string>& ActiveVariants();

  void frame() override;

 private:
  static std::shared_ptr<Package> FindOpen(std::string_view package);

  FIELDS(AssetBundleManager, Component)
};

// Something that takes some frames; `co_await *operation` waits for it.
class AssetBundleLoadOperation : public Waiter {
 public:
  virtual bool IsDone() const = 0;
  // Advances it; false when that is no longer needed.
  virtual bool Update() = 0;

 private:
  bool IsOver() override { return IsDone(); }
};

// The folder of this platform's packages.
struct Utility {
  static constexpr const char* GetPlatformName() { return "android"; }
};

// "1.5 KB"
std::string SizeText(int64_t bytes);

}  // namespace AssetBundles
