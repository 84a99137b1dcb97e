// content/world/ja finds its texts by the English ones, and make/tables tells when they part.
#include "WorldCopy.h"

namespace {
class TranslationTest : public WorldCopy {};
}  // namespace

TEST_F(TranslationTest, ChangedTextsAreNamedWithWhatTheyLeaveBehind) {
  struct {
    const char *file, *from, *to;
  } changes[] = {
      {"world/characters.json", "Do you tick? You", "Do you chime? You"},
      {"world/prologue.json", "The slight one.", "The slim one."},
      {"world/quests.json", "Loose Masonry", "Looser Masonry"},
      {"world/stories.json", "Oh. It opened.", "Oh. It shut."},
      {"world/things.json", "Wipe your feet.\"", "Wipe your boots.\""},
      {"world/town.json", "Bruna holds the coats.", "Bruna holds the hats."},
      {"world/tutorials.json", "A free place. Touch it.", "A free place. Tap it."},
      {"world/voyages.json", "Saw you wave.", "Saw you."},
  };
  ASSERT_EQ(MakeTables(), "");
  for (const auto& [file, from, to] : changes) Change(file, from, to);
  const std::string said = MakeTables();
  EXPECT_TRUE(succeeded_) << "nobody can try a new text before it is translated";
  for (const auto& [file, from, to] : changes) {
    std::string lost = to, left = from;
    if (lost.ends_with('"')) lost.pop_back(), left.pop_back();
    EXPECT_NE(said.find(lost), said.npos) << file << " in " << said;
    EXPECT_NE(said.find(left), said.npos) << file << " in " << said;
  }
  EXPECT_EQ(MakeTables("--check"), said);
  EXPECT_FALSE(succeeded_);
}

TEST_F(TranslationTest, OneEnglishTextCanHaveTwoTranslations) {
  MakeTables();
  EXPECT_NE(Read("tables/Item.json").find(R"({"en":"Anchor","ja":"錨貨"})"), std::string::npos);
  EXPECT_NE(Read("tables/Tag.json").find(R"({"en":"Anchor","ja":"錨"})"), std::string::npos);

  Change("world/ja/stories.json", R"("Omara: Yes.")", R"("Yes.": "はい。", "Omara: Yes.")");
  EXPECT_NE(MakeTables().find("\"Yes.\" stands twice"), std::string::npos);
  EXPECT_FALSE(succeeded_);
}
