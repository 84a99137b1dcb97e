/*
 * Checks which handler answers the back key, by posting key events and stepping the frame loop.
 * Each handler writes a name into a shared string, which the test reads after the key is released.
 * Panels are ranked by sorting order and then by depth, and handlers without a panel go before
 * them. When no handler is left, the manager asks whether to quit, and the fixture catches that
 * question.
 */
#include "core/CoreTest.h"
#include "core/scenes/AndroidBackComponent.h"
#include "core/scenes/AndroidBackManager.h"
#include "engine/input/Input.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Panel.h"

namespace {
class AndroidBackManagerTest : public CoreTest {
 protected:
  AndroidBackManagerTest() {
    // The question is recorded instead of shown, so a test can read its title and answer yes later
    // by calling confirm.
    CorePorts::Current().ask = [this](std::string title, std::string, std::function<void()> yes) {
      asked = title;
      confirm = yes;
    };
    // The manager is brought to life and given a frame before any handler exists.
    AndroidBackManager::GetInstance();
    FrameLoop::Step(0.02f);
  }

  // A screen whose back key notes the screen's name. Without a panel it stands by itself.
  Object& Show(const std::string& name, int sortingOrder, int depth) {
    Object& panel = Object::Create(name);
    panel.Add<Panel>().sortingOrder = sortingOrder;
    panel.Get<Panel>()->depth = depth;
    // The handler sits on a child, so its rank has to come from the panel above it.
    AddHandler(Object::Create("back", &panel), name);
    return panel;
  }
  void AddHandler(Object& object, const std::string& name) {
    // The object sleeps while the component is added, so that the handler becomes active only when
    // its action is in place.
    object.SetActive(false);
    object.Add<AndroidBackComponent>().backAction.Add([this, name] { done = name; });
    object.SetActive(true);
  }
  // What the back key does.
  std::string Press() {
    // Cleared first, so an empty answer means that no handler ran for this press.
    done.clear();
    for (auto kind : {InputEvent::KeyDown, InputEvent::KeyUp}) {
      Input::Main().Post({.kind = kind, .key = Key::Back});
      FrameLoop::Step(0.02f);
      // Nothing may happen while the key is down; handlers act on its release.
      if (kind == InputEvent::KeyDown) EXPECT_EQ(done, "");
    }
    return done;
  }

  std::string done, asked;
  std::function<void()> confirm;
};
}  // namespace

// The sorting order decides first: dialog with 10 beats screen with 5, although screen has the
// greater depth of 9. Depth counts only between equals, so dialog at 0 beats deeper at -1.
TEST_F(AndroidBackManagerTest, ClosesWhatIsDrawnLast) {
  Object& screen = Show("screen", 5, 9);
  Object& dialog = Show("dialog", 10, 0);
  Show("deeper", 10, -1);
  Show("menu", 5, 8);
  EXPECT_EQ(Press(), "dialog");
  dialog.SetActive(false);
  EXPECT_EQ(Press(), "deeper");
  // A screen may be lifted after it was shown.
  screen.Get<Panel>()->sortingOrder = 20;
  EXPECT_EQ(Press(), "screen");
  dialog.SetActive(true);
  EXPECT_EQ(Press(), "screen");
  screen.Destroy();
  EXPECT_EQ(Press(), "dialog");

  // Without a panel a handler goes before those on panels, even one with order 10, and among such
  // handlers the newest wins.
  AddHandler(Object::Create("outside"), "outside");
  EXPECT_EQ(Press(), "outside");
  AddHandler(Object::Create("latest"), "latest");
  EXPECT_EQ(Press(), "latest");
}

TEST_F(AndroidBackManagerTest, DoesWhatTheButtonDoes) {
  Object& object = Object::Create("close");
  object.Add<Button>().onClick.Add([this] { done = "clicked"; });
  auto& back = object.Add<AndroidBackComponent>();
  EXPECT_EQ(Press(), "clicked");
  // The component now does nothing, yet it still takes the key: no question about quitting
  // follows.
  back.IgnoreButtonOnClick = true;
  EXPECT_EQ(Press(), "");
  EXPECT_EQ(asked, "");
}

TEST_F(AndroidBackManagerTest, RestsWhileItIsLockedOrATutorialRuns) {
  Show("screen", 0, 0);
  AndroidBackManager& manager = AndroidBackManager::GetInstance();
  // Locks are counted: two locks and one release leave 1, so the key still rests. A release too
  // many stops at 0 and not at -1, or the next lock would have no effect.
  manager.LockBack();
  manager.LockBack();
  manager.unlockBack();
  EXPECT_EQ(Press(), "");
  manager.unlockBack();
  manager.unlockBack();
  EXPECT_EQ(manager.islock(), 0);
  EXPECT_EQ(Press(), "screen");
  CorePorts::Current().inTutorial = [] { return true; };
  EXPECT_EQ(Press(), "");
}

TEST_F(AndroidBackManagerTest, OffersToQuitWhenNothingIsLeft) {
  EXPECT_EQ(Press(), "");
  EXPECT_EQ(asked, "ui_androidBack_endAppAskTitle");
  EXPECT_FALSE(Input::Main().IsQuitAsked());
  confirm();
  FrameLoop::Step(0.02f);
  EXPECT_TRUE(Input::Main().IsQuitAsked());
  // Input is shared by the whole program, so the request to quit is wiped before other tests run.
  Input::Main() = {};
}

TEST_F(AndroidBackManagerTest, StaysTheOnlyOne) {
  AndroidBackManager& first = AndroidBackManager::GetInstance();
  Ref<Object> placed = Object::Create("from a scene");
  placed->Add<AndroidBackManager>();
  Object& content = Object::Create("content");
  // The content must outlive the scene that is being left, because the source hands it over as the
  // next one.
  content.KeepAcrossScenes();
  SceneManager::SetSource([&content](const std::string&) { return &content; });
  SceneManager::Load("next");
  FrameLoop::Step(0.02f);
  FrameLoop::Step(0.02f);
  // The reference turns false once its object is destroyed, so the second manager is gone while
  // the first keeps its address.
  EXPECT_FALSE(placed);
  EXPECT_EQ(&AndroidBackManager::GetInstance(), &first);
}
