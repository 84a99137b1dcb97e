/*
 * Lets the server's actions work on one player's record as a transaction. An Account opens the
 * record in the store, changes it in place and keeps a copy from before. Action builds the
 * Account, runs the work and replies with what differs from the copy; a Refusal thrown on the way
 * makes the destructor put the copy back, and becomes the reply instead. The methods between find
 * entries, take payment, hand out rewards and count points and plays. Opening an account also
 * begins new days, weeks and months, so the work finds its counters up to date.
 */
#include "localserver/Account.h"

#include <algorithm>
#include <charconv>
#include <iterator>
#include <limits>
#include <random>

#include "core/texts/ReplaceAll.h"
#include "engine/values/Random.h"
#include "localserver/Collection.h"
#include "localserver/LocalServer.h"
#include "localserver/People.h"
#include "localserver/Regulars.h"
#include "localserver/ServerTime.h"
#include "localserver/Shops.h"
#include "localserver/Tasks.h"
#include "localserver/Words.h"

namespace {
constexpr const char* kAccounts = "accounts";

// Usages of items that are counted elsewhere than among the items.
constexpr int kSparks = 998;
constexpr int kPlayerExperience = 999;
constexpr int kNotEnoughPoints = -20;
constexpr int kOutOfPlays = -21;

// Only what runs within a transaction draws, so nobody draws at the same time.
Random& Luck() {
  // Two draws of 32 bits make up the 64 bits of the seed.
  static Random luck(uint64_t{std::random_device()()} << 32 | std::random_device()());
  return luck;
}

// Gives the stored record itself, not a copy. For an unknown player it is first made from the
// template, whose marks for dates are replaced in the text before parsing, so they may stand
// anywhere in it.
Json& Open(LocalServer& server, const std::string& uid) {
  Json& player = server.Records().Edit(kAccounts, uid);
  if (player.IsNull()) {
    const std::string newcomer = ServerData::Of(server)["account/new"].Write();
    const std::string inAWeek = ServerDate(ServerTime() + 7 * kDay);
    player = Json::Parse(
        ReplaceAll(ReplaceAll(newcomer, "[now]", ServerDate()), "[in a week]", inAWeek));
    player.Member("userdata").Set("UID", uid);
  }
  return player;
}
}  // namespace

Account::Account(const Call& call) : Account(call, call.parameters["UID"].ToText()) {}

Account::Account(const Call& call, std::string uid)
    : call_(call),
      uid_(std::move(uid)),
      data_(&Open(call.server, uid_)),
      before_(*data_),
      exceptions_(std::uncaught_exceptions()) {
  // Runs after before_ has been copied, so what a new day changes is part of the reply, and is
  // undone with everything else when the action is refused.
  BeginPeriods();
}

Account::~Account() {
  // More exceptions in flight than at construction mean that this account is being left by a
  // throw. Comparing with the earlier number, not with zero, keeps the changes of an account that
  // was made and finished while another exception was already under way.
  if (std::uncaught_exceptions() > exceptions_) *data_ = std::move(before_);
}

// Sends the named members whether they have changed or not, and leaves out those the record lacks.
Json Account::Reply(std::initializer_list<std::string_view> members) const {
  Json reply = Json::Object({{"errorCode", 0}});
  for (std::string_view member : members) {
    if (const Json* value = data_->Find(member)) reply.Set(member, *value);
  }
  return reply;
}

// Compares the record's outermost members, so one new card sends the whole "card" list. Members
// that begin with an underscore are the server's own notes and stay here.
Json Account::Changes() const {
  Json reply = Json::Object({{"errorCode", 0}});
  for (const auto& [member, value] : data_->Entries()) {
    if (!member.starts_with('_') && before_[member] != value) reply.Set(member, value);
  }
  // Comes last, so an entry of also replaces a changed member of the same name.
  for (const auto& [member, value] : also.Entries()) reply.Set(member, value);
  return reply;
}

Json Account::Refuse(int errorCode, std::string_view text) {
  return Refuse(Refusal(errorCode, std::string(text)));
}

Json Account::Refuse(const Refusal& refusal) {
  return Json::Object(
      {{"errorCode", refusal.code}, {"result", Said(refusal.what(), refusal.subject)}});
}

bool Account::HasAvatar() const { return (*data_)["userdata"]["birthMonth"].ToInt() > 0; }

