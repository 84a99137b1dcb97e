// The packs, from the lobby.
#include "core/files/FileManager.h"
#include "engine/values/Clock.h"
#include "engine/widgets/EventSystem.h"
#include "features/gacha_shop/Market.h"
#include "features/gacha_shop/packs/CashierButton.h"
#include "features/gacha_shop/packs/CashierCard.h"
#include "features/gacha_shop/packs/IAPManager.h"
#include "lobby/LobbyMode.h"
#include "model/account/UserInfo.h"
#include "model/shop/CashierData.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {

// Buys packs as a player would and compares gems and goods before and after, on the server too
// where a payment could be lost or repeated. Buy leads up to the question and CloseResult clears
// the result away; what happens in between is up to each test. The packs are reached from the
// market, by commands and by buttons on other screens. A purchase changes what the later steps of
// a test find, so their order matters. The last test leaves the screens aside and puts the rules
// straight to packs read from JSON.
constexpr int kBun = 20030, kWhetstone = 20040;
constexpr int kBasket = 1, kTray = 4, kSeasonTicket = 6;

// Leaves the question open, so that the caller can picture it, answer it or meet a refusal in its
// place. The button is sought inside the named pack, because the other packs on the board have one
// too.
void Buy(Player& player, const char* pack) {
  player.Tap(PartOf(player, pack, "buy/button"));
  player.Settle();
}

// The result depends on an answer from the server, so it is waited for before it is pressed.
void CloseResult(Player& player) {
  player.WaitFor("result_close");
  Press(player, {"result_close"});
}

TEST(Packs, AFreeOneOpensTheNext) {
  PlayerInLobby player;
  Press(player, {"lobby_market"});
  player.Picture("packs");
  EXPECT_TRUE(player.Sees("First buy\nA Welcome Basket"));
  EXPECT_TRUE(player.Sees("cashier_0/corner/badge"));
  // Differences are checked, not totals, so the test does not lean on what the account starts
  // with.
  const int gems = Held(kGems), buns = Held(kBun);
  Buy(player, "A Welcome Basket");
  player.Picture("pack-question");
  Press(player, {"popup_yes"});
  player.WaitFor("result_close");
  player.Settle();
  player.Picture("pack-result");
  CloseResult(player);
  EXPECT_EQ(Held(kBun), buns + 3);
  EXPECT_EQ(Held(kGems), gems);
  EXPECT_FALSE(player.Sees("First buy\nA Welcome Basket"));
  EXPECT_EQ(player.Read("pack/name"), "For a Long Evening");

  Buy(player, "For a Long Evening");
  Press(player, {"popup_yes"});
  CloseResult(player);
  player.ScrollTo("board/list", "For a Long Evening");
  player.Drag({860, 200}, {860, 400});
  player.Settle();
  // Two marks for two purchases: a pack that is bought up stays on the board.
  EXPECT_EQ(player.FindAll("Sold out").size(), 2u);
  player.Picture("packs-sold-out");

  Press(player, {"Tickets and pictures"});
  EXPECT_FALSE(player.Sees("cashier_0/corner/badge"));
  Press(player, {"tab_1", "cashier_0"});
  EXPECT_TRUE(player.Sees("Season Ticket"));
}

TEST(Packs, TheLargeOnesAreLeafedThrough) {
  PlayerInLobby player;
  constexpr int kAlbum = 7;
  // The album is the last page, so opening on it leaves no button for a next one.
  Go(player, CommandType::CASHIER, kAlbum);
  EXPECT_TRUE(player.Sees("A Page of the Album"));
  EXPECT_FALSE(player.Sees("pack_next"));
  player.Picture("packs-large");
  // This leads one page back and not to the end, as the ticket comes before the album.
  Press(player, {"pack_last"});
  EXPECT_TRUE(player.Sees("Season Ticket"));
  EXPECT_FALSE(player.Sees("A Page of the Album"));
  // A drag of 400 to the left goes on to the next page, so button and drag undo each other here.
  player.Drag({1100, 360}, {700, 360});
  player.Settle();
  EXPECT_TRUE(player.Sees("A Page of the Album"));
  EXPECT_FALSE(player.Sees("pack_next"));
}

