/*
 * Plays a script of nodes as a tutorial step. Read runs commands one after another until a line of
 * dialogue, an awaited event or a hold stops it. It goes on by the player's tap through Next, by
 * SendWaitEvent with the awaited name, or when the held routine is over. On a line currentNode
 * stays at that line until NextTo moves it, while for a command it has already moved on. Meanwhile
 * frame types the text, and gets a step moving again that has been held up for too long.
 */
#include "story/tutorial/TutorialStep.h"

#include <charconv>
#include <cmath>
#include <map>
#include <utility>

#include "core/files/FileManager.h"
#include "core/scenes/EventNote.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/loop/Time.h"
#include "engine/sound/AudioSource.h"
#include "engine/tweens/PlaceTweens.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ColorTweens.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "lobby/AfterRefresh.h"
#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyMode.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "model/ClientData.h"
#include "net/ServerAPI.h"
#include "story/EventMode.h"
#include "story/StoryWidgets.h"
#include "story/tutorial/TutorialAnchor.h"
#include "story/tutorial/TutorialSystem.h"
#include "ui/display/audio/CVManager.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/Ports.h"
#include "ui/framework/screens/UIPopUp_.h"
#include "ui/framework/widgets/TutorialGate.h"

REGISTER_COMPONENT(TutorialStep);

namespace {

using Node = const TutorialNode&;

// The lock also gives the length of the closing fade. The patience is in seconds.
constexpr float kLockSeconds = 0.45f, kPatience = 3;

template <typename T>
std::optional<T> Number(std::string_view text) {
  while (text.starts_with(' ')) text.remove_prefix(1);
  T value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // The number has to fill the whole text after leading blanks: " 12" gives 12, while "12px" and
  // "" give none. For a float from_chars also reads "inf" and "nan", which the next line drops.
  const bool isNumber = error == std::errc() && end == text.data() + text.size();
  return isNumber && std::isfinite(static_cast<double>(value)) ? std::optional(value)
                                                               : std::nullopt;
}

// While a scene is loaded into it.
bool IsLobbyDark() {
  bool isActive = false, isBlack = false;
  if (LobbyMode::instance) LobbyMode::instance->Blocker().GetCustomBlockerState(isActive, isBlack);
  return isActive && isBlack;
}

// By what lies above the tutorials.
bool IsCovered() {
  // Only what lies at the middle of the screen is looked at.
  const Object* top = EventSystem::ObjectAt(Painter::ScreenSize() * 0.5f);
  return top && LiesAboveTutorials(*top);
}

// Of a command that is passed over without one.
template <typename T>
std::optional<T> NumberOf(Node node) {
  const auto number = Number<T>(node.param);
  if (!number) LogError(node.command + ": \"" + node.param + "\" is no number.");
  return number;
}

// What stands before the comma, and behind it.
std::pair<std::string, std::optional<std::string>> Pair(const std::string& text) {
  // "3,50" gives "3" and "50", and "3" gives "3" and nothing. Further commas stay in the second
  // part.
  const size_t comma = text.find(',');
  if (comma == text.npos) return {text, std::nullopt};
  return {text.substr(0, comma), text.substr(comma + 1)};
}

Routine Pause(float seconds) { co_await Seconds(seconds); }
// Takes the condition by value, so that it lives as long as the routine that asks it.
Routine Come(std::function<bool()> condition) { co_await Until(condition); }

void OpenQuests(Node node) {
  const auto areaID = NumberOf<int>(node);
  if (areaID && LobbyMode::instance) CommandManager::Execute({CommandType::QUEST, *areaID, 0});
}

void UpdateUserData() {
  if (!LobbyMode::instance) return LogError("updateUserData: there is no lobby.");
  LobbyMode::instance->Refresh().TriggerUpdateUserData();
}

void ModifyUnitMP(Node node) {
  // "7,100" sends 7 and 100, and "7" sends 7 and 0, as a part that is missing or no number counts
  // as 0.
  const auto [actor, value] = Pair(node.param);
  EventNote::EventNote::TriggerEvent(
      EventNote::EventName::Tutorial_BattleModifyUnitMP,
      EventNote::Tutorial_BattleModifyUnitMPEventData(Number<int>(actor).value_or(0),
                                                      Number<int>(value.value_or("")).value_or(0)));
}

void ClearUI() {
  if (LobbyMode::instance) LobbyMode::instance->Screens().CloseAllUI();
  UIPopUp_::Close();
}

}  // namespace

// ---- The nodes

void TutorialNode::Link(const Script<TutorialNode>& script, int) {
  // A jump replaces the node that would have followed.
  if (const std::string_view jump = EditionJump(); !jump.empty()) next = script.FindEventNode(jump);
}

