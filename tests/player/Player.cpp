/*
 * Plays the game as someone with one finger would: it finds things by name or by the text on them,
 * posts touches and keys to the Input, and calls Play so that the game takes them in. A tap by
 * name runs through Find, then Reach, which waits until the thing can be touched, and then
 * TapFound. TapAt, Press and Drag take a place on the screen as it is given. Fail saves a picture
 * and throws, which ends the test, while logged errors and flaws in a picture are added as
 * failures and let it go on.
 */
#include "player/Player.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <stdexcept>

#include "engine/Log.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "engine/loop/BesideFrame.h"
#include "engine/tweens/Motion.h"
#include "engine/tweens/Tweener.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/ScrollView.h"
#include "features/expeditions/idle/IdleGame.h"
#include "lobby/ports/NoticePorts.h"
#include "net/ServerAPI.h"
#include "player/DailyCalendar.h"
#include "player/Flaws.h"
#include "player/ForcedQuests.h"
#include "player/Greetings.h"
#include "player/Sight.h"
#include "player/SteppedTime.h"
#include "startup/StartPorts.h"
#include "ui/framework/screens/UILoading.h"

namespace {

bool IsNamed(const Object& object, std::string_view what) {
  const Button* button = object.Get<Button>();
  // Compares the whole name first, then splits at the last slash: for "Shop/Buy" the object must
  // be named Buy, and its direct parent must match "Shop", by name or by button id.
  if (object.Name() == what || (button && button->buttonID == what)) return true;
  const size_t slash = what.rfind('/');
  return slash != what.npos && object.Name() == what.substr(slash + 1) && object.Parent() &&
         IsNamed(*object.Parent(), what.substr(0, slash));
}

bool Says(const Object& object, std::string_view what) {
  const Label* label = object.Get<Label>();
  // A part of the text is enough, so "Buy" also finds "Buy all".
  return label && label->Text().find(what) != std::string::npos && CanBeRead(*label);
}

bool IsWaitingForTheServer() {
  return BesideFrame::Count() > 0 || UILoading::Count() > 0 || ServerAPI::IsDoingAPI();
}

bool IsAnythingOnItsWay() {
  for (const Object* object : ShownObjects()) {
    const ScrollView* view = object->Get<ScrollView>();
    if (view && view->IsMoving()) return true;
    for (const Tweener* tween : object->GetAll<Tweener>()) {
      // Only tweens that run once count, as one that repeats would keep Settle waiting.
      if (tween->IsActiveAndEnabled() && tween->style == TweenStyle::Once) return true;
    }
  }
  return Motion::IsAnyRunning();
}

}  // namespace

// ---- The device

Player::Player(GameOptions options) : options_(std::move(options)) {
  // The server comes first because the game's options need its address.
  server_ = std::make_unique<LocalServer>();
  options_.server = server_->Address();
  Player::StartAgain();
  WatchErrors([this](std::string_view text) { HearError(text); });
}

Player::~Player() {
  // The game goes before the server it talks to. The watch ends after both, so errors logged while
  // they close still count, and before this Player is gone, as the watcher calls into it.
  game_.reset();
  server_.reset();
  WatchErrors({});
  for (const Expected& error : expected_) {
    if (error.isMissing) ADD_FAILURE() << "No error was logged that holds: " << error.text;
  }
}

void Player::StartAgain() {
  // Without this, the assignment below would build the new game while the old one still lives. The
  // folder and the server stay the same across starts.
  game_.reset();
  Device::Reset();
  SetPersistentFolder(folder_.path);
  game_ = std::make_unique<Game>(options_);
  // These wishes are read at each start, so an object such as DailyCalendar has to exist before
  // the Player, or before the next StartAgain.
  IdleGame::entersForcedQuests = ForcedQuests::areWanted;
  if (!DailyCalendar::isWanted) NoticePorts::Current().queueLoginBonus = [] {};
  if (!FirstSettings::isWanted) StartPorts::Current().offersFirstSettings = [] { return false; };
  if (!DailyNotices::isWanted) {
    StartPorts::Current().offersDailyNotices = [] { return false; };
    NoticePorts::Current().queueAnnouncement = [] {};
  }
}

// ---- Errors

void Player::ExpectError(std::string text) {
  const std::lock_guard lock(errorsMutex_);
  // True means missing until HearError finds the text; the destructor reports those that still
  // are.
  expected_.push_back({std::move(text), true});
}

void Player::AllowError(std::string text) {
  const std::lock_guard lock(errorsMutex_);
  // False from the start, so it is no failure if this error never comes.
  expected_.push_back({std::move(text), false});
}

void Player::HearError(std::string_view text) {
  const std::lock_guard lock(errorsMutex_);
  bool isExpected = false;
  // Goes on after a match, since one logged line may fulfil several expectations.
  for (Expected& error : expected_) {
    if (text.find(error.text) == text.npos) continue;
    error.isMissing = false;
    isExpected = true;
  }
  // The same text is reported once, however often it is logged.
  if (!isExpected && reported_.emplace(text).second) ADD_FAILURE() << "Logged: " << text;
}

