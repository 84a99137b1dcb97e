// Button Night's games, played against the local server: what is shown is what the account gains.
#include <gtest/gtest.h>

#include <string>
#include <utility>
#include <vector>

#include "engine/widgets/Sprite.h"
#include "features/events/casino/CasinoAPI.h"
#include "features/events/casino/CasinoRaceShow.h"
#include "model/ClientData.h"
#include "model/features/CampaignInfo.h"
#include "net/ServerAPI.h"
#include "player/PlayerOnQuests.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/framework/cells/UITemplateCard.h"

namespace {
constexpr int kButton = 20024;

// Stands on Button Night's page with so many buttons.
struct Gambler : PlayerOnQuests {
  explicit Gambler(int buttons)
      : PlayerOnQuests([&](Account& account) {
          account["flags"].Add("help_button-night");
          // Paying away whatever the new account holds first makes the balance exactly the number
          // asked for, so the tests can count from it.
          account.Pay(kButton, account.Amount(kButton));
          account.AddItem(kButton, buttons);
        }) {
    Use("campaign_casino");
  }
  // Asks the server's account, while Counter() reads the screen; comparing the two shows whether
  // the client has kept up with the server. Buttons are the default item.
  int Owns(int id = kButton) {
    int amount = 0;
    OnServer([&](Account& account) { amount = account.Amount(id); });
    return amount;
  }
  int Counter() { return std::stoi(Read("top/coin/number")); }
  const UITemplateCard& Prize() { return *Find("prize")->Get<UITemplateCard>(); }
  std::string SpriteOf(const std::string& what) { return Find(what)->Get<Sprite>()->SpriteName(); }
  // The members go in after the error code, so they are written without outer braces, and the
  // reply passes as a successful play whatever they hold.
  void NextPlayIs(const std::string& members) {
    Server().Misbehave({.path = "GetCasinoResult", .reply = R"({"errorCode":0,)" + members + "}"});
  }
  void ReadFailure() {
    WaitFor("popup_ok");
    Use("popup_ok");
  }
  void GoBack() {
    PressBack();
    Settle();
  }
};

TEST(Dice, PayTheSumThatLiesUnderTheCup) {
  Gambler player(100);
  player.Use("casino_dice");
  player.WaitFor("dice_roll");
  EXPECT_FALSE(player.CanUse("dice_roll"));
  player.Picture("casino_dice");
  player.Use("dice_roll");
  EXPECT_EQ(player.TimesAsked("GetCasinoResult"), 0);
  // One tap more than an area takes: the eleventh adds nothing, and the stake stays at ten.
  for (int tap = 0; tap < 11; ++tap) player.Tap("dice_7");
  EXPECT_EQ(player.Read("stake/number"), "x 10");
  player.Picture("casino_dice_bets");
  player.Tap("dice_clear");
  // One chip on each sum from 2 to 12 makes eleven chips, so whichever way the dice fall, exactly
  // one chip wins.
  for (int sum = 2; sum <= 12; ++sum) player.Tap("dice_" + std::to_string(sum));

  player.Tap("dice_roll");
  player.WaitFor("prize");
  player.Tap("dice_7");
  player.Wait(0.5f);
  EXPECT_EQ(player.Read("stake/number"), "x 11");
  player.Picture("casino_dice_won");
  // The sprites are named after the pips, so their sum names the winning area: a 3 and a 4 lead to
  // table/7.
  const std::string area = "table/" + std::to_string(std::stoi(player.SpriteOf("dice/first")) +
                                                     std::stoi(player.SpriteOf("dice/second")));
  EXPECT_TRUE(player.Sees(area + "/won"));
  // With a single chip on the area the amount won equals its rate, which is why the two can be
  // compared.
  const int won = player.Prize().amount;
  EXPECT_EQ(player.Read(area + "/rate"), "x" + std::to_string(won));
  // While the prize is on show the counter still stands at 100; stake and gain reach it by the
  // time the roll button is back.
  EXPECT_EQ(player.Counter(), 100);
  player.WaitFor("dice_roll");
  EXPECT_EQ(player.Owns(), 100 - 11 + won);
  EXPECT_EQ(player.Counter(), player.Owns());
}

TEST(Dice, GoOnAfterARefusalAndCloseWithoutOddsOrRecord) {
  Gambler player(0);
  player.Use("casino_dice");
  player.WaitFor("dice_roll");
  // With no buttons in the account the chip can still be laid; it is the roll that fails, and the
  // stake is cleared afterwards.
  player.Tap("dice_7");
  player.Tap("dice_roll");
  player.ReadFailure();
  player.WaitFor("dice_roll");
  EXPECT_EQ(player.Read("stake/number"), "x 0");
  player.GoBack();

  player.Server().Misbehave({.path = "GetCasinoData", .refusal = -1});
  player.Use("casino_dice");
  player.ReadFailure();
  EXPECT_FALSE(player.Sees("dice_7"));

  ClientData::instance().campaignInfo = {};
  for (const char* game : {"casino_dice", "casino_race", "casino_wheel", "casino_slot"}) {
    player.Use(game);
    EXPECT_FALSE(player.Sees("top/coin")) << game;
  }
}

TEST(Dice, RollNothingAboveTheCapAndWaitForAnotherRequestToEnd) {
  Gambler player(100);
  ClientData::instance().campaignInfo.Get("casino")->dice->limit = 2;
  player.Use("casino_dice");
  player.WaitFor("dice_roll");
  // Chips beyond the limit can be laid, but rolling with them sends nothing; the zero requests
  // checked further down cover this roll too.
  for (int tap = 0; tap < 3; ++tap) player.Tap("dice_7");
  player.Use("dice_roll");
  EXPECT_EQ(player.Read("stake/number"), "x 3");
  player.Tap("dice_clear");

  player.Tap("dice_7");
  // A slow request is under way when the roll is tapped, so the roll is held back at first and
  // goes out once, without a second tap.
  player.Server().Misbehave({.path = "GetCasinoData", .delay = 1});
  ServerAPI::GetCasinoData("Dice", [](ServerResponseObject&) {});
  player.Tap("dice_roll");
  EXPECT_EQ(player.TimesAsked("GetCasinoResult"), 0);
  player.WaitUntil([&] { return player.TimesAsked("GetCasinoResult") == 1; }, "the roll");
}

// The prize that stands highest, under the pointer.
const UITemplateCard& TopField(Gambler& player) {
  // World positions are compared, since the fields are carried round by the disc. The disc needs
  // at least one field, because the result is dereferenced.
  const UITemplateCard* top = nullptr;
  for (const auto* field : player.Find("wheel/disc")->GetAllInChildren<UITemplateCard>()) {
    if (!top || field->GetObject().WorldPosition().y > top->GetObject().WorldPosition().y) {
      top = field;
    }
  }
  return *top;
}

TEST(Wheel, StopsOnWhatIsGivenAndTheFirstSpinIsFree) {
  Gambler player(100);
  player.Use("casino_wheel");
  EXPECT_EQ(player.Read("spin/free"), "1 free today");
  player.Picture("casino_wheel");
  for (const int price : {0, 10, 10}) {
    const int buttons = player.Owns();
    player.Tap("wheel_spin");
    player.WaitFor("wheel_spin");
    const UITemplateCard& prize = player.Prize();
    EXPECT_EQ(TopField(player).id, prize.id);
    EXPECT_EQ(TopField(player).amount, prize.amount);
    // A prize in buttons goes back into the same balance: from 100, a paid spin that wins 20
    // leaves 110. For another item only the price shows.
    EXPECT_EQ(player.Owns(), buttons - price + (prize.id == kButton ? prize.amount : 0));
    EXPECT_GE(player.Owns(prize.id), prize.amount);
    EXPECT_EQ(player.Counter(), player.Owns());
    EXPECT_FALSE(player.Sees("spin/free"));
  }
  player.Picture("casino_wheel_won");

  // Leaves without waiting for the wheel to come to rest: the server has already settled the spin,
  // so the reopened wheel must show the settled balance.
  player.Use("wheel_spin");
  player.GoBack();
  EXPECT_EQ(MusicManager::current(), "casino");
  player.Use("casino_wheel");
  EXPECT_EQ(player.Counter(), player.Owns());
  player.NextPlayIs(R"("slot":{})");
  player.Tap("wheel_spin");
  player.ReadFailure();
  EXPECT_TRUE(player.Sees("wheel_spin"));
}

TEST(Wheel, ShowsWhatASpinHasCostWhoseAnswerWasLost) {
  Gambler player(100);
  player.Use("casino_wheel");
  // The answers come back empty though the spin itself is carried out, so the client has to learn
  // the balance and the used free spin in another way.
  player.Server().Misbehave({.path = "GetCasinoResult", .times = -1, .empty = true});
  player.Use("wheel_spin");
  player.ReadFailure();
  EXPECT_EQ(player.Counter(), player.Owns());
  EXPECT_FALSE(player.Sees("spin/free")) << "the free one is used up";
  EXPECT_TRUE(player.CanUse("wheel_spin"));
}

TEST(Slot, PaysByItsTableAndIsAtRestWhenOpenedAgain) {
  Gambler player(100);
  player.Use("casino_slot");
  EXPECT_EQ(player.Read("pull/free"), "3 free today");
  player.Picture("casino_slot");
  int line = 0;
  for (const Json& row : ServerData::Of(player.Server())["account/casino"]["slot"].Items()) {
    const std::string shown = "pays/" + std::to_string(line++);
    EXPECT_EQ(player.Read(shown + "/pay"), std::to_string(row["pay"].ToInt()));
    for (const auto& [place, member] :
         {std::pair("/a", "symbol1"), std::pair("/b", "symbol2"), std::pair("/c", "symbol3")}) {
      const int symbol = row[member].ToInt();
      EXPECT_EQ(player.SpriteOf(shown + place), symbol < 0 ? "dot-off" : std::to_string(symbol));
    }
  }
  for (const int price : {0, 0, 0, 5}) {
    const int buttons = player.Owns();
    player.Tap("slot_lever");
    player.WaitUntil([&] { return player.Sees("lever/down"); }, "the lever");
    player.Wait(3.4f);
    const int won = player.Sees("prize") ? std::stoi(player.Read("prize/amount")) : 0;
    const std::string first = player.SpriteOf("reels/0/3");
    const bool isTriple =
        first == player.SpriteOf("reels/1/3") && first == player.SpriteOf("reels/2/3");
    EXPECT_EQ(won > 0, isTriple || first == "7" || first == "1");
    player.Wait(2.2f);
    EXPECT_EQ(player.Owns(), buttons - price + won);
    EXPECT_EQ(player.Counter(), player.Owns());
  }

  // A fixed result makes the pictures repeatable: 7, 7, 3 is no triple, but a line that begins
  // with 7 pays as well.
  player.NextPlayIs(R"("slot":{"id":20024,"amount":30,"symbol":[7,7,3]})");
  player.Tap("slot_pull");
  player.WaitUntil([&] { return player.Sees("lever/down"); }, "the lever");
  player.Wait(0.5f);
  player.Picture("casino_slot_rolling");
  player.WaitFor("prize");
  player.Wait(0.5f);
  player.Picture("casino_slot_won");
  EXPECT_EQ(player.SpriteOf("reels/2/3"), "3");
  player.GoBack();
  player.Use("casino_slot");
  EXPECT_FALSE(player.Sees("prize") || player.Sees("case/won"));
}

TEST(Slot, TheAutomaticModeEndsWithAFailureAndWithTheButtons) {
  Gambler player(100);
  player.Use("casino_slot");
  // Two symbols cannot fill three reels, so the result is refused and the automatic mode switches
  // itself off after this one request.
  player.NextPlayIs(R"("slot":{"symbol":[1,2]})");
  player.Tap("slot_auto");
  player.ReadFailure();
  EXPECT_EQ(player.Read("slot_auto"), "Auto: off");
  EXPECT_EQ(player.TimesAsked("GetCasinoResult"), 1);

  player.Tap("slot_auto");
  player.WaitUntil([&] { return !player.Sees("pull/free"); }, "three free plays", 30);
  EXPECT_EQ(player.Read("slot_auto"), "Auto: on");
  // A price far above the 100 buttons the player began with ends the mode; the count then stays at
  // five, the failed play included.
  ClientData::instance().campaignInfo.Get("casino")->slot->consume = 9000;
  player.WaitUntil([&] { return !player.CanUse("slot_auto"); }, "the end of the buttons");
  player.Wait(3);
  EXPECT_EQ(player.TimesAsked("GetCasinoResult"), 5);
}

TEST(Race, IsRunInTheOrderOfThePodiumAndPaysTheChipsOnTheWinner) {
  Gambler player(200);
  player.Use("casino_race");
  EXPECT_EQ(MusicManager::current(), "race_pre");
  EXPECT_FALSE(player.CanUse("race_start"));
  const std::vector<Object*> runners = player.FindAll("race_runner");
  ASSERT_EQ(runners.size(), 4u);
  EXPECT_LT(runners[0]->WorldPosition().x, runners[1]->WorldPosition().x);
  // A chip is worth 10, so eight taps would make 80; a runner takes no more than six chips.
  for (int tap = 0; tap < 8; ++tap) player.Tap(*runners[0]);
  EXPECT_EQ(player.Read("stake/number"), "Stake 60");
  player.Tap("race_clear");
  EXPECT_FALSE(player.CanUse("race_start"));
  // Nine chips, 90 in all, with every runner backed, so there is a prize whoever wins.
  for (const int runner : {0, 0, 0, 1, 1, 2, 2, 3, 3}) player.Tap(*runners[runner]);
  player.Wait(0.4f);
  player.Picture("casino_race_bets");

  player.Tap("race_start");
  player.WaitFor("race_skip");
  player.Wait(5.9f);
  player.Picture("casino_race_running");
  player.WaitUntil([&] { return player.Find("show/track")->Position().x <= -4335; }, "the finish");
  std::vector<float> reached;
  for (const std::string lane : {"0", "1", "2", "3"}) {
    reached.push_back(player.Find("show/" + lane + "/runner")->Position().x);
    EXPECT_FALSE(player.Sees("show/" + lane + "/third"));
  }
  player.Wait(1.5f);
  player.Picture("casino_race_finish");
  player.WaitFor("race_back");
  player.Wait(0.8f);
  player.Picture("casino_race_podium");
  for (int r = 0; r < 4; ++r) {
    int ahead = 0;
    // A lead of 100 or less does not count. For positions 900, 700, 500 and 300 the results are 0,
    // 1, 2 and 3, the numbers expected on the podium.
    for (const float other : reached) ahead += other > reached[r] + 100;
    EXPECT_EQ(player.Find("podium/" + std::to_string(r))->Get<CasinoRaceShowGetNumber>()->number,
              ahead);
  }
  EXPECT_EQ(player.Owns(), 200 - 90 + player.Prize().amount);
  player.Use("race_back");
  player.Picture("casino_race_again");
  EXPECT_EQ(player.Counter(), player.Owns());
  EXPECT_EQ(player.TimesAsked("GetCasinoData"), 2);
  player.GoBack();
  EXPECT_EQ(MusicManager::current(), "casino");
}

TEST(Race, CanBeSkippedAndRefusesAWinnerWhoDoesNotRun) {
  Gambler player(200);
  player.Use("casino_race");
  // Card 10101 is not among the four runners, so the race is not run and the stake is cleared.
  player.NextPlayIs(R"("race":{"cardID":10101,"id":20024,"amount":50})");
  player.Tap("race_runner");
  player.Tap("race_start");
  player.ReadFailure();
  EXPECT_EQ(player.Read("stake/number"), "Stake 0");

  player.NextPlayIs(R"("race":{"cardID":10103,"id":20024,"amount":50})");
  player.Tap("race_runner");
  player.Tap("race_start");
  player.WaitFor("race_skip");
  player.Use("race_skip");
  EXPECT_TRUE(player.Sees("podium/3/badge/1"));
  EXPECT_FALSE(player.Sees("prize"));

  // Going back to the bets fetches the runners again; a single one cannot make a race, so the
  // start is not offered.
  player.Server().Misbehave(
      {.path = "GetCasinoData", .reply = R"({"errorCode":0,"casinoData":[{"id":10107}]})"});
  player.GoBack();
  player.ReadFailure();
  EXPECT_FALSE(player.Sees("race_start"));
}
}  // namespace
