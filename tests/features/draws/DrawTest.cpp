// The draw, the pick-one box and the merge, as a player reaches them from the lobby.
#include <gtest/gtest.h>

#include <string>

#include "features/gacha_shop/draw/GachaMode.h"
#include "features/gacha_shop/draw/GachaRules.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "model/ClientData.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {
constexpr int kGem = 20022, kInvitation = 20026, kCrate = 20029, kRibbon = 20037, kReceipt = 20060;
constexpr int kAurelie = 10106, kNaima = 10112, kMemory = 15012;
// The last three count on from kLanterns, as 5, 6 and 7. They are compared with the banners' ids,
// so a name put in between would shift those after it.
enum Banner { kStairs = 1, kPhotographs = 2, kLanterns = 4, kFirstKnock, kSecondKnock, kRetry };

// The amount as the client knows it. OnServerHolds gives the server's, and the two are compared
// where an answer gets lost.
int Held(int id) { return ClientData::instance().GetAmount(id); }
// Needs an open draw, as it goes through the instance without a check.
int Selected() { return GachaMode::GetInstance()->Selected()->id; }

class Drawer : public PlayerInLobby {
 public:
  using PlayerInLobby::PlayerInLobby;

  // Goes by command, not by the lobby's button, so it can start at any banner. A failed ASSERT
  // leaves this method but not the test that called it.
  void OpenAt(int banner) {
    CommandManager::Execute(CommandData(CommandType::GACHA, banner, -1));
    WaitFor("gacha_back");
    Settle();
    ASSERT_EQ(Selected(), banner);
  }
  // Does not settle afterwards, so that the caller can act while the request or the show is still
  // running.
  void Order(std::string_view button) {
    Tap(button);
    Tap("popup_yes");
  }
  // Skips the animation first and then, if the button is there, the reveals that follow. The short
  // wait gives that second button time to appear; without it the check could come too early.
  void SkipTheShow() {
    WaitFor("draw_skip");
    Tap("draw_skip");
    WaitUntil([&] { return !Sees("draw_skip"); }, "the end of the animation");
    Wait(0.1f);
    if (Sees("gacha_skipAll")) Tap("gacha_skipAll");
    Settle();
  }
  void TapAndSettle(std::string_view what) {
    Tap(what);
    Settle();
  }
  // Looks through the topmost view for a cell of this id that has a click callback, since a cell
  // without one would not react. It taps the first it finds and fails the test if there is none.
  void TapThing(int id) {
    for (Object* object : UIViewFlow::GetTop()->GetObject().Children()) {
      for (UITemplateCard* cell : object->GetAllInChildren<UITemplateCard>()) {
        if (cell->id == id && cell->clickCB) return Tap(cell->GetObject()), Settle();
      }
    }
    Fail("no cell of " + std::to_string(id));
  }
  // The amount leaves the lambda through a captured variable, so this relies on OnServer having
  // run it before returning.
  int OnServerHolds(int id) {
    int amount = 0;
    OnServer([&](Account& account) { amount = account.Amount(id); });
    return amount;
  }
  // Counts the log's entries, which tells a request that was carried out twice from one that was
  // merely sent twice.
  size_t DrawsOnServer() {
    size_t draws = 0;
    OnServer([&](Account& account) { draws = account["_gachaLog"].Size(); });
    return draws;
  }
};

TEST(Draw, ShowsEveryBannerItsChancesAndTheWayBack) {
  Drawer player;
  EXPECT_TRUE(player.Sees("draw/badge"));
  player.Tap("lobby_draw");
  player.WaitFor("gacha_one");
  player.Settle();
  EXPECT_FALSE(player.Sees("gacha_last"));
  player.Picture("gacha-1");
  player.TapAndSettle("gacha_rates");
  player.Picture("gacha-rates");
  player.ScrollTo("rates/view", "ensured-hint");
  player.Picture("gacha-rates-below");
  player.TapAndSettle("close");
  player.TapAndSettle("gacha_featured");
  player.Picture("gacha-featured");
  player.PressBack();
  player.Settle();

  // The walk starts at banner 1 and ends at 7, the last one. Banner 6 is not among them: it turns
  // up once the first knock has been used.
  for (const int banner : {4, 2, 3, 8, 5, 7}) {
    player.Tap("gacha_next");
    player.Wait(1.2f);
    player.Settle();
    EXPECT_EQ(Selected(), banner);
    player.Picture("gacha-" + std::to_string(banner));
  }
  EXPECT_FALSE(player.Sees("gacha_next"));
  EXPECT_FALSE(player.Sees("gacha_one"));
  // Dragging to the right goes back by one banner, from 7 to 5.
  player.Drag({500, 300}, {900, 300});
  player.Wait(1);
  EXPECT_EQ(Selected(), kFirstKnock);

  player.PressBack();
  player.WaitFor("lobby_draw");
  player.Settle();
  // The draw is left by back and then by home, and opened again after both, so neither way may
  // leave it half open.
  EXPECT_FALSE(GachaMode::IsOpen());
  player.OpenAt(kPhotographs);
  player.Tap("home");
  player.WaitFor("lobby_draw");
  player.Settle();
  player.OpenAt(kLanterns);
}

