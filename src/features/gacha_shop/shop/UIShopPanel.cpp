/*
 * Shows the shops of a tab and the goods of the selected one, and keeps the selection valid as
 * tabs, presets and data change. PresetSelect only stores a wish; enabled then leads to Begin, at
 * once or after a fetch, and RefreshUI applies the wish. RefreshUI settles the tab first, then the
 * shop and then the goods, as each step reads what the one before has chosen. The cart is shared
 * with other panels, so it is cleared on leaving a shop only if it belongs to that shop.
 * UIShopPanel_direct runs the same course for one fixed shop with cells placed by hand.
 */
#include "features/gacha_shop/shop/UIShopPanel.h"

#include <algorithm>
#include <utility>

#include "core/settings/ConfigStringData.h"
#include "core/time/UIReciprocal.h"
#include "engine/Log.h"
#include "engine/values/Contains.h"
#include "engine/values/StableSort.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "features/gacha_shop/points/UIPlayLogConsumeButton.h"
#include "features/gacha_shop/shop/Buying.h"
#include "features/gacha_shop/shop/ShopAPI.h"
#include "features/gacha_shop/shop/ShoppingCart.h"
#include "features/gacha_shop/shop/UIGoods.h"
#include "features/gacha_shop/shop/UIShop.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "model/ClientData.h"
#include "model/HintManager.h"
#include "model/shop/GoodsInfo.h"
#include "model/shop/ShopInfo.h"
#include "ui/framework/bound/HoldingNumber.h"
#include "ui/framework/cells/UIItem.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/lists/FocusRow.h"
#include "ui/framework/tabs/UITab.h"
#include "ui/framework/widgets/HintUI.h"

REGISTER_COMPONENT(UIShop);
REGISTER_COMPONENT(UIShopPanel);
REGISTER_COMPONENT(UIShopPanel_direct);

namespace {
using ShopPtr = std::shared_ptr<ShopInfo>;

void ShowEnd(const Ref<Label>& label, const Ref<UIReciprocal>& countdown, const ShopInfo& shop) {
  const std::string end = shop.GetTimeHint();
  SetText(label, end);
  SetShown(label, !end.empty());
  if (countdown) countdown->Setup(shop.showTimeHintType);
}

// An ID below 1 means that the shop has no such currency, and hides the counter.
void ShowCurrency(const Ref<UIItem>& counter, int itemID) {
  SetShown(counter, itemID > 0);
  if (!counter || itemID < 1) return;
  counter->PreSetup(itemID, [itemID](UIItem&) {
    CommandManager::Execute(CommandData(CommandType::SPEED_ACCESS, itemID, 1));
  });
}

void ShowHolding(const Ref<HoldingNumber>& counter, bool isShown, HoldingNumber::Type type,
                 int size) {
  SetShown(counter, isShown);
  if (counter && isShown) counter->Setup(type, size);
}

// An empty tab stands for all categories, but the shop's time counts on every tab.
bool IsOpenOn(const ShopInfo& shop, const std::string& tab) {
  return shop.IsInTime() && (tab.empty() || shop.type() == tab);
}
}  // namespace

// ---- UIShop

void UIShop::Setup(ShopPtr shown, int selectedShopID, Callback cb) {
  shop = std::move(shown);
  clkCB = std::move(cb);
  nameLabel->SetText(shop->GetName());
  ShowEnd(timeLabel, timeHint, *shop);
  if (table) table->RepositionLater();
  if (bg) {
    shop->banner().SetTexture(bg.Get());
    // A banner that has an address but no texture yet keeps its place; only a shop with neither
    // hides it.
    bg->SetActive(bg->GetTexture() || !shop->bannerURL.empty());
  }
  UpdateStatus(selectedShopID);
}

void UIShop::UpdateStatus(int selectedShopID) {
  isSelectedThis = shop->shopID == selectedShopID;
  selected->SetActive(isSelectedThis);
  SetShown(unselect, !isSelectedThis);
  hint->keyList = HintKeys(shop->shopID);
  // Relies on HintKeys putting the key for new goods first.
  const std::string& updated = hint->keyList.front();
  if (isSelectedThis && shop->HasDailyLimit(false)) {
    // Done before the badge is refreshed below, so that the selected shop no longer shows its
    // goods as new.
    GoodsRules::MarkSeen(updated, *shop);
    HintManager::ModifyHint(updated, 0);
    HintManager::GetInstance().UpdateHint({HintType::Shop});
  }
  hint->RefreshUI();
}

