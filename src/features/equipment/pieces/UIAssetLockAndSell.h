// Locks, unlocks and sells one thing of the player's. It asks no question.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/loop/Routine.h"
#include "engine/objects/ComponentType.h"

class Button;
struct Asset;

// One widget serves cards and equipment alike; the kind of the asset decides what is sent.
class UIAssetLockAndSell : public Component {
 public:
  using SellCallback = std::function<void()>;

  void Setup(const std::string& assetID, SellCallback sold);
  void Setup(std::shared_ptr<Asset> asset, SellCallback sold);
  void RefreshSellButton(bool otherConditionMatch);
  void Clear();
  void ClickLocker();
  void SellAsset();

 private:
  // Both routines are static and take what they need as arguments, because the widget can be
  // destroyed while they wait. The shared pointer keeps the thing alive meanwhile.
  static Routine Lock(Ref<UIAssetLockAndSell> self, std::shared_ptr<Asset> asset);
  static Routine Sell(std::shared_ptr<Asset> asset, SellCallback sold);

  Ref<Object> isLocked, unlock;
  Ref<Button> sellBtn;
  // Null until Setup and after Clear.
  std::shared_ptr<Asset> asset;
  SellCallback sellCB;

  FIELDS(UIAssetLockAndSell, Component, isLocked, unlock, sellBtn)
  OPERATIONS(UIAssetLockAndSell, ClickLocker, SellAsset)
};
