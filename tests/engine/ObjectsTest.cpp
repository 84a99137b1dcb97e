/*
 * Checks the life of objects and components, templates, routines and scene changes. Components and
 * routines append words to the shared story, FrameLoop::Step plays one frame, and Told hands over
 * and clears what was written since the last look, so the tests compare the exact order of calls.
 * Destroying takes effect at once for references, while the destroyed handler and scene changes
 * wait for the end of the frame. The fixture resets the loop after each test, because objects and
 * routines live in shared state.
 */
#include <gtest/gtest.h>

#include "engine/Log.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Time.h"
#include "engine/objects/AuthoredEvent.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "engine/objects/Template.h"

namespace {

std::string story;

// Writes down what happens to it.
class Witness : public Component {
 public:
  void created() override { Tell("created"); }
  void enabled() override { Tell("enabled"); }
  void started() override { Tell("started"); }
  void frame() override { Tell("frame"); }
  void afterFrame() override { Tell("after"); }
  // The plus shows that the other component could still be reached from inside the handler.
  void disabled() override { Tell(other ? "disabled+" : "disabled"); }
  void destroyed() override { Tell("destroyed"); }

  void Say(std::string word) { Tell(word); }
  void Add(int number) { sum += number; }
  void Meet(Ref<Object> object) { Tell("meets " + object->Name()); }
  void Hide() { SetActive(false); }

  int sum = 0;
  Ref<Witness> other;
  Ref<Object> place;
  AuthoredEvent onTap;
  // Templates set the fields by these names, and authored events call the operations by theirs.
  FIELDS(Witness, Component, sum, other, place, onTap)
  OPERATIONS(Witness, Say, Add, Meet, Hide)

 private:
  void Tell(const std::string& what) { story += GetObject().Name() + "." + what + " "; }
};
REGISTER_COMPONENT(Witness);

// Hides its object in the middle of being shown, before the children have had their turn.
class HidesItself : public Component {
 public:
  void enabled() override { SetActive(false); }
  FIELDS(HidesItself, Component)
};
REGISTER_COMPONENT(HidesItself);

class Slips : public Component {
 public:
  void frame() override { throw std::runtime_error("slipped"); }
  FIELDS(Slips, Component)
};
REGISTER_COMPONENT(Slips);

class Objects : public testing::Test {
 protected:
  void SetUp() override { story.clear(); }
  void TearDown() override {
    FrameLoop::Reset();
    // Tests set sinks that refer to their locals, so none may stay behind.
    SetLogSink({});
  }
  std::string Told() { return std::exchange(story, {}); }
  // Text that is no JSON fails right here, while mistakes in the content gather in problems for
  // the test to judge.
  Object& Read(std::string_view text) {
    std::string error;
    Json json = Json::Parse(text, &error);
    EXPECT_EQ(error, "");
    return ReadTemplate(json, includes, problems);
  }
  TemplateIncludes includes;
  std::vector<TemplateProblem> problems;
};

TEST_F(Objects, ShowingRunsHandlersParentsFirstAndOnlyOnce) {
  Object& original = Read(R"({"name": "a", "Witness": {}, "children": [
      {"name": "b", "Witness": {}}, {"name": "c", "active": false, "Witness": {}}]})");
  // What is read from a template runs no handlers, and neither does a copy that is made inactive.
  Object& copy = Object::Copy(original, {.active = Object::CopyOptions::Active::No});
  EXPECT_EQ(Told(), "");
  copy.SetActive(true);
  copy.SetActive(true);
  // The second SetActive changed nothing. An object is created and enabled before its children
  // are, and c stays out because it is inactive itself.
  EXPECT_EQ(Told(), "a.created a.enabled b.created b.enabled ");
  // Each phase goes through all objects before the next phase begins.
  FrameLoop::Step(0.1f);
  EXPECT_EQ(Told(), "a.started b.started a.frame b.frame a.after b.after ");
  copy.SetActive(false);
  // Its parent is hidden, so c is not shown yet; its created handler waits for the parent.
  copy.Find("c")->SetActive(true);
  EXPECT_EQ(Told(), "a.disabled b.disabled ");
  copy.SetActive(true);
  EXPECT_EQ(Told(), "a.enabled b.enabled c.created c.enabled ");
  original.Destroy();
}

