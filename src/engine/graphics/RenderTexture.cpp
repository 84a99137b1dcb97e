#include "engine/graphics/RenderTexture.h"

#include <GLES3/gl3.h>
#include <SDL_video.h>

#include <algorithm>
#include <utility>

#include "engine/loop/Quality.h"

namespace {
GLuint BindNewFrame() {
  GLuint frame = 0;
  glGenFramebuffers(1, &frame);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  return frame;
}

GLuint AttachBuffer(GLenum attachment, GLenum format, int samples, const Texture& like) {
  GLuint buffer = 0;
  glGenRenderbuffers(1, &buffer);
  glBindRenderbuffer(GL_RENDERBUFFER, buffer);
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, like.Width(), like.Height());
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer);
  return buffer;
}

Pixels Filled(int width, int height, Color color) {
  const uint32_t packed =
      Color{color.r * color.a, color.g * color.a, color.b * color.a, color.a}.Packed();
  Pixels pixels(width, height);
  if (packed == 0) return pixels;
  for (size_t i = 0; i < pixels.rgba.size(); ++i) {
    pixels.rgba[i] = static_cast<uint8_t>(packed >> i % 4 * 8);
  }
  return pixels;
}
}  // namespace

RenderTexture::RenderTexture(int width, int height, RenderTextureOptions options)
    : Texture(std::max(1, width), std::max(1, height)), options_(options) {}

RenderTexture::~RenderTexture() {
  if (!frame_ || !SDL_GL_GetCurrentContext()) return;
  const GLuint frames[] = {frame_, sampledFrame_}, buffers[] = {sampledColor_, depth_};
  glDeleteFramebuffers(2, frames);
  glDeleteRenderbuffers(2, buffers);
}

void RenderTexture::Clear(Color color) {
  fill_ = color;
  hasNext_ = false;
}

void RenderTexture::Swap(Pixels& pixels) {
  if (pixels.width != Width() || pixels.height != Height()) return;
  std::swap(next_, pixels);
  hasNext_ = true;
  fill_.reset();
}

std::optional<Pixels> RenderTexture::Read() {
  if (!SDL_GL_GetCurrentContext()) return {};
  Bind();
  return Texture::Read();
}

void RenderTexture::Bind() {
  Texture::Bind();
  auto upload = [this](const Pixels& pixels) {
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, Width(), Height(), GL_RGBA, GL_UNSIGNED_BYTE,
                    pixels.rgba.data());
  };
  if (auto fill = std::exchange(fill_, {})) upload(Filled(Width(), Height(), *fill));
  if (std::exchange(hasNext_, false)) upload(next_);
}

void RenderTexture::MakeFrames() {
  Texture::Bind();
  frame_ = BindNewFrame();
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, Handle(), 0);
  GLint most = 0;
  glGetIntegerv(GL_MAX_SAMPLES, &most);
  const bool isSmoothed = options_.samples > 1 && Quality::Current().level != Quality::kLow;
  const int samples = isSmoothed ? std::min(options_.samples, most) : 0;
  if (samples > 1) {
    sampledFrame_ = BindNewFrame();
    sampledColor_ = AttachBuffer(GL_COLOR_ATTACHMENT0, GL_RGBA8, samples, *this);
  }
  if (options_.depth) {
    depth_ = AttachBuffer(GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT24, samples, *this);
  }
}

void RenderTexture::BindAsTarget() {
  if (!frame_) MakeFrames();
  fill_.reset();
  hasNext_ = false;
  glBindFramebuffer(GL_FRAMEBUFFER, sampledFrame_ ? sampledFrame_ : frame_);
}

void RenderTexture::FinishAsTarget() {
  if (sampledFrame_) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, sampledFrame_);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame_);
    glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
}
