/*
 * Turns row counts into the length and place of a scroll bar's thumb. Refresh stores the counts,
 * has SetScrollBarStatus show or hide the bar, then lays out the thumb. In the WhenDragging mode
 * that switch does nothing, and afterFrame fades the bar by the scroll view's movement instead.
 */
#include "ui/framework/lists/UIRecycleScrollBar.h"

#include <algorithm>

#include "engine/loop/Time.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Widget.h"

REGISTER_COMPONENT(UIRecycleScrollBar);

namespace {
// Alpha per second.
constexpr float kFadeIn = 6, kFadeOut = -3;
constexpr float kLeastMomentum = 0.01f;
}  // namespace

void UIRecycleScrollBar::Setup(ScrollView* view) {
  dataArrangeNum = fillCount = dataIndex = floorFillCount = 0;
  scrollView = view;
  SetScrollBarStatus();
}

void UIRecycleScrollBar::SetScrollBarStatus() {
  if (showScrollBars == ShowCondition::WhenDragging) return;
  // The count rounded down decides: where 5.5 rows fit, a list of 6 still needs the bar, as 5 < 6.
  const bool isShown = showScrollBars == ShowCondition::Always || floorFillCount < dataArrangeNum;
  if (barBG) barBG->SetActive(isShown);
  if (bar) bar->SetActive(isShown);
}

void UIRecycleScrollBar::Refresh(int rows, int fill, int first, int whole) {
  if (!bar) return;
  dataArrangeNum = rows;
  fillCount = fill;
  dataIndex = first;
  floorFillCount = whole;
  SetScrollBarStatus();

  const bool isVertical = movement == Movement::Vertical;
  const float track = isVertical ? defaultSize.y : defaultSize.x;
  const float row = rows > 0 ? track / static_cast<float>(rows) : 0;
  // Cut to a whole number: 4 of 30 rows on a track of 400 give 53, not 53.3.
  const float length = static_cast<float>(static_cast<int>(static_cast<float>(fill) * row));
  const float offset = static_cast<float>(first) * row;
  const Vec2 size = bar->Size();
  bar->SetSize(isVertical ? Vec2{size.x, length} : Vec2{length, size.y});
  bar->GetObject().SetPosition(defaultPos + (isVertical ? Vec3{0, -offset} : Vec3{offset, 0}));
}

void UIRecycleScrollBar::afterFrame() {
  if (showScrollBars != ShowCondition::WhenDragging || !bar || !scrollView) return;
  const bool goesAlong = movement == Movement::Vertical ? scrollView->CanMoveVertically()
                                                        : scrollView->CanMoveHorizontally();
  const bool isMoving = scrollView->Momentum().Length() > kLeastMomentum || scrollView->IsPressed();
  const float rate = isMoving && goesAlong && scrollView->ContentCanMove() ? kFadeIn : kFadeOut;
  // Unscaled time keeps the fade going while the game's time is slowed or stopped: in takes 1/6 s,
  // out 1/3 s.
  const float alpha = std::clamp(bar->Alpha() + Time::UnscaledDelta() * rate, 0.0f, 1.0f);
  bar->SetAlpha(alpha);
  if (barBG) barBG->SetAlpha(alpha);
}
