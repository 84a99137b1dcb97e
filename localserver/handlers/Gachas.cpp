#include "localserver/Gachas.h"

#include <algorithm>

#include "localserver/ServerTime.h"

Json DrawFrom(Account& account, const Json& gachaID) {
  constexpr int kWhole = 1'000'000;
  int drawn = Draw(0, kWhole);
  const Json* last = nullptr;
  for (const Json& line : account.Data()["account/gachas"]["rates"].Items()) {
    if (line["gachaID"] != gachaID) continue;
    last = &line;
    drawn -= static_cast<int>(line["probability"].ToDouble() * kWhole);
    if (drawn < 0) break;
  }
  if (!last) throw Refusal("The hat is empty.");
  return Line(*last, "id");
}

namespace {
constexpr int kFirstBox = 601;

Json TellRates(Account& account, const Json& lines, const Json& gachas) {
  Json told = Json::Array();
  for (const Json& line : lines.Items()) {
    bool isThere = std::any_of(gachas.Items().begin(), gachas.Items().end(),
                               [&](const Json& other) { return other["id"] == line["gachaID"]; });
    if (!isThere) continue;
    Json own = line;
    own.Set("isOwn", account.Amount(line["id"].ToInt()) > 0);
    told.Add(std::move(own));
  }
  return told;
}

std::string EnsureKey(const Json& gacha) { return std::to_string(gacha["id"].ToInt()); }

// How many draws are left until one is a good one; 0 stands for all of them.
int DrawsLeft(Account& account, const Json& gacha) {
  int drawn = account["_ensure"][EnsureKey(gacha)].ToInt();
  return drawn > 0 ? gacha["extraPickAmount"].ToInt() - drawn : 0;
}

void Tell(Account& account, const Json& ids, bool isBox) {
  const Json& data = account.Data()["account/gachas"];
  Json gachas = Json::Array(), counts = Json::Object();
  for (const Json& gacha : data["gachas"].Items()) {
    bool isWanted = ids.Size() == 0 || Contains(ids, gacha["id"]);
    if (!isWanted || (gacha["id"].ToInt() >= kFirstBox) != isBox) continue;
    gachas.Add(gacha);
    counts.Set(EnsureKey(gacha), DrawsLeft(account, gacha));
  }
  account.also.Set("gachaList", gachas);
  account.also.Set("gachaRateList", TellRates(account, data["rates"], gachas));
  account.also.Set("gachaEnsureRateList", TellRates(account, data["ensured"], gachas));
  account.also.Set("gachaExtraEnsureCountList", counts);
}

const Action getGachaList("GetGachaList", [](Account& account, const Json& wanted) {
  Tell(account, wanted["gachaIDs"], false);
});
const Action getGachaBoxList("GetGachaBoxList", [](Account& account, const Json& wanted) {
  Tell(account, wanted["gachaIDs"], true);
});

// ---- Drawing.

void Pay(Account& account, const Json& gacha, const Json& wanted) {
  int amount = wanted["amount"].ToInt();
  const Json& free = gacha[amount > 1 ? "playForFreeCombo" : "playForFreeOne"];
  bool isFree =
      free.IsObject() && account.Plays(free["playLogKey"].ToText()) < free["playLogLimit"].ToInt();
  if (isFree) return account.Play(free);
  // Whichever of its prices the player has chosen.
  bool isOther =
      wanted["consumeID"] == gacha["replaceConsumeID"] && gacha["replaceConsumeID"].ToInt() > 0;
  account.Pay(gacha[isOther ? "replaceConsumeID" : "consumeID"].ToInt(),
              gacha[isOther ? "replaceConsumeAmount" : "consumeAmount"].ToInt() * amount);
}

// The last draw of so many is a good one.
Json DrawOnce(Account& account, const Json& gacha) {
  int every = gacha["extraPickAmount"].ToInt();
  int count = account["_ensure"][EnsureKey(gacha)].ToInt() + 1;
  bool isEnsured = every > 0 && count >= every;
  account["_ensure"].Set(EnsureKey(gacha), isEnsured ? 0 : count);
  if (!isEnsured) return DrawFrom(account, gacha["id"]);
  Json::List lines;
  for (const Json& line : account.Data()["account/gachas"]["ensured"].Items()) {
    if (line["gachaID"] == gacha["id"]) lines.push_back(Line(line, "id"));
  }
  if (lines.empty()) return DrawFrom(account, gacha["id"]);
  return lines[Draw(0, static_cast<int>(lines.size()))];
}

const Json& FindGacha(Account& account, const Json& id) {
  for (const Json& gacha : account.Data()["account/gachas"]["gachas"].Items()) {
    if (gacha["id"] == id && id.ToInt() < kFirstBox) return gacha;
  }
  throw Refusal("Nobody is inviting anybody there.");
}

void KeepLog(Account& account, const Json& gacha) {
  constexpr size_t kKept = 50;
  Json::List log = {Json::Object({{"gachaID", gacha["id"]},
                                  {"name", gacha["name"]["en"]},
                                  {"result", account.also["rewardList"]},
                                  {"extraResult", Json::Array()},
                                  {"createdAt", ServerDate()}})};
  for (const Json& row : account["_gachaLog"].Items()) {
    if (log.size() < kKept) log.push_back(row);
  }
  account["_gachaLog"] = std::move(log);
}

const Action draw("Gacha", [](Account& account, const Json& wanted) {
  // The player has what was drawn already.
  if (wanted["isRetryEnd"].ToBool()) return;
  const Json& gacha = FindGacha(account, wanted["id"]);
  int amount = wanted["amount"].ToInt();
  if (amount != 1 && amount != 10) throw Refusal("One at a time, or ten.");
  if (gacha["playForGachaLimit"].IsObject()) account.Play(gacha["playForGachaLimit"], amount);
  Pay(account, gacha, wanted);
  Json cards = Json::Array();
  for (int i = 0; i < amount; ++i) {
    Json line = DrawOnce(account, gacha);
    if (ServerData::KindOf(line["id"].ToInt()) == ServerData::Kind::Card) cards.Add(line["id"]);
    account.Reward({line});
  }
  account.also.Set("cardList", cards);
  account.also.Set("gachaExtraEnsureCountList",
                   Json::Object({{EnsureKey(gacha), DrawsLeft(account, gacha)}}));
  account.Count("gacha", "", amount);
  KeepLog(account, gacha);
});
}  // namespace
