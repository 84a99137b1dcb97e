/*
 * Builds a fresh CommandData from the button's fields on each click and hands it to
 * CommandManager. The first number is asked of param1_reference at that moment, with param1 passed
 * along.
 */
#include "lobby/commands/CommandButton.h"

#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"

REGISTER_COMPONENT(CommandButton);

CommandData CommandButton::Command() const {
  CommandData command(type, paramContent.param1_reference.Int(GetObject(), param1), param2,
                      closeCB);
  command.strParam1 = strParam1;
  command.strParam2 = strParam2;
  command.strParam3 = strParam3;
  command.atlasName = atlasName;
  command.iconName = iconName;
  command.displayContent = displayContent;
  return command;
}

void CommandButton::OnClk() { CommandManager::Execute(Command()); }
