/*
 * Puts a tutorial's pointer on the control with the wanted id, and keeps the registers in which
 * anchor points and hint markers are found. In each frame afterFrame looks up the target, starts
 * scrolling if it lies in a list, then sets the frame, the hand and the words. This order matters,
 * since the hand is placed from the pointer's new position and the words avoid both frame and
 * hand. Points enter and leave the shared register as they are enabled and disabled, markers enter
 * when they start.
 */
#include "story/tutorial/TutorialAnchor.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>

#include "core/settings/ClientConfig.h"
#include "engine/widgets/Areas.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/Widget.h"
#include "lobby/ports/StoryPorts.h"
#include "story/tutorial/TutorialSystem.h"
#include "ui/framework/gestures/LongPressDetector.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

REGISTER_COMPONENT(TutorialAnchor);
REGISTER_COMPONENT(TutorialAnchorPoint);
REGISTER_COMPONENT(VCTutorial);

namespace {

constexpr Vec3 kOffScreen{0, 200000, 0};

struct Registered {
  // In the order in which they were enabled.
  std::vector<Ref<TutorialAnchorPoint>> anchorPointList;
  // A marker that starts later with the same key takes the place of the earlier one.
  std::map<std::string, Ref<VCTutorial>> hints;
};

const FillPort<StoryPorts> lobby([](StoryPorts& ports) { ports.finishHint = VCTutorial::Done; });

template <typename Control>
Object* FirstShown(const std::vector<Ref<Control>>& controls, std::string Control::* id,
                   const std::string& wanted) {
  for (const Ref<Control>& control : controls) {
    if (control && control->IsActive() &&
        TutorialSystem::IsCurrentWaittingEvent(wanted, *control.*id)) {
      return &control->GetObject();
    }
  }
  return nullptr;
}

// Controls come before anchor points, so a point with the same id counts only while no shown
// control matches.
Object* FindTarget(const std::string& id) {
  if (Object* found = FirstShown(Button::EventButtons(), &Button::buttonID, id)) return found;
  if (Object* found = FirstShown(Toggle::EventToggles(), &Toggle::toggleID, id)) return found;
  if (Object* found =
          FirstShown(LongPressDetector::eventLongPress, &LongPressDetector::buttonID, id)) {
    return found;
  }
  const TutorialAnchorPoint* point = TutorialAnchorPoint::GetAnchorPoint(id);
  return point ? &point->GetObject() : nullptr;
}

// 101 becomes 102 and 100 stays, so that half of the length is a whole number.
float RaisedToEven(float length) { return std::ceil(length / 2) * 2; }

// Where words may stand, from the middle of the screen.
constexpr Vec2 kRoom{928, 508};

// The way on which the words leave the target free and stay on the screen: the shorter one to a
// side, else up. None where they have nowhere to go.
Vec2 WayAside(const Rect& words, const Rect& target) {
  // Words from -200 to 200 and a target from 100 to 300 give left = 100 - 24 - 200 = -124 and
  // right = 300 + 24 + 200 = 524. Both fit into 928, and 124 is the shorter way, so the words go
  // left.
  constexpr float kGap = 24;
  const float left = target.Left() - kGap - words.Right();
  const float right = target.Right() + kGap - words.Left();
  const float up = target.Top() + kGap - words.Bottom();
  const bool fitsLeft = words.Left() + left >= -kRoom.x;
  const bool fitsRight = words.Right() + right <= kRoom.x;
  if (fitsLeft && (!fitsRight || -left <= right)) return {left, 0};
  if (fitsRight) return {right, 0};
  return {0, words.Top() + up <= kRoom.y ? up : 0};
}

}  // namespace

// ---- The pointer

void TutorialAnchor::afterFrame() {
  // Outside a tutorial nothing is looked up, and go keeps its last target.
  if (TutorialSystem::InTutorial()) go = FindTarget(FollowButtonID);
  // The words go home before they are measured, or ClearView would judge them by the place to
  // which it moved them last. While a wanted control is missing they stay where they are.
  if (speech && (go || FollowButtonID.empty())) speech->SetPosition({});
  if (!go) {
    if (hand) hand->SetWorldPosition(kOffScreen);
    return GetObject().SetWorldPosition(kOffScreen);
  }

  auto* row = go->GetInParents<BaseScrollViewObject>();
  // The last focus is noted only at the end of Focus. Until then isFocusingScrollView keeps each
  // frame from starting another routine.
  const bool isNew = go != lastFocusedObject || FollowButtonID != lastFocusedButtonID;
  if (row && row->BaseScrollView && isNew && !isFocusingScrollView) {
    StartRoutine(Focus(row, go, FollowButtonID));
  }
  const Vec3 place = go->WorldPosition();
  GetObject().SetWorldPosition({place.x, place.y, 0});
  const Vec2 size = AreaOf(*go).size;
  if (autoSizeWidget) {
    const Vec2 framed = size + widgetThresold;
    autoSizeWidget->SetSize({RaisedToEven(framed.x), RaisedToEven(framed.y)});
  }
  if (hand) PlaceHand(size);
  if (speech && autoSizeWidget) ClearView();
}

