// The pots and the bench, from the lobby.
#include <gtest/gtest.h>

#include "localserver/ServerTime.h"
#include "model/ClientData.h"
#include "model/features/FarmingCraftingLog.h"
#include "model/features/FarmingInfo.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/Ports.h"
#include "ui/framework/cells/UITemplateCard.h"

namespace {

// Plays the garden and the bench as a player would, from the lobby, and checks the screen against
// the items held. Have and Sow prepare the server's account before the player enters; Use and
// TapThing then work the screens, by name or by item ID. The bench tests start from Larder, whose
// amounts decide how much can be made. Where the client's own record could differ from the
// server's, a test starts again or reopens the screen to compare them.
constexpr int kOil = 20001, kRope = 20002, kFish = 20004, kBread = 20005, kHerbs = 20006,
              kOre = 20007, kShell = 20008, kOak = 20011, kHoney = 20014, kLemons = 20015,
              kCandles = 20020, kSoup = 20031, kLantern = 20044, kPip = 20045, kTea = 20046,
              kThunder = 20047, kAsh = 20048, kMarmalade = 20055, kBoathook = 30006;

int Held(int id) { return ClientData::instance().GetAmount(id); }

// Empties the stock before adding, so the amount is exact whatever the account began with.
void Have(Account& account, int id, int amount) {
  account.TakeItem(id, account.Amount(id));
  account.AddItem(id, amount);
}

// A negative number of seconds gives a pot that is already ripe. The product is taken in 64 bits,
// as milliseconds soon outgrow an int.
void Sow(Account& account, int slot, int seed, int secondsLeft) {
  account["myFarming"].Add(
      Json::Object({{"slotID", slot},
                    {"seedID", seed},
                    {"endTime", ServerDate(ServerTime() + secondsLeft * int64_t{1000})}}));
}

void Use(Player& player, std::string_view what) {
  player.Tap(what);
  player.Settle();
}

// Cards are told apart by the ID of their item. FAIL leaves only this function, so the test itself
// goes on after a missing card.
void TapThing(Player& player, std::string_view list, int id) {
  for (UITemplateCard* card : player.Find(list)->GetAllInChildren<UITemplateCard>()) {
    if (card->id == id) return player.Tap(card->GetObject());
  }
  FAIL() << id << " is not in " << list;
}

TEST(Garden, ASeedIsPlantedHurriedAndPicked) {
  PlayerInLobby player([](Account& account) {
    Have(account, kPip, 1);
    // Pots 0 and 1 are ripe, 2 and 3 still growing, and 4 and 5 free for planting.
    Sow(account, 0, kPip, -5);
    Sow(account, 1, kTea, -5);
    Sow(account, 2, kLantern, 300);
    Sow(account, 3, kTea, 290);
  });
  EXPECT_TRUE(player.Sees("lobby_garden/badge"));
  Use(player, "lobby_garden");
  Use(player, "garden_pot_4");
  // An empty pot alone is not enough: a seed has to be chosen as well.
  EXPECT_FALSE(player.CanUse("garden_plant"));
  TapThing(player, "seeds/list", kPip);
  player.Picture("garden");
  Use(player, "garden_plant");
  EXPECT_EQ(player.Read("pot4/plate/growing/name"), "Lemon pip");

  // The last pip is gone, and chosen no longer.
  Use(player, "garden_pot_5");
  EXPECT_FALSE(player.CanUse("garden_plant"));
  player.Picture("garden-last-pot");

  Use(player, "garden_pot_4");
  TapThing(player, "speedUps/list", kThunder);
  player.Picture("garden-hurry");
  Use(player, "garden_hurry");
  EXPECT_TRUE(player.Sees("pot4/plate/ripe"));

  const int lemons = Held(kLemons);
  Use(player, "garden_pot_4");
  EXPECT_EQ(Held(kLemons), lemons + 4);
  Use(player, "reward_ok");
  Use(player, "garden_pickAll");
  player.Picture("garden-harvest");
  Use(player, "reward_ok");
  // Pot 4 gave four lemons and pot 0, the other pip, four more. Pot 1 held tea, which adds none.
  EXPECT_EQ(Held(kLemons), lemons + 8);
  EXPECT_TRUE(player.Sees("pot1/plate/idle"));
  EXPECT_TRUE(player.Sees("pot2/plate/growing"));
  EXPECT_FALSE(player.CanUse("garden_pickAll"));
}

TEST(Garden, APotRipensWhileThePlayerWatches) {
  PlayerInLobby player([](Account& account) { Sow(account, 0, kPip, 3600); });
  Use(player, "lobby_garden");
  EXPECT_FALSE(player.CanUse("garden_pickAll"));
  // Only the client's copy is changed, from an hour to two seconds, so the pot must ripen on
  // screen by the client's own count.
  ClientData::instance().myFarming.front()->endTime = ServerDate(ServerTime() + 2000);
  player.WaitFor("pot0/plate/ripe", 60);
  // The button may follow a moment after the pot.
  player.Wait(0.1f);
  EXPECT_TRUE(player.CanUse("garden_pickAll"));
}

TEST(Garden, StaysOpenAfterARefusalAndClosesAfterALostAnswer) {
  PlayerInLobby player([](Account& account) { Sow(account, 0, kPip, -5); });
  Use(player, "lobby_garden");
  const int lemons = Held(kLemons);
  player.Server().Misbehave({.path = "FarmingReceive", .refusal = -1});
  Use(player, "garden_pickAll");
  EXPECT_TRUE(player.Sees("Not today."));
  Use(player, "popup_ok");
  // A refusal takes nothing from the pot, so the garden can stay as it is.
  EXPECT_TRUE(player.Sees("pot0/plate/ripe"));

  // The server does its work, but each answer comes back empty, so the client cannot know what has
  // happened.
  player.Server().Misbehave({.path = "FarmingReceive", .times = -1, .empty = true});
  player.Tap("garden_pickAll");
  player.WaitFor("popup_ok", 60);
  Use(player, "popup_ok");
  EXPECT_FALSE(player.Sees("garden_pickAll"));
  // The lemons have arrived although no reward was shown, and the pot is empty when the garden is
  // opened again.
  EXPECT_EQ(Held(kLemons), lemons + 4);
  Use(player, "lobby_garden");
  EXPECT_TRUE(player.Sees("pot0/plate/idle"));
}

// Seven lemons set the limit for marmalade, at two a jar; honey and candles suffice for more than
// that allows. The herbs are counted after the soup.
void Larder(Account& account) {
  for (const int id : {kOil, kRope, kFish, kBread, kOre, kOak, kShell}) Have(account, id, 6);
  Have(account, kLemons, 7);
  Have(account, kHoney, 9);
  Have(account, kCandles, 4);
  Have(account, kHerbs, 20);
}

void GoToBench(Player& player) {
  Use(player, "lobby_garden");
  Use(player, "garden_bench");
}

// Waits for the result by name, as it may take longer than settling after a tap.
void Make(Player& player) {
  player.Tap("bench_make");
  player.WaitFor("reward_ok");
  player.Settle();
}

TEST(Bench, TryingThingsTeachesARecipe) {
  PlayerInLobby player(Larder);
  GoToBench(player);
  for (const int id : {kFish, kBread, kRope}) TapThing(player, "board/things", id);
  // The bench needs four things before it can be used; the fourth follows.
  EXPECT_FALSE(player.CanUse("bench_make"));
  TapThing(player, "board/things", kOre);
  player.Picture("bench");
  const int ash = Held(kAsh);
  Make(player);
  EXPECT_TRUE(player.Sees("window/failed"));
  // A failed try still yields something: one ash.
  EXPECT_EQ(Held(kAsh), ash + 1);
  player.Picture("bench-failed");
  Use(player, "reward_ok");

  // The right four, but too few herbs.
  for (const int id : {kRope, kOre, kHerbs, kShell}) TapThing(player, "board/things", id);
  Make(player);
  EXPECT_TRUE(player.Sees("window/almost"));
  Use(player, "reward_ok");

  const int soup = Held(kSoup);
  // Slots count from 0 in the order of tapping, so slot 2 holds the herbs and now takes two of
  // them.
  player.Tap("slot2/count/more");
  Make(player);
  EXPECT_TRUE(player.Sees("window/successful"));
  EXPECT_NE(player.Read("morag/speech/line"), "");
  player.Picture("bench-made");
  Use(player, "reward_ok");
  EXPECT_EQ(Held(kSoup), soup + 1);
  // The near miss used one herb and the soup two: 20 - 3 = 17.
  EXPECT_EQ(Held(kHerbs), 17);
  Use(player, "recipes/caption");
  EXPECT_TRUE(player.Sees("A second helping"));

  // The history is the same after it has come from the server.
  for (const bool isFetched : {false, true}) {
    if (isFetched) {
      player.StartAgain();
      GoToBench(player);
    }
    Use(player, "bench_log");
    const auto& history = ClientData::instance().farmingCraftingLogs;
    ASSERT_EQ(history.size(), 3u);
    // The newest entry comes first: the soup, with herbs as its third thing, then the near miss,
    // then the failure.
    EXPECT_EQ(history[0].resourceList[2].amount, 2);
    EXPECT_EQ(history[0].rewardList[0].id, kSoup);
    EXPECT_EQ(history[2].resultType, FarmingCraftingResultType::Failed);
    EXPECT_TRUE(player.Sees("It smoked"));
  }
  player.Picture("bench-history");
}

TEST(Bench, ARecipeIsMadeAsOftenAsTheThingsAllow) {
  PlayerInLobby player(Larder);
  UIPorts::Current().speedAccess(kMarmalade, 1);
  player.Settle();
  player.ScrollTo("window/list", "Make it yourself");
  Use(player, "Make it yourself");
  Use(player, "Recipes");
  TapThing(player, "board/recipes", kSoup);
  // This player has not yet found the soup, so its recipe neither works nor gives its name away.
  EXPECT_FALSE(player.CanUse("bench_make"));
  EXPECT_FALSE(player.Sees("A second helping"));

  TapThing(player, "board/recipes", kMarmalade);
  player.Tap("picker_most");
  // Seven lemons at two a jar are enough for three jars, which need six and leave one over.
  EXPECT_EQ(player.Read("reward/count/number"), "3");
  EXPECT_EQ(player.Read("slot0/need"), "× 6");
  player.Picture("bench-recipe");
  const int jars = Held(kMarmalade);
  Make(player);
  Use(player, "reward_ok");
  EXPECT_EQ(Held(kMarmalade), jars + 3);
  EXPECT_EQ(Held(kLemons), 1);
  // Shows what one jar needs, not the single lemon that is missing.
  EXPECT_EQ(player.Read("slot0/short"), "× 2");
  EXPECT_FALSE(player.CanUse("bench_make"));

  Use(player, "gear/caption");
  TapThing(player, "board/recipes", kBoathook);
  player.Picture("bench-gear");
  Use(player, "bench_lookAtRecipe");
  EXPECT_EQ(player.Read("card/name"), "Boathook");
  player.Picture("bench-preview");
  player.PressBack();
  player.Settle();
  const int hooks = Held(kBoathook);
  // The boathook is still chosen after the look at its card.
  Make(player);
  EXPECT_EQ(Held(kBoathook), hooks + 1);
}

}  // namespace