TEST_F(Objects, AParentThatHidesItselfKeepsItsChildrenQuiet) {
  Object& parent = Object::Create("parent");
  parent.SetActive(false);
  // The parent is inactive while it is put together, so that its handler runs only once the child
  // is there.
  parent.Add<HidesItself>();
  Object::Create("child", &parent).Add<Witness>();
  parent.SetActive(true);
  EXPECT_EQ(Told(), "");
  EXPECT_FALSE(parent.IsActiveSelf());
}

TEST_F(Objects, HiddenBeforeItStartedItStartsAtTheNextShowing) {
  Object& object = Object::Create("a");
  object.Add<Witness>();
  object.SetActive(false);
  FrameLoop::Step(0.1f);
  object.SetActive(true);
  // Throws away the words of both showings; what counts is that started was still owed and comes
  // ahead of the first frame.
  Told();
  FrameLoop::Step(0.1f);
  EXPECT_EQ(Told(), "a.started a.frame a.after ");
}

TEST_F(Objects, DestroyingDisablesFirstAndThenRefsReadNone) {
  Object& a = Object::Create("a");
  Ref<Witness> first = a.Add<Witness>();
  Ref<Witness> second = Object::Create("b", &a).Add<Witness>();
  first->other = second;
  Ref<Witness> same = second;
  Told();
  a.Destroy();
  // Both are disabled before either reference goes dead, so the first can still use the second in
  // its handler.
  EXPECT_EQ(Told(), "a.disabled+ b.disabled ");
  EXPECT_EQ(first, nullptr);
  // Dead references still remember what they pointed to: two to the same component stay equal, two
  // to different ones do not, although both equal nullptr.
  EXPECT_EQ(second, same);
  EXPECT_FALSE(second == first);
  EXPECT_THROW(second->Add(1), MissingTarget);
  // The memory lasts until the end of this frame, when the destroyed handlers run.
  FrameLoop::Step(0.1f);
  EXPECT_EQ(Told(), "a.destroyed b.destroyed ");
}

TEST_F(Objects, NothingComesToLifeAgainOnADestroyedOne) {
  Object& gone = Object::Create("gone");
  auto& part = gone.Add<Witness>();
  Object& other = Object::Create("other");
  gone.Destroy();
  Told();
  // Whatever is made below a destroyed object is itself destroyed, whereas an existing object is
  // not moved there and stays where it was.
  Object &child = Object::Create("child", &gone), &copy = Object::Copy(other, &gone);
  child.Add<Witness>();
  other.SetParent(&gone);
  gone.SetSiblingIndex(1);
  gone.KeepAcrossScenes();
  gone.Remove(part);
  part.SetEnabled(false);
  part.SetEnabled(true);
  EXPECT_FALSE(Ref(child) || Ref(copy));
  EXPECT_EQ(other.Parent(), nullptr);
  EXPECT_TRUE(SceneManager::Persistent().Roots().empty());
  // The second frame would show a handler that ran twice or something that came back.
  for (int i = 0; i < 2; ++i) FrameLoop::Step(0.1f);
  EXPECT_EQ(other.Path(), "other");
  EXPECT_EQ(Told(), "gone.destroyed ");

  // Nor does a component that was taken off alone.
  auto& taken = other.Add<Witness>();
  other.Remove(taken);
  Told();
  taken.SetEnabled(false);
  taken.SetEnabled(true);
  for (int i = 0; i < 2; ++i) FrameLoop::Step(0.1f);
  EXPECT_EQ(Told(), "other.destroyed ");
}

TEST_F(Objects, WhatFailsInEveryFrameIsLoggedOnceInEachShowing) {
  std::vector<std::string> logged;
  SetLogSink([&](LogLevel, std::string_view text) { logged.emplace_back(text); });
  Object& object = Object::Create("a");
  object.Add<Slips>();
  // The same error in a hundred frames gives one line. Hiding and showing the object makes it
  // count as new, hence a second line later.
  for (int i = 0; i < 100; ++i) FrameLoop::Step(0.1f);
  EXPECT_EQ(logged, std::vector<std::string>{"a (each frame): slipped"});
  object.SetActive(false);
  object.SetActive(true);
  for (int i = 0; i < 100; ++i) FrameLoop::Step(0.1f);
  EXPECT_EQ(logged.size(), 2u);
}

