// The list of packs: the commerce screen's page, with a tab for each category, or a screen of some
// chosen packs.
#pragma once

#include <functional>
#include <vector>

#include "features/gacha_shop/packs/PackRules.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class CashierContent;
class UITab;

class CashierPanel : public UIViewFlow {
 public:
  static void OpenSpecifyCashier(std::vector<int> ids);
  // Without a viewer it opens the detail screen.
  static void ShowCashierDetail(CashierContent* viewer, PackPtr pack,
                                std::function<void()> updateCB);
  void WatchDetail(PackPtr pack);
  // Also fetches the account anew.
  void Close() override;

  // None: the whole catalogue.
  std::vector<int> cashierIDs;
  // The pack to bring into view; -1 for none.
  int previewCashierID = -1;

  void enabled() override;
  void AccountFetched() override {
    if (!isFirstTime) ShowList();
  }

 private:
  // Several categories may share one; the configuration says which has which.
  struct View {
    int id = 0;
    Ref<BaseScrollView> list;
    FIELDS(View, void, id, list)
  };

  Routine Fetch();
  void RefreshTabs();
  // After a purchase or a change of tab.
  void Refresh();
  std::function<void()> RefreshCB();
  void ShowList();
  int ChooseCategory(const RecordList<CashierProduct>& packs, int preview);
  BaseScrollView* ViewOf(int category) const;
  void Fill(BaseScrollView& view, RecordList<CashierProduct> packs, int preview);
  static Routine FinishClosing(std::function<void()> closed);

  // The commerce screen has fetched the catalogue; otherwise it asks for it whenever it is shown.
  bool fetchDataByCommerce = true;
  std::vector<View> scrollViewList;
  // These may be missing.
  Ref<UITab> uiTab;
  Ref<CashierContent> productViewer;
  Ref<UIViewAnimate> refreshAnimateWhenContentChange;

  int lastPreviewCashierID = -1;
  bool isFirstTime = true, isSwitchedTab = false;

  FIELDS(CashierPanel, UIViewFlow, fetchDataByCommerce, scrollViewList, uiTab, productViewer,
         refreshAnimateWhenContentChange, cashierIDs)
};
