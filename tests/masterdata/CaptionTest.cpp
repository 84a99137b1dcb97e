// Every text that the game asks for has to be there, with places for what is to stand in it.
#include <regex>
#include <sstream>

#include "core/settings/ClientConfig.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "core/texts/LangMaintainData.h"
#include "masterdata/AskedCaptions.h"
#include "masterdata/ContentTables.h"
#include "masterdata/SortKey.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/quests/TaskData.h"

namespace {
// Ids that end in something that tables, servers and players decide.
constexpr std::pair<std::string_view, std::string_view> kKinds[] = {
    {"2_item_usage_",
     "-1 0 1 2 3 4 5 6 7 8 9 10 11 12 13 99 100 101 102 103 104 105 106 600 601 "
     "602 993 994 995 996 997 998 999"},
    {"2_lobby_benefit_combine_", "default times_battle point_cost_battle free_times_shop"},
    {"2_lobby_benefit_info_battle_", "cf p1 p1-1 p1p2 pA1"},
    {"2_lobby_benefit_info_free_times_", "> + invalid"},
    {"2_lobby_benefit_info_item_gain_", "> + invalid"},
    {"2_lobby_benefit_info_point_cost_", "rate_< value_- invalid"},
    {"2_lobby_benefit_info_probability_", "> + invalid"},
    {"2_lobby_benefit_info_times_", "> + invalid"},
    {"2_lobby_btSettle_starCon_", "0 1 2 3 4 5 5_add"},
    {"2_lobby_btSettle_winCon_", "0 3 5"},
    {"2_lobby_character_skill_target_", "-1 0 1"},
    {"2_lobby_character_story_cantWatch_refine", "_s"},
    {"2_lobby_enhance_",
     "cant_find_refineType no_refineType refine_require_empty "
     "skill_alreadyAwaken"},
    {"2_lobby_filter_CARDTYPE_", "0 1"},
    {"2_lobby_knight_position_", "Undefined President VicePresident Member1 Member2 Member3"},
    {"2_lobby_knight_recruitment_mode_", "-1 0 1 2"},
    {"2_lobby_knight_recruitment_policy_", "-1 0 1 2 3 4"},
    {"2_lobby_preview_reward_list_", "title"},
    {"2_lobby_task_", "getList getList_failed askReceived askReceived_failed"},
    {"2_lobby_task_condi_battle_", "x param1 pArray1 pArray1_-1 pArray1_pArray2"},
    {"2_lobby_task_condi_deploy_", "param2 param3 param2param3"},
    {"2_title_orig_", "empty"},
    {"4_battle_empty_", "skill magic"},
    {"error_connect_code_", "403 410 429 502"},
    {"rare_", "1 2 3 4 5 6"},
    {"scene_type_", "0 1 2 3 4 5 6 7 20 80 201 999"},
    {"ui_androidBack_endAppAsk", "Title Msg"},
    {"ui_area_category_", "0 101 102 103 970 980 990"},
    {"ui_kizuna_cardType_", "0 1"},
    {"ui_time_dateEnd_empty_", "0 1 2"},
    {"ui_time_passed_", "years days hours minutes seconds"},
    {"uipop_fr_", "PassDay duplicate_login standstill_too_long"},
    {"ui_weekly_", "0 1 2 3 4 5 6"},
    {"x_HTMLlike_story_notReach_", "limit rare"},
    {"x_calendar_month_", "1 2 3 4 5 6 7 8 9 10 11 12"},
    {"x_playForFree_", "-1 0 1 2"},
};

// What is shown before the first tables are there. The lobby only ships beside it.
bool IsShownEarly(const std::string& file) {
  constexpr const char* kEarly[] = {"src/startup/", "src/net/", "src/ui/framework/screens/",
                                    "content/shipped/"};
  // The exceptions have to be asked first, since the hall's paths begin with content/shipped/ as
  // well. Paths are compared as ReadFiles noted them, relative to the working directory.
  return file.find("2_Lobby") == std::string::npos && !file.starts_with("content/shipped/hall/") &&
         std::any_of(std::begin(kEarly), std::end(kEarly),
                     [&file](const char* folder) { return file.starts_with(folder); });
}

// Why a text cannot take its values; empty when it can.
std::string Misfit(const std::string& text, const AskedCaption& asked) {
  // Group 1 is the number of the value, group 2 the pattern with its colon: "{0:00}" gives "0" and
  // ":00".
  static const std::regex kPlace(R"(\{(\d+)(:[^}]*)?\})");
  // Where the number of values is unknown, nothing can be said against the text.
  if (!asked.values || text.empty()) return {};
  size_t places = 0;
  for (std::sregex_iterator place(text.begin(), text.end(), kPlace), end; place != end; ++place) {
    ++places;
    bool isPattern = (*place)[2].matched;
    // Places count from 0, so "{0} of {1}" with one value fails at {1}. Values beyond the highest
    // place are not noticed as long as the text has some place.
    if (std::stoul((*place)[1]) >= *asked.values) return " has no value for " + place->str();
    if (isPattern && !asked.isFormat) return " is not filled by patterns: " + place->str();
  }
  // A text without places is fine if it is given nothing; otherwise its values would vanish
  // unseen.
  return places || *asked.values == 0 ? "" : " shows nothing of what it is given";
}

// Gives the tests the real content tables, and beside them the raw language table. That way what
// Caption answers can be compared with what the table holds.
class CaptionsTest : public ContentTables {
 protected:
  void SetUp() override {
    // Has to come first, since the language table is read from the database right after it.
    ContentTables::SetUp();
    captions = Json::Parse(LocalDatabase::GetTable("LanguageClient.json"));
  }

