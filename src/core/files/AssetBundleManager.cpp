/*
 * Downloads the game's packages, opens them and counts their references. Initialize fetches the
 * manifest, which names the packages and their hashes; until it is there, LoadAssetBundle only
 * logs an error. After that, LoadAssetBundle puts a package and its dependencies into the
 * requests, and the frame loop moves the finished ones on to the loaded packages or to the errors.
 * GetLoadedAssetBundle reads those two, while the Prepare routines wait for the requests to run
 * out and try failed ones again. All of this shares the one State that Current() returns.
 */
#include "core/files/AssetBundleManager.h"

#include <algorithm>
#include <limits>
#include <map>
#include <optional>
#include <set>

#include "core/files/LocalFileHandler.h"
#include "core/time/RetryPause.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/files/Files.h"
#include "engine/files/SafePath.h"
#include "engine/loop/FrameLoop.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/packages/PackageManifest.h"
#include "engine/packages/PackageRequest.h"
#include "engine/values/Random.h"
#include "engine/values/TextFormat.h"
#include "engine/web/WebRequest.h"

namespace AssetBundles {
namespace {

// The list of all packages is a package too, and has the platform's name.
const std::string kManifest = Utility::GetPlatformName();
const std::string kFileList = "filelist";
// The name under which Initialize starts the manifest routine, and by which it and
// UnloadAllAssetBundle stop it.
constexpr std::string_view kManifestRoutine = "AssetBundleManager.Initialize";

using FileList = std::vector<AssetBundleFileInfo>;

struct State {
  AssetBundleManager::LogMode logMode = AssetBundleManager::LogMode::All;
  std::string baseDownloadingURL;
  std::string manifestPackage = kManifest;
  std::vector<std::string> activeVariants;
  std::vector<std::string> first;
  // The content server's, and that of what came with the program.
  std::shared_ptr<PackageManifest> manifest, localManifest;

  // Finish moves a package from the requests to here or to the errors. GetLoadedAssetBundle hands
  // out pointers into this map, which hold only until the package is unloaded.
  std::map<std::string, LoadedAssetBundle> loaded;
  std::map<std::string, PackageRequest> requests;
  // The further references to packages that are still on their way.
  std::map<std::string, int> waiting;
  // An entry stays until the package is tried again. PlaceOf relies on that to pass over a
  // built-in copy that failed.
  std::map<std::string, std::string> errors;
  // By the name of the package that needs them, with the variants already chosen.
  std::map<std::string, std::vector<std::string>> dependencies;

  // The latest last.
  std::vector<std::shared_ptr<const void>> recent;

  int downloadingMax = 0, downloadingCurrent = 0;
  float downloadingCurrentProg = 0;
  // Since the download last got further than it had ever been.
  RetryPause pause;
  int failedTries = 0;
  // The largest number of loaded packages since CountFrom(0). UnloadAllAssetBundle leaves it
  // alone, so that merely loading the same packages again does not count as progress.
  size_t mostLoaded = 0;

