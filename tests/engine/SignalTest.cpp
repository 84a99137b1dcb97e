/*
 * Checks what a listener may do to the very thing that is calling it: replace itself, throw, take
 * others off, or destroy the signal. The fixture builds an object with a panel, a scroll view and
 * a centring child, and gathers all logged text in a string. Events() gives seven different
 * sources the same pair of listen and happen, so that one test can drive them all. The other tests
 * work on an EventList or a Signal of their own.
 */
#include <gtest/gtest.h>

#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/objects/EventList.h"
#include "engine/objects/Scene.h"
#include "engine/tweens/BareTweens.h"
#include "engine/tweens/Motion.h"
#include "engine/values/Signal.h"
#include "engine/widgets/CenterOnChild.h"
#include "engine/widgets/EventListener.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"

namespace {
using Call = std::function<void()>;

// Something that happens, and how to be the one who listens to it.
struct Event {
  const char* name;
  std::function<void(Call)> listen;
  Call happen;
};

class Listeners : public ::testing::Test {
 protected:
  Listeners() {
    SetLogSink([this](LogLevel, std::string_view text) { log += std::string(text) + "\n"; });
    Object& list = Object::Create("list");
    list.SetSize({100, 100});
    list.Add<Panel>();
    list.Add<ScrollView>();
    Object::Create("pages", &list).Add<CenterOnChild>();
  }
  // The sink writes into the log member through this, so it must be taken off before the members
  // are destroyed. It goes last, so that text logged by the two resets still has somewhere to
  // land.
  ~Listeners() override {
    FrameLoop::Reset();
    ResetSingletons();
    SetLogSink({});
  }

  // The closures refer to components in the scene and to this fixture, so the events must not be
  // used after either is gone.
  std::vector<Event> Events() {
    Object& list = *SceneManager::Active().Find("list");
    auto& panel = *list.Get<Panel>();
    auto& view = *list.Get<ScrollView>();
    Object& pages = *list.Find("pages");
    auto& centering = *pages.Get<CenterOnChild>();
    auto& tween = list.GetOrAdd<TweenFloatValue>();
    auto& listener = EventListener::Of(list);
    return {
        {"a list of events", [this](Call call) { events.Set(std::move(call)); },
         [this, &list] { events.Invoke(list); }},
        {"a touch", [&](Call call) { listener.onClick = [call](Object&) { call(); }; },
         [&] { listener.OnClick(); }},
        {"a drag", [&](Call call) { view.onDragStarted = call; }, [&] { view.OnDragStart(); }},
        {"scrolling", [&](Call call) { panel.onClipMove = [call](Panel&) { call(); }; },
         [&] { panel.SetClipOffset(panel.ClipOffset() + Vec2{0, 1}); }},
        {"centring", [&](Call call) { centering.onCenter = [call](Object&) { call(); }; },
         [&] { centering.CenterOn(pages); }},
        {"a value", [&](Call call) { tween.OnValueChanged = [call](float) { call(); }; },
         [&] { tween.SetValue(1); }},
        {"a motion",
         [this](Call call) {
           // Listening again only swaps the callback of the running motion. A length of 9 outlasts
           // the two steps of 1 that the test takes.
           if (!motion.IsActive()) motion = Motion::Over(9, nullptr);
           motion.OnUpdate(std::move(call));
         },
         [] { Motion::StepAll(1); }},
    };
  }

  EventList events;
  Motion motion;
  std::string log;
};

TEST_F(Listeners, MayReplaceThemselvesAndThrowWhereverTheyListen) {
  for (const Event& event : Events()) {
    SCOPED_TRACE(event.name);
    std::string heard;
    // Forty characters are too many for the usual small-string buffer, so the word sits on the
    // heap. It is read after the callback has been replaced: had the replacement destroyed the
    // running closure, this would read freed memory.
    event.listen([&, word = std::string(40, 'x')] {
      event.listen([] { throw std::runtime_error("slipped"); });
      heard = word;
    });
    event.happen();
    EXPECT_EQ(heard, std::string(40, 'x'));
    EXPECT_EQ(std::exchange(log, {}), "");
    EXPECT_NO_THROW(event.happen());
    // The throw must end up in the log and not in the caller. Each exchange also empties the log
    // for the next check.
    EXPECT_NE(std::exchange(log, {}).find("slipped"), std::string::npos);
    event.listen([] {});
  }
}

TEST_F(Listeners, AreToldUnlessTheyWereTakenOffByThen) {
  EventList list;
  std::string heard;
  int second = 0;
  // The callback refers to both ids, which are set before the first Invoke. That round hears a,
  // skips b, tells c, and leaves the newly added d for later: "ac". The second round adds "cd".
  const int first = list.Add([&] {
    heard += "a";
    list.Remove(second);
    list.Remove(first);
    list.Add([&] { heard += "d"; });
  });
  second = list.Add([&] { heard += "b"; });
  list.Add([&] { heard += "c"; });
  Object& object = Object::Create("button");
  list.Invoke(object);
  EXPECT_EQ(heard, "ac");
  list.Invoke(object);
  EXPECT_EQ(heard, "accd");
}

TEST_F(Listeners, MayEndTheirSignal) {
  auto signal = std::make_unique<Signal<>>();
  std::string heard;
  // The running closure must outlive the signal it destroys until it returns, and the second
  // listener must not be told.
  signal->Add([&, word = std::string(40, 'x')] {
    signal.reset();
    heard += word;
  });
  signal->Add([&] { heard += "its owner is gone"; });
  (*signal)();
  EXPECT_EQ(heard, std::string(40, 'x'));
}

TEST_F(Listeners, MayLeaveInAnyNumberWhileTheyAreTold) {
  Signal<> signal;
  int latest = 0;
  // The first removal takes off the running listener itself, since latest still holds its id; each
  // later one removes the listener added a turn before.
  latest = signal.Add([&] {
    for (int i = 0; i < 100'000; ++i) {
      const int newer = signal.Add([] {});
      signal.Remove(std::exchange(latest, newer));
    }
  });
  EXPECT_TRUE(signal());
}
}  // namespace
