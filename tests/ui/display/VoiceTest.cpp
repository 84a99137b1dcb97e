// What the characters say, and when.
#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "engine/sound/AudioSource.h"
#include "masterdata/AccountPort.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CharBaseData.h"
#include "ui/display/DisplayTest.h"
#include "ui/display/audio/CVManager.h"
#include "ui/display/audio/RareVoice.h"
#include "ui/display/audio/VoiceLines.h"

namespace {
using Type = CVManager::Type;

// A card of character 1 speaks the lines of set 10. The birthdays are in April.
class VoiceTest : public DisplayTest {
 protected:
  // Card 10901 brings a line set and a voice bundle of its own, 10902 gives the player a second
  // character whose birthday can be noticed, and 10903 names neither a dialog nor a character, so
  // there is nothing for it to say.
  VoiceTest() {
    Fill("Card", R"([{"id": 10901, "originIDBind": 1, "dialog": 10, "cv": "cv/wenna"},
                     {"id": 10902, "originIDBind": 2, "dialog": 11, "order": 1},
                     {"id": 10903, "isMain": true}])");
    Fill("CharBase", R"([{"id": 1, "birthMonth": 4, "birthDay": 1},
                         {"id": 2, "birthMonth": 4, "birthDay": 2}])");
  }
  // Builds one entry of the CharLines table, with the type written as its number. What is passed
  // as `more` goes in as it stands, so it has to begin with a comma. The entry ends with a comma
  // too, which lets the callers simply add entries together.
  static std::string Line(int id, Type type, const std::string& text,
                          const std::string& more = "") {
    return R"({"id": )" + std::to_string(id) + R"(, "type": )" +
           std::to_string(static_cast<int>(type)) + R"(, "lines": {"en": ")" + text + R"("})" +
           more + "},";
  }
  // The comma after the last entry is overwritten by the closing bracket. At least one entry is
  // therefore needed, as an empty string has no last character.
  static void SetLines(std::string lines) {
    lines.back() = ']';
    Fill("CharLines", "[" + lines);
  }
  // The lines are chosen by the server's clock, so this is all it takes to move a test to another
  // day or hour. The month stays April 2024, where the birthdays are.
  static void SetTime(int day, int hour) {
    CorePorts::Current().serverTime = [day, hour] { return DateTime(2024, 4, day, hour); };
  }

  // Keeps the order of the lines, so the tests check the order as well as the choice.
  static std::string Texts(const VoiceLines::Lines& lines) {
    std::string texts;
    for (const auto& line : lines) texts += (texts.empty() ? "" : ", ") + line->GetLines();
    return texts;
  }
  // Gets the card's own home lines from the table and lets VoiceLines add to them or replace them.
  // The table is asked anew on each call, but which birthday has been greeted is remembered
  // between calls.
  static std::string AtHome(const std::string& season = "") {
    auto home = CharLinesData::GetInstance().GetDataInfo(10901, Type::home);
    return Texts(VoiceLines::AtHome(*CardData::GetInstance().Find(10901), home, season));
  }

  CVManager& voices = CVManager::GetManager();
};

TEST_F(VoiceTest, HourLinesLastUntilTheNextOneBegins) {
  SetLines(Line(10901, Type::home, "home") + Line(10, Type::home_time, "six", R"(, "param1": 6)") +
           Line(10, Type::home_time, "noon", R"(, "param1": 12)") +
           Line(10, Type::home_time, "also noon", R"(, "param1": 12)") +
           Line(10, Type::home_time, "night", R"(, "param1": 18)"));
  // A line holds from its hour until a later one takes over: at 11 the line of 6 still counts,
  // while at 12 both lines of noon replace it. At 5 nothing has begun yet, and the night line of
  // the day before is not carried over.
  const std::pair<int, const char*> cases[] = {
      {5, "home"}, {11, "home, six"}, {12, "home, noon, also noon"}, {23, "home, night"}};
  for (auto [hour, lines] : cases) {
    SetTime(10, hour);
    EXPECT_EQ(AtHome(), lines) << hour;
  }
}

TEST_F(VoiceTest, SeasonLinesComeWithTheirSeason) {
  SetLines(Line(10901, Type::home, "home") + Line(10, Type::home_sp, "spring"));
  SetTime(10, 12);
  // The clock stands at noon on 10 April, inside this season and before the one tried next.
  EXPECT_EQ(AtHome(R"({"dateBegin": "2024/4/1 00:00", "dateEnd": "2024/5/1 00:00"})"),
            "home, spring");
  EXPECT_EQ(AtHome(R"({"dateBegin": "2024/5/1 00:00", "dateEnd": "2024/6/1 00:00"})"), "home");
  // A season without an end counts as no season, and so does text that is not JSON. Neither may
  // cost the player the ordinary line.
  EXPECT_EQ(AtHome(R"({"dateBegin": "2024/4/1 00:00"})"), "home");
  EXPECT_EQ(AtHome("{"), "home");
  // Both unusable seasons together leave a single message.
  EXPECT_EQ(Logged("home sp time parse error: "), 1);
}

