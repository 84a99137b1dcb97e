/*
 * Runs interface components on bare objects, with the frame loop stepped by hand and no lobby or
 * player around. A test builds its objects in code or from a JSON template, lets an exact amount
 * of time pass and compares positions, texts or counters with values worked out beforehand. Frame
 * loop, singletons and screen size are shared by the whole process, so the fixture puts them back
 * after each test. Components that lay themselves out or start late need some time to pass before
 * they can be checked.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "engine/Singleton.h"
#include "engine/clips/ClipPlayer.h"
#include "engine/clips/TimelineDirector.h"
#include "engine/particles/ParticleEffect.h"
#include "engine/tweens/TweenShake.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/WidgetTweens.h"
#include "ui/display/character/SpineDissolve.h"
#include "ui/framework/behaviours/Timers.h"
#include "ui/framework/scrolling/UIWrapContentMultiRow.h"
#include "ui/framework/widgets/Pager.h"
#include "ui/framework/widgets/ScreenFitting.h"
#include "ui/framework/widgets/UIPlayCycle.h"

namespace {
class Behaviours : public ::testing::Test {
 protected:
  // Objects, singletons and screen size would otherwise reach into the next test, as some tests
  // set a screen of their own.
  ~Behaviours() override {
    FrameLoop::Reset();
    ResetSingletons();
    Painter::SetScreen({1920, 1080});
  }
  Object& thing = Object::Create("thing");

  // Problems in the template fail the test but don't stop it. The test gets a copy, and the
  // original is destroyed so that it takes no part in the frames.
  static Object& Make(const char* text) {
    std::vector<TemplateProblem> problems;
    Object& original = ReadTemplate(Json::Parse(text), {}, problems);
    for (const TemplateProblem& problem : problems) ADD_FAILURE() << problem.text;
    Object& copy = Object::Copy(original);
    original.Destroy();
    return copy;
  }
  // In steps that floats hold exactly.
  static void Pass(float seconds) {
    // A time that is no multiple of 0.125 is rounded up to whole steps: 0.3 takes three, which is
    // 0.375.
    for (; seconds > 0; seconds -= 0.125f) FrameLoop::Step(0.125f);
  }
};

TEST_F(Behaviours, TweensWithoutTimeStandAtTheirEnds) {
  Label& label = thing.Add<Label>();
  thing.SetPosition({1, 2, 3});
  TweenY::Begin(thing, 0, 9);
  EXPECT_EQ(thing.Position(), (Vec3{1, 9, 3}));
  TweenClock::Begin(thing, 0, 90);
  EXPECT_EQ(thing.Rotation().z, -90);
  // The rotation of -90 from the line before is read back as -90 + 360 = 270.
  EXPECT_EQ(TweenClock::Begin(thing, 1, 0).from, 270);
  EXPECT_EQ(TweenFloatValue::Begin(thing, 0, 2, 5).CurrentValue(), 5);
  EXPECT_EQ(TweenColorValue::Begin(thing, 0, {1, 0, 0, 0}).CurrentValue(), (Color{1, 0, 0, 0}));
  // The exception: with no time it has no end value to jump to and stays enabled.
  EXPECT_TRUE(TweenNull::Begin(thing, 0).IsEnabled());

  label.SetText("10");
  // From 10 to 20 at 0.99 makes 19.9, and the label shows it cut off, not rounded.
  TweenNumberLabel::Begin(thing, 1, 20).Sample(0.99f, false);
  EXPECT_EQ(label.Text(), "19");
  TweenShowLabel& typing = TweenShowLabel::Begin(thing, 1, "小包 12");
  // Half of five characters is 2.5, which shows two. Whole characters are counted, not bytes, as
  // each of these two takes three bytes in UTF-8.
  typing.Sample(0.5f, false);
  EXPECT_EQ(label.Text(), "小包");
  // This ease runs past 1 before it settles, but the index must not go beyond the text's five
  // characters.
  typing.ease = Ease::OutBack;
  typing.Sample(0.8f, false);
  EXPECT_EQ(typing.CurrentIndex(), 5);
}

TEST_F(Behaviours, AShakeMovesEverySecondSixtiethAndKeepsItsFirstOrigin) {
  const Vec3 origin{10, 20, 0};
  thing.SetPosition(origin);
  TweenShake::Begin(thing, 1, 5, 2);
  // Shorter than two sixtieths of a second, about 0.033, so the shake must not have moved anything
  // yet.
  FrameLoop::Step(0.01f);
  EXPECT_EQ(thing.Position(), origin);
  Pass(0.125f);
  EXPECT_NE(thing.Position(), origin);
  EXPECT_NEAR(thing.Position().x, origin.x, 5);
  Pass(1);
  EXPECT_EQ(thing.Position(), origin);
  // Moved away by hand, the object must still return to the origin that the first shake took down,
  // not to this place.
  thing.SetPosition({});
  TweenShake::Begin(thing, 0, 5, 1);
  EXPECT_EQ(thing.Position(), origin);
}

TEST_F(Behaviours, DelayedActionsRepeatUntilReset) {
  int runs = 0;
  auto& delayed = thing.Add<DelayAction>();
  delayed.actions.emplace_back().delayTime = 0.5f;
  delayed.actions[0].action.Add([&] { ++runs; });
  Pass(1);
  // Once the delay is over the action runs in every frame: of the eight steps in this second, four
  // come after 0.5.
  EXPECT_EQ(runs, 4);
  delayed.Reset();
  Pass(0.5f);
  EXPECT_EQ(runs, 4);
}

TEST_F(Behaviours, AWatchDogWakesAfterItsFirstSecond) {
  std::string heard;
  Object& watched = Object::Create("watched");
  auto& dog = thing.Add<UIWatchDog>();
  dog.actionOnDisableDelaySec = 2;
  dog.actionWhenOnEnable.Add([&] { heard += "shown "; });
  dog.actionWhenOnDisable.Add([&] { heard += "hidden "; });
  dog.SetTarget(&watched, true);
  watched.SetActive(false);
  // The dog wakes after 1 second and reports the hiding 2 seconds later, at about 3. This stops
  // before that, at 2.75, and the next Pass() goes beyond it, to 3.5.
  Pass(2.75f);
  EXPECT_EQ(heard, "shown ");
  Pass(0.75f);
  EXPECT_EQ(heard, "shown hidden ");
}

TEST_F(Behaviours, ParticlesAreLiftedOnlyOnce) {
  Object& panel = Make(R"({"layer": 3, "Panel": {"sortingOrder": 10}, "FxLayerControlByPanel": {},
    "children": [{"name": "fx", "active": false, "ParticleEffect": {"sortingOrder": 2}}]})");
  panel.SetActive(false);
  panel.SetActive(true);
  // The panel's 10 plus the effect's own 2. If the second showing lifted it again, this would be
  // 22.
  EXPECT_EQ(panel.Find("fx")->Get<ParticleEffect>()->SortingOrder(), 12);
  EXPECT_EQ(panel.Find("fx")->Layer(), 3);
}

TEST_F(Behaviours, APagerStaysWithinItsPages) {
  Pager& pager = *Make(R"({"Pager": {"CaptionLabel": "a", "ContentLabel": "b", "NextBtn": "on"},
    "children": [{"name": "a", "Label": {}}, {"name": "b", "Label": {}}, {"name": "on"}]})")
                      .Get<Pager>();
  // Going back with no pages at all must be harmless and leave the button for the next page
  // hidden.
  pager.Perv();
  EXPECT_FALSE(pager.NextBtn->IsActive());
  pager.Caption = {"one", "two", "three"};
  pager.Refresh();
  EXPECT_EQ(pager.CaptionLabel->Text(), "one");
  // Back from the first page leads round to the last.
  pager.Perv();
  EXPECT_EQ(pager.CaptionLabel->Text(), "three");
  // The page shown no longer exists, so the refresh has to fall back to the first.
  pager.Caption.pop_back();
  pager.Refresh();
  EXPECT_EQ(pager.CaptionLabel->Text(), "one");
}

TEST_F(Behaviours, ADialogIsAsHighAsWhatStandsInIt) {
  Object& dialog = Make(R"({"size": [300, 400], "FitHeight": {"content": "body", "room": 50},
    "children": [{"name": "body", "TableLayout": {"gap": [0, 10]},
      "children": [{"name": "a", "size": [90, 60]}, {"name": "b", "size": [90, 200]}]}]})");
  Pass(0.25f);
  // Content of 60 + 10 + 200 plus the room of 50 makes 320. Without the first part, its gap goes
  // too and 200 + 50 remain; with 900 the sum of 950 is held at the original 400.
  EXPECT_EQ(dialog.Size(), Vec2(300, 320));
  dialog.Find("body/a")->SetActive(false);
  Pass(0.25f);
  EXPECT_EQ(dialog.Size(), Vec2(300, 250));
  dialog.Find("body/b")->SetSize({90, 900});
  Pass(0.25f);
  EXPECT_EQ(dialog.Size(), Vec2(300, 400)) << "no higher than it was made";
}

TEST_F(Behaviours, WrappedChildrenStandForTheEntriesInSight) {
  Object& view = Make(R"({"size": [300, 100], "Panel": {"clipping": true},
    "ScrollView": {"movement": "horizontal"}, "children": [{"name": "strip", "WrapContent": {},
    "children": [{}, {}, {}, {}, {}]}]})");
  std::map<int, int> entries;
  // Sorted, because it is not fixed which child stands for which entry once the strip has wrapped.
  const auto shown = [&] {
    std::vector<int> sorted;
    for (const auto& [child, entry] : entries) sorted.push_back(entry);
    std::sort(sorted.begin(), sorted.end());
    return sorted;
  };
  Pass(0.125f);
  WrapContent& strip = *view.GetInChildren<WrapContent>();
  // Setting the callback reports all children at once, which is why the entries are there without
  // another frame.
  strip.SetOnInitializeItem([&](Object&, int child, int entry) { entries[child] = entry; });
  EXPECT_EQ(shown(), (std::vector{-2, -1, 0, 1, 2}));
  view.Get<ScrollView>()->MoveRelative({-5000, 0});
  // Entries are 100 apart, so 5000 to the left brings entry 50 to the middle, with two on either
  // side.
  EXPECT_EQ(shown(), (std::vector{48, 49, 50, 51, 52}));
  EXPECT_FALSE(view.Get<ScrollView>()->restrictWithinPanel);
  strip.maxIndex = 60;
  view.Get<ScrollView>()->MoveRelative({-1000, 0});
  // Entry 60 would now be in the middle and 62 at the end, but maxIndex shifts the five back to
  // end at 60. With an end in sight, the view is restricted again.
  EXPECT_EQ(shown(), (std::vector{56, 57, 58, 59, 60}));
  EXPECT_TRUE(view.Get<ScrollView>()->restrictWithinPanel);
}

TEST_F(Behaviours, RowsAreAsLongAsTheirGridSays) {
  Object& view = Make(R"({"size": [400, 200], "Panel": {"clipping": true}, "ScrollView": {},
    "children": [{"name": "rows", "at": [0, 50], "Grid": {"maxPerLine": 2},
    "UIWrapContentMultiRow": {}, "children": [{}, {}, {}, {"name": "fourth"}]}]})");
  int entry = 0;
  view.GetInChildren<WrapContent>()->SetOnInitializeItem([&](Object&, int child, int real) {
    if (child == 3) entry = real;
  });
  Pass(0.25f);
  // The fourth child is second in its line and in the second line, so it stands one cell to the
  // right and one down, whatever the parent's offset.
  EXPECT_EQ(view.Find("rows/fourth")->Position(), (Vec3{100, -100, 0}));
  EXPECT_EQ(entry, 3);
  view.Get<ScrollView>()->MoveRelative({0, 200});
  // Two rows of 100 have gone by with two entries each, so the child moves on from 3 to 3 + 4.
  EXPECT_EQ(entry, 7);
}

TEST_F(Behaviours, FittingWaitsForTheClipAndMovesOnce) {
  // The inner area is given by its centre and size: it reaches to 1000 of 1080 and to 2300 of
  // 2400. The top right corner thus moves by -80 and -100, and the offset of -10 makes it -90.
  Painter::SetScreen({1080, 2400}, {{500, 1150}, {1000, 2300}});
  auto& fitting = thing.Add<FittingToSafeArea>();
  fitting.side = FittingToSafeArea::Side::TopRight;
  fitting.pixelOffset = {-10, 0};
  auto& clips = thing.Add<ClipPlayer>();
  clips.AddClip("enter", AnimationClip::FromAsset({.data = R"({"length": 1})"}));
  clips.Play("enter");
  Pass(0.5f);
  // The clip lasts 1 second, and while it plays the object must stay where it is.
  EXPECT_EQ(thing.Position(), Vec3());
  Pass(2);
  EXPECT_EQ(thing.Position(), (Vec3{-90, -100, 0}));
}

TEST_F(Behaviours, AnUprightRootFollowsTheScreensShape) {
  // The heights agree with 640 times the screen's height by its width, held between 854 and 1136:
  // 1000 by 1700 gives 1088, while 1080 by 2400 would give 1422. Where the lower bound takes hold,
  // the width is not fitted.
  const struct {
    Vec2 screen;
    int height;
    bool fitsWidth;
  } cases[] = {{{1080, 2400}, 1136, true},
               {{768, 1024}, 854, false},
               {{1000, 1700}, 1088, true},
               {{1000, 1000}, 854, false}};
  for (const auto& [screen, height, fitsWidth] : cases) {
    Painter::SetScreen(screen);
    auto& root = *Make(R"({"InterfaceRoot": {}, "UIRootMobile": {}})").Get<InterfaceRoot>();
    EXPECT_NEAR(root.height, height, 1);
    EXPECT_EQ(root.fitWidth, fitsWidth);
  }
}

TEST_F(Behaviours, ACycleShowsOneItemAtATimeAlsoWhenShownAgain) {
  Object& cycle = Make(R"({"UIPlayCycle": {"playList": ["a", "b"]}, "children": [
    {"name": "a", "Widget": {}, "TweenAlpha": {"duration": 0.25}},
    {"name": "b", "Widget": {}, "TweenAlpha": {"duration": 0.25}}]})");
  const auto alphas = [&] {
    return Vec2{cycle.Find("a")->Get<Widget>()->Alpha(), cycle.Find("b")->Get<Widget>()->Alpha()};
  };
  // The second round repeats everything after the cycle was hidden and shown, which must start it
  // again at the first item.
  for (int showing = 0; showing < 2; ++showing) {
    Pass(0.75f);
    EXPECT_EQ(alphas(), (Vec2{1, 0}));
    cycle.Get<UIPlayCycle>()->RefreshUI();
    cycle.Get<UIPlayCycle>()->CycleNextPlay();
    Pass(2.25f);
    EXPECT_EQ(alphas(), (Vec2{0, 1}));
    cycle.SetActive(false);
    cycle.SetActive(true);
  }
  auto& manual = thing.Add<UIPlayCycleManual>();
  manual.Added(cycle.Get<UIPlayCycle>());
  // One call moves on by one item, and the long wait after it must not bring another change.
  manual.PlayNext();
  Pass(5);
  EXPECT_EQ(alphas(), (Vec2{0, 1}));
}

TEST_F(Behaviours, TheDissolveBlendsItsClipsAndKeepsTheLastValue) {
  auto& controller = thing.Add<SpineDissolveController>();
  auto& director = thing.Add<TimelineDirector>();
  director.SetTimeline(Timeline::FromAsset({.data = R"({"tracks": [
    {"name": "Fade", "kind": "dissolve", "clips": [
      {"start": 0, "length": 2},
      {"start": 4, "length": 2, "startValue": 8, "endValue": 8},
      {"start": 5, "length": 2, "startValue": 0, "endValue": 0},
      {"start": 8, "length": 2, "tweenType": "custom", "customCurve": [[0, 0.1], [1, 1]]}]}]})"}));
  // At 3 the first clip's end value counts, though the last evaluation was at 1. At 5.75 two clips
  // overlap from 5 to 6, three quarters through: 8 * 0.25 + 0 * 0.75 = 2.
  for (auto [time, value] : {std::pair{1.f, -10}, {3, 30}, {3.5f, 30}, {5.75f, 2}, {9, -50}}) {
    director.SetTime(time);
    director.Evaluate();
    EXPECT_FLOAT_EQ(controller.animationValue, value) << time;
  }
}
}  // namespace
