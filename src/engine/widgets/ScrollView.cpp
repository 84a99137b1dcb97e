/*
 * Scrolls by moving the object and shifting its panel's clip the other way, so the content passes
 * behind a view that stands still. Drags, the wheel, the bars and code all end in MoveRelative.
 * Whatever takes time runs in one routine, KeepMoving, where each Advance follows a spring, pulls
 * back to the bounds or lets momentum fade. The content's bounds are kept in the object's own
 * space, so scrolling does not make them old; ContentChanged does. TellBars passes the new state
 * to the bars, and tellsBars_ keeps their answer from scrolling again.
 */
#include "engine/widgets/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Time.h"
#include "engine/widgets/Areas.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/CenterOnChild.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollBar.h"

REGISTER_COMPONENT(ScrollView);

namespace {
// How long, in seconds, the momentum would last at its first speed.
constexpr float kGlide = 0.45f;
// Units per second below which it stands, and above which a touch only stops it.
constexpr float kSlowest = 6, kFast = 150;
// Strengths for Pull: the greater, the sooner the goal is reached.
constexpr float kEdgeStrength = 11, kWheelStrength = 12;
// The momentum is what the finger did in this last while.
constexpr double kTrailSeconds = 0.1;
// How willingly content follows a finger beyond its end.
constexpr float kYield = 0.55f;
// How far from its edge a view fades where there is more to see.
constexpr float kSoftEdge = 24;

// One step towards a goal without swinging back: answers the way and changes the speed.
float Pull(float toGoal, float& speed, float strength, float seconds) {
  // The exact solution of a critically damped spring rather than an approximation, so long and
  // short frames follow the same curve.
  const float swing = speed - strength * toGoal;
  const float decay = std::exp(-strength * seconds);
  const float left = (swing * seconds - toGoal) * decay;
  speed = (speed - strength * swing * seconds) * decay;
  return left + toGoal;
}

// The way is the speed summed up over the step. From 1000 units per second it comes to 450 in the
// end, which is what RemainingWay foretells.
float Glide(float& speed, float seconds) {
  const float before = speed;
  speed *= std::exp(-seconds / kGlide);
  return (before - speed) * kGlide;
}

// One direction: the seen part and the content.
struct Span {
  float from, to, low, high;

  // Negative when the content is longer: -200 for 300 units in a view of 100.
  float Spare() const { return to - from - (high - low); }
  // Half a unit is allowed for rounding. It also keeps Share from dividing by almost nothing.
  bool Fits() const { return Spare() > -0.5f; }
  // The way of the content that shows it from a share of what is out of sight.
  float WayTo(float share) const { return from + Spare() * share - low; }
  // Content that fits goes to its pivot; longer content moves only as far as it takes to close a
  // gap at one end.
  float WayInto(float pivot) const {
    if (Fits()) return WayTo(pivot);
    return low > from ? from - low : high < to ? to - high : 0;
  }
  // The reverse of WayTo: in a view from 0 to 100, content from -50 to 250 has a share of -50 /
  // -200 = 0.25.
  float Share(float pivot) const {
    return Fits() ? pivot : std::clamp((low - from) / Spare(), 0.0f, 1.0f);
  }
  bool IsWhole() const { return low >= from && high <= to; }
  float Seen() const { return Fits() ? 1 : (to - from) / (high - low); }
  // Grows with what is hidden, up to the full width, so the fade does not jump in as scrolling
  // begins.
  float SoftStart() const { return std::clamp(from - low, 0.0f, kSoftEdge); }
  float SoftEnd() const { return std::clamp(high - to, 0.0f, kSoftEdge); }
};

struct Spans {
  Span x, y;
  Spans(const Rect& view, const Rect& content)
      : x{view.Left(), view.Right(), content.Left(), content.Right()},
        y{view.Bottom(), view.Top(), content.Bottom(), content.Top()} {}
  bool IsWhole() const { return x.IsWhole() && y.IsWhole(); }
};

// Sets a flag until the end of the block, also where someone who is told throws.
struct Flagged {
  bool& flag;
  explicit Flagged(bool& flag) : flag(flag) { flag = true; }
  // Clears the flag whatever it was before, so two of these for one flag must not be nested.
  ~Flagged() { flag = false; }
};

// A way on the screen as one in the object's parent.
Vec2 WayInParent(const Object& object, Vec2 movement) {
  const Camera* camera = Camera::ForLayer(object.Layer());
  if (!camera) return {};
  const Vec2 to = EventSystem::CurrentTouch().position;
  // Taking the difference of two converted points cancels the parent's place and leaves its turn
  // and scale.
  const Vec3 end = camera->ScreenToWorld(to), start = camera->ScreenToWorld(to - movement);
  const Object* parent = object.Parent();
  return (parent ? parent->ToLocal(end) - parent->ToLocal(start) : end - start).XY();
}

// The farther beyond its end content is, the less it follows.
float Resisted(float way, float wayBack, float view) {
  // On the way back, or within the bounds, content follows fully. In a view of 400 and 100 beyond
  // the end, 10 units become 10 * 0.55 * 0.75 * 0.75, about 3.1.
  if (way * wayBack >= 0 || view <= 0) return way;
  const float left = std::max(0.0f, 1 - std::fabs(wayBack) / view);
  return way * kYield * left * left;
}
}  // namespace

