// What the characters say, by the situation that makes them speak.
#pragma once

#include <string>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "masterdata/GroupedTable.h"
#include "masterdata/cards/VoiceSituation.h"

// As the voices are named.
std::string NameOf(VoiceSituation situation);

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
