// The account platform's texts, passwords and links.
#include <gtest/gtest.h>

#include "OwnFolder.h"
#include "engine/device/LinkInbox.h"
#include "engine/files/Files.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/values/Json.h"
#include "startup/platform/Localizer.h"
#include "startup/platform/PasswordRules.h"
#include "startup/platform/VuzevaZovaziduSDK.h"

namespace VuzevaZovazidu {
namespace {
using Language = SDK::Localizer::Language;

// Checks the account platform's rules directly, without a player: the table of texts, the lookup
// in it, the demands on a password and the reading of a link. Most tests are tables of input and
// expected result, run through one call. The fixture opens the built-in packages first, because
// the texts are loaded from them. The last test needs no texts and swaps the persistent folder
// instead.
struct PlatformRules : testing::Test {
  void SetUp() override { BuiltInContent::OpenPackages(); }
};

TEST_F(PlatformRules, EveryTextIsThereInFiveLanguages) {
  const Json file = Json::Parse(LoadAsset<TextAsset>("account/Texts")->text);
  EXPECT_EQ(file["texts"].Size(), 111u);
  EXPECT_EQ(file["patterns"].Size(), 7u);
  // Opening braces stand for placeholders: a translation must have as many as the first language
  // of its row, or a value would be lost or left unfilled.
  auto places = [](const Json& text) { return std::ranges::count(text.ToText(), '{'); };
  std::vector<Json> rows = file["patterns"].Items();
  for (const auto& [key, row] : file["texts"].Entries()) rows.push_back(row);
  for (const Json& row : rows) {
    EXPECT_EQ(row.Size(), 5u) << row.Write();
    for (const Json& text : row.Items()) {
      EXPECT_TRUE(!text.ToText().empty() && places(text) == places(row.At(0))) << row.Write();
    }
  }
}

// A key is looked up first, then the patterns, and what matches neither comes back as it is. A
// pattern must cover the whole text, so a line break, nothing in front or an extra "!" prevents a
// match. Doubled braces become single ones, unless the braces do not pair up.
TEST_F(PlatformRules, TextsAreFoundByKeyOrPattern) {
  const std::tuple<Language, const char*, const char*> cases[] = {
      {Language::Japanese, "BindDialogTitle", "ゲームアカウント連携"},
      {Language::English, "INVALID_GAME_ID", "Invalid Game ID"},
      {Language::Korean, "name must be at least 3 characters", "name은 최소 3자 이상이어야 합니다"},
      // The table comes before the patterns.
      {Language::Korean, "Password must be at least 8 characters",
       "비밀번호는 8자 이상이어야 합니다"},
      {Language::Japanese, "a\nb must be a string", "a\nb must be a string"},
      {Language::Japanese, " must be a string", " must be a string"},
      {Language::Japanese, "x must be a string!", "x must be a string!"},
      {Language::English, "{{fine}}", "{fine}"},
      {Language::English, "{{broken} {0}", "{{broken} {0}"},
      {Language(9), "Reg.", "Reg."}};
  for (const auto& [language, key, text] : cases) {
    EXPECT_EQ(SDK::Localizer::GetLocalizedString(language, key), text);
  }
}

// Each failing password breaks one rule only; "Abcde1!" has 7 characters. A space is not special,
// while an accented capital and a full-width digit count. The last one has six characters and
// still passes, so the length is not counted in whole characters.
TEST_F(PlatformRules, TheFirstUnmetRuleOfAPasswordIsNamed) {
  const std::pair<const char*, const char*> cases[] = {
      {"Abcde1!", "8 characters"}, {"abcdef1!", "uppercase"}, {"ABCDEF1!", "lowercase"},
      {"Abcdefg!", "digit"},       {"Abcdef1 ", "special"},   {"Abcdef1!", nullptr},
      {"Ébcdef７€", nullptr},      {"Ab1😀😀x", nullptr}};
  for (const auto& [password, unmet] : cases) {
    EXPECT_EQ(UI::IsRegisterPasswordValid(password), !unmet) << password;
    const std::string message = UI::GetRegisterPasswordRequirementMessage(password);
    EXPECT_NE(message.find(unmet ? unmet : "requirements"), message.npos) << password;
  }
}

TEST_F(PlatformRules, AParameterOfALink) {
  // The first of two equal names wins. A name without "=" gives nothing, but "a=" gives an empty
  // text. The query ends at "#", names are compared undecoded and by case, and in the value only
  // %41 is decoded: "+", a further "=" and a lone "%" stay.
  const std::pair<const char*, std::optional<std::string>> cases[] = {
      {"x://auth?a=1&a=2", "1"}, {"x://auth?a&b=1", {}},     {"x://auth?a=", ""},
      {"x://auth?b=1#&a=2", {}}, {"x://auth?%61=1&A=1", {}}, {"x://auth?a=%41+b=%", "A+b=%"},
      {"x://auth/a=1", {}}};
  for (const auto& [link, value] : cases) {
    EXPECT_EQ(SDK::VuzevaZovaziduSDK::ExtractQueryParameter(link, "a"), value) << link;
  }
}

TEST(Links, GoToTheFirstGameThatRunsAndOtherwiseNowhere) {
  const std::string before = PersistentFolder();
  const OwnFolder folder;
  SetPersistentFolder(folder.path);
  // With no inbox there yet, the link finds no taker and the caller is told so.
  EXPECT_FALSE(LinkInbox::HandOver("ninebells://auth"));
  LinkInbox first, second;
  EXPECT_TRUE(LinkInbox::HandOver("ninebells://auth"));
  // The inbox made first receives the link, and taking it empties that inbox.
  EXPECT_TRUE(second.Take().empty());
  EXPECT_EQ(first.Take(), std::vector<std::string>{"ninebells://auth"});
  EXPECT_TRUE(first.Take().empty());
  SetPersistentFolder(before);
}

}  // namespace
}  // namespace VuzevaZovazidu
