/*
 * Tries four controls apart from each other: what can be pressed during a tutorial, what an
 * edition switch shows, how toggles form a group, and how pictures follow the tilt of the device.
 * Each test sets the public fields of a component, lets frames or taps pass, and reads the objects
 * afterwards. The tutorial is played by functions put into CorePorts and UIPorts, which refer to
 * variables of the test and must not be called once it is over.
 */
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Toggle.h"
#include "ui/framework/Ports.h"
#include "ui/framework/ScreenFixture.h"
#include "ui/framework/widgets/MobileScreenOrientation.h"
#include "ui/framework/widgets/SwitchGOButton.h"
#include "ui/framework/widgets/UIToggleKeyGroup.h"

namespace {
struct Controls : ScreenFixture {};

TEST_F(Controls, ATutorialLetsThePlayerUseOnlyWhatItWaitsFor) {
  std::string events, awaited = "OpenBag";
  int refused = 0;
  CorePorts::Current().tellTutorial = [&](const std::string& event) { events += event + " "; };
  UIPorts::Current().awaitedEvent = [&] { return awaited; };
  UIPorts::Current().refuseInTutorial = [&] { ++refused; };
  auto& button = Open<Button>("button-main");
  auto& toggle = Open<Toggle>("toggle");
  // Moved away from the button, so that each tap reaches only one of them.
  toggle.GetObject().SetPosition({0, 300});
  int clicks = 0;
  button.onClick.Add([&] { ++clicks; });
  Frames();
  // Only the awaited id is let through, apart from tutorialSkip and a_devTool, which work although
  // nobody waits for them. The first two taps are refused.
  for (auto [id, expected] : std::vector<std::pair<std::string, int>>{
           {"", 0}, {"OpenShop", 0}, {"OpenBag", 1}, {"tutorialSkip", 2}, {"a_devTool", 3}}) {
    button.buttonID = id;
    Tap(button.GetObject());
    EXPECT_EQ(clicks, expected) << id;
  }
  Tap(toggle.GetObject());
  EXPECT_FALSE(toggle.Value());
  // Two taps on the button and one on the toggle, which has no awaited id either.
  EXPECT_EQ(refused, 3);
  EXPECT_EQ(events, "OpenBag ");
  EXPECT_NE(log.find("In Tutorial: [Event] :OpenBag This: "), log.npos);
  // With nothing awaited, the same toggle can be used again.
  awaited.clear();
  Tap(toggle.GetObject());
  EXPECT_TRUE(toggle.Value());
}

TEST_F(Controls, AnEditionHidesWhatItBothShowsAndHides) {
  auto& button = root.Add<SwitchGOButton>();
  auto make = [&](const char* name) { return Ref<Object>(Object::Create(name, &root)); };
  const Ref<Object> on = make("on"), off = make("off"), both = make("both"), other = make("other");
  button.open = on;
  // An empty place in the list has to be passed over.
  button.close_list = {off, nullptr};
  button.symbolUIList["NORMAL"]["true"] = {both};
  button.symbolUIList["NORMAL"]["false"] = {both};
  button.symbolUIList["elsewhere"]["false"] = {other};
  button.Switch();
  // `both` is listed under "true" and under "false" of the same edition, and hiding wins. `other`
  // belongs to an edition that is not in force and is left alone.
  EXPECT_FALSE(on->IsActive() || both->IsActive());
  EXPECT_TRUE(off->IsActive() && other->IsActive());
  button.ForceOpen();
  EXPECT_TRUE(on->IsActive());
  EXPECT_FALSE(off->IsActive());
}

TEST_F(Controls, TogglesOfAListBecomeOneGroup) {
  auto& group = root.Add<UIToggleKeyGroup>();
  group.group = 7;
  group.key = {"a", "b", "c"};
  group.list = {Open<Toggle>("toggle"), Open<Toggle>("toggle")};
  // Three keys face two toggles. That is logged, yet the toggles still get their group number.
  Frames(2);
  EXPECT_EQ(group.list[1]->group, 7);
  EXPECT_FALSE(group.IsEnabled());
  EXPECT_NE(log.find("Key and list size not match"), log.npos);
}

TEST_F(Controls, APictureFloatsAsTheDeviceIsTilted) {
  Input::Main().tilt = Vec3{0.2f, 0, -1};
  Object& near = Object::Create("near", &root);
  Object& far = Object::Create("far", &root);
  auto& floating = root.Add<MobileScreenOrientation>();
  floating.motionMode = MobileScreenOrientation::MotionMode::Postion;
  floating.target = near;
  floating.targetRev = far;
  // The tilt held at the start becomes the position of rest, so a device that is already slanted
  // moves nothing.
  Frames(60);
  EXPECT_EQ(near.Position().x, 0);
  // 0.1 more to the side is 3.5 degrees; each degree moves it by 1.5.
  Input::Main().tilt->x += 0.1f;
  Frames(120);
  // 3.5 × 1.5 is 5.25, against the tilt. The reverse target goes half as far the other way, 2.625.
  EXPECT_NEAR(near.Position().x, -5.25f, 0.1f);
  EXPECT_NEAR(far.Position().x, 2.625f, 0.05f);
  EXPECT_EQ(near.Position().y, 0);
  // The tilt belongs to the shared input and would otherwise last beyond this test.
  Input::Main().tilt.reset();
}
}  // namespace
