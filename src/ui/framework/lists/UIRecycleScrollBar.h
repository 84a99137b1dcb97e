// Shows which rows of a long list are seen. The list drives it; it takes no touches.
#pragma once

#include "engine/objects/Object.h"
#include "engine/values/VectorFields.h"

class ScrollView;
class Widget;

class UIRecycleScrollBar : public Component {
 public:
  enum class Movement { Horizontal, Vertical };
  enum class ShowCondition { Always, OnlyIfNeeded, WhenDragging };

  void Setup(ScrollView* scrollView);
  void Refresh(int dataArrangeNum, int fillCount, int dataIndex, int floorFillCount);
  void SetScrollBarStatus();

  Movement movement = Movement::Horizontal;
  ShowCondition showScrollBars = ShowCondition::OnlyIfNeeded;
  Ref<Widget> barBG, bar;
  // The thumb's place for the first row, and the length of its track along the bar.
  Vec3 defaultPos;
  Vec2 defaultSize;

  void afterFrame() override;

 private:
  Ref<ScrollView> scrollView;
  int dataArrangeNum = 0;  // rows of the list
  int fillCount = 0;       // that fit in the view, rounded up
  int dataIndex = 0;       // the first one seen
  int floorFillCount = 0;  // that fit in the view, rounded down

  FIELDS(UIRecycleScrollBar, Component, movement, showScrollBars, barBG, bar, defaultPos,
         defaultSize)
};
