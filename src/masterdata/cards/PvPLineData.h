// What the operator says to arena battles.
#pragma once

#include <string>

#include "core/texts/LanguageTable.h"
#include "masterdata/Table.h"

struct PvPLineInformation {
  std::string GetName() const;
  std::string GetDialogue() const;

  // What happened in the battle, such as "heal".
  std::string dialogueType;
  LanguageTable name, dialogue;
  // The sprite of the speaker's face, and the voice.
  std::string face, cv;
  FIELDS(PvPLineInformation, void, dialogueType, name, dialogue, face, cv)
};

class PvPLineData : public Table<PvPLineInformation> {
 public:
  static PvPLineData& GetInstance() { return Singleton<PvPLineData>(); }
  PvPLineData() : Table("PvPLine") {}
};
