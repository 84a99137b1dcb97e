#include "engine/widgets/TouchTarget.h"

#include "engine/widgets/EventListener.h"

REGISTER_COMPONENT(TouchTarget);
REGISTER_COMPONENT(TouchArea);
REGISTER_COMPONENT(EventListener);

ActiveList<TouchTarget>& TouchTarget::Shown() {
  static auto* targets = new ActiveList<TouchTarget>;
  return *targets;
}

void TouchTarget::JoinLists() {
  if (TakesTouches()) Shown().Add(*this);
}
void TouchTarget::LeaveLists() { Shown().Remove(*this); }
