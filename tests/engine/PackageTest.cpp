/*
 * Builds small zip archives in memory and checks how packages open them, look up assets by kind
 * and name, download them and cache them. MakePackage turns pairs of names and texts into archive
 * bytes, which the tests open directly, from a file or through a PackageRequest that Finish polls
 * until it is done. The fixture gives the program a persistent folder of its own and gathers log
 * lines, and puts both settings back afterwards. The last test needs no archive and sends a
 * manifest through its own writer and reader.
 */
#include <gtest/gtest.h>
#include <zip.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <future>
#include <thread>
#include <vector>

#include "OwnFolder.h"
#include "engine/Log.h"
#include "engine/WebServerForTests.h"
#include "engine/files/Files.h"
#include "engine/packages/Package.h"
#include "engine/packages/PackageCache.h"
#include "engine/packages/PackageManifest.h"
#include "engine/packages/PackageRequest.h"

namespace fs = std::filesystem;

namespace {
using Files = std::vector<std::pair<std::string, std::string>>;

// Goes by way of a temporary file, whose process id keeps test programs running side by side
// apart. A leftover file is removed first, since ZIP_CREATE would otherwise open it and add to it.
std::string MakePackage(const Files& files) {
  fs::path file = fs::temp_directory_path() / ("package" + std::to_string(getpid()));
  fs::remove(file);
  zip_t* archive = zip_open(file.c_str(), ZIP_CREATE, nullptr);
  for (const auto& [name, text] : files) {
    // With 0 as the last argument of zip_source_buffer the text is neither copied nor freed.
    // libzip reads it in zip_close, so the caller's strings must live until then.
    zip_file_add(archive, name.c_str(), zip_source_buffer(archive, text.data(), text.size(), 0), 0);
  }
  zip_close(archive);
  std::ifstream stream(file, std::ios::binary);
  std::string bytes(std::istreambuf_iterator<char>(stream), {});
  fs::remove(file);
  return bytes;
}

// Shows what a loadable type brings along: a kAssetKind, here the one found under "effect/", and a
// FromAsset that returns null for contents it refuses.
struct Melody {
  std::string notes;
  static constexpr AssetKind kAssetKind = AssetKind::Effect;
  static std::shared_ptr<Melody> FromAsset(AssetBytes bytes) {
    if (bytes.data == "noise") return nullptr;
    return std::make_shared<Melody>(Melody{bytes.data});
  }
};

class PackageTest : public testing::Test {
 protected:
  void SetUp() override {
    SetLogSink([this](LogLevel, std::string_view text) { log.emplace_back(text); });
    earlierFolder = PersistentFolder();
    SetPersistentFolder(folder);
  }
  void TearDown() override {
    SetPersistentFolder(earlierFolder);
    // The sink captured this fixture, so it has to be replaced before the fixture is destroyed.
    SetLogSink({});
  }
  // Gives up after 10000 rounds of at least 1 ms, so a request that hangs fails after some ten
  // seconds instead of blocking the run.
  void Finish(PackageRequest& request) {
    for (int i = 0; i < 10000 && !request.IsDone(); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_TRUE(request.IsDone());
  }

  const OwnFolder own;
  // Refers into own, which therefore has to be declared before it.
  const std::string& folder = own.path;
  std::string earlierFolder;
  std::vector<std::string> log;
};
}  // namespace

TEST_F(PackageTest, GivesAssetsByKindAndName) {
  auto package = Package::OpenBytes("town/quay", MakePackage({{"text/sign.txt", "No fishing"},
                                                              {"effect/sign.json", "la"},
                                                              {"effect/bad.json", "noise"}}));
  ASSERT_TRUE(package);
  EXPECT_EQ(package->Load<TextAsset>("sign")->text, "No fishing");
  EXPECT_EQ(LoadAsset<Melody>("town/quay/sign")->notes, "la");
  EXPECT_FALSE(package->Load<PackageManifest>("sign"));
  // The package is called "town/quay", so "town" alone finds nothing, and neither does a name
  // without a package.
  EXPECT_FALSE(LoadAsset<TextAsset>("town/sign"));
  EXPECT_FALSE(LoadAsset<TextAsset>("sign"));
  // Names come sorted, without folder and ending. "bad" is among them because listing does not
  // build the asset.
  EXPECT_EQ(package->Names(AssetKind::Effect), (std::vector<std::string>{"bad", "sign"}));
  EXPECT_TRUE(log.empty());
  EXPECT_FALSE(package->Load<Melody>("bad"));
  EXPECT_FALSE(package->Load<Melody>("bad"));
  // Two failed loads leave one line in the log; the misses further up left none.
  EXPECT_EQ(log.size(), 1u);
}

TEST_F(PackageTest, AssetsAreSharedAndOutliveTheirPackage) {
  auto package = Package::OpenBytes("songs", MakePackage({{"effect/tune.json", "la"}}));
  auto first = package->Load<Melody>("tune");
  EXPECT_EQ(first, package->Load<Melody>("tune"));
  auto newer = Package::OpenBytes("songs", MakePackage({{"effect/tune.json", "lo"}}));
  // Of two open packages with one name the newer answers, and once it is gone the older one does
  // again, with the very object it gave before.
  EXPECT_EQ(LoadAsset<Melody>("songs/tune")->notes, "lo");
  newer.reset();
  EXPECT_EQ(LoadAsset<Melody>("songs/tune"), first);
  package.reset();
  EXPECT_FALSE(Package::Find("songs"));
  EXPECT_EQ(first->notes, "la");
}

// A sound or a picture, which is only read when it is wanted.
struct Score {
  AssetFile file;
  static constexpr AssetKind kAssetKind = AssetKind::Sound;
  static std::shared_ptr<Score> FromAsset(AssetBytes bytes) {
    return std::make_shared<Score>(Score{std::move(bytes.file)});
  }
};

TEST_F(PackageTest, LargeFilesAreReadBesideTheFrameAndAfterTheirPackageIsGone) {
  const std::string notes(100000, 'a');
  const std::string bytes = MakePackage({{"sound/tune.ogg", notes}});
  fs::create_directories(folder);
  const std::string file = folder + "/songs";
  std::ofstream(file, std::ios::binary) << bytes;
  for (const bool isFile : {false, true}) {
    auto package = isFile ? Package::OpenFile("songs", file) : Package::OpenBytes("songs", bytes);
    const auto score = package->Load<Score>("tune");
    EXPECT_TRUE(notes.starts_with(score->file.Start()));
    EXPECT_LT(score->file.Start().size(), notes.size());
    package.reset();
    // The path is gone before Read is called, so the score itself must hold on to whatever it
    // reads from.
    if (isFile) fs::remove(file);
    EXPECT_EQ(std::async(std::launch::async, [&] { return score->file.Read(); }).get(), notes);
  }
}

TEST_F(PackageTest, DamagedBytesReadAsMissing) {
  std::string bytes = MakePackage({{"text/a.txt", std::string(5000, 'a') + "b"}});
  // A zip archive keeps its directory at the end, so half of one cannot be opened.
  EXPECT_FALSE(Package::OpenBytes("cut", bytes.substr(0, bytes.size() / 2)));
  EXPECT_FALSE(Package::OpenBytes("empty", ""));
  EXPECT_FALSE(Package::OpenFile("gone", folder + "/gone"));
  for (size_t i = 0; i < bytes.size(); ++i) {
    std::string changed = bytes;
    // Flips four bits of one byte per round, so the byte is sure to differ. Some of these archives
    // may still open, so no result is expected, just that nothing crashes.
    changed[i] = static_cast<char>(changed[i] ^ 0x55);
    if (auto package = Package::OpenBytes("changed", changed)) package->Load<TextAsset>("a");
  }
}

TEST_F(PackageTest, DownloadsOnceAndChecksWhatItKeeps) {
  std::string bytes = MakePackage({{"text/sign.txt", "Welcome"}});
  std::string hash = PackageCache::HashOf(bytes);
  int served = 0;
  WebServerForTests web;
  web.server.Get("/town", [&](const httplib::Request&, httplib::Response& response) {
    ++served;
    response.set_content(bytes, "application/zip");
  });
  web.Start();
  // The outcome tells of the transfer alone: it is Success even where the hash does not fit and
  // GetPackage gives null.
  auto ask = [&](const std::string& wantedHash) {
    PackageRequest request("a/../town", web.Address("/town?R=7"), wantedHash);
    Finish(request);
    EXPECT_EQ(request.GetOutcome(), WebRequest::Outcome::Success);
    return request.GetPackage();
  };

  EXPECT_EQ(ask(hash)->Load<TextAsset>("sign")->text, "Welcome");
  EXPECT_TRUE(ask(hash));
  EXPECT_EQ(served, 1) << "the second came from the cache";

  // One more byte at the end is enough to change the digest. The temporary stream closes with this
  // statement, so the byte is in the file before the next request looks.
  std::ofstream(PackageCache::Find("a/../town", hash), std::ios::app) << "x";
  EXPECT_TRUE(ask(hash));
  EXPECT_EQ(served, 2) << "the damaged one was fetched anew";

  EXPECT_FALSE(ask(std::string(64, '0'))) << "what has another digest is not opened";
  EXPECT_TRUE(ask("")) << "the manifest has no hash";
  // Served for the first request, after the damage, for the wrong hash and for the request without
  // one.
  EXPECT_EQ(served, 4);
}

TEST_F(PackageTest, ReadsThePackagesBesideTheProgram) {
  std::string bytes = MakePackage({{"text/sign.txt", "Welcome"}});
  std::string file = PackageCache::Store("x", PackageCache::HashOf(bytes), bytes);
  // The query is no part of the file's name and has to be dropped before the file is opened.
  PackageRequest request("town", file + "?R=12", PackageCache::HashOf(bytes));
  Finish(request);
  EXPECT_TRUE(request.GetPackage());
  for (const std::string& address : {folder + "/none?R=12", std::string(20000, 'x')}) {
    PackageRequest missing("town", address);
    Finish(missing);
    EXPECT_EQ(missing.GetOutcome(), WebRequest::Outcome::ConnectionError) << address.substr(0, 80);
  }
}

TEST(PackageManifestTest, ReadsWhatItWrites) {
  PackageManifest manifest;
  manifest.packages = {{"town", "12", {"interface", "font"}}, {"ui.small", "34", {}}};
  auto read = PackageManifest::FromAsset({.data = manifest.Write()});
  ASSERT_TRUE(read);
  EXPECT_EQ(read->Names(), (std::vector<std::string>{"town", "ui.small"}));
  EXPECT_EQ(read->NamesWithVariant(), std::vector<std::string>{"ui.small"});
  EXPECT_EQ(read->Hash("town"), "12");
  // An unknown package gives an empty hash rather than an error.
  EXPECT_EQ(read->Hash("village"), "");
  EXPECT_EQ(read->AllDependencies("town"), (std::vector<std::string>{"interface", "font"}));
}
