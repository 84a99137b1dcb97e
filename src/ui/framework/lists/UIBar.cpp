/*
 * Couples a thumb's place on its track with a list's clip offset by one linear rule, used in both
 * directions. Setup measures the two ends of each and has to come first. From then on frame moves
 * the thumb after the list, while OnDrag moves the list after the finger and has the grid catch
 * up. Pressed decides which side leads.
 */
#include "ui/framework/lists/UIBar.h"

#include <algorithm>
#include <cmath>

#include "engine/widgets/Camera.h"
#include "engine/widgets/EventListener.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/lists/UIRecycleGrid.h"

REGISTER_COMPONENT(UIBar);

namespace {
float& Along(Vec2& v, bool x) { return x ? v.x : v.y; }
float Along(const Vec2& v, bool x) { return x ? v.x : v.y; }

Vec3 With(Vec3 v, bool x, float value) {
  (x ? v.x : v.y) = value;
  return v;
}
}  // namespace

// Along which axis, x or else y, the thumb moves, the finger is read and the list scrolls.
struct UIBar::Kind {
  // The thumb's axis is local to its track, the finger's is the world's; they differ on a turned
  // track.
  bool thumbX, fingerX, listX;
  bool countsWholeRows;
};

const UIBar::Kind& UIBar::GetKind() const {
  // Indexed by movement, so the entries must stand in the order of the enum.
  static constexpr Kind kKinds[] = {{true, true, true, true},
                                    {false, false, false, false},
                                    {false, true, true, false},
                                    {true, false, false, true}};
  return kKinds[static_cast<size_t>(movement)];
}

UIRecycleGrid* UIBar::Grid() const {
  const auto* list = ScrollView ? ScrollView->GetComponent<BaseScrollView>() : nullptr;
  return list ? list->RecycleGrid.Get() : nullptr;
}

void UIBar::Setup(::ScrollView* scrollView) {
  if (!scrollView || !bar) return;
  ScrollView = scrollView;
  ScrollView->SetMomentum({});
  UIRecycleGrid* grid = Grid();
  if (!grid) return;

  const Kind& kind = GetKind();
  const int rows = grid->m_dataArrangeNum;
  const int seen = std::max(1, kind.countsWholeRows ? grid->m_floorFillCount : grid->m_fillCount);
  // Rounded up: 25 rows with 10 seen make 3 pages, and a thumb of 300 shrinks to 100, though never
  // below barSize.
  const int pages = std::max(1, (rows + seen - 1) / seen);
  Vec2 size = bar->Size();
  // The present length is taken as that of the whole track, so ResetBar has to restore it before
  // another Setup.
  OriginBarSize = static_cast<int>(Along(size, kind.thumbX));
  const int length = std::max(OriginBarSize / pages, barSize);
  Along(size, kind.thumbX) = static_cast<float>(length);
  bar->SetSize(size);

  // The list begins at the left of a lying track and at the upper end of every other one.
  const float scale = Along(bar->Scale().XY(), kind.thumbX);
  // The thumb's centre can travel half the track less half the thumb: 150 - 50 = 100 to either
  // side at scale 1.
  const float way = scale * static_cast<float>(OriginBarSize / 2 - length / 2);
  top = movement == Movement::Horizontal ? -way : way;
  bottom = -top;
  PlaceThumb(top);

  const Panel& panel = *ScrollView->GetPanel();
  const float view = Along(panel.ViewSize(), kind.listX);
  const float cell = kind.listX ? grid->cellWidth : grid->cellHeight;
  topScrollViewPanelClipOffset = Along(panel.ClipOffset(), kind.listX);
  topScrollViewGameObjectPosition = ListPosition();
  // What lies beyond the view: 25 cells of 100 in a view of 600 leave 1900 to scroll.
  bottomScrollViewGameObjectPosition = cell * static_cast<float>(rows) - view;
  const float end = std::fabs(bottomScrollViewGameObjectPosition);
  const float start = topScrollViewGameObjectPosition - topScrollViewPanelClipOffset;
  // The clip offset grows along x and falls along y, so with both starts at 0 that list ends at
  // 1900 or at -1900.
  bottomScrollViewPanelClipOffset = kind.listX ? end + start : start - end;

  Pressed = false;
  auto& listener = EventListener::Of(*bar);
  listener.onPress = [this](Object& thumb, bool isPressed) { OnPressed(thumb, isPressed); };
  listener.onDrag = [this](Object& thumb, Vec2 delta) { OnDrag(thumb, delta); };
}

