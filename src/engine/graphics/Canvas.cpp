/*
 * Draws lists of calls with OpenGL ES, to the window or to a texture. Either Begin clears the
 * target and sets the state that Draw counts on, so it has to come first. For each call Draw
 * settles depth, texture, clipping and mesh, and then PaintLook or PaintFaded leads to Paint,
 * which picks a program, sets its uniforms and draws. Lens turns places in the world into shares
 * of the picture, for the matrices as well as for clipping. The size, the bottom margin and the
 * program in use are kept between these steps.
 */
#include "engine/graphics/Canvas.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/graphics/Mesh.h"
#include "engine/graphics/OnCard.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Texture.h"

namespace {
// `vAt` stays in the mesh's own coordinates, so the mask area and the grain that are measured by
// it move along with the mesh.
constexpr const char* kVertexSource = R"(#version 300 es
layout(location = 0) in vec2 at;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in float z;
uniform mat4 toScreen;
uniform vec4 tint;
uniform vec4 uvPlace;
out vec2 vUv;
out vec4 vColor;
out vec2 vAt;
void main() {
  gl_Position = toScreen * vec4(at, z, 1.0);
  vec4 full = color * tint;
  vColor = vec4(full.rgb * full.a, full.a);
  vUv = uv * uvPlace.zw + uvPlace.xy;
  vAt = at;
}
)";

// Colours are multiplied by their opacity throughout. The bias keeps pictures sharp that are drawn
// a little smaller than they are.
constexpr const char* kFragmentHead = R"(#version 300 es
precision highp float;
uniform sampler2D picture;
uniform vec4 effectColor;
uniform float amount;
uniform float glow;
uniform sampler2D mask;
uniform vec4 maskArea;
uniform vec4 veil;
uniform vec4 clip;
uniform vec4 steepness;
in vec2 vUv;
in vec4 vColor;
in vec2 vAt;
out vec4 result;
float Noise(vec2 p) {
  vec2 cell = floor(p), f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  vec4 corner = vec4(0.0, 1.0, 57.0, 58.0) + dot(cell, vec2(1.0, 57.0));
  vec4 value = fract(sin(corner) * 43758.5453);
  return mix(mix(value.x, value.y, f.x), mix(value.z, value.w, f.x), f.y);
}
void main() {
  vec4 c = texture(picture, vUv, -0.7) * vColor;
)";

// What few things have. Without a graphics card it makes everything a fifth slower, so there are
// programs without it.
constexpr const char* kMaskVeilAndEdges = R"(
  if (maskArea.z > 0.0) {
    vec2 share = (vAt - maskArea.xy) / maskArea.zw;
    vec2 inside = step(abs(share), vec2(0.5));
    c *= textureLod(mask, vec2(0.5 + share.x, 0.5 - share.y), 0.0).a * inside.x * inside.y;
  }
  c.rgb = mix(c.rgb, veil.rgb * c.a, veil.a);
  vec4 inside = vec4(gl_FragCoord.xy - clip.xy, clip.zw - gl_FragCoord.xy) * steepness;
  float depth = clamp(min(min(inside.x, inside.y), min(inside.z, inside.w)), 0.0, 1.0);
  c *= depth * (2.0 - depth);
)";

// Between head and tail stand the look, then `c.a *= glow`, then perhaps the mask, veil and edges.
// Those come last and scale by `c.a`, so for a glowing call, where it is 0, the veil only dims the
// light and adds none of its own colour.
constexpr const char* kFragmentTail = R"(
  result = c;
}
)";

// What each look does to the colour `c`, in the order of Shader::Look.
constexpr const char* kLooks[] = {
    "", "c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), amount);",
    "c.rgb = mix(c.rgb, effectColor.rgb * c.a, amount * effectColor.a);",
    "c = vec4(effectColor.rgb, 1.0) * c.a * effectColor.a;",
    R"(float grain = Noise(vAt * 0.045) * 0.7 + Noise(vAt * 0.17) * 0.3;
  float left = grain * 0.98 + 0.01 - amount;
  c.rgb = mix(c.rgb, effectColor.rgb * c.a, (1.0 - smoothstep(0.0, 0.08, left)) * step(0.001, amount));
  c *= smoothstep(-0.01, 0.01, left);)"};

