// The bag and all that is done to equipment, from the lobby.
#include <gtest/gtest.h>

#include "features/equipment/lists/PieceList.h"
#include "features/equipment/lists/UIAssetPanel.h"
#include "features/equipment/pieces/UIBuildInfo.h"
#include "features/equipment/pieces/UIEquipmentInfo.h"
#include "features/equipment/presets/UIPresetPanel.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyPanels.h"
#include "masterdata/items/Asset.h"
#include "model/ClientData.h"
#include "model/things/HoldingCaps.h"
#include "model/things/Preset.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/sorting/UISortNFilterHint.h"

namespace {

constexpr int kPole = 30001, kBoathook = 30006, kCoat = 30009, kCrown = 30031, kSeal = 30033;
constexpr int kShield = 30003, kAnchors = 20021;

// Returns the stored piece itself, so a caller can go on setting its members. An id used a second
// time would replace the earlier piece.
Json& Add(Account& account, const char* assetID, int id, int rare) {
  return account["asset"].Member(assetID) = Json::Object(
             {{"assetID", assetID}, {"id", id}, {"rare", rare}, {"attribute", Json::Object()}});
}

// Wenna wears the pole; one of its two copies is locked.
void AFewPieces(Account& account) {
  // Starts from nothing, so the numbers of pieces counted in the tests are exact.
  account["asset"] = Json::Object();
  Add(account, "a", kPole, 3)
      .Set("bindingAssetID", "card-1")
      .Set("attribute", Json::Object({{"enhance", 12}, {"buildID", 101}, {"buildID_suffix", 301}}));
  // The other half of the link: the piece names the card above, and here the card's slot names the
  // piece.
  account.Get("card", "assetID", "card-1").Member("reference").Set("weaponslot@0", "a");
  Add(account, "b", kPole, 3);
  Add(account, "c", kPole, 3).Set("isLocked", true);
  // With the longest names that can be drawn.
  Add(account, "d", kBoathook, 2)
      .Set("attribute", Json::Object({{"buildID", 206}, {"buildID_suffix", 304}}));
  Add(account, "e", kCoat, 2);
  Add(account, "f", kCrown, 3);
  Add(account, "g", kSeal, 4);
  Add(account, "h", kShield, 3);
  // The longest names of pieces.
  Add(account, "i", 30011, 3);
  Add(account, "j", 30027, 3);
}

// Settles after each touch and then waits until no growth result is shown, so that it cannot cover
// the next button. Where none appears, the wait ends at once.
void Taps(Player& player, std::initializer_list<const char*> buttons) {
  for (const char* button : buttons) {
    player.Tap(button);
    player.Settle();
    player.WaitUntil([&] { return !player.Sees("growth_result"); }, "the result's end");
  }
}

// The row of the topmost list.
void TapPiece(Player& player, const char* assetID) {
  // The same piece can have a row in a list below the current one. A row on the topmost view wins;
  // the first match elsewhere is kept only as a fallback.
  Object* found = nullptr;
  for (Object* row : player.FindAll("gear_row")) {
    const auto& piece = row->Get<UIEquipmentInfo>()->thisAsset;
    const bool isOnTop = row->GetInParents<UIViewFlow>() == UIViewFlow::GetTop();
    if (piece && piece->assetID == assetID && (isOnTop || !found)) found = row;
  }
  ASSERT_TRUE(found) << assetID;
  player.Tap(*found);
  player.Settle();
}

// False once the piece is gone, which is how the tests see that it was sold or used up. Check it
// where the piece may be missing before reading a member.
Pieces::Piece Own(const char* assetID) { return Pieces::Owned(assetID); }

TEST(Bag, TheSeasonedCaptainLooksThroughIt) {
  PlayerInLobby player;
  Taps(player, {"lobby_gear"});
  player.Picture("gear-seasoned");
  EXPECT_TRUE(player.CanUse("gear_improve"));
  EXPECT_GT(HoldingCaps::RoomLeft(false), 0);
  Taps(player, {"gear_kind_5", "bag_store"});
  player.Picture("gear-store");
  // Read before the purchase, since the limit itself grows by ten.
  const int room = HoldingCaps::maxsize_equip();
  Taps(player, {"store_room", "increase_yes"});
  EXPECT_EQ(HoldingCaps::maxsize_equip(), room + 10);
  Taps(player, {"store_keep"});
  player.Picture("gear-keepsakes");
  Taps(player, {"back", "lobby_bag"});
  player.Picture("gear-items");
  EXPECT_TRUE(player.Sees("item_cell"));
  EXPECT_FALSE(player.Sees("gear_improve"));
}

TEST(Bag, PiecesStandInTheOrderInWhichTheyCame) {
  const std::vector ids{kBoathook, kPole, kPole, kBoathook, kPole, kBoathook};
  PlayerInLobby player([&](Account& account) {
    AFewPieces(account);
    // The ids repeat on purpose: sorting by kind would bring equal ones together and so break the
    // expected order.
    for (const int id : ids) account.Give(Json::Object({{"id", id}}));
  });
  Taps(player, {"lobby_gear"});
  const PieceList& list = *player.Find("gear_row")->GetInParents<PieceList>();
  std::vector<int> listed;
  for (const auto& piece : list.Listed()) {
    // Pieces given by the account have ids that begin with asset-, while those of AFewPieces are
    // single letters. This leaves just the six that were given, in the list's order.
    if (piece->assetID.starts_with("asset-")) listed.push_back(piece->id);
  }
  EXPECT_EQ(listed, ids);
}

TEST(Bag, ItsPagesRaiseAndSellPieces) {
  PlayerInLobby player(AFewPieces);
  Taps(player, {"lobby_gear"});
  TapPiece(player, "d");
  player.Picture("gear-long-set");
  Taps(player, {"gear_lock"});
  EXPECT_TRUE(Own("d")->isLocked);
  // Unlocked again, so that the lock does not keep it from the sale further down.
  Taps(player, {"gear_lock"});
  TapPiece(player, "a");
  player.Picture("gear");
  Taps(player, {"gear_improve"});
  player.Picture("gear-improve");
  // Two steps, from 12 to 14, and then the button is blocked. The level on the screen is one
  // higher than the stored number, hence Level 15.
  Taps(player, {"upgrade_ok", "upgrade_ok"});
  EXPECT_EQ(Pieces::Enhance(*Own("a")), 14);
  EXPECT_FALSE(player.CanUse("upgrade_ok"));
  player.Picture("gear-best");
  player.PressBack();
  player.Settle();
  EXPECT_TRUE(player.Sees("Level 15"));

  Taps(player, {"gear_limit"});
  // The limit needs a copy, so the button stays blocked until one has been chosen.
  EXPECT_FALSE(player.CanUse("upgrade_ok"));
  Taps(player, {"gear_copy"});
  TapPiece(player, "c");
  // The copy c is locked, and touching it does not count as a choice. The free copy b does, and is
  // used up by the step.
  EXPECT_FALSE(player.CanUse("copy_ok"));
  TapPiece(player, "b");
  player.Picture("gear-copies");
  Taps(player, {"copy_ok"});
  player.Picture("gear-limit");
  Taps(player, {"upgrade_ok"});
  EXPECT_EQ(Own("a")->limit, 1);
  EXPECT_FALSE(Own("b"));
  player.PressBack();
  player.Settle();

  const int anchors = ClientData::instance().GetAmount(kAnchors);
  Taps(player, {"gear_sell", "sell_all"});
  player.Picture("gear-sale");
  Taps(player, {"sell_ok"});
  player.Picture("gear-sale-question");
  Taps(player, {"popup_yes", "reward_ok"});
  EXPECT_EQ(ClientData::instance().GetAmount(kAnchors), anchors + 800);
  // The pole b went into the limit and the boathook was sold. The two left fit the worn pole and
  // its locked copy, which sell_all passes over.
  EXPECT_EQ(Pieces::OwnedOfType(1).size(), 2u);
  EXPECT_FALSE(player.Sees("sell_ok"));
}

TEST(DetailCard, EveryActionGoesThroughItsDialog) {
  PlayerInLobby player(AFewPieces);
  Taps(player, {"lobby_gear"});
  // Where nobody wears it, the piece itself is shown.
  TapPiece(player, "b");
  // The number at the end of the button's name is the slot: -1 for a piece nobody wears, 0 for the
  // pole on Wenna.
  Taps(player, {"gear_more", "RefineEquip_-1"});
  EXPECT_TRUE(player.Sees("top/piece"));
  player.Picture("gear-refine-unworn");
  Taps(player, {"consume_no", "close"});
  Taps(player, {"list_sort", "sort_BP", "sort_ok"});
  player.Picture("gear-by-strength");
  TapPiece(player, "a");
  Taps(player, {"gear_more"});
  player.Picture("gear-detail");
  Taps(player, {"RefineEquip_0"});
  player.Picture("gear-refine-dialog");
  Taps(player, {"consume_ok", "consume_ok"});
  // The dialog stays open after the first step, for the next one, and closes by itself after the
  // second, when 14 is reached.
  EXPECT_FALSE(player.Sees("consume_ok"));
  EXPECT_FALSE(player.CanUse("RefineEquip_0"));
  Taps(player, {"piece_bonus", "consume_ok", "consume_no"});
  EXPECT_EQ(Pieces::Bonus(*Own("a")), 1);

  Taps(player, {"LimitBreakEquip_0"});
  EXPECT_FALSE(player.CanUse("consume_ok"));
  Taps(player, {"gear_copy"});
  TapPiece(player, "b");
  player.Picture("gear-limit-dialog");
  // The chosen copy is spent here, so a question comes first. This dialog needs no closing, as the
  // next button can be touched at once.
  Taps(player, {"consume_ok", "popup_yes", "RareUpEquip_0"});
  player.Picture("gear-rank-dialog");
  Taps(player, {"consume_ok", "RefreshEquipBuild_0"});
  player.Picture("gear-set-dialog");
  Taps(player, {"consume_ok", "popup_yes", "consume_no"});
  EXPECT_EQ(Own("a")->limit, 1);
  EXPECT_EQ(Own("a")->rare, 4);

  Taps(player, {"piece_fit", "consume_ok", "popup_yes"});
  player.Picture("gear-fitting-dialog");
  Taps(player, {"consume_ok", "popup_yes", "consume_no", "piece_refit", "Fitting 2", "consume_ok"});
  // Fittings 1 and 2 are filled, so 3 is the first free one; changing the second has not moved it.
  // After the removal below it is 1 again.
  EXPECT_EQ(Pieces::FirstFreeFitting(*Own("a")), 3);
  Taps(player, {"piece_unfit", "consume_ok", "piece_off"});
  EXPECT_EQ(Pieces::FirstFreeFitting(*Own("a")), 1);
  // Taken off before it is sold: a worn piece is not sold, as the store's test shows.
  EXPECT_EQ(Own("a")->bindingAssetID, "");
  Taps(player, {"piece_sell"});
  EXPECT_FALSE(Own("a"));
  EXPECT_TRUE(player.CanUse("gear_improve"));

  // Broken with items, and not for sale.
  Taps(player, {"gear_kind_6", "gear_more", "LimitBreakEquip_-1", "consume_ok", "popup_yes"});
  EXPECT_EQ(Own("g")->limit, 1);
  EXPECT_FALSE(player.Sees("piece_sell"));
}

TEST(DetailCard, TheNextStepIsOfferedLongerThanAResultShows) {
  PlayerInLobby player(AFewPieces);
  Taps(player, {"lobby_gear"});
  TapPiece(player, "b");
  Taps(player, {"gear_more", "RefineEquip_-1"});
  // The reply is made up and names the panel to show, so the test does not depend on what a real
  // refinement would answer.
  player.Server().Misbehave({.path = "DoAction", .reply = R"({"errorCode": 0,
      "responsePrefab_uiBundle": "screens", "responsePrefab_uiAsset": "SuccessPanel_level"})"});
  // Tap, not Taps, because Taps would wait for the result to vanish, and the result is what is
  // looked at here.
  player.Tap("consume_ok");
  player.WaitFor("growth_result");
  player.Wait(2);
  // After two seconds the next step must still be on offer. It is the player's no that ends it,
  // and the result goes with it.
  EXPECT_TRUE(player.Sees("consume_ok"));
  player.Tap("consume_no");
  player.Settle();
  EXPECT_FALSE(player.Sees("growth_result"));
  EXPECT_TRUE(player.Sees("RefineEquip_-1"));
}

TEST(DetailCard, APieceThatNobodyOwnsHasNoButtons) {
  PlayerInLobby player(AFewPieces);
  LobbyMode::instance->Panels().ShowProfile(kSeal);
  player.Settle();
  player.Picture("gear-preview");
  EXPECT_FALSE(player.Sees("gear_lock"));
  auto* card = UIViewFlow::GetTop()->GetObject().GetInChildren<UIEquipmentInfo>();
  // 15 is refused and 14 accepted, as the shown level is one more than the number. Of the last
  // argument, 6 is refused and 5 accepted.
  EXPECT_FALSE(card->SetupPreviewByID(kPole, 15, 0));
  EXPECT_FALSE(card->SetupPreviewByID(kPole, 0, 6));
  EXPECT_TRUE(card->SetupPreviewByID(kPole, 14, 5));
  EXPECT_TRUE(player.Sees("Level 15"));
  Taps(player, {"close"});

  // The set 101 is given twice and appears as one line with × 2, not as two lines.
  UIBuildInfoList::OpenList({101, 102, 101});
  player.Settle();
  player.Picture("gear-sets");
  EXPECT_TRUE(player.Sees("The Round × 2"));
  EXPECT_TRUE(player.Sees("Ropewalk Best × 1"));
}

TEST(Store, LocksOutliveTheFilterAndAFailedSaleShowsNoProceeds) {
  PlayerInLobby player(AFewPieces);
  Taps(player, {"lobby_gear", "bag_store", "store_lock"});
  player.Picture("gear-locks");
  auto* bar = UIViewFlow::GetTop()->GetObject().GetInChildren<UISortNFilterHint>();
  // Calls the bar's callback directly, keeping its order and sorting, so that just the filter
  // changes while the locks are being chosen.
  bar->SortNFilterCB(bar->order, bar->sortType, {"EQUIPTYPE_1"}, false);
  player.Settle();
  TapPiece(player, "d");
  Taps(player, {"pick_ok"});
  // The lock on c was there before the filter, and the one on d was added under it; confirming
  // must keep both.
  EXPECT_TRUE(Own("c")->isLocked);
  EXPECT_TRUE(Own("d")->isLocked);
  player.PressBack();
  player.Settle();

  // Proceeds left over from something earlier. If the failed sale showed a reward, it would be
  // these.
  ClientData::instance().rewardList = {Stuff(kAnchors, 7)};
  Taps(player, {"store_sell"});
  TapPiece(player, "a");
  // The piece a is worn, so the sale is refused and popup_ok closes the refusal.
  Taps(player, {"pick_ok", "popup_yes", "popup_ok"});
  EXPECT_FALSE(player.Sees("reward_ok"));
  Taps(player, {"pick_none", "pick_all", "pick_ok", "popup_yes"});
  player.Picture("gear-proceeds");
  // One entry of anchors, so the old seven were not kept beside the new proceeds.
  EXPECT_EQ(std::ranges::count(ClientData::instance().rewardList, kAnchors, &Stuff::id), 1);
  Taps(player, {"reward_ok"});
  // Ten pieces were there and five are left, among them the worn one, although all were picked.
  EXPECT_EQ(ClientData::instance().myAssets.size(), 5u);
  EXPECT_TRUE(Own("a"));
}

TEST(Presets, OneIsSavedRenamedAndPutOn) {
  PlayerInLobby player(AFewPieces);
  // The shield's slot is not open yet.
  UIPresetPanel::GetInstance()->Setup_savePreset(
      {{"weaponslot@0", "d"}, {"weaponslot@1", "h"}, {"weaponslot@2", "e"}});
  player.Settle();
  Taps(player, {"preset_choose", "preset_name"});
  player.Tap("body/input");
  player.Type("Dry days");
  Taps(player, {"popup_yes"});
  player.Picture("gear-presets");
  Taps(player, {"preset_stats"});
  player.Picture("gear-preset-stats");

  // After a new start the name can no longer come from the panel's memory, so it must have been
  // stored.
  player.StartAgain();
  // The callback writes to this by reference, so it has to live until the panel has called it.
  bool isDressed = false;
  UIPresetPanel::GetInstance()->Setup_selectPresetToCard("card-1", [&] { isDressed = true; });
  player.Settle();
  EXPECT_TRUE(player.Sees("Dry days"));
  EXPECT_FALSE(player.Sees("tab_1/lock"));
  EXPECT_FALSE(player.Sees("tabvip_0/lock"));
  EXPECT_TRUE(player.Sees("tabvip_2/lock"));
  Taps(player, {"preset_choose", "popup_yes"});
  EXPECT_TRUE(isDressed);
  // The boathook takes slot 0, so the pole that was there is free again. The shield belongs to a
  // closed slot and stays unworn, without keeping the rest from being put on.
  EXPECT_EQ(Own("a")->bindingAssetID, "");
  EXPECT_EQ(Own("d")->bindingAssetID, "card-1");
  EXPECT_EQ(Own("h")->bindingAssetID, "");

  UIPresetPanel::GetInstance()->Setup_savePreset({});
  player.Settle();
  Taps(player, {"preset_clear"});
  // Clearing empties the preset's pieces, but the preset itself is still there to be read.
  EXPECT_TRUE(ClientData::instance().GetPreset(0)->reference.empty());
}

}  // namespace