TEST_F(Objects, ATemplatesReferencesAndEventsPointIntoTheCopy) {
  // The raw string has its own delimiter because a closing bracket followed by a quote occurs
  // inside it.
  Object& original = Read(R"json({"name": "a", "at": [1, 2],
    "Witness": {"other": "b/c", "place": "b"},
    "children": [{"name": "b", "children": [{"name": "c", "Witness": {
      "onTap": ["Witness.Add(4)", ".:Witness.Say('hello, (you)')", "b/c:Witness.Meet(b)",
                "Witness.Add($value)"]}}]}]})json");
  ASSERT_TRUE(problems.empty()) << problems[0].text;
  Object& copy = Object::Copy(original);
  // With the original gone after the next frame, any reference that still pointed into it would
  // read as none.
  original.Destroy();
  FrameLoop::Step(0);
  Told();
  auto* a = copy.Get<Witness>();
  ASSERT_EQ(a->other, copy.Find("b/c")->Get<Witness>());
  EXPECT_EQ(a->place, copy.Find("b"));
  // An operation without a path goes to the object given here, "." is the top of the copy and
  // "b/c" a path below it. $value is the 3.0 passed in, so c adds 4 and 3 and gets 7.
  a->other->onTap.Invoke(a->other->GetObject(), 3.0);
  EXPECT_EQ(a->other->sum, 7);
  EXPECT_EQ(Told(), "a.hello, (you) c.meets b ");
}

TEST_F(Objects, IncludesAreOverriddenAndProblemsAreToldWithTheirLine) {
  Json button = Json::Parse(R"({"name": "button", "size": [10, 20], "Witness": {"place": "text"},
      "children": [{"name": "text", "Witness": {"sum": 1}}]})");
  // Gives a pointer to the local button, which has to outlive the reading.
  includes = [&button](const std::string& name) { return name == "ui/button" ? &button : nullptr; };
  // Fields given beside the include replace those of its top object, and "with" reaches children
  // by path. The size and place are not given, so they come from the button.
  Object& good = Read(R"({"children": [{"include": "ui/button", "name": "ok", "Witness": {"sum": 5},
      "with": {"text": {"at": [3, 4], "Witness": {"sum": 9}}}}]})");
  EXPECT_TRUE(problems.empty());
  Object* ok = good.Find("ok");
  EXPECT_EQ(ok->Size(), (Vec2{10, 20}));
  EXPECT_EQ(ok->Get<Witness>()->place, ok->Find("text"));
  EXPECT_EQ(ok->Find("text")->Get<Witness>()->sum, 9);
  EXPECT_EQ(ok->Get<Witness>()->sum, 5);

  // The line breaks put one mistake on each line, so the expected messages are numbered 1 to 6.
  // The top object has no name, which is why the fifth message ends after "in".
  Object& bad = Read(
      "{\"Witnes\": {},\n\"sise\": [1, 2],\n\"Witness\": {\"summ\": 1,\n"
      "\"sum\": \"x\",\n\"place\": \"nowhere\",\n\"onTap\": \"Witness.Ad(1)\"}}");
  std::string all;
  for (const auto& [line, text] : problems) all += std::to_string(line) + " " + text + "\n";
  EXPECT_EQ(all,
            "1 there is no component Witnes; did you mean \"Witness\"?\n"
            "2 an object has no \"sise\"; did you mean \"size\"?\n"
            "3 Witness has no field \"summ\"; did you mean \"sum\"?\n"
            "4 Witness.sum: the value has the wrong type\n"
            "5 there is no object \"nowhere\" in \n"
            "6 Witness.onTap: Witness has no operation \"Ad\"; did you mean \"Add\"?\n");
  good.Destroy();
  bad.Destroy();
}

TEST_F(Objects, PlacesFollowTheirParents) {
  Object& parent = Object::Create("parent");
  Object& child = Object::Create("child", &parent);
  child.SetPosition({10, 0, 0});
  child.Observe(true);
  Object::TakeMoved();
  // Brings the child's place up to date, so that a place kept from here would be wrong after the
  // parent moves.
  child.World();
  parent.SetPosition({100, 0, 0});
  parent.SetRotation({0, 0, 90});
  // Two changes of the parent report the observed child once.
  EXPECT_EQ(Object::TakeMoved().size(), 1u);
  // Turned by 90 degrees, the child's (10, 0) becomes (0, 10), and the parent's 100 is added to x.
  EXPECT_NEAR(child.WorldPosition().x, 100, 1e-4);
  EXPECT_NEAR(child.WorldPosition().y, 10, 1e-4);
  // With true the child keeps its place in the world, so its own position takes over the 10.
  child.SetParent(nullptr, true);
  EXPECT_NEAR(child.Position().y, 10, 1e-4);
}

