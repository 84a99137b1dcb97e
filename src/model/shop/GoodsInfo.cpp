/*
 * Gives the caption of a good and tells whether it is free now.
 */
#include "model/shop/GoodsInfo.h"

#include "core/texts/LanguageLoader.h"

std::string GoodsInfo::GetInfo() const { return LanguageLoader::GetInstance().GetCaption(info); }

bool GoodsInfo::IsFreeGood() const {
  if (price > 0) return false;
  // The daily rest decides alone here; restLimit is not asked.
  if (HasDailyLimit()) return RestDailyTimes() > 0;
  return HasLimit() && restLimit > 0;
}
