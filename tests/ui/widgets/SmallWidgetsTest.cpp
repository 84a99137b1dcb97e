// Widgets without a template of their own, put together on a sheet over the lobby.
#include <gtest/gtest.h>

#include "engine/input/Input.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Sprite.h"
#include "lobby/LobbyMode.h"
#include "model/ClientData.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/animated/CircleStatus.h"
#include "ui/framework/animated/FadeController.h"
#include "ui/framework/animated/NumAnimation.h"
#include "ui/framework/animated/SuccessUI.h"
#include "ui/framework/animated/UICoolDown.h"
#include "ui/framework/bound/BattleBuff.h"
#include "ui/framework/bound/CompareValue_ChangeColor.h"
#include "ui/framework/bound/DataSource.h"
#include "ui/framework/gestures/LongPressDetector.h"
#include "ui/framework/gestures/SwipeDetector.h"
#include "ui/framework/gestures/TouchZoom.h"
#include "ui/framework/widgets/HintUI.h"

// Writes down the slides it is told of. No test code connects it to the SwipeDetector: sitting on
// the same object is enough, with its two methods named in OPERATIONS.
class SlideListener : public Component {
 public:
  void OnSlideLeft() { heard += "left"; }
  void OnSlideRight() { heard += "right"; }
  std::string heard;

  FIELDS(SlideListener, Component)
  OPERATIONS(SlideListener, OnSlideLeft, OnSlideRight)
};

namespace {
struct SmallWidgets : testing::Test {
  SmallWidgets() {
    Panel& panel = sheet.Add<Panel>();
    panel.useSortingOrder = true;
    panel.sortingOrder = 5000;
    sheet.SetLayer(sheet.Parent()->Layer());
    sheet.SetSize({800, 800});
    // They are touched as soon as they are made.
    EventSystem::unnoticed = 0;
  }
  // unnoticed is shared by the whole program, so the value from before the test is put back.
  ~SmallWidgets() override { EventSystem::unnoticed = before; }
  template <typename T>
  T& Child(const char* name = "child") {
    return Object::Create(name, &sheet).Add<T>();
  }
  // Pixels from the sheet's middle.
  void Finger(InputEvent::Kind kind, Vec2 at, float seconds = 0.05f, int finger = 1) {
    Input::Main().Post(
        {.kind = kind, .finger = finger, .position = EventSystem::ScreenPlaceOf(sheet) + at});
    player.Wait(seconds);
  }
  // A whole touch from the sheet's middle. The finger is down for 0.05 s before the move and for
  // the given seconds after it, so 0.58 means a touch of about 0.63 s.
  void Stroke(Vec2 way, float seconds) {
    Finger(InputEvent::TouchDown, {});
    Finger(InputEvent::TouchMove, way, seconds);
    Finger(InputEvent::TouchUp, way);
  }

