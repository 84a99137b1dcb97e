// Every setting that the code asks for by name is a row of one of the three tables.
#include <algorithm>
#include <filesystem>
#include <set>

#include "core/settings/ConfigDoubleData.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/settings/ProjectConfig.h"
#include "engine/files/Files.h"
#include "masterdata/ContentTables.h"

namespace {
// With a default the row may be missing.
struct AskedSetting {
  std::string key;
  // With isBeginning the code appends something to the literal, so key is only the start of a
  // row's key.
  bool isBeginning, hasDefault;
};

// Works on plain text, without parsing C++. What follows the closing quote decides: a '+' makes
// the name a beginning, a ',' means that a default follows. So GetConfig("a_" + x) yields "a_" as
// a beginning, and GetConfig("a", 1) yields "a" with a default. GetFactor counts as having a
// default whatever follows.
std::vector<AskedSetting> SettingsIn(std::string_view code) {
  std::vector<AskedSetting> all;
  for (const std::string_view call : {"GetConfig(\"", "GetFactor(\"", "GetConfigIntByLang(\"",
                                      "GetList<int>(\"", "GetList<std::string>(\""}) {
    for (size_t at = code.find(call); at != code.npos; at = code.find(call, at + 1)) {
      const size_t begin = at + call.size(), end = code.find('"', begin);
      const size_t next = code.find_first_not_of(" \n", end + 1);
      all.push_back({std::string(code.substr(begin, end - begin)), code[next] == '+',
                     code[next] == ',' || call.starts_with("GetFactor")});
    }
  }
  return all;
}

using Settings = ContentTables;
}  // namespace

TEST_F(Settings, AreThereForAllWhoAsk) {
  // All three tables share one set, so a name passes whichever table holds it; the type that the
  // caller wants is not compared.
  std::set<std::string, std::less<>> keys;
  const auto add = [&keys](auto& table) {
    for (const auto& row : table.GetTable()) keys.insert(row.key);
  };
  add(ConfigIntData::GetInstance());
  add(ConfigDoubleData::GetInstance());
  add(ConfigStringData::GetInstance());
  const auto isThere = [&keys](const AskedSetting& asked) {
    const std::string key = ProjectConfig::ForEdition(asked.key);
    // Keys with a common beginning stand together in the sorted set, and the first of them is the
    // first key not below that beginning. One lookup therefore serves both whole names and
    // beginnings.
    const auto row = keys.lower_bound(key);
    return row != keys.end() && (asked.isBeginning ? row->starts_with(key) : *row == key);
  };
  size_t found = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
    if (!entry.is_regular_file()) continue;
    const std::string code = ReadFile(entry.path()).value_or("");
    for (const AskedSetting& asked : SettingsIn(code)) {
      ++found;
      EXPECT_TRUE(asked.hasDefault || isThere(asked))
          << entry.path() << " asks for " << asked.key
          << ". If it stands in content/world, run content/make/tables";
    }
  }
  // Guards the scan itself: if the call patterns stopped matching the sources, the loop would
  // check nothing and still pass.
  EXPECT_GT(found, 100U);
}