// ---- What there is to see

Panel* ScrollView::GetPanel() const { return GetComponent<Panel>(); }

Rect ScrollView::View() const {
  const Panel* panel = GetPanel();
  return panel ? panel->FinalClip() : AreaOf(GetObject());
}

// Measures anew at each call; KnownBounds does so only when the bounds are old. Pending
// arrangements are carried out first, or the old places would be measured. Without content it is
// an empty area in the middle of the view, widened by the padding.
Rect ScrollView::Bounds() const {
  Arrangement::RepositionPending(GetObject());
  Rect content = ContentBelow(GetObject()).value_or(Rect{View().center});
  content.size = content.size + padding * 2;
  boundsAreOld_ = false;
  return bounds_ = content;
}

const Rect& ScrollView::KnownBounds() const {
  if (boundsAreOld_) Bounds();
  return bounds_;
}

bool ScrollView::ContentCanMove() const {
  const Spans spans(View(), KnownBounds());
  return (CanMoveHorizontally() && !spans.x.Fits()) || (CanMoveVertically() && !spans.y.Fits());
}

// Answers as if the content had already moved by `ahead`, so a goal can be corrected before
// setting out.
Vec2 ScrollView::WayIntoBounds(Vec2 ahead) const {
  if (!restrictWithinPanel) return {};
  Rect content = KnownBounds();
  content.center = content.center + ahead;
  const Spans spans(View(), content);
  return Movable({spans.x.WayInto(contentPivot.x), spans.y.WayInto(contentPivot.y)});
}

Vec2 ScrollView::Movable(Vec2 way) const {
  return {CanMoveHorizontally() ? way.x : 0, CanMoveVertically() ? way.y : 0};
}

// Only takes note; afterFrame does the work, once for all changes of a frame.
void ScrollView::ContentChanged() {
  boundsAreOld_ = true;
  hasNewContent_ = true;
}

// ---- Placing it

void ScrollView::MoveRelative(Vec2 way) {
  if (way == Vec2()) return;
  Object& object = GetObject();
  object.SetPosition(object.Position() + Vec3{way.x, way.y, 0});
  // The opposite shift keeps the view in place while the object moves.
  if (Panel* panel = GetPanel()) panel->SetClipOffset(panel->ClipOffset() - way);
}

void ScrollView::ResetPosition() {
  StopSpring();
  momentum_ = {};
  // Amounts count from the top, the pivot from the bottom.
  SetDragAmount({contentPivot.x, 1 - contentPivot.y});
}

Vec2 ScrollView::DragAmount() const {
  const Spans spans(View(), KnownBounds());
  return {spans.x.Share(contentPivot.x), 1 - spans.y.Share(contentPivot.y)};
}

void ScrollView::SetDragAmount(Vec2 amount) {
  ShowPart(amount);
  TellBars();
}

// A direction in which all fits ignores the amount and stands by its pivot. The bars are not told,
// since UpdatePosition comes from them.
void ScrollView::ShowPart(Vec2 amount) {
  const Spans spans(View(), Bounds());
  const float x = spans.x.Fits() ? contentPivot.x : amount.x;
  const float y = spans.y.Fits() ? contentPivot.y : 1 - amount.y;
  MoveRelative(Movable({spans.x.WayTo(x), spans.y.WayTo(y)}));
}

void ScrollView::UpdatePosition() {
  StopSpring();
  momentum_ = {};
  // A direction without a bar keeps its present amount.
  Vec2 amount = DragAmount();
  if (horizontalScrollBar) amount.x = horizontalScrollBar->Value();
  if (verticalScrollBar) amount.y = verticalScrollBar->Value();
  ShowPart(amount);
  SoftenEdges();
}

void ScrollView::UpdateScrollBars() {
  boundsAreOld_ = true;
  TellBars();
}