TEST(Draw, RevealsANewHeroineStageByStageForNothingOnceADay) {
  Drawer player([](Account& account) {
    // With 49 draws counted of 50, the next one is certain, hence the hint of 1 or fewer.
    // Afterwards the count starts again at 50.
    account["_ensure"].Set("1", 49);
    // She must not be held already, or the draw could not show her as new.
    account.Remove("card", "id", kAurelie);
  });
  const int invitations = Held(kInvitation);
  player.OpenAt(kStairs);
  EXPECT_TRUE(player.Sees("Certain in 1 or fewer"));
  player.TapAndSettle("gacha_one");
  player.Picture("gacha-question");
  player.Tap("popup_yes");
  player.WaitFor("draw_skip");
  // The stages come one after another, so each is awaited by something that belongs to it before
  // its picture is taken.
  player.WaitFor("voice/all/line", 200);
  player.Wait(2);
  player.Picture("gacha-reveal-voice");
  player.WaitFor("band/name");
  player.Wait(0.6f);
  player.Picture("gacha-reveal-cut-in");
  player.WaitFor("plate/new");
  player.Wait(2.6f);
  player.Picture("gacha-reveal-heroine");
  player.Tap("reveal_next");
  player.WaitFor("story_skip");
  player.Tap("story_skip");
  // After the story comes either the result or a question, and the question has to be answered
  // before the result can be reached.
  player.WaitUntil([&] { return player.Sees("reward_ok") || player.Sees("popup_yes"); }, "result");
  if (player.Sees("popup_yes")) player.Tap("popup_yes");
  player.WaitFor("reward_ok");
  player.TapAndSettle("reward_ok");
  // The certain card may be either of the two, so their sum is checked: one of them has come,
  // whichever it is.
  EXPECT_EQ(player.OnServerHolds(kAurelie) + player.OnServerHolds(kNaima), 1);
  EXPECT_EQ(Held(kInvitation), invitations);
  EXPECT_TRUE(player.Sees("Certain in 50 or fewer"));

  player.Order("gacha_one");
  player.SkipTheShow();
  // The first draw of the day left the invitations as they were; the second costs one.
  EXPECT_EQ(Held(kInvitation), invitations - 1);
}

TEST(Draw, OfTenBringsItsBonusAndStandsInTheHistory) {
  Drawer player;
  const int gems = Held(kGem);
  player.OpenAt(kLanterns);
  player.Order("gacha_ten");
  player.WaitFor("draw_skip");
  player.Tap("draw_skip");
  // The condition acts as well as looks: at each turn it closes a story or a question that stands
  // in the way, until a thing or the result is shown.
  player.WaitUntil(
      [&] {
        if (player.Sees("story_skip")) player.Tap("story_skip");
        if (player.Sees("popup_yes")) player.Tap("popup_yes");
        return player.Sees("thing/name") || player.Sees("reward_ok");
      },
      "a thing", 200);
  player.Wait(0.6f);
  player.Picture("gacha-reveal-thing");
  player.PressBack();
  player.Settle();
  player.Picture("gacha-result");
  player.Tap("reward_ok");
  player.WaitFor("Left on the step besides");
  player.Settle();
  player.TapAndSettle("reward_ok");
  EXPECT_EQ(Held(kGem), gems - 300);
  // Read after the draw, so that the one gained below can come from the chest alone.
  const int invitations = Held(kInvitation);
  player.Picture("gacha-chest");
  player.TapAndSettle("ready/take");
  player.TapAndSettle("reward_ok");
  EXPECT_EQ(Held(kInvitation), invitations + 1);
  player.TapAndSettle("gacha_log");
  EXPECT_TRUE(player.Sees("Besides"));
  player.Picture("gacha-log");
}

