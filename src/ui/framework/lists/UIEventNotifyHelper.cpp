/*
 * Each Regist function moves its handler into one slot of the object's EventListener. Registering
 * again for the same event replaces the former handler. UnRegistUIButton empties six of those
 * slots at once, and UIRecycleObjectBase::FillItem calls it on the cell, so a click set for one
 * entry does not answer for the next.
 */
#include "ui/framework/lists/UIEventNotifyHelper.h"

namespace {
// The slot is a pointer to a member of EventListener, given at compile time, so one body serves
// handlers with different arguments.
template <auto kSlot, typename Handler>
void Regist(Object& object, Handler handler) {
  EventListener::Of(object).*kSlot = std::move(handler);
}
}  // namespace

void UIEventNotifyHelper::RegistUIButton(Object& object, EventListener::Slot<> handler) {
  Regist<&EventListener::onClick>(object, std::move(handler));
}
void UIEventNotifyHelper::RegistOnPress(Object& object, EventListener::Slot<bool> handler) {
  Regist<&EventListener::onPress>(object, std::move(handler));
}
void UIEventNotifyHelper::RegistOnDrag(Object& object, EventListener::Slot<Vec2> handler) {
  Regist<&EventListener::onDrag>(object, std::move(handler));
}
void UIEventNotifyHelper::RegistOnDragOver(Object& object, EventListener::Slot<Object&> handler) {
  Regist<&EventListener::onDragOver>(object, std::move(handler));
}
void UIEventNotifyHelper::RegistOnDragOut(Object& object, EventListener::Slot<Object&> handler) {
  Regist<&EventListener::onDragOut>(object, std::move(handler));
}
void UIEventNotifyHelper::RegistOnDrop(Object& object, EventListener::Slot<Object&> handler) {
  Regist<&EventListener::onDrop>(object, std::move(handler));
}
void UIEventNotifyHelper::RegistOnSelect(Object& object, EventListener::Slot<bool> handler) {
  Regist<&EventListener::onSelect>(object, std::move(handler));
}
void UIEventNotifyHelper::RegistOnHover(Object& object, EventListener::Slot<bool> handler) {
  Regist<&EventListener::onHover>(object, std::move(handler));
}

void UIEventNotifyHelper::UnRegistUIButton(Object& object) {
  // An object without a listener has nothing to clear and is left as it is.
  EventListener* listener = object.Get<EventListener>();
  if (!listener) return;
  listener->onClick = nullptr;
  listener->onPress = nullptr;
  listener->onSelect = nullptr;
  listener->onHover = nullptr;
  listener->onDragOver = nullptr;
  listener->onDrop = nullptr;
}
