// A character who stands on a screen and greets the player (`cells/navigator`). She is not seen
// before the tutorial has ended. She speaks when she is shown (`cells/greeting`) or when the screen
// asks her to:
//
//   navigator->SetCharLinesID(cardID);
//   navigator->cvType = CVManager::Type::enter_gacha;
//   navigator->PlayCV();
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "ui/display/audio/CVManager.h"
#include "ui/display/character/SpeechBubble.h"

class Figure;
class Label;
class MyUnitSprite;
class Widget;

class NavigatorController : public Component {
 public:
  int CharLinesID() const { return charLinesID; }
  void SetCharLinesID(int id);
  // Unless forced, not while her picture is on its way.
  void RefreshMyUnitSprite(bool force);

  // A line of `cvType`, as soon as her picture is there. The parameters are kept for later lines.
  void PlayCV();
  void PlayCV(int param);
  void PlayCV(std::vector<int> paramList);

  // ---- For a layout with a figure of its own in place of a display.
  // Answers how long the longest of the animations lasts.
  float ChangeSpineSkinAndAnimate(const std::string& skin, std::vector<std::string> animations,
                                  float timeScale = 1);
  void CV_Close(bool force);

  // Says a line of `cvType` whenever she is shown. Without an id one of the player's heroines does.
  bool speaksWhenShown = false;
  Ref<MyUnitSprite> myUnitSprite;
  Ref<Figure> spine;
  CVManager::Type cvType = CVManager::Type::attack;
  int cvParam = CVManager::kNoParam;
  std::vector<int> cvParamList;
  // Any of these may be missing.
  Ref<Label> CVPopUpName, CVPopUpMessage;
  Ref<Widget> CVPopUpWidget;
  // The bubble stays until somebody closes it.
  bool CVCloseManual = false;

  void created() override;
  void enabled() override;

 private:
  void MyUnitSpriteSetupFinish();
  void SpeakHerself();

  int charLinesID = 0;
  // Counts the setups, so that one that was overtaken is not taken for the last.
  int setups_ = 0;
  bool myUnitSpriteIsSetting = false, myUnitSpriteIsWaitingPlayCV = false;
  bool cv_needToResetFace = false;
  int tracks_ = 0;
  RoutineHandle cvCoroutine;
  SpeechBubble bubble_;

  FIELDS(NavigatorController, Component, speaksWhenShown, myUnitSprite, spine, charLinesID, cvType, cvParam,
         cvParamList, CVPopUpName, CVPopUpMessage, CVPopUpWidget, CVCloseManual)
  OPERATIONS(NavigatorController, CV_Close)
};

// Chooses who greets on the rune screen, by the player's bond with all characters together.
class RuneRootNavigatorController : public Component {
 public:
  Ref<NavigatorController> navigator;

  void enabled() override;

 private:
  FIELDS(RuneRootNavigatorController, Component, navigator)
};
