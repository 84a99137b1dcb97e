// What the lobby asks of the stories and lessons (see core/Port.h).
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/Port.h"

class Object;
struct UserInfo;
struct UserInfoPrivate;

struct StoryPorts {
  static StoryPorts& Current() { return FillPort<StoryPorts>::Current(); }

  std::function<bool()> isStoryRunning = [] { return false; };
  // Whether that screen is a tutorial.
  std::function<bool(const Object& screen)> isTutorial = [](const Object&) { return false; };
  // Whether the tutorial on that screen, which is still hidden, has a step left to show.
  std::function<bool(const Object& screen)> hasLesson = [](const Object&) { return true; };
  // Lets players say who they are, on the screen that was opened for it.
  using Profiles =
      std::function<void(std::shared_ptr<UserInfo> profile, std::shared_ptr<UserInfoPrivate> own)>;
  std::function<void(Object& screen, Profiles confirm)> editFirstProfile =
      Unfilled{"editFirstProfile"};
  // A hint that is given once has served.
  std::function<void(const std::string& hint)> finishHint = [](const std::string&) {};
};
