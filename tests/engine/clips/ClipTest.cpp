/*
 * Plays animation clips and timelines on a small object tree and checks what they leave on it. The
 * fixture builds root with a child arm and puts the player, the director and a Diary on root;
 * clips come from JSON texts, and time passes only through Pass, which steps the FrameLoop. Events
 * and signals write words into the Diary, so their order and number can be compared as one string.
 */
#include <gtest/gtest.h>

#include "engine/Singleton.h"
#include "engine/clips/CameraImpulseSource.h"
#include "engine/clips/ClipPlayer.h"
#include "engine/clips/SignalReceiver.h"
#include "engine/clips/TimelineDirector.h"
#include "engine/loop/FrameLoop.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"

namespace {
class Diary : public Component {
 public:
  // Listed under OPERATIONS below, which lets a clip's event call it by name, as in
  // "Diary.Note(a)".
  void Note(const std::string& word) { words += word + " "; }
  std::string words;
  FIELDS(Diary, Component)
  OPERATIONS(Diary, Note)
};
REGISTER_COMPONENT(Diary);

template <typename Asset>
std::shared_ptr<Asset> Read(const char* text) {
  ClipProblems problems;
  auto asset = Asset::Read(Json::Parse(text), problems);
  for (const TemplateProblem& problem : problems) ADD_FAILURE() << problem.text;
  return asset;
}

class Clips : public ::testing::Test {
 protected:
  ~Clips() override {
    // Objects and singletons outlive the fixture's references, so both are cleared here for the
    // next test.
    FrameLoop::Reset();
    ResetSingletons();
  }
  // Members are initialised in this order: arm needs root as its parent, and the components are
  // added to root.
  Object& root = Object::Create("root");
  Object& arm = Object::Create("arm", &root);
  Diary& diary = root.Add<Diary>();
  ClipPlayer& player = root.Add<ClipPlayer>();
  TimelineDirector& director = root.Add<TimelineDirector>();

  void Add(const char* name, const char* text) { player.AddClip(name, Read<AnimationClip>(text)); }
  // In steps that floats hold exactly.
  static void Pass(float seconds) {
    // An eighth is exact in binary, so 0.625 takes five steps and ends at exactly 0. With tenths a
    // tiny remainder could cost one step more.
    for (; seconds > 0; seconds -= 0.125f) FrameLoop::Step(0.125f);
  }
};

TEST_F(Clips, KeysDriveEveryKindOfPropertyAndTheEndStays) {
  Widget& widget = arm.Add<Widget>();
  Panel& panel = root.Add<Panel>();
  Add("rise", R"({"keys": {
    ".": {"alpha": [[0, 0], [1, 1]], "Panel.depth": [[0, 0], [1, 10]]},
    "arm": {"at": [[0, [0, 0]], [1, [0, 80], "inQuad"]], "turn": [[0, 0], [1, 360]],
            "scale": [[0, 1], [1, 3]], "color": [[0, "000000"], [1, "FF0000"]],
            "Widget.shaderAmount": [[0, 0], [1, 1]], "shown": [[0, true], [0.75, false]]}}})");
  EXPECT_FALSE(player.Play("fall"));
  ASSERT_TRUE(player.Play("rise"));
  EXPECT_EQ(panel.alpha, 0);
  Pass(0.5f);
  // inQuad at half time gives 0.5 * 0.5 * 80 = 20, where a linear rise would give 40.
  EXPECT_EQ(arm.Position().y, 20);
  EXPECT_EQ(arm.Rotation().z, 180);
  EXPECT_EQ(arm.Scale().x, 2);
  EXPECT_EQ(widget.Color(), (Color{0.5f, 0, 0, 1}));
  EXPECT_EQ(widget.Shader().amount, 0.5f);
  EXPECT_EQ(panel.depth, 5);
  // A truth value is not blended: it stays true until its key at 0.75.
  EXPECT_TRUE(arm.IsActive());
  Pass(2);
  EXPECT_FALSE(player.IsPlaying());
  EXPECT_FALSE(arm.IsActive());
  EXPECT_EQ(arm.Position().y, 80);
}

TEST_F(Clips, EventsComeOnceARoundAndTheEndMayStartAnother) {
  // The delimiter json is needed because the text holds a bracket followed by a quote, which would
  // end a plain raw string.
  Add("once", R"json({"length": 1, "events": [[0, "Diary.Note(a)"], [0.5, "Diary.Note(b)"]]})json");
  Add("loop", R"json({"loop": true, "events": [[0.5, "arm:Diary.Note(round)"]]})json");
  player.onFinished.Add([&] { player.Play("loop"); });
  // Starting at 0.25 skips the event at 0, so "a" is never written. After 0.75 s the clip ends and
  // the callback starts the loop, whose last event at 0.5 sets its length: 1.25 s hold two rounds.
  player.PlayFrom("once", 0.25f);
  Pass(0.75f + 1.25f);
  EXPECT_EQ(diary.words, "b round round ");
  root.SetActive(false);
  EXPECT_FALSE(player.IsPlaying());
}

