// A gacha that is open: what a draw costs, what may be drawn for free, and what its screen shows.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "masterdata/PlayLogLimit.h"
#include "masterdata/TimeWindow.h"
#include "masterdata/items/GiftContents.h"
#include "masterdata/items/Stuff.h"

// Texts shown at the single draw, at the combined draw and in the extra panel.
struct GachaHint {
  std::vector<std::string> single, combo, extra;
  FIELDS(GachaHint, void, single, combo, extra)
};

struct GachaInfo : TimeWindow {
  // Which draws are offered: both, or only one of them.
  enum class ComboType { One = 1, Ten = 10, OnlyOne = -1, OnlyTen = -10 };

  std::string GetName() const;
  std::string GetInfo() const;
  bool CanUse() const { return !playForGachaLimit || playForGachaLimit->CanUse(); }
  // Whether every so many draws one is guaranteed, and how many remain until then; 0 stands for
  // all of them.
  bool HasExtraEnsure() const { return extraPickAmount > 0; }
  int GetExtraEnsureRemain() const;
  std::vector<Stuff> GetCampaignV1Gifts() const;
  ComboType comboType() const { return combo; }
  // Those of the edition where the server names none.
  std::string gachaAnimBundle() const;
  std::string gachaAnimAsset() const;
  void SetAnimBundle(std::string bundle) { gachaAnimBundle_ = std::move(bundle); }
  void SetAnimAsset(std::string asset) { gachaAnimAsset_ = std::move(asset); }

  int id = 0;
  LanguageTable name, info;
  int order = 0;
  // Featured prizes.
  std::vector<int> pickUp;
  // The price of a single draw.
  int consumeID = 0, consumeAmount = 0;
  // Above 0: the shop that sells what the player lacks.
  int consumeLackingShopID = 0;
  bool canDaily = false;
  int replaceConsumeID = 0, replaceConsumeAmount = 0;
  bool showGachaDetail = false;
  // The result screen offers to draw again at once.
  bool canRetry = false;
  // Free single and combined draws, and draws in all, in each period.
  std::shared_ptr<PlayLogLimit> playForFreeOne, playForFreeCombo, playForGachaLimit;
  // Gachas with the same key are steps of one.
  std::string stepKey;
  ComboType combo{};
  int extraPickAmount = 0;
  // Above 0: the shop that belongs to it.
  int shopID = 0;
  std::vector<int> extraTasks;
  ComboType campaignV1_comboType{};
  std::shared_ptr<GiftContents> campaignV1_content;
  std::string smallImgURL;
  // What shows the gacha.
  std::string prefabBundle, prefabAsset;
  // A web page for its link button; empty: no button.
  std::string goURL;
  // Ends the id of the caption that explains duplicate prizes.
  std::string duplicateGethint;
  std::shared_ptr<GachaHint> hint_fixed, hint_dynamic;

 private:
  std::string gachaAnimBundle_, gachaAnimAsset_;
  FIELDS(GachaInfo, void, id, name, info, order, pickUp, TIME_WINDOW, consumeID, consumeAmount,
         consumeLackingShopID, canDaily, replaceConsumeID, replaceConsumeAmount, showGachaDetail,
         canRetry, playForFreeOne, playForFreeCombo, playForGachaLimit, stepKey, combo,
         extraPickAmount, shopID, extraTasks, campaignV1_comboType, campaignV1_content, smallImgURL,
         prefabBundle, prefabAsset, goURL, duplicateGethint,
         (gachaAnimBundle, gachaAnimBundle, SetAnimBundle),
         (gachaAnimAsset, gachaAnimAsset, SetAnimAsset), hint_fixed, hint_dynamic)
};

// A prize of a gacha and its chance.
struct GachaRateInfo {
  int gachaID = 0;
  int id = 0, rare = 0, limit = 0, buildID = 0, buildID_suffix = 0;
  int amount = 0;
  // 0.005 is 0.5 %.
  double probability = 0;
  // The player has it already.
  bool isOwn = false;
  FIELDS(GachaRateInfo, void, gachaID, id, rare, limit, buildID, buildID_suffix, amount,
         probability, isOwn)
};
