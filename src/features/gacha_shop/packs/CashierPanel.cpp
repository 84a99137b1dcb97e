// The list of packs, their detail view and the buttons that lead to them.
#include "features/gacha_shop/packs/CashierPanel.h"

#include <algorithm>
#include <utility>

#include "core/files/FileManager.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "core/texts/ReplaceAll.h"
#include "engine/Log.h"
#include "engine/loop/Called.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ScrollView.h"
#include "features/gacha_shop/packs/CashierButton.h"
#include "features/gacha_shop/packs/CashierCard.h"
#include "features/gacha_shop/packs/CashierContent.h"
#include "lobby/LobbyMode.h"
#include "lobby/ScreenName.h"
#include "model/shop/CashierData.h"
#include "net/CollectionName.h"
#include "net/ServerAPI.h"
#include "ui/framework/cells/UIStuff.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/lists/FocusRow.h"
#include "ui/framework/screens/CloseOrHide.h"
#include "ui/framework/screens/UILoading.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/scrolling/UICenterOn.h"
#include "ui/framework/tabs/UITab.h"

REGISTER_COMPONENT(CashierPanel);
REGISTER_COMPONENT(CashierContent);
REGISTER_COMPONENT(CashierButton);
REGISTER_COMPONENT(CashierButton_list);

namespace {
using Name = APIData::CollectionName;

// Behind the busy overlay. False when it did not come.
RoutineOf<bool> FetchAccount(std::vector<std::string> collections, ServerAPI::Refresh how) {
  // Held until the routine ends, so the overlay covers the whole wait.
  const auto cover = UILoading::Cover();
  co_return co_await Called([&](std::function<void()> done) {
    ServerAPI::GetUserData(collections, how, std::move(done));
  });
}

// The pages have their places some frames after they were filled.
Routine Turn(Ref<BaseScrollView> view, Ref<UICenterOn> carousel, int page) {
  co_await Until([view] { return !view || !view->refreshing; });
  co_await NextFrame();
  // The carousel may have been destroyed or hidden during the wait.
  if (carousel && carousel->IsActive()) carousel->ResetToIndex(page);
}
}  // namespace

// ---- CashierPanel

void CashierPanel::OpenSpecifyCashier(std::vector<int> ids) {
  if (ids.empty()) return;
  auto* panel = LobbyMode::instance->Screens().OpenUIByConfig<CashierPanel>(
      "2_lobby_cashierForSpecify", false);
  if (!panel) return LogWarning("Cannot find this panel by config: 2_lobby_cashierForSpecify");
  // Has to compare before the new ids are moved in. Other packs make the list start anew, while
  // the same ones let it keep its place; `|=` preserves a first showing that is still pending.
  panel->isFirstTime |= panel->cashierIDs != ids;
  panel->cashierIDs = std::move(ids);
  // Activation fetches and shows the list through enabled(). An active panel gets no such call, so
  // it is refreshed here.
  panel->IsActive() ? panel->Refresh() : panel->SetActive(true);
}

void CashierPanel::ShowCashierDetail(CashierContent* viewer, PackPtr pack,
                                     std::function<void()> updateCB) {
  if (!viewer) {
    viewer = LobbyMode::instance->Screens().OpenUIByConfig<CashierContent>(
        "2_lobby_cashierProdView", false);
  }
  if (viewer) return viewer->Setup(std::move(pack), std::move(updateCB));
  UIPopUp_::Open(Caption::Get("uipop_system"), Caption::Get("uipop_prefabDoesntExsist"), [] {});
}

void CashierPanel::WatchDetail(PackPtr pack) {
  ShowCashierDetail(productViewer.Get(), std::move(pack), RefreshCB());
}

void CashierPanel::enabled() {
  UIViewFlow::enabled();
  // Without a single list there is nothing to show packs in.
  if (std::ranges::none_of(scrollViewList, [](const View& view) { return bool(view.list); })) {
    return Close();
  }
  StartRoutine(Fetch());
}

Routine CashierPanel::Fetch() {
  if (!fetchDataByCommerce) {
    // What was listed last may be other packs.
    for (const View& view : scrollViewList) SetShown(view.list, false);
    // If the fetch fails, the lists stay hidden and the panel remains open.
    if (!co_await FetchAccount({Name::CASHIER},
                               {.needRetryWhenFailed = true, .triggerLobbyThings = true})) {
      co_return;
    }
  }
  // The tabs come first, because ShowList takes its category from the active one.
  RefreshTabs();
  ShowList();
}

void CashierPanel::RefreshTabs() {
  if (!uiTab) return;
  std::vector<std::string> tabs;
  for (int category : CashierData::GetInstance().cashCategory()) {
    tabs.push_back(std::to_string(category));
  }
  // Each tab is named by its category number as text, and ChooseCategory reads that number back.
  uiTab->Initialize("Cashier", std::move(tabs), true, [this] {
    // Must be set before Refresh, since Fill reads it to start the list from its beginning.
    isSwitchedTab = true;
    Refresh();
  });
}

