#include "ui/framework/cells/UIItemAsset.h"

#include "core/Caption.h"
#include "engine/widgets/Label.h"
#include "masterdata/Item.h"
#include "ui/framework/cells/UITemplateCard.h"

REGISTER_COMPONENT(UIItemAsset);

void UIItemAsset::Setup(std::shared_ptr<Item> item) {
  if (timeLabel && item) {
    timeLabel->SetText(
        Caption::Get("2_lobby_task_receiveTime", item->GetEndTime().ToString("yyyy/MM/dd HH:mm")));
  }
  if (stuffCard) stuffCard->Setup(0, std::move(item));
}
