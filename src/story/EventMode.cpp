/*
 * Plays a story as a chain of nodes. Load and ShowCustomEvent reset everything, then Prepare loads
 * the assets, catches up to the starting node and calls Read. Read runs commands one after another
 * until a node returns Flow::Waits; then a press, the automatic mode or the end of a timed wait
 * leads through MoveOn and GoTo back to Read. The end of the chain or a confirmed skip calls
 * Close, which fades out and destroys the object. isClose_ keeps late presses and routines from
 * going on after that.
 */
#include "story/EventMode.h"

#include <algorithm>
#include <cctype>
#include <memory>
#include <utility>

#include "core/Ports.h"
#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "core/texts/Caption.h"
#include "core/texts/ReplaceAll.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/loop/Called.h"
#include "engine/loop/Time.h"
#include "engine/objects/Scene.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ProgressBar.h"
#include "lobby/ports/StoryPorts.h"
#include "story/StoryStage.h"
#include "story/StoryWidgets.h"
#include "ui/display/audio/CVManager.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/animated/FadeController.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopUp_.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(EventMode);

namespace {

constexpr std::string_view kNoBorderName = "noborder";
constexpr auto kAutoSetting = ClientConfigKey::ForBool::eventmode_auto;

struct Stories {
  // One counts as running until its object is destroyed, however that comes about.
  std::vector<Ref<EventMode>> begun;
  // Kept outside the story, so it can still be asked once that is destroyed; the next story's
  // created() clears it.
  bool isEndBySkip = false;
};

const FillPort<StoryPorts> lobby([](StoryPorts& ports) {
  ports.isStoryRunning = EventMode::eventRunning;
});

std::string Lower(std::string text) {
  // std::tolower is undefined for negative values, which the bytes of non-English text can be as
  // plain char; hence the cast.
  for (char& letter : text) letter = static_cast<char>(std::tolower(static_cast<uint8_t>(letter)));
  return text;
}

Routine Pause(float seconds) { co_await Seconds(seconds); }

}  // namespace

bool EventMode::eventRunning() {
  auto& begun = Singleton<Stories>().begun;
  // Destroyed stories are dropped when somebody asks. A story loaded twice is listed twice, but
  // both entries vanish with its object.
  std::erase_if(begun, [](const Ref<EventMode>& story) { return !story; });
  return !begun.empty();
}

bool EventMode::isEndBySkip() { return Singleton<Stories>().isEndBySkip; }

// ---- From beginning to end

void EventMode::created() {
  Singleton<Stories>().isEndBySkip = false;
  if (CV) CV->SetIgnoresListenerVolume(true);
  SetAuto(ClientConfig::Get<bool>(kAutoSetting));
}

void EventMode::started() {
  if (!TestPath.empty()) Load({.name = TestPath});
  MusicManager::refreshVolume();
  SystemSFX::GetInstance().RefreshVolume();
  CVManager::GetManager().RefreshVolume();
}

bool EventMode::Load(const Story& story) {
  // Happens before the script is looked for, so a failed Load has already ended what was playing.
  Reset();
  story_ = story;
  if (!script_.Load(story.name)) {
    LogError("Can't find " + story.name + " story");
    return false;
  }
  // With 20 nodes, a range of 5 to 9 cuts the script after 9 and starts at 5. A negative or
  // reversed range plays the whole script from 0, and a start beyond the end falls on the last
  // node.
  const bool isRange = 0 <= story.startIndex && story.startIndex <= story.endIndex;
  const int last = script_.Size() - 1;
  if (isRange && story.endIndex < last) script_.CutAfter(story.endIndex);
  Show(isRange ? std::min(story.startIndex, last) : 0);
  return true;
}

void EventMode::ShowCustomEvent(Script<EventNode>::Nodes nodes) {
  if (nodes.empty()) return;
  Reset();
  script_.SetEventList(std::move(nodes));
  Show(0);
}

void EventMode::Reset() {
  // Comes first, or a wait of the previous story could move the new one on.
  StopAllRoutines();
  Clear();
  stage->ClearSpineCG();
  CloseDialog();
  if (LogPanel) LogPanel->Clear();
  currentNode = pickedNode = nullptr;
  locking = isWaiting_ = isPreparing_ = false;
}

void EventMode::Clear() {
  stage->Clear();
  stage->ForgetSpeaker();
  typewriter_.Begin("");
  if (nextBtn) nextBtn->playAudioSFX = true;
  if (storyProgress) storyProgress->SetValue(0);
}

void EventMode::Show(int startIndex) {
  // Listed before the assets load, so eventRunning() is already true during the loading.
  Singleton<Stories>().begun.emplace_back(this);
  isClose_ = false;
  currentNode = script_.First();
  if (fadeController) fadeController->SetAlpha(1);
  // Whoever was speaking beneath it has finished.
  CorePorts::Current().stopVoice();
  StartRoutine(Prepare(startIndex));
}

