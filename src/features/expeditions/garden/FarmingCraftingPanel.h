// The bench, where four things become a fifth. The player either tries any four together, and the
// server says what comes of it, or has a known recipe fill them in. It also keeps the history.
#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Object.h"
#include "masterdata/account/FarmingCraftingRecipeData.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class Button;
class FarmingCraftingQualitySelection;
class UIEquipmentInfo;
class UITemplateCard;
class WidgetSpiritGatherEffect;
namespace EventNote {
struct IEventData;
}

class FarmingCraftingPanel : public UIViewFlow {
 public:
  enum class ControllStatus { Crafting = 0, Recipe = 1 };
  using CraftingType = FarmingCraftingRecipeInformation::RecipeType;
  using Recipe = std::shared_ptr<const FarmingCraftingRecipeInformation>;

  // The player's recipes of that type as the list has them: the learned ones first.
  static std::vector<Recipe> SortedRecipes(CraftingType type);

  ControllStatus Status() const { return status; }
  void SwitchToCraftingMode() { SwitchTo(ControllStatus::Crafting); }
  void SwitchToRecipeMode() { SwitchTo(ControllStatus::Recipe); }
  void ToggleCraftingMode(bool on);
  void ToggleRecipeMode(bool on);
  // For a layout that lists both types, each under a tab.
  void ToggleEquipmentRecipes(bool on);

  void Cancel();
  void OnRecipeAmountChange(int amount);
  Routine ClickCraftingConfirm();
  void ShowRewardEquipmentInfo();
  void ShowRecipeEquipmentInfo(Ref<Object> recipeCard);
  void OpenLog() { logWindow->SetActive(true); }
  void CloseWindows();

  void enabled() override;
  void frame() override { CheckButtons(); }
  void disabled() override;

 private:
  using Slot = FarmingCraftingQualitySelection;
  using Event = const EventNote::IEventData*;

  void Listen(bool listens);
  void SwitchTo(ControllStatus mode);
  void CheckButtons();
  void ClearResources();
  // With -1 the first empty one. Null when there is none.
  Slot* SlotOf(int itemID) const;
  bool IsChosen(int itemID) const;
  void MarkChosen();

  void ShowResourceList();
  void ClickResourceItemCB(const UITemplateCard& card);
  void ShowRecipeList(Event = nullptr);
  void ClickRecipeItemCB(const UITemplateCard& card);
  // An amount of -1 keeps the one that the player has chosen.
  void SetRecipeReources(int recipeRewardID, int amount);
  void UpdateItemCB(Event);

  // The four lines with their slots' amounts; none when the player cannot pay them.
  std::vector<Stuff> LinesToSend() const;
  Routine QueryLog();
  void ShowLogList(Event = nullptr);
  void Preview(int equipmentID);

  CraftingType craftingType = CraftingType::Item;
  std::vector<Ref<Slot>> resourceSlotList;
  Ref<Slot> rewardSlot;
  Ref<BaseScrollView> recipeScrollView, resourceScrollView, logScrollView;
  // What lies ready on the bench, one for each slot.
  std::vector<Ref<UITemplateCard>> recipeResourceList;
  Ref<Button> craftButton, cancelButton;
  Ref<UIEquipmentInfo> equipmentInfo;
  // The window around that card, and what offers it for the chosen recipe.
  Ref<Object> equipmentWindow, equipmentButton;
  Ref<Object> logWindow;
  Ref<WidgetSpiritGatherEffect> SpiritGatherEffect;

  ControllStatus status = ControllStatus::Crafting;
  std::vector<Stuff> resources;
  bool canCrafting = false;
  bool keepScrollPosAfterCrafting = false;
  // Of the learned recipe that fills the slots; -1 for none.
  int currentRecipeItemID = -1;
  // The one that was touched, learned or not.
  Recipe currentRecipeData;

  FIELDS(FarmingCraftingPanel, UIViewFlow, craftingType, resourceSlotList, rewardSlot,
         recipeScrollView, resourceScrollView, logScrollView, recipeResourceList, craftButton,
         cancelButton, equipmentInfo, equipmentWindow, equipmentButton, logWindow,
         SpiritGatherEffect)
  OPERATIONS(FarmingCraftingPanel, SwitchToCraftingMode, SwitchToRecipeMode, ToggleCraftingMode,
             ToggleRecipeMode, ToggleEquipmentRecipes, Cancel, OnRecipeAmountChange,
             ClickCraftingConfirm, ShowRewardEquipmentInfo, ShowRecipeEquipmentInfo, OpenLog,
             CloseWindows)
};
