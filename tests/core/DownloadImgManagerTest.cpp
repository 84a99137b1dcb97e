/*
 * Checks how pictures are fetched from a server, kept, and put on a Picture widget. The fixture
 * writes PNG files one pixel high and runs a local server over them, so the width tells which
 * picture arrived and the number of requests tells whether the server was needed. Show starts a
 * download, runs frames until it has ended and returns the width.
 */
#include "core/CoreTest.h"
#include "core/files/DownloadImgManager.h"
#include "core/settings/ClientConfig.h"
#include "engine/graphics/Texture.h"
#include "engine/widgets/Picture.h"
#include "localserver/LocalServer.h"

namespace {
class DownloadImgManagerTest : public CoreTest {
 protected:
  DownloadImgManagerTest() {
    Serve("one.png", 1);
    Serve("two.png", 2);
    server.emplace(LocalServer::Options{.content = folder + "/content"});
    // Copied into the lambda below, which then holds no reference to the fixture.
    std::string address = server->Address();
    CorePorts::Current().contentDomain = [address] { return address; };
  }
  void Serve(const std::string& name, int width) const {
    WriteFile(folder + "/content/served/" + name, Pixels(width, 1).EncodePng());
  }
  long Asked() const { return static_cast<long>(server->Asked().size()); }
  // The width of what the widget shows in the end.
  int Show(std::string_view address, bool needCache = false) {
    // The loading object must be on right after the call, even when no request is needed, and off
    // at the end. A failed download leaves the old texture in place, so the returned width may
    // belong to an earlier picture.
    auto& images = DownloadImgManager::GetInstance();
    images.DownloadImg(address, &picture, &loading, needCache);
    EXPECT_TRUE(loading.IsActive());
    EXPECT_TRUE(images.IsDownloading(&picture));
    EXPECT_TRUE(RunUntil([&] { return !images.IsDownloading(&picture); }));
    EXPECT_FALSE(loading.IsActive());
    return picture.GetTexture() ? picture.GetTexture()->Width() : 0;
  }

  // Optional, so that it starts in the constructor's body, after the first pictures are written.
  std::optional<LocalServer> server;
  Picture& picture = Object::Create("picture").Add<Picture>();
  Object& loading = Object::Create("loading");
};
}  // namespace

TEST_F(DownloadImgManagerTest, DownloadsEachPictureOnce) {
  EXPECT_EQ(Show("[cdn]one.png"), 1);
  EXPECT_EQ(picture.GetObject().Name(), "one.png");
  // Taken away so that the next width proves a picture was set again.
  picture.SetTexture(nullptr);
  EXPECT_EQ(Show("[cdn]one.png", true), 1);
  EXPECT_EQ(Asked(), 1);

  // With the files gone and still only one request, the picture must come from memory, where the
  // call with needCache left it.
  std::filesystem::remove_all(DownloadImgManager::bannerDirectory());
  EXPECT_EQ(Show("[cdn]one.png"), 1);
  EXPECT_EQ(Asked(), 1);
}

TEST_F(DownloadImgManagerTest, ShowsOnlyTheLatestWish) {
  // The first answer is held back so that the second wish overtakes it. RunFor then gives the late
  // one time to arrive and do harm.
  server->Misbehave({.path = "one.png", .delay = 0.1});
  DownloadImgManager::GetInstance().DownloadImg("[cdn]one.png", &picture);
  EXPECT_EQ(Show("[cdn]two.png"), 2);
  RunFor(5);
  EXPECT_EQ(picture.GetTexture()->Width(), 2);

  // Nor does an older one come back in another language.
  Serve("banner_en.png", 5);
  // The German picture is missing, which would lead to the English one. The newer wish must stop
  // that second attempt as well.
  DownloadImgManager::GetInstance().DownloadImg("[cdn]banner_[lang].png", &picture);
  EXPECT_EQ(Show("[cdn]one.png"), 1);
  RunFor(5);
  EXPECT_EQ(picture.GetTexture()->Width(), 1);
}

TEST_F(DownloadImgManagerTest, ReplacesADamagedFile) {
  // Without needCache, so that the next Show turns to the damaged file; the second request shows
  // that it was noticed and fetched anew.
  EXPECT_EQ(Show("[cdn]one.png"), 1);
  for (const auto& file :
       std::filesystem::directory_iterator(DownloadImgManager::bannerDirectory())) {
    WriteFile(file.path(), "damaged");
  }
  picture.SetTexture(nullptr);
  EXPECT_EQ(Show("[cdn]one.png"), 1);
  EXPECT_EQ(Asked(), 2);
}

TEST_F(DownloadImgManagerTest, TakesNoDrawingAndNothingHuge) {
  WriteFile(folder + "/content/served/drawing.png", R"(<svg width="4" height="4"></svg>)");
  Serve("wide.png", 5000);
  EXPECT_EQ(Show("[cdn]drawing.png"), 0);
  EXPECT_EQ(Show("[cdn]wide.png"), 0);
}

TEST_F(DownloadImgManagerTest, TakesTheLanguageThatStandsIn) {
  // German players see English pictures where there is no German one.
  EXPECT_EQ(Show("[cdn]banner_[lang].png"), 0);
  // One failure for the German picture and one for the English. It is not remembered: the same
  // address works once the file is there.
  EXPECT_EQ(Logged("download failed: "), 2);
  Serve("banner_en.png", 5);
  EXPECT_EQ(Show("[cdn]banner_[lang].png"), 5);
  // "event[normal].png" turns into "event_normal.png" when no picture for the language is found.
  Serve("event_normal.png", 6);
  EXPECT_EQ(Show("[cdn]event[normal].png"), 6);
  // What cannot be had leaves the picture as it is.
  EXPECT_EQ(Show("[cdn]none.png"), 6);
}

TEST_F(DownloadImgManagerTest, DropsWhatComesForAWidgetThatIsGone) {
  DownloadImgManager::GetInstance().DownloadImg("[cdn]one.png", &picture, &loading);
  // The manager still knows the widget's address here. It must not touch the widget any more, yet
  // has to switch off the loading object, which is what the test waits for.
  picture.GetObject().Destroy();
  EXPECT_TRUE(RunUntil([&] { return !loading.IsActive(); }));
  EXPECT_EQ(Logged("missing or destroyed"), 0);
}
