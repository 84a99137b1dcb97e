// A jump to a place inside the lobby, with what is to be chosen there. Banners, tasks, web pages
// and buttons carry one, often as JSON: {"type": 4, "param1": 3, "param2": 12} is quest 12 of
// area 3.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/values/Fields.h"
#include "lobby/commands/CommandType.h"

struct CommandData {
  using Action = std::function<void()>;

  CommandData() = default;
  CommandData(CommandType type, int param1, int param2, Action closeCB = {})
      : type(type), param1(param1), param2(param2), closeCB(std::move(closeCB)) {}

  // Tells it apart from others that are listed with it.
  std::string GetUID() const;

  CommandType type = CommandType::NONE;
  // What they mean is up to the type: an area and its quest, a shop and its goods ...
  int param1 = -1, param2 = -1;
  std::vector<int> pArray1, pArray2;
  std::string strParam1, strParam2, strParam3;
  // What a button or a row looks like that carries it.
  std::string atlasName, iconName, displayContent;
  std::string displaySpeedAccessTitle, displaySpeedAccessSubTitle;
  std::string overwriteUID;
  // When the shop that it opened closes again.
  Action closeCB;
  FIELDS(CommandData, void, type, param1, param2, pArray1, pArray2, strParam1, strParam2, strParam3,
         atlasName, iconName, displayContent, displaySpeedAccessTitle, displaySpeedAccessSubTitle,
         overwriteUID)
};