std::vector<std::string> UIShop::HintKeys(int shopID) {
  auto& config = ConfigStringData::GetInstance();
  return {Format(config.GetConfig("2_lobby_shop_UpdatedHint_format"), shopID),
          Format(config.GetConfig("2_lobby_shop_freeHint_tab_format"), shopID)};
}

void UIShop::SelectShop() {
  // The panel's callback can fill this very cell again, by way of ClickShopCB and RefreshUI, and
  // so replace clkCB. The copy stays alive until the call is over.
  if (const Callback select = clkCB) select(shop->shopID);
}

// ---- UIShopPanel

void UIShopPanel::PresetSelect(int shop, int goods, const std::string& tab,
                               std::shared_ptr<ShopOpenContext> openContext) {
  isShopPreset_ = shop != -1;
  // Comes before the goods are stored, because SelectShop sets selectGoodsID back to -1 when the
  // shop changes.
  if (isShopPreset_) SelectShop(shop);
  selectGoodsID = goods;
  selectTab = tab;
  shopOpenContext = std::move(openContext);
  // Stays set until RefreshUI has filled the lists. Until then OnFocus draws nothing, and the
  // fills scroll to the preset shop and goods.
  isPreSelect = true;
}

// Each category comes once, in the order of its first shop: shops of types A, B, A give A, B.
std::vector<std::string> UIShopPanel::TabNames() {
  std::vector<std::string> tabs;
  for (const ShopPtr& shop : ClientData::instance().shopList) {
    if (!Contains(tabs, shop->type())) tabs.push_back(shop->type());
  }
  return tabs;
}

void UIShopPanel::enabled() {
  UIViewFlow::enabled();
  // The cart may be that of a shop below this one.
  CancelMultiBuyMode();
  if (fetchDataByCommerce) return Begin();
  StartRoutine(Fetch());
}

void UIShopPanel::Close() {
  UIViewFlow::Close();
  // It was that of whoever opened the shop this time.
  closeCB = nullptr;
}

void UIShopPanel::disabled() {
  // A cart that belongs to another shop is left alone.
  if (ShoppingCart::Instance().IsFor(selectShopID)) ShoppingCart::Instance().Clear();
}

// Another shop may have stood over it, or the purse may have been filled.
void UIShopPanel::OnFocus() {
  // The shop is looked up first because ShowGoodsList closes the screen when it is missing, which
  // mere focus should not do. A waiting preset is left to RefreshUI.
  if (IsActive() && !isPreSelect && GoodsRules::FindShop(selectShopID)) ShowGoodsList();
}

Routine UIShopPanel::Fetch() {
  // A lost answer closes the screen. One that failed otherwise leaves it open, without a refresh.
  const Answer answer = co_await Ask(Buying::kList, ServerAPI::GetShopList);
  if (answer.isLost) Close();
  if (answer) Begin();
}

void UIShopPanel::Begin() {
  // The tabs are set up before the refresh, which sets and reads the active one.
  if (uiTab) uiTab->Initialize("ShopPanel", TabNames(), true, [this] { SortNFilterCB(); });
  RefreshUI();
}

void UIShopPanel::SortNFilterCB() {
  // Another tab or order makes the old scroll positions meaningless, so both lists go back to
  // their start.
  isFirstTime_shop = isFirstTime_goods = true;
  RefreshUI();
}

void UIShopPanel::RefreshUI() {
  if (isPreSelect) ApplyPresetTab();
  selectTab.clear();
  if (shopScrollView) ShowShopList();
  // Read between the two lists: ShowShopList may select another shop and set the flag, and
  // ShowGoodsList clears it once it has goods to show.
  const bool isNew = isFirstTime_goods;
  ShowGoodsList();
  isPreSelect = false;
  if (isNew && refreshAnimateWhenContentChange) refreshAnimateWhenContentChange->ResetAnimate();
}

