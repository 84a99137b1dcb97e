/*
 * Registers the table of potentials with its JSON file and looks up the records of one type, where
 * a type without records yields a warning and an empty list.
 */
#include "masterdata/cards/CardPotentialData.h"

REGISTER_TABLE(CardPotentialData, "CardPotential.json");

std::vector<RecordPtr<CardPotentialInformation>> CardPotentialData::GetDataInfosByType(
    int type) const {
  auto infos = GetGroup(type);
  if (infos.empty()) LogWarning("Missing CardPotential Type: " + std::to_string(type));
  return infos;
}
