/*
 * Reads the JSON tables of the answers folder when they are first asked for, keeps them for the
 * server's life, and answers lookups by member, by id and by experience curve. There is one object
 * for each server, shared by requests that may run at the same time, so one mutex guards both the
 * files and the curves drawn from them.
 */
#include "localserver/ServerData.h"

#include <algorithm>

#include "core/texts/ReplaceAll.h"
#include "engine/files/Files.h"
#include "localserver/LocalServer.h"

namespace {
const Json kNone;

bool Fits(const Json& record, ServerData::Members members) {
  return std::all_of(members.begin(), members.end(),
                     [&](const auto& member) { return record[member.first] == member.second; });
}
}  // namespace

ServerData& ServerData::Of(LocalServer& server) {
  auto& data = server.Memory<ServerData>();
  // Memory makes the object without a folder; call_once sets it a single time even when several
  // requests come first together.
  std::call_once(data.opened_, [&] { data.folder_ = server.GetOptions().content + "/answers/"; });
  return data;
}

const Json& ServerData::operator[](std::string_view name) {
  std::lock_guard lock(mutex_);
  auto file = files_.find(name);
  if (file == files_.end()) {
    std::string path = folder_ + std::string(name) + ".json";
    // A file that cannot be read is kept as null, so lookups in it find nothing and it is not
    // tried again.
    file = files_.emplace(name, Json::Parse(ReadFile(path).value_or("null"))).first;
  }
  return file->second;
}

// The first match in file order wins, and finding nothing gives null.
const Json& ServerData::Find(std::string_view table, Members members) {
  for (const Json& record : (*this)[table].Items()) {
    if (Fits(record, members)) return record;
  }
  return kNone;
}

// The ten thousands tell the kind: 23456 is of kind 2, while 9999 and 50000 are Other. The numbers
// of Kind must agree with this.
ServerData::Kind ServerData::KindOf(int id) {
  constexpr int kRange = 10000;
  int range = id / kRange;
  return range >= 1 && range <= 4 ? static_cast<Kind>(range) : Kind::Other;
}

const Json& ServerData::Thing(int id) {
  switch (KindOf(id)) {
    case Kind::Card:
      return Find("tables/Card", id);
    case Kind::Item:
      return Find("tables/Item", id);
    case Kind::Equipment:
      return Find("tables/Equipment", id);
    case Kind::Pass:
      return Find("tables/Qualification", id);
    default:
      return kNone;
  }
}

int ServerData::Config(std::string_view key, int fallback) {
  return Find("tables/ConfigInt", {{"key", key}})["content"].ToInt(fallback);
}

const std::vector<int>& ServerData::LevelsOf(int curve) {
  // Fetched before locking, because operator[] takes the same mutex.
  const Json& rows = (*this)["tables/ExpCurve"];
  std::lock_guard lock(mutex_);
  auto [known, isNew] = curves_.try_emplace(curve);
  if (!isNew) return known->second;
  for (const Json& row : rows.Items()) {
    if (row["curve"] == curve) known->second.push_back(row["totalExperience"].ToInt());
  }
  return known->second;
}

// The first total is what level 2 takes. With totals of 100 and 300, 99 gives level 1, 100 gives 2
// and 300 gives 3. The search needs the rows of a curve in rising order; an unknown curve gives 1.
int ServerData::LevelOf(int curve, int experience) {
  const std::vector<int>& levels = LevelsOf(curve);
  auto next = std::upper_bound(levels.begin(), levels.end(), experience);
  return static_cast<int>(next - levels.begin()) + 1;
}

int ServerData::ExperienceOf(int curve, int level) {
  const std::vector<int>& levels = LevelsOf(curve);
  if (level <= 1 || levels.empty()) return 0;
  // Level 2 is at index 0, and levels beyond the curve get its last total: with 100 and 300, level
  // 9 gives 300.
  return levels[std::min<size_t>(level - 2, levels.size() - 1)];
}

// The last fitting row wins, so rows must rise by ordinal. With ordinals 1, 5 and 10, an ordinal
// of 7 takes the param of 5; below the first row the value is 0.
int ServerData::Step(int type, int ordinal) {
  int value = 0;
  for (const Json& row : (*this)["tables/Curve"].Items()) {
    if (row["type"] == type && row["ordinal"].ToInt() <= ordinal) value = row["param"].ToInt();
  }
  return value;
}

// Swaps the first "id" in the name for each member: "id_gift2" also reads "amount_gift2", stored
// as plain "amount". A name without "id" makes replace throw.
Json Line(const Json& record, std::string id) {
  size_t word = id.find("id");
  Json line = Json::Object();
  for (const char* member : {"id", "amount", "rare", "limit", "buildID", "buildID_suffix"}) {
    const Json& value = record[std::string(id).replace(word, 2, member)];
    if (!value.IsNull()) line.Set(member, value);
  }
  return line;
}

// Numbers may have gaps, since a line without a positive id and amount is skipped and does not end
// the search.
Json::List Lines(const Json& record, std::string_view id) {
  Json::List lines;
  for (int number = 1; number <= 10; ++number) {
    Json line = Line(record, ReplaceAll(std::string(id), "{0}", std::to_string(number)));
    if (line["id"].ToInt() > 0 && line["amount"].ToInt() > 0) lines.push_back(std::move(line));
  }
  return lines;
}
