/*
 * Runs the package manager against a local server and checks what it downloads, keeps, opens and
 * lets go. The usual path is to initialize the manager, fetch the file sizes and then prepare all
 * packages, each step finished before the next. The manager's state is static, so the fixture
 * unloads everything after each test. The second fixture serves small packages made on the spot,
 * whose needs and forms are known exactly. The server can be told to misbehave, and its list of
 * requests shows what was really asked for.
 */
#include "core/CoreTest.h"
#include "core/PackageForTests.h"
#include "core/files/AssetBundleManager.h"
#include "core/files/LocalFileHandler.h"
#include "engine/objects/Object.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/packages/PackageCache.h"
#include "engine/packages/PackageManifest.h"
#include "localserver/LocalServer.h"

using AssetBundles::AssetBundleManager;
using AssetBundles::LoadedAssetBundle;

namespace {
class AssetBundleManagerTest : public CoreTest {
 protected:
  AssetBundleManagerTest() { AssetBundleManager::SetSourceAssetBundleURL(server.Address()); }
  // Loaded packages belong to the static manager and not to the fixture, so they would otherwise
  // carry over into the next test.
  ~AssetBundleManagerTest() override { AssetBundleManager::UnloadAllAssetBundle(); }

  static void Run(RoutineHandle routine) {
    EXPECT_TRUE(RunUntil([&] { return !routine.IsRunning(); }, 0.5f));
  }
  // The list of packages has to be there before sizes can be fetched. A test may call this again
  // after unloading, to see what is taken from the cache.
  static void Download() {
    Run(AssetBundleManager::Initialize());
    EXPECT_TRUE(AssetBundleManager::isInitDone());
    Run(StartRoutine(AssetBundleManager::FileSizeFetch()));
    Run(StartRoutine(AssetBundleManager::PrepareAllAssetBundle()));
  }
  // Counts exact matches since the server started, so the numbers add up over several downloads
  // within one test.
  long Asked(std::string_view address) const {
    auto asked = server.Asked();
    return std::count(asked.begin(), asked.end(), address);
  }
  // The error text is dropped here. A package that still waits for another counts as not loaded,
  // but one whose need has failed is handed out together with an error and counts as loaded.
  static bool IsLoaded(const std::string& name) {
    std::string error;
    return AssetBundleManager::GetLoadedAssetBundle(name, error);
  }

  LocalServer server;
};
}  // namespace

TEST_F(AssetBundleManagerTest, BringsEveryPackageOnce) {
  Run(AssetBundleManager::Initialize());
  Run(StartRoutine(AssetBundleManager::FileSizeFetch()));
  int count = AssetBundleManager::needToUpdateFileCount();
  EXPECT_GT(count, 0);
  EXPECT_GT(AssetBundleManager::needToUpdateFileSize(), 100000);

  Run(StartRoutine(AssetBundleManager::PrepareAllAssetBundle()));
  EXPECT_GT(AssetBundleManager::DownloadingMax(), count);
  EXPECT_EQ(AssetBundleManager::DownloadingCurrent(), AssetBundleManager::DownloadingMax() - 1);
  EXPECT_TRUE(IsLoaded("bg"));
  EXPECT_TRUE(AssetBundleManager::GetAsset<TextAsset>("sfx", "") == nullptr);
  // What came with the program is not downloaded.
  EXPECT_TRUE(IsLoaded("interface"));
  EXPECT_EQ(Asked("android/interface"), 0);
  EXPECT_EQ(Logged("[Skip] interface"), 1);
  EXPECT_EQ(Logged("[Update Check] bg "), 1);

  // Unloading empties the memory but not the cache: the second download finds nothing to update,
  // and bg has still been asked for only once.
  AssetBundleManager::UnloadAllAssetBundle();
  EXPECT_FALSE(IsLoaded("bg"));
  EXPECT_FALSE(Package::Find("bg"));
  Download();
  EXPECT_EQ(AssetBundleManager::needToUpdateFileCount(), 0);
  EXPECT_TRUE(IsLoaded("bg"));
  EXPECT_EQ(Asked("android/bg"), 1);
}

TEST_F(AssetBundleManagerTest, TriesAgainUntilEverythingHasCome) {
  // The list of packages fails twice and comes at the third request, hence 3 below. The file list
  // and bg are spoilt once each, hence 2.
  server.Misbehave({.path = "android/android", .times = 2, .status = 503});
  server.Misbehave({.path = "android/filelist", .nonsense = true});
  server.Misbehave({.path = "android/bg", .nonsense = true});
  server.Misbehave({.path = "android/sfx", .cut = true});
  Download();
  EXPECT_EQ(Asked("android/android"), 3);
  EXPECT_EQ(Asked("android/filelist"), 2);
  EXPECT_EQ(Asked("android/bg"), 2);
  EXPECT_TRUE(IsLoaded("bg"));
  EXPECT_TRUE(IsLoaded("sfx"));
  EXPECT_EQ(Logged("bg is not a valid asset bundle."), 1);
  EXPECT_EQ(Logged("Failed downloading bundle sfx from "), 1);
}

