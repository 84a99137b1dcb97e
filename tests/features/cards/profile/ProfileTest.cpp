// A card's profile and all that is done there.
#include <gtest/gtest.h>

#include "PlayerOnProfile.h"
#include "engine/widgets/EventSystem.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "model/account/UserInfo.h"
#include "ui/framework/Ports.h"

namespace {

constexpr int kFreeGem = 20022, kCandles = 20020;

TEST(Profile, ShowsHerPagesAndTurnsToTheNextCard) {
  PlayerOnProfile player(Wenna(31, 2));
  player.Wait(1);
  player.Picture("profile");
  // The command that opened the profile named a single card, so there is nothing to turn to.
  EXPECT_FALSE(player.Sees("profile_next"));
  player.Press("stats/ATK");
  EXPECT_TRUE(player.Sees("The weight behind her blows."));
  player.Press("profile_favourite");
  // Compared with the whole list, so no other card may be a favourite.
  EXPECT_EQ(CardData::GetFavoriteList(), std::vector{kWenna});
  player.Press("profile_about");
  player.Picture("profile_about");
  EXPECT_EQ(player.Read("camp/value"), "Lantern");
  EXPECT_EQ(player.Read("likes/value"), "Lantern oil, Three candles, Knitted socks");
  player.Press("profile_gossip");
  player.Picture("profile_gossip");
  player.PressBack();
  player.Settle();
  player.Press("profile_whole");
  player.Picture("profile_whole");
  player.PressBack();
  player.Settle();

  int closed = 0;
  CharaProfile& profile = *CharaProfile::GetCharaProfileUI();
  // Opens the profile anew with two cards to turn between and a callback for its closing. The
  // callback holds a reference to the local counter, so the profile has to be closed before this
  // test ends.
  profile.InitialData({.assetID = Hers().assetID,
                       .assetidList = {Hers().assetID, Hers(kOmara).assetID},
                       .closeCB = [&] { ++closed; }});
  profile.Open();
  // From the first of two cards, going back wraps round to Omara.
  player.Press("profile_prev");
  EXPECT_EQ(player.Read("plate/name"), "Omara");
  player.Press("back");
  EXPECT_EQ(closed, 1);
  EXPECT_TRUE(player.Sees("lobby_gifts"));
}

TEST(Profile, ShowsHerFromAfarAndAloneAndArtworkInHerPlace) {
  constexpr int kRuvi = 10105;
  PlayerOnProfile player;
  player.Press("profile_figure");
  player.Picture("profile_far");
  // Holding the figure clears the controls from the screen; profile_return brings them back.
  player.Hold("profile_figure");
  EXPECT_FALSE(player.Sees("profile_level"));
  player.Press("profile_return");

  CharaProfile& profile = *CharaProfile::GetCharaProfileUI();
  // This card is shown as artwork where Wenna has a figure. Turning back to Wenna below must take
  // the artwork away again.
  profile.TurnTo(Hers(kRuvi).assetID);
  player.Wait(1);
  player.Picture("profile_artwork");
  EXPECT_TRUE(player.Sees("portrait"));
  player.Tap("profile_voice");
  EXPECT_TRUE(player.Sees("speech/line"));
  profile.TurnTo(Hers().assetID);
  player.Settle();
  EXPECT_FALSE(player.Sees("portrait"));
}

TEST(Profile, ASheetThatSlidesAwayKeepsASecondTouchFromWhatLiesBehind) {
  PlayerOnProfile player;
  player.Press("profile_stories");
  player.Press("profile_gains");
  // The place is taken while the button still stands there, since the sheet carries it away on
  // closing.
  const Vec2 close = EventSystem::ScreenPlaceOf(*player.Find("profile_gains_close"));
  player.TapAt(close);
  // Short enough that the closed sheet still guards the spot: a hasty second tap there must not
  // reach what lies behind it.
  player.Wait(0.1f);
  EXPECT_TRUE(EventSystem::IsTooEarlyFor(close));
  player.Settle();

  player.Press("profile_gains");
  // Opening another sheet has to close the one that is open.
  player.Press("profile_skills");
  EXPECT_FALSE(player.Sees("profile_gains_close"));
}

TEST(Profile, AnotherPlayersCardIsOnlyLookedAt) {
  PlayerOnProfile player;
  player.Press("back");
  // Put among the cards of another player, not among the account's own. The port finds it there by
  // "theirs", and the buttons for levels, refining and gifts must then be absent.
  ClientData::instance().targetTempPlayerCards = {
      std::make_shared<Card>("theirs", kOmara, 5, 3, 9000, 0)};
  ASSERT_TRUE(UIPorts::Current().openOthersCard("theirs", {"theirs"}, {}));
  player.Settle();
  EXPECT_EQ(player.Read("plate/name"), "Omara");
  EXPECT_FALSE(player.Sees("profile_level"));
  player.Press("profile_skills");
  EXPECT_FALSE(player.Sees("skill_row/refine"));
  player.Press("profile_bond");
  EXPECT_FALSE(player.Sees("bond_give"));
  player.Picture("profile_others");
}

TEST(Growth, LevelsAreGainedAndGivenBack) {
  PlayerOnProfile player(Wenna(1, 0));
  // At level 1 there is nothing to give back.
  EXPECT_FALSE(player.CanUse("profile_reset"));
  const auto marks = [] { return ClientData::instance().myProfile->GetRestGuildPoint(); };
  const int marksBefore = marks();
  player.Press("profile_level");
  player.Tap("consume_ok");
  player.WaitFor("growth_result");
  // Catches the result while it is still up; SeeResult then waits for it to go.
  player.Wait(0.4f);
  player.Picture("growth_result");
  player.SeeResult();
  EXPECT_GT(Hers().GetLevel(), 1);
  // The starting level brings no mark, so reaching level 5, for instance, brings 4.
  EXPECT_EQ(marks() - marksBefore, Hers().GetLevel() - 1) << "each level brings one";
  player.Press("consume_no");
  player.Press("profile_reset");
  player.Press("Start over");
  EXPECT_EQ(Hers().GetLevel(), 1);
  EXPECT_TRUE(player.Sees("Returned"));
}

TEST(Growth, LimitRankAndBothAwakenings) {
  // Limit 5 is one step short of the last, and level and bond are high enough for rank and both
  // awakenings, so a single profile can go through all the steps in turn.
  PlayerOnProfile player(Wenna(70, 5, Json::Object({{"kizuna", 3000}})));
  player.Press("profile_limit");
  player.Picture("growth_limit");
  player.ScrollTo("top/view", "Trim the Wick");
  player.Picture("growth_limit_skills");
  player.AgreeTwice();
  EXPECT_EQ(Hers().limit, 6);
  // The dialog stays open after the last limit and says so, which is why it has to be left with
  // Back.
  EXPECT_TRUE(player.Sees("There is no limit left to pass."));
  player.PressBack();
  player.Settle();

  const int rank = Hers().rare;
  player.Press("profile_rank");
  player.AgreeTwice();
  EXPECT_EQ(Hers().rare, rank + 1);
  player.Press("consume_no");

  // The order counts: the second awakening builds on the first.
  for (const char* button : {"profile_awaken", "profile_again"}) {
    player.Press(button);
    player.Picture(std::string("growth_") + button);
    player.AgreeTwice();
  }
  EXPECT_TRUE(Hers().HasExtraQualify("awaken_sp"));
  EXPECT_FALSE(player.CanUse("profile_again"));
}

TEST(Growth, ARefusalKeepsTheProfileUnlessItSendsThePlayerBack) {
  PlayerOnProfile player(Wenna(70, 2));
  // Sets the refusal for the limit step and then walks through that step. The path is filled in
  // here, so the callers say only how the server refuses.
  const auto tryIt = [&](Misbehaviour how) {
    how.path = "LimitBreakCard";
    player.Server().Misbehave(how);
    for (const char* button : {"profile_limit", "consume_ok", "popup_yes"}) player.Press(button);
  };
  // With -1 the player reads the reason and stays on the profile with the limit unchanged.
  tryIt({.refusal = -1});
  EXPECT_NE(player.AllText().find("Not today."), std::string::npos);
  player.Press("popup_ok");
  EXPECT_EQ(Hers().limit, 2);
  EXPECT_TRUE(player.Sees("profile_limit"));
  // With -2 the same step ends outside the profile once the message is closed.
  tryIt({.refusal = -2});
  player.Press("popup_ok");
  EXPECT_FALSE(player.Sees("profile_limit"));
}

TEST(Growth, ShowsWhatAStepHasDoneWhoseAnswerWasLost) {
  PlayerOnProfile player(Wenna(1, 0));
  player.AllowError("UseItem");
  // The server carries out the step but its answer arrives empty. The client must then find out
  // the new level in another way and must not offer the step again.
  player.Server().Misbehave({.path = "UseItem", .times = -1, .empty = true});
  player.Press("profile_level");
  player.Press("consume_ok");
  player.Press("popup_ok");
  EXPECT_GT(Hers().GetLevel(), 1);
  EXPECT_FALSE(player.Sees("consume_ok"));
  EXPECT_TRUE(player.Sees("lobby_gifts"));
}

TEST(Growth, HerProfileClosesWhenTheAnswerLacksHer) {
  PlayerOnProfile player(Wenna(31, 2));
  // Kept as a copy, because the card it is read from is missing from the replies below.
  const std::string assetID = Hers().assetID;
  const Json other = Json::Object({{"assetID", "card-2"}, {"id", kOmara}});
  // Reports success but lists Omara's card alone, so the client has no fresh state for the card on
  // show.
  const Json reply = Json::Object({{"errorCode", 0}, {"card", Json::List{other}}});
  // The first word of each row is the server's path, and the others are the buttons that lead to
  // the call. The loop below therefore starts pressing at index 1.
  const std::vector<const char*> steps[] = {
      {"UseItem", "profile_level", "consume_ok"},
      {"LimitBreakCard", "profile_limit", "consume_ok"},
      {"DoAction", "profile_potential", "potential_up"},
      {"DoAction", "profile_skills", "skill_row/refine", "consume_ok"},
      {"UseItem", "profile_bond", "20001", "quantity_yes"}};
  for (const auto& step : steps) {
    player.Server().Misbehave({.path = step[0], .reply = reply.Write()});
    for (size_t i = 1; i < step.size(); ++i) player.Press(step[i]);
    // Some of these steps ask once more before they call the server, others do not.
    if (player.Sees("popup_yes")) player.Press("popup_yes");
    EXPECT_TRUE(player.Sees("lobby_gifts")) << step[1];
    // Fetches the real account again and reopens the profile, so each row starts from the same
    // place.
    player.Refresh();
    CharaProfile::GetCharaProfileUI()->InitialData(assetID);
    CharaProfile::GetCharaProfileUI()->Open();
    player.Settle();
  }
}

TEST(Growth, AMemorysLimitTakesACopyOfIt) {
  PlayerOnProfile player;
  player.Press("back");
  CharaProfile& profile = *CharaProfile::GetMemoryCardProfileUI();
  const std::string assetID = Hers(kMemory).assetID;
  profile.InitialData(assetID);
  profile.Open();
  player.Settle();
  player.Press("profile_limit");
  // There is no second copy of the memory yet, and the one being raised cannot pay for itself.
  EXPECT_FALSE(player.CanUse("consume_ok"));
  player.Press("consume_no");

  player.OnServer(
      [](Account& account) { account.Give(Json::Object({{"id", kMemory}, {"amount", 1}})); });
  player.Refresh();
  // Counted after the copy has arrived, so the step has to bring the number down by one.
  const size_t cards = ClientData::instance().myCards.size();
  player.Press("profile_limit");
  player.AgreeTwice();
  // Looked up by its own assetID: two cards shared the id kMemory, and the one that remains must
  // be the one that was raised.
  EXPECT_EQ(CardView::Mine(assetID).card->limit, 1);
  EXPECT_EQ(ClientData::instance().myCards.size(), cards - 1);
}

TEST(Growth, PotentialWaitsForHerLevel) {
  PlayerOnProfile player(Wenna(29, 2));
  player.Press("profile_potential");
  EXPECT_FALSE(player.CanUse("potential_up"));
  player.Press("back");
  // Level 29 was one short. The server's account changes first, Refresh brings it to the client,
  // and RefreshUI redraws the profile, which was already open.
  player.OnServer(Wenna(30, 2));
  player.Refresh();
  CharaProfile::GetCharaProfileUI()->RefreshUI();
  player.Press("profile_potential");
  player.Press("Thick Socks");
  // One round per level. SeeResult waits until the result has gone, so the level is read from the
  // page beneath it.
  for (const char* level : {"Lv 1 of 10", "Lv 2 of 10"}) {
    player.Tap("potential_up");
    player.SeeResult();
    EXPECT_EQ(player.Read("now/level"), level);
  }
  EXPECT_EQ(player.Read("next/slot"), "She can wear: Shield");
  player.Picture("potential");
}

TEST(Skills, AreRefinedFromRowAndListAndAwakened) {
  PlayerOnProfile player(Wenna(31, 2, Json::Object({{"skill@60015", 9}})));
  player.Press("profile_skills");
  player.Picture("skills");
  player.Press("EnhanceSkill_60011");
  player.Tap("consume_ok");
  player.SeeResult();
  player.Press("skills_refine");
  player.Picture("skills_refine");
  player.Tap("refine_ok");
  player.SeeResult();
  // Refined once from its row and once from the list, and both have to count for the same skill.
  EXPECT_EQ(Hers().GetAttribute("skill@60011"), 2);
  player.Press("close");
  player.Press("skills_flow");
  player.Picture("skills_flow");
  player.Press("close");
  player.Press("Great skill");
  player.Picture("skills_detail");
  player.Press("skill/awaken");
  player.Tap("consume_ok");
  player.SeeResult();
  // Awakening changes the skill's name, which is how the page shows that it went through.
  EXPECT_NE(player.Read("skill/name").find("Encore"), std::string::npos);
}

TEST(Bond, AGiftRaisesIt) {
  // Wenna() replaces the whole attribute set, so no bond is left over from the account.
  PlayerOnProfile player(Wenna(5, 0));
  player.Press("profile_bond");
  player.Picture("bond");
  player.Press("20001");
  player.Press("picker_more");
  player.Tap("quantity_yes");
  player.SeeResult();
  const int bond = Hers().GetAttribute("kizuna");
  EXPECT_GT(bond, 0);
  // The second gift takes the other way, through the bond page's own button, which asks before it
  // gives.
  player.Press("picker_more");
  player.Press("bond_give");
  player.Tap("popup_yes");
  player.SeeResult();
  EXPECT_GT(Hers().GetAttribute("kizuna"), bond);
}

// The story needs time to load, so the button has to be awaited before it can be pressed.
void SkipStory(PlayerOnProfile& player) {
  player.WaitFor("story_skip");
  player.Press("story_skip");
}

TEST(Stories, TheFirstTimeIsRewardedAndTheNextOneOffered) {
  PlayerOnProfile player(Wenna(25, 1, Json::Object({{"kizuna", 3000}})));
  player.Press("profile_stories");
  player.Picture("stories");
  // Read before the story starts, so that the reward can be checked as a difference of 20.
  const int gems = Held(kFreeGem);
  player.Tap("Lamp Nine");
  SkipStory(player);
  // Skipping may ask for confirmation first; the test goes on either way.
  if (player.Sees("popup_yes")) player.Press("popup_yes");
  player.WaitFor("reward_ok");
  player.Press("reward_ok");
  EXPECT_EQ(Held(kFreeGem), gems + 20);
  player.WaitFor("story_next");
  player.Picture("stories_next");
}

// The server still hears of the first one.
TEST(Stories, ReadOneAfterTheOtherBothCountAndABattleWaitsForThem) {
  constexpr int kLampNine = 10101100, kNumberTwenty = 10101101;
  PlayerOnProfile player(Wenna(25, 1, Json::Object({{"kizuna", 3000}})));
  player.Press("profile_stories");
  for (const char* path : {"EnterBattle", "ExitBattle"}) {
    // Both calls are held up by half a second and more, so the first story's reports are still on
    // their way when the second story opens.
    player.Server().Misbehave({.path = path, .times = -1, .delay = 0.5, .lag = 0.5});
  }
  for (const char* story : {"Lamp Nine", "Number Twenty"}) {
    player.Tap(story);
    player.WaitFor("story_skip");
    player.Tap("story_skip");
    // Shorter than the delay of 0.5 above. Settling here could wait for the answers and lose the
    // overlap that this test is about.
    player.Wait(0.3f);
    if (player.Sees("popup_yes")) player.Tap("popup_yes");
    player.WaitUntil([&] { return !player.Sees("story_skip"); }, "the story's end");
  }
  // Asked for right after the second story, so the battle has to wait for the reports that are
  // still out.
  LobbyMode::instance->Battle().EnterBattleInit({90000, 5});
  player.WaitUntil([] { return !LobbyMode::IsInLobby(); }, "the battle");
  EXPECT_FALSE(player.Sees("popup_ok"));
  // Looks at the server's account and not at the client's copy, since a lost report would be
  // missing there.
  player.OnServer([](Account& account) {
    for (const int story : {kLampNine, kNumberTwenty}) {
      EXPECT_FALSE(account["myQuestProgress"][std::to_string(story)].IsNull()) << story;
    }
  });
}

TEST(Stories, AnErrandThatIsLeftLeadsBackToThem) {
  PlayerOnProfile player;
  player.Press("profile_stories");
  player.Press("Errand");
  EXPECT_TRUE(player.Sees("prepare_go"));
  player.PressBack();
  player.Settle();
  EXPECT_TRUE(player.Sees("story_row"));
}

TEST(Stories, AnErrandThatIsSweptLeadsBackToThemAndNotToItsPreparation) {
  PlayerOnProfile player([](Account& account) {
    // Wenna() returns a change, which is applied on the spot here so that the won quests can be
    // added to the same account.
    Wenna(60, 2)(account);
    account.WinQuests(kWenna, 99999999);
  });
  player.Press("profile_stories");
  player.Press("Errand");
  player.Press("prepare_sweep");
  player.WaitFor("result_close");
  player.Press("result_close");
  EXPECT_TRUE(player.Sees("story_row"));
  // Goes back up to three times until the profile is gone. The preparation must not turn up at any
  // of these steps, and after them the profile has to be closed.
  for (int i = 0; i < 3 && player.Sees("plate/name"); ++i) {
    player.PressBack();
    player.Settle();
    EXPECT_FALSE(player.Sees("prepare_go"));
  }
  EXPECT_FALSE(player.Sees("plate/name"));
}

TEST(Stories, AnErrandThatIsFoughtLeadsBackToThemToo) {
  PlayerOnProfile player(Wenna(60, 2));
  player.Press("profile_stories");
  player.Press("Errand");
  player.Tap("prepare_go");
  player.WaitUntil([] { return !LobbyMode::IsInLobby(); }, "the battle");
  // Plays the battle through to its end, with at most 300 rounds of a second each, so a battle
  // that hangs fails the checks below.
  for (int second = 0; second < 300 && !player.Sees("story_row"); ++second) {
    player.Wait(1);
    for (const char* way : {"popup_yes", "Skip", "story_skip", "result_next", "result_close"}) {
      if (!player.Sees(way)) continue;
      player.Tap(way);
      // One tap per round: it may change the screen, so the other buttons are looked up afresh
      // after the next wait. The order of the list makes an open question go first.
      break;
    }
  }
  player.Settle();
  EXPECT_EQ(player.Read("plate/name"), "Wenna");
  EXPECT_TRUE(player.Sees("story_row"));
}

TEST(Stories, OneThatIsLockedSaysWhatItTakes) {
  PlayerOnProfile player(Wenna(1, 0));
  player.Press("profile_stories");
  // Taps the whole row that holds the lock, as a player would who tries to open the story.
  player.Tap(*player.Find("story_row/lock")->Parent());
  player.Settle();
  player.Picture("stories_locked");
  EXPECT_TRUE(player.Sees("popup_ok"));
  EXPECT_FALSE(player.Sees("story_skip"));
}

TEST(Stories, AMemorysIsOpenedWithCandles) {
  PlayerOnProfile player;
  player.Press("back");
  // Memories have a profile of their own, apart from the heroines', so Wenna's is closed first.
  CharaProfile& profile = *CharaProfile::GetMemoryCardProfileUI();
  profile.InitialData(Hers(kMemory).assetID);
  profile.Open();
  player.Settle();
  player.Picture("profile_memory");
  EXPECT_TRUE(player.Sees("In turns:"));
  player.Press("profile_stories");
  const int candles = Held(kCandles);
  player.Press("story_row");
  player.Press("consume_ok");
  // The story costs three candles, and its lock has to be gone once they are paid.
  EXPECT_EQ(Held(kCandles), candles - 3);
  EXPECT_FALSE(player.Sees("story_row/lock"));
}

}  // namespace