// Looks the player up without Open, which would create an account for an unknown uid. An account
// with no device ID stored is owned by nobody, even if the given ID is empty as well.
bool Account::IsOwnedBy(const Call& call, const std::string& uid, const Json& deviceID) {
  const Store::Collection& accounts = call.server.Records().All(kAccounts);
  const auto found = accounts.find(uid);
  if (found == accounts.end()) return false;
  const Json& owner = found->second["_deviceID"];
  return !owner.ToText().empty() && owner == deviceID;
}

// Goes through the accounts one by one and gives the first match, or an empty string.
std::string Account::FindUID(const Call& call, std::string_view member, const Json& value) {
  for (const auto& [uid, player] : call.server.Records().All(kAccounts)) {
    if (player[member] == value) return uid;
  }
  return {};
}

// ---- Entries of lists.

Json* Account::Find(std::string_view list, std::string_view key, const Json& value) {
  Json& entries = data_->Member(list);
  for (Json& entry : EntriesOf(entries)) {
    if (entry[key] == value) return &entry;
  }
  for (const auto& [name, entry] : entries.Entries()) {
    // Entries() is walked as const, so the entry is fetched again by name to be changeable.
    if (entry[key] == value) return &entries.Member(name);
  }
  return nullptr;
}

// For entries the action cannot do without: a missing one ends the action and undoes what it has
// done so far.
Json& Account::Get(std::string_view list, std::string_view key, const Json& value) {
  Json* entry = Find(list, key, value);
  if (!entry) throw Refusal("That is not yours.");
  return *entry;
}

// A new entry has nothing but its key. Counters in it start from 0, since Raise reads a missing
// number as 0.
Json& Account::GetOrAdd(std::string_view list, std::string_view key, const Json& value) {
  Json* entry = Find(list, key, value);
  return entry ? *entry : data_->Member(list).Add(Json::Object({{std::string(key), value}}));
}

// Drops each entry that matches, not just the first. It reads and writes plain lists, so it is not
// meant for members with named entries such as "asset".
void Account::Remove(std::string_view list, std::string_view key, const Json& value) {
  Json::List rest;
  for (const Json& entry : data_->Member(list).Items()) {
    if (entry[key] != value) rest.push_back(entry);
  }
  data_->Set(list, std::move(rest));
}

// ---- What the player owns.

int Account::Amount(int id) {
  // Cards lie in a plain list and equipment under names, so both shapes are counted; a match adds
  // 1.
  auto count = [&](std::string_view list) {
    int amount = 0;
    for (const Json& card : data_->Member(list).Items()) amount += card["id"] == id;
    for (const auto& [name, piece] : data_->Member(list).Entries()) amount += piece["id"] == id;
    return amount;
  };
  switch (ServerData::KindOf(id)) {
    case ServerData::Kind::Card:
      return count("card");
    case ServerData::Kind::Equipment:
      return count("asset");
    case ServerData::Kind::Pass:
      return count("qualify");
    default:
      // Other things are stacked in one entry with an amount; no entry means 0.
      const Json* item = Find("item", "id", id);
      return item ? (*item)["amount"].ToInt() : 0;
  }
}

// Takes negative amounts too, which is how TakeItem removes things. The amount is raised before
// KeepLog, because the log notes what is left afterwards.
void Account::AddItem(int itemID, int amount) {
  Json& item = GetOrAdd("item", "id", itemID);
  Raise(item, "amount", amount);
  KeepLog(itemID, amount);
  if (itemID == Data().Config("itemIDForAndroidGem")) KeepGemBatches(*this, amount);
}

// Changes nothing when it returns false, which it does for a negative amount or too small a stock.
// Taking 0 succeeds without a trace in the log.
bool Account::TakeItem(int itemID, int amount) {
  if (amount < 0 || Amount(itemID) < amount) return false;
  if (amount > 0) AddItem(itemID, -amount);
  return true;
}

void Account::Pay(int id, int amount) {
  // Gems that were paid for go last.
  if (id == Data().Config("itemIDForFreeGem")) {
    // With a price of 100 and 30 free gems, 30 are taken here and the call below asks for the
    // other 70 in paid ones. If those are lacking it throws, and the destructor gives the 30 back.
    int own = std::min(amount, Amount(id));
    TakeItem(id, own);
    if (own < amount) Pay(Data().Config("itemIDForAndroidGem"), amount - own);
    return;
  }
  if (!TakeItem(id, amount)) throw Refusal("Not enough: {0}.", Data().Thing(id)["name"]);
  Count("changestuff", "item", amount, id);
}

