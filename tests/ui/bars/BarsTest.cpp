// The sort bar, tabs, tags and the drop-down menu, on screens that have them.
#include <gtest/gtest.h>

#include <any>

#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ConfigIntData.h"
#include "engine/values/Contains.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyPanels.h"
#include "masterdata/lobby/TagData.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/lists/UIDropdown.h"
#include "ui/framework/sorting/DisplayTypeData.h"
#include "ui/framework/sorting/UISortNFilterHint.h"
#include "ui/framework/tabs/UITab.h"
#include "ui/framework/tabs/UITabObject.h"
#include "ui/framework/tabs/UITagSelectPanel.h"

namespace {
// Gives each test a player of its own, standing in the lobby. A test opens a screen with Open(),
// works it with Tap() and looks at its bar through Part() or Choice().
struct Bars : testing::Test {
  void Open(const char* button = "lobby_cards") {
    player.Tap(button);
    player.Settle();
  }
  void Tap(std::initializer_list<const char*> things) {
    // Settles after each tap, because the next name may belong to something that the last tap has
    // only just opened.
    for (const char* thing : things) {
      player.Tap(thing);
      player.Settle();
    }
  }
  // Of the screen that is shown.
  template <typename T>
  T& Part() {
    // Takes the first part of that type and dereferences it unchecked, so the right screen must be
    // open.
    return *LobbyMode::instance->Screens().GetRootTransform()->GetInChildren<T>();
  }
  // Puts the bar's whole state into one line, so that a single comparison covers key, direction,
  // mode and filters in their order, as in "by LEVEL up, all of: RARE_3 RARE_4".
  std::string Choice() {
    const auto& bar = Part<UISortNFilterHint>();
    std::string choice = "by " + bar.GetSortType();
    choice += bar.GetOrder() == SortOrder::ASCENDING ? " up" : " down";
    choice += bar.isIntersection ? ", all of:" : ", any of:";
    for (const std::string& entry : bar.filterList) choice += " " + entry;
    return choice;
  }

