// The tool for stored battles in turns. It lets the battle's own controller play each of them on
// the screen and judge it. A battle ends by loading the tool's scene anew, where the next one
// begins.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class UIPopUp_;

class ReplayCheckMode : public Component {
 public:
  static inline Ref<ReplayCheckMode> instance;

  void created() override;
  void enabled() override;

 private:
  Routine EnterTitle();
  Routine NextBattle();
  // Goes on until a battle is on the screen, or the report is sent.
  Routine Button_GoVerifyReplayData();
  // False when it is none for this tool.
  bool StartBattle();

  // The template with the controller, as "package/name".
  std::string turnBattle;
  Ref<UIPopUp_> dialog;
  Ref<Object> turnBaseBattleController;

  FIELDS(ReplayCheckMode, Component, turnBattle, dialog)
};