void UIBar::ResetBar() {
  if (!ScrollView) return;
  const bool x = GetKind().thumbX;
  Vec2 size = bar->Size();
  Along(size, x) = static_cast<float>(OriginBarSize);
  bar->SetSize(size);
  PlaceThumb(top);
  PlaceList(topScrollViewPanelClipOffset, topScrollViewGameObjectPosition);
}

float UIBar::ListPosition() const {
  return Along(ScrollView->GetObject().Position().XY(), GetKind().listX);
}

float UIBar::GetLastPosition() const {
  return ScrollView ? Along(ScrollView->GetPanel()->ClipOffset(), GetKind().listX) : -1;
}

void UIBar::GoPosition(float LP) {
  if (!ScrollView) return;
  MoveListTo(LP);
  RunGrid();
}

// The list's object and the clip offset move against each other, so both are written together to
// keep the visible window in its place.
void UIBar::PlaceList(float clipOffset, float position) {
  const bool x = GetKind().listX;
  Object& list = ScrollView->GetObject();
  list.SetPosition(With(list.Position(), x, position));
  Panel& panel = *ScrollView->GetPanel();
  Vec2 offset = panel.ClipOffset();
  Along(offset, x) = clipOffset;
  panel.SetClipOffset(offset);
}

void UIBar::MoveListTo(float clipOffset) {
  const float way = std::fabs(clipOffset);
  PlaceList(clipOffset, GetKind().listX
                            ? -way
                            : way + topScrollViewGameObjectPosition - topScrollViewPanelClipOffset);
}

void UIBar::PlaceThumb(float position) {
  bar->SetPosition(With(bar->Position(), GetKind().thumbX, position));
}

// The clip offset was set directly, so the grid is told of it here.
void UIBar::RunGrid() {
  if (UIRecycleGrid* grid = Grid()) grid->OnPanelLoopClipMove(*ScrollView->GetPanel());
}

void UIBar::frame() {
  if (!ScrollView) return;
  const bool x = GetKind().listX;
  const float offset = GetLastPosition();
  const float start = topScrollViewPanelClipOffset, end = bottomScrollViewPanelClipOffset;
  // Start and end compare the other way round for a vertical list, whose offset falls as it
  // scrolls.
  const bool isBefore = x ? offset < start : offset > start;
  const bool isPast = x ? offset > end : offset < end;
  if (isBefore) {
    PlaceThumb(top);
    // While the thumb is held the list is pinned to its end; otherwise it may overshoot and only
    // the thumb stops.
    if (Pressed) PlaceList(start, topScrollViewGameObjectPosition);
  } else if (isPast) {
    PlaceThumb(bottom);
    const float last = bottomScrollViewGameObjectPosition;
    if (Pressed) PlaceList(end, x ? -last : last);
  } else if (!Pressed && end != 0) {
    // With top 100, bottom -100 and end -1900, an offset of -950 gives -100 + 100 = 0, the middle
    // of the track. The rule relies on bottom being -top.
    PlaceThumb(offset * (bottom - top) / end - bottom);
  }
}

void UIBar::OnPressed(Object&, bool isPressed) {
  Pressed = isPressed;
  if (!isPressed || !ScrollView) return;
  // A spring or momentum left over would pull the list away from the finger.
  ScrollView->StopSpring();
  ScrollView->SetMomentum({});
}

void UIBar::OnDrag(Object&, Vec2) {
  const Camera* camera = Camera::ForLayer(bar->Layer());
  // A thumb that fills its track has no way to go, and the division below would be by zero.
  if (!ScrollView || !camera || top == bottom) return;
  // The finger's place along the screen, read on the thumb's own track.
  const Kind& kind = GetKind();
  const Vec3 finger = camera->ScreenToWorld(EventSystem::CurrentTouch().position);
  const Object* track = bar->Parent();
  // Only the finger's coordinate along its axis is taken; the other ones stay the thumb's. Going
  // through the track's local space then turns a world x into a local y where the track is turned.
  const Vec3 there = With(bar->WorldPosition(), kind.fingerX, Along(finger.XY(), kind.fingerX));
  const Vec2 place = (track ? track->ToLocal(there) : there).XY();
  const float at =
      std::clamp(Along(place, kind.thumbX), std::min(top, bottom), std::max(top, bottom));
  PlaceThumb(at);
  // The reverse of the rule in frame: a thumb at 0 gives -100 * -1900 / -200 = -950.
  MoveListTo((at + bottom) * bottomScrollViewPanelClipOffset / (bottom - top));
  RunGrid();
}
