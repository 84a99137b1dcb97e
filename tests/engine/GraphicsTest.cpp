/*
 * Checks the way of a picture from bytes to the screen: decoding and size limits, textures that
 * load beside the frames and are put away under memory pressure, drawing through a clip, and
 * window bands. Drawing tests fill a Mesh, describe it in a DrawCall, let Canvas draw it into a
 * Window and read single pixels back. Rects are given by centre and size with the origin in the
 * middle of the view and y upwards, while pixels are counted from the upper left corner.
 */
#include <SDL_events.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/Log.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Font.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/PictureHeader.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/Window.h"
#include "engine/input/Input.h"
#include "engine/input/SystemEvents.h"
#include "engine/loop/FrameLoop.h"

namespace {
Pixels Filled(int width, int height, std::array<uint8_t, 4> color) {
  Pixels pixels(width, height);
  for (size_t i = 0; i < pixels.rgba.size(); ++i) pixels.rgba[i] = color[i % 4];
  return pixels;
}

std::array<int, 3> ColorAt(const Pixels& pixels, int x, int y) {
  const uint8_t* p = pixels.At(x, y);
  return {p[0], p[1], p[2]};
}

// Goes round the quad from the lower left corner. The picture's v runs downwards, so its first row
// lands on the upper edge. One quad is four vertices, which is why the draw calls below have a
// count of 4.
void AddQuad(Mesh& mesh, Rect area) {
  mesh.vertices.push_back({{area.Left(), area.Bottom()}, {0, 1}});
  mesh.vertices.push_back({{area.Right(), area.Bottom()}, {1, 1}});
  mesh.vertices.push_back({{area.Right(), area.Top()}, {1, 0}});
  mesh.vertices.push_back({{area.Left(), area.Top()}, {0, 0}});
  mesh.ChangedAll();
}

TEST(Pixels, SurviveWritingAndReadingAsPng) {
  // A half-clear colour would come back changed if the alpha were multiplied in on the way, and
  // the one differing pixel shows whether the places are kept.
  Pixels pixels = Filled(3, 2, {10, 200, 30, 128});
  pixels.At(2, 1)[0] = 250;
  std::optional<Pixels> back = Pixels::Decode(pixels.EncodePng());
  ASSERT_TRUE(back);
  EXPECT_EQ(back->width, 3);
  EXPECT_EQ(back->rgba, pixels.rgba);
}

// A width of 0 stands for a refused picture. 16384 by 16384 pixels of four bytes would take 1 GiB
// for a text of a few bytes. The size must come from the outermost svg element: "stroke-width" is
// not its width, and the size of an inner element neither helps nor harms.
TEST(Pixels, AreNotDrawnFromAFewBytesThatAskForTooMany) {
  const struct {
    const char* svg;
    int width;
  } cases[] = {{R"(<svg width="40" height="20"/>)", 40},
               {R"(<svg stroke-width="9" height="20" width="40"></svg>)", 40},
               {R"(<svg width="16384" height="16384"/>)", 0},
               {R"(<svg width="8" height="99999"/>)", 0},
               {R"(<svg><rect width="9999" height="9999"/></svg>)", 0},
               {R"(<svg width="8" height="8"><svg width="9999" height="9999"/></svg>)", 8}};
  for (const auto& [svg, width] : cases) {
    const auto pixels = Pixels::Decode(svg);
    EXPECT_EQ(pixels ? pixels->width : 0, width) << svg;
  }
}

TEST(PictureHeader, TellsTheSizeOfPngAndJpegAlone) {
  using namespace std::string_literals;
  const std::string png = Pixels(300, 2).EncodePng();
  // The s suffix keeps the zero bytes, at which a plain C string would end.
  const std::string jpeg = "\xFF\xD8\xFF\xE0\0\4ab\xFF\xFF\xC2\0\x11\x08\0\2\1\x2C\3"s;
  for (const std::string& file : {png, jpeg}) {
    auto header = PictureHeader::Read(file);
    ASSERT_TRUE(header);
    EXPECT_EQ(header->width, 300);
    EXPECT_EQ(header->height, 2);
    EXPECT_FALSE(PictureHeader::Read(file.substr(0, 17)));
  }
  EXPECT_FALSE(PictureHeader::Read("<svg/>"));
  EXPECT_FALSE(Pixels::Decode("P6 1 1 255 rgb"));
}

TEST(Texture, OfDamagedBytesIsNoneAndLogged) {
  std::string logged;
  SetLogSink([&](LogLevel, std::string_view text) { logged += text; });
  std::string png = Filled(40, 40, {1, 2, 3, 255}).EncodePng();
  // A PNG's signature and header chunk take 33 bytes, so 30 bytes end inside the header.
  EXPECT_FALSE(Texture::FromFile(AssetFile(png.substr(0, 30)), "icons/map"));
  EXPECT_FALSE(Texture::FromFile({}, "icons/bag"));
  // The sink refers to a local, so it is taken off before that goes.
  SetLogSink({});
  EXPECT_NE(logged.find("icons/map"), std::string::npos);
  EXPECT_NE(logged.find("icons/bag"), std::string::npos);
}

TEST(Texture, OfAFileIsReadyOnceItIsDecodedBesideTheFrames) {
  std::string logged;
  SetLogSink([&](LogLevel, std::string_view text) { logged += text; });
  const std::string png = Filled(40, 30, {1, 2, 3, 255}).EncodePng();
  std::string damaged = png;
  // Four bytes of chunk name and four of data are skipped, so the damage lies in the packed
  // pixels. The header stays whole: FromFile still gives a texture and the fault shows only in
  // decoding.
  damaged[png.find("IDAT") + 8] ^= 0x55;
  const size_t before = Texture::BytesInUse();
  const auto texture = Texture::FromFile(AssetFile(png), "icons/map");
  const auto broken = Texture::FromFile(AssetFile(damaged), "icons/bag");
  EXPECT_FALSE(texture->IsReady());
  EXPECT_EQ(texture->Width(), 40);
  // Both are counted from their headers, before they are decoded: 40 * 30 * 4 = 4800 bytes each.
  EXPECT_EQ(Texture::BytesInUse() - before, 2u * 40 * 30 * 4);
  // The result is dropped at once, so FinishAll has to cope with a texture that is already gone.
  Texture::FromFile(AssetFile(png), "nobody waits for it");
  Texture::FinishAll();
  SetLogSink({});
  EXPECT_TRUE(texture->IsReady());
  EXPECT_EQ(texture->Read()->rgba[2], 3);
  EXPECT_EQ(broken->Read()->rgba[3], 0) << "clear";
  EXPECT_EQ(logged, "Unreadable picture: icons/bag");
}

TEST(Texture, IsPutAwayWhenManyAreInUseAndNobodyHasShownItForLong) {
  constexpr size_t kMostInUse = 192 << 20;
  const size_t before = Texture::BytesInUse();
  FrameLoop::Step(1 / 60.f);
  const std::string png = Filled(2048, 1024, {1, 2, 3, 255}).EncodePng();
  std::vector<std::shared_ptr<Texture>> textures;
  // One picture takes 2048 * 1024 * 4 bytes, or 8 MiB, so 24 of them come to exactly 192 MiB, and
  // anything else in use takes the sum over the limit.
  for (int i = 0; i < 24; ++i) textures.push_back(Texture::FromFile(AssetFile(png), "maps/town"));
  ASSERT_LE(Texture::BytesInUse(), kMostInUse) << "the last ones wait until they are wanted";
  for (const auto& texture : textures) texture->Want();
  Texture::FinishAll();
  ASSERT_GT(Texture::BytesInUse(), kMostInUse);
  // For a hundred frames just one texture is wanted, so it must stay while older ones give way.
  for (int i = 0; i < 100; ++i) {
    textures[3]->Want();
    FrameLoop::Step(1 / 60.f);
  }
  EXPECT_LE(Texture::BytesInUse(), kMostInUse);
  EXPECT_TRUE(textures[3]->IsReady());
  const auto away =
      std::ranges::find_if(textures, [](auto& texture) { return !texture->IsReady(); });
  ASSERT_NE(away, textures.end());

  (*away)->Want();
  // Wanting it again starts the full picture anew; until that is ready the small copy is drawn.
  EXPECT_TRUE((*away)->IsDrawable()) << "by its small copy";
  Texture::FinishAll();
  EXPECT_TRUE((*away)->IsReady());
  EXPECT_EQ((*away)->Read()->rgba[2], 3);

  // New ones take the place of old ones, not their own.
  std::string logged;
  SetLogSink([&](LogLevel, std::string_view text) { logged += text; });
  // These ask for another 32 MiB. FinishAll is not called this time: the frames alone have to
  // bring the last one in.
  for (int i = 0; i < 4; ++i) {
    textures.push_back(Texture::FromFile(AssetFile(png), "maps/harbour"));
    textures.back()->Want();
  }
  while (!textures.back()->IsReady()) FrameLoop::Step(1 / 60.f);
  SetLogSink({});
  EXPECT_EQ(logged, "");
  // The list holds the last references, so the count must fall back to where it began.
  textures.clear();
  EXPECT_EQ(Texture::BytesInUse(), before);
}

TEST(Canvas, DrawsWithinTheClipAndFollowsTheWindowsSize) {
  Window window("test", 200, 100);
  Canvas canvas;
  auto red = Texture::FromPixels(Filled(1, 1, {255, 0, 0, 255}));
  Mesh mesh;
  AddQuad(mesh, {{0, 0}, {100, 100}});
  DrawCall call;
  call.mesh = &mesh;
  call.texture = red.get();
  call.count = 4;
  call.clipped = true;
  // Covers 0 to 50 both ways from the middle, the upper right quarter of the quad, which itself
  // reaches from -50 to 50.
  call.clip = {{25, 25}, {50, 50}};

  // The view stays 200 by 100 while the window doubles, so the same points are found at doubled
  // pixels. Pixel (110, 40) is the point (10, 10) in the view.
  for (int scale : {1, 2}) {
    window.Resize(200 * scale, 100 * scale);
    canvas.Begin(window.Width(), window.Height(), {0, 0, 1, 1});
    canvas.Draw({call}, {{}, {200, 100}});
    Pixels seen = window.Read();
    ASSERT_EQ(seen.width, 200 * scale);
    EXPECT_EQ(ColorAt(seen, 110 * scale, 40 * scale), (std::array{255, 0, 0})) << "upper right";
    EXPECT_EQ(ColorAt(seen, 90 * scale, 40 * scale), (std::array{0, 0, 255})) << "clipped away";
    EXPECT_EQ(ColorAt(seen, 110 * scale, 60 * scale), (std::array{0, 0, 255})) << "clipped away";
    window.Present();
  }
  std::optional<Pixels> held = red->Read();
  ASSERT_TRUE(held);
  EXPECT_EQ(ColorAt(*held, 0, 0), (std::array{255, 0, 0}));
}

TEST(Canvas, FadesFromTheCoreToTheEdgeOfTheClip) {
  Window window("test", 200, 100);
  Canvas canvas;
  Mesh mesh;
  AddQuad(mesh, {{0, 0}, {200, 100}});
  DrawCall call;
  call.mesh = &mesh;
  call.texture = Texture::White().get();
  call.count = 4;
  call.clipped = true;
  call.clip = {{0, 0}, {200, 80}};
  // The clip covers rows 10 to 90 and the core rows 10 to 70, so there is no fade above and one of
  // 20 rows below.
  call.core = {{0, 10}, {200, 60}};
  canvas.Begin(window.Width(), window.Height(), {0, 0, 0, 1});
  canvas.Draw({call}, {{}, {200, 100}});
  const Pixels seen = window.Read();
  // The light falls with the square of the way out from the core. The middle of row 79 is 9.5 rows
  // out: 1 - (9.5 / 20)² = 0.774, and times 255 that is 197. Row 89 is 19.5 out, which leaves 13.
  const std::pair<int, int> brightness[] = {{9, 0},    {10, 255}, {69, 255},
                                            {79, 197}, {89, 13},  {90, 0}};
  for (auto [y, light] : brightness) EXPECT_NEAR(ColorAt(seen, 0, y)[0], light, 2) << y;
}

TEST(Window, CanBeOpenedAnyNumberOfTimes) {
  // Each window is closed before the next opens, so anything it failed to give back would add up.
  for (int i = 0; i < 300; ++i) ASSERT_NO_THROW(Window("test", 8, 8)) << i;
}

TEST(Window, ThatIsTooNarrowKeepsThePictureBetweenBands) {
  Window window("test", 200, 200);
  // The width must be at least twice the height, so a 200 by 200 window keeps a picture of 200 by
  // 100 between two bands of 50.
  window.SetNarrowest(2);
  EXPECT_EQ(window.Size(), (Vec2{200, 100}));
  // The margins count from the edge of the whole window. The bands already cover 50 on each side,
  // so 60 leaves 10 to take away and 40 leaves nothing: 100 - 10 = 90.
  window.safeMargins = [] { return Window::Margins{0, 60, 0, 40}; };
  EXPECT_EQ(window.SafeArea().size, (Vec2{200, 90}));

  Canvas canvas;
  Mesh mesh;
  AddQuad(mesh, {{0, 0}, {200, 200}});
  DrawCall call;
  call.mesh = &mesh;
  call.texture = Texture::White().get();
  call.count = 4;
  call.clipped = true;
  call.clip = {{50, 25}, {100, 50}};
  call.solid = true;
  call.tint.a = 0.5f;  // so that it is put together beside the window
  canvas.Begin(window.Width(), window.Height(), {0, 0, 1, 1}, window.Band());
  canvas.Draw({call}, {{}, {200, 100}});
  const Pixels seen = window.Read();
  ASSERT_EQ(seen.height, 100);
  // Half white over blue gives a red of about 128. The next two points lie just below and just
  // left of the clip.
  EXPECT_NEAR(ColorAt(seen, 110, 45)[0], 128, 1);
  EXPECT_EQ(ColorAt(seen, 110, 55), (std::array{0, 0, 255}));
  EXPECT_EQ(ColorAt(seen, 90, 45), (std::array{0, 0, 255}));
  // Without the limit Read covers the whole window again, and row 20 lies in the upper band, which
  // must be black.
  window.SetNarrowest(0);
  EXPECT_EQ(ColorAt(window.Read(), 100, 20), (std::array{0, 0, 0}));
  window.SetNarrowest(2);

  Input input;
  SDL_Event event{};
  event.type = SDL_MOUSEMOTION;
  event.motion.x = 110;
  // Row 60 of the window is row 10 of the picture, below a band of 50. The pointer is measured
  // from the picture's lower edge, so its y is 100 - 10 = 90.
  event.motion.y = 60;
  SDL_PushEvent(&event);
  ReadSystemEvents(input, window);
  input.BeginFrame();
  EXPECT_EQ(input.Pointer(), (Vec2{110, 90}));
}

TEST(Font, ShapesMixedScriptsWithEveryGlyphFound) {
  std::string text = "Lv 24 云海 ランタン 등불";
  const std::vector<ShapedGlyph>& glyphs = Font::Shape(text, true);
  float width = 0;
  for (const ShapedGlyph& glyph : glyphs) {
    // Glyph 0 is what a font shows for a character it lacks.
    EXPECT_NE(glyph.glyph, 0u) << "at byte " << glyph.byte;
    width += glyph.advance;
  }
  EXPECT_EQ(glyphs.size(), 16u);
  // Advances are in font sizes: the eight wide characters take about one each, the other eight
  // glyphs less.
  EXPECT_GT(width, 8);
  EXPECT_LT(width, 14);
}
}  // namespace
