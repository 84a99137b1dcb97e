// The base of what puts the active children of its object into their places. They stand in their
// own order unless another one is set.
#pragma once

#include <functional>
#include <vector>

#include "engine/values/VectorFields.h"
#include "engine/widgets/WidgetContainer.h"

class Arrangement : public WidgetContainer {
 public:
  // Now, also while hidden.
  void Reposition();
  // Before the next frame is drawn; once, however often it is asked for.
  void RepositionLater();

  // Below 0 when the first of two children stands before the second.
  using Comparison = std::function<int(const Object&, const Object&)>;
  void SetOrder(Comparison comparison) { order_ = std::move(comparison); }
  // The active children, first to last.
  std::vector<Object*> ChildList() const;

  // Which point of the whole lies on the object's position: (0, 1) for the upper left corner.
  Vec2 pivot{0, 1};

  // Does at once what was asked of arrangements on that object and below it.
  static void RepositionPending(const Object& top);

  void created() override { RepositionLater(); }

 protected:
  virtual void Arrange(const std::vector<Object*>& children) = 0;

 private:
  Comparison order_;
  bool isPending_ = false;

  FIELDS(Arrangement, WidgetContainer, pivot)
  OPERATIONS(Arrangement, Reposition, RepositionLater)
};
