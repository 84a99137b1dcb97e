/*
 * Works out from the catalogue and the player's data which packs are listed, how they are sorted
 * and what stands in the way of buying one. A refusal comes from checks in a fixed order, namely
 * start time, held pass, sale limit and prerequisites, and the first that fails supplies the text.
 * Sorting asks for the same refusal, so a pack sinks to the end just for the reasons marked as
 * spent.
 */
#include "features/gacha_shop/packs/PackRules.h"

#include <cstdint>
#include <tuple>

#include "core/Ports.h"
#include "core/texts/Caption.h"
#include "engine/values/Contains.h"
#include "engine/values/StableSort.h"
#include "engine/values/TextFormat.h"
#include "masterdata/AccountPort.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "model/ClientData.h"
#include "model/shop/CashierData.h"
#include "model/things/Qualify.h"

namespace PackRules {
namespace {
using std::to_string;

// FORCE_DISABLE hides a pack even within its time, DEFAULT shows it only within its time, and
// other rules show it at any time.
bool IsOnShow(const CashierProduct& pack) {
  if (pack.displayRule == DisplayRule::FORCE_DISABLE) return false;
  return pack.displayRule != DisplayRule::DEFAULT || pack.IsInTime();
}

std::string EndOf(const Qualify& pass) {
  if (pass.IsNoEndTime()) return Caption::Get("ui_passed_year");
  return TimePeriod::GetTimeFormat(Caption::Get("ui_time_dateEnd_y"), pass.GetEndTime());
}

// Stops at the first quest not yet passed, so the player is told of one at a time. Empty when none
// is missing.
std::string MissingQuest(const CashierProduct& pack) {
  for (const auto& [area, quests] : pack.preBattle) {
    for (int questID : quests) {
      if (IsQuestPassed(ClientData::instance().myQuestProgress, area, questID)) continue;
      // The check above takes the area as the map's key has it, while the two tables below need it
      // as a number.
      int areaID = -1;
      ReadJson(area, areaID);
      const auto quest = BattleMapData::GetInstance().GetDataInfo(areaID, questID);
      return BattleAreaData::GetInstance().GetAreaName(areaID) + ": " +
             (quest ? quest->GetName() : "");
    }
  }
  return {};
}

// An earlier pack that the catalogue does not have is left out, so it does not block the purchase.
std::string MissingPacks(const CashierProduct& pack) {
  std::string names;
  for (int id : pack.preCashier) {
    const PackPtr earlier = Contains(pack.hadBeenPurchasedIDList, id) ? nullptr : Find(id);
    if (earlier) names += (names.empty() ? "" : "\n") + earlier->GetName();
  }
  return names;
}

std::string Prerequisite(const CashierProduct& pack) {
  if (const std::string quest = MissingQuest(pack); !quest.empty()) {
    return Caption::Get("2_cashier_ui_precheck_battle", quest);
  }
  const int level = AccountPort::Current().level();
  // Zero or less means no upper level. The limit itself still passes: with 30, level 30 may buy
  // and level 31 may not.
  if (pack.accountLevel_down > 0 && level > pack.accountLevel_down) {
    return Caption::Get("2_cashier_ui_precheck_accountDown", to_string(pack.accountLevel_down));
  }
  if (level < pack.accountLevel_up) {
    return Caption::Get("2_cashier_ui_precheck_accountUp", to_string(pack.accountLevel_up));
  }
  const std::string packs = MissingPacks(pack);
  return packs.empty() ? packs : Caption::Get("2_cashier_ui_precheck_preCashier", packs);
}
}  // namespace

PackPtr Find(int id) {
  return FindFirst(CashierData::GetInstance().productList(),
                   [id](const CashierProduct& pack) { return pack.id == id; });
}

RecordList<CashierProduct> Listed(const std::vector<int>& ids) {
  RecordList<CashierProduct> packs;
  for (const PackPtr& pack : CashierData::GetInstance().productList()) {
    if (ids.empty() ? IsOnShow(*pack) : Contains(ids, pack->id)) packs.push_back(pack);
    // Ends early once every id has its pack. With an unknown or repeated id the count may never be
    // reached, and the loop runs to the end.
    if (!ids.empty() && packs.size() == ids.size()) break;
  }
  return packs;
}

void Sort(RecordList<CashierProduct>& packs, bool spentLast) {
  const auto key = [spentLast](const CashierProduct& pack) {
    // False sorts before true, which puts spent packs last. Without `spentLast` the first part is
    // false for all, and the refusal is not even worked out.
    return std::tuple(spentLast && RefusalOf(pack).isSpent, pack.order, pack.id);
  };
  StableSort(packs, [&key](const PackPtr& a, const PackPtr& b) { return key(*a) < key(*b); });
}

Refusal RefusalOf(const CashierProduct& pack) {
  const int passID = pack.GetQualifyID();
  const std::string kind = passID == -1 ? "2_cashier_ui_" : "2_cashier_ui_qualify_";
  // Not marked as spent, so a pack that is still to come keeps its place in the sorted list.
  if (!pack.time().IsArrivedTime(CorePorts::Current().serverTime())) {
    return {Caption::Get(kind + "time_preview_arrived", pack.time().GetTC_DateBegin())};
  }
  const Qualify* pass = passID == -1 ? nullptr : Qualify::Find(passID);
  if (pass && pass->HasQualify()) {
    return {.text = Caption::Get(kind + "already_had", EndOf(*pass)), .isSpent = true};
  }
  // With a daily limit `CanUse` alone decides, and `limit` is not looked at. Otherwise -1 means no
  // limit, and a limit of 3 is used up at the third purchase.
  if (pack.HasDailyLimit() ? !pack.CanUse() : pack.limit != -1 && pack.billingTimes >= pack.limit) {
    return {.text = Caption::Get(kind + "sold_out"), .isSpent = true};
  }
  return {Prerequisite(pack)};
}

std::string LimitText(const CashierProduct& pack) {
  if (pack.HasDailyLimit()) {
    const int64_t used = ClientData::instance().GetPlayLogCount(pack.playLogKey);
    return Caption::Get("2_cashier_ui_playLogLimit", to_string(pack.GetPlayLogLimit() - used));
  }
  if (pack.limit == -1) return Caption::Get("2_cashier_ui_unlimit");
  // Subtracted in 64 bits, so that extreme values do not overflow.
  return Caption::Get("2_cashier_ui_limit",
                      {to_string(int64_t{pack.limit} - pack.billingTimes), to_string(pack.limit)});
}

}  // namespace PackRules
