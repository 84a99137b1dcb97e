// A layer of the interface: it draws the widgets below it, down to the next panels. Panels are
// drawn by sorting order, then by depth; figures and particles stand above panels of their sorting
// order. The plain members may be changed at any time and count from the next drawing on.
#pragma once

#include <array>
#include <memory>

#include "engine/objects/Object.h"
#include "engine/values/Signal.h"
#include "engine/values/VectorFields.h"

class PanelMesh;

class Panel : public Component {
 public:
  Panel();
  ~Panel() override;

  int sortingOrder = 0;
  // Without it the sorting order counts as 0.
  bool useSortingOrder = true;
  int depth = 0;
  // Fades all that it draws, and the panels, figures and particles below it.
  float alpha = 1;

  // Cuts off what lies outside `clipArea`, also from the panels below it. The area is in the
  // object's own space; without a size it is what the object covers.
  bool clipping = false;
  Rect clipArea;
  // Shifts that area. A scroll view moves the object one way and the offset the other.
  Vec2 ClipOffset() const { return clipOffset_; }
  void SetClipOffset(Vec2 offset);
  // Told at once of every change of the offset.
  Signal<Panel&> onClipMove;

  // The area with its offset: what is seen, in the object's own space.
  Rect FinalClip() const;
  // How far inside it things begin to fade towards each edge. A scroll view sets this where it has
  // more to show.
  struct Edges {
    float left = 0, right = 0, bottom = 0, top = 0;
    friend bool operator==(const Edges&, const Edges&) = default;
  };
  Edges softEdges;
  // What does not fade.
  Rect Core() const;
  Vec2 ViewSize() const { return FinalClip().size; }
  // Of FinalClip, from the lower left clockwise.
  std::array<Vec3, 4> WorldCorners() const;
  int Order() const { return useSortingOrder ? sortingOrder : 0; }
  // By Time::SeenNow.
  double ShownSince() const { return shownSince_; }

  void created() override;

 private:
  friend class Painter;
  friend class Widget;

  void JoinLists() final;
  void LeaveLists() final;

  Vec2 clipOffset_;
  std::unique_ptr<PanelMesh> mesh_;
  uint32_t serial_;
  double shownSince_ = 0;

  FIELDS(Panel, Component, sortingOrder, useSortingOrder, depth, alpha, clipping, clipArea,
         clipOffset_)
};