// Pays one after the other without checking the whole first. A shortage at the last cost still
// leaves the earlier ones unpaid, since the Refusal restores the record.
void Account::Pay(const Json::List& costs) {
  for (const Json& cost : costs) Pay(cost["id"].ToInt(), cost["amount"].ToInt());
}

Json::List Account::Costs(const Json& thing, std::string_view refineType, int level) {
  // The level is the caller's to choose; the row for it comes from the type that the thing's
  // record names in refineType, or -1 if it names none.
  const Json& record = Data().Thing(thing["id"].ToInt());
  return Costs(record, record[refineType].ToInt(-1), level);
}

Json::List Account::Costs(const Json& record, int refineType, int level) {
  const Json& row = Data().Find("tables/Refine", {{"type", refineType}, {"enhanceValue", level}});
  // A level without a row is past the end of the table, so this is how the highest level shows.
  if (row.IsNull()) throw Refusal("There is nothing more to do here.");
  // Ids that stand for something of the thing itself.
  constexpr int kExtra = 1, kItself = 2;
  int extras = 0;
  Json::List costs = Lines(row, "id_require{0}");
  for (Json& cost : costs) {
    // The first such cost takes id_extraRequire1 of the thing's record, the second
    // id_extraRequire2, and so on. A cost of kItself becomes the thing's own id, so it is paid
    // with more of the same.
    if (cost["id"] == kExtra) {
      cost.Set("id", record["id_extraRequire" + std::to_string(++extras)]);
    } else if (cost["id"] == kItself) {
      cost.Set("id", record["id"]);
    }
  }
  return costs;
}

// Sorts a reward by the kind of its id. What comes back tells what was really given: the line with
// the assetID of a new card or piece, or another line where something else was given instead.
Json Account::Give(Json line) {
  int id = line["id"].ToInt(), amount = line["amount"].ToInt(1);
  switch (ServerData::KindOf(id)) {
    case ServerData::Kind::Card:
      return GiveCard(std::move(line));
    case ServerData::Kind::Equipment:
      return GiveEquipment(std::move(line));
    case ServerData::Kind::Pass: {
      // Its amount is the minutes for which it holds.
      Json& pass = GetOrAdd("qualify", "id", id);
      // Time is added to what is left: a pass with 10 minutes to go that gets 60 more holds for
      // 70. One that has run out starts from now.
      int64_t from = std::max(ServerTime(), FromServerDate(pass["endTime"].ToText()));
      pass.Set("endTime", ServerDate(from + amount * kMinute));
      return line;
    }
    default:
      GiveItem(id, amount);
      return line;
  }
}

Json Account::GiveCard(Json line) {
  int id = line["id"].ToInt();
  const Json& record = Data().Thing(id);
  bool isHeroine = record["cardType"].ToInt() == 0;
  // A heroine is owned once. Another one turns into a ticket, and originID tells which card it
  // came from.
  if (isHeroine && Amount(id) > 0) {
    constexpr int kHalfTicket = 20038;
    Json instead = Json::Object({{"id", kHalfTicket}, {"amount", 1}, {"originID", id}});
    AddItem(kHalfTicket, 1);
    return instead;
  }
  Json card = Json::Object({{"assetID", DrawID("card-")},
                            {"id", id},
                            {"rare", line["rare"].ToInt() > 0 ? line["rare"] : record["rare"]},
                            {"limit", line["limit"].ToInt()},
                            {"experience", 0},
                            {"cardType", record["cardType"].ToInt()},
                            {"attribute", Json::Object()},
                            {"reference", Json::Object()}});
  // Must come before the next line, which moves the card away.
  line.Set("assetID", card["assetID"]);
  data_->Member("card").Add(std::move(card));
  return line;
}

Json Account::GiveEquipment(Json line) {
  const Json& record = Data().Thing(line["id"].ToInt());
  // Every piece is an entry of its own, not an amount, so the number is limited before the first
  // is made.
  constexpr int kMostPieces = 1000;
  if (line["amount"].ToInt(1) > kMostPieces) throw Refusal("There is no room for so many.");
  for (int i = 0; i < line["amount"].ToInt(1); ++i) {
    std::string assetID = DrawID("asset-");
    Json attribute = Json::Object();
    // Affixes are copied if they are above 0, so a plain piece has an empty attribute.
    for (const char* affix : {"buildID", "buildID_suffix"}) {
      if (line[affix].ToInt() > 0) attribute.Set(affix, line[affix]);
    }
    data_->Member("asset").Set(
        assetID, Json::Object({{"assetID", assetID},
                               {"id", line["id"]},
                               {"rare", line["rare"].ToInt() > 0 ? line["rare"] : record["rare"]},
                               {"limit", line["limit"].ToInt()},
                               {"attribute", attribute}}));
    // Overwritten in each round: for several pieces the line ends up with the ID of the last.
    line.Set("assetID", assetID);
  }
  return line;
}

