// When the screen is drawn anew.
#include <gtest/gtest.h>

#include <functional>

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
class ScreenTest : public testing::Test {
 protected:
  void SetUp() override { root_->Add<InterfaceRoot>(); }
  void TearDown() override {
    FrameLoop::Reset();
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
  auto isNew = [&] { return shown.Take(Painter::Build()); };
  EXPECT_TRUE(isNew());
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
      {"the next frame of a video", [&] {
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
  Painter::ShowOn(nullptr);
}
}  // namespace
