// One part of a tutorial. It plays a script whose lines the narrator says, and whose commands show
// and hide the step's children, lead through the lobby and wait for the player. At the script's end
// it fades out and hides, which is what the TutorialSystem waits for.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/objects/ComponentType.h"
#include "story/script/Script.h"
#include "story/script/Typewriter.h"

class Label;
class MyUnitSprite;

struct TutorialNode : ScriptNode {
  void Link(const Script<TutorialNode>& script, int place);
  // There are no choices: only an index below 0 leads anywhere.
  TutorialNode* Next(int index) const;
  void SetNext(TutorialNode* node) { next = node; }
  bool IsEnd() const { return !next; }

  // For "on": the id of the control that a pointer follows.
  std::string pointTo;
  TutorialNode* next = nullptr;

  FIELDS(TutorialNode, ScriptNode, pointTo)
};

class TutorialStep : public Component {
 public:
  using EventNode = TutorialNode;
  static bool IsCommand(std::string_view name);

  // False when the account holds its flag, or its script is missing or empty.
  bool IsDue() const;
  // Shows it if it is due.
  void Begin();
  // False when there is no such script.
  bool Load(const std::string& name);
  void ShowCustomEvent(Script<EventNode>::Nodes nodes);

  // The player's tap: completes the line, or goes on.
  void Next();
  void NextTo(int index);
  void Skip();
  void SendWaitEvent(const std::string& eventName);

  const std::string& WaitingEvent() const { return waitingEvent; }
  bool IsEventEnd() const { return !currentNode && waitingEvent.empty(); }
  bool IsLock() const { return locking; }

  void frame() override;

 private:
  using Command = void (*)(TutorialStep& step, const EventNode& node);
  static Command FindCommand(std::string_view name);

  void Start();
  Routine FadeIn();
  void Close();
  Routine FadeOut();
  void Clear();

  void Read();
  void Say(const EventNode& line);
  Routine ShowNarrator(EventNode line);
  // Nothing is read until that is over.
  void Hold(Routine wait);
  Routine ReadAfter(Routine wait);

  bool IsHeldUp() const;

  void SwitchChildren(const EventNode& node, bool isShown);
  // What is not given stays as it is.
  void MoveNarrator(std::optional<std::string> x, std::optional<std::string> y);

  // The name's parent is its plate.
  Ref<Label> Text, NameLabel;
  Ref<MyUnitSprite> CurrentSprite;
  std::string SkipFlag;
  // Of its script. A step without one stays until something closes it.
  std::string EventName;
  float TypingSpeed = 0.0051f;

  Script<EventNode> script_;
  // A line that is being shown, or else what is read next.
  EventNode* currentNode = nullptr;
  Typewriter typewriter_;
  std::string waitingEvent;
  int CurrentFace = -1;
  RoutineHandle hold_;
  bool locking = false, isHeld_ = false, isClosing_ = false;
  // Held until the scene of the draws is there.
  bool awaitsScene_ = false;
  // In seconds.
  float heldUpFor_ = 0;

  FIELDS(TutorialStep, Component, Text, NameLabel, CurrentSprite, SkipFlag, EventName, TypingSpeed)
  OPERATIONS(TutorialStep, Next, NextTo, Skip)
};