// Throws with the driver's log, cut to 1024 bytes, when the source is faulty. The caller has to
// delete the shader that it gets.
GLuint Compile(GLenum kind, const std::string& source) {
  GLuint shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint good = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
  if (good) return shader;
  char log[1024] = "";
  glGetShaderInfoLog(shader, sizeof log, nullptr, log);
  throw std::runtime_error(std::string("A shader does not compile: ") + log);
}

// Around the shape: enough directions that a wide outline shows no corners.
constexpr int kOutlineSteps = 16;
constexpr size_t kMostLayers = 4;

// Acts on the texture that is bound to the active unit. The texture itself keeps the setting, so
// Paint puts it back after drawing.
void SetWrap(GLint wrap) {
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
}

// Whether it shows more of its texture than there is.
bool Repeats(const DrawCall& call) {
  // Both ends are compared both ways because a scale may be negative: offset 1 with scale -1 runs
  // from 1 to 0 and does not repeat, while offset 0.5 with scale 1 ends at 1.5 and does.
  const Vec2 from = call.textureOffset, to = from + call.textureScale;
  return std::min({from.x, from.y, to.x, to.y}) < 0 || std::max({from.x, from.y, to.x, to.y}) > 1;
}

bool IsDrawable(const DrawCall& call) {
  return call.texture->IsDrawable() && (!call.mask || call.mask->IsDrawable());
}

// Clips it to what it covers in the world, so that no more is touched than that.
DrawCall ClippedToItself(DrawCall call) {
  constexpr float kEdge = 4;
  // Starts inside out, so that the first vertex sets both corners. Without vertices it stays so,
  // and the size below becomes 0. The whole mesh is measured, even if the call draws only part of
  // it.
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  for (const Vertex& vertex : call.mesh->vertices) {
    const Vec3 at = call.place.Point({vertex.at.x, vertex.at.y, vertex.z});
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  // An outline is drawn from copies that are shifted by `amount`, so it reaches that much further
  // than the vertices.
  const float edge = kEdge + (call.shader.look == Shader::Look::Outline ? call.shader.amount : 0);
  low = {low.x - edge, low.y - edge};
  high = {high.x + edge, high.y + edge};
  if (call.clipped) {
    low = {std::max(low.x, call.clip.Left()), std::max(low.y, call.clip.Bottom())};
    high = {std::min(high.x, call.clip.Right()), std::min(high.y, call.clip.Top())};
  }
  call.clipped = true;
  call.clip = {(low + high) * 0.5f, {std::max(high.x - low.x, 0.f), std::max(high.y - low.y, 0.f)}};
  return call;
}

// True when the core lies inside the clip on at least one side; the colour fades between the two.
bool HasSoftEdge(const DrawCall& call) {
  const Rect &clip = call.clip, &core = call.core;
  return call.clipped && (core.Left() > clip.Left() || core.Right() < clip.Right() ||
                          core.Bottom() > clip.Bottom() || core.Top() < clip.Top());
}

// Goes back to unit 0 at the end, since binding the picture and SetWrap both rely on that unit
// being active.
void BindMask(Texture& mask) {
  glActiveTexture(GL_TEXTURE1);
  mask.Bind();
  glActiveTexture(GL_TEXTURE0);
}

void Clear(const Color& color) {
  glClearColor(color.r, color.g, color.b, color.a);
  glClear(GL_COLOR_BUFFER_BIT);
}

// Clearing obeys the scissor and the depth mask, so both have to be out of the way. Draw sets them
// again for the call that follows.
void ClearDepth() {
  glDisable(GL_SCISSOR_TEST);
  glDepthMask(GL_TRUE);
  glClear(GL_DEPTH_BUFFER_BIT);
}

void SetDepth(bool tests, bool writes) {
  tests ? glEnable(GL_DEPTH_TEST) : glDisable(GL_DEPTH_TEST);
  glDepthMask(writes);
}
}  // namespace

