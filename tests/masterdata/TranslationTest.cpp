// content/world/ja finds its texts by the English ones, and make/tables tells when they part. What
// the local server says has its translation beside it, or in words.json for texts of its code.
#include <regex>
#include <set>

#include "WorldCopy.h"
#include "engine/files/Files.h"
#include "engine/values/Json.h"

namespace {
class TranslationTest : public WorldCopy {};

constexpr const char* kAccountAnswers = "content/answers/account";

std::set<std::string> TextsOfTheServersCode() {
  // Takes the first literal after the call, with at most one simple argument before it: Said(404,
  // "No such room") gives "No such room". Line breaks before the literal are fine. A text split
  // into several literals or holding an escaped quote would be cut short, so keep each text in one
  // plain literal.
  static const std::regex kSaid(R"re((?:Refusal|Refuse|Said)\((?:[-\w]+, )?\s*"([^"]+)")re");
  std::set<std::string> texts;
  for (const auto& file : std::filesystem::recursive_directory_iterator("localserver")) {
    if (file.path().extension() != ".cpp") continue;
    const std::string code = ReadFile(file.path()).value_or("");
    // The iterator refers to code and to the expression without copying them, so both need to be
    // named objects that outlive the loop.
    for (std::sregex_iterator said(code.begin(), code.end(), kSaid), end; said != end; ++said) {
      texts.insert((*said)[1]);
    }
  }
  return texts;
}

// English alone: what holds two words and no other language. Names do not, and "[in a week]" is
// a date.
void ExpectJapanese(const Json& value, const std::string& file) {
  // Needs two lower-case words with a space between them and no "[" before them. "Wipe your feet"
  // matches, "Old Tom" does not.
  static const std::regex kWords("^[^[]*[a-z]+ [a-z]+");
  if (value.IsText()) {
    EXPECT_FALSE(std::regex_search(value.ToText(), kWords)) << file << ": " << value.ToText();
  }
  for (const Json& entry : value.Items()) ExpectJapanese(entry, file);
  // Text under "en" is English by right and is not searched; in exchange the check below demands a
  // "ja" beside it.
  for (const auto& [member, inside] : value.Entries()) {
    if (member != "en") ExpectJapanese(inside, file);
  }
  EXPECT_TRUE(!value.Find("en") || value.Find("ja")) << file << ": " << value.Write();
}
}  // namespace

TEST(WordsOfTheServer, AreJapaneseToo) {
  for (const auto& file : std::filesystem::recursive_directory_iterator(kAccountAnswers)) {
    if (!file.is_regular_file()) continue;
    ExpectJapanese(Json::Parse(ReadFile(file.path()).value_or("")), file.path());
  }
  std::set<std::string> translated;
  const Json words =
      Json::Parse(ReadFile(std::string(kAccountAnswers) + "/words.json").value_or(""));
  for (const auto& [english, japanese] : words["ja"].Entries()) translated.insert(english);
  // Equality works both ways: a text in the code without a translation fails, and so does a
  // translation whose text has left the code.
  EXPECT_EQ(translated, TextsOfTheServersCode());
}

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
  // The untouched copy must produce no messages, so that everything said later comes from the
  // changes.
  ASSERT_EQ(MakeTables(), "");
  for (const auto& [file, from, to] : changes) Change(file, from, to);
  const std::string said = MakeTables();
  EXPECT_TRUE(succeeded_) << "nobody can try a new text before it is translated";
  for (const auto& [file, from, to] : changes) {
    // "lost" is the new English text, which has no translation yet, and "left" is the old one,
    // whose translation no longer belongs to anything. The messages must name both.
    std::string lost = to, left = from;
    // One pair ends with a quotation mark that belongs to the JSON around the text, so it is cut
    // from both before the search.
    if (lost.ends_with('"')) lost.pop_back(), left.pop_back();
    EXPECT_NE(said.find(lost), said.npos) << file << " in " << said;
    EXPECT_NE(said.find(left), said.npos) << file << " in " << said;
  }
  // With --check the same differences are reported, but the run fails, whereas the plain run above
  // succeeds.
  EXPECT_EQ(MakeTables("--check"), said);
  EXPECT_FALSE(succeeded_);
}

TEST_F(TranslationTest, OneEnglishTextCanHaveTwoTranslations) {
  MakeTables();
  // The same English word has a different translation in each table, so a single dictionary for
  // all texts would not do.
  EXPECT_NE(Read("tables/Item.json").find(R"({"en":"Anchor","ja":"錨貨"})"), std::string::npos);
  EXPECT_NE(Read("tables/Tag.json").find(R"({"en":"Anchor","ja":"錨"})"), std::string::npos);

  // Puts another entry for "Yes." in front of an existing one. Unlike a text without a
  // translation, a doubled one makes even the plain run fail.
  Change("world/ja/stories.json", R"("Omara: Yes.")", R"("Yes.": "はい。", "Omara: Yes.")");
  EXPECT_NE(MakeTables().find("\"Yes.\" stands twice"), std::string::npos);
  EXPECT_FALSE(succeeded_);
}
