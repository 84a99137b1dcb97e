// The page of the bag on which items are merged: so many of one kind make one draw from the gacha
// that its record names.
#pragma once

#include <memory>
#include <vector>

#include "features/equipment/items/ItemPanel.h"

class Button;
class UIGachaInfoPanel;
class UIQualitySelection;
struct GachaInfo;
struct ItemInformation;

class MergePanel : public ItemPanel {
 public:
  void Initialize() override;
  Routine DoMerge();
  void AccountFetched() override { Refresh(); }

 protected:
  void InitializeItemList() override;
  void RefreshOtherUI() override;
  void SetupItem(int index, const ItemPtr& item, UITemplateCard& cell) override;
  void ClickItemCB(UITemplateCard& cell) override;

 private:
  Routine Fetch();
  Routine Merge(std::shared_ptr<GachaInfo> gacha, int times);
  void Refresh();
  void UpdateSelectionQualityCB(int quality);
  bool CheckNeedResetData() const;
  void ResetData();
  // Null unless an item is chosen that can be merged now.
  std::shared_ptr<GachaInfo> SelectedGacha() const;

  Ref<Button> mergeButton;
  Ref<UIQualitySelection> mergeStuffSelection;
  Ref<Label> mergeHint;
  Ref<UIGachaInfoPanel> gachaRateList;

  std::shared_ptr<const ItemInformation> selectIteminfo;
  int selectItemQuality = -1;
  // The gachas behind all merge items.
  std::vector<int> gachaIDs;

  FIELDS(MergePanel, ItemPanel, mergeButton, mergeStuffSelection, mergeHint, gachaRateList)
  OPERATIONS(MergePanel, DoMerge)
};
