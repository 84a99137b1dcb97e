/*
 * Lets a Lua script read and change a battle. OpenLib stores the field's address in Lua's
 * registry, from where the functions fetch it, and leaves their table on the stack. Scripts name
 * units by key; a key that finds nobody gives an empty table, -1 or no change instead of an error.
 * GetAllMember has to run before each call into the script: it clears the global `members`, which
 * is then filled at its first read or just before a change, so that it tells how things stood when
 * the call began.
 */
#include "battle/classic/script/BattleUtility.h"

#include <algorithm>
#include <functional>
#include <lua.hpp>
#include <string_view>
#include <vector>

#include "battle/classic/TurnField.h"
#include "battle/classic/script/LuaSandbox.h"
#include "engine/values/Rounding.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/skills/BuffData.h"

namespace {
// Their addresses are keys of Lua's registry.
const char kFieldKey = 0, kGlobalsMetatableKey = 1;
constexpr char kMembers[] = "members";
constexpr int kEitherTeam = -1;

// Null when OpenLib was given no field. Functions that use the result unchecked have found a unit
// first, which proves that there is a field.
TurnField* FieldOf(lua_State* lua) {
  lua_rawgetp(lua, LUA_REGISTRYINDEX, &kFieldKey);
  auto* field = static_cast<TurnField*>(lua_touserdata(lua, -1));
  lua_pop(lua, 1);
  return field;
}

int Int(lua_State* lua, int argument) { return LuaSandbox::CheckInt(lua, argument); }

// On the field, living or not; else null.
TurnUnit* UnitAt(lua_State* lua, int argument) {
  const UnitKey key = Int(lua, argument);
  const TurnField* field = FieldOf(lua);
  return field ? field->FindOnField(key) : nullptr;
}

// Works on a copy of the field's list, so erasing those who no longer fight leaves the field
// itself alone.
TurnField::Units Fighters(lua_State* lua) {
  const TurnField* field = FieldOf(lua);
  TurnField::Units units = field ? field->ListUnitData : TurnField::Units();
  std::erase_if(units, [](const TurnUnit* unit) { return !unit->IsFighting(); });
  return units;
}

TurnField::Units TeamAt(lua_State* lua, int argument) {
  // Read before the list is built, so a wrong argument raises its Lua error while there is no
  // vector yet.
  const int team = Int(lua, argument);
  TurnField::Units units = Fighters(lua);
  std::erase_if(units, [team](const TurnUnit* unit) { return unit->Team != team; });
  return units;
}

int Answer(lua_State* lua, int value) {
  lua_pushinteger(lua, value);
  return 1;
}

// Those that only set a global, or change the battle, answer their last argument.
constexpr int kLastArgument = 1;

// ---- Records

void Set(lua_State* lua, const char* name, double value) {
  lua_pushnumber(lua, value);
  lua_setfield(lua, -2, name);
}

// `push` must leave exactly one value on the stack, which lua_rawseti takes off again. Lua lists
// begin at 1, hence the increment before use.
template <typename Entry, typename Push>
void PushList(lua_State* lua, const std::vector<Entry>& entries, Push push) {
  lua_createtable(lua, static_cast<int>(entries.size()), 0);
  int index = 0;
  for (const Entry& entry : entries) {
    push(lua, entry);
    lua_rawseti(lua, -2, ++index);
  }
}

void PushUnit(lua_State* lua, const TurnUnit* unit) {
  // With an empty table a script that asks for a missing unit's `hp` reads nil; indexing nil
  // itself would be an error.
  if (!unit) return lua_newtable(lua);
  // Room for 12 plain numbers, 2 lists and 9 rates. Raise it with every field that is added, or
  // the table has to grow while it is filled.
  constexpr int kFields = 23;
  lua_createtable(lua, 0, kFields);
  const auto stat = [lua](const char* name, double value) {
    Set(lua, name, SaturatingCast<int>(value));
  };
  // Scripts see rates as percentages: 0.25 becomes 25.
  const auto percent = [lua](const char* name, double rate) {
    Set(lua, name, rate == 0 ? 0 : RoundHalfEven(rate * 100, 2));
  };
  const auto list = [&](const char* name, std::vector<int> CardInformation::*numbers) {
    static const std::vector<int> none;
    // A unit without card information gets empty lists, so scripts can loop over them in any case.
    PushList(lua, unit->infoRef ? (*unit->infoRef).*numbers : none, lua_pushinteger);
    lua_setfield(lua, -2, name);
  };
  stat("hp", unit->hp);
  stat("maxHp", unit->maxHp);
  stat("sp", unit->mp);
  stat("mag", unit->final_mag());
  stat("atk", unit->final_atk());
  stat("agi", unit->final_agi());
  stat("def", unit->final_def());
  stat("mdef", unit->final_mdef());
  stat("id", unit->id);
  stat("hash", unit->Key());
  stat("team", unit->Team);
  stat("elem", unit->elem);
  list("tag", &CardInformation::tag);
  list("equipmentType", &CardInformation::equipmentType);
  percent("criRate", unit->final_cri_rate());
  percent("criRateReduce", unit->final_cri_rate_reduce());
  percent("criDamageRate", unit->final_cri_dmg_rate());
  percent("criDamageRateReduce", unit->final_cri_dmg_reduce());
  percent("skillPowerRate", unit->final_skill_power());
  percent("skillPowerRateReduce", unit->final_skill_power_reduce());
  percent("damageReduceRate", unit->final_damage_reduce_rate());
  percent("damageReduceRateReduce", unit->final_damage_reduce_rate_reduce());
  percent("penetrationReduce", unit->final_penetration_reduce_rate());
}

void PushBuff(lua_State* lua, const Buff& buff) {
  lua_createtable(lua, 0, 5);
  Set(lua, "buffID", buff.BuffID);
  Set(lua, "turn", buff.record->turn);
  Set(lua, "maxStack", buff.record->maxStack);
  Set(lua, "stack", buff.Stack);
  Set(lua, "leftTurn", buff.LeftTurn);
}

// ---- `members`. Making it costs more than all the rest of an action, and most calls never look at
// it. So it is made when it is first read, or before the script changes anything that it tells.

void SettleMembers(lua_State* lua) {
  // Access is raw throughout, since an ordinary read of a missing `members` would come back here
  // through `__index`. A value that is already there stays, so calling this again during the same
  // action costs one lookup.
  lua_pushglobaltable(lua);
  lua_pushstring(lua, kMembers);
  lua_rawget(lua, -2);
  if (lua_isnil(lua, -1)) {
    lua_pushstring(lua, kMembers);
    PushList(lua, Fighters(lua), PushUnit);
    lua_rawset(lua, -4);
  }
  lua_pop(lua, 2);
}

int ReadMissingGlobal(lua_State* lua) {
  // Lua asks here for globals that do not exist. The type is tested first because lua_tostring
  // would turn a number key into a string in place. For any other name, returning no result reads
  // as nil, just as without a metatable.
  if (lua_type(lua, 2) != LUA_TSTRING || std::string_view(lua_tostring(lua, 2)) != kMembers) {
    return 0;
  }
  SettleMembers(lua);
  lua_pushglobaltable(lua);
  lua_pushstring(lua, kMembers);
  lua_rawget(lua, -2);
  return 1;
}

void WatchGlobals(lua_State* lua) {
  lua_pushglobaltable(lua);
  lua_createtable(lua, 0, 1);
  lua_pushcfunction(lua, ReadMissingGlobal);
  lua_setfield(lua, -2, "__index");
  // A second reference goes into the registry, by which GetAllMember recognises this metatable
  // later.
  lua_pushvalue(lua, -1);
  lua_rawsetp(lua, LUA_REGISTRYINDEX, &kGlobalsMetatableKey);
  lua_setmetatable(lua, -2);
  lua_pop(lua, 1);
}

// ---- Reading the battle

int HP(const TurnUnit* unit) { return unit->hp; }
int MP(const TurnUnit* unit) { return unit->mp; }
// A whole number: 0 for everyone who is hurt.
int HPRate(const TurnUnit* unit) { return unit->maxHp == 0 ? 0 : unit->hp / unit->maxHp; }

// Of equal ones the first.
template <int (*Measure)(const TurnUnit*), typename Before>
int Choose(lua_State* lua) {
  const TurnField::Units team = TeamAt(lua, 1);
  // With hp of 30, 80 and 30, `less` gives the key of the first unit with 30 and `greater` that of
  // the one with 80. A team with no fighters gives -1.
  return Answer(lua, team.empty() ? -1 : std::ranges::min(team, Before(), Measure)->Key());
}

int GetMember(lua_State* lua) {
  PushList(lua, TeamAt(lua, 1), PushUnit);
  // Setting the global pops the list, so the script's argument is on top again and becomes the
  // result.
  lua_setglobal(lua, "member");
  return kLastArgument;
}

int GetID(lua_State* lua) {
  const TurnUnit* unit = UnitAt(lua, 1);
  return Answer(lua, unit ? unit->id : -1);
}

int GetTeamMemberCount(lua_State* lua) {
  return Answer(lua, static_cast<int>(TeamAt(lua, 1).size()));
}

int GetUnit(lua_State* lua) {
  PushUnit(lua, UnitAt(lua, 1));
  lua_setglobal(lua, "unit");
  return kLastArgument;
}

int GetBuff(lua_State* lua) {
  const TurnUnit* unit = UnitAt(lua, 1);
  PushList(lua, unit ? unit->Buffs() : std::vector<Buff>(), PushBuff);
  lua_setglobal(lua, "buffs");
  return kLastArgument;
}

int GetBuffCount(lua_State* lua) {
  const UnitKey owner = Int(lua, 1);
  return Answer(lua, BuffManager::GetInstance().GetBuffCount(owner, Int(lua, 2)));
}

int GetUnitSurvive(lua_State* lua) {
  const int id = Int(lua, 1), team = Int(lua, 2);
  // Looks at units that still fight. A team of -1 accepts both sides; any other number must match
  // the unit's own.
  lua_pushboolean(lua, std::ranges::any_of(Fighters(lua), [&](const TurnUnit* unit) {
                    return unit->id == id && (team == kEitherTeam || unit->Team == team);
                  }));
  return 1;
}

// ---- Changing it

int CreateFX(lua_State* lua) {
  const char* name = luaL_checkstring(lua, 1);
  if (TurnField* field = FieldOf(lua)) field->ui.CreateFX(name, {}, {1, 1, 1});
  return 0;
}

int DeleteFX(lua_State* lua) {
  const char* name = luaL_checkstring(lua, 1);
  if (TurnField* field = FieldOf(lua)) field->ui.DeleteFX(name);
  return 0;
}

int Lay(lua_State* lua, bool hasStacks) {
  TurnUnit* owner = UnitAt(lua, 1);
  const TurnUnit* giver = UnitAt(lua, 2);
  const int id = Int(lua, 3);
  TurnField::Laying how;
  if (hasStacks) how.stacks = Int(lua, 4);
  // Has to precede the change. If the buff raises an attack of 100 to 120, `members` read later in
  // this call still says 100.
  SettleMembers(lua);
  // Does nothing unless both units are on the field; they need not be alive.
  if (owner && giver) FieldOf(lua)->LayBuff(*owner, id, *giver, how);
  return kLastArgument;
}

int AddBuff(lua_State* lua) { return Lay(lua, false); }
int AddBuffMultiStacks(lua_State* lua) { return Lay(lua, true); }

int RemoveBuff(lua_State* lua) {
  constexpr int kAllBuffs = -1, kAllStacks = 0;
  const TurnUnit* unit = UnitAt(lua, 1);
  const int id = Int(lua, 2), stacks = Int(lua, 3);
  if (!unit) return kLastArgument;
  SettleMembers(lua);
  TurnField& field = *FieldOf(lua);
  // An id of -1 clears all buffs and ignores `stacks`. Otherwise 0 stacks removes the whole buff,
  // and (unit, 7, 2) takes two stacks off buff 7.
  if (id == kAllBuffs) {
    field.buffs.RemoveBuff(unit->Key());
  } else if (stacks == kAllStacks) {
    field.buffs.RemoveBuff(unit->Key(), id);
  } else {
    field.buffs.RemoveBuffStack(unit->Key(), id, stacks);
  }
  // The rules do not redraw the row of buffs here, so the unit's view is told after the change.
  field.View(*unit).RefreshBuff();
  return kLastArgument;
}

int UpdateBuffTurn(lua_State* lua) {
  const TurnUnit* unit = UnitAt(lua, 1);
  const int id = Int(lua, 2), turns = Int(lua, 3);
  std::vector<Buff> buffs;
  if (unit) {
    SettleMembers(lua);
    TurnField& field = *FieldOf(lua);
    field.buffs.UpdateTurn(unit->Key(), id, turns);
    field.View(*unit).RefreshBuff();
    // Fetched after the update, so the global `buff` shows the new number of turns. Without the
    // unit or the buff it becomes an empty table, which also replaces what an earlier call left
    // there.
    buffs = unit->Buffs();
  }
  const auto found = std::ranges::find(buffs, id, &Buff::BuffID);
  found == buffs.end() ? lua_newtable(lua) : PushBuff(lua, *found);
  lua_setglobal(lua, "buff");
  return kLastArgument;
}

constexpr luaL_Reg kLibrary[] = {
    {"ChooseLestestHP", Choose<HP, std::less<>>},
    {"ChooseLestestHPRate", Choose<HPRate, std::less<>>},
    {"ChooseMostHP", Choose<HP, std::greater<>>},
    {"ChooseMostHPRate", Choose<HPRate, std::greater<>>},
    {"ChooseLestestSP", Choose<MP, std::less<>>},
    {"ChooseMostSP", Choose<MP, std::greater<>>},
    {"GetMember", GetMember},
    {"GetID", GetID},
    {"CreateFX", CreateFX},
    {"DeleteFX", DeleteFX},
    {"GetTeamMemberCount", GetTeamMemberCount},
    {"GetUnit", GetUnit},
    {"GetBuff", GetBuff},
    {"GetBuffCount", GetBuffCount},
    {"AddBuff", AddBuff},
    {"AddBuffMultiStacks", AddBuffMultiStacks},
    {"RemoveBuff", RemoveBuff},
    {"UpdateBuffTurn", UpdateBuffTurn},
    {"GetUnitSurvive", GetUnitSurvive},
    {nullptr, nullptr},
};
}  // namespace

void BattleUtility::OpenLib(lua_State* lua, TurnField* field) {
  // The field and the watched globals must be in place before a script runs; the new table comes
  // last because the caller expects it on top of the stack.
  lua_pushlightuserdata(lua, field);
  lua_rawsetp(lua, LUA_REGISTRYINDEX, &kFieldKey);
  WatchGlobals(lua);
  luaL_newlib(lua, kLibrary);
}

void BattleUtility::GetAllMember(lua_State* lua) {
  const int height = lua_gettop(lua);
  lua_pushglobaltable(lua);
  lua_pushstring(lua, kMembers);
  // Storing nil removes the list of the previous call, so that the next read of `members` misses
  // and reaches ReadMissingGlobal.
  lua_pushnil(lua);
  lua_rawset(lua, -3);
  // A script may have given the globals a metatable of its own.
  lua_rawgetp(lua, LUA_REGISTRYINDEX, &kGlobalsMetatableKey);
  const bool isWatched = lua_getmetatable(lua, -2) && lua_rawequal(lua, -1, -2);
  lua_settop(lua, height);
  // Without our metatable a read of `members` would find nil, so the list is made at once, at its
  // full cost.
  if (!isWatched) SettleMembers(lua);
}