// One look, with or without mask, veil and edges. A uniform that the source does not use has
// location -1, and OpenGL ignores values that are set there.
struct Canvas::Program {
  OnCard onCard{OnCard::Kind::Program};
  GLint toScreen = -1, tint = -1, effectColor = -1, amount = -1, glow = -1;
  GLint uvPlace = -1, maskArea = -1, veil = -1, clip = -1, steepness = -1;

  Program(const char* look, const char* more) {
    const GLuint name = onCard.Make();
    GLuint vertex = Compile(GL_VERTEX_SHADER, kVertexSource);
    GLuint fragment = Compile(GL_FRAGMENT_SHADER, std::string(kFragmentHead) + look +
                                                      "c.a *= glow;" + more + kFragmentTail);
    glAttachShader(name, vertex);
    glAttachShader(name, fragment);
    glLinkProgram(name);
    // Only marks them: they live on for as long as the program has them attached.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    toScreen = glGetUniformLocation(name, "toScreen");
    tint = glGetUniformLocation(name, "tint");
    effectColor = glGetUniformLocation(name, "effectColor");
    amount = glGetUniformLocation(name, "amount");
    glow = glGetUniformLocation(name, "glow");
    uvPlace = glGetUniformLocation(name, "uvPlace");
    maskArea = glGetUniformLocation(name, "maskArea");
    veil = glGetUniformLocation(name, "veil");
    clip = glGetUniformLocation(name, "clip");
    steepness = glGetUniformLocation(name, "steepness");
    // A sampler can only be set while its program is in use. `mask` reads unit 1; `picture` keeps
    // the default, unit 0.
    glUseProgram(name);
    glUniform1i(glGetUniformLocation(name, "mask"), 1);
  }
};

// A picture as large as the target, drawn to and then laid over it.
struct Canvas::Layer {
  int width, height;
  OnCard texture{OnCard::Kind::Texture}, frame{OnCard::Kind::Framebuffer};
  Mesh cover;

  // Leaves its own texture and framebuffer bound, so whoever makes a layer has to bind theirs
  // again.
  Layer(int width, int height) : width(width), height(height) {
    glBindTexture(GL_TEXTURE_2D, texture.Make());
    // The layer is laid over the target texel for pixel, so there is nothing to smooth.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, frame.Make());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.Name(), 0);
    cover.vertices = {{{-1, -1}, {0, 0}}, {{1, -1}, {1, 0}}, {{1, 1}, {1, 1}}, {{-1, 1}, {0, 1}}};
    cover.ChangedAll();
  }
};

// From the world to the picture. A texture has its top row first, so it is drawn upside down.
struct Canvas::Lens {
  View view{.size{2, 2}};
  Affine toView;
  float up = 1;

  // Column by column.
  std::array<float, 16> Matrix(const DrawCall& call) const {
    const Affine place = toView * call.place;
    // Half the view's size ends up at 1, the rim of the picture: in a flat view 640 wide, x = 320
    // gives 320 * 2 / 640 = 1. In space this holds at `distance`, since the result is later
    // divided by z.
    const float reach = view.IsFlat() ? 2 : 2 * view.distance;
    const float x = reach / view.size.x, y = up * reach / view.size.y;
    const float span = view.farthest - view.nearest;
    std::array<float, 16> matrix;
    size_t i = 0;
    auto column = [&](Vec3 v, float w) {
      matrix[i++] = v.x * x;
      matrix[i++] = v.y * y;
      if (view.IsFlat()) {
        // Flat views need no depth except within a model; the rest lies at 0.
        matrix[i++] = call.deep ? v.z / view.farthest : 0;
        matrix[i++] = w;
      } else {
        // After the division by z, which goes into w below, `nearest` lands at -1 and `farthest`
        // at 1, the ends of OpenGL's depth range.
        matrix[i++] =
            (v.z * (view.farthest + view.nearest) - w * 2 * view.farthest * view.nearest) / span;
        matrix[i++] = v.z;
      }
    };
    for (Vec3 axis : {place.x, place.y, place.z}) column(axis, 0);
    column(place.origin, 1);
    return matrix;
  }