void Account::GiveItem(int id, int amount) {
  // An item without a usage gets -1, so it matches neither special case and goes among the items.
  int usage = Data().Thing(id)["usage"].ToInt(-1);
  if (usage == kSparks) return AddPoints("ap", amount);
  if (usage == kPlayerExperience) return Raise((*this)["userdata"], "experience", amount);
  AddItem(id, amount);
}

void Account::Reward(const Json::List& lines) {
  // Starts from what earlier calls in the same action have put there, so their rewards add up in
  // one list.
  Json::List rewards = also["rewardList"].Items();
  for (const Json& line : lines) {
    Json given = Give(line);
    const bool isItem = ServerData::KindOf(given["id"].ToInt()) == ServerData::Kind::Item;
    // Items of the same id become one line: 3 and then 2 show as 5, and a line without an amount
    // counts as 1. Tickets for different cards stay apart because their originID differs. Cards
    // and equipment each keep their line, which holds their own assetID.
    const auto same = std::ranges::find_if(rewards, [&](const Json& other) {
      return isItem && other["id"] == given["id"] && other["originID"] == given["originID"];
    });
    if (same == rewards.end()) {
      rewards.push_back(std::move(given));
    } else {
      same->Set("amount", (*same)["amount"].ToInt(1) + given["amount"].ToInt(1));
    }
  }
  also.Set("rewardList", std::move(rewards));
}

// Call it after the amount has changed, since "after" is read from the account here. Things other
// than gems are not logged.
void Account::KeepLog(int itemID, int amount) {
  const bool isGem =
      itemID == Data().Config("itemIDForFreeGem") || itemID == Data().Config("itemIDForAndroidGem");
  if (!isGem || amount == 0) return;
  constexpr size_t kKept = 50;
  Json::List log = {Json::Object({{"type", amount > 0 ? 1 : 2},
                                  {"id", itemID},
                                  {"amount", amount},
                                  {"after", Amount(itemID)},
                                  {"createdAt", ServerDate()}})};
  // The new row is already in front, so at most 49 older ones follow and the oldest fall off.
  for (const Json& row : (*this)["_stuffLog"].Items()) {
    if (log.size() < kKept) log.push_back(row);
  }
  (*this)["_stuffLog"] = std::move(log);
}

// ---- Points.

int Account::MostPoints(std::string_view key) {
  const Json& rule = Data().Find("tables/DefPoint", {{"key", key}});
  int most = rule["max_value"].ToInt();
  // With a curve, max_value is not the maximum but what Step looks up for the player's level.
  return rule["max_type"] == "curve" ? Data().Step(most, Level()) : most;
}

// Nothing runs in the background: points that come back with time are worked out and stored when
// somebody asks. So even this reading may change the record.
int Account::Points(std::string_view key) {
  const Json& rule = Data().Find("tables/DefPoint", {{"key", key}});
  Json& profile = (*this)["userdata"];
  int points = profile["point"][key].ToInt(), most = MostPoints(key);
  // Points above the maximum, such as from a gift, are left as they are and do not grow.
  if (rule["recover_type"] != "time" || points >= most) return points;

  int64_t since = FromServerDate(profile["point_lastupdate"][key].ToText());
  // The rule gives seconds and the clock milliseconds. At least 1, so that a rule without a value
  // does not divide by zero.
  int64_t interval = std::max(1, rule["recover_value"].ToInt()) * int64_t{1000};
  // Whole intervals count. With one of 300 seconds, 720 seconds bring 2 points, and the stored
  // time moves on by 600, so the remaining 120 count towards the next.
  int64_t regained = (ServerTime() - since) / interval;
  if (regained < 1) return points;
  // Limited while still in 64 bits, so a long absence cannot overflow the int.
  points = static_cast<int>(std::min<int64_t>(most, points + regained));
  profile.Member("point").Set(key, points);
  // What has begun to come back is not lost.
  profile.Member("point_lastupdate").Set(key, ServerDate(since + regained * interval));
  return points;
}