Routine EventMode::Prepare(int startIndex) {
  stage->ClearBG();
  // Keeps afterFrame from typing or moving on while the assets load.
  isPreparing_ = true;
  co_await stage->PreSetAssets(script_.EventList());
  isPreparing_ = false;
  if (isClose_) co_return;
  CatchUp(startIndex);
  if (fadeController) fadeController->FadeIn(FadeDuration, 0);
  Read();
}

void EventMode::CatchUp(int startIndex) {
  isPreview = true;
  // For startIndex 3 this reads nodes 0, 1 and 2 and stops at 3, so the stage looks as if they had
  // been played. isPreview keeps their waits, voices and log entries out, and counting the steps
  // ends the loop even if the nodes lead back.
  for (int i = 0; i < startIndex && currentNode && currentNode->index != startIndex; ++i) {
    ReadNode(*currentNode);
    currentNode = currentNode->next;
  }
  isPreview = false;
}

void EventMode::Rewind() {
  if (isClose_) return;
  // A wait still running would otherwise move the restarted story on.
  waiting_.Stop();
  isWaiting_ = false;
  CloseSubTitle();
  Clear();
  stage->ClearSpineCG();
  stage->ForgetSides();
  GoTo(script_.First());
}

void EventMode::Close() {
  // The exchange lets just the first call start the fade, however many follow.
  if (!std::exchange(isClose_, true)) StartRoutine(FadeOutAndGo());
}

Routine EventMode::FadeOutAndGo() {
  MusicManager::stop(0.5f);
  if (fadeController) {
    fadeController->FadeOut(FadeDuration, 0);
    co_await Seconds(EndFadeDuration);
  }
  GetObject().Destroy();
}

void EventMode::destroyed() {
  // A story destroyed without Close() does not report to the tutorial.
  if (!isClose_) return;
  SceneManager::ReleaseUnused();
  if (CorePorts::Current().inTutorial()) CorePorts::Current().tellTutorial("wait_event_mode");
}

void EventMode::HideControls() {
  for (const Ref<Button>& button : {skipBtn, autoBtn, logBtn}) SetShown(button, false);
  // Changes this story alone; the player's saved setting is written in AutoPlay.
  SetAuto(false);
}

// ---- Reading

void EventMode::GoTo(EventNode* node) {
  pickedNode = nullptr;
  currentNode = node;
  Read();
}

void EventMode::Read() {
  // IsCircle is given the number of nodes read in this walk, which ends a run of commands that
  // leads back to itself. Running out of nodes ends the story in the same way.
  for (int read = 1; currentNode && !script_.IsCircle(read); ++read) {
    if (ReadNode(*currentNode) == Flow::Waits) return;
    currentNode = currentNode->next;
  }
  currentNode = nullptr;
  Close();
}

EventMode::Flow EventMode::ReadNode(const EventNode& node) {
  if (storyProgress) {
    // Indexes start at 0, so node 4 of 20 shows 0.25 and the last one fills the bar.
    storyProgress->SetValue(static_cast<float>(node.index + 1) /
                            static_cast<float>(script_.Size()));
  }
  cvlen = 0;
  typewriter_.ResetIdle();
  // Counts down once for each node read, and a negative count means no lock. Starting from 2, the
  // next two nodes leave 1 and 0 and the third unlocks, unless spine_lock_cache is set.
  if (spineAnimationLockCount >= 0 && --spineAnimationLockCount < 0 && !spine_lock_cache) {
    SetSkipBtnLock(false);
  }
  HideChoice();
  if (!node.IsDialogue()) return RunCommand(node);
  ReadLine(node);
  return Flow::Waits;
}

void EventMode::ReadLine(const EventNode& line) {
  if (onLineTag && !line.tag.empty()) onLineTag(line.tag);
  if (!line.music.empty()) MusicManager::play(line.music, 0.3f, 0.3f);
  if (!line.background.empty()) stage->ShowBackground(line.background);
  stage->ShowLine(line);

  const std::string speaker = MiscUtilities::RegText(line.name);
  const std::string message = MiscUtilities::RegText(line.message);
  const std::string style =
      line.style.empty() && line.IsSpokenByPlayer() ? "self" : Lower(line.style);
  typewriter_.Begin(message);
  OpenDialog(speaker, style);
  // Catching up stops here: background, music and figures above are applied, but nothing below is
  // logged or heard.
  if (isPreview) return ShowWholeLine();

  // A sound without words is nothing to read again.
  if (LogPanel && !message.empty()) {
    LogPanel->Add(speaker, ReplaceAll(message, "\\n", "\n"), line.cv);
  }
  if (!line.sound.empty()) SystemSFX::GetInstance().Play(line.sound);
  if (!line.cv.empty() && CV) {
    PlayVoice(*CV, FileManager::LoadVoice(line.cv));
    // AutoWait uses this length so that the automatic mode does not cut the voice off.
    cvlen = CV->Clip() ? CV->Clip()->Length() : 0;
  }
  // Lines of this style appear whole at once, without the sound of the next button, and go on by
  // themselves if autoNext is above zero.
  if (!style.starts_with(kNoBorderName)) return;
  ShowWholeLine();
  if (nextBtn) nextBtn->playAudioSFX = false;
  if (line.autoNext > 0) WaitFor(Pause(line.autoNext));
}

