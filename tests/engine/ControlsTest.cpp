/*
 * Drives the controls with posted touches, text and keys, then checks what they show and which
 * callbacks they raise. The fixture sets a 1920x1080 screen and makes a camera, a panel and an
 * atlas, and the tests hang their controls below that panel. Each posted event is followed by a
 * FrameLoop::Step, so its effects can be read on the next line. Objects, input and screen live
 * outside the fixture, so its destructor resets the loop and the singletons to keep one test from
 * reaching into the next.
 */
#include <gtest/gtest.h>

#include "engine/Singleton.h"
#include "engine/graphics/Texture.h"
#include "engine/input/Input.h"
#include "engine/loop/FrameLoop.h"
#include "engine/objects/Template.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/DropDown.h"
#include "engine/widgets/EventListener.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollBar.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/Toggle.h"

namespace {
class Controls : public ::testing::Test {
 protected:
  Controls() {
    Painter::SetScreen({1920, 1080});
    Object::Create("camera").Add<Camera>();
    panel.Add<Panel>();
    atlas->texture = Texture::White();
    // The suffixes matter: a button that shows "button" looks for "button-pressed" and
    // "button-disabled" in its atlas, and a toggle swaps "tick-off" for "tick-on".
    for (const char* name : {"button", "button-pressed", "button-disabled", "tick-on", "tick-off"})
      atlas->sprites[name] = {};
  }
  ~Controls() override {
    FrameLoop::Reset();
    ResetSingletons();
  }

  Object& Make(std::string_view name, Vec2 size, Object* parent = nullptr) {
    Object& object = Object::Create(name, parent ? parent : &panel);
    object.SetSize(size);
    return object;
  }
  template <typename T>
  T& MakeWithSprite(std::string_view name, Vec2 size, std::string_view look) {
    Object& object = Make(name, size);
    auto& sprite = object.Add<Sprite>();
    sprite.SetAtlas(atlas);
    sprite.SetSpriteName(look);
    return object.Add<T>();
  }

  void Post(InputEvent::Kind kind, Vec2 at) {
    // Places are given from the middle of the screen, so {0, 0} becomes {960, 540}. That is where
    // Make leaves a control that nobody has moved.
    Input::Main().Post({.kind = kind, .finger = 1, .position = at + Vec2{960, 540}});
    FrameLoop::Step(0.02f);
  }
  void Down(Vec2 at) { Post(InputEvent::TouchDown, at); }
  void Move(Vec2 at) { Post(InputEvent::TouchMove, at); }
  void Up(Vec2 at) { Post(InputEvent::TouchUp, at); }
  void Tap(Vec2 at) {
    Down(at);
    Up(at);
  }

  std::shared_ptr<Atlas> atlas = std::make_shared<Atlas>();
  Object& panel = Object::Create("panel");
};
}  // namespace

TEST_F(Controls, AButtonSinksUnderTheFingerAndClicks) {
  auto& button = MakeWithSprite<Button>("ok", {300, 104}, "button");
  auto& caption = Make("caption", {200, 50}, &button.GetObject());
  const auto& look = *button.GetComponent<Sprite>();
  std::string story;
  button.onPress.Add([&] { story += "press "; });
  button.onRelease.Add([&] { story += "release "; });
  button.onClick.Add([&] { story += "click "; });

  // The button is 300 wide, so x = 400 is off it and x = 50 on it. Sliding off and back changes
  // the look but adds no second press to the story.
  Down({});
  EXPECT_EQ(look.SpriteName(), "button-pressed");
  EXPECT_EQ(caption.Position().y, -6);
  Move({400, 0});
  EXPECT_EQ(look.SpriteName(), "button");
  EXPECT_EQ(caption.Position().y, 0);
  Move({50, 0});
  EXPECT_EQ(look.SpriteName(), "button-pressed");
  Up({50, 0});
  EXPECT_EQ(look.SpriteName(), "button");
  EXPECT_EQ(caption.Position().y, 0);
  EXPECT_EQ(story, "press release click ");
}

