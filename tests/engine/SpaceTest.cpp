// Cameras in perspective, cameras that draw into textures, and models.
#include <gtest/gtest.h>

#include <array>
#include <memory>

#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Window.h"
#include "engine/loop/FrameLoop.h"
#include "engine/models/MeshRenderer.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Picture.h"

namespace {
using Rgb = std::array<int, 3>;
constexpr Color kRed{1, 0, 0}, kGreen{0, 1, 0}, kBlue{0, 0, 1};
// The corners lie at -1 and 1, so an object's scale is half the side of its wall. White corners
// leave the material's colour as it is. The text stops before the pieces, and Square adds them and
// the closing brace.
constexpr const char* kSquare = R"({"points": [-1,-1,0, 1,-1,0, 1,1,0, -1,1,0],
  "uv": [0,0, 0,0, 0,0, 0,0], "colors": [1,1,1,1, 1,1,1,1, 1,1,1,1, 1,1,1,1], "pieces": )";

std::shared_ptr<MeshData> Square(const char* pieces = "[[0,1,2, 0,2,3]]") {
  return MeshData::FromAsset({.data = std::string(kSquare) + pieces + "}"});
}

class SpaceTest : public testing::Test {
 protected:
  SpaceTest() {
    Painter::ShowOn(&window_);
    camera_.size = 100;
  }
  // The painter must let go of the window before the member is destroyed, which happens after this
  // body. The screen size is shared too and is set back for later tests.
  ~SpaceTest() override {
    FrameLoop::Reset();
    Painter::ShowOn(nullptr);
    Painter::SetScreen({1920, 1080});
  }

  static Object& AddWall(Vec3 at, float half, Color color) {
    Object& object = Object::Create("wall");
    object.SetPosition(at);
    object.SetScale({half, half, half});
    auto& renderer = object.Add<MeshRenderer>();
    renderer.mesh = Square();
    renderer.materials = {{.color = color}};
    return object;
  }
  static Picture& AddPicture(Vec3 at, Vec2 size, std::shared_ptr<Texture> texture) {
    Object& object = Object::Create("picture");
    object.SetPosition(at);
    object.SetSize(size);
    auto& picture = object.Add<Picture>();
    picture.SetTexture(std::move(texture));
    return picture;
  }
  // From the middle of the screen, upwards.
  static Rgb SeenAt(int x, int y) {
    // Rows count from the top, so y is subtracted: (20, 20) is pixel (120, 30) of the 200 by 100
    // window.
    const Pixels seen = Painter::Capture();
    const uint8_t* p = seen.At(100 + x, 50 - y);
    return {p[0], p[1], p[2]};
  }

  Window window_{"test", 200, 100};
  Camera& camera_ = Object::Create("camera").Add<Camera>();
};

TEST_F(SpaceTest, ACameraDrawsIntoATextureThatAPictureShowsUpright) {
  for (int samples : {1, 2}) {
    auto texture =
        std::make_shared<RenderTexture>(40, 40, RenderTextureOptions{.samples = samples});
    auto& other = Object::Create("other").Add<Camera>();
    // Far off to the side, so that camera_ does not see what is meant only for the texture.
    other.GetObject().SetPosition({5000, 0});
    other.order = 1;
    other.targetTexture = texture;
    other.background = kBlue;
    Panel& panel = AddPicture({5000, 0}, {1080, 1080}, Texture::White()).GetObject().Add<Panel>();
    panel.clipping = true;
    // Centred on (270, 270) and 540 wide, this leaves only the upper right quarter white. The rest
    // shows the blue background, so a picture turned over or mirrored would fail one of the
    // checks.
    panel.clipArea = {{270, 270}, {540, 540}};
    AddPicture({}, {80, 80}, texture);

    EXPECT_EQ(SeenAt(20, 20), (Rgb{255, 255, 255}));
    EXPECT_EQ(SeenAt(20, -20), (Rgb{0, 0, 255}));
    EXPECT_EQ(SeenAt(-20, 20), (Rgb{0, 0, 255}));
    EXPECT_EQ(Camera::ForLayer(0), &camera_) << "touches do not go through it";

    other.GetObject().Destroy();
    // With its camera destroyed nothing draws over the texture, so the picture must show the
    // cleared colour.
    texture->Clear(kGreen);
    EXPECT_EQ(SeenAt(20, 20), (Rgb{0, 255, 0}));
  }
}

TEST_F(SpaceTest, InPerspectiveWhatIsFartherIsSmallerAndHidden) {
  // At 90 degrees half the view's height equals the distance, and that half is 50 pixels. The red
  // wall reaches 2 / 10 * 50 = 10 pixels from the middle, the picture 6 / 15 * 50 = 20, and the
  // green wall 16 / 20 * 50 = 40. The probes at 8, 15, 30 and 45 fall between these edges. The
  // blue wall is behind the camera and must not appear.
  camera_.fieldOfView = 90;
  // The nearest wall gets the lowest sorting order, so that it is depth that must keep it in
  // front.
  AddWall({0, 0, 10}, 2, kRed).Get<MeshRenderer>()->SetSortingOrder(-1);
  AddWall({0, 0, 20}, 16, kGreen);
  AddPicture({0, 0, 15}, {12, 12}, Texture::White());
  AddWall({0, 0, -5}, 100, kBlue);

  EXPECT_EQ(SeenAt(8, 0), (Rgb{255, 0, 0}));
  EXPECT_EQ(SeenAt(15, 0), (Rgb{255, 255, 255}));
  EXPECT_EQ(SeenAt(30, 0), (Rgb{0, 255, 0}));
  EXPECT_EQ(SeenAt(45, 0), (Rgb{0, 0, 0}));

  MeshRenderer::SetAmbientLight({0.2f, 1, 1, 0.2f});
  // The light scales the red: 255 * 0.2 = 51.
  EXPECT_EQ(SeenAt(8, 0), (Rgb{51, 0, 0}));
  // The ambient light is static and would otherwise darken later tests.
  MeshRenderer::SetAmbientLight({});
}

TEST_F(SpaceTest, ATurnedCameraFindsPointsWhereItDrawsThem) {
  EXPECT_EQ(Camera::Main(), nullptr);
  camera_.GetObject().SetTag(Camera::kMainTag);
  EXPECT_EQ(Camera::Main(), &camera_);
  camera_.fieldOfView = 90;
  camera_.GetObject().SetRotation({0, 90, 0});
  EXPECT_NEAR(camera_.Forward().x, 1, 1e-5);

  // The camera looks along x, so the point is 10 away, 6 to the right and 4 up. That makes 30 and
  // 20 pixels from the middle (100, 50), hence (130, 70) with y counted upwards.
  const Vec3 point{10, 4, -6};
  AddWall(point, 1, kRed).SetRotation({0, 90, 0});
  EXPECT_LT((camera_.WorldToScreen(point) - Vec2{130, 70}).Length(), 0.01);
  EXPECT_LT((camera_.ScreenToWorld({130, 70}, 10) - point).Length(), 0.01);
  EXPECT_EQ(SeenAt(30, 20), (Rgb{255, 0, 0}));
}

TEST(MeshData, WithCornersThatItLacksIsDamaged) {
  // In turn: a corner past the last one, a negative corner, too few corners for a triangle, and
  // JSON that breaks off.
  for (const char* pieces : {"[[0,1,4]]", "[[0,1,-1]]", "[[0,1]]", "[[0,1,2"}) {
    EXPECT_FALSE(Square(pieces)) << pieces;
  }
}
}  // namespace