TEST(Packs, ExperienceIsSeenToRise) {
  PlayerInLobby player;
  constexpr int kGoodWord = 8;
  Go(player, CommandType::EXPRESS_CASHIER, kGoodWord);
  player.Picture("pack-experience");
  const int before = ClientData::instance().myProfile->experience;
  Press(player, {"pack_buy", "popup_yes"});
  // The sum is checked in the profile and not in the picture, so it holds whatever moment of the
  // rise the picture has caught.
  player.Wait(1);
  player.Picture("pack-experience-result");
  EXPECT_EQ(ClientData::instance().myProfile->experience, before + 400);
}

TEST(Packs, APassAsksTwiceAndIsSoldOnceWhileItHolds) {
  PlayerInLobby player;
  Go(player, CommandType::CASHIER, kSeasonTicket);
  player.Picture("packs-tickets");
  const int gems = Held(kGems);
  Press(player, {"Season Ticket"});
  player.Picture("pack-detail");
  // The first yes does not buy yet but brings the second question. A no to that one must leave the
  // gems on the server untouched.
  Press(player, {"pack_buy", "popup_yes"});
  player.Picture("pack-double-check");
  Press(player, {"popup_no"});
  EXPECT_EQ(HeldOnServer(player, kGems), gems);
  Press(player, {"pack_buy", "popup_yes", "popup_yes"});
  CloseResult(player);
  // The pass costs 800 and gives 300 back at once, so 1000 gems would become 500.
  EXPECT_EQ(Held(kGems), gems - 800 + 300);
  EXPECT_FALSE(player.Sees("close"));
  // Only the beginning is compared, as more may follow it.
  EXPECT_TRUE(player.Read("buy/refusal").starts_with("Already yours"));
  player.Picture("packs-pass-held");
}

TEST(Packs, OpenOverOtherScreens) {
  PlayerInLobby player;
  Go(player, CommandType::EXPRESS_CASHIER, kTray);
  // The first close leaves the detail and the second the screen it was opened from.
  Press(player, {"pack_detail", "close", "close"});
  // A bare object will do, since the list is opened by a call and not by a tap.
  auto& offers = Object::Create("offers").Add<CashierButton_list>();
  offers.cashierIDs = {kTray, kBasket};
  offers.OpenCashierList();
  player.Settle();
  player.Picture("packs-chosen");
  EXPECT_EQ(player.FindAll("pack/name").size(), 2u);
  Press(player, {"The Carpenter's Tray"});
  player.Picture("pack-detail-plain");
  Press(player, {"close", "close"});

  Go(player, CommandType::CASHIER_BUTTON, kBasket);
  player.Picture("pack-card");
  Press(player, {"pack_buy", "popup_yes"});
  CloseResult(player);
  EXPECT_FALSE(player.Sees("pack_detail"));
  // The same command that opened the card before the purchase opens nothing after it. The express
  // command still shows the pack, marked as sold out.
  Go(player, CommandType::CASHIER_BUTTON, kBasket);
  EXPECT_FALSE(player.Sees("pack_detail"));
  Go(player, CommandType::EXPRESS_CASHIER, kBasket);
  EXPECT_TRUE(player.Sees("Sold out"));
}

TEST(Packs, AreSoldByButtonsOnOtherScreens) {
  PlayerInLobby player;
  Press(player, {"lobby_gifts"});
  // The gifts have nothing to do with packs, which makes their screen a fair host for a button and
  // a card of this kind.
  Object& page = UIViewFlow::GetTop()->GetObject();
  Object& card = *FileManager::OpenUI("market", "pack", &page, false);
  card.SetPosition({500, 0, 0});
  auto& button = page.Add<CashierButton>();
  // The card, the number and the flag are all in place before InitializeButton is called.
  button.ui = card.Get<CashierCard>();
  button.cashierID = kBasket;
  button.autoSetActiveState = true;
  int refreshes = 0;
  button.InitializeButton([&] { ++refreshes; });
  player.Settle();
  Buy(player, "A Welcome Basket");
  Press(player, {"popup_yes"});
  CloseResult(player);
  // One call in all, so setting up the button and buying cannot both have made one.
  EXPECT_EQ(refreshes, 1);
  EXPECT_FALSE(card.IsActive()) << "it is sold out";
  EXPECT_TRUE(player.Sees("gift_all")) << "the card has taken its screen along";
}

