// What the lobby shows by itself. It answers these itself; they are a port so that tests can leave
// notices out, or look which ones are due.
#pragma once

#include <functional>

#include "core/Port.h"

struct NoticePorts {
  static NoticePorts& Current() { return FillPort<NoticePorts>::Current(); }
  using Action = std::function<void()>;

  // ---- Each is only put into the queue (UIPopManager.h).
  std::function<void(int levelBefore)> queueLevelUp = [](int) {};
  Action queueAnnouncement = [] {};
  Action queueLoginBonus = [] {};
  Action queueNotice = [] {};
  Action queueBanners = [] {};

  // A feature is being presented that has just opened.
  std::function<bool()> isShowingUnlock = [] { return false; };
};
