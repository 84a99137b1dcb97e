/*
 * Checks how texts and numbers are found for the player: captions by key and language, strings
 * sent by servers, marked sections and configuration values. The fixture loads a small table of
 * captions, and tests switch the language through the client's settings. Much of it concerns what
 * happens when something is missing, since a lookup answers with a fallback and often a line in
 * the log. Tests therefore read the log as well as the result.
 */
#include "core/CoreTest.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ConfigDoubleData.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "core/texts/HTMLlikeParser.h"
#include "core/texts/LangEmptyRedirectData.h"
#include "core/texts/LangMaintainData.h"
#include "engine/device/Device.h"

namespace {
// The raw string keeps both backslashes, so JSON yields a backslash followed by an n, and the
// caption lookup has to turn that pair into a line break.
constexpr const char* kCaptions = R"({
  "plain": {"en": "Nine\\nbells", "ja": "九つの鐘"},
  "edition@Corvina": {"en": "Raven"},
  "filled": {"en": "{1} {0}{2} {10} {0:0}"},
  "ability_enhance": {"en": "+{0:0000}"},
  "rare_3": {"en": "Rare"},
  "english": {"en": "only here"},
  "foreign": {"xx": "none of ours"}
})";

class CaptionTest : public CoreTest {
 protected:
  CaptionTest() { UseCaptions(kCaptions); }
  // Settings hold the language's id, so the tag is looked up first. A tag that is not in the table
  // leaves the language as it was.
  static void Speak(const std::string& tag) {
    for (const LangMaintainInformation& language : LangMaintainData::GetInstance().GetTable()) {
      if (language.tag == tag) ClientConfig::Set("system_language", language.id);
    }
  }
};
}  // namespace

TEST_F(CaptionTest, AnswersInThePlayersLanguage) {
  EXPECT_EQ(Caption::Get("plain"), "Nine\nbells");
  // A key that ends in @ is completed with the edition's name, here to "edition@Corvina".
  EXPECT_EQ(Caption::Get("edition@"), "Raven");
  // An unknown key comes back in quotes, so it can be spotted on screen. A known key with neither
  // the player's language nor English gives an empty text.
  EXPECT_EQ(Caption::Get("unknown"), "\"unknown\"");
  EXPECT_EQ(Caption::Get("foreign"), "");
  EXPECT_EQ(Caption::GetRare(3), "Rare");
  Speak("ja");
  EXPECT_EQ(Caption::Get("plain"), "九つの鐘");
  // Japanese is missing here, so English steps in and the gap is logged.
  EXPECT_EQ(Caption::Get("english"), "only here");
  EXPECT_EQ(Logged("Leak language: (ja)"), 1);
}

TEST_F(CaptionTest, FillsPlacesOfOneDigit) {
  // Places are filled in one pass, so the {0} that arrives inside an argument is left alone. {2}
  // has no argument and vanishes, while {10} and {0:0} are not places of one digit and stay as
  // written.
  EXPECT_EQ(Caption::Get("filled", {"a", "b{0}"}), "b{0} a {10} {0:0}");
  EXPECT_EQ(Caption::GetAbilityEnhance(12), "+0012");
}

TEST_F(CaptionTest, ComesFromTheSmallTableBeforeTheTablesAreThere) {
  // The fixture has loaded its captions, but while the tables count as not set up they are not
  // consulted, so even "plain" is unknown.
  CorePorts::Current().isMasterDataSetup = [] { return false; };
  EXPECT_EQ(Caption::Get("plain"), "\"plain\"");
  EXPECT_NE(Caption::Get("uipop_system"), "\"uipop_system\"");
}

TEST_F(CaptionTest, KeepsTheCaptionsWhenNewOnesCannotBeRead) {
  // One text is empty and the other breaks off in the middle. Neither may wipe out the captions
  // that were read before.
  for (const char* text : {"", "{\"plain\":"}) {
    LocalDatabase::AddTable("LanguageClient.json", Encipher(text));
    LanguageLoader::GetInstance().InitLanguageFile(true);
    EXPECT_EQ(Caption::Get("rare_3"), "Rare") << text;
  }
}