TEST_F(Controls, WhatIsLaidOutWhileItIsPressedStaysThere) {
  auto& button = MakeWithSprite<Button>("ok", {300, 104}, "plain");
  Down({});
  EXPECT_EQ(button.GetObject().Position().y, -6);
  // The button has sunk from 0 to -6 when it is moved. On release the new place has to stand:
  // restoring the remembered 0 would lose the move, and adding 6 regardless would give 26.
  button.GetObject().SetPosition({0, 20});
  Up({});
  EXPECT_EQ(button.GetObject().Position().y, 20);
}

TEST_F(Controls, AButtonHeldLongDoesNotClickToo) {
  auto& button = MakeWithSprite<Button>("ok", {300, 104}, "button");
  std::string story;
  button.onClick.Add([&] { story += "click "; });
  Down({});
  FrameLoop::Step(0.6f);
  Up({});
  EXPECT_EQ(story, "click ");
  button.onLongPress.Add([&] { story += "long "; });
  Down({});
  FrameLoop::Step(0.6f);
  Up({});
  EXPECT_EQ(story, "click long ");
}

TEST_F(Controls, ADisabledButtonShowsItAndKeepsTouchesToItself) {
  // Lies below the whole smaller button. Both add to the same counter, so 0 after the tap shows
  // that the disabled button neither clicked nor let the touch through.
  auto& behind = MakeWithSprite<Button>("behind", {900, 900}, "button");
  auto& button = MakeWithSprite<Button>("ok", {300, 104}, "button");
  button.GetComponent<Widget>()->SetDepth(1);
  auto& caption = Make("caption", {200, 50}, &button.GetObject()).Add<Widget>();
  caption.SetColor({0, 0, 0, 1});
  auto& lock = Make("lock", {30, 30}, &button.GetObject());
  auto& icon = Make("icon", {30, 30}).Add<Widget>();
  int clicks = 0;
  behind.onClick.Add([&] { ++clicks; });
  button.onClick.Add([&] { ++clicks; });

  button.SetStateCustom(false, &lock, {icon.GetObject()});
  EXPECT_EQ(button.GetComponent<Sprite>()->SpriteName(), "button-disabled");
  EXPECT_EQ(caption.Color(), (Color{0, 0, 0, button.disabledColor.a}));
  EXPECT_EQ(icon.Color(), button.disabledColor);
  EXPECT_TRUE(lock.IsActive());
  Tap({});
  EXPECT_EQ(clicks, 0);

  // A copy of the disabled button can be enabled again.
  Object& copy = Object::Copy(button.GetObject(), &panel);
  // The caption's colour from before the disabling has to travel with the copy. Otherwise the copy
  // would take the faded colour for the real one and stay faded.
  copy.Get<Button>()->SetInteractable(true);
  EXPECT_EQ(copy.Find("caption")->Get<Widget>()->Color(), (Color{0, 0, 0, 1}));
  // The copy is enabled and lies on the same spot, so it could take the tap below that is meant
  // for the original.
  copy.Destroy();

  button.SetStateCustom(true, &lock, {icon.GetObject()});
  EXPECT_EQ(button.GetComponent<Sprite>()->SpriteName(), "button");
  EXPECT_EQ(caption.Color(), (Color{0, 0, 0, 1}));
  EXPECT_EQ(icon.Color(), Color());
  EXPECT_FALSE(lock.IsActive());
  Tap({});
  EXPECT_EQ(clicks, 1);
}

TEST_F(Controls, AButtonThatIsNotReadyLooksDisabledAndAnswers) {
  auto& button = MakeWithSprite<Button>("ok", {300, 104}, "button");
  const auto& look = *button.GetComponent<Sprite>();
  int clicks = 0;
  button.onClick.Add([&] { ++clicks; });
  button.SetReady(false);
  EXPECT_EQ(look.SpriteName(), "button-disabled");
  Tap({});
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(look.SpriteName(), "button-disabled");

  // Readiness and interactability are kept apart. Getting ready does not bring back the normal
  // look while the button is not interactable; both have to hold.
  button.SetInteractable(false);
  button.SetReady(true);
  EXPECT_EQ(look.SpriteName(), "button-disabled");
  button.SetInteractable(true);
  EXPECT_EQ(look.SpriteName(), "button");
}

TEST_F(Controls, ButtonsAreListedOnceUnderTheirId) {
  auto& button = MakeWithSprite<Button>("ok", {300, 104}, "button");
  button.RegisterID();
  EXPECT_EQ(Button::EventButtons().size(), 0u);
  button.buttonID = "ChangeEquip_1";
  button.RegisterID();
  button.RegisterID();
  EXPECT_EQ(Button::EventButtons().size(), 1u);
}

