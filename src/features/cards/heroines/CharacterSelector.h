// A fixed place for each heroine. The pick is handed to a screen that can turn to her
// (ISpecifyCharacter), to an event, or to both.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/EventList.h"
#include "lobby/buttons/OpenLobbyUIButton.h"
#include "lobby/commands/Destinations.h"
#include "ui/framework/screens/UIViewFlow.h"

class HintUISetByKey;
class Locker;
class UICard;

class CharacterSelector : public UIViewFlow, public CharacterSelectorScreen {
 public:
  // What the opener wants of it.
  struct Purpose {
    // Nothing follows unless both are set.
    std::string nextPage_bundleName, nextPage_assetName;
    // Its value is her id.
    EventList OnSelectedEvent;
    bool activeLocker = true;
    bool closeAfterSelected = false;
    FIELDS(Purpose, void, nextPage_bundleName, nextPage_assetName, OnSelectedEvent, activeLocker,
           closeAfterSelected)
  };
  void Setup(const Purpose& wanted);
  void SetupForProfiles() override;
  void Refresh();

  void enabled() override;

 private:
  void ClickCardCallback(int baseCharID);

  // In the order of the heroines' table.
  std::vector<Ref<UICard>> characterUIList;
  std::vector<Ref<Locker>> characterLockerList;
  std::vector<Ref<HintUISetByKey>> characterHintList;
  // Hides those whom the player has not met.
  bool onlyDisplayUnlockChar = false;
  Purpose purpose;

  FIELDS(CharacterSelector, UIViewFlow, characterUIList, characterLockerList, characterHintList,
         onlyDisplayUnlockChar, purpose)
};

class CharacterSelectorButton : public OpenLobbyUIButton {
 public:
  void Trigger();

 private:
  CharacterSelector::Purpose purpose;

  FIELDS(CharacterSelectorButton, OpenLobbyUIButton, purpose)
  OPERATIONS(CharacterSelectorButton, Trigger)
};
