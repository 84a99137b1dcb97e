// account/events.json has the records. What the client is not told begins with an underscore.
#include "localserver/Campaigns.h"

#include <algorithm>
#include <string>

#include "localserver/Arena.h"
#include "localserver/Quests.h"
#include "localserver/Rankings.h"
#include "localserver/ServerTime.h"

namespace {
// Turns the event records into what the client sees and applies their effects to the account. Told
// builds the current state of an event, and GetCampaignInfo also stores its benefits in the
// account, where BenefitsNow and AddedByBenefits find them when battles are settled. A quest
// belongs to an event through its teamType. For a boss, BeginBossFight takes the price and
// SettleBossFight adds the damage, kept in _bossDamage, from which Told works out the boss's
// health.
const Json& EventsOf(Account& account, const char* kind) {
  return account.Data()["account/events"][kind];
}

float QuestsWon(Account& account, const Json& areaID) {
  const Json& area = account.Data().Find("tables/Map/BattleArea", areaID.ToInt());
  const Json& won = account["myQuestProgress"][std::to_string(areaID.ToInt())];
  const Json& quests = account.Data()["tables/Map/" + area["mapName"].ToText()];
  const auto count = std::ranges::count_if(quests.Items(), [&won](const Json& quest) {
    return won[std::to_string(quest["questID"].ToInt())].Size() > 0;
  });
  // A share from 0 to 1: 3 of 12 quests won give 0.25. The max keeps an empty map from dividing by
  // zero.
  return static_cast<float>(count) / static_cast<float>(std::max<size_t>(1, quests.Size()));
}

// The record as it stands now. A campaign of so many days begins again when they are over.
Json Told(Account& account, const Json& event) {
  // Stands at -1 unless the record, a boss or the won quests below give a value.
  Json told = Json::Object({{"lobby_progress", -1}});
  for (const auto& [member, value] : event.Entries()) {
    if (!member.starts_with('_')) told.Set(member, value);
  }
  if (const int64_t length = event["_days"].ToInt() * kDay; length > 0) {
    // Rounds down to a whole number of lengths since time zero, so the rounds do not depend on
    // when a player began. With 7 days, day 17 falls in the round from 14 to 21, and with the
    // spare days the client is told 13 to just before 22.
    const int64_t begin = ServerTime() / length * length;
    // A day early, for a device whose clock is behind.
    told.Set("dateBegin", ServerDate(begin - kDay));
    told.Set("dateEnd", ServerDateBefore(begin + length + kDay));
    told.Set("viewDateEnd", told["dateEnd"]);
  }
  if (const int most = event["bossHPMax"].ToInt(); most > 0) {
    const int damage = account["_bossDamage"][event["type"].ToText()].ToInt();
    // With 1000 health and 250 damage the boss has 750 left and the progress is 0.25.
    told.Set("bossHP", most - damage);
    told.Set("lobby_progress", static_cast<double>(damage) / most);
  } else if (event["_showsProgress"].ToBool()) {
    told.Set("lobby_progress", QuestsWon(account, event["areaID"]));
  }
  return told;
}

// Whoever looks in takes part, until it is over.
void GiveBenefits(Account& account, const Json& told) {
  // Copies each benefit, since the dates are written into it and the shared record must stay as it
  // is.
  for (Json benefit : EventsOf(account, "benefits").Items()) {
    if (!Contains(told["benefits"], benefit["id"])) continue;
    for (const char* date : {"dateBegin", "dateEnd"}) {
      if (told.Find(date)) benefit.Set(date, told[date]);
    }
    // Found by id and overwritten, so looking in again renews the dates and does not add a second
    // one.
    account.GetOrAdd("benefit", "id", benefit["id"]) = benefit;
  }
}

const Action getCampaignInfo("GetCampaignInfo", [](Account& account, const Json& wanted) {
  const std::string type = wanted["type"].ToText();
  const Json& event = EventOf(account, type);
  const Json told = Json::Object({{type, Told(account, event)}});
  GiveBenefits(account, told[type]);
  account.also.Set("campaignInfo", told);
  if (EventsOf(account, "wbInfo").Find(type)) account.also.Set("wbInfo", told);
  TellOwnRanking(account, type);
});

const Action enterPVE("EnterPVE", [](Account& account, const Json& wanted) {
  const Json& event = EventOf(account, wanted["type"].ToText());
  // There is one fight with a boss, whichever is asked for.
  const Json& questID = event["bossID"].IsNull() ? wanted["questID"] : event["questIDs"].At(0);
  if (!Contains(event["questIDs"], questID)) throw Refusal("That is not part of it.");
  account.also.Set("areaID", event["areaID"]);
  account.also.Set("questID", questID);
  account.also.Set("mapData",
                   Json(Json::List{FindQuest(account, event["areaID"], questID)}).Write());
});
}  // namespace