void EventMode::OpenDialog(const std::string& speaker, std::string style) {
  CloseDialog();
  const auto found = std::ranges::find_if(dialogStyleList, [&](const Ref<EventDialog>& dialog) {
    // The style has to be the beginning of the dialog object's name, ignoring case, and the first
    // match in the list wins. Every name begins with an empty text, so an empty style is ruled out
    // and gets NormalDialog.
    return !style.empty() && dialog && Lower(dialog->GetObject().Name()).starts_with(style);
  });
  currentDialog = found == dialogStyleList.end() ? NormalDialog : *found;
  if (!currentDialog) return;
  currentDialog->Setup(speaker, style);
  currentDialog->SetActive(true);
}

void EventMode::CloseDialog() {
  SetShown(NormalDialog, false);
  for (const Ref<EventDialog>& dialog : dialogStyleList) SetShown(dialog, false);
}

void EventMode::ShowWholeLine() {
  typewriter_.Finish();
  if (currentDialog) currentDialog->UpdateMessageLabel(typewriter_.Shown());
}

void EventMode::afterFrame() {
  if (isClose_ || isPreparing_ || !currentNode) return;
  // Set each frame, so a change of the voice volume is heard within the current line.
  if (CV) CV->SetVolume(CVManager::GetManager().getVolume());
  if (typewriter_.Advance(Time::Delta(), TypingSpeed) && currentDialog) {
    currentDialog->UpdateMessageLabel(typewriter_.Shown(), typewriter_.ToCome());
  }
  const bool isFading = fadeController && fadeController->IsFading();
  const bool isOver = typewriter_.IsComplete() && !subTitleTimer_.IsRunning();
  if (isAuto && !isFading && isOver && typewriter_.Idle() > AutoWait()) {
    Next(true);
  }
}

// ---- Going on

void EventMode::ClickNext() {
  // The lock stops presses only; the automatic mode calls Next directly and still goes on.
  if (!isSkipLocked_) Next(true);
}

void EventMode::Next(bool forceFadeFinish) {
  // Reset even when nothing happens below, so the automatic mode waits its full time before it
  // tries again.
  typewriter_.ResetIdle();
  if (!currentNode) return LogInfo("currentNode is null.");
  if (IsLock() || isClose_ || stage->IsShaking()) return;
  // A press cannot pass a node with options until one is picked; the automatic mode picks by
  // itself.
  if (!currentNode->option.empty() && !pickedNode) {
    if (isAuto) PickRemembered();
  } else if (currentNode->IsDialogue() && !typewriter_.IsNearlyComplete()) {
    // On a line still being typed the first press only completes it, and the next one moves on.
    if (forceFadeFinish && fadeController) fadeController->ForceFinish();
    ShowWholeLine();
  } else {
    MoveOn(forceFadeFinish);
  }
}

void EventMode::MoveOn(bool forceFadeFinish) {
  CloseSubTitle();
  if (forceFadeFinish && fadeController) fadeController->ForceFinish();
  // A question stays beside its choice.
  ShowWholeLine();
  // A picked answer leads into its own branch. It is read here before GoTo clears it.
  GoTo(pickedNode ? pickedNode : currentNode->next);
}

EventMode::Flow EventMode::WaitFor(Routine wait, bool forceFadeFinish) {
  // While catching up no wait is started, and CatchUp goes on regardless of the returned Waits.
  if (!isPreview) waiting_ = StartRoutine(GoOnAfter(std::move(wait), forceFadeFinish));
  return Flow::Waits;
}

Routine EventMode::GoOnAfter(Routine wait, bool forceFadeFinish) {
  isWaiting_ = true;
  // At least one frame must pass even if the wait is over at once, so MoveOn never runs in the
  // frame in which the node was read.
  const long frame = Time::FrameCount();
  co_await std::move(wait);
  while (stage->IsShaking() || locking || Time::FrameCount() == frame) co_await NextFrame();
  isWaiting_ = false;
  if (!isClose_) MoveOn(forceFadeFinish);
}

// ---- The automatic mode

