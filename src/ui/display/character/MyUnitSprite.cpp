/*
 * Clears, orders and announces the pictures of a character. Removing the standing picture and
 * giving up setups under way are separate steps: RemoveBig does the first, and Clear_big also
 * raises the turn that IsOutdated compares. Orders are kept as numbers beside the figures, since a
 * figure may be missing when its order is set.
 */
#include "ui/display/character/MyUnitSprite.h"

#include "engine/figures/Figure.h"
#include "engine/objects/Scene.h"
#include "engine/widgets/ColorTweens.h"
#include "engine/widgets/Picture.h"
#include "ui/display/character/SmallFigures.h"

REGISTER_COMPONENT(MyUnitSprite);

void MyUnitSprite::disabled() {
  if (tweener) tweener->SetEnabled(false);
  if (!spineCharAutoDestroyWhenDisable) return;
  // What is still on its way will be there when it is shown again.
  RemoveBig();
}

void MyUnitSprite::Clear(bool clearMark) {
  Clear_small();
  SmallFigures::Clear_sd(spineBattleChar.Get());
  Clear_big(clearMark);
}

void MyUnitSprite::Clear_big(bool clearMark) {
  // Makes every setup begun before this outdated. disabled() leaves the turn alone, so its setups
  // go on.
  ++turn_;
  // RemoveBig empties the mark, so it is saved first and put back unless it is to be forgotten.
  std::string mark = markLast_big;
  RemoveBig();
  if (!clearMark) markLast_big = std::move(mark);
}

void MyUnitSprite::RemoveBig() {
  markLast_big.clear();
  if (texture) {
    texture->SetTexture(nullptr);
    texture->SetActive(false);
  }
  if (character3D) std::exchange(character3D, {})->Destroy();
  tracks_ = 0;
  if (!spineChar) return;
  SmallFigures::Clear_sd(spineChar.Get());
  SceneManager::ReleaseUnused();
}

void MyUnitSprite::OpenTweener() {
  if (!tweener) return;
  tweener->ResetToBeginning();
  tweener->PlayForward();
}

void MyUnitSprite::ShowBattlePlace(bool shown) {
  if (spineBattleCharRoot) spineBattleCharRoot->SetActive(shown);
}

// ---------------------------------------------------------------------------------------------

void MyUnitSprite::PresetBeforeSetup(Action callback) {
  setupCB = std::move(callback);
  setup_prepareDone = setup_isCalled = false;
}

void MyUnitSprite::SetupCallback_setup() {
  setup_prepareDone = true;
  // Runs here only if the caller was there first; otherwise SetupCallback_calling runs it. The
  // flags stay set until the next PresetBeforeSetup.
  if (setup_isCalled && setupCB) setupCB();
}

void MyUnitSprite::SetupCallback_calling() {
  setup_isCalled = true;
  if (setup_prepareDone && setupCB) setupCB();
}

// ---------------------------------------------------------------------------------------------

void MyUnitSprite::SetOrder(int order) {
  // The stored order stays as it was, and SortingOrders goes on answering that one.
  if (spineChar) spineChar->SetSortingOrder(order);
}

void MyUnitSprite::UpdateSortOrder(int order) {
  SetOrder(order);
  spineCharSortOrder = order;
}

void MyUnitSprite::SetZAxisByIndex(int index) {
  Vec3 place = GetObject().Position();
  // Index 5 gives a depth of 0.0005; x and y stay.
  place.z = static_cast<float>(index) * 0.0001f;
  GetObject().SetPosition(place);
}

std::vector<int> MyUnitSprite::SortingOrders() const {
  return {spineCharSortOrder, spineBattleCharSortOrder, spineMapCharSortOrder};
}

void MyUnitSprite::SetSortingOrders(const std::vector<int>& orders) {
  // Needs three entries, in the order that SortingOrders gives: standing, battle, map.
  spineCharSortOrder = orders[0];
  spineBattleCharSortOrder = orders[1];
  spineMapCharSortOrder = orders[2];
  if (spineChar) spineChar->SetSortingOrder(orders[0]);
  if (spineBattleChar) spineBattleChar->SetSortingOrder(orders[1]);
  if (spineMapChar) spineMapChar->SetSortingOrder(orders[2]);
}
