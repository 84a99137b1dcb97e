/*
 * Follows the story map from the lobby: which nodes it shows, how a battle or a story moves it on,
 * and how it obeys the idle game. UpTo sets the progress from which the map decides what is won,
 * open or locked, and the tests then play on and look at the nodes again. FakeIdleGame takes the
 * idle game's place in LobbyMode, where the map asks for the current area and quest. The last test
 * builds the idle map by itself and hands it nodes directly.
 */
#include <gtest/gtest.h>

#include "battle/rules/BattleDataCache.h"
#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ProjectConfig.h"
#include "engine/widgets/LineRenderer.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Sprite.h"
#include "features/quests/map/IdleNodes.h"
#include "features/quests/map/QuestNodes.h"
#include "lobby/IdleGamePanel.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyPanels.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "model/ClientData.h"
#include "player/PlayerOnQuests.h"

namespace {
// kAll lies beyond the quest numbers used here, so UpTo(kAll) wins the whole area.
constexpr int kQuay = PlayerOnQuests::kQuay, kAll = 999;

// Replaces the progress before adding wins, since the account brings some along with which the map
// would open further on. The lessons are marked as seen, so that none of them steps in between the
// presses.
PlayerInLobby::Change UpTo(int questID) {
  return [questID](Account& account) {
    account["myQuestProgress"] = Json::Object();
    account.WinQuests(kQuay, questID);
    for (const char* lesson : {"Parcels", "Sparks", "Crew", "Gear", "Ferry"}) {
      account["flags"].Add(std::string("TutorialSeen") + lesson);
    }
  };
}

// A line whose two ends coincide counts as none. The button has to be on the map, as the result of
// Find is used unchecked.
bool HasLine(const PlayerOnQuests& player, std::string_view button) {
  const auto* node = player.Find(button)->GetInParents<NodeMap::BaseNodeMapNode>();
  return node->line->To() != node->line->From();
}

TEST(StoryMap, LeadsThroughThePreparationIntoABattleAndHasMovedOnAfterIt) {
  PlayerOnQuests player(UpTo(7));
  player.Use("lobby_setOut");
  EXPECT_TRUE(player.Sees("node_90000_7"));
  EXPECT_FALSE(player.Sees("node_90000_6")) << "a won battle";
  EXPECT_FALSE(player.Sees("node_90000_9")) << "a locked one";
  // Node 7 is still on the map for the line to reach. Once 8 has been won and is gone, node 9
  // stands without one, as checked at the end.
  EXPECT_TRUE(HasLine(player, "node_90000_8"));
  player.Picture("quests_map");

  player.Use("node_90000_8");
  EXPECT_TRUE(player.Sees("WAVE 2"));
  player.Use("row/battle");
  player.Picture("quests_preparation");
  // What a series that could not be entered has left behind.
  BattleDataCache::autoContinuousCounter = 3;
  player.Tap("prepare_go");
  player.WaitForBattle();
  // A single battle has to clear the 3 set above, or it would go on as a series.
  EXPECT_EQ(BattleDataCache::autoContinuousCounter, 0);
  EXPECT_TRUE(ClientConfig::Get<bool>("battle_autoMode"));
  BattleDataCache::noMoreAutoNext = true;
  player.Win();

  player.WaitFor("node_90000_9");
  EXPECT_FALSE(player.Sees("node_90000_8"));
  EXPECT_FALSE(HasLine(player, "node_90000_9"));
}

TEST(StoryMap, IsLeftForABattleThatIsFoughtOutAndReachedAgainByItsResult) {
  // Before that, the result screen offers no way home.
  PlayerOnQuests player([](Account& account) {
    // UpTo only returns a function, which is called here at once. It has to come first, because it
    // would wipe out the market's wins added after it.
    UpTo(kAll)(account);
    account.WinQuests(PlayerOnQuests::kMarket, 14);
    account["flags"].Add(ProjectConfig::TUTORIAL_BATTLE_GUILD_SKILL);
    const Json crew = account["card"];
    for (const Json& card : crew.Items()) {
      // Cards gain on different curves, so the experience for 20 is worked out for each card. It
      // makes the crew strong enough to win without help.
      const int curve = account.Data().Thing(card["id"].ToInt())["expCurve"].ToInt();
      account.Get("card", "assetID", card["assetID"])
          .Set("experience", account.Data().ExperienceOf(curve, 20));
    }
  });
  ClientConfig::Set("system_battle_cutin", 2);
  player.Use("lobby_setOut");
  player.Use("node_90001_15");
  player.Use("row/battle");
  player.Tap("prepare_go");
  player.WaitForBattle();
  // Past the battle's title, which takes the controls' place.
  player.Wait(3);
  player.Tap("battle_speed");
  // Painting is suspended only while the fight runs on, and has to be back before the picture of
  // the result is taken.
  Painter::Rest(true);
  // What Told returns is null until the client has reported the end of the battle, so this waits
  // for the report itself and not for a screen.
  player.WaitUntil([&] { return !player.Server().Told("ExitBattle").IsNull(); }, "last blow", 120);
  Painter::Rest(false);
  const Json report = player.Server().Told("ExitBattle");
  // Stops here on an empty list, with which the loop below would pass without having compared
  // anything.
  ASSERT_GT(report["restPoint"].Size(), 0u);
  for (size_t i = 0; i < report["restPoint"].Size(); ++i) {
    const Json& point = report["restPoint"].At(i);
    // Team 0 is the player's side, whose members may have any number of points left.
    if (point["team"] != 0) EXPECT_EQ(point["hp"], 0) << "an enemy still stands";
  }

  player.WaitFor("result_next");
  player.Wait(1);
  player.Picture("quests_result");
  player.Tap("result_home");
  player.WaitFor("node_90001_16");
  EXPECT_FALSE(player.Sees("node_90001_15"));
  EXPECT_EQ(player.TimesAsked("EnterBattle"), 1);
}

TEST(StoryMap, TellsAStoryInTheLobbyAndGoesOnToTheNextArea) {
  PlayerOnQuests player(UpTo(12));
  player.Use("lobby_setOut");
  player.Tap("node_90000_13");
  player.SkipStory();
  player.CloseResult();
  // Unless another quest has come behind the story.
  const bool isLast = !BattleMapData::GetInstance().GetDataInfo(kQuay, 14);
  player.WaitFor(isLast ? "node_90001_14" : "node_90000_14");
  EXPECT_TRUE(ClientData::instance().IsPassedBattle(kQuay, 13));
  EXPECT_EQ(player.Read("dropdown"), isLast ? "Evening Market" : "Lantern Quay");
  EXPECT_EQ(player.Sees("node_90000_13"), !isLast);
}

TEST(StoryMap, BeginsAtTheLastOpenAreaAndOffersTheOthers) {
  PlayerOnQuests player;
  player.Use("lobby_setOut");
  EXPECT_EQ(player.Read("dropdown"), "Salt Stairs");
  player.Use("dropdown");
  EXPECT_FALSE(player.Sees("Night Rocks"));
  player.Use("Lantern Quay");
  EXPECT_TRUE(player.Sees("node_90000_0"));
  // The nodes of the area shown before have to go when another one is chosen.
  EXPECT_FALSE(player.Sees("node_90002_22"));
}

// Reports a fixed position, quest 18 in the market, and records what the map asks of it: stages
// counts the steps forward, openedArea keeps the last area that was asked for. A test sets
// isBlocked by hand.
class FakeIdleGame : public Component, public IdleGamePanel {
 public:
  void Setup() override {}
  void SetShown(bool) override {}
  void AutoCheckProgress() override {}
  bool IsCheckingProgress() const override { return false; }
  int main_playerAreaID() const override { return PlayerOnQuests::kMarket; }
  int main_playerLatestQuestID() const override { return 18; }
  bool cannotExploreNext() const override { return isBlocked; }
  void GoNextStage() override { ++stages; }
  void SelectAreaByQuestArea(int areaID) override { openedArea = areaID; }

