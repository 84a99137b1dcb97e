/*
 * Keeps the list of touchable targets in step with what is shown, and notes when each appeared.
 */
#include "engine/widgets/TouchTarget.h"

#include "engine/loop/Time.h"
#include "engine/widgets/EventListener.h"
#include "engine/widgets/EventSystem.h"

REGISTER_COMPONENT(TouchTarget);
REGISTER_COMPONENT(TouchArea);
REGISTER_COMPONENT(EventListener);

ActiveList<TouchTarget>& TouchTarget::Shown() {
  static auto* targets = new ActiveList<TouchTarget>;
  return *targets;
}

void TouchTarget::JoinLists() {
  shownSince_ = Time::SeenNow();
  if (TakesTouches()) Shown().Add(*this);
}
void TouchTarget::LeaveLists() {
  // Asked before Remove, while activeSlot still tells whether the target was listed.
  if (activeSlot >= 0) EventSystem::NoteHidden(*this);
  Shown().Remove(*this);
}