float EventMode::AutoWait() const {
  // A length of 20 gives 2 seconds, 5 is raised to 1 and 50 is held at 3. A picked answer adds 2,
  // and a voice of 6 seconds makes it at least 6.5.
  float wait = std::clamp(static_cast<float>(typewriter_.Length()) * 0.1f, 1.f, 3.f);
  if (pickedNode) wait += 2;
  wait = std::max(wait, cvlen + 0.5f);
  return spineAnimationLockCount >= 0 ? std::max(wait, spineAnimationLen) : wait;
}

void EventMode::SetAuto(bool isOn) {
  isAuto = isOn;
  SetShown(autoSymbol, isOn);
}

void EventMode::AutoPlay() {
  if (isSkipLocked_) return;
  SetAuto(!isAuto);
  SystemSFX::GetInstance().Play(isAuto ? SystemSFX::ClipName::yes : SystemSFX::ClipName::no);
  ClientConfig::Set(kAutoSetting, isAuto);
}

void EventMode::PauseAuto() {
  typewriter_.ResetIdle();
  // Only the first pause stores the mode; a second one would store the false set by the first.
  if (!std::exchange(isAutoPaused_, true)) Auto_cache = isAuto;
  SetAuto(false);
}

void EventMode::ResumeAuto() {
  typewriter_.ResetIdle();
  if (std::exchange(isAutoPaused_, false)) SetAuto(Auto_cache);
}

// While it is locked the story runs on by itself.
void EventMode::SetSkipBtnLock(bool isLock) {
  // Locking twice must do nothing, or the forced automatic mode would be remembered as the
  // player's choice.
  if (std::exchange(isSkipLocked_, isLock) == isLock) return;
  typewriter_.ResetIdle();
  const bool before = isAutoPaused_ ? Auto_cache : isAuto;
  if (isLock) lock_Auto_cache = before;
  // Locking forces the mode on, and unlocking brings back what lock_Auto_cache holds. During a
  // pause only the stored value changes, and ResumeAuto applies it later.
  Auto_cache = isLock || lock_Auto_cache;
  if (!isAutoPaused_) SetAuto(Auto_cache);
  for (const Ref<Button>& button : disableWhenLockSkip) {
    if (button) button->SetStateCustom(!isLock);
  }
  SetShown(lockImg, isLock);
}

// ---- What lies over the story for a while

void EventMode::ShowLogPanel() {
  if (isSkipLocked_ || isClose_ || !LogPanel) return;
  PauseAuto();
  LogPanel->closeCB = [self = Ref(this)] { self->ResumeAuto(); };
  LogPanel->SetActive(true);
}

void EventMode::ShowSystemPanel() {
  if (isSkipLocked_ || isClose_ || !systemPanel) return;
  PauseAuto();
  systemPanel->closeCB = [self = Ref(this)] { self->ResumeAuto(); };
  systemPanel->SetActive(true);
}

RoutineOf<bool> EventMode::AskHere(std::string title, std::string message, std::string yes,
                                   std::string no) {
  // Stays false when the player declines, since that button calls done alone; agreeing sets it
  // before done wakes the routine.
  const auto isYes = std::make_shared<bool>(false);
  PauseAuto();
  co_await Called([&](std::function<void()> done) {
    const auto agree = [isYes, done] {
      *isYes = true;
      done();
    };
    MsgBox->Msg(title, message, agree, done, yes, no);
  });
  ResumeAuto();
  co_return *isYes;
}

void EventMode::PressBack() {
  // Back skips only while the skip button is shown, so HideControls turns it off as well.
  if (skipBtn && skipBtn->GetObject().IsActiveSelf()) Skip();
}

void EventMode::Skip() {
  if (!isSkipLocked_ && !isClose_) StartRoutine(AskAndSkip());
}

Routine EventMode::AskAndSkip() {
  if (story_.showSkipPoPUP) {
    // Confirm does not pause the automatic mode by itself, as AskHere does, so the story would run
    // on behind the question.
    PauseAuto();
    const bool isSure =
        co_await Confirm(Caption::Get("uipop_Story"), Caption::Get("uipop_Story_skip"));
    ResumeAuto();
    if (!isSure) co_return;
  }
  SystemSFX::GetInstance().Play(SystemSFX::ClipName::no);
  if (MsgBox && !story_.outline.empty()) {
    const bool isEnough =
        co_await AskHere(Caption::Get("2_lobby_quest_storyOutline"), story_.outline,
                         Caption::Get("2_lobby_quest_storyOutline_yes"),
                         Caption::Get("2_lobby_quest_storyOutline_no"));
    // The player wants to go on after the outline, so the story simply continues.
    if (!isEnough) co_return;
  }
  // Set just on this path: a story read to its end leaves it false.
  Singleton<Stories>().isEndBySkip = true;
  Close();
}