TEST_F(Controls, SmallButtonsAnswerAroundThemselves) {
  auto& cover = Make("cover", {1920, 1080}).Add<TouchArea>();
  auto& button = MakeWithSprite<Button>("small", {40, 40}, "button");
  EXPECT_EQ(EventSystem::ObjectAt({960 + 45, 540}), &button.GetObject());
  EXPECT_EQ(EventSystem::ObjectAt({960 + 60, 540}), &cover.GetObject());
  // It stays a control, whoever else listens on it.
  EventListener::Of(button.GetObject());
  auto& neighbour = MakeWithSprite<Button>("neighbour", {40, 40}, "button");
  neighbour.GetObject().SetPosition({50, 0});
  // Each button is hit up to 45 units from its middle though it reaches only 20. The neighbour
  // spans 30 to 70, so 15 is within its margin but on the first button itself, and 35 is the
  // reverse. A control's own rectangle wins over another's margin.
  EXPECT_EQ(EventSystem::ObjectAt({960 + 15, 540}), &button.GetObject());
  EXPECT_EQ(EventSystem::ObjectAt({960 + 35, 540}), &neighbour.GetObject());

  Object& mark = Make("mark", {});
  mark.Add<Toggle>();
  mark.SetPosition({300, 0});
  EXPECT_EQ(EventSystem::ObjectAt({960 + 300, 540}), &cover.GetObject());
}

TEST_F(Controls, ATouchIsHeardUnlessTheControlIsOff) {
  const auto click = AudioClip::FromSamples("click", std::vector<float>(44100, 0.5f), 1, 44100);
  const auto isHeard = [] {
    float stereo[2] = {};
    AudioMixer::Main().Render(stereo, 1);
    return stereo[0] != 0;
  };
  auto& toggle = MakeWithSprite<Toggle>("toggle", {100, 100}, "tick-off");
  toggle.clickSFX = click;
  toggle.isInteractable = false;
  Tap({});
  EXPECT_FALSE(isHeard());
  toggle.isInteractable = true;
  toggle.SetValue(true);
  EXPECT_FALSE(isHeard()) << "nobody touched it";
  Tap({});
  EXPECT_TRUE(isHeard());

  FrameLoop::Step(2);
  EXPECT_FALSE(isHeard());
  auto& button = MakeWithSprite<Button>("button", {100, 100}, "button");
  button.GetObject().SetPosition({200, 0});
  button.clickSFX = click;
  Tap({200, 0});
  EXPECT_TRUE(isHeard());
}

TEST_F(Controls, OneToggleOfAGroupIsOn) {
  std::string story;
  Toggle* toggles[3];
  for (int i = 0; i < 3; ++i) {
    toggles[i] = &MakeWithSprite<Toggle>("tab", {100, 100}, "tick-off");
    toggles[i]->GetObject().SetPosition({200.0f * i, 0});
    toggles[i]->group = 7;
    toggles[i]->onChange.Add(
        [&story, i] { story += std::to_string(i) + (Toggle::Current()->Value() ? "+" : "-"); });
  }
  // A change made before the toggle's first frame is held back until the step. Later ones are told
  // at once.
  toggles[0]->SetValue(true);
  EXPECT_EQ(story, "");
  FrameLoop::Step(0.02f);
  EXPECT_EQ(story, "0+");
  // The toggle that goes off is told before the one that goes on, hence "0-" ahead of "1+".
  Tap({200, 0});
  EXPECT_EQ(story, "0+0-1+");
  EXPECT_EQ(toggles[1]->GetComponent<Sprite>()->SpriteName(), "tick-on");
  EXPECT_EQ(toggles[0]->GetComponent<Sprite>()->SpriteName(), "tick-off");
  Tap({200, 0});
  EXPECT_TRUE(toggles[1]->Value());
  toggles[2]->SetValue(true);
  EXPECT_EQ(story, "0+0-1+1-2+");
  EXPECT_EQ(Toggle::ActiveIn(7), toggles[2]);
  toggles[2]->group = 0;
  toggles[2]->SetValue(false);
  EXPECT_EQ(Toggle::ActiveIn(7), nullptr);
}

