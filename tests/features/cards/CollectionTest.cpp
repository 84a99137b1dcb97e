// The card list, the collection, the heroines and the wardrobe.
#include <gtest/gtest.h>

#include <algorithm>
#include <climits>

#include "core/texts/ReplaceAll.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Label.h"
#include "features/cards/collection/CharaProfileLibrary.h"
#include "features/cards/list/UICardPanel.h"
#include "features/cards/profile/UICardCG.h"
#include "lobby/LobbyMode.h"
#include "masterdata/cards/CharBaseData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/Ports.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/sorting/UISortNFilterHint.h"

namespace {
// Wenna's card and Wenna herself are two entries with ids of their own: the wardrobe tests use the
// first, the bond test at the end sets its value on the second.
constexpr int kWenna = 10101, kSefiya = 10103, kRuvi = 10105, kWennaHerself = 10001;
constexpr int kLanternWeek = 22001, kNightSurvey = 22002;

// Logs in with an account in which Wenna's card has limit 2. Tests that expect 6 or 1 for her
// limit thereby tell a shown sample or a given card from the owned one.
struct Collector : PlayerInLobby {
  Collector()
      : PlayerInLobby([](Account& account) {
          account.Get("card", "id", kWenna).Set("limit", 2).Member("attribute").Set("gossip", 1);
        }) {}
  // Taps the named things in order and settles after each, so that the next name is looked up on a
  // screen at rest. The list thus reads as a path through the menus.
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
  player.Press({"cards_open", "profile_skin", "An Evening Off"});
  player.Picture("skins");
  player.Back();
  // Nothing confirms the choice: leaving the wardrobe is what puts the skin on the card.
  EXPECT_EQ(CardView::Mine(kWenna).card->GetAttribute("skin"), kLanternWeek);
  player.Back();
  player.Press({"cards_memories"});
  player.Picture("cards_memories");
  player.Press({"The Hatch"});
  player.Picture("cards_memory");
  EXPECT_TRUE(player.Sees("profile_level"));
}

TEST(CardList, HerStrengthIsTheSameNumberEverywhere) {
  Collector player;
  player.Press({"lobby_cards", "list_sort", "sort_BP", "sort_ok", "Wenna"});
  player.Wait(1);
  // Kept as the text on screen, so the later comparisons cover the formatting as well as the
  // number.
  const std::string strength = player.Read("glance/worth/stats/power");
  player.Press({"cards_open"});
  player.Wait(1);
  EXPECT_EQ(player.Read("board/power"), strength);
  // Clears the team and puts Wenna in alone. Together with the removal of the memory below, this
  // leaves her as the sole part of the team's sum, which can then equal her own strength.
  player.Press({"home", "lobby_team", "team_all", "picker_clear", "Wenna", "picker_ok"});
  player.Press({"team_memory0", "picker_remove"});
  player.Wait(1);
  EXPECT_EQ(player.Read("sums/power"), strength);

  // By it the list is sorted, and the account's is the sum of all.
  int all = 0;
  for (const auto& card : ClientData::instance().myCards) {
    // Filled by GetSortUID through its last argument.
    double hers = 0;
    CardView::Mine(card->assetID).cardInfo->GetSortUID("BP", 0, *card, hers);
    if (card->id == kWenna) EXPECT_EQ(Format("{0:N0}", hers), strength);
    // Base characters are left out of the total. Each strength is cut to a whole number before it
    // is added: 10.6 and 10.6 count as 20, while cutting the finished sum would give 21.
    if (!CharBaseData::GetInstance().IsBaseChar(card->id)) all += static_cast<int>(hers);
  }
  EXPECT_EQ(ClientData::instance().localTotalCardBp, all);
}

TEST(CardList, IsNarrowedByTabAndFilterAndLeadsToTheSweep) {
  Collector player;
  player.Press({"lobby_cards"});
  const auto shown = [&] { return player.FindAll("band/name").size(); };
  const size_t all = shown();
  player.Press({"10002"});
  EXPECT_EQ(shown(), 1u);
  EXPECT_EQ(player.Read("glance/name"), "Omara");
  player.Press({"All"});
  EXPECT_EQ(shown(), all);
  const std::string first = player.Read("glance/name");
  // Turns the order round, so another card has to come first and be the one shown.
  player.Press({"list_order"});
  EXPECT_NE(player.Read("glance/name"), first);
  player.Press({"list_sort", "sort_BP", "sort_ok"});
  player.Picture("cards-by-strength");
  // Ticking a filter changes nothing in the list yet; it is applied with sort_ok.
  player.Press({"list_filter", "filter_RARE_5"});
  player.Picture("sort-cards");
  player.Press({"sort_ok"});
  EXPECT_LT(shown(), all);
  EXPECT_FALSE(player.Sees("Wenna")) << "she has three stars";
  // The second tap on the same filter takes it off again, so the full count must return.
  player.Press({"list_filter", "filter_RARE_5", "sort_ok"});
  EXPECT_EQ(shown(), all);

  player.Hold("Wenna");
  player.Settle();
  // A long press opens the library's view of the card, which shows it at limit 6 although the
  // account has it at 2.
  EXPECT_EQ(CharaProfileLibrary::GetCharaProfileLibraryUI()->View().card->limit, 6);
  player.Back();
  player.Press({"cards_sweep"});
  player.Picture("cards_sweep");
  EXPECT_FALSE(UIViewFlow::GetTop()->GetComponent<UICardPanel>());
}

// What stands on the cells of the screen's list, from the first to the last.
std::vector<std::string> SortValues() {
  std::vector<std::pair<std::pair<float, float>, std::string>> values;
  for (auto* cell : UIViewFlow::GetTop()->GetObject().GetAllInChildren<UITemplateCard>()) {
    // Leaves out cards that stand outside a scrolling list, and cells that hold no asset.
    if (!cell->GetObject().GetInParents<BaseScrollView>() || !cell->thisAsset) continue;
    const Vec3 place = cell->GetObject().WorldPosition();
    const auto& label = cell->sfoAbilityValueLabel;
    // Height grows upwards, so y is negated to bring the top row first; within a row the smaller x
    // comes first. Cells at (0, 10), (5, 10) and (0, -10) get the keys (-10, 0), (-10, 5) and (10,
    // 0), and are sorted in that order.
    values.push_back({{-place.y, place.x}, label ? label->Text() : "no label"});
  }
  std::ranges::sort(values);
  std::vector<std::string> texts;
  for (const auto& [place, text] : values) texts.push_back(text);
  return texts;
}

TEST(Lists, SayByWhatTheyAreSorted) {
  Collector player;
  const struct {
    const char* name;
    std::initializer_list<std::string_view> way;
    const char* key;
    // False where the cells show words in place of a number, as they do when sorted by ROLE.
    bool isAmount = true;
  } kLists[] = {
      {"cards", {"lobby_cards"}, "HP"},
      {"cards-place", {"lobby_cards"}, "ROLE", false},
      {"memories", {"lobby_cards", "cards_memories"}, "HP"},
      {"member", {"lobby_team", "team_member3"}, "BP"},
      {"memory", {"lobby_team", "team_memory0"}, "HP"},
      {"collection", {"lobby_room", "room_collection"}, "HP"},
      {"gear", {"lobby_gear"}, "BP"},
      {"store", {"lobby_gear", "bag_store"}, "BP"},
      {"sale", {"lobby_gear", "bag_store", "store_sell"}, "BP"},
  };
  for (const auto& [name, way, key, isAmount] : kLists) {
    player.Press(way);
    auto* bar = UIViewFlow::GetTop()->GetObject().GetInChildren<UISortNFilterHint>();
    ASSERT_TRUE(bar) << name;
    // Calls the bar's own callback in place of going through the dialog, so each list is sorted by
    // the wanted key whatever it was sorted by before.
    bar->SortNFilterCB(SortOrder::DESCENDING, key, {}, false);
    player.Settle();
    player.Picture(std::string("sorted-") + name);
    const std::vector<std::string> values = SortValues();
    EXPECT_GT(values.size(), 1u) << name;
    // Lets the first value pass whatever it is.
    int before = INT_MAX;
    for (const std::string& text : values) {
      // The commas have to go, because atoi stops at the first one: "1,234" would be read as 1. A
      // text without leading digits gives 0, so for ROLE the comparison of neighbours holds by
      // itself and the digit check is the one that counts.
      const int value = std::atoi(ReplaceAll(text, ",", "").c_str());
      EXPECT_EQ(!text.empty() && std::isdigit(text[0]), isAmount) << name << ": " << text;
      EXPECT_LE(value, before) << name;
      before = value;
    }
    // Each path starts from the lobby, so all screens are closed before the next one.
    LobbyMode::instance->Screens().CloseAllUI();
    player.Settle();
  }
}

TEST(Wardrobe, WhatSheWearsIsSeenInTheLobby) {
  Collector player;
  UIPorts::Current().previewSkin(kWenna, kLanternWeek, {});
  player.Settle();
  player.Back();
  player.Wait(1);
  player.Picture("skin_in_lobby");
}

TEST(Wardrobe, OnlyTriesOnWhatIsNotOwned) {
  Collector player;
  UIPorts::Current().previewSkin(kSefiya, kNightSurvey, {});
  player.Settle();
  EXPECT_EQ(player.Read("board/name"), "Night Survey");
  player.PressBack();
  // Waits for the message that leaving brings up; the check after it makes sure that trying on has
  // left the card's skin as it was.
  player.WaitFor("That is not in her wardrobe yet.");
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
  // A reference to the library's live view: after profile_next the same object holds another card,
  // so view.card has to be read anew.
  const CardView& view = CharaProfileLibrary::GetCharaProfileLibraryUI()->View();
  EXPECT_EQ(view.card->limit, 6);
  player.Press({"profile_next"});
  EXPECT_NE(view.card->id, kWenna);
  player.Back();
  for (const std::string tab : {"Gains", "Memories", "Things"}) {
    player.Press({tab});
    player.Picture("collection_" + tab);
  }
  player.Press({"Memories", "The Hatch"});
  player.Picture("collection_memory");
  const CardView& memory = CharaProfileLibrary::GetMemoryCardProfileLibraryUI()->View();
  // The id is copied, because the view behind the reference is about to turn to the next memory.
  const int hatch = memory.card->id;
  player.Press({"profile_next"});
  EXPECT_NE(memory.card->id, hatch);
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

TEST(Collection, HasOneOfEveryKindOfGear) {
  Collector player;
  player.Press({"lobby_room", "room_collection", "collection_gear"});
  player.ScrollTo("page/list", "Regatta Crown");
  player.Press({"Regatta Crown"});
  EXPECT_EQ(player.Read("card/name"), "Regatta Crown");
  player.Picture("collection_gear");
  player.Press({"Of the sea"});
  EXPECT_TRUE(player.Sees("tip/box"));
  // Closes the tip alone; the gear page beneath it has to remain.
  player.Back();
  EXPECT_TRUE(player.Sees("collection_gear"));
}

TEST(Collection, TellsHerStoriesAgainWithoutTheServer) {
  Collector player;
  player.Press({"lobby_room", "room_collection", "Wenna", "profile_stories"});
  // The purse refreshes the account by itself.
  const auto asked = [&] {
    std::vector<std::string> all = player.Server().Asked();
    std::erase(all, "GetUserData");
    return all;
  };
  // The whole list of calls is compared, so one more request of any other kind would show.
  const auto before = asked();
  player.Tap("Lamp Nine");
  player.WaitFor("story_skip");
  EXPECT_EQ(asked(), before);
}

TEST(Collection, GivenCardsAreShownAsTheyAre) {
  Collector player;
  // These cards exist only here and differ from the account's: Wenna has limit 1 in place of 2.
  // The profile must show them without looking up the owned ones.
  const CardList cards{std::make_shared<Card>("a", kWenna, 4, 1, 500, 0),
                       std::make_shared<Card>("b", kSefiya, 5, 3, 0, 0)};
  auto& profile = *LobbyMode::instance->Screens()
                       .OpenUI("screens", "CharaProfileByTarget", false)
                       ->Get<CharaProfileByTarget>();
  profile.InitialData(cards[0], cards);
  profile.Open();
  player.Settle();
  EXPECT_EQ(profile.View().card->limit, 1);
  // Going back from the first of two cards wraps round to the last.
  player.Press({"profile_prev"});
  EXPECT_EQ(player.Read("plate/name"), "Sefiya");
  EXPECT_EQ(profile.View().card->limit, 3);
  player.Picture("collection_given");
}

TEST(Collection, ALayoutShowsTheArtworkOfTheCardThatItNames) {
  Collector player;
  Object& place = *LobbyMode::instance->Screens().OpenUI("collection", "artwork", false);
  // A card with artwork, one without, and no card at all. The first pair is spelled out so that
  // the bare braces after it take its type.
  for (const auto [cardID, isSeen] : {std::pair{kRuvi, true}, {kSefiya, false}, {-1, false}}) {
    place.Get<UICardCG>()->cardID = cardID;
    // The object is switched on anew for each case, after its card has been set, so the artwork is
    // chosen on activation.
    place.SetActive(true);
    player.Settle();
    EXPECT_EQ(player.Sees("portrait"), isSeen) << cardID;
    // Without a card the object switches itself off again.
    EXPECT_EQ(place.IsActiveSelf(), cardID != -1);
    place.SetActive(false);
  }
}

TEST(Heroines, LeadToHerBondAndGossip) {
  Collector player;
  player.Press({"lobby_room", "room_bonds"});
  player.Picture("heroines");
  EXPECT_TRUE(CardView::Mine(kWennaHerself));
  player.Press({"board/1", "profile_talk"});
  // Her bond is still too low for a nickname; the value set on the server further down opens it.
  EXPECT_FALSE(player.CanUse("bond_nickname"));
  player.Press({"band/name"});
  EXPECT_TRUE(player.Sees("gossip_row"));
  player.Picture("heroine_gossip");
  player.Tap("gossip_row");
  player.WaitFor("story_skip");
  player.Press({"story_skip"});
  player.WaitFor("profile_next");

  player.OnServer([](Account& account) {
    account.Get("card", "id", kWennaHerself).Member("attribute").Set("kizuna", 2550);
  });
  player.Refresh();
  // The account is fresh by now, but the open page is not: turning to the next heroine and back
  // fills it again.
  player.Press({"profile_next", "profile_prev"});
  player.Press({"bond_nickname", "body/input"});
  player.Type("o");
  player.Press({"popup_yes"});
  // The nickname is kept under the id of the heroine herself, written as text.
  EXPECT_TRUE(ClientData::instance().GetNickName("10001").ends_with("o"));
  player.Press({"profile_about", "profile_collection"});
  player.Picture("collection_hers");
  // From her profile the collection opens narrowed to her, so the ring counts 1 and not the 12 of
  // the full one.
  EXPECT_EQ(player.Read("ring/all"), "1");
}
}  // namespace
