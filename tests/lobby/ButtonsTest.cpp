// The buttons of the lobby's layout, and where they lead.
#include "core/PackageForTests.h"
#include "core/texts/Caption.h"
#include "lobby/LobbyWithContent.h"
#include "lobby/buttons/HelpAndInfoSystem.h"
#include "lobby/buttons/OpenLobbyUIButton.h"
#include "lobby/buttons/OpenLobbyUIButton_arena.h"
#include "lobby/buttons/OpenWebviewButton.h"
#include "startup/web/WebViewPage.h"

namespace {

class ButtonsTest : public LobbyWithContent {
 protected:
  ButtonsTest() {
    account.myProfile = std::make_shared<UserInfo>();
    // The buttons report their events while a tutorial runs. Each event ends in a semicolon, so
    // "DailyQuest;" stands for exactly one.
    CorePorts::Current().inTutorial = [] { return true; };
    CorePorts::Current().tellTutorial = [this](const std::string& event) { told += event + ";"; };
  }
  // The lobby's screens that are open now, by package and asset.
  std::string Open() const {
    std::string names;
    for (const Object* screen : lobby.Screens().GetActiveUIs()) names += screen->Name() + ";";
    return names;
  }

  std::string told;
  // Empty templates are enough, since the tests look at the names of the open screens and not at
  // their content.
  std::shared_ptr<Package> screens =
      Package::OpenBytes("screens", MakePackage({{"template/QuestPanel", "{}"},
                                                 {"template/UITeamForNormal", "{}"},
                                                 {"template/UIPvP", "{}"},
                                                 {"template/UIPvPChoose", "{}"},
                                                 {"template/UI3v3", "{}"},
                                                 {"template/UIKnightFree", "{}"},
                                                 {"template/UIKnightInfo", "{}"}}));
};

TEST_F(ButtonsTest, NamesAreLiteralBehindAHashAndKeysOtherwise) {
  struct Case {
    const char *bundle, *asset, *opened, *told;
  };
  // Behind "#" the rest is the name itself, so "#screens" means the package screens; without it
  // the text is a key whose value is the name. "#TeamPanel" is in no template here and still opens
  // UITeamForNormal, so the button redirects that name. An empty or unknown asset opens nothing
  // and reports nothing.
  for (const Case& each : {
           Case{"#screens", "#QuestPanel", "screens_QuestPanel;", "DailyQuest;"},
           Case{"2_lobby_team_uiBundle", "2_lobby_team_uiAsset", "screens_UITeamForNormal;", ""},
           Case{"#screens", "#TeamPanel", "screens_UITeamForNormal;", ""},
           Case{"#screens", "", "", ""},
           Case{"#screens", "#Nothing", "", ""},
       }) {
    told.clear();
    auto& button = Object::Create("button", &root).Add<OpenLobbyUIButton>();
    button.bundleName = each.bundle;
    button.uiName = each.asset;
    button.Trigger();
    EXPECT_EQ(Open(), each.opened) << each.asset;
    EXPECT_EQ(told, each.told) << each.asset;
    // Open() lists every open screen, so one left over would show up in the next case.
    lobby.Screens().CloseAllUI();
  }
}

TEST_F(ButtonsTest, TheArenasOpenWithExperience) {
  OpenLobbyUIButton_arena::OpenArenaUI();
  EXPECT_EQ(Open(), "screens_UIPvP;");
  lobby.Screens().CloseAllUI();
  account.myProfile->experience = 1000000;
  // This follows the assignment so that whatever it works out rests on the new experience.
  account.myProfile->SetLvAndAP();
  OpenLobbyUIButton_arena::OpenArenaUI();
  EXPECT_EQ(Open(), "screens_UIPvPChoose;");
  lobby.Screens().CloseAllUI();

  auto& arena = Object::Create("arena", &root).Add<OpenLobbyUIButton_arena>();
  const std::string level = std::to_string(OpenLobbyUIButton_arena::arenaAccountLv());
  // Two conditions are checked in turn, and the hint names the first that is not met. Without a
  // knightUID the hint carries the required level; with K1 but no "player3v3" entry it speaks of
  // the campaign. Once the entry exists, even an empty CampaignInfo lets the screen open.
  arena.OpenArenaLayer2(CampaignInfo::Type::PLAYER_3v3);
  EXPECT_EQ(Message(), Caption::Get("2_lobby_knight_rank_invalidHint_knight", level));
  account.myProfile->knightUID = "K1";
  arena.OpenArenaLayer2(CampaignInfo::Type::PLAYER_3v3);
  EXPECT_EQ(Message(), Caption::Get("2_lobby_knight_rank_invalidHint_campaign"));
  account.campaignInfo["player3v3"] = std::make_shared<CampaignInfo>();
  arena.OpenArenaLayer2(CampaignInfo::Type::PLAYER_3v3);
  EXPECT_EQ(Open(), "screens_UI3v3;");
}

TEST_F(ButtonsTest, TheGuildTakesThePlaceOfTheList) {
  OpenLobbyUIButton::OpenKnightUI();
  EXPECT_EQ(Open(), "screens_UIKnightFree;");
  account.myProfile->knightUID = "K1";
  // The list is not closed by hand here, yet afterwards only UIKnightInfo is open, so the one
  // screen replaces the other.
  OpenLobbyUIButton::OpenKnightUI();
  EXPECT_EQ(Open(), "screens_UIKnightInfo;");
}

TEST_F(ButtonsTest, HelpIsAskedForByTag) {
  struct Case {
    const char *base, *address;
  };
  // The joint depends on the base address: "?" is added if there is none, nothing if the address
  // ends in one, and "&" if a parameter stands there already.
  for (const Case& each : {
           Case{"https://a.b/help", "https://a.b/help?tag=shop"},
           Case{"https://a.b/help?", "https://a.b/help?tag=shop"},
           Case{"https://a.b/help?x=1", "https://a.b/help?x=1&tag=shop"},
       }) {
    Configure(std::string(R"({"2_lobby_helpURL": ")") + each.base + R"("})");
    EXPECT_EQ(HelpAndInfoSystem::GetHelperURL("#shop"), each.address);
  }
  // Without the hash the text is an address already and comes back unchanged, whatever base is
  // configured.
  EXPECT_EQ(HelpAndInfoSystem::GetHelperURL("https://c.d"), "https://c.d");
}

TEST_F(ButtonsTest, AWebButtonAlsoRunsCommands) {
  auto add = [this](const std::string& url, bool hasPage) -> OpenWebviewButton& {
    Object& object = Object::Create("web", &root);
    // The object sleeps while the button is added, so that url and webView are in place by the
    // time it wakes.
    object.SetActive(false);
    auto& button = object.Add<OpenWebviewButton>();
    button.url = url;
    if (hasPage) button.webView = Object::Create("page", &root).Add<WebViewPage>();
    object.SetActive(true);
    return button;
  };
  // SetActive(true) was the last call in add(), so a button without an address or without a page
  // has switched itself off.
  EXPECT_FALSE(add("", true).IsActive());
  EXPECT_FALSE(add("https://a.b", false).IsActive());
  // The url may hold a command in JSON instead of an address. Type 101 names a package and an
  // asset, here screens and QuestPanel.
  auto& button = add(R"({"type": 101, "strParam1": "screens", "strParam2": "QuestPanel"})", true);
  EXPECT_TRUE(button.IsActive());
  button.OnClk();
  EXPECT_EQ(Open(), "screens_QuestPanel;");
}

}  // namespace