TEST_F(AssetBundleManagerTest, ReplacesAKeptPackageThatWasDamaged) {
  Download();
  AssetBundleManager::UnloadAllAssetBundle();
  // The kept package is overwritten where it lies. The next download has to notice this and fetch
  // bg again, which makes 1 + 1 = 2 requests.
  for (const auto& file : std::filesystem::recursive_directory_iterator(folder + "/packages/bg")) {
    WriteFile(file.path(), "no package");
  }
  Download();
  EXPECT_EQ(Asked("android/bg"), 2);
  EXPECT_TRUE(IsLoaded("bg"));
}

TEST_F(AssetBundleManagerTest, ForgetsTheOldListOfPackagesAtOnce) {
  Run(AssetBundleManager::Initialize());
  // The old list is dropped by the call itself and not when the routine ends. A package asked for
  // in between is refused with a message instead of being looked up in a stale list.
  RoutineHandle again = AssetBundleManager::Initialize();
  EXPECT_FALSE(AssetBundleManager::isInitDone());
  AssetBundleManager::LoadAssetBundle("bg");
  EXPECT_EQ(Logged("Please initialize AssetBundleManifest"), 1);
  Run(again);
  EXPECT_EQ(Asked("android/android"), 2);
}

namespace {
// Packages that are made for the test.
class PackageRulesTest : public AssetBundleManagerTest {
 protected:
  // The packages form a small net: screen needs art and voices, other needs art, and voices exists
  // only in the forms sd and hd. The base has already pointed the manager at its own server, so
  // the address is changed before initializing.
  PackageRulesTest() {
    PackageManifest manifest;
    auto add = [&](const std::string& name, std::vector<std::string> needs) {
      // Each package holds its own name as text, so a test can tell which one an asset came from.
      // The hash is taken from the very bytes that are served; with any other the package would
      // not match its entry in the manifest.
      std::string bytes = MakePackage({{"text/name.txt", name}});
      manifest.packages.push_back({name, PackageCache::HashOf(bytes), std::move(needs)});
      WriteFile(folder + "/content/served/android/" + name, bytes);
    };
    add("screen", {"art", "voices"});
    add("other", {"art"});
    add("art", {});
    add("voices.sd", {});
    add("voices.hd", {});
    // Written last, when add has filled the manifest. The manifest is served as a package too.
    WriteFile(folder + "/content/served/android/android",
              MakePackage({{"manifest/AssetBundleManifest.json", manifest.Write()}}));
    own.emplace(LocalServer::Options{.content = folder + "/content"});
    AssetBundleManager::SetSourceAssetBundleURL(own->Address());
    Run(AssetBundleManager::Initialize());
  }
  // Each call adds a reference, even when the package is loaded already, so it needs its own
  // unload.
  static void Load(const std::string& name) {
    AssetBundleManager::LoadAssetBundle(name);
    EXPECT_TRUE(RunUntil([&] { return IsLoaded(name); }));
  }

  // Started in the constructor's body, after the files are written. It is gone before the base
  // destructor runs, so unloading must not need the server.
  std::optional<LocalServer> own;
};
}  // namespace

// Two loads of screen need two unloads: 2 - 1 leaves it open, and the next one closes it. Its art
// stays, because other needs it as well, and goes only with other.
TEST_F(PackageRulesTest, KeepsAPackageUntilItsLastReferenceIsGone) {
  Load("screen");
  Load("screen");
  Load("other");
  EXPECT_TRUE(IsLoaded("art"));
  AssetBundleManager::UnloadAssetBundle("screen");
  EXPECT_TRUE(IsLoaded("screen"));
  AssetBundleManager::UnloadAssetBundle("screen");
  EXPECT_FALSE(IsLoaded("screen"));
  EXPECT_TRUE(IsLoaded("other"));
  EXPECT_TRUE(IsLoaded("art"));
  AssetBundleManager::UnloadAssetBundle("other");
  EXPECT_FALSE(IsLoaded("art"));

  // However often something was asked for, the return to the title leaves nothing.
  Load("screen");
  Load("screen");
  AssetBundleManager::UnloadAllAssetBundle();
  EXPECT_FALSE(Package::Find("screen"));
  EXPECT_FALSE(Package::Find("art"));
}

TEST_F(PackageRulesTest, ChoosesTheFormThatIsWanted) {
  AssetBundleManager::ActiveVariants() = {"hd"};
  Load("screen");
  EXPECT_TRUE(IsLoaded("voices.hd"));
  EXPECT_FALSE(IsLoaded("voices.sd"));
  AssetBundleManager::UnloadAllAssetBundle();

  // With no wish given, voices.sd is taken, which the manifest lists before voices.hd, and a
  // message says that the choice was not clear.
  AssetBundleManager::ActiveVariants().clear();
  Load("screen");
  EXPECT_TRUE(IsLoaded("voices.sd"));
  EXPECT_EQ(Logged("Ambigious asset bundle variant chosen"), 1);
}

