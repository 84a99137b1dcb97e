/*
 * Enters itself with the manager each time it is enabled, and on request runs its own actions or
 * else its button's click.
 */
#include "core/scenes/AndroidBackComponent.h"

#include "core/scenes/AndroidBackManager.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"

REGISTER_COMPONENT(AndroidBackComponent);

void AndroidBackComponent::ExcuteBack() {
  if (!backAction.IsEmpty()) return backAction.Invoke(GetObject());
  // Without a usable button the press does nothing.
  const Button* button = IgnoreButtonOnClick ? nullptr : GetComponent<Button>();
  if (button) button->onClick.Invoke(GetObject());
}

void AndroidBackComponent::enabled() { AndroidBackManager::GetInstance().Push(*this); }
