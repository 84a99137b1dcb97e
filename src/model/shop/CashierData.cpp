/*
 * Decides which packs the player may buy, which are free and which tabs have something to show.
 * SetProductList takes in the list, notes the server time and derives the tabs; GetFreeProduct
 * later filters the same list through IsFreeProduct, which relies on CanBuy. CanBuy asks for the
 * player's quests, level and qualifications anew on each call, so its answer can change while the
 * list stays the same.
 */
#include "model/shop/CashierData.h"

#include <algorithm>
#include <functional>

#include "core/Ports.h"
#include "core/texts/Caption.h"
#include "core/texts/LanguageLoader.h"
#include "engine/Singleton.h"
#include "engine/values/Contains.h"
#include "masterdata/AccountPort.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/items/QualificationData.h"
#include "model/ClientData.h"
#include "model/things/Qualify.h"

namespace {
bool HoldsQualify(int id) {
  const Qualify* held = Qualify::Find(id);
  return held && held->HasQualify();
}

bool IsPassed(const PreBattle& preBattle) {
  const QuestProgress& progress = ClientData::instance().myQuestProgress;
  // One quest that is not passed fails the whole condition; without entries it is met.
  for (const auto& [area, quests] : preBattle) {
    for (int quest : quests) {
      if (!IsQuestPassed(progress, area, quest)) return false;
    }
  }
  return true;
}

bool IsShown(const CashierProduct& product) {
  if (product.displayRule == DisplayRule::FORCE_DISABLE) return false;
  return product.displayRule == DisplayRule::FORCE_ENABLE ||
         product.time().IsInTime(CorePorts::Current().serverTime());
}
}  // namespace

std::string CashierProduct::GetName() const {
  return LanguageLoader::GetInstance().GetCaption(name);
}

std::string CashierProduct::GetInfo() const {
  return LanguageLoader::GetInstance().GetCaption(info);
}

bool CashierProduct::CanBuy() const {
  // A daily limit decides alone, whatever the total says. Otherwise limit 3 with 2 purchases
  // leaves 1 and passes, with 3 it leaves 0 and fails. Only -1 skips the count, so a limit of 0
  // cannot be bought.
  if (HasDailyLimit() ? RestDailyTimes() < 1 : limit != -1 && limit - billingTimes < 1)
    return false;
  if (!time().IsArrivedTime(CorePorts::Current().serverTime())) return false;
  int qualify = GetQualifyID();
  // A qualification that the player already holds rules out the whole pack, whatever else it
  // contains.
  if (qualify != -1 && HoldsQualify(qualify)) return false;
  if (!IsPassed(preBattle)) return false;
  int level = AccountPort::Current().level();
  // Both bounds are inclusive: with accountLevel_down at 20, level 20 passes and 21 does not.
  if (accountLevel_down > 0 && level > accountLevel_down) return false;
  if (accountLevel_up > 0 && level < accountLevel_up) return false;
  return std::all_of(preCashier.begin(), preCashier.end(),
                     [this](int pack) { return Contains(hadBeenPurchasedIDList, pack); });
}

bool CashierProduct::IsFreeProduct() const {
  return productID.empty() && price && price->amount == 0 && CanBuy();
}

int CashierProduct::GetQualifyID() const {
  for (const ProductContent& content : products) {
    if (QualificationData::GetInstance().Find(content.id)) return content.id;
  }
  return -1;
}

double CashierProduct::GetPrice() const { return productID.empty() && price ? price->amount : -2; }

std::string CashierProduct::GetCurreny() const {
  auto item = productID.empty() && price ? ItemData::GetInstance().GetDataInfo(price->id) : nullptr;
  return item ? item->GetName() : Caption::Get("2_cashier_currency@");
}

CashierData& CashierData::GetInstance() { return Singleton<CashierData>(); }

void CashierData::SetProductList(RecordList<Product> list) {
  // An equal list keeps the old update time, so IsProductUpdated does not report a change.
  if (list == productList_) return;
  productList_ = std::move(list);
  productUpdateTime_ = CorePorts::Current().serverTime();
  cashCategory_.clear();
  for (const auto& product : productList_) {
    if (IsShown(*product) && !Contains(cashCategory_, product->category)) {
      cashCategory_.push_back(product->category);
    }
  }
  std::sort(cashCategory_.begin(), cashCategory_.end(), std::greater<>());
}

RecordList<CashierProduct> CashierData::GetFreeProduct() const {
  auto list = productList_;
  std::erase_if(list, [](const auto& product) { return !product->IsFreeProduct(); });
  return list;
}