TEST_F(Clips, AnActionFadesInAndBackToIdleWithoutLeavingATrace) {
  arm.SetScale({2, 2, 2});
  Add("idle", R"({"loop": true, "length": 1, "keys": {"arm": {"turn": [[0, 350]]}}})");
  Add("act", R"({"length": 2, "keys": {"arm": {"turn": [[0, 30]], "scale": [[0, 4]]}}})");
  player.Play("idle");
  player.CrossFade("act", 0.5f);
  player.CrossFadeQueued("idle", 0.5f);
  Pass(0.25f);
  // Half faded between 350 and 30 the short way: 350 + 40 / 2 = 370, which is 10. A plain mean
  // would be 190.
  EXPECT_FLOAT_EQ(std::remainder(arm.Rotation().z, 360.f), 10);
  // Idle has no key for the scale, so it fades from the object's own 2 towards 4.
  EXPECT_EQ(arm.Scale().x, 3);
  Pass(1);
  EXPECT_FALSE(player.IsPlaying("idle"));
  EXPECT_EQ(arm.Scale().x, 4);
  Pass(1);
  EXPECT_FALSE(player.IsPlaying("act"));
  EXPECT_TRUE(player.IsPlaying("idle"));
  EXPECT_EQ(arm.Scale().x, 2);
}

TEST_F(Clips, WhatIsDamagedIsRefusedWithItsReason) {
  const std::pair<const char*, const char*> clips[] = {
      {"[1]", "{ }"},
      {R"({"lop": true})", "did you mean \"loop\""},
      {R"({"length": -1})", "no time"},
      {R"({"keys": {".": {"at": [[0, 5]]}}})", "value of its kind"},
      {R"({"keys": {".": {"at": []}}})", "no keys"},
      {R"({"keys": {".": {"turn": [[1, 5], [0, 5]]}}})", "earlier"},
      {R"({"keys": {".": {"turn": [[1, 5, "fast"]]}}})", "no ease"},
      {R"({"keys": {".": {"Label.text": [[1, 5]]}}})", "no number"},
      {R"({"events": [[1, "Diary.Burn"]]})", "no operation"},
  };
  for (const auto& [text, reason] : clips) {
    ClipProblems problems;
    ASSERT_FALSE(AnimationClip::Read(Json::Parse(text), problems)) << text;
    // Every refusal must leave at least one problem, since the first is read here.
    EXPECT_NE(problems[0].text.find(reason), std::string::npos) << problems[0].text;
  }
  for (const char* text : {"{", R"({"tracks": [{"name": "a", "kind": "opera"}]})",
                           R"({"tracks": [{"name": "a"}, {"name": "a"}]})",
                           R"({"tracks": [{"name": "a", "clips": [{"start": 1}]}]})"}) {
    EXPECT_FALSE(Timeline::FromAsset({.path = "test/damaged", .data = text})) << text;
  }
}

constexpr const char* kScene = R"({"tracks": [{"name": "Target0", "object": "arm", "clips": [
    {"start": 0, "length": 1, "keys": {".": {"at": [[0, [100, 0]]]}}},
    {"start": 0.5, "length": 0.95, "keys": {".": {"at": [[0, [200, 0]], [0.5, [200, 0]],
                                                        [0.95, [300, 0]]]}}}],
    "signals": [[0, "begin"], [2, "end"]]}]})";

TEST_F(Clips, ATimelineBlendsSignalsAndStopsOnce) {
  auto& receiver = arm.Add<SignalReceiver>();
  for (const char* name : {"begin", "end"}) {
    receiver.ReactionTo(name).Add([this, name] { diary.Note(name); });
  }
  director.stopped.Add([&] { diary.Note("stopped"); });
  director.SetTimeline(Read<Timeline>(kScene));
  director.Evaluate();
  EXPECT_EQ(arm.Position().x, 100);
  director.Play();
  // The second clip begins at 0.5 and overlaps the first until 1. At 0.625 a quarter of that is
  // over: 100 + 0.25 * 100 = 125.
  Pass(0.625f);
  EXPECT_EQ(arm.Position().x, 125);
  Pass(3);
  // The timeline has already ended by itself, so this must not report "stopped" again.
  director.Stop();
  // The second clip ends at 1.45, between two steps, so its last value has to be applied by the
  // step that passes the end.
  EXPECT_FLOAT_EQ(arm.Position().x, 300);
  EXPECT_EQ(diary.words, "begin end stopped ");
}

TEST_F(Clips, ATrackCanBeMutedAndBoundAnew) {
  Object& other = Object::Create("other");
  director.SetTimeline(Read<Timeline>(kScene));
  EXPECT_EQ(director.BoundTo(director.Tracks()[0]->name), &arm);
  director.SetMuted("Target0", true);
  director.Play();
  Pass(0.125f);
  director.Bind("Target0", &other);
  director.SetMuted("Target0", false);
  Pass(0.125f);
  EXPECT_EQ(arm.Position().x, 0);
  EXPECT_EQ(other.Position().x, 100);
  // The bound object goes while the track plays; the director must still reach its end.
  other.Destroy();
  Pass(3);
  EXPECT_FALSE(director.IsPlaying());
}

TEST_F(Clips, AJoltedCameraComesBackToWhereItStood) {
  Object& eye = Object::Create("eye", &root);
  eye.Add<Camera>();
  eye.SetPosition({5, 6, 0});
  arm.Add<CameraImpulseSource>().GenerateImpulse();
  Pass(0.125f);
  EXPECT_NE(eye.Position(), (Vec3{5, 6, 0}));
  Pass(1);
  // Compared exactly, so the camera needs its old place back without any rounding left from the
  // jolt.
  EXPECT_EQ(eye.Position(), (Vec3{5, 6, 0}));
}
}  // namespace
