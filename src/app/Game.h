// The running client: its window, its packages and its first scene. A person plays it through Run;
// a test makes one without a window on the screen and steps it frame by frame.
#pragma once

#include <memory>
#include <string>

#include "engine/graphics/Pixels.h"

class Window;

struct GameOptions {
  // Where the packer put what ships with the program; "content/builtin" beside it unless set.
  std::string builtin;
  // The address of a local server that stands for all servers of the build; empty in a public one.
  std::string server;
  // The first of the build's scenes unless set.
  std::string scene;
  // Off for a test that loads the first scene itself.
  bool loadsScene = true;
  // The one that the player followed into the game.
  std::string link;
  int width = 1280, height = 720;
  bool fullscreen = false;
  // New players make their avatar in a prologue.
  bool hasPrologue = false;
  // The lobby has a button that starts stories, tutorials and quests by name.
  bool hasPreview = false;
};

class Game {
 public:
  // Throws std::runtime_error with a plain reason when it cannot start.
  explicit Game(GameOptions options);
  ~Game();

  // Until the player leaves.
  void Run();
  // One frame, `seconds` after the last one.
  void Step(float seconds);
  // Plays that long in steps of one length, as fast as it can, without drawing them; pictures and
  // downloads get the real time that they need.
  void Play(float seconds);
  bool IsOver() const { return isOver_; }
  Pixels Capture() const;

  // Ends the game after this frame.
  static void Quit();
  // Of the one that runs.
  static const GameOptions& Options();

 private:
  GameOptions options_;
  std::unique_ptr<Window> window_;
  bool isOver_ = false;
};
