/*
 * Plays the use of items from the tap to the changed amounts, with a player in a running lobby and
 * a server that answers. An item is used either through the finder that ClickItem opens or
 * directly through Use, and the action found by ItemUse::UseOf then brings up the dialog for its
 * kind. Where a dialog is not what a test is about, StandIn and the ports replace it with a
 * function that answers at once. Results are compared with the amounts held before, so the tests
 * do not rest on what the account starts with.
 */
#include <gtest/gtest.h>

#include "core/settings/ConfigStringData.h"
#include "lobby/LobbyAPI.h"
#include "lobby/LobbyMode.h"
#include "lobby/items/ItemUse.h"
#include "lobby/ports/FeaturePorts.h"
#include "lobby/ports/ItemDialogPorts.h"
#include "masterdata/cards/Card.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/Item.h"
#include "model/ClientData.h"
#include "model/things/HoldingCaps.h"
#include "model/things/UseItemCache.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/quantities/UIQualitySelection.h"

namespace {
constexpr int kGold = 20021, kBook = 20033, kSpareMinute = 21012, kGear = 30001;

int Held(int id) { return ClientData::instance().GetAmount(id); }

// As the finder's button does.
void Use(int id) {
  // The id must belong to an item that has a use. UseOf gives nothing to call for others, as the
  // check with kGold shows.
  const auto item = ItemData::GetInstance().GetDataInfo(id);
  ItemUse::UseOf (*item)(item);
}

UIQualitySelection& Selection() {
  return *LobbyMode::instance->Screens().OpenUIByConfig<UIQualitySelection>(
      "2_lobby_qualitySelection", false);
}

TEST(ItemUse, SpendsTheChosenNumberOnceAlsoAfterAFailure) {
  PlayerInLobby player;
  int successes = 0;
  // Leaves its callback waiting even though its screens are closed right away. The later calls of
  // Use pass no callback, so this is the one that has to run, and only after a success.
  ItemUse::ClickItem(kSpareMinute, [&] { ++successes; });
  LobbyMode::instance->Screens().CloseAllUI();
  const int before = Held(kSpareMinute);
  // Two are spent below, which must leave at least one over.
  ASSERT_GE(before, 3);

  // Emptied on the server alone. The client still believes it holds them, so the dialog opens and
  // it is the request that fails.
  player.OnServer([&](Account& account) { account.Pay(kSpareMinute, before); });
  Use(kSpareMinute);
  player.Tap("quantity_yes");
  player.Settle();
  EXPECT_EQ(successes, 0);
  player.Tap("popup_ok");
  // Gives the same number back, so that client and server agree again before the second attempt.
  player.OnServer([&](Account& account) { account.AddItem(kSpareMinute, before); });

  Use(kSpareMinute);
  player.Tap("picker_more");
  // The picker starts at one, so a single tap on more makes it two.
  EXPECT_EQ(player.Read("cost/left"), std::to_string(before - 2));
  player.Settle();
  player.Picture("quantity");
  player.Tap("quantity_yes");
  player.Settle();
  EXPECT_EQ(Held(kSpareMinute), before - 2);
  // The failed attempt has neither used up the callback nor made it run twice.
  EXPECT_EQ(successes, 1);
  EXPECT_TRUE(player.Sees("Here you are"));
}

TEST(ItemUse, TheBackKeyCancels) {
  PlayerInLobby player;
  Use(kSpareMinute);
  player.Settle();
  player.PressBack();
  player.Settle();
  EXPECT_FALSE(player.Sees("quantity_yes"));
  // Cancelling must also forget the item that was begun, or a later success could be counted for
  // it.
  EXPECT_EQ(UseItemCache::instance().startedItemInfo, nullptr);
  EXPECT_FALSE(ItemUse::UseOf(*ItemData::GetInstance().GetDataInfo(kGold)));
}

// The tips stand in for the screen of that key, whose dialog the test plays itself.
void StandIn(const std::string& key) {
  // Changes a copy and then hands the whole table back as JSON, so rows with other keys stay as
  // they are.
  auto table = ConfigStringData::GetInstance().GetTable();
  for (auto& row : table) {
    if (row.key == key + "_uiBundle") row.content = "screens";
    if (row.key == key + "_uiAsset") row.content = "TipLibrary";
  }
  ConfigStringData::GetInstance().SetDataInfo(WriteJson(table));
}

TEST(ItemUse, FeedsBooksToTheChosenCardAndOffersMore) {
  PlayerInLobby player;
  StandIn("2_lobby_cardSelector");
  StandIn("2_lobby_itemConsume_cardExp");
  // Picks a card at once instead of showing the selector, after checking that card-4 is not among
  // those offered.
  FeaturePorts::Current().chooseCards = [](Object&, FeaturePorts::CardChoice choice) {
    EXPECT_EQ(std::ranges::count(choice.cards, "card-4"), 0) << "a memory";
    choice.confirm({"card-1"});
  };
  std::vector<ItemDialogPorts::Feeding> offers;
  ItemDialogPorts::Current().setUpCardExp = [&](Object&, ItemDialogPorts::Feeding feeding) {
    // The comma stores the offer first and then returns true.
    return offers.push_back(std::move(feeding)), true;
  };
  const int before = Held(kBook);
  Use(kBook);
  ASSERT_EQ(offers.size(), 1u);
  EXPECT_GT(Json::Parse(offers[0].ability_json)["hp"].ToInt(), 0);
  std::vector<Stuff> chosen = offers[0].offered;
  // Asks for two of one book and none of the other kinds, so the amount held must fall by exactly
  // two.
  for (Stuff& book : chosen) book.amount = book.id == kBook ? 2 : 0;
  offers[0].okCB(chosen);
  player.Settle();
  EXPECT_EQ(Held(kBook), before - 2);
  EXPECT_GT(static_cast<Card&>(*ClientData::instance().GetAsset("card-1")).experience, 0);
  // After the first feeding the dialog is offered again for the same card, without a new choice.
  ASSERT_EQ(offers.size(), 2u);
  EXPECT_EQ(offers[1].assetID, "card-1");
}

// Lets the screens come to rest before each tap, since a button may appear only after the one
// before it has been answered, and once more after the last.
void TapInTurn(PlayerInLobby& player, std::initializer_list<const char*> buttons) {
  for (const char* button : buttons) {
    player.Settle();
    player.Tap(button);
  }
  player.Settle();
}

// Compared before and after a test, these names show whether a chain of dialogs has left a screen
// open.
std::vector<std::string> ShownScreens() {
  std::vector<std::string> names;
  for (const Object* screen : LobbyMode::instance->Screens().GetActiveUIs())
    names.push_back(screen->Name());
  // The round asks the server whenever it likes.
  std::erase(names, "interface_UILoading");
  return names;
}

TEST(ItemUse, LeadsFromTheFinderThroughThePickerToTheBooks) {
  PlayerInLobby player;
  int successes = 0;
  const int before = Held(kBook);
  const std::vector<std::string> shownBefore = ShownScreens();
  ItemUse::ClickItem(kBook, [&] { ++successes; });
  TapInTurn(player, {"finder_use"});
  player.Picture("books-for-whom");
  TapInTurn(player, {"Wenna", "consume_ok"});
  player.Picture("books-fed");
  EXPECT_EQ(successes, 1);
  // How many books are fed is up to the dialog, so only the direction is checked.
  EXPECT_LT(Held(kBook), before);
  TapInTurn(player, {"consume_no"});
  // The finder and the picker must have closed too, not just the last dialog.
  EXPECT_EQ(ShownScreens(), shownBefore);
}

TEST(ItemUse, TheFinderOffersOnlyWhatCanBeUsed) {
  PlayerInLobby player;
  ItemUse::ClickItem(kGold, {});
  player.Settle();
  EXPECT_FALSE(player.Sees("finder_use"));
  player.PressBack();

  const int before = Held(kSpareMinute);
  ItemUse::ClickItem(kSpareMinute, {});
  TapInTurn(player, {"finder_use", "quantity_yes"});
  // The number is left untouched in the dialog, so exactly one is spent.
  EXPECT_EQ(Held(kSpareMinute), before - 1);
}

TEST(ItemUse, TakesTheChosenThingOutOfABox) {
  constexpr int kBox = 20029;
  // Declared before the player, whose setup function fills it in.
  int choiceID = 0;
  PlayerInLobby player([&](Account& account) {
    for (const Json& line : account.Data()["account/gachas"]["rates"].Items()) {
      // The box names its list of contents in param1. There is no break, so the last matching line
      // gives the choice.
      if (line["gachaID"] == account.Data().Thing(kBox)["param1"]) choiceID = line["id"].ToInt();
    }
  });
  StandIn("2_lobby_choiceBox");
  ItemDialogPorts::Current().showChoiceBox = [&](Object&, ItemDialogPorts::ChoiceBox box) {
    // Opens one box and asks for the chosen line, as the real dialog would on its button.
    return box.ok(1, choiceID), true;
  };
  const int boxes = Held(kBox), things = Held(choiceID);
  Use(kBox);
  player.Settle();
  EXPECT_EQ(Held(kBox), boxes - 1);
  EXPECT_GT(Held(choiceID), things);
  EXPECT_TRUE(player.Sees("Here you are"));
}

TEST(QuantityDialog, OffersNoMoreThanThereIsRoomFor) {
  PlayerInLobby player;
  ClientData& account = ClientData::instance();
  // Four below the maximum, so four more books fit although the limit given to Setup is 50.
  const int room = ItemData::GetInstance().GetDataInfo(kBook)->maximum - 4;
  account.GetItem(kBook)->amount = room;
  UIQualitySelection& dialog = Selection();
  dialog.Setup({kBook, 1}, Stuff(kGold, 3), 50, "", "", {});
  EXPECT_EQ(dialog.Max(), 4);
  // Each exchange now takes a book and gives one back, so the amount held does not grow and the
  // limit of 50 is what remains.
  dialog.Setup({kBook, 1}, Stuff(kBook, 1), 50, "", "", {});
  EXPECT_EQ(dialog.Max(), 50) << "what is used up needs no room";

  // From more room to less, because the loop inside only adds pieces.
  for (int left : {5, 0}) {
    while (HoldingCaps::RoomLeft(false) > left) {
      auto piece = std::make_shared<Asset>();
      piece->id = kGear;
      // The room left shrinks with each piece, which gives each a key of its own.
      account.myAssets["piece-" + std::to_string(HoldingCaps::RoomLeft(false))] = piece;
    }
    dialog.Setup({kGear, 1}, std::nullopt, 50, "", "", {});
    EXPECT_EQ(dialog.Max(), left);
    player.Settle();
    // With no room at all the dialog still opens, but it cannot be confirmed.
    EXPECT_EQ(player.CanUse("quantity_yes"), left > 0);
  }
}
}  // namespace
