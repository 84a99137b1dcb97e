// The scene "4_battle". It holds what every battle needs, the message box and the busy overlay, and
// makes the battle itself from a template: one in turns for a map with a script or with several
// battles, one on the lane for every other.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class UIPopUp_;
struct BattleMapInformation;

class BattleScene : public Component {
 public:
  static bool IsFoughtInTurns(const BattleMapInformation& map);

  // As "package/name". While the game lacks the second, all battles are fought on the lane.
  std::string laneBattle, turnBattle;
  Ref<UIPopUp_> dialog;

  void created() override;

 private:
  FIELDS(BattleScene, Component, laneBattle, turnBattle, dialog)
};