TEST_F(VoiceTest, ABirthdayIsAllThatCountsOnceOnThatDay) {
  SetLines(Line(10901, Type::home, "home") + Line(10, Type::birthday_toSelf, "mine") +
           Line(10, Type::birthday_toMain, "yours") +
           Line(10, Type::birthday_toOther, "hers", R"(, "param1": 2)"));
  // The three birthdays fall on three days: character 1, who is speaking, on the 1st, character 2
  // on the 2nd and the player on the 3rd. The line for another's birthday names character 2 in
  // param1, and the player holds her card 10902.
  account.myProfile = Read<UserInfo>(R"({"birthMonth": 4, "birthDay": 3})");
  account.myCards = ReadList<::Card>(R"([{"assetID": "a", "id": 10902}])");
  const std::tuple<int, const char*, const char*> cases[] = {
      {1, "mine", "home, mine"}, {2, "hers", "home, hers"}, {3, "yours", "home, yours"}};
  for (auto [day, first, later] : cases) {
    // Where the device is, another day may have begun.
    SetTime(day, 20);
    // The first call of the day gives the birthday line alone. The second finds it already said
    // and puts it behind the home line, so the order of these two calls matters.
    EXPECT_EQ(AtHome(), first) << day;
    EXPECT_EQ(AtHome(), later) << day;
  }
  SetTime(4, 0);
  EXPECT_EQ(AtHome(), "home");
  // New papers bear the day on which they are made.
  SetTime(3, 20);
  // The 3rd was greeted above, so without this date the answer would be "home, yours". An account
  // made on that very day is not congratulated.
  account.myProfile->createdAt = DateTime(2024, 4, 3, 1);
  EXPECT_EQ(AtHome(), "home");
}

TEST_F(VoiceTest, SpeaksOfWhatWasMade) {
  SetLines(Line(10, Type::crafting_successful, "general") +
           Line(10, Type::crafting_successful, "bread", R"(, "paramList": [7, 8])") +
           Line(10, Type::crafting_successful, "soup", R"(, "paramList": [9])"));
  auto lines = CharLinesData::GetInstance().GetDataInfo(10, Type::crafting_successful);
  // One matching product is enough: 8 is in the list of bread and 9 in that of soup, so both lines
  // come, in table order. The line without a list is used only when no other fits, as for 1 or for
  // nothing made.
  const std::pair<std::vector<int>, const char*> cases[] = {
      {{8, 9}, "bread, soup"}, {{8}, "bread"}, {{1}, "general"}, {{}, "general"}};
  for (const auto& [made, expected] : cases) {
    EXPECT_EQ(Texts(VoiceLines::AfterCrafting(lines, made)), expected);
  }
}

TEST_F(VoiceTest, PlaysTheVoiceOfTheLine) {
  // The ids stand for three sources: the card itself, the line set 10 that the card points to, and
  // 500, for which there is no card at all.
  SetLines(Line(10901, Type::attack, "Ha!", R"(, "face": "angry", "voice": "attack")") +
           Line(10, Type::stage, "Hello.", R"(, "voice": "greeting")") +
           Line(500, Type::enter_task, "Tasks!", R"(, "voice": "glad", "cvBundle": "cv/omara")") +
           Line(500, Type::cv, "Silence.", R"(, "voice": "nothing")"));
  CVManager::Line line = voices.PlayCV(10901, Type::attack);
  EXPECT_EQ(line.text, "Ha!");
  EXPECT_EQ(line.faceID, "angry");
  EXPECT_FLOAT_EQ(line.endSec, FileManager::LoadCV("cv/wenna", "attack")->Length());
  EXPECT_TRUE(CVManager::IsSpeaking());
  // A tenth of a second more than the clip lasts, so that it has surely ended.
  Play(line.endSec + 0.1f);
  EXPECT_FALSE(CVManager::IsSpeaking());

  // Neither the card nor its set has a home line in this table, so the stage line of set 10 is
  // taken instead.
  EXPECT_EQ(voices.PlayCV(10901, Type::home).text, "Hello.") << "for want of lines at home";
  // Without a card there is no voice bundle to fall back on, so the line has to name its own.
  EXPECT_GT(voices.PlayCV(500, Type::enter_task).endSec, 0) << "who has no card";
  // This line names a voice but no bundle. The text is still given, with a length of 0 because
  // nothing is played.
  line = voices.PlayCV(500, Type::cv);
  EXPECT_EQ(line.text, "Silence.");
  EXPECT_EQ(line.endSec, 0);

  log.clear();
  // Having nothing to say at home is normal and stays out of the log. Another type without a line,
  // such as `failed` below, is reported.
  EXPECT_EQ(voices.PlayCV(10903, Type::home).text, "");
  EXPECT_EQ(voices.PlayCV(500, Type::home).text, "");
  EXPECT_TRUE(log.empty());
  EXPECT_EQ(voices.PlayCV(500, Type::failed).text, "");
  EXPECT_EQ(Logged("Didn't match any type at id:500 type:failed."), 1);
}

TEST_F(VoiceTest, FollowsThePlayersVolumeAndNoOther) {
  // A low listener volume, which would show at once if the voice source took it into account.
  AudioSource::SetListenerVolume(0.2f);
  EXPECT_TRUE(voices.GetAudioSource()->IgnoresListenerVolume());
  EXPECT_FLOAT_EQ(voices.getVolume(), 1);
  ClientConfig::Set("volumn_cv", 0.4f);
  // The new setting is taken over by this call.
  voices.RefreshVolume();
  EXPECT_FLOAT_EQ(voices.getVolume(), 0.4f);
}

TEST_F(VoiceTest, ARareVoiceStaysUntilItIsRead) {
  auto& voice = root.Add<RareVoice>();
  voice.Setup(2, "Oh!");
  // Together the two steps come to 4.1 seconds, so the voice has to end between 3.9 and 4.1.
  Play(3.9f);
  EXPECT_FALSE(voice.IsFinished);
  Play(0.2f);
  EXPECT_TRUE(voice.IsFinished);
}
}  // namespace
