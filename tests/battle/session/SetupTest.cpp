// Who comes to fight on a map.
#include <gtest/gtest.h>

#include "PlayerInBattle.h"
#include "battle/rules/BattleContext.h"
#include "battle/rules/BattleUnitData.h"
#include "battle/rules/lane/BattleData.h"
#include "engine/values/TextFormat.h"
#include "model/ClientData.h"
#include "model/social/PlayerData.h"

using Cache = BattleDataCache;
using Start = BattleSetup::Outcome;

namespace {

// An id of -1 leaves the place to the player's team, while the other point names its opponent
// itself.
constexpr char kSlot[] = R"({"id": -1})", kGull[] = R"({"_type": 1, "id": 19001})";

class SettingUp : public testing::Test {
 protected:
  // Builds a map of the given points, puts it in place of the quest's own and prepares a battle on
  // it.
  Start Prepare(const std::vector<std::string>& points) {
    std::string list;
    // Puts commas between the points only, so one point gives none and an empty list stays empty.
    for (const std::string& point : points) list += (list.empty() ? "" : ",") + point;
    Cache::areaID = PlayerInBattle::kFirstArea;
    Cache::questID = 1;
    Cache::isOverwriteRes = true;
    Cache::overwriteRes = std::make_shared<OverwriteMapResult>(OverwriteMapResult{
        .areaID = Cache::areaID,
        .mapData =
            R"([{"areaID": 90000, "questID": 1, "level": 1, "pointObject": [)" + list + "]}]"});
    // A fresh setup, as some tests prepare several times and must not see earlier units.
    setup = {};
    return setup.Prepare();
  }
  // Adds a friend whose profile names one card for normal battles, and makes that friend the
  // current supporter.
  std::shared_ptr<Card> Befriend(int cardID, int level) {
    auto card = std::make_shared<Card>("theirs", cardID, 5, 4, 0, 0);
    card->SetLevel(level);
    auto other = std::make_shared<PlayerData>();
    other->profile = std::make_shared<UserInfo>();
    other->profile->reference["represents_battle_normal"] = "theirs";
    other->cards = {card};
    // The assignment inside the brackets sets the supporter and gives the key of the profile at
    // once.
    account.playerProfile[Cache::supporterUID = "U-FRIEND"] = other;
    return card;
  }
  void TearDown() override { Cache::ClearSetting(); }

  // Members are built in the order of their declaration, so the account is filled before the tests
  // use it.
  PlayerInBattle player{{.cards = {PlayerInBattle::kWenna, PlayerInBattle::kMarthe}},
                        [](Account& account) { account["userdata"].Set("experience", 500); }};
  ClientData& account = ClientData::instance();
  BattleSetup setup;
};

TEST_F(SettingUp, ASupporterTakesTheFourthPlaceAndNoCardIsChanged) {
  const auto borrowed = Befriend(PlayerInBattle::kAurelie, 40);
  const int own = account.myCards[0]->experience;
  ASSERT_EQ(Prepare({R"({"id": -1, "level": 2})", kSlot, kSlot, kSlot, kGull}), Start::Ready);
  // Two of the crew, the supporter and the gull. The empty place yields no unit, so the supporter
  // from the fourth place has index 2.
  ASSERT_EQ(setup.unitDataList.size(), 4u);
  EXPECT_EQ(setup.unitDataList[0]->level, 2);
  EXPECT_EQ(setup.unitDataList[2]->assetID, "theirs");
  // The supporter is held to the player's level in battle, while the card itself stays at 40.
  EXPECT_EQ(setup.unitDataList[2]->level, account.myProfile->GetLevel());
  EXPECT_EQ(borrowed->GetLevel(), 40);
  EXPECT_EQ(account.myCards[0]->experience, own);
}

TEST_F(SettingUp, SomeBattlesCannotStart) {
  EXPECT_EQ(Prepare({kSlot}), Start::CannotStart) << "no opponent";
  Befriend(PlayerInBattle::kAurelie, 1);
  // An empty place and an id that no card has leave nobody of the player's own.
  account.GetTeam("normal", 0)->member = {"", "lost"};
  EXPECT_EQ(Prepare({kSlot, kSlot, kSlot, kSlot, kGull}), Start::CannotStart)
      << "a supporter alone";
  // The map names the fighter here, so the useless team does no harm.
  EXPECT_EQ(Prepare({R"({"id": 10101})", kGull}), Start::Ready) << "a given crew";
  EXPECT_EQ(BattleContext::Main().random.GetCursor(), 1);
  // The map that was ready just before fails as an arena bout, because no opponent's data is set.
  Cache::SetType("playercpu");
  EXPECT_EQ(Prepare({R"({"id": 10101})", kGull}), Start::CannotStart) << "a bout against nobody";
}

TEST_F(SettingUp, MemoriesCountTheirPlacesAndWavesComeInOrder) {
  auto holder = [](int type, int number) {
    // Doubled braces come out as single ones: (10, 1) gives {"_type": 10, "id": -1,
    // "memoryHolder": 1}.
    return Format(R"({{"_type": {0}, "id": -1, "memoryHolder": {1}}})", type, number);
  };
  const std::vector<std::string> map = {R"({"_type": 1, "id": 19002, "wave": 3})",
                                        holder(0, 0),
                                        kGull,
                                        holder(0, 1),
                                        holder(10, 1),
                                        holder(10, 0)};
  Prepare(map);
  const int first = setup.unitDataList[1]->maxHp, second = setup.unitDataList[3]->maxHp;
  // The empty memory counts as the first and goes to the first place of type 10, whose holder is
  // 1. So card-4 goes to the second, whose holder is 0, and strengthens unit 1 alone.
  account.GetTeam("normal", 0)->memoryCard = {"", "card-4"};
  Prepare(map);
  EXPECT_GT(setup.unitDataList[1]->maxHp, first);
  EXPECT_EQ(setup.unitDataList[3]->maxHp, second);

  // The crew comes first and then the opponents by wave: the map's points 0 to 3 become actors 3,
  // 0, 2 and 1.
  EXPECT_EQ(setup.LaneActorIndices(), (std::vector{3, 0, 2, 1}));
  account.SetCurrentCombatGuildSkill(64003);
  const auto input = setup.MakeLaneInput();
  // Groups are numbered without gaps, so wave 3 is the second group.
  EXPECT_EQ(input->enemyGroups.at(1).at(0)->ID(), "19002");
  EXPECT_EQ(input->heroineUnit->data->SkillList.at(input->heroineSkillIndex)->ID, 64003);
}

}  // namespace
