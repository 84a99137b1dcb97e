// What is left out of a picture, and when none is drawn at all.
#include <gtest/gtest.h>

#include <array>
#include <functional>
#include <random>

#include "engine/graphics/CallTrimmer.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/ShownPicture.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/Window.h"
#include "engine/loop/FrameLoop.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Picture.h"

namespace {
constexpr int kWidth = 320, kHeight = 180;

// An opaque disc with a soft edge.
std::shared_ptr<Texture> Disc(int size) {
  Pixels pixels(size, size);
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      // Measured in half pixels from the middle, so the rim lies at a distance of size. Alpha
      // climbs from 0 there to 255 about 32 half pixels, or 16 pixels, further in.
      const Vec2 from{static_cast<float>(2 * x - size), static_cast<float>(2 * y - size)};
      const float edge = (static_cast<float>(size) - from.Length()) * 8;
      const auto alpha = static_cast<uint8_t>(std::clamp(edge, 0.f, 255.f));
      // Red and green change with the place, so a part of the disc drawn with shifted texture
      // coordinates differs in colour.
      const std::array color{static_cast<uint8_t>(x * 255 / size),
                             static_cast<uint8_t>(y * 255 / size), uint8_t{90}, alpha};
      std::ranges::copy(color, pixels.At(x, y));
    }
  }
  return Texture::FromPixels(std::move(pixels));
}

// Opaque between its edges above and below, so that squeezing it sideways tells.
std::shared_ptr<Texture> Bar(int size) {
  Pixels pixels(size, size);
  // For a size of 512 these are rows 170 to 340.
  for (int y = size / 3; y < size * 2 / 3; ++y) {
    for (int x = 0; x < size; ++x) std::fill_n(pixels.At(x, y), 4, uint8_t{255});
  }
  return Texture::FromPixels(std::move(pixels));
}

// Draws up fourteen random calls of three quads each from a seed, so a failing seed can be run
// again. The calls hold bare pointers to meshes and textures owned here, so the object must
// outlive the sceneries taken from it.
class Drawings {
 public:
  explicit Drawings(unsigned seed) : random_(seed) {
    for (int i = 0; i < 14; ++i) AddCall();
  }
  std::vector<Scenery> Sceneries() const {
    return {{.view{.size{kWidth, kHeight}}, .calls = calls_}};
  }

 private:
  float Between(float from, float to) {
    return std::uniform_real_distribution<float>(from, to)(random_);
  }
  bool Happens(float share) { return Between(0, 1) < share; }

  void AddCall() {
    // Each mesh lies on the heap by itself, so its address holds while meshes_ grows.
    Mesh& mesh = *meshes_.emplace_back(std::make_unique<Mesh>());
    DrawCall call;
    call.mesh = &mesh;
    call.texture = textures_[random_() % textures_.size()].get();
    for (int i = 0; i < 3; ++i) AddQuad(mesh, call.texture == textures_.back().get());
    call.count = static_cast<uint32_t>(mesh.vertices.size());
    mesh.ChangedAll();
    if (Happens(0.2f)) call.place = Affine::FromPlace({}, {0, 0, Between(0, 90)}, {1, 1, 1});
    // Mirrors a call that is not turned. On a turned one it replaces just one part of the x axis,
    // which skews it as well.
    if (Happens(0.3f)) call.place.x.x = -1;
    if (Happens(0.2f)) call.tint.a = Between(0, 1);
    if (Happens(0.1f)) call.shader = Shader("flash", {1, 0, 0, 1}, 0.5f);
    call.glowing = Happens(0.1f);
    call.clipped = Happens(0.2f);
    // Set for unclipped calls too, so a trimmer that heeds the clip without asking for the flag
    // changes the picture.
    call.clip = {{Between(-90, 90), Between(-50, 50)}, {Between(0, 200), Between(0, 200)}};
    // Shares the clip's centre and has half to all of its size, so it never reaches beyond the
    // clip.
    if (Happens(0.5f)) call.core = {call.clip.center, call.clip.size * Between(0.5f, 1)};
    calls_.push_back(call);
  }

