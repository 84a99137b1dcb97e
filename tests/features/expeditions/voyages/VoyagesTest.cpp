// Voyages, from the lobby.
#include <gtest/gtest.h>

#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "features/cards/list/CardFill.h"
#include "features/cards/profile/CharaProfile.h"
#include "features/expeditions/Sailor.h"
#include "features/expeditions/voyages/Missions.h"
#include "lobby/LobbyMode.h"
#include "localserver/Strength.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/skills/Strength.h"
#include "model/battle/Team.h"
#include "model/features/Expedition.h"

namespace {

// Plays voyages against a local server: each test prepares an account, taps through the screens as
// a player would, then compares the client's data with what the screen says. SendOut and
// BeginEarlier put voyages into the past on the server's account, so that finds are ready without
// waiting. Changes made through OnServer reach the screens only after these are reopened,
// refreshed or restarted, which is why such steps follow them. ThreeOut fills the three boats that
// may be out together, and Accomplish builds an account whose strength depends on many sources.
void ThreeOut(Account& account) {
  SendOut(account, 72007, 10107, 300);
  SendOut(account, kWithWenna, 10101, 72);
  SendOut(account, kWithOmara, 10102, 200);
}

TEST(Voyage, SetsOutWithAChosenCrewAndIsCollected) {
  Sailor player;
  player.Use("lobby_voyage");
  EXPECT_EQ(player.Read("plate/name"), "An Afternoon with Wenna");
  player.Use("Once Round the Harbour");
  player.Use("voyage_go");
  // Going with an empty crew ends in a popup, so the crew has to be filled before the second
  // attempt.
  EXPECT_TRUE(player.Sees("popup_ok")) << "nobody is aboard";
  player.Use("popup_ok");
  player.Use("voyage_anyone");
  player.Picture("voyages-crew");
  player.Tap("voyage_go");
  player.SkipScene();
  player.WaitFor("voyage_skip");
  player.Use("voyage_skip");
  EXPECT_EQ(FindExpedition(kHarbour)->assetIDs.size(), 3u);
  EXPECT_FALSE(player.Sees("voyage_member"));
  // Nothing has been found so soon after setting out, so there is nothing to collect and go out
  // again with.
  EXPECT_FALSE(player.CanUse("voyage_again"));
  player.Picture("voyages-out");
  player.Use("voyage_all");
  EXPECT_TRUE(player.Sees("Nobody has found anything yet."));
  player.Use("popup_ok");

  // The start is moved back on the server alone. Leaving the screen and entering it again lets the
  // client see the finds.
  player.OnServer([](Account& account) { BeginEarlier(account, kHarbour, 5); });
  player.Use("back");
  player.Use("lobby_voyage");
  // Read before the tap, since the check below is on the difference: two lots of 20, so 40 more
  // than here.
  const int anchors = Held(kAnchors);
  player.Tap("voyage_again");
  player.SkipScene();
  player.ReadRewards();
  EXPECT_EQ(Held(kAnchors), anchors + 2 * 20);
  // Collecting with voyage_again leaves the same voyage running anew, unlike voyage_take below,
  // which ends it.
  EXPECT_TRUE(FindExpedition(kHarbour)->isStarted);

  // The voyage has only just begun anew, so taking asks first. Agreeing ends it without waiting
  // for a find.
  player.Use("voyage_take");
  EXPECT_TRUE(player.Sees("Nothing is found yet. End the voyage all the same?"));
  player.Use("popup_yes");
  player.Use("popup_ok");
  EXPECT_FALSE(FindExpedition(kHarbour)->isStarted);

  // The scene is known by now.
  player.Use("skip/tick");
  player.Use("voyage_anyone");
  player.Use("voyage_go");
  // With the tick set, the voyage starts without a scene. That is why no SkipScene comes before
  // this check.
  EXPECT_FALSE(EventMode::eventRunning() || player.Sees("voyage_skip"));
  EXPECT_TRUE(FindExpedition(kHarbour)->isStarted);
}

TEST(Voyage, AllThatAreBackAreCollectedAtOnceAndNoMoreSetOutThanMay) {
  Sailor player(ThreeOut);
  EXPECT_TRUE(player.Sees("lobby_voyage/badge"));
  player.Use("lobby_voyage");
  // Omara's voyage was sent out last of the three and still heads the list, so the order is not
  // that of sending.
  EXPECT_EQ(player.Read("voyage_row/name"), "An Afternoon with Omara");
  player.Use("Once Round the Harbour");
  player.Use("voyage_go");
  // Three are out already, so a fourth is turned away before any crew is asked for.
  EXPECT_TRUE(player.Sees("Not now. Every boat is out. Call one back first."));
  player.Use("popup_ok");
  player.Use("An Afternoon with Kaia");
  player.Picture("voyages");
  player.Use("voyage_take");
  EXPECT_TRUE(player.Sees("The boat is full. Unload it, and end the voyage?"));
  // Declining leaves the full boat out, so that voyage_all still has it to collect.
  player.Use("popup_no");

  const int anchors = Held(kAnchors);
  player.Tap("voyage_all");
  // The scenes play one after another, Omara's before Kaia's. Waiting for the name as well as for
  // a running event keeps a tap from falling on the wrong scene.
  for (const char* who : {"Omara", "Kaia"}) {
    player.WaitUntil([&] { return EventMode::eventRunning() && player.Sees(who); }, who);
    player.Wait(2);
    player.Tap("story_skip");
  }
  player.WaitFor("reward_ok");
  EXPECT_EQ(Held(kAnchors), anchors + 2 * 400);
  // Still three: what was collected has gone out again rather than ended.
  EXPECT_EQ(Missions::CountRunning(), 3);
}

TEST(Voyage, TakesWhoeverIsPickedByHandAndStaysAshoreWhenRefused) {
  Sailor player([](Account& account) { SendOut(account, kWithWenna, 10101, 10); });
  // Kept for the last check: a crew picked by hand for a voyage must not alter the player's first
  // normal team.
  const auto team = ClientData::instance().GetTeam("normal", 0)->member;
  for (const char* step : {"lobby_voyage", "Once Round the Harbour", "voyage_member"}) {
    player.Use(step);
  }
  player.Picture("voyages-picker");
  player.Use("Omara");
  // Refuses the next start. Wenna's voyage is the one still counted below, so the refused one must
  // not show up as running on the client.
  player.Server().Misbehave({.path = "StartExpedition", .refusal = -1});
  player.Use("voyage_go");
  player.Use("popup_ok");
  EXPECT_EQ(Missions::CountRunning(), 1);
  // Nobody is picked again here: the crew chosen before the refusal must still be aboard.
  player.Tap("voyage_go");
  player.SkipScene();
  // An expedition holds asset ids, which differ from card ids, so they are turned into cards
  // before the id is compared.
  const auto crew = CardFill::AllOwned(FindExpedition(kHarbour)->assetIDs);
  ASSERT_EQ(crew.size(), 1u);
  EXPECT_EQ(crew[0]->id, 10102);
  EXPECT_EQ(ClientData::instance().GetTeam("normal", 0)->member, team);
}

TEST(Voyage, BeyondTheLimitIsCollectedButDoesNotGoOutAgain) {
  Sailor player([](Account& account) {
    // Three voyages and the harbour make four, one above the limit of three. The screens do not
    // allow this, so the account is prepared that way.
    ThreeOut(account);
    SendOut(account, kHarbour, 10103, 5);
    account.Get("myExpedition", "id", kHarbour).Set("eventAssetID", "");
  });
  for (const char* step : {"lobby_voyage", "Once Round the Harbour", "voyage_all"}) {
    player.Use(step);
  }
  player.Picture("voyages-too-many");
  // Declining must change nothing, so four are still out.
  player.Use("popup_no");
  EXPECT_EQ(Missions::CountRunning(), 4);

  const int anchors = Held(kAnchors);
  // The finds come in, 2 * 20 as for an ordinary harbour voyage, but the voyage ends. That brings
  // the count from four down to three.
  player.Use("voyage_again");
  player.Use("popup_yes");
  player.ReadRewards();
  EXPECT_EQ(Held(kAnchors), anchors + 2 * 20);
  EXPECT_FALSE(FindExpedition(kHarbour)->isStarted);
  EXPECT_TRUE(player.Sees("Boats out: 3 of 3"));
}

TEST(Voyage, TheOverviewLeadsToOneHeroinesOwn) {
  Sailor player([](Account& account) { SendOut(account, kWithWenna, 10101, 10); });
  player.Use("lobby_voyage");
  player.Use("voyage_overview");
  // One voyage is out, so the overview has one row. Tapping it opens the list narrowed to her,
  // where Omara's voyage must be missing.
  EXPECT_EQ(player.FindAll("voyage_row").size(), 1u);
  player.Picture("voyages-overview");
  player.Use("voyage_row");
  EXPECT_TRUE(player.Sees("For Wenna"));
  EXPECT_FALSE(player.Sees("An Afternoon with Omara"));
  player.Picture("voyages-filtered");
}

TEST(Voyage, OffersNobodyWhoIsAwayAndGrowsWithItsCrew) {
  Sailor player([](Account& account) {
    SendOut(account, kMailBoat, 10101, 1);
    // The growth is what makes the crewed terms below better than the plain ones.
    account.Get("card", "id", 10101).Set("limit", 3).Set("experience", 20000);
  });
  const auto harbour = ExpeditionData::GetInstance().Find(kHarbour);
  const auto mailBoat = ExpeditionData::GetInstance().Find(kMailBoat);
  // The first card is at sea on the mail boat, so the harbour may not have it. The mail boat
  // itself still counts its own crew among the candidates, hence two below.
  EXPECT_EQ(Missions::Candidates({"card-1", "card-2"}, *harbour), Missions::AssetIDs{"card-2"});
  EXPECT_EQ(Missions::Candidates({"card-1", "card-2"}, *mailBoat).size(), 2u);

  // Without an expedition the terms are those of the voyage alone; with one, its crew is taken
  // into account.
  const auto plain = Missions::Terms::Of(*mailBoat, nullptr);
  const auto crewed = Missions::Terms::Of(*mailBoat, FindExpedition(kMailBoat).get());
  // The crew shortens the step and adds one gift, but leaves the number of loots as it is. The cap
  // is 4 * 90 * 60 = 21600.
  EXPECT_EQ(plain.clock.cap, 4 * 90 * 60);
  EXPECT_LT(crewed.clock.step, plain.clock.step);
  EXPECT_EQ(crewed.gifts.size(), plain.gifts.size() + 1);
  EXPECT_EQ(crewed.loots.size(), plain.loots.size());

  // The server counts by the same shortened step.
  player.OnServer([&](Account& account) {
    // Goes back by one shortened step. As the plain step is longer, a server that counted by it
    // would not reach the one round expected here.
    BeginEarlier(account, kMailBoat, crewed.clock.step / 60);
    CountRounds(account);
    EXPECT_EQ(account.Get("myExpedition", "id", kMailBoat)["accumulateCount"], 1);
  });

  for (const char* step : {"lobby_voyage", "Once Round the Harbour", "voyage_anyone"}) {
    player.Use(step);
  }
  player.Tap("voyage_go");
  player.SkipScene();
  EXPECT_TRUE(FindExpedition(kHarbour)->isStarted);
}

// Wears gear of every kind, and has grown in every way there is.
void Accomplish(Account& account) {
  // A reference, so that the changes below land in the account itself.
  Json& omara = account.Get("card", "id", 10102);
  omara.Set("experience", 30000).Set("rare", 5).Set("limit", 2);
  omara.Member("attribute").Set("kizuna", 2600).Set("potential@21", 3).Set("potential@24", 2);
  int slot = 0;
  // The loop walks this value and writes to account["asset"], which keeps the writing apart from
  // the walking.
  const Json pieces = account["asset"];
  for (const auto& [assetID, piece] : pieces.Entries()) {
    // Takes the 5th, 25th, 45th piece and so on, a spread over the list instead of its first few.
    if (++slot % 20 != 5) continue;
    account["asset"]
        .Member(assetID)
        .Member("attribute")
        .Set("enhance", 7)
        .Set("enhanceBonus", 2)
        .Set("customize_curveIndex_1", 1)
        .Set("customize_grade_1", 3);
    // The slot's name carries the running number, weaponslot@5 and then weaponslot@25, so no piece
    // displaces another.
    omara.Member("reference").Set("weaponslot@" + std::to_string(slot), assetID);
  }
  // These belong to the account and not to one card, so they can change the strength of others
  // than Omara.
  account["userdata"]
      .Set("teamTrainingAbilityLevel", Json::Object({{"hp", 9}, {"atk", 7}, {"criRate", 3}}))
      .Set("yggdrasillLearnedIDs", Json::List{1, 2, 3, 4, 5, 6})
      .Set("expeditionCollectionLevel",
           Json::Object({{"71001", Json::Object({{"hp", 3}, {"mag", 2}})}}));
}

TEST(Voyage, TheServerCountsACrewsStrengthAsTheScreenDoes) {
  Sailor player(Accomplish);
  for (const auto& card : ClientData::instance().myCards) {
    // Client and server work out the strength separately. Comparing crews of one, card by card,
    // makes a difference name the card it comes from.
    const int shown = StrengthOf(CardFill::FullStatus(card));
    player.OnServer([&](Account& account) {
      EXPECT_EQ(StrengthOf(account, Json::List{card->assetID}), shown) << card->id;
    });
  }
}

TEST(Voyage, StaysAshoreWhileTheCrewIsTooWeak) {
  Sailor player;
  // Used twice from the lobby: first it must end in the refusal, later in a voyage. Hence the step
  // back before the second call.
  const auto setOut = [&player] {
    for (const char* step :
         {"lobby_voyage", "Meeting the Mail Boat", "voyage_anyone", "voyage_go"}) {
      player.Use(step);
    }
  };
  setOut();
  EXPECT_TRUE(player.Sees("This voyage asks for a crew of strength 20,000."));
  player.Picture("voyages-too-weak");
  player.Use("popup_ok");
  EXPECT_EQ(Missions::CountRunning(), 0);

  player.Use("back");
  player.OnServer([](Account& account) {
    for (int id : {10101, 10103}) account.Get("card", "id", id).Set("experience", 30000);
  });
  // The experience was raised on the server, so the client has to fetch it before the crew is
  // strong enough there too.
  player.Refresh();
  setOut();
  player.SkipScene();
  EXPECT_TRUE(FindExpedition(kMailBoat)->isStarted);
}

TEST(Voyage, IsRefusedInThePlayersLanguage) {
  constexpr int kJapanese = 1;
  Sailor player;
  ClientConfig::Set(ClientConfigKey::ForNumber::system_language, kJapanese);
  // The restart comes after the setting, so that the whole interface comes up in the new language,
  // voyage names included.
  player.StartAgain();
  for (const char* step : {"lobby_voyage", "郵便船のお迎え", "voyage_anyone", "voyage_go"}) {
    player.Use(step);
  }
  EXPECT_TRUE(player.Sees("この航海には、合わせて戦力20,000が必要です。"));
  player.Picture("voyages-too-weak-japanese");
}

TEST(BondScreen, ReplaysOnlyTheScenesThatWereSeen) {
  Sailor player([](Account& account) {
    // Marks one scene of the two as seen: setting out may be replayed, coming back may not.
    account.Get("card", "id", 10101).Member("attribute").Set("expeditionEventStart", 1);
  });
  // Opens her screen directly rather than by way of the lobby. It wants the character's id, hence
  // the conversion from the card's.
  LobbyMode::instance->Screens()
      .OpenUI("screens", "CharacterKizunaInfo", false)
      ->Get<ISpecifyCharacter>()
      ->SpecifyCharacterID(CardData::GetInstance().GetCardBaseID(10101));
  player.Use("profile_talk");
  player.Picture("voyages-bond");
  player.Use("bond_comeBack");
  EXPECT_FALSE(EventMode::eventRunning());
  player.Tap("bond_setOut");
  player.WaitUntil(EventMode::eventRunning, "scene");
  player.Wait(4);
  player.Picture("voyages-scene");
}

}  // namespace