// ---- Routines

Routine Part(std::string name) {
  story += name + "1 ";
  co_await NextFrame();
  story += name + "2 ";
}

Routine Whole() {
  co_await Part("a");
  story += "between ";
  co_await Part("b");
  co_await EndOfFrame();
  story += "end ";
}

TEST_F(Objects, RoutinesRunAtOnceAndPartsFollowWithoutAnExtraFrame) {
  RoutineHandle whole = StartRoutine(Whole());
  // The handle is a parameter and not a capture: a coroutine keeps its parameters, while captures
  // stay in the lambda object.
  auto follower = [](RoutineHandle other) -> Routine {
    co_await other;
    story += "followed ";
  };
  StartRoutine(follower(whole));
  // A routine runs up to its first wait as soon as it is started. Later, when a part ends, the
  // whole goes on in the same frame, so b1 follows a2 directly.
  EXPECT_EQ(Told(), "a1 ");
  FrameLoop::Step(0.1f);
  EXPECT_EQ(Told(), "a2 between b1 ");
  FrameLoop::Step(0.1f);
  EXPECT_EQ(Told(), "b2 end followed ");
  EXPECT_FALSE(whole.IsRunning());
}

class Host : public Component {
 public:
  Routine Run() {
    while (true) {
      story += std::to_string(++count_) + " ";
      co_await NextFrame();
    }
  }
  // Reads its own component after the object was destroyed, then uses a reference, which throws
  // because the object is gone.
  Routine Outlive() {
    co_await Seconds(0.15f);
    // The object is gone by now, its memory is not.
    story += "count " + std::to_string(count_) + " ";
    friend_->SetActive(false);
  }
  // Stopping does not cut off the running step: it goes on to its next wait and is not resumed.
  Routine StopFromInside() {
    StopAllRoutines();
    story += "on ";
    co_await NextFrame();
    story += "never ";
  }
  Ref<Object> friend_;
  FIELDS(Host, Component)

 private:
  int count_ = 0;
};

TEST_F(Objects, AComponentsRoutinesEndWithItsObject) {
  Object& object = Object::Create("host");
  auto& host = object.Add<Host>();
  host.friend_ = object;
  RoutineHandle run = host.StartRoutine(host.Run());
  // Disabling the component does not stop its routines, so "2" still comes; hiding the object
  // does.
  host.SetEnabled(false);
  FrameLoop::Step(0.1f);
  EXPECT_EQ(Told(), "1 2 ");
  object.SetActive(false);
  EXPECT_FALSE(run.IsRunning());
  std::string logged;
  SetLogSink([&logged](LogLevel, std::string_view text) { logged = text; });
  // A hidden object's component cannot start a routine. The body does not run even once, so the
  // count told later is still 2.
  EXPECT_FALSE(host.StartRoutine(host.Run()).IsRunning());
  object.SetActive(true);
  host.StartRoutine(host.StopFromInside());
  // Started on its own and not through host, so it survives the object. It wakes in the second
  // step, at 0.2 seconds, and its name appears in the log.
  StartRoutine(host.Outlive(), "outlive");
  object.Destroy();
  for (int i = 0; i < 3; ++i) FrameLoop::Step(0.1f);
  EXPECT_EQ(Told(), "on count 2 ");
  EXPECT_EQ(logged, "routine outlive: the Object is missing or destroyed");
}

Routine WaitUntil(std::function<bool()> condition) {
  co_await Until(std::move(condition));
  story += "never ";
}

TEST_F(Objects, AConditionMayEndItsOwnRoutineOrHideItsObject) {
  Object& object = Object::Create("host");
  auto& host = object.Add<Host>();
  // Hiding comes second, because a hidden object could start no further routine.
  for (const auto& end : {std::function([&] { host.StopAllRoutines(); }),
                          std::function([&] { object.SetActive(false); })}) {
    std::string word;
    // The condition reads its own captured text after it ended its routine, so the routine's
    // memory has to last until the condition returns. Forty characters are usually too long to be
    // kept inside the string itself. Returning true must not resume the routine.
    RoutineHandle run = host.StartRoutine(WaitUntil([&, own = std::string(40, 'x')] {
      end();
      word = own;
      return true;
    }));
    FrameLoop::Step(0.1f);
    EXPECT_EQ(word, std::string(40, 'x'));
    EXPECT_FALSE(run.IsRunning());
  }
  EXPECT_EQ(Told(), "");
}