void Account::CheckPoints(std::string_view key, int amount) {
  // Points() first adds what has come back by now.
  if (Points(key) >= amount) return;
  const Json& name = Data().Find("tables/DefPoint", {{"key", key}})["name"];
  throw Refusal(kNotEnoughPoints, "Not enough: {0}.", name);
}

void Account::SpendPoints(std::string_view key, int amount) {
  CheckPoints(key, amount);
  if (amount == 0) return;
  Json& profile = (*this)["userdata"];
  // Read before the spending: whether the points were full up to now decides if the clock starts
  // anew. Below the maximum it is already running and goes on, so spending does not cost the time
  // waited.
  int points = Points(key);
  profile.Member("point").Set(key, points - amount);
  // They begin to come back now.
  if (points >= MostPoints(key)) profile.Member("point_lastupdate").Set(key, ServerDate());
}

// A negative spending passes the check and has no upper limit, so gifts may lift the points above
// the maximum.
void Account::AddPoints(std::string_view key, int amount) { SpendPoints(key, -amount); }

// ---- Periods.

int Account::Plays(std::string_view key) {
  const Json* log = Find("playLogs", "key", key);
  return log ? (*log)["counter"].ToInt() : 0;
}

void Account::CheckPlays(const Json& record, int times) {
  // A limit of 0, or none, means as often as one likes. With a limit of 3 and 2 plays done, one
  // more is allowed and two are refused.
  int limit = record["playLogLimit"].ToInt();
  if (limit > 0 && Plays(record["playLogKey"].ToText()) + times > limit) {
    throw Refusal(kOutOfPlays, "That was the last time for now.");
  }
}

void Account::Play(const Json& record, int times) {
  CheckPlays(record, times);
  std::string key = record["playLogKey"].ToText();
  // Records without a key are not counted.
  if (!key.empty()) Play(key, record["playLogType"].ToInt(), times);
}

// Also notes which period the key belongs to, because BeginPeriods has to know when to drop its
// counter.
void Account::Play(const std::string& key, int period, int times) {
  Raise(GetOrAdd("playLogs", "key", key), "counter", times);
  (*this)["_periods"].Set(key, period);
}

// A new day, week or month begins with fresh counters.
void Account::BeginPeriods() {
  enum { kDaily = 0, kWeekly = 1, kMonthly = 2 };
  int64_t now = ServerTime();
  int64_t day = now / kDay;
  constexpr int kMonday = 4;  // the first one after 1970 began
  DateTime date = DateTime::FromUnixMilliseconds(now);
  // Numbers that change when a period does. Days 4 to 10 are week 0 and day 11 begins week 1.
  // December 2023 gives 24288 and January 2024 gives 24289, so a new year needs no special case.
  const int64_t current[] = {day, (day - kMonday) / 7, date.Year() * 12 + date.Month()};
  Json& begun = (*this)["_begun"];
  // Must be read before the loop, which overwrites it with today.
  const int64_t lastDay = begun[std::to_string(kDaily)].ToInt64();
  bool isOver[3];
  for (int period = kDaily; period <= kMonthly; ++period) {
    std::string key = std::to_string(period);
    isOver[period] = begun[key].ToInt64() != current[period];
    begun.Set(key, current[period]);
  }
  // Weeks and months begin together with a day, so on the same day there is nothing left to do.
  // All below therefore runs once a day, at the first visit.
  if (!isOver[kDaily]) return;

  Json::List logs;
  for (const Json& log : (*this)["playLogs"].Items()) {
    int period = (*this)["_periods"][log["key"].ToText()].ToInt();
    // Counters whose period has not ended stay, and so do those with a period outside the three.
    if (period < kDaily || period > kMonthly || !isOver[period]) logs.push_back(log);
  }
  (*this)["playLogs"] = std::move(logs);

  BeginTaskDay(*this, lastDay, day, isOver[kWeekly]);

  // What comes back by the day.
  for (const Json& rule : Data()["tables/DefPoint"].Items()) {
    // Set and not added, so what was left from yesterday does not pile up.
    if (rule["recover_type"] != "day") continue;
    (*this)["userdata"].Member("point").Set(rule["key"].ToText(), rule["max_value"]);
  }
  Count("login", "");
  GiveTodaysPresents();
  SendRankParcels(*this);
}

// Without the colons the name would mean this method instead of the free function.
Json Account::Spoken(const Json& told) const { return ::Spoken(call_, told); }

