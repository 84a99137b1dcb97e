// A tab of the shop. Its play limit counts the free refreshes of its goods.
#pragma once

#include <string>

#include "core/texts/LanguageTable.h"
#include "masterdata/PlayLogLimit.h"
#include "masterdata/TimeWindow.h"
#include "masterdata/lobby/BannerInfo.h"

struct ShopInfo : PlayLogLimit, TimeWindow, BannerInfo {
  int GetPlayLogLimit() const override;
  std::string GetName() const;
  // Until when it is open, as a text for the player.
  std::string GetTimeHint() const;
  std::string type() const { return "tab_" + std::to_string(category); }
  const BannerInfo& banner() const { return *this; }

  // Also the key of its goods.
  int shopID = 0;
  LanguageTable name;
  int order = 0;
  int category = 0;
  // Items whose balance the tab shows; 0 or less: none.
  int currency = 0, currency2 = 0;
  bool showgems = false;
  // Which countdown the tab shows.
  EndTimeType showTimeHintType = EndTimeType::None;
  FIELDS(ShopInfo, PlayLogLimit, shopID, name, order, category, currency, currency2, showgems,
         showTimeHintType, TIME_WINDOW, bannerBundle, bannerAsset, bannerIsTexture, bannerURL)
};
