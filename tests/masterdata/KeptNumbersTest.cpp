// Accounts know everything by the numbers that make/tables gives to the names in content/world.
#include <gtest/gtest.h>

#include <map>

#include "WorldCopy.h"
#include "engine/values/Json.h"

namespace fs = std::filesystem;

namespace {
// Boils the generated tables down to a map that can be compared before and after a change: a
// number that has moved shows up as another name under the same key.
class KeptNumbersTest : public WorldCopy {
 protected:
  // The name behind each number of each table.
  std::map<std::string, std::string> Names() const {
    std::map<std::string, std::string> names;
    for (const auto& entry : fs::recursive_directory_iterator(content_ / "tables")) {
      if (!entry.is_regular_file()) continue;
      const fs::path table = fs::relative(entry.path(), content_);
      const Json rows = Json::Parse(Read(table));
      for (const Json& row : rows.Items()) {
        // The quests of a map carry questID and questName, other rows id and name; rows without
        // such a number are skipped. The key joins the file's stem and the number, as in "quay
        // 14", and the value stays JSON text with its languages.
        const char *id = "id", *name = "name";
        if (row.Find("questID")) id = "questID", name = "questName";
        if (row.Find(id)) names[table.stem().string() + " " + row[id].Write()] = row[name].Write();
      }
    }
    return names;
  }
};

// Has to agree with quests.json down to the spaces. The new quest goes in front of it and so
// becomes the last of the first area.
constexpr char kEndOfTheFirstArea[] = R"(
      ]
    },
    {
      "id": "market",)";
const std::string kQuest =
    R"({ "id": "lost-gloves", "number": 8, "title": "Lost Gloves", "premise": "Forty, all left.",
         "waves": [["purse_gull"]], "stars": ["Win", "Nobody falls", "Bring Kaia"],
         "finds": ["rope"] })";
const std::string kItem =
    R"({ "id": "glove", "name": "Glove", "rarity": 1, "use": [], "picture": "rope",
         "text": "Left." }, )";
}  // namespace

TEST_F(KeptNumbersTest, WhatIsNewMovesNothing) {
  ASSERT_EQ(MakeTables(), "");
  const auto before = Names();
  const std::string areas = Read("tables/Map/BattleArea.json");
  Change("world/quests.json", kEndOfTheFirstArea, ", " + kQuest + kEndOfTheFirstArea);
  Change("world/things.json", R"({ "id": "rope")", kItem + R"({ "id": "rope")");
  Change("world/town.json", R"("Night owl")", R"("Has both gloves", "Night owl")");
  MakeTables();
  ASSERT_TRUE(succeeded_);

  auto after = Names();
  // One quest, one item and one entry of town.json are new.
  EXPECT_EQ(after.size(), before.size() + 3);
  // A number that was lost fails here too, since [] then gives an empty name.
  for (const auto& [number, name] : before) EXPECT_EQ(after[number], name) << number;
  EXPECT_EQ(after["quay 14"], R"({"en":"Lost Gloves"})");
  EXPECT_EQ(Read("tables/Map/BattleArea.json"), areas) << "a way that was open is closed";
}

TEST_F(KeptNumbersTest, WhatWouldMoveIsNamed) {
  struct {
    const char* file;
    std::string from, to;
    const char* said;
  } cases[] = {
      {"world/quests.json", R"({
          "id": "old-rope")",
       kQuest + R"(, { "id": "old-rope")", "\"battle old-rope\" would change its number"},
      {"world/things.json", R"("id": "rope")", R"("id": "cord")", "\"rope\" is gone"},
  };
  for (const auto& [file, from, to, said] : cases) {
    const std::string kept = Read(file);
    Change(file, from, to);
    const std::string answer = MakeTables();
    EXPECT_FALSE(succeeded_) << said;
    EXPECT_NE(answer.find(said), answer.npos) << answer;
    EXPECT_FALSE(fs::exists(content_ / "tables")) << "some tables were written";
    // Puts the file back for the next case. The unnamed stream closes at the end of the statement,
    // so the text is on disk before the next change.
    std::ofstream(content_ / file) << kept;
  }
}
