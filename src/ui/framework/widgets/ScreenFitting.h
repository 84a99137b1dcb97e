// What suits the interface to the device's screen.
#pragma once

#include "engine/objects/ComponentType.h"
#include "engine/values/VectorFields.h"

// Moves its object once, away from the edges that a notch or a system bar covers: by what the table
// of devices says, or else by the pixels outside the safe area. It waits for the object's clip to
// end, and switches off an Anchor that would move it back.
class FittingToSafeArea : public Component {
 public:
  enum class Side { BottomLeft, Left, TopLeft, Top, TopRight, Right, BottomRight, Bottom };

  Side side = Side::Left;
  Vec2 pixelOffset;

  void enabled() override;
  void frame() override;

 private:
  FIELDS(FittingToSafeArea, Component, side, pixelOffset)
};

constexpr std::string_view kSideNames[] = {"bottomLeft", "left",  "topLeft",     "top",
                                           "topRight",   "right", "bottomRight", "bottom"};
constexpr auto& NamesOf(FittingToSafeArea::Side) { return kSideNames; }

// For an upright interface: chooses the reference size of the root on its object by how tall the
// screen is.
class UIRootMobile : public Component {
 public:
  void ApplyChange();
  float ActualWidth() const { return width / height * ActualHeight(); }
  float ActualHeight() const;

  float width = 640, height = 1136;
  bool fixedTo16_9 = false, fixedTo16_10 = false;

  void created() override { ApplyChange(); }

 private:
  FIELDS(UIRootMobile, Component, width, height, fixedTo16_9, fixedTo16_10)
  OPERATIONS(UIRootMobile, ApplyChange)
};