  bool IsThere(const AskedCaption& asked) const {
    // A whole id is looked up under the name it has in this edition. A beginning is not mapped,
    // and one entry that starts with it is enough; which endings must exist is for kKinds to say.
    if (!asked.isBeginning) return captions.Find(ProjectConfig::ForEdition(asked.id));
    return std::any_of(captions.Entries().begin(), captions.Entries().end(),
                       [&](const auto& entry) { return entry.first.starts_with(asked.id); });
  }

  // Says that some text is missing by naming its id in quotes.
  static bool IsWhole(const std::string& text) {
    // Two signs of a gap: a quoted id with an underscore, as in "ability_hp", and a place that was
    // never filled, as in {0}. Table texts that quote such a word themselves would be caught too.
    static const std::regex kMissing(R"("[0-9A-Za-z]+_[^ "]*"|\{[a-zA-Z0-9#]+\})");
    return !std::regex_search(text, kMissing);
  }

  // By id and then by language tag, so that captions["error"]["en"] would be a text.
  Json captions;
};
}  // namespace

TEST_F(CaptionsTest, AreThereForAllWhoAsk) {
  std::vector<AskedCaption> code = CaptionsOfTheCode(), screens = CaptionsOfTheScreens();
  // The loop below passes when it has nothing to check. These lower bounds catch a search that has
  // stopped finding calls or screens.
  EXPECT_GT(code.size(), 100U);
  EXPECT_GT(screens.size(), 10U);
  code.insert(code.end(), screens.begin(), screens.end());
  for (const AskedCaption& asked : code) {
    if (!IsThere(asked)) {
      ADD_FAILURE() << asked.file << " asks for " << asked.id;
      // A missing caption has no text to judge, so the other checks would just repeat the failure.
      continue;
    }
    // What begins several ids has no single text that could be held against the values.
    if (asked.isBeginning) continue;
    // `misfit` is made from `text`, so the order of the two in this declaration matters.
    std::string text = Caption::Get(asked.id), misfit = Misfit(text, asked);
    EXPECT_TRUE(misfit.empty()) << asked.id << misfit << ", says " << asked.file;
    // GetSystemCaption is given the id as this edition spells it, while Caption::Get above takes
    // the id as the code wrote it.
    std::string id = ProjectConfig::ForEdition(asked.id);
    EXPECT_TRUE(!IsShownEarly(asked.file) ||
                LanguageLoader::GetInstance().GetSystemCaption(id) == text)
        << asked.file << " asks for " << asked.id << " before the tables are there";
  }
}

// The title, the download, errors and signing in again.
TEST_F(CaptionsTest, AreThereBeforeTheTablesAre) {
  for (const auto& [id, texts] : captions.Entries()) {
    for (const char* beginning : {"0_", "1_", "error", "uipop_fr_", "z_Captcha_"}) {
      if (!id.starts_with(beginning)) continue;
      // Compares the texts and not just their presence, so a copy that has fallen behind the table
      // fails as well.
      EXPECT_EQ(LanguageLoader::GetInstance().GetSystemCaption(id), Caption::Get(id));
    }
  }
}

// What holds no word outside of its places and marks reads the same everywhere.
TEST_F(CaptionsTest, SpeakJapaneseToo) {
  // Places, tags and square brackets are taken out first, since they may hold letters themselves.
  // Two Latin letters in a row then count as a word: "[FFD95F]{0}[-]/{1}" leaves "/", which needs
  // no Japanese, but "Lv {0}" does.
  const std::regex placesAndMarks(R"(\{[^}]*\}|<[^>]*>|\[[^\]]*\])"), word("[A-Za-z]{2}");
  for (const auto& [id, texts] : captions.Entries()) {
    if (!texts["ja"].ToText().empty()) continue;
    const std::string bare = std::regex_replace(texts["en"].ToText(), placesAndMarks, "");
    EXPECT_FALSE(std::regex_search(bare, word)) << id << " has no Japanese text";
  }
}

TEST_F(CaptionsTest, LeaveNoneOfAKindOut) {
  for (const auto& [beginning, endings] : kKinds) {
    // The endings are parted by blanks, so none can contain one. "rare_" with "1 2" asks for
    // rare_1 and rare_2.
    std::istringstream list{std::string(endings)};
    for (std::string ending; list >> ending;) {
      std::string id = std::string(beginning) + ending;
      EXPECT_TRUE(captions.Find(id)) << id;
    }
  }
  // Stats come from the code's own list, so a new one needs both its name and its sort caption
  // here. For criRate these are ability_criRate and 2_lobby_sort_CRIRATE.
  for (const AbilityStatus::Stat& stat : AbilityStatus::Stats()) {
    std::string sortType(stat.name);
    std::transform(sortType.begin(), sortType.end(), sortType.begin(), toupper);
    EXPECT_TRUE(captions.Find("ability_" + std::string(stat.name))) << stat.name;
    EXPECT_TRUE(captions.Find("2_lobby_sort_" + sortType)) << sortType;
  }
}

TEST_F(CaptionsTest, MakeWholeTextsOfTheTables) {
  for (const TaskInformation& task : *TaskData::GetInstance().GetTable()) {
    EXPECT_TRUE(IsWhole(task.GetInfo())) << task.id << ": " << task.GetInfo();
    // Each could do without a text of its own.
    TaskInformation bare = task;
    // Clearing the copy's own text makes GetInfo put one together from the conditions of the task.
    // The table itself is not touched.
    bare.info = {};
    EXPECT_TRUE(IsWhole(bare.GetInfo())) << task.id << ": " << bare.GetInfo();
    // A text that is empty would pass IsWhole, so this is asked separately.
    EXPECT_NE(bare.GetInfo(), "");
  }
  for (const BattleAreaInformation& area : *BattleAreaData::GetInstance().GetTable()) {
    EXPECT_TRUE(IsWhole(area.GetLockStatus().lockReason)) << area.GetLockStatus().lockReason;
    auto quests = BattleMapData::GetInstance().GetDataInfos(area.id);
    // Stops the test here, because the list is dereferenced next.
    ASSERT_TRUE(quests) << area.id;
    for (const auto& quest : *quests) {
      std::string texts = quest->GetLockStatus().lockReason;
      // The texts of a quest are strung together and checked at once; the message then shows them
      // all, and the gap has to be found in it.
      for (size_t i = 0; i < quest->winType.size(); ++i) texts += quest->GetWinConditionInfo(i);
      for (size_t i = 0; i < quest->starType.size(); ++i) texts += quest->GetStarConditionInfo(i);
      EXPECT_TRUE(IsWhole(texts)) << texts;
    }
  }
}

TEST_F(CaptionsTest, WriteWhatThingsAreWorth) {
  AbilityStatus::ForDouble worth;
  worth.atk = 12;
  worth.criRate = 0.055;
  // Stats left at 0 are not listed. The rate is written as a percentage with its decimal, 0.055 as
  // 5.5%, and the names come from the language table.
  EXPECT_EQ(worth.GetAbilityString(), "Attack +12, Telling blows +5.5%");
  // The leading space belongs to the text, which is meant to follow something.
  EXPECT_EQ(Caption::GetAbilityEnhance(-3), " -3");
}

// Sort texts are compared letter by letter.
TEST_F(CaptionsTest, SortNumbersAsNumbers) {
  // Listed in the order the numbers have. As bare text 10 would come before 9, and 12 before 2.5.
  // The first number decides before the second, so 2.5 with 1 precedes 2.75 with 0. Two dates one
  // tick apart must still differ, so no digit of a large number may be lost.
  std::vector<std::string> keys = {
      SortKey(0, 3),
      SortKey(2.5, 1),
      SortKey(2.75, 0),
      SortKey(12, 9),
      SortKey(12, 10),
      SortKey(100000000.5, 0),
      SortKey(DateTime(2026, 12, 26).Ticks(), 0),
      SortKey(DateTime(2026, 12, 26).Ticks() + 1, 0),
      SortKey(DateTime::MaxValue.Ticks(), 0),
  };
  // greater_equal also finds equal neighbours, so the keys must rise strictly.
  EXPECT_EQ(std::adjacent_find(keys.begin(), keys.end(), std::greater_equal<>()), keys.end());
}

TEST_F(CaptionsTest, AreLentToLanguagesWithoutTheirOwn) {
  const auto& languages = LangMaintainData::GetInstance().GetTable();
  EXPECT_GE(languages.size(), 4U);
  for (const LangMaintainInformation& language : languages) {
    // The change has to take effect at once: the tag and the texts are asked for without loading
    // anything again.
    ClientConfig::Set("system_language", language.id);
    EXPECT_EQ(LangMaintainData::GetLangTag(), language.tag);
    for (const auto& [id, texts] : captions.Entries()) {
      // English steps in when the language has no entry for the id. An entry that is there but
      // empty stays empty.
      const Json* own = texts.Find(language.tag);
      EXPECT_EQ(Caption::Get(id), (own ? *own : texts["en"]).ToText());
    }
  }
}
