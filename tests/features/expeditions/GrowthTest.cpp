// What the Captain's room offers to grow by: the exercises, the Lamp Tree and the regulars' ranks.
#include <gtest/gtest.h>

#include <algorithm>

#include "battle/rules/BattleDataCache.h"
#include "battle/session/BattleController.h"
#include "engine/widgets/Camera.h"
#include "features/expeditions/tree/LampTree.h"
#include "localserver/Regulars.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "player/PlayerInLobby.h"

namespace {

// Drives a lobby player through the Captain's room by tapping, then compares what the screen reads
// with what the client's data holds afterwards. The account is set up by a change handed to the
// player, either the one made by With or a lambda; Walk then goes from screen to screen. Some
// tests put small JSON tables into the shared game data instead, to reach cases by hand. Pictures
// are taken along the way and have no part in the checks.
constexpr int kGem = 20022, kButton = 20024, kWickEnd = 20025;

const UserInfo& Profile() { return *ClientData::instance().myProfile; }
int Held(int id) { return ClientData::instance().GetAmount(id); }

// Sets the amount to exactly the one asked for, whatever the account holds, by adding the
// difference: with 12 held and 8 wanted it adds -4. The captures are copies, so the change may run
// after this call has returned.
PlayerInLobby::Change With(int id, int amount) {
  return [=](Account& account) { account.AddItem(id, amount - account.Amount(id)); };
}

// Settles after each tap, because the next name may belong to a screen that the tap before it
// opens.
void Walk(Player& player, std::initializer_list<std::string_view> way) {
  for (const std::string_view step : way) {
    player.Tap(step);
    player.Settle();
  }
}

// Finds the battle by way of its camera: the first camera with a battle controller among its
// parents decides. Null means that no listed camera belongs to a battle, which is how the tests
// see that it is out of sight.
RBattleSystem::Client::BattleController* Demonstration() {
  for (Camera* camera : Camera::Sorted()) {
    auto* battle = camera->GetObject().GetInParents<RBattleSystem::Client::BattleController>();
    if (battle) return battle;
  }
  return nullptr;
}

TEST(Exercises, APlanIsPaidAtOnceAndTheLastStatOpensTheNextLesson) {
  // A stat's first ten steps cost 85.
  PlayerInLobby player(With(kButton, 5 * 85 + 20));
  Walk(player, {"lobby_room"});
  EXPECT_TRUE(player.Sees("room_exercises/badge"));
  Walk(player, {"room_exercises", "exercises_atk", "exercises_atk"});
  // Two planned steps take 5 off the 445 shown. They are not paid yet, so the reset below brings
  // 445 back.
  EXPECT_EQ(player.Read("stock/number"), "440");
  player.Wait(3);
  player.Picture("exercises");
  Walk(player, {"exercises_reset"});
  EXPECT_EQ(player.Read("stock/number"), "445");

  for (int step = 0; step < 10; ++step) player.Tap("exercises_hp");
  // Stock cannot be the reason, since 445 - 85 leaves 360: ten steps are as far as this lesson
  // lets a stat go.
  EXPECT_FALSE(player.CanUse("exercises_hp"));
  Walk(player, {"exercises_confirm"});
  EXPECT_EQ(Profile().GetTeamTrainingAbility(false).hp, 80);
  EXPECT_TRUE(player.Sees("hp/top"));
  EXPECT_EQ(BattleDataCache::questID, 0);

  Walk(player, {"exercises_auto"});
  player.Wait(2);
  player.Picture("exercises-planned");
  Walk(player, {"exercises_confirm"});
  // The plan fills the four other stats, so five times 85 is paid in all: 445 - 425 = 20.
  EXPECT_EQ(Held(kButton), 20);
  EXPECT_EQ(player.Read("layer/words"), "Lesson 2");
  EXPECT_EQ(player.Read("hp/level"), "Step 0");
  // Quest IDs count from 0 and the lessons on screen from 1, so lesson 2 is quest 1.
  EXPECT_EQ(BattleDataCache::questID, 1);
  player.Wait(4);
  player.Picture("exercises-second");
}

TEST(Exercises, TheBattleBeginsAgainAndLeavesNothingBehind) {
  PlayerInLobby player;
  Walk(player, {"lobby_room", "room_exercises"});
  player.Wait(3);
  // A Ref turns false once its object is destroyed, so it can tell a hidden battle from one that
  // is gone.
  const Ref<Component> first = Demonstration();
  ASSERT_TRUE(first);
  EXPECT_TRUE(Demonstration()->GetCamera()->targetTexture);
  Walk(player, {"back"});
  EXPECT_FALSE(Demonstration());
  // The battle's settings are shared by the whole program, so leaving the room has to put them
  // back.
  EXPECT_FALSE(BattleDataCache::isLobbyMode);
  EXPECT_EQ(BattleDataCache::areaID, -1);

  Walk(player, {"room_exercises"});
  // Going back has only hidden the battle: with the seed unchanged the very same controller
  // returns.
  EXPECT_EQ(Demonstration(), first.Get());
  Walk(player, {"back"});
  // Whoever enters a story gets another seed, which hides the stats.
  BattleDataCache::randomSeed ^= 1;
  Walk(player, {"room_exercises"});
  // With another seed the kept battle no longer fits, so it is destroyed and a new one built.
  EXPECT_FALSE(first);
  const Ref<Component> second = Demonstration();
  ASSERT_TRUE(second);
  // Left alone, the second battle ends and another controller takes its place without a tap.
  player.WaitUntil([&] { return !second && Demonstration(); }, "the next battle", 90);
}

TEST(LampTree, AChainIsLitAtOnceAndPutOutForAFee) {
  PlayerInLobby player(With(kWickEnd, 8));
  Walk(player, {"lobby_room", "room_tree", "node_1", "tree_light", "yes"});
  EXPECT_EQ(player.Read("sums/count"), "1 of 40 lamps lit");
  // 2 and 3 can be paid, and 4 besides cannot.
  EXPECT_TRUE(player.Sees("node_3/ready"));
  player.Picture("tree");
  Walk(player, {"node_3"});
  player.Picture("tree-detail");
  Walk(player, {"tree_light"});
  // The price covers the whole way to lamp 3, so lamp 2 is paid along with it.
  EXPECT_EQ(player.Read("body/price/need"), "5");
  player.Picture("tree-confirm");
  Walk(player, {"yes"});
  EXPECT_EQ(Profile().GetYggdrasillAbility(false).hp, 360);
  Walk(player, {"node_10"});
  EXPECT_FALSE(player.CanUse("tree_light"));

  for (int i = 0; i < 4; ++i) player.Drag({540, 520}, {540, 180});
  player.Wait(2);
  EXPECT_EQ(player.Read("node_8/value"), "+2%");
  player.Picture("tree-top");

  const int gems = Held(kGem);
  Walk(player, {"tree_reset", "popup_yes"});
  // The first yes only leads to a second question. The 100 gems go with the second, which also
  // returns every wick end spent, back to the 8 of the start.
  EXPECT_EQ(Held(kGem), gems);
  Walk(player, {"popup_yes"});
  EXPECT_EQ(Held(kGem), gems - 100);
  EXPECT_EQ(Held(kWickEnd), 8);
  EXPECT_FALSE(player.CanUse("tree_reset"));
}

// Keeps the order of the walk, so that a comparison checks it too; an empty walk gives an empty
// string.
std::string IDs(const LampTree::Nodes& nodes) {
  std::string ids;
  for (const auto& node : nodes) ids += std::to_string(node->id) + " ";
  return ids;
}

TEST(LampTree, WalksEndInABrokenTable) {
  YggdrasillData& table = YggdrasillData::GetInstance();
  table.SetDataInfo(R"([{"id": 1}, {"id": 2, "requireID": 1},
    {"id": 3, "requireID": 1, "consumeNeed": 3}, {"id": 4, "requireID": 3, "consumeNeed": 4, "line": 1},
    {"id": 5, "requireID": 6, "line": 2}, {"id": 6, "requireID": 5, "line": 2},
    {"id": 7, "requireID": 99, "line": 3}])");
  EXPECT_EQ(IDs(LampTree::ChainOf(0)), "1 3 ");
  EXPECT_EQ(IDs(LampTree::ChainOf(1)), "4 ");
  EXPECT_EQ(IDs(LampTree::ChainOf(2)), "");
  // The list runs from the wanted node back through what it requires and stops at a learned one.
  EXPECT_EQ(IDs(LampTree::LearnList(table.Find(4), {1})), "4 3 ");
  // A ring ends at the first node met twice, and a requirement that is not in the table, as with
  // 7, ends the walk as well.
  EXPECT_EQ(IDs(LampTree::LearnList(table.Find(5), {})), "5 6 ");
  EXPECT_EQ(IDs(LampTree::LearnList(table.Find(7), {})), "7 ");
  // 4 costs 4 and the unlearned 3 before it costs 3, so 6 is one short and 7 is just enough.
  EXPECT_EQ(LampTree::StateOf(table.Find(4), {1}, 6), LampTree::State::Locked);
  EXPECT_EQ(LampTree::StateOf(table.Find(4), {1}, 7), LampTree::State::Unlearned);
}

