// What the lobby asks of the stories and lessons (see core/Port.h).
#pragma once

#include <functional>
#include <string>

#include "core/Port.h"
#include "lobby/ProfileRequest.h"

class Object;

struct StoryPorts {
  static StoryPorts& Current() { return FillPort<StoryPorts>::Current(); }

  std::function<bool()> isStoryRunning = [] { return false; };
  // Whether that screen is a tutorial.
  std::function<bool(const Object& screen)> isTutorial = [](const Object&) { return false; };
  // Whether the tutorial on that screen, which is still hidden, has a step left to show.
  std::function<bool(const Object& screen)> hasLesson = [](const Object&) { return true; };
  // Lets players say who they are, on the screen that was opened for it.
  using Confirm = std::function<void(ProfileRequest request)>;
  std::function<void(Object& screen, Confirm confirm)> editFirstProfile =
      Unfilled{"editFirstProfile"};
  // A hint that is given once has served.
  std::function<void(const std::string& hint)> finishHint = [](const std::string&) {};
};