// From each calendar the next day's, by way of the gift box. Regulars get something with it.
void Account::GiveTodaysPresents() {
  const Json& extras = PerkOf(*this, Perk::WithTheCalendar)["param3"];
  for (const auto& [name, calendar] : Data()["account/calendars"].Entries()) {
    Json own = calendar;
    int days = static_cast<int>(calendar["content"].Size());
    // Counts from 1 and starts over after the last day. With 7 days, 6 leads to 7 and 7 to 1; a
    // calendar not seen before begins at 1.
    int today = (*this)["loginbonus"][name]["today"].ToInt() % std::max(1, days) + 1;
    own.Set("today", today);
    own.Set("isGot", true);
    (*this)["loginbonus"].Set(name, own);
    // The days count from 1, the list from 0.
    Json gift = Line(calendar["content"].At(today - 1), "id");
    gift.Set("uuid", DrawID("gift-"));
    gift.Set("from", Said(calendar["uiTitle"]));
    gift.Set("ticks", ServerTime());
    for (size_t i = 0; i < extras.Size(); ++i) {
      // The extras stand beside the day's own present in the same gift, as id_1, id_2 and so on.
      const std::string ending = "_" + std::to_string(i + 1);
      gift.Set("id" + ending, extras.At(i)).Set("amount" + ending, 1);
    }
    (*this)["giftList"].Add(std::move(gift));
  }
}

// ---- Actions.

Action::Action(std::string path, Work work)
    : Handler(path, [path, work = std::move(work)](const Call& call) {
        try {
          // Made inside the try, so on a Refusal the record is already restored when the catch
          // writes the reply.
          Account account(call);
          CountVisit(account, path);
          work(account, call.parameters);
          // These three come after the work, to see its results, and before Changes, so that what
          // they alter is sent along.
          KeepCollection(account);
          KeepTotals(account);
          account.CountBadges();
          return account.Changes();
        } catch (const Refusal& refusal) {
          return Account::Refuse(refusal);
        }
      }) {}

// Items() gives a const list; the cast is for callers that change entries in place, and the Json
// itself came in as changeable.
Json::List& EntriesOf(Json& list) { return const_cast<Json::List&>(list.Items()); }

bool Contains(const Json& list, const Json& value) {
  const Json::List& items = list.Items();
  return std::find(items.begin(), items.end(), value) != items.end();
}

void AddOnce(Json& list, const Json& value) {
  if (!Contains(list, value)) list.Add(value);
}

void Remove(Json& list, const Json& value) {
  Json::List rest = list.Items();
  std::erase(rest, value);
  list = std::move(rest);
}

void Raise(Json& record, std::string_view member, int64_t by) {
  // The sum is made in 64 bits and turned back into an int by Json's ToInt, not by a cast. A
  // missing member counts as 0.
  record.Set(member, Json(record[member].ToInt() + by).ToInt());
}

int Times(int each, int count) {
  // Half of the largest int, so that two such results can still be added. 50,000 times 50,000
  // would not fit an int and is refused.
  constexpr int kMost = std::numeric_limits<int>::max() / 2;
  const int64_t all = int64_t{each} * count;
  if (all < -kMost || all > kMost) throw Refusal("Nobody can carry so many.");
  return static_cast<int>(all);
}

// The callers rely on to being left out: Draw(0, 16) picks one of 16 digits, and Draw(0, 100)
// gives 0 to 99.
int Draw(int from, int to) { return Luck().Range(from, to); }

// Lists sort by these, so each stands behind all that were drawn before it.
std::string DrawID(std::string_view start) {
  static int64_t latest = 0;
  // At least one more than the last, so two IDs in the same millisecond still differ and keep
  // their order.
  latest = std::max(latest + 1, ServerTime());
  // Room enough, as 64 bits take at most 13 digits in base 36.
  char digits[16];
  std::string id(start);
  id.append(digits, std::to_chars(digits, std::end(digits), latest, 36).ptr);
  // The drawn digits stand behind the time, so they do not disturb the order.
  for (int digit = 0; digit < 4; ++digit) id += "0123456789abcdef"[Draw(0, 16)];
  return id;
}

// Replaces the generator, so the same seed brings the same draws again. The part of an ID that
// comes from the clock is not affected.
void SeedChance(uint64_t seed) { Luck() = Random(seed); }

// 0 never comes true and 100 always does.
bool Chance(int percent) { return Draw(0, 100) < percent; }