void ScrollView::TellBars() {
  const Spans spans(View(), KnownBounds());
  const Vec2 amount = DragAmount();
  // SetValue calls the bars' listeners, which would otherwise run UpdatePosition and end the
  // momentum.
  const Flagged telling(tellsBars_);
  auto tell = [](const Ref<ScrollBar>& bar, const Span& span, float value) {
    if (!bar) return;
    bar->SetActive(!span.Fits());
    bar->SetBarSize(span.Seen());
    bar->SetValue(value);
  };
  tell(horizontalScrollBar, spans.x, amount.x);
  tell(verticalScrollBar, spans.y, amount.y);
  if (wayWithoutBar != 0 && !CanMoveHorizontally()) MakeRoomForBar(!spans.y.Fits());
  SoftenEdges();
}

// Pages that stand in the middle and charts go on to the edge.
void ScrollView::SoftenEdges() {
  Panel* panel = GetPanel();
  if (!panel || movement == ScrollMovement::Unrestricted) return;
  // Cleared first, so that a view which centers its children loses its fade.
  panel->softEdges = {};
  if (IsCentering()) return;
  const Spans spans(View(), KnownBounds());
  if (CanMoveHorizontally()) {
    panel->softEdges = {.left = spans.x.SoftStart(), .right = spans.x.SoftEnd()};
  } else {
    panel->softEdges = {.bottom = spans.y.SoftStart(), .top = spans.y.SoftEnd()};
  }
}

void ScrollView::MakeRoomForBar(bool isShown) {
  const Vec3 place = GetObject().Position();
  // Remembers the first place, so repeated calls do not add up: from 100 with a way of 10 it
  // stands at 100 with the bar and at 110 without.
  if (!besideBar_) besideBar_ = place.x;
  GetObject().SetPosition({*besideBar_ + (isShown ? 0 : wayWithoutBar), place.y, place.z});
}

// Answers whether the content was out of bounds, even if the way back has only begun.
bool ScrollView::RestrictWithinBounds(bool instantly) {
  const Vec2 way = WayIntoBounds();
  if (way == Vec2()) return false;
  if (instantly) {
    StopSpring();
    momentum_ = {};
    MoveRelative(way);
    TellBars();
  } else {
    Move();
  }
  return true;
}

// ---- Moving by itself

Vec2 ScrollView::RemainingWay() const { return momentum_ * kGlide; }

void ScrollView::SpringTo(Vec2 place, float strength, std::function<void()> onFinished) {
  spring_ = Spring{place, strength, std::move(onFinished)};
  // An inactive view cannot run the routine, so it goes to the place at once and still calls
  // onFinished.
  if (IsActive()) return Move();
  MoveRelative(Movable(place - Place()));
  Arrive();
}

void ScrollView::SpringWithinBounds(Vec2 place, float strength) {
  SpringTo(place + WayIntoBounds(place - Place()), strength);
}

void ScrollView::StopSpring() { spring_.reset(); }

void ScrollView::Move() {
  // A call from a listener during a step starts no second routine; the running one goes on if
  // Advance answers true.
  if (IsActive() && !isAdvancing_ && !moving_.IsRunning()) moving_ = StartRoutine(KeepMoving());
}

Routine ScrollView::KeepMoving() {
  while (Advance(Time::UnscaledDelta())) co_await NextFrame();
}

bool ScrollView::Advance(float seconds) {
  const Flagged advancing(isAdvancing_);
  // A spring goes before the bounds. Without either the goal is zero, and the momentum glides.
  const Vec2 toGoal = spring_ ? Movable(spring_->place - Place()) : WayIntoBounds();
  const float strength = spring_ ? spring_->strength : kEdgeStrength;
  // Each direction decides for itself: one may be pulled back while the other still glides.
  auto step = [&](float goal, float& speed) {
    return spring_ || goal != 0 ? Pull(goal, speed, strength, seconds) : Glide(speed, seconds);
  };
  const Vec2 way{step(toGoal.x, momentum_.x), step(toGoal.y, momentum_.y)};
  const bool stands = momentum_.Length() < kSlowest && (toGoal - way).Length() < 0.5f;
  // The last step takes the whole rest, so that it ends exactly on the goal.
  MoveRelative(stands ? toGoal : Movable(way));
  TellBars();
  if (stands) {
    Arrive();
  } else if (!spring_ && !Tell(onMomentumMove)) {
    return false;
  }
  // Whoever was told may have begun another movement.
  return !stands || spring_;
}

void ScrollView::Arrive() {
  momentum_ = {};
  // The spring is taken out before its callback runs, so a new one begun there is not wiped out.
  const std::optional<Spring> done = std::exchange(spring_, std::nullopt);
  if (done && done->onFinished) FrameLoop::Guard(done->onFinished, [this] { return Where(); });
  Tell(onStoppedMoving);
}

std::string ScrollView::Where() const { return GetObject().Path() + " (scrolling)"; }

bool ScrollView::Tell(const Signal<>& signal) const {
  return signal.Tell([this] { return Where(); });
}

