/*
 * Sends crews of cards on voyages and brings back what they earn, round by round. The state of
 * each voyage is kept in "myExpedition", its rules in the table of expeditions. CountRounds turns
 * the time since the start into a number of rounds, Settle turns that number into spoils, and Stop
 * then clears the voyage. The order matters: Settle trusts the stored count and needs the crew and
 * the start time. Voyages marked "isEternal" go by other rules: they skip the checks of the crew
 * and give way to one another.
 */
#include "localserver/Voyages.h"

#include <algorithm>

#include "core/texts/CountText.h"
#include "localserver/Campaigns.h"
#include "localserver/Kinds.h"
#include "localserver/ServerTime.h"
#include "localserver/Spoils.h"
#include "localserver/Strength.h"

namespace {
const Json& RecordOf(Account& account, const Json& voyage) {
  return account.Data().Find("tables/Expedition", voyage["id"].ToInt());
}

// What the cards that are away have together.
struct Crew {
  int levels = 0, limitBreaks = 0;
};
// Cards that are no longer found in the account are left out of the sum.
Crew CrewOf(Account& account, const Json& voyage) {
  Crew crew;
  for (const Json& assetID : voyage["assetIDs"].Items()) {
    const Json* card = account.Find("card", "assetID", assetID);
    if (!card) continue;
    crew.levels += account.CardLevel(*card);
    crew.limitBreaks += (*card)["limit"].ToInt();
  }
  return crew;
}

// The length of one round for this crew. If a round takes 10 minutes and the curve gives 3 for the
// crew's levels, it is 7. It depends on who is aboard, so ask before Stop empties the crew.
int64_t TimeOfRound(Account& account, const Json& voyage) {
  const Json& record = RecordOf(account, voyage);
  int minutes = record["perMinutes"].ToInt();
  if (minutes <= 0) minutes = account.Data().Config("2_lobby_expedition_perMinutes", 10);
  if (int curve = record["reduceCDTimeCurve"].ToInt(); curve > 0) {
    minutes -= account.Data().Step(curve, CrewOf(account, voyage).levels);
  }
  // At least one minute, whatever the curve takes off; callers divide by the result, so it must
  // not be 0.
  return std::max(minutes, 1) * kMinute;
}

int MaxRounds(Account& account, const Json& record) {
  // A record without a maximum of its own takes the common one, and benefits are added to either.
  int max = record["accumulatedMax"].ToInt();
  if (max <= 0) max = account.Data().Config("2_lobby_expedition_accumulatedMax", 1);
  return max + ExtraTimes(account, "expedition", record["id"].ToInt());
}

// The record without the slots that its crew has not opened.
Json WithOpenSlots(Account& account, const Json& voyage) {
  constexpr int kSlots = 5;
  // A copy, since the slots are closed for this voyage alone.
  Json record = RecordOf(account, voyage);
  const auto close = [&](const std::string& kind, const char* usual, const char* needed) {
    const int limitBreaks = record[needed].ToInt();
    // A record that asks for 0 limit breaks has no extra slot to open. Otherwise the crew's limit
    // breaks are added up and must reach the number.
    const bool hasExtra = limitBreaks > 0 && CrewOf(account, voyage).limitBreaks >= limitBreaks;
    // The flag counts as 0 or 1. With 3 usual slots, the loop closes 4 and 5, or just 5 when the
    // extra one is open.
    for (int slot = account.Data().Config(usual, 3) + hasExtra + 1; slot <= kSlots; ++slot) {
      record.Set("id_" + kind + std::to_string(slot), 0);
      record.Set("amount_" + kind + std::to_string(slot), 0);
    }
  };
  close("gift", "stuffMax_expeditionGifts", "limitBreakForExtraGiftSize");
  close("loots", "stuffMax_expeditionProb", "limitBreakForExtraLootSize");
  return record;
}

// Loots are drawn anew for each round, while gifts and experience are multiplied: 20 experience
// over 3 rounds make 60.
Spoils SpoilsOf(const Json& record, int rounds) {
  Spoils spoils{.experience = record["experience"].ToInt() * rounds};
  for (int round = 0; round < rounds; ++round) {
    for (Json& line : DrawLoots(record)) spoils.loots.push_back(std::move(line));
  }
  for (Json& line : Lines(record, "id_gift{0}")) {
    line.Set("amount", line["amount"].ToInt() * rounds);
    // With no rounds, the gifts would be lines with an amount of 0, so they are left out.
    if (rounds > 0) spoils.loots.push_back(std::move(line));
  }
  return spoils;
}

// One line for each kind of thing.
Json::List Merge(const Json::List& lines) {
  // Things keep the order in which they first appear: 2 of A, 1 of B and 3 of A become 5 of A and
  // 1 of B. Other members of a line are those of its first appearance.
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

// Marks that scene of the voyage's card as seen.
void SeeScene(Account& account, const Json& voyage, std::string_view scene) {
  Json* card = account.Find("card", "assetID", voyage["eventAssetID"]);
  // A voyage without a teller has an empty eventAssetID; when no card is found, nothing is marked.
  if (card) Raise(card->Member("attribute"), scene);
}

// The first of the crew who has scenes; empty for none.
std::string FindTeller(Account& account, const Json& crew) {
  for (const Json& assetID : crew.Items()) {
    const Json& card = account.Data().Thing(account.Get("card", "assetID", assetID)["id"].ToInt());
    if (!card["expeditionEventStart"].ToText().empty()) return assetID.ToText();
  }
  return {};
}

// Whoever comes back has something to tell.
void HearGossip(Account& account, const Json& cards) {
  for (const Json& assetID : cards.Items()) {
    Json* card = account.Find("card", "assetID", assetID);
    if (card) Raise(card->Member("attribute"), "gossip");
  }
  account.also.Set("hasGossip", true);
}

// Takes the rounds from accumulateCount, so CountRounds must have run before. The voyage goes on
// with the same crew unless the caller stops it.
Spoils Settle(Account& account, Json& voyage) {
  const Json& record = RecordOf(account, voyage);
  int rounds = voyage["accumulateCount"].ToInt();
  Spoils spoils = SpoilsOf(WithOpenSlots(account, voyage), rounds);
  spoils.loots = Merge(spoils.loots);
  // Time that no round has used yet counts for the next one.
  int64_t begun = FromServerDate(voyage["startTime"].ToText());
  int64_t used = begun + rounds * TimeOfRound(account, voyage);
  bool isFull = rounds >= MaxRounds(account, record);
  // After 25 minutes with rounds of 10, two are paid and the new start lies 5 minutes back. A full
  // voyage starts from now, or the time it lay idle would pay again at once. The smaller of the
  // two keeps the start out of the future when BringFirstHour has raised the count beyond the time
  // gone.
  voyage.Set("startTime", ServerDate(isFull ? ServerTime() : std::min(used, ServerTime())));
  voyage.Set("accumulateCount", 0);
  // Collecting with no round done, or from an eternal voyage, counts for no task and brings
  // neither gossip nor a scene.
  if (rounds > 0 && !record["isEternal"].ToBool()) {
    account.Count("expedition", "isntEternal");
    HearGossip(account, voyage["assetIDs"]);
    SeeScene(account, voyage, "expeditionEventEnd");
  }
  return spoils;
}

// Call it after Settle, which still needs the crew, the start time and the teller that are cleared
// here.
void Stop(Json& voyage) {
  voyage.Set("isStarted", false);
  voyage.Set("assetIDs", Json::Array());
  voyage.Set("startTime", "");
  voyage.Set("eventAssetID", "");
}

void Start(Json& voyage, const Json& crew) {
  voyage.Set("startTime", ServerDate());
  voyage.Set("assetIDs", crew);
  voyage.Set("isStarted", true);
  voyage.Set("accumulateCount", 0);
}

// The first eternal voyage under way, or null. The pointer leads into "myExpedition", so don't
// hold it while voyages are added.
const Json* FindRound(Account& account) {
  for (const Json& voyage : account["myExpedition"].Items()) {
    if (voyage["isStarted"].ToBool() && RecordOf(account, voyage)["isEternal"].ToBool())
      return &voyage;
  }
  return nullptr;
}

// Until the player has collected once, the round is shown with a fixed time, and that is brought.
void BringFirstHour(Account& account, Json& voyage) {
  constexpr char kFlag[] = "TutorialSettleExpedition";
  if (!RecordOf(account, voyage)["isEternal"].ToBool() || Contains(account["flags"], kFlag)) return;
  account["flags"].Add(kFlag);
  // The factor brings the configured time to the unit of TimeOfRound.
  const int64_t shown = account.Data().Config("expedition_tutorial_cumulativeTime") * int64_t{1000};
  // The larger count wins, so nobody loses rounds by it: if the time shown is worth 3 rounds and 1
  // is counted, 3 are brought. This has to come between CountRounds, which would overwrite it, and
  // Settle, which uses it.
  voyage.Set("accumulateCount", std::max<int64_t>(voyage["accumulateCount"].ToInt(),
                                                  shown / TimeOfRound(account, voyage)));
}

void CheckCrew(Account& account, const Json& record, const Json& crew) {
  if (crew.Size() == 0) throw Refusal("Nobody is aboard. Choose who goes.");
  int out = 0;
  for (const Json& voyage : account["myExpedition"].Items()) {
    // Eternal voyages neither take up a boat nor hold their cards back, so a card aboard one may
    // sail here as well.
    if (!voyage["isStarted"].ToBool() || RecordOf(account, voyage)["isEternal"].ToBool()) continue;
    if (voyage["id"] == record["id"]) throw Refusal("That one is out already.");
    for (const Json& assetID : crew.Items()) {
      if (Contains(voyage["assetIDs"], assetID)) throw Refusal("She is out already.");
    }
    ++out;
  }
  const int limit = account.Data().Config("2_lobby_expedition_processing_Max", -1) +
                    ExtraTimes(account, "expeditionlimit", -1);
  // A limit of 0 or less sets no bound. With a limit of 3, a fourth voyage is refused.
  if (limit > 0 && out >= limit) throw Refusal("Every boat is out.");
}

void CheckStrength(Account& account, const Json& record, const Json& crew) {
  const int asked = record["bp"].ToInt();
  // A crew whose strength comes back empty is taken to have what is asked, and passes.
  if (StrengthOf(account, crew).value_or(asked) >= asked) return;
  throw Refusal("This voyage asks for a crew of strength {0}.", CountText(asked));
}

void TellSpoils(Account& account, const Spoils& spoils) {
  // Without spoils, the reply has no finalRewards at all.
  if (spoils.loots.empty() && spoils.experience == 0) return;
  account.also.Set("finalRewards", spoils.Give(account));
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
    // Settled before it is stopped, or the crew and the start time would be gone. The voyage about
    // to start is among these if it is already under way, so its rounds are paid too.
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
  const Json& crew = Like(Json::List{""}, wanted["assetIDs"]);
  for (const Json& assetID : crew.Items()) account.Get("card", "assetID", assetID);
  // Brings the counts up to date before RelieveOthers settles by them.
  CountRounds(account);
  if (!record["isEternal"].ToBool()) {
    CheckCrew(account, record, crew);
    CheckStrength(account, record, crew);
  }
  const Spoils spoils = RelieveOthers(account, record);
  // Taken only after the others are settled and stopped, since Start would wipe the rounds of a
  // voyage that is being started again.
  Json& voyage = account.GetOrAdd("myExpedition", "id", record["id"]);
  Start(voyage, crew);
  if (!record["isEternal"].ToBool()) {
    // Set before SeeScene, which finds the card by it.
    voyage.Set("eventAssetID", FindTeller(account, crew));
    SeeScene(account, voyage, "expeditionEventStart");
  }
  TellSpoils(account, spoils);
  account.also.Set("expedition", account["myExpedition"]);
});

const Action settleExpedition("SettleExpedition", [](Account& account, const Json& wanted) {
  CountRounds(account);
  Spoils spoils;
  for (const Json& id : wanted["idList"].Items()) {
    Json& voyage = account.Get("myExpedition", "id", id);
    if (!voyage["isStarted"].ToBool()) continue;
    BringFirstHour(account, voyage);
    Add(spoils, Settle(account, voyage));
    // With isContinue, the crew stays out and the time left over by Settle counts on.
    if (!wanted["isContinue"].ToBool()) Stop(voyage);
  }
  // Settle merges within one voyage; this joins the same things from several.
  spoils.loots = Merge(spoils.loots);
  TellSpoils(account, spoils);
});
}  // namespace