// Below the target, or where the screen ends there, at the side on which it goes on.
void TutorialAnchor::PlaceHand(Vec2 size) {
  constexpr float kLength = 128;
  const Vec3 place = GetObject().Position();
  // A target 100 high at y = -300 leaves -300 - 50 - 128 = -478, which fits above -508. At y =
  // -350 it would be -528, so the hand goes to the side that faces the middle of the screen.
  const bool fitsBelow = place.y - size.y / 2 - kLength >= -kRoom.y;
  const float side = place.x < 0 ? 1 : -1;
  hand->SetPosition(place + (fitsBelow ? Vec3{0, -size.y / 2, 0} : Vec3{side * size.x / 2, 0, 0}));
  hand->SetRotation({0, 0, fitsBelow ? 0 : side * 90});
}

void TutorialAnchor::ClearView() {
  // All areas are taken in the space of the speech's parent, since SetPosition moves the speech in
  // that space.
  const Object& space = *speech->Parent();
  Rect target = AreaIn(space, autoSizeWidget->GetObject(), autoSizeWidget->Area());
  if (hand && hand->IsActive()) target = Union(target, AreaIn(space, *hand, AreaOf(*hand)));
  std::optional<Rect> all;
  bool isCovered = false;
  for (const Ref<Object>& part : words) {
    if (!part) continue;
    const Rect area = AreaIn(space, *part, AreaOf(*part));
    all = all ? Union(*all, area) : area;
    const Vec2 covered = Overlap(area, target).size;
    // Areas that only touch have an overlap without width or height and do not count.
    isCovered |= covered.x > 0 && covered.y > 0;
  }
  if (!isCovered) return;
  const Vec2 way = WayAside(*all, target);
  speech->SetPosition({way.x, way.y});
}

// The arguments are held by value, since the routine runs on over later frames. Row, list and
// target may be gone by then, and are tested again after the waits.
Routine TutorialAnchor::Focus(Ref<BaseScrollViewObject> row, Ref<Object> target, std::string id) {
  constexpr float kStrength = 8;
  isFocusingScrollView = true;
  const Ref<BaseScrollView> list = row->BaseScrollView;
  while (list && list->refreshing) co_await NextFrame();
  co_await NextFrame();
  // Cleared before the test below, so that a run that is given up does not keep afterFrame from
  // focusing the next target.
  isFocusingScrollView = false;
  if (!row || !list || !target || id != FollowButtonID) co_return;
  if (list->ScrollView) list->ScrollView->ContentChanged();
  list->FocusItem(row->GetObject(), true, kStrength);
  lastFocusedObject = target;
  lastFocusedButtonID = id;
}

// ---- Fixed spots

TutorialAnchorPoint* TutorialAnchorPoint::GetAnchorPoint(const std::string& id) {
  for (const auto& point : Singleton<Registered>().anchorPointList) {
    if (point && point->id == id) return point.Get();
  }
  return nullptr;
}

void TutorialAnchorPoint::enabled() { Singleton<Registered>().anchorPointList.emplace_back(this); }

void TutorialAnchorPoint::disabled() {
  std::erase(Singleton<Registered>().anchorPointList, Ref(this));
}

// ---- Hints

void VCTutorial::started() {
  Singleton<Registered>().hints[Key] = this;
  isDone = ClientConfig::Get<bool>(Key);
  // Hides a marker that is already done at once, without waiting for the next frame.
  frame();
}

void VCTutorial::frame() {
  if (isDone) SetActive(false);
}

void VCTutorial::Done(const std::string& key) {
  // An unknown key gets an empty entry here, which the next line turns away before any setting is
  // written.
  const Ref<VCTutorial> marker = Singleton<Registered>().hints[key];
  if (!marker || marker->isDone) return;
  ClientConfig::Set(key, true);
  marker->isDone = true;
}
