/*
 * Plays the opening of a draw and uncovers a mark for each card. The rarities stored by Setup
 * reach the places in started(), so Setup has to come first. From then on each place counts its
 * own time, while IsFinished tells whoever waits that the animation has ended or was skipped.
 */
#include "features/gacha_shop/draw/UIGachaAnimation.h"

#include <algorithm>
#include <utility>

#include "core/settings/ProjectConfig.h"
#include "engine/loop/Time.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Optional.h"
#include "ui/display/audio/MusicManager.h"

REGISTER_COMPONENT(UIGachaOpenObject);
REGISTER_COMPONENT(UIGachaAnimation);

void UIGachaOpenObject::frame() {
  lifeTime += Time::Delta();
  if (lifeTime <= OpenDelayTime) return;
  if (Rare < 1 || Rare > std::ssize(markOfRarity)) return SetShown(other, true);
  // Rarity 1 reads index 0. With a table of {1, 1, 2}, rarity 3 gives mark 2 and so shows RareR; a
  // mark outside 1 to 3 shows nothing.
  const int mark = markOfRarity[static_cast<size_t>(Rare - 1)];
  const Ref<Object> marks[] = {RareN, RareR, RareSR};
  if (mark >= 1 && mark <= 3) marks[mark - 1]->SetActive(true);
}

void UIGachaAnimation::Setup(bool isSingle, std::vector<int> rareList) {
  IsSingleGacha = isSingle;
  RareList = std::move(rareList);
  IsFinished = false;
}

void UIGachaAnimation::started() {
  IsFinished = false;
  MovieTex->SetActive(false);
  PreloadedVideo::started();
  for (size_t i = 0; i < std::min(GachaOpenObjects.size(), RareList.size()); ++i) {
    GachaOpenObjects[i]->Rare = RareList[i];
  }
  MusicManager::play(ProjectConfig::MUSIC_GACHA_ANIMATE, 1, 1);
}
