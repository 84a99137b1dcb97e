// Lets code listen to what happens to any object. Lists that use their cells again replace the
// listeners; a control's own lists of events are separate.
//
//   EventListener::Of(cell).onClick = [this](Object& cell) { Choose(cell); };
// Source: TouchTarget.cpp
#pragma once

#include "engine/values/Signal.h"
#include "engine/widgets/TouchTarget.h"

class EventListener : public TouchTarget {
 public:
  // The object's listener, added when missing.
  static EventListener& Of(Object& object) { return object.GetOrAdd<EventListener>(); }

  template <typename... Arguments>
  using Slot = std::function<void(Object& self, Arguments...)>;
  Signal<Object&> onClick, onDoubleClick;
  Signal<Object&, bool> onPress, onHover, onSelect;
  Signal<Object&> onDragStart, onDragEnd;
  Signal<Object&, Vec2> onDrag, onScroll;
  Signal<Object&, Object&> onDragOver, onDragOut, onDrop;

  void OnPress(bool isDown) override { Tell(onPress, isDown); }
  void OnClick() override { Tell(onClick); }
  void OnDoubleClick() override { Tell(onDoubleClick); }
  bool TakesDrag(Vec2) const override { return onDrag || onDragStart; }
  void OnDragStart() override { Tell(onDragStart); }
  void OnDrag(Vec2 movement) override { Tell(onDrag, movement); }
  void OnDragEnd() override { Tell(onDragEnd); }
  void OnDragOver(Object& dragged) override { Tell<Object&>(onDragOver, dragged); }
  void OnDragOut(Object& dragged) override { Tell<Object&>(onDragOut, dragged); }
  void OnDrop(Object& dragged) override { Tell<Object&>(onDrop, dragged); }
  void OnHover(bool isOver) override { Tell(onHover, isOver); }
  void OnSelect(bool isSelected) override { Tell(onSelect, isSelected); }
  bool OnScroll(Vec2 notches) override {
    const bool isWanted = !onScroll.IsEmpty();
    Tell(onScroll, notches);
    return isWanted;
  }

 private:
  template <typename... Arguments>
  void Tell(const Signal<Object&, Arguments...>& event,
            std::type_identity_t<Arguments>... arguments) {
    event.Tell([this] { return GetObject().Path() + " (touch)"; }, GetObject(), arguments...);
  }

  FIELDS(EventListener, TouchTarget)
};
