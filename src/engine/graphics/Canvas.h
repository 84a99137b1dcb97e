// Carries out draw calls with OpenGL ES.
#pragma once

#include <memory>
#include <vector>

#include "engine/graphics/DrawCall.h"
#include "engine/values/Color.h"
#include "engine/values/Vector.h"

class RenderTexture;

// What part of the world is seen: `size` interface units around the middle of `place`. With a
// distance it is seen in perspective, along the z of `place`, and `size` is what is seen there.
struct View {
  Affine place;
  Vec2 size{1920, 1080};
  float distance = 0;
  // Nothing is seen in perspective that is nearer or farther.
  float nearest = 0.3f, farthest = 10000;

  bool IsFlat() const { return distance <= 0; }
};

class Canvas {
 public:
  Canvas();
  ~Canvas();

  // Starts a picture of that many pixels on the screen, in one colour. It lies that far above the
  // window's lower edge.
  void Begin(int width, int height, Color background, int bottom = 0);
  // The same in a texture, which holds the picture after its FinishAsTarget.
  void Begin(RenderTexture& target, Color background);
  void Draw(const std::vector<DrawCall>& calls, const View& view);

 private:
  struct Program;
  struct Layer;
  struct Lens;

  void MakePrograms();
  void Start(int width, int height, Color background);
  void SetBottom(int bottom);
  Layer& LayerOfThisSize();
  void Clip(const DrawCall& call, const Lens& lens);
  void PaintFaded(const DrawCall& call, const Lens& lens);
  void PaintLook(const DrawCall& call, const Lens& lens);
  void Paint(const DrawCall& call, const Lens& lens);
  const Program& Use(Shader::Look look);

  std::vector<Program> programs_;
  // Where solid things are put together before they are faded, one for each size of picture.
  std::vector<std::unique_ptr<Layer>> layers_;
  bool isInTexture_ = false;
  const Program* used_ = nullptr;
  int width_ = 0, height_ = 0, bottom_ = 0;
};