// The category of a preset shop beats the tab that was asked for; that tab counts only if no shop
// was named or it is not found. With neither, the current tab stays.
void UIShopPanel::ApplyPresetTab() {
  const ShopPtr shop = isShopPreset_ ? GoodsRules::FindShop(selectShopID) : nullptr;
  const std::string tab = shop ? shop->type() : selectTab;
  if (tab.empty()) return;
  shownTab_ = tab;
  if (!uiTab) return;
  uiTab->activeTab = tab;
  uiTab->RefreshTabSelection();
}

void UIShopPanel::ShowShopList() {
  const std::string tab = uiTab ? uiTab->activeTab : shownTab_;
  RecordList<ShopInfo> shops = ClientData::instance().shopList;
  // Works on a list of its own, so the client's data keeps all shops. A negative order keeps a
  // shop out of the list.
  std::erase_if(shops,
                [&](const ShopPtr& shop) { return shop->order < 0 || !IsOpenOn(*shop, tab); });
  // Higher orders come first and equal ones keep their sequence: 1, 5, 5 becomes 5, 5, 1.
  StableSort(shops, [](const ShopPtr& a, const ShopPtr& b) { return a->order > b->order; });

  const ShopPtr selected = GoodsRules::FindShop(selectShopID);
  // A selected shop with a negative order is kept, since it is never in the list and can still be
  // opened by a preset. One that could be listed but is closed or on another tab gives way to the
  // first shop below.
  if (selected && selected->order >= 0 && !IsOpenOn(*selected, tab)) SelectShop(-1);
  if (selectShopID == -1 && !shops.empty()) {
    SelectShop(shops.front()->shopID);
    isFirstTime_shop = true;
  }
  shopScrollView->Show<UIShop>(
      shops,
      [this](UIShop& cell, const ShopPtr& shop) {
        cell.Setup(shop, selectShopID, [this](int shopID) { ClickShopCB(shopID); });
        if (isPreSelect && cell.isSelectedThis) FocusWhenLaidOut(*shopScrollView, cell.GetObject());
      },
      isFirstTime_shop ? kListToStart : kListStays);
  // An empty list leaves the flag set, so the first fill that has rows still begins at the start.
  if (!shops.empty()) isFirstTime_shop = false;
}

void UIShopPanel::SelectShop(int shopID) {
  // Selecting the same shop again must not cost the player the cart or the scroll position.
  if (shopID == selectShopID) return;
  // The cart is that of the shop which is left.
  if (ShoppingCart::Instance().IsFor(selectShopID)) ShoppingCart::Instance().Clear();
  selectShopID = shopID;
  selectGoodsID = -1;
  isFirstTime_goods = true;
}

// Leaves isFirstTime_shop alone, so the list of shops stays where the player tapped while the
// goods start from the top.
void UIShopPanel::ClickShopCB(int shopID) {
  if (shopID == selectShopID) return;
  SelectShop(shopID);
  RefreshUI();
}

// Fills the head, the goods, the stock counters and the cart controls of the selected shop.
// Without such a shop there is nothing to show and the screen closes; the warning is logged only
// if a context was given.
void UIShopPanel::ShowGoodsList() {
  const ShopPtr shop = GoodsRules::FindShop(selectShopID);
  if (!shop) {
    if (shopOpenContext) {
      LogWarning(
          Format("Cannot open filtered shop: missing Shop data. Shop ID: {0}", selectShopID));
    }
    return Close();
  }
  ShowHead(*shop);
  using enum GoodsRules::Order;
  // Layouts without tabs have no order to choose and use the descending one.
  const bool ascends = uiTab && uiTab->order == SortOrder::ASCENDING;
  nowGoodsList =
      GoodsRules::OnShow(selectShopID, ascends ? Ascending : Descending, shopOpenContext.get());
  // Cleared before the fill, which sets it through FillCell. Otherwise a shop without goods would
  // show the stock counters of the one before.
  storages_ = {};
  HandleDisplayGoodList(nowGoodsList);
  if (!nowGoodsList.empty()) isFirstTime_goods = false;
  UpdateHoldingNumber();
  RefreshMultiBuyModeUI();
}

