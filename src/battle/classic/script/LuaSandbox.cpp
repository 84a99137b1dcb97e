/*
 * Runs Lua under limits on memory, steps and time. The constructor opens a chosen set of libraries
 * and wraps many of their functions, so that long work inside them is paid for too. Work enters
 * through Run, which renews the allowance, calls it in protected mode and logs an error. The
 * instruction hook and the wrappers both draw on the same count through Spend. Static functions
 * find their sandbox through the pointer that was given to Lua with the allocator.
 */
#include "battle/classic/script/LuaSandbox.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <lua.hpp>
#include <new>
#include <stdexcept>
#include <string>
#include <utility>

#include "battle/classic/script/PatternSearch.h"
#include "engine/Log.h"
#include "engine/values/Rounding.h"

namespace {
constexpr size_t kMostMemory = 16 << 20;
constexpr size_t kMostSteps = 1'000'000;
// The hook runs once per 100 instructions, so a script that calls no library reaches the limit of
// 1,000,000 after 10,000 hooks.
constexpr int kInstructionsTogether = 100;
constexpr std::chrono::seconds kLongest{5};
constexpr char kModules[] = "modules";

// From here on every instruction fails, so that catching the error gains a script nothing.
void StopRunaway(lua_State* lua, lua_Debug*) {
  lua_sethook(lua, StopRunaway, LUA_MASKCOUNT, 1);
  luaL_error(lua, "the script runs too long");
}

int Traceback(lua_State* lua) {
  const char* message = lua_tostring(lua, 1);
  // Level 1 leaves this handler itself out of the trace. An error value that is not text has no
  // message to show.
  luaL_traceback(lua, lua, message ? message : "(no error message)", 1);
  return 1;
}

int DoWork(lua_State* lua) {
  const auto& work = *static_cast<const std::function<void(lua_State*)>*>(lua_touserdata(lua, 1));
  // `work` is fetched first, then the stack is cleared, so that the work can count its own values
  // from index 1.
  lua_settop(lua, 0);
  work(lua);
  return 0;
}

// ---- In place of the standard functions. Each has the one that it replaces as its upvalue.

int CallReplaced(lua_State* lua) {
  lua_pushvalue(lua, lua_upvalueindex(1));
  lua_insert(lua, 1);
  // The replaced function now lies below its arguments, hence the minus one. The call consumes
  // them all, so whatever is on the stack afterwards is results.
  lua_call(lua, lua_gettop(lua) - 1, LUA_MULTRET);
  return lua_gettop(lua);
}

int LoadText(lua_State* lua) {
  constexpr int kMode = 3;
  // Forces the mode to text, which refuses precompiled chunks. The stack grows to three but is
  // never cut, since a fourth argument is the environment and must reach `load` as given.
  if (lua_gettop(lua) < kMode) lua_settop(lua, kMode);
  lua_pushliteral(lua, "t");
  lua_replace(lua, kMode);
  return CallReplaced(lua);
}

// Lua counts no instructions inside a finaliser.
int SetMetatableWithoutFinaliser(lua_State* lua) {
  if (lua_istable(lua, 2)) {
    lua_pushliteral(lua, "__gc");
    // A raw read, because Lua itself looks for `__gc` without metamethods. It counts only if
    // present when the metatable is set, so checking here is enough.
    lua_rawget(lua, 2);
    luaL_argcheck(lua, lua_isnil(lua, -1), 2, "__gc is not allowed");
    lua_pop(lua, 1);
  }
  return CallReplaced(lua);
}

// Nor in the handler of the error that stops a runaway, unless it runs after the error was caught.
int CallWithLateHandler(lua_State* lua) {
  luaL_checkany(lua, 2);
  // Reorders f, handler, arguments into handler, f, arguments. For xpcall(f, h, 7) that makes
  // three values, of which one is an argument.
  lua_pushvalue(lua, 2);
  lua_remove(lua, 2);
  lua_insert(lua, 1);
  const bool isDone = lua_pcall(lua, lua_gettop(lua) - 2, LUA_MULTRET, 0) == LUA_OK;
  if (isDone) {
    lua_remove(lua, 1);
  } else {
    // The handler gets the error and leaves one value in its place; if it fails too, that value is
    // its own error.
    lua_pcall(lua, 1, 1, 0);
  }
  luaL_checkstack(lua, 1, nullptr);
  lua_pushboolean(lua, isDone);
  lua_insert(lua, 1);
  return lua_gettop(lua);
}

int Require(lua_State* lua) {
  const char* name = luaL_checkstring(lua, 1);
  // Finds just what Provide has registered; no files are searched.
  luaL_getsubtable(lua, LUA_REGISTRYINDEX, kModules);
  lua_getfield(lua, -1, name);
  return lua_isnil(lua, -1) ? luaL_error(lua, "module '%s' not found", name) : 1;
}

int Print(lua_State* lua) {
  std::string line;
  for (int i = 1, count = lua_gettop(lua); i <= count; ++i) {
    constexpr size_t kLongest = 1000;
    if (line.size() < kLongest)
      line.append(i > 1 ? "\t" : "").append(luaL_tolstring(lua, i, nullptr));
    // Drops the text that luaL_tolstring pushed, so the stack does not grow with each argument.
    lua_settop(lua, count);
  }
  LogInfo(line);
  return 0;
}

// ---- Library functions count as one instruction each, whatever they do.

constexpr size_t kSizePerStep = 64;

// Of all arguments, or all results.
void SpendForSizes(lua_State* lua) {
  size_t size = 0;
  // Strings count their bytes and tables their raw length; numbers count 0. A string of 6,400
  // bytes costs 100 steps.
  for (int i = 1, count = lua_gettop(lua); i <= count; ++i) size += lua_rawlen(lua, i);
  LuaSandbox::Spend(lua, size / kSizePerStep);
}

int CallPaid(lua_State* lua) {
  SpendForSizes(lua);
  const int results = CallReplaced(lua);
  // By now the stack holds the results. This catches calls such as string.rep, where short
  // arguments make a long text.
  SpendForSizes(lua);
  return results;
}

// Begins only when the whole search has been paid for.
int CallSearch(lua_State* lua, void (*search)(lua_State* lua, PatternSearch& pattern)) {
  size_t textSize = 0, patternSize = 0;
  const char* text = luaL_checklstring(lua, 1, &textSize);
  const char* pattern = luaL_checklstring(lua, 2, &patternSize);
  // Searches once on our side, reporting its steps to Spend, before Lua repeats the search. Both
  // texts stay on the stack, so the pointers remain valid.
  PatternSearch rehearsal({text, textSize}, {pattern, patternSize},
                          [lua](size_t steps) { LuaSandbox::Spend(lua, steps); });
  try {
    search(lua, rehearsal);
  } catch (const std::invalid_argument&) {
    // Lua says itself what is wrong with the pattern, or takes it for a plain text.
    LuaSandbox::Spend(lua, textSize * patternSize / kSizePerStep);
  }
  return CallReplaced(lua);
}

int Match(lua_State* lua) {
  return CallSearch(lua, [](lua_State* state, PatternSearch& pattern) {
    const auto size = static_cast<lua_Integer>(lua_rawlen(state, 1));
    // Lua counts from 1, and from the end when negative. In a text of 10, 1 becomes 0, -3 becomes
    // 7 and -20 is raised to 0.
    const lua_Integer begin = luaL_optinteger(state, 3, 1);
    pattern.FindFirst(
        static_cast<size_t>(std::max<lua_Integer>(0, begin < 0 ? size + begin : begin - 1)));
  });
}

int Find(lua_State* lua) {
  if (!lua_toboolean(lua, 4)) return Match(lua);
  // A plain search may compare the whole pattern at every position: 1,000 bytes searched for 64
  // cost 1,000 steps.
  LuaSandbox::Spend(lua, lua_rawlen(lua, 1) * lua_rawlen(lua, 2) / kSizePerStep);
  return CallReplaced(lua);
}

// The iterator's whole walk is paid for at once, even if the script leaves its loop early.
int MatchEach(lua_State* lua) {
  return CallSearch(lua, [](lua_State*, PatternSearch& pattern) { pattern.FindAll(); });
}

// A pattern that begins with `^` can match at the start alone, so one try is paid for; otherwise
// all matches are.
int Substitute(lua_State* lua) {
  return CallSearch(lua, [](lua_State* state, PatternSearch& pattern) {
    *lua_tostring(state, 2) == '^' ? pattern.FindFirst(0) : pattern.FindAll();
  });
}

// In the table on top of the stack.
void Replace(lua_State* lua, const char* name, lua_CFunction function) {
  lua_getfield(lua, -1, name);
  lua_pushcclosure(lua, function, 1);
  lua_setfield(lua, -2, name);
}

void ReplaceAll(lua_State* lua, lua_CFunction function) {
  // After each round the key alone must remain above the table, as lua_next continues from it.
  // Overwriting an existing field during the walk is allowed.
  for (lua_pushnil(lua); lua_next(lua, -2);) {
    lua_pushcclosure(lua, function, 1);
    lua_pushvalue(lua, -2);
    lua_insert(lua, -2);
    lua_rawset(lua, -4);
  }
}
}  // namespace

