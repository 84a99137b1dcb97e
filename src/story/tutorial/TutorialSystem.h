// Runs a tutorial: closes the lobby's screens, shows its steps one after the other, and destroys
// its object after the last. Screens tell it what the player does:
//
//   if (TutorialSystem::InTutorial()) TutorialSystem::GetInstance()->SendEvent("StartQuest");
//
// A control with an id does that by itself (TutorialGate.cpp). The tutorials stand in
// content/world/tutorials.json.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class TutorialStep;

class TutorialSystem : public Component {
 public:
  static bool InTutorial() { return GetInstance(); }
  // Null while none runs.
  static TutorialSystem* GetInstance();
  static bool IsTutorial(const Object* object);
  // Whether a control of that id answers the event. "%slot%" in the event stands for anything.
  static bool IsCurrentWaittingEvent(const std::string& eventID, const std::string& targetID);

  void SendEvent(const std::string& eventName);
  // Empty while none is waited for.
  std::string GetCurrentWaittingEventID() const;
  // Tells the player that this was the wrong control.
  void Error();
  // Both end it without setting any flag, so it may come again.
  void Skip();
  void End();
  // Sends what the step waits for.
  void EventTest();

  // Whether any step would be shown.
  bool HasLesson() const;

  void created() override;
  void afterFrame() override;
  void destroyed() override;

 private:
  Routine Show();

  Ref<Object> Caption;
  // Takes the touches that no step has asked for.
  Ref<Object> cover;
  std::vector<Ref<TutorialStep>> Step;
  // Afterwards the lobby looks for what is due next.
  bool forceTriggerNext = false;

  Ref<TutorialStep> current;
  // It was not just destroyed with its scene.
  bool hasEnded_ = false;

  FIELDS(TutorialSystem, Component, Caption, cover, Step, forceTriggerNext)
  OPERATIONS(TutorialSystem, Skip, Error, EventTest)
};
