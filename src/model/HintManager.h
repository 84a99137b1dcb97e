// Counts the badges that tell the player of something to do: free goods, rewards to collect, skills
// to learn. The counts stand in ClientData::myHints, where the server adds some of its own.
#pragma once

#include <string_view>
#include <vector>

#include "model/HintType.h"

class HintManager {
 public:
  static HintManager& GetInstance();

  // Counts those kinds anew.
  void UpdateHint(const std::vector<HintType>& updateList);
  static void ModifyHint(std::string_view key, int value);
  // Puts out a badge that the server has raised, and tells the server.
  static void RemoveNotifyHint(std::string_view key);
};