// Only a negative index, such as the -1 of a tap, leads on. For others the result is null, on
// which Read closes the step.
TutorialNode* TutorialNode::Next(int index) const {
  if (index < 0) return next;
  LogError("unknown index:" + std::to_string(index));
  return nullptr;
}

// ---- From beginning to end

bool TutorialStep::IsDue() const {
  if (!SkipFlag.empty() && ClientData::instance().HasFlag(SkipFlag)) return false;
  // A script of its own, so that asking does not disturb the one in script_.
  Script<EventNode> script;
  return EventName.empty() || (script.Load(EventName) && script.First());
}

void TutorialStep::Begin() {
  MusicManager::refreshVolume();
  SystemSFX::GetInstance().RefreshVolume();
  CVManager::GetManager().RefreshVolume();
  // Without a name the step is only shown, and no script is started.
  if (IsDue()) EventName.empty() ? SetActive(true) : void(Load(EventName));
}

bool TutorialStep::Load(const std::string& name) {
  if (!script_.Load(name)) return false;
  Start();
  return true;
}

void TutorialStep::ShowCustomEvent(Script<EventNode>::Nodes nodes) {
  if (nodes.empty()) return;
  script_.SetEventList(std::move(nodes));
  Start();
}

void TutorialStep::Start() {
  // Comes first, since a wait left from the last script would otherwise read on in the new one.
  StopAllRoutines();
  Clear();
  SetText(Text, "");
  SetText(NameLabel, "");
  waitingEvent.clear();
  // isClosing_ has to be cleared too, or a step that was closed once could not be closed again.
  isHeld_ = isClosing_ = awaitsScene_ = false;
  currentNode = script_.First();
  SetActive(true);
  StartRoutine(FadeIn());
}

void TutorialStep::Clear() {
  // An empty text is complete at once, so frame no longer writes to the label. What stands there
  // stays until someone sets it.
  typewriter_.Begin("");
  if (NameLabel) NameLabel->GetObject().Parent()->SetActive(false);
}

Routine TutorialStep::FadeIn() {
  if (auto* panel = GetComponent<Panel>()) {
    panel->alpha = 0;
    TweenAlpha::Begin(GetObject(), 1.45f, 1).ease = Ease::OutExpo;
  }
  locking = true;
  // The fade in is given 1.45 seconds, but the lock ends after 0.45, so the first node is read
  // while the panel is still fading. Next does nothing until then.
  co_await Seconds(kLockSeconds);
  locking = false;
  Read();
}

void TutorialStep::Skip() {
  SystemSFX::GetInstance().Play(SystemSFX::ClipName::no);
  Close();
}

void TutorialStep::Close() {
  // A second call, as by tapping to skip twice, ends here and starts no second fade.
  if (std::exchange(isClosing_, true)) return;
  waitingEvent.clear();
  currentNode = nullptr;
  // With the event, the node and the hold gone, nothing reads on during the fade.
  hold_.Stop();
  StartRoutine(FadeOut());
}

Routine TutorialStep::FadeOut() {
  if (GetComponent<Panel>()) {
    TweenAlpha::Begin(GetObject(), kLockSeconds, 0).ease = Ease::OutExpo;
    co_await Seconds(kLockSeconds);
  }
  SetActive(false);
}

// ---- Reading

void TutorialStep::Read() {
  // The count starts anew with each call, so it covers only nodes read without a stop. IsCircle
  // gets it to tell commands that lead round in a ring, and the step closes.
  for (int read = 1; waitingEvent.empty() && !isHeld_; ++read) {
    if (!currentNode || script_.IsCircle(read)) return Close();
    const EventNode& node = *currentNode;
    if (node.IsDialogue()) {
      Say(node);
      // The line goes on being typed while what follows it runs.
      if (node.param != "sys_auto_next") return;
    }
    // Moved on before the command runs, since a command may start a wait. After "wait" with
    // "shop", SendWaitEvent("shop") only clears the event and reads from currentNode, which must
    // already be the following node.
    currentNode = node.next;
    // A name that is not in the table is passed over.
    if (const Command command = FindCommand(node.command)) command(*this, node);
  }
}

void TutorialStep::Say(const EventNode& line) {
  SetText(Text, "");
  if (NameLabel) {
    NameLabel->GetObject().Parent()->SetActive(!line.name.empty());
    NameLabel->SetText(MiscUtilities::RegText(line.name));
  }
  typewriter_.Begin(MiscUtilities::RegText(line.message));
  if (!line.music.empty()) MusicManager::play(line.music, 1, 1);
  if (!line.sound.empty()) SystemSFX::GetInstance().Play(line.sound);
  if (!line.cv.empty()) {
    PlayVoice(*Ref(CVManager::GetManager().GetAudioSource()), FileManager::LoadVoice(line.cv));
  }
  if (CurrentSprite) {
    StartRoutine(ShowNarrator(line));
  } else if (line.HasLook()) {
    LogWarning(GetObject().Path() + " has no narrator.");
  }
}

