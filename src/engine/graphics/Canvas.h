// Carries out draw calls with OpenGL ES.
#pragma once

#include <memory>
#include <vector>

#include "engine/graphics/DrawCall.h"
#include "engine/values/Color.h"
#include "engine/values/Vector.h"

// What part of the world is seen: `size` interface units around the middle of `place`.
struct View {
  Affine place;
  Vec2 size{1920, 1080};
};

class Canvas {
 public:
  Canvas();
  ~Canvas();

  // Starts a picture of that many pixels, in one colour.
  void Begin(int width, int height, Color background);
  void Draw(const std::vector<DrawCall>& calls, const View& view);

 private:
  struct Program;
  struct Layer;

  void Clip(const DrawCall& call, const Affine& toView, Vec2 viewSize);
  void PaintFaded(const DrawCall& call, const Affine& toView, Vec2 viewSize);
  void PaintLook(const DrawCall& call, const Affine& toView, Vec2 viewSize);
  void Paint(const DrawCall& call, const Affine& toView, Vec2 viewSize);
  const Program& Use(Shader::Look look);

  std::vector<Program> programs_;
  // Where solid things are put together before they are faded.
  std::unique_ptr<Layer> layer_;
  const Program* used_ = nullptr;
  int width_ = 0, height_ = 0;
};
