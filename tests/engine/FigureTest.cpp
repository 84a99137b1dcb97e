/*
 * Checks jointed figures: reading their description, playing and mixing animations, posing bones,
 * choosing skins and drawing. Most tests use Stage, which drives a player and a pose directly
 * without a frame loop. The last group puts a Figure component on an object and lets the loop
 * drive it. Both work on the one small figure below, whose round numbers let the expected angles
 * and places be worked out by hand.
 */
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/Log.h"
#include "engine/figures/Figure.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/Window.h"
#include "engine/loop/FrameLoop.h"

namespace {

// A post with an arm and one leg: hip at 100, knee at 50, foot on the ground.
constexpr const char* kPost = R"({
  "unit": 2, "mix": 0.2,
  "bones": [
    {"name": "foot", "at": [0, 0]},
    {"name": "post", "at": [0, 100]},
    {"name": "thigh", "parent": "post", "at": [0, 100]},
    {"name": "shin", "parent": "thigh", "at": [0, 50]},
    {"name": "arm", "parent": "post", "at": [0, 150], "tip": [30, 120]},
    {"name": "sleeve", "parent": "post", "at": [0, 150], "follow": {"arm": 0.5}},
    {"name": "braid", "parent": "post", "at": [0, 200], "sway": {"swings": 1, "calm": 0.2, "drag": 5, "limit": 30}}
  ],
  "reaches": [{"upper": "thigh", "lower": "shin", "foot": "foot", "bend": 1}],
  "parts": {
    "post": {"bone": "post", "box": [-10, 100, 10, 200], "uv": [0, 1, 1, 0]},
    "smile": {"bone": "post", "box": [-5, 180, 5, 185], "uv": [0, 1, 1, 0]},
    "frown": {"bone": "post", "box": [-5, 180, 5, 185], "uv": [0, 1, 1, 0]},
    "gape": {"bone": "post", "box": [-5, 180, 5, 185], "uv": [0, 1, 1, 0]}
  },
  "slots": ["post", {"name": "mouth", "look": "rest"}],
  "skins": {
    "default": {"mouth": {"rest": "smile", "open": "gape"}},
    "sad": {"mouth": {"rest": "frown"}}
  },
  "animations": {
    "wave": {"length": 1, "arm.aim": [[0, "rest"], [0.5, 90, "line"], [1, 90]],
      "post.move": [[0, 0, 0], [1, 10, 0, "line"]],
      "mouth.show": [[0, "open"], [0.5, "rest"]],
      "events": [[0.5, "Top", {"int": 3, "float": 1.5, "text": "hi"}]]},
    "still": {"length": 2, "post.turn": [[0, 30]]},
    "crouch": {"length": 1, "post.move": [[0, 0, -15]]},
    "wave_f": "wave"
  }
})";

// A failed read is reported here with its reason, but the null pointer is still returned to the
// caller.
std::shared_ptr<const FigureData> Post() {
  std::string error;
  auto data = FigureData::Read(kPost, &error);
  EXPECT_TRUE(data) << error;
  return data;
}

struct Stage {
  // Must stay the first member, since the pose and the player are both built from it.
  std::shared_ptr<const FigureData> data = Post();
  FigurePose pose{data};
  FigurePlayer player{data};

  void Step(float seconds) {
    // The order matters: time moves on first, then the animations set the bones, and only then do
    // loose parts settle after the bones they hang from.
    player.Update(seconds);
    player.Apply(pose);
    pose.Settle(seconds);
  }
  Vec2 PointOf(const char* bone) const { return pose.PointOf(data->FindBone(bone)); }
  float TurnOf(const char* bone) const { return pose.PlaceOf(data->FindBone(bone)).Degrees(); }
  std::string Mouth() const {
    std::string shown;
    // Each piece overwrites the last, so the name left over is that of the mouth, which follows
    // the post in the slots.
    pose.EachPiece([&](const FigurePose::Piece& piece) { shown = piece.part.name; });
    return shown;
  }
};

