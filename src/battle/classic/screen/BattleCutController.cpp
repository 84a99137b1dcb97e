/*
 * Keeps one hidden picture for each distinct look and shows the one whose owner is acting. An
 * ActionObject opens its picture when it is enabled and closes it when disabled; the controller
 * remembers the last opener, so a late close can't hide a newer picture.
 */
#include "battle/classic/screen/BattleCutController.h"

#include <utility>

#include "battle/rules/BattleUnitData.h"
#include "engine/figures/Figure.h"
#include "engine/objects/Object.h"
#include "masterdata/cards/CardData.h"
#include "model/social/PlayerData.h"
#include "ui/display/character/MyUnitSprite.h"

REGISTER_COMPONENT(ActionObject);
REGISTER_COMPONENT(BattleCutController);

namespace {
// The strings are taken by value because the routine outlives the call that started it. The change
// of skin answers how many seconds to wait before it is undone.
Routine PerformOnce(Ref<MyUnitSprite> she, std::string skin, std::string animation) {
  co_await Seconds(she->ChangeSkinAndAnimate(skin, MyUnitSprite::Names(1, animation)));
  she->ChangeSkinAndAnimate({}, {});
}
}  // namespace

void ActionObject::enabled() {
  const auto& pictures = BattleCutController::instance;
  if (BattleUnitData && pictures) pictures->OpenSpine(BattleUnitData->cacheKey, *this);
}

void ActionObject::disabled() {
  if (const auto& pictures = BattleCutController::instance) pictures->CloseSpine(*this);
}

std::string BattleCutController::AddNewSpine(std::shared_ptr<const CardInformation> cardInfo,
                                             const PlayerData* playerData) {
  if (!spineRef || !cardInfo) return {};
  const std::shared_ptr<const UserInfo> profile = playerData ? playerData->profile : nullptr;
  std::string asset = cardInfo->tachieSpineAsset;
  // A main card's asset depends on the player's profile, so the same card can have different keys
  // for two players.
  if (cardInfo->isMain) asset = CardInformation::GetMainCardAsset(asset, profile.get());
  std::string key = cardInfo->GetTachieSpineBundle() + "_" + asset;
  if (spineList.contains(key)) return key;

  const Object& original = spineRef->GetObject();
  Object& copy = Object::Copy(
      original,
      {.parent = original.Parent(), .active = Object::CopyOptions::Active::No, .resetPlace = true});
  // Entered before the setup has run, so the next unit of the same look finds the key and makes no
  // second copy.
  spineList[key] = copy.Get<MyUnitSprite>();
  ::StartRoutine(spineList[key]->Setup_big(std::move(cardInfo), profile, false, {}, 0));
  return key;
}

void BattleCutController::OpenSpine(const std::string& key, ActionObject& rActionObject) {
  if (prevActionObject && prevActionObject.Get() != &rActionObject) {
    prevActionObject->SetActive(false);
  }
  // Set only after the previous object was switched off: its `disabled` still counts as the
  // current opener then, and hides its picture even if the new key is unknown.
  prevActionObject = &rActionObject;
  if (spineList.contains(key)) ShowOnly(key);
}

void BattleCutController::CloseSpine(const ActionObject& rActionObject) {
  if (prevActionObject.Get() == &rActionObject) ShowOnly({});
}

// An empty key hides all of them, since each key made by AddNewSpine contains at least the "_".
void BattleCutController::ShowOnly(const std::string& key) {
  for (const auto& [own, she] : spineList) {
    if (!she) continue;
    she->SetActive(own == key);
    if (own == key) she->ChangeSkinAndAnimate({}, {});
  }
}

void BattleCutController::Perform(const std::string& skin, const std::string& animation) {
  for (const auto& [key, she] : spineList) {
    if (she->IsActive() && she->spineChar && she->spineChar->HasAnimation(animation)) {
      she->StartRoutine(PerformOnce(she, skin, animation));
    }
  }
}