// It never returns, and callers such as Get rely on that when they use a pointer right after their
// check.
void Player::Fail(const std::string& reason) const {
  Save("failed");
  throw std::runtime_error(reason + "\nOn the screen (pictures/failed.png) stands:\n" + AllText());
}

// ---- Looking

std::vector<Object*> Player::FindAll(std::string_view what) const {
  std::vector<Object*> named, written;
  for (Object* object : ShownObjects()) {
    if (IsNamed(*object, what) && !IsClippedAway(*object)) named.push_back(object);
    if (Says(*object, what)) written.push_back(object);
  }
  // Names win over texts: an object named Shop hides every label that merely says "Shop".
  return named.empty() ? written : named;
}

Object* Player::Find(std::string_view what) const {
  const std::vector<Object*> all = FindAll(what);
  if (all.size() < 2) return all.empty() ? nullptr : all.front();
  // Among several, the first that a touch reaches is taken. If there is none, the first of all is,
  // so that Reach can tell what lies over it.
  const auto reached =
      std::find_if(all.begin(), all.end(), [](Object* o) { return IsReached(*o); });
  return reached == all.end() ? all.front() : *reached;
}

Object& Player::Get(std::string_view what) const {
  Object* object = Find(what);
  if (!object) Fail("There is no " + std::string(what));
  return *object;
}

std::string Player::Read(std::string_view what) const {
  Object* object = Find(what);
  Label* label = object ? object->GetInChildren<Label>() : nullptr;
  // Unlike Get this does not fail: no object, no label and an empty label all read as "".
  return label ? label->Text() : "";
}

std::string Player::AllText() const {
  std::string text;
  for (const Object* object : ShownObjects()) {
    const Label* label = object->Get<Label>();
    if (label && CanBeRead(*label)) text += "  " + label->Text() + "\n";
  }
  return text;
}

bool Player::CanUse(std::string_view what) const {
  const Button* button = Get(what).GetInParents<Button>();
  if (!button) Fail(std::string(what) + " is no button");
  return button->IsInteractable();
}

void Player::Save(std::string_view name) const {
  WriteFile("pictures/" + std::string(name) + ".png", game_->Capture().EncodePng());
}

void Player::Picture(std::string_view name) const {
  // Saved before the search for flaws, which changes the screen's size for a while.
  Save(name);
  for (const std::string& flaw : FindFlaws()) {
    const bool isMeant =
        std::any_of(allowedFlaws_.begin(), allowedFlaws_.end(),
                    [&](const auto& text) { return flaw.find(text) != flaw.npos; });
    if (!isMeant) ADD_FAILURE() << "pictures/" << name << ".png: " << flaw;
  }
}

// ---- Waiting

void Player::WaitUntil(std::function<bool()> condition, std::string_view what, float seconds) {
  // The game's clock runs ahead of downloads, above all on a busy machine, so both have to be over,
  // unless frames wait for answers.
  using Clock = std::chrono::steady_clock;
  constexpr std::chrono::seconds kPatience{60};
  const Clock::time_point end =
      Clock::now() + kPatience + std::chrono::seconds(static_cast<int>(seconds));
  // The condition is checked before any time passes. With 10 seconds, the wait fails once 10
  // seconds of game time are over under SteppedTime, and otherwise not before 70 real seconds have
  // passed as well.
  for (float waited = 0; !condition(); waited += 0.1f) {
    const bool isOver = SteppedTime::IsRunning() || Clock::now() > end;
    if (waited > seconds && isOver) Fail("There is no " + std::string(what));
    game_->Play(0.1f);
  }
}

void Player::WaitFor(std::string_view what, float seconds) {
  WaitUntil([&] { return Sees(what); }, what, seconds);
}

void Player::Settle() {
  // In tenths of a second. One thing often sets off the next a few frames later; and some things,
  // such as a banner that turns, never come to rest.
  constexpr int kQuiet = 3, kLongestMotion = 30;
  int quiet = 0, sinceTheAnswer = 0;
  WaitUntil(
      [&] {
        // Each wait for the server starts both counts anew.
        if (IsWaitingForTheServer()) return quiet = sinceTheAnswer = 0, false;
        quiet = IsAnythingOnItsWay() ? 0 : quiet + 1;
        // Ends at the fourth quiet look in a row, 0.3 seconds after the first, or at the 31st look
        // since the last answer, after about 3 seconds of motion.
        return quiet > kQuiet || ++sinceTheAnswer > kLongestMotion;
      },
      "end of the waiting", 60);
}

// ---- Acting