TEST_F(Controls, BarsHoldTheirValueAndFillTheirTrack) {
  // At a quarter the fill is 50 x 20, so the track within the 212 x 32 bar is 200 x 20 with a
  // margin of 6. It starts at -100, which puts the middle of the fill at -100 + 25 = -75, and at
  // 75 when mirrored.
  auto& bar = Make("bar", {212, 32}).Add<ProgressBar>();
  Object& fill = Make("fill", {}, &bar.GetObject());
  bar.fill = fill;
  int changes = 0;
  bar.onChange.Add([&] { ++changes; });
  bar.SetValue(0.25f);
  EXPECT_EQ(fill.Size(), (Vec2{50, 20}));
  EXPECT_EQ(fill.Position().x, -75);
  bar.direction = BarDirection::Left;
  bar.Show();
  EXPECT_EQ(fill.Position().x, 75);
  // Values are held within 0 and 1, and a value that ends where the bar already stands is not
  // told. The three changes are to 0.25, 0 and 1.
  for (float value : {-1.0f, NAN, 7.0f, 2.0f}) bar.SetValue(value);
  EXPECT_EQ(bar.Value(), 1);
  EXPECT_EQ(changes, 3);
}

TEST_F(Controls, ASliderFollowsTheFinger) {
  // The knob takes 40 of the 440 units, so its middle travels from -200 to 200. A tap at 100 gives
  // (100 + 200) / 400 = 0.75.
  auto& slider = Make("slider", {440, 40}).Add<Slider>();
  slider.knob = Make("knob", {40, 40}, &slider.GetObject());
  Tap({100, 0});
  EXPECT_FLOAT_EQ(slider.Value(), 0.75f);
  EXPECT_FLOAT_EQ(slider.knob->Position().x, 100);
  // The knob is taken 5 units right of its middle and keeps that distance, so the finger at 5 puts
  // it at 0, which is 0.5.
  Down({105, 0});
  Move({5, 0});
  EXPECT_FLOAT_EQ(slider.Value(), 0.5f);
  Move({-900, 0});
  EXPECT_FLOAT_EQ(slider.Value(), 0);
  Up({-900, 0});
  // Starts on the bare track, as the knob is at -200, and goes straight up. That is neither a tap
  // nor a drag along the slider.
  Down({0, 0});
  Move({0, 90});
  Up({0, 90});
  EXPECT_FLOAT_EQ(slider.Value(), 0);
}

TEST_F(Controls, AScrollBarsKnobIsAsLongAsWhatIsSeen) {
  auto& bar = Make("bar", {16, 400}).Add<ScrollBar>();
  bar.knob = Make("knob", {16, 16}, &bar.GetObject());
  // The knob gets a quarter of 400. At value 0 it touches the upper end, 200 - 50 = 150, and it
  // can travel 300, so a drag down by 150 gives 0.5.
  bar.SetBarSize(0.25f);
  EXPECT_EQ(bar.knob->Size().y, 100);
  EXPECT_EQ(bar.knob->Position().y, 150);
  Down({0, 150});
  Move({0, 0});
  Up({0, 0});
  EXPECT_FLOAT_EQ(bar.Value(), 0.5f);
  bar.SetBarSize(1);
  EXPECT_FALSE(bar.knob->IsActive());
}