TEST(Regulars, EveryRankCanBeLookedAt) {
  PlayerInLobby player([](Account& account) { CountAsRegular(account, 1200); });
  Walk(player, {"lobby_gifts"});
  EXPECT_TRUE(player.Sees("Rank 3, duck! On the house."));
  Walk(player, {"back", "lobby_room", "room_regulars"});
  EXPECT_EQ(player.Read("plate/rank"), "A regular of rank 3");
  EXPECT_TRUE(player.Sees("received"));
  player.Picture("regulars");
  // Rank 3 is the player's own, so two steps reach rank 5, the last. From there five steps back
  // lead to rank 0.
  Walk(player, {"regulars_next", "regulars_next"});
  EXPECT_FALSE(player.CanUse("regulars_next"));
  EXPECT_FALSE(player.Sees("received"));
  player.Picture("regulars-last");
  for (int rank = 5; rank > 0; --rank) Walk(player, {"regulars_previous"});
  EXPECT_EQ(player.Read("board/rank"), "Rank 0");
  EXPECT_FALSE(player.CanUse("regulars_previous"));
  player.Picture("regulars-none");

  Walk(player, {"back", "room_regulars"});
  EXPECT_EQ(player.Read("board/rank"), "Rank 3");

  // A title stands apart from the other perks, and its gifts do not count.
  VIPCurveData::GetInstance().SetDataInfo(R"([{"type": 5, "ordinal": 2, "param1": 21010,
    "id_gift1": 20022, "amount_gift1": 5}, {"type": 6, "ordinal": 2, "param3": [7, 20030]}])");
  // One step back from rank 3 shows rank 2, the ordinal of both new rows. That rank has been
  // reached, but without gifts that count it shows nothing as received.
  Walk(player, {"regulars_previous"});
  EXPECT_EQ(player.Read("board/title/much"), "Twenty Lamps");
  EXPECT_TRUE(player.Sees("One-anchor bun"));
  EXPECT_FALSE(player.Sees("received"));
}

TEST(Regulars, FindPutAsideWhatTheirRankLists) {
  PlayerInLobby player([](Account& account) {
    CountAsRegular(account, 1200);
    const Json gifts = account.Spoken(account["giftList"]);
    // Checked inside the change, where the server's account is at hand.
    EXPECT_TRUE(std::ranges::any_of(gifts.Items(), [](const Json& gift) {
      return gift["from"] == "Seven Good Evenings" && gift["id_1"] == 20030;
    }));
  });
  Walk(player, {"lobby_market", "tab_1"});
  EXPECT_TRUE(player.Sees("A second helping"));
  EXPECT_FALSE(player.Sees("Scribbled advice"));
  player.Picture("regulars-market");
  Walk(player, {"One-anchor bun", "quantity_yes", "reward_ok"});
}

}  // namespace
