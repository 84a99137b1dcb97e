// A bonus that the server grants the player for a time: more plays of a quest, a cheaper one, free
// shop refreshes, more drops. Most act on the server; the client only describes those.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "masterdata/TimeWindow.h"
#include "masterdata/quests/DisplayRule.h"

class Sprite;

struct Benefit : TimeWindow {
  using List = std::vector<std::shared_ptr<Benefit>>;

  // What benefits make of a number. Their rates are summed, not multiplied; `hasChanged` tells
  // whether there were any.
  struct Change {
    int value = 0;
    double rate = 0;
    int added = 0;
    bool hasChanged = false;
  };
  static Change CalculateValue(int now, const List& list);

  // For the player: its own text, or one put together from what it does.
  std::string GetInfo() const;
  // Shows its icon; false when that cannot be found.
  bool GetSprite(Sprite* sprite) const;

  int id = 0;
  DisplayRule displayRule = DisplayRule::DEFAULT;
  LanguageTable info;
  // What it changes, and of what: "times" of a "battle".
  std::string condition, paramType;
  // Where it applies: areas, quests, items; the last are the cards that it favours. A list takes
  // the place of the single number, -1 is any.
  std::vector<int> paramArray1, paramArray2, paramArray3, paramArray4;
  int param1 = 0, param2 = 0, param3 = 0, param4 = 0;
  // Quests by the category of their area and by their tab, 0 and -1: not chosen so.
  int category = 0;
  int filter = -1;
  // A multiplier; exactly 1 changes nothing.
  float rate = 0;
  // Added to the number.
  int value = 0;
  // Those of the player's qualifications that grant it.
  std::vector<int> qualifications;
  std::string atlasName, iconName;
  FIELDS(Benefit, void, id, displayRule, info, condition, paramType, paramArray1, paramArray2,
         paramArray3, paramArray4, param1, param2, param3, param4, category, filter, rate, value,
         qualifications, TIME_WINDOW, duration, atlasName, iconName)
};