// Holds its own copy of the line, so it does not depend on the script's node while the face is
// being set up.
Routine TutorialStep::ShowNarrator(EventNode line) {
  // With face 3 shown, a line with face 5 stores 5, gets 3 back and sets the narrator up. The next
  // line with 5 gets 5 back and skips that. A negative face keeps the one shown.
  if (line.faceID >= 0 && std::exchange(CurrentFace, line.faceID) != line.faceID) {
    CurrentSprite->SetColor({}, 1, 1, 0);
    co_await CurrentSprite->Setup_big(line.faceID, nullptr, {});
  }
  if (line.HasLook()) CurrentSprite->ChangeSkinAndAnimate(line.skin, line.skinAnimate);
}

void TutorialStep::frame() {
  if (typewriter_.Advance(Time::Delta(), TypingSpeed) && Text) {
    Text->SetText(typewriter_.Shown(), typewriter_.ToCome());
  }
  // Only an unbroken hold counts: two of 2 seconds with a free frame between them do not reach the
  // 3 seconds of patience.
  heldUpFor_ = IsHeldUp() ? heldUpFor_ + Time::Delta() : 0;
  if (heldUpFor_ <= kPatience) return;
  // Without the scene there is nothing to teach. It comes again, since its flags are not set.
  if (awaitsScene_) return TutorialSystem::GetInstance()->End();
  // The step sends itself the event it waits for, and so passes the control that cannot be used.
  // The name is copied, since SendWaitEvent clears waitingEvent while its parameter refers to it.
  SendWaitEvent(std::string(waitingEvent));
}

// By a scene that does not come, or by a control that the hand is to lie on, and which is not there
// or cannot be used. What is still being loaded is waited for, and so is the player, who may have a
// question to answer or a puzzle to solve.
bool TutorialStep::IsHeldUp() const {
  if (ServerAPI::IsDoingAPI() || IsLobbyDark() || IsCovered()) return false;
  if (awaitsScene_) return true;
  if (waitingEvent.empty()) return false;
  const auto* pointer = GetObject().GetInChildren<TutorialAnchor>();
  // An event on which the hand does not point is left to the player, however long it takes.
  if (!pointer || pointer->FollowButtonID != waitingEvent) return false;
  const Object* target = pointer->Target();
  const Button* button = target ? target->Get<Button>() : nullptr;
  // A target without a Button counts as usable.
  return !target || (button && !button->IsInteractable());
}

void TutorialStep::Next() {
  if (locking || isHeld_ || isClosing_ || !waitingEvent.empty()) return;
  if (!currentNode) return Close();
  // Asked before Finish, after which it would always be true. With one of four letters shown, a
  // tap completes the line and a second goes on. With three shown, one tap does both.
  const bool wasComplete = typewriter_.IsNearlyComplete();
  typewriter_.Finish();
  SetText(Text, typewriter_.Shown());
  if (wasComplete) NextTo(-1);
}

void TutorialStep::NextTo(int index) {
  if (!currentNode) return LogInfo("currentNode is null.");
  currentNode = currentNode->Next(index);
  Read();
}

void TutorialStep::SendWaitEvent(const std::string& eventName) {
  // Events with other names are ignored, so a sender need not know what is awaited.
  if (waitingEvent.empty() || eventName != waitingEvent) return;
  waitingEvent.clear();
  Read();
}

void TutorialStep::Hold(Routine wait) {
  // isHeld_ ends the loop in Read, and hold_ is kept so that Close can stop the wait.
  isHeld_ = true;
  hold_ = StartRoutine(ReadAfter(std::move(wait)));
}

Routine TutorialStep::ReadAfter(Routine wait) {
  co_await std::move(wait);
  // Let go before Read, since Read may close the step, which would stop the very routine that is
  // running, or may store a new hold that must not be wiped afterwards.
  hold_ = {};
  isHeld_ = awaitsScene_ = false;
  Read();
}

// ---- The commands

