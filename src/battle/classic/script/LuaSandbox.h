// A Lua state for scripts that were downloaded. They get the base library without files, and table,
// string, math and bit32. They cannot load compiled code, have only so much memory and so many
// steps for each call, and `math.random` draws from a generator of this state alone.
#pragma once

#include <chrono>
#include <cstddef>
#include <functional>
#include <string_view>

#include "battle/rules/BattleRandom.h"

struct lua_Debug;
struct lua_State;

class LuaSandbox {
 public:
  LuaSandbox();
  LuaSandbox(const LuaSandbox&) = delete;
  LuaSandbox& operator=(const LuaSandbox&) = delete;
  ~LuaSandbox();

  // The one way to touch the state, since any step of Lua may raise an error. `work` begins with an
  // empty stack. False, with the error in the log, when it has failed.
  bool Run(const std::function<void(lua_State*)>& work);

  // ---- For use inside Run.
  static void RunText(lua_State* lua, std::string_view text);
  // Takes the value on top of the stack as what `require` answers for that name.
  static void Provide(lua_State* lua, const char* module);
  // Without the fraction, and no further than an int goes. What is no number is 0, or for an
  // argument an error.
  static int ToInt(lua_State* lua, int index);
  static int CheckInt(lua_State* lua, int argument);
  // Takes steps for work that Lua does not count. When none is left, that is an error, and so is
  // every instruction after it.
  static void Spend(lua_State* lua, size_t steps);

 private:
  static LuaSandbox& Of(lua_State* lua);
  static void* Allocate(void* sandbox, void* block, size_t oldSize, size_t newSize);
  static void OpenLibraries(lua_State* lua);
  static int Random(lua_State* lua);
  static int RandomSeed(lua_State* lua);
  static void CountInstructions(lua_State* lua, lua_Debug*);

  size_t memory_ = 0, spent_ = 0;
  // For what is slow and still takes no steps, as comparing long texts does.
  std::chrono::steady_clock::time_point deadline_;
  BattleRandom random_;
  lua_State* lua_;
};