TEST(FigureTest, LimbsAimWhereverTheyPointAtRest) {
  Stage stage;
  stage.player.Play(0, "wave_f", false);
  stage.Step(0.25f);
  // The arm's tip lies 30 right and 30 below its root, 45 degrees from hanging straight down.
  // Aiming at 90 thus turns it by 45, and at 0.25, half-way to the key at 0.5, by 22.5. The sleeve
  // follows at half the arm's turn.
  EXPECT_NEAR(stage.TurnOf("arm"), 22.5f, 0.01f);
  stage.Step(0.5f);
  EXPECT_NEAR(stage.TurnOf("arm"), 45, 0.01f);
  EXPECT_NEAR(stage.TurnOf("sleeve"), 22.5f, 0.01f);
  // Moves grow with the figure.
  EXPECT_NEAR(stage.PointOf("post").x, 15, 0.01f);
}

TEST(FigureTest, FeetStayWhereTheyStand) {
  Stage stage;
  stage.player.Play(0, "crouch", false);
  stage.Step(0);
  EXPECT_NEAR(stage.PointOf("foot").y, 0, 0.1f);
  EXPECT_NEAR(stage.PointOf("foot").x, 0, 0.1f);
  // The post sinks by 15 times the unit, 30, while the foot is held, so the knee has to give way
  // to the side.
  EXPECT_GT(stage.PointOf("shin").x, 10);
}

TEST(FigureTest, EventsAndCompletionsAreToldOnceForEachCycle) {
  Stage stage;
  std::vector<std::string> told;
  stage.player.AddEventHandler([&](FigureTrack& track, const FigureEvent& event) {
    told.push_back(event.name + std::to_string(event.intValue) + event.text);
    EXPECT_EQ(track.Name(), "wave");
    EXPECT_EQ(event.floatValue, 1.5f);
  });
  auto track = stage.player.Play(0, "wave", true);
  track->onComplete = [&](FigureTrack&) { told.push_back("complete"); };
  track->onEnd = [&](FigureTrack&) { told.push_back("end"); };
  // Nine steps make 2.25 seconds: the event at 0.5 and 1.5, the end of a cycle at 1 and 2. The
  // third event, at 2.5, is not reached yet.
  for (int i = 0; i < 9; ++i) stage.Step(0.25f);
  EXPECT_EQ(told, (std::vector<std::string>{"Top3hi", "complete", "Top3hi", "complete"}));

  // A handler may start what comes next.
  track->onComplete = [&](FigureTrack&) { stage.player.Play(0, "still", false); };
  // This reaches 3 seconds and completes the third cycle. The handler replaces the very track that
  // is calling it, which then hears its end.
  stage.Step(0.75f);
  EXPECT_EQ(stage.player.At(0)->Name(), "still");
  EXPECT_EQ(told.back(), "end");
}

TEST(FigureTest, ATrackMayBeHeldForAsLongAsSomebodyWants) {
  // The Stage is a temporary and gone after this line, so the track must not lean on its player or
  // pose.
  const FigurePlayer::TrackRef track = Stage().player.Play(0, "wave", true);
  EXPECT_EQ(track->Name(), "wave");
  EXPECT_EQ(track->Length(), 1);
}

TEST(FigureTest, AWholeStaysAtItsEndAndTimeScaleZeroAtItsStart) {
  Stage stage;
  auto track = stage.player.Play(0, "wave", false);
  int completions = 0;
  track->onComplete = [&](FigureTrack&) { ++completions; };
  stage.Step(3);
  stage.Step(3);
  EXPECT_EQ(completions, 1);
  // The last key moves the post by 10, doubled by the unit, and it holds there long after the
  // animation's one second.
  EXPECT_NEAR(stage.PointOf("post").x, 20, 0.01f);

  stage.player.Clear();
  stage.player.Play(0, "wave", true)->timeScale = 0;
  stage.Step(3);
  EXPECT_NEAR(stage.PointOf("post").x, 0, 0.01f);
  // At time 0 the mouth shows "open", so the first keys are applied even though time stands still.
  EXPECT_EQ(stage.Mouth(), "gape");
}