  // From -0.5 to 0.5 across the picture.
  Vec2 Share(Vec3 world) const {
    const Vec3 seen = toView.Point(world);
    // Taking at least `nearest` keeps places at or behind the viewer from dividing by zero or
    // turning over.
    const float scale = view.IsFlat() ? 1 : view.distance / std::max(seen.z, view.nearest);
    return {seen.x * scale / view.size.x, up * seen.y * scale / view.size.y};
  }
};

Canvas::Canvas() { MakePrograms(); }
Canvas::~Canvas() = default;

// Two programs per look, the plain one first, which is the order that Use counts on. Pointers to
// the former programs are void after this. The layers go too, and are made again when needed.
void Canvas::MakePrograms() {
  programs_.clear();
  layers_.clear();
  for (const char* look : kLooks) {
    programs_.emplace_back(look, "");
    programs_.emplace_back(look, kMaskVeilAndEdges);
  }
}

void Canvas::Begin(int width, int height, Color background, int bottom) {
  isInTexture_ = false;
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  constexpr Color kBand{0, 0, 0, 1};
  // With a margin the whole target becomes black first, and then the scissor limits the background
  // to what lies above. With `bottom` 48 the rows 0 to 47 stay black. The viewport alone would not
  // do, for clearing ignores it.
  Start(width, height, bottom > 0 ? kBand : background);
  SetBottom(bottom);
  if (bottom == 0) return;
  glEnable(GL_SCISSOR_TEST);
  glScissor(0, bottom, width, height);
  Clear(background);
}

void Canvas::Begin(RenderTexture& target, Color background) {
  isInTexture_ = true;
  target.BindAsTarget();
  const float a = background.a;
  // Blending expects colours that are already multiplied by their opacity, so the background of a
  // texture is stored that way too.
  Start(target.Width(), target.Height(), {background.r * a, background.g * a, background.b * a, a});
}

void Canvas::Start(int width, int height, Color background) {
  // One program stands for all: if the first is lost, everything is made anew.
  if (programs_.front().onCard.IsLost()) MakePrograms();
  width_ = width;
  height_ = height;
  // Forces the first Use to bind its program, as MakePrograms binds others without noting it and
  // may have replaced the one this pointed to.
  used_ = nullptr;
  SetBottom(0);
  glDisable(GL_SCISSOR_TEST);
  glDisable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  glDisable(GL_CULL_FACE);
  glEnable(GL_BLEND);
  // The source is added as it is and the target dimmed by the source's alpha. With alpha 0 the
  // colour is purely added, which is how glowing calls work.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glActiveTexture(GL_TEXTURE0);
  Clear(background);
}

void Canvas::SetBottom(int bottom) {
  bottom_ = bottom;
  glViewport(0, bottom, width_, height_);
}

void Canvas::Draw(const std::vector<DrawCall>& calls, const View& view) {
  // Both sizes are divided by later on.
  if (view.size.x <= 0 || view.size.y <= 0) return;
  const Lens lens{view, view.place.Inverse(), isInTexture_ ? -1.f : 1.f};
  // In space all that follows a model may stand behind it. In a flat view models lie in the order
  // of drawing like everything else, and only their own pieces hide each other.
  bool hasDepth = false;
  for (const DrawCall& call : calls) {
    if (call.count == 0 || !IsDrawable(call)) continue;
    // Only the first deep call of a run clears. In a flat view model, model, picture, model clears
    // at the first and at the last; in space it happens once per Draw.
    if (call.deep && !hasDepth) ClearDepth();
    const bool hadDepth = std::exchange(hasDepth, call.deep || (hasDepth && !view.IsFlat()));
    // Calls that are not deep may be hidden by models in space, but write no depth themselves. The
    // state is also set once more when depth ends, to switch it off.
    if (hasDepth || hadDepth) SetDepth(hasDepth, call.deep);
    call.texture->Bind();
    Clip(call, lens);
    call.mesh->Bind();
    // Painted directly, overlapping parts would show through each other: at 0.5 two of them cover
    // 0.75. PaintFaded makes it 0.5 throughout.
    if (call.solid && call.tint.a < 1) {
      PaintFaded(call, lens);
    } else {
      PaintLook(call, lens);
    }
  }
  glDisable(GL_SCISSOR_TEST);
  glDisable(GL_DEPTH_TEST);
}

