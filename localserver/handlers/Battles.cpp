// Quests: entering, winning and sweeping them.
#include <algorithm>
#include <cmath>

#include "localserver/Arena.h"
#include "localserver/Campaigns.h"
#include "localserver/Cards.h"
#include "localserver/Kinds.h"
#include "localserver/Quests.h"
#include "localserver/Replays.h"
#include "localserver/ServerTime.h"
#include "localserver/Spoils.h"

// Carries a quest from entry to settlement. EnterBattle checks what the quest asks and leaves the
// client's order in _battle; ExitBattle compares the report with that order, settles it as a
// story, a bout or a plain win, and gathers the rewards in a Spoils. Settle then empties _battle
// and keeps the reply in _settled for a repeated report. MopUpBattle draws rewards for quests
// already won, without a battle between. Progress lies in myQuestProgress by area and quest, where
// a list that is not empty means passed.
const Json& FindQuest(Account& account, const Json& areaID, const Json& questID) {
  ServerData& data = account.Data();
  const Json& area = data.Find("tables/Map/BattleArea", areaID.ToInt(-1));
  const Json& quest = data.Find("tables/Map/" + area["mapName"].ToText("none"),
                                {{"areaID", areaID}, {"questID", questID}});
  if (quest.IsNull()) throw Refusal("Nobody has heard of that place.");
  return quest;
}

// Marks every quest of the area up to and including lastQuestID as won with all its stars,
// replacing what was kept for it. A quest without star types gets the list [0], because an empty
// list would count as not passed.
void Account::WinQuests(int areaID, int lastQuestID) {
  const Json& area = Data().Find("tables/Map/BattleArea", areaID);
  if (area.IsNull()) throw Refusal("Nobody has heard of that place.");
  for (const Json& quest : Data()["tables/Map/" + area["mapName"].ToText()].Items()) {
    if (quest["areaID"] != areaID || quest["questID"].ToInt() > lastQuestID) continue;
    (*this)["myQuestProgress"]
        .Member(std::to_string(areaID))
        .Set(std::to_string(quest["questID"].ToInt()),
             quest["starType"].Size() > 0 ? quest["starType"] : Json(Json::List{0}));
  }
}

