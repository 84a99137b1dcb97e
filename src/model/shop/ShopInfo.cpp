/*
 * Works out a shop's free refreshes, its name and its closing time as text.
 */
#include "model/shop/ShopInfo.h"

#include "core/texts/Caption.h"
#include "core/texts/LanguageLoader.h"
#include "model/ClientData.h"
#include "model/account/Benefit.h"

int ShopInfo::GetPlayLogLimit() const {
  auto benefits = ClientData::instance().GetBenefit("free_times", "shop", shopID);
  // Starts from the record's own limit and applies the benefits for this shop to it.
  return Benefit::CalculateValue(playLogLimit, benefits).value;
}

std::string ShopInfo::GetName() const { return LanguageLoader::GetInstance().GetCaption(name); }

std::string ShopInfo::GetTimeHint() const {
  std::string end = time().GetTC_DateEnd();
  // Without an end date the hint stays empty.
  return end.empty() ? end : Caption::Get("2_lobby_shop_shop_times", end);
}
