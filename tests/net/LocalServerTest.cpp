// What the local server gives and sells has to be there, or players would own nameless things.
#include <map>
#include <set>

#include "localserver/ServerData.h"
#include "net/NetTest.h"

namespace {
// Members that name a thing, wherever they stand.
const std::set<std::string> kThings = {"consumeID",
                                       "replaceConsumeID",
                                       "priceID",
                                       "id_goods",
                                       "rewardItemID",
                                       "resourceItemID1",
                                       "resourceItemID2",
                                       "resourceItemID3",
                                       "resourceItemID4",
                                       "id_reward",
                                       "coin",
                                       "titleID"};
// Lists whose entries are things by their "id".
const std::set<std::string> kLists = {"item",  "card",   "cards", "products", "rates",
                                      "asset", "scraps", "price", "content",  "ensured"};

// Walks the whole tree and looks up each number that names a thing. Arrays hand isThing on to
// their entries, and once a list of things has been entered it stays true further down. In
// {"item": [{"id": 7}]} the name "item" sets it, so 7 is looked up; the same "id" outside such a
// list is passed over. The path in where grows with each name, so that a failure tells its place.
void CheckThings(ServerData& data, const Json& json, bool isThing, const std::string& where) {
  for (const Json& entry : json.Items()) CheckThings(data, entry, isThing, where);
  for (const auto& [name, value] : json.Entries()) {
    bool isNamed = kThings.contains(name) || (isThing && name == "id");
    if (isNamed)
      EXPECT_FALSE(data.Thing(value.ToInt()).IsNull()) << where << "/" << name << value.Write();
    CheckThings(data, value, isThing || kLists.contains(name), where + "/" + name);
  }
}
}  // namespace

TEST_F(NetTest, EverythingThatTheServerGivesIsInTheTables) {
  ServerData& data = ServerData::Of(*server);
  for (const char* file :
       {"new", "coupons", "gachas", "shops", "farm", "calendars", "people", "casino"}) {
    const Json& json = data["account/" + std::string(file)];
    // A table without content would pass the walk with nothing looked up.
    EXPECT_GT(json.Size(), 0u) << file;
    // In the coupons an "id" is a thing from the top on. The string_view makes this a comparison
    // of text, not of pointers.
    CheckThings(data, json, file == std::string_view("coupons"), file);
  }
}

TEST_F(NetTest, TheChancesOfEachGachaAddUpToOne) {
  std::map<int, double> chances;
  const Json& gachas = ServerData::Of(*server)["account/gachas"];
  for (const Json& line : gachas["rates"].Items()) {
    chances[line["gachaID"].ToInt()] += line["probability"].ToDouble();
  }
  // A gacha without a line in "rates" does not get into the map, and the loop below would miss it.
  EXPECT_EQ(chances.size(), gachas["gachas"].Size());
  for (const auto& [gacha, sum] : chances) EXPECT_NEAR(sum, 1, 0.001) << gacha;
}
