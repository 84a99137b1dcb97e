// From the lobby into a battle, or into a quest that is only a story.
#include <gtest/gtest.h>

#include "PlayerInBattle.h"
#include "lobby/IdleGamePanel.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyMode.h"
#include "model/ClientData.h"

using Cache = BattleDataCache;

namespace {

// Enters quests from the lobby against a server that can be told to misbehave, and checks what the
// player sees, how often the server was asked and what stays behind in the static BattleDataCache.
// The entry tests call EnterBattleInit and wait for a battle or a popup. The story tests also skip
// the story and watch the lobby's blocker to learn when the lobby can be used again. A
// misbehaviour has to be set up before the request it is meant for goes out.
constexpr int kFirstArea = PlayerInBattle::kFirstArea;

TEST(Entry, TwoTapsAskOnce) {
  PlayerInBattle player;
  // Nothing is stepped or waited for between the two calls, so the second comes while the first is
  // still under way.
  for (int tap = 0; tap < 2; ++tap) LobbyMode::instance->Battle().EnterBattleInit({kFirstArea, 5});
  player.WaitForBattle();
  EXPECT_EQ(player.TimesAsked("EnterBattle"), 1);
  EXPECT_FALSE(Cache::isEnteringBattle);
}

TEST(Entry, AFailureIsToldAndLeavesTheWayOpen) {
  struct Case {
    const char* type;
    Misbehaviour how;
    const char* words;
  };
  const Case cases[] = {
      {"normal", {.refusal = -1}, "Not today."},
      {"normal", {.refusal = -21}, "Not today."},
      {"raidboss", {.refusal = -21}, "Not today."},
      {"unheard-of", {.refusal = -20}, "Not today."},
      {"normal", {.times = -1, .status = 500}, "No word from the harbour"},
  };
  PlayerInBattle player;
  player.AllowError("500");
  for (Case test : cases) {
    SCOPED_TRACE(std::string(test.type) + " " + std::to_string(test.how.refusal));
    // The path is filled in on the loop's own copy, as the table is const.
    test.how.path = "EnterBattle";
    player.Server().Misbehave(test.how);
    LobbyMode::instance->Battle().EnterBattleInit({kFirstArea, 5, test.type});
    player.WaitFor("popup_ok", 60);
    player.Settle();
    EXPECT_NE(player.AllText().find(test.words), std::string::npos) << player.AllText();
    player.Tap("popup_ok");
    player.Settle();
    // One player goes through all the cases, so whatever a failed entry left in the cache would
    // reach the next case.
    EXPECT_FALSE(Cache::isEnteringBattle);
    EXPECT_EQ(Cache::questID, -1);
  }
}

TEST(Entry, TooFewActionPointsBringTheOfferToBuySome) {
  PlayerInBattle player({},
                        [](Account& account) { account.SpendPoints("ap", account.Points("ap")); });
  bool hasBought = false;
  // The second argument, told of the quest's end in the story tests, stays empty here; the third
  // is called when the purchase is through.
  LobbyMode::instance->Battle().EnterBattleInit({kFirstArea, 5}, {}, [&] { hasBought = true; });
  player.Settle();
  player.Picture("battle-too-few-sparks");
  EXPECT_NE(player.AllText().find("Not enough: Sparks."), std::string::npos);
  player.Tap("popup_yes");
  player.Settle();
  player.Tap("purchase_yes");
  player.WaitUntil([&] { return hasBought; }, "purchase");
}

// ---- Quests that are only a story

void SkipTheStory(Player& player) {
  player.WaitFor("story_skip");
  player.Settle();
  player.Tap("story_skip");
  player.Settle();
  // The question whether to skip does not have to come, so it is answered only if it is there once
  // the screen has settled.
  if (player.Sees("popup_yes")) player.Tap("popup_yes");
}

// The blocker's state comes back through two out parameters; whether it is black does not matter
// here.
bool IsBlocked() {
  bool isActive = false, isBlack = false;
  LobbyMode::instance->Blocker().GetCustomBlockerState(isActive, isBlack);
  return isActive;
}

TEST(StoryQuest, IsPlayedInTheLobbyAndReportedUntilTheServerAnswers) {
  PlayerInBattle player;
  bool isOver = false;
  LobbyMode::instance->Battle().EnterBattleInit({kFirstArea, 2}, [&] { isOver = true; });
  // Set before the story is skipped, because its end sends the report. The first report is
  // refused, and the tap on the popup brings the second, which makes two.
  player.Server().Misbehave({.path = "ExitBattle", .refusal = -1});
  SkipTheStory(player);
  player.WaitFor("popup_ok");
  player.Tap("popup_ok");
  player.WaitUntil([&] { return isOver && !IsBlocked(); }, "end of the quest");
  EXPECT_EQ(player.TimesAsked("ExitBattle"), 2);
  // A story is reported with the same 2 as a battle that the crew has won.
  EXPECT_EQ(player.Server().Told("ExitBattle")["result"], 2);
  EXPECT_FALSE(Cache::isEnteringBattle);
}

TEST(StoryQuest, ThatTheServerHasForgottenLeavesTheLobbyUsable) {
  PlayerInBattle player;
  bool isOver = false;
  LobbyMode::instance->Battle().EnterBattleInit({kFirstArea, 2}, [&] { isOver = true; });
  // Unlike -1 above, this refusal is not followed by another try: one request, no call of the end
  // callback, but the lobby is unblocked and the quest forgotten.
  player.Server().Misbehave({.path = "ExitBattle", .times = -1, .refusal = -2});
  SkipTheStory(player);
  player.WaitFor("popup_ok");
  player.Tap("popup_ok");
  player.WaitUntil([] { return !IsBlocked(); }, "lobby");
  EXPECT_FALSE(isOver);
  EXPECT_EQ(player.TimesAsked("ExitBattle"), 1);
  EXPECT_EQ(Cache::questID, -1);
}

TEST(StoryQuest, ThatIsNewEndsOnASettleScreen) {
  PlayerInBattle player({}, [](Account& account) {
    // Quests 2 and 14, the ones entered below, are given empty progress lists.
    account["myQuestProgress"].Member("90000").Set("2", Json::Array());
    account["myQuestProgress"].Member("90001").Set("14", Json::Array());
  });
  ClientConfig::Set(ClientConfigKey::ForBool::system_playEventWhenMainStory, true);
  // The first brings a gift, the second experience too.
  for (const auto& [area, quest] : {std::pair(kFirstArea, 2), std::pair(kFirstArea + 1, 14)}) {
    LobbyMode::instance->Battle().EnterBattleInit({area, quest});
    SkipTheStory(player);
    player.WaitUntil([] { return !IsBlocked(); }, "lobby");
    player.WaitFor("result_close");
    player.Settle();
    // A chest stands where a battle shows its stars.
    EXPECT_TRUE(player.Sees("head/chest"));
    EXPECT_FALSE(player.Sees("head/first"));
    player.Picture("story-quest-" + std::to_string(quest));
    player.Tap("result_close");
    player.Settle();
  }
}

// Tells the lobby that the player has come as far as quest 2 of the first area. It is added only
// when the lobby has no idle panel of its own.
class IdleStandIn : public Component, public IdleGamePanel {
 public:
  void Setup() override {}
  void SetShown(bool) override {}
  void AutoCheckProgress() override {}
  bool IsCheckingProgress() const override { return false; }
  int main_playerAreaID() const override { return kFirstArea; }
  int main_playerLatestQuestID() const override { return 2; }
  FIELDS(IdleStandIn, Component)
};

TEST(StoryQuest, IsPassedOverForTheNextQuestByWhoWantsNoScenes) {
  PlayerInBattle player;
  LobbyMode& lobby = *LobbyMode::instance;
  if (!lobby.idleGameUI) lobby.idleGameUI = &lobby.GetObject().Add<IdleStandIn>();
  ClientConfig::Set(ClientConfigKey::ForBool::system_playEventWhenMainStory, false);
  // Quest 4 is asked for and quest 5 begins. The callback must not run, since no story was played
  // to its end.
  lobby.Battle().EnterBattleInit({kFirstArea, 4}, [] { FAIL(); });
  player.WaitForBattle();
  EXPECT_EQ(Cache::questID, 5);
}

}  // namespace
