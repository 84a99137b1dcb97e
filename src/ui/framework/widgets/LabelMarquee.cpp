/*
 * Runs a cycle of pauses and slides. frame() counts a pause down and starts the move that its
 * state calls for; the tween's end calls back, which sets the next pause. MoveCB readies the copy
 * that the second move brings in, and MoveCBNext puts the label back at rest. A changed text
 * breaks in at any point and starts over.
 */
#include "ui/framework/widgets/LabelMarquee.h"

#include "engine/loop/Time.h"
#include "engine/tweens/PlaceTweens.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"

REGISTER_COMPONENT(LabelMarquee);

namespace {
TweenPosition& Slide(Object& object, Vec3 goal, float seconds) {
  TweenPosition& tween = TweenPosition::Begin(object, seconds, goal);
  tween.ignoreTimeScale = false;
  // One without any way to go must still finish.
  tween.PlayForward();
  return tween;
}
}  // namespace

void LabelMarquee::Init() {
  cacheText_.clear();
  if (label) {
    Object& object = label->GetObject();
    // Stopped before the label is put back, or a slide still under way would carry it off again.
    for (Tweener* tween : object.GetAll<Tweener>()) tween->SetEnabled(false);
    object.SetPosition(originLocalPos);
    cacheText_ = label->Text();
  }
  if (waitTime <= 0) waitTime = 5;
  // Both speeds are divisors for the durations, so zero must not remain.
  if (moveSpeed <= 0) moveSpeed = 100;
  if (backSpeed <= 0) backSpeed = 500;
  DropCopy();
  Pause(State::WaitsToScroll);
}

void LabelMarquee::frame() {
  if (label && label->Text() != cacheText_) return Init();
  if (counter_ > 0) {
    counter_ -= Time::Delta();
  } else if (state_ == State::WaitsToScroll) {
    CheckLabel();
  } else if (state_ == State::WaitsToWrap) {
    CheckLabelNext();
  }
}

bool LabelMarquee::CheckLabel() {
  const float overflow = Overflow();
  if (overflow <= 0) return false;
  // A label of 300 in a panel of 200 overflows by 100: with Left and a speed of 100 it slides 100
  // to the left in one second.
  Move(originLocalPos + Ahead(overflow), overflow / moveSpeed, &LabelMarquee::MoveCB);
  return true;
}

void LabelMarquee::MoveCB() {
  Pause(State::WaitsToWrap);
  if (Overflow() <= 0) return;
  DropCopy();
  Object& copy = Object::Copy(label->GetObject(), {.parent = &rootPanel->GetObject(),
                                                   .active = Object::CopyOptions::Active::No});
  copy.SetName("NewLabel");
  // The copy brings along the marquee of the label's object. It is switched off while the copy is
  // still inactive, or it would start a cycle of its own.
  if (LabelMarquee* marquee = copy.Get<LabelMarquee>()) marquee->SetEnabled(false);
  // One panel length behind the place of rest: for Left and a panel of 200, that is 200 to its
  // right.
  copy.SetPosition(originLocalPos - Ahead(GetPanelSize()));
  copy.SetActive(true);
  newLabel_ = copy;
}

bool LabelMarquee::CheckLabelNext() {
  if (Overflow() <= 0) return false;
  // Without a slide, MoveCBNext at once puts the label back and drops the copy.
  if (jumpBack) return MoveCBNext(), true;
  const Vec3 way = Ahead(GetPanelSize());
  // The offset counts towards the distance because Move adds it to the goal. A panel of 200 at 500
  // a second takes 0.4 seconds, as does the copy when there is no offset.
  Move(label->GetObject().Position() + way, (way + localPosOffset).Length() / backSpeed,
       &LabelMarquee::MoveCBNext);
  if (newLabel_) {
    Slide(*newLabel_, originLocalPos,
          (newLabel_->Position() - originLocalPos).Length() / backSpeed);
  }
  return true;
}

void LabelMarquee::MoveCBNext() {
  Pause(State::WaitsToScroll);
  // The copy has arrived at this place, so the label can take over from it.
  if (newLabel_) label->GetObject().SetPosition(originLocalPos);
  DropCopy();
}

bool LabelMarquee::CheckLabelBack() {
  const float overflow = Overflow();
  if (overflow <= 0) return false;
  Move(originLocalPos, overflow / backSpeed, &LabelMarquee::MoveCBBack);
  return true;
}

float LabelMarquee::GetLabelSize() const {
  const Vec2 size = label->Area().size;
  return IsUpright() ? size.y : size.x;
}

float LabelMarquee::GetPanelSize() const {
  const Vec2 size = rootPanel->ViewSize();
  return IsUpright() ? size.y : size.x;
}

Vec3 LabelMarquee::Ahead(float way) const {
  if (dir == Direction::Down || dir == Direction::Left) way = -way;
  return IsUpright() ? Vec3{0, way} : Vec3{way, 0};
}

void LabelMarquee::Move(Vec3 goal, float seconds, void (LabelMarquee::*arrived)()) {
  // In this state frame() starts nothing, until the tween's end sets a pause.
  state_ = State::Moves;
  Slide(label->GetObject(), goal + localPosOffset, seconds)
      .onFinished.Set([self = Ref<LabelMarquee>(this), arrived] {
        if (self) (self.Get()->*arrived)();
      });
}

void LabelMarquee::Pause(State state) {
  state_ = state;
  counter_ = waitTime;
}

void LabelMarquee::DropCopy() {
  if (newLabel_) newLabel_->Destroy();
  newLabel_ = nullptr;
}