  // Member initializers run before the constructor's body, so this holds the value from before it
  // was set to 0.
  const float before = EventSystem::unnoticed;
  PlayerInLobby player;
  Object& sheet = Object::Create("sheet", LobbyMode::instance->Screens().GetRootTransform());
};

TEST_F(SmallWidgets, ATouchIsAClickALongPressOrADrag) {
  auto& detector = sheet.Add<LongPressDetector>();
  std::string heard;
  detector.clickEvent.Add([&] { heard += "c"; });
  detector.longPressEvent.Add([&] { heard += "L"; });
  detector.keepPressEvent.Add([&] { heard += "."; });
  detector.longPressReleaseEvent.Add([&] { heard += "R"; });
  // The letters give the order of the events: a long press, its repeats, its release. A click is
  // heard only where no long press came first. The last two ways lie on either side of the limit
  // for a drag: one pixel more in height, and nothing is heard even after a second.
  const struct {
    Vec2 way;
    float seconds;
    const char* heard;
  } cases[] = {{{}, 0.1f, "c"}, {{}, 0.58f, "L..R"}, {{60, 41}, 1, ""}, {{60, 40}, 0.35f, "LR"}};
  for (const auto& touch : cases) {
    heard.clear();
    Stroke(touch.way, touch.seconds);
    EXPECT_EQ(heard, touch.heard);
  }

  // Long enough for the long press to have begun; what it has called so far is cleared away, so
  // that the check sees just what follows the switch.
  Finger(InputEvent::TouchDown, {}, 0.4f);
  heard.clear();
  LongPressDetector::GlobalEnabled = false;
  Finger(InputEvent::TouchUp, {}, 1);
  // The switch is static and must be on again for later tests.
  LongPressDetector::GlobalEnabled = true;
  EXPECT_EQ(heard, "") << "switched off while held, it stops repeating";
}

TEST_F(SmallWidgets, APressIsNoLongPressOnceItsListFollowsTheFinger) {
  sheet.Add<ScrollView>();
  Object& row = Object::Create("row", &sheet);
  row.SetSize({800, 2000});
  row.Add<Widget>();
  int presses = 0;
  row.Add<LongPressDetector>().longPressEvent.Add([&] { ++presses; });
  // The detector alone would let 30 pixels pass, as (60, 40) still makes a long press above. Here
  // the list begins to scroll, which takes the touch away from it. At 10 pixels the list has not
  // moved yet.
  Stroke({0, 30}, 1);
  EXPECT_EQ(presses, 0);
  Stroke({0, 10}, 1);
  EXPECT_EQ(presses, 1);
}

TEST_F(SmallWidgets, ASwipeNeedsFiftyPixelsSideways) {
  sheet.Add<SwipeDetector>();
  auto& listener = sheet.Add<SlideListener>();
  // Of the four strokes, 50 pixels to the left is just enough and 49 is not; a stroke straight up
  // or down does not count, and a slanted one counts by its sideways part.
  for (Vec2 way : {Vec2{-50, 0}, Vec2{-49, 0}, Vec2{0, 200}, Vec2{80, 30}}) Stroke(way, 0.05f);
  EXPECT_EQ(listener.heard, "leftright");
}

TEST_F(SmallWidgets, TwoFingersZoomAndOneMovesWithinBounds) {
  Object& picture = Object::Create("picture", &sheet);
  // The fingers land far outside the small picture, so the sheet itself has to take touches.
  sheet.Add<TouchArea>();
  picture.SetSize({100, 100});
  picture.Add<TouchZoom>();
  Stroke({200, 0}, 0.05f);
  // At its first size the picture has no room to move, so one finger leaves it in place.
  EXPECT_EQ(picture.Position().x, 0);
  Finger(InputEvent::TouchDown, {-300, 0});
  Finger(InputEvent::TouchDown, {-250, 0}, 0.05f, 2);
  Finger(InputEvent::TouchMove, {300, 0}, 0.05f, 2);
  Finger(InputEvent::TouchUp, {300, 0}, 0.05f, 2);
  // The fingers go from 50 to 600 pixels apart, twelve times as far, but the scale stops at 1.8.
  EXPECT_FLOAT_EQ(picture.Scale().x, 1.8f);
  Finger(InputEvent::TouchMove, {0, 30});
  // The finger moves 300 pixels to the right, but the picture follows for 80, as much as it has
  // grown: 100 × 1.8 - 100. The 30 pixels in height are within the bounds and count in full.
  EXPECT_NEAR(picture.Position().x, 80, 0.01);
  EXPECT_NEAR(picture.Position().y, 30, 0.01);
}

TEST_F(SmallWidgets, AButtonRestsAfterItsClick) {
  sheet.Add<UICoolDown>();
  int clicks = 0;
  sheet.Add<Button>().onClick.Add([&] { ++clicks; });
  player.Wait(0.05f);
  // The pause follows the stroke. The second click comes 0.3 s after the first and is swallowed,
  // the third comes after a further second and counts, which makes two.
  for (float pause : {0.3f, 1.0f, 0.0f}) {
    Stroke({}, 0.02f);
    player.Wait(pause);
  }
  EXPECT_EQ(clicks, 2);
}

TEST_F(SmallWidgets, ANumberEndsOnItsTargetAndAFadeGivesWayToTheNext) {
  auto& label = Child<Label>();
  label.GetObject().Add<NumAnimation>().Setup(1000);
  auto& curtain = Child<FadeController>();
  curtain.fadeAlpha = curtain.GetObject().Add<Widget>();
  curtain.FadeOut(0.5f);
  // Replaces the fade just begun. Fading in takes the curtain's alpha from 1 to 0, so it is at 0.5
  // halfway through.
  curtain.FadeIn(0.5f);
  // The fade has to run to its end even while its object is inactive.
  curtain.SetActive(false);
  player.Wait(0.25f);
  EXPECT_NEAR(curtain.fadeAlpha->Alpha(), 0.5, 0.05);
  player.Wait(0.3f);
  EXPECT_EQ(curtain.fadeAlpha->Alpha(), 0);
  EXPECT_FALSE(curtain.IsFading());
  EXPECT_EQ(label.Text(), "1,000");
  // The first number is the end and the second the start: alpha is 1 at once, and ForceFinish
  // jumps to 0 without the five seconds.
  curtain.Fade(0, 1, 5);
  EXPECT_EQ(curtain.alpha, 1);
  curtain.ForceFinish();
  EXPECT_EQ(curtain.fadeAlpha->Alpha(), 0);
}

TEST_F(SmallWidgets, LabelsFollowTheirSourceAndZerosGoLast) {
  auto& grid = sheet.Add<Grid>();
  Label &hp = Child<Label>(), &rate = Child<Label>();
  hp.GetObject().Add<DataSourceLabel>().Key = "hp";
  auto& bound = rate.GetObject().Add<DataSourceLabel>();
  bound.Key = "criRate";
  bound.isRate = true;
  // A rate is shown in percent, so 0.07 becomes 7. The hp of 0 turns its label invisible and moves
  // it behind the rate in the grid, although it was made first; with 5 it comes back to the front.
  DataSource::SetSource(sheet, R"({"hp": 0, "criRate": 0.07})");
  player.Wait(0.3f);
  EXPECT_EQ(rate.Text(), "7");
  EXPECT_EQ(hp.Alpha(), 0);
  EXPECT_EQ(grid.ChildList().front(), &rate.GetObject());
  DataSource::SetSource(sheet, R"({"hp": 5, "criRate": 0.07})");
  player.Wait(0.3f);
  EXPECT_EQ(hp.Text(), "5");
  EXPECT_EQ(hp.Alpha(), 1);
  EXPECT_EQ(grid.ChildList().front(), &hp.GetObject());

  ClientData& account = ClientData::instance();
  account.myHints["a"] = 3;
  account.myHints["b"] = 1;
  auto& badge = Child<HintUISetByKeyList>();
  badge.keyList = {"a", "b", "none"};
  badge.flagList = {"TutorialEnd", "first_gacha"};
  badge.RefreshUI();
  EXPECT_EQ(badge.count, 3);
}

TEST_F(SmallWidgets, ARowOfChangesShowsOnlyWhatRose) {
  auto& panel = sheet.Add<SuccessUI>();
  Object& root = Object::Create("row", &sheet);
  panel.paramLabel = {
      {"ap", {Child<Label>(), Child<Label>(), Child<Label>(), Child<Label>()}, root}};
  auto& row = panel.paramLabel.front();
  // The numbers are the value before and the one after, so this row fell by 7 and is hidden.
  panel.Setup("", {{"ap", 57, 50}});
  EXPECT_FALSE(root.IsActive());
  // In spite of its name, the flag also decides about a row that fell. Setup without values then
  // shows the last ones again, hence 50 - 57 = -7.
  row.invisibleIfVariationIsZero = false;
  panel.Setup("");
  EXPECT_TRUE(root.IsActive());
  EXPECT_EQ(row.label[2]->Text(), "-7");
  EXPECT_FALSE(row.label[3]->IsActive());
}

TEST_F(SmallWidgets, ANewValueTakesTheConfiguredColours) {
  auto& compare = sheet.Add<CompareValue_ChangeColor>();
  compare.moreThanColorUseConfig = compare.lessThanColorUseConfig = true;
  compare.value1 = Child<Label>();
  compare.value2 = Child<Label>();
  compare.value1->SetText("10");
  const auto colourOf = [&](const char* text) {
    compare.value2->SetText(text);
    // The colour changes as the frames run and not within SetText, so it is read after a short
    // wait.
    player.Wait(0.1f);
    return compare.value2->Color();
  };
  const Color more = colourOf("11"), less = colourOf("9");
  EXPECT_NE(more, less);
  // This must come right after the 9, since the label keeps the colour it had last.
  EXPECT_EQ(colourOf("--"), less) << "what is no number changes nothing";
  EXPECT_NE(colourOf("10"), more);
  EXPECT_NE(colourOf("10"), less);
}

TEST_F(SmallWidgets, ARingFillsToItsShareAndIsEmptyWithoutAWhole) {
  auto& ring = sheet.Add<CircleStatus>();
  ring.sprite_circle = Child<Sprite>();
  ring.Setup(4, 1);
  player.Wait(0.6f);
  EXPECT_FLOAT_EQ(ring.sprite_circle->FillAmount(), 0.25f);
  // A whole of 0 would mean a division by zero; the ring has to come out empty instead.
  ring.Setup(0, 5);
  player.Wait(0.6f);
  EXPECT_EQ(ring.sprite_circle->FillAmount(), 0);
}

TEST_F(SmallWidgets, AnUnknownBuffHasTheDefaultSign) {
  auto& buff = sheet.Add<BattleBuff>();
  buff.Sprite = Child<Sprite>();
  buff.Turn = Child<Label>();
  buff.Setup_byId(-1);
  EXPECT_EQ(buff.Turn->Text(), "??");
  EXPECT_TRUE(buff.Sprite->IsValid());
}
}  // namespace
