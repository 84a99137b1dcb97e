// The video player, and the components that play videos with it.
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/Log.h"
#include "engine/WebServerForTests.h"
#include "engine/clips/ClipPlayer.h"
#include "engine/loop/BesideFrame.h"
#include "engine/video/VideoDecoder.h"
#include "engine/video/VideoPlayer.h"
#include "ui/display/DisplayTest.h"
#include "ui/display/video/VideoAutoRatio.h"
#include "ui/display/video/VideoController.h"
#include "ui/display/video/VideoLoader.h"
#include "ui/display/video/VideoPreloadVFX.h"

namespace {
std::string File() { return *ReadFile("content/packages/lobbyui2/video/stairs.ogv"); }

class VideoTest : public DisplayTest {
 protected:
  // The sink captures this and appends to log, so it must be gone before the fixture is. It is set
  // once the members exist, so what loading the clip logs is not in log.
  VideoTest() {
    SetLogSink([this](LogLevel, std::string_view line) { log.append(line) += '\n'; });
    player.screen = movie.Add<Picture>();
  }
  // Both settings outlive the fixture: a sink left in place would write to a destroyed string, and
  // a screen size set by one test would reach the next.
  ~VideoTest() override {
    SetLogSink({});
    Painter::SetScreen({1920, 1080});
  }

