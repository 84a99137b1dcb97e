// Marks the object that holds the rows of a list. Grid and TableLayout also arrange them.
// Source: Arrangement.cpp
#pragma once

#include <optional>

#include "engine/objects/Object.h"

class WidgetContainer : public Component {
 public:
  // What the whole list covers in the object's own space, where only a part of its rows exists at a
  // time. Nothing where what stands there tells it.
  virtual std::optional<Rect> WholeArea() const { return std::nullopt; }

 private:
  FIELDS(WidgetContainer, Component)
};