// ---- The player's part

void ScrollView::created() {
  // Holds a checked reference, as a bar may outlive the view.
  auto follow = [self = Ref<ScrollView>(this)] {
    if (self && !self->tellsBars_) self->UpdatePosition();
  };
  if (horizontalScrollBar) horizontalScrollBar->onChange.Add(follow);
  if (verticalScrollBar) verticalScrollBar->onChange.Add(follow);
}

void ScrollView::enabled() {
  // Takes up a spring that is still waiting.
  if (spring_) Move();
}

void ScrollView::disabled() {
  momentum_ = {};
  isPressed_ = false;
  // A finger may have left it beyond its end.
  hasNewContent_ = true;
}

void ScrollView::afterFrame() {
  // While a finger is down the note stays, and the change is dealt with after the release.
  if (!hasNewContent_ || isPressed_) return;
  hasNewContent_ = false;
  // What is seen whole may stand anywhere.
  if (!IsCentering() && !Spans(View(), KnownBounds()).IsWhole()) RestrictWithinBounds(false);
  TellBars();
}

void ScrollView::OnTouchInside(bool isDown) {
  isPressed_ = isDown;
  if (isDown) {
    // Whoever catches a list in its flight does not mean the row under the finger. One that moves
    // by itself was not thrown.
    const bool isThrown = !spring_ && WayIntoBounds() == Vec2();
    if (isThrown && momentum_.Length() > kFast) {
      EventSystem::CurrentTouch().clickMode = ClickMode::Never;
    }
    // Lets a release without a drag resume what the touch interrupted, such as the way back into
    // the bounds.
    wasStopped_ = moving_.IsRunning();
    moving_.Stop();
    StopSpring();
    momentum_ = {};
    boundsAreOld_ = true;
  } else if (wasStopped_ && !EventSystem::CurrentTouch().dragged) {
    Settle();
  }
}

// The greater part of the movement decides; if both are equal it counts as horizontal.
bool ScrollView::TakesDrag(Vec2 direction) const {
  if (disableDragIfFits && !ContentCanMove()) return false;
  const bool isUpright = std::fabs(direction.y) > std::fabs(direction.x);
  return isUpright ? CanMoveVertically() : CanMoveHorizontally();
}

void ScrollView::OnDragStart() {
  trail_ = {{Time::UnscaledNow(), Place()}};
  Tell(onDragStarted);
}

void ScrollView::OnDrag(Vec2 movement) {
  if (EventSystem::CurrentTouch().dragged != &GetObject()) return;
  Vec2 way = Movable(WayInParent(GetObject(), movement));
  // Both are taken before the move, as moving changes them.
  const Vec2 back = WayIntoBounds(), view = View().size;
  way = {Resisted(way.x, back.x, view.x), Resisted(way.y, back.y, view.y)};
  MoveRelative(way);
  TellBars();
  trail_.push_back({Time::UnscaledNow(), Place()});
}

// The speed comes from the oldest sample of the last 0.1 seconds: 50 units in 0.1 seconds give 500
// per second. A finger that rested before letting go has no such sample and throws nothing.
void ScrollView::OnDragEnd() {
  const double now = Time::UnscaledNow();
  const auto first = std::find_if(trail_.begin(), trail_.end(), [&](const Sample& sample) {
    return now - sample.time <= kTrailSeconds;
  });
  // A sample of this same moment would mean dividing by zero.
  if (first != trail_.end() && now > first->time) {
    momentum_ = (Place() - first->place) * (1 / static_cast<float>(now - first->time));
  }
  Settle();
  trail_.clear();
  Tell(onDragFinished);
}

bool ScrollView::IsCentering() const { return centering_ && centering_->IsActiveAndEnabled(); }

// A centering child chooses the resting place itself; otherwise the routine starts only if there
// is momentum or a way back.
void ScrollView::Settle() {
  if (IsCentering()) return centering_->Recenter();
  if (momentum_ != Vec2() || WayIntoBounds() != Vec2()) Move();
}

bool ScrollView::OnScroll(Vec2 notches) {
  if (!ContentCanMove()) return false;
  if (IsCentering()) {
    // One child for each event, however many notches it brings.
    centering_->Step(notches.y > 0 || notches.x < 0 ? -1 : 1);
    return true;
  }
  // A view that moves only sideways is driven by the ordinary wheel.
  const bool isFlat = !CanMoveVertically();
  const Vec2 way = Movable({(isFlat ? notches.y : -notches.x) * wheelStep, -notches.y * wheelStep});
  // Counts from the goal of a running spring, so quick notches add up: three with a step of 100 go
  // 300, not less.
  SpringWithinBounds((spring_ ? spring_->place : Place()) + way, kWheelStrength);
  return true;
}
