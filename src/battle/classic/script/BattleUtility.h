// The functions that battle scripts call, and the tables in which they see units and buffs. Names,
// arguments and globals are fixed: scripts rely on them. content/README.md lists them.
#pragma once

class TurnField;
struct lua_State;

namespace BattleUtility {

// Leaves the library's table on the stack. The field may be null.
void OpenLib(lua_State* lua, TurnField* field);
// From now on the global `members` is everyone who fights at this moment.
void GetAllMember(lua_State* lua);

}  // namespace BattleUtility
