// Plays the whole game without a window, by what is on the screen: finds things by a button's id,
// by name, by the end of their path ("detail/take") or by the words that are read there, taps them
// and waits. It has a local server and a data folder of its own.
//
//   Player player;
//   player.WaitFor("Touch to begin");
//   player.Tap("Touch to begin");
//   player.Picture("title");
//
// Every error that is logged meanwhile fails the test, and so does everything that the engine
// catches. Most tests begin in the lobby: see PlayerInLobby.h.
#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "OwnFolder.h"
#include "app/Game.h"
#include "engine/objects/Object.h"
#include "engine/values/Vector.h"
#include "localserver/LocalServer.h"

class Player {
 public:
  explicit Player(GameOptions options = {});
  virtual ~Player();

  LocalServer& Server() { return *server_; }
  Game& TheGame() { return *game_; }
  // Closes the game and opens it again on the same device.
  virtual void StartAgain();

  // Errors that hold this text are what the test is about. At least one has to come.
  void ExpectError(std::string text);
  // The same for errors that may or may not come.
  void AllowError(std::string text);

  // ---- Looking.
  // Null when nothing of the kind is shown; what a list has scrolled away is not. Of several, the
  // first one that a finger reaches.
  Object* Find(std::string_view what) const;
  // All of them, in the order of their trees.
  std::vector<Object*> FindAll(std::string_view what) const;
  bool Sees(std::string_view what) const { return Find(what); }
  // The text on a label, or on the first one inside an object.
  std::string Read(std::string_view what) const;
  // Everything that can be read now, a line each.
  std::string AllText() const;
  // False for a button that has gone flat.
  bool CanUse(std::string_view button) const;

  // Saves pictures/NAME.png, and fails the test for what a player would stumble over there (see
  // Flaws.h).
  void Picture(std::string_view name) const;
  // Flaws whose description holds this text are meant: "preview/message is cut off".
  void AllowFlaw(std::string text) { allowedFlaws_.push_back(std::move(text)); }

  // ---- Acting. These throw std::runtime_error, saying what is on the screen, when they cannot.
  // Until requests are answered, scenes have come, and what fades or slides has arrived.
  void Settle();
  void WaitFor(std::string_view what, float seconds = 20);
  void WaitUntil(std::function<bool()> condition, std::string_view what, float seconds = 20);
  void Wait(float seconds) { game_->Play(seconds); }
  void Tap(std::string_view what);
  void Tap(Object& object);
  void TapAt(Vec2 screen);
  // The second time without a look at what lies there by then.
  void TapTwiceAt(Vec2 screen);
  void Hold(std::string_view what, float seconds = 1);
  void Drag(Vec2 from, Vec2 to, float seconds = 0.2f);
  // Drags the list upwards, or to the left, until that is seen.
  void ScrollTo(std::string_view list, std::string_view what);
  void PressBack();
  void Type(std::string_view text);

 protected:
  [[noreturn]] void Fail(const std::string& reason) const;

 private:
  struct Expected {
    std::string text;
    bool isMissing;
  };

  Object& Get(std::string_view what) const;
  // Where a finger reaches it, once it has come to rest.
  Vec2 Reach(const std::function<Object&()>& find);
  void TapFound(const std::function<Object&()>& find);
  void Press(Vec2 screen, float seconds);
  void Save(std::string_view name) const;
  void HearError(std::string_view text);

  GameOptions options_;
  OwnFolder folder_;
  std::unique_ptr<LocalServer> server_;
  std::unique_ptr<Game> game_;
  std::vector<std::string> allowedFlaws_;

  std::mutex errorsMutex_;
  std::vector<Expected> expected_;
  std::set<std::string, std::less<>> reported_;
};