  void AddQuad(Mesh& mesh, bool isWhite) {
    // About three quads in ten have the size of the screen, the case in which a call can hide
    // everything below it.
    const bool isWhole = Happens(0.3f);
    const Vec2 size = isWhole ? Vec2{kWidth, kHeight} : Vec2{Between(4, 300), Between(4, 180)};
    const Vec2 at = isWhole ? Vec2() : Vec2{Between(-150, 150), Between(-80, 80)};
    // The first corner stays below 0.5 and the second does not, so the piece of texture is never
    // turned over here.
    const Vec2 from{Between(0, 0.5f), Between(0, 0.5f)}, to{Between(0.5f, 1), Between(0.5f, 1)};
    // White quads are opaque one time in five, others four times in five. With more opaque white
    // ones there would be little left below them to compare.
    const Color color{Between(0, 1), 1, 1, Happens(isWhite ? 0.2f : 0.8f) ? 1 : Between(0, 0.8f)};
    // Goes round the quad, so vertices i and i + 2 are opposite corners. The vertical texture
    // coordinate runs against y.
    for (auto [x, y] : {std::pair{0, 0}, {1, 0}, {1, 1}, {0, 1}}) {
      mesh.vertices.push_back({{at.x + size.x * (x - 0.5f), at.y + size.y * (y - 0.5f)},
                               {x ? to.x : from.x, y ? from.y : to.y},
                               color.Packed()});
    }
  }

  std::mt19937 random_;
  // White has to stay last, as AddCall recognises it by its place at the back.
  std::vector<std::shared_ptr<Texture>> textures_{Disc(512), Disc(60), Bar(512), Texture::White()};
  std::vector<std::unique_ptr<Mesh>> meshes_;
  std::vector<DrawCall> calls_;
};

TEST(CallTrimmer, LeavesThePictureAsItIs) {
  Window window("test", kWidth, kHeight);
  Canvas canvas;
  auto draw = [&](const std::vector<Scenery>& sceneries, Color background) {
    canvas.Begin(kWidth, kHeight, background);
    for (const Scenery& scenery : sceneries) canvas.Draw(scenery.calls, scenery.view);
    return window.Read();
  };
  // One trimmer serves all seeds, so anything it wrongly carries over from one picture to the next
  // shows as well.
  CallTrimmer trimmer;
  for (unsigned seed = 0; seed < 60; ++seed) {
    const Drawings drawings(seed);
    std::vector<Scenery> sceneries = drawings.Sceneries();
    // Has to be drawn before Trim, which changes the sceneries in place.
    const Pixels whole = draw(sceneries, {0, 0, 0, 1});
    const Color veil = trimmer.Trim(sceneries, {kWidth, kHeight});
    // Over black, a veil leaves its colour times its alpha: {1, 0.5, 0} at 0.5 becomes {0.5, 0.25,
    // 0}. The trimmed picture starts from that in place of black.
    const Pixels trimmed = draw(sceneries, {veil.r * veil.a, veil.g * veil.a, veil.b * veil.a, 1});
    for (size_t i = 0; i < whole.rgba.size(); ++i) {
      // Allows 4 steps of 255 for rounding. Four bytes make a pixel, so byte 1284 is pixel 321, at
      // column 1 of row 1.
      ASSERT_NEAR(whole.rgba[i], trimmed.rgba[i], 4)
          << "seed " << seed << " at " << i / 4 % kWidth << ", " << i / 4 / kWidth;
    }
  }
}

class ScreenTest : public testing::Test {
 protected:
  void SetUp() override { root_->Add<InterfaceRoot>(); }
  void TearDown() override {
    FrameLoop::Reset();
    // The screen size is static and outlasts a test, so it is put back for the next one.
    Painter::SetScreen({1920, 1080});
  }
  Picture& AddPicture(std::shared_ptr<Texture> texture, Vec2 size, int depth) {
    Object& object = Object::Create("picture", root_);
    object.SetSize(size);
    auto& picture = object.Add<Picture>();
    picture.SetTexture(std::move(texture));
    picture.SetDepth(depth);
    return picture;
  }

  Object* root_ = &Object::Create("root");
};