  bool isBlocked = false;
  int stages = 0, openedArea = -1;
  FIELDS(FakeIdleGame, Component)
};

TEST(StoryMap, FollowsTheIdleGame) {
  PlayerOnQuests player;
  auto& idle = Object::Create("idle").Add<FakeIdleGame>();
  // Has to be registered before the map opens. The map then begins in the idle game's area and not
  // at the Salt Stairs, where it would start for this account.
  LobbyMode::instance->idleGameUI = Ref(&idle);
  player.Use("lobby_setOut");
  EXPECT_EQ(player.Read("dropdown"), "Evening Market");
  EXPECT_EQ(player.Read("plate/quest"), "Table Four");
  player.Picture("quests_mapStrip");
  player.Use("map_next");
  EXPECT_EQ(idle.stages, 1);

  idle.isBlocked = true;
  // The map does not notice by itself that isBlocked has changed; the refresh makes it ask again.
  LobbyMode::instance->Panels().RefreshQuestMap();
  EXPECT_FALSE(player.CanUse("map_next"));
  EXPECT_FALSE(player.Sees("Table Four"));
  player.Use("map_round");
  EXPECT_EQ(idle.openedArea, PlayerOnQuests::kMarket);
  EXPECT_FALSE(player.Sees("map_areas"));
}

TEST(IdleNodes, FollowEachOtherAndMarkTheChosenAndTheCurrentOne) {
  PlayerOnQuests player;
  Object* root =
      FileManager::OpenUI("quests", "idle-map", LobbyMode::instance->Screens().GetRootTransform());
  auto& map = *root->Get<NodeMap::IdleGameMapController>();
  std::vector<NodeMap::NodeData> rounds;
  for (int id = 71001; id <= 71004; ++id) {
    rounds.push_back(std::make_shared<NodeMap::IdleGameMapIconNodeData>(
        ExpeditionData::GetInstance().GetDataInfo(id)));
  }
  // One is listed before the one it follows.
  std::swap(rounds[1], rounds[2]);
  int tapped = -1;
  // The list now reads 71001, 71003, 71002, 71004. The nodes must still be linked by what they
  // follow, so 71003 finds 71002 although that one comes later.
  map.Setup(rounds, [&](const NodeMap::NodeData& data) { tapped = data->ID(); });
  // The first number is the chosen node, the second the current one. Chosen takes precedence over
  // open in the look of 71002, and 71004, beyond both, is locked and darkened to half.
  map.SelectNode(71002, 71001);
  player.Settle();

  const auto part = [&](int id, const char* name) {
    return map.GetNode(id)->GetObject().Find(name);
  };
  EXPECT_FALSE(map.GetNode(71001)->prevNode);
  EXPECT_EQ(map.GetNode(71003)->prevNode.Get(), map.GetNode(71002));
  EXPECT_TRUE(part(71002, "chosen")->IsActive());
  EXPECT_FALSE(part(71002, "open")->IsActive());
  EXPECT_TRUE(part(71001, "open")->IsActive());
  EXPECT_TRUE(part(71004, "lock")->IsActive());
  EXPECT_EQ(part(71004, "icon")->Get<Sprite>()->Color().r, 0.5f);
  map.GetNode(71002)->Click();
  EXPECT_EQ(tapped, 71002);

  // Leftovers of the larger map are neither found nor followed.
  map.Setup({rounds[1]}, {});
  // After the swap rounds[1] is 71003, so this node is alone on the smaller map and the one it
  // follows is missing.
  EXPECT_EQ(map.GetNode(71002), nullptr);
  EXPECT_FALSE(map.GetNode(71003)->prevNode);
}
}  // namespace