// Lua keeps `this` for its allocator, so the sandbox must stay at its address while the state
// lives.
LuaSandbox::LuaSandbox() : lua_(lua_newstate(Allocate, this)) {
  if (!lua_) throw std::bad_alloc();
  Run(OpenLibraries);
}

LuaSandbox::~LuaSandbox() { lua_close(lua_); }

LuaSandbox& LuaSandbox::Of(lua_State* lua) {
  void* sandbox = nullptr;
  lua_getallocf(lua, &sandbox);
  return *static_cast<LuaSandbox*>(sandbox);
}

void* LuaSandbox::Allocate(void* sandbox, void* block, size_t oldSize, size_t newSize) {
  size_t& memory = static_cast<LuaSandbox*>(sandbox)->memory_;
  // For a new block Lua gives its kind in place of a size.
  const size_t others = memory - (block ? oldSize : 0);
  // With 216 bytes free, a block of 200 may grow to 416. Returning null makes Lua raise a memory
  // error. Shrinking always passes this test, as Lua requires.
  if (newSize > kMostMemory - others) return nullptr;
  void* resized = newSize == 0 ? (std::free(block), nullptr) : std::realloc(block, newSize);
  // When realloc fails, the old block still exists, so the count stays as it was.
  if (resized || newSize == 0) memory = others + newSize;
  return resized;
}