TEST_F(Controls, AnInputFieldTakesWhatIsTyped) {
  auto& field = Make("field", {400, 80}).Add<InputField>();
  field.GetObject().Add<Widget>();
  auto& label = Make("label", {360, 50}, &field.GetObject()).Add<Label>();
  label.SetAlign(TextAlign::Left);
  label.SetOverflow(Overflow::Clamp);
  field.label = label;
  field.SetPlaceholder("Your name");
  field.SetLimit(20);
  EXPECT_EQ(label.Text(), "Your name");
  std::vector<std::string> told;
  field.onChange.Add([&] { told.push_back(field.Text()); });
  int submits = 0;
  field.onSubmit.Add([&] { ++submits; });

  auto type = [&](InputEvent event) {
    Input::Main().Post(std::move(event));
    FrameLoop::Step(0.02f);
  };
  type({.kind = InputEvent::Text, .text = "lost"});
  Tap({});
  EXPECT_TRUE(Input::Main().textPlace.has_value());
  type({.kind = InputEvent::Text, .text = "Yun"});
  EXPECT_EQ(label.Text(), "Yun");
  // Text still being composed shows in the label but is not part of Text() and raises no onChange.
  // The finished letter replaces it.
  type({.kind = InputEvent::Composition, .text = "hai"});
  EXPECT_EQ(label.Text(), "Yunhai");
  EXPECT_EQ(field.Text(), "Yun");
  type({.kind = InputEvent::Text, .text = "海"});
  // Takes away a whole letter, though 海 is three bytes in UTF-8.
  type({.kind = InputEvent::KeyDown, .key = Key::Backspace});
  type({.kind = InputEvent::KeyDown, .key = Key::Enter});
  EXPECT_EQ(told, (std::vector<std::string>{"Yun", "Yun海", "Yun"}));
  EXPECT_EQ(submits, 1);

  // A tap before the first letter puts the caret there.
  Tap({-178, 0});
  type({.kind = InputEvent::Text, .text = "["});
  EXPECT_EQ(label.Text(), "[Yun");

  // A long line shows its end while it is typed, and its beginning afterwards.
  field.SetText("wwwwwwwwwwwwwwwwwwwend and more");
  EXPECT_EQ(field.Text(), "wwwwwwwwwwwwwwwwwwwe");
  EXPECT_TRUE(label.Text().ends_with("we"));
  EXPECT_LT(label.Text().size(), 20u);
  Tap({800, 0});
  EXPECT_FALSE(Input::Main().textPlace.has_value());
  EXPECT_TRUE(label.Text().ends_with("ww"));
  type({.kind = InputEvent::Text, .text = "x"});
  EXPECT_EQ(field.Text(), "wwwwwwwwwwwwwwwwwwwe");
}

TEST_F(Controls, AFieldTakesAWholeBookInOneFrame) {
  auto& field = Make("field", {400, 80}).Add<InputField>();
  field.label = Make("label", {360, 50}, &field.GetObject()).Add<Label>();
  field.label->SetOverflow(Overflow::Clamp);
  Tap({});
  const auto start = std::chrono::steady_clock::now();
  // Clamp has to find how much of 200000 letters fits into 360 units. Laying the text out anew for
  // each letter dropped would take time in the square of its length, which the bound catches.
  field.SetText(std::string(200000, 'w'));
  const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
  EXPECT_LT(taken.count(), 4) << "seconds";
  EXPECT_LT(field.label->Text().size(), 30u);
}

TEST_F(Controls, ADropDownOffersItsOptions) {
  auto& drop = Make("language", {400, 96}).Add<DropDown>();
  drop.label = Make("label", {300, 50}, &drop.GetObject()).Add<Label>();
  // The list is 116 high around one row of 96, which leaves a border of 20. Three options make it
  // 3 * 96 + 20 = 308.
  Object& list = Make("list", {400, 116}, &drop.GetObject());
  list.SetPosition({0, -300});
  list.Add<Panel>().depth = 5;
  drop.list = list;
  drop.row = Make("row", {380, 96}, &list);
  Make("caption", {300, 50}, drop.row.Get()).Add<Label>();
  std::vector<int> told;
  drop.onChange.Add([&] { told.push_back(drop.Index()); });
  drop.SetOptions({"English", "繁體中文", "日本語"});
  FrameLoop::Step(0.02f);
  EXPECT_EQ(drop.label->Text(), "English");

  drop.Open();
  EXPECT_EQ(list.Size().y, 3 * 96 + 20);
  // The list is centred at -300, so its rows lie at -204, -300 and -396, and this picks the third.
  Tap({0, -396});
  EXPECT_EQ(drop.label->Text(), "日本語");
  EXPECT_FALSE(drop.IsOpen());
  Tap({});
  EXPECT_TRUE(drop.IsOpen());
  EXPECT_EQ(list.Size().y, 3 * 96 + 20);
  Tap({800, 0});
  EXPECT_FALSE(drop.IsOpen());
  drop.SetIndex(1);
  drop.SetIndex(7);
  EXPECT_EQ(told, (std::vector<int>{2, 1}));
  drop.SetOptions({"English"});
  EXPECT_EQ(drop.Index(), 0);
}
