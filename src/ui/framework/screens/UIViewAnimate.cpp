/*
 * Replays a view's opening tweens when it is enabled and passes the account event on while it is
 * active. ResetAnimate gathers the tweens on its first run, and ResetToBeginning rewinds that same
 * list.
 */
#include "ui/framework/screens/UIViewAnimate.h"

#include "engine/objects/Object.h"
#include "engine/tweens/Tweener.h"

REGISTER_COMPONENT(UIViewAnimate);

using Events = EventNote::EventNote;
using EventNote::EventName;

void UIViewAnimate::JoinLists() {
  Events::RegisterEvent(EventName::AccountFetched,
                        EventNote::Handler<&UIViewAnimate::HearAccountFetched>(this));
}
// Names the same event, method and object as JoinLists; the two have to change together.
void UIViewAnimate::LeaveLists() {
  Events::RemoveEvent(EventName::AccountFetched,
                      EventNote::Handler<&UIViewAnimate::HearAccountFetched>(this));
}

void UIViewAnimate::HearAccountFetched(const EventNote::IEventData*) {
  // Another one may have closed it at this very event.
  if (!IsActive()) return;
  FrameLoop::Guard([&] { AccountFetched(); },
                   [&] { return GetObject().Path() + " (AccountFetched)"; });
}

void UIViewAnimate::enabled() {
  if (resetAnimateOnEable) ResetAnimate();
}

void UIViewAnimate::ResetAnimate() {
  // Gathers once, even if nothing is found, so tweens added to the objects later are not picked
  // up.
  if (!isTweenerInitialized) {
    isTweenerInitialized = true;
    for (const Ref<Object>& object : startAnimate) {
      if (!object) continue;
      for (Tweener* tween : object->GetAll<Tweener>()) tweenerList.emplace_back(tween);
    }
  }
  for (const Ref<Tweener>& tween : tweenerList) {
    // A tween may have gone since the list was gathered.
    if (!tween) continue;
    // First the direction, which decides where the beginning is.
    tween->PlayForward();
    tween->ResetToBeginning();
  }
}

void UIViewAnimate::ResetToBeginning() {
  for (const Ref<Tweener>& tween : tweenerList) {
    if (tween) tween->ResetToBeginning();
  }
}
