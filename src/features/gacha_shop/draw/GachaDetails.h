// What the draw's scene says of the chosen banner: its period, hints, price and the player's means.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/Object.h"

class Arrangement;
class BaseUITable;
class GachaButtonInfo;
class Label;
class UIItem;
struct GachaInfo;

class GachaDetails : public Component {
 public:
  // As it is before any banner is chosen.
  void Clear();
  void Show(std::shared_ptr<GachaInfo> banner);
  void RefreshGachaButtonState();
  // For the shops that are opened from here, when they close.
  std::function<void()> Refresher();

  void fixedStep() override;

 private:
  void ShowButton(GachaButtonInfo& button, Object& lackingHint, int combo);
  void ShowGifts();
  void ShowHoldings();
  void ShowItem(int itemID);
  void ShowPeriod();
  void ShowHints();

  Ref<Label> time, restTime, restTimeHint, info, label_DuplicateGethint;
  Ref<Object> watchGachaDetail, watchCardInfo, watchGachaURL, btn_shop;
  Ref<GachaButtonInfo> gachaOne, gachaCombo;
  Ref<Arrangement> gachaBtnGrid;
  // Lie over a button whose price the player lacks, and lead to where it is sold.
  Ref<Object> hintBtn_gachaButtonDisable_one, hintBtn_gachaButtonDisable_combo;
  std::vector<Ref<Label>> hint_fixed_single, hint_dynamic_single;
  std::vector<Ref<Label>> hint_fixed_combo, hint_dynamic_combo;
  // A label for each line of holdings.
  Ref<BaseUITable> ownHintTable;
  std::vector<Ref<UIItem>> displayItem;
  Ref<UIItem> displayItem_campaignV1;
  // For banners that are paid with gems.
  std::vector<Ref<Object>> displayGem;
  Ref<Object> toCashierButton;

  std::shared_ptr<GachaInfo> banner_;
  size_t usedItemCells_ = 0;
  int campaignV1_itemID = -1;
  float timer_second = 0;

  FIELDS(GachaDetails, Component, time, restTime, restTimeHint, info, label_DuplicateGethint,
         watchGachaDetail, watchCardInfo, watchGachaURL, btn_shop, gachaOne, gachaCombo,
         gachaBtnGrid, hintBtn_gachaButtonDisable_one, hintBtn_gachaButtonDisable_combo,
         hint_fixed_single, hint_dynamic_single, hint_fixed_combo, hint_dynamic_combo, ownHintTable,
         displayItem, displayItem_campaignV1, displayGem, toCashierButton)
};

// The chosen banner's further hints, on a screen of their own beside the scene.
class GachaExtraUI : public Component {
 public:
  // A label for each text; those without one hide.
  static void SetHint(const std::vector<std::string>* texts, const std::vector<Ref<Label>>& labels);

  void RefreshUI();
  void Close() { SetActive(false); }

  void enabled() override { RefreshUI(); }

 private:
  std::vector<Ref<Label>> hint_fixed, hint_dynamic;

  FIELDS(GachaExtraUI, Component, hint_fixed, hint_dynamic)
  OPERATIONS(GachaExtraUI, Close)
};
