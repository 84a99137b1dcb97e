// A straight line between two points of its object's space: its sprite, turned along the line and
// laid down again and again.
//
//   { "LineRenderer": { "atlas": "maps/signs", "name": "way", "piece": [40, 20], "step": 52 } }
#pragma once

#include "engine/widgets/Sprite.h"

class LineRenderer : public Sprite {
 public:
  // Between equal points nothing is drawn.
  void SetPoints(Vec2 from, Vec2 to);
  Vec2 From() const { return from_; }
  Vec2 To() const { return to_; }

 protected:
  void Draw(Quads& quads) override;

 private:
  Vec2 from_, to_;
  // Length and thickness of one piece.
  Vec2 piece_{8, 8};
  // From piece to piece, evened out over the line. With 0 one piece is stretched over all of it.
  float step_ = 0;

  FIELDS(LineRenderer, Sprite, from_, to_, piece_, step_)
};
