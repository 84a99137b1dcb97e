// Filling up again, for gems, what comes back by itself only slowly.
#include <algorithm>

#include "localserver/Arena.h"
#include "localserver/Quests.h"
#include "localserver/ServerTime.h"
#include "localserver/Shops.h"
#include "localserver/Spoils.h"
#include "localserver/Voyages.h"

namespace {
// The quest or the area can be played that much more often; -1 stands for as often as ever.
void PlayAgain(Account& account, const Json& record, int times) {
  std::string key = record["playLogKey"].ToText();
  if (key.empty()) return;
  if (times < 0) times = record["playLogLimit"].ToInt();
  Json& log = account.GetOrAdd("playLogs", "key", key);
  log.Set("counter", std::max(0, log["counter"].ToInt() - times));
}

// Each quest, area and idle game has uses of its own.
std::string PlayLogOf(const Json& rule, const Json& where) {
  std::string key = rule["playLogKey"].ToText();
  // An idle game is known by its group alone.
  size_t parts = rule["key"] == "sp_quickidlegame" ? 1 : where.Size();
  for (size_t i = 0; i < parts; ++i) key += "_" + std::to_string(where.At(i).ToInt());
  return key;
}

const Action recoverPoint("RecoverPoint", [](Account& account, const Json& wanted) {
  ServerData& data = account.Data();
  const Json& rule = data.Find("tables/DefPoint", {{"key", wanted["key"]}});
  if (rule.IsNull()) throw Refusal("That does not come back.");
  const Json& where = wanted["paramList"];
  if (rule["key"] == "sp_randomgoods") {
    const bool isFree = TakeFreeRefresh(account, where.At(0));
    RefreshShop(account, where.At(0));
    if (isFree) return;
  }
  const bool isArena = rule["key"] == "sp_playercpulist" || rule["key"] == "sp_player3v3list";
  if (isArena && RenewOpponents(account, where.At(0))) return;
  std::string playLog = PlayLogOf(rule, where);
  int used = account.Plays(playLog), limit = rule["consume_limit"].ToInt(-1);
  if (rule["key"] == "sp_quickidlegame" && limit >= 0) {
    limit += ExtraTimes(account, "idlegame", where.At(0).ToInt());
  }
  account.CheckPlays(Json::Object({{"playLogKey", playLog}, {"playLogLimit", limit}}));
  int price = rule["consume_value"].ToInt();
  if (rule["consume_rule"] == "curve") price = data.Step(price, used + 1);
  account.Pay(data.Config("itemIDForFreeGem"), price);
  constexpr int kDaily = 0;
  account.Play(playLog, kDaily, 1);

  std::string key = wanted["key"].ToText();
  int times = rule["consume_times"].ToInt();
  if (key == "sp_battletimes") {
    PlayAgain(account, FindQuest(account, where.At(0), where.At(1)), times);
  } else if (key == "sp_battleareatimes") {
    const Json& area = data.Find("tables/Map/BattleArea", where.At(0).ToInt());
    PlayAgain(account, area["playLogLimit"], times);
  } else if (key == "sp_quickidlegame") {
    // Who has found it alone needs no lesson.
    AddOnce(account["flags"], "TutorialQuickIdleGame");
    int64_t time = data.Config("expedition_quickExpedition_time", 60) * kMinute;
    account.also.Set("finalRewards", Spoils{.loots = RoundsOf(account, time)}.Give(account));
  } else if (rule["isPoint"].ToBool()) {
    account.AddPoints(key, times);
  }
});
}  // namespace
