// The lobby's carousel: one banner wide, with a dot for each. It goes to and fro by itself and can
// be dragged. Without banners it hides.
#pragma once

#include <string>

#include "engine/tweens/Motion.h"
#include "ui/framework/screens/UIViewAnimate.h"

class BaseScrollView;
class CenterOnChild;
class Grid;
class Panel;

class UIBannerPanel : public UIViewAnimate {
 public:
  // Shows it with the banners that are due now.
  void ForceOpen();
  void Close();
  static void ClickBannerCB(const std::string& link);

  Ref<BaseScrollView> scrollView, dotScrollView;
  Ref<CenterOnChild> centerController;
  // Those of the list, where none are named. The panel's object rests at x = 0 on the first banner.
  Ref<Panel> bnPanel;
  Ref<Grid> bnGrid;
  Ease movingEase = Ease::OutExpo;
  // Seconds of a move, and of the rest between two.
  float movingSpeed = 1, autoMovingTimeInterval = 5;

  int activeIndex = 0;

  void enabled() override;
  void disabled() override;
  void frame() override;

 private:
  // False when something is missing.
  bool Initialize();
  void ShowList();
  void AutoMoving();
  void AnimateBanner(int index);
  void UpdateDots(int index);
  void CenterControllCB(Object& centred);

  int activeBannerConter = 0;
  bool isAlreadySetup = false;
  bool isBannerReadyToMove = false;
  bool isFirstTimeInitial = true;
  int movingDirection = 1;
  double movingTimer = 0;
  Motion move_;

  FIELDS(UIBannerPanel, UIViewAnimate, scrollView, dotScrollView, centerController, bnPanel, bnGrid,
         movingEase, movingSpeed, autoMovingTimeInterval)
  OPERATIONS(UIBannerPanel, ForceOpen, Close)
};
