/*
 * Lights the stars of a row by switching one sprite on each, with a second sprite for those newly
 * reached. A star without its lit sprite switches itself off on enabling and ignores Setup.
 */
#include "ui/framework/widgets/StarAnimation.h"

#include "engine/widgets/Grid.h"
#include "engine/widgets/Sprite.h"

REGISTER_COMPONENT(StarAnimation);

void StarAnimation::enabled() {
  if (!reach) Component::SetActive(false);
}

void StarAnimation::Setup(bool isReach, bool isNew) {
  if (!reach) return;
  reach->SetActive(isReach);
  Component::SetActive(true);
  if (reach_new) reach_new->SetActive(isReach && isNew);
}

void StarAnimation::SetActive(bool isActive) {
  if (reach) reach->SetActive(isActive);
  Component::SetActive(isActive);
}

void StarAnimation::AutoInitializeList(Grid* grid, const std::vector<Ref<StarAnimation>>& stars,
                                       int max, int starSize, int origSize) {
  for (int i = 0; i < static_cast<int>(stars.size()); ++i) {
    const Ref<StarAnimation>& star = stars[static_cast<size_t>(i)];
    if (!star) continue;
    // With starSize 3 and origSize 2 only star 2 is both lit and new.
    star->Setup(i < starSize, i >= origSize);
    // Must follow Setup, which activates the star.
    star->GetObject().SetActive(i < max);
  }
  if (grid) grid->RepositionLater();
}
