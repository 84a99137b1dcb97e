// Filling up again, for gems, what comes back by itself only slowly.
#include <algorithm>

#include "localserver/Quests.h"
#include "localserver/ServerTime.h"
#include "localserver/Spoils.h"
#include "localserver/Voyages.h"

namespace {
void PlayAgain(Account& account, const Json& record, int times) {
  std::string key = record["playLogKey"].ToText();
  if (key.empty()) return;
  Json& log = account.GetOrAdd("playLogs", "key", key);
  log.Set("counter", std::max(0, log["counter"].ToInt() - std::max(1, times)));
}

const Action recoverPoint("RecoverPoint", [](Account& account, const Json& wanted) {
  ServerData& data = account.Data();
  const Json& rule = data.Find("tables/DefPoint", {{"key", wanted["key"]}});
  if (rule.IsNull()) throw Refusal("That does not come back.");
  std::string playLog = rule["playLogKey"].ToText();
  int used = account.Plays(playLog), limit = rule["consume_limit"].ToInt(-1);
  constexpr int kOutOfPlays = -21;
  if (limit >= 0 && used >= limit) throw Refusal(kOutOfPlays, "That was the last time for now.");
  int price = rule["consume_value"].ToInt();
  if (rule["consume_rule"] == "curve") price = data.Step(price, used + 1);
  account.Pay(data.Config("itemIDForFreeGem"), price);
  constexpr int kDaily = 0;
  account.Play(playLog, kDaily, 1);

  std::string key = wanted["key"].ToText();
  const Json& where = wanted["paramList"];
  int times = rule["consume_times"].ToInt();
  if (key == "sp_battletimes") {
    PlayAgain(account, FindQuest(account, where.At(0), where.At(1)), times);
  } else if (key == "sp_battleareatimes") {
    PlayAgain(account, data.Find("tables/Map/BattleArea", where.At(0).ToInt()), times);
  } else if (key == "sp_quickidlegame") {
    int64_t time = data.Config("expedition_quickExpedition_time", 60) * kMinute;
    account.also.Set("finalRewards", Spoils{.loots = RoundsOf(account, time)}.Give(account));
  } else if (rule["isPoint"].ToBool()) {
    account.AddPoints(key, times);
  }
});
}  // namespace