TEST(Draw, GoesStepByStepAndPutsWhatIsUsedUpLast) {
  Drawer player;
  player.OpenAt(kFirstKnock);
  player.Order("gacha_ten");
  player.SkipTheShow();
  player.TapAndSettle("reward_ok");
  EXPECT_TRUE(player.Sees("Somebody stirred upstairs. Try the second knock."));
  player.PressBack();
  player.Settle();
  // Going back from the message leads on to the second knock, without a touch of gacha_next.
  EXPECT_EQ(Selected(), kSecondKnock);
  player.Order("gacha_ten");
  player.SkipTheShow();
  player.TapAndSettle("reward_ok");
  player.Wait(1);
  // A banner that is used up stays selected and can still be read, but it has become the last one
  // and its button is blocked.
  EXPECT_EQ(Selected(), kSecondKnock);
  EXPECT_TRUE(player.Sees("The Second Knock"));
  EXPECT_FALSE(player.Sees("gacha_next"));
  EXPECT_FALSE(player.CanUse("gacha_ten"));
  player.Picture("gacha-used-up");
}

TEST(Draw, LeadsToWhereALackingPriceIsSold) {
  Drawer player([](Account& account) {
    // Adding the difference brings the amount to exactly 9, whatever the account held before; the
    // difference may be negative. One invitation is then missing for ten draws.
    account.AddItem(kInvitation, 9 - account.Amount(kInvitation));
    account.AddItem(kGem, 100 - account.Amount(kGem));
  });
  player.OpenAt(kStairs);
  EXPECT_FALSE(player.CanUse("gacha_ten"));
  player.Picture("gacha-lacking");
  for (const char* step : {"gacha_lacking", "Blank invitation", "quantity_yes"}) {
    player.TapAndSettle(step);
  }
  // Whether the purchase asks once more is left open here.
  if (player.Sees("popup_yes")) player.TapAndSettle("popup_yes");
  player.TapAndSettle("reward_ok");
  player.Picture("gacha-shop");
  player.PressBack();
  player.Settle();
  EXPECT_TRUE(player.CanUse("gacha_ten"));

  // Gems come in packs. Home, from there, leaves the draw as well.
  player.TapAndSettle("gacha_next");
  player.TapAndSettle("gacha_lacking");
  EXPECT_TRUE(player.Sees("pack"));
  player.TapAndSettle("home");
  EXPECT_FALSE(GachaMode::IsOpen());
  player.Picture("gacha-left");
  player.Tap("lobby_draw");
  player.WaitFor("gacha_one");
}

TEST(Draw, ThatIsTriedAgainIsPaidAndKeptOnce) {
  Drawer player;
  const int gems = Held(kGem);
  const size_t cards = ClientData::instance().myCards.size();
  player.OpenAt(kRetry);
  player.Order("gacha_ten");
  player.SkipTheShow();
  player.Picture("gacha-retry");
  player.PressBack();
  player.Settle();
  player.Tap("retry_again");
  player.SkipTheShow();
  player.TapAndSettle("retry_keep");
  EXPECT_EQ(Held(kGem), gems - 300);
  // Two tens were shown, but one was kept and paid: ten cards and 300 gems.
  EXPECT_EQ(ClientData::instance().myCards.size(), cards + 10);
  player.TapAndSettle("gacha_back");
  EXPECT_FALSE(GachaMode::IsOpen());
}

TEST(Draw, IsNeitherLostNorPaidTwice) {
  Drawer player;
  const int gems = Held(kGem);
  const size_t cards = ClientData::instance().myCards.size();
  // The numbers are totals since the start of the test, not those of one step. Gems are checked on
  // the server and on the client, so a price paid twice and a client that missed the change both
  // show.
  const auto expectDraws = [&](size_t draws, int price, size_t gained) {
    EXPECT_EQ(player.DrawsOnServer(), draws);
    EXPECT_EQ(player.OnServerHolds(kGem), gems - price);
    EXPECT_EQ(Held(kGem), gems - price);
    EXPECT_EQ(ClientData::instance().myCards.size(), cards + gained);
  };

  // Taps while the answer is on its way, and leaves in the middle of the show.
  player.OpenAt(kPhotographs);
  player.Server().Misbehave({.path = "Gacha", .delay = 0.3});
  player.Order("gacha_one");
  // A second order straight past the button, while the first is unanswered. Together with the
  // touch of back it must still come to one draw, at 20 gems.
  GachaMode::GetInstance()->GachaOne();
  player.PressBack();
  player.WaitFor("draw_skip");
  player.StartAgain();
  expectDraws(1, 20, 1);

  // One answer is lost, and the request is sent again. Then all of them are.
  player.OpenAt(kPhotographs);
  player.AllowError("Gacha");
  // The server has made the draw although its answer is empty. The request sent again must
  // therefore bring the same draw, not a second one: two in all, at 40 gems.
  player.Server().Misbehave({.path = "Gacha", .empty = true});
  player.Order("gacha_one");
  player.SkipTheShow();
  player.TapAndSettle("reward_ok");
  expectDraws(2, 40, 2);
  // With times at -1 the answers stay empty until Behave is called.
  player.Server().Misbehave({.path = "Gacha", .times = -1, .empty = true});
  player.Order("gacha_ten");
  player.WaitUntil([&] { return player.AllText().find("past draws.") != std::string::npos; },
                   "the failure", 120);
  player.Settle();
  // Must come before the way back to the lobby, so that the client can get answers again and catch
  // up.
  player.Server().Behave();
  player.Picture("gacha-lost");
  player.PressBack();
  player.WaitFor("lobby_draw");
  player.Settle();
  // The draw counts although its answer was lost: 20 + 20 + 200 gems, and 1 + 1 + 10 cards.
  expectDraws(3, 240, 12);

  // It is refused.
  player.OpenAt(kPhotographs);
  player.Server().Misbehave({.path = "Gacha", .refusal = -1});
  player.Order("gacha_ten");
  player.Settle();
  player.PressBack();
  player.Settle();
  // A refusal changes nothing, so the totals are those from before.
  expectDraws(3, 240, 12);
  player.TapAndSettle("gacha_back");

  // The game ends before a try is accepted.
  player.OpenAt(kRetry);
  player.Order("gacha_ten");
  player.SkipTheShow();
  player.StartAgain();
  player.OpenAt(kRetry);
  // The try that was still open is paid and its cards are held: 240 + 300 gems, and 12 + 10 cards.
  expectDraws(4, 540, 22);
}