// Goes through the whole table, whether or not a voyage has been started, and names each thing
// once for its record. Amounts are not told.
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

int ExtraTimes(Account& account, std::string_view what, int subject) {
  return AddedByBenefits(account, "times", what, subject);
}

void CountRounds(Account& account) {
  // Sees to it that an eternal voyage is under way, with an empty crew if need be. The configured
  // one has to be eternal, because RoundsOf uses the result of FindRound unchecked.
  if (!FindRound(account)) {
    const int first = account.Data().Config("1_forceGoExpeditionID");
    Start(account.GetOrAdd("myExpedition", "id", first), Json::Array());
  }
  for (Json& voyage : EntriesOf(account["myExpedition"])) {
    if (!voyage["isStarted"].ToBool()) continue;
    const Json& record = RecordOf(account, voyage);
    int64_t gone = ServerTime() - FromServerDate(voyage["startTime"].ToText());
    int64_t rounds = gone / TimeOfRound(account, voyage);
    int64_t most = MaxRounds(account, record);
    // With 35 minutes gone and rounds of 10, three are counted, or two if that is the maximum. The
    // lower bound holds when the start lies ahead of the server's time.
    voyage.Set("accumulateCount", std::clamp<int64_t>(rounds, 0, most));
  }
}

// What the current eternal voyage would bring in the given time, in the unit of TimeOfRound. Part
// of a round is dropped, experience is left out, and the voyage's start is not moved.
Json::List RoundsOf(Account& account, int64_t time) {
  CountRounds(account);
  const Json& round = *FindRound(account);
  const auto rounds = static_cast<int>(time / TimeOfRound(account, round));
  return Merge(SpoilsOf(RecordOf(account, round), rounds).loots);
}
