/*
 * Checks how a path leads to a package and to the asset inside it. The tests build packages in
 * memory, open them under a name and let FileManager find them by that name. Pictures are told
 * apart by their width, and WidthOf turns a missing one into 0. Other tests open nothing and look
 * at the parsing of paths or at what the program brings along.
 */
#include "core/CoreTest.h"
#include "core/PackageForTests.h"
#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "engine/graphics/Atlas.h"
#include "engine/graphics/Texture.h"
#include "engine/objects/Object.h"
#include "engine/packages/Package.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/particles/ParticleEffect.h"
#include "engine/sound/AudioClip.h"

namespace {
class FileManagerTest : public CoreTest {
 protected:
  // Stays open until the end of the test.
  std::shared_ptr<Package> Open(const std::string& name, const PackageFiles& files) {
    return packages.emplace_back(Package::OpenBytes(name, MakePackage(files)));
  }
  static std::string Png(int width) { return Pixels(width, 1).EncodePng(); }
  static int WidthOf(const std::shared_ptr<Texture>& texture) {
    return texture ? texture->Width() : 0;
  }

  // Holding the pointers keeps the packages open; the test of atlases clears the list to let go of
  // them early.
  std::vector<std::shared_ptr<Package>> packages;
};
}  // namespace

TEST_F(FileManagerTest, FindsTheirPackageByThePath) {
  Open("bg", {{"picture/quay.png", Png(1)}});
  Open("event", {{"picture/ev01.png", Png(2)}, {"text/ch1.txt", "Once"}});
  Open("cardimage0", {{"picture/kaia.png", Png(3)}});
  // Without a folder each kind of asset has its own place to look: "bg" for backgrounds,
  // "cardimage0" for this texture, "event" for texts. A folder in the path names the package
  // instead, in lower case.
  EXPECT_EQ(WidthOf(FileManager::LoadBG("quay")), 1);
  EXPECT_EQ(WidthOf(FileManager::LoadBG("Event/ev01")), 2);
  EXPECT_EQ(WidthOf(FileManager::LoadTexture("kaia")), 3);
  EXPECT_EQ(WidthOf(FileManager::LoadTexture("Event", "ev01")), 2);
  EXPECT_EQ(WidthOf(FileManager::LoadBG("")), 0);
  EXPECT_EQ(WidthOf(FileManager::LoadTexture("event/none")), 0);
  EXPECT_EQ(FileManager::LoadTextAsset("ch1")->text, "Once");
  EXPECT_EQ(FileManager::LoadTextAsset("ch1", "ja"), nullptr);
}

TEST_F(FileManagerTest, PutsThePlayersLanguageIntoPackageNames) {
  // All but the last part make the package, in lower case and with the language filled in. The
  // last part is the asset and keeps its case. A path without a folder has an empty package.
  EXPECT_EQ(FileManager::AnalysisPath("UI_[lang]/Deep/x").package, "ui_en/deep");
  EXPECT_EQ(FileManager::AnalysisPath("Story/[lang]/Ch1").asset, "Ch1");
  EXPECT_EQ(FileManager::AnalysisPath("Lobby_01").package, "");
  EXPECT_EQ(FileManager::ResolveLangBundleName("plain"), "plain");
}

TEST_F(FileManagerTest, FindsVoicesBelowTheirFolder) {
  // The path is relative and the result is used unchecked, so the test has to run from the folder
  // that holds "content".
  std::string sound = *ReadFile("content/packages/sfx/sound/click.ogg");
  Open("cv/hero01", {{"sound/v_001.ogg", sound}});
  Open("cv/hero02", {{"sound/v_002.ogg", sound}});
  EXPECT_TRUE(FileManager::LoadCV("hero01", "v_001"));
  EXPECT_TRUE(FileManager::LoadCV("cv/hero01", "v_001"));
  // A folder in the second argument wins over the package in the first.
  EXPECT_TRUE(FileManager::LoadCV("hero01", "hero02/v_002"));
  EXPECT_TRUE(FileManager::LoadVoice("Hero02/v_002"));
  EXPECT_FALSE(FileManager::LoadVoice("v_002"));
}

