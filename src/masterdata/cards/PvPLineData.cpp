/*
 * Gives the speaker's name and the words of an arena line in the language that LanguageLoader
 * provides.
 */
#include "masterdata/cards/PvPLineData.h"

#include "core/texts/LanguageLoader.h"

REGISTER_TABLE(PvPLineData, "PvPLine.json");

std::string PvPLineInformation::GetName() const {
  return LanguageLoader::GetInstance().GetCaption(name);
}

std::string PvPLineInformation::GetDialogue() const {
  return LanguageLoader::GetInstance().GetCaption(dialogue);
}