// What would die before the routine does not compile.
static_assert(isBorrowed<const std::string&> && isBorrowed<std::string_view>);
static_assert(isBorrowed<std::span<int>> && !isBorrowed<std::string> && !isBorrowed<Object*>);
static_assert(isRoutineOwner<Host> && !isRoutineOwner<const std::string>);
// A lambda without captures leaves nothing behind that its routine could miss; one with captures
// would take them with it when it dies.
constexpr auto kNoCaptures = [] {};
constexpr auto kCaptures = [number = 1] { return number; };
static_assert(isRoutineOwner<decltype(kNoCaptures)> && !isRoutineOwner<decltype(kCaptures)>);

TEST_F(Objects, TimeScaleStopsGameTimeAlone) {
  StartRoutine([]() -> Routine {
    co_await Seconds(0.1f);
    story += "game ";
  }());
  StartRoutine([]() -> Routine {
    co_await RealSeconds(0.1f);
    story += "real ";
  }());
  // Game time stands still, while the three steps still add up to 0.3 real seconds.
  Time::SetScale(0);
  for (int i = 0; i < 3; ++i) FrameLoop::Step(0.1f);
  EXPECT_EQ(Told(), "real ");
}

TEST_F(Objects, ScenesChangeAtTheEndOfTheFrame) {
  Object& content = Read(R"({"children": [{"name": "x", "Witness": {"other": "y"}},
                                          {"name": "y", "Witness": {}}]})");
  SceneManager::SetSource(
      [&](const std::string& name) { return name == "quay" ? &content : nullptr; });
  Object::Create("old").Add<Witness>();
  Object& kept = Object::Create("kept");
  kept.KeepAcrossScenes();
  // Drops the words from creating the old object, so that the check begins with its last frame.
  Told();
  // Only asks for the change: the old scene still plays its whole frame, and is destroyed before
  // the new one is created. The new objects start in the frame after.
  AsyncOperation load = SceneManager::Load("quay");
  EXPECT_FALSE(load.IsDone());
  FrameLoop::Step(0.1f);
  EXPECT_TRUE(load.IsDone());
  EXPECT_EQ(Told(),
            "old.started old.frame old.after old.disabled old.destroyed "
            "x.created x.enabled y.created y.enabled ");
  EXPECT_EQ(SceneManager::Active().Name(), "quay");
  EXPECT_EQ(SceneManager::Active().Find("x")->Get<Witness>()->other,
            SceneManager::Active().Find("y")->Get<Witness>());
  EXPECT_EQ(SceneManager::Persistent().Roots().size(), 1u);
  content.Destroy();
}

TEST_F(Objects, ASceneComesAlthoughAListenerThrows) {
  Object& content = Read(R"({"children": [{"name": "x"}]})");
  SceneManager::SetSource([&](const std::string&) { return &content; });
  std::string logged, heard;
  SetLogSink([&](LogLevel, std::string_view text) { logged += text; });
  // Throws ahead of the second listener, which must still be called. The error is logged and
  // neither leaves Step nor keeps the load from being done.
  SceneManager::OnLoaded().Add([](Scene&, LoadMode) { throw std::runtime_error("slipped"); });
  SceneManager::OnLoaded().Add([&](Scene& scene, LoadMode) { heard = scene.Name(); });
  AsyncOperation load = SceneManager::Load("quay");
  EXPECT_NO_THROW(FrameLoop::Step(0.1f));
  EXPECT_TRUE(load.IsDone());
  EXPECT_EQ(heard, "quay");
  EXPECT_EQ(logged, "the change to the scene quay: slipped");
  content.Destroy();
}

TEST_F(Objects, ASceneThatStoodInTheOldOneGoesWithIt) {
  // Made directly, so it stands in the active scene and is destroyed when that scene is left. This
  // is why the test does not destroy it at the end.
  Object& content = Object::Create("content");
  SceneManager::SetSource([&](const std::string&) { return &content; });
  std::string logged;
  SetLogSink([&](LogLevel, std::string_view text) { logged += text; });
  SceneManager::Load("quay");
  FrameLoop::Step(0.1f);
  EXPECT_EQ(logged, "The scene \"quay\" stood in the one that was left");
  EXPECT_EQ(SceneManager::Active().Name(), "quay");
}

}  // namespace