TEST_F(PackageRulesTest, TakesAnAssetFromAPackageThatIsNotOpenYet) {
  auto text = std::make_shared<std::shared_ptr<TextAsset>>();
  Run(StartRoutine(AssetBundleManager::LoadAssetAsync("screen", "name", text)));
  ASSERT_TRUE(*text);
  EXPECT_EQ((*text)->text, "screen");
  own->Misbehave({.path = "android/other", .status = 404});
  // One package cannot be fetched and the other is not in the list. The text still holds the asset
  // from screen at first, so an empty result shows that a failure clears it.
  for (const char* package : {"other", "unknown"}) {
    Run(StartRoutine(AssetBundleManager::LoadAssetAsync(package, "name", text)));
    EXPECT_FALSE(*text);
  }
}

TEST_F(PackageRulesTest, CountsARequestThatMeetsThePackageOnItsWay) {
  // This load is not waited for, so art is still on its way when other asks for it too. Both
  // requests must count, or unloading screen would take art away from other.
  AssetBundleManager::LoadAssetBundle("screen");
  Load("other");
  AssetBundleManager::UnloadAssetBundle("screen");
  EXPECT_TRUE(IsLoaded("other"));
  AssetBundleManager::UnloadAssetBundle("other");
  EXPECT_FALSE(IsLoaded("art"));
}

TEST_F(PackageRulesTest, TakesAssetsAndScenesFromTheFormThatIsWanted) {
  AssetBundleManager::ActiveVariants() = {"hd"};
  auto text = std::make_shared<std::shared_ptr<TextAsset>>();
  // The plain name voices is not a package itself; it leads to voices.hd, while the message keeps
  // the name that was asked for.
  Run(StartRoutine(AssetBundleManager::LoadAssetAsync("voices", "name", text)));
  ASSERT_TRUE(*text);
  EXPECT_EQ((*text)->text, "voices.hd");
  EXPECT_EQ(Logged("[AssetBundleManager] Loading name from voices bundle"), 1);

  std::vector<std::string> scenes;
  SceneManager::SetSource([&](const std::string& name) {
    scenes.push_back(name);
    return &Object::Create(name);
  });
  AssetBundleManager::logMode() = AssetBundleManager::LogMode::JustErrors;
  // The package of the first scene cannot be fetched, so its scene must never reach the source;
  // only choir is noted.
  own->Misbehave({.path = "android/art", .status = 404});
  Run(StartRoutine(AssetBundleManager::LoadLevelAsync("art", "failed", LoadMode::Additive)));
  Run(StartRoutine(AssetBundleManager::LoadLevelAsync("voices", "choir", LoadMode::Additive)));
  EXPECT_EQ(scenes, std::vector<std::string>{"choir"});
  EXPECT_EQ(Logged("Loading choir"), 0);
  // The source refers to the local list of scenes, so it has to be taken away before the test
  // ends.
  SceneManager::SetSource({});
}

TEST_F(PackageRulesTest, WaitsForWhatAPackageNeeds) {
  // The delay makes the time between visible: other is open already but is not handed out until
  // art has come.
  own->Misbehave({.path = "android/art", .delay = 0.2});
  AssetBundleManager::LoadAssetBundle("other");
  EXPECT_TRUE(RunUntil([] { return Package::Find("other") != nullptr; }));
  EXPECT_FALSE(IsLoaded("other"));
  EXPECT_TRUE(RunUntil([] { return IsLoaded("other"); }));

  AssetBundleManager::UnloadAllAssetBundle();
  // Without clearing the cache, art would come from there and the 404 would never be met.
  PackageCache::Clear();
  own->Misbehave({.path = "android/art", .status = 404});
  AssetBundleManager::LoadAssetBundle("other");
  std::string error;
  // A need that failed does not keep other waiting forever: it is handed out with an error that
  // names the 404.
  EXPECT_TRUE(RunUntil([&] { return AssetBundleManager::GetLoadedAssetBundle("other", error); }));
  EXPECT_NE(error.find("404"), std::string::npos);
  // A name that is not in the manifest is turned down with a message.
  AssetBundleManager::LoadAssetBundle("../../outside");
  EXPECT_EQ(Logged("The content server has no package ../../outside"), 1);
}

TEST(SizeTextTest, ShowsTheLargestUnitThatFits) {
  // A unit is used from its full size on: 1536 / 1024 gives 1.5 KB, while 1023 stays in bytes. TB
  // is the last unit, so 2^52 becomes 4096 TB. The wide type is needed where the shift would
  // overflow an int, as 3 << 30 does.
  const std::pair<int64_t, const char*> cases[] = {
      {0, "0 B"},          {1023, "1023 B"},
      {1024, "1 KB"},      {1536, "1.5 KB"},
      {5 << 20, "5 MB"},   {int64_t{3} << 30, "3 GB"},
      {1 << 19, "512 KB"}, {int64_t{1} << 52, "4096 TB"},
  };
  for (const auto& [bytes, text] : cases) EXPECT_EQ(AssetBundles::SizeText(bytes), text);
}
