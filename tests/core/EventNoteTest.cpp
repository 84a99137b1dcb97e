/*
 * Checks the bus that calls handlers by the name of an event, and the component that passes events
 * on to an object while it is shown. Listener appends to the shared string heard, so the order of
 * calls can be read as text. Trigger empties that string, fires the event and returns what was
 * heard. Ear is reached through the component instead and counts its calls.
 */
#include "core/CoreTest.h"
#include "core/scenes/EventNote.h"
#include "core/scenes/EventNoteListener.h"
#include "engine/objects/Object.h"

using EventNote::EventName;
using EventNote::IEventData;
using Bus = EventNote::EventNote;

namespace {
using EventNoteTest = CoreTest;
std::string heard;

struct Listener {
  std::string name;
  void Hear(const IEventData* data) { heard += name + (data ? "+" : ""); }
  void Fail(const IEventData*) { throw std::runtime_error("no"); }
  // Unregisters itself while the bus is still calling handlers. The handler made here is a new one
  // and must compare equal to the registered one to be found.
  void Leave(const IEventData* data) {
    Hear(data);
    Bus::RemoveEvent(EventName::UpdateItem, EventNote::Handler<&Listener::Leave>(this));
  }
};

class Ear : public Component {
 public:
  // An operation takes no argument, so the data is fetched from the listener on the same object.
  // The cast gives null for no data or data of another kind, and the call is counted all the same.
  void Count() {
    ++count;
    auto* data = dynamic_cast<const EventNote::EquipmentLockChangeData*>(
        GetComponent<EventNote::EventNoteListener>()->Data());
    if (data) assetID = data->assetID;
  }
  int count = 0;
  std::string assetID;
  FIELDS(Ear, Component, count)
  OPERATIONS(Ear, Count)
};
REGISTER_COMPONENT(Ear);

std::string Trigger(EventName name, const IEventData* data = nullptr) {
  heard.clear();
  Bus::TriggerEvent(name, data);
  return heard;
}
}  // namespace

TEST_F(EventNoteTest, CallsHandlersInTheOrderOfTheirRegistration) {
  Listener a{"a"}, b{"b"};
  auto hearA = EventNote::Handler<&Listener::Hear>(&a);
  auto hearB = EventNote::Handler<&Listener::Hear>(&b);
  EXPECT_EQ(Trigger(EventName::UpdateItem), "");
  // The same handler may be registered twice and is then called twice. Removing takes away one
  // registration, the latest: "aba" becomes "ab", not "ba". Removing one that is not there does
  // nothing.
  for (const auto& handler : {hearA, hearB, hearA}) {
    Bus::RegisterEvent(EventName::UpdateItem, handler);
  }
  EXPECT_EQ(Trigger(EventName::UpdateItem), "aba");
  Bus::RemoveEvent(EventName::UpdateItem, hearA);
  EXPECT_EQ(Trigger(EventName::UpdateItem), "ab");
  EventNote::UpdateItemEventData data;
  EXPECT_EQ(Trigger(EventName::UpdateItem, &data), "a+b+");
  Bus::RemoveEvent(EventName::UpdateItem, hearA);
  Bus::RemoveEvent(EventName::UpdateItem, hearA);
  EXPECT_EQ(Trigger(EventName::UpdateItem), "b");
  EXPECT_EQ(Trigger(EventName::UpdateCard), "");
  Bus::ClearAllEvent();
  EXPECT_EQ(Trigger(EventName::UpdateItem), "");
}

TEST_F(EventNoteTest, LetsHandlersLeaveAndFail) {
  Listener a{"a"}, b{"b"};
  Bus::RegisterEvent(EventName::UpdateItem, EventNote::Handler<&Listener::Leave>(&a));
  Bus::RegisterEvent(EventName::UpdateItem, EventNote::Handler<&Listener::Hear>(&b));
  // The second handler is still called in the round in which the first one leaves.
  EXPECT_EQ(Trigger(EventName::UpdateItem), "ab");
  EXPECT_EQ(Trigger(EventName::UpdateItem), "b");

  Bus::RegisterEvent(EventName::UpdateCard, EventNote::Handler<&Listener::Fail>(&a));
  Bus::RegisterEvent(EventName::UpdateCard, EventNote::Handler<&Listener::Hear>(&b));
  // The exception passes through the bus and ends the round, so the second handler hears nothing.
  // Trigger returns no value then, hence the look at heard itself.
  EXPECT_THROW(Trigger(EventName::UpdateCard), std::runtime_error);
  EXPECT_EQ(heard, "");
}

TEST_F(EventNoteTest, ReachesScreensWhileTheyAreShown) {
  Object& object = Object::Create("screen");
  // Hidden before the components are added, so the first event finds nobody listening.
  object.SetActive(false);
  Ear& ear = object.Add<Ear>();
  auto& listener = object.Add<EventNote::EventNoteListener>();
  ASSERT_TRUE(ReadJson(std::string("\"Ear.Count\""), listener.TriggerEvent));
  EventNote::EquipmentLockChangeData data("ring");
  // Each round fires once while hidden and once while shown, so two of four events count. The
  // second round shows that hiding ends the registration and showing again adds just one.
  for (int i = 0; i < 2; ++i) {
    Bus::TriggerEvent(EventName::EquipmentLockChange, data);
    object.SetActive(true);
    Bus::TriggerEvent(EventName::EquipmentLockChange, data);
    object.SetActive(false);
  }
  EXPECT_EQ(ear.count, 2);
  EXPECT_EQ(ear.assetID, "ring");
  // The data belongs to the sender and is only there during the call.
  EXPECT_EQ(listener.Data(), nullptr);
}
