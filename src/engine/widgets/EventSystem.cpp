/*
 * Turns each frame's touches, pointer and wheel into calls on touch targets. HitAt finds the
 * topmost target at a point of the screen; Handle leads each touch through Press, Drag, Hold and
 * Release, and Release decides whether it was a click. They share one State with the touches under
 * way, the current one, what is hovered, selected and last clicked, and what was lately hidden.
 * From that last list and the times at which things were shown, IsTooEarly tells whether a touch
 * was meant for something that has just changed.
 */
#include "engine/widgets/EventSystem.h"

#include <algorithm>
#include <limits>
#include <optional>
#include <string>
#include <tuple>
#include <vector>

#include "engine/Singleton.h"
#include "engine/input/Input.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Time.h"
#include "engine/widgets/Areas.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Surroundings.h"
#include "engine/widgets/TouchTarget.h"
#include "engine/widgets/Widget.h"

namespace {
// Shares of the screen's height: how far a finger may tremble before it drags, and the mouse.
constexpr float kFingerTremble = 22.0f / 1080, kMouseTremble = 6.0f / 1080;
constexpr double kLongPressSeconds = 0.5, kDoubleClickSeconds = 0.3;
// In interface units: controls answer over at least so much.
constexpr float kLeastSize = 96;

// Camera, panel's order and depth, widget's depth, and which was made later.
using Order = std::tuple<int, int, int, int, uint64_t>;

// What lay there until lately.
struct Hidden {
  // The entry holds copies instead of the object itself, which may be gone when a touch is
  // compared with it.
  double at;  // by Time::SeenNow
  Order order;
  Rect area;  // in pixels
  std::string name;
  Ref<Object> parent;
};

struct State {
  std::vector<ObjectTouch> touches;
  std::vector<Hidden> hidden;
  // A copy apart from the list, so handlers can still read the touch after its entry has been
  // erased.
  ObjectTouch current;
  Ref<Object> hovered, selected, clicked;
  double clickedAt = 0;
};
State& Now() { return Singleton<State>(); }

// ---- What lies under a finger

Rect TouchedArea(const Object& object) {
  const TouchArea* area = object.Get<TouchArea>();
  // A TouchArea without a size changes nothing, and the object's own area counts.
  return area && area->area.size != Vec2() ? area->area : AreaOf(object);
}

// What has no size is a mere mark of something else, and not touched.
Rect Widened(const Rect& area) {
  if (area.size == Vec2()) return area;
  // Grows around the centre and only where too small: 40 by 200 becomes 96 by 200.
  return {area.center, {std::max(area.size.x, kLeastSize), std::max(area.size.y, kLeastSize)}};
}

bool Covers(const Object& object, const Rect& area, Vec3 world) {
  // The point is brought into the object's own space, so turned and scaled objects need no special
  // case. The sizes are in that space too.
  return area.size != Vec2() && area.Contains(object.ToLocal(world).XY());
}

bool IsControl(const Object& object) {
  return std::ranges::any_of(object.GetAll<TouchTarget>(), &TouchTarget::IsControl);
}

int DepthOf(const Object& object, const Panel* panel) {
  // What scrolls lies behind all that it shows.
  if (panel && panel->clipping && &object == &panel->GetObject()) {
    return std::numeric_limits<int>::min();
  }
  // The nearest widget at or above the object gives the depth. It is looked for before the panel
  // check, so a widget on the panel's own object still counts.
  for (const Object* at = &object; at; at = at->Parent()) {
    if (const Widget* widget = at->Get<Widget>()) return widget->Depth();
    if (panel && at == &panel->GetObject()) return 0;
  }
  return 0;
}

struct Hit {
  Order order;
  const TouchTarget* target = nullptr;
};

void Keep(std::optional<Hit>& best, const Hit& hit) {
  // Orders compare from left to right: a higher camera wins whatever the panels say, and the
  // serial number decides only when all else is equal.
  if (!best || hit.order > best->order) best = hit;
}

Hit MakeHit(const TouchTarget& target, const Camera& camera) {
  const Object& object = target.GetObject();
  const Panel* panel = FindPanel(object);
  return {{camera.order, panel ? panel->Order() : 0, panel ? panel->depth : 0,
           DepthOf(object, panel), target.Serial()},
          &target};
}

// Where the screen's point lies for each camera, looked up once.
class Views {
 public:
  explicit Views(Vec2 screen) : screen_(screen) {}
  const Camera* At(int layer, Vec3& world) {
    // Each lookup of a camera sorts the camera list, and HitAt asks once for each target shown, so
    // the answer is kept by layer. A missing camera is remembered as well.
    View& view = views_[static_cast<size_t>(layer) % std::size(views_)];
    if (!view.isKnown) {
      view.isKnown = true;
      view.camera = Camera::ForLayer(layer);
      if (view.camera) view.world = view.camera->ScreenToWorld(screen_);
    }
    world = view.world;
    return view.camera;
  }