namespace {
// What going through a battle together adds to the bond.
constexpr int kBond = 2;

// Where the stars of a quest are kept.
Json& StarsOf(Account& account, const Json& quest) {
  // A quest not seen before gets an empty list here, so the caller can add to it in place. Merely
  // asking for the stars therefore leaves an entry behind, but an empty one, which IsPassed still
  // takes as not won.
  Json& stars = account["myQuestProgress"]
                    .Member(std::to_string(quest["areaID"].ToInt()))
                    .Member(std::to_string(quest["questID"].ToInt()));
  if (stars.IsNull()) stars = Json::Array();
  return stars;
}

bool IsPassed(Account& account, const std::string& area, int quest) {
  return account["myQuestProgress"][area][std::to_string(quest)].Size() > 0;
}

bool IsOpen(Account& account, const Json& record) {
  // The record may be a quest or a whole area; preBattle maps area IDs to the quests that must be
  // passed there. One missing quest closes it, and with no entries it is open from the start.
  for (const auto& [area, quests] : record["preBattle"].Entries()) {
    for (const Json& quest : quests.Items()) {
      if (!IsPassed(account, area, quest.ToInt())) return false;
    }
  }
  return true;
}

const Json& FindTeam(Account& account, const Json& type, const Json& id) {
  // The result is a reference, so a team that is not found needs a null that outlives the call.
  static const Json kNone;
  for (const Json& team : account["team"].Items()) {
    if (team["type"] == type && team["id"] == id) return team;
  }
  return kNone;
}

// The client tells whether the quest was won in time. How the crew has come out of it tells whether
// anybody fell, and who was there.
bool IsStarMet(const Json& quest, size_t index, const Json& report) {
  constexpr int kNobodyFalls = 1, kBringHer = 2, kCrew = 0;
  const Json& star = quest["starType"].At(index);
  if (Contains(report["starCondition"], star)) return true;
  // The index counts from 0 but the members from 1: the star at index 0 has its parameter in
  // starParam1.
  const Json& her = quest["starParam" + std::to_string(index + 1)].At(0);
  bool isThere = false, isSheThere = false, hasFallen = false;
  for (const Json& point : report["restPoint"].Items()) {
    if (point["team"] != kCrew) continue;
    // Without this a report that lists nobody of the crew would pass as one in which nobody fell.
    isThere = true;
    isSheThere |= point["id"] == her;
    hasFallen |= point["hp"].ToInt() < 1;
  }
  return (star == kNobodyFalls && isThere && !hasFallen) || (star == kBringHer && isSheThere);
}

// Each star that is new brings a gift.
void TakeStars(Account& account, const Json& quest, const Json& report, Spoils& spoils) {
  Json& stars = StarsOf(account, quest);
  Json earned = Json::Array();
  for (size_t i = 0; i < quest["starType"].Size(); ++i) {
    const Json& star = quest["starType"].At(i);
    bool isMet = IsStarMet(quest, i, report), isNew = isMet && !Contains(stars, star);
    // One entry for each star of the quest, met or not, so that positions agree with starType.
    // With stars 1, 2 and 3, where 1 was kept before and 1 and 2 are met now, earned is [true,
    // true, false] and only the second gift is handed out.
    earned.Add(isMet);
    if (isNew) stars.Add(star);
    Json gift = Line(quest, "id_gift" + std::to_string(i + 1));
    // A star that brings nothing still takes its place as a null, which keeps the gifts in step
    // with the stars.
    spoils.gifts.push_back(isNew && gift["id"].ToInt() > 0 ? gift : Json());
  }
  // Won without a star is won as well.
  if (stars.Size() == 0) stars.Add(0);
  // A story has no conditions to show.
  if (!quest["isPureStory"].ToBool()) spoils.more.Set("starCondition", earned);
}

// How often the quest's area may be played.
const Json& AreaLimitOf(Account& account, const Json& quest) {
  return account.Data().Find("tables/Map/BattleArea", quest["areaID"].ToInt())["playLogLimit"];
}

// Each card of the crew that a benefit favours there finds more of the benefit's things.
Json::List DrawLootsWith(Account& account, const Json& quest, const Json::List& crew) {
  // Chances come in hundredths of a percent.
  const int luck = AddedByBenefits(account, "probability", "battle", quest["areaID"].ToInt()) / 100;
  Json::List loots = DrawLoots(quest, luck);
  for (const Json& benefit : BenefitsNow(account)) {
    if (benefit["paramType"] != "loots" || !Contains(benefit["paramArray1"], quest["areaID"])) {
      continue;
    }
    // The crew is listed by assetID, while a benefit names cards by id, so each has to be looked
    // up. A place whose assetID finds no card does not count.
    const auto favoured = std::ranges::count_if(crew, [&](const Json& assetID) {
      const Json* card = account.Find("card", "assetID", assetID);
      return card && Contains(benefit["paramArray4"], (*card)["id"]);
    });
    for (Json& loot : loots) {
      if (!Contains(benefit["paramArray3"], loot["id"])) continue;
      // A rate of 1, also taken when there is none, adds nothing here and leaves the flat value.
      // With an amount of 10, a rate of 1.5, a value of 2 and three favoured cards, each card adds
      // 5 + 2 = 7 and the loot grows by 21 to 31. A second benefit reckons from the 31.
      const double more = loot["amount"].ToInt() * (benefit["rate"].ToDouble(1) - 1);
      const double each = benefit["value"].ToInt() + more;
      Raise(loot, "amount", static_cast<int>(std::lround(each * static_cast<double>(favoured))));
    }
  }
  return loots;
}

// One line for each kind of thing.
void Pile(Json::List& loots, const Json& loot) {
  const auto same =
      std::ranges::find_if(loots, [&](const Json& line) { return line["id"] == loot["id"]; });
  same == loots.end() ? loots.push_back(loot) : Raise(*same, "amount", loot["amount"].ToInt());
}

// Events are announced one area ahead, and errands are for those who know the heroine.
bool IsListed(Account& account, const Json& area) {
  constexpr int kErrands = 102, kEvents = 103;
  // An errand's area has the same id as the card it belongs to, and owning that card is enough;
  // preBattle is not asked.
  if (area["category"] == kErrands) return account.Find("card", "id", area["id"]);
  // The area ahead is found by its id: event area 5 is already listed when area 4 exists and is
  // open, though 5 itself may still be closed.
  const Json& before = account.Data().Find("tables/Map/BattleArea", area["id"].ToInt() - 1);
  const bool isNext = area["category"] == kEvents && !before.IsNull() && IsOpen(account, before);
  return isNext || IsOpen(account, area);
}

// What a quest costs is taken once it is won; then it is too late to refuse.
void PayForWinning(Account& account, const Json& quest) {
  // The quest and its area each may have a play log of their own, and a win counts in both. An
  // empty key means there is none.
  for (const Json* limit : {&quest, &AreaLimitOf(account, quest)}) {
    std::string key = (*limit)["playLogKey"].ToText();
    if (!key.empty()) account.Play(key, (*limit)["playLogType"].ToInt(), 1);
  }
  // The points were checked on entering but may have been spent since. With a cost of 12 and 8
  // left, 8 are taken.
  account.SpendPoints("ap", std::min(account.Points("ap"), quest["cost"].ToInt()));
}

// The collections that a battle may have changed.
Json ChangedCollections() {
  return Json::List{"UserData", "Item",    "Card",           "Asset",
                    "Task",     "PlayLog", "BattleProgress", "campaign"};
}

// A story comes as a battle whose areaID is really a key of CharEvent. It has to be told apart
// before FindQuest, which would refuse it for want of an area.
bool IsStory(Account& account, const Json& battle) {
  return battle["type"] == "branch" &&
         account.Data().Find("tables/Map/BattleArea", battle["areaID"].ToInt()).IsNull();
}

void Settle(Account& account, Json rewards) {
  account.also.Set("finalRewards", std::move(rewards));
  account.also.Set("updateList", ChangedCollections());
  account["_battle"] = {};
  // Comes last, so that the copy holds the whole reply, rewards included, for a report that is
  // sent again.
  account["_settled"] = account.also;
}

const Action enterBattle("EnterBattle", [](Account& account, const Json& wanted) {
  if (IsStory(account, wanted)) {
    EnterStory(account, wanted["areaID"]);
    account["_battle"] = wanted;
    return;
  }
  const Json& quest = FindQuest(account, wanted["areaID"], wanted["questID"]);
  if (!IsOpen(account, quest)) throw Refusal("Something else comes before that.");
  // These three only check. Plays and points are taken in PayForWinning, so a lost battle costs
  // neither.
  account.CheckPlays(quest);
  account.CheckPlays(AreaLimitOf(account, quest));
  account.CheckPoints("ap", quest["cost"].ToInt());
  if (const std::string supporter = wanted["supporterUID"].ToText(); !supporter.empty()) {
    account["_supporters"].Set(supporter, ServerDate());
  }
  if (IsBossFight(account, quest)) BeginBossFight(account, quest);
  BeginBout(account, quest);
  Json& battle = account["_battle"];
  // An arena has named the opponent before.
  Json opponent = battle["opponent"];
  // Replaces the whole record with the client's order, which is why the opponent had to be copied
  // out first and is put back after.
  battle = wanted;
  battle.Set("opponent", opponent);
  // Draw leaves out its upper end, so the seed lies between 1 and 999,999,999.
  account.also.Set("randomSeed", Draw(1, 1'000'000'000));
});

const Action exitBattle("ExitBattle", [](Account& account, const Json& wanted) {
  // A copy, because Settle empties _battle while this is still in use.
  Json battle = account["_battle"];
  // The report of a battle that is settled already: once more what it has brought.
  if (battle["areaID"] != wanted["areaID"] || battle["questID"] != wanted["questID"]) {
    if (account["_settled"].IsNull()) throw Refusal(-2, "That battle is long over.");
    account.also = account["_settled"];
    return;
  }
  if (IsStory(account, battle)) return Settle(account, FinishStory(account, battle["areaID"]));
  const Json& quest = FindQuest(account, wanted["areaID"], wanted["questID"]);
  KeepBattle(account, battle, FindTeam(account, battle["type"], battle["teamID"]), wanted);
  constexpr int kWin = 2;
  bool isWon = wanted["result"] == kWin;
  Spoils spoils;
  // Bouts and boss fights are settled whether won or lost. Campaign quests have a teamType too,
  // but are paid and rewarded like ordinary ones, and a lost one of either kind ends with empty
  // spoils.
  if (quest["teamType"].IsText() && !IsCampaignQuest(account, quest)) {
    spoils.more = SettleBout(account, battle, isWon, wanted);
    if (IsBossFight(account, quest)) {
      const Json& crew = FindTeam(account, battle["type"], battle["teamID"])["member"];
      spoils.loots = DrawLootsWith(account, quest, crew.Items());
      // Needs the damage that SettleBout has put into spoils.more, so it has to follow it.
      SettleBossFight(account, quest, spoils);
    }
  } else if (isWon) {
    PayForWinning(account, quest);
    TakeStars(account, quest, wanted, spoils);
    spoils.experience = quest["experience"].ToInt();
    spoils.cardExperience = quest["cardExperience"].ToInt();
    spoils.bond = kBond;
    spoils.cards = FindTeam(account, battle["type"], battle["teamID"])["member"].Items();
    spoils.loots = DrawLootsWith(account, quest, spoils.cards);
    account.Count("battle", "win", 1, quest["questID"].ToInt(), quest["areaID"].ToInt());
    ScoreCampaignQuest(account, quest, 1);
  }
  Settle(account, spoils.Give(account));
});

// Each time is drawn by itself, and some places cost no sparks that would run out.
void CheckSweep(const Json& orders) {
  constexpr int kMostTimes = 1000;
  int times = 0;
  for (const Json& order : orders.Items()) {
    // Clamping each order to 1001 keeps the sum from overflowing, yet one order that is too large
    // still trips the limit. Orders of 600 and 500 make 1100 and are refused. Negative counts are
    // 0 here and are refused in MopUpBattle.
    times += std::clamp(order["counter"].ToInt(), 0, kMostTimes + 1);
    if (times > kMostTimes) throw Refusal("Nobody goes out so often.");
  }
}

const Action mopUpBattle("MopUpBattle", [](Account& account, const Json& wanted) {
  Spoils spoils;
  spoils.cards = FindTeam(account, wanted["type"], wanted["teamID"])["member"].Items();
  CheckSweep(wanted["mopupInfo"]);
  for (const Json& order : wanted["mopupInfo"].Items()) {
    const Json& quest = FindQuest(account, order["areaID"], order["questID"]);
    int times = order["counter"].ToInt();
    // A quest won without stars holds [0] and counts as known too.
    bool isKnown = StarsOf(account, quest).Size() > 0;
    if (!isKnown || times < 1) throw Refusal("You have to know your way there first.");
    account.Play(quest, times);
    account.Play(AreaLimitOf(account, quest), times);
    account.SpendPoints("ap", Times(quest["cost"].ToInt(), times));
    spoils.experience += Times(quest["experience"].ToInt(), times);
    spoils.cardExperience += Times(quest["cardExperience"].ToInt(), times);
    spoils.bond += Times(kBond, times);
    for (int i = 0; i < times; ++i) {
      // Each run has its own draw, and Pile joins equal things into one line, so a hundred runs do
      // not give a hundred lines.
      for (const Json& loot : DrawLootsWith(account, quest, spoils.cards)) Pile(spoils.loots, loot);
    }
    account.Count("battle", "win", times, quest["questID"].ToInt(), quest["areaID"].ToInt());
    ScoreCampaignQuest(account, quest, times);
  }
  account.also.Set("finalRewards", spoils.Give(account));
});

const Action getAreaListAndProgress("GetAreaListAndProgress", [](Account& account, const Json&) {
  Json open = Json::Array();
  for (const Json& area : account.Data()["tables/Map/BattleArea"].Items()) {
    if (IsListed(account, area)) open.Add(area["id"]);
  }
  account.also.Set("openArea", open);
  account.also.Set("progress", account["myQuestProgress"]);
});

// ---- Teams.

const Action updateTeam("UpdateTeam", [](Account& account, const Json& wanted) {
  static const Json kTeam =
      Json::Parse(R"({"type": "", "id": 0, "member": [""], "memoryCard": [""], "UID_origin": ""})");
  const Json& team = Like(kTeam, wanted["team"]);
  for (const char* members : {"member", "memoryCard"}) {
    for (const Json& assetID : team[members].Items()) {
      // Empty places in a team are allowed and skipped; the result of Get is not needed.
      if (!assetID.ToText().empty()) account.Get("card", "assetID", assetID);
    }
  }
  Json::List teams;
  for (const Json& other : account["team"].Items()) {
    // Drops the old team of the same type and id before the new one is added. FindTeam takes the
    // first match, so an old one left in front would hide the new.
    if (other["type"] != team["type"] || other["id"] != team["id"]) teams.push_back(other);
  }
  teams.push_back(team);
  account["team"] = std::move(teams);
  account.also.Set("team", team);
});

const Action updateTotalCardBp("UpdateTotalCardBp", [](Account& account, const Json& wanted) {
  account["userdata"].Set("totalCardBp", Like(0, wanted["totalCardBp"]));
});
}  // namespace