TEST_F(CaptionTest, ReadsWhatServersSend) {
  // The first character decides: # looks up a caption, @ starts a JSON object with one text for
  // each language, and the rest is shown as it is.
  const std::pair<const char*, const char*> cases[] = {{"", ""},
                                                       {"Hello", "Hello"},
                                                       {"#rare_3", "Rare"},
                                                       {"@{\"en\":\"Hi\",\"ja\":\"やあ\"}", "Hi"},
                                                       {"@{\"xx\":\"none\"}", ""},
                                                       {"@{broken", ""}};
  for (const auto& [text, shown] : cases) {
    EXPECT_EQ(LanguageLoader::ProcessString(text), shown) << text;
  }
  EXPECT_EQ(Logged("Parse language json failed:@{broken"), 1);
  EXPECT_EQ(LanguageLoader::ProcessStringToInt("{\"en\":7}"), 7);
  // Every failure gives -1: empty text, no fitting language, or no JSON at all.
  for (const char* text : {"", "{\"xx\":7}", "seven"}) {
    EXPECT_EQ(LanguageLoader::ProcessStringToInt(text), -1) << text;
  }
}

TEST_F(CaptionTest, CutsAndKeepsMarkedSections) {
  ConfigStringData::GetInstance().SetDataInfo(
      R"([{"key":"x_HTMLlike_tagStart","content":"<{0}>"},
          {"key":"x_HTMLlike_tagEnd","content":"</{0}>"}])");
  EXPECT_EQ(HTMLlikeParser::KeepContent("a<x>b</x>c<y>d</y>", "x"), "abc<y>d</y>");
  // A section is replaced with its tags, but one that is never closed stays whole.
  EXPECT_EQ(HTMLlikeParser::RemoveContent("a<x>b</x>c<x>d", "x", "-"), "a-c<x>d");
  std::string many;
  for (int i = 0; i < 150; ++i) many += "<x></x>";
  // One call removes at most 100 sections: 150 - 100 leaves 50, each of 7 characters.
  EXPECT_EQ(HTMLlikeParser::RemoveContent(many, "x").size(), 50u * 7);
}

TEST_F(CaptionTest, ReadsNumbersFromTheConfiguration) {
  ConfigIntData& whole = ConfigIntData::GetInstance();
  EXPECT_EQ(whole.GetConfig("a", 5), 5);
  EXPECT_EQ(Logged("Config still not initialize."), 1);
  EXPECT_TRUE(whole.SetDataInfo(R"([{"key":"a","content":1},{"key":"a","content":2}])"));
  // When a key appears twice, the first entry wins.
  EXPECT_EQ(whole.GetConfig("a"), 1);
  log.clear();
  // Passing -1 as the fallback keeps the log quiet, while leaving it out gives the same -1 with a
  // message.
  EXPECT_EQ(whole.GetConfig("b", -1), -1);
  EXPECT_TRUE(log.empty());
  EXPECT_EQ(whole.GetConfig("b"), -1);
  EXPECT_EQ(Logged("Cannot find config: b"), 1);
  // Broken input is refused, and the values read before stay in use.
  EXPECT_FALSE(whole.SetDataInfo("[{"));
  EXPECT_EQ(whole.GetConfig("a"), 1);

  ConfigDoubleData& real = ConfigDoubleData::GetInstance();
  real.SetDataInfo(R"([{"key":"a","content":0.5}])");
  EXPECT_EQ(real.GetConfig("a", 1), 0.5);
  EXPECT_EQ(real.GetConfig("c", 1), 1);
  EXPECT_EQ(Logged("Cannot find config: c"), 1);
}

