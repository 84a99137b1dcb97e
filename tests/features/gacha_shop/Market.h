// What the tests of shops and packs share.
#pragma once

#include <gtest/gtest.h>

#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "model/ClientData.h"
#include "player/PlayerInLobby.h"

// Short helpers for tests that buy and sell: they read amounts on the client or the server, run
// lobby commands, press buttons in turn and find parts of a named cell.
inline constexpr int kAnchors = 20021, kGems = 20022;

inline int Held(int id) { return ClientData::instance().GetAmount(id); }

// The client's figure can lag behind or be wrong, so this asks the server's account itself.
inline int HeldOnServer(PlayerInLobby& player, int id) {
  int amount = 0;
  player.OnServer([&](Account& account) { amount = account.Amount(id); });
  return amount;
}

inline void Go(Player& player, CommandType type, int param1 = -1, int param2 = -1,
               const CommandExecuteOptions& options = {}) {
  CommandManager::Execute(CommandData(type, param1, param2), options);
  player.Settle();
}

inline void Press(Player& player, std::initializer_list<const char*> buttons) {
  // Settles after each tap, as the next button may appear only through the last one.
  for (const char* button : buttons) {
    player.Tap(button);
    player.Settle();
  }
}

// A part of the cell that bears this name.
inline Object& PartOf(Player& player, const char* name, const char* path) {
  // The path starts from the label's parent, so it reaches the label's siblings. A missing label
  // and a missing part both throw.
  Object* label = player.Find(name);
  Object* part = label ? label->Parent()->Find(path) : nullptr;
  if (!part) throw std::runtime_error(std::string("no ") + path + " at " + name);
  return *part;
}
