/*
 * Keeps finished battles, each with the cards and items of its player, and hands them out page by
 * page to a tool that checks them. `KeepBattle` stores them whether or not the switch is on; the
 * two handlers refuse until `HandOutBattles` has turned it on. Battles and the tool's reports lie
 * in separate collections of the server's records, both numbered by `Append`.
 */
#include "localserver/Replays.h"

#include <atomic>
#include <exception>
#include <string>

#include "core/files/GZip.h"
#include "engine/values/TextFormat.h"
#include "localserver/Account.h"
#include "localserver/LocalServer.h"

namespace {
constexpr const char* kBattles = "battles";
constexpr size_t kMostKept = 1000, kPage = 20;

// Atomic, so that it can be set and read from different threads without a lock.
struct ReplaySwitch {
  std::atomic<bool> isOn = false;
};

// Records are numbered from 1, and their keys sort as their numbers do.
std::string KeyOf(int number) { return Format("{0:000000000}", number); }

// The next number follows the highest key: after "000000041" comes 42. Old battles go from the
// front, so their numbers are not given out again.
Json& Append(Store& store, const std::string& collection) {
  const Store::Collection& all = store.All(collection);
  return store.Edit(collection, KeyOf(all.empty() ? 1 : std::stoi(all.rbegin()->first) + 1));
}

int SeedOf(const Json& report) {
  try {
    const std::string log = GZip::DecompressString(report["battleReplayLog"].ToText());
    return Json::Parse(log)["randomSeed"].ToInt();
  } catch (const std::exception&) {
    // It is kept all the same: the check will name it.
    return 0;
  }
}

Json Closed() { return Account::Refuse(-1, "The server was started without --replays."); }

// "conditionKey" is the number of the last battle that the tool has got.
const Handler query("QueryBattleReplay", [](const Call& call) -> Json {
  if (!call.server.Memory<ReplaySwitch>().isOn) return Closed();
  const Store::Collection& all = call.server.Records().All(kBattles);
  Json page = Json::Array();
  int last = -1;
  // Starts strictly after the given number, even if that record is gone. 0 begins with the oldest;
  // 40 gives at most 41 to 60, and the tool then asks with 60.
  for (auto next = all.upper_bound(KeyOf(call.parameters["conditionKey"].ToInt()));
       next != all.end() && page.Size() < kPage; ++next) {
    page.Add(next->second);
    last = std::stoi(next->first);
  }
  // The tool sends how many it has so far, and the page is added: 40 and 20 make 60. An empty page
  // answers -1 for both the count and the key.
  const int64_t handed = int64_t{call.parameters["hasCompletedQuery"].ToInt()} + page.Size();
  return Json::Object({{"errorCode", 0},
                       {"BattleLogs", page},
                       {"hasCompletedCount", last < 0 ? int64_t{-1} : handed},
                       {"conditionKey", last}});
});

const Handler save("SaveProblemReplay", [](const Call& call) -> Json {
  if (!call.server.Memory<ReplaySwitch>().isOn) return Closed();
  Json& report = Append(call.server.Records(), "replayReports");
  for (const char* member : {"checkFailedList", "allReplayCount", "spendTime"}) {
    report.Set(member, call.parameters[member]);
  }
  return Json::Object({{"errorCode", 0}});
});
}  // namespace

void KeepBattle(Account& account, const Json& battle, const Json& team, const Json& report) {
  Json kept = Json::Object({{"UID", account.UID()}, {"randomSeed", SeedOf(report)}});
  // Members that are null are left out of the record altogether.
  const auto keep = [&kept](const char* member, const Json& value) {
    if (!value.IsNull()) kept.Set(member, value);
  };
  for (const char* member :
       {"type", "areaID", "questID", "result", "battleReplayLog", "battleLog"}) {
    keep(member, report[member]);
  }
  for (const char* member : {"member", "memoryCard"}) keep(member, team[member]);
  // The cards and items are copied as they are now, so the record does not follow later changes to
  // the account.
  for (const char* member : {"card", "item"}) keep(member, account[member]);
  Json assets = Json::Array();
  for (const auto& [assetID, asset] : account["asset"].Entries()) assets.Add(asset);
  keep("asset", assets);
  keep("teamID", battle["teamID"]);
  keep("targetUID", battle["opponent"]);

  Store& store = account.Server().Records();
  Append(store, kBattles) = std::move(kept);
  const Store::Collection& all = store.All(kBattles);
  // Looks at the size after each new battle, so one record at a time has to give way, the one with
  // the lowest number.
  if (all.size() > kMostKept) store.Edit(kBattles, std::string(all.begin()->first)) = Json();
}

void HandOutBattles(LocalServer& server) { server.Memory<ReplaySwitch>().isOn = true; }
