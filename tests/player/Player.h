// Plays the whole game without a window, by what is on the screen: finds things by the words that
// are read there, by a button's id or by name, taps them and waits. It has a local server and a
// data folder of its own.
//
//   Player player;
//   player.WaitFor("Touch to begin");
//   player.Tap("Touch to begin");
//   player.Picture("title");
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "app/Game.h"
#include "engine/values/Vector.h"
#include "localserver/LocalServer.h"

class Object;

class Player {
 public:
  explicit Player(GameOptions options = {});
  ~Player();

  LocalServer& Server() { return *server_; }
  Game& TheGame() { return *game_; }
  // Closes the game and opens it again on the same device.
  void StartAgain();

  // What is shown under that text, button id or object name; null when nothing is.
  Object* Find(std::string_view what) const;
  bool Sees(std::string_view what) const { return Find(what); }
  // The text on a label, or on the first one inside an object.
  std::string Read(std::string_view what) const;
  // Everything that can be read now, a line each, for messages.
  std::string AllText() const;

  // These throw std::runtime_error, saying what is on the screen, when it cannot be done.
  void WaitFor(std::string_view what, float seconds = 20);
  void WaitUntil(std::function<bool()> condition, std::string_view what, float seconds = 20);
  void Tap(std::string_view what);
  void TapAt(Vec2 screen);
  void Drag(Vec2 from, Vec2 to, float seconds = 0.2f);
  void PressBack();
  void Type(std::string_view text);

  void Wait(float seconds) { game_->Play(seconds); }
  // Saves NAME.png in the folder "pictures" of the build.
  void Picture(std::string_view name) const;

 private:
  [[noreturn]] void Fail(const std::string& reason) const;

  GameOptions options_;
  std::string folder_;
  std::unique_ptr<LocalServer> server_;
  std::unique_ptr<Game> game_;
};
