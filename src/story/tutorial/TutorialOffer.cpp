/*
 * Hands touches on a lesson's area on to the control that the pointer follows. A press stores that
 * control in pressed_, its release goes to the same one, and a click counts only if the control is
 * still offered then.
 */
#include "story/tutorial/TutorialOffer.h"

#include "engine/widgets/Areas.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Panel.h"
#include "story/tutorial/TutorialAnchor.h"

REGISTER_COMPONENT(TutorialOffer);

namespace {
template <typename Call>
void Tell(const Ref<Object>& control, Call call) {
  if (!control) return;
  for (TouchTarget* target : control->GetAll<TouchTarget>()) {
    if (target->IsActiveAndEnabled()) call(*target);
  }
}

// A touch would only take back what the lesson is about.
bool IsSwitchedOn(const Object* control) {
  const Object* sign = control ? control->Find("on") : nullptr;
  return sign && sign->IsActiveSelf();
}
}  // namespace

void TutorialOffer::afterFrame() {
  rim->Get<Panel>()->alpha = IsSwitchedOn(pointer->Target()) ? 0 : 1;
}

void TutorialOffer::disabled() { rim->Get<Panel>()->alpha = 1; }

Object* TutorialOffer::Offered() const {
  // Only the id clicked last is kept in used_.
  if (!rim->IsActive() || pointer->FollowButtonID == used_) return nullptr;
  if (IsSwitchedOn(pointer->Target())) return nullptr;
  const bool isInside = AreaOf(*rim).Contains(EventSystem::CurrentPlaceOn(*rim));
  return isInside ? pointer->Target() : nullptr;
}

void TutorialOffer::OnPress(bool isDown) {
  // The release does not ask Offered again, so a control that was pressed is also let go when the
  // finger has left the frame.
  if (isDown) pressed_ = Offered();
  Tell(pressed_, [isDown](TouchTarget& target) { target.OnPress(isDown); });
}

void TutorialOffer::OnClick() {
  if (!pressed_ || pressed_ != Offered()) return;
  // Noted before the call, since the click may move the lesson on and change FollowButtonID.
  used_ = pointer->FollowButtonID;
  Tell(pressed_, [](TouchTarget& target) { target.OnClick(); });
}
