// The dialogs that ask for a cost, the pickers and the lists of items.
#include <gtest/gtest.h>

#include "features/equipment/consume/ItemConsumer.h"
#include "features/equipment/items/ItemSelector.h"
#include "lobby/LobbyMode.h"
#include "lobby/items/ItemUse.h"
#include "model/ClientData.h"
#include "player/PlayerInLobby.h"

namespace {

constexpr int kAnchor = 20021, kRibbon = 20037, kAdvice = 20033, kFirstTitle = 21009;
// The hp of the second set, 2210, is looked for on the screen as "2,210", so the two must change
// together.
constexpr char kBefore[] = R"({"hp": 1970, "atk": 92, "mag": 268, "def": 104, "mdef": 158})";
constexpr char kAfter[] = R"({"hp": 2210, "atk": 103, "mag": 301, "def": 117, "mdef": 177})";

// Reads the client's own copy, so that costs and expectations follow whatever the account holds
// instead of a fixed number.
int Held(int id) { return ClientData::instance().GetAmount(id); }

TEST(CostDialogs, OnlyWhoCanPayConfirms) {
  PlayerInLobby player;
  int confirmed = 0, declined = 0;
  // Only the screen, the asset and the ribbons vary; the anchors stay at 8000. The callbacks count
  // into locals of the test, so they are valid only while it runs.
  const auto open = [&](const char* screen, const char* assetID, int ribbons) {
    ItemUse::OpenItemConsume("screens", screen,
                             {.assetID = assetID,
                              .fixedConsume = {{kRibbon, ribbons}, {kAnchor, 8000}},
                              .okCB = [&] { ++confirmed; },
                              .noCB = [&] { ++declined; },
                              .title = "A higher rank",
                              .ability_json = {kBefore, kAfter},
                              .lines = {"Fine to Choice"},
                              .preAsk_title = "For good?"});
    player.Settle();
  };
  // Two more than are held leaves the same shortage for any account: with 5 held the cost is 7,
  // and 2 are short.
  open("ItemConsumerForCardRareUp", "card-1", Held(kRibbon) + 2);
  player.Picture("cost-rank");
  EXPECT_FALSE(player.CanUse("consume_ok"));
  EXPECT_TRUE(player.Sees("2 short"));
  // Leaving by the back button has to run noCB too.
  player.PressBack();
  EXPECT_EQ(declined, 1);

  // A piece of equipment is no card; all else is set up.
  open("ItemConsumerForPiece", "asset-1", Held(kRibbon));
  player.Picture("cost-piece");
  EXPECT_TRUE(player.Sees("2,210"));
  player.Tap("consume_ok");
  // preAsk_title puts a second question behind the button. Refusing it must neither run okCB nor
  // close the dialog, for the same button is tapped again next.
  player.Tap("popup_no");
  EXPECT_EQ(confirmed, 0);
  player.Tap("consume_ok");
  player.Tap("popup_yes");
  EXPECT_EQ(confirmed, 1);
  EXPECT_FALSE(player.Sees("consume_ok"));

  // Nothing of the last set-up can be confirmed after one that failed.
  open("ItemConsumerForOneConsume", "card-1", 0);
  EXPECT_TRUE(player.CanUse("consume_ok"));
  open("ItemConsumerForOneConsume", "nobody", 0);
  EXPECT_FALSE(player.CanUse("consume_ok"));
}

TEST(CostDialogs, BooksAreCountedOutAndTheDialogStays) {
  PlayerInLobby player;
  std::vector<Stuff> chosen;
  ItemUse::OpenItemConsume_CardExp("card-1", [&](const auto& lines) { chosen = lines; }, {}, true);
  player.Settle();
  EXPECT_GE(std::stoi(player.Read("level/after")), 2);
  // Each shortcut keeps its word, also where one kind of book is not enough for it.
  for (const char* shortcut : {"consume_all", "consume_some"}) {
    // The number begins after three leading characters of the label; stoi stops at the first
    // character that is no digit, so words behind it do no harm.
    const int gain = std::stoi(player.Read(shortcut).substr(3));
    player.Tap(shortcut);
    player.Settle();
    // At least, not exactly: books are whole, so the last one may carry the card past the promised
    // level.
    EXPECT_GE(std::stoi(player.Read("level/after")) - std::stoi(player.Read("level/before")), gain)
        << shortcut;
    // The pointer is wrapped in a string so that the text is compared and not the address. Only
    // the first question is refused; the second stays open for the checks after the loop.
    if (shortcut == std::string("consume_all")) {
      player.Picture("cost-books-all");
      player.Tap("popup_no");
      player.Settle();
    }
  }
  EXPECT_TRUE(player.Sees("To level " + player.Read("level/after")));
  player.Picture("cost-books-question");
  player.Tap("popup_yes");
  player.Settle();
  player.Picture("cost-books");
  // front() on an empty vector is undefined, so the test has to stop here.
  ASSERT_FALSE(chosen.empty());
  EXPECT_EQ(chosen.front().id, kAdvice);
  EXPECT_GT(chosen.front().amount, 0);
  EXPECT_TRUE(player.Sees("consume_ok"));
}

TEST(Pickers, ATitleIsRememberedByItsID) {
  PlayerInLobby player;
  std::vector<int> picked;
  // The picker answers a removal with a null item, which is recorded as -1.
  const auto open = [&] {
    ItemSelector_title::Open()->InitializeSelector(
        [&](auto item) { picked.push_back(item ? item->id : -1); }, {});
    player.Settle();
  };
  open();
  EXPECT_FALSE(player.CanUse("titles_wear"));
  player.Tap(std::to_string(kFirstTitle + 2));
  EXPECT_TRUE(player.Sees("Not yours yet."));
  EXPECT_FALSE(player.CanUse("titles_wear"));
  player.Tap(std::to_string(kFirstTitle));
  // Turning the order moves the cells after the choice is made; the title worn must still be
  // kFirstTitle, not whatever now lies in its place.
  player.Tap("sort/order");
  player.Settle();
  player.Picture("titles");
  player.Tap("titles_wear");
  open();
  player.Tap("titles_remove");
  EXPECT_EQ(picked, (std::vector{kFirstTitle, -1}));
}

TEST(Pickers, TheGeneralOneHandsBackAnItem) {
  PlayerInLobby player;
  std::shared_ptr<Item> picked;
  ItemSelector::Open()->InitializeSelector("ItemPanel", [&](auto item) { picked = item; }, {}, {});
  player.Settle();
  player.Picture("item-picker");
  player.Tap("item_cell");
  // The pointer stays null unless a cell was picked, and the next line dereferences it.
  ASSERT_TRUE(picked);
  EXPECT_EQ(picked->amount, Held(picked->id));
  EXPECT_FALSE(player.Sees("item_cell"));
}

TEST(Items, TheBagPicksItsFirstAndKeepsTheCallingCardsApart) {
  PlayerInLobby player;
  const auto tap = [&](const char* what) {
    player.Tap(what);
    player.Settle();
  };
  tap("lobby_bag");
  const std::string first = player.Read("item/name");
  EXPECT_NE(first, "");
  // The third cell, so that it cannot be the first one, which opening the bag has already chosen.
  player.Tap(*player.FindAll("item_cell").at(2));
  EXPECT_NE(player.Read("item/name"), first);
  EXPECT_FALSE(player.Sees("items_sweep"));

  tap("bag_cards");
  player.Picture("items-cards");
  EXPECT_TRUE(player.Sees("Wenna's calling card"));
  tap("items_sweep");
  player.Picture("items-sweep");
  EXPECT_TRUE(player.Sees("sweep_go"));
}

}  // namespace
