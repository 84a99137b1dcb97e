// A request that a screen waits for ends exactly once, and leaves nothing behind.
#include <gtest/gtest.h>

#include "core/scenes/AndroidBackManager.h"
#include "features/social/gifts/GiftAPI.h"
#include "model/ClientData.h"
#include "net/SignInAPI.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UILoading.h"
#include "ui/framework/screens/UIPopUp_.h"

namespace {

constexpr FailureCaptions kCaptions{"2_lobby_gift_receiveList", "2_lobby_gift_receiveFailed"};
// The welcome gift brings five of this item.
constexpr int kInvitation = 20026;

// Writes through the pointer when the request has ended, so the vector must outlive the routine.
// Its size tells how many requests have ended.
Routine TakeWelcome(std::vector<Answer>* answers) {
  answers->push_back(co_await Ask(kCaptions, ServerAPI::ReceiveGifts, ServerAPI::Texts{"welcome"}));
}

// Both are counts, so a request that took a lock and did not give it back would show here.
void ExpectNothingLeft() {
  EXPECT_EQ(UILoading::Count(), 0);
  EXPECT_EQ(AndroidBackManager::GetInstance().islock(), 0);
}

TEST(Ask, ASecondOneWaitsUntilTheLockIsFree) {
  PlayerInLobby player;
  std::vector<Answer> answers;
  // The lag keeps the first request open while the second one starts.
  player.Server().Misbehave({.path = "ReceiveGifts", .lag = 0.5});
  StartRoutine(TakeWelcome(&answers));
  StartRoutine(TakeWelcome(&answers));
  // The waiting request counts as loading too.
  EXPECT_EQ(UILoading::Count(), 2);
  player.WaitFor("popup_ok");
  // The box belongs to the second request, whose answer comes after the tap, so only the first one
  // is in the list yet.
  ASSERT_EQ(answers.size(), 1u);
  EXPECT_EQ(RewardsOf(answers[0]).size(), 2u);
  // Nothing is left for the second one, and the player reads that.
  player.Tap("popup_ok");
  player.Settle();
  ASSERT_EQ(answers.size(), 2u);
  // An ordinary failure: no success, but not dropped either, so the screen may go on.
  EXPECT_FALSE(answers[1] || answers[1].isDropped);
  ExpectNothingLeft();
}

TEST(Ask, MergesAlsoWhenNobodyWaitsAnyMore) {
  PlayerInLobby player;
  const int before = ClientData::instance().GetAmount(kInvitation);
  std::vector<Answer> answers;
  // Stopped as soon as it has started: the request is on its way, but nobody is there to take the
  // answer.
  StartRoutine(TakeWelcome(&answers)).Stop();
  player.Settle();
  EXPECT_TRUE(answers.empty());
  // The gift reaches the player's data without the routine's help.
  EXPECT_EQ(ClientData::instance().GetAmount(kInvitation), before + 5);
  ExpectNothingLeft();
}

TEST(Ask, EndsWhenThePlayerIsSentAway) {
  PlayerInLobby player;
  player.AllowError("800");
  player.Server().Misbehave({.path = "ReceiveGifts", .error = "800"});
  std::vector<Answer> answers;
  StartRoutine(TakeWelcome(&answers));
  player.WaitUntil([&] { return !answers.empty(); }, "end of the request");
  // A dropped request still has to come back with an answer, or the routine would wait for ever.
  EXPECT_TRUE(answers[0].isDropped);
}

// The player is sent to the title then, and no screen may go on with what it had.
TEST(Ask, IsDroppedWhenTheAccountDoesNotComeAfterALostAnswer) {
  PlayerInLobby player;
  player.AllowError(player.Server().Address());
  player.Server().Misbehave({.path = "ReceiveGifts", .cut = true});
  // The account would have to make up for the lost answer, and it is cut off as well.
  player.Server().Misbehave({.path = "GetUserData", .times = -1, .cut = true});
  std::vector<Answer> answers;
  StartRoutine(TakeWelcome(&answers));
  player.WaitFor("popup_ok");
  player.Tap("popup_ok");
  player.WaitUntil([&] { return !answers.empty(); }, "end of the request", 60);
  EXPECT_TRUE(answers[0].isDropped);
  // The first box was tapped away, so this is another one.
  EXPECT_TRUE(player.Sees("popup_ok")) << "the way to the title";
}

TEST(Ask, AReplyOfItsOwnKindComesWithItsRecord) {
  PlayerInLobby player;
  std::optional<AnswerOf<APIData::GetTraansferResult>> answer;
  // The pointer is a parameter and not a capture, because the lambda is gone after this statement
  // while the coroutine lives on with its own copies of the parameters.
  StartRoutine([](decltype(answer)* to) -> Routine {
    *to = co_await AskFor<APIData::GetTraansferResult>(kCaptions, ServerAPI::GetTransferID);
  }(&answer));
  player.Settle();
  // The outer optional says that the routine has ended, the inner value that the request
  // succeeded.
  ASSERT_TRUE(answer && *answer);
  EXPECT_NE((*answer)->transferID, "");
}

TEST(Ask, AFailureWithoutACaptionNamesAReason) {
  PlayerInLobby player;
  player.AllowError("cannot be read");
  // The first reply reports no error but has a word where it does not fit, so reading it fails.
  // The second can be read, and its code is all there is to show.
  for (const auto& [reply, reason] :
       {std::pair(R"({"errorCode": 0, "item": "soup"})", "cannot be read"),
        std::pair(R"({"errorCode": -7})", "Error -7")}) {
    player.Server().Misbehave({.path = "ReceiveGifts", .reply = reply});
    StartRoutine([]() -> Routine {
      co_await Ask(FailureCaptions(), ServerAPI::ReceiveGifts, ServerAPI::Texts{"welcome"});
    }());
    player.WaitFor(reason);
    // Closes the box, so that the next round does not find this one.
    player.Tap("popup_ok");
  }
}

TEST(Ask, AQuestionEndsHoweverItsBoxGoes) {
  PlayerInLobby player;
  // The box can go by its button, by the back key, by being closed from code or by another box
  // taking its place. Only the button means yes. The replacing box comes last because it stays
  // open.
  const std::pair<std::function<void()>, bool> kEnds[] = {
      {[&] { player.Tap("popup_yes"); }, true},
      {[&] { player.PressBack(); }, false},
      {[] { UIPopUp_::Close(); }, false},
      {[] { UIPopUp_::Open("Another", "matter", [] {}); }, false}};
  for (const auto& [end, expected] : kEnds) {
    std::optional<bool> choice;
    StartRoutine([](std::optional<bool>* to) -> Routine {
      *to = co_await Confirm("Soup", "A second helping?");
    }(&choice));
    player.Settle();
    // No choice may be reported while the box still stands.
    EXPECT_FALSE(choice.has_value());
    end();
    // Gives the routine time to go on after the box has gone.
    player.Wait(0.1f);
    EXPECT_EQ(choice, expected);
  }
}

}  // namespace
