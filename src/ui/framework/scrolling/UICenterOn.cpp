/*
 * Slides a scroll view from page to page and keeps activeIndex, the buttons and the centre
 * controller in step. A button goes through AutoMove to AnimateIt, which changes the index first
 * and then has a motion cover WayToActivePage; ResetToIndex covers the same way in one step. A
 * drag comes from the other side: the controller's callbacks, set in enabled(), name the page, and
 * the index is taken from its place in the grid.
 */
#include "ui/framework/scrolling/UICenterOn.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/widgets/Button.h"
#include "engine/widgets/CenterOnChild.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollBar.h"
#include "engine/widgets/ScrollView.h"

REGISTER_COMPONENT(UICenterOn);

void UICenterOn::enabled() {
  ShowButtons({.last = true, .next = true});
  if (!centerController) return;
  // The callbacks stay with the controller, so they hold a Ref and check it instead of keeping a
  // bare `this`.
  const Ref<UICenterOn> self = this;
  if (!centerController->onCenter) {
    centerController->onCenter = [self](Object& page) {
      if (self) self->AnimateCallbackWhenCenterOn(page);
    };
  }
  if (!centerController->onFinished) {
    centerController->onFinished = [self] {
      if (self) self->AnimateCallbackWhenFinished();
    };
  }
}

void UICenterOn::SetMoveCallback(std::function<void(int)> center, std::function<void()> finished) {
  if (!centerController) return;
  center_ = std::move(center);
  finished_ = std::move(finished);
}

void UICenterOn::AutoMove(int direction) {
  // Widened so that a large step cannot overflow before the check.
  const int64_t page = int64_t{activeIndex} + direction;
  if (page >= 0 && page < totalSize) AnimateIt(direction);
}

void UICenterOn::AnimateIt(int direction) {
  // The order counts: WayToActivePage reads where the view stands and where activeIndex points, so
  // the old motion and the spring are ended, and the index is changed, before it is called.
  moving_.Complete();
  StopScrollSpring();
  activeIndex += direction;
  UpdateLastNextBtn();
  TellController();
  if (GetScrollBar() && totalSize < 2) return;
  moving_ = Motion::Over(movingSpeed, WayToActivePage());
  moving_.SetEase(movingEase).OnUpdate([this] { StopScrollSpring(); }).TieTo(this);
}

void UICenterOn::ResetToIndex(int index) {
  moving_.Complete();
  StopScrollSpring();
  // With 5 pages an index of 9 becomes 4; with none, the inner max keeps the range at 0 to 0.
  activeIndex = std::clamp(index, 0, std::max(0, totalSize - 1));
  if (GetScrollBar() || grid) WayToActivePage()(1);
  TellController();
  UpdateLastNextBtn();
}

std::function<void(float)> UICenterOn::WayToActivePage() const {
  if (const Ref<ScrollBar> bar = GetScrollBar()) {
    // Index 2 of 5 pages lies at 2 / 4 = 0.5 of the bar; a single page would divide by zero.
    const float to =
        totalSize < 2 ? 0 : static_cast<float>(activeIndex) / static_cast<float>(totalSize - 1);
    return [bar, from = bar->Value(), to](float share) {
      if (bar) bar->SetValue(std::lerp(from, to, share));
    };
  }
  if (!panel) return [](float) {};
  return [panel = panel, place = panel->GetObject().Position(), offset = panel->ClipOffset(),
          x = GetIndexPositionX(activeIndex)](float share) {
    if (!panel) return;
    // The panel moves one way and its clip offset the other, so the window stays in place while
    // the content passes under it.
    panel->GetObject().SetPosition({std::lerp(place.x, -x, share), place.y, 0});
    panel->SetClipOffset({std::lerp(offset.x, x, share), offset.y});
  };
}

// The next drag counts from there.
void UICenterOn::TellController() {
  if (!centerController || !grid) return;
  const std::vector<Object*> pages = grid->ChildList();
  if (activeIndex < std::ssize(pages)) centerController->SetCenteredObject(pages[activeIndex]);
}

void UICenterOn::UpdateLastNextBtn() {
  ShowButtons({.last = activeIndex != 0 && activeIndex != -1,
               .next = activeIndex != -1 && activeIndex != totalSize - 1});
}

void UICenterOn::ShowButtons(Buttons shown) {
  if (lastBtn) lastBtn->SetActive(shown.last);
  if (nextBtn) nextBtn->SetActive(shown.next);
}

float UICenterOn::GetIndexPositionX(int index) const {
  if (!grid) return 0;
  // With cells 400 wide, a pivot of 0.5 and 5 pages, index 3 lies at 400 * (3 - 2) = 400 and index
  // 0 at -800.
  return grid->cellWidth *
         (static_cast<float>(index) - grid->pivot.x * static_cast<float>(totalSize - 1));
}

ScrollView* UICenterOn::GetScrollView() const {
  return panel ? panel->GetComponent<ScrollView>() : nullptr;
}

ScrollBar* UICenterOn::GetScrollBar() const {
  const ScrollView* view = GetScrollView();
  if (!view || view->movement == ScrollMovement::Unrestricted) return nullptr;
  return (view->CanMoveHorizontally() ? view->horizontalScrollBar : view->verticalScrollBar).Get();
}

// With the speed that the spring had, or the view would glide on.
void UICenterOn::StopScrollSpring() {
  ScrollView* view = GetScrollView();
  if (!view) return;
  view->StopSpring();
  view->SetMomentum({});
}

void UICenterOn::AnimateCallbackWhenCenterOn(const Object& page) {
  // A slide has set the index itself, so pages reported meanwhile are ignored.
  if (IsAnimating()) return;
  const std::vector<Object*> pages = grid->ChildList();
  // Copies of one cell share their name.
  auto found = std::find(pages.begin(), pages.end(), &page);
  if (found == pages.end()) {
    found = std::find_if(pages.begin(), pages.end(),
                         [&](const Object* other) { return other->Name() == page.Name(); });
  }
  activeIndex = found == pages.end() ? -1 : static_cast<int>(found - pages.begin());
  if (center_) center_(activeIndex);
  UpdateLastNextBtn();
}

void UICenterOn::AnimateCallbackWhenFinished() {
  if (finished_) finished_();
}
