/*
 * Relives stories and battles from the room's memories and checks that they leave the real
 * progress alone. Two kinds of state could leak: the battle mode in BattleDataCache, which must
 * not stay on MEMORY for a normal battle, and the running chain of stories, which must end when
 * one is skipped or a battle comes.
 */
#include <gtest/gtest.h>

#include "battle/rules/BattleDataCache.h"
#include "core/settings/ClientConfig.h"
#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyMode.h"
#include "player/PlayerOnQuests.h"
#include "story/EventMode.h"

namespace {
// The call fills in both values, but only whether the lobby is covered matters here, not its
// colour.
bool IsDark() {
  bool isActive = false, isBlack = false;
  LobbyMode::instance->Blocker().GetCustomBlockerState(isActive, isBlack);
  return isActive;
}

TEST(Memories, TellAStoryAgainAndComeBackAfterABattle) {
  PlayerOnQuests player;
  player.Use("lobby_room");
  player.Use("room_memories");
  player.Picture("quests_memories");
  player.Tap("90000_2");
  player.SkipStory();

  player.Use("90002");
  EXPECT_TRUE(player.Sees("Nothing to remember"));
  player.Use("90001");
  player.Use("90001_18");
  EXPECT_FALSE(player.Sees("prepare_series"));
  player.Picture("quests_memoryPreparation");
  player.Tap("prepare_go");
  player.Win();
  player.WaitFor("90001_18");
  // Counts cannot be negative, so a sum of zero means that neither request was sent: the battle
  // was fought without the server.
  EXPECT_EQ(player.TimesAsked("EnterBattle") + player.TimesAsked("GetAreaListAndProgress"), 0);
}

// The item finder's jumps hide all screens without closing them one by one.
TEST(Memories, LeftInThePreparationDoNotMakeTheNextBattleAMemory) {
  PlayerOnQuests player;
  player.Use("lobby_room");
  player.Use("room_memories");
  player.Use("90001");
  player.Use("90001_18");
  LobbyMode::instance->Screens().CloseAllUI();
  player.GoTo(PlayerOnQuests::kMarket, 21);
  player.Use("90001_21");
  player.Tap("prepare_go");
  player.WaitForBattle();
  EXPECT_NE(BattleDataCache::battleMode, BATTLE_MODE::MEMORY);
}

TEST(Memories, RunOnUpToTheNextBattleUnlessOneIsSkipped) {
  PlayerOnQuests player;
  player.GoTo(-1, -1);
  player.Use("quests_memories");
  player.Use("switch/auto");
  EXPECT_TRUE(ClientConfig::Get<bool>("eventmode_auto"));
  player.Use("90000_0");
  player.Tap("popup_ok");
  player.SkipStory();
  EXPECT_FALSE(EventMode::eventRunning());

  // Two stories stand before the first battle that can be fought again.
  player.Use("90000_4");
  player.Tap("popup_ok");
  player.WaitUntil(EventMode::eventRunning, "a story");
  Ref<Object> story;
  int told = 0;
  // Runs while the lobby is covered, for at most 2000 steps of half a second. A story_skip button
  // that is a different object from the last one means that a new story has begun, so each is
  // counted once.
  for (int step = 0; step < 2000 && IsDark(); ++step) {
    if (Object* next = player.Find("story_skip"); next && next != story.Get()) {
      story = next;
      ++told;
    }
    if (Object* choice = player.Find("story_option0")) player.Tap(*choice);
    player.Wait(0.5f);
  }
  player.Settle();
  EXPECT_EQ(told, 2);
  EXPECT_FALSE(player.Sees("prepare_go"));
  // The list has to accept presses again after the chain.
  player.Use("90001");
}
}  // namespace
