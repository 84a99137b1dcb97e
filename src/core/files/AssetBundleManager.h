// Brings the content packages of the game: art, sound, screens and scripts. The download scene
// drives it in this order:
//
//   using AssetBundles::AssetBundleManager;
//   AssetBundleManager::SetSourceAssetBundleURL(address);
//   co_await AssetBundleManager::Initialize();
//   co_await AssetBundleManager::FileSizeFetch();
//   ...                            // ask the player when needToUpdateFileCount() is above 0
//   co_await AssetBundleManager::PrepareAllAssetBundle();
//
// From then on every package stays open, and screens take what they need without waiting. Whatever
// fails is tried again after a pause until it succeeds; FailedTries tells when to stop waiting.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/loop/Routine.h"
#include "engine/objects/Scene.h"
#include "engine/packages/Package.h"
#include "engine/values/Fields.h"

class PackageManifest;

namespace AssetBundles {

struct LoadedAssetBundle {
  std::shared_ptr<Package> m_AssetBundle;
  int m_ReferencedCount = 1;
};

// One entry of the list by which the size of a download is known before it begins.
struct AssetBundleFileInfo {
  std::string filename;
  int64_t size = 0;
  int64_t crc = 0;

  FIELDS(AssetBundleFileInfo, void, filename, size, crc)
};

class AssetBundleManager {
 public:
  // ---- The download.
  // Where the packages of all platforms lie, with a slash at its end.
  static void SetSourceAssetBundleURL(std::string_view address);
  // The same for this platform's alone.
  static std::string& BaseDownloadingURL();
  // The address of what came with the program.
  static std::string GetStreamingAssetsPath();
  // Fetches the list of packages anew; it has come when this ends. It lies in a package that has
  // the platform's name, unless another is given.
  static RoutineHandle Initialize();
  static RoutineHandle Initialize(std::string manifestPackage);
  // Puts a list in the place of the content server's.
  static void AssetBundleManifestObject(std::shared_ptr<PackageManifest> manifest);
  static bool isInitDone();
  // Finds out how much there is to download.
  static Routine FileSizeFetch();
  static int needToUpdateFileCount();
  static int64_t needToUpdateFileSize();
  // Opens every package, and downloads those that this device lacks.
  static Routine PrepareAllAssetBundle();
  // The same for a few that are needed before all others. This edition names none.
  static Routine PrepareFirstAssetBundle();
  static std::vector<std::string>& FirstAssetBundles();
  // How many packages there are, how many have come, and the share of the latest, 0 to 1.
  static int DownloadingMax();
  static int DownloadingCurrent();
  static float DownloadingCurrentProg();
  // How often the download has had to pause since it last got further.
  static int FailedTries();

  // ---- Packages.
  // At once; none when no open package of that name has the asset.
  template <IsAsset T>
  static std::shared_ptr<T> GetAsset(std::string_view package, std::string_view asset) {
    std::shared_ptr<Package> open = asset.empty() ? nullptr : Package::Find(package);
    std::shared_ptr<T> found = open ? open->Load<T>(asset) : nullptr;
    constexpr bool kIsSmall =
        T::kAssetKind == AssetKind::Sound || T::kAssetKind == AssetKind::Template;
    if (found && kIsSmall) KeepForAWhile(found);
    return found;
  }
  // The latest of these stay in memory, so that what comes again and again, a click or a hit, is
  // not read anew each time.
  static void KeepForAWhile(std::shared_ptr<const void> asset);
  // Opens a package and all that it needs. Each further request adds a reference.
  static void LoadAssetBundle(const std::string& name);
  static void UnloadAssetBundle(const std::string& name);
  // Whatever the references. What came with the program stays.
  static void UnloadAllAssetBundle();
  // Null until the package and all that it needs have come. `error` tells what went wrong, also
  // when only something that it needs is missing.
  static const LoadedAssetBundle* GetLoadedAssetBundle(const std::string& name, std::string& error);
  // Of packages that come in several forms ("voices.hd"), the forms wanted, best first.
  static std::vector<std::string>& ActiveVariants();

  // ---- What lies in a package that may not be open yet. The package stays open.
  // `loaded` stays empty when the asset cannot be had.
  template <IsAsset T>
  static Routine LoadAssetAsync(std::string package, std::string asset,
                                std::shared_ptr<std::shared_ptr<T>> loaded) {
    package = co_await Open(package, asset);
    std::string error;
    bool isThere = GetLoadedAssetBundle(package, error);
    if (!isThere && !error.empty()) LogFailure(package, error);
    *loaded = isThere ? GetAsset<T>(package, asset) : nullptr;
  }
  // Nothing changes when the package cannot be had.
  static Routine LoadLevelAsync(std::string package, std::string scene, LoadMode mode);

  // ---- The log.
  enum class LogMode { All, JustErrors };
  enum class LogType { Info, Warning, Error };
  static LogMode& logMode();
  static void Log(LogType type, std::string_view text);

 private:
  // Answers the name of the form that was chosen, once it has come or failed.
  static RoutineOf<std::string> Open(std::string package, std::string wanted);
  static void LogFailure(const std::string& package, const std::string& error);
  // False when some are still missing after a few rounds.
  static RoutineOf<bool> Prepare(std::vector<std::string> names);
};

// The folder of this platform's packages.
struct Utility {
  static constexpr const char* GetPlatformName() { return "android"; }
};

// "1.5 KB"
std::string SizeText(int64_t bytes);

}  // namespace AssetBundles
