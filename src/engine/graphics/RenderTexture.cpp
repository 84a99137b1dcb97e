/*
 * Holds a picture that is replaced as a whole: by one colour, by swapped-in pixels or by drawing
 * on the card. Clear and Swap only note the new content in memory, and the next Bind sends it.
 * BindAsTarget and FinishAsTarget enclose the drawing, whose result exists on the card alone.
 */
#include "engine/graphics/RenderTexture.h"

#include <GLES3/gl3.h>
#include <SDL_video.h>

#include <algorithm>
#include <utility>

#include "engine/graphics/OpacityMap.h"
#include "engine/loop/Quality.h"

namespace {
void AttachNew(OnCard& buffer, GLenum attachment, GLenum format, int samples, const Texture& like) {
  glBindRenderbuffer(GL_RENDERBUFFER, buffer.Make());
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, like.Width(), like.Height());
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer.Name());
}

Pixels Filled(int width, int height, Color color) {
  // Textures hold colours multiplied by their opacity, so red at half opacity goes in as half red.
  const uint32_t packed =
      Color{color.r * color.a, color.g * color.a, color.b * color.a, color.a}.Packed();
  Pixels pixels(width, height);
  if (packed == 0) return pixels;
  for (size_t i = 0; i < pixels.rgba.size(); ++i) {
    // The lowest byte comes first: at i = 6 the shift is 6 % 4 * 8 = 16, the blue of the second
    // pixel.
    pixels.rgba[i] = static_cast<uint8_t>(packed >> i % 4 * 8);
  }
  return pixels;
}
}  // namespace

// A side of 0 or less becomes 1, as the card refuses empty storage.
RenderTexture::RenderTexture(int width, int height, RenderTextureOptions options)
    : Texture(std::max(1, width), std::max(1, height)), options_(options) {
  Clear({0, 0, 0, 0});
}

void RenderTexture::Clear(Color color) {
  fill_ = color;
  opacity_ = color.a > 0 ? nullptr : std::make_shared<const OpacityMap>(OpacityMap::Empty);
  isNew_ = true;
  Changed();
}

void RenderTexture::Swap(Pixels& pixels) {
  if (pixels.width != Width() || pixels.height != Height()) return;
  std::swap(pixels_, pixels);
  // A held colour means that the last content was not swapped in, so the opaque map is made once
  // and not for each video frame.
  if (std::exchange(fill_, {})) opacity_ = std::make_shared<const OpacityMap>(OpacityMap::Opaque);
  isNew_ = true;
  Changed();
}

std::optional<Pixels> RenderTexture::Read() {
  if (!SDL_GL_GetCurrentContext()) return {};
  // What is still unsent has to reach the card first, because the base class reads it back from
  // there.
  Bind();
  return Texture::Read();
}

void RenderTexture::Bind() {
  // Without a name on the card new storage is about to be made, which needs the content again.
  if (!Handle()) isNew_ = true;
  Texture::Bind();
  if (!std::exchange(isNew_, false)) return;
  const Pixels filled = fill_ ? Filled(Width(), Height(), *fill_) : Pixels();
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, Width(), Height(), GL_RGBA, GL_UNSIGNED_BYTE,
                  (fill_ ? filled : pixels_).rgba.data());
}

void RenderTexture::MakeFrames() {
  Texture::Bind();
  glBindFramebuffer(GL_FRAMEBUFFER, frame_.Make());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, Handle(), 0);
  GLint most = 0;
  glGetIntegerv(GL_MAX_SAMPLES, &most);
  const bool isSmoothed = options_.samples > 1 && Quality::Current().level != Quality::kLow;
  // No more samples than the card can do: 8 wanted and 4 possible give 4. With 0 the depth buffer
  // gets ordinary storage.
  const int samples = isSmoothed ? std::min(options_.samples, most) : 0;
  if (samples > 1) {
    glBindFramebuffer(GL_FRAMEBUFFER, sampledFrame_.Make());
    AttachNew(sampledColor_, GL_COLOR_ATTACHMENT0, GL_RGBA8, samples, *this);
  }
  if (options_.depth) {
    // Goes to whichever frame was bound last, and so has the same number of samples as the colour
    // beside it.
    AttachNew(depth_, GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT24, samples, *this);
  }
}

void RenderTexture::BindAsTarget() {
  if (!frame_) MakeFrames();
  fill_ = Color{0, 0, 0, 0};
  opacity_.reset();
  // Else the next Bind would paint the clear colour over the drawing.
  isNew_ = false;
  glBindFramebuffer(GL_FRAMEBUFFER, (sampledFrame_ ? sampledFrame_ : frame_).Name());
}

void RenderTexture::FinishAsTarget() {
  if (sampledFrame_) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, sampledFrame_.Name());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame_.Name());
    // Both rectangles have to be the same where several samples are averaged into one.
    glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
}
