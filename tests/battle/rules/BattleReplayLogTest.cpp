/*
 * Pins the stored forms of battle replays and checks that they survive a round trip. Commands,
 * effects and settings become Base64 over fixed binary layouts, while the whole log is packed as
 * compressed JSON. The byte layouts are compared literally, so reordering or resizing a field
 * breaks these tests just as it would break texts stored earlier. The last test covers the static
 * battle cache, whose seed also takes part in reading masked integers.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "battle/rules/BattleReplayLog.h"
#include "battle/rules/lane/BattleSettings.h"
#include "core/files/Base64.h"
#include "core/files/GZip.h"

using RBattleSystem::Data::BattleSettings;

namespace {
// Turns the Base64 text back into bytes and prints two digits for each, so byte n starts at digit
// 2 * n.
std::string Hex(const std::string& text) {
  std::string hex;
  for (unsigned char byte : FromBase64(text)) {
    hex += "0123456789ABCDEF"[byte >> 4];
    hex += "0123456789ABCDEF"[byte & 15];
  }
  return hex;
}

TEST(RBattleReplayLogTest, CommandsTravelAs32Bytes) {
  RBattleReplayLogCommand command{
      .logIndex = 1, .uniqueActionID = 2, .time = 600, .type = 1, .param = 3};
  std::string text = command.ToDBString();
  EXPECT_EQ(text.size(), 44u);
  // Eight fields of four bytes, lowest byte first: the time of 600 is 0x258 and appears as
  // 58020000. The 32 bytes fill 11 groups of three, hence 44 characters.
  EXPECT_EQ(Hex(text), "0100000002000000000000005802000001000000030000000000000000000000");

  // The largest unsigned and a negative signed value show that both keep their sign through the
  // text.
  command.uniqueActionID = 4294967295u;
  command.value = -5;
  RBattleReplayLogCommand read;
  read.FromDBString(command.ToDBString());
  EXPECT_EQ(WriteJson(read), WriteJson(command));
}

TEST(RBattleReplayLogTest, EffectsTravelAs18Bytes) {
  RBattleReplayLogEffect effect{.ultLogIndex = 9, .type = 1, .isMiss = true, .value = -7};
  std::string text = effect.ToDBString();
  EXPECT_EQ(text.size(), 24u);
  // The two flags take one byte each and the other four fields four bytes, with no padding: 4 + 4
  // + 1 + 1 + 4 + 4 = 18.
  EXPECT_EQ(Hex(text), "09000000010000000100F9FFFFFF00000000");
  RBattleReplayLogEffect read;
  read.FromDBString(text);
  EXPECT_EQ(WriteJson(read), WriteJson(effect));
}

TEST(RBattleReplayLogTest, DamagedTextsAreRefused) {
  RBattleReplayLogCommand command;
  EXPECT_THROW(command.FromDBString("no Base64!"), std::invalid_argument);
  EXPECT_THROW(command.FromDBString(ToBase64(std::string(31, '\1'))), std::invalid_argument);
  // The text is valid Base64 but one byte short. Fields are filled while reading, so a command
  // whose read threw is already partly overwritten and should not be used.
  EXPECT_EQ(command.logIndex, 0x01010101);
}

TEST(BattleSettingsTest, TravelAsOneShortText) {
  BattleSettings settings;
  std::string text = settings.ToDBString();
  EXPECT_EQ(text.size(), 112u);
  std::string hex = Hex(text);
  EXPECT_EQ(hex.substr(0, 24), "E8030000C800000084030000");
  EXPECT_EQ(hex.substr(2 * 52, 16), "000000000000E03F");
  // These last 12 bytes start at byte 72, so the record has 84 bytes, which gives the 112
  // characters above.
  EXPECT_EQ(hex.substr(2 * 72), "F4010000000000000000E03F");

  // 0.1 has no exact binary form, so it comes back equal only if the full double is stored.
  settings.AddMPPerBeDamagedRate = 0.1;
  settings.WallPos = -1;
  BattleSettings read;
  read.FromDBString(settings.ToDBString());
  EXPECT_EQ(WriteJson(read), WriteJson(settings));
  EXPECT_THROW(read.FromDBString("AAAA"), std::invalid_argument);
}

TEST(BattleReplayLogTest, KeepsWhatStatsComeFrom) {
  UserInfo profile;
  profile.UID = "U1";
  profile.gender = Gender::MALE;
  profile.experience = 77;
  profile.guildSkills = {5, 6};
  profile.libraryAbility.hp = 12;
  profile.attribute["friend"] = 3;
  BattleReplayLog log;
  log.randomSeed = 9;
  log.userInfo->SetUserInfo(profile);
  log.commands.push_back({{"C1", {.NextSkillID = 101, .NextTarget = 2}}});

  std::string json = GZip::DecompressString(log.Pack());
  // The "friend" entry set above is left out of the log, while the fields checked further down are
  // kept.
  EXPECT_NE(json.find("\"attribute\":{}"), std::string::npos) << json;
  EXPECT_NE(json.find("\"enemyData\":null"), std::string::npos) << json;

  auto read = BattleReplayLog::Unpack(log.Pack());
  EXPECT_EQ(read->commands.at(0).Get("C1").NextSkillID, 101);
  UserInfo again = read->userInfo->ToUserInfo();
  EXPECT_EQ(again.UID, "U1");
  EXPECT_EQ(again.gender, Gender::MALE);
  EXPECT_EQ(again.experience, 77);
  EXPECT_EQ(again.guildSkills, profile.guildSkills);
  EXPECT_EQ(again.libraryAbility.hp, 12);
}

TEST(BattleDataCacheTest, ForgetsTheSettingButNotTheSeed) {
  BattleDataCache::randomSeed = 4711;
  BattleDataCache::SetType("playercpu");
  BattleDataCache::questID = 3;
  BattleDataCache::result = BATTLE_RESULT::WIN;
  BattleDataCache::battleReplayLog->randomSeed = 4711;
  MaskedInt hp = 500;
  EXPECT_TRUE(BattleDataCache::IsPvP());
  EXPECT_EQ(BattleDataCacheCopy().type, "playercpu");

  BattleDataCache::ClearSetting();
  EXPECT_EQ(BattleDataCache::type(), "normal");
  EXPECT_FALSE(BattleDataCache::IsPvP());
  EXPECT_EQ(BattleDataCache::questID, -1);
  // The log's own seed is cleared with the setting, unlike the seed of the cache.
  EXPECT_EQ(BattleDataCache::battleReplayLog->randomSeed, 0);
  EXPECT_EQ(BattleDataCache::result, BATTLE_RESULT::WIN);
  EXPECT_EQ(hp, 500);
  // A masked integer is read with the current seed, so changing the seed while one is alive
  // garbles its value. That is why clearing the setting must leave the seed alone.
  BattleDataCache::randomSeed = 0;
  EXPECT_NE(hp, 500);
  BattleDataCache::ClearLastCache();
  EXPECT_EQ(BattleDataCache::result, BATTLE_RESULT::NONE);
}
}  // namespace