 private:
  struct View {
    bool isKnown = false;
    const Camera* camera = nullptr;
    Vec3 world;
  };
  Vec2 screen_;
  View views_[32];
};

std::optional<Hit> HitAt(Vec2 screen) {
  Views views(screen);
  // Targets truly under the finger and controls merely near it compete apart, so that a near one
  // cannot push out another control that was hit squarely.
  std::optional<Hit> best, beside;
  TouchTarget::Shown().ForEach([&](TouchTarget& target) {
    const Object& object = target.GetObject();
    Vec3 world;
    const Camera* camera = views.At(object.Layer(), world);
    if (!camera) return;
    const Rect area = TouchedArea(object);
    const bool isInside = Covers(object, area, world);
    if (!isInside && !(target.IsControl() && Covers(object, Widened(area), world))) return;
    const Surroundings around = Surroundings::Of(object);
    // What has faded out completely lets the touch through to what lies behind it.
    if (around.alpha <= 0 || !around.Shows(world)) return;
    Keep(isInside ? best : beside, MakeHit(target, *camera));
  });
  // A control is touched beside its edge where nothing but its background lies under the finger.
  const bool isBeside =
      beside && (!best || (!IsControl(best->target->GetObject()) && beside->order > best->order));
  return isBeside ? beside : best;
}

// ---- What has just changed

double NoticedUntil() { return Time::SeenNow() - EventSystem::unnoticed; }

// What a page that stays has only made anew, as the rows of a list, is still the same to a player,
// unless something else lay over it.
bool IsTooEarly(const Hit& hit, Vec2 screen) {
  // Were unnoticed 0.2 seconds, then at time 10 whatever appeared or vanished after 9.8 would
  // count as not yet seen.
  const double noticed = NoticedUntil();
  const Object& object = hit.target->GetObject();
  const Panel* panel = FindPanel(object);
  const bool hasStayed = panel && panel->ShownSince() <= noticed;
  bool isNew = hit.target->ShownSince() > noticed;
  for (const Hidden& hidden : Now().hidden) {
    // Only what vanished lately and lay under this very point can have misled the player.
    if (hidden.at <= noticed || !hidden.area.Contains(screen)) continue;
    if (hasStayed && hidden.parent == object.Parent() && hidden.name == object.Name()) {
      // The search goes on, since another entry may still have lain over the target.
      isNew = false;
    } else if (hidden.order > hit.order) {
      return true;
    }
  }
  return isNew;
}

// ---- Telling targets

template <typename Call>
void Tell(const Ref<Object>& object, Call call) {
  if (!object) return;
  for (TouchTarget* target : object->GetAll<TouchTarget>()) {
    // Checked just before each call, because the handler of one target may have switched off the
    // next.
    if (!target->IsActiveAndEnabled() || !target->TakesTouches()) continue;
    FrameLoop::Guard([&] { call(*target); },
                     [&] { return target->GetObject().Path() + " (touch)"; });
  }
}

template <typename Question>
Object* FirstUpwards(const Ref<Object>& from, Question question) {
  for (Object* at = from.Get(); at; at = at->Parent()) {
    bool answer = false;
    // Once a target has said yes, the others on the same object are not asked, and the walk ends
    // at this object.
    Tell(*at, [&](TouchTarget& target) { answer = answer || question(target); });
    if (answer) return at;
  }
  return nullptr;
}

// ---- The course of a touch

void TellAround(const Ref<Object>& pressed, bool isDown) {
  // The answer is false whatever the target does, so the walk goes on to the root and all
  // ancestors are told.
  FirstUpwards(pressed, [&](auto& target) { return target.OnTouchInside(isDown), false; });
}

void Press(ObjectTouch& touch) {
  const std::optional<Hit> hit = HitAt(touch.position);
  touch.pressed = hit ? &hit->target->GetObject() : nullptr;
  touch.isTooEarly = hit && IsTooEarly(*hit, touch.position);
  // Those around hear of the touch even when it comes too early; selecting and pressing are left
  // out then.
  TellAround(touch.pressed, true);
  if (touch.isTooEarly) return;
  // A touch on nothing passes null and so clears the selection.
  EventSystem::Select(touch.pressed.Get());
  Tell(touch.pressed, [](TouchTarget& target) { target.OnPress(true); });
}

void MoveOver(ObjectTouch& touch, Object* over) {
  if (!touch.dragged || touch.over == over) return;
  Object& dragged = *touch.dragged;
  // The old object is told before touch.over changes, the new one after, so the two calls come in
  // pairs.
  Tell(touch.over, [&](TouchTarget& target) { target.OnDragOut(dragged); });
  touch.over = over;
  Tell(touch.over, [&](TouchTarget& target) { target.OnDragOver(dragged); });
}

void Drag(ObjectTouch& touch, Vec2 movement, float tremble) {
  const Vec2 way = touch.position - touch.start;
  const float length = way.Length();
  if (!touch.hasMoved) {
    if (length <= tremble) return;
    touch.hasMoved = true;
    // What is dragged begins to move under the finger and does not jump to it.
    movement = way * (1 - tremble / length);
  }
  if (!touch.dragged) {
    // As long as nobody takes the drag, this is asked again at each movement with the whole way
    // from the start. A target that waits for a certain direction can thus take it later.
    touch.dragged =
        FirstUpwards(touch.pressed, [&](auto& target) { return target.TakesDrag(way); });
    Tell(touch.dragged, [](TouchTarget& target) { target.OnDragStart(); });
  }
  // The pressed object hears of the movement even when an ancestor is the one dragged. The
  // comparison below keeps it from being told twice when both are the same.
  Tell(touch.pressed, [&](TouchTarget& target) { target.OnDrag(movement); });
  if (touch.dragged != touch.pressed)
    Tell(touch.dragged, [&](TouchTarget& target) { target.OnDrag(movement); });
  if (touch.dragged) MoveOver(touch, EventSystem::ObjectAt(touch.position));
}

void Hold(ObjectTouch& touch) {
  if (touch.hasMoved || touch.wasHeld || touch.isTooEarly) return;
  if (Time::UnscaledNow() - touch.since < kLongPressSeconds) return;
  // Set before the handlers run, so a touch is offered as a long press only once.
  touch.wasHeld = true;
  bool taken = false;
  // The call stands before taken on purpose: the other way round, targets after the first taker
  // would not be told.
  Tell(touch.pressed, [&](TouchTarget& target) { taken = target.OnLongPress() || taken; });
  if (taken) touch.clickMode = ClickMode::Never;
}

// A touch belongs to what was there when the finger came down, as long as that is still there.
bool IsCovered(const ObjectTouch& touch) {
  // Both places have to show something else. A finger that slid onto a neighbour still finds its
  // object at the start, whereas a window opened over both places covers it.
  return EventSystem::ObjectAt(touch.position) != touch.pressed &&
         EventSystem::ObjectAt(touch.start) != touch.pressed;
}

// Handlers can ask this through WouldClick while the touch is still under way, so it must not
// change anything.
bool MakesClick(const ObjectTouch& touch) {
  if (!touch.pressed || !touch.pressed->IsActive()) return false;
  if (touch.isTooEarly || touch.clickMode == ClickMode::Never) return false;
  if (touch.clickMode == ClickMode::UnlessDragged && touch.dragged) return false;
  if (IsCovered(touch)) return false;
  const Object& object = *touch.pressed;
  const Camera* camera = Camera::ForLayer(object.Layer());
  // The widened area counts for whatever was pressed, control or not, so a finger may slip a
  // little past a small object's edge.
  return camera &&
         Covers(object, Widened(TouchedArea(object)), camera->ScreenToWorld(touch.position));
}

void Click(const Ref<Object>& object) {
  State& state = Now();
  const double now = Time::UnscaledNow();
  const bool isSecond = state.clicked == object && now - state.clickedAt < kDoubleClickSeconds;
  // A second click clears the memory, so a third one starts a new pair: clicks at 0, 0.2 and 0.4
  // seconds give one double click, at 0.2.
  state.clicked = isSecond ? Ref<Object>() : object;
  state.clickedAt = now;
  // The state is complete before the handlers run, and the second click is told as a click before
  // it is told as a double click.
  Tell(object, [](TouchTarget& target) { target.OnClick(); });
  if (isSecond) Tell(object, [](TouchTarget& target) { target.OnDoubleClick(); });
}

void Release(ObjectTouch& touch, bool isCanceled) {
  TellAround(touch.pressed, false);
  if (!touch.isTooEarly) Tell(touch.pressed, [](auto& target) { target.OnPress(false); });
  if (touch.dragged) {
    Object& dragged = *touch.dragged;
    // The drop comes first, while touch.over is still known; then follow leaving that object and
    // the end of the drag. A canceled touch skips only the drop.
    if (!isCanceled) Tell(touch.over, [&](TouchTarget& target) { target.OnDrop(dragged); });
    MoveOver(touch, nullptr);
    Tell(touch.dragged, [](TouchTarget& target) { target.OnDragEnd(); });
  }
  if (isCanceled || !MakesClick(touch)) {
    // A touch that makes no click also breaks a pair, so the next click counts as a first one.
    Now().clicked = nullptr;
  } else {
    Click(touch.pressed);
  }
}

void Handle(const Touch& touch) {
  State& state = Now();
  auto known = std::find_if(state.touches.begin(), state.touches.end(),
                            [&](const ObjectTouch& t) { return t.finger == touch.finger; });
  if (touch.phase == TouchPhase::Began) {
    // A finger that comes down again replaces its old entry, so there is at most one for each
    // finger.
    if (known != state.touches.end()) state.touches.erase(known);
    state.touches.push_back({.finger = touch.finger,
                             .position = touch.position,
                             .start = touch.position,
                             .since = Time::UnscaledNow()});
    known = std::prev(state.touches.end());
  }
  // Without a known beginning there is no pressed object to go on with, so the event is dropped.
  if (known == state.touches.end()) return;

  // Handlers see and change the current touch; the list may change under them.
  const size_t index = static_cast<size_t>(known - state.touches.begin());
  ObjectTouch& current = state.current = *known;
  current.position = touch.position;
  // Pressing comes before dragging, so a touch that begins and moves in one event already has its
  // pressed object.
  if (touch.phase == TouchPhase::Began) Press(current);
  if (touch.movement != Vec2())
    Drag(current, touch.movement,
         Painter::ScreenSize().y * (touch.IsMouse() ? kMouseTremble : kFingerTremble));
  Hold(current);
  const bool isCanceled = touch.phase == TouchPhase::Canceled;
  if (isCanceled || touch.phase == TouchPhase::Ended) {
    // The entry goes before the release handlers run; they work on the copy in the state.
    state.touches.erase(state.touches.begin() + static_cast<ptrdiff_t>(index));
    Release(current, isCanceled);
  } else {
    // Keeps what this step and its handlers have changed, such as clickMode, for the touch's next
    // event.
    state.touches[index] = current;
  }
}

void HandlePointer(const Input& input) {
  State& state = Now();
  // Hovering stands still while any touch is under way, and what was hovered before stays so.
  if (input.Pointer() && input.Touches().empty()) {
    Object* over = EventSystem::ObjectAt(*input.Pointer());
    if (state.hovered != over) {
      Tell(state.hovered, [](TouchTarget& target) { target.OnHover(false); });
      state.hovered = over;
      Tell(state.hovered, [](TouchTarget& target) { target.OnHover(true); });
    }
  }
  if (input.Wheel() != Vec2())
    FirstUpwards(state.hovered, [&](auto& target) { return target.OnScroll(input.Wheel()); });
}

const InPhase touches(FramePhase::Input, [] {
  Input& input = Input::Main();
  input.BeginFrame();
  // Walks over a copy, so that handlers may change the input's touches meanwhile.
  for (const Touch& touch : std::vector<Touch>(input.Touches())) Handle(touch);
  HandlePointer(input);
});
}  // namespace