TEST_F(ScreenTest, OnlyWhatIsSeenIsDrawn) {
  const std::shared_ptr<Texture> disc = Disc(512);
  AddPicture(disc, {1920, 1080}, 0);
  AddPicture(Texture::White(), {960, 1080}, 1);
  Picture& veil = AddPicture(Texture::White(), {1920, 1080}, 2);
  veil.SetColor({0, 0, 1, 0.5f});
  AddPicture(Texture::White(), {1920, 1080}, 3).SetAlpha(0);
  // Shares of the screen, picture by picture, and how much of the veil lies over each.
  auto drawn = [&] {
    static CallTrimmer trimmer;
    std::vector<Scenery> sceneries = Painter::Build();
    trimmer.Trim(sceneries, {1920, 1080});
    std::vector<std::pair<float, float>> shares;
    for (const DrawCall& call : sceneries.at(0).calls) {
      float area = 0;
      for (uint32_t i = call.first; i < call.first + call.count; i += 4) {
        // Opposite corners, two apart in each quad, give its width and height.
        const Vec2 size = call.mesh->vertices[i + 2].at - call.mesh->vertices[i].at;
        area += std::abs(size.x * size.y);
      }
      shares.emplace_back(area / (1920 * 1080), call.veil.a);
    }
    return shares;
  };
  auto seen = drawn();
  // The disc and the white strip are left. The half transparent veil has become a property of the
  // calls under it, and the picture with alpha 0 is gone. An ellipse fills pi / 4 = 0.785 of its
  // rectangle, and the strip over the middle half hides 0.478 of that.
  ASSERT_EQ(seen.size(), 2u);
  // Half of an ellipse.
  EXPECT_NEAR(seen[0].first, 0.785f - 0.478f, 0.03f);
  EXPECT_NEAR(seen[0].second, 0.5f, 0.01f);
  EXPECT_FLOAT_EQ(seen[1].first, 0.5f);

  veil.SetAlpha(1);
  seen = drawn();
  // Opaque now, the topmost visible picture covers the screen and leaves nothing below to draw.
  ASSERT_EQ(seen.size(), 1u);
  EXPECT_FLOAT_EQ(seen[0].first, 1);
}

TEST_F(ScreenTest, TheSameIsNotDrawnTwice) {
  auto video = std::make_shared<RenderTexture>(4, 4);
  auto file = Texture::FromFile(AssetFile(Pixels(2, 2).EncodePng()), "picture");
  Picture& picture = AddPicture(video, {100, 100}, 0);
  AddPicture(file, {100, 100}, 1);
  auto& label = Object::Create("label", root_).Add<Label>();
  label.SetText("1");
  auto& camera = Object::Create("camera", root_).Add<Camera>();
  camera.targetTexture = std::make_shared<RenderTexture>(4, 4);

  ShownPicture shown;
  // Take compares with the picture it was given last and keeps the new one, so each call moves the
  // point of comparison.
  auto isNew = [&] { return shown.Take(Painter::Build()); };
  EXPECT_TRUE(isNew());
  // The rows run in order and build on one another: "the same text" ends on "2" because the row
  // before left it there, and "decoded" counts as a change because nothing has finished the file's
  // texture until then.
  const struct {
    const char* what;
    std::function<void()> change;
    bool isSeen = true;
  } changes[] = {
      {"nothing", [] {}, false},
      {"moved", [&] { picture.GetObject().SetPosition({1, 0}); }},
      {"faded", [&] { picture.SetAlpha(0.5f); }},
      {"drawn anew", [&] { picture.Redraw(); }, false},
      {"another text", [&] { label.SetText("2"); }},
      {"the same text", [&] { label.SetText("1"), label.SetText("2"); }, false},
      {"decoded", [] { Texture::FinishAll(); }},
      {"the next frame of a video",
       [&] {
         Pixels frame(4, 4);
         video->Swap(frame);
       }},
      {"a cleared target", [&] { camera.targetTexture->Clear({}); }},
      {"another view", [&] { camera.size = 500; }},
      {"gone", [&] { picture.GetObject().SetActive(false); }},
  };
  for (const auto& [what, change, isSeen] : changes) {
    change();
    EXPECT_EQ(isNew(), isSeen) << what;
    // Asked again without a change, so that one change does not count as new for ever.
    EXPECT_FALSE(isNew()) << "after " << what;
  }
}

TEST_F(ScreenTest, AWindowThatLostItsPictureGetsItAgain) {
  Window window("test", 64, 36);
  Painter::ShowOn(&window);
  FrameLoop::Step(0.1f);
  EXPECT_FALSE(window.needsPicture);
  window.Resize(128, 72);
  EXPECT_TRUE(window.needsPicture);
  FrameLoop::Step(0.1f);
  EXPECT_FALSE(window.needsPicture);
  // The window is a local, so the painter must let go of it before it is destroyed.
  Painter::ShowOn(nullptr);
}
}  // namespace
