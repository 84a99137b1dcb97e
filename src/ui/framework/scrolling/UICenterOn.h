// Pages side by side in a scroll view, with a button to each side. A drag snaps to a page by the
// centre controller; the buttons slide there. The screen tells how many pages there are.
#pragma once

#include <functional>

#include "engine/objects/Object.h"
#include "engine/tweens/Motion.h"

class Button;
class CenterOnChild;
class Grid;
class Panel;
class ScrollBar;
class ScrollView;

class UICenterOn : public Component {
 public:
  void SetTotal(int count) { totalSize = count; }
  void SetActiveIndex(int index) { activeIndex = index; }
  // Told the page that a drag has snapped to, and when it has come to rest there.
  void SetMoveCallback(std::function<void(int)> center, std::function<void()> finished);

  // These do nothing where there is no such page.
  void LastGacha() { AutoMove(-1); }
  void NextGacha() { AutoMove(1); }
  void AutoMove(int direction);
  // At once, to the nearest page that there is.
  void ResetToIndex(int index);
  void UpdateLastNextBtn();
  bool IsAnimating() const { return moving_.IsActive(); }

  float GetIndexPositionX(int index) const;
  ScrollView* GetScrollView() const;
  ScrollBar* GetScrollBar() const;
  void StopScrollSpring();

  Ref<Panel> panel;
  Ref<Grid> grid;
  Ref<CenterOnChild> centerController;
  Ease movingEase = Ease::OutExpo;
  // In seconds.
  float movingSpeed = 1;
  Ref<Button> lastBtn, nextBtn;
  int totalSize = 0;
  // -1 for none.
  int activeIndex = 0;

  void enabled() override;
  void disabled() override { ShowButtons({.last = false, .next = false}); }

 private:
  struct Buttons {
    bool last, next;
  };
  void ShowButtons(Buttons shown);
  void AnimateIt(int direction);
  void TellController();
  // Shows a share of the way from where the view stands now to the active page.
  std::function<void(float)> WayToActivePage() const;
  void AnimateCallbackWhenCenterOn(const Object& page);
  void AnimateCallbackWhenFinished();

  Motion moving_;
  std::function<void(int)> center_;
  std::function<void()> finished_;

  FIELDS(UICenterOn, Component, panel, grid, centerController, movingEase, movingSpeed, lastBtn,
         nextBtn, totalSize, activeIndex)
  OPERATIONS(UICenterOn, LastGacha, NextGacha, AutoMove, ResetToIndex)
};
