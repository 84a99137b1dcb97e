// The commands of a story's script, and its choices.
#include <algorithm>
#include <map>
#include <set>
#include <utility>

#include "core/files/FileManager.h"
#include "core/texts/Caption.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/loop/Called.h"
#include "engine/widgets/Optional.h"
#include "model/ClientData.h"
#include "story/EventMode.h"
#include "story/StoryStage.h"
#include "story/StoryWidgets.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/animated/FadeController.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/UIPopUp_.h"

namespace {

using Node = const EventNode&;

Routine Pause(float seconds) { co_await Seconds(seconds); }

// The flag name is taken and captured by value, because the wait goes on long after the node or
// string it came from was last used by the caller.
Routine FlagSet(std::string flag) {
  co_await Until([flag] { return ClientData::instance().HasFlag(flag); });
}

// Turns a request that reports back through `done` into something that can be awaited, so that
// Input can pass it to WaitFor like a timed pause.
Routine Answered(std::function<void(std::function<void()> done)> ask) { co_await Called(ask); }

// An option without a key never counts as held, so a choice that uses no keys greys nothing out
// and asks for no confirmation.
bool IsHeld(const EventNodeOption& option) {
  return !option.pickFlagKey.empty() && ClientData::instance().HasFlag(option.pickFlagKey);
}

}  // namespace

// ---- The table

EventMode::Command EventMode::FindCommand(std::string_view name) {
  // Most commands are one call and never wait.
#define CHAINS(call)                 \
  [](EventMode& player, Node node) { \
    call;                            \
    return Flow::Chains;             \
  }
  // Built once, on the first call. The lambdas capture nothing, which is what lets them convert to
  // the plain function pointer Command. They get everything they need from `player` and `node`.
  static const std::map<std::string_view, Command> commands = {
      {"char on", CHAINS(player.stage->CharOn(node))},
      {"char off", CHAINS(player.stage->CharOff(node))},
      {"char move", CHAINS(player.stage->CharMove(node))},
      {"char change", CHAINS(player.stage->CharChange(node))},
      {"char highlight", CHAINS(player.stage->CharHighlight(node))},
      {"wipe on", CHAINS(player.stage->WipeOn(node))},
      {"wipe off", CHAINS(player.stage->WipeOff())},
      {"wipe close", CHAINS(player.stage->WipeClose())},
      {"clear", CHAINS(player.Clear())},
      {"clearBG", CHAINS(player.stage->ClearBG())},
      {"clear Prefab", CHAINS(player.stage->ClearPrefab())},
      {"image on", CHAINS(player.stage->ImageOn(node))},
      {"image off", CHAINS(player.stage->ImageOff())},
      {"cg", CHAINS(player.stage->CG(node))},
      {"fx", CHAINS(player.stage->FxOpen(node.param, {}))},
      {"fx_open", CHAINS(player.stage->FxOpen(node.param, {node.x, node.y}))},
      {"fx_close", CHAINS(player.stage->FxClose(node.param))},
      {"spine on", CHAINS(player.stage->SpineOn(node))},
      {"spine off", CHAINS(player.stage->ClearSpineCG())},
      {"setFlag", CHAINS(if (!player.isPreview) ClientData::instance().SetFlag(node.param))},
      {"lock", CHAINS(if (node.param == "skipButton") player.SetSkipBtnLock(true))},
      {"unlock", CHAINS(if (node.param == "skipButton") player.SetSkipBtnLock(false))},
      {"movieMode",
       CHAINS(SetShown(player.NormalSkipDiag, false); SetShown(player.MovSkipDiag, true))},
      {"mute", CHAINS(MusicManager::stop(1))},
      {"spine animation", [](EventMode& player, Node node) { return player.SpineAnimation(node); }},
      {"impact", [](EventMode& player, Node node) { return player.Impact(node); }},
      {"fade", [](EventMode& player, Node node) { return player.Fade(node); }},
      {"sub title", [](EventMode& player, Node node) { return player.ShowSubTitle(node); }},
      {"switch", [](EventMode& player, Node node) { return player.ShowChoice(node); }},
      {"input", [](EventMode& player, Node node) { return player.Input(node); }},
      {"wait", [](EventMode& player, Node node) { return player.WaitFor(Pause(node.duration)); }},
      {"waitFlag",
       [](EventMode& player, Node node) {
         // Without a flag name there is nothing to wait for, so the story reads on.
         return node.param.empty() ? Flow::Chains : player.WaitFor(FlagSet(node.param));
       }},
      {"changeScene",
       [](EventMode& player, Node node) {
         player.Clear();
         // In a preview the stage is cleared but ChangeScene is not called. When it returns true,
         // isWaiting_ keeps the player locked, and no routine is started here that would move the
         // story on.
         player.isWaiting_ = !player.isPreview && ChangeScene(node.message);
         return player.isWaiting_ ? Flow::Waits : Flow::Chains;
       }},
  };
#undef CHAINS
  // An unknown name gives null, which IsCommand reports as false and RunCommand treats as a node
  // that simply chains on.
  const auto found = commands.find(name);
  return found == commands.end() ? nullptr : found->second;
}

