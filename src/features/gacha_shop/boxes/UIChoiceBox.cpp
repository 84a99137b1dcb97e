/*
 * Offers the lines of the gacha that a box names in param1 and reports the amount together with
 * the id of the chosen line. The port opens the dialog only for a box with contents; Setup then
 * builds the list and chooses its first line. A tap on a line runs ChooseContent, which sets up
 * the underlying amount dialog anew for that line. Between taps box_ holds the limit and the
 * callbacks, until the dialog is hidden.
 */
#include "features/gacha_shop/boxes/UIChoiceBox.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "features/gacha_shop/draw/GachaRules.h"
#include "lobby/ports/ItemDialogPorts.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"

REGISTER_COMPONENT(UIChoiceBox);

namespace {
bool IsKnownRecipe(const GachaRateInfo& line) {
  const auto item = ItemData::GetInstance().Find(line.id);
  return item && item->usage == ItemUsageType::FarmingCraftingRecipe &&
         ClientData::instance().GetItemAmount(line.id) > 0;
}

// Recipes that the player has already come last.
std::vector<GachaRateInfo> ContentsOf(const ItemInformation& box) {
  auto lines = GachaRules::InListOrder(ClientData::instance().GetGachaInfoByGachaID(box.param1));
  std::vector<GachaRateInfo> others, known;
  for (GachaRateInfo& line : lines) {
    line.isOwn = IsKnownRecipe(line);
    (line.isOwn ? known : others).push_back(line);
  }
  // Both groups keep their list order: of A, B and C with only A known, the list reads B, C, A.
  others.insert(others.end(), known.begin(), known.end());
  return others;
}

const FillPort<ItemDialogPorts> filled([](ItemDialogPorts& ports) {
  ports.showChoiceBox = [](Object& screen, ItemDialogPorts::ChoiceBox box) {
    auto* dialog = screen.Get<UIChoiceBox>();
    if (!dialog || !box.box || ContentsOf(*box.box).empty()) return false;
    dialog->Setup(std::move(box));
    return true;
  };
});
}  // namespace

void UIChoiceBox::Setup(ItemDialogPorts::ChoiceBox box) {
  box_ = std::move(box);
  if (!box_.message.empty()) msgLabel->SetText(box_.message);
  const std::vector<GachaRateInfo> contents = ContentsOf(*box_.box);
  // The line is captured by value, because contents is local and a tap comes after Setup has
  // returned.
  scrollView->Show<UITemplateCard>(
      contents, [this](UITemplateCard& cell, const GachaRateInfo& line, int index) {
        cell.Setup(index, GachaRules::StuffOf(line),
                   [this, line](UITemplateCard&, auto) { ChooseContent(line); });
        cell.SetOwnHint(line.isOwn);
      });
  // ChooseContent carries over the amount it finds, so one left from an earlier box must be reset
  // first.
  SetValue(qualityMin);
  if (!contents.empty()) ChooseContent(contents.front());
}

// Each content has its own room in the bag, and so its own maximum.
void UIChoiceBox::ChooseContent(const GachaRateInfo& line) {
  // Read before the base setup, so that the amount survives a change of content. If 8 were wanted
  // and the new maximum is 5, it becomes 5; a maximum below qualityMin still gives qualityMin, as
  // that bound is applied last.
  const int wanted = Value(), playerChoiceID = line.id;
  UIQualitySelection::Setup(
      GachaRules::StuffOf(line), box_.stuff, box_.max, {}, {},
      [ok = box_.ok, playerChoiceID](int amount) { ok(amount, playerChoiceID); }, box_.cancel);
  SetValue(std::max(std::min(wanted, Max()), qualityMin));
  for (UITemplateCard* cell : scrollView->Rows<UITemplateCard>()) {
    cell->SetSelector(cell->id == playerChoiceID);
  }
  itemNameLabel->SetText(target->info_card ? target->info_card->GetTitle()
                                           : target->info->GetName());
}
