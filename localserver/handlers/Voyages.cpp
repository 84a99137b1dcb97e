#include "localserver/Voyages.h"

#include <algorithm>

#include "localserver/ServerTime.h"
#include "localserver/Spoils.h"

namespace {
const Json& RecordOf(Account& account, const Json& voyage) {
  return account.Data().Find("tables/Expedition", voyage["id"].ToInt());
}

int64_t TimeOfRound(Account& account, const Json& record) {
  int minutes = record["perMinutes"].ToInt();
  if (minutes <= 0) minutes = account.Data().Config("2_lobby_expedition_perMinutes", 10);
  return minutes * kMinute;
}

int MaxRounds(Account& account, const Json& record) {
  int max = record["accumulatedMax"].ToInt();
  return max > 0 ? max : account.Data().Config("2_lobby_expedition_accumulatedMax", 1);
}

Spoils SpoilsOf(const Json& record, int rounds) {
  Spoils spoils{.experience = record["experience"].ToInt() * rounds};
  for (int round = 0; round < rounds; ++round) {
    for (Json& line : DrawLoots(record)) spoils.loots.push_back(std::move(line));
  }
  for (Json& line : Lines(record, "id_gift{0}")) {
    line.Set("amount", line["amount"].ToInt() * rounds);
    if (rounds > 0) spoils.loots.push_back(std::move(line));
  }
  return spoils;
}

// One line for each kind of thing.
Json::List Merge(const Json::List& lines) {
  Json::List merged;
  for (const Json& line : lines) {
    auto same = std::find_if(merged.begin(), merged.end(),
                             [&](const Json& other) { return other["id"] == line["id"]; });
    if (same == merged.end()) {
      merged.push_back(line);
    } else {
      Raise(*same, "amount", line["amount"].ToInt());
    }
  }
  return merged;
}

// Whoever comes back has something to tell.
void HearGossip(Account& account, const Json& cards) {
  for (const Json& assetID : cards.Items()) {
    Json* card = account.Find("card", "assetID", assetID);
    if (card) Raise(card->Member("attribute"), "gossip");
  }
  account.also.Set("hasGossip", true);
}

Spoils Settle(Account& account, Json& voyage) {
  const Json& record = RecordOf(account, voyage);
  int rounds = voyage["accumulateCount"].ToInt();
  Spoils spoils = SpoilsOf(record, rounds);
  spoils.loots = Merge(spoils.loots);
  // Time that no round has used yet counts for the next one.
  int64_t begun = FromServerDate(voyage["startTime"].ToText());
  int64_t used = begun + rounds * TimeOfRound(account, record);
  bool isFull = rounds >= MaxRounds(account, record);
  voyage.Set("startTime", ServerDate(isFull ? ServerTime() : used));
  voyage.Set("accumulateCount", 0);
  if (rounds > 0 && !record["isEternal"].ToBool()) {
    account.Count("expedition", "isntEternal");
    HearGossip(account, voyage["assetIDs"]);
  }
  return spoils;
}

void Stop(Json& voyage) {
  voyage.Set("isStarted", false);
  voyage.Set("assetIDs", Json::Array());
  voyage.Set("startTime", "");
}

void Add(Spoils& to, const Spoils& from) {
  to.experience += from.experience;
  to.loots.insert(to.loots.end(), from.loots.begin(), from.loots.end());
}

// Voyages that go on by themselves take turns.
Spoils RelieveOthers(Account& account, const Json& record) {
  Spoils spoils;
  if (!record["isEternal"].ToBool()) return spoils;
  for (Json& voyage : EntriesOf(account["myExpedition"])) {
    bool isOther = voyage["isStarted"].ToBool() && RecordOf(account, voyage)["isEternal"].ToBool();
    if (!isOther) continue;
    Add(spoils, Settle(account, voyage));
    Stop(voyage);
  }
  return spoils;
}

const Action getExpedition("GetExpedition", [](Account& account, const Json&) {
  CountRounds(account);
  account.also.Set("list", account["myExpedition"]);
  account.also.Set("rewards", TellProspects(account));
});

const Action startExpedition("StartExpedition", [](Account& account, const Json& wanted) {
  const Json& record = account.Data().Find("tables/Expedition", wanted["id"].ToInt());
  if (record.IsNull()) throw Refusal("That one is on no chart.");
  for (const Json& assetID : wanted["assetIDs"].Items()) account.Get("card", "assetID", assetID);
  CountRounds(account);
  Spoils spoils = RelieveOthers(account, record);
  Json& voyage = account.GetOrAdd("myExpedition", "id", wanted["id"]);
  voyage.Set("startTime", ServerDate());
  voyage.Set("assetIDs", wanted["assetIDs"]);
  voyage.Set("isStarted", true);
  voyage.Set("accumulateCount", 0);
  if (!spoils.loots.empty()) account.also.Set("finalRewards", spoils.Give(account));
  account.also.Set("expedition", account["myExpedition"]);
});

const Action settleExpedition("SettleExpedition", [](Account& account, const Json& wanted) {
  CountRounds(account);
  Spoils spoils;
  for (const Json& id : wanted["idList"].Items()) {
    Json& voyage = account.Get("myExpedition", "id", id);
    if (!voyage["isStarted"].ToBool()) continue;
    Add(spoils, Settle(account, voyage));
    if (!wanted["isContinue"].ToBool()) Stop(voyage);
  }
  spoils.loots = Merge(spoils.loots);
  account.also.Set("finalRewards", spoils.Give(account));
});
}  // namespace

Json TellProspects(Account& account) {
  Json prospects = Json::Array();
  for (const Json& record : account.Data()["tables/Expedition"].Items()) {
    Json things = Json::Array();
    for (const char* lines : {"id_gift{0}", "id_loots{0}"}) {
      for (const Json& line : Lines(record, lines)) AddOnce(things, line["id"]);
    }
    prospects.Add(Json::Object({{"id", record["id"]}, {"predictRewardIDs", things}}));
  }
  return prospects;
}

void CountRounds(Account& account) {
  for (Json& voyage : EntriesOf(account["myExpedition"])) {
    if (!voyage["isStarted"].ToBool()) continue;
    const Json& record = RecordOf(account, voyage);
    int64_t gone = ServerTime() - FromServerDate(voyage["startTime"].ToText());
    int64_t rounds = gone / TimeOfRound(account, record);
    int64_t most = MaxRounds(account, record);
    voyage.Set("accumulateCount", std::clamp<int64_t>(rounds, 0, most));
  }
}

Json::List RoundsOf(Account& account, int64_t time) {
  const Json* record = &account.Data()["tables/Expedition"].At(0);
  for (const Json& voyage : account["myExpedition"].Items()) {
    const Json& own = RecordOf(account, voyage);
    if (voyage["isStarted"].ToBool() && own["isEternal"].ToBool()) record = &own;
  }
  return Merge(SpoilsOf(*record, static_cast<int>(time / TimeOfRound(account, *record))).loots);
}
