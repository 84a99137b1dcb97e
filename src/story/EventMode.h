// The screen that plays a story. It covers everything, loads whom the script shows, and reads node
// after node: a line waits for a tap or for the automatic mode, commands run at once unless they
// are waits. At the end it fades out and destroys its object, which is what callers wait for.
//
// In the lobby stories begin with LobbyStories::TriggerEvent. What is seen behind the dialog is the
// StoryStage's work.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "lobby/LobbyStories.h"
#include "story/script/EventNode.h"
#include "story/script/Typewriter.h"

class AudioSource;
class BaseScrollView;
class Button;
class EventDialog;
class FadeController;
class MyUnitSprite;
class ProgressBar;
class StoryStage;
class UILogPanel;
class UIPopUp_;
class UIViewFlow;

class EventMode : public Component, public StoryPlayer {
 public:
  static bool eventRunning();
  // Whether the last story was skipped.
  static bool isEndBySkip();
  static bool IsCommand(std::string_view name);

  // On a screen that is shown.
  bool Load(const Story& story) override;
  void ShowCustomEvent(Script<EventNode>::Nodes nodes);

  // Answers the command "input", and calls `done` when the story may go on.
  std::function<void(const std::string& prompt, std::function<void()> done)> command_input_callback;
  // Hears the tag of each line that has one.
  std::function<void(const std::string& tag)> onLineTag;
  // For a story that has to be read.
  void HideControls();

  // ---- The screen's controls.
  void ClickNext();
  void NextTo(int index);
  void AutoPlay();
  void Skip();
  void ShowLogPanel();
  void ShowSystemPanel();
  void PressBack();

  void Next(bool forceFadeFinish);
  void Rewind();
  bool IsValidOption(int index) const;

  // Null once the story is over.
  const EventNode* CurrentNode() const { return currentNode; }
  bool IsEventEnd() const { return !currentNode; }
  bool IsClose() const { return isClose_; }
  bool IsPreparing() const { return isPreparing_; }
  // Nothing moves it on: it prepares or waits, or a caller holds it.
  bool IsLock() const { return locking || isPreparing_ || isWaiting_; }
  void SetLocker(bool state) { locking = state; }
  bool IsAuto() const { return isAuto; }

  void created() override;
  void started() override;
  void afterFrame() override;
  void destroyed() override;

 private:
  // Whether the next node is read at once.
  enum class Flow { Chains, Waits };
  using Command = Flow (*)(EventMode& player, const EventNode& node);
  static Command FindCommand(std::string_view name);

  // ---- From beginning to end.
  void Reset();
  void Show(int startIndex);
  Routine Prepare(int startIndex);
  void CatchUp(int startIndex);
  void Clear();
  void Close();
  Routine FadeOutAndGo();

  // ---- Reading.
  void Read();
  void GoTo(EventNode* node);
  Flow ReadNode(const EventNode& node);
  void ReadLine(const EventNode& line);
  void OpenDialog(const std::string& speaker, std::string style);
  void CloseDialog();
  void ShowWholeLine();
  void MoveOn(bool forceFadeFinish);
  // Goes on when that is over.
  Flow WaitFor(Routine wait, bool forceFadeFinish = true);
  Routine GoOnAfter(Routine wait, bool forceFadeFinish);

  // ---- The automatic mode, and skipping.
  float AutoWait() const;
  void SetAuto(bool isOn);
  void PauseAuto();
  void ResumeAuto();
  void SetSkipBtnLock(bool isLock);
  Routine AskAndSkip();
  RoutineOf<bool> AskHere(std::string title, std::string message, std::string yes = {},
                          std::string no = {});

  // ---- Commands and choices (StoryCommands.cpp).
  Flow RunCommand(const EventNode& node);
  Flow Fade(const EventNode& node);
  Flow Impact(const EventNode& node);
  Flow SpineAnimation(const EventNode& node);
  Flow Input(const EventNode& node);
  Flow ShowSubTitle(const EventNode& node);
  Routine SubTitleCallback(float seconds);
  void CloseSubTitle();
  Flow ShowChoice(const EventNode& node);
  Routine ShowFaceSwitch(EventNode node);
  void HideChoice();
  void PickRemembered();
  Routine HandlePickOption(int index);
  void _NextTo(int index);

  // ---- The screen.
  Ref<StoryStage> stage;
  Ref<Button> nextBtn, skipBtn, autoBtn, logBtn;
  Ref<Object> autoSymbol, lockImg;
  std::vector<Ref<Button>> disableWhenLockSkip;
  Ref<ProgressBar> storyProgress;
  Ref<UILogPanel> LogPanel;
  Ref<UIViewFlow> systemPanel;
  Ref<UIPopUp_> MsgBox;
  Ref<Object> MovSkipDiag, NormalSkipDiag;
  Ref<FadeController> fadeController;
  Ref<AudioSource> CV;
  Ref<EventDialog> NormalDialog;
  std::vector<Ref<EventDialog>> dialogStyleList;
  Ref<BaseScrollView> EventOptionScrollView;
  Ref<Object> EventOptionUIObject, FaceSwitchUI;
  Ref<MyUnitSprite> FaceSwitch;
  // In seconds.
  float TypingSpeed = 0.0051f, FadeDuration = 0.45f, EndFadeDuration = 1;
  // A script that plays as soon as the screen is there.
  std::string TestPath;

  // ---- The story.
  Script<EventNode> script_;
  Story story_;
  EventNode* currentNode = nullptr;
  // Where the automatic mode will go on after a choice that was made long ago.
  EventNode* pickedNode = nullptr;
  Ref<EventDialog> currentDialog;
  Typewriter typewriter_;
  float cvlen = 0;
  Ref<Object> subTitleGO;
  RoutineHandle waiting_, subTitleTimer_, faceSwitchSetup_;
  bool locking = false, isPreparing_ = false, isWaiting_ = false, isClose_ = false;
  // The nodes before a range only build the stage.
  bool isPreview = false;

  bool isAuto = false, Auto_cache = false, isAutoPaused_ = false;
  bool isSkipLocked_ = false, lock_Auto_cache = false;
  // A scene's animation holds the lock for so many nodes, each of which lasts at least so long.
  int spineAnimationLockCount = -1;
  float spineAnimationLen = 0;
  bool spine_lock_cache = false;

  FIELDS(EventMode, Component, stage, nextBtn, skipBtn, autoBtn, logBtn, autoSymbol, lockImg,
         disableWhenLockSkip, storyProgress, LogPanel, systemPanel, MsgBox, MovSkipDiag,
         NormalSkipDiag, fadeController, CV, NormalDialog, dialogStyleList, EventOptionScrollView,
         EventOptionUIObject, FaceSwitchUI, FaceSwitch, TypingSpeed, FadeDuration, EndFadeDuration,
         TestPath)
  OPERATIONS(EventMode, ClickNext, NextTo, AutoPlay, Skip, ShowLogPanel, ShowSystemPanel, PressBack,
             Rewind)
};
