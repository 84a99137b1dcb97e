/*
 * Checks how the lobby's screens are loaded, kept, stacked and closed. A screen is known by its
 * package and asset, and closing it keeps the object for the next OpenUI, while ReleaseUI gives it
 * up. Two real screens serve as examples, opened through OpenRewards and OpenToast on a lobby that
 * has already run its first frames.
 */
#include "lobby/LobbyFixture.h"

namespace {

struct LobbyScreensTest : LobbyFixture {
  LobbyScreensTest() { Enter(); }
  // One that closes by itself, and one that the lobby can only hide.
  Object* OpenRewards(bool isRoot = false) {
    return lobby.Screens().OpenUI("screens", "UIRewardRes", true, isRoot);
  }
  Object* OpenToast(bool isRoot = false) {
    return lobby.Screens().OpenUI("interface", "UIPopUpNoReply", true, isRoot);
  }
};

TEST_F(LobbyScreensTest, AScreenIsLoadedOnceAndOpensAgain) {
  Object* screen = OpenRewards();
  ASSERT_TRUE(screen);
  EXPECT_EQ(screen->Name(), "screens_UIRewardRes");
  EXPECT_TRUE(screen->IsActive());
  screen->Get<UIViewFlow>()->Close();
  EXPECT_FALSE(screen->IsActive());
  // With false as the third argument the kept screen is returned but stays closed.
  EXPECT_EQ(lobby.Screens().OpenUI("screens", "UIRewardRes", false), screen);
  EXPECT_FALSE(screen->IsActive());
  EXPECT_EQ(lobby.Screens().GetUI("screens", "UIRewardRes"), screen);
  EXPECT_FALSE(lobby.Screens().OpenUI("screens", "", true));
  EXPECT_FALSE(lobby.Screens().OpenUI("screens", "UINothing", true));
}

TEST_F(LobbyScreensTest, ARootScreenClosesTheOthers) {
  Object* rewards = OpenRewards();
  int closed = 0;
  // Counts the closings, to show that the screen is closed through its own flow and not just
  // hidden.
  rewards->Get<UIViewFlow>()->closeCB = [&] { ++closed; };
  Object* toast = OpenToast(true);
  ASSERT_TRUE(toast);
  EXPECT_EQ(closed, 1);
  EXPECT_EQ(lobby.Screens().GetActiveUIs(), std::vector{toast});
  // It is there already, and nothing changes.
  OpenRewards();
  EXPECT_FALSE(OpenToast(true));
  EXPECT_TRUE(rewards->IsActive());

  EXPECT_EQ(OpenRewards(true), rewards);
  EXPECT_EQ(lobby.Screens().GetActiveUIs(), std::vector{rewards});
}

TEST_F(LobbyScreensTest, OneThatLiesBelowAnotherStaysThereAndASecondOpens) {
  Object* first = OpenRewards();
  EXPECT_EQ(OpenRewards(), first) << "in front";
  // Any other flow in front will do. Now the rewards are no longer on top, so the next call makes
  // a second copy and leaves the first where it is.
  Object::Create("above", &top).Add<UIViewFlow>();
  const Ref<Object> second = OpenRewards();
  EXPECT_NE(second, first);
  EXPECT_TRUE(first->IsActive());
  EXPECT_EQ(&UIViewFlow::GetTop()->GetObject(), second);
  EXPECT_EQ(lobby.Screens().GetUI("screens", "UIRewardRes"), second);
  second->Get<UIViewFlow>()->Close();
  // With the second closed, the lookup falls back to the first, which is still open.
  EXPECT_EQ(lobby.Screens().GetUI("screens", "UIRewardRes"), first);
  EXPECT_EQ(OpenRewards(), second) << "is kept too";
  lobby.Screens().CloseAllUI();
  EXPECT_TRUE(lobby.Screens().GetActiveUIs().empty());
  // After both are closed the first one made is taken again, so neither copy is lost.
  EXPECT_EQ(OpenRewards(), first);
}

TEST_F(LobbyScreensTest, AReleasedScreenIsLoadedAnewAndClosesByItself) {
  Ref<Object> first = OpenRewards();
  lobby.Screens().ReleaseUI("screens", "UIRewardRes");
  // The object goes away in a later frame, and the Ref shows it by turning empty.
  Play(0.1f);
  EXPECT_FALSE(first);
  int closed = 0;
  OpenRewards()->Get<UIViewFlow>()->closeCB = [&] { ++closed; };
  lobby.Screens().CloseAllUI();
  EXPECT_EQ(closed, 1);
  EXPECT_TRUE(lobby.Screens().GetActiveUIs().empty());
}

TEST_F(LobbyScreensTest, NothingOpensBehindASceneThatCoversTheLobby) {
  // The hidden root is what IsInLobby goes by, so this stands for a covering scene without loading
  // one.
  lobby.WidgetRoot->SetActive(false);
  EXPECT_FALSE(LobbyMode::IsInLobby());
  EXPECT_FALSE(OpenRewards());
  lobby.WidgetRoot->SetActive(true);
  EXPECT_TRUE(OpenRewards());
}

}  // namespace