  // Tenths of a second, on a machine that keeps up.
  static void Run(int tenths) {
    for (int i = 0; i < tenths; ++i) Step(0.1f);
  }
  // After the timed step come four rounds that wait for work beside the frame and then step by
  // zero seconds. Results are thus picked up without the video's time moving on, which keeps the
  // frame numbers below exact on a slow machine. Four rounds leave room for work that starts more
  // work.
  static void Step(float seconds) {
    FrameLoop::Step(seconds);
    for (int i = 0; i < 4; ++i) {
      while (BesideFrame::Count() > 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
      FrameLoop::Step(0);
    }
  }
  bool Logged(std::string_view text) const { return log.find(text) != log.npos; }

  std::string log;
  const std::shared_ptr<VideoClip> clip = LoadAsset<VideoClip>("lobbyui2/stairs");
  Object& movie = Object::Create("movie", &root);
  VideoPlayer& player = movie.Add<VideoPlayer>();
};

TEST(VideoClip, SaysWhatIsWrongWithADamagedFile) {
  const std::string file = File();
  std::string flipped = file, problem;
  // One bit in the middle is turned, so the size and the start of the file stay right and the
  // damage has to be found in the content.
  flipped[file.size() / 2] ^= 1;
  const std::pair<std::string, const char*> cases[] = {
      {"", "it holds no Theora video"},
      {std::string(100, 'x'), "it is no Ogg file"},
      {*ReadFile("content/packages/sfx/sound/card.ogg"), "it holds no Theora video"},
      {file.substr(0, file.size() / 2), "its end is missing"},
      {flipped, "a part of it is damaged"}};
  for (const auto& [bytes, reason] : cases) {
    EXPECT_FALSE(VideoClip::FromFile(bytes, problem));
    EXPECT_EQ(problem, reason);
  }
}

// One decoder walks from frame 0 to 9, the other jumps to 70 and back to 9. Both must end with the
// same pixels, whatever was decoded before.
TEST_F(VideoTest, AFrameLooksTheSameHoweverItIsReached) {
  VideoDecoder inOrder(clip), jumping(clip);
  Pixels walked, jumped;
  for (int frame = 0; frame <= 9; ++frame) ASSERT_TRUE(inOrder.Decode(frame, walked));
  ASSERT_TRUE(jumping.Decode(70, jumped));
  // Shows that the two frames differ, without which the equality below would prove nothing.
  EXPECT_FALSE(jumped.rgba == walked.rgba);
  ASSERT_TRUE(jumping.Decode(9, jumped));
  EXPECT_TRUE(jumped.rgba == walked.rgba);
  // Frames count from 0, so FrameCount() is one past the last.
  EXPECT_FALSE(jumping.Decode(clip->FrameCount(), jumped));
}

// The clip has 6 seconds and its last frame is 179, which makes 30 frames a second. The expected
// frames follow from that, the speed and the tenths run.
TEST_F(VideoTest, PlaysFromItsFirstFrameAtItsSpeedToItsEnd) {
  int prepared = 0, ended = 0;
  player.onPrepared.Add([&] { ++prepared; });
  player.onEnd.Add([&] { ++ended; });
  player.SetClip(clip);
  player.SetFrame(150);
  player.Prepare();
  Run(2);
  EXPECT_EQ(player.Frame(), 150);
  EXPECT_EQ(player.screen->GetTexture(), player.TargetTexture());
  EXPECT_DOUBLE_EQ(player.Length(), 6);

  player.playbackSpeed = 2;
  player.Play();
  Run(2);
  // 0.2 s at double speed and 30 frames a second are 12 frames: 150 + 12 = 162.
  EXPECT_EQ(player.Frame(), 162);
  Run(6);
  // Six more tenths would be 36 frames and lead to 198, so the player stops on the last one.
  EXPECT_EQ(player.Frame(), 179);
  EXPECT_FALSE(player.IsPlaying());
  player.Play();
  Run(1);
  // Play after the end starts again from frame 0: 0.1 × 2 × 30 = 6. It needs no second
  // preparation, as the count below shows.
  EXPECT_EQ(player.Frame(), 6);
  EXPECT_EQ(prepared, 1);
  EXPECT_EQ(ended, 1);
}

TEST_F(VideoTest, FitsTheScreenAndIsNudgedWhenItStalls) {
  movie.Add<VideoAutoRatio>();
  player.SetClip(clip);
  player.Prepare();
  // The width is filled and the height follows at 16:9, even beyond the screen: 2400 × 9 / 16 =
  // 1350.
  const std::pair<Vec2, Vec2> sizes[] = {
      {{1920, 1080}, {1920, 1080}}, {{2400, 1080}, {2400, 1350}}, {{1600, 1200}, {1920, 1080}}};
  for (const auto& [screen, size] : sizes) {
    Painter::SetScreen(screen);
    Run(10);
    EXPECT_EQ(movie.Size(), size) << screen.x;
  }
  // At speed 0 the player counts as playing while its time stands still, which is what a stall
  // looks like.
  player.playbackSpeed = 0;
  player.SetTime(5.97);
  player.Play();
  // After 1.9 s there is no word of a stall yet, after 2.3 s there is. The nudge goes back to 5.9,
  // as the clip ends at 6.
  Run(19);
  EXPECT_FALSE(Logged("Stall"));
  Run(4);
  EXPECT_TRUE(Logged("[Video] Stall detected, trying small seek..."));
  EXPECT_NEAR(player.CurrentTime(), 5.9, 1e-4);
  EXPECT_TRUE(player.IsPlaying());
}

TEST_F(VideoTest, ALoaderWaitsForTheContentServersDomain) {
  WebServerForTests web;
  web.server.Get("/stairs.ogv",
                 [](auto&, auto& answer) { answer.set_content(File(), "video/ogg"); });
  web.Start();
  std::string domain;
  // The port reads domain at each call, so the assignment further down reaches a loader that is
  // already waiting.
  CorePorts::Current().contentDomain = [&] { return domain; };
  // The object is off while the loader gets its config, so that the loader does not start without
  // one.
  movie.SetActive(false);
  auto& loader = movie.Add<VideoLoader>();
  loader.config = std::make_shared<VideoConfig>(VideoConfig{"[cdn]/stairs.ogv"});
  movie.SetActive(true);
  Run(2);
  loader.PlayVideo();
  EXPECT_TRUE(Logged("called before prepared"));

  domain = web.Address("");
  Run(3);
  EXPECT_EQ(player.Url(), web.Address("/stairs.ogv"));
  EXPECT_TRUE(player.IsPlaying());

  // A clip comes before an address.
  int ready = 0;
  loader.OnVideoReady = [&] { ++ready; };
  // With automatic loading off, the one call of OnVideoReady must come from PreloadVideo.
  loader.autoLoading = false;
  loader.config->videoClip = clip;
  loader.PreloadVideo();
  Run(2);
  EXPECT_EQ(player.Clip(), clip);
  // Preloading stops at the first frame: a playing video would be past it after 0.2 s.
  EXPECT_EQ(player.Frame(), 0);
  EXPECT_EQ(ready, 1);
}

TEST_F(VideoTest, AnEffectWhoseVideoFailsPlaysItsAnimationAllTheSame) {
  WebServerForTests web;
  web.server.Get("/junk", [](auto&, auto& answer) { answer.set_content("junk", "video/ogg"); });
  web.Start();
  auto& animation = movie.Add<ClipPlayer>();
  animation.AddClip("wait", LoadAsset<AnimationClip>("lobbyui2/restless"));
  animation.defaultClip = "wait";
  movie.Add<VideoAutoRatio>();
  movie.Add<VideoPreloadVFX>();
  player.SetUrl(web.Address("/junk"));
  // The error is logged within 0.9 s, yet the animation waits on and starts before 1.1 s have
  // passed.
  Run(9);
  EXPECT_TRUE(Logged("[Video] Error: "));
  EXPECT_FALSE(animation.IsPlaying());
  Run(2);
  EXPECT_TRUE(animation.IsPlaying());
}

TEST_F(VideoTest, ThePageOpensOnlyWithAVideo) {
  Object& page = Object::Copy(LoadAsset<TemplateAsset>("interface/video")->Original(), &root);
  Run(1);
  VideoController::Open("video", "nothing");
  EXPECT_FALSE(page.IsActive());
  VideoController::Open("stairs");
  Run(3);
  EXPECT_GT(VideoController::ins->videoPlayer->Frame(), 0);
  VideoController::Close();
  VideoController::ReOpen();
  Run(1);
  // 0.1 s at 30 frames a second: the reopened page plays from the start and does not go on from
  // where it was closed.
  EXPECT_EQ(VideoController::ins->videoPlayer->Frame(), 3);
}
}  // namespace
