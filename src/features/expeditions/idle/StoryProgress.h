// Which quest the player faces next in the main story, and whether it begins by itself.
#pragma once

#include <optional>

struct StoryProgress {
  struct Quest {
    int areaID = 0, questID = -1;
  };

  // The story waits while the player has not yet said who the Captain is.
  static bool CanSearch();
  // That of the first open birthday campaign, if its next quest is a forced one.
  static std::optional<Quest> FindForcedBirthday();
  static StoryProgress Find();

  // Where there is no next one: the last that has arrived.
  Quest next;
  bool isForced = false;
  bool isAtEnd = false;
  // The search ended at an area without quests, which is logged.
  bool isBroken = false;
};
