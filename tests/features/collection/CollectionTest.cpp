// The card list, the collection, the heroines and the wardrobe.
#include <gtest/gtest.h>

#include "features/cards/collection/CharaProfileLibrary.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/Ports.h"

namespace {
constexpr int kWenna = 10101, kSefiya = 10103, kWennaHerself = 10001;
constexpr int kLanternWeek = 22001, kNightSurvey = 22002;

// Starts in the lobby with Wenna at limit 2, which is what sets her own card apart from the one at
// limit 6 in the collection. Press settles after each touch, so a list of names can be a path
// through several screens.
struct Collector : PlayerInLobby {
  Collector()
      : PlayerInLobby([](Account& account) {
          account.Get("card", "id", kWenna).Set("limit", 2).Member("attribute").Set("gossip", 1);
        }) {}
  void Press(std::initializer_list<std::string_view> things) {
    for (const auto what : things) {
      Tap(what);
      Settle();
    }
  }
  void Back() {
    PressBack();
    Settle();
  }
};

TEST(CardList, ShowsTheTouchedCardAndLeadsToHerWardrobe) {
  Collector player;
  player.Press({"lobby_cards"});
  player.Picture("cards");
  player.Press({"Wenna"});
  EXPECT_EQ(player.Read("glance/name"), "Wenna");
  player.Press({"cards_open", "profile_skin", "Lantern Week"});
  player.Picture("skins");
  // Nothing is confirmed between the touch of the skin and this step: leaving the wardrobe is
  // enough for her to wear it.
  player.Back();
  EXPECT_EQ(CardView::Mine(kWenna).card->GetAttribute("skin"), kLanternWeek);
  player.Back();
  player.Press({"cards_memories"});
  player.Picture("cards_memories");
}

TEST(Wardrobe, OnlyTriesOnWhatIsNotOwned) {
  Collector player;
  UIPorts::Current().previewSkin(kSefiya, kNightSurvey, {});
  player.Settle();
  EXPECT_EQ(player.Read("board/name"), "Night Survey");
  // PressBack, not Back, so that waiting for the message starts at once instead of after the
  // screen has settled.
  player.PressBack();
  player.WaitFor("That is not in her wardrobe yet.");
  // 0 means that no skin was put on: the preview has left her card alone.
  EXPECT_EQ(CardView::Mine(kSefiya).card->GetAttribute("skin"), 0);
}

TEST(Collection, CountsWhatIsOwnedAndShowsACardAtHerBest) {
  Collector player;
  player.Press({"lobby_room", "room_collection"});
  player.Wait(1);
  player.Picture("collection");
  EXPECT_EQ(player.Read("ring/all"), "12");
  EXPECT_EQ(ClientData::instance().myProfile->libraryAbility.hp, 30);
  EXPECT_TRUE(player.Sees("30"));
  player.AllowFlaw("lies behind lobby/screens_CharaProfileLibrary/gains/sheet");
  player.Press({"Wenna", "profile_gains"});
  player.Picture("collection_profile");
  // A reference, not a copy: after profile_next the same view gives the next card. It must not be
  // used once the screen is gone.
  const CardView& view = CharaProfileLibrary::GetCharaProfileLibraryUI()->View();
  // Her own card has limit 2, so 6 shows that the collection does not draw the player's copy.
  EXPECT_EQ(view.card->limit, 6);
  player.Press({"profile_next"});
  EXPECT_NE(view.card->id, kWenna);
  player.Back();
  // The tab's label is also the end of the picture's name, so a renamed tab needs new pictures.
  for (const std::string tab : {"Gains", "Memories", "Things"}) {
    player.Press({tab});
    player.Picture("collection_" + tab);
  }
}

TEST(Collection, HasOpponentsAndAStripOfHeroines) {
  Collector player;
  player.Press({"lobby_room", "room_collection", "collection_opponents"});
  player.Picture("collection_opponents");
  player.Back();
  player.Press({"collection_heroines"});
  player.Picture("collection_strip");
  player.Press({"row/0"});
  EXPECT_TRUE(player.Sees("collection_back"));
}

TEST(Heroines, LeadToHerBondAndGossip) {
  Collector player;
  player.Press({"lobby_room", "room_bonds"});
  player.Picture("heroines");
  // The heroine is a card of her own, 10001, held besides her card 10101.
  EXPECT_TRUE(CardView::Mine(kWennaHerself));
  player.Press({"board/1", "profile_talk"});
  EXPECT_FALSE(player.CanUse("bond_nickname"));
  player.Press({"band/name"});
  EXPECT_TRUE(player.Sees("gossip_row"));
  player.Picture("heroine_gossip");

  // This changes the account on the server alone. The client learns of it with Refresh, and going
  // to the next heroine and back draws her profile with the new value.
  player.OnServer([](Account& account) {
    account.Get("card", "id", kWennaHerself).Member("attribute").Set("kizuna", 2550);
  });
  player.Refresh();
  player.Press({"profile_next", "profile_prev"});
  EXPECT_TRUE(player.CanUse("bond_nickname"));
  player.Press({"profile_about", "profile_collection"});
  player.Picture("collection_hers");
  // The whole collection counted 12; reached from her profile, the ring counts hers alone.
  EXPECT_EQ(player.Read("ring/all"), "1");
}
}  // namespace
