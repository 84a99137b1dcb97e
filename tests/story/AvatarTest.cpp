// The Captain's papers: after the third quest, in the profile, and in the prologue.
#include <gtest/gtest.h>

#include "core/settings/ConfigStringData.h"
#include "engine/objects/Object.h"
#include "engine/widgets/InputField.h"
#include "lobby/AfterRefresh.h"
#include "lobby/LobbyMode.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/account/UserInfoPrivate.h"
#include "player/PlayerInLobby.h"
#include "player/Road.h"
#include "story/EventMode.h"

namespace {

// Follows the avatar editor along its three ways in: forced after a quest, opened from the
// profile, and reached through the prologue. The tests tap and type in the editor, then compare
// with the profile held in ClientData, which this helper reads afresh at each call. The later
// helpers steer the prologue, whose script can be exchanged once the download screen is reached
// and before the popup there is answered.
const UserInfo& Profile() { return *ClientData::instance().myProfile; }

// The field is emptied directly, then tapped so that the typing goes to it; without the emptying,
// the old text could remain in front.
void Write(Player& player, const std::string& field, const std::string& text) {
  player.Find(field)->Get<InputField>()->SetText("");
  player.Tap(field);
  player.Type(text);
}

// The 31st is chosen because the next month has no such day. Face 1 and hair 1 are the starting
// points from which the taps below are counted.
void BornOnTheLastOfJanuary(Account& account) {
  account["userdata"].Set("birthMonth", 1).Set("birthDay", 31);
  account["userdata"].Set("gender", 0).Set("faceID", 1).Set("hairID", 1);
}

TEST(Avatar, IsChosenAfterTheThirdQuest) {
  PlayerInLobby player(PlayerInLobby::Newcomer, [](Account& account) {
    BornOnTheLastOfJanuary(account);
    account.WinQuests(90000, 3);
  });
  player.WaitFor("avatar_ok");
  player.Settle();
  // There is no way to close the editor here: the player has to finish it.
  EXPECT_FALSE(player.Sees("avatar_close"));
  player.Picture("avatar");

  player.Tap("avatar_birthday");
  // January is the first month, so there is no step back from it.
  EXPECT_FALSE(player.CanUse("date_last"));
  player.Tap("date_next");
  // Going on from 1/31 shortens the day to the last one of February, and the calendar offers no
  // 29.
  EXPECT_TRUE(player.Sees("2/28"));
  EXPECT_EQ(player.AllText().find(" 29\n"), std::string::npos);
  player.Tap("09");
  player.Picture("avatar-calendar");
  player.Tap("date_ok");
  EXPECT_NE(player.Read("plate/story").find("February"), std::string::npos);

  player.Tap("avatar_faceLast");
  // Three steps from hair 1 give the 4 expected at the end. The one step back from face 1 wraps
  // round and is saved as 5.
  for (int tap = 0; tap < 3; ++tap) player.Tap("avatar_hairNext");
  player.Wait(0.2f);
  player.Picture("avatar-other-look");
  player.Tap("avatar_buildNext");
  EXPECT_EQ(player.Read("face/chosen"), "Beard");
  player.Wait(0.2f);
  player.Picture("avatar-other-build");

  // One letter is too short a name: a popup objects, and the editor stays open for the second
  // attempt.
  Write(player, "name/input", "Y");
  player.Tap("avatar_ok");
  player.Tap("popup_ok");
  Write(player, "name/input", "Yun Hai");
  Write(player, "storyName/input", "Skipper");
  // What has been chosen outlasts a refresh.
  LobbyMode::instance->Refresh().MustTriggerAfterEveryGetUserData();
  player.Tap("avatar_ok");
  player.WaitUntil([&] { return !player.Sees("avatar_ok"); }, "end of the editor");

  // After a new start the profile is loaded again, so the checks see what was saved and not what
  // the editor left in memory.
  player.StartAgain();
  EXPECT_FALSE(player.Sees("avatar_ok"));
  EXPECT_EQ(std::tie(Profile().name, Profile().birthMonth, Profile().birthDay, Profile().gender,
                     Profile().faceID, Profile().hairID),
            std::make_tuple(std::string("Yun Hai"), 2, 9, Gender::MALE, 5, 4));
  EXPECT_EQ(ClientData::instance().myProfilePrivate->eventName, "Skipper");
}

TEST(Avatar, IsChangedFromTheProfile) {
  PlayerInLobby player(BornOnTheLastOfJanuary);
  LobbyMode::instance->Screens().OpenUI("screens", "ChangeAvatar", true);
  player.Settle();
  player.Picture("avatar-profile");
  player.Tap("avatar_ok");
  player.Tap("popup_ok");
  // Confirming without a change sends no request to the server.
  EXPECT_TRUE(player.Server().Told("ChangeProfile").IsNull()) << "nothing has changed";

  const int gems = ClientData::instance().GetItemAmount(20022);
  Write(player, "storyName/input", "Skipper");
  player.Tap("avatar_birthday");
  player.Tap("09");
  EXPECT_TRUE(player.Sees("Another day costs Sea gem × 100")) << player.AllText();
  player.Tap("date_ok");
  player.Tap("avatar_ok");
  player.WaitFor("Your profile is changed.");
  player.Tap("popup_ok");
  // Only the new birthday costs something: exactly 100 gems go, although the story name was
  // changed in the same step.
  EXPECT_EQ(ClientData::instance().GetItemAmount(20022), gems - 100);
  EXPECT_EQ(ClientData::instance().myProfilePrivate->eventName, "Skipper");

  player.AllowError("500");
  player.Server().Misbehave({.path = "ChangeProfile", .times = -1, .status = 500});
  player.Tap("avatar_faceNext");
  player.Tap("avatar_ok");
  player.WaitFor("popup_ok", 60);
  player.Tap("popup_ok");
  player.Settle();
  EXPECT_FALSE(player.Sees("avatar_ok"));
  // The tap chose another face, but the request failed. The editor closes after the message, and
  // the profile still has face 1.
  EXPECT_EQ(Profile().faceID, 1);
}

// ---- The prologue

void ReadOnTo(Player& player, const char* what) {
  player.WaitUntil(
      [&] {
        // Looks before it taps, so that no tap lands once the awaited thing is there. Taps are
        // also held back while no story runs, as they would hit the screen below.
        if (player.Sees(what)) return true;
        if (EventMode::eventRunning()) player.TapAt({640, 100});
        return false;
      },
      what, 90);
}

// The table can only be set as a whole, so all rows are copied and just the prologue's content is
// replaced.
void UsePrologue(const std::string& script) {
  Json table;
  for (const auto& row : ConfigStringData::GetInstance().GetTable()) {
    const bool isIt = row.key == "1_avatar_prologueEvent";
    table.Add(Json::Object({{"key", row.key}, {"content", isIt ? script : row.content}}));
  }
  ConfigStringData::GetInstance().SetDataInfo(table.Write());
}

void GoOnToLobby(Player& player) {
  ReadOnTo(player, "download_goOn");
  player.Tap("download_goOn");
  player.WaitFor("lobby_setOut");
}

TEST(Prologue, AsksForBuildAndName) {
  Player player({.hasPrologue = true});
  GoToDownload(player);
  player.Tap("popup_ok");
  ReadOnTo(player, "The broad one.");
  // The prologue asks for things the account needs, and it offers no skipping.
  EXPECT_FALSE(player.Sees("story_skip"));
  player.Tap("The broad one.");
  ReadOnTo(player, "popup_ok");
  Write(player, "body/input", "Yun Hai");
  player.Wait(0.5f);
  player.Picture("prologue");
  player.Tap("popup_ok");
  GoOnToLobby(player);
  EXPECT_EQ(Profile().name, "Yun Hai");
  // The build picked in the story, "The broad one.", is what sets the gender.
  EXPECT_EQ(Profile().gender, Gender::MALE);
}

TEST(Prologue, WithoutAQuestionLeadsToTheEditor) {
  Player player({.hasPrologue = true});
  GoToDownload(player);
  // Has to come after the download screen is reached and before the popup starts the prologue.
  // This script asks nothing, so the editor opens to get the name and the look.
  UsePrologue("gossip-wenna-1");
  player.Tap("popup_ok");
  ReadOnTo(player, "avatar_ok");
  player.Wait(0.5f);
  Write(player, "name/input", "Odile");
  player.Tap("avatar_hairNext");
  player.Tap("avatar_ok");
  GoOnToLobby(player);
  EXPECT_EQ(Profile().name, "Odile");
  EXPECT_EQ(Profile().hairID, 2);
}

}  // namespace
