/*
 * Registers the PvP line table and resolves a record's name and dialogue to captions through
 * LanguageLoader.
 */
#include "masterdata/PvPLineData.h"

#include "core/LanguageLoader.h"

REGISTER_TABLE(PvPLineData, "PvPLine.json");

std::string PvPLineInformation::GetName() const {
  return LanguageLoader::GetInstance().GetCaption(name);
}

std::string PvPLineInformation::GetDialogue() const {
  return LanguageLoader::GetInstance().GetCaption(dialogue);
}
