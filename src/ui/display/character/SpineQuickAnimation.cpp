/*
 * Dresses the figure once at the start, then loops each animation that it has on a track of its
 * own.
 */
#include "ui/display/character/SpineQuickAnimation.h"

#include "engine/figures/Figure.h"
#include "ui/display/character/MyUnitSprite.h"

REGISTER_COMPONENT(SpineQuickAnimation);

void SpineQuickAnimation::started() {
  Figure* figure = target ? target.Get() : GetComponent<Figure>();
  if (!figure || !figure->Pose()) return;
  if (!skinName.empty()) MyUnitSprite::SetSkinCheck(*figure, skinName);

  // Filtering comes before the numbering, so the tracks have no gaps: if the first of two names is
  // unknown, the second plays on track 0.
  std::erase_if(animationName, [figure](const auto& name) { return !figure->HasAnimation(name); });
  if (animationName.empty()) return;
  FigurePlayer& player = *figure->Player();
  if (animationName.size() > 1) {
    // A mix holds for one direction, hence the second call for the way back.
    player.SetMix(animationName[0], animationName[1], 1);
    player.SetMix(animationName[1], animationName[0], 1);
  }
  player.Clear();
  for (size_t i = 0; i < animationName.size(); ++i) {
    player.Play(static_cast<int>(i), animationName[i], true);
  }
  figure->Pose()->RestSlots();
  figure->Refresh();
}
