/*
 * Gathers the four numbered ingredient pairs of a recipe into a list and tells from their amounts
 * whether it is learned.
 */
#include "masterdata/account/FarmingCraftingRecipeData.h"

#include <algorithm>

std::vector<Stuff> FarmingCraftingRecipeInformation::ResourceItems() const {
  return {{resourceItemID1, resourceItemAmount1},
          {resourceItemID2, resourceItemAmount2},
          {resourceItemID3, resourceItemAmount3},
          {resourceItemID4, resourceItemAmount4}};
}

// All four lines must ask for at least one: amounts 2, 1, 3, 0 give false.
bool FarmingCraftingRecipeInformation::IsLearned() const {
  return std::ranges::all_of(ResourceItems(), [](const Stuff& item) { return item.amount >= 1; });
}