TEST_F(FileManagerTest, FallsBackToWhatTheProgramBringsAlong) {
  EXPECT_TRUE(FileManager::LoadSFX("click"));
  EXPECT_FALSE(FileManager::LoadSFX("no such sound"));
  // The same sound is not found once a package is named that has not been opened here.
  EXPECT_FALSE(FileManager::LoadSFX("sfx", "click"));
}

TEST_F(FileManagerTest, KeepsAtlasesUntilTheirPackageIsOpenedAnew) {
  // Asked before the package is open: this failure must not be remembered, or the lookups below
  // would fail too.
  EXPECT_FALSE(FileManager::LoadIcon("items/icons"));
  PackageFiles files = {{"atlas/icons.json", R"({"sprites":{"a":{"area":[0,0,1,1]}}})"},
                        {"atlas/icons.png", Png(1)}};
  Open("items", files);
  // A raw pointer keeps nothing alive, so meeting the same atlas after packages.clear() means that
  // FileManager holds it.
  Atlas* atlas = FileManager::LoadIcon("items/icons").get();
  ASSERT_TRUE(atlas);
  EXPECT_EQ(FileManager::LoadIcon("items", "icons").get(), atlas);
  packages.clear();
  EXPECT_EQ(FileManager::LoadIcon("items/icons").get(), atlas);

  // The same names with another sprite. Finding "b" shows that the kept atlas gave way to the
  // newly opened package.
  files[0].second = R"({"sprites":{"b":{"area":[0,0,1,1]}}})";
  Open("items", files);
  EXPECT_TRUE(FileManager::LoadIcon("items/icons")->Find("b"));
}

TEST_F(FileManagerTest, MakesEffectsOfParticlesAlone) {
  Open("fx", {{"effect/spray.json", R"({"layers":[{"burst":3}]})"},
              {"template/storm.json", R"({"name":"storm"})"}});
  // "spray" has no template, only particle data, so the loader has to make an object that carries
  // it. "storm" is a template already.
  std::shared_ptr<TemplateAsset> spray = FileManager::LoadFX("FX/spray");
  ASSERT_TRUE(spray);
  EXPECT_TRUE(Object::Copy(spray->Original()).Get<ParticleEffect>()->Data());
  EXPECT_TRUE(FileManager::LoadFX("fx", "storm"));
  EXPECT_FALSE(FileManager::LoadFX("fx/none"));
  EXPECT_FALSE(FileManager::LoadFX("", ""));
}

TEST_F(FileManagerTest, OpensScreensInTheirPlace) {
  Open("ui_en", {{"template/Shop.json", R"({"name":"Shop","at":[5,5]})"}});
  Object& root = Object::Create("root");
  Object* shop = FileManager::OpenUI("UI_[lang]", "Shop", &root, false);
  ASSERT_TRUE(shop);
  EXPECT_EQ(shop->Parent(), &root);
  // The template stands at 5, 5, but a screen is put at the origin of its parent.
  EXPECT_EQ(shop->Position(), Vec3());
  EXPECT_FALSE(shop->IsActiveSelf());
  // Package and language given apart lead to the same "ui_en" as the placeholder does. Without a
  // language, as further below, plain "ui" is asked for and is not open.
  EXPECT_TRUE(FileManager::OpenUI("ui", "Shop", &root, true, "en")->IsActive());

  EXPECT_FALSE(FileManager::OpenUI("ui", "Shop", nullptr));
  EXPECT_EQ(Logged("Didn't know where UI put into."), 1);
  EXPECT_FALSE(FileManager::OpenUI("ui", "Shop", &root));
  EXPECT_EQ(Logged("Load ui failed. (ui_Shop)"), 1);
}
