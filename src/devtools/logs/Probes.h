// Small components for a scene that is being looked into. Nothing in the game calls them.
#pragma once

#include <cstdint>
#include <string>

#include "engine/objects/ComponentType.h"
#include "engine/objects/EventList.h"

// Writes to the log every five seconds how much memory is in use, in this scene and all later ones.
class MemoryLogger : public Component {
 public:
  // In bytes.
  struct Totals {
    static Totals Now();
    std::string Line() const;
    uint64_t allocated = 0, reserved = 0, unused = 0;
  };

  void LogMemory();
  void started() override;

 private:
  Routine KeepLogging();

  FIELDS(MemoryLogger, Component)
  OPERATIONS(MemoryLogger, LogMemory)
};

// From its creation on, all that is logged is dropped.
class OverwriteDebugHandler : public Component {
 public:
  void created() override;

 private:
  FIELDS(OverwriteDebugHandler, Component)
};

// Calls what the scene names at the points of its life.
class LifecycleTrigger : public Component {
 public:
  void Trigger() { onTriggerMethodEvent.Invoke(GetObject()); }
  void TriggerLog();

  void enabled() override { onEnableEvent.Invoke(GetObject()); }
  void started() override { startEvent.Invoke(GetObject()); }
  void frame() override { updateEvent.Invoke(GetObject()); }
  void disabled() override { onDisableEvent.Invoke(GetObject()); }

  EventList startEvent, updateEvent, onEnableEvent, onDisableEvent, onTriggerMethodEvent;

 private:
  FIELDS(LifecycleTrigger, Component, startEvent, updateEvent, onEnableEvent, onDisableEvent,
         onTriggerMethodEvent)
  OPERATIONS(LifecycleTrigger, Trigger, TriggerLog)
};

// Says which commit a picture of the screen belongs to.
class ScreenCaptureWithGit : public Component {
 public:
  // Of the working copy in which the program runs; empty without one, or without git.
  static std::string GetGitCommitHash();

 private:
  FIELDS(ScreenCaptureWithGit, Component)
};
