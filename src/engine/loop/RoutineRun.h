// A started routine, as the frame loop keeps it.
#pragma once

#include <string>
#include <vector>

#include "engine/loop/Routine.h"
#include "engine/objects/Ref.h"

struct RoutineRun : std::enable_shared_from_this<RoutineRun> {
  RoutineRun(Routine routine, const Component* host, std::string_view name);

  // Runs to the next wait.
  void Resume();
  // Asks what it waits for, which may stop this very run, and logs what that throws.
  bool IsWaitOver();
  // Resumes when what it waits for has come. End-of-frame waits are asked in a walk of their own.
  void Continue(bool atEndOfFrame);
  void Stop();

  static RoutineHandle Start(Routine routine, const Component* host, std::string_view name);
  static void ContinueAll(bool atEndOfFrame);
  // Every routine of the host, or those of that name.
  static void StopAll(const Component* host, std::string_view name = {});
  static void StopEverything();

  Routine routine;
  // The innermost of the routines that it awaits.
  std::coroutine_handle<> top;
  Waiter* waiter = nullptr;
  long waitingSince = 0;
  const Component* host;
  std::string name;
  bool isInside = false;
  bool isStopped = false;
  bool hasEnded = false;
  // Other routines that wait for the end of this one.
  std::vector<std::weak_ptr<RoutineRun>> followers;

 private:
  void End();
};
