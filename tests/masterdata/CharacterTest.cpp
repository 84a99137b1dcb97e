// The characters' profiles, stories and lines, and the small tables that go with them.
#include "core/CoreTest.h"
#include "core/settings/ConfigStringData.h"
#include "masterdata/AccountPort.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/cards/CharEventData.h"
#include "masterdata/cards/CharGossipData.h"
#include "masterdata/cards/CharLinesData.h"
#include "masterdata/lobby/ColorSettingData.h"
#include "masterdata/lobby/HelperData.h"
#include "masterdata/lobby/TagData.h"

// The tables know accounts only from afar.
struct UserInfo {};

namespace {
// Its address is what matters: GetStory takes it as the reader, and the port may name the same one
// as the player's own profile.
const UserInfo kProfile;

class CharacterTest : public CoreTest {
 protected:
  // The raw string needs the delimiter "json" because the age hint contains a parenthesis followed
  // by a quote, which would end a plain one.
  CharacterTest() {
    UseCaptions(R"json({
      "x_calendar_format_rco_0": {"en": "{0}/{1}"}, "x_calendar_format_rco_1": {"en": "{0} {1}"},
      "x_calendar_format_none": {"en": "unknown"}, "x_calendar_format_none2": {"en": "?"},
      "x_calendar_month_12": {"en": "December"},
      "2_lobby_system_Library_c_age_-1": {"en": "secret"},
      "2_lobby_system_Library_c_age_hint": {"en": " ({0})"},
      "x_HTMLlike_empty": {"en": "Nothing yet."},
      "x_HTMLlike_story_notReach_limit": {"en": "[limit {0}]"},
      "x_HTMLlike_story_notReach_rare": {"en": "[rare {0}]"},
      "2_lobby_character_story_unlock_condition_combine": {"en": ", "},
      "2_lobby_character_story_cantWatch_lv": {"en": "level {0}"},
      "2_lobby_character_story_cantWatch_kizuna": {"en": "{0} {1}"},
      "2_lobby_character_story_cantWatch_Own": {"en": "own her"},
      "ui_kizuna_cardType_0": {"en": "bond"},
      "2_lobby_character_story_tag_format": {"en": "/{0}"}})json");
  }
};
}  // namespace

TEST_F(CharacterTest, HaveBirthdays) {
  CharBaseData& characters = CharBaseData::GetInstance();
  // Id 2 comes twice, the second time without a birthday, and id 3 is born a day later. The test's
  // clock has to stand at the third of April for exactly one to be found.
  characters.SetDataInfo(R"([{"id": 2, "birthMonth": 4, "birthDay": 3}, {"id": 1}, {"id": 2},
                             {"id": 3, "birthMonth": 4, "birthDay": 4}])");
  auto today = characters.GetTodayBirthDayCharList();
  ASSERT_EQ(today.size(), 1u);
  EXPECT_EQ(today[0]->id, 2);
  // Emptying the table leaves the list of ids as it was. It has each id once, in the order of
  // first appearance.
  characters.SetDataInfo("");
  EXPECT_TRUE(characters.GetTable()->empty());
  EXPECT_EQ(characters.baseCharIDList(), (std::vector<int>{2, 1, 3}));

  // Type 0 writes figures, type 1 the month's caption and the day in Chinese numerals, so 31
  // becomes three, ten, one. If both parts are 0, type 1 gives a single caption; a lone 0 becomes
  // "?" there, but stays 0 as the day of type 0.
  const std::tuple<int, int, int, const char*> cases[] = {
      {0, 0, 0, "?/?"},   {0, 5, 0, "5/0"},     {1, 0, 0, "unknown"},  {1, 12, 0, "December ?"},
      {1, 0, 10, "? 拾"}, {1, 0, 12, "? 拾貳"}, {1, 0, 31, "? 參拾壹"}};
  for (const auto& [type, month, day, text] : cases) {
    EXPECT_EQ(CharBaseData::GetBirth(type, month, day), text);
  }
}

TEST_F(CharacterTest, TellTheirAge) {
  CharBaseInformation info;
  info.age = 19;
  EXPECT_EQ(info.GetAge(), "19");
  // An age of -1 is not printed but completes the id of a caption, here "secret". The hint follows
  // in the brackets of its own caption.
  info.age = -1;
  info.age_hint = {{"en", "older than the pier"}};
  EXPECT_EQ(info.GetAge(), "secret (older than the pier)");
}