bool EventMode::IsCommand(std::string_view name) { return FindCommand(name); }

EventMode::Flow EventMode::RunCommand(Node node) {
  // A choice leaves the dialog open, so that the line before it can still be read while answering.
  // _NextTo closes it once an answer is taken.
  if (node.command != "switch") CloseDialog();
  // Started before the command is looked up, so a node whose command is empty or unknown can still
  // change the music.
  if (!node.music.empty()) MusicManager::play(node.music, 1, 1);
  const Command command = FindCommand(node.command);
  return command ? command(*this, node) : Flow::Chains;
}

// ---- The longer ones

EventMode::Flow EventMode::SpineAnimation(Node node) {
  const float seconds = stage->SpineAnimation(node.param);
  if (seconds > 0 && node.lockCount >= 1) {
    // A lock that an earlier animation holds is still an animation's to release.
    if (spineAnimationLockCount < 0) spine_lock_cache = isSkipLocked_;
    spineAnimationLockCount = node.lockCount;
    // An animation of 6 seconds with a lockCount of 3 gives each of the three nodes 2 seconds. The
    // check above keeps lockCount at 1 or more, so this never divides by zero.
    spineAnimationLen = seconds / static_cast<float>(node.lockCount);
    SetSkipBtnLock(true);
  }
  return Flow::Chains;
}

EventMode::Flow EventMode::Impact(Node node) {
  if (isPreview) return Flow::Chains;
  stage->Shake(node.duration > 0 ? node.duration : 0.45f);
  if (node.param != "silence") SystemSFX::GetInstance().Play("impact");
  return Flow::Chains;
}

// With the usual times the story goes on in the dark, and what comes next fades in.
EventMode::Flow EventMode::Fade(Node node) {
  if (isPreview) return Flow::Chains;
  // A time that is not given takes half the duration. With a duration of 2 and neither x nor y,
  // both are 1 and nothing remains between them; with x and y at 0.5, 1 second remains. The
  // remainder is kept from going below 0 when x and y exceed the duration.
  const float out = node.x > 0 ? node.x : node.duration / 2;
  const float in = node.y > 0 ? node.y : node.duration / 2;
  // An effect found under the node's param takes the place of the ordinary fade; the wait below is
  // the same for both.
  if (Object* effect = stage->GetFx(node.param)) {
    effect->SetActive(true);
  } else if (fadeController) {
    fadeController->Fade(out, in, std::max(node.duration - out - in, 0.f), 0);
  }
  // Passes false, unlike the other waits here, since part of the fade may still have to run: in a
  // 2 second fade of equal halves the story goes on after 1.
  return WaitFor(Pause(in), false);
}

EventMode::Flow EventMode::Input(Node node) {
  typewriter_.Begin("");
  if (isPreview) return Flow::Chains;
  if (!command_input_callback) {
    LogWarning("Didn't set correctly input callback, directly continue.");
    return Flow::Chains;
  }
  // bind_front copies both the callback and the message, so the wait depends neither on the node
  // nor on the member staying as it is. Only `done` is left to be filled in.
  return WaitFor(Answered(std::bind_front(command_input_callback, node.message)));
}

// "Chapter one|The Quay": the small line, then the large one.
EventMode::Flow EventMode::ShowSubTitle(Node node) {
  if (isPreview) return Flow::Chains;
  const auto [package, asset] = FileManager::AnalysisPath(node.assetName);
  subTitleGO = stage->AddInFront(FileManager::LoadPrefab(package, asset));
  if (auto* card = subTitleGO ? subTitleGO->GetInChildren<SubTitle>(true) : nullptr) {
    const size_t bar = node.message.find('|');
    // For the example above this passes "The Quay" first and "Chapter one" second. Without a bar,
    // npos makes the second substr take the whole message, and the first text stays empty.
    card->Setup(bar == std::string::npos ? "" : node.message.substr(bar + 1),
                node.message.substr(0, bar));
  }
  // Without a duration no timer runs and the card stays until something else moves the story on.
  // WaitFor is not used, so the card itself does not set isWaiting_.
  if (node.duration > 0) subTitleTimer_ = StartRoutine(SubTitleCallback(node.duration));
  return Flow::Waits;
}

