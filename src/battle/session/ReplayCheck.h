// How a stored battle that was played again is judged. All of it goes to the debug log and to the
// developers' tool that has started the replay; a player sees nothing.
#pragma once

#include <functional>
#include <string>

struct BattleMapInformation;
namespace RBattleSystem {
class IBattleSystem;
}

// Filled by the tool (see core/Port.h).
struct ReplayCheckPort {
  static ReplayCheckPort& Current();

  std::function<void(const std::string& problem)> setCheckProblem = [](const std::string&) {};
  // Notes the present battle with that problem.
  std::function<void()> SaveFailedReplay = [] {};
  // Set while a tool runs. Nobody is signed in then, so a battle ends with this and not in the
  // lobby, and it tells no story that would wait for a reader.
  std::function<void()> returnToTool;
};

namespace ReplayCheck {

// Writes the stored ultimate skills beside those of the replay, as tables that decide nothing.
// Without a simulation the replay has none.
void PrintUltimates(const RBattleSystem::IBattleSystem* replay, const BattleMapInformation* map);
// Compares the log that the replay has written with the stored one, which is given unpacked.
// Reports go out without their log, and an empty one passes.
void CompareBattleLog(const std::string& storedLog);

}  // namespace ReplayCheck