TEST_F(CharacterTest, TellTheirStoryAsFarAsItIsEarned) {
  // The tags are made in two steps: "limit{0}" with 2 gives "limit2", which the start and end
  // formats turn into the opening and closing tag.
  ConfigStringData::GetInstance().SetDataInfo(R"([
    {"key": "x_HTMLlike_tagStart", "content": "<{0}>"},
    {"key": "x_HTMLlike_tagEnd", "content": "</{0}>"},
    {"key": "x_HTMLlike_story_limit", "content": "limit{0}"},
    {"key": "x_HTMLlike_story_rare", "content": "rare{0}"},
    {"key": "x_HTMLlike_story_month", "content": "month{0}"},
    {"key": "x_HTMLlike_story_day", "content": "day{0}"},
    {"key": "x_HTMLlike_story_genderFace", "content": "face{0}_{1}"},
    {"key": "x_HTMLlike_story_genderHair", "content": "hair{0}_{1}"}])");
  CharBaseInformation info;
  // Rarity 3 and two limit breaks decide which parts of the story below are open.
  Card card("a", 1, 3, 2, 0, 0);
  EXPECT_EQ(info.GetStory(&card), "Nothing yet.");

  info.info = {{"en", "<limit2>two</limit2><limit3>three</limit3><rare4>four</rare4>"}};
  // Without a card nothing is judged, and the text comes back with its tags.
  EXPECT_EQ(info.GetStory(nullptr), info.GetInfo());
  // A part that is earned loses its tags. One that is not is replaced whole by the caption with
  // the limit break or rarity it needs.
  EXPECT_EQ(info.GetStory(&card), "two[limit 3][rare 4]");

  // Parts that depend on the reader vanish without a hint when they do not fit: month4 and face0_2
  // leave nothing, as the avatar below is born in month 3.
  info.info = {{"en",
                "<name>: <month3>spring</month3><month4>showers</month4>"
                "<face1_2>eyes</face1_2><face0_2>no</face0_2><limit0>!</limit0>"}};
  AccountPort& account = AccountPort::Current();
  // The name looks like a part of the story on purpose. It must be put in after the tags are
  // resolved, or it would lose its own.
  account.avatar = [](const UserInfo&) {
    return AccountPort::Avatar{"u1", "<limit0>Rin</limit0>", Gender::MALE, 3, 9, 1, 0};
  };
  // Nobody's name is taken for a part of the story.
  EXPECT_EQ(info.GetStory(&card, &kProfile), "<limit0>Rin</limit0>: springeyes!");
  // Once the reader is the player himself, the text goes through storyText, and the name's place
  // is left in it for that function to fill.
  account.myProfile = [] { return &kProfile; };
  account.storyText = [](const std::string& text) { return "own " + text; };
  EXPECT_EQ(info.GetStory(&card, &kProfile), "own <name>: springeyes!");
}

TEST_F(CharacterTest, OpenStoriesOneByOne) {
  // Level 1 ends at 100 and level 2 at 300. Card 7 uses this curve for experience and bond alike,
  // so a bond of 150 is level 2.
  ExpCurveData::GetInstance().SetDataInfo(R"([{"curve": 1, "level": 1, "totalExperience": 100},
    {"curve": 1, "level": 2, "totalExperience": 300}])");
  CardData::GetInstance().SetDataInfo(R"([{"id": 7, "expCurve": 1, "kizunaCurve": 1}])");
  CharEventData& events = CharEventData::GetInstance();
  events.SetDataInfo(R"([{"id": 1, "cardID": 7, "level": 2, "kizuna": 150, "title": {"en": "Rain"}},
    {"id": 2, "cardID": 7}, {"id": 3, "cardID": 8}, {"id": 4, "cardID": 7, "isAdult": 1,
     "title": {"en": "Hidden"}}, {"id": 5, "cardID": 7, "ownItemID": 50}])");
  // Four events belong to card 7, but the adult one is left out of the list. Asked for by its id
  // it is still found, with an empty title.
  EXPECT_EQ(events.GetDataInfos(7).size(), 3u);
  // Event 2 is the one without a level, a bond or an item to ask for.
  EXPECT_EQ(events.GetStartedEvent(7)->id, 2);
  EXPECT_EQ(events.GetDataInfo(4)->GetTitle(), "");

  // An experience of 100 is just enough for level 2, so at first only the bond is lacking. With 99
  // below, the level fails instead.
  Card card("a", 7, 1, 0, 100, 0);
  auto rain = events.GetDataInfo(1);
  EXPECT_FALSE(rain->CanWatch(card));
  card.attribute["kizuna"] = 150;
  EXPECT_TRUE(rain->CanWatch(card));
  card.experience = 99;
  EXPECT_FALSE(rain->CanWatch(card));
  // The text names both conditions, although the card's bond of 150 is already enough. The 150 is
  // shown as the bond level it belongs to.
  EXPECT_EQ(rain->GetCannotWatchCondition(*CardData::GetInstance().GetDataInfo(7), &card, true),
            "level 2, bond 2");
  EXPECT_EQ(events.GetDataInfo(2)->GetCannotWatchCondition({}, nullptr, true), "own her");

  auto gift = events.GetDataInfo(5);
  // An item without a count is wanted once; -1 tells that no item is wanted.
  EXPECT_EQ(gift->GetOwnItemCount(), 1);
  EXPECT_EQ(events.GetDataInfo(2)->GetOwnItemCount(), -1);
  EXPECT_TRUE(events.GetDataInfo(2)->CanWatch(card));
  // As long as the port has no amount function, the player counts as owning none of the item.
  EXPECT_FALSE(gift->CanWatch(card));
  AccountPort::Current().amount = [](int id) { return id == 50 ? 1 : 0; };
  EXPECT_TRUE(gift->CanWatch(card));
}