Json::List BenefitsNow(Account& account) {
  Json::List benefits = account["benefit"].Items();
  // Filters a copy; benefits that are over stay in the account. One without an end date does not
  // run out.
  std::erase_if(benefits, [](const Json& benefit) {
    const std::string end = benefit["dateEnd"].ToText();
    return !end.empty() && FromServerDate(end) <= ServerTime();
  });
  return benefits;
}

int AddedByBenefits(Account& account, std::string_view condition, std::string_view what,
                    int subject) {
  int added = 0;
  for (const Json& benefit : BenefitsNow(account)) {
    // -1 on either side means everywhere. With 500 for everywhere and 300 for area 7, area 7 gets
    // 800 and area 8 gets 500.
    const int where = benefit["param1"].ToInt(-1);
    const bool applies = benefit["condition"].ToText() == condition &&
                         benefit["paramType"].ToText() == what &&
                         (where == -1 || subject == -1 || where == subject);
    if (applies) added += benefit["value"].ToInt();
  }
  return added;
}

void TellCampaigns(Account& account) {
  Json all = Json::Object();
  for (const char* kind : {"campaignInfo", "wbInfo", "pvpInfo"}) {
    for (const auto& [type, event] : EventsOf(account, kind).Entries()) {
      all.Set(type, Told(account, event));
    }
  }
  account.also.Set("campaignInfo", all);
  // A task finds its way to an arena before the player has been there.
  account.also.Set("pvpInfo", EventsOf(account, "pvpInfo"));
}

bool IsCampaignQuest(Account& account, const Json& quest) {
  return EventsOf(account, "campaignInfo").Find(quest["teamType"].ToText());
}

void ScoreCampaignQuest(Account& account, const Json& quest, int times) {
  if (!IsCampaignQuest(account, quest)) return;
  constexpr int kForEachLevel = 10;
  // The points of a single win. At level 30 four wins add 4 * 300 = 1200 to both sums, while
  // highestPoint is compared with 300, the best of one win.
  const int points = kForEachLevel * quest["level"].ToInt();
  Json& ranking = RankingOf(account, quest["teamType"].ToText());
  Raise(ranking, "point", points * times);
  Raise(ranking, "totalPoint", points * times);
  ranking.Set("highestPoint", std::max(ranking["highestPoint"].ToInt(), points));
  ReviewRanking(account, quest["teamType"].ToText());
}

bool IsBossFight(Account& account, const Json& quest) {
  return EventsOf(account, "wbInfo").Find(quest["teamType"].ToText());
}

void BeginBossFight(Account& account, const Json& quest) {
  account.SpendPoints(EventOf(account, quest["teamType"].ToText())["defPointKey"].ToText(), 1);
}

void SettleBossFight(Account& account, const Json& quest, Spoils& spoils) {
  const std::string type = quest["teamType"].ToText();
  const Json& boss = EventOf(account, type);
  // Counted before comparing, so the first fight is number 1, and lost fights count as well. With
  // breakTimes of 1, 5 and 10, the fifth fight brings id_gift2.
  Raise(account["_bossFights"], type);
  const Json fights = account["_bossFights"][type];
  for (size_t i = 0; i < boss["breakTimes"].Size(); ++i) {
    if (boss["breakTimes"].At(i) != fights) continue;
    spoils.loots.push_back(Line(boss["breakGift"], "id_gift" + std::to_string(i + 1)));
  }
  // Added in 64 bits, since two large ints could overflow. A negative report counts as no damage.
  const int64_t damage =
      int64_t{account["_bossDamage"][type].ToInt()} + std::max(0, spoils.more["damage"].ToInt());
  // Brought home, it soon gets up again.
  const bool isHome = damage >= boss["bossHPMax"].ToInt();
  if (isHome) spoils.loots.push_back(Line(boss, "id_killerGift"));
  // Damage beyond the boss's health is not carried over: 900 + 250 against 1000 brings the gift
  // and starts again from 0.
  account["_bossDamage"].Set(type, isHome ? 0 : static_cast<int>(damage));
}
