// The round, from the lobby and from the story map.
#include <gtest/gtest.h>

#include "features/expeditions/ExpeditionClock.h"
#include "features/expeditions/Sailor.h"
#include "features/expeditions/idle/IdleGame.h"
#include "features/expeditions/idle/StoryProgress.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyPanels.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "model/account/UserInfo.h"
#include "model/account/UserInfoPrivate.h"
#include "model/features/CampaignInfo.h"
#include "model/features/Expedition.h"
#include "net/ServerUtil.h"
#include "player/ForcedQuests.h"

namespace {

// Tests the rounds from both ends: the account is given a start in the past, and the player then
// collects, changes rounds or spends spare minutes in the lobby and on the map. A find comes every
// ten minutes and brings 40 anchors, which is the sum behind the amounts expected. Some tests call
// the game or the commands directly, to reach what a tap cannot, such as two gifts in the same
// moment. The last ones follow the story's next quest, forced quests and the word of a new level.
Json Benefit(int id, const char* paramType, int value) {
  return Json::Object({{"id", id},
                       {"condition", "times"},
                       {"paramType", paramType},
                       {"rate", 1},
                       {"param1", -1},
                       {"param2", -1},
                       {"value", value}});
}

TEST(Round, IsCollectedFromTheLobby) {
  Sailor player([](Account& account) { BeginEarlier(account, kQuayRound, 205); });
  player.Wait(2);
  player.Picture("round-lobby");
  EXPECT_EQ(player.Read("round/name"), "Round Lantern Quay");
  // 205 minutes are 3 hours 25.
  EXPECT_TRUE(player.Read("round/time").starts_with("3:25:"));
  EXPECT_TRUE(player.Sees("lobby_collect/badge"));

  const int anchors = Held(kAnchors);
  // Asked twice in a row, before any answer can have come; the gift must be counted once.
  IdleGame::OfLobby()->ReceivedGift();
  IdleGame::OfLobby()->ReceivedGift();
  player.WaitFor("reward_ok");
  player.Settle();
  // 205 minutes hold twenty whole finds.
  EXPECT_EQ(Held(kAnchors), anchors + 20 * 40);
  player.Picture("round-rewards");
  player.Use("reward_ok");
  player.WaitFor("result_close");
  player.Wait(3);
  player.Picture("round-experience");
  player.Use("result_close");
  // The five minutes beyond the last whole find are kept for the next, and are too few to collect.
  EXPECT_TRUE(player.Read("round/time").starts_with("0:05:"));
  EXPECT_FALSE(player.Sees("lobby_collect/badge"));

  player.Use("lobby_collect");
  EXPECT_TRUE(player.Sees("Nothing found yet. They have only just left."));
}

TEST(Round, StopsAtItsCapAndNeverRunsBackwards) {
  Sailor player([](Account& account) {
    account["benefit"].Add(Benefit(90, "expedition", 84));
    BeginEarlier(account, kQuayRound, 3000);
  });
  // 3000 minutes would be 50 hours, so what is shown is the cap.
  EXPECT_EQ(player.Read("round/time"), "26:00:00");
  EXPECT_TRUE(player.Sees("round/full"));
  const DateTime tomorrow = ServerUtil::serverTime() + TimeSpan::FromDays(1);
  // A start that lies a day ahead counts as no time at all, not as a negative one.
  EXPECT_EQ(ExpeditionClock::OfIdle(kQuayRound).Elapsed(tomorrow), 0);
}

TEST(Round, AsksTheServerAgainAfterTheDeviceHasSlept) {
  Sailor player;
  player.Wait(2);
  player.OnServer([](Account& account) { BeginEarlier(account, kQuayRound, 15); });
  // The server's round has moved, but the client still goes by the start it knows.
  EXPECT_FALSE(IdleGame::OfLobby()->CanReceive());
  // Eleven minutes are longer than one find takes, so the client has reason to ask for the list
  // again.
  ServerUtil::SetServerTime(ServerTime() + 11 * kMinute);
  player.WaitUntil([] { return IdleGame::OfLobby()->CanReceive(); }, "find", 3);
}

TEST(Round, ChangesOverOnTheMapAfterAQuestion) {
  Sailor player([](Account& account) { BeginEarlier(account, kQuayRound, 31); });
  player.Use("lobby_round");
  player.Picture("round-map");
  EXPECT_TRUE(player.Sees("round_quick"));
  player.Use("dropdown");
  EXPECT_FALSE(player.Sees("Night Rocks"));
  player.Use("Evening Market");
  // Another round is on show than the one under way, so there is neither a clock nor a quick
  // round.
  EXPECT_FALSE(player.Sees("round_quick"));
  EXPECT_FALSE(player.Sees("detail/clock"));
  player.Use("round_start");
  player.Use("popup_no");
  EXPECT_EQ(FindRunningExpedition(1)->id, kQuayRound);

  const int anchors = Held(kAnchors);
  player.Use("round_start");
  player.Use("popup_yes");
  player.ReadRewards();
  EXPECT_EQ(FindRunningExpedition(1)->id, kMarketRound);
  // Changing over collects the old round first: 31 minutes hold three finds.
  EXPECT_EQ(Held(kAnchors), anchors + 3 * 40);
  EXPECT_TRUE(player.Sees("round_quick"));

  player.Use("round_story");
  EXPECT_EQ(player.Read("dropdown"), "Evening Market");
  player.Picture("round-strip");
  player.Use("home");
  EXPECT_EQ(player.Read("round/name"), "Round the Evening Market");

  // A command's round does not pass for the one that is under way.
  CommandManager::Execute(CommandData(CommandType::EXPEDITION, kQuayRound, -1));
  // The command shows Lantern Quay while the market round runs, so starting it has to ask first.
  player.Use("round_start");
  EXPECT_TRUE(player.Sees("popup_yes"));
}

TEST(SpareMinutes, InTheBagAreUsedOnTheMap) {
  Sailor player;
  player.Use("lobby_round");
  const int minutes = Held(kSpareMinute), anchors = Held(kAnchors);
  EXPECT_EQ(player.Read("quick_use"), std::to_string(minutes));
  for (const char* step : {"quick_use", "finder_use", "quantity_yes", "reward_ok"}) {
    player.Use(step);
  }
  EXPECT_EQ(Held(kSpareMinute), minutes - 1);
  // One spare minute brings twelve finds, as much as two hours of the round.
  EXPECT_EQ(Held(kAnchors), anchors + 12 * 40);
  EXPECT_EQ(player.Read("quick_use"), std::to_string(minutes - 1));
}

TEST(SpareMinutes, GrowDearerAndRunOut) {
  Sailor player([](Account& account) {
    account["benefit"].Add(Benefit(90, "idlegame", 1));
    account["benefit"].Add(Benefit(91, "idlegame", 2).Set("qualifications", Json::List{40003}));
  });
  EXPECT_TRUE(player.Sees("lobby_quickRound/badge"));
  player.Use("lobby_quickRound");
  player.Picture("round-quick");
  EXPECT_TRUE(player.Sees("Free"));
  EXPECT_EQ(player.Read("uses/left"), "Left today: 8 of 8");
  const int anchors = Held(kAnchors);
  player.Use("quick_yes");
  player.Use("reward_ok");
  EXPECT_EQ(Held(kAnchors), anchors + 12 * 40);
  EXPECT_FALSE(player.Sees("lobby_quickRound/badge"));

  player.Use("lobby_setOut");
  player.Use("map_quickRound");
  EXPECT_EQ(player.Read("price/number"), "20");
  player.Use("quick_no");
  // One use was made above, and these seven bring it to the eight of the day. They are made on the
  // server alone, so the client has to refresh.
  player.OnServer([](Account& account) { account.Play("recover_sp_quickidlegame_1", 0, 7); });
  player.Refresh();
  player.Use("map_quickRound");
  EXPECT_FALSE(player.CanUse("quick_yes"));
}

TEST(SpareMinutes, ShowTheNextPriceAfterALostAnswer) {
  Sailor player;
  player.Use("lobby_quickRound");
  const int anchors = Held(kAnchors);
  player.Server().Misbehave({.path = "RecoverPoint", .times = -1, .empty = true});
  player.Tap("quick_yes");
  player.Use("popup_ok");
  EXPECT_EQ(Held(kAnchors), anchors + 12 * 40);
  // The server did count the free use, as the anchors show, so the next one has its price.
  EXPECT_EQ(player.Read("price/number"), "20");
}

TEST(NextStage, LeadsIntoTheFirstQuestNotWon) {
  Sailor player;
  EXPECT_EQ(LobbyMode::instance->Panels().GetMain_PlayerAreaID(), 90002);
  player.Tap("lobby_nextStage");
  // The quest may open with its preparation or with a scene; either will do.
  player.WaitUntil([&] { return player.Sees("prepare_go") || EventMode::eventRunning(); }, "quest");
}

TEST(NextStage, GoesFlatAtTheEndOfTheStory) {
  Sailor player([](Account& account) {
    account.WinQuests(90002, 99);
    account.WinQuests(90003, 99);
  });
  EXPECT_TRUE(StoryProgress::Find().isAtEnd);
  EXPECT_EQ(LobbyMode::instance->Panels().GetMain_PlayerAreaID(), 90003);
  EXPECT_FALSE(player.CanUse("lobby_nextStage"));
  // Without this flag no search is begun.
  ClientData::instance().myProfilePrivate->isChangedProfileFirst = false;
  EXPECT_FALSE(StoryProgress::CanSearch());
}

TEST(ForcedQuest, OfABirthdayIsFoundOnlyWhileThatIsOpen) {
  // Progress is emptied first, so that four quests won leave the fifth as the next.
  Sailor player([](Account& own) {
    own["myQuestProgress"] = Json::Object();
    own.WinQuests(90000, 4);
  });
  // Puts a birthday with the given days, counted from now, in place of the last one. Nothing found
  // gives an empty Quest, whose ID is -1.
  const auto find = [](int beginsInDays, int endsInDays) {
    const auto birthday = std::make_shared<CampaignInfo>();
    birthday->type = "birthday";
    birthday->areaID = 90000;
    birthday->dateBegin = ServerDate(ServerTime() + beginsInDays * kDay);
    birthday->viewDateEnd = ServerDate(ServerTime() + endsInDays * kDay);
    ClientData::instance().campaignInfo["birthday"] = birthday;
    return StoryProgress::FindForcedBirthday().value_or(StoryProgress::Quest()).questID;
  };
  EXPECT_EQ(find(-1, 1), 5);
  EXPECT_EQ(find(1, 2), -1);
  EXPECT_EQ(find(-2, -1), -1);
}

TEST(ForcedQuest, ThatIsRefusedLeavesTheLobbyUsable) {
  // Declared before the player, so it is in force when the lobby opens and outlasts it.
  const ForcedQuests forced;
  Sailor player([](Account& account) {
    account["myQuestProgress"] = Json::Object();
    account.WinQuests(90000, 4);
    account["userdata"].Member("point").Set("ap", 0);
  });
  player.Use("popup_no");
  EXPECT_FALSE(IdleGame::OfLobby()->IsCheckingProgress());
  // Refusing does not pass the quest over: it is still the next one.
  EXPECT_EQ(LobbyMode::instance->Panels().GetMain_PlayerQuestID(), 5);
  player.Use("lobby_round");
}

// Whatever has brought it, and never over a screen that has been opened since.
TEST(Level, ANewOneIsToldInTheOpenHall) {
  Sailor player([](Account& account) {
    BeginEarlier(account, kQuayRound, 205);
    SendOut(account, kMailBoat, 10101, 600);
  });
  constexpr std::string_view kQuests = "the quests";
  // Three ways to gain experience, each ending in the hall. The quests are opened by a command, so
  // their first entry is only a mark for the loop and not a name to tap.
  const std::vector<std::vector<std::string_view>> deeds = {
      {"lobby_collect", "reward_ok", "result_close"},
      {"lobby_voyage", "voyage_all", "story_skip", "reward_ok", "result_close", "back"},
      {kQuests, "quests_sweep", "sweep_row", "stepper_more", "sweep_go", "result_close", "back",
       "back"}};
  for (const auto& deed : deeds) {
    SCOPED_TRACE(deed[1]);
    const int level = ClientData::instance().myProfile->GetLevel();
    player.OnServer([&](Account& account) {
      // Climbs to the last point before the next level: if that began at 100, it would stop at 99,
      // and the smallest gain would do. The reference changes the client's copy, and the server's
      // is set to match.
      int& experience = ClientData::instance().myProfile->experience;
      while (UserInfo::GetLevelByExp(experience + 1) == level) ++experience;
      account["userdata"].Set("experience", experience);
    });
    for (const std::string_view step : deed) {
      // Checked before every step, so the news may come only after the last one.
      EXPECT_FALSE(player.Sees("levelUp_ok")) << "before " << step;
      if (step != kQuests) {
        player.Use(step);
      } else {
        CommandManager::Execute(CommandData(CommandType::QUEST, -1, -1));
        player.Settle();
      }
    }
    player.WaitFor("levelUp_ok", 5);
    EXPECT_EQ(player.Read("level/before"), std::to_string(level));
    player.Use("levelUp_ok");
  }
}

}  // namespace
