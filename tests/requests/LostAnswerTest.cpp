// What the player does is done, but the server's answer is lost on the way: the game shows what the
// player has all the same.
#include <gtest/gtest.h>

#include "masterdata/cards/Card.h"
#include "masterdata/items/Asset.h"
#include "masterdata/items/Item.h"
#include "model/ClientData.h"
#include "model/account/PlayLog.h"
#include "model/things/Preset.h"
#include "player/Sociable.h"

namespace {

using Taps = std::vector<std::string_view>;

struct Case {
  const char* name;
  // From the lobby to where it is done.
  Taps way;
  // Whose answers are lost.
  const char* endpoint;
  Taps deed;
  // Typed into the dialog that the deed opens.
  std::string_view text = {};
};
// GoogleTest finds this by the type of its argument and prints the name of a case in its messages,
// not the bytes of the struct.
void PrintTo(const Case& test, std::ostream* out) { *out << test.name; }

// The parts of the client's account that the deeds below can change, as one text. A new case that
// changes something else needs it added here, or the test sees no difference.
std::string Belongings() {
  const ClientData& account = ClientData::instance();
  return WriteJson(account.myItems) + WriteJson(account.myCards) + WriteJson(account.myAssets) +
         WriteJson(account.playLogs) + WriteJson(account.preset);
}

class LostAnswer : public testing::TestWithParam<Case> {};

TEST_P(LostAnswer, LeavesNothingInDoubt) {
  const Case& test = GetParam();
  Sociable player;
  for (const std::string_view button : test.way) player.Use({button});
  const std::string before = Belongings();
  // With -1 the answers stay empty until Behave is called, so that asking again does not help
  // either.
  player.Server().Misbehave({.path = test.endpoint, .times = -1, .empty = true});
  for (const std::string_view button : test.deed) player.Use({button});
  if (!test.text.empty()) player.Answer(test.text);
  while (player.Sees("popup_ok")) player.Use({"popup_ok"});

  const std::string shown = Belongings();
  // Without this a deed that had no effect would pass, as the last comparison would then hold
  // trivially.
  EXPECT_NE(shown, before) << player.AllText();
  player.Server().Behave();
  // Fetches the account anew from the server, which must answer properly again by now. What was
  // shown without the answer has to equal it.
  player.Refresh();
  EXPECT_EQ(shown, Belongings());
}

// The function at the end names each test after its case. GoogleTest wants these names unique and
// made of letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(
    Requests, LostAnswer,
    testing::Values(
        Case{"ASetIsPutOn",
             {"lobby_cards", "Wenna", "cards_open", "profile_gear", "EquipedEquipment_2",
              "gear_row", "slots_save", "preset_choose", "back", "slots_load"},
             "DoAction",
             {"preset_choose", "popup_yes"}},
        Case{"ASetIsKept",
             {"lobby_cards", "Wenna", "cards_open", "profile_gear", "slots_save"},
             "SetPreset",
             {"preset_choose"}},
        Case{"APieceIsLocked", {"lobby_gear", "gear_row"}, "LockAssets", {"gear_lock"}},
        Case{"SeveralPiecesAreLocked",
             {"lobby_gear", "bag_store", "store_lock", "gear_row"},
             "LockAssets",
             {"pick_ok"}},
        Case{"ACouponIsUsed", {"lobby_settings"}, "UseCoupon", {"settings_coupon"}, "NINTHBELL"},
        Case{"FriendsHaveBroughtPresents", {}, "GetFriendList", {"lobby_friends"}},
        Case{"FriendsArePresented",
             {"lobby_friends", "reward_ok"},
             "SendFriendsGift",
             {"friends_give"}}),
    [](const auto& test) { return test.param.name; });

}  // namespace
