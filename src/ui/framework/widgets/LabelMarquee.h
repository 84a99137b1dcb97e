// Scrolls a label that is longer than its clipping panel: after a pause to its end, and after
// another one a copy comes in behind it, or it jumps back. It sits on the label's object, a child
// of the panel; the label's overflow is "resize".
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"
#include "engine/values/VectorFields.h"

class Label;
class Panel;

class LabelMarquee : public Component {
 public:
  enum class Direction { Up, Down, Left, Right };

  // From the place of rest, with a whole pause. Also done whenever the text changes.
  void Init();
  // Each starts a move and answers whether the label is long enough for one: to the end of the
  // text, on to the copy, and instead of that back to the start.
  bool CheckLabel();
  bool CheckLabelNext();
  bool CheckLabelBack();
  // Along the direction.
  float GetLabelSize() const;
  float GetPanelSize() const;

  Ref<Panel> rootPanel;
  Ref<Label> label;
  Direction dir = Direction::Left;
  float waitTime = 5;
  // In units a second.
  float moveSpeed = 100, backSpeed = 500;
  bool jumpBack = false;
  Vec3 originLocalPos;
  // Added to every goal.
  Vec3 localPosOffset;

  void enabled() override { Init(); }
  void frame() override;
  void disabled() override { DropCopy(); }

 private:
  enum class State { WaitsToScroll, Moves, WaitsToWrap };

  float Overflow() const { return rootPanel && label ? GetLabelSize() - GetPanelSize() : 0; }
  bool IsUpright() const { return dir <= Direction::Down; }
  Vec3 Ahead(float way) const;
  void Move(Vec3 goal, float seconds, void (LabelMarquee::*arrived)());
  void Pause(State state);
  void MoveCB();
  void MoveCBNext();
  void MoveCBBack() { Pause(State::WaitsToScroll); }
  void DropCopy();

  Ref<Object> newLabel_;
  State state_ = State::WaitsToScroll;
  float counter_ = 0;
  std::string cacheText_;

  FIELDS(LabelMarquee, Component, rootPanel, label, dir, waitTime, moveSpeed, backSpeed, jumpBack,
         originLocalPos, localPosOffset)
  OPERATIONS(LabelMarquee, Init)
};

constexpr std::string_view kMarqueeDirectionNames[] = {"up", "down", "left", "right"};
constexpr auto& NamesOf(LabelMarquee::Direction) { return kMarqueeDirectionNames; }
