// The gift box, from the lobby.
#include <gtest/gtest.h>

#include "engine/widgets/Label.h"
#include "localserver/ServerTime.h"
#include "model/ClientData.h"
#include "player/PlayerInLobby.h"

namespace {

// Item ids that the tests count before and after taking; lemons come only in Bruna's parcel, tea
// in both of the others.
constexpr int kLemons = 20015, kTea = 20016;

// The sender doubles as the uuid, so a sender may stand only once in a list and a test can remove
// a parcel by its sender's name. The message holds a backslash and an n as two characters, and the
// letter is expected to show a line break in their place.
Json GiftFrom(const char* from, int64_t ticks, int id, int amount) {
  return Json::Object({{"uuid", from},
                       {"from", from},
                       {"message", "For the Captain. \\nMind the string."},
                       {"ticks", ticks},
                       {"id", id},
                       {"amount", amount}});
}

// As texts, 900 would stand above 1000.
void ThreeGifts(Account& account) {
  // Bruna's parcel carries ten things: the plain id and amount, and nine more under numbered keys.
  // Slot 1 becomes id_1 = 20001 with amount_1 = 2, and slot 9 becomes id_9 = 30006 with amount_9 =
  // 1.
  Json hamper =
      GiftFrom("Bruna", 1000, kLemons, 4).Set("endTime", ServerDate(ServerTime() + 3 * kDay));
  for (int slot = 1; slot < 10; ++slot) {
    const std::string ending = "_" + std::to_string(slot);
    hamper.Set("id" + ending, slot == 9 ? 30006 : 20000 + slot)
        .Set("amount" + ending, 1 + slot % 3);
  }
  // Stored neither from newest to oldest nor the other way, so the order Bruna, Wenna, Omara on
  // the screen has to come from sorting by ticks.
  account["giftList"] =
      Json::List{GiftFrom("Wenna", 900, kTea, 2), hamper, GiftFrom("Omara", 80, kTea, 1)};
}

void Open(Player& player) {
  player.Tap("lobby_gifts");
  player.Settle();
}

// Each name is followed by a space, the last one too, so expected texts end in a space.
std::string Senders(Player& player, const char* rows) {
  std::string names;
  for (Object* row : player.FindAll(rows)) names += row->Get<Label>()->Text() + " ";
  return names;
}

int Held(int id) { return ClientData::instance().GetAmount(id); }

TEST(GiftBox, LosesNothingWithAnAnswer) {
  PlayerInLobby player(ThreeGifts);
  const int lemons = Held(kLemons);
  Open(player);
  player.AllowError("ReceiveGifts");
  // The answer to the taking comes back empty, so the client can't learn from it what it received.
  player.Server().Misbehave({.path = "ReceiveGifts", .times = -1, .empty = true});
  player.Tap("gift_all");
  player.WaitFor("popup_ok", 120);
  player.Settle();
  player.Tap("popup_ok");
  player.Settle();
  // Exactly four: the parcel must be neither lost with the answer nor counted twice.
  EXPECT_EQ(Held(kLemons), lemons + 4);
  EXPECT_FALSE(player.Sees("lobby_gifts/badge"));
}

TEST(GiftBox, APlayerTakesOneAndThenAll) {
  PlayerInLobby player(ThreeGifts);
  EXPECT_TRUE(player.Sees("lobby_gifts/badge"));
  Open(player);
  player.Picture("gift");
  EXPECT_EQ(Senders(player, "gift_row/from"), "Bruna Wenna Omara ");
  EXPECT_EQ(player.Read("size/number"), "3/100");
  EXPECT_EQ(player.Read("detail/from"), "Bruna");
  player.Tap("gift_log");
  player.Settle();
  player.Picture("gift-log-none");
  player.PressBack();

  // Counted before anything is taken, so that the checks hold whatever the account starts with.
  const int tea = Held(kTea), lemons = Held(kLemons);
  player.Tap("Wenna");
  EXPECT_EQ(player.Read("detail/letter"), "For the Captain. \nMind the string.");
  player.Tap("gift_take");
  player.Settle();
  EXPECT_EQ(Held(kTea), tea + 2);
  player.Tap("×2");
  player.WaitFor("Evening tea");
  player.Tap("reward_ok");
  EXPECT_EQ(Senders(player, "gift_row/from"), "Bruna Omara ");

  player.Tap("gift_all");
  player.Settle();
  player.Picture("gift-taken");
  EXPECT_EQ(Held(kLemons), lemons + 4);
  player.PressBack();
  player.Settle();
  player.Picture("gift-empty");
  EXPECT_TRUE(player.Sees("No parcels"));
  EXPECT_FALSE(player.CanUse("gift_all"));
  EXPECT_FALSE(player.Sees("gift_take"));

  player.Tap("gift_log");
  player.Settle();
  player.Picture("gift-log");
  // One entry for Wenna's parcel, taken alone, and two for those taken together.
  EXPECT_EQ(player.FindAll("Taken on").size(), 3u);
  player.PressBack();
  EXPECT_FALSE(player.Sees("Parcels taken"));
  player.PressBack();
  player.Settle();
  EXPECT_TRUE(player.Sees("lobby_gifts"));
  EXPECT_FALSE(player.Sees("lobby_gifts/badge"));
}

TEST(GiftBox, ARefusalLeavesItOpenAndNoAnswerClosesIt) {
  PlayerInLobby player(ThreeGifts);
  Open(player);
  // Only the server forgets the parcel; the open box still lists it and has it selected as the
  // first row, so the next tap asks for something that is no longer there.
  player.OnServer([](Account& account) { account.Remove("giftList", "uuid", "Bruna"); });
  player.Tap("gift_take");
  player.Settle();
  player.Picture("gift-refused");
  EXPECT_TRUE(player.Sees("Nothing was taken.\nThat is not yours."));
  player.Tap("popup_ok");
  player.Settle();
  EXPECT_TRUE(player.Sees("gift_all"));

  player.AllowError("500");
  // Unlike the refusal above, a failed request leaves the client unsure of what it holds, and the
  // box closes once the message is confirmed.
  player.Server().Misbehave({.path = "ReceiveGifts", .times = -1, .status = 500});
  player.Tap("gift_all");
  player.Settle();
  EXPECT_TRUE(player.Sees("gift_all"));
  player.Tap("popup_ok");
  player.Settle();
  EXPECT_FALSE(player.Sees("gift_all"));
  player.Tap("lobby_gifts");
}

TEST(GiftBox, AReplyWithoutRewardsShowsNoOlderOnes) {
  PlayerInLobby player(
      [](Account& account) { account["giftList"] = Json::List{GiftFrom("A letter", 1, 0, 0)}; });
  Open(player);
  // Planted by hand as the leftovers of an earlier reply. The letter has id 0 and amount 0, so a
  // reward window here could only be showing these seven teas.
  ClientData::instance().rewardList = {Stuff(kTea, 7)};
  player.Tap("gift_take");
  player.Settle();
  EXPECT_TRUE(player.Sees("No parcels"));
  EXPECT_FALSE(player.Sees("reward_ok"));
}

}  // namespace
