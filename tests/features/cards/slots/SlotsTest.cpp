// What a card wears, changed from her profile.
#include <gtest/gtest.h>

#include "features/cards/profile/PlayerOnProfile.h"
#include "ui/framework/Ports.h"

namespace {

constexpr int kCoat = 2, kKeepsake = 4;

// Looks the player's own card up anew at each call, so the answer is what she wears after the
// latest press. An empty slot gives null, which the tests read as false.
std::shared_ptr<Asset> Worn(int slot) { return CardView::Mine(kWenna).Worn(slot); }

TEST(Slots, ArePickedForInTheSelectorOrLeadToHerPotential) {
  PlayerOnProfile player(Wenna(31, 2));
  player.Press("profile_gear");
  // Empties the slots she starts with, so that the pieces found below come from the selector
  // alone.
  player.Press("slots_off");
  for (const int slot : {kCoat, kKeepsake}) {
    ASSERT_FALSE(Worn(slot));
    player.Press("EquipedEquipment_" + std::to_string(slot));
    player.Press("gear_row");
    EXPECT_TRUE(Worn(slot)) << slot;
  }
  player.Picture("slots");
  player.Press("slots_off");
  // False only when both slots are empty, so one piece left behind is enough to fail.
  EXPECT_FALSE(Worn(kCoat) || Worn(kKeepsake));
  // Slot 1 opens no list here: it asks a question, and yes leads to her potential.
  player.Press("EquipedEquipment_1");
  player.Press("popup_yes");
  EXPECT_TRUE(player.Sees("potential_up"));
}

TEST(Slots, ARefinementRedrawsAndAPresetDressesHerAgain) {
  PlayerOnProfile player(Wenna(31, 2));
  player.Press("profile_gear");
  player.Press("EquipedEquipment_2");
  player.Press("gear_row");
  ASSERT_TRUE(Worn(kCoat));
  // Kept before the refinement, because Worn would give the raised level afterwards. The ASSERT
  // above ends the test where an empty slot would otherwise be dereferenced.
  const int level = Worn(kCoat)->GetAttribute("enhance");
  // A press on a slot leads to the list of pieces, while holding it leads to the worn piece with
  // its Improve button.
  player.Hold("EquipedEquipment_2");
  player.Settle();
  player.Press("Improve");
  player.Press("consume_ok");
  EXPECT_EQ(Worn(kCoat)->GetAttribute("enhance"), level + 1);
  player.Press("consume_no");
  player.Press("close");
  EXPECT_TRUE(player.Sees("EquipedEquipment_2/rank/level"));

  // Serves saving as well as loading: the question may or may not come, and the panel is left by
  // hand if it is still open after the choice.
  const auto choose = [&](const char* button) {
    player.Press(button);
    player.Press("preset_choose");
    if (player.Sees("popup_yes")) player.Press("popup_yes");
    if (player.Sees("preset_choose")) player.Press("back");
  };
  // The keepsake goes on before saving, so the preset holds two pieces and loading it has to bring
  // back both.
  player.Press("EquipedEquipment_4");
  player.Press("gear_row");
  choose("slots_save");
  player.Press("slots_off");
  ASSERT_FALSE(Worn(kCoat));
  choose("slots_load");
  EXPECT_TRUE(Worn(kCoat));
  EXPECT_TRUE(Worn(kKeepsake));

  player.Press("ChangeEquip_2");
  player.Press("pick_remove");
  EXPECT_FALSE(Worn(kCoat));
}

TEST(Slots, AskBeforeAPieceIsTakenFromAnotherCard) {
  PlayerOnProfile player([](Account& account) {
    // Wenna(31, 2) gives a function that prepares an account. It is called directly here, so that
    // more can be changed after it.
    Wenna(31, 2)(account);
    Json& omara = account.Get("card", "id", kOmara);
    // A worn piece is linked from both sides: her slot names the asset, and the asset's
    // bindingAssetID names her card.
    omara.Member("reference").Set("weaponslot@2", "coat");
    account["asset"] =
        Json::Object({{"coat", Json::Object({{"assetID", "coat"},
                                             {"id", 30009},
                                             {"rare", 2},
                                             {"bindingAssetID", omara["assetID"]}})}});
  });
  for (const char* button : {"profile_gear", "slots_change", "cells/2", "gear_row", "slots_bind"}) {
    player.Press(button);
  }
  // Binding has so far only raised the question; the coat moves once yes is pressed, and Omara's
  // slot is then empty.
  EXPECT_FALSE(Worn(kCoat));
  player.Press("popup_yes");
  EXPECT_TRUE(Worn(kCoat));
  EXPECT_FALSE(CardView::Mine(kOmara).Worn(kCoat));
}

TEST(Slots, AnotherPlayersPieceHasNoActions) {
  PlayerOnProfile player;
  player.Press("back");
  const auto card = std::make_shared<Card>("theirs", kOmara, 5, 3, 9000, 0);
  const auto coat = std::make_shared<Asset>();
  // One assignment gives the piece its id and puts the same id into her slot, so the two cannot
  // differ.
  coat->assetID = card->reference["weaponslot@2"] = "their-coat";
  coat->id = 30009;
  coat->rare = 2;
  coat->bindingAssetID = "theirs";
  // The card and its piece must be in these lists before the card is opened, since the call passes
  // nothing but ids.
  ClientData::instance().targetTempPlayerCards = {card};
  ClientData::instance().targetTempAsset = {coat};
  ASSERT_TRUE(UIPorts::Current().openOthersCard("theirs", {"theirs"}, {}));
  player.Settle();
  player.Press("profile_gear");
  EXPECT_FALSE(player.Sees("tools/change"));
  player.Press("EquipedEquipment_2");
  player.Picture("slots_others_piece");
  EXPECT_FALSE(player.Sees("actions/refine") || player.Sees("gear_lock"));
}

TEST(Slots, HaveAScreenWithAllPiecesOfTheirKind) {
  PlayerOnProfile player(Wenna(31, 2));
  player.Press("profile_gear");
  player.Press("slots_off");
  player.Press("slots_change");
  player.Picture("slots_screen");
  player.Press("cells/2");
  EXPECT_FALSE(player.CanUse("slots_bind"));
  player.Press("gear_row");
  player.Press("slots_bind");
  ASSERT_TRUE(Worn(kCoat));
  player.Picture("slots_choice");
  const std::string first = Worn(kCoat)->assetID;
  // The second row holds another piece than the one just bound, which the comparison with the
  // first id confirms.
  player.Tap(*player.FindAll("gear_row").at(1));
  player.Press("slots_switch");
  EXPECT_NE(Worn(kCoat)->assetID, first);
  player.Press("slots_unbind");
  EXPECT_FALSE(Worn(kCoat));
  player.Press("slots_back");
  player.Press("cells/4");
  // The keepsake is put on by the touch of its row, without slots_bind, unlike the coat above.
  player.Press("gear_row");
  EXPECT_TRUE(Worn(kKeepsake));
  player.Press("back");
  EXPECT_TRUE(player.Sees("slots_change"));
}

}  // namespace
