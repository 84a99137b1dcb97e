/*
 * Chooses between the present count, for a negative index, and that of a logged period.
 */
#include "masterdata/TaskProgress.h"

int TaskProgress::GetCount(int countLogIndex) const {
  if (countLogIndex < 0) return count;
  return countLog.Get(std::to_string(countLogIndex), count);
}
