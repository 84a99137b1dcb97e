/*
 * Finds flag parts by walking the table in file order, either one by id and type or all of a type.
 */
#include "masterdata/account/KnightFlagData.h"

#include "engine/values/TextFormat.h"
#include "masterdata/EnumName.h"

REGISTER_TABLE(KnightFlagData, "KnightFlag.json");

namespace {
constexpr std::pair<KnightFlagType, std::string_view> kNames[] = {
    {KnightFlagType::main, "main"}, {KnightFlagType::background, "background"}};
}

// The lookup by id alone keeps just the first record of an id, so an emblem and a background that
// share one are told apart here by type.
RecordPtr<KnightFlagInformation> KnightFlagData::GetDataInfo(int id, KnightFlagType type) const {
  auto found =
      FindFirst([&](const Information& part) { return part.id == id && part.type == type; });
  if (!found) {
    LogWarning(
        Format("Missing KnightFlagData Information, id({0}), type({1})", id, NameOf(kNames, type)));
  }
  return found;
}

std::vector<RecordPtr<KnightFlagInformation>> KnightFlagData::GetDataInfos(
    KnightFlagType type) const {
  return FindAll([type](const Information& part) { return part.type == type; });
}
