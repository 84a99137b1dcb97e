// The sort bar, tabs, tags, hosts and the drop-down menu, on sample screens over the lobby.
#include <gtest/gtest.h>

#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ConfigIntData.h"
#include "engine/values/Contains.h"
#include "engine/widgets/Label.h"
#include "lobby/LobbyMode.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/lists/UIDropdown.h"
#include "ui/framework/screens/UIViewFlow.h"
#include "ui/framework/sorting/DisplayTypeData.h"
#include "ui/framework/sorting/UISortNFilterHint.h"
#include "ui/framework/tabs/UITab.h"
#include "ui/framework/tabs/UITabObject.h"

namespace {
// Opens a sample screen over the lobby for each test. The samples write their present choice into
// a label called "state", which the tests read through Says.
struct Bars : testing::Test {
  void Open(const char* sample = "SampleBars") {
    screen = LobbyMode::instance->OpenUI("workshop", sample, true);
    player.Settle();
  }
  // Settles after each tap, because a tap can open or move what the next one needs.
  void Tap(std::initializer_list<const char*> things) {
    for (const char* thing : things) {
      player.Tap(thing);
      player.Settle();
    }
  }
  template <typename T>
  T& Part() {
    // The result is used without a check, so ask only for parts the open sample has.
    return *screen->GetInChildren<T>(true);
  }
  testing::AssertionResult Says(const std::string& words) {
    // The added line break lets an expectation end with one even on the last line. "lamp 2\n" then
    // does not match "lamp 20".
    const std::string state = screen->Find("state")->Get<Label>()->Text() + "\n";
    if (state.find(words) != std::string::npos) return testing::AssertionSuccess();
    return testing::AssertionFailure() << state;
  }