void LuaSandbox::OpenLibraries(lua_State* lua) {
  luaL_requiref(lua, LUA_TABLIBNAME, luaopen_table, true);
  ReplaceAll(lua, CallPaid);
  luaL_requiref(lua, LUA_STRLIBNAME, luaopen_string, true);
  ReplaceAll(lua, CallPaid);
  constexpr std::pair<const char*, lua_CFunction> kSearches[] = {
      {"find", Find}, {"match", Match}, {"gmatch", MatchEach}, {"gsub", Substitute}};
  // These wrap what ReplaceAll has just put there: string.find runs Find, then CallPaid, then
  // Lua's own function. The order must stay, or the sizes would go unpaid.
  for (const auto& [name, function] : kSearches) Replace(lua, name, function);
  luaL_requiref(lua, LUA_BITLIBNAME, luaopen_bit32, true);
  luaL_requiref(lua, LUA_MATHLIBNAME, luaopen_math, true);
  Replace(lua, "random", Random);
  Replace(lua, "randomseed", RandomSeed);

  luaL_requiref(lua, "_G", luaopen_base, true);
  for (const char* name : {"dofile", "loadfile", "loadstring"}) {
    lua_pushnil(lua);
    lua_setfield(lua, -2, name);
  }
  Replace(lua, "load", LoadText);
  Replace(lua, "setmetatable", SetMetatableWithoutFinaliser);
  Replace(lua, "xpcall", CallWithLateHandler);
  Replace(lua, "require", Require);
  Replace(lua, "print", Print);
}