TEST(FigureTest, AnimationsFlowIntoEachOther) {
  Stage stage;
  stage.player.Play(0, "still", true);
  stage.Step(0.1f);
  stage.player.Play(0, "wave", false);
  stage.Step(0.1f);
  // Half-way through the mix time, "wave" does not turn the post, so "still" fades from it.
  EXPECT_NEAR(stage.TurnOf("post"), 15, 0.5f);
  stage.Step(0.15f);
  EXPECT_NEAR(stage.TurnOf("post"), 0, 0.01f);

  // What was replaced before it was seen does not cut the mix short.
  stage.player.Play(0, "still", true);
  // Longer than the mix of 0.2, so "still" has fully taken over and the post stands at 30 again.
  stage.Step(0.3f);
  // Replaced before any step. Were its 0.01 seconds used for the fade, or "still" forgotten, the
  // post would be near 0 below and not at 15.
  stage.player.PlayNothing(0, 0.01f);
  stage.player.Play(0, "wave", false);
  stage.Step(0.1f);
  EXPECT_NEAR(stage.TurnOf("post"), 15, 0.5f);
}

TEST(FigureTest, HigherTracksWinByTheirWeight) {
  Stage stage;
  stage.player.Play(0, "still", true);
  auto wave = stage.player.Play(1, "wave", true);
  // With its own time stopped, the track stays at the moment set by hand, where the arm aims at
  // its full 90.
  wave->timeScale = 0;
  wave->time = 0.75f;
  wave->alpha = 0.5f;
  stage.Step(0);
  EXPECT_NEAR(stage.TurnOf("post"), 30, 0.01f);
  // Half the weight gives half of the arm's 45 degrees, added to the 30 of the post that carries
  // it. The upper track does not turn the post, so the lower one's 30 stands.
  EXPECT_NEAR(stage.TurnOf("arm"), 30 + 22.5f, 0.01f);
}

TEST(FigureTest, SkinsAreFoundComposedAndFallBack) {
  Stage stage;
  EXPECT_EQ(stage.Mouth(), "smile");
  EXPECT_EQ(stage.data->FindSkin("nobody"), nullptr);

  auto skin = std::make_shared<FigureSkin>("Custom");
  // "sad" knows only the resting mouth. The open one shown by "wave" until 0.5 therefore has to
  // come from the default skin.
  skin->Add(*stage.data->FindSkin("sad"));
  stage.pose.SetSkin(skin);
  EXPECT_EQ(stage.Mouth(), "frown");
  stage.player.Play(0, "wave", true);
  stage.Step(0.1f);
  EXPECT_EQ(stage.Mouth(), "gape");
  stage.Step(0.5f);
  EXPECT_EQ(stage.Mouth(), "frown");
}

TEST(FigureTest, AMissingAnimationIsAnErrorThatChangesNothing) {
  Stage stage;
  stage.player.Play(0, "still", true);
  // The name must be looked up before the track is touched, or "still" would be lost to a failed
  // call.
  EXPECT_THROW(stage.player.Play(0, "fly", true), MissingAnimation);
  EXPECT_EQ(stage.player.At(0)->Name(), "still");
}

TEST(FigureTest, LooseThingsTrailAndComeToRest) {
  Stage stage;
  stage.Step(0.02f);
  // Over 0.6 seconds with 6 along x the braid swings to the negative side; the 8 seconds after
  // that, with nothing passed in, let it come to rest.
  for (int i = 0; i < 30; ++i) stage.pose.Settle(0.02f, {6, 0});
  EXPECT_LT(stage.TurnOf("braid"), -5);
  for (int i = 0; i < 400; ++i) stage.pose.Settle(0.02f);
  EXPECT_NEAR(stage.TurnOf("braid"), 0, 0.1f);
}

TEST(FigureTest, WrongTextsAreRefusedWithTheReason) {
  struct Case {
    const char *text, *reason;
  };
  for (
      auto [text, reason] : {
          Case{"{", "line 1"},
          Case{"{}", "needs bones"},
          Case{R"({"bones": [{"name": "a"},
              {"name": "b", "parent": "c"}]})",
               "line 2: no bone named \"c\""},
          Case{R"({"bones": [{"name": "a"}], "animations": {"x": {"length": 0}}})", "length"},
          Case{
              R"({"bones": [{"name": "a"}], "animations": {"x": {"length": 1, "a.spin": [[0, 1]]}}})",
              "a.spin"},
          Case{R"({"bones": [{"name": "a"}], "animations": {"x": {"length": 1, "a.turn": []}}})",
               "keys"},
          Case{R"({"bones": [{"name": "a"}], "animations": {"x": "y", "y": "x"}})", "no animation"},
      }) {
    std::string error;
    EXPECT_EQ(FigureData::Read(text, &error), nullptr) << text;
    // Only a part of the message is compared, so its wording may change around the word that
    // matters.
    EXPECT_NE(error.find(reason), error.npos) << text << ": " << error;
  }
}

