// Keeps its object no higher than what it shows: a list than its rows, and with `content` a dialog
// than what stands there, which it also arranges. What is authored is the most.
#pragma once

#include "engine/objects/Object.h"

class FitHeight : public Component {
 public:
  Ref<Object> content;
  // What the object needs beside the content.
  float room = 0;

  void enabled() override { Fit(); }
  void frame() override { Fit(); }

 private:
  float Needed() const;
  void Fit();

  float most_ = 0;

  FIELDS(FitHeight, Component, content, room)
};
