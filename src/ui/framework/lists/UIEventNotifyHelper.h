// Sets and clears the listeners of list cells and their parts, one for each event of an object.
#pragma once

#include "engine/widgets/EventListener.h"

struct UIEventNotifyHelper {
  static void RegistUIButton(Object& object, EventListener::Slot<> handler);
  static void RegistOnPress(Object& object, EventListener::Slot<bool> handler);
  static void RegistOnDrag(Object& object, EventListener::Slot<Vec2> handler);
  static void RegistOnDragOver(Object& object, EventListener::Slot<Object&> handler);
  static void RegistOnDragOut(Object& object, EventListener::Slot<Object&> handler);
  static void RegistOnDrop(Object& object, EventListener::Slot<Object&> handler);
  static void RegistOnSelect(Object& object, EventListener::Slot<bool> handler);
  static void RegistOnHover(Object& object, EventListener::Slot<bool> handler);

  // Clears click, press, select, hover, drag-over and drop; what follows a drag stays.
  static void UnRegistUIButton(Object& object);
};
