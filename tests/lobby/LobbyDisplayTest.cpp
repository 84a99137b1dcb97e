/*
 * Checks the card shown in the lobby with its two paging buttons, and the row of reward
 * animations. The paging cases set the static index, ask for a refresh and compare index, status
 * and buttons. The reward tests keep the callbacks they are handed and call them by hand, so each
 * step happens when the test wants it.
 */
#include "engine/widgets/Button.h"
#include "lobby/LobbyFixture.h"
#include "lobby/ports/FeaturePorts.h"

namespace {

struct LobbyDisplayTest : LobbyFixture {
  LobbyDisplayTest() {
    display.changeCV_prev = Object::Create("previous", &top).Add<Button>();
    display.changeCV_next = Object::Create("next", &top).Add<Button>();
    account.myProfile = std::make_shared<UserInfo>();
    Enter();
  }
  void ShowCards(int count) {
    account.myCards.clear();
    account.myProfile->lobbyDisplayList.clear();
    for (int i = 0; i < count; ++i) {
      const std::string id = "card-" + std::to_string(i);
      account.myCards.push_back(std::make_shared<Card>(id, 10101 + i, 3, 0, 0, 0));
      account.myProfile->lobbyDisplayList.push_back(id);
    }
  }
  LobbyDisplay& display = lobby.Display();
};

constexpr int kPrevious = 1, kNext = 2, kFirst = 3, kKeep = -1;

TEST_F(LobbyDisplayTest, ThePlayerPagesThroughTheChosenCards) {
  struct Case {
    int wraps, cards, index, type;
    int shown, status;
  };
  // At the last of three cards, kNext stays at 2 with status 2, or wraps to 0 with status 1 if
  // wrapping is on. Status 1 shows both buttons, 0 only the next, 2 only the previous, and 3, for
  // a single card, neither.
  constexpr Case kCases[] = {
      {0, 1, 0, kNext, 0, 3},
      {0, 3, 2, kNext, 2, 2},
      {0, 3, 0, kPrevious, 0, 0},
      {0, 3, 0, kNext, 1, 1},
      {1, 3, 2, kNext, 0, 1},
      {1, 3, 0, kPrevious, 2, 1},
      {0, 3, 2, kFirst, 0, 0},
      {0, 3, 1, kKeep, 1, 1},
      // The list has become shorter.
      {0, 2, 5, kNext, 0, 0},
  };
  for (const Case& entry : kCases) {
    Configure(R"({"menu_charaDisplay_changeType": )" + std::to_string(entry.wraps) + "}");
    ShowCards(entry.cards);
    LobbyDisplay::CardDisplayIndex = entry.index;
    display.RefreshLobbyCard(entry.type);
    const std::string name = testing::PrintToString(entry.index) + " of " +
                             testing::PrintToString(entry.cards) + ", type " +
                             testing::PrintToString(entry.type);
    EXPECT_EQ(LobbyDisplay::CardDisplayIndex, entry.shown) << name;
    EXPECT_EQ(LobbyDisplay::indexStatus, entry.status) << name;
    const int status = entry.status;
    EXPECT_EQ(display.changeCV_prev->IsActive(), status == 1 || status == 2) << name;
    EXPECT_EQ(display.changeCV_next->IsActive(), status == 0 || status == 1) << name;
  }
}

TEST_F(LobbyDisplayTest, WithoutAnyCardNobodyStandsThere) {
  ShowCards(0);
  display.RefreshLobbyCard(0);
  display.CV();
  EXPECT_EQ(Logged("error"), 0);
}

struct LobbyRewardsTest : LobbyFixture {
  LobbyRewardsTest() {
    Enter();
    FeaturePorts::Current().presentReward = [this](const Stuff& reward, auto end, auto skipAll) {
      shown.push_back(reward.id);
      next = end;
      skip = skipAll;
      // Reward 3 has no picture, and the null result tells the queue to go on by itself.
      return reward.id == 3 ? nullptr : &top;
    };
  }
  void Start() {
    rewards.gachaAnimateQueue = {{1, 1}, {2, 1}, {3, 1}, {4, 1}, {5, 1}};
    rewards.gachaAnimateEndCallback = [this] { ++ends; };
    rewards.TriggerGachaAnimate(0, false);
  }
  LobbyRewards& rewards = lobby.Rewards();
  std::vector<int> shown;
  std::function<void()> next, skip;
  int ends = 0;
};

TEST_F(LobbyRewardsTest, OneAfterTheOtherAndThoseWithoutAPictureArePassedOver) {
  Start();
  // Four calls suffice for five rewards: the second passes from 2 over 3 to 4, the third brings 5,
  // and the fourth ends the row.
  for (int i = 0; i < 4; ++i) next();
  EXPECT_EQ(shown, (std::vector{1, 2, 3, 4, 5}));
  EXPECT_EQ(ends, 1);
}

TEST_F(LobbyRewardsTest, ThePlayerPassesOverTheRest) {
  Start();
  // Skipping after the first reward presents none of the other four but still runs the end
  // callback once.
  skip();
  EXPECT_EQ(shown, std::vector{1});
  EXPECT_EQ(ends, 1);
}

}  // namespace
