/*
 * Checks which widget a touch or the mouse finds and what its handlers are then told. The fixture
 * sets up a screen, a camera and one panel; Make puts listening widgets on that panel, and their
 * listeners write down what happens in one shared story. A test posts input, steps the frame loop
 * and compares the story word for word, so missing, surplus and misordered calls all show. Tests
 * that replace a handler lose its entry in the story, which is why some expect an empty one.
 */
#include <gtest/gtest.h>

#include "engine/Singleton.h"
#include "engine/input/Input.h"
#include "engine/loop/FrameLoop.h"
#include "engine/tweens/BareTweens.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/EventListener.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/Widget.h"

namespace {
class Touches : public ::testing::Test {
 protected:
  Touches() {
    Painter::SetScreen({1920, 1080});
    Object::Create("camera").Add<Camera>();
    panel.Add<Panel>();
  }
  // The fixture holds its objects by reference and does not own them, and the input and the frame
  // loop are shared beyond one test. Without these resets a test could meet what the one before it
  // left behind.
  ~Touches() override {
    FrameLoop::Reset();
    ResetSingletons();
  }

  Object& Make(std::string_view name, Vec2 at, Vec2 size, int depth = 0, Object* parent = nullptr) {
    // Without a parent the widget goes on the fixture's panel, where its depth is weighed against
    // its neighbours there.
    Object& object = Object::Create(name, parent ? parent : &panel);
    object.SetPosition({at.x, at.y});
    object.SetSize(size);
    object.Add<Widget>().SetDepth(depth);
    Listen(object);
    return object;
  }
  void Listen(Object& object) {
    auto& listener = EventListener::Of(object);
    auto note = [this](std::string what) {
      // The open-ended parameters let one lambda serve handlers that take different further
      // arguments. It captures the fixture, so it must not be called once the fixture is gone.
      return [this, what](Object& self, auto&&...) { story += self.Name() + " " + what + "; "; };
    };
    listener.onClick = note("click");
    listener.onDoubleClick = note("double click");
    listener.onPress = [this](Object& self, bool isDown) {
      story += self.Name() + (isDown ? " press; " : " release; ");
    };
    listener.onDrop = note("drop");
  }
  void Post(InputEvent::Kind kind, Vec2 at, int64_t finger = 1) {
    // Tests count from the middle of the screen, posted input from a corner: {-300, 0} is posted
    // as {660, 540}.
    Input::Main().Post({.kind = kind, .finger = finger, .position = at + Vec2{960, 540}});
  }
  void Step(float seconds = 0.02f) { FrameLoop::Step(seconds); }
  std::string Tap(Vec2 at) {
    story.clear();
    Post(InputEvent::TouchDown, at);
    Post(InputEvent::TouchUp, at);
    Step();
    Step();
    return story;
  }

  // Members are initialised before the constructor's body runs, so the object already stands when
  // the body adds a Panel to it.
  Object& panel = Object::Create("panel");
  std::string story;
};
}  // namespace

TEST_F(Touches, TheTopmostObjectIsTouched) {
  Make("low", {}, {400, 400});
  Make("high", {100, 0}, {200, 200}, 1);
  // At x 100 the finger is over both, low from -200 to 200 and high from 0 to 200, and depth 1
  // beats 0. At -100 only low is left, and at 500 there is nothing.
  EXPECT_EQ(Tap({100, 0}), "high press; high release; high click; ");
  EXPECT_EQ(Tap({-100, 0}), "low press; low release; low click; ");
  EXPECT_EQ(Tap({500, 0}), "");

  Object& above = Object::Create("dialog");
  above.Add<Panel>().depth = 5;
  // Depth -9 still wins, because the panels are compared before the widgets on them. The sorting
  // order set below outranks even the panel's depth of 5.
  Make("cover", {}, {1920, 1080}, -9, &above);
  EXPECT_EQ(Tap({100, 0}), "cover press; cover release; cover click; ");
  above.Get<Panel>()->sortingOrder = -1;
  EXPECT_EQ(Tap({100, 0}), "high press; high release; high click; ");
}

TEST_F(Touches, WhatIsClippedOrFadedAwayIsNotTouched) {
  Make("row", {}, {400, 400});
  auto& clip = *panel.Get<Panel>();
  clip.clipping = true;
  clip.clipArea = {{}, {400, 100}};
  // The row itself reaches up to 200, so at 100 it is only the clip area that keeps the touch
  // away; 40 is inside both.
  EXPECT_EQ(Tap({0, 100}), "");
  EXPECT_NE(Tap({0, 40}), "");
  clip.alpha = 0;
  EXPECT_EQ(Tap({0, 40}), "");
}