Routine EventMode::SubTitleCallback(float seconds) {
  co_await Seconds(seconds);
  while (stage->IsShaking() || locking) co_await NextFrame();
  // Cleared before Next, so that a CloseSubTitle reached from there does not stop the very routine
  // that is calling it.
  subTitleTimer_ = {};
  Next(true);
}

void EventMode::CloseSubTitle() {
  // Stopped first, or the timer of a card that is already gone would later move the story on by
  // one more node.
  subTitleTimer_.Stop();
  if (subTitleGO) subTitleGO->Destroy();
}

// ---- Choices

EventMode::Flow EventMode::ShowChoice(Node node) {
  if (node.option.empty() || isPreview) return Flow::Waits;
  SetShown(EventOptionUIObject, true);
  EventOptionScrollView->SetActive(true);
  // Worked out once for all cards. If the second of three options is held, the first and third get
  // true and the second false; if none is held, all get false. This matches what IsValidOption
  // accepts.
  const bool anyFlagged = std::ranges::any_of(node.option, IsHeld);
  EventOptionScrollView->Show<EventOptionCard>(
      node.option, [anyFlagged](EventOptionCard& card, const EventNodeOption& option, int index) {
        card.Setup(index, MiscUtilities::RegText(option.message), anyFlagged && !IsHeld(option));
      });
  if (node.faceID >= 0 && FaceSwitchUI && FaceSwitch) {
    faceSwitchSetup_ = StartRoutine(ShowFaceSwitch(node));
  }
  return Flow::Waits;
}

// Takes the node by value because it outlives the call, and shows the panel only when the face is
// ready.
Routine EventMode::ShowFaceSwitch(EventNode node) {
  co_await stage->ShowBeside(FaceSwitch, std::move(node));
  FaceSwitchUI->SetActive(true);
}

void EventMode::HideChoice() {
  // A face still loading would otherwise open its panel again after the choice has closed.
  faceSwitchSetup_.Stop();
  SetShown(EventOptionUIObject, false);
  SetShown(FaceSwitchUI, false);
}

// Until one of the keys is held every answer may be given, and from then on only that one.
bool EventMode::IsValidOption(int index) const {
  if (!currentNode || index < 0 || std::cmp_greater_equal(index, currentNode->option.size())) {
    return false;
  }
  const auto& options = currentNode->option;
  std::set<std::string> keys;
  for (const EventNodeOption& option : options) {
    if (!option.pickFlagKey.empty()) keys.insert(option.pickFlagKey);
  }
  if (keys.empty()) return true;
  // The set counts different keys, so two options sharing a key, or one with a key beside one
  // without, make the whole choice invalid. Either every option has its own key or none has one.
  if (keys.size() != options.size()) {
    LogError("[EventMode] Pick Flag had not been set up correctly!");
    return false;
  }
  // With none held, both sides are false and every index passes. Once one is held, the right side
  // is true and only a held option passes.
  return IsHeld(options[index]) == std::ranges::any_of(options, IsHeld);
}

void EventMode::PickRemembered() {
  // If nothing is held, pickedNode keeps its value. Needs a current node.
  const auto held = std::ranges::find_if(currentNode->option, IsHeld);
  if (held != currentNode->option.end()) pickedNode = held->next;
}

void EventMode::NextTo(int index) {
  if (!currentNode) return LogInfo("currentNode is null.");
  if (isClose_ || !IsValidOption(index)) return;
  pickedNode = nullptr;
  StartRoutine(HandlePickOption(index));
}

Routine EventMode::HandlePickOption(int index) {
  const EventNode* asked = currentNode;
  // Copied, because the question below suspends the routine and currentNode may be another by the
  // time it is answered.
  const EventNodeOption option = asked->option[index];
  if (!option.pickFlagKey.empty() && !IsHeld(option)) {
    if (!MsgBox) co_return;
    const bool isSure = co_await AskHere(Caption::Get("2_lobby_quest_storyPickTitle"),
                                         Caption::Get("2_lobby_quest_storyPickMsg"));
    // If the story moved on meanwhile, the index would point into another node's options. The flag
    // is set only after this check, so a refusal leaves all answers open.
    if (!isSure || currentNode != asked) co_return;
    ClientData::instance().SetFlag(option.pickFlagKey);
  }
  _NextTo(index);
}

void EventMode::_NextTo(int index) {
  CloseDialog();
  const EventNodeOption& option = currentNode->option[index];
  // Logged before GoTo, while `option` still belongs to the current node.
  if (LogPanel) {
    LogPanel->Add(MiscUtilities::RegText(option.name.empty() ? "<name>" : option.name) +
                      Caption::Get("x_eventmode_switchLog_prefix") +
                      Caption::Get("x_eventmode_switchLog"),
                  MiscUtilities::RegText(option.message), "");
  }
  GoTo(currentNode->Next(index));
}
