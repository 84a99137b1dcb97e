// The asset viewer, the pawn test and the workshop's page of probes.
#include <gtest/gtest.h>

#include "devtools/logs/LogSystem.h"
#include "devtools/logs/Probes.h"
#include "devtools/pawns/BattlePawn.h"
#include "devtools/pawns/Billboarding.h"
#include "devtools/viewer/UIDebugPanels.h"
#include "engine/Log.h"
#include "engine/device/StartProgram.h"
#include "engine/figures/Figure.h"
#include "engine/objects/Scene.h"
#include "engine/widgets/Slider.h"
#include "player/WorkshopPage.h"
#include "story/EventMode.h"

namespace {

TEST(AssetViewer, ShowsSomethingOfEveryCategory) {
  Player player({.scene = "991_AssetViewer"});
  player.WaitFor("viewer_models", 90);
  // Opens a tab, then an entry in it, with a pause after each for the screen to follow. The
  // picture is named after the tab.
  const auto pick = [&](const std::string& tab, const std::string& entry) {
    player.Tap("viewer_" + tab);
    player.Wait(0.2f);
    player.Tap(entry);
    player.Wait(0.25f);
    player.Picture("viewer_" + tab);
  };
  pick("models", "models/dinghy");
  EXPECT_EQ(player.Read("distance/number"), "4.00f");
  player.Find("distance/slider")->Get<Slider>()->SetValue(1);
  EXPECT_EQ(player.Read("distance/number"), "6.00f");
  player.Find("distance/slider")->Get<Slider>()->SetValue(0.6f);

  pick("figures", "10101");
  player.Tap("000#00");
  pick("artwork", "cardimage0/bruna");
  EXPECT_TRUE(player.Sees("front/artwork"));
  pick("effects", "effects/burning");
  // Picking an effect must clear away the artwork picked before it.
  EXPECT_FALSE(player.Sees("front/artwork"));
  // The stage is looked up by its place, in the last child of "tool". The effect is its one child
  // at first and must have removed itself after the wait.
  const Object& things =
      *SceneManager::Active().Find("tool")->Children().back()->Find("stage/things");
  EXPECT_EQ(things.ChildCount(), 1u);
  player.Wait(5);
  EXPECT_EQ(things.ChildCount(), 0u);
  pick("places", "places/market-still");
  pick("audio", "bgm");
  EXPECT_EQ(player.FindAll("bgm").size(), 1u);
  player.Tap("bgm/battle");

  player.Tap("viewer_stories");
  player.Wait(0.2f);
  // The entry is taken by its position in the list, so the test does not depend on a story's name;
  // at() fails if there are fewer than two.
  player.Tap(player.Find("entries")->Get<UIDebugItemList>()->UIDebugItems.at(1)->GetObject());
  player.WaitFor("story_skip");
  player.Wait(3);
  player.Picture("viewer_stories");
  player.Tap("story_skip");
  player.WaitUntil([] { return !EventMode::eventRunning(); }, "the story's end");
}

TEST(PawnTest, TheRowsMeetAndStrikeFromTheirRanges) {
  Player player({.scene = "992_PawnTest"});
  // The instance is empty until the scene has set itself up, and the next line dereferences it.
  player.WaitUntil([] { return static_cast<bool>(NewBattleTestMode::Instance); }, "pawns", 90);
  const NewBattleTestMode& rows = *NewBattleTestMode::Instance;
  const auto plays = [](const Ref<BattlePawn>& pawn) {
    return pawn->GetObject().GetInChildren<Figure>()->AnimationName();
  };
  player.Wait(0.2f);
  EXPECT_EQ(plays(rows.Ally[0]), "walk");
  player.Wait(3);
  player.Picture("pawns");
  Object &ally = rows.GetNearestAlly()->GetObject(), &enemy = rows.GetNearestEnemy()->GetObject();
  // The front pawns stop 1.6 apart along z, give or take 0.11, so between 1.49 and 1.71.
  EXPECT_NEAR(enemy.Position().z - ally.Position().z, 1.6, 0.11);
  EXPECT_EQ(plays(rows.Ally[0]), "attack");
  // The third pawn stands idle while the first already strikes.
  EXPECT_EQ(plays(rows.Ally[2]), "idle");
  EXPECT_TRUE(ally.GetInChildren<Billboarding>()->IsBack);
  EXPECT_FALSE(enemy.GetInChildren<Billboarding>()->IsBack);

  // With every enemy far off at z 150 there is no nearest one: the answer is null, not the least
  // distant pawn. Callers must therefore check it before use.
  for (const auto& pawn : rows.Enemy) pawn->GetObject().SetPosition({0, 0, 150});
  EXPECT_EQ(rows.GetNearestEnemy(), nullptr);
}

TEST(Probes, StandOnTheirPageOfTheWorkshop) {
  PlayerOnPage player("logs");
  std::string log;
  // The sink writes into a local string, so it has to be removed at the end of the test.
  SetLogSink([&](LogLevel, std::string_view line) { log.append(line) += '\n'; });
  player.WaitFor("Started.");
  player.Tap("logs_clear");
  player.Tap("logs_close");
  EXPECT_FALSE(player.Sees("log/lines"));
  player.Tap("logs_trigger");
  LogSystem::Msg("two\n");
  // Messages are joined as they come. The line break belongs to the text "two\n", not to the log,
  // which is why "Triggered." runs straight into it.
  EXPECT_EQ(player.Read("log/lines"), " Triggered.two\n");
  player.Tap("logs_memory");
  player.Tap("logs_commit");
  player.Picture("workshop_logs");

  player.Tap("logs_reports");
  player.Tap("workshop_back");
  // The reports were switched on before leaving the page and must go on without it. None has come
  // after 4 seconds, and the first has after 5.5.
  player.Wait(4);
  EXPECT_EQ(log.find("[Memory]"), log.npos);
  player.Wait(1.5f);
  EXPECT_NE(log.find("[Memory]"), log.npos);
  EXPECT_NE(log.find("packages are open"), log.npos);

  player.Tap("workshop_page_logs");
  player.Wait(0.1f);
  player.Tap("logs_silence");
  LogInfo("unheard");
  EXPECT_EQ(log.find("unheard"), log.npos);
  SetLogSink({});
}

TEST(Probes, ReadLargeTotalsAndOtherPrograms) {
  // Whole megabytes, rounded down: 3'221'225'472 is 3072 times 1'048'576, and one byte less than a
  // megabyte gives 0. The first total is beyond a signed 32-bit number.
  EXPECT_EQ((MemoryLogger::Totals{3'221'225'472, 1'048'576, 1'048'575}.Line()),
            "[Memory] Allocated: 3072MB | Reserved: 1MB | Unused: 0MB");
  // The argument reaches the program as it is; a shell would have split it at the semicolon and
  // replaced $b.
  EXPECT_EQ(ReadProgramOutput({"echo", "a; $b"}), "a; $b\n");
  // A program that cannot be started gives an empty text, not an error.
  EXPECT_EQ(ReadProgramOutput({"no-such-program"}), "");
}
}  // namespace