void CashierPanel::Refresh() {
  // Both are dropped, or ShowList would go back to the previewed pack and its category instead of
  // following the tab.
  previewCashierID = lastPreviewCashierID = -1;
  ShowList();
}

std::function<void()> CashierPanel::RefreshCB() {
  // The callback may run after the panel has been hidden or destroyed, and then it does nothing.
  return [self = Ref(this)] {
    if (self && self->IsActive()) self->Refresh();
  };
}

void CashierPanel::ShowList() {
  RecordList<CashierProduct> packs = PackRules::Listed(cashierIDs);
  // A new request wins over the remembered one: with -1 now and 7 last time, pack 7 is still the
  // one to show.
  const int preview = previewCashierID != -1 ? previewCashierID : lastPreviewCashierID;
  const int category = ChooseCategory(packs, preview);
  BaseScrollView* target = ViewOf(category);
  // Above 0, the setting closes a panel that has no packs; otherwise the empty list is shown. A
  // missing view closes it either way.
  const bool closesEmpty =
      ConfigIntData::GetInstance().GetConfig("2_cashier_force_close_action") > 0;
  if (!target || (packs.empty() && closesEmpty)) {
    UIPopUpNoReply::Quick(Caption::Get("2_cashier_force_close"));
    return Close();
  }
  for (const View& view : scrollViewList) SetShown(view.list, view.list.Get() == target);
  if (category >= 0) {
    std::erase_if(packs, [category](const PackPtr& pack) { return pack->category != category; });
  }
  Fill(*target, std::move(packs), preview);
  if ((isFirstTime || isSwitchedTab) && refreshAnimateWhenContentChange) {
    refreshAnimateWhenContentChange->ResetAnimate();
  }
  // Remembered for a later ShowList, such as the one after the account was fetched. The flags
  // below may be cleared only now, since Fill and the animation have read them.
  lastPreviewCashierID = preview;
  isFirstTime = isSwitchedTab = false;
}

// That of the previewed pack, or else of the tab; -1 for all.
int CashierPanel::ChooseCategory(const RecordList<CashierProduct>& packs, int preview) {
  int category = -1;
  if (const PackPtr pack = FindFirst(packs, [preview](auto& each) { return each.id == preview; })) {
    category = pack->category;
  } else if (uiTab && !uiTab->activeTab.empty()) {
    ReadJson(uiTab->activeTab, category);
  }
  // The selection follows the category, so previewing a pack from another tab also moves the tab.
  if (uiTab && category != -1) {
    uiTab->activeTab = std::to_string(category);
    uiTab->RefreshTabSelection();
  }
  return category;
}

BaseScrollView* CashierPanel::ViewOf(int category) const {
  // Maps a category, as text, to the id of a view. If "3" maps to 1, category 3 uses the view with
  // id 1; a category without an entry uses the default view. The result is null when no view has
  // that id.
  OrderedMap<std::string, int> views;
  const std::string map = ConfigStringData::GetInstance().GetConfig("2_lobby_CashierCategoryView");
  if (!map.empty()) ReadJson(map, views);
  const int* id = views.Find(std::to_string(category));
  const auto view =
      std::ranges::find(scrollViewList, id ? *id : CashierData::DEFAULT_CATEGORY, &View::id);
  return view == scrollViewList.end() ? nullptr : view->list.Get();
}

void CashierPanel::Fill(BaseScrollView& view, RecordList<CashierProduct> packs, int preview) {
  // The flag is read from the list's prefab, since it is needed before the cells are filled. A
  // prefab without a card sorts as if the flag were off.
  const auto* model = view.ObjectPrefab->GetComponent<CashierCard>();
  PackRules::Sort(packs, !model || !model->withoutChangeUIDPrefix);
  const bool startsAnew = isFirstTime || isSwitchedTab;
  view.Show<CashierCard>(
      packs,
      [this](CashierCard& card, const PackPtr& pack) {
        card.Setup(pack, RefreshCB(), [this](PackPtr shown) { WatchDetail(std::move(shown)); });
      },
      startsAnew ? kListToStart : kListStays);
  // A single pack leaves nothing to scroll to.
  if (view.ScrollView) view.ScrollView->SetEnabled(packs.size() > 1);

  const auto previewed = std::ranges::find(packs, preview, &CashierProduct::id);
  const int index = previewed == packs.end() ? -1 : static_cast<int>(previewed - packs.begin());
  if (auto* carousel = view.GetComponent<UICenterOn>()) {
    carousel->SetTotal(static_cast<int>(packs.size()));
    // With the preview third of five packs the page is 2. With no preview it is 0 when the list
    // starts anew, and otherwise -1, which below means staying on the active page.
    const int page = startsAnew ? std::max(index, 0) : index;
    ::StartRoutine(Turn(view, *carousel, page == -1 ? carousel->activeIndex : page));
  } else if (index != -1) {
    FocusWhenLaidOut(view, view.GetObject(index)->GetObject());
  }
}

