/*
 * Adapts a cell to one recipe after its card has been filled. Setup ties the button and the hint
 * to the recipe's id, and covers the card's texts while the recipe is not learned. Filling the
 * card again would bring the real name back.
 */
#include "ui/framework/cells/UIRecipeCard.h"

#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "masterdata/account/FarmingCraftingRecipeData.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/widgets/HintUI.h"

REGISTER_COMPONENT(UIRecipeCard);

namespace {
// Where characters begin in a text.
bool IsFirstByte(char byte) { return (byte & 0xC0) != 0x80; }

// An empty text gives a space; otherwise the bytes that continue the first UTF-8 character stay
// with it.
std::string FirstCharacter(const std::string& text) {
  size_t length = 1;
  while (length < text.size() && !IsFirstByte(text[length])) ++length;
  return text.empty() ? " " : text.substr(0, length);
}

// Puts one mask for each character, not each byte: two characters of three bytes become two masks.
void Mask(const Ref<Label>& label, const std::string& mask) {
  if (!label) return;
  std::string masked;
  for (char byte : label->Text()) {
    if (IsFirstByte(byte)) masked += mask;
  }
  label->SetText(masked);
}
}  // namespace

void UIRecipeCard::Setup(RecipePtr recipe) {
  recipeData = std::move(recipe);
  // The recipe must not be null from here on.
  const std::string id = std::to_string(recipeData->id);
  if (button) {
    button->buttonID = id;
    button->RegisterID();
  }
  const bool isLearned = recipeData->IsLearned();
  if (unknownObject) unknownObject->SetActive(!isLearned);
  if (!isLearned) HideName();
  if (hintUI) {
    hintUI->key = ConfigStringData::GetInstance().GetConfig("2_lobby_crafting_HintKey") + "_" + id;
  }
}

void UIRecipeCard::HideName() {
  if (!itemCard) return;
  const std::string mask =
      FirstCharacter(Caption::Get("2_lobby_farmingCrafting_unknown_recipe_name_char"));
  Mask(itemCard->namePrefix, mask);
  Mask(itemCard->stuffName, mask);
  if (itemCard->stuffInfo) {
    itemCard->stuffInfo->SetText(Caption::Get("2_lobby_farmingCrafting_unknown_recipe_info"));
  }
}