TEST(Rewards, RevealOnlyTheirCards) {
  Drawer player;
  Stuff again(20038, 1);
  again.originID = kAurelie;
  LobbyRewards& rewards = LobbyMode::instance->Rewards();
  // The routine runs beside the test, which can therefore wait for what it shows and touch it.
  StartRoutine(rewards.Present({"2_lobby_resultTitle_gacha", {{kGem, 5}, again, {kMemory, 1}}}));
  player.WaitFor("On the Step");
  player.Wait(0.7f);
  player.Picture("gacha-reveal-memory");
  player.WaitFor("reward_ok");
  player.TapAndSettle("reward_ok");

  LobbyMode::instance->OpenUI("workshop", "MediaSample", true);
  player.Tap("sample_lights");
  // Touches the ring anew at each turn, for as long as it is there, until the last button appears.
  player.WaitUntil(
      [&] {
        if (player.Sees("lights_ring")) player.Tap("lights_ring");
        return player.Sees("lights_on");
      },
      "her name");
  player.Picture("gacha-lights");
  player.Tap("lights_on");
}

TEST(Bag, OpensAPickOneBox) {
  Drawer player;
  const int crates = Held(kCrate), ribbons = Held(kRibbon);
  CommandManager::Execute(CommandData(CommandType::BACKPACK_ITEM, -1, -1));
  player.Settle();
  player.TapThing(kCrate);
  player.TapAndSettle("item_open");
  player.TapAndSettle("finder_choices");
  player.Picture("box-contents");
  player.PressBack();
  player.Settle();
  player.TapAndSettle("finder_use");
  // Raises the number from one box to two, which is why two crates go and four ribbons come, two
  // from each.
  player.Tap("picker_more");
  player.TapThing(kRibbon);
  player.Picture("box-choice");
  player.TapAndSettle("quantity_yes");
  EXPECT_EQ(Held(kCrate), crates - 2);
  EXPECT_EQ(Held(kRibbon), ribbons + 4);
}

TEST(Bag, MergesWholeBatchesOnly) {
  Drawer player;
  CommandManager::Execute(CommandData(CommandType::BACKPACK_ITEM, -1, -1));
  player.Settle();
  player.TapAndSettle("bag_merge");
  EXPECT_FALSE(player.CanUse("merge_do"));
  const int receipts = Held(kReceipt);
  player.TapThing(kReceipt);
  player.TapAndSettle("picker_most");
  player.Picture("merge");
  player.Order("merge_do");
  player.Settle();
  player.TapAndSettle("reward_ok");
  // Ten receipts make a batch, and the rest stays: of 37, for example, 7 would be left. That is
  // too few for another merge, so the button is blocked again.
  EXPECT_EQ(Held(kReceipt), receipts % 10);
  EXPECT_FALSE(player.CanUse("merge_do"));
}

TEST(Rates, AreCutOffButLoseNothingToRounding) {
  // In floating point 0.29 * 100 falls just below 29, and simply cutting it off would give 28%.
  EXPECT_EQ(GachaRules::RateText(0.29), "29%");
  // Rounding 12.3456 would give 12.346; a chance must not be shown higher than it is.
  EXPECT_EQ(GachaRules::RateText(0.123456), "12.345%");
}
}  // namespace
