/*
 * Computes each opponent's place around the group's middle and moves it there by tween.
 */
#include "battle/classic/screen/Ranks.h"

#include <algorithm>
#include <utility>

#include "engine/tweens/PlaceTweens.h"

REGISTER_COMPONENT(Ranks);

void Ranks::SetCrowded(bool isCrowded) {
  if (std::exchange(isCrowded_, isCrowded) != isCrowded) RepositionLater();
}

void Ranks::Arrange(const std::vector<Object*>& children) {
  constexpr float kGlideSeconds = 0.25f;
  const int count = static_cast<int>(children.size());
  const auto gaps = static_cast<float>(count - 1);
  const float room = isCrowded_ ? crowdedWidth : width;
  // With cells of 400 and a width of 800, five stand 200 apart and nine only 100. The 1 avoids
  // dividing by zero for a single unit.
  const float step = std::min(cellWidth * closeness, room / std::max(1.f, gaps));
  for (int i = 0; i < count; ++i) {
    // In an odd group the middle one always stands in front.
    const float back = count > 2 && (i + count / 2) % 2 == 1 ? 1 : 0;
    const Vec3 place{step * (static_cast<float>(i) - gaps / 2), back * cellHeight, back};
    Object& child = *children[static_cast<size_t>(i)];
    const bool isNew = !child.Get<TweenPosition>();
    TweenPosition::Begin(child, isNew ? 0 : kGlideSeconds, place).ease = Ease::OutCubic;
  }
}
