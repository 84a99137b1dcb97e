/*
 * Switches a target object on and off and replays its tween at each showing.
 */
#include "lobby/buttons/OpenGameObjectButton.h"

#include "engine/tweens/Tweener.h"

REGISTER_COMPONENT(OpenGameObjectButton);

void OpenGameObjectButton::enabled() {
  if (!target) return SetActive(false);
  if (!tweener) tweener = target->Get<Tweener>();
}

bool OpenGameObjectButton::IsVisible() const { return target && target->IsActive(); }

void OpenGameObjectButton::SwitchStatus() {
  target->SetActive(!target->IsActiveSelf());
  if (!target->IsActiveSelf() || !tweener) return;
  // Back to the start first, as the tween may still stand at its end from the last showing.
  tweener->ResetToBeginning();
  tweener->PlayForward();
}
