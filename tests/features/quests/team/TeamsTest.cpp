// The team editor, the card picker, the sweep and the item finder, from the lobby.
#include <gtest/gtest.h>

#include <map>

#include "battle/rules/BattleDataCache.h"
#include "features/cards/list/CardFill.h"
#include "features/quests/finder/ItemSources.h"
#include "features/quests/selection/ShownQuests.h"
#include "features/quests/sweep/QuestPrepareUIForMopup.h"
#include "features/quests/team/AutoTeam.h"
#include "features/quests/team/UITeamForNormal.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyPanels.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "lobby/items/ItemUse.h"
#include "masterdata/quests/ExpeditionData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/battle/Team.h"
#include "model/social/PlayerData.h"
#include "player/PlayerInLobby.h"

namespace {
using IDs = TeamDraft::AssetIDs;

// While sparks are missing, the game asks for the account by itself.
void Rested(Account& account) { account.AddPoints("ap", 100); }

// Adds presses in a row and a way into the preparation. The settings of a battle are static and
// outlive the player, so the destructor clears them before the next test. Its Use takes a list,
// which is why even a single button stands in braces.
struct Captain : PlayerInLobby {
  using PlayerInLobby::PlayerInLobby;
  ~Captain() override { BattleDataCache::ClearSetting(); }
  // Settles after each press, because the next button may only appear through the one before.
  void Use(std::initializer_list<std::string_view> buttons) {
    for (const std::string_view button : buttons) {
      Tap(button);
      Settle();
    }
  }
  // The command may stop at the list of quests instead of the preparation. In that case the quest
  // is pressed by its name.
  void Prepare(int areaID, int questID) {
    CommandManager::Execute(CommandData(CommandType::QUEST, areaID, questID));
    Settle();
    if (!Sees("prepare_go")) Use({BattleMapData::GetInstance().GetQuestName(areaID, questID)});
  }
};

// Returns a copy, so a team fetched before a change can be compared with the one after it. The
// team has to exist.
Team Saved(const char* type = "normal", int id = 0) {
  return *ClientData::instance().GetTeam(type, id);
}
// Counts the filled places, since an empty one is kept as "": {"a", "", "c"} gives 3 - 1 = 2.
auto Count(const IDs& list) { return std::ssize(list) - std::ranges::count(list, ""); }
int Sparks() {
  return ClientData::instance().GetItemAmount(
      ItemData::GetInstance().GetIDByUsage(ItemUsageType::AP));
}

TEST(TeamDraft, SortingLeavesTheLentPlaceEmpty) {
  TeamDraft draft{{"a", "b", "c", "", "e", "", "g", "h"}, {}};
  // Place 3 is the lent one. The draft has two gaps, at 3 and at 5, and after sorting there are
  // still two, one of them at 3.
  draft.SortMemberListByInitPos(3);
  EXPECT_EQ(draft.memberList[3], "");
  EXPECT_EQ(std::ranges::count(draft.memberList, ""), 2);
  draft.memberList = {"a", "b", "", "", "e", "", "g", "h"};
  // Gaps close only within a page of four: e, "", g, h becomes e, g, h, "". Nobody moves up into
  // the free place 2 of the first page.
  draft.SortEachPage(3);
  EXPECT_EQ(draft.memberList, (IDs{"a", "b", "", "", "e", "g", "h", ""}));
}

TEST(TeamDraft, MemoryCardsFollowASwapAndLeaveWithTheirMember) {
  TeamDraft draft{{"a", "b", "c"}, {"A"}};
  // a stands at 0 and c at 2, so they change places, and the memory card A goes with a from 0 to
  // 2.
  draft.PlaceMember(2, "a");
  EXPECT_EQ(draft, (TeamDraft{{"c", "b", "a"}, {"", "", "A"}}));
  draft.PlaceMemoryCard(1, "B");
  // A lies at 2 and B at 1, so placing A at 1 swaps the two instead of having A twice. Emptying
  // place 1 afterwards takes A away together with b.
  draft.PlaceMemoryCard(1, "A");
  EXPECT_EQ(draft.memoryCardList, (IDs{"", "A", "B"}));
  draft.PlaceMember(1, "");
  EXPECT_EQ(draft, (TeamDraft{{"c", "", "a"}, {"", "", "B"}}));
}

TEST(TeamDraft, TooFewCardsAreDealtOverTheBattles) {
  // Twelve places for three battles make four each. The cards are dealt in turn: 0, 1 and 2 open
  // the battles, then 3 joins the first and 4 the second.
  EXPECT_EQ(TeamDraft::Deal({"0", "1", "2", "3", "4"}, 12, 3),
            (IDs{"0", "3", "", "", "1", "4", "", "", "2", "", "", ""}));
  // Surplus cards are left out, and without any battle there are only empty places.
  EXPECT_EQ(TeamDraft::Deal({"0", "1", "2"}, 2, 1), (IDs{"0", "1"}));
  EXPECT_EQ(TeamDraft::Deal({"0"}, 2, 0), (IDs{"", ""}));
}

TEST(Team, IsChangedByHandAndOutlivesARestart) {
  // Without a team for the arena, which then begins as a copy.
  Captain player([](Account& account) { account["team"] = Json::List{account["team"].At(0)}; });
  player.Use({"lobby_team"});
  player.Picture("team");
  player.Use({"team_member3", "Aurelie"});
  EXPECT_EQ(Count(Saved().member), 4);
  player.Use({"team_memory0", "picker_remove"});
  EXPECT_EQ(Count(Saved().memoryCard), 0);
  EXPECT_EQ(Count(Saved().member), 4);
  // The first member can be exchanged but not removed, unlike the memory card above.
  player.Use({"team_member0"});
  EXPECT_FALSE(player.Sees("picker_remove"));
  player.PressBack();
  player.Settle();
  player.Use({"team_all"});
  player.Picture("picker");
  EXPECT_FALSE(player.Sees("Mate 1")) << "beside the order of the picks";
  player.Use({"picker_clear"});
  // Clearing the choice is allowed, confirming it with nobody chosen is not.
  EXPECT_FALSE(player.CanUse("picker_ok"));
  player.Use({"Ruvi", "Kaia", "picker_ok"});
  const IDs members = Saved().member;
  EXPECT_EQ(Count(members), 2);
  player.Use({"team_next"});
  // The account has only one team, so the next one begins as a copy of it.
  EXPECT_EQ(Saved("normal", 1).member, members);
  player.Use({"team_nextType", "team_done"});
  // Drops what the client holds, so the teams compared below come from the server.
  player.StartAgain();
  EXPECT_EQ(Saved().member, members);
  EXPECT_EQ(Saved("playercpu").member, members);
}

TEST(Team, IsPickedAutomaticallyAndTakenBackWhenRefused) {
  Captain player;
  const Team before = Saved();
  player.Use({"lobby_team", "team_auto", "healer0", "window/attack"});
  player.Picture("auto_team");
  // The refusal leaves the window open with its message. Members and memory cards must both be
  // back as they were, since the automatic choice changes them together.
  player.Server().Misbehave({.refusal = -1});
  player.Use({"auto_ok"});
  EXPECT_NE(player.AllText().find("The team stays as it was."), std::string::npos);
  EXPECT_EQ(Saved().member, before.member);
  EXPECT_EQ(Saved().memoryCard, before.memoryCard);
  player.Server().Misbehave({});
  player.PressBack();
  player.Settle();
  player.Use({"team_auto", "auto_ok"});
  EXPECT_EQ(Count(Saved().member), 4);
  EXPECT_EQ(Count(Saved().memoryCard), 3);

  const auto infoOf = [](const auto& card) { return CardData::GetInstance().Find(card->id); };
  const auto weakest = AutoTeamExpand::GetListAll().back();
  // The last card of the list is the one that strength alone would never bring up, so the match
  // has to come from the wish for its element.
  EXPECT_EQ(infoOf(TeamWish{.element = infoOf(weakest)->elem}.Members(1)[0])->elem,
            infoOf(weakest)->elem);
  // The index in quotas is the role, so {0, 1, 0} asks for one card of role 1.
  EXPECT_EQ(infoOf(TeamWish{.quotas = {0, 1, 0}}.Members(1)[0])->role, 1);
  int cost = 0;
  for (const auto& card : TeamWish{.costMax = 20}.Members(4)) cost += card->GetCost();
  // The limit applies to the sum of the four. Asking for more than 0 keeps an empty choice from
  // passing.
  EXPECT_TRUE(cost > 0 && cost <= 20) << cost;
  ExpeditionInformation mission;
  mission.limitTag = {weakest->id};
  const CardList all = CardFill::OfKind(CardType::Unit);
  // The mission asks for this very card, which has to come first although it is the last by
  // strength.
  EXPECT_EQ(AutoTeamForExpedition::Choose(all, mission, 4, -1).at(0), weakest);
}

TEST(Team, OfThreeBattlesKeepsEachOfThemManned) {
  Captain player;
  // Places 0, 4 and 8 are the first of each battle. The list is stretched to twelve beforehand,
  // because a saved one may be shorter, and a missing place then counts as empty.
  const auto manned = [] {
    IDs members = Saved("player3v3").member;
    members.resize(12);
    return std::vector{members[0] != "", members[4] != "", members[8] != ""};
  };
  const IDs before = Saved("player3v3").member;
  ASSERT_EQ(manned(), std::vector(3, true));
  player.Use({"lobby_team", "team_nextType", "team_nextType", "team_nextType", "team_nextType"});
  // Leafing through the types must not change a team by itself.
  EXPECT_EQ(Saved("player3v3").member, before);
  player.Use({"pages/page1", "team_member1", "Aurelie"});
  EXPECT_EQ(Count(Saved("player3v3").member), Count(before) + 1);
  EXPECT_EQ(manned(), std::vector(3, true));
  player.Picture("team_of_three");
  // Three cards for three battles leave exactly one for each, at 0, 4 and 8; filled from the front
  // they would all stand in the first.
  player.Use({"team_all", "picker_clear", "Ruvi", "Kaia", "Aurelie", "picker_ok"});
  EXPECT_EQ(manned(), std::vector(3, true));
  player.Use({"team_nextType"});
  EXPECT_FALSE(player.Sees("pages/page1"));
}

TEST(Team, LetsTheSupporterGoWhenAnOwnCardHasHerPlace) {
  Captain player;
  player.Prepare(90000, 12);
  player.Use({"prepare_change", "team_auto", "auto_ok", "team_next", "team_last"});
  // Exists only once the editor is open, so it is fetched after the presses.
  UITeamForNormal* editor = UITeamForNormal::GetActiveUITeam();
  editor->SetupFriendStatus(true, -1, {});
  editor->SelectSupporterCB("U-FRIEND");
  player.Settle();
  // The supporter covers the fourth place, and its own button is gone. The next team has a card
  // there, and she gives way to it.
  EXPECT_FALSE(player.Sees("team_member3"));
  player.Use({"team_next"});
  EXPECT_TRUE(player.Sees("team_member3"));

  // Taking the supporter again means emptying the fourth place of this team. As the server refuses
  // that, the card stays and so does its button.
  player.Server().Misbehave({.refusal = -1});
  editor->SelectSupporterCB("U-FRIEND");
  player.Settle();
  EXPECT_EQ(Count(Saved("normal", 1).member), 4);
  EXPECT_TRUE(player.Sees("team_member3"));
}

TEST(Team, IsTakenBackAndLeftWhenNoAnswerComes) {
  Captain player(Rested);
  const IDs before = Saved().member;
  player.Use({"lobby_team", "team_member3"});
  player.ExpectError("UpdateTeam: 500");
  player.Server().Misbehave({.times = -1, .status = 500});
  // A Tap without settling: the client needs time before it gives up on the server, and the wait
  // for the message covers that.
  player.Tap("Aurelie");
  player.WaitUntil([&] { return player.AllText().find("was not saved") != std::string::npos; },
                   "the message", 120);
  player.Server().Misbehave({});
  EXPECT_EQ(Saved().member, before);
  player.Settle();
  player.PressBack();
  player.Settle();
  // After the failed change the editor must still let itself be closed.
  EXPECT_FALSE(player.Sees("team_done"));
}

TEST(Team, IsTheServersAfterALostAnswer) {
  Captain player;
  const IDs before = Saved().member;
  player.Use({"lobby_team", "team_member3"});
  // The server stores the change, and only its answer is lost. The client therefore goes back to
  // the old team until the refresh brings the new one.
  player.Server().Misbehave({.path = "UpdateTeam", .times = -1, .empty = true});
  player.Tap("Aurelie");
  player.WaitFor("was not saved", 60);
  EXPECT_EQ(Saved().member, before);
  player.Server().Behave();
  player.Refresh();
  // Compares the text of both lists, as one is a vector and the other is still JSON.
  EXPECT_EQ(WriteJson(Saved().member),
            player.Server().Told("UpdateTeam")["team"]["member"].Write());
}

TEST(Team, KeepsWhatWasSentWhenTheAnswerHasLostAPart) {
  Captain player(Rested);
  player.Use({"lobby_team", "team_member3", "Aurelie"});
  const Team sent = Saved();
  // Without a memory card at the start the comparisons below would say nothing about whether it is
  // kept.
  ASSERT_GT(Count(sent.memoryCard), 0);
  // The reply has no memoryCard at all and an empty list of members. Neither may be taken over:
  // the client keeps what it has sent, one member less and the same memory card.
  player.Server().Misbehave(
      {.path = "UpdateTeam",
       .reply = R"({"errorCode": 0, "team": {"type": "normal", "id": 0, "member": []}})"});
  player.Use({"team_member3", "picker_remove"});
  EXPECT_EQ(Count(Saved().member), Count(sent.member) - 1);
  EXPECT_EQ(Saved().memoryCard[0], sent.memoryCard[0]);
  // Such an answer is in doubt, and the server has the last word.
  player.Refresh();
  // The prepared reply took the place of the real handling, so the removal was never stored and
  // the member is back.
  EXPECT_EQ(Saved().member, sent.member);
  EXPECT_EQ(Saved().memoryCard[0], sent.memoryCard[0]);
}

TEST(Team, IsChangedFromThePreparation) {
  Captain player([](Account& account) { account.WinQuests(91001, 1); });
  player.Prepare(91001, 2);
  // Kept for the end, where the changed crew must have altered the cost shown in the preparation.
  const std::string cost = player.Read("plate/cost");
  player.Picture("preview");
  player.Use({"prepare_change", "team_member1", "picker_remove"});
  EXPECT_NE(player.Read("sums/cost").find('/'), std::string::npos);

  // A friend's card takes the fourth place.
  const auto other = std::make_shared<PlayerData>();
  // The friend is made up here from the player's own cards and entered under the ID that
  // SelectSupporterCB is given.
  other->profile = std::make_shared<UserInfo>();
  other->cards = ClientData::instance().myCards;
  ClientData::instance().playerProfile["U-FRIEND"] = other;
  UITeamForNormal* editor = UITeamForNormal::GetActiveUITeam();
  editor->SetupFriendStatus(true, -1, {});
  editor->SelectSupporterCB("U-FRIEND");
  player.Settle();
  EXPECT_TRUE(player.Sees("A friend's"));
  player.Picture("team_supporter");
  // An empty ID sends the supporter away, and the own place appears again.
  editor->SelectSupporterCB("");
  player.Settle();
  EXPECT_TRUE(player.Sees("team_member3"));
  player.Use({"team_done"});
  EXPECT_NE(player.Read("plate/cost"), cost);
}

TEST(Team, OfTheQuestsOwnCannotBeChanged) {
  // Two wins open quest 3, which brings its own crew.
  Captain player([](Account& account) { account.WinQuests(91001, 2); });
  player.Prepare(91001, 3);
  EXPECT_TRUE(player.Sees("preview/own0"));
  EXPECT_FALSE(player.Sees("prepare_change"));
  player.Picture("preview_own_crew");
}

TEST(Team, OfTwelveHasThreePages) {
  Captain player([](Account& account) {
    // 99 covers the whole of the first area, which has to be won before the second one opens.
    account.WinQuests(91001, 99);
    account.WinQuests(91002, 2);
  });
  player.Prepare(91002, 3);
  player.Use({"prepare_change", "team_auto", "auto_ok", "pages/page1"});
  EXPECT_EQ(Saved().member.size(), CardFill::OfKind(CardType::Unit).size());
  // The names of the places start again on each page: member0 on the second page is index 4 of the
  // saved list.
  EXPECT_EQ(player.Read("member0/card/plate/name"),
            CardData::GetCacheName(CardFill::Owned(Saved().member.at(4))->id));
  player.Picture("team_pages");
}

TEST(CardPicker, ChoosesWhoStandsInTheHall) {
  Captain player;
  player.Use({"lobby_change", "picker_clear", "Ruvi", "Kaia", "Aurelie"});
  // Three are chosen already, so the fourth is turned down with a message. Taking Ruvi out again
  // leaves two.
  player.Tap("Wenna");
  player.WaitFor("There is room for 3.");
  player.Use({"Ruvi", "picker_ok"});
  EXPECT_EQ(ClientData::instance().myProfile->GetLobbyDisplayAssetIDs().size(), 2u);
}

TEST(CardPicker, SortsFiltersAndOffersMemories) {
  Captain player;
  // Order as one reads: a larger y is higher up, and in the same row the smaller x comes first.
  const auto isBefore = [&](const char* one, const char* other) {
    const Vec3 a = player.Find(one)->WorldPosition(), b = player.Find(other)->WorldPosition();
    return a.y > b.y || (a.y == b.y && a.x < b.x);
  };
  player.Use({"lobby_team", "team_member3", "list_sort", "sort_RARE", "sort_ok"});
  EXPECT_TRUE(isBefore("Aurelie", "Bruna"));
  player.Use({"list_order"});
  EXPECT_TRUE(isBefore("Bruna", "Aurelie"));
  player.Use({"list_filter", "filter_RARE_5", "sort_ok"});
  EXPECT_FALSE(player.Sees("Bruna"));
  player.Use({"Aurelie", "team_memory3"});
  player.Picture("picker_memories");
  player.Use({"The Hatch"});
  // The memory has gone to index 3, the place that Aurelie took just before.
  EXPECT_EQ(CardData::GetCacheName(CardFill::Owned(Saved().memoryCard.at(3))->id), "The Hatch");
}

TEST(Sweep, ForOneItemListsOnlyWhatYieldsIt) {
  Captain player;
  const auto quest = BattleMapData::GetInstance().GetDataInfo(90000, 12);
  const int wanted = quest->loots.back().id;
  LobbyMode::instance->Panels().ShowProfile(wanted);
  player.Settle();
  player.Use({"Sweep for it"});
  player.Picture("sweep_wanted");
  EXPECT_TRUE(player.Sees(quest->GetName()));
  // The other quest that yields it is a boss, who cannot be swept.
  EXPECT_EQ(player.FindAll("sweep_row").size(), 1u);
  const int before = Sparks();
  player.Use({"sweep_all", "stepper_more", "sweep_go"});
  EXPECT_LT(Sparks(), before);
}

TEST(Sweep, SpendsSparksOnWhatIsTicked) {
  Captain player;
  CommandManager::Execute(CommandData(CommandType::QUEST, -1, -1));
  player.Settle();
  player.Use({"quests_sweep", "stepper_more", "stepper_more"});
  // Nothing is ticked yet, so this only brings up the message and costs nothing.
  player.Tap("sweep_go");
  player.WaitFor("Tick a quest first.");
  player.Wait(4);
  player.Use({"sweep_row"});
  player.Picture("sweep");
  // The number stands behind a tag that ends with ']'. Without such a tag find returns npos, and
  // adding 1 wraps round to 0, which leaves the whole text.
  const int after =
      std::stoi(player.Read("sparks/after").substr(player.Read("sparks/after").find(']') + 1));
  EXPECT_LT(after, Sparks());
  player.Use({"sweep_go"});
  // The forecast read before the sweep has to match what it really cost.
  EXPECT_EQ(Sparks(), after);
  EXPECT_EQ(Saved("mopup").member, Saved().member);
}

TEST(Sweep, OffersSparksWhenTheyWouldNotDo) {
  Captain player;
  QuestEntry::ForceIntoMopUp({});
  player.Settle();
  const int before = Sparks();
  // With everything ticked and the highest number the sparks cannot suffice. Agreeing to the
  // question only opens the purchase, so none have been spent or added yet.
  player.Use({"sweep_all", "stepper_most", "sweep_go"});
  EXPECT_NE(player.AllText().find("Buy more sparks?"), std::string::npos);
  player.Use({"popup_yes"});
  player.Picture("sweep_sparks");
  EXPECT_EQ(Sparks(), before);
}

TEST(Sweep, OfCardsHasThreeTabs) {
  Captain player([](Account& account) { account.WinQuests(10101, 99999999); });
  player.OnServer([](Account& account) {
    for (const auto& card : ClientData::instance().myCards) {
      // The level is set on the client's card to work out the experience that belongs to it, and
      // this is then written into the server's account. The refresh that follows brings both
      // together.
      card->SetLevel(40);
      Json* kept = account.Find("card", "assetID", card->assetID);
      kept->Set("experience", card->experience).Member("attribute").Set("kizuna", 100000);
    }
  });
  player.Refresh();
  QuestEntry::ForceIntoMopUp({.isCard = true});
  player.Settle();
  player.Use({"list_sort", "sort_KIZUNA", "sort_ok", "sweep_all", "stepper_more"});
  EXPECT_TRUE(player.Sees("ticked"));
  EXPECT_GT(std::atoi(player.Read("card/sorted").c_str()), 1);
  player.Picture("sweep_cards");
  player.Use({"tabs/tab_1"});
  EXPECT_TRUE(player.Sees("sweep_row"));
  // What was ticked under the first tab does not carry over to the second.
  EXPECT_FALSE(player.Sees("ticked"));
  player.Use({"tabs/tab_2", "sweep_team", "team_done"});
}

TEST(ItemFinder, OpensOnALongPressAndSaysWhatIsLocked) {
  Captain player;
  QuestEntry::ForceIntoMopUp({});
  player.Settle();
  player.Hold("sweep_row/find1");
  player.Settle();
  EXPECT_TRUE(player.Sees("Where to find it"));
  player.PressBack();
  player.Settle();
  EXPECT_TRUE(player.Sees("sweep_go"));

  const auto last = QuestsOf(*BattleAreaData::GetInstance().Find(90003));
  // Stories have no loot to look for, so the first quest with a battle is taken. The area has to
  // have one.
  const auto quest =
      std::ranges::find_if(last, [](const auto& entry) { return entry->hasBattle(); });
  LobbyMode::instance->Panels().ShowProfile((*quest)->loots.back().id);
  player.Settle();
  // The locked way lies further down the list and has to be in view before it can be pressed.
  player.ScrollTo("window/list/view", "way/locked");
  player.Settle();
  player.Picture("finder_locked");
  player.Use({"way/locked"});
  // A locked way leads nowhere, so the finder stays open.
  EXPECT_TRUE(player.Sees("Where to find it"));
}

TEST(ItemFinder, LetsABookBeGivenToACard) {
  Captain player;
  ItemUse::ClickItem(20033);
  player.Settle();
  player.Use({"finder_use", "Aurelie"});
  // Choosing the card closes the choice and goes on to the number of books.
  EXPECT_FALSE(player.Sees("Touch the one you want"));
  EXPECT_TRUE(player.Sees("stepper_more"));
}

TEST(ItemFinder, HasAWayThatArrivesInEachSection) {
  Captain player;
  // The goods are known once the market was seen.
  CommandManager::Execute(CommandData(CommandType::SHOP, -1, -1));
  player.Settle();
  std::map<std::string, CommandData> ways;
  for (const auto& item : *ItemData::GetInstance().GetTable()) {
    for (const SpeedAccessData& line : SourcesOf(item)) {
      // Sources without a command lead nowhere. PrecheckCanExecute gives a reason when a command
      // is barred and an empty text when it may run.
      if (!line.command || !CommandManager::PrecheckCanExecute(*line.command).empty()) continue;
      const bool isVoyage = line.command->type == CommandType::EXPEDITION;
      // emplace keeps the first way found for a section and ignores later ones. Voyages share one
      // command type, so their first parameter is added to tell the sections apart.
      ways.emplace(NameOf(line.command->type) + (isVoyage ? line.command->strParam1 : ""),
                   *line.command);
    }
  }
  // Fixes the number of sections, as the loop below would also pass if one of them no longer had a
  // way.
  EXPECT_EQ(ways.size(), 8u);
  for (const auto& [section, way] : ways) {
    // Starts each way with no screen open, so that the one on top afterwards was opened by this
    // command.
    LobbyMode::instance->Screens().CloseAllUI();
    player.Settle();
    CommandManager::Execute(way);
    player.Settle();
    EXPECT_NE(UIViewFlow::GetTop(), nullptr) << section;
    player.Picture("finder_to_" + section);
  }
}

TEST(ItemFinder, LeadsToAQuestThatYieldsTheItem) {
  Captain player;
  const auto quest = BattleMapData::GetInstance().GetDataInfo(90000, 12);
  int closed = 0;
  LobbyMode::instance->Panels().ShowProfile(quest->loots.back().id, {}, {}, [&] { ++closed; });
  player.Settle();
  player.Picture("finder");
  player.Use({"finder_way"});
  // Following a way has to report the closing exactly once.
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(player.Sees("finder_way"));
  // The way may end in the preparation or in the area's list of quests; both count as arrived.
  EXPECT_TRUE(player.Sees("prepare_go") || player.Sees("quests_sweepArea")) << player.AllText();
}
}  // namespace
