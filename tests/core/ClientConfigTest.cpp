/*
 * Checks how client settings are written, read back and replaced by their defaults. CoreTest gives
 * the tests a folder of their own and fresh process-wide objects, so the first access meets no
 * earlier files. Values go in through ClientConfig, or as raw text through LocalFileHandler where
 * a file has to be damaged. ForceReset then stands for a new start of the program before the
 * values are read again.
 */
#include "FullDisk.h"
#include "core/CoreTest.h"
#include "core/files/LocalFileHandler.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ProjectConfig.h"

namespace {
using Bool = ClientConfigKey::ForBool;
using Number = ClientConfigKey::ForNumber;

class ClientConfigTest : public CoreTest {
 protected:
  // Loading with enciphered off yields the text as it lies on disk, so a table read that way also
  // shows that its file is stored plain.
  template <typename T>
  static OrderedMap<std::string, T> FileOf(const std::string& name, bool enciphered) {
    OrderedMap<std::string, T> table;
    ReadJson(LocalFileHandler::instance().Load(name, enciphered), table);
    return table;
  }
};
}  // namespace

TEST_F(ClientConfigTest, WritesItsDefaultsAtTheFirstStart) {
  EXPECT_FALSE(ClientConfig::Get<bool>(Bool::battle_autoMode));
  EXPECT_TRUE(ClientConfig::Get<bool>(Bool::battle_autoNextQuest));
  // No Set comes before this, so the files hold nothing but defaults. Strings lie in plain text,
  // switches and numbers enciphered.
  EXPECT_EQ(FileOf<std::string>("clientSetting_string", false).size(), 2u);
  EXPECT_EQ(FileOf<bool>("clientSetting_bool", true).size(), 16u);
  auto numbers = FileOf<double>("clientSetting_number", true);
  EXPECT_EQ(numbers.size(), 4);
  // The table holds doubles, and 0.8f widens to about 0.800000012. The file must carry the float's
  // own value, as a plain 0.8 would not compare equal.
  EXPECT_EQ(numbers.Get("volumn_bgm"), 0.8f);
}

TEST_F(ClientConfigTest, KeepsValuesFromOneRunToTheNext) {
  EXPECT_TRUE(ClientConfig::Set("RadioCurrentBGM", "calm"));
  EXPECT_TRUE(ClientConfig::Set(Bool::battle_autoMode, true));
  EXPECT_TRUE(ClientConfig::Set(Number::volumn_bgm, 0.5f));
  ClientConfig::ForceReset();
  EXPECT_EQ(ClientConfig::Get<std::string>("RadioCurrentBGM"), "calm");
  EXPECT_TRUE(ClientConfig::Get<bool>(Bool::battle_autoMode));
  EXPECT_EQ(ClientConfig::Get<float>(Number::volumn_bgm), 0.5f);
  EXPECT_EQ(ClientConfig::Get<int>(Number::volumn_bgm), 0);
  EXPECT_EQ(ClientConfig::Get<int>("unknown"), 0);

  // A 64-bit integer is no type that Set takes: it answers false, logs once and leaves the number
  // at 0.
  EXPECT_FALSE(ClientConfig::Set("battle_speed", int64_t{3}));
  EXPECT_EQ(Logged("Non-implement type"), 1);
  EXPECT_EQ(ClientConfig::Get<int>(Number::battle_speed), 0);
}

TEST_F(ClientConfigTest, KeepsWhatFindsNoRoomForTheRun) {
  ClientConfig::Set(Number::system_language, 0);
  {
    // The 0 is stored while there is room, the 1 only while the disk is full, so reading 1 after
    // the reset means the value outlived a failed write.
    FullDisk full;
    ClientConfig::Set(Number::system_language, 1);
  }
  ClientConfig::ForceReset();
  EXPECT_EQ(ClientConfig::Get<int>(Number::system_language), 1);
}

TEST_F(ClientConfigTest, ReadsSwitchesOfOtherEditionsAsOff) {
  CorePorts::Current().hasClientInfo = [] { return true; };
  for (const char* key : {Bool::system_shadowMode, Bool::system_mosaicMode}) {
    ClientConfig::Set(key, true);
    EXPECT_FALSE(ClientConfig::Get<bool>(key)) << key;
  }
}

TEST_F(ClientConfigTest, ReturnsToTheDefaultsWhenAFileIsDamaged) {
  LocalFileHandler& files = LocalFileHandler::instance();
  // One damage for each layer: text that is no Base64, JSON that breaks off, and whole JSON that
  // is an array instead of an object.
  for (const std::string& damage :
       {std::string("no base64!"), Encipher("{\"volumn_bgm\":"), Encipher("[1]")}) {
    // Saved as plain because the text is already enciphered where it should be; otherwise it would
    // be enciphered twice.
    files.Save(damage, "clientSetting_number", false);
    ClientConfig::ForceReset();
    EXPECT_EQ(ClientConfig::Get<float>(Number::volumn_bgm), ProjectConfig::VOLUMN_BGM) << damage;
  }
}

TEST_F(ClientConfigTest, EmptiesReadableFilesAtTheTitle) {
  ClientConfig::Set(Bool::battle_autoMode, true);
  LocalFileHandler::instance().Save("{\"battle_autoMode\":true}", "clientSetting_bool", false);
  // A plain file alone would not do: Load enciphers one it meets and returns its text, so without
  // this call the switch could come back as true.
  ClientConfig::PreCheckFile();
  ClientConfig::ForceReset();
  EXPECT_FALSE(ClientConfig::Get<bool>(Bool::battle_autoMode));
}

TEST_F(ClientConfigTest, KnowsWhatWasSeenInThisDayWeekAndMonth) {
  struct Case {
    const char* date;
    bool day, week, month;
  };
  // It is Wednesday, 3 April.
  const Case cases[] = {{"2024-04-04", true, true, true},    {"2024-04-03", true, true, true},
                        {"2024-04-02", false, true, true},   {"2024-04-01", false, true, true},
                        {"2024-03-31", false, false, false}, {"", false, false, false},
                        {"yesterday", false, false, false}};
  // The second of April was yesterday, so the day fails, while the week, begun on Monday the
  // first, and the month still hold. Sunday, 31 March, misses all three. A date in the future
  // counts as seen, an empty or unreadable one does not.
  for (const Case& seen : cases) {
    ClientConfig::Set("seen", seen.date);
    EXPECT_EQ(ClientConfig::AlreadyWatched("seen"), seen.day) << seen.date;
    EXPECT_EQ(ClientConfig::AlreadyWatched("seen", EndTimeType::NextWeek), seen.week) << seen.date;
    EXPECT_EQ(ClientConfig::AlreadyWatched("seen", EndTimeType::NextMonth), seen.month)
        << seen.date;
  }
  EXPECT_FALSE(ClientConfig::AlreadyWatched("never"));
}

TEST_F(ClientConfigTest, KeepsTablesOfFeatures) {
  ClientConfig::CustomTable<int> teams;
  EXPECT_EQ(ClientConfig::CustomGet(teams, "teamTypeIndex", "normal"), 0);
  // Asking for an entry that is not there gives 0 and must not create the file; CustomSet does.
  EXPECT_FALSE(LocalFileHandler::instance().FileExsist("clientSetting_teamTypeIndex"));
  ClientConfig::CustomSet(teams, "teamTypeIndex", "normal", 2);
  // A second, empty table, so that the 2 can only come from the file and not from what teams holds
  // in memory.
  ClientConfig::CustomTable<int> read;
  EXPECT_EQ(ClientConfig::CustomGet(read, "teamTypeIndex", "normal"), 2);
}
