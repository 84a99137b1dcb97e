// The Lua of one battle, from the package "script".
#pragma once

#include <string>

struct BattleScript {
  // An empty name gives the shared files alone. What is missing stays empty.
  static BattleScript Load(const std::string& name);
  static std::string LoadFile(const std::string& name);

  // The three as one program.
  std::string Chunk() const;

  // The map's own: the body of `call(turn, current)`.
  std::string code;
  // What all battles share.
  std::string defaultFunction, skillFunction;
};