  PlayerInLobby player;
};

TEST_F(Bars, TheDialogsChoiceCountsAfterOkAndIsKeptOnTheDevice) {
  Open();
  EXPECT_EQ(Choice(), "by GAIN down, any of:");
  Tap({"list_sort", "sort_LEVEL", "sort_order", "filter_RARE_3", "sort_cancel"});
  EXPECT_EQ(Choice(), "by GAIN down, any of:");
  // The cancelled choice must not have reached the stored settings either.
  EXPECT_EQ(ClientConfig::Get<std::string>("sortkey_CardPanel"), "");

  // filter_LIMIT_1 is tapped twice and so is off again; it must be missing from the choice below.
  Tap({"list_filter", "sort_LEVEL", "sort_order", "filter_RARE_3", "filter_LIMIT_1",
       "filter_RARE_4", "filter_LIMIT_1"});
  player.Picture("sort-and-filter");
  player.ScrollTo("filters", "filter_FAVORITE_1");
  Tap({"filter_FAVORITE_1"});
  EXPECT_TRUE(player.Sees("filter_FAVORITE_1")) << "the list stays where it is";
  // Changes from any of the filters to all of them.
  Tap({"sort_mode"});
  player.Picture("sort-and-filter-end");
  Tap({"sort_ok"});
  EXPECT_EQ(Choice(), "by LEVEL up, all of: RARE_3 RARE_4 FAVORITE_1");
  EXPECT_EQ(player.Read("list_filter"), "Show some");

  // Turns the direction without the dialog. After the new start key, direction and mode are still
  // there, but the filters are gone.
  Tap({"list_order"});
  player.StartAgain();
  Open();
  EXPECT_EQ(Choice(), "by LEVEL down, all of:");
}

TEST_F(Bars, EachKindOfListHasItsOwnChoice) {
  Open();
  auto& bar = Part<UISortNFilterHint>();
  // Sets a choice for the card list without the dialog, to see below which other lists take it
  // over.
  bar.SortNFilterCB(SortOrder::ASCENDING, "KIZUNA", {"RARE_3"}, false);

  bar.Initialize(DisplayTypeData::SOCIAL, {});
  EXPECT_EQ(bar.GetSortType(), "SOCIAL_DEFAULT");
  EXPECT_EQ(bar.GetOrder(), SortOrder::DESCENDING);
  EXPECT_FALSE(player.Sees("list_filter"));

  // The card selector shares key and direction with the card list, but not the filter RARE_3.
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

  // Lists offer different things: the same filter can be there for the library and missing for the
  // player's own cards.
  EXPECT_TRUE(Contains(SortOffer::Of("LibraryPanel")->filters, "LIMIT_-1"));
  EXPECT_FALSE(Contains(SortOffer::Of("CardPanel")->filters, "LIMIT_-1"));
  EXPECT_FALSE(Contains(SortOffer::Of("LibraryPanel")->sortKeys, "MP"));
  EXPECT_FALSE(Contains(SortOffer::Of("EquipSelect_isnt")->filters, "EQUIPTYPE_1"));
  // Some lists are stored under a shared name, others under their own.
  EXPECT_EQ(SortOffer::SettingsKey("EquipSelect"), "sortkey_Equip_isEquipment");
  EXPECT_EQ(SortOffer::SettingsKey("MemoryCardSelector"), "sortkey_MemoryCardSelector");
}

TEST_F(Bars, WhatHasNoFiltersIsOnlySorted) {
  Open("lobby_friends");
  // A reward covers the friends' screen at first and has to be closed before the bar can be
  // reached.
  Tap({"reward_ok", "list_sort", "sort_ACCOUNT_LEVEL"});
  EXPECT_FALSE(player.Sees("sort_mode"));
  player.Picture("sort-only");
  Tap({"sort_order", "sort_ok"});
  EXPECT_EQ(Choice(), "by ACCOUNT_LEVEL up, any of:");
}

TEST_F(Bars, TheChosenTabOutlastsItsScreen) {
  Open();
  // This reference is used again after the screen was left and reopened, so it relies on the
  // screen's objects being kept.
  auto& tabs = Part<UITab>();
  EXPECT_EQ(tabs.activeTab, "all");
  const std::string last = tabs.tabList.back();
  player.ScrollTo("tabs", last);
  Tap({last.c_str()});
  EXPECT_EQ(tabs.activeTab, last);
  EXPECT_TRUE(player.Sees(last)) << "the bar stays where it is";
  player.Picture("bars-tabs");

  player.PressBack();
  player.Settle();
  Open();
  EXPECT_EQ(tabs.activeTab, last);
  // Without this, Initialize() would bring back the remembered tab; forced, it starts at the
  // first, "all".
  tabs.SetForceInitialize();
  tabs.Initialize("CardPanel", tabs.tabList, true, {});
  EXPECT_EQ(tabs.activeTab, "all");
}

TEST_F(Bars, GivenTabsDescendFromTheLastAndCanBeSwitchedOff) {
  Open("lobby_tasks");
  player.AllowError("Cannot find config");
  // The key is made of "uitab_state_", the bar's display type, here "task", and the tab as given.
  // Content 1 switches that tab off.
  ConfigIntData::GetInstance().SetDataInfo(R"([{"key": "uitab_state_task_2@Pair", "content": 1}])");
  auto& tabs = Part<UITab>();
  // With false the tabs run backwards: the last given is active and stands leftmost. What follows
  // the "@" is the caption.
  tabs.Initialize("Given", {"1@One", "2@Pair", "3@Three"}, false, {});
  player.Settle();
  EXPECT_EQ(tabs.activeTab, "3@Three");
  EXPECT_FALSE(player.Sees("Pair"));
  EXPECT_LT(player.Find("Three")->WorldPosition().x, player.Find("One")->WorldPosition().x);

  Tap({"One"});
  // The tab that was tapped goes before the default, so the same call now ends on "1@One".
  tabs.Initialize("Given", {"1@One", "2@Pair", "3@Three"}, false, {});
  EXPECT_EQ(tabs.activeTab, "1@One");
}

TEST_F(Bars, ATableHidesTheRowOfATabThatIsSwitchedOff) {
  Open();
  Object& bar =
      *FileManager::OpenUI("quests", "tabs", LobbyMode::instance->Screens().GetRootTransform());
  UITab& tabs = *bar.Get<UITab>();
  // Sets the middle part of the config key, so that "uitab_state_sample_3@Three" applies to this
  // bar.
  bar.GetInChildren<UITabObject>(true)->displayType = "sample";
  tabs.Initialize("Given", {"1@One", "2@Pair"}, true, {});
  player.Settle();
  ASSERT_TRUE(player.Sees("Pair"));

  player.AllowError("Cannot find config");
  ConfigIntData::GetInstance().SetDataInfo(
      R"([{"key": "uitab_state_sample_3@Three", "content": 1}])");
  // The second row showed "Pair" before and would now be for "Three", which is switched off. It
  // must vanish and not go on showing its old caption.
  tabs.Initialize("Given", {"1@One", "3@Three"}, true, {});
  player.Settle();
  EXPECT_TRUE(player.Sees("One"));
  EXPECT_FALSE(player.Sees("Pair") || player.Sees("Three"));
}

TEST_F(Bars, TheMenuChoosesAlsoFromCellsThatWereUsedAgain) {
  Open("lobby_setOut");
  int lamp = 0;
  std::vector<UIDropdownItem::Data> lamps;
  for (int i = 1; i <= 20; ++i) {
    // The value is stored as an int and any_cast must ask for just that type, or it throws. The
    // callback writes to a local, so the menu may not call it after this test.
    lamps.push_back({"Lamp " + std::to_string(i), i,
                     [&](const std::any& chosen) { lamp = std::any_cast<int>(chosen); }});
  }
  auto& menu = Part<UIDropdown>();
  // The index counts from 0 while the lamps count from 1, so 1 chooses "Lamp 2". Its callback runs
  // at once, without a tap.
  menu.Setup(lamps, 1);
  EXPECT_EQ(lamp, 2);
  Tap({"dropdown", "Lamp 3"});
  EXPECT_EQ(lamp, 3);
  Tap({"dropdown"});
  player.Picture("dropdown");
  // The twentieth entry is shown by a cell that stood for another one before; the tap must give
  // the new value.
  player.ScrollTo("menu/list", "Lamp 20");
  player.Settle();
  Tap({"Lamp 20"});
  EXPECT_EQ(lamp, 20);
  EXPECT_EQ(player.Read("dropdown"), "Lamp 20");

  // An empty list is allowed: the menu opens with a notice, and a tap beside it closes it.
  menu.Setup({}, 0);
  Tap({"dropdown"});
  EXPECT_TRUE(player.Sees("Nothing to choose from."));
  player.TapAt({100, 100});
  EXPECT_FALSE(player.Sees("Nothing to choose from."));
}

TEST_F(Bars, NoMoreTagsThanAllowedAndNoneAfterACancel) {
  std::vector<int> chosen;
  bool isCancelled = false;
  // Opens the panel with the present choice and takes back whatever it reports, also after a
  // cancel. So the panel itself must hand over the old tags when it is cancelled.
  const auto choose = [&] {
    LobbyMode::instance->Panels().GetTagSelectUI()->Setup(
        TagData::GetInstance().GetTagIDByUsage(TagData::Usage::UserProfile), chosen,
        [&](const std::vector<int>& tags, bool cancelled) {
          chosen = tags;
          isCancelled = cancelled;
        },
        "What shall others know about you?", 2);
    player.Settle();
  };
  choose();
  Tap({"Night owl", "Quiet company"});
  EXPECT_TRUE(player.Sees("2 of 2"));
  player.Picture("tags");
  // Two tags are the limit, so the third tap must change nothing.
  Tap({"Early riser", "tags_ok"});
  EXPECT_EQ(chosen.size(), 2u);
  EXPECT_FALSE(isCancelled);

  choose();
  // Empties only the panel's own selection; the cancel that follows must still report the two tags
  // from before.
  Tap({"tags_none"});
  EXPECT_TRUE(player.Sees("0 of 2"));
  Tap({"tags_cancel"});
  EXPECT_EQ(chosen.size(), 2u);
  EXPECT_TRUE(isCancelled);
}
}  // namespace