TEST_F(Touches, TheReleaseGoesToWhoTookThePress) {
  Make("a", {-300, 0}, {200, 200});
  Make("b", {300, 0}, {200, 200});
  Post(InputEvent::TouchDown, {-300, 0});
  Step();
  Post(InputEvent::TouchMove, {300, 0});
  Step();
  Post(InputEvent::TouchUp, {300, 0});
  Step();
  // The finger ends on b, which hears nothing at all, and a gets its release but no click.
  EXPECT_EQ(story, "a press; a release; ");
}

TEST_F(Touches, WhatHasBeenCoveredMeanwhileIsNotClicked) {
  Object& button = Make("button", {}, {200, 200});
  Object& dialog = Make("dialog", {}, {1920, 1080}, 1);
  dialog.SetActive(false);
  const auto touch = [&](auto meanwhile) {
    story.clear();
    Post(InputEvent::TouchDown, {});
    Step();
    meanwhile();
    Post(InputEvent::TouchUp, {});
    Step();
    return story;
  };
  // The button must hear the release, or it would stay pressed, but the click is dropped as the
  // dialog now lies over it.
  EXPECT_EQ(touch([&] { dialog.SetActive(true); }), "button press; button release; ");
  dialog.SetActive(false);
  // It sinks, or walks on with its picture.
  EXPECT_EQ(touch([&] {
              // Moved by 60 the button spans -40 to 160, so the finger at 0 is still on it.
              button.SetPosition({60, 0});
            }),
            "button press; button release; button click; ");
}

TEST_F(Touches, WhatHasOnlyJustComeTakesNone) {
  EventSystem::unnoticed = 0.25f;
  Object& below = Make("below", {}, {400, 400});
  Object& dialog = Object::Create("dialog");
  dialog.Add<Panel>().depth = 5;
  Make("ok", {}, {200, 200}, 0, &dialog);
  Step(1);
  const auto tapSoon = [&] {
    Step();
    return Tap({});
  };
  const auto tapLater = [&] {
    // Twenty frames of 0.02 make 0.4 seconds, more than the 0.25 set above; the single frame in
    // tapSoon stays well below it.
    for (int frame = 0; frame < 20; ++frame) Step();
    return Tap({});
  };
  EXPECT_EQ(tapSoon(), "") << "a frame that took long showed nothing meanwhile";
  EXPECT_EQ(tapLater(), "ok press; ok release; ok click; ");

  dialog.SetActive(false);
  EXPECT_EQ(tapSoon(), "") << "uncovered";
  EXPECT_EQ(tapLater(), "below press; below release; below click; ");
  dialog.SetActive(true);
  EXPECT_EQ(tapSoon(), "") << "the next question";

  dialog.SetActive(false);
  tapLater();
  below.Destroy();
  // Same name, place and parent as the one destroyed, so it counts as the one already seen and
  // needs no new wait.
  Object& again = Make("below", {}, {400, 400});
  EXPECT_EQ(tapSoon(), "below press; below release; below click; ") << "a row that was redrawn";

  dialog.SetActive(true);
  tapLater();
  dialog.SetActive(false);
  again.Destroy();
  Make("below", {}, {400, 400});
  EXPECT_EQ(tapSoon(), "") << "a row that was redrawn, and uncovered";

  Object& quests = Object::Create("quests", &panel);
  Object& areas = Object::Create("areas", &panel);
  // Both rows share name, place and size and differ only in their parent, which is enough to make
  // the second one new.
  Make("back", {}, {200, 200}, 1, &quests);
  Make("back", {}, {200, 200}, 1, &areas);
  areas.SetActive(false);
  tapLater();
  quests.SetActive(false);
  areas.SetActive(true);
  EXPECT_EQ(tapSoon(), "") << "another view of the same page";
  EXPECT_EQ(tapLater(), "back press; back release; back click; ");
  // This is static and not part of the fixture, and other tests tap right after Make, which a
  // waiting time would break.
  EventSystem::unnoticed = 0;
}

