// Whatever a changed client sends harms nobody but its own player.
#include <gtest/gtest.h>

#include <chrono>

#include "localserver/LocalServer.h"
#include "player/SecondPlayer.h"

namespace {

// The forger puts a value of the wrong kind or size into each request, then chats, so that a
// second player is handed the forger's profile. Refusing is not enough: what the reader gets must
// still hold numbers in its fields.
TEST(ForgedRequests, WhatOthersCouldNotReadIsRefused) {
  LocalServer server;
  SecondPlayer forger(server, "Robin", SecondPlayer::Seasoned);
  const Json soup = "soup", number = 7;
  struct Case {
    const char* function;
    Json::Members parameters;
  };
  // Most cases swap a number for text or text for a number. 1 << 40 is a proper integer but does
  // not fit in 32 bits, so a check of the type alone would let it through.
  const Case cases[] = {
      {"ChangeProfile", {{"userdata", Json::Object({{"birthMonth", soup}})}}},
      {"ChangeProfile", {{"userdata", Json::Object({{"lobbyDisplayList", Json::List{number}}})}}},
      {"ChangeProfile", {{"userdataprivate", Json::Object({{"eventName", number}})}}},
      {"CreateAvatar", {{"name", "Robin"}, {"avatar", Json::Object({{"hairID", soup}})}}},
      {"UpdateTotalCardBp", {{"totalCardBp", soup}}},
      {"UpdateTotalCardBp", {{"totalCardBp", int64_t{1} << 40}}},
      {"UpdateTeam", {{"team", Json::Object({{"type", "normal"}, {"id", 0}, {"member", soup}})}}},
      {"UpdateTeam", {{"team", soup}}},
      {"CreateKnight", {{"name", "Soup"}, {"flag", Json::Object({{"iconID", soup}})}}}};
  for (const Case& c : cases) {
    EXPECT_LT(forger.Try(c.function, c.parameters)["errorCode"].ToInt(), 0)
        << c.function << Json::Object(c.parameters).Write();
  }
  // The reply to UpdateChat carries the sender's profile under the sender's UID, which is how
  // forged fields would reach others.
  forger.Chat("global", "", "Good evening");
  SecondPlayer reader(server, "Sam");
  const Json chat = reader.Ask("UpdateChat", {{"chatType", "global"}, {"tag", "all"}});
  const Json& told = chat["chatProfile"][forger.UID]["profile"];
  EXPECT_EQ(told["birthMonth"], 3);
  EXPECT_EQ(told["hairID"], 2);
  EXPECT_TRUE(told["totalCardBp"].IsInt());
}

// A billion still fits in 32 bits, whose limit is about 2.1 billion, but three times as much does
// not. A price or a loop reckoned from such a counter can therefore overflow or run for very long.
TEST(ForgedRequests, ACountThatNobodyCouldPayCostsNoTime) {
  LocalServer server;
  SecondPlayer forger(server, "Robin", SecondPlayer::Seasoned);
  constexpr int kMany = 1'000'000'000;
  const Json books = Json::Object({{"id", 20026}, {"amount", kMany}});
  const auto begin = std::chrono::steady_clock::now();
  for (const int quest : {1, 2, 3}) {
    const Json order = Json::Object({{"areaID", 90001}, {"questID", quest}, {"counter", kMany}});
    const Json reply = forger.Try(
        "MopUpBattle", {{"type", "normal"}, {"teamID", 0}, {"mopupInfo", Json::List{order}}});
    EXPECT_LT(reply["errorCode"].ToInt(), 0);
  }
  EXPECT_LT(forger.Try("UseItem", {{"stuffs", Json::List{books}}})["errorCode"].ToInt(), 0);
  const Json goods = Json::Object({{"id", 1}, {"quantity", kMany}});
  EXPECT_LT(
      forger.Try("BuyGoods", {{"shopID", 1}, {"items", Json::List{goods}}})["errorCode"].ToInt(),
      0);
  // The bound holds for all five requests together: three sweeps, one use of items and one
  // purchase.
  EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(20));
}

}  // namespace