  // The content server's; none until it has come.
  std::optional<FileList> newInfos;
  int needToUpdateFileCount = 0;
  int64_t needToUpdateFileSize = 0;
};
State& Current() { return Singleton<State>(); }

// So that no web cache between us and the server answers in its place.
std::string PastCaches(const std::string& address) {
  return address + "?R=" + std::to_string(Random::Shared().Range(0, 99999));
}

std::string BuiltInFolder() { return BuiltInContent::Folder() + "/" + kManifest; }

void Note(const std::string& text) {
  AssetBundleManager::Log(AssetBundleManager::LogType::Info, text);
}

// ---- Tries

RealSeconds PauseAfterFailure() {
  // FailedTries() shows this number. It grows with each pause, not with each package that failed.
  ++Current().failedTries;
  return Current().pause.Next();
}

void CountFrom(size_t loaded) {
  Current().pause = {};
  Current().failedTries = 0;
  Current().mostLoaded = loaded;
}

// ---- Requests

void Start(const std::string& name, const std::string& address, const std::string& hash) {
  // The old error goes, so that GetLoadedAssetBundle does not report it for the new try. The
  // further references start from none as well.
  Current().errors.erase(name);
  Current().waiting.erase(name);
  Current().requests.try_emplace(name, name, address, hash);
}

// Where the package is to be had: beside the program while the server has no other version of it,
// unless that copy has turned out to be damaged.
std::string PlaceOf(const std::string& name, const std::string& hash) {
  State& state = Current();
  // Without a built-in manifest each package comes from the server.
  bool hasCopy = state.localManifest && state.localManifest->Hash(name) == hash;
  auto copy = SafePath(BuiltInFolder(), name);
  if (hasCopy && copy && !state.errors.contains(name)) {
    LogInfo("[Skip] " + name + " HASH:" + hash);
    return *copy;
  }
  LogInfo("[Update Check] " + name + " HASH:" + hash);
  return PastCaches(state.baseDownloadingURL + name);
}

// False when the package is there or on its way already.
bool LoadAssetBundleInternal(const std::string& name) {
  State& state = Current();
  if (auto loaded = state.loaded.find(name); loaded != state.loaded.end()) {
    // Only the package itself gains a reference here: the false keeps LoadAssetBundle from going
    // through the dependencies again.
    ++loaded->second.m_ReferencedCount;
    return false;
  }
  if (state.requests.contains(name)) {
    // The package has no count yet, so Finish adds these. One request and two further calls make a
    // count of 3.
    ++state.waiting[name];
    return false;
  }
  std::string hash = state.manifest->Hash(name);
  if (hash.empty()) {
    LogError("The content server has no package " + name);
    // No error is kept for such a package. Prepare would otherwise try it again in each round and
    // never succeed, as the manifest does not change in between.
    state.errors.erase(name);
    return false;
  }
  // PlaceOf has to look before Start runs, since Start erases the error that tells of a damaged
  // copy.
  Start(name, PlaceOf(name, hash), hash);
  return true;
}

// Of the packages "voices.hd" and "voices.sd", the one whose form is wanted most.
std::string RemapVariantName(const std::string& name) {
  const std::vector<std::string>& wanted = Current().activeVariants;
  auto baseOf = [](const std::string& text) { return text.substr(0, text.find('.')); };
  // The position in the wanted list; a form that is not in it gets the list's size and so comes
  // last. With "hd" and "sd" wanted, "voices.hd" has rank 0, "voices.sd" 1 and "voices.low" 2.
  auto rankOf = [&](const std::string& text) {
    std::string form = text.substr(text.find('.') + 1);
    return std::find(wanted.begin(), wanted.end(), form) - wanted.begin();
  };
  std::vector<std::string> forms = Current().manifest->NamesWithVariant();
  std::erase_if(forms, [&](const std::string& form) { return baseOf(form) != baseOf(name); });
  // A package without variants keeps its name.
  if (forms.empty()) return name;
  auto best = std::min_element(forms.begin(), forms.end(),
                               [&](const auto& a, const auto& b) { return rankOf(a) < rankOf(b); });
  // Even the best form is not a wanted one. Among equal ranks min_element takes the first, so the
  // order of the manifest decides.
  if (rankOf(*best) == std::ssize(wanted)) {
    LogWarning(
        "Ambigious asset bundle variant chosen because there was no matching active variant: " +
        *best);
  }
  return *best;
}

// Goes one level deep: it does not look up what a dependency needs in turn, so the manifest's
// answer has to name that too.
void LoadDependencies(const std::string& name) {
  std::vector<std::string> needed = Current().manifest->AllDependencies(name);
  if (needed.empty()) return;
  for (std::string& dependency : needed) dependency = RemapVariantName(dependency);
  // Kept after the variants are chosen, because GetLoadedAssetBundle and UnloadAssetBundle look
  // the packages up by these names.
  Current().dependencies.try_emplace(name, needed);
  for (const std::string& dependency : needed) LoadAssetBundleInternal(dependency);
}

// Empty when the package has come.
std::string ProblemOf(const std::string& name, const PackageRequest& request) {
  if (request.GetOutcome() != WebRequest::Outcome::Success) {
    return Format("Failed downloading bundle {0} from {1}: {2}", name, request.Address(),
                  request.Error());
  }
  return request.GetPackage() ? "" : name + " is not a valid asset bundle.";
}

void Finish(const std::string& name, const PackageRequest& request) {
  State& state = Current();
  std::string problem = ProblemOf(name, request);
  if (problem.empty()) {
    LogInfo("Downloading " + name + " is done");
    // One reference for the call that started the request, and one for each call that came while
    // it was on its way.
    state.loaded[name] = {request.GetPackage(), 1 + state.waiting[name]};
    // The manifest's own package may yet turn out to be of no use.
    bool isFurther = name != state.manifestPackage && state.loaded.size() > state.mostLoaded;
    // After 12 loaded packages and an UnloadAllAssetBundle, the tries go on being counted until
    // the 13th is there.
    if (isFurther) CountFrom(state.loaded.size());
  } else {
    LogWarning(problem);
    state.errors[name] = problem;
  }
  // Stays one below the maximum: of 5 packages it shows 4 at the most. Dependencies that finish
  // move it on too, though the maximum does not include them.
  state.downloadingCurrent = std::min(state.downloadingCurrent + 1, state.downloadingMax - 1);
}

// Runs in the Requests phase of the frame loop. Finish starts no new request, so the map changes
// only through the erase below.
const InPhase finishRequests(FramePhase::Requests, [] {
  State& state = Current();
  for (auto i = state.requests.begin(); i != state.requests.end();) {
    auto& [name, request] = *i;
    bool isDone = request.IsDone();
    // With several requests under way, the last one in the order of names decides what is shown.
    state.downloadingCurrentProg = request.Progress();
    if (isDone) Finish(name, request);
    i = isDone ? state.requests.erase(i) : std::next(i);
  }
});

// ---- The manifest

std::shared_ptr<PackageManifest> ReadBuiltInManifest() {
  auto package = Package::OpenFile(kManifest, BuiltInFolder() + "/" + kManifest);
  if (package) return package->Load<PackageManifest>(PackageManifest::kAssetName);
  LogInfo("Failed to load AssetBundle!");
  return nullptr;
}

// With any other the download would end well, and the game have nothing to show.
bool IsUsable(const PackageManifest* manifest) {
  return manifest && !manifest->packages.empty() &&
         std::ranges::none_of(manifest->packages, [](const PackageManifest::Entry& entry) {
           // LoadAssetBundleInternal takes an empty hash to mean that the server lacks the
           // package, so such an entry could never be loaded.
           return entry.name.empty() || entry.hash.empty();
         });
}

// Tries until a usable manifest has come. Meanwhile isInitDone() is false and LoadAssetBundle
// turns calls away.
Routine FetchManifest() {
  // Preparing by an old list would miss what is new.
  Current().manifest = nullptr;
  const std::string name = Current().manifestPackage;
  while (true) {
    Note("Loading Asset Bundle Manifest: " + name);
    // Both have to go before Start: an old package would be taken for the new one, and try_emplace
    // would keep an old request instead of making another.
    Current().loaded.erase(name);
    Current().requests.erase(name);
    // The hash stays empty, since hashes are only known from the manifest that is being fetched
    // here.
    Start(name, PastCaches(Current().baseDownloadingURL + name), "");
    co_await Until([&name] { return !Current().requests.contains(name); });

    std::string error;
    if (const LoadedAssetBundle* bundle = AssetBundleManager::GetLoadedAssetBundle(name, error)) {
      auto manifest = bundle->m_AssetBundle->Load<PackageManifest>(PackageManifest::kAssetName);
      if (IsUsable(manifest.get())) {
        Current().manifest = std::move(manifest);
        co_return;
      }
      error = "The list of packages is empty or damaged";
    }
    LogError("[" + name + "] " + error);
    co_await PauseAfterFailure();
  }
}

// ---- The file list

// The list of what this device has: kept from the last download, or of what came with the program.
FileList ReadLastInfos() {
  FileList list;
  std::string kept = LocalFileHandler::instance().Load(kFileList + "_" + kManifest, false);
  if (!kept.empty() && ReadJson(std::move(kept), list)) return list;
  // A text that could not be read to its end may have left some entries behind.
  list.clear();
  // When the program came without a list, this one is empty and all packages count as new.
  ReadJson(ReadFile(BuiltInFolder() + "/" + kFileList).value_or("[]"), list);
  return list;
}

// PrepareAllAssetBundle calls this only after everything has come. A download that was broken off
// therefore leaves the old list in place.
void SaveNewInfos() {
  if (!Current().newInfos) return;
  // Without it the next start counts too much to download. That is no reason not to play.
  LocalFileHandler::instance().TrySave(WriteJson(*Current().newInfos), kFileList + "_" + kManifest,
                                       false);
}

// Needs newInfos to be set. Files are compared by their crc alone, so one that only changed its
// name is not counted.
void CountWhatIsNew() {
  State& state = Current();
  std::set<int64_t> known;
  for (const AssetBundleFileInfo& info : ReadLastInfos()) known.insert(info.crc);
  state.needToUpdateFileCount = 0;
  state.needToUpdateFileSize = 0;
  for (const AssetBundleFileInfo& info : *state.newInfos) {
    if (known.contains(info.crc)) continue;
    ++state.needToUpdateFileCount;
    // What still fits into the sum. A size beyond it is cut down to it, and a negative one counts
    // as 0, so the total neither overflows nor shrinks.
    int64_t room = std::numeric_limits<int64_t>::max() - state.needToUpdateFileSize;
    state.needToUpdateFileSize += std::clamp<int64_t>(info.size, 0, room);
  }
  LogInfo("[Total Size]:" + SizeText(state.needToUpdateFileSize) +
          " [count]:" + std::to_string(state.needToUpdateFileCount));
}

void RetryFailed() {
  // Goes through a copy, because LoadAssetBundle erases entries from the errors while this loop
  // runs.
  for (const auto& [name, error] : std::map(Current().errors)) {
    AssetBundleManager::LoadAssetBundle(name);
  }
}

}  // namespace

// ---------------------------------------------------------------------------------------------

void AssetBundleManager::SetSourceAssetBundleURL(std::string_view address) {
  // The address has to end with a slash, as the platform's name is put right behind it.
  Current().baseDownloadingURL = std::string(address) + kManifest + "/";
}

std::string& AssetBundleManager::BaseDownloadingURL() { return Current().baseDownloadingURL; }

std::string AssetBundleManager::GetStreamingAssetsPath() {
#ifdef __ANDROID__
  return BuiltInContent::Folder();
#else
  return "file://" + BuiltInContent::Folder();
#endif
}

RoutineHandle AssetBundleManager::Initialize() { return Initialize(kManifest); }

RoutineHandle AssetBundleManager::Initialize(std::string manifestPackage) {
  Current().manifestPackage = std::move(manifestPackage);
  // A new start forgets the tries and the progress of the one before.
  CountFrom(0);
  // Read once and then kept; after a failure the next Initialize tries again.
  if (!Current().localManifest) Current().localManifest = ReadBuiltInManifest();
  // Two such routines at once would erase each other's request for the manifest package.
  StopRoutine(kManifestRoutine);
  return StartRoutine(FetchManifest(), kManifestRoutine);
}

void AssetBundleManager::AssetBundleManifestObject(std::shared_ptr<PackageManifest> manifest) {
  Current().manifest = std::move(manifest);
}

bool AssetBundleManager::isInitDone() { return Current().manifest != nullptr; }

Routine AssetBundleManager::FileSizeFetch() {
  Current().needToUpdateFileCount = 0;
  Current().needToUpdateFileSize = 0;
  while (true) {
    // The address is made anew for each try, with another random number.
    WebRequest request = WebRequest::Get(PastCaches(Current().baseDownloadingURL + kFileList));
    request.Send();
    co_await Until([&request] { return request.IsDone(); });
    FileList list;
    if (request.Succeeded() && ReadJson(request.TakeBody(), list)) {
      Current().newInfos = std::move(list);
      co_return CountWhatIsNew();
    }
    LogWarning("The list of packages did not come: " + request.Error());
    co_await PauseAfterFailure();
  }
}

int AssetBundleManager::needToUpdateFileCount() { return Current().needToUpdateFileCount; }
int64_t AssetBundleManager::needToUpdateFileSize() { return Current().needToUpdateFileSize; }

std::vector<std::string>& AssetBundleManager::FirstAssetBundles() { return Current().first; }

Routine AssetBundleManager::PrepareFirstAssetBundle() {
  if (!isInitDone()) co_return;
  // Prepare has already paused before it returns false, so this loop needs no pause of its own.
  while (!co_await Prepare(FirstAssetBundles())) {
  }
}

Routine AssetBundleManager::PrepareAllAssetBundle() {
  if (!isInitDone()) co_return;
  // The names are asked for again in each round, as the manifest may be a new one by then.
  while (!co_await Prepare(Current().manifest->Names())) {
    // The content may have been updated meanwhile, and no package have its old digest ever again.
    // What has come and still holds is opened again from the device.
    UnloadAllAssetBundle();
    // Comes after the unloading, which empties the requests and would take this one along.
    co_await FetchManifest();
    co_await FileSizeFetch();
  }
  SaveNewInfos();
}

// Loads the packages and tries failed ones again, up to three rounds in all; false when errors
// remain. The names are a copy, so the list stays the same while this waits, even if
// FirstAssetBundles() is changed.
RoutineOf<bool> AssetBundleManager::Prepare(std::vector<std::string> names) {
  Current().downloadingMax = static_cast<int>(names.size());
  Current().downloadingCurrent = 0;
  // Downloads come one at a time. Where there is nothing to download, several open side by side.
  bool isAllHere = Current().newInfos && needToUpdateFileCount() == 0;
  // The limit is tested before each name, not for its dependencies: a package with three new ones
  // puts four requests on their way at once.
  size_t atOnce = isAllHere ? 8 : 1;
  for (const std::string& name : names) {
    while (Current().requests.size() >= atOnce) co_await NextFrame();
    LoadAssetBundle(name);
  }
  constexpr int kRounds = 3;
  for (int round = 1;; ++round) {
    while (!Current().requests.empty()) co_await NextFrame();
    // Looks at the errors of all packages, including those that were asked for elsewhere.
    if (Current().errors.empty()) co_return true;
    co_await PauseAfterFailure();
    // Rounds 1 and 2 end with a new try, round 3 gives up. The pause comes first even then, for
    // the sake of the callers' loops.
    if (round == kRounds) co_return false;
    RetryFailed();
  }
}

int AssetBundleManager::DownloadingMax() { return Current().downloadingMax; }
int AssetBundleManager::DownloadingCurrent() { return Current().downloadingCurrent; }
float AssetBundleManager::DownloadingCurrentProg() { return Current().downloadingCurrentProg; }
int AssetBundleManager::FailedTries() { return Current().failedTries; }

// ---------------------------------------------------------------------------------------------

void AssetBundleManager::LoadAssetBundle(const std::string& name) {
  Note("Loading Asset Bundle : " + name);
  if (!isInitDone()) {
    return LogError(
        "Please initialize AssetBundleManifest by calling AssetBundleManager.Initialize()");
  }
  if (LoadAssetBundleInternal(name)) LoadDependencies(name);
}

// Waits until the package can be used or has failed, and returns its name with the variant chosen.
// The name comes back in either case, so the caller has to ask GetLoadedAssetBundle how it ended.
RoutineOf<std::string> AssetBundleManager::Open(std::string package, std::string wanted) {
  Note("Loading " + wanted + " from " + package + " bundle");
  const std::string name = isInitDone() ? RemapVariantName(package) : package;
  LoadAssetBundle(name);
  std::string error;
  co_await Until([&] {
    // The last condition ends the wait for a package that was never requested, such as one that
    // the manifest lacks: it gets no error and would never be loaded.
    return GetLoadedAssetBundle(name, error) || !error.empty() || Current().requests.empty();
  });
  co_return name;
}

void AssetBundleManager::LogFailure(const std::string& package, const std::string& error) {
  LogError("[" + package + "] " + error + " ");
}

Routine AssetBundleManager::LoadLevelAsync(std::string package, std::string scene, LoadMode mode) {
  package = co_await Open(package, scene);
  std::string error;
  // With an empty error the package was not requested, which LoadAssetBundle has logged already.
  if (!GetLoadedAssetBundle(package, error)) {
    if (!error.empty()) LogError(error);
    co_return;
  }
  AsyncOperation loading = SceneManager::Load(scene, mode);
  co_await Until([loading] { return loading.IsDone(); });
}

// Null with an empty error means that something is still on its way or was not asked for; null
// with a text means that the package failed. A package together with a text means that one of its
// dependencies failed.
const LoadedAssetBundle* AssetBundleManager::GetLoadedAssetBundle(const std::string& name,
                                                                  std::string& error) {
  State& state = Current();
  auto failed = [&](const std::string& package) {
    auto found = state.errors.find(package);
    if (found != state.errors.end()) error = found->second;
    return found != state.errors.end();
  };
  error.clear();
  auto loaded = state.loaded.find(name);
  if (failed(name) || loaded == state.loaded.end()) return nullptr;
  if (auto needed = state.dependencies.find(name); needed != state.dependencies.end()) {
    for (const std::string& dependency : needed->second) {
      // A failed dependency does not hold the package back: it is returned with the dependency's
      // error, and the remaining ones are not looked at.
      if (failed(dependency)) break;
      if (!state.loaded.contains(dependency)) return nullptr;
    }
  }
  return &loaded->second;
}

void AssetBundleManager::UnloadAssetBundle(const std::string& name) {
  State& state = Current();
  auto release = [&state](const std::string& package) {
    auto loaded = state.loaded.find(package);
    // The package goes with its last reference: a count of 3 takes three releases, and a package
    // that is not loaded is passed over.
    if (loaded == state.loaded.end() || --loaded->second.m_ReferencedCount > 0) return;
    state.loaded.erase(loaded);
    Note(package + " has been unloaded successfully");
  };
  release(name);
  auto needed = state.dependencies.extract(name);
  if (needed.empty()) return;
  for (const std::string& dependency : needed.mapped()) release(dependency);
}

// Holds a reference to the 32 assets used last, so that they outlive their other owners for a
// while.
void AssetBundleManager::KeepForAWhile(std::shared_ptr<const void> asset) {
  constexpr size_t kMost = 32;
  auto& recent = Current().recent;
  auto known = std::find(recent.begin(), recent.end(), asset);
  // A new asset pushes out the oldest when the list is full. One that is known already only moves
  // to the end, and no other is dropped for it.
  if (known == recent.end() && recent.size() == kMost) known = recent.begin();
  if (known != recent.end()) recent.erase(known);
  recent.push_back(std::move(asset));
}

void AssetBundleManager::UnloadAllAssetBundle() {
  // Has to come first: the routine would take its vanished request for a failure and ask again.
  // The manifest itself stays, so isInitDone() does not change here.
  StopRoutine(kManifestRoutine);
  State& state = Current();
  state.recent.clear();
  state.loaded.clear();
  state.dependencies.clear();
  state.requests.clear();
  state.errors.clear();
}

std::vector<std::string>& AssetBundleManager::ActiveVariants() { return Current().activeVariants; }

AssetBundleManager::LogMode& AssetBundleManager::logMode() { return Current().logMode; }

void AssetBundleManager::Log(LogType type, std::string_view text) {
  std::string line = "[AssetBundleManager] " + std::string(text);
  // Errors are logged in any mode, the rest only in the mode All.
  if (type == LogType::Error) {
    LogError(line);
  } else if (logMode() == LogMode::All) {
    LogInfo(line);
  }
}

std::string SizeText(int64_t bytes) {
  constexpr const char* kUnits[] = {"B", "KB", "MB", "GB", "TB"};
  double size = static_cast<double>(bytes);
  size_t unit = 0;
  // Stops at the last unit, however large the number. 1023 gives "1023 B", and 1536 is divided
  // once and gives "1.5 KB".
  for (; size >= 1024 && unit + 1 < std::size(kUnits); ++unit) size /= 1024;
  return Format("{0:0.##} {1}", size, kUnits[unit]);
}

}  // namespace AssetBundles