int LuaSandbox::Random(lua_State* lua) {
  const double share = Of(lua).random_.Double(0, 1);
  const int count = lua_gettop(lua);
  if (count > 2) return luaL_error(lua, "wrong number of arguments");
  if (count == 0) {
    lua_pushnumber(lua, share);
    return 1;
  }
  const double low = count == 2 ? luaL_checknumber(lua, 1) : 1;
  const double high = luaL_checknumber(lua, count);
  luaL_argcheck(lua, low <= high, count, "interval is empty");
  // With a share of 0.5, random(6) gives floor(3) + 1 = 4 and random(10, 20) gives floor(5.5) + 10
  // = 15.
  lua_pushnumber(lua, std::floor(share * (high - low + 1)) + low);
  return 1;
}

int LuaSandbox::RandomSeed(lua_State* lua) {
  Of(lua).random_.Seed(CheckInt(lua, 1));
  return 0;
}

void LuaSandbox::Spend(lua_State* lua, size_t steps) {
  LuaSandbox& sandbox = Of(lua);
  // Capping the steps keeps a huge count from overflowing the sum; one such charge already uses up
  // the allowance.
  sandbox.spent_ += std::min(steps, kMostSteps);
  if (sandbox.spent_ >= kMostSteps || std::chrono::steady_clock::now() > sandbox.deadline_) {
    StopRunaway(lua, nullptr);
  }
}

void LuaSandbox::CountInstructions(lua_State* lua, lua_Debug*) {
  Spend(lua, kInstructionsTogether);
}

bool LuaSandbox::Run(const std::function<void(lua_State*)>& work) {
  spent_ = 0;
  deadline_ = std::chrono::steady_clock::now() + kLongest;
  lua_sethook(lua_, CountInstructions, LUA_MASKCOUNT, kInstructionsTogether);
  lua_pushcfunction(lua_, Traceback);
  lua_pushcfunction(lua_, DoWork);
  lua_pushlightuserdata(lua_, const_cast<std::function<void(lua_State*)>*>(&work));
  // The handler is at index 1 because the stack was empty, which the lua_settop below ensures for
  // the next time. So Run must not be called from inside its own work.
  const bool isDone = lua_pcall(lua_, 1, 0, 1) == LUA_OK;
  if (!isDone) {
    // The error may not be text, and lua_tostring would then give null, which cannot be joined to
    // a string.
    const bool isText = lua_type(lua_, -1) == LUA_TSTRING;
    LogError(std::string("The battle script has failed: ") +
             (isText ? lua_tostring(lua_, -1) : ""));
  }
  lua_settop(lua_, 0);
  return isDone;
}

void LuaSandbox::RunText(lua_State* lua, std::string_view text) {
  // Only for use inside Run: lua_error passes the syntax message on to its protected call.
  if (luaL_loadbufferx(lua, text.data(), text.size(), "=script", "t") != LUA_OK) lua_error(lua);
  lua_call(lua, 0, 0);
}

void LuaSandbox::Provide(lua_State* lua, const char* module) {
  luaL_getsubtable(lua, LUA_REGISTRYINDEX, kModules);
  // Puts the module above the table of modules, so that lua_setfield takes it as the value. The
  // caller's value is consumed.
  lua_insert(lua, -2);
  lua_setfield(lua, -2, module);
  lua_pop(lua, 1);
}

int LuaSandbox::ToInt(lua_State* lua, int index) {
  // Anything that is not a number, nil included, counts as 0, whereas CheckInt raises an error for
  // it.
  return SaturatingCast<int>(lua_tonumber(lua, index));
}

int LuaSandbox::CheckInt(lua_State* lua, int argument) {
  return SaturatingCast<int>(luaL_checknumber(lua, argument));
}
