// Moves its object aside while another one is not shown.
#pragma once

#include "engine/objects/ComponentType.h"
#include "engine/values/VectorFields.h"

class CGPanelReposition : public Component {
 public:
  Ref<Object> Sidechain;
  // Where the object stands without the other one.
  Vec3 Position;

  void started() override;
  void frame() override;

 private:
  Vec3 pos_;

  FIELDS(CGPanelReposition, Component, Sidechain, Position)
};