// Currencies, gems and the refresh button depend on the shop, so they are set anew each time the
// goods are shown.
void UIShopPanel::ShowHead(const ShopInfo& shop) {
  SetText(title, shop.GetName());
  ShowEnd(shop_time, shop_timeHint, shop);
  for (const Ref<Object>& gems : UiGems) SetShown(gems, shop.showgems);
  ShowCurrency(uiCurrency, shop.currency);
  ShowCurrency(uiCurrency2, shop.currency2);
  SetShown(uiRefreshBtn, shop.HasDailyLimit(false));
  SetShown(refreshFreeHint, shop.RestDailyTimes() > 0);
  if (!uiRefreshBtn) return;
  uiRefreshBtn->Setup({shop.shopID}, [this] {
    // What lay in the cart may be gone.
    CancelMultiBuyMode();
    SortNFilterCB();
  });
}

// The goods scroll into view only during a preset; later refreshes leave the player's position
// alone.
void UIShopPanel::HandleDisplayGoodList(const RecordList<GoodsInfo>& list) {
  goodsScrollView->Show<UIGoods>(
      list,
      [this](UIGoods& cell, const GoodsPtr& goods) {
        FillCell(cell, goods);
        if (isPreSelect && goods->id == selectGoodsID) {
          FocusWhenLaidOut(*goodsScrollView, cell.GetObject());
        }
      },
      isFirstTime_goods ? kListToStart : kListStays);
}

std::vector<UIGoods*> UIShopPanel::Cells() const { return goodsScrollView->Rows<UIGoods>(); }

void UIShopPanel::FillCell(UIGoods& cell, const GoodsPtr& goods) {
  cell.Setup(goods, [this](int goodsID) { StartRoutine(ClickGoodsCB(goodsID)); });
  // Each cell overwrites this, so after the fill it describes the last goods, and
  // UpdateHoldingNumber shows the counters for those.
  storages_ = GoodsRules::StoragesOf(*goods);
  // Must stand between Setup and UpdateStatus, which passes it on when it looks for a reason to
  // refuse.
  cell.isEquipReachMax = storages_.IsAnyFull();
  cell.UpdateStatus();
}

void UIShopPanel::UpdateHoldingNumber() {
  using enum HoldingNumber::Type;
  const ClientData::AssetSize held = ClientData::instance().GetAssetSize();
  ShowHolding(hint_equipSize, storages_.hasEquip, equipment, held.equip);
  ShowHolding(hint_isntEquipSize, storages_.hasIsntEquip, isntEquipment, held.isntEquip);
  if (table_holdingNum) table_holdingNum->RepositionLater();
}

// ---- UIShopPanel_direct

void UIShopPanel_direct::enabled() {
  // Leaves before the base class runs, so without a shop there is no fetch, no refresh and no
  // change to the cart.
  if (shopID == -1) return;
  // Repeated each time it is shown, so the panel returns to its own shop.
  PresetSelect(shopID, -1, "");
  UIShopPanel::enabled();
}

// Matches goods to cells by goodID and not by position. Empty references are passed over, and
// goods without a cell are logged and skipped while the rest are still filled.
void UIShopPanel_direct::HandleDisplayGoodList(const RecordList<GoodsInfo>& list) {
  for (const GoodsPtr& goods : list) {
    const auto cell = std::ranges::find_if(
        goodsContent, [&](const auto& each) { return each && each->goodID == goods->id; });
    if (cell == goodsContent.end()) {
      LogWarning(Format("Cannot find goodID {0} in UI", goods->id));
      continue;
    }
    FillCell(**cell, goods);
    (*cell)->SetActive(true);
  }
}

std::vector<UIGoods*> UIShopPanel_direct::Cells() const {
  std::vector<UIGoods*> cells;
  for (const Ref<UIGoods_direct>& cell : goodsContent) {
    // A cell has no goods until FillCell has reached it, and callers get only cells whose goods
    // they can read.
    if (cell && cell->GetInfo()) cells.push_back(cell.Get());
  }
  return cells;
}
