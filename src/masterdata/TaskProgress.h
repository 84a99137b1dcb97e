// How far a player has come with one task, as the server counts it. The rules of the task table
// compare it with what the task asks for.
#pragma once

#include <string>

#include "engine/values/DateFields.h"
#include "engine/values/OrderedMap.h"

struct TaskProgress {
  // That of one of the task's past periods where the log has it; otherwise the present count.
  int GetCount(int countLogIndex = -1) const;

  int id = 0;
  int count = 0;
  // Past periods by their index in decimal.
  OrderedMap<std::string, int> countLog;
  // The reward was taken.
  bool received = false;
  DateTime updatedAt;
  FIELDS(TaskProgress, void, id, count, countLog, received, updatedAt)
};
