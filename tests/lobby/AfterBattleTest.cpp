/*
 * Checks where a player is led after a battle and whether that battle is then forgotten. The
 * fixture fills four areas and two events that point at areas 4 and 3, and each test sets static
 * fields of BattleDataCache before it asks AfterBattle::ReturnToItsPlace(). Those fields outlive a
 * test, so the destructor resets them for the next one.
 */
#include "battle/rules/BattleDataCache.h"
#include "lobby/AfterBattle.h"
#include "lobby/LobbyFixture.h"
#include "masterdata/Table.h"
#include "model/features/CampaignInfo.h"

namespace {

using Battle = BattleDataCache;

struct AfterBattleTest : LobbyFixture {
  AfterBattleTest() {
    TableFile::Fill("Map/BattleArea.json",
                    R"([{"id": 1, "category": 101}, {"id": 2, "category": 102},
                        {"id": 3, "category": 103}, {"id": 4, "category": 980}])");
    account.pvpInfo["playercpu"] = EventIn(4);
    account.campaignInfo["lanterns"] = EventIn(3);
    Enter();
  }
  ~AfterBattleTest() override {
    Battle::ClearLastCache();
    Battle::isMapOpening = false;
  }
  static std::shared_ptr<CampaignInfo> EventIn(int areaID) {
    auto event = std::make_shared<CampaignInfo>();
    event->areaID = areaID;
    return event;
  }
};

TEST_F(AfterBattleTest, EachBattleHasItsWayBack) {
  struct Case {
    const char* what;
    int areaID;
    BATTLE_MODE mode;
    bool hasPlace, isForgotten;
  };
  // Having a place and being forgotten are separate results. Area 3 shows it: as a MEMORY battle
  // it is forgotten, in DEFAULT mode it is kept, and both have a place. For -1 the check is met
  // from the start, since -1 is the forgotten value itself.
  constexpr Case kCases[] = {
      {"a memory", 3, BATTLE_MODE::MEMORY, true, true},
      {"the arena", 4, BATTLE_MODE::DEFAULT, true, true},
      {"a campaign", 3, BATTLE_MODE::DEFAULT, true, false},
      {"the main story", 1, BATTLE_MODE::DEFAULT, true, false},
      {"a card that is gone", 2, BATTLE_MODE::DEFAULT, false, false},
      {"an unknown area", 9, BATTLE_MODE::DEFAULT, false, false},
      {"no battle", -1, BATTLE_MODE::DEFAULT, false, true},
  };
  for (const Case& entry : kCases) {
    Battle::lastAreaID = entry.areaID;
    Battle::lastQuestID = 5;
    Battle::lastBattleMode = entry.mode;
    EXPECT_EQ(AfterBattle::ReturnToItsPlace(), entry.hasPlace) << entry.what;
    EXPECT_EQ(Battle::lastAreaID == -1, entry.isForgotten) << entry.what;
  }
}

TEST_F(AfterBattleTest, TheQuestMapOpensAgainOnce) {
  Battle::lastAreaID = 1;
  Battle::isMapOpening = true;
  EXPECT_TRUE(AfterBattle::ReturnToItsPlace());
  EXPECT_FALSE(Battle::isMapOpening);
}

}  // namespace
