// Lets a scroll view rest only where one of this object's children stands in its middle. It sits on
// the object that holds the pages, below the scroll view.
#pragma once

#include <functional>
#include <vector>

#include "engine/objects/Object.h"

class ScrollView;

class CenterOnChild : public Component {
 public:
  // On the child where the view would come to rest.
  void Recenter();
  void CenterOn(Object& target);
  // On the one that lies so many after the centred one, as far as there are any.
  void Step(int count);
  Object* CenteredObject() const { return centered_.Get(); }

  float springStrength = 8;
  // One listener each, replaceable: when a child is chosen, and when it has arrived.
  std::function<void(Object&)> onCenter;
  std::function<void()> onFinished;

  void enabled() override;
  void disabled() override;

 private:
  Ref<Object> centered_;

  // The active children, in the order in which they are laid out.
  std::vector<Object*> Pages() const;
  ScrollView* View() const { return GetObject().GetInParents<ScrollView>(); }

  FIELDS(CenterOnChild, Component, springStrength)
  OPERATIONS(CenterOnChild, Recenter, Step)
};
