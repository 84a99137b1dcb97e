/*
 * Checks how fades of the lobby's black sheet replace, follow or cancel one another. The tests ask
 * one blocker for several fades, let time pass with Play(), and read the sheet's alpha and the
 * callbacks that ran.
 */
#include "lobby/LobbyFixture.h"

namespace {

struct LobbyBlockerTest : LobbyFixture {
  LobbyBlockerTest() { Enter(); }
  LobbyBlocker& blocker = lobby.Blocker();
  int ends = 0;
  std::function<void()> Count() {
    return [this] { ++ends; };
  }
};

TEST_F(LobbyBlockerTest, ALaterFadeTakesThePlaceOfTheRunningOne) {
  blocker.FadeToBlack(1);
  Play(0.5f);
  EXPECT_TRUE(blocker.isBlockerInAction());
  blocker.FadeToClear(0.5f);
  Play(0.6f);
  EXPECT_FALSE(blocker.customBlackBlocker->IsActive());
  EXPECT_FALSE(blocker.isBlockerInAction());
}

TEST_F(LobbyBlockerTest, WhatLeadsOnIsNotOvertaken) {
  std::string order;
  const auto note = [&](char name) { return [&order, name] { order += name; }; };
  blocker.FadeToBlack(1, note('a'));
  // Without a callback this fade gives way to the next one. What remains lasts 1 + 0.5 + 0.5 s, so
  // "a" has come at 1.1 s and all three by 2.2 s.
  blocker.FadeToClear(0.2f);
  blocker.FadeToBlack(0.5f, note('b'));
  blocker.FadeToClear(0.5f, note('c'));
  Play(0.9f);
  EXPECT_EQ(order, "");
  Play(0.2f);
  EXPECT_EQ(order, "a");
  EXPECT_EQ(blocker.customBlackBlocker->Alpha(), 1);
  Play(1.1f);
  EXPECT_EQ(order, "abc");
  EXPECT_FALSE(blocker.customBlackBlocker->IsActive());
}

TEST_F(LobbyBlockerTest, AChangeOfSceneComesBeforeEverything) {
  blocker.FadeToBlack(1, Count());
  blocker.FadeToClear(1, Count());
  blocker.FadeToLeave(1, Count());
  blocker.FadeToClear(0.2f, Count());
  Play(0.5f);
  bool hasLeft = false;
  // The second change starts its own full second. At 1.4 s in all, the first would have ended long
  // ago, yet nothing has happened.
  blocker.FadeToLeave(1, [&] { hasLeft = true; });
  Play(0.9f);
  EXPECT_FALSE(hasLeft);
  Play(0.2f);
  EXPECT_TRUE(hasLeft) << "of two changes the later one comes";
  EXPECT_EQ(ends, 0);
  EXPECT_EQ(blocker.customBlackBlocker->Alpha(), 1);
  blocker.FadeToClear(0.2f);
  Play(0.3f);
  EXPECT_FALSE(blocker.customBlackBlocker->IsActive());
}

TEST_F(LobbyBlockerTest, WhereItIsDarkAlreadyTheEndStillTakesItsTime) {
  blocker.FadeToBlack(0);
  blocker.FadeToBlack(0.5f, Count());
  Play(0.4f);
  EXPECT_EQ(ends, 0);
  Play(0.2f);
  EXPECT_EQ(ends, 1);
}

TEST_F(LobbyBlockerTest, WithoutASheetTheEndComesAtOnce) {
  blocker.customBlackBlocker = nullptr;
  blocker.FadeToBlack(1, Count());
  blocker.FadeToLeave(1, Count());
  blocker.FadeToClear(1, Count());
  EXPECT_EQ(ends, 3);
}

}  // namespace