ObjectTouch& EventSystem::CurrentTouch() { return Now().current; }
Vec2 EventSystem::CurrentPlaceOn(const Object& object) {
  const Camera* camera = Camera::ForLayer(object.Layer());
  if (!camera) return {};
  // The current touch stays in the state after its release, so this then gives the place of the
  // last one.
  return object.ToLocal(camera->ScreenToWorld(Now().current.position)).XY();
}

bool EventSystem::WouldClick() { return MakesClick(Now().current); }
Object* EventSystem::Hovered() { return Now().hovered.Get(); }
Object* EventSystem::Selected() { return Now().selected.Get(); }

void EventSystem::Select(Object* object) {
  State& state = Now();
  if (state.selected == object) return;
  // The new selection is in place before anyone is told, so a target that loses it can already see
  // who has it now. DropDown relies on this to stay open for its own rows.
  const Ref<Object> before = std::exchange(state.selected, object);
  Tell(before, [](TouchTarget& target) { target.OnSelect(false); });
  Tell(state.selected, [](TouchTarget& target) { target.OnSelect(true); });
}

Object* EventSystem::ObjectAt(Vec2 screen) {
  const std::optional<Hit> hit = HitAt(screen);
  return hit ? &hit->target->GetObject() : nullptr;
}

bool EventSystem::IsTooEarlyFor(Vec2 screen) {
  const std::optional<Hit> hit = HitAt(screen);
  return hit && IsTooEarly(*hit, screen);
}