  PlayerInLobby player;
  Ref<Object> screen;
};

TEST_F(Bars, TheDialogsChoiceCountsAfterOkAndIsKeptOnTheDevice) {
  Open();
  player.Picture("bars");
  EXPECT_TRUE(Says("by GAIN down\nany of:\n"));
  // Everything chosen here has to vanish with the cancel: the bar stays as it was and nothing is
  // stored on the device.
  Tap({"list_sort", "sort_LEVEL", "sort_order", "filter_RARE_3", "sort_cancel"});
  EXPECT_TRUE(Says("by GAIN down\nany of:\n"));
  EXPECT_EQ(ClientConfig::Get<std::string>("sortkey_CardPanel"), "");

  // LIMIT_1 is tapped twice and so is off again, which is why it is missing from the result. The
  // order button turns the direction from down to up, and sort_mode later turns "any of" into "all
  // of".
  Tap({"list_filter", "sort_LEVEL", "sort_order", "filter_RARE_3", "filter_LIMIT_1",
       "filter_RARE_4", "filter_LIMIT_1"});
  player.Picture("sort-and-filter");
  player.ScrollTo("filters", "filter_FAVORITE_1");
  Tap({"filter_FAVORITE_1"});
  EXPECT_TRUE(player.Sees("filter_FAVORITE_1")) << "the list stays where it is";
  Tap({"sort_mode"});
  player.Picture("sort-and-filter-end");
  Tap({"sort_ok"});
  EXPECT_TRUE(Says("by LEVEL up\nall of: RARE_3 RARE_4 FAVORITE_1\n"));
  EXPECT_EQ(player.Read("list_filter"), "Show some");

  // The bar's own button turns the direction without the dialog. After the restart the sort key,
  // direction and mode are back, but the filters are not.
  Tap({"list_order"});
  player.StartAgain();
  Open();
  EXPECT_TRUE(Says("by LEVEL down\nall of:\n"));
}

TEST_F(Bars, EachKindOfListHasItsOwnChoice) {
  Open();
  auto& bar = Part<UISortNFilterHint>();
  // Calls what the dialog's OK would report, without opening the dialog.
  bar.SortNFilterCB(SortOrder::ASCENDING, "KIZUNA", {"RARE_3"}, false);

  // The social list must not take over the choice just made. It starts with a default of its own
  // and has no filter button.
  bar.Initialize(DisplayTypeData::SOCIAL, {});
  EXPECT_EQ(bar.GetSortType(), "SOCIAL_DEFAULT");
  EXPECT_EQ(bar.GetOrder(), SortOrder::DESCENDING);
  EXPECT_FALSE(player.Sees("list_filter"));
  Tap({"list_sort"});
  player.Picture("sort-only");
  // The dialog has to be gone before the bar is set up for another list.
  player.PressBack();

  // This kind shares the sort key and direction chosen at the start, but not the filter.
  bar.Initialize(DisplayTypeData::CARD_SELECTOR, {});
  EXPECT_EQ(bar.GetSortType(), "KIZUNA");
  EXPECT_EQ(bar.GetOrder(), SortOrder::ASCENDING);
  EXPECT_TRUE(bar.GetFilterList().empty());

  bar.Initialize(DisplayTypeData::EQUIP_SELECTOR, {});
  Tap({"list_sort"});
  player.ScrollTo("keys", "sort_PENETRATIONREDUCE");
  player.Settle();
  player.Picture("sort-gear");
  Tap({"sort_cancel"});

  bar.Initialize(DisplayTypeData::MONSTER_LIBRARY, {});
  EXPECT_FALSE(player.Sees("list_sort"));

  EXPECT_TRUE(Contains(SortOffer::Of("LibraryPanel")->filters, "LIMIT_-1"));
  EXPECT_FALSE(Contains(SortOffer::Of("CardPanel")->filters, "LIMIT_-1"));
  EXPECT_FALSE(Contains(SortOffer::Of("LibraryPanel")->sortKeys, "MP"));
  EXPECT_FALSE(Contains(SortOffer::Of("EquipSelect_isnt")->filters, "EQUIPTYPE_1"));
  // Some lists are stored under another name than their own, others under the name itself.
  EXPECT_EQ(SortOffer::SettingsKey("EquipSelect"), "sortkey_Equip_isEquipment");
  EXPECT_EQ(SortOffer::SettingsKey("MemoryCardSelector"), "sortkey_MemoryCardSelector");
}

TEST_F(Bars, TheChosenTabOutlastsItsScreen) {
  Open();
  auto& tabs = Part<UITab>();
  EXPECT_TRUE(Says("tab all"));
  const std::string last = tabs.tabList.back();
  // The last tab lies outside the visible part of the bar and can't be tapped before it is
  // scrolled in.
  player.ScrollTo("tabs", last);
  Tap({last.c_str(), "Bow"});
  EXPECT_TRUE(Says("tab " + last));
  EXPECT_TRUE(player.Sees(last)) << "the bar stays where it is";
  player.Picture("bars-tabs");

  player.PressBack();
  Open();
  EXPECT_TRUE(Says("tab " + last));
  // Makes the next Initialize pass over the remembered tab and begin with "all".
  tabs.SetForceInitialize();
  tabs.Initialize("CardPanel", {});
  EXPECT_EQ(tabs.activeTab, "all");
}

TEST_F(Bars, GivenTabsDescendFromTheLastAndCanBeSwitchedOff) {
  Open();
  // The key is made of the bar's display type and the tab's full name, and a content of 1 switches
  // that tab off.
  ConfigIntData::GetInstance().SetDataInfo(R"([{"key": "uitab_state_card_2@Two", "content": 1}])");
  auto& tabs = Part<UITab>();
  tabs.Initialize("Given", {"1@One", "2@Two", "3@Three"}, false, {});
  player.Settle();
  // Nothing was chosen under this name before, so the last tab is active, and it also stands
  // furthest to the left.
  EXPECT_EQ(tabs.activeTab, "3@Three");
  EXPECT_FALSE(player.Sees("Two"));
  EXPECT_LT(player.Find("Three")->WorldPosition().x, player.Find("One")->WorldPosition().x);

  Tap({"One"});
  tabs.Initialize("Given", {"1@One", "2@Two", "3@Three"}, false, {});
  // The same name and tabs again: now the player's choice outweighs the last tab.
  EXPECT_EQ(tabs.activeTab, "1@One");
}

TEST_F(Bars, ATableHidesTheRowOfATabThatIsSwitchedOff) {
  Open();
  Object& bar = *FileManager::OpenUI("quests", "tabs", screen.Get());
  UITab& tabs = *bar.Get<UITab>();
  // Changes the middle part of the settings key, so the entry below has to say "sample" where the
  // test before said "card".
  bar.GetInChildren<UITabObject>(true)->displayType = "sample";
  tabs.Initialize("Given", {"1@One", "2@Two"}, true, {});
  player.Settle();
  ASSERT_TRUE(player.Sees("Two"));

  ConfigIntData::GetInstance().SetDataInfo(
      R"([{"key": "uitab_state_sample_3@Three", "content": 1}])");
  // Two is gone because it is no longer given, Three because it is switched off. Neither may leave
  // its row behind.
  tabs.Initialize("Given", {"1@One", "3@Three"}, true, {});
  player.Settle();
  EXPECT_TRUE(player.Sees("One"));
  EXPECT_FALSE(player.Sees("Two") || player.Sees("Three"));
}

TEST_F(Bars, TheMenuChoosesAlsoFromCellsThatWereUsedAgain) {
  Open();
  EXPECT_TRUE(Says("lamp 2\n"));
  Tap({"dropdown", "Lamp 3"});
  EXPECT_TRUE(Says("lamp 3\n"));
  Tap({"dropdown"});
  player.Picture("dropdown");
  // So far down, rows are shown by cells that held other lamps before. The choice must follow the
  // lamp now shown and not the cell's first one.
  player.ScrollTo("menu/list", "Lamp 20");
  player.Settle();
  Tap({"Lamp 20"});
  EXPECT_TRUE(Says("lamp 20\n"));
  EXPECT_EQ(player.Read("dropdown"), "Lamp 20");

  Part<UIDropdown>().Setup({}, 0);
  Tap({"dropdown"});
  EXPECT_TRUE(player.Sees("Nothing to choose from."));
  // A tap beside the menu closes it.
  player.TapAt({100, 100});
  EXPECT_FALSE(player.Sees("Nothing to choose from."));
}

TEST_F(Bars, NoMoreTagsThanAllowedAndNoneAfterACancel) {
  Open();
  Tap({"sample_tags", "Night owl", "Quiet company"});
  EXPECT_TRUE(player.Sees("2 of 2"));
  player.Picture("tags");
  // Two tags are already chosen and two are allowed, so the third tap must neither add a tag nor
  // push one out.
  Tap({"Early riser", "tags_ok"});
  const std::string chosen = screen->Find("tags")->Get<Label>()->Text();
  EXPECT_NE(chosen.find("Quiet company"), std::string::npos);
  EXPECT_EQ(chosen.find("Early riser"), std::string::npos);

  // Clears the choice only inside the dialog; after the cancel the screen still shows the tags
  // from before.
  Tap({"sample_tags", "tags_none"});
  EXPECT_TRUE(player.Sees("0 of 2"));
  Tap({"tags_cancel"});
  EXPECT_TRUE(player.Sees(chosen));
}

TEST_F(Bars, HostsShowOnePageAndComeBackToIt) {
  for (const auto& [host, tab] :
       {std::pair("SampleHost", "Second"), std::pair("SampleLibraryHost", "Opponents")}) {
    SCOPED_TRACE(host);
    Open(host);
    EXPECT_TRUE(player.Sees("The first page"));
    Tap({tab});
    EXPECT_FALSE(player.Sees("The first page"));
    player.Picture(std::string("tabs-") + host);

    screen->Get<UIViewFlow>()->Close();
    EXPECT_FALSE(player.Sees("The second page"));
    // Also replaces the kept screen, so the Close at the end of the pass goes to the one opened
    // here.
    Open(host);
    EXPECT_TRUE(player.Sees("The second page"));
    screen->Get<UIViewFlow>()->Close();
  }
}
}  // namespace
