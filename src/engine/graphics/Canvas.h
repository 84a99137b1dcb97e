// Carries out draw calls with OpenGL ES.
#pragma once

#include <memory>
#include <vector>

#include "engine/graphics/Scenery.h"
#include "engine/values/Color.h"
#include "engine/values/Vector.h"

class Canvas {
 public:
  Canvas();
  ~Canvas();

  // Starts a picture of that many pixels on the screen, in one colour. It lies that far above the
  // window's lower edge, between black bands.
  void Begin(int width, int height, Color background, int bottom = 0);
  // The same in a texture, which holds the picture after its FinishAsTarget.
  void Begin(RenderTexture& target, Color background);
  void Draw(const std::vector<DrawCall>& calls, const View& view);

 private:
  struct Program;
  struct Layer;
  struct Lens;
  struct Bounds {
    int left, bottom, right, top;
  };

  void MakePrograms();
  void Start(int width, int height, Color background);
  void SetBottom(int bottom);
  Layer& LayerOfThisSize();
  Bounds BoundsOf(const Rect& area, const DrawCall& call, const Lens& lens) const;
  void Clip(const DrawCall& call, const Lens& lens);
  void SetEdges(const Program& program, const DrawCall& call, const Lens& lens);
  void PaintFaded(const DrawCall& call, const Lens& lens);
  void PaintLook(const DrawCall& call, const Lens& lens);
  void Paint(const DrawCall& call, const Lens& lens);
  const Program& Use(Shader::Look look, bool hasMore);

  std::vector<Program> programs_;
  // Where solid things are put together before they are faded, one for each size of picture.
  std::vector<std::unique_ptr<Layer>> layers_;
  bool isInTexture_ = false;
  const Program* used_ = nullptr;
  int width_ = 0, height_ = 0, bottom_ = 0;
};
