/*
 * Answers how many points of a kind the player has and how many a refill brings, and finds the
 * record for a kind. Callers fetch a record from the table by key or by type, then ask it with the
 * quest at hand. Balances come from the current account or from the quest's remaining plays;
 * nothing is stored here.
 */
#include "masterdata/quests/DefPointData.h"

#include "core/texts/LanguageLoader.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "masterdata/AccountPort.h"
#include "masterdata/EnumName.h"
#include "masterdata/quests/BattleMapInformation.h"

REGISTER_TABLE(DefPointData, "DefPoint.json");

namespace {
using Type = DefPointInformation::Type;
constexpr std::pair<Type, std::string_view> kNames[] = {
    {Type::none, "none"},
    {Type::ap, "ap"},
    {Type::tp_castle, "tp_castle"},
    {Type::tp_playercpu, "tp_playercpu"},
    {Type::tp_player3v3, "tp_player3v3"},
    {Type::sp_battletimes, "sp_battletimes"},
    {Type::sp_randomgoods, "sp_randomgoods"},
    {Type::sp_playercpulist, "sp_playercpulist"},
    {Type::sp_knightcontribute, "sp_knightcontribute"},
    {Type::sp_player3v3list, "sp_player3v3list"},
    {Type::sp_battleareatimes, "sp_battleareatimes"},
    {Type::sp_quickidlegame, "sp_quickidlegame"},
    {Type::sp_social_gift, "sp_social_gift"}};

int Missing(std::string_view reason) {
  LogError(reason);
  return -1;
}
}  // namespace

// Without parameters this is the bare `playLogKey`. The order of the parameters matters, as 5, 2
// and 2, 5 give different keys.
std::string DefPointInformation::GetPlayLogKey(const std::vector<int>& params) const {
  std::string key = playLogKey;
  for (int param : params) key += '_' + std::to_string(param);
  return key;
}

// Profile points ignore the quest, which may then be null; only sp_battletimes needs it.
int DefPointInformation::GetPointByInfo(const BattleMapInformation* questInfo) const {
  if (isPoint) return SaturatingCast<int>(AccountPort::Current().point(key));
  if (key != "sp_battletimes") return Missing("Didn't maintain this key.");
  return questInfo ? questInfo->RestDailyTimes() : Missing("questInfo is null.");
}

// A `consume_times` of -1 is replaced by the quest's play limit. Without a quest the -1 itself
// comes back, so callers must be ready for it.
int DefPointInformation::GetRecoverPointByInfo(const BattleMapInformation* questInfo) const {
  return consume_times == -1 && questInfo ? questInfo->GetPlayLogLimit() : consume_times;
}

std::string DefPointInformation::GetActionName() const {
  return LanguageLoader::GetInstance().GetCaption(actionName);
}

RecordPtr<DefPointInformation> DefPointData::GetDataInfo(std::string_view key) const {
  auto found = FindFirst([key](const Information& point) { return point.key == key; });
  if (!found) LogWarning(Format("Missing DefPointData Information. key:{0}", key));
  return found;
}

// The enum's value is the record's id: `ap` looks up record 1. The names above serve only the
// warning.
RecordPtr<DefPointInformation> DefPointData::GetDataInfo(Type type) const {
  auto found = Find(static_cast<int>(type));
  if (!found) {
    LogWarning(Format("Missing DefPointData Information. type:{0}", NameOf(kNames, type)));
  }
  return found;
}