Vec2 Player::Reach(const std::function<Object&()>& find) {
  // What has just come may still be on its way, and an answer may take its time.
  const auto patience = [] { return UILoading::Count() > 0 ? 100 : 10; };
  const auto takesTouch = [&] {
    // Looked up anew each time, because the screen may have changed during Play.
    const Object& object = find();
    return IsReached(object) && !EventSystem::IsTooEarlyFor(EventSystem::ScreenPlaceOf(object));
  };
  // The limit is asked for at each try, so a cover that appears raises it from 1 second to 10.
  for (int tries = 0; !takesTouch() && tries < patience(); ++tries) game_->Play(0.1f);
  // When a cover goes after, say, 40 tries, the limit drops back to 10 and the loop above ends at
  // once. These tries give what was under it time to take touches.
  for (int tries = 0; !takesTouch() && tries < 10; ++tries) game_->Play(0.1f);
  const Object& object = find();
  if (IsReached(object)) return EventSystem::ScreenPlaceOf(object);
  const Object* touched = TouchedAt(object);
  Fail(object.Path() + " lies behind " + (touched ? touched->Path() : "nothing to touch"));
}

void Player::Tap(std::string_view what) {
  TapFound([&]() -> Object& { return Get(what); });
}

void Player::Tap(Object& object) {
  // Stays with this very object, where the other Tap looks for the name again.
  TapFound([target = Ref(object)]() -> Object& { return *target; });
}

// The game also asks the server by itself. A tap that such a cover gets in the way of is given up
// and made again, as a player's would be.
void Player::TapFound(const std::function<Object&()>& find) {
  for (bool isCovered = true; isCovered;) {
    const Vec2 place = Reach(find);
    const Ref<Object> target(find());
    Input::Main().Post({.kind = InputEvent::TouchDown, .finger = 1, .position = place});
    game_->Play(0.05f);
    // Only a target that is still there and active is tapped again. One that went away has had its
    // tap.
    isCovered = UILoading::Count() > 0 && target && target->IsActive() && !IsReached(*target);
    // Cancelling keeps the press from counting as a tap; the next round waits in Reach for the
    // cover to go.
    const auto end = isCovered ? InputEvent::TouchCancel : InputEvent::TouchUp;
    Input::Main().Post({.kind = end, .finger = 1, .position = place});
    game_->Play(0.05f);
  }
}

void Player::TapAt(Vec2 screen) {
  for (int tries = 0; EventSystem::IsTooEarlyFor(screen) && tries < 10; ++tries) game_->Play(0.05f);
  Press(screen, 0.05f);
}

void Player::TapTwiceAt(Vec2 screen) {
  TapAt(screen);
  // Without another wait, so the second touch goes down a tenth of a second after the first.
  Press(screen, 0.05f);
}

void Player::Hold(std::string_view what, float seconds) {
  Press(Reach([&]() -> Object& { return Get(what); }), seconds);
}

void Player::Press(Vec2 screen, float seconds) {
  Input::Main().Post({.kind = InputEvent::TouchDown, .finger = 1, .position = screen});
  game_->Play(seconds);
  Input::Main().Post({.kind = InputEvent::TouchUp, .finger = 1, .position = screen});
  game_->Play(0.05f);
}

void Player::ScrollTo(std::string_view list, std::string_view what) {
  const ScrollView* view = Get(list).GetInChildren<ScrollView>();
  if (!view) Fail(std::string(list) + " does not scroll");
  const Vec2 middle = EventSystem::ScreenPlaceOf(view->GetObject());
  const float step = Painter::ScreenSize().y / 16;
  // The finger moves up, or to the left in a list that only moves sideways, so this only goes
  // forward. On a screen 900 high each drag is 112.5 long, from one step before the middle to one
  // step after it.
  const Vec2 way = view->CanMoveVertically() ? Vec2{0, step} : Vec2{-step, 0};
  for (int drags = 0; !Sees(what); ++drags) {
    if (drags == 200) Fail("There is no " + std::string(what) + " in " + std::string(list));
    Drag(middle - way, middle + way, 0.5f);
    game_->Play(0.5f);
  }
}

void Player::Drag(Vec2 from, Vec2 to, float seconds) {
  Input::Main().Post({.kind = InputEvent::TouchDown, .finger = 1, .position = from});
  constexpr int kSteps = 10;
  for (int i = 1; i <= kSteps; ++i) {
    game_->Play(seconds / kSteps);
    // The tenth move lands on `to` itself, so the finger does not jump when it lifts.
    Vec2 place = from + (to - from) * (static_cast<float>(i) / kSteps);
    Input::Main().Post({.kind = InputEvent::TouchMove, .finger = 1, .position = place});
  }
  game_->Play(0.02f);
  Input::Main().Post({.kind = InputEvent::TouchUp, .finger = 1, .position = to});
  game_->Play(0.02f);
}

// The key does nothing while such a cover lies over the screen, so a player presses again.
void Player::PressBack() {
  // Waits up to 10 seconds, and then presses in any case.
  for (int tries = 0; UILoading::Count() > 0 && tries < 100; ++tries) game_->Play(0.1f);
  Input::Main().Post({.kind = InputEvent::KeyDown, .key = Key::Back});
  Input::Main().Post({.kind = InputEvent::KeyUp, .key = Key::Back});
  game_->Play(0.05f);
}

void Player::Type(std::string_view text) {
  Input::Main().Post({.kind = InputEvent::Text, .text = std::string(text)});
  game_->Play(0.05f);
}