void EventSystem::NoteHidden(const TouchTarget& target) {
  const Object& object = target.GetObject();
  const Camera* camera = Camera::ForLayer(object.Layer());
  // What shows nothing hides nothing either: players see what lies behind it all the time.
  if (!camera || !object.Get<Widget>()) return;
  std::vector<Hidden>& hidden = Now().hidden;
  // Entries this old no longer matter to IsTooEarly; dropping them here keeps the list short.
  std::erase_if(hidden, [](const Hidden& entry) { return entry.at <= NoticedUntil(); });
  // The corners are taken to the screen one by one and an upright rectangle is laid around them,
  // so a turned object is noted somewhat larger than it looks.
  auto corners = CornersOf(TouchedArea(object), object.World());
  for (Vec3& corner : corners) {
    const Vec2 place = camera->WorldToScreen(corner);
    corner = {place.x, place.y};
  }
  // Parent and name let IsTooEarly recognise a row that was only made anew.
  hidden.push_back({Time::SeenNow(), MakeHit(target, *camera).order, AreaAround(corners),
                    object.Name(), object.Parent()});
}

Vec2 EventSystem::ScreenPlaceOf(const Object& object) {
  const Camera* camera = Camera::ForLayer(object.Layer());
  // The middle of what can be touched, which need not be the object's origin.
  const Vec2 middle = TouchedArea(object).center;
  return camera ? camera->WorldToScreen(object.ToWorld({middle.x, middle.y})) : Vec2();
}