Canvas::Layer& Canvas::LayerOfThisSize() {
  for (const auto& layer : layers_) {
    // The size has to match exactly, or texels and pixels would not meet. Beyond the limit the
    // layer made first goes, even if it was used just now.
    if (layer->width == width_ && layer->height == height_) return *layer;
  }
  if (layers_.size() == kMostLayers) layers_.erase(layers_.begin());
  return *layers_.emplace_back(std::make_unique<Layer>(width_, height_));
}

void Canvas::PaintFaded(const DrawCall& faded, const Lens& lens) {
  const DrawCall call = lens.view.IsFlat() ? ClippedToItself(faded) : faded;
  // Asked before the layer is fetched, because making one binds another framebuffer.
  GLint target = 0;
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &target);
  Layer& layer = LayerOfThisSize();
  // A new layer has bound its own texture in place of the call's.
  call.texture->Bind();
  glBindFramebuffer(GL_FRAMEBUFFER, layer.frame.Name());
  const int bottom = bottom_;
  // The layer has no margin below. Clip comes after this, since its pixels include the margin, and
  // before Clear, so that only the part in question is wiped.
  SetBottom(0);
  Clip(call, lens);
  Clear({0, 0, 0, 0});
  DrawCall whole = call;
  // Opacity and veil are left to the cover, so that each is applied once to the finished picture.
  whole.tint.a = 1;
  whole.veil = {0, 0, 0, 0};
  PaintLook(whole, lens);

  glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(target));
  SetBottom(bottom);
  Clip(call, lens);
  glBindTexture(GL_TEXTURE_2D, layer.texture.Name());
  layer.cover.Bind();
  DrawCall cover;
  cover.mesh = &layer.cover;
  cover.count = 4;
  cover.tint.a = std::max(call.tint.a, 0.f);
  cover.veil = call.veil;
  const bool testsDepth = glIsEnabled(GL_DEPTH_TEST);
  glDisable(GL_DEPTH_TEST);
  // The cover's corners run from -1 to 1, and the default lens, with a view of 2 by 2, leaves them
  // there.
  Paint(cover, {});
  if (testsDepth) glEnable(GL_DEPTH_TEST);
}

void Canvas::PaintLook(const DrawCall& call, const Lens& lens) {
  if (call.shader.look != Shader::Look::Outline) return Paint(call, lens);
  // Copies in one colour, 22.5 degrees apart, form the rim; step 4 is shifted straight up. The
  // thing itself then goes on top without its shader.
  for (int step = 0; step < kOutlineSteps; ++step) {
    float angle = static_cast<float>(step) * 2 * 3.14159265f / kOutlineSteps;
    DrawCall shifted = call;
    shifted.place.origin.x += std::cos(angle) * call.shader.amount;
    shifted.place.origin.y += std::sin(angle) * call.shader.amount;
    Paint(shifted, lens);
  }
  DrawCall inside = call;
  inside.shader = {};
  Paint(inside, lens);
}

// An area of the world in pixels of the target.
Canvas::Bounds Canvas::BoundsOf(const Rect& area, const DrawCall& call, const Lens& lens) const {
  Vec2 low = lens.Share({area.Left(), area.Bottom(), call.place.origin.z});
  Vec2 high = lens.Share({area.Right(), area.Top(), call.place.origin.z});
  // In a texture up is down, so the lower side of the area has the greater share.
  if (lens.up < 0) std::swap(low.y, high.y);
  auto pixel = [](float share, int pixels) {
    // Share 0 is the middle: of 1280 pixels, 640. What lies outside is held to the rim.
    float place = (share + 0.5f) * static_cast<float>(pixels);
    return static_cast<int>(std::lround(std::clamp(place, 0.f, static_cast<float>(pixels))));
  };
  return {pixel(low.x, width_), bottom_ + pixel(low.y, height_), pixel(high.x, width_),
          bottom_ + pixel(high.y, height_)};
}

