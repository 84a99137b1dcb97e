// The top of an interface: fits a reference size to the screen and draws through the camera on its
// object or below it. Its object's size is what is seen, in interface units, so that things can be
// held to the screen's edges.
#pragma once

#include "engine/objects/Object.h"

class Camera;

class InterfaceRoot : public Component {
 public:
  ~InterfaceRoot() override;

  int width = 1920, height = 1080;
  // With both, the whole reference size is always seen.
  bool fitWidth = false, fitHeight = true;

  // What no notch or rounded corner covers, in the object's own space.
  Rect SafeArea() const;
  Camera* GetCamera() const;
  // Follows the screen and the members above; also done before each frame.
  void Fit();

  // The first one that is shown; null for none.
  static InterfaceRoot* First();
  static void FitAll();

  void created() override;
  void enabled() override { Fit(); }

 private:
  void JoinLists() final;
  void LeaveLists() final;

  FIELDS(InterfaceRoot, Component, width, height, fitWidth, fitHeight)
};
