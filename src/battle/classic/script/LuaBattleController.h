// Hosts the script of one battle. It chooses for the enemies, and skills may name a function of it
// that has the last word on their damage. An error of the script is logged and stops nothing.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "battle/classic/script/BattleScript.h"
#include "battle/rules/BuffManager.h"

class LuaSandbox;
class TurnField;

class LuaBattleController {
 public:
  // -1 and -1 leave the choice to the rules. What the script does not return is 0.
  struct Choice {
    int skill = -1;
    UnitKey target = -1;
  };

  // Without a field the script sees no units.
  explicit LuaBattleController(TurnField* field);
  ~LuaBattleController();

  // Starts from a fresh state. Both answer false when the script has failed.
  bool Setup(const BattleScript& script);
  bool InitRandomSeed(int seed);

  Choice Call(int turn, UnitKey current);
  // Nothing when the function has failed, or is missing.
  std::optional<int> CallSkillFunc(const std::string& functionName, int turn, UnitKey caster,
                                   UnitKey target, int damage);
  // To try a file that defines `call` itself: runs it in a fresh state and asks it once.
  Choice GetAI(const std::string& LuaScriptFile);

 private:
  bool Start(const std::string& program);

  TurnField* field_;
  std::unique_ptr<LuaSandbox> Lua;
};