TutorialStep::Command TutorialStep::FindCommand(std::string_view name) {
  using Step = TutorialStep&;
  // One table serves all steps, so its functions capture nothing and get the step as an argument.
  static const std::map<std::string_view, Command> commands = {
      // ---- The step itself.
      {"on", [](Step step, Node node) { step.SwitchChildren(node, true); }},
      {"off", [](Step step, Node node) { step.SwitchChildren(node, false); }},
      {"clear",
       [](Step step, Node) {
         step.Clear();
         // Forgets the face, so that the next line that names one sets it up again, even if it is
         // the same.
         step.CurrentFace = -1;
       }},
      {"sprite_x", [](Step step, Node node) { step.MoveNarrator(node.param, {}); }},
      {"sprite_y", [](Step step, Node node) { step.MoveNarrator({}, node.param); }},
      {"sprite_xy",
       [](Step step, Node node) {
         // Without a comma y is empty, and the narrator keeps its height.
         const auto [x, y] = Pair(node.param);
         step.MoveNarrator(x, y);
       }},
      {"impact", [](Step, Node) { SystemSFX::GetInstance().Play("fx_fistHit"); }},
      {"morale", [](Step, Node) { SystemSFX::GetInstance().Play("charge"); }},
      {"mute", [](Step, Node) { MusicManager::stop(1); }},

      // ---- The game around it.
      {"changeScene",
       [](Step step, Node node) {
         step.Clear();
         // No routine belongs to this hold. If ChangeScene answers true, reading stops here, and a
         // new Start clears it.
         step.isHeld_ = ChangeScene(node.message);
       }},
      {"returnToLobby",
       [](Step, Node) {
         if (LobbyMode::instance) LobbyMode::instance->ReturnToLobby();
       }},
      {"clearUI", [](Step, Node) { ClearUI(); }},
      {"QuestSelector", [](Step, Node node) { OpenQuests(node); }},
      {"updateUserData", [](Step, Node) { UpdateUserData(); }},
      {"setFlag", [](Step, Node node) { ClientData::instance().SetFlag(node.param); }},
      {"battle_modifyUnitMP", [](Step, Node node) { ModifyUnitMP(node); }},

      // ---- Waits.
      {"wait", [](Step step, Node node) { step.waitingEvent = node.param; }},
      {"wait_event_mode",
       [](Step step, Node node) {
         // The awaited name is the command's own, "wait_event_mode". With no event running, the
         // script goes straight on.
         if (EventMode::eventRunning()) step.waitingEvent = node.command;
       }},
      {"waitSec",
       [](Step step, Node node) {
         // An empty optional compares as less than 0, so a text that is no number is passed over
         // just like 0 or a negative time.
         if (const auto seconds = NumberOf<float>(node); seconds > 0) step.Hold(Pause(*seconds));
       }},
      {"waitFlag",
       [](Step step, Node node) {
         if (node.param.empty()) return;
         // The flag's name is copied into the condition, which is asked in later frames.
         step.Hold(Come([flag = node.param] { return ClientData::instance().HasFlag(flag); }));
       }},
      {"waitServerAPI",
       [](Step step, Node) { step.Hold(Come([] { return !ServerAPI::IsDoingAPI(); })); }},
      {"waitGachaMode",
       [](Step step, Node) {
         // Puts this wait under the patience in frame, and ReadAfter takes it back. The wait for
         // the end below does not set it, as the player may stay there as long as they like.
         step.awaitsScene_ = true;
         step.Hold(Come([] { return UIPorts::Current().isGachaOpen(); }));
       }},
      {"waitGachaModeEnd",
       [](Step step, Node) { step.Hold(Come([] { return !UIPorts::Current().isGachaOpen(); })); }},
  };
  const auto found = commands.find(name);
  return found == commands.end() ? nullptr : found->second;
}

bool TutorialStep::IsCommand(std::string_view name) { return FindCommand(name); }

void TutorialStep::SwitchChildren(const EventNode& node, bool isShown) {
  // Goes through a copy of the list, since switching an object may run code that changes the
  // children. Each child of that name is switched, not just the first.
  for (Object* child : std::vector(GetObject().Children())) {
    if (child->Name() != node.param) continue;
    auto* pointer = child->Get<TutorialAnchor>();
    // Set before the pointer is shown, so that it does not come up with the id of an earlier
    // target.
    if (pointer && isShown) pointer->FollowButtonID = node.pointTo;
    child->SetActive(isShown);
  }
}

void TutorialStep::MoveNarrator(std::optional<std::string> x, std::optional<std::string> y) {
  if (!CurrentSprite) return LogWarning(GetObject().Path() + " has no narrator.");
  Object& narrator = CurrentSprite->GetObject();
  Vec3 place = narrator.Position();
  // A coordinate that is not given keeps its value, but one that is given and is no number becomes
  // 0.
  if (x) place.x = Number<float>(*x).value_or(0);
  if (y) place.y = Number<float>(*y).value_or(0);
  TweenPosition::Begin(narrator, 0.15f, place);
}
