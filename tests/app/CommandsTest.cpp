// Every place that a navigation command can lead to, in the game as it stands.
#include <gtest/gtest.h>

#include "core/texts/ReplaceAll.h"
#include "lobby/LobbyMode.h"
#include "lobby/commands/CommandManager.h"
#include "masterdata/cards/Card.h"
#include "model/ClientData.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {

// The command holds the members of a JSON object without its braces, which the test adds. An empty
// screen means that no screen may lie open afterwards, and the text then has to be found without
// one.
struct Case {
  // [N] stands for the player's thing with that number.
  std::string command, screen;
  // What can only be read where the screen has been told what to show.
  std::string text;
};

// Looks among the cards first and then among the other assets, where an empty entry is passed
// over. A number that the player owns in neither place gives an empty string, and the command
// would then go out with an empty parameter.
std::string AssetOf(int id) {
  const ClientData& account = ClientData::instance();
  for (const auto& card : account.myCards) {
    if (card->id == id) return card->assetID;
  }
  for (const auto& [assetID, asset] : account.myAssets) {
    if (asset && asset->id == id) return assetID;
  }
  return {};
}

// Gives an empty string when nothing is open, which is what the cases without a screen are
// compared with.
std::string TopScreen() {
  const UIViewFlow* top = UIViewFlow::GetTop();
  return top ? top->GetObject().Name() : "";
}

// One player goes through all the cases in turn, so whatever a command changes in the account is
// still there for the next.
TEST(Commands, EachOpensItsScreenAsItWasTold) {
  PlayerInLobby player;
  // Taken by value, because the placeholder is replaced in the command itself.
  for (Case each : {
           Case{R"("type": 1, "param1": 2)", "screens_UIShopPanel", "Blank invitation"},
           Case{R"("type": 2, "param1": 1)", "screens_UITaskPanel", "The Whole Row"},
           Case{R"("type": 2, "param1": 2)", "screens_UITaskPanel", "Three at Table"},
           Case{R"("type": 3, "param1": 3)", "", "Lost Property"},
           Case{R"("type": 4, "param1": 90001, "param2": 15)", "screens_QuestSelector",
                "Evening Market"},
           Case{R"("type": 4, "param1": 92001, "param2": 0)", "campaigns_LanternWeek",
                "Lampwick Row"},
           Case{R"("type": 5, "param1": 10102, "strParam1": "[10102]")", "screens_CharaProfile",
                "Omara"},
           Case{R"("type": 5, "param1": 10001, "strParam1": "[10001]")",
                "screens_CharaProfile_Base", "Wenna"},
           Case{R"("type": 5)", "screens_UICardPanel", "Cards"},
           Case{R"("type": 6, "strParam1": "[30001]")", "screens_UIEquipmentInfo",
                "Borrowed Lamp Pole"},
           Case{R"("type": 7, "param1": 2)", "screens_UIShopPanel_above", "For Gems"},
           Case{R"("type": 8, "param1": 2)", "screens_CashierPanel", "For a Long Evening"},
           Case{R"("type": 9, "param1": 2)", "screens_CashierCard", "For a Long Evening"},
           Case{R"("type": 102, "param1": 2)", "screens_CashierCard", "For a Long Evening"},
           Case{R"("type": 10, "strParam1": "playercpu")", "screens_UIPvP", "The Blades' Yard"},
           Case{R"("type": 10, "strParam1": "player3v3")", "screens_UI3v3", "Three Crews"},
           Case{R"("type": 12, "param1": 90001)", "screens_MemoryPanel", "On Account"},
           Case{R"("type": 13, "param1": 20001)", "screens_QuestPrepareUIForMopup", "Sweep"},
           Case{R"("type": 14, "strParam1": "isntEternal", "param1": 72001)",
                "screens_ExpeditionSelector", "For Wenna"},
           Case{R"("type": 14, "strParam1": "isntEternal")", "screens_ExpeditionOverview",
                "Who is out"},
           Case{R"("type": 14, "strParam1": "quickBattle")", "screens_QuestMapPanel",
                "Salt Stairs"},
           Case{R"("type": 14, "strParam1": "isEternal", "param1": 71002)",
                "screens_UIIdleGameMapPanel", "Round the Evening Market"},
           Case{R"("type": 15)", "screens_ExpeditionCollectionPanel", "For the whole crew"},
           Case{R"("type": 16)", "screens_YggdrasillPanel", "Lamp Tree"},
           Case{R"("type": 17)", "screens_GuildSkillPanel", "Stamps"},
           Case{R"("type": 18)", "screens_TeamTrainingPanel", "Exercises"},
           Case{R"("type": 19)", "screens_FarmingPanel", "The Garden"},
           Case{R"("type": 20)", "screens_FarmingCraftingPanel", "The Bench"},
           Case{R"("type": 51)", "screens_UICardPanel", "Cards"},
           Case{R"("type": 52)", "screens_UICardPanel", "Cards"},
           Case{R"("type": 61)", "screens_BackpackPanel", "Merge"},
           Case{R"("type": 62)", "screens_BackpackPanel", "Improve"},
           Case{R"("type": 100, "param1": 20001, "param2": 3)", "screens_SpeedAccess",
                "Lantern oil"},
           // A card is no item, and there is nothing to be told.
           Case{R"("type": 100, "param1": 15001)", "", "Set out"},
           Case{R"("type": 101, "strParam1": "campaigns", "strParam2": "LanternWeek",
                   "strParam3": "lantern-week", "param2": -2)",
                "campaigns_LanternWeek", "Lamps One to Five"},
           Case{R"("type": 103, "param1": 2)", "screens_UITaskGroup", "Market Days"},
           // Its story begins at once.
           Case{R"("type": 11)", "screens_UIWorldbossInfo", "The Wall Walks"},
       }) {
    // The trace keeps the text as it is now, so a failure shows the placeholder and not the asset
    // that took its place.
    SCOPED_TRACE(each.command);
    if (const size_t at = each.command.find("\"["); at != std::string::npos) {
      // The match begins at the quote, so two characters are skipped and exactly five digits are
      // read: "[30001]" gives 30001. A shorter number such as "[123]" would take the closing
      // bracket along, and the replacement below would then find nothing.
      const std::string id = each.command.substr(at + 2, 5);
      // Only the brackets and the number go; the quotes around them stay, so the parameter is
      // still a JSON string.
      each.command = ReplaceAll(each.command, "[" + id + "]", AssetOf(std::stoi(id)));
    }
    CommandManager::Execute("{" + each.command + "}");
    player.Settle();
    EXPECT_EQ(TopScreen(), each.screen);
    // Several cases share a screen and differ only in what it shows. Type 2 opens
    // screens_UITaskPanel for both 1 and 2, and only "The Whole Row" or "Three at Table" tells
    // whether the parameter arrived.
    EXPECT_TRUE(player.Sees(each.text)) << player.AllText();
    // Each case has to start with nothing open. Otherwise type 3, which expects no screen, would
    // still find the task panel of the case before it.
    LobbyMode::instance->ReturnToLobby();
    player.Settle();
  }
}

}  // namespace
