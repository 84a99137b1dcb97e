// Where the player borrows a card for a battle, from a friend or from a member of the guild. Those
// whose card is resting stand last, and can be chosen all the same.
#pragma once

#include <string>

#include "features/social/friends/UISocialPanel.h"

class UIFriendSelector : public UISocialPanel {
 public:
  // Shows the lobby's. `chosen` hears the empty text for no supporter, and nothing on cancel.
  static void Choose(UISocialCard::UIDCallback chosen);

  void Remove() { SelectFriendCB(""); }
  void Cancel() { Close(); }

  void enabled() override;

 private:
  Routine BeginWithGuild();
  void ShowList(ListPlace place) override;
  void SelectFriendCB(const std::string& UID);

  SupportTime playerRepresentTiming = SupportTime::represents_battle_normal;
  UISocialCard::UIDCallback selectCB;

  FIELDS(UIFriendSelector, UISocialPanel, playerRepresentTiming)
  OPERATIONS(UIFriendSelector, Remove, Cancel)
};
