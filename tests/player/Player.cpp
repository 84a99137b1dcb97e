#include "player/Player.h"

#include <chrono>
#include <filesystem>
#include <stdexcept>

#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "engine/objects/Scene.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Painter.h"

namespace {

// Every object that is shown, in drawing order of the trees.
template <typename Visit>
bool VisitShown(const Object& object, Visit visit) {
  if (!object.IsActive()) return false;
  if (visit(object)) return true;
  for (Object* child : object.Children()) {
    if (VisitShown(*child, visit)) return true;
  }
  return false;
}

template <typename Visit>
void VisitAllShown(Visit visit) {
  for (Scene* scene : SceneManager::All()) {
    for (Object* root : scene->Roots()) {
      if (VisitShown(*root, visit)) return;
    }
  }
}

bool CanBeRead(const Label& label) {
  return label.IsActiveAndEnabled() && label.FinalAlpha() > 0.5f && !label.Text().empty();
}

}  // namespace

Player::Player(GameOptions options) : options_(std::move(options)) {
  static int count = 0;
  folder_ = std::filesystem::temp_directory_path() /
            ("ninebells-player-" + std::to_string(getpid()) + "-" + std::to_string(++count));
  server_ = std::make_unique<LocalServer>();
  options_.server = server_->Address();
  StartAgain();
}

Player::~Player() {
  game_.reset();
  std::filesystem::remove_all(folder_);
}

void Player::StartAgain() {
  game_.reset();
  Device::Reset();
  SetPersistentFolder(folder_);
  game_ = std::make_unique<Game>(options_);
}

Object* Player::Find(std::string_view what) const {
  const Object *named = nullptr, *written = nullptr;
  VisitAllShown([&](const Object& object) {
    auto* label = object.Get<Label>();
    auto* button = object.Get<Button>();
    if (object.Name() == what || (button && button->buttonID == what)) named = &object;
    bool isRead = label && CanBeRead(*label) && label->Text().find(what) != std::string::npos;
    if (isRead && !written) written = &object;
    return named != nullptr;
  });
  return const_cast<Object*>(named ? named : written);
}

std::string Player::Read(std::string_view what) const {
  Object* object = Find(what);
  Label* label = object ? object->GetInChildren<Label>() : nullptr;
  return label ? label->Text() : "";
}

std::string Player::AllText() const {
  std::string text;
  VisitAllShown([&](const Object& object) {
    auto* label = object.Get<Label>();
    if (label && CanBeRead(*label)) text += "  " + label->Text() + "\n";
    return false;
  });
  return text;
}

void Player::Fail(const std::string& reason) const {
  Picture("failed");
  throw std::runtime_error(reason + "\nOn the screen stands:\n" + AllText());
}

void Player::WaitUntil(std::function<bool()> condition, std::string_view what, float seconds) {
  // The game's clock runs ahead of downloads, above all on a busy machine, so both have to be over.
  using Clock = std::chrono::steady_clock;
  const Clock::time_point end = Clock::now() + std::chrono::duration_cast<Clock::duration>(
                                                   std::chrono::duration<float>(seconds));
  for (float waited = 0; !condition(); waited += 0.1f) {
    if (waited > seconds && Clock::now() > end) Fail("There is no " + std::string(what));
    game_->Play(0.1f);
  }
}

void Player::WaitFor(std::string_view what, float seconds) {
  WaitUntil([&] { return Sees(what); }, what, seconds);
}

void Player::Tap(std::string_view what) {
  Object* touched = nullptr;
  // What has just come may still be on its way.
  for (float waited = 0; waited < 1; waited += 0.1f) {
    Object* object = Find(what);
    if (!object) Fail("There is no " + std::string(what) + " to tap");
    Vec2 place = EventSystem::ScreenPlaceOf(*object);
    touched = EventSystem::ObjectAt(place);
    bool isReached = touched && (touched == object || touched->IsChildOf(*object) ||
                                 object->IsChildOf(*touched));
    if (isReached) return TapAt(place);
    game_->Play(0.1f);
  }
  Fail(std::string(what) + " lies behind " + (touched ? touched->Path() : "nothing to touch"));
}

void Player::TapAt(Vec2 screen) {
  Input::Main().Post({.kind = InputEvent::TouchDown, .finger = 1, .position = screen});
  game_->Play(0.05f);
  Input::Main().Post({.kind = InputEvent::TouchUp, .finger = 1, .position = screen});
  game_->Play(0.05f);
}

void Player::Drag(Vec2 from, Vec2 to, float seconds) {
  Input::Main().Post({.kind = InputEvent::TouchDown, .finger = 1, .position = from});
  constexpr int kSteps = 10;
  for (int i = 1; i <= kSteps; ++i) {
    game_->Play(seconds / kSteps);
    Vec2 place = from + (to - from) * (static_cast<float>(i) / kSteps);
    Input::Main().Post({.kind = InputEvent::TouchMove, .finger = 1, .position = place});
  }
  game_->Play(0.02f);
  Input::Main().Post({.kind = InputEvent::TouchUp, .finger = 1, .position = to});
  game_->Play(0.02f);
}

void Player::PressBack() {
  Input::Main().Post({.kind = InputEvent::KeyDown, .key = Key::Back});
  Input::Main().Post({.kind = InputEvent::KeyUp, .key = Key::Back});
  game_->Play(0.05f);
}

void Player::Type(std::string_view text) {
  Input::Main().Post({.kind = InputEvent::Text, .text = std::string(text)});
  game_->Play(0.05f);
}

void Player::Picture(std::string_view name) const {
  WriteFile("pictures/" + std::string(name) + ".png", game_->Capture().EncodePng());
}
