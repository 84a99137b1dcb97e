/*
 * Tells the client which gachas are open, takes payment for draws, picks the lines and hands them
 * out. A draw runs from DrawLots through CheckAmount, Pay and DrawLines to Hand, or rests in
 * "_try" while the player may try again. The account carries the state between calls: "_ensure"
 * counts the draws of a gacha, "_try" holds what is paid but not accepted, and "_gachaLog" keeps
 * the latest results. Replies gather in account.also, and Tell comes last so that it shows counts
 * and steps as the draw left them.
 */
#include "localserver/Gachas.h"

#include <algorithm>
#include <string>
#include <utility>

#include "localserver/ServerTime.h"
#include "localserver/Words.h"

namespace {
// Ids decide the kind. Below 501 is a banner; 501 to 600 is drawn in any amount up to kMostMerges,
// without bonus or log; from 601 on it is a box, which FindGacha refuses to draw.
constexpr int kFirstMerge = 501, kFirstBox = 601;
// kOnlyOne and kOnlyTen are values of a gacha's "combo", not amounts.
constexpr int kCombo = 10, kOnlyOne = -1, kOnlyTen = -10, kMostMerges = 999;

const Json& Lots(Account& account, std::string_view list) {
  return account.Data()["account/gachas"][list];
}

bool IsBanner(const Json& gacha) { return gacha["id"].ToInt() < kFirstMerge; }
std::string KeyOf(const Json& gacha) { return std::to_string(gacha["id"].ToInt()); }

// Null when the gacha has no lines in that list.
Json DrawAmong(const Json& lines, const Json& gachaID) {
  constexpr int kWhole = 1'000'000;
  // The half keeps the number off 0, so a leading line with a probability of 0 is not picked. With
  // lines of 0.2 and 0.8 and a draw of 300000, 0.3000005 falls to 0.1000005 and then below 0,
  // which picks the second line.
  double drawn = (Draw(0, kWhole) + 0.5) / kWhole;
  const Json* last = nullptr;
  for (const Json& line : lines.Items()) {
    if (line["gachaID"] != gachaID) continue;
    // If the probabilities add up to less than the number drawn, the last matching line is taken.
    last = &line;
    drawn -= line["probability"].ToDouble();
    if (drawn < 0) break;
  }
  return last ? Line(*last, "id") : Json();
}

bool HasPlaysLeft(Account& account, const Json& limit) {
  return account.Plays(limit["playLogKey"].ToText()) < limit["playLogLimit"].ToInt();
}

bool IsFree(Account& account, const Json& gacha, int amount) {
  // Every amount above one shares the combo's free rule. A gacha without such a rule is not free.
  const Json& free = gacha[amount > 1 ? "playForFreeCombo" : "playForFreeOne"];
  return free.IsObject() && HasPlaysLeft(account, free);
}

// Of a series only one step is open: the first that is not used up, or else the last.
bool IsOpen(Account& account, const Json& gacha) {
  if (gacha["stepKey"].IsNull()) return true;
  const Json* open = nullptr;
  for (const Json& step : Lots(account, "gachas").Items()) {
    if (step["stepKey"] != gacha["stepKey"]) continue;
    // The gacha asked about comes from this same list, so at least one step matches and the
    // pointer is set when the loop ends.
    open = &step;
    if (HasPlaysLeft(account, step["playForGachaLimit"])) break;
  }
  return (*open)["id"] == gacha["id"];
}

bool IsFirstOfAll(Account& account, const Json& gacha) {
  // The entry appears with the first counted draw and stays when the count goes back to 0, so a
  // later round does not look like the first.
  return !gacha["_firstHint"].IsNull() && account["_ensure"][KeyOf(gacha)].IsNull();
}

// ---- Telling.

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

// How many draws are left until one is featured; 0 stands for all of them.
int DrawsLeft(Account& account, const Json& gacha) {
  int drawn = account["_ensure"][KeyOf(gacha)].ToInt();
  // With an "extraPickAmount" of 9 and 3 draws made, 9 + 1 - 3 = 7: the seventh draw from now is
  // featured.
  return drawn > 0 ? gacha["extraPickAmount"].ToInt() + 1 - drawn : 0;
}

Json Told(Account& account, Json gacha) {
  if (const int days = gacha["_days"].ToInt(); days > 0) {
    // Rounds the time down to a whole span, so the dates move on by themselves. With 7 days and a
    // clock in day 17, the gacha runs from day 14 until just before day 21.
    const int64_t span = days * kDay, first = ServerTime() / span * span;
    gacha.Set("dateBegin", ServerDate(first));
    gacha.Set("dateEnd", ServerDateBefore(first + span));
  }
  if (IsFirstOfAll(account, gacha)) {
    gacha.Set("hint_dynamic", Json::Object({{"single", gacha["_firstHint"]}}));
  }
  return gacha;
}

// Those that are named, or without names all banners or all boxes.
void Tell(Account& account, const Json& ids, bool isBox) {
  Json gachas = Json::Array(), counts = Json::Object();
  for (const Json& gacha : Lots(account, "gachas").Items()) {
    // Without names, ids from 501 to 600 are left out; they are told only when they are asked for.
    bool isWanted = ids.Size() == 0 ? isBox || IsBanner(gacha) : Contains(ids, gacha["id"]);
    if (!isWanted || (gacha["id"].ToInt() >= kFirstBox) != isBox) continue;
    if (!IsOpen(account, gacha)) continue;
    gachas.Add(Told(account, gacha));
    counts.Set(KeyOf(gacha), DrawsLeft(account, gacha));
  }
  account.also.Set("gachaList", gachas);
  // The rates are filtered by the gachas gathered above, so these lists can only be made after the
  // loop.
  account.also.Set("gachaRateList", TellRates(account, Lots(account, "rates"), gachas));
  account.also.Set("gachaEnsureRateList", TellRates(account, Lots(account, "ensured"), gachas));
  account.also.Set("gachaExtraEnsureCountList", counts);
}

// ---- Drawing.

const Json& FindGacha(Account& account, const Json& id) {
  for (const Json& gacha : Lots(account, "gachas").Items()) {
    if (gacha["id"] == id && id.ToInt() < kFirstBox) return gacha;
  }
  throw Refusal("Nobody is inviting anybody there.");
}

void CheckAmount(const Json& gacha, int amount) {
  const int combo = gacha["combo"].ToInt();
  // A "combo" of -1 allows single draws only, -10 allows tens only, and other values allow both.
  const bool isOffered = IsBanner(gacha) ? (amount == 1 && combo != kOnlyTen) ||
                                               (amount == kCombo && combo != kOnlyOne)
                                         : amount >= 1 && amount <= kMostMerges;
  if (!isOffered) throw Refusal("Not so many at a time.");
}

void Pay(Account& account, const Json& gacha, const Json& wanted) {
  const int amount = wanted["amount"].ToInt();
  if (!IsOpen(account, gacha)) throw Refusal("One step at a time.");
  // Counted before the free draw is looked at, so free draws use up this limit as well.
  if (gacha["playForGachaLimit"].IsObject()) account.Play(gacha["playForGachaLimit"]);
  if (IsFree(account, gacha, amount)) {
    // A free draw is noted under its own rule and returns before any price is taken.
    return account.Play(gacha[amount > 1 ? "playForFreeCombo" : "playForFreeOne"]);
  }
  // Nobody pays for what they took to be free.
  if (wanted["consumeAmount"] == 0) throw Refusal("The free draw has been used.");
  // Whichever of its prices the player has chosen.
  bool isOther =
      wanted["consumeID"] == gacha["replaceConsumeID"] && gacha["replaceConsumeID"].ToInt() > 0;
  // Id and amount switch together, and the price is for one draw: 5 a draw makes 50 for ten. A
  // second price counts only if its id is above 0.
  account.Pay(gacha[isOther ? "replaceConsumeID" : "consumeID"].ToInt(),
              gacha[isOther ? "replaceConsumeAmount" : "consumeAmount"].ToInt() * amount);
}

// After "extraPickAmount" draws the next is one of the featured. The very first brings somebody
// new, while there is anybody.
Json DrawOnce(Account& account, const Json& gacha, bool isEnsured) {
  // Has to be asked before the count is written below, since that ends the first time. The hundred
  // tries bound the loop for players who own everybody on the list.
  int triesForANewOne = IsFirstOfAll(account, gacha) ? 100 : 0;
  isEnsured |= triesForANewOne > 0;
  if (const int every = gacha["extraPickAmount"].ToInt(); every > 0) {
    const int count = account["_ensure"][KeyOf(gacha)].ToInt() + 1;
    // With an "extraPickAmount" of 9 the count goes from 1 to 9; the tenth draw reaches 10, is
    // stored as 0 and returns a featured one.
    account["_ensure"].Set(KeyOf(gacha), count > every ? 0 : count);
    const Json::List& featured = gacha["pickUp"].Items();
    if (count > every) {
      return Json::Object(
          {{"id", featured[Draw(0, static_cast<int>(featured.size()))]}, {"amount", 1}});
    }
  }
  Json line;
  // An ordinary draw passes here once, because its counter drops to -1. Only the very first
  // repeats while the card is already owned.
  do {
    line = isEnsured ? DrawAmong(Lots(account, "ensured"), gacha["id"]) : Json();
  } while (--triesForANewOne > 0 && account.Amount(line["id"].ToInt()) > 0);
  // There is no line yet if the draw was not ensured or the gacha has no ensured lines; the
  // ordinary rates decide then.
  return line.IsNull() ? DrawFrom(account, gacha["id"]) : line;
}

Json CardsAmong(const Json::List& lines) {
  Json cards = Json::Array();
  for (const Json& line : lines) {
    if (ServerData::KindOf(line["id"].ToInt()) == ServerData::Kind::Card) cards.Add(line["id"]);
  }
  return cards;
}

void KeepLog(Account& account, const Json& gacha, const Json& result, const Json& bonus) {
  constexpr size_t kKept = 50;
  // The new row goes in front and older ones follow up to 50, so the oldest drops out.
  Json::List log = {Json::Object({{"gachaID", gacha["id"]},
                                  {"name", Said(gacha["name"])},
                                  {"result", result},
                                  {"extraResult", bonus},
                                  {"createdAt", ServerDate()}})};
  for (const Json& row : account["_gachaLog"].Items()) {
    if (log.size() < kKept) log.push_back(row);
  }
  account["_gachaLog"] = std::move(log);
}

// The campaign's gifts come with each draw of its size, as the bonus.
void Hand(Account& account, const Json& gacha, const Json::List& lines) {
  Json result = Json::Array(), bonus = Json::Array();
  for (const Json& line : lines) result.Add(account.Give(line));
  account.also.Set("rewardList", result);
  // Merges end here: they have no bonus, messages, count or log.
  if (!IsBanner(gacha)) return;
  // The gifts come once for the whole draw, and only if its size matches: a campaign for ten gives
  // nothing for a single draw.
  if (gacha["campaignV1_comboType"] == static_cast<int>(lines.size())) {
    for (const Json& gift : Lines(gacha["campaignV1_content"], "id_gift{0}")) {
      bonus.Add(account.Give(gift));
    }
  }
  account.also.Set("bonusList", bonus);
  Json messages = Json::Array();
  if (!gacha["_message"].IsNull()) {
    messages.Add(Json::Object(
        {{"type", "msg"}, {"title", Said(gacha["name"])}, {"msg", gacha["_message"]}}));
  }
  account.also.Set("noResponseNotify", messages);
  account.Count("gacha", "", static_cast<int>(lines.size()));
  KeepLog(account, gacha, result, bonus);
}

// A draw that may be tried again is paid once and waits in "_try". Whoever accepts it, or does
// anything else here, gets the last try.
void KeepLastTry(Account& account) {
  // Emptied before handing out, so the same lines cannot be given twice.
  const Json last = std::exchange(account["_try"], Json());
  if (last.IsObject()) Hand(account, FindGacha(account, last["id"]), last["lines"].Items());
}

void DrawLots(Account& account, const Json& wanted) {
  const Json& gacha = FindGacha(account, wanted["id"]);
  const int amount = wanted["amount"].ToInt();
  CheckAmount(gacha, amount);
  // The same gacha and amount as the waiting try means another try, already paid, whose lines
  // replace the old ones. Anything else first hands out what waits and then pays anew.
  if (account["_try"]["id"] != gacha["id"] || account["_try"]["amount"] != amount) {
    KeepLastTry(account);
    Pay(account, gacha, wanted);
  }
  const Json::List lines = DrawLines(account, gacha["id"], amount);
  account.also.Set("cardList", CardsAmong(lines));
  if (!gacha["canRetry"].ToBool()) return Hand(account, gacha, lines);
  account["_try"] = Json::Object({{"id", gacha["id"]}, {"amount", amount}, {"lines", lines}});
  // These lines are only shown. Nothing is given until KeepLastTry passes them to Hand.
  account.also.Set("rewardList", lines);
}

const Action draw("Gacha", [](Account& account, const Json& wanted) {
  wanted["isRetryEnd"].ToBool() ? KeepLastTry(account) : DrawLots(account, wanted);
  Tell(account, wanted["gachaIDs"], false);
});
const Action getGachaList("GetGachaList", [](Account& account, const Json& wanted) {
  KeepLastTry(account);
  Tell(account, wanted["gachaIDs"], false);
});
const Action getGachaBoxList("GetGachaBoxList", [](Account& account, const Json& wanted) {
  Tell(account, wanted["gachaIDs"], true);
});
}  // namespace

Json DrawFrom(Account& account, const Json& gachaID) {
  Json line = DrawAmong(Lots(account, "rates"), gachaID);
  // Reached when the gacha has no line at all in the ordinary rates.
  if (line.IsNull()) throw Refusal("The hat is empty.");
  return line;
}

Json::List DrawLines(Account& account, const Json& gachaID, int amount) {
  const Json& gacha = FindGacha(account, gachaID);
  Json::List lines;
  // Counting from 1 makes the tenth draw the ensured one; fewer than ten have none, and larger
  // merges still have just one.
  for (int i = 1; i <= amount; ++i) lines.push_back(DrawOnce(account, gacha, i == kCombo));
  return lines;
}

// Counts gachas, not draws: one with both a free single and a free ten counts once.
int CountFreeDraws(Account& account) {
  return static_cast<int>(
      std::ranges::count_if(Lots(account, "gachas").Items(), [&](const Json& gacha) {
        return IsFree(account, gacha, 1) || IsFree(account, gacha, kCombo);
      }));
}
