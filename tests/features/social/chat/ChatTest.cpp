// The world chat and a card's, from the lobby.
#include <gtest/gtest.h>

#include <algorithm>

#include "core/files/FileManager.h"
#include "features/social/chat/UIChatPanel.h"
#include "lobby/LobbyMode.h"
#include "player/SecondPlayer.h"
#include "player/Sociable.h"

namespace {
// Found by way of its write button, so the window must be open. It is looked up at each use
// because closing and opening may replace it.
UIChatPanel& Window(Player& player) {
  return *player.Find("chat_write")->GetInParents<UIChatPanel>();
}
size_t RowsOf(Player& player) {
  return player.Find("chat/list")->Get<BaseScrollView>()->GetObjects().size();
}

TEST(Chat, TheWorldsBringsNewsAndAsksLessOftenInSilence) {
  Sociable player;
  SecondPlayer robin(player.Server(), "Robin");
  player.Use({"lobby_chat"});
  EXPECT_TRUE(player.Sees("Back once the boat is bailed."));
  // The pause between polls starts at 3, grows to 4 when nothing is said, and drops to 1 as soon
  // as there is news.
  EXPECT_EQ(Window(player).updateFrequency_now, 3);
  player.WaitUntil([&] { return Window(player).updateFrequency_now == 4; }, "a slower poll");
  robin.Chat("global", "", "Is this the queue for soup?");
  player.WaitFor("Is this the queue for soup?");
  EXPECT_EQ(Window(player).updateFrequency_now, 1);
  player.Type("It is now.");
  player.Picture("chat-typed");
  player.Use({"chat_write"});
  player.Picture("chat");

  player.Hold("000005/bubble");
  player.Settle();
  EXPECT_EQ(player.Read("name/value"), "Robin");
  player.PressBack();
  player.Settle();

  for (int i = 1; i <= 60; ++i) robin.Chat("global", "", "Boot " + std::to_string(i));
  player.WaitFor("Boot 60");
  // Sixty arrive and fifty stay, in the window and in the history behind it. Opening it again must
  // not add the kept ones twice.
  EXPECT_EQ(RowsOf(player), 50u);
  EXPECT_EQ(ChatHistory::OfTheWorld().Messages().size(), 50u);
  player.Use({"chat_close", "lobby_chat"});
  EXPECT_TRUE(player.Sees("Boot 60"));
  EXPECT_EQ(RowsOf(player), 50u);
}

TEST(Chat, AFailedPollBringsNothingOfAnotherChannel) {
  Sociable player;
  player.Use({"lobby_chat", "chat_close"});
  // Puts words into a personal channel first, so that there is something which could wrongly turn
  // up in the world's.
  UIChatPanel::OpenChat(ChatType::personal, "U-PETRA");
  player.Settle();
  player.Type("Between us");
  player.Use({"chat_write"});
  player.Use({"chat_close", "lobby_chat"});

  player.AllowError("500");
  player.Server().Misbehave({.path = "UpdateChat", .times = -1, .status = 500});
  // Nobody else writes here, so a pause of 1 can only come from the failure and not from news.
  player.WaitUntil([&] { return Window(player).updateFrequency_now == 1; }, "a failed poll", 90);
  EXPECT_FALSE(player.Sees("popup_ok"));
  EXPECT_FALSE(player.Sees("Between us"));
  EXPECT_TRUE(player.Sees("Back once the boat is bailed."));
}

TEST(Chat, APollMayOutliveItsWindow) {
  Sociable player;
  SecondPlayer robin(player.Server(), "Robin");
  player.Use({"lobby_chat"});
  robin.Chat("global", "", "Anybody there?");
  // Holds the answer back long enough for the window to be destroyed between question and reply.
  player.Server().Misbehave({.path = "UpdateChat", .delay = 1});
  const auto polls = [&] { return std::ranges::count(player.Server().Asked(), "UpdateChat"); };
  // The count before is taken once, when the condition is made; only polls() runs again at each
  // check.
  player.WaitUntil([&, before = polls()] { return polls() > before; }, "a poll");
  Window(player).GetObject().Destroy();
  const auto& heard = ChatHistory::OfTheWorld().Messages();
  // The history is not the window's own, so the late reply must still arrive there.
  player.WaitUntil([&] { return heard.rbegin()->second.msg == "Anybody there?"; }, "the news");
}

TEST(Chat, TheServerKeepsTheLatestHundred) {
  Sociable player;
  SecondPlayer robin(player.Server(), "Robin");
  for (int i = 1; i <= 110; ++i) robin.Chat("global", "", "Boot " + std::to_string(i));
  const Json kept = robin.Ask("UpdateChat", {{"chatType", "global"}, {"tag", "all"}})["chatList"];
  EXPECT_EQ(kept.Size(), 100u);
  // Of 110 messages the oldest ten are gone, which makes the eleventh the first.
  EXPECT_EQ(kept.At(0)["msg"], "Boot 11");
}

TEST(Chat, APageCanHoldOneOfItsOwn) {
  Sociable player([](Account& account) { account["userdata"].Set("knightUID", "K-LAMPS"); });
  Object* chat = FileManager::OpenUI("social", "chat",
                                     LobbyMode::instance->Screens().GetRootTransform(), false);
  // Fills a panel that the caller has placed, where the other call takes only a channel and brings
  // the window itself.
  UIChatPanel::OpenChat(chat->Get<UIChatPanel>(), ChatType::knight, "K-LAMPS");
  player.Settle();
  EXPECT_TRUE(player.Sees("Me, once the boat is bailed."));
  SecondPlayer outsider(player.Server(), "Robin");
  // The second player is in no guild, so the server must refuse the guild's channel.
  EXPECT_ANY_THROW(outsider.Chat("knight", "K-LAMPS"));
}
}  // namespace
