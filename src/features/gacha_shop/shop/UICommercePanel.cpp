/*
 * Runs a board with a page of packs and a page of shops behind one row of tabs. Enabling it
 * fetches the commerce data, builds the tabs and starts SwitchPage(), which opens both pages,
 * shows one and waits until it goes away, then closes the board. PresetSelect() must come before
 * that, because the tabs and both Show methods read its values.
 */
#include "features/gacha_shop/shop/UICommercePanel.h"

#include <vector>

#include "features/gacha_shop/packs/CashierPanel.h"
#include "features/gacha_shop/shop/Buying.h"
#include "features/gacha_shop/shop/ShopAPI.h"
#include "features/gacha_shop/shop/UIShop.h"
#include "features/gacha_shop/shop/UIShopPanel.h"
#include "lobby/LobbyMode.h"
#include "model/ClientData.h"
#include "model/shop/CashierData.h"
#include "model/shop/ShopInfo.h"
#include "ui/framework/tabs/UITab.h"
#include "ui/framework/tabs/UITabObject.h"
#include "ui/framework/widgets/HintUI.h"

REGISTER_COMPONENT(UICommercePanel);

namespace {
constexpr char kPacksTab[] = "cashier_0", kUsualTab[] = "tab_1";

bool MeansPacks(const std::string& name) { return name.find("cashier") != std::string::npos; }

// A tab wears the badges of all that lies behind it.
void SetUpBadge(UITabObject& tab, const std::string& name) {
  auto* badge = tab.GetComponent<HintUISetByKeyList>();
  if (!badge) return;
  auto& keys = badge->keyList;
  // Emptied first, so that setting up a tab again does not pile up keys.
  keys.clear();
  if (MeansPacks(name)) {
    for (const auto& pack : CashierData::GetInstance().productList()) {
      keys.insert(keys.end(), pack->hintKey.begin(), pack->hintKey.end());
    }
  }
  for (const auto& shop : ClientData::instance().shopList) {
    if (shop->type() != name) continue;
    for (std::string& key : UIShop::HintKeys(shop->shopID)) keys.push_back(std::move(key));
  }
}
}  // namespace

void UICommercePanel::PresetSelect(const std::string& type, int shop, int goods, int pack) {
  selectType = type;
  selectShopID = shop;
  selectGoodsID = goods;
  previewCashierID = pack;
}

void UICommercePanel::enabled() {
  UIViewFlow::enabled();
  StartRoutine(Fetch());
}

Routine UICommercePanel::Fetch() {
  const Answer answer = co_await Ask(Buying::kList, ServerAPI::GetCommerceData);
  if (answer.isLost) Close();
  if (!answer) co_return;
  // Tabs and badges are built from the shop and pack lists, so they wait for a successful answer.
  SetUpTabs();
  StartSwitch();
}

void UICommercePanel::SetUpTabs() {
  std::vector<std::string> tabs = UIShopPanel::TabNames();
  tabs.insert(tabs.begin(), kPacksTab);
  uiTab->Initialize("CommercePanel", std::move(tabs), true, [this] { StartSwitch(); }, SetUpBadge);
  if (selectType.empty()) return;
  const auto shop = GoodsRules::FindShop(selectShopID);
  // A pack type wins, then the tab of the preselected shop, then the usual one: "cashier_0" leads
  // to the packs, a known shop of type "tab_2" to "tab_2", an unknown shop to "tab_1".
  uiTab->activeTab = MeansPacks(selectType) ? kPacksTab : shop ? shop->type() : kUsualTab;
  uiTab->RefreshTabSelection();
  if (!shop) selectShopID = -1;
}

void UICommercePanel::StartSwitch() {
  // The earlier routine is still waiting for its page to go away. Left running, it would take the
  // page change for a closed page and close the whole board.
  switch_.Stop();
  if (IsActive()) switch_ = StartRoutine(SwitchPage());
}

Routine UICommercePanel::SwitchPage() {
  LobbyMode& lobby = *LobbyMode::instance;
  // Opened on the first switch and reused afterwards; if either page cannot be opened, the board
  // closes.
  if (!cashierPanel)
    cashierPanel = lobby.Screens().OpenUIByConfig<CashierPanel>("2_lobby_cashier", false);
  if (!shopPanel) shopPanel = lobby.Screens().OpenUIByConfig<UIShopPanel>("2_lobby_shop", false);
  if (!cashierPanel || !shopPanel) co_return Close();
  const Ref<UIViewFlow> page = MeansPacks(uiTab->activeTab) ? ShowPacks() : ShowShops();
  Clear();
  // A page that closes itself would leave an empty board.
  co_await Until(
      [page] { return !page || !(page->GetObject().IsActiveSelf() || page->needReOpen); });
  Close();
}

UIViewFlow& UICommercePanel::ShowPacks() {
  if (shopPanel->IsActive()) shopPanel->Close();
  // A negative id means that no pack was preselected, and the page keeps its own value.
  if (previewCashierID >= 0) cashierPanel->previewCashierID = previewCashierID;
  cashierPanel->SetActive(true);
  return *cashierPanel;
}

UIViewFlow& UICommercePanel::ShowShops() {
  if (cashierPanel->IsActive()) cashierPanel->Close();
  shopPanel->PresetSelect(selectShopID, selectGoodsID, uiTab->activeTab);
  // A switch between two shop tabs finds the page already active, where SetActive(true) would
  // change nothing, so it is refreshed instead.
  shopPanel->IsActive() ? shopPanel->RefreshUI() : shopPanel->SetActive(true);
  return *shopPanel;
}

void UICommercePanel::Close() {
  UIViewFlow::Close();
  // Dropped once the base class has closed, so that the callback does not carry over to the next
  // opening.
  closeCB = nullptr;
  Clear();
  // The pages are screens of their own and have to be hidden separately; they are null if the
  // board closes before its first switch.
  if (cashierPanel) cashierPanel->SetActive(false);
  if (shopPanel) shopPanel->SetActive(false);
}
