// What a player can craft from the farm's harvest, and out of what. The server sends the recipes
// with the account.
#pragma once

#include <vector>

#include "engine/values/Fields.h"
#include "masterdata/items/Stuff.h"

struct FarmingCraftingRecipeInformation {
  enum class RecipeType { Item = 0, Equipment = 1 };

  bool IsLearned() const;
  // What one crafting uses up, always four lines.
  std::vector<Stuff> ResourceItems() const;

  int id = 0;
  RecipeType type = RecipeType::Item;
  // What it makes.
  int rewardItemID = 0;
  int resourceItemID1 = 0, resourceItemAmount1 = 0;
  int resourceItemID2 = 0, resourceItemAmount2 = 0;
  int resourceItemID3 = 0, resourceItemAmount3 = 0;
  int resourceItemID4 = 0, resourceItemAmount4 = 0;
  FIELDS(FarmingCraftingRecipeInformation, void, id, type, rewardItemID, resourceItemID1,
         resourceItemAmount1, resourceItemID2, resourceItemAmount2, resourceItemID3,
         resourceItemAmount3, resourceItemID4, resourceItemAmount4)
};

struct FarmingCraftingRecipeData {
  using Information = FarmingCraftingRecipeInformation;
};
