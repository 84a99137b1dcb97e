// Whatever the tables name to be seen and heard of the characters is in the packages.
#include "core/files/FileManager.h"
#include "engine/figures/Figure.h"
#include "engine/graphics/Atlas.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CharLinesData.h"
#include "model/account/UserInfo.h"
#include "ui/display/DisplayTest.h"
#include "ui/display/audio/Radio.h"
#include "ui/display/audio/SystemSFX.h"

namespace {
using CharacterContentTest = DisplayTest;

// An icon counts as there if its atlas loads and holds a sprite of that name. A missing atlas
// yields false and not a crash, so the loop goes on to the next card.
TEST_F(CharacterContentTest, EveryCardCanBeShown) {
  auto hasIcon = [](const std::string& atlas, const std::string& name) {
    auto icons = FileManager::LoadIcon(atlas);
    return icons && icons->Find(name);
  };
  for (const CardInformation& card : *CardData::GetInstance().GetTable()) {
    // The main card's names must first pass through GetMainCardAsset, which needs a player, so the
    // next test loads them.
    if (card.isMain) continue;
    EXPECT_TRUE(hasIcon(card.atlasName, card.iconName)) << card.id;
    // An empty asset name means that the card has no picture of this kind. That is allowed here
    // and for both figures below, while the icon is required of each card that gets this far.
    if (!card.tachieAsset.empty()) {
      EXPECT_TRUE(FileManager::LoadTexture(card.tachieBundle, card.tachieAsset)) << card.id;
    }
    if (!card.tachieSpineAsset.empty()) {
      auto figure = FileManager::LoadSpineAsset(card.GetTachieSpineBundle(), card.tachieSpineAsset);
      // The lines below reach through the pointer, so a missing figure has to end the test. Cards
      // after it then go unchecked, whereas a failed EXPECT lets the loop run on.
      ASSERT_TRUE(figure) << card.id;
      EXPECT_TRUE(figure->FindAnimation(CardData::GetIdleName_tachie(&card))) << card.id;
      EXPECT_TRUE(figure->FindSkin(CardData::GetSkinName_tachie(&card))) << card.id;
    }
    if (!card.btSpineAsset.empty()) {
      auto figure = FileManager::LoadSpineAsset(card.btSpineBundle, card.btSpineAsset);
      ASSERT_TRUE(figure) << card.id;
      EXPECT_TRUE(figure->FindAnimation(CardData::GetIdleName_battle(&card))) << card.id;
    }
  }
}

TEST_F(CharacterContentTest, TheCaptainHasEveryLookInBothBuilds) {
  const auto card = CardData::GetInstance().GetDataInfoMain();
  ASSERT_TRUE(card && card->isMain);
  for (Gender gender : {Gender::FEMALE, Gender::MALE}) {
    // Only the gender differs between the two rounds, and own() turns a name from the table into
    // the one for this avatar.
    const UserInfo avatar("", 1, 1, gender, 1, 1);
    const auto own = [&](const std::string& name) {
      return CardInformation::GetMainCardAsset(name, &avatar);
    };
    EXPECT_TRUE(FileManager::LoadPrefab(card->atlasName, own(card->iconName)));
    EXPECT_TRUE(FileManager::LoadPrefab(card->btIconBundle, own(card->btIconAsset)));
    auto large = FileManager::LoadSpineAsset(card->tachieSpineBundle, own(card->tachieSpineAsset));
    auto small = FileManager::LoadSpineAsset(card->btSpineBundle, own(card->btSpineAsset));
    ASSERT_TRUE(large && small);
    for (const std::string look : {"face1", "face5", "hair1", "hair5"}) {
      EXPECT_TRUE(large->FindSkin(look)) << look;
      // The large figures are separate for each gender and name their skins plainly, but the small
      // ones carry a prefix: "face1" is looked up as "1_face1" for MALE and "0_face1" for FEMALE.
      // Without the parentheses, MALE would ask for "1_" alone.
      EXPECT_TRUE(small->FindSkin((gender == Gender::MALE ? "1_" : "0_") + look)) << look;
    }
  }
}

TEST_F(CharacterContentTest, EveryLineHasAVoiceAndAFace) {
  // This one figure is the measure for the lines of all characters: a face or animation that it
  // lacks fails, whoever speaks the line.
  auto anyone = FileManager::LoadSpineAsset("figures/wenna", "wenna");
  for (const CharLinesInformation& line : *CharLinesData::GetInstance().GetTable()) {
    EXPECT_TRUE(FileManager::LoadCV(line.cvBundle, line.GetVoiceAssetName(0))) << line.GetLines();
    // A line may leave its face empty, and then no skin is looked up.
    EXPECT_TRUE(line.face.empty() || anyone->FindSkin(line.face)) << line.face;
    for (const std::string& animation : line.faceanimate) {
      EXPECT_TRUE(anyone->FindAnimation(animation)) << animation;
    }
  }
}

TEST_F(CharacterContentTest, EverySoundThatCodeAsksForIsThere) {
  for (const Radio::RadioData& piece : Radio::table()) {
    EXPECT_TRUE(FileManager::LoadBGM(piece.bgm)) << piece.bgm;
  }
  for (const char* music : {"main", "bat1", "bgm_win", "bgm_lose"}) {
    EXPECT_TRUE(FileManager::LoadBGM(music)) << music;
  }
  using Name = SystemSFX::ClipName;
  for (const char* sound :
       {Name::click, Name::yes, Name::no, Name::open, Name::ui_lock, Name::ui_unlock}) {
    EXPECT_TRUE(FileManager::LoadSFX(sound)) << sound;
  }
}
}  // namespace
