/*
 * Runs a battle's script in a Lua state of its own and turns its answers into plain numbers. Start
 * replaces the state, provides the library and only then runs the program, whose first line may
 * already require it. Setup or GetAI has to come before the other calls, which use that state.
 * Work goes through Lua->Run, where a Lua error ends it and leaves the default answer.
 */
#include "battle/classic/script/LuaBattleController.h"

#include <initializer_list>
#include <lua.hpp>

#include "battle/classic/TurnField.h"
#include "battle/classic/script/BattleUtility.h"
#include "battle/classic/script/LuaSandbox.h"
#include "engine/Log.h"

namespace {
// Leaves the function and its arguments on the stack; the lua_call that follows must count the
// same arguments.
void PushCall(lua_State* lua, const char* name, std::initializer_list<int> arguments) {
  BattleUtility::GetAllMember(lua);
  lua_getglobal(lua, name);
  if (lua_isnil(lua, -1)) luaL_error(lua, "there is no function '%s'", name);
  for (int argument : arguments) lua_pushinteger(lua, argument);
}
}  // namespace

LuaBattleController::LuaBattleController(TurnField* field) : field_(field) {}
LuaBattleController::~LuaBattleController() = default;

bool LuaBattleController::Setup(const BattleScript& script) { return Start(script.Chunk()); }

bool LuaBattleController::Start(const std::string& program) {
  Lua = std::make_unique<LuaSandbox>();
  return Lua->Run([&](lua_State* lua) {
    BattleUtility::OpenLib(lua, field_);
    LuaSandbox::Provide(lua, "csharpLib");
    LuaSandbox::RunText(lua, program);
  });
}

bool LuaBattleController::InitRandomSeed(int seed) {
  return Lua->Run([&](lua_State* lua) {
    lua_getglobal(lua, "InitRandomSeed");
    if (lua_isnil(lua, -1)) return;
    lua_pushinteger(lua, seed);
    lua_call(lua, 1, 0);
  });
}

LuaBattleController::Choice LuaBattleController::Call(int turn, UnitKey current) {
  const bool isLogged = field_ && field_->ui.IsWatched();
  const auto trace = [isLogged](const char* step, int height) {
    if (isLogged) LogInfo(step + std::to_string(height));
  };
  Choice choice;
  Lua->Run([&](lua_State* lua) {
    PushCall(lua, "call", {turn, current});
    trace("Call_Start_GetTop( ", lua_gettop(lua));
    lua_call(lua, 2, 2);
    // The work began with an empty stack, so the results stand at 1 and 2. If the script fails,
    // this line is not reached and both stay -1.
    choice = {LuaSandbox::ToInt(lua, 1), LuaSandbox::ToInt(lua, 2)};
    lua_pop(lua, 2);
    trace("Call_End_GetTop( ", lua_gettop(lua));
  });
  return choice;
}

std::optional<int> LuaBattleController::CallSkillFunc(const std::string& functionName, int turn,
                                                      UnitKey caster, UnitKey target, int damage) {
  std::optional<int> answer;
  Lua->Run([&](lua_State* lua) {
    PushCall(lua, functionName.c_str(), {turn, caster, target, damage});
    lua_call(lua, 4, 1);
    // A function that returns nothing gives nil, which counts as 0 and not as a missing answer.
    answer = LuaSandbox::ToInt(lua, 1);
  });
  return answer;
}

LuaBattleController::Choice LuaBattleController::GetAI(const std::string& LuaScriptFile) {
  return Start(BattleScript::LoadFile(LuaScriptFile)) ? Call(3, 1000) : Choice{};
}