void CashierPanel::Close() {
  previewCashierID = -1;
  // Taken out of the member first, so a second Close cannot run it again.
  std::function<void()> closed = std::exchange(closeCB, nullptr);
  UIViewFlow::Close();
  ::StartRoutine(FinishClosing(std::move(closed)));
}

// Static, and holds just the callback, so it does not need the panel to live on. The callback runs
// whether or not the fetch succeeded.
Routine CashierPanel::FinishClosing(std::function<void()> closed) {
  co_await FetchAccount({Name::USER_DATA, Name::LOGIN_BONUS, Name::ITEM, Name::QUALIFY, Name::CARD,
                         Name::ASSET, Name::FLAG, Name::PLAY_LOG, Name::BENEFIT, Name::CASHIER},
                        {.triggerLobbyThings = true});
  if (closed) closed();
}

// ---- CashierContent

void CashierContent::Setup(PackPtr pack, std::function<void()> updateCB) {
  std::string name = pack->GetName();
  // Covers real line breaks and also a backslash followed by an n, as typed in a text. The parts
  // are joined without a space.
  for (const char* lineBreak : {"\r", "\n", "\\n"}) {
    if (replaceNewLine) name = ReplaceAll(name, lineBreak, "");
  }
  SetText(nameLabel, name);
  ShowBanner(*pack);
  list->Show<BaseScrollViewObject>(
      pack->products,
      [updateCB](BaseScrollViewObject& row, const ProductContent& content, int index) {
        // A row with a UIStuff takes the content alone. The index, the callback and the bonus tag
        // go to a UITemplateCard.
        if (auto* stuff = row.GetComponent<UIStuff>()) return stuff->Setup(content);
        auto* card = row.GetComponent<UITemplateCard>();
        if (!card) {
          LogWarning(Format("Get UIStuff or UITemplateCard failed. (id:{0},amount:{1})", content.id,
                            content.amount));
          return;
        }
        card->Setup(index, content);
        card->refreshPanelCB = updateCB;
        card->UpdateExtraHintUI({content.bonus_tag});
      });
  const auto refresh = [self = Ref(this), updateCB] {
    if (updateCB) updateCB();
    if (self) self->Close();
  };
  // The pack is moved away here, so whatever reads it has to stand above.
  if (cashierCardUI) cashierCardUI->Setup(std::move(pack), refresh, {});
  SetActive(true);
}

void CashierContent::ShowBanner(const CashierProduct& pack) {
  if (!bannerAnchor) return;
  // Serves as the banner's identity: bundle "a" and asset "b" give "a_b". The same name keeps the
  // present banner, and another one destroys it before the new one is opened.
  const std::string name = pack.prefab_bundle + "_" + pack.prefab_asset;
  if (banner_ && banner_->Name() != name) std::exchange(banner_, nullptr)->Destroy();
  if (!banner_ && ScreenName{pack.prefab_bundle, pack.prefab_asset}.Exists()) {
    banner_ = FileManager::OpenUI(pack.prefab_bundle, pack.prefab_asset, bannerAnchor.Get(), true);
    if (banner_) banner_->SetName(name);
  }
  // Without a banner the anchor is hidden as well.
  bannerAnchor->SetActive(bool(banner_));
}

void CashierContent::Close() { CloseOrHide(*this); }

// ---- The buttons

void CashierButton::InitializeButton(Action refreshCB) {
  DirectlyOpenCashierCard(cashierID, ui.Get(), autoSetActiveState, std::move(refreshCB));
}

void CashierButton::DirectlyOpenCashierCard(int id, CashierCard* card, bool autoSetActiveState,
                                            Action refreshCB) {
  if (!card)
    card = LobbyMode::instance->Screens().OpenUIByConfig<CashierCard>("2_lobby_cashierCard", false);
  if (!card) return;
  const PackPtr pack = PackRules::Find(id);
  // An unknown pack always closes the card. One that cannot be bought does so only with
  // `autoSetActiveState`; otherwise it is shown.
  if (!pack || (autoSetActiveState && !pack->CanBuy())) return card->Close();
  // Each run looks the pack up again and wraps the caller's own refreshCB, not this callback, so
  // repeated purchases do not pile up calls. The card is reached through a reference because it
  // may be gone by then.
  const Action refresh = [=, shown = Ref(card)] {
    if (shown && shown->IsActive()) {
      DirectlyOpenCashierCard(id, shown.Get(), autoSetActiveState, refreshCB);
    }
    if (refreshCB) refreshCB();
  };
  // The detail screen gets the same callback, so a purchase there also updates this card.
  card->Setup(pack, refresh, [refresh](PackPtr watched) {
    CashierPanel::ShowCashierDetail(nullptr, std::move(watched), refresh);
  });
}

// An empty list opens nothing.
void CashierButton_list::OpenCashierList() { CashierPanel::OpenSpecifyCashier(cashierIDs); }