TEST_F(CharacterTest, SpeakBySituation) {
  CharLinesData& lines = CharLinesData::GetInstance();
  lines.SetDataInfo(R"([{"id": 1, "type": 4, "param1": 7}, {"id": 1, "type": 3, "voice": "hm"},
                        {"id": 2, "type": 4}, {"id": 1, "type": 4, "param1": 8}])");
  // The lines are those of this character and situation, in the order of the table. The line of
  // character 2 is left out.
  auto found = lines.GetDataInfo(1, VoiceSituation::home_time);
  ASSERT_EQ(found.size(), 2u);
  EXPECT_EQ(found[1]->param1, 8);
  // A line without a voice takes the situation's name and the number passed in. A voice of its own
  // goes first, and then the number is not used.
  EXPECT_EQ(found[0]->GetVoiceAssetName(0), "home_time_0");
  EXPECT_EQ(lines.GetDataInfo(VoiceSituation::home)[0]->GetVoiceAssetName(0), "hm");
  CharLinesInformation last;
  last.type = VoiceSituation::crafting_successful;
  EXPECT_EQ(last.GetVoiceAssetName(2), "crafting_successful_2");
  // The name is put into small letters, which shows only with an enumerator that has a capital.
  last.type = VoiceSituation::beenAttacked;
  EXPECT_EQ(last.GetVoiceAssetName(1), "beenattacked_1");
}

TEST_F(CharacterTest, CarryTags) {
  TagData& tags = TagData::GetInstance();
  tags.SetDataInfo(R"([{"id": 1, "usage": [2], "name": {"en": "storm"}},
    {"id": 2, "isVisible": true, "usage": [1, 2], "name": {"en": "sea"}},
    {"id": 3, "isVisible": true, "name": {"en": "pier"}}])");
  // Tag 1 is not visible and is skipped. The format is applied to each further name but not to the
  // first, so nothing stands before "sea", which comes first although 3 was asked for first.
  EXPECT_EQ(tags.GetNameListByTagList(std::vector<int>{3, 1, 2}), "sea/pier");
  EXPECT_EQ(tags.GetNameListByTagList(std::vector<int>{3, 2}, "+{0}"), "sea+pier");
  EXPECT_EQ(tags.GetTagIDByUsage(TagData::Usage::Story), std::vector<int>{2});
  // With false the hidden tag 1 is found as well, since it has the same usage.
  EXPECT_EQ(tags.GetDataInfoByUsage(TagData::Usage::Story, false).size(), 2u);
  // The vector starts with an entry to show that the call clears it even when it finds nothing.
  std::vector<int> warnings{1};
  EXPECT_FALSE(tags.ContainWarningTag({1, 2}, warnings));
  EXPECT_TRUE(warnings.empty());

  // The rate is the number after the first multiplication sign, with spaces skipped. No sign at
  // all gives -1, and a sign without a number gives 0.
  const std::pair<const char*, double> cases[] = {
      {"Damage to beasts", -1}, {"Damage to beasts ×1.5", 1.5}, {"× 2 ×3", 2}, {"Damage ×much", 0}};
  for (const auto& [text, rate] : cases) {
    TagInformation tag;
    tag.info = {{"en", text}};
    EXPECT_EQ(tag.GetKillerRate(), rate) << text;
  }
}

TEST_F(CharacterTest, HaveColoursAndPages) {
  ColorSettingData::GetInstance().SetDataInfo(R"([{"id": 1, "red": 255, "green": 128}])");
  // Each part is divided by 255, a missing blue is 0 and the colour is opaque. An unknown id gives
  // zeros throughout, alpha included, and one message.
  EXPECT_EQ(ColorSettingData::GetInstance().GetFlagColor(1), (Color{1, 128 / 255.0f, 0, 1}));
  EXPECT_EQ(ColorSettingData::GetInstance().GetFlagColor(2), (Color{0, 0, 0, 0}));
  EXPECT_EQ(Logged("Missing ColorSettingData Information, id(2)"), 1);

  HelperData& pages = HelperData::GetInstance();
  // Flag and index find a page together, so several pages may share a flag.
  pages.SetDataInfo(R"([{"flag": "quest", "index": 1}, {"flag": "card", "index": 0},
                        {"flag": "quest", "index": 2, "bannerAsset": "map"}])");
  EXPECT_EQ(pages.GetDataInfos("quest").size(), 2u);
  EXPECT_EQ(pages.GetDataInfo("quest", 2)->GetBanner().bannerAsset, "map");
  EXPECT_EQ(pages.GetDataInfo("quest", 3), nullptr);

  CharGossipData& gossip = CharGossipData::GetInstance();
  gossip.SetDataInfo(R"([{"cardID": 1, "counter": 0, "eventName": "tea"}])");
  // The same record is found by card and counter or by the name of its event.
  EXPECT_EQ(gossip.GetDataInfo(1, 0), gossip.GetDataInfo("tea"));
  EXPECT_EQ(gossip.GetDataInfo(1, 1), nullptr);
}
