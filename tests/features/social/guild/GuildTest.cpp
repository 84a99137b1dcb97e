// From the lobby into a guild, through its pages and out again.
#include <gtest/gtest.h>

#include "engine/widgets/Label.h"
#include "features/social/guild/GuildRules.h"
#include "features/social/guild/UIKnightCard.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "localserver/Guilds.h"
#include "localserver/Rankings.h"
#include "model/ClientData.h"
#include "model/social/KnightActionLog.h"
#include "player/SecondPlayer.h"
#include "player/Sight.h"
#include "player/Sociable.h"

namespace {
// Looks the guild up anew at each call and follows the pointer unchecked, so call it only once the
// player is in a guild.
const KnightInfo& Guild() { return *ClientData::instance().myKnightInfo; }

// A player with the two steps that the guild tests repeat: pressing a button on one particular
// guild's row, and founding a guild with nothing but a name.
struct Guildsman : Sociable {
  using Sociable::Sociable;

  // The same button stands on every guild's row, so the row is told by the UID on the card around
  // it. Each button found must sit inside a UIKnightCard, as the parent is not checked. It returns
  // right after the first match, because the tap may change the list being walked, and a missing
  // guild fails the test with both names.
  void UseOnGuild(std::string_view knightUID, std::string_view button) {
    for (Object* object : FindAll(button)) {
      if (object->GetInParents<UIKnightCard>()->knightInfo->knightUID != knightUID) continue;
      Tap(*object);
      return Settle();
    }
    Fail("no guild " + std::string(knightUID) + " with " + std::string(button));
  }
  // Starts in the lobby and outside any guild. All but the name stays as the founding page offers
  // it, and the last step confirms the message that follows.
  void Found(std::string_view name) {
    Use({"lobby_guild", "guild_found", "guild_name"});
    Answer(name);
    Use({"yes", "popup_ok"});
  }
};

void AsMember(Account& account) { JoinGuild(account, "K-LAMPS"); }
// Tamsin holds the keys there, Ida the spare ones, and Hilda is new.
void AsDeputy(Account& account) { JoinGuild(account, "K-LAMPS", kVicePresident); }

TEST(GuildFinder, ListsSearchesAppliesAndAnswersAnInvitation) {
  Guildsman player;
  EXPECT_TRUE(player.Sees("guild/badge"));
  player.Use({"lobby_guild"});
  player.Picture("guild_finder");
  // This guild does not let the player in at once: the application waits on its own tab, where it
  // can be withdrawn.
  player.UseOnGuild("K-TIDE", "guild_apply");
  player.Use({"popup_yes", "tab_knight_apply"});
  EXPECT_TRUE(player.Sees("Second Tide"));
  EXPECT_FALSE(player.Sees("guild_apply"));
  player.Use({"guild_reject"});
  EXPECT_FALSE(player.Sees("Second Tide"));

  // A search with neither a name nor a tick is turned down with a hint, and the window stays open
  // for the second attempt.
  player.Use({"guild_search", "yes"});
  EXPECT_TRUE(player.Sees("Give a name, or tick something to look for."));
  player.Use({"popup_ok", "byPolicy", "guild_policy", "guild_policy", "guild_policy"});
  player.Picture("guild_search");
  player.Use({"yes"});
  EXPECT_EQ(player.FindAll("guild_apply").size(), 1u);
  EXPECT_TRUE(player.Sees("Sits on the Stairs"));

  // Withdrawing the application must not hide the guild for good, so it is looked for again after
  // a fresh start from the lobby.
  player.Use({"home", "lobby_guild"});
  EXPECT_TRUE(player.Sees("Second Tide"));
  player.Use({"tab_knight_invite"});
  player.Picture("guild_invitations");
  player.Use({"guild_reject"});
  EXPECT_TRUE(player.Sees("No post today"));

  player.Use({"tab_knight_recommand"});
  // Here the application is accepted on the spot, and the confirmation leads straight to the
  // guild's own page.
  player.UseOnGuild("K-STAIRS", "guild_apply");
  player.Use({"popup_yes", "popup_ok"});
  EXPECT_EQ(player.Read("plate/name"), "Sits on the Stairs");
  // Leads to the lobby and not to the finder, which has no use for somebody who has joined.
  player.Use({"back"});
  EXPECT_TRUE(player.Sees("lobby_guild"));
  EXPECT_FALSE(player.Sees("guild_found"));
}

TEST(GuildFinder, SortsTwelveGuildsByTheNamesOfTheirRows) {
  Guildsman player([](Account& account) {
    // Copied before the loop adds records. The twelve new guilds, K-10 to K-21, differ from K-TIDE
    // only in their UID.
    const Json open = GuildRecord(account, "K-TIDE");
    for (int i = 10; i < 22; ++i) {
      const std::string uid = "K-" + std::to_string(i);
      account.Server().Records().Edit("guilds", uid) = Json(open).Set("knightUID", uid);
    }
  });
  player.Use({"lobby_guild"});
  // The list as the client holds it; the position of a guild in it is compared with its place on
  // the screen.
  const auto guilds = ClientData::instance().knightFreeList.Get("tab_knight_recommand");
  std::vector<int> places;
  // Notes for each row, from the top, the index of its guild in the list. A row whose guild is not
  // in the list would give the list's size.
  for (const UIKnightCard* row :
       player.Find("board/list")->Get<BaseScrollView>()->Rows<UIKnightCard>()) {
    places.push_back(int(std::ranges::find(guilds, row->knightInfo) - guilds.begin()));
  }
  // An assertion, since the lines below index into the places. More than ten guilds are needed for
  // the order as text to differ from the order as numbers.
  ASSERT_GT(guilds.size(), 12u);
  // From the last: 9 to 2, then the tens, 1 and 0.
  EXPECT_EQ(places[0], 9);
  // Names 9 to 2 fill places 0 to 7. Names such as 12, 11 and 10 come next, as they are greater
  // than 1 as text. This holds for up to twenty guilds: a row 20 would stand before 2 and push it
  // to place 8.
  EXPECT_EQ(places[7], 2);
  EXPECT_EQ(places[places.size() - 2], 1);
}

// The town's captains take a minute, which has passed here.
TEST(Guild, CaptainsLetPlayersInAndFollowInvitations) {
  Guildsman player;
  player.Use({"lobby_guild"});
  player.UseOnGuild("K-TIDE", "guild_apply");
  player.Use({"popup_yes"});
  player.OnServer([](Account& account) {
    // The time of asking is set back to 0, so that the wait is over without the test having to sit
    // through it.
    GuildRecord(account, "K-TIDE").Member("_asked").Set(account.UID(), 0);
  });
  // Opening the tab asks the server again, which has let the player in by now; the guild's page
  // appears in place of the applications.
  player.Use({"tab_knight_apply"});
  EXPECT_EQ(player.Read("plate/name"), "Second Tide");

  // Willa holds an office in her guild, and Petra none.
  player.OnServer([](Account& account) {
    // Written straight into the record, as though both had been invited long enough ago to have
    // made up their minds.
    GuildRecord(account, "K-TIDE").Set("_invitations", Json::List{"U-WILLA", "U-PETRA"});
  });
  player.Use({"home", "lobby_guild"});
  // Only Petra follows, since Willa's office keeps her where she is. The guild is entered anew
  // first, so that the count comes from the server.
  EXPECT_EQ(Guild().memberCount, 4);
  player.Use({"tab_knight_members"});
  EXPECT_TRUE(player.Sees("Petra Quill"));
  EXPECT_FALSE(player.Sees("Willa Pym"));
}

TEST(Guild, AMemberTalksChipsInAndSeesNoOfficersButtons) {
  Guildsman player;
  // Joins by accepting an invitation. The last button opens the line for writing, and the same
  // button sends it below.
  player.Use({"lobby_guild", "tab_knight_invite", "guild_apply", "popup_ok", "chat_write"});
  player.Type("On my way. Keep the soup warm.");
  player.Use({"chat_write"});
  player.Picture("guild");
  EXPECT_FALSE(player.Sees("guild_edit"));

  // Taken before the first donation, because that one is free and the second costs 20; both checks
  // below compare with this number.
  const int gems = ClientData::instance().GetAmount(20022);
  player.Use({"guild_donate", "popup_yes"});
  player.Picture("guild_donated");
  player.PressBack();
  player.Settle();
  EXPECT_EQ(ClientData::instance().GetAmount(20022), gems);
  player.Use({"guild_donate"});
  // The price is part of a longer text, so all the text on the screen is searched.
  EXPECT_NE(player.AllText().find("× 20"), std::string::npos);
  player.Use({"popup_yes"});
  player.PressBack();
  player.Settle();
  EXPECT_EQ(ClientData::instance().GetAmount(20022), gems - 20);
  // Each donation adds 10, the free one as well as the paid one: 1800 + 10 + 10 = 1820.
  EXPECT_EQ(Guild().contribution(), 1820);
  // The tin counts the donations that are left: five at first, four after one and three after two.
  EXPECT_EQ(player.Read("tin/number"), "3");

  player.Use({"guild_ranking"});
  player.Picture("guild_ranking");
  EXPECT_TRUE(player.Sees("screens_UICampaignRankReward_knight"));
  player.PressBack();
  player.Settle();
  player.Use({"guild_chat"});
  EXPECT_TRUE(player.Sees("chat_close"));
  player.Use({"chat_close", "guild_songs"});
  EXPECT_EQ(player.Read("value"), "2/10");
  // A plain member may look at the songs but not change them. The name of the button is printed on
  // failure, as the loop would otherwise hide which one was seen.
  for (const char* button : {"songs_learn", "songs_raise", "songs_forget"}) {
    EXPECT_FALSE(player.Sees(button)) << button;
  }
  player.Use({"back", "tab_knight_members"});
  player.Picture("guild_members");
  EXPECT_EQ(player.Read("points"), "715");  // Tamsin's, who has also spoken in the chat
  EXPECT_FALSE(player.Sees("guild_invite"));
  player.UseInRow("U-IDA", "player_apply");
  player.Use({"popup_yes", "tab_knight_applies"});
  // Neither button may show; the tab itself stays open to members.
  EXPECT_FALSE(player.Sees("guild_letIn") || player.Sees("guild_withdraw"));
  player.Use({"tab_knight_manage"});
  EXPECT_FALSE(player.Sees("guild_kick") || player.Sees("guild_appoint"));
  EXPECT_TRUE(player.Sees("You chipped in 10."));
  // Leaving brings the finder back, known by its button for founding a guild.
  player.Use({"guild_leave", "popup_yes"});
  EXPECT_TRUE(player.Sees("guild_found"));
}

TEST(Guild, IsFoundedEditedAndTaughtSongs) {
  Guildsman player;
  player.Use({"lobby_guild", "guild_found", "guild_name"});
  player.Answer("The Ninth Bell");
  player.Use({"ground/less", "sign/more", "guild_policy"});
  player.Picture("guild_founding");
  player.Use({"yes", "popup_ok"});
  // Kept as sign, sign colour, ground and ground colour. The edits further down move only the last
  // of the four.
  EXPECT_EQ(Guild().flag, (KnightInfo::Flag{2, 5, 8, 7}));
  EXPECT_EQ(Guild().recruitment.policy, KnightInfo::Recruit::Policy::Fun);
  EXPECT_EQ(player.Read("notice/words"), "Sit anywhere.");

  // Changes the mode and a colour and then cancels, so the plate must still show the mode of the
  // founding.
  player.Use({"guild_edit", "guild_mode", "signColour/more", "guild_cancel"});
  EXPECT_EQ(player.Read("plate/mode"), "Please knock");
  // The mode is changed again from its old value, and this time the changes are saved. The two
  // answers go to different texts: the first to the board that members read, the second to the
  // message for those who look for a guild.
  player.Use({"guild_edit", "guild_mode", "guild_policy", "groundColour/less", "guild_board"});
  player.Answer("Wipe your feet.");
  player.Use({"guild_message"});
  player.Answer("Bring a bell.");
  player.Picture("guild_editing");
  player.Use({"guild_open", "guild_save"});
  using Recruit = KnightInfo::Recruit;
  // One comparison covers all four fields: the new message, the guild now closed, the mode moved
  // one step to Auto and the policy moved one step from Fun to Normal.
  EXPECT_EQ(Guild().recruitment,
            (Recruit{"Bring a bell.", false, Recruit::Mode::Auto, Recruit::Policy::Normal}));
  // The ground colour went down once, from 7 to 6. The sign colour is still 5, because its change
  // was cancelled.
  EXPECT_EQ(Guild().flag, (KnightInfo::Flag{2, 5, 8, 6}));
  EXPECT_EQ(player.Read("notice/words"), "Wipe your feet.");

  player.Use({"guild_songs"});
  // Nothing has been learned yet, so there is nothing to forget.
  EXPECT_FALSE(player.CanUse("songs_forget"));
  player.Use({"Good Boots", "songs_learn"});
  player.Picture("guild_song_cost");
  player.Use({"yes"});
  player.Picture("guild_songs");
  EXPECT_EQ(player.Read("value"), "1/10");
  // A guild just founded is too small for a second level, so the raise is refused and the song
  // stays at the first.
  player.Use({"songs_raise", "yes"});
  EXPECT_TRUE(player.Sees("The guild has to grow first."));
  player.Use({"popup_ok", "songs_forget", "yes"});
  EXPECT_EQ(player.FindAll("Song of the Row").size(), 2u);
  EXPECT_EQ(player.Read("left/number"), "1");
}

TEST(Guild, IsSharedByTwoPlayers) {
  Guildsman player;
  // The other two have no screen. They put their requests to the same server directly, so what
  // they do reaches the first player only when a page is fetched again.
  SecondPlayer robin(player.Server(), "Robin", SecondPlayer::Seasoned);
  SecondPlayer sam(player.Server(), "Sam", SecondPlayer::Seasoned);
  player.Found("The Ninth Bell");
  const std::string guild = Guild().knightUID;
  // Part of the name in small letters is enough to find the guild.
  const Json found = robin.Ask("SearchKnight", {{"name", "ninth"}});
  EXPECT_EQ(found["knightFreeList"]["tab_knight_search"].At(0)["knightUID"], guild);
  robin.Ask("SendKnightApply", {{"knightUID", guild}, {"applyMsg", "I have a spoon."}});

  player.Use({"tab_knight_members", "guild_invite", "A name"});
  player.Answer("Sam");
  player.UseInRow(sam.UID, "player_apply");
  player.Use({"popup_ok", "tab_knight_applies"});
  EXPECT_TRUE(player.Sees("I have a spoon."));
  player.Picture("guild_door");
  EXPECT_EQ(sam.Ask("GetInvitationOfKnightList")["hints"]["guild"], 2);
  // Takes back the invitation that was sent to Sam above.
  player.Use({"guild_withdraw", "guild_all", "guild_ok"});
  // Sam answers an invitation that no longer stands and must be refused. A refusal is told by an
  // errorCode below 0.
  EXPECT_LT(sam.Try("ReplyInvitationOfKnight", {{"knightUID", guild}, {"agree", true}})["errorCode"]
                .ToInt(),
            0);

  // Confirming nobody does nothing, and a sorting ends the ticking.
  player.Use({"guild_letIn", "guild_ok"});
  // Robin is ticked and then the list is sorted, after which no tick may be left to confirm.
  player.UseInRow(robin.UID, "player_tick");
  player.Use({"applies/sort/order"});
  EXPECT_FALSE(player.Sees("guild_ok"));
  // Hilda alone is refused, so that ticking everybody afterwards means only those who are left at
  // the door.
  player.Use({"guild_refuse"});
  player.UseInRow("U-HILDA", "player_tick");
  player.Use({"guild_ok", "guild_letIn", "guild_all"});
  player.Picture("guild_ticking");
  player.Use({"guild_ok"});
  // The founder, Robin and Petra; Hilda was turned away and Sam's invitation was withdrawn.
  EXPECT_EQ(Guild().memberCount, 3);

  robin.Ask("DonateKnight");
  robin.Chat("knight", guild, "Where do the spoons go?");
  // Robin is a plain member and may send nobody off. Petra has to be still there, as the founder
  // sends her off below.
  EXPECT_LT(
      robin.Try("KickOutFromKnight", {{"kickedUIDs", Json::List{"U-PETRA"}}})["errorCode"].ToInt(),
      0);
  player.Use({"tab_knight_info"});
  EXPECT_TRUE(player.Sees("Where do the spoons go?"));
  // A new guild starts from nothing, so this is Robin's one donation.
  EXPECT_EQ(Guild().contribution(), 10);

  player.Use({"tab_knight_manage", "guild_kick"});
  player.UseInRow("U-PETRA", "player_tick");
  player.Use({"guild_ok"});
  EXPECT_TRUE(player.Sees("You sent off: Petra Quill."));
  player.Picture("guild_keys");
  // Only Robin is left to be ticked. Giving him the keys takes them from the founder, who then has
  // nobody to manage.
  player.Use({"guild_appoint", "Holds the Keys", "guild_all", "guild_ok"});
  EXPECT_TRUE(player.Sees("Nobody in your charge"));
  EXPECT_EQ(robin.Ask("GetMyKnightInfo")["myKnightInfo"]["presidentName"], "Robin");

  // Possible only now that Robin holds the keys. The founder's screen knows nothing of it until
  // the next page is fetched, which then shows the finder.
  robin.Ask("KickOutFromKnight", {{"kickedUIDs", Json::List{PlayerInLobby::kUID}}});
  player.Use({"tab_knight_info"});
  EXPECT_TRUE(player.Sees("guild_found"));
  // The last member goes and the guild goes with them, so it must be missing from the list that is
  // fetched next.
  robin.Ask("LeaveKnight");
  player.Use({"guild_others"});
  EXPECT_FALSE(player.Sees("The Ninth Bell"));
}

TEST(Guild, ADeputyManagesOnlyThoseBelow) {
  Guildsman player(AsDeputy);
  player.Use({"lobby_guild", "tab_knight_manage"});
  // Hilda stands below a deputy and is listed. Ida holds the same office as the player and is not.
  EXPECT_TRUE(player.Sees("Hilda Moor"));
  EXPECT_FALSE(player.Sees("Ida Fennimore"));
  player.Use({"guild_appoint"});
  player.Picture("guild_positions");
  // Two of the offices can't be given away by a deputy.
  EXPECT_EQ(player.FindAll("lock").size(), 2u);
  player.Use({"Old Hand", "guild_all", "guild_ok"});
  EXPECT_TRUE(player.Sees("You appointed Hilda Moor: Old Hand."));
}

TEST(Guild, ClosesWhenAPageCannotBeFetchedAndOpensOnTheFirst) {
  Guildsman player(AsMember);
  player.Use({"lobby_guild"});
  // The guild's first page opens well; only the log that the manage page needs is answered with an
  // error, and its text is shown in the message.
  player.Server().Misbehave(
      {.path = "GetActionLogOfKnight", .reply = R"({"errorCode":-3,"result":"Ink spilt."})"});
  player.Use({"tab_knight_manage"});
  EXPECT_TRUE(player.Sees("The book could not be read.\nInk spilt."));
  // Confirming the message closes the guild. Opening it again starts on the first page, where the
  // donation button is, and not on the page that failed.
  player.Use({"popup_ok", "lobby_guild"});
  EXPECT_TRUE(player.Sees("guild_donate"));

  // Built by hand to reach cases the pages seldom show: the player among those sent off, and c,
  // who has no entry in the name library.
  KnightActionLog log{.actionType = "kick", .UID = "a", .targetUIDList = {"b", player.kUID, "c"}};
  log.nameLibrary["a"] = "Ann";
  log.nameLibrary["b"] = "Ben";
  // The player's own UID is told as You, and the unknown c leaves an empty place between the comma
  // and the full stop.
  EXPECT_EQ(GuildRules::Sentence(log), "Ann sent off: Ben, You, .");
  log.actionType = "unheard of";
  // An action without a sentence gives no value rather than an empty text, so the caller can tell
  // the two apart.
  EXPECT_EQ(GuildRules::Sentence(log), std::nullopt);
}

TEST(Guild, ShowsWhatWasTypedAsItWasTyped) {
  Guildsman player;
  // Looks through all that is shown for labels holding [b] and expects each to be plain, so that
  // the brackets appear as typed and do not turn into bold print. The least number keeps the check
  // from passing on a page where none of the typed texts is shown.
  const auto expectPlain = [&](const char* where, int least) {
    int marked = 0;
    for (const Object* object : ShownObjects()) {
      const Label* label = object->Get<Label>();
      if (!label || label->Text().find("[b]") == std::string::npos) continue;
      EXPECT_TRUE(label->IsPlain()) << where << ": " << label->Text();
      ++marked;
    }
    EXPECT_GE(marked, least) << where;
  };
  // The name holds both a mark for bold print and a placeholder such as a sentence might fill in.
  SecondPlayer robin(player.Server(), "[b]{1}Rob", SecondPlayer::Seasoned);
  robin.Ask(
      "CreateKnight",
      {{"name", "[b]Bold<5001>"},
       {"recruitment",
        Json::Object(
            {{"message", "[b][FF0000]Red[-]"}, {"isOpening", true}, {"mode", 0}, {"policy", 0}})},
       {"flag",
        Json::Object(
            {{"iconID", 1}, {"iconColor", 5}, {"backgroundID", 1}, {"backgroundColor", 12}})},
       {"bulletinBoard", "[b][url=https://a.example]Free[/url]"}});
  const std::string guild = robin.Ask("GetMyKnightInfo")["myKnightInfo"]["knightUID"].ToText();
  player.Use({"lobby_guild", "guild_found", "guild_name"});
  player.Answer("[b]Mine");
  expectPlain("founding", 1);
  // Leaves the founding unfinished, as the player is to join Robin's guild instead.
  player.PressBack();
  player.Settle();
  player.Use({"guild_search", "window/name"});
  // The search text is itself a mark. It has to be taken literally to find the guild, and it is
  // shown on the page along with the results.
  player.Answer("[b]");
  player.Use({"yes"});
  expectPlain("finder", 3);
  player.UseOnGuild(guild, "guild_apply");
  // The guild was created with mode 0, which lets the player in without waiting, so the pages
  // after this are those of Robin's guild.
  player.Use({"popup_yes", "popup_ok"});
  expectPlain("info", 4);
  player.Picture("guild_marks");
  player.Use({"tab_knight_members"});
  expectPlain("members", 4);
  player.Use({"tab_knight_manage"});
  expectPlain("log", 1);
  // The sentence is put together around the name. The {1} inside the name must survive, and not be
  // taken for a place to fill in.
  EXPECT_TRUE(player.Sees("[b]{1}Rob hung the flag."));
  player.Use({"tab_knight_info", "guild_ranking"});
  expectPlain("ranking", 1);
}

TEST(Guild, ADonationWhoseAnswerIsLostIsNotOfferedForFreeAgain) {
  Guildsman player(AsMember);
  player.Use({"lobby_guild", "guild_donate"});
  // The server counts the donation, but its answer comes back empty, so the client has to find out
  // afterwards what happened.
  player.Server().Misbehave({.path = "DonateKnight", .times = -1, .empty = true});
  player.Use({"popup_yes"});
  // Behaves again before the message is confirmed, as the figures read next must come from a
  // proper answer.
  player.Server().Behave();
  player.Use({"popup_ok"});
  // The donation counted once: 1800 + 10. The tin below went from five to four to match.
  EXPECT_EQ(Guild().contribution(), 1810);
  EXPECT_EQ(player.Read("tin/number"), "4");
  player.Use({"guild_donate"});
  // The free donation is used up although its answer never came, so the next one has its price.
  EXPECT_TRUE(player.Sees("× 20"));
}

TEST(Guild, ASongWhoseAnswerIsLostIsKnownAfterwards) {
  Guildsman player([](Account& account) { JoinGuild(account, "K-TIDE", kPresident); });
  player.Use({"lobby_guild", "guild_songs", "songs_learn"});
  // The song is learned on the server while the client gets an empty answer in return.
  player.Server().Misbehave({.path = "ChangeKnightSkill", .times = -1, .empty = true});
  player.Use({"yes"});
  player.Server().Behave();
  // Confirming the message leaves the songs, so the page is opened again and filled with what the
  // server knows.
  player.Use({"popup_ok", "guild_songs"});
  EXPECT_EQ(player.Read("value"), "1/10");
}

TEST(Guild, RaisesASongAndGoesToTheLongBouts) {
  Guildsman player([](Account& account) {
    JoinGuild(account, "K-TIDE", kPresident);
    account["flags"].Add("arena_1");
  });
  player.Use({"lobby_guild", "guild_songs", "songs_learn", "yes", "songs_raise"});
  // This guild is large enough for a second level, unlike the one just founded, so the price is
  // asked.
  EXPECT_TRUE(player.Sees("Another verse"));
  player.Use({"yes"});
  EXPECT_EQ(player.Read("value"), "2/10");
  EXPECT_EQ(player.Read("known"), "2/10");
  // The number that is left is read after both steps, the learning and the raising.
  EXPECT_EQ(player.Read("left/number"), "2");
  player.Picture("guild_song_raised");
  player.Use({"back", "guild_bouts"});
  player.Picture("guild_bouts");
  EXPECT_TRUE(player.Sees("Three Crews"));
  player.Use({"back"});
  EXPECT_FALSE(player.Sees("Three Crews"));

  // The cup on the plate follows the long bouts.
  EXPECT_EQ(player.Read("plate/rank"), "2");
  // Changes the standing on the server only. Going to another tab and back fetches the plate
  // again, and the rank moves from 2 to 1.
  player.OnServer([](Account& account) { RankingOf(account, "player3v3").Set("point", 9000); });
  player.Use({"tab_knight_manage", "tab_knight_info"});
  EXPECT_EQ(player.Read("plate/rank"), "1");
}

TEST(Stamps, OpenByCommandAndCloseWhenAnAnswerIsLost) {
  Guildsman player;
  // Goes to the stamps straight from the lobby by a command, without passing through the room. On
  // this first visit the help page lies on top and has to be closed.
  CommandManager::Execute(CommandData(CommandType::GUILD_SKILL, 0, 0));
  player.Settle();
  player.PressBack();  // the help page
  player.Settle();
  player.Use({"Closed at Four", "stamps_learn"});
  player.Server().Misbehave({.path = "ChangeGuildSkill", .times = -1, .empty = true});
  player.Use({"yes", "popup_ok"});
  // After a lost answer the page closes, so that no count out of step with the server stays on the
  // screen.
  EXPECT_FALSE(player.Sees("stamps_row"));
  EXPECT_TRUE(player.Sees("lobby_guild"));
}

TEST(Stamps, AreLearnedForPointsAndForgotten) {
  Guildsman player;
  player.Use({"lobby_room", "room_stamps"});
  player.Picture("stamps_help");
  player.PressBack();
  player.Settle();
  // No stamp has been chosen yet, so there is none to learn.
  EXPECT_FALSE(player.Sees("stamps_learn"));
  // Read as a number before learning, so the checks hold whatever the account starts with: 4 less
  // after learning, and the same again after forgetting.
  const int points = std::stoi(player.Read("left/number"));
  player.Use({"Closed at Four"});
  player.Picture("stamps");
  player.Use({"stamps_learn"});
  player.Picture("stamps_cost");
  player.Use({"yes"});
  EXPECT_TRUE(ClientData::instance().myProfile->IsLearnedGuildSkill(64001));
  EXPECT_EQ(player.Read("left/number"), std::to_string(points - 4));
  // The second visit shows no help page, so the buttons can be used at once. The learned stamp is
  // still there to be forgotten.
  player.Use({"back", "room_stamps", "stamps_forget", "yes"});
  EXPECT_EQ(player.FindAll("Closed at Four").size(), 2u);
  EXPECT_EQ(player.Read("left/number"), std::to_string(points));

  // Each of the four cards has brought one mark that is left. This stamp takes five.
  SecondPlayer newcomer(player.Server(), "Robin");
  player.Server().ChangeAccount(newcomer.UID, [](Account& account) {
    account["userdata"].Set("guildSkills", Json::List{64004});
  });
  // Put to the server directly, with changeType 0 for learning. Four marks against a price of five
  // must be refused by the server itself, whatever a screen would allow.
  const Json refusal = newcomer.Try("ChangeGuildSkill", {{"changeType", 0}, {"skillID", 64010}});
  EXPECT_TRUE(refusal["result"].ToText().starts_with("Not enough guild marks"));
}
}  // namespace
