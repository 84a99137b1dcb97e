// A button of a screen that runs a navigation command.
#pragma once

#include <functional>
#include <string>

#include "core/texts/PropertyReference.h"
#include "engine/objects/ComponentType.h"
#include "lobby/commands/CommandType.h"

struct CommandData;

class CommandButton : public Component {
 public:
  void OnClk();

  CommandType type = CommandType::NONE;
  int param1 = -1, param2 = -1;
  std::string strParam1, strParam2, strParam3;
  std::string atlasName, iconName, displayContent;
  std::function<void()> closeCB;
  // A number of another component that takes the place of `param1`.
  struct ParamContent {
    PropertyReference param1_reference;
    FIELDS(ParamContent, void, param1_reference)
  } paramContent;

 private:
  CommandData Command() const;

  FIELDS(CommandButton, Component, type, param1, param2, strParam1, strParam2, strParam3, atlasName,
         iconName, displayContent, paramContent)
  OPERATIONS(CommandButton, OnClk)
};
