// A player who uses the lists of players and their dialogs.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "battle/session/players/UISocialCard.h"
#include "engine/widgets/InputField.h"
#include "model/social/PlayerData.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/lists/BaseScrollView.h"

// Works the social lists by their rows and the input dialog by its field. Rows, Listed and Answer
// use what Find returns at once, so the list or dialog has to be on the screen before they are
// called.
struct Sociable : PlayerInLobby {
  using PlayerInLobby::PlayerInLobby;

  // Settles after each tap, so a button may be named here that only the one before it brings up.
  void Use(std::initializer_list<std::string_view> buttons) {
    for (const std::string_view button : buttons) {
      Tap(button);
      Settle();
    }
  }
  // In the input dialog, in place of what stands there.
  void Answer(std::string_view text) {
    // Emptied before the tap, so that typing begins in a blank field.
    Find("body/input")->Get<InputField>()->SetText("");
    Tap("body/input");
    Type(text);
    Use({"popup_yes"});
  }

  std::vector<UISocialCard*> Rows() const {
    return Find("board/list")->Get<BaseScrollView>()->Rows<UISocialCard>();
  }
  // The first names, from the top.
  std::string Listed() const {
    std::string names;
    for (const UISocialCard* row : Rows()) {
      const std::string& name = row->playerInfo->profile->name;
      // Without a space in the name, find gives npos and substr takes all of it. "Robin Hood" and
      // "Ann" become "Robin Ann ", with a space at the end too.
      names += name.substr(0, name.find(' ')) + " ";
    }
    return names;
  }
  // Rows share their buttons' names, so the card above each button decides, and the object itself
  // is tapped; by name, Tap might take another row's.
  void UseInRow(std::string_view UID, std::string_view button) {
    for (Object* object : FindAll(button)) {
      if (object->GetInParents<UISocialCard>()->myUID != UID) continue;
      Tap(*object);
      return Settle();
    }
    Fail("the row of " + std::string(UID) + " has no " + std::string(button));
  }
};
