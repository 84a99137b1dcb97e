// What the characters say, by the situation that makes them speak.
#pragma once

#include <string>
#include <vector>

#include "core/LanguageTable.h"
#include "masterdata/GroupedTable.h"

// The voice player knows it as CVManager::Type.
enum class VoiceSituation {
  stage = 1,
  attack = 2,
  home = 3,
  home_time = 4,
  home_sp = 5,
  birthday_toMain = 6,
  birthday_toSelf = 7,
  birthday_toOther = 8,
  beenAttacked = 10,
  beenHelped = 11,
  failed = 12,
  cv = 13,
  enter_character_list = 14,
  enter_gacha = 15,
  enter_gacha_with_timeLimit = 16,
  enter_rune = 17,
  enter_task = 18,
  enter_battle_menu = 19,
  enter_crafting = 20,
  crafting_failed = 21,
  crafting_almost = 22,
  crafting_successful = 23,
};

struct CharLinesInformation {
  std::string GetLines() const;
  // The voice, or by default one named for the situation and the index: "home_time_0".
  std::string GetVoiceAssetName(int index) const;

  // The line set, which cards name in their `dialog`.
  int id = 0;
  VoiceSituation type{};
  // What these mean depends on the situation, such as the hour of the day of a `home_time` line.
  int param1 = 0;
  std::vector<int> paramList;
  LanguageTable lines;
  std::string face;
  std::vector<std::string> faceanimate;
  std::string voice;
  // The package of the voice where the speaking card has none.
  std::string cvBundle;
  FIELDS(CharLinesInformation, void, id, type, param1, paramList, lines, face, faceanimate, voice,
         cvBundle)
};

class CharLinesData : public GroupedTable<CharLinesInformation, int> {
 public:
  static CharLinesData& GetInstance() { return Singleton<CharLinesData>(); }
  CharLinesData()
      : GroupedTable("CharLines", [](const CharLinesInformation& info) { return info.id; }) {}

  using Infos = std::vector<RecordPtr<CharLinesInformation>>;
  Infos GetDataInfo(int id, VoiceSituation type) const;
  Infos GetDataInfo(VoiceSituation type) const;
};
