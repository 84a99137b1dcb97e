// The cell of a crafting recipe. One that the player has not learned keeps its name to itself.
#pragma once

#include <memory>

#include "engine/objects/ComponentType.h"

class Button;
class HintUISetByKey;
class UITemplateCard;
struct FarmingCraftingRecipeInformation;

class UIRecipeCard : public Component {
 public:
  using RecipePtr = std::shared_ptr<const FarmingCraftingRecipeInformation>;

  // After the item that the recipe makes has been given to `itemCard`.
  void Setup(RecipePtr recipe);

  Ref<UITemplateCard> itemCard;
  Ref<Object> unknownObject;
  Ref<Button> button;
  Ref<HintUISetByKey> hintUI;
  RecipePtr recipeData;

 private:
  void HideName();

  FIELDS(UIRecipeCard, Component, itemCard, unknownObject, button, hintUI)
};
