// The own profile and that of somebody else, from the lobby.
#include <gtest/gtest.h>

#include "features/cards/profile/CardView.h"
#include "features/social/profile/ProfilePersonal.h"
#include "localserver/People.h"
#include "masterdata/skills/Strength.h"
#include "model/ClientData.h"
#include "model/account/UserInfoPrivate.h"
#include "model/social/PlayerData.h"
#include "player/Sociable.h"

namespace {
// Follows the pointer anew at each call, so a check made after a change reads the profile as it is
// then.
const UserInfo& Own() { return *ClientData::instance().myProfile; }

// The id of the card that stands for the player on the given occasion, or 0 if there is none. The
// last argument is true only when the memory card is asked for.
int Shown(SupportTime timing) {
  const auto card =
      Own().GetRepresentCard(timing, nullptr, timing == SupportTime::represents_memoryCard);
  return card ? card->id : 0;
}

// Opens the picker with the button and taps the card with this id. Pictures that do not belong to
// a UICard are passed over. If the card is missing, FAIL ends only this helper; the test goes on
// and its later checks fail as well.
void Pick(Sociable& player, const char* button, int cardID) {
  player.Use({button});
  for (Object* picture : player.FindAll("picture")) {
    auto* cell = picture->GetInParents<UICard>();
    if (!cell || cell->id != cardID) continue;
    player.Tap(cell->GetObject());
    return player.Settle();
  }
  FAIL() << "no card " << cardID;
}

TEST(Profile, APlayerChangesAllOfTheOwn) {
  Sociable player([](Account& account) {
    // Puts a second title within reach, and fixed looks to start from, before the player enters.
    account.AddItem(21010, 1);
    account["userdata"].Set("hairID", 1).Set("faceID", 1);
  });
  player.Use({"lobby_profile", "papers_name"});
  player.Answer("[b]Ashby");
  player.Use({"papers_story"});
  player.Answer("Skipper");
  player.Use({"papers_words"});
  player.Answer("Thirty years overdue, and in no hurry.");
  EXPECT_EQ(player.Read("name/value"), "[b]Ashby");
  EXPECT_EQ(ClientData::instance().myProfilePrivate->eventName, "Skipper");

  player.Use({"papers_title", "21010"});
  player.Picture("papers-titles");
  // Choosing a title in the list only shows it; the old one is still worn until titles_wear is
  // pressed.
  EXPECT_EQ(player.Read("detail/worn"), "Captain of a Desk");
  player.Use({"titles_wear"});
  EXPECT_TRUE(player.Sees("Twenty Lamps"));
  player.Use({"papers_tags", "Here for the soup", "Night owl"});
  player.Picture("papers-tags");
  player.Use({"tags_ok"});
  // The ticked tags reach the profile only through tags_ok.
  EXPECT_EQ(Own().profileTagList, (std::vector{102, 103}));

  Pick(player, "papers_shown", 10104);
  Pick(player, "papers_lent", 10103);
  Pick(player, "papers_memory", 15001);
  // The shown and the lent card are kept apart: choosing 10103 after 10104 must not replace the
  // first choice.
  EXPECT_EQ(Shown(SupportTime::represents_profile), 10104);
  EXPECT_EQ(Shown(SupportTime::represents_battle_normal), 10103);
  // Copied as a number, because the profile itself changes. Only a difference is expected, so the
  // order of the hair styles may change freely.
  const int hair = Own().hairID;
  player.Use({"papers_looks", "avatar_hairNext"});
  player.Picture("papers-looks");
  player.Use({"avatar_ok"});
  EXPECT_NE(Own().hairID, hair);
  player.Picture("papers");
  EXPECT_EQ(player.Read("friends/value"), "3");
  EXPECT_EQ(player.Read("totals/cards/value"), "9");

  // Takes off the memory card and the title again, to see that both may be empty.
  player.Use({"papers_memory", "picker_remove", "papers_title", "titles_remove"});
  EXPECT_FALSE(player.Sees("cards/memory"));
  EXPECT_TRUE(player.Sees("No title"));
  player.Tap("papers_copy");
  player.WaitFor("Copied: " + Own().publicID);
  player.Use({"back"});
  // Waits for two things at once: the page is gone and the lobby already shows the new name.
  player.WaitUntil([&] { return !player.Sees("papers_name") && player.Sees("[b]Ashby"); }, "name");
}

TEST(Profile, RefusedTagsAreNotKept) {
  Sociable player;
  // The server refuses the change, so the tags must not stay in the client's own profile, and the
  // page stays open for another try.
  player.Server().Misbehave({.path = "ChangeProfile", .refusal = -1});
  player.Use({"lobby_room", "room_profile", "papers_tags", "Night owl", "tags_ok", "popup_ok"});
  EXPECT_TRUE(Own().profileTagList.empty());
  EXPECT_TRUE(player.Sees("papers_tags"));
}

TEST(Profile, TheTownsCaptainsAreAsStrongAsTheirCards) {
  Sociable player;
  std::string told;
  // The server's people are written out as text and read back below, so the client's own reader
  // builds the cards that are measured.
  player.OnServer([&](Account& account) {
    Json people = Json::Array();
    for (const Json& person : account.Data()["account/people"].Items()) {
      people.Add(TellPerson(account, person));
    }
    told = account.Spoken(people).Write();
  });
  std::vector<PlayerData> people;
  // Nothing below would be tested with an empty list from a failed reading, so the test stops
  // here.
  ASSERT_TRUE(ReadJson(told, people));
  ClientData& account = ClientData::instance();
  for (const PlayerData& captain : people) {
    // Each captain's cards and assets are put in place first, because the view below is asked for
    // by assetID alone.
    account.targetTempPlayerCards = captain.cards;
    account.targetTempAsset = captain.assets;
    int strength = 0;
    for (const auto& card : captain.cards) {
      const CardView view = CardView::Others(card->assetID);
      strength += StrengthOf(view.cardInfo->GetStatus_all(view.StatusInput()));
    }
    // The total told by the server must equal the sum worked out here from each card's full
    // status. The name tells which captain is off.
    EXPECT_EQ(captain.profile->totalCardBp, strength) << captain.profile->name;
  }
}

TEST(Profile, OfSomebodyElseLeadsToTheirCardsAndWhatIsSaidOfThem) {
  Sociable player;
  // A UID that belongs to nobody must open no profile.
  ProfilePersonal::Show("U-NOBODY");
  EXPECT_FALSE(player.Sees("papers_copy"));
  // Visiting the friends brings a reward first, which has to be confirmed before the rows can be
  // used.
  player.Use({"lobby_friends", "reward_ok"});
  player.UseInRow("U-TAMSIN", "player_face");
  player.Picture("papers-other");
  EXPECT_EQ(player.Read("rank/value"), "12");
  EXPECT_EQ(player.Read("totals/cards/value"), "4");
  // The buttons that change a profile belong to one's own only.
  EXPECT_FALSE(player.Sees("papers_name"));
  EXPECT_FALSE(player.Sees("papers_looks"));

  player.Use({"cards/lent", "profile_next", "profile_gear"});
  player.Picture("papers-other-gear");
  player.Use({"Boathook"});
  player.Picture("papers-other-piece");
  // Closes the single piece, so that the card's other pages can be reached again.
  player.PressBack();
  player.Settle();
  player.Use({"profile_about"});
  player.Picture("papers-other-about");
  player.Use({"profile_comment"});
  player.Picture("chat-card");
  EXPECT_TRUE(player.Sees("Put her at the back and let her count."));
}
}  // namespace
