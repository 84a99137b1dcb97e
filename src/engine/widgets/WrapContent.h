// An endless strip made of a few children: one that leaves the scroll view above is moved to the
// other end, and told which entry it stands for there. Entry 0 lies on the object's position; they
// count to the right or downwards, and below 0 the other way.
#pragma once

#include <vector>

#include "engine/objects/Object.h"
#include "engine/values/Signal.h"

class ScrollView;

class WrapContent : public Component {
 public:
  // A child, its place among the children, and the entry that it now stands for.
  using Initializing = Signal<Object&, int, int>;
  // Children that stand already are told at once.
  void SetOnInitializeItem(Initializing::Listener initializer);

  // Takes the children anew, in their order, and puts them at the start.
  void SortBasedOnScrollMovement();
  // Done whenever the view moves.
  void Wrap();

  int itemSize = 100;
  // Hides the children that are out of sight.
  bool cullContent = true;
  // The entries that there are; without end while both are the same.
  int minIndex = 0, maxIndex = 0;
  // Children that are hidden at the start are no part of it.
  bool hideInactive = false;

  void started() override;

 protected:
  bool IsHorizontal() const { return isHorizontal_; }
  // How many steps of `itemSize` lie between a child and its next place.
  virtual int Steps(int children) const { return children; }
  virtual Vec2 StartPlace(int wrapIndex) const;
  virtual int RealIndexAt(Vec2 place) const;
  // What `minIndex` and `maxIndex` are compared with, for a place along the strip.
  virtual int RangeIndexAt(float along) const;

 private:
  float Along(Vec3 place) const { return isHorizontal_ ? place.x : place.y; }
  // False when the range keeps it from where it is needed.
  bool WrapChild(int wrapIndex, float centre);
  void UpdateItem(int wrapIndex);

  Initializing onInitializeItem_;
  Ref<ScrollView> view_;
  std::vector<Ref<Object>> children_;
  bool isHorizontal_ = false;

  FIELDS(WrapContent, Component, itemSize, cullContent, minIndex, maxIndex, hideInactive)
  OPERATIONS(WrapContent, SortBasedOnScrollMovement, Wrap)
};