void Canvas::Clip(const DrawCall& call, const Lens& lens) {
  if (!call.clipped) return glDisable(GL_SCISSOR_TEST);
  const auto [left, bottom, right, top] = BoundsOf(call.clip, call, lens);
  glEnable(GL_SCISSOR_TEST);
  // A negative size is an error in OpenGL and would leave the former scissor in place, so an empty
  // area becomes 0 wide.
  glScissor(left, bottom, std::max(0, right - left), std::max(0, top - bottom));
}

// How its edges fade, by pixel; without soft ones the clipping is enough.
void Canvas::SetEdges(const Program& program, const DrawCall& call, const Lens& lens) {
  if (!HasSoftEdge(call)) {
    // Every pixel is more than one away from these bounds, so the fade comes out as 1.
    glUniform4f(program.clip, -1, -1, 1e6f, 1e6f);
    return glUniform4f(program.steepness, 1, 1, 1, 1);
  }
  const Bounds clip = BoundsOf(call.clip, call, lens), core = BoundsOf(call.core, call, lens);
  // The middle of an edge's first pixel lies half a pixel inside.
  auto steepness = [](int width) { return width > 0 ? 1 / static_cast<float>(width) : 2; };
  glUniform4f(program.clip, static_cast<float>(clip.left), static_cast<float>(clip.bottom),
              static_cast<float>(clip.right), static_cast<float>(clip.top));
  // A core 10 pixels inside gives 0.1 per pixel; 5 pixels in, that is 0.5, which the shader eases
  // to 0.5 * 1.5 = 0.75.
  glUniform4f(program.steepness, steepness(core.left - clip.left),
              steepness(core.bottom - clip.bottom), steepness(clip.right - core.right),
              steepness(clip.top - core.top));
}

void Canvas::Paint(const DrawCall& call, const Lens& lens) {
  const bool hasMore = call.mask || call.veil.a > 0 || HasSoftEdge(call);
  const Program& program = Use(call.shader.look, hasMore);
  glUniformMatrix4fv(program.toScreen, 1, GL_FALSE, lens.Matrix(call).data());
  glUniform4f(program.tint, call.tint.r, call.tint.g, call.tint.b, call.tint.a);
  glUniform1f(program.glow, call.glowing ? 0.f : 1.f);
  const Shader& shader = call.shader;
  if (shader.look != Shader::Look::Plain) {
    glUniform4f(program.effectColor, shader.color.r, shader.color.g, shader.color.b,
                shader.color.a);
    glUniform1f(program.amount, shader.amount);
  }
  const Vec2 offset = call.textureOffset, scale = call.textureScale;
  // The offset counts from the top, but v here from the other end: offset 0 with scale 0.25 starts
  // at 0.75.
  glUniform4f(program.uvPlace, offset.x, 1 - scale.y - offset.y, scale.x, scale.y);
  if (hasMore) {
    // A width of 0 tells the shader that there is no mask. It has to be said each time, as a
    // program keeps its uniforms from call to call.
    const Rect area = call.mask ? call.maskArea : Rect();
    glUniform4f(program.maskArea, area.center.x, area.center.y, area.size.x, area.size.y);
    glUniform4f(program.veil, call.veil.r, call.veil.g, call.veil.b, call.veil.a);
    SetEdges(program, call, lens);
  }
  if (call.mask) BindMask(*call.mask);
  if (Repeats(call)) SetWrap(GL_REPEAT);
  bool quads = call.mesh->indices.empty();
  // Meshes without indices are quads, with six indices for four vertices: first 8 and count 4
  // become 12 and 6, so reading starts at byte 48.
  size_t first = quads ? call.first / 4 * 6 : call.first;
  size_t count = quads ? call.count / 4 * 6 : call.count;
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(count), GL_UNSIGNED_INT,
                 reinterpret_cast<const void*>(first * sizeof(uint32_t)));
  if (Repeats(call)) SetWrap(GL_CLAMP_TO_EDGE);
}

const Canvas::Program& Canvas::Use(Shader::Look look, bool hasMore) {
  // Look 0 has programs 0 and 1, look 3 has 6 and 7; the odd ones know mask, veil and edges.
  const Program& program = programs_[static_cast<size_t>(look) * 2 + hasMore];
  if (used_ != &program) glUseProgram(program.onCard.Name());
  used_ = &program;
  return program;
}