TEST_F(CaptionTest, ReadsTextsFromTheConfiguration) {
  ConfigStringData& texts = ConfigStringData::GetInstance();
  EXPECT_EQ(texts.GetConfig("a"), "");
  texts.SetDataInfo(R"([
    {"key": "banner", "content": "[cdn]/[lang]/[lang].png"}, {"key": "empty"},
    {"key": "name@Corvina", "content": "Raven"}, {"key": "list", "content": "1,2,3"},
    {"key": "byLanguage", "content": "{\"en\":4}"}])");
  log.clear();
  // An entry without content is still an entry: it reads as empty without a message, unlike a
  // missing key.
  EXPECT_EQ(texts.GetConfig("empty"), "");
  EXPECT_TRUE(log.empty());
  EXPECT_EQ(texts.GetConfig("missing@"), "");
  EXPECT_EQ(Logged("Cannot find config: missing@Corvina"), 1);
  EXPECT_EQ(texts.GetConfig("name@"), "Raven");
  EXPECT_EQ(texts.GetList<int>("list"), (std::vector<int>{1, 2, 3}));
  // A text that is no list of numbers gives an empty list.
  EXPECT_EQ(texts.GetList<int>("name@"), std::vector<int>());
  EXPECT_EQ(texts.GetConfigIntByLang("byLanguage"), 4);

  // The domain is filled in once the server has named it, and then stays.
  EXPECT_EQ(texts.GetConfig("banner"), "[cdn]/en/en.png");
  CorePorts::Current().hasClientInfo = [] { return true; };
  CorePorts::Current().contentDomain = [] { return "https://cdn"; };
  // Only the reading with a known domain is kept. From then on neither another domain nor another
  // language changes this text, so it still says en after the switch to Japanese.
  EXPECT_EQ(texts.GetConfig("banner"), "https://cdn/en/en.png");
  CorePorts::Current().contentDomain = [] { return "https://other"; };
  Speak("ja");
  EXPECT_EQ(texts.GetConfig("banner"), "https://cdn/en/en.png");
}

TEST_F(CaptionTest, ChoosesTheLanguageOfTheDevice) {
  auto idOf = [](const std::string& tag) {
    for (const LangMaintainInformation& language : LangMaintainData::GetInstance().GetTable()) {
      if (language.tag == tag) return language.id;
    }
    return -1;
  };
  // Players without a language of theirs are asked in English.
  for (const auto language :
       {SystemLanguage::Unknown, SystemLanguage::Korean, SystemLanguage::ChineseSimplified,
        SystemLanguage::ChineseTraditional}) {
    Device::Current().language = language;
    EXPECT_EQ(ProjectConfig::GetDefaultLanguageID(), idOf("en")) << static_cast<int>(language);
  }
  Device::Current().language = SystemLanguage::Japanese;
  EXPECT_EQ(ProjectConfig::GetDefaultLanguageID(), idOf("ja"));
  // The configuration can hide a language: with 0 for ja, a Japanese device falls back to English.
  ConfigIntData::GetInstance().SetDataInfo(
      R"([{"key":"x_language_visible_controller_ja","content":0}])");
  EXPECT_EQ(ProjectConfig::GetDefaultLanguageID(), idOf("en"));
  // A value outside the enumeration gets the fourth row of the table, not English by its tag.
  Device::Current().language = static_cast<SystemLanguage>(99);
  EXPECT_EQ(ProjectConfig::GetDefaultLanguageID(),
            LangMaintainData::GetInstance().GetTable().at(3).id);
  Device::Reset();

  EXPECT_EQ(LangMaintainData::GetInstance().GetDataInfo(99).tag, "en");
  EXPECT_EQ(Logged("Missing LangMaintain Information: 99"), 1);
  // Starts as true, so that false afterwards proves the call has written it.
  bool hasRedirect = true;
  EXPECT_EQ(LangEmptyRedirectData::GetLangEmptyRedirectTag("xx", &hasRedirect), "xx");
  EXPECT_FALSE(hasRedirect);
}
