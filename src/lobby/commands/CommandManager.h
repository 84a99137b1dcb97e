// Takes the player to where a navigation command leads:
//
//   CommandManager::Execute(CommandData(CommandType::QUEST, areaID, questID));
//
// What is still locked is refused with a dialog that says why. Outside the lobby nothing happens.
#pragma once

#include <memory>
#include <string>

#include "engine/loop/Routine.h"
#include "engine/objects/Ref.h"

class CampaignScreen;
class Object;
struct CommandData;
struct ShopOpenContext;

struct CommandExecuteOptions {
  // What the player still lacks, when the shop over the present screen shall offer only that.
  std::shared_ptr<ShopOpenContext> shopOpenContext;
};

class CommandManager {
 public:
  static void Execute(const CommandData& command, const CommandExecuteOptions& options = {});
  // A command as JSON.
  static void Execute(const std::string& json);
  // Why the command cannot run now; empty when it can.
  static std::string PrecheckCanExecute(const CommandData& command);
  // Whether the screen to which it leads is in the game.
  static bool HasScreen(const CommandData& command);
  // Turns that campaign's screen to its map as soon as it has drawn itself.
  static Routine PVEToMap(Ref<Object> screen);
};
