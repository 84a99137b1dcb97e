/*
 * Finds the lines that characters speak in a situation, either within one line set or across all
 * sets, and names the voice that goes with them. NameOf turns the situation's number into the text
 * from which GetVoiceAssetName builds a default name.
 */
#include "masterdata/cards/CharLinesData.h"

#include <algorithm>

#include "core/texts/LanguageLoader.h"

REGISTER_TABLE(CharLinesData, "CharLines.json");

namespace {
// As the voices are named, by the number of the situation.
// clang-format off
constexpr std::string_view kSituationNames[] = {
    "", "stage", "attack", "home", "home_time", "home_sp",
    "birthday_tomain", "birthday_toself", "birthday_toother", "",
    "beenattacked", "beenhelped", "failed", "cv",
    "enter_character_list", "enter_gacha", "enter_gacha_with_timelimit", "enter_rune",
    "enter_task", "enter_battle_menu", "enter_crafting",
    "crafting_failed", "crafting_almost", "crafting_successful"};
// clang-format on

}  // namespace

// The number is the index into the name list, so the list must keep the order of VoiceSituation,
// with an empty text at each gap. 4 gives "home_time"; 9 is a gap and 24 is past the end, so they
// give "9" and "24".
std::string NameOf(VoiceSituation situation) {
  size_t number = static_cast<size_t>(situation);
  bool isKnown = number < std::size(kSituationNames) && !kSituationNames[number].empty();
  return isKnown ? std::string(kSituationNames[number]) : std::to_string(number);
}

std::string CharLinesInformation::GetLines() const {
  return LanguageLoader::GetInstance().GetCaption(lines);
}

std::string CharLinesInformation::GetVoiceAssetName(int index) const {
  // A written voice is used unchanged and the index is then ignored.
  return voice.empty() ? NameOf(type) + "_" + std::to_string(index) : voice;
}

CharLinesData::Infos CharLinesData::GetDataInfo(int id, VoiceSituation type) const {
  Infos infos = GetGroup(id);
  std::erase_if(infos, [type](const auto& info) { return info->type != type; });
  return infos;
}

CharLinesData::Infos CharLinesData::GetDataInfo(VoiceSituation type) const {
  return FindAll([type](const CharLinesInformation& info) { return info.type == type; });
}
