// Moves what is larger than its panel: by finger with momentum and a spring at the ends, by mouse
// wheel, by scroll bars and by code. It sits on the object with the clipping panel. Scrolling moves
// that object and shifts the panel's clip offset the other way, so that the seen part stays where
// it is on the screen; a list may set both values itself.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/values/Signal.h"
#include "engine/widgets/TouchTarget.h"

class CenterOnChild;
class Panel;
class ScrollBar;

enum class ScrollMovement : uint8_t { Horizontal, Vertical, Unrestricted };
constexpr std::string_view kScrollMovementNames[] = {"horizontal", "vertical", "unrestricted"};
constexpr auto& NamesOf(ScrollMovement) { return kScrollMovementNames; }

class ScrollView : public TouchTarget {
 public:
  Panel* GetPanel() const;
  // The content with its padding, in the object's own space. Does the layout that is pending.
  Rect Bounds() const;

  bool CanMoveHorizontally() const { return movement != ScrollMovement::Vertical; }
  bool CanMoveVertically() const { return movement != ScrollMovement::Horizontal; }
  // Whether the content is larger than the view, one of the ways in which it can move.
  bool ContentCanMove() const;

  // By a way in the parent's space.
  void MoveRelative(Vec2 way);
  // To the start of the content.
  void ResetPosition();
  // Which part is seen, from 0 at the left and upper ends to 1 at the others.
  Vec2 DragAmount() const;
  void SetDragAmount(Vec2 amount);
  // To what the scroll bars tell.
  void UpdatePosition();
  // Also after the content has changed.
  void UpdateScrollBars();
  // Back to the content when the view shows what lies beside it; false when it does not.
  bool RestrictWithinBounds(bool instantly);

  // Takes the object to a place in its parent, the faster the stronger; at once while hidden.
  void SpringTo(Vec2 place, float strength, std::function<void()> onFinished = {});
  // The same, but no farther than the content reaches.
  void SpringWithinBounds(Vec2 place, float strength);
  void StopSpring();
  // Whether it moves by itself: to a place, or with the momentum that a finger gave it.
  bool IsMoving() const { return moving_.IsRunning(); }
  // In units per second.
  Vec2 Momentum() const { return momentum_; }
  void SetMomentum(Vec2 momentum) { momentum_ = momentum; }
  // How far that would still carry the content.
  Vec2 RemainingWay() const;
  // Whether a finger lies on it.
  bool IsPressed() const { return isPressed_; }

  ScrollMovement movement = ScrollMovement::Vertical;
  // The corner or side where the content begins: (0, 1) for the upper left corner.
  Vec2 contentPivot{0, 1};
  // Free room around the content.
  Vec2 padding;
  bool restrictWithinPanel = true;
  bool disableDragIfFits = false;
  // For one notch of the mouse wheel.
  float wheelStep = 160;
  Ref<ScrollBar> horizontalScrollBar, verticalScrollBar;
  // How far a view that only moves vertically goes to the right while its bar is hidden, to stand
  // in the middle of the room that both have.
  float wayWithoutBar = 0;

  // Momentum is told in each frame that it moves the content.
  Signal<> onDragStarted, onDragFinished, onMomentumMove, onStoppedMoving;

  // To be told when something was added, removed or resized; arrangements below do so themselves.
  void ContentChanged();

  void created() override;
  void enabled() override;
  void started() override { UpdateScrollBars(); }
  void afterFrame() override;
  void disabled() override;
  void OnTouchInside(bool isDown) override;
  bool TakesDrag(Vec2 direction) const override;
  void OnDragStart() override;
  void OnDrag(Vec2 movement) override;
  void OnDragEnd() override;
  bool OnScroll(Vec2 notches) override;

 private:
  friend class CenterOnChild;
  struct Spring {
    Vec2 place;
    float strength = 0;
    std::function<void()> onFinished;
  };
  struct Sample {
    double time;
    Vec2 place;
  };

  // Its place from left to right while the bar is shown.
  std::optional<float> besideBar_;
  Vec2 momentum_;
  std::optional<Spring> spring_;
  RoutineHandle moving_;
  bool isAdvancing_ = false;
  // Snaps it to a child when a finger leaves it.
  Ref<CenterOnChild> centering_;
  mutable Rect bounds_;
  mutable bool boundsAreOld_ = true;
  bool hasNewContent_ = false;
  bool isPressed_ = false;
  bool wasStopped_ = false;
  bool tellsBars_ = false;
  // Where it was lately while a finger drags it.
  std::vector<Sample> trail_;

  Vec2 Place() const { return GetObject().Position().XY(); }
  Rect View() const;
  // As when last asked for, unless the content has changed.
  const Rect& KnownBounds() const;
  // How far the content is from where it may rest, after a further way.
  Vec2 WayIntoBounds(Vec2 ahead = {}) const;
  Vec2 Movable(Vec2 way) const;
  void ShowPart(Vec2 amount);
  void TellBars();
  void SoftenEdges();
  void MakeRoomForBar(bool isShown);
  bool IsCentering() const;
  void Settle();
  void Move();
  Routine KeepMoving();
  bool Advance(float seconds);
  void Arrive();
  std::string Where() const;
  bool Tell(const Signal<>& signal) const;

  FIELDS(ScrollView, TouchTarget, movement, contentPivot, padding, restrictWithinPanel,
         disableDragIfFits, wheelStep, horizontalScrollBar, verticalScrollBar, wayWithoutBar,
         besideBar_)
  OPERATIONS(ScrollView, ResetPosition, UpdatePosition, UpdateScrollBars)
};
