// What can be trained in a card beside her level: the nodes of her potential, what the chosen one
// gives now and at its next level, and what that takes.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/values/VectorFields.h"
#include "features/cards/profile/CardView.h"
#include "ui/framework/lists/BaseScrollViewObject.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class Button;
class Label;
class MyUnitSprite;
class Sprite;
class WidgetSpiritGatherEffect;
struct CardPotentialInformation;

class UIPotentialCategoryCard : public BaseScrollViewObject {
 public:
  void Setup(const CardPotentialInformation& info, int level, std::function<void()> cb);
  void ShowSelecting(bool show);
  void ClickCard();

 private:
  Ref<Sprite> iconSprite;
  Ref<Label> nameLabel, levelLabel;
  Ref<Object> selectingObject;
  std::function<void()> cb_;

  FIELDS(UIPotentialCategoryCard, BaseScrollViewObject, iconSprite, nameLabel, levelLabel,
         selectingObject)
  OPERATIONS(UIPotentialCategoryCard, ClickCard)
};

// One level of a node.
class CharaPotentialDetailObject : public Component {
 public:
  void Setup(const CardPotentialInformation& info, int level,
             const std::vector<int>& cardEquipmentType);

 private:
  Ref<Label> levelLabel, weaponSlotUnlockLabel;
  // Its rows are UIEquipAbility.
  Ref<BaseScrollView> abilities;
  std::string weaponSlotUnlockKey = "2_lobby_character_potential_Unlock_WeaponSlot";

  FIELDS(CharaPotentialDetailObject, Component, levelLabel, weaponSlotUnlockLabel, abilities,
         weaponSlotUnlockKey)
};

class CharaPotentialPanel : public UIViewFlow {
 public:
  // The lobby's, still hidden; null when it cannot be opened.
  static CharaPotentialPanel* GetCharaPotentialUI();
  // Only the player's own card opens it. `changed` follows each upgrade, and its closing.
  static void OpenFor(const CardView& view, std::function<void()> changed);
  // The record's own where it has one.
  static int PotentialUnlockLevel(const CardInformation& info);
  static bool PotentialIsUnlock(const CardView& view);
  static int LevelOf(const Card& card, const CardPotentialInformation& node);

  void Show(CardView view);
  Routine ClickUpgrade();
  // Finds the card anew.
  void AccountFetched() override;

  std::function<void()> onUpgrade;

 private:
  using NodePtr = std::shared_ptr<const CardPotentialInformation>;

  void Refresh();
  void RefreshUpgradePage();
  void PlayGathering();

  Ref<MyUnitSprite> host;
  Ref<BaseScrollView> categoryScrollView;
  Ref<Object> upgradePageObject, upgradeDetailObject;
  Vec3 currentLevelPositionWhenLevelUp, currentLevelPositionWhenMaxLevel;
  Ref<CharaPotentialDetailObject> currentLevelPotentialDetail, nextLevelPotentialDetail;
  // Its rows are CostLine.
  Ref<BaseScrollView> upgradeResources;
  Ref<Button> upgradeButton;
  Ref<Label> upgradeLockObject;
  std::vector<Ref<Object>> onlyShowingWhenMaxLevel;
  Ref<WidgetSpiritGatherEffect> spiritGatherEffect;

  CardView view_;
  // The chosen one.
  NodePtr cardPotentialInfo;

  FIELDS(CharaPotentialPanel, UIViewFlow, host, categoryScrollView, upgradePageObject,
         upgradeDetailObject, currentLevelPositionWhenLevelUp, currentLevelPositionWhenMaxLevel,
         currentLevelPotentialDetail, nextLevelPotentialDetail, upgradeResources, upgradeButton,
         upgradeLockObject, onlyShowingWhenMaxLevel, spiritGatherEffect)
  OPERATIONS(CharaPotentialPanel, ClickUpgrade)
};
