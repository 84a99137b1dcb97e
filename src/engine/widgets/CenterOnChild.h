// Lets a scroll view rest only where one of this object's children stands in its middle. It sits on
// the object that holds the pages, below the scroll view.
#pragma once

#include <vector>

#include "engine/objects/Object.h"
#include "engine/values/Signal.h"

class ScrollView;

class CenterOnChild : public Component {
 public:
  // On the child where the view would come to rest.
  void Recenter();
  void CenterOn(Object& target);
  // On the one that lies so many after the centred one, as far as there are any.
  void Step(int count);
  Object* CenteredObject() const { return centered_.Get(); }
  // For whoever has moved the view there by other means. Nobody is told.
  void SetCenteredObject(Object* child) { centered_ = child; }

  float springStrength = 8;
  // A drag of more pixels than this, whatever its sign, turns the page even where the same child is
  // still the nearest. 0: never.
  float nextPageThreshold = 0;
  // When a child is chosen, and when it has arrived.
  Signal<Object&> onCenter;
  Signal<> onFinished;

  void enabled() override;
  void disabled() override;

 protected:
  // Where in the world a child comes to rest: the middle of the view.
  virtual Vec3 RestingPoint(const ScrollView& view) const;
  // The place nearest to that one that may be brought there, in the view's own space.
  virtual Vec2 Reachable(const ScrollView&, Vec2 place) { return place; }

 private:
  Ref<Object> centered_;

  // By how many pages the drag that is just ending turns.
  int DraggedPages(const ScrollView& view) const;
  // The active children, in the order in which they are laid out.
  std::vector<Object*> Pages() const;
  std::string Where() const { return GetObject().Path() + " (centred)"; }
  ScrollView* View() const { return GetObject().GetInParents<ScrollView>(); }

  FIELDS(CenterOnChild, Component, springStrength, nextPageThreshold)
  OPERATIONS(CenterOnChild, Recenter, Step)
};
