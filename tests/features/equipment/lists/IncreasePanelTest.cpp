/*
 * Takes the panel that sells more room through one failed and one successful purchase. The panel
 * gets its contents from offer, hands the purchase to send and reports a success to a counter,
 * while the test changes the server's account between the attempts.
 */
#include <gtest/gtest.h>

#include "features/equipment/lists/UIIncreasePanel.h"
#include "lobby/LobbyAPI.h"
#include "model/ClientData.h"
#include "model/things/HoldingCaps.h"
#include "model/things/UseItemCache.h"
#include "player/PlayerInLobby.h"

TEST(IncreasePanel, StaysAfterAFailureAndClosesAfterASuccess) {
  PlayerInLobby player;
  const int room = HoldingCaps::maxsize_equip();
  Stuff price;
  player.OnServer([&](Account& account) {
    // 13 goes with the 12 set before the second attempt: the price offered is that of the
    // thirteenth enlargement.
    const int refine = account.Data().Config("expandAsset_refine_eachTime_consume");
    const Json cost = account.Costs(Json(), refine, 13).at(0);
    price = {cost["id"].ToInt(), cost["amount"].ToInt()};
  });
  int successes = 0;
  const auto send = [](const IncreaseConsumeData& data, ServerAPI::callback_sro done) {
    // The call below names no item, so what is to be used has to be in the cache before it.
    UseItemCache::instance() = {.stuffs = {data.consume}};
    return ServerAPI::UseItem(UseItemType::USE, -1, std::move(done));
  };
  const auto offer = [price](IncreaseConsumeData& data) {
    data = {"The bag",      10,        HoldingCaps::maxsize_equip(), price, 20, 20,
            "A larger bag", "Enlarge", [](auto&) { return true; }};
    return true;
  };
  EXPECT_TRUE(UIIncreasePanel::Open(offer, send, [&](auto&) { ++successes; }));
  player.Settle();
  player.Picture("increase");

  const auto setTimes = [&player](int times) {
    player.OnServer([times](Account& account) {
      account["userdata"].Member("attribute").Set("expandAssetTimes", times);
    });
  };
  setTimes(19);
  player.Tap("increase_yes");
  player.Settle();
  EXPECT_NE(player.AllText().find("No room was added"), std::string::npos);
  player.Tap("popup_ok");
  setTimes(12);
  player.Tap("increase_yes");
  player.Settle();
  EXPECT_EQ(successes, 1);
  EXPECT_GT(HoldingCaps::maxsize_equip(), room);
  EXPECT_FALSE(player.Sees("increase_yes"));
}
