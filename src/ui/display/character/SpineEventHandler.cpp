/*
 * Finds the figure in the first frame, subscribes once to its player's events, and then switches
 * the target objects at once or after a delay. Without a figure or a player it warns and disables
 * itself.
 */
#include "ui/display/character/SpineEventHandler.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/figures/Figure.h"

REGISTER_COMPONENT(SpineEventHandler);

void SpineEventHandler::frame() {
  if (isInitializeFinished_) return;
  if (!spine) spine = MiscUtilities::SearchComponentByType<Figure>(&GetObject(), searchList);
  FigurePlayer* player = spine ? spine->Player() : nullptr;
  if (!player) {
    LogWarning("spine null.");
    SetEnabled(false);
    return;
  }
  isInitializeFinished_ = true;
  // The player may outlive this component, so the handler holds a reference that it checks instead
  // of a bare `this`.
  player->AddEventHandler([self = Ref(this)](FigureTrack&, const FigureEvent& event) {
    if (self) self->HandleEvent(event.name);
  });
}

void SpineEventHandler::HandleEvent(std::string name) {
  // Lowers ASCII letters only, so "FX_On" matches too.
  for (char& c : name) c = c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
  if (name == "fx_on") SwitchTargets(true, fxon_delay_sec);
  if (name == "fx_off") SwitchTargets(false, fxoff_delay_sec);
}

void SpineEventHandler::SwitchTargets(bool active, float delay) const {
  for (const Ref<Object>& target : fx_target) {
    // Checked when it runs, as the target may be gone after the delay.
    auto show = [target, active] {
      if (target) target->SetActive(active);
    };
    if (delay > 0) {
      CallAfter(delay, show);
    } else {
      show();
    }
  }
}
