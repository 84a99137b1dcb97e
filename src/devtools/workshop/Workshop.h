// The scene where everything that the engine offers stands together: what a developer opens first
// to see whether drawing, touching, hearing and downloading work on a machine, without an account.
#pragma once

#include <memory>
#include <vector>

#include "engine/objects/ComponentType.h"

class Label;
class Package;

class Workshop : public Component {
 public:
  void started() override;

 private:
  // Fetches every package from the content server, then shows the quay.
  Routine Open();

  Ref<Object> place_;
  Ref<Label> progress_;
  std::vector<std::shared_ptr<Package>> packages_;

  FIELDS(Workshop, Component, place_, progress_)
};