TEST(Packs, AreNeitherLostNorPaidTwice) {
  PlayerInLobby player;
  const int gems = Held(kGems), stones = Held(kWhetstone);
  // The two sides are checked apart, because the server may have been paid while the client still
  // shows the old sum. The count runs from the start of the test: after two purchases 240 gems are
  // gone and 60 whetstones have come.
  const auto expectBought = [&](int times) {
    EXPECT_EQ(HeldOnServer(player, kGems), gems - 120 * times);
    EXPECT_EQ(Held(kGems), gems - 120 * times);
    EXPECT_EQ(Held(kWhetstone), stones + 30 * times);
  };
  Go(player, CommandType::CASHIER, kTray);
  player.Server().Misbehave({.path = "CashierPreCheck", .refusal = -1});
  Buy(player, "The Carpenter's Tray");
  EXPECT_TRUE(player.Sees("Nothing was bought.\nNot today."));
  Press(player, {"popup_ok"});

  // A second tap during the check, and the screen goes while the purchase is on its way.
  player.Server().Misbehave({.path = "CashierPreCheck", .delay = 0.5});
  Object& buy = PartOf(player, "The Carpenter's Tray", "buy/button");
  player.Tap(buy);
  // This tap goes by the place on the screen, so like a finger it meets whatever lies over the
  // button by now.
  player.TapAt(EventSystem::ScreenPlaceOf(buy));
  player.Settle();
  player.Server().Misbehave({.path = "CashierForNotRealMoney", .delay = 0.5});
  player.Tap("popup_yes");
  // The answer takes half a second, so after 0.05 the purchase is under way and still open when
  // the screen goes.
  player.Wait(0.05f);
  LobbyMode::instance->ReturnToLobby();
  player.Settle();
  CloseResult(player);
  // A second check begun by the second tap would have left its question here.
  EXPECT_FALSE(player.Sees("popup_yes"));
  expectBought(1);

  // It is carried out, and no answer ever comes.
  player.Wait(1);
  Go(player, CommandType::CASHIER, kTray);
  player.AllowError("CashierForNotRealMoney");
  player.Server().Misbehave({.path = "CashierForNotRealMoney", .times = -1, .empty = true});
  Buy(player, "The Carpenter's Tray");
  Press(player, {"popup_yes", "popup_ok"});
  // Two in all, however often the unanswered call was repeated. The client has to agree as well,
  // so it must learn of the purchase by another way than that answer.
  expectBought(2);
}

TEST(Packs, SayWhatStandsInTheWay) {
  PlayerInLobby player;
  // The reason is how the refusal begins. An empty one fits any text, which is why emptiness is
  // also held against CanBuy. A pack is spent when it is used up or already owned, not when a
  // date, a level or a battle stands in the way.
  struct Case {
    const char *pack, *reason;
    bool isSpent;
  };
  // A limit of 0 does not speak first: with a beginning in 2999 the date is named and the pack is
  // not spent. Three bought of three is sold out.
  for (const Case& each : {
           Case{R"({"limit": -1})", "", false},
           Case{R"({"limit": 3, "billingTimes": 3})", "Sold out", true},
           Case{R"({"limit": 0, "dateBegin": "2999-01-01T12:00:00.000Z"})", "From 2999", false},
           Case{R"({"limit": -1, "preBattle": {"90002": [1]}})", "After Salt Stairs: ", false},
           Case{R"({"limit": -1, "accountLevel_down": 2})", "Only up to level 2", false},
           Case{R"({"limit": -1, "accountLevel_up": 999})", "From level 999", false},
           Case{R"({"limit": -1, "products": [{"id": 40003}]})", "Already yours", true},
       }) {
    // A new pack for each case, so that nothing read for one carries over to the next.
    CashierProduct pack;
    ASSERT_TRUE(ReadJson(each.pack, pack));
    const PackRules::Refusal refusal = PackRules::RefusalOf(pack);
    EXPECT_TRUE(refusal.text.starts_with(each.reason)) << refusal.text;
    EXPECT_EQ(refusal.text.empty(), pack.CanBuy()) << each.pack;
    EXPECT_EQ(refusal.isSpent, each.isSpent) << each.pack;
  }
  // The last 900 milliseconds are cut off and not rounded up, so 1704067205900 comes back as
  // 1704067205000. The moment is handed over in local time, and the conversion has to take the
  // offset out again.
  const DateTime moment = Clock::ToLocal(DateTime::FromUnixMilliseconds(1704067205900));
  EXPECT_EQ(IAPManager::ConvertToUnixTimestamp(moment), 1704067205000);
}

}  // namespace