class FigureComponentTest : public testing::Test {
 protected:
  FigureComponentTest() : object_(Object::Create("wenna")), figure_(object_.Add<Figure>()) {
    data_ = FigureData::Read(kPost);
    // The description carries no picture, so a white texture stands in and the drawn colour is the
    // figure's own.
    data_->texture = Texture::White();
  }
  ~FigureComponentTest() override { FrameLoop::Reset(); }

  DrawCall Drawn() {
    // The whole figure is expected in a single call. The empty one returned otherwise keeps a
    // failing test from reading past the end.
    std::vector<DrawCall> calls;
    figure_.AddDrawCalls(calls);
    EXPECT_EQ(calls.size(), 1u);
    return calls.empty() ? DrawCall() : calls[0];
  }

  std::shared_ptr<FigureData> data_;
  // Declared before the figure, because the figure is added to this object while the members are
  // being initialised.
  Object& object_;
  Figure& figure_;
};

TEST_F(FigureComponentTest, IsSetUpWhileHiddenAndPlaysWhenShown) {
  object_.SetActive(false);
  figure_.SetData(data_);
  figure_.SetAnimation("wave");
  EXPECT_TRUE(figure_.SetSkin("sad"));
  EXPECT_FALSE(figure_.SetSkin("proud"));
  // Hidden time does not count: when shown, the post is still at the start of "wave", at the
  // object's own 100.
  FrameLoop::Step(0.5f);
  object_.SetPosition({100, 0, 0});
  object_.SetActive(true);
  EXPECT_NEAR(figure_.WorldPointOf("post").x, 100, 0.01f);
  FrameLoop::Step(0.5f);
  // Half a second moves the post by 5 times the unit, 10. Flipping mirrors that about the object,
  // from 110 to 90.
  EXPECT_NEAR(figure_.WorldPointOf("post").x, 110, 0.01f);
  figure_.flipped = true;
  EXPECT_NEAR(figure_.WorldPointOf("post").x, 90, 0.01f);
  EXPECT_EQ(Drawn().place.x.x, -1);
}

TEST_F(FigureComponentTest, HandlersMayGiveItOtherDataOrFail) {
  figure_.SetData(data_);
  figure_.SetAnimation("wave");
  figure_.Player()->AddEventHandler(
      [](FigureTrack&, const FigureEvent&) { throw std::runtime_error("handler"); });
  // Takes the data, and with it the player, away while that player is still telling its event. It
  // must get its turn although the handler before it throws.
  figure_.Player()->AddEventHandler(
      [&](FigureTrack&, const FigureEvent&) { figure_.SetData(nullptr); });
  std::string logged;
  SetLogSink([&](LogLevel, std::string_view text) { logged += text; });
  FrameLoop::Step(0.6f);
  FrameLoop::Step(0.1f);
  // The sink writes to a local string, so it has to be taken out before the test returns.
  SetLogSink({});
  EXPECT_NE(logged.find("handler"), logged.npos);
  EXPECT_EQ(figure_.Data(), nullptr);
  EXPECT_EQ(figure_.Player(), nullptr);
}

TEST_F(FigureComponentTest, FadesInOnePiece) {
  figure_.SetData(data_);
  figure_.color = {1, 0, 0, 0.5f};
  Window window("test", 100, 400);
  Canvas canvas;
  canvas.Begin(100, 400, {0, 0, 0, 1});
  canvas.Draw({Drawn()}, {{}, {100, 400}});
  // Rows count down from the top and the figure stands at the middle, 200, so a height of 150 is
  // row 50.
  Pixels seen = window.Read();
  // The mouth lies over the post, from 180 to 185 above the middle.
  int post = seen.At(50, 200 - 150)[0], mouth = seen.At(50, 200 - 182)[0];
  EXPECT_NEAR(post, 128, 2);
  // Half of full red is about 128. Were the mouth blended over the post on its own, it would come
  // out near 191.
  EXPECT_EQ(mouth, post);
}

}  // namespace
