/*
 * Keeps one entry for each fighter's bar and lets the fighter's observable values drive it. Add
 * subscribes to hit points and shield; each change goes through Slide, which moves the gauge and
 * shows the bar anew, until hit points of 0 destroy the object and erase the entry.
 */
#include "battle/session/hud/OverheadBars.h"

#include <algorithm>

#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Widget.h"

namespace RBattleSystem::Client {
namespace {
constexpr float kSlideSeconds = 0.2f, kSeenSeconds = 1, kFadeSeconds = 0.1f;

float Share(int points, int maxHP) {
  return static_cast<float>(points) / static_cast<float>(maxHP);
}
}  // namespace

void OverheadBars::Add(const ShownUnit& unit, const Parts& parts) {
  // At least 1, because Share divides by it.
  const int index = unit->idx, maxHP = std::max(1, unit->maxHP);
  bars_[index] = {parts, maxHP, {}};
  parts.object->SetActive(true);
  // Unseen until the first change.
  parts.widget->SetAlpha(0);
  if (parts.shield) parts.shield->SetValue(Share(unit->shield.Value(), maxHP));

  unit->hp.OnValueChangedTo.Add([this, index, object = parts.object](int hp) {
    // Must come before the lookup, as `at` throws once the entry is erased.
    if (!object) return;
    Bar& bar = bars_.at(index);
    if (hp > 0) return Slide(bar, bar.hp, hp);
    object->Destroy();
    bars_.erase(index);
  });
  unit->shield.OnValueChangedTo.Add([this, index, shield = parts.shield](int points) {
    if (shield) Slide(bars_.at(index), shield, points);
  });
}

void OverheadBars::Slide(Bar& bar, const Ref<ProgressBar>& gauge, int points) {
  Motion::Between<float>(gauge->Value(), Share(points, bar.maxHP), kSlideSeconds,
                         [gauge](float value) { gauge->SetValue(value); })
      .TieTo(gauge.Get());
  // Both gauges share one fade. A second change after 0.6 seconds cancels the first fade, so the
  // bar starts to go at 1.6.
  bar.fade.Cancel();
  bar.widget->SetAlpha(1);
  bar.fade = Motion::Between<float>(1, 0, kFadeSeconds,
                                    [widget = bar.widget](float alpha) { widget->SetAlpha(alpha); })
                 .SetDelay(kSeenSeconds)
                 .TieTo(bar.widget.Get());
}

void OverheadBars::SetHidden(bool hide) {
  ForEach([hide](Object& bar) { bar.SetActive(!hide); });
}

Object* OverheadBars::Find(int index) const {
  const auto found = bars_.find(index);
  return found == bars_.end() ? nullptr : found->second.object.Get();
}

}  // namespace RBattleSystem::Client
