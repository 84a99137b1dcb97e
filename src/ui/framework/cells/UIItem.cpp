/*
 * Shows an item with its texts, pictures and sort value. Both PreSetup forms store the id and
 * callback and end in UpdateUI, which finds the data, applies the filter and fills the widgets.
 * Its false result means there is nothing to show; enabled and frame answer it by hiding the cell,
 * while PreSetup passes it to the caller. moniterNeedUpdate chooses between the two: without it
 * the cell is redrawn when enabled, with it when the account's items have changed.
 */
#include "ui/framework/cells/UIItem.h"

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "engine/values/SteadyClock.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/items/Item.h"
#include "model/ClientData.h"
#include "ui/framework/cells/ThingPictures.h"
#include "ui/framework/sorting/UISortNFilterHint.h"

REGISTER_COMPONENT(UIItem);

bool UIItem::PreSetup(std::shared_ptr<Item> target, int index, Callback click) {
  if (!target) return false;
  this->index = index;
  clkCB = std::move(click);
  itemID = target->id;
  return UpdateUI(std::move(target));
}

// The index is 0 here, and it goes into the sort UID, so cells set up this way do not differ by
// index.
bool UIItem::PreSetup(int itemID, Callback click) {
  index = 0;
  this->itemID = itemID;
  clkCB = std::move(click);
  return UpdateUI();
}

bool UIItem::UpdateUI(std::shared_ptr<Item> target) {
  // Stamped before the data is read, and also when the update fails, so that frame asks only for
  // changes after this attempt.
  lastUpdate_ = SteadyClock::Now().Ticks();
  // A currency cell takes its id from the config at every update, in place of whatever PreSetup
  // stored. All gem kinds share the free gem's item.
  if (isCurrency != ItemData::Currency::NO) {
    itemID = ConfigIntData::GetInstance().GetConfig(ItemData::IsGem(isCurrency) ? "itemIDForFreeGem"
                                                                                : "itemIDForGold");
  }
  if (itemID < 0) {
    LogWarning("item ID didn't initial.");
    return false;
  }
  info = ItemData::GetInstance().GetDataInfo(itemID);
  if (!info) return false;
  // Looks up the account's item only when the caller gave none, as on a redraw from enabled or
  // frame.
  if (!target) target = ClientData::instance().GetItem(itemID, info.get());
  // Tested before any widget is changed, so an item that is filtered out leaves the cell's old
  // contents in place.
  if (sfoHint && !info->CanDisplay(sfoHint->filterList, sfoHint->isIntersection)) return false;
  if (ItemNotOwn) ItemNotOwn->SetActive(target->amount < 1);
  SetSelected(false);
  ShowSortValue(*target);
  ShowTexts(*target);
  ShowPictures();
  return true;
}

void UIItem::ShowSortValue(const Item& target) {
  const std::string sortType = sfoHint ? sfoHint->sortType : "";
  double value = -1;
  // GetSortUID also fills `value`. The UID is set even without a hint, whereas the labels then get
  // -1 and are emptied.
  const std::string uid = info->GetSortUID(sortType, index, &target, value);
  ThingPictures::ShowSortValue(sfoAbilityNameLabel.Get(), sfoAbilityValueLabel.Get(), sortType,
                               sfoHint ? value : -1);
  SetupUID(uid);
}

void UIItem::ShowTexts(const Item& target) {
  // Gems are counted by the account for their kind, since the shared item id does not tell the
  // kinds apart.
  const int amount =
      ItemData::IsGem(isCurrency) ? ClientData::instance().GetGemAmount(isCurrency) : target.amount;
  SetText(ItemName, info->GetName());
  SetText(ItemInfo, info->GetInfo());
  SetText(ItemAmount, CountText(amount));
  // A param2 below 1 is shown as nothing.
  SetText(ItemParam2, info->param2 >= 1 ? CountText(info->param2) : "");
}

void UIItem::ShowPictures() {
  const std::string suffix = " icon failed (id: " + std::to_string(itemID) + ")";
  // A picture that is not found is only logged; the rest of the cell is still drawn.
  if (ItemIcon && !info->GetSprite(ItemIcon.Get())) LogWarning("Set item" + suffix);
  if (ItemIcon_small && !info->GetSmallSprite(ItemIcon_small.Get())) {
    LogWarning("Set small item" + suffix);
  }
  SerialDataInfo::SetDecorateIcons(decorateIcon, info.get(), decorateIcon_originDepth_);
  ThingPictures::ShowRareIcon(rareIcon.Get(), info->rare);
  // The item's own frame goes before the one for its rarity.
  if (!ThingPictures::ShowOwnBorder(borderIcon.Get(), *info)) {
    ThingPictures::ShowBorder(borderIcon.Get(), info->rare);
  }
  ThingPictures::ShowSecondIcons(secondIcon, *info);
}

void UIItem::SetSelected(bool isSelected) {
  if (ItemSelected) ItemSelected->SetActive(isSelected);
}

void UIItem::OnClk() {
  // A copy is called, so the handler may set the cell up again and replace clkCB while it runs.
  if (const Callback callback = clkCB) callback(*this);
}
void UIItem::OnLongPress() {
  if (const Callback callback = pressCB) callback(*this);
}

void UIItem::enabled() {
  if (!moniterNeedUpdate && !UpdateUI()) SetActive(false);
}

void UIItem::frame() {
  // Redraws only if "Item" data has changed since lastUpdate_, which keeps the per-frame cost to
  // one check.
  if (!moniterNeedUpdate || !ClientData::instance().NeedUpdate("Item", lastUpdate_)) return;
  if (!UpdateUI()) SetActive(false);
}