TEST_F(Touches, AFingerThatTremblesClicksAndOneThatDragsDoesNot) {
  Object& list = Make("list", {}, {800, 800}, -1);
  Object& row = Make("row", {}, {400, 100}, 0, &list);
  Vec2 dragged;
  EventListener::Of(list).onDrag = [&](Object&, Vec2 movement) { dragged = dragged + movement; };
  auto swipe = [&](Vec2 way) {
    story.clear();
    dragged = {};
    Post(InputEvent::TouchDown, {});
    Step();
    for (int i = 1; i <= 4; ++i) {
      // The way is covered in quarters, so {0, 100} arrives as 25, 50, 75 and 100.
      Post(InputEvent::TouchMove, way * (i / 4.0f));
      Step();
    }
    Post(InputEvent::TouchUp, way);
    Step();
  };
  swipe({0, 15});
  EXPECT_EQ(story, "row press; row release; row click; ");
  EXPECT_EQ(dragged, Vec2());
  swipe({0, 100});
  EXPECT_EQ(story, "row press; row release; list drop; ");
  // Of the 100 units 78 reach the handler; the first 22 are spent on telling a drag from a
  // trembling finger.
  EXPECT_NEAR(dragged.y, 78, 0.01f);
  // Without anyone to drag, a sloppy tap inside is a click.
  EventListener::Of(list).onDrag = nullptr;
  // The row is 400 wide, so 60 to the side is still on it.
  swipe({60, 0});
  EXPECT_EQ(story, "row press; row release; row click; ");
  EXPECT_TRUE(row.IsActive());
}

TEST_F(Touches, AHandlerMayForbidTheClick) {
  Object& cell = Make("cell", {}, {200, 200});
  EventListener::Of(cell).onPress = [](Object&, bool) {
    // CurrentTouch is the touch whose handler is running, so this is the place to change how it
    // may end.
    EventSystem::CurrentTouch().clickMode = ClickMode::Never;
  };
  EXPECT_EQ(Tap({}), "");
}

TEST_F(Touches, TwoQuickClicksAreADoubleClick) {
  Make("cell", {}, {200, 200});
  Tap({});
  EXPECT_EQ(Tap({}), "cell press; cell release; cell click; cell double click; ");
  // A third quick tap is a plain click: a double click uses up both its taps. The pause of a
  // second then keeps the fourth from pairing with the third.
  EXPECT_EQ(Tap({}), "cell press; cell release; cell click; ");
  Step(1);
  EXPECT_EQ(Tap({}), "cell press; cell release; cell click; ");
}

TEST_F(Touches, HandlersMayHideAndDestroyWhatIsTouched) {
  Object& a = Make("a", {-300, 0}, {200, 200});
  Object& b = Make("b", {300, 0}, {200, 200});
  EventListener::Of(a).onPress = [](Object& self, bool) { self.SetActive(false); };
  EventListener::Of(b).onPress = [](Object& self, bool) { self.Destroy(); };
  // The click handler is still the recording one, so an empty story proves that no click follows
  // once the object is hidden or destroyed.
  EXPECT_EQ(Tap({-300, 0}), "");
  EXPECT_EQ(Tap({300, 0}), "");
}

TEST_F(Touches, TheMouseHovers) {
  Object& a = Make("a", {}, {200, 200});
  EventListener::Of(a).onHover = [&](Object&, bool isOver) { story += isOver ? "over " : "out "; };
  // 0 and 50 lie within the widget's 100 to either side, 300 does not. Moving about inside must
  // not tell "over" again.
  for (float x : {0.0f, 50.0f, 300.0f}) {
    Post(InputEvent::PointerMove, {x, 0});
    Step();
  }
  EXPECT_EQ(story, "over out ");
}

// Has a handler of its own, and leaves out its base's.
template <typename Base>
class Forgetful : public Base {
 public:
  // Base::disabled is not called from here, so nothing the engine needs for letting go of a
  // component may depend on it.
  void disabled() override {}
  FIELDS(Forgetful, Base)
};

TEST_F(Touches, ASubclassMayForgetItsBase) {
  Object& object = Make("a", {}, {100, 100});
  object.Add<Forgetful<TouchArea>>();
  object.Add<Forgetful<Toggle>>().group = 1;
  object.Add<Forgetful<Anchor>>();
  // Far longer than the few frames run here, so the tween is still under way when its object is
  // destroyed.
  object.Add<Forgetful<TweenNull>>().duration = 9;
  object.Add<Forgetful<Picture>>();
  object.Add<Forgetful<Camera>>();
  object.Add<Forgetful<InterfaceRoot>>();
  Step();
  object.Destroy();
  // Frames after the destruction would trip over a component that is still registered somewhere.
  for (int i = 0; i < 2; ++i) Step();
  EXPECT_EQ(Tap({}), "");
  EXPECT_EQ(Toggle::ActiveIn(1), nullptr);
}
