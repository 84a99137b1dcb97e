/*
 * Puts plain values into the widgets of the crafting bench. Both ways to fill a slot end in Hold,
 * and they differ in whether the player can change the count or a label tells it; Clear undoes
 * either. A history row and the result screen share ShowMark for the outcome, and the result
 * screen also lets the navigator speak. Nothing here spends items.
 */
#include "features/expeditions/garden/CraftingCells.h"

#include <optional>

#include "core/texts/Caption.h"
#include "engine/widgets/Optional.h"
#include "model/ClientData.h"
#include "ui/display/character/NavigatorController.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/quantities/UIQuality.h"

REGISTER_COMPONENT(FarmingCraftingQualitySelection);
REGISTER_COMPONENT(UIFarmingCraftingLogObject);
REGISTER_COMPONENT(UIFarmingCraftingRewardRes);

namespace {
using Result = FarmingCraftingResultType;

void ShowMark(Result result, Object& failed, Object& almost, Object& successful) {
  failed.SetActive(result == Result::Failed);
  almost.SetActive(result == Result::Almost);
  successful.SetActive(result == Result::Successful);
}

// As many as there are cards.
void ShowLines(const std::vector<Ref<UITemplateCard>>& cards, const std::vector<Stuff>& lines) {
  // The loop ends at the first missing card. With four cards and two lines, cards 0 and 1 are
  // filled while 2 and 3 are hidden; a fifth line would not be shown.
  for (size_t i = 0; i < cards.size() && cards[i]; ++i) {
    cards[i]->SetActive(i < lines.size());
    if (i < lines.size()) cards[i]->Setup(static_cast<int>(i), Stuff(lines[i].id, lines[i].amount));
  }
}

std::optional<CVManager::Type> VoiceOf(Result result) {
  switch (result) {
    case Result::Failed:
      return CVManager::Type::crafting_failed;
    case Result::Almost:
      return CVManager::Type::crafting_almost;
    case Result::Successful:
      return CVManager::Type::crafting_successful;
  }
  // A value outside the three named ones has no voice, and the result screen then hides the
  // navigator.
  return {};
}
}  // namespace

int FarmingCraftingQualitySelection::Max() const {
  return qualitySelection ? qualitySelection->Max() : 0;
}

int FarmingCraftingQualitySelection::Value() const {
  return qualitySelection ? qualitySelection->Value() : 0;
}

void FarmingCraftingQualitySelection::SetItem(int itemID, int max, int value) {
  Hold(itemID, max, value, Count::Chosen);
}

void FarmingCraftingQualitySelection::ShowItem(int itemID, int max, int value) {
  Hold(itemID, max, value, Count::Fixed);
}

void FarmingCraftingQualitySelection::Hold(int itemID, int max, int value, Count count) {
  if (itemID < 0) return Clear();
  currentItemID = itemID;
  emptyObject->SetActive(false);
  stuffCard->SetActive(true);
  stuffCard->Setup(0, Stuff(itemID, ClientData::instance().GetAmount(itemID)));

  // Both labels get the same text and at most one is visible: with 4 at hand, a need of 4 shows
  // needLabel and a need of 6 shows shortLabel. A chosen count shows neither.
  const std::string need = Caption::Get("bench_need", std::to_string(value));
  SetText(needLabel, need);
  SetText(shortLabel, need);
  SetShown(needLabel, count == Count::Fixed && value <= max);
  SetShown(shortLabel, count == Count::Fixed && value > max);

  if (!qualitySelection) return;
  // A fixed count is stored here too, although hidden, because Value() reads it back when the
  // bench is sent.
  qualitySelection->SetActive(count == Count::Chosen);
  qualitySelection->SetMaxMin(max, 1);
  qualitySelection->SetValue(value);
}

void FarmingCraftingQualitySelection::Clear() {
  // This id is how the panel's search recognises a free slot.
  currentItemID = -1;
  emptyObject->SetActive(true);
  stuffCard->SetActive(false);
  SetShown(qualitySelection, false);
  SetShown(needLabel, false);
  SetShown(shortLabel, false);
}

void UIFarmingCraftingLogObject::Setup(const FarmingCraftingLog& log) {
  ShowLines(resourceCardList, log.resourceList);
  ShowLines(rewardCardList, log.rewardList);
  ShowMark(log.resultType, *failedObject, *almostObject, *successfulObject);
}

void UIFarmingCraftingRewardRes::Setup(Result resultType, const std::string& titleKey,
                                       const std::vector<Stuff>& resultList, Action cb,
                                       Action okCB) {
  Setup(titleKey, &resultList, std::move(cb), std::move(okCB));
  ShowMark(resultType, *failedObject, *almostObject, *successfulObject);

  const std::optional<CVManager::Type> voice = VoiceOf(resultType);
  SetShown(navigator, voice.has_value());
  // Without a voice the navigator has just been hidden, so this return also keeps an empty voice
  // from being read below.
  if (!navigator || !navigator->IsActive()) return;
  std::vector<int> made;
  if (resultType == Result::Successful) {
    for (const Stuff& line : resultList) made.push_back(line.id);
  }
  navigator->cvType = *voice;
  navigator->PlayCV(std::move(made));
}
