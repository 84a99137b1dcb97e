// A texture whose picture changes: a camera draws into it, or a video shows its frames there. A
// Picture shows it like any other. It starts out clear.
//
//   auto texture = std::make_shared<RenderTexture>(1024, 512);
//   camera.targetTexture = texture;
//   picture.SetTexture(texture);
#pragma once

#include <optional>
#include <string>

#include "engine/graphics/Texture.h"
#include "engine/values/Color.h"

struct RenderTextureOptions {
  // Without it the pieces of a model do not hide each other.
  bool depth = true;
  // For each pixel; more than one smooths the edges.
  int samples = 1;
};

class RenderTexture : public Texture {
 public:
  RenderTexture(int width, int height, RenderTextureOptions options = {});

  // For messages.
  std::string name;

  void Clear(Color color);
  // Takes opaque pixels of its own size without a copy, and leaves memory for the next in their
  // place.
  void Swap(Pixels& pixels);

  // Needs a window.
  std::optional<Pixels> Read() override;
  void Bind() override;

  // For the canvas: what is drawn between the two becomes the picture.
  void BindAsTarget();
  void FinishAsTarget();

 private:
  void MakeFrames();

  RenderTextureOptions options_;
  // What it holds: one colour, or else the pixels. Nothing keeps what a camera has drawn.
  std::optional<Color> fill_ = Color{0, 0, 0, 0};
  Pixels pixels_;
  // That has yet to reach the graphics card.
  bool isNew_ = true;
  // With several samples the drawing goes to a frame of its own, which is then averaged.
  OnCard frame_{OnCard::Kind::Framebuffer}, sampledFrame_{OnCard::Kind::Framebuffer},
      sampledColor_{OnCard::Kind::Renderbuffer}, depth_{OnCard::Kind::Renderbuffer};
};
