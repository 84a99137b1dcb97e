/*
 * Writes the batch's end time into the "market_useBy" caption and has the card draw the batch
 * itself.
 */
#include "ui/framework/cells/UIItemAsset.h"

#include "core/texts/Caption.h"
#include "core/time/TimePeriod.h"
#include "engine/widgets/Label.h"
#include "masterdata/items/Item.h"
#include "ui/framework/cells/UITemplateCard.h"

REGISTER_COMPONENT(UIItemAsset);

void UIItemAsset::Setup(std::shared_ptr<Item> item) {
  if (timeLabel && item) {
    timeLabel->SetText(TimePeriod::GetTimeFormat(Caption::Get("market_useBy"), item->GetEndTime()));
  }
  // Gives the pointer away, so the label has to be written first.
  if (stuffCard) stuffCard->Setup(0, std::move(item));
}
