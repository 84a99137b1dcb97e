/*
 * Checks what the painter draws, in which order and where, and how labels lay out their text. Many
 * tests need no window: each picture gets a texture of its own, and Drawn() turns the calls of
 * Painter::Build() back into names, while SeenQuads() gives their corners in the world. The others
 * open a small window, attach it with Painter::ShowOn and read pixels through Painter::Capture.
 * The painter keeps that window beyond the test body, so it has to be detached before the window
 * goes out of scope.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include <random>

#include "engine/graphics/Atlas.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/Window.h"
#include "engine/input/Input.h"
#include "engine/input/SystemEvents.h"
#include "engine/loop/FrameLoop.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Backdrop.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Renderer.h"
#include "engine/widgets/Sprite.h"

namespace {
std::shared_ptr<Texture> Plain(std::array<uint8_t, 4> color, int width = 1, int height = 1) {
  Pixels pixels(width, height);
  for (size_t i = 0; i < pixels.rgba.size(); ++i) pixels.rgba[i] = color[i % 4];
  return Texture::FromPixels(std::move(pixels));
}

// Not ready before FinishAll.
std::shared_ptr<Texture> FromFile() {
  return Texture::FromFile(AssetFile(Pixels(2, 2).EncodePng()), "picture");
}

// A renderer that is not a widget, for checking the order of both kinds. Its mesh is empty. The
// draw call points to the block's own mesh and texture without owning them, so the block has to
// outlive the list of calls.
class Block : public Renderer {
 public:
  std::shared_ptr<Texture> texture = Plain({1, 1, 1, 255});
  void AddDrawCalls(std::vector<DrawCall>& calls) override {
    DrawCall call;
    call.mesh = &mesh_;
    call.texture = texture.get();
    calls.push_back(call);
  }

 private:
  Mesh mesh_;
  FIELDS(Block, Renderer)
};
REGISTER_COMPONENT(Block);

class DrawingTest : public testing::Test {
 protected:
  void SetUp() override { root_->Add<InterfaceRoot>(); }
  void TearDown() override {
    FrameLoop::Reset();
    Painter::SetScreen({1920, 1080});
  }

  Picture& AddPicture(Object& parent, std::string name, int depth = 0) {
    Object& object = Object::Create(name, &parent);
    object.SetSize({10, 10});
    auto& picture = object.Add<Picture>();
    // Keeping each texture alive also keeps its address from being used again, which names_ relies
    // on as it is keyed by the bare pointer.
    textures_.push_back(Plain({1, 2, 3, 255}));
    names_[textures_.back().get()] = name;
    picture.SetTexture(textures_.back());
    picture.SetDepth(depth);
    return picture;
  }
  // The panel draws nothing itself; its child of the same name does, so a name in Drawn() stands
  // for the panel's first picture.
  Panel& AddPanel(std::string name, int order, int depth) {
    Object& object = Object::Create(name, root_);
    auto& panel = object.Add<Panel>();
    panel.sortingOrder = order;
    panel.depth = depth;
    AddPicture(object, name);
    return panel;
  }
  Block& AddBlock(std::string name, int order, float z) {
    Object& object = Object::Create(name, root_);
    object.SetPosition({0, 0, z});
    auto& block = object.Add<Block>();
    block.SetSortingOrder(order);
    names_[block.texture.get()] = name;
    return block;
  }
  // The names of what is drawn, first to last.
  std::string Drawn() {
    std::string names;
    for (const Scenery& scenery : Painter::Build()) {
      for (const DrawCall& call : scenery.calls) names += names_[call.texture] + " ";
    }
    return names;
  }

  Object* root_ = &Object::Create("root");
  std::map<const Texture*, std::string> names_;
  std::vector<std::shared_ptr<Texture>> textures_;
};

// Within order 1 the panels go by depth, 5 before 7, and the pictures of a panel by theirs, 0, 2,
// 3. The blocks of that order follow the panels, the one with the larger z first. The popup has
// depth 0 but order 2, so it comes last.
TEST_F(DrawingTest, GoesBySortingOrderThenPanelDepthThenWidgetDepth) {
  AddPanel("popup", 2, 0);
  Panel& screen = AddPanel("screen", 1, 5);
  Panel& header = AddPanel("header", 1, 7);
  AddBlock("behind", 1, 3);
  Block& hero = AddBlock("hero", 1, 1);
  Picture& above = AddPicture(screen.GetObject(), "above", 3);
  Picture& between = AddPicture(screen.GetObject(), "between", 2);
  EXPECT_EQ(Drawn(), "screen between above header behind hero popup ");

  // Whole screens are lifted while they are shown.
  screen.sortingOrder = 3;
  // The header's own order of 1 no longer counts, and it drops below everything that has one.
  header.useSortingOrder = false;
  hero.SetSortingOrder(4);
  between.SetDepth(4);
  EXPECT_EQ(Drawn(), "header behind popup screen above between hero ");

  above.GetObject().SetActive(false);
  hero.GetObject().Destroy();
  EXPECT_EQ(Drawn(), "header behind popup screen between ");
  above.GetObject().SetActive(true);
  EXPECT_EQ(Drawn(), "header behind popup screen above between ");
}

TEST_F(DrawingTest, AWidgetKeepsItsPictureUntilTheNextOneIsReady) {
  Picture& picture = AddPicture(*root_, "old");
  // Leaves the widget as the only owner of the old texture, so it has to hold on to it while the
  // next one loads.
  textures_.clear();
  EXPECT_EQ(Drawn(), "old ");
  const auto next = FromFile();
  names_[next.get()] = "next";
  picture.SetTexture(next);
  EXPECT_EQ(Drawn(), "old ");
  Texture::FinishAll();
  EXPECT_EQ(Drawn(), "next ");

  // Nobody remembers what was shown before it was hidden.
  const auto last = FromFile();
  names_[last.get()] = "last";
  // While the picture is hidden there is nothing to bridge, so the old texture must not flash up
  // when it returns. The new one is in the draw call although FinishAll has not run for it.
  picture.SetActive(false);
  picture.SetTexture(last);
  picture.SetActive(true);
  EXPECT_EQ(Drawn(), "last ");
}

TEST_F(DrawingTest, AnOpaqueBackdropHidesWhatLiesBelow) {
  AddPanel("hall", 0, 0);
  Panel& page = AddPanel("page", 1, 0);
  AddPanel("dialog", 2, 0);
  auto& picture = *page.GetObject().Find("page")->Get<Picture>();
  page.GetObject().Add<Backdrop>().picture = picture;
  EXPECT_EQ(Drawn(), "hall page dialog ") << "it is too small";
  // The picture now covers the whole 1920 x 1080 view, and its texture and panel are opaque, so
  // the hall can be skipped. At an alpha of 0.9 the hall shines through and has to be drawn again.
  picture.SetSize({4000, 2400});
  EXPECT_EQ(Drawn(), "page dialog ");
  page.alpha = 0.9f;
  EXPECT_EQ(Drawn(), "hall page dialog ") << "it fades in";
}

TEST_F(DrawingTest, PicturesThatHaveScrolledFarAwayAreLeftOut) {
  Panel& view = AddPanel("first", 0, 0);
  view.clipping = true;
  view.GetObject().SetSize({100, 100});
  Picture& second = AddPicture(view.GetObject(), "second", 1);
  // The view reaches 50 units from its middle. At 100 the picture is already outside but still in
  // the calls, while the one at 200 is left out, so there is a margin before anything is dropped.
  // Moving all by -200 puts the second at -100 and the third at 0.
  second.GetObject().SetPosition({100, 0});
  Picture& third = AddPicture(view.GetObject(), "third", 2);
  third.GetObject().SetPosition({200, 0});
  EXPECT_EQ(Drawn(), "first second ");
  for (Object* page : view.GetObject().Children()) {
    page->SetPosition(page->Position() - Vec3{200, 0, 0});
  }
  EXPECT_EQ(Drawn(), "second third ");
}

TEST_F(DrawingTest, CamerasDrawTheirLayersInTheirOrder) {
  AddPanel("interface", 0, 0);
  AddPanel("stage", 0, 1).GetObject().SetLayer(3);
  // The stage has the higher panel depth, so only the order of the cameras can put it first. Each
  // camera takes the layers whose bits are set in its mask.
  root_->Get<Camera>()->layers = 1 << 0;
  Object& object = Object::Create("camera");
  auto& camera = object.Add<Camera>();
  camera.layers = 1 << 3;
  camera.order = -1;
  EXPECT_EQ(Drawn(), "stage interface ");
  camera.SetEnabled(false);
  EXPECT_EQ(Drawn(), "interface ");

  Painter::SetScreen({2400, 1080});
  camera.SetEnabled(true);
  object.SetPosition({100, 0});
  Vec3 world = camera.ScreenToWorld({1200, 540});
  // The middle of the 2400 x 1080 screen is where the camera stands. At this height a pixel is one
  // unit and y goes up, so 540 units above the middle is the top row, 1080.
  EXPECT_EQ(world, (Vec3{100, 0, 0}));
  EXPECT_EQ(camera.WorldToScreen({100, 540}), (Vec2{1200, 1080}));
}

TEST_F(DrawingTest, RootFitsTheReferenceSize) {
  auto& root = *root_->Get<InterfaceRoot>();
  struct {
    bool width, height;
    Vec2 screen, seen;
  } cases[] = {{false, true, {2400, 1080}, {2400, 1080}},
               {false, true, {1280, 720}, {1920, 1080}},
               {true, false, {2400, 1080}, {1920, 864}},
               {true, true, {2400, 1080}, {2400, 1080}},
               {true, true, {1024, 768}, {1920, 1440}}};
  // The side that is fitted gets its reference length, 1920 or 1080, and the other follows the
  // screen's shape: 2400 x 1080 fitted by width is 1080 * 1920 / 2400 = 864 high. With both set
  // neither may fall short, so 1024 x 768 becomes 1920 x 1440. The area given to SetScreen is 200
  // pixels narrower than the screen and scales alike: 1280 pixels leave 1920 * 1080 / 1280 = 1620
  // units.
  for (const auto& [width, height, screen, seen] : cases) {
    root.fitWidth = width;
    root.fitHeight = height;
    Painter::SetScreen(screen, {screen * 0.5f, {screen.x - 200, screen.y}});
    EXPECT_NEAR(root_->Size().x, seen.x, 0.01f);
    EXPECT_NEAR(root_->Size().y, seen.y, 0.01f);
    EXPECT_NEAR(root.SafeArea().size.x, seen.x * (screen.x - 200) / screen.x, 0.01f);
  }
}

struct SeenQuad {
  const Texture* texture;
  std::array<float, 8> corners;
  uint32_t color;
};

// Everything that is visible, in the world, whichever mesh it comes from.
std::vector<SeenQuad> SeenQuads() {
  std::vector<SeenQuad> seen;
  for (const Scenery& scenery : Painter::Build()) {
    for (const DrawCall& call : scenery.calls) {
      // Four vertices make a quad, and first and count are in vertices. A quad whose opposite
      // corners coincide has no area; such quads may remain in a kept mesh but not in a fresh one,
      // so they are left out of the comparison.
      for (uint32_t i = call.first; i < call.first + call.count; i += 4) {
        const Vertex* corner = &call.mesh->vertices[i];
        if (corner[0].at == corner[2].at) continue;
        SeenQuad quad{call.texture, {}, corner->color};
        for (size_t c = 0; c < 4; ++c) {
          Vec3 at = call.place.Point({corner[c].at.x, corner[c].at.y});
          quad.corners[c * 2] = at.x;
          quad.corners[c * 2 + 1] = at.y;
        }
        seen.push_back(quad);
      }
    }
  }
  return seen;
}

// Only what changed is written anew; the outcome has to be what a fresh start gives.
TEST_F(DrawingTest, KeepsUpWithWhateverChanges) {
  // A fixed seed makes a failing round come back the same way on the next run.
  std::mt19937 random(7);
  auto pick = [&](size_t count) { return static_cast<size_t>(random() % count); };
  // References instead of pointers, because one of the changes destroys objects. Get() then gives
  // null, and the rounds below pass over that entry.
  std::vector<Ref<Object>> objects;
  for (int i = 0; i < 3; ++i) objects.push_back(AddPanel("panel", i % 2, i).GetObject());
  for (int i = 0; i < 60; ++i) {
    Object& object = Object::Create("widget", objects[pick(objects.size())].Get());
    object.SetSize({20, 20});
    if (i % 3 == 0) {
      object.Add<Label>().SetText("abc");
    } else {
      object.Add<Picture>().SetTexture(Plain({9, 9, 9, 255}));
    }
    objects.push_back(object);
  }
  auto number = [&] { return static_cast<float>(pick(400)) - 200; };
  std::vector<std::function<void(Object&)>> changes = {
      [&](Object& object) { object.SetPosition({number(), number()}); },
      [&](Object& object) { object.SetRotation({0, 0, number()}); },
      [&](Object& object) { object.SetScale({1.5f, 0.5f, 1}); },
      [&](Object& object) { object.SetSize({number() + 210, 30}); },
      [&](Object& object) { object.SetActive(pick(4) != 0); },
      [&](Object& object) { object.SetParent(objects[pick(objects.size())].Get()); },
      [&](Object& object) {
        if (auto* widget = object.Get<Widget>()) widget->SetDepth(static_cast<int>(pick(5)));
      },
      [&](Object& object) {
        if (auto* widget = object.Get<Widget>()) widget->SetAlpha(number() / 500 + 0.5f);
      },
      [&](Object& object) {
        if (auto* panel = object.Get<Panel>()) panel->SetEnabled(pick(4) != 0);
      },
      [&](Object& object) {
        if (auto* label = object.Get<Label>()) label->SetText(std::string(pick(30), 'x'));
      },
      [&](Object& object) {
        if (auto* picture = object.Get<Picture>()) picture->SetTexture(Plain({7, 7, 7, 255}));
      },
      [&](Object& object) {
        if (pick(100) == 0) object.Destroy();
      },
  };
  size_t compared = 0;
  for (int round = 0; round < 400; ++round) {
    for (size_t i = pick(6); i > 0; --i) {
      if (Object* object = objects[pick(objects.size())].Get())
        changes[pick(changes.size())](*object);
    }
    std::vector<SeenQuad> kept = SeenQuads();
    if (round % 10 == 0) FrameLoop::Step(0.016f);
    // Switching the root off and on makes the painter write everything anew. The kept picture has
    // to be taken before that, or both sides would be fresh. Only each tenth round steps a frame,
    // so the kept meshes must be right without one.
    root_->SetActive(false);
    root_->SetActive(true);
    std::vector<SeenQuad> fresh = SeenQuads();
    ASSERT_EQ(kept.size(), fresh.size()) << "round " << round;
    compared += kept.size();
    for (size_t i = 0; i < kept.size(); ++i) {
      ASSERT_EQ(kept[i].texture, fresh[i].texture) << "round " << round << " quad " << i;
      ASSERT_EQ(kept[i].color, fresh[i].color) << "round " << round << " quad " << i;
      for (size_t c = 0; c < 8; ++c) {
        ASSERT_NEAR(kept[i].corners[c], fresh[i].corners[c], 0.6f)
            << "round " << round << " quad " << i;
      }
    }
  }
  // Guards against a run that compares next to nothing, for instance because the root's content
  // has vanished.
  EXPECT_GT(compared, 5000u);
}

TEST_F(DrawingTest, PanelsClipAndFadeWhatIsBelow) {
  Window window("test", 192, 108);
  Painter::ShowOn(&window);
  Object& outer = Object::Create("outer", root_);
  outer.SetSize({1000, 1000});
  auto& panel = outer.Add<Panel>();
  panel.clipping = true;
  Object& inner = Object::Create("inner", &outer);
  inner.SetSize({2000, 400});
  auto& list = inner.Add<Panel>();
  list.clipping = true;
  list.depth = 1;
  Object& white = Object::Create("white", &inner);
  white.SetSize({2000, 2000});
  white.Add<Picture>().SetTexture(Texture::White());

  // A pixel stands for ten units, with (96, 54) in the middle. x = 40 is 560 units to the left,
  // beyond the outer panel's 500. y = 20 is 340 units up, within the outer panel but beyond the
  // inner one's 200.
  auto brightness = [&](int x, int y) { return static_cast<int>(*Painter::Capture().At(x, y)); };
  EXPECT_EQ(brightness(96, 54), 255);
  EXPECT_EQ(brightness(40, 54), 0) << "cut off by the outer panel";
  EXPECT_EQ(brightness(96, 20), 0) << "cut off by the inner panel";
  panel.alpha = 0.5f;
  EXPECT_NEAR(brightness(96, 54), 128, 2);

  int told = 0;
  list.onClipMove = [&](Panel&) { ++told; };
  // The inner window now spans 100 to 500 upwards, so 340 is in it and the middle is not. Setting
  // the same offset again is no move and is not told.
  list.SetClipOffset({0, 300});
  list.SetClipOffset({0, 300});
  EXPECT_EQ(told, 1);
  EXPECT_NEAR(brightness(96, 20), 128, 2) << "the window moved upwards";
  EXPECT_EQ(brightness(96, 54), 0);
  Painter::ShowOn(nullptr);
}

TEST_F(DrawingTest, SpritesStretchFillAndFlip) {
  Window window("test", 192, 108);
  Painter::ShowOn(&window);
  auto atlas = std::make_shared<Atlas>();
  Pixels pixels(30, 30);
  for (int y = 0; y < 30; ++y) {
    for (int x = 0; x < 30; ++x) {
      // Red left edge, green upper edge, blue inside.
      uint8_t* p = pixels.At(x, y);
      p[0] = x < 10 ? 255 : 0;
      p[1] = y < 10 ? 255 : 0;
      p[2] = x >= 10 && y >= 10 ? 255 : 0;
      p[3] = 255;
    }
  }
  atlas->texture = Texture::FromPixels(std::move(pixels));
  // The margins are 10 pixels on the left and above, none on the right and below. Drawn at 1000 x
  // 1000 they stay 10 units wide, which is one pixel of the window; stretched with the rest, red
  // would reach a third of the way in.
  atlas->sprites["frame"] = {{0, 0, 30, 30}, {10, 10, 0, 0}};
  Object& object = Object::Create("frame", root_);
  object.SetSize({1000, 1000});
  auto& sprite = object.Add<Sprite>();
  sprite.SetAtlas(atlas);
  sprite.SetSpriteName("nothing");
  EXPECT_FALSE(sprite.IsValid());
  EXPECT_TRUE(SeenQuads().empty());
  sprite.SetSpriteName("frame");
  EXPECT_EQ(sprite.PixelSize(), (Vec2{30, 30}));

  // Places in interface units from the middle; what is seen there as r, g, b or "-".
  auto seen = [&](std::vector<Vec2> places) {
    Pixels picture = Painter::Capture();
    std::string letters;
    for (Vec2 place : places) {
      const uint8_t* p =
          picture.At(static_cast<int>(96 + place.x / 10), static_cast<int>(54 - place.y / 10));
      letters += p[0] > 200 ? 'r' : p[1] > 200 ? 'g' : p[2] > 200 ? 'b' : '-';
    }
    return letters;
  };
  // The third and fourth places lie 30 units from the edges, past margins of 10, so blue there
  // shows that the margins were not stretched. Flipping sideways swaps the first and the last
  // place only.
  std::vector<Vec2> edges{{-496, 0}, {0, 496}, {470, -470}, {-470, 470}, {496, 0}};
  EXPECT_EQ(seen(edges), "rgbbb") << "margins keep their size";
  sprite.SetFlip(true, false);
  EXPECT_EQ(seen(edges), "bgbbr");
  sprite.SetFlip(false, false);

  // One place in each quarter, clockwise from the upper right. Around fills from the top in that
  // order, so 0.25 shows the first and 0.75 the first three; reversed, a half covers the two on
  // the left. Rightwards at a half shows the same two.
  std::vector<Vec2> quarters{{200, 300}, {200, -300}, {-200, -300}, {-200, 300}};
  struct {
    FillStyle fill;
    bool reversed;
    float amount;
    const char* seen;
  } cases[] = {
      {FillStyle::Around, false, 0.25f, "b---"},   {FillStyle::Around, false, 0.75f, "bbb-"},
      {FillStyle::Around, true, 0.5f, "--bb"},     {FillStyle::Rightwards, false, 0.5f, "--bb"},
      {FillStyle::Rightwards, true, 0.5f, "bb--"}, {FillStyle::Upwards, false, 0.5f, "-bb-"},
      {FillStyle::Upwards, false, 0, "----"},      {FillStyle::Around, false, 1, "bbbb"}};
  for (const auto& [fill, reversed, amount, expected] : cases) {
    sprite.SetFill(fill);
    sprite.SetFillReversed(reversed);
    sprite.SetFillAmount(amount);
    EXPECT_EQ(seen(quarters), expected) << static_cast<int>(fill) << reversed << amount;
  }
  Painter::ShowOn(nullptr);
}

// A row that has a picture, and then none; the list around it stays.
TEST_F(DrawingTest, APanelOutlivesThePicturesThatItHasShown) {
  AddPanel("list", 1, 0);
  Picture& row = AddPicture(*root_->Find("list"), "row", 1);
  auto& sprite = Object::Create("badge", root_->Find("list")).Add<Sprite>();
  // Each round replaces the atlas, and with it goes the last owner of the previous texture.
  // Drawing in between gives the panel a chance to remember a texture that then disappears; from
  // the second round on the sprite has no picture at all.
  for (int i = 0; i < 3; ++i) {
    auto atlas = std::make_shared<Atlas>();
    atlas->texture = Plain({4, 5, 6, 255});
    atlas->sprites["badge"] = {{0, 0, 1, 1}};
    sprite.SetAtlas(std::move(atlas));
    sprite.SetSpriteName(i == 0 ? "badge" : "none");
    Drawn();
  }
  const std::weak_ptr<Texture> shown = textures_.back();
  EXPECT_EQ(Drawn(), "list row ");
  row.SetTexture(nullptr);
  textures_.clear();
  EXPECT_EQ(Drawn(), "list ");
  // After the row lost its texture and the fixture let go of it, nobody else may hold it, so the
  // panel must not keep what it showed before.
  EXPECT_TRUE(shown.expired());
}

TEST_F(DrawingTest, NothingIsDrawnWhereNobodySeesIt) {
  Window window("test", 192, 108);
  Painter::ShowOn(&window);
  Object& object = Object::Create("eye", root_);
  auto& camera = object.Add<Camera>();
  camera.targetTexture = std::make_shared<RenderTexture>(4, 4);
  camera.background = {1, 0, 0, 1};
  // The eye's camera clears its target to red whenever it draws, so a red value of 0 shows that
  // the step left it out while the window was hidden.
  SDL_HideWindow(window.Handle());
  FrameLoop::Step(0.1f);
  EXPECT_EQ(*camera.targetTexture->Read()->At(0, 0), 0);
  SDL_ShowWindow(window.Handle());
  FrameLoop::Step(0.1f);
  EXPECT_EQ(*camera.targetTexture->Read()->At(0, 0), 255);
  Painter::ShowOn(nullptr);
}

// As phones lose it at a switch of programs.
TEST_F(DrawingTest, EverythingComesBackAfterALostContext) {
  Window window("test", 192, 108);
  Painter::ShowOn(&window);
  auto place = [&](Object& object, float x) {
    object.SetSize({300, 600});
    object.SetPosition({x, 0});
  };
  Pixels blue(64, 64);
  for (size_t i = 0; i < blue.rgba.size(); ++i) blue.rgba[i] = i % 4 < 2 ? 0 : 255;
  auto video = std::make_shared<RenderTexture>(64, 64);
  Pixels frame = blue;
  // A copy is handed in because Swap trades pixels with its argument, and blue is still needed
  // below.
  video->Swap(frame);
  auto cleared = std::make_shared<RenderTexture>(8, 8);
  cleared->Clear({0, 1, 0, 1});
  // One texture for each way that content comes about: decoded from a file, given as pixels,
  // swapped in as a frame, and cleared on the graphics card. The outlined label adds the letters,
  // which have to be drawn again as well.
  const std::shared_ptr<Texture> textures[] = {
      Texture::FromFile(AssetFile(blue.EncodePng()), "picture"), Plain({255, 0, 0, 255}), video,
      cleared};
  float x = -750;
  for (const auto& texture : textures) {
    auto& picture = AddPicture(*root_, "picture");
    picture.SetTexture(texture);
    place(picture.GetObject(), x += 250);
  }
  auto& label = Object::Create("label", root_).Add<Label>();
  label.SetText("Ninebells");
  label.SetFontSize(120);
  label.SetShader(Shader("outline", {1, 1, 1, 1}, 4));
  place(label.GetObject(), 600);
  Texture::FinishAll();
  FrameLoop::Step(0.1f);
  const Pixels before = Painter::Capture();

  // Everything that lived in the old context is gone. The new one has to be current before the
  // reset event is read, as the textures are made again in it. The comparison is byte for byte.
  SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
  SDL_GL_CreateContext(window.Handle());
  SDL_Event event{.type = SDL_RENDER_DEVICE_RESET};
  SDL_PushEvent(&event);
  Input input;
  ReadSystemEvents(input, window);
  FrameLoop::Step(0.1f);
  EXPECT_EQ(Painter::Capture().rgba, before.rgba);
  Painter::ShowOn(nullptr);
}

class LabelTest : public DrawingTest {
 protected:
  Label& AddLabel(Vec2 size, Overflow overflow) {
    Object& object = Object::Create("label", root_);
    object.SetSize(size);
    auto& label = object.Add<Label>();
    label.SetOverflow(overflow);
    label.SetAlign(TextAlign::Left);
    return label;
  }
  // The text as it stands, a line each.
  static std::vector<std::string> Lines(const Label& label) {
    std::vector<std::string> lines;
    const TextLayout& layout = label.Layout();
    const std::vector<TextLayout::Glyph>& glyphs = layout.Glyphs();
    for (const TextLayout::Line& line : layout.Lines()) {
      std::string& letters = lines.emplace_back();
      // A glyph tells where its letter starts, so the letter ends where the next glyph starts, or
      // at the end of the text for the last one. Copying whole byte ranges keeps UTF-8 letters in
      // one piece.
      for (size_t i = line.first; i < line.last; ++i) {
        size_t end = i + 1 < glyphs.size() ? glyphs[i + 1].byte : layout.Text().letters.size();
        letters += layout.Text().letters.substr(glyphs[i].byte, end - glyphs[i].byte);
      }
    }
    return lines;
  }
};

TEST_F(LabelTest, BreaksLinesAsReadersExpect) {
  // At the default size of 34, ten full-width letters fill 340 units. In the third text the tenth
  // is え and a comma would have to start the next line, so え goes down with it. An empty start
  // fits any line, which leaves the count to check. A Latin word, or a letter after one, may stand
  // alone at the end.
  Label& label = AddLabel({340, 0}, Overflow::Wrap);
  struct {
    std::string text;
    std::vector<std::string> starts;
  } cases[] = {
      {"Lanterns burn while the harbour sleeps", {"Lanterns", "the"}},
      {"one\n\ntwo\n", {"one", "", "two", ""}},
      {"港の町には夕暮れがえ、長く続く", {"港", "え、長"}},
      // No letter stands alone on the last line, whatever marks follow it.
      {"港の町には夕暮れが来る", {"港", "来る"}},
      {"港の町には夕暮れが来る。\n灯る", {"港", "来る。", "灯る"}},
      {"港の町には夕暮れがきゃく", {"港", "きゃく"}},
      {"港の町には夕暮れに12分", {"港", "12分"}},
      {"港の町にはLanterns灯", {"港", "灯"}},
      {"Lanterns burn all day I", {"Lanterns", "I"}},
      {"Unbreakableunbreakableunbreakable", {"Unbreakable", ""}},
  };
  for (const auto& [text, starts] : cases) {
    label.SetText(text);
    std::vector<std::string> lines = Lines(label);
    ASSERT_EQ(lines.size(), starts.size()) << text;
    for (size_t i = 0; i < lines.size(); ++i) {
      EXPECT_TRUE(lines[i].starts_with(starts[i])) << "\"" << lines[i] << "\" in " << text;
    }
    EXPECT_FLOAT_EQ(label.Size().y, label.PrintedSize().y);
    EXPECT_LE(label.PrintedSize().x, 340);
  }
  label.SetText("Lanterns burn while the harbour sleeps");
  label.SetSize({170, 0});
  EXPECT_GT(label.Area().size.y, 3 * label.Layout().Style().LinePitch());
}

TEST_F(LabelTest, LettersStayWhileATextIsTyped) {
  Label& label = AddLabel({340, 0}, Overflow::Wrap);
  label.SetAlign(TextAlign::Center);
  for (const std::string text :
       {"Lanterns burn while the harbour sleeps", "港の町には夕暮れが来る"}) {
    label.SetText(text);
    const std::vector<TextLayout::Glyph> whole = label.Layout().Glyphs();
    const float height = label.Size().y;
    for (size_t end = 1; end < text.size(); ++end) {
      // Bytes of the form 10xxxxxx continue a UTF-8 letter, so the text is cut only where a letter
      // starts.
      if ((text[end] & 0xC0) == 0x80) continue;
      // The second part is laid out but not shown. Without it a centred line would shift with each
      // letter, and a word would start on one line and jump to the next once it grew too long.
      label.SetText(text.substr(0, end), text.substr(end));
      std::string shown;
      for (const std::string& line : Lines(label)) shown += line;
      ASSERT_EQ(shown, text.substr(0, end));
      for (const TextLayout::Line& line : label.Layout().Lines()) {
        for (size_t i = line.first; i < line.last; ++i) {
          ASSERT_EQ(label.Layout().Glyphs()[i].at, whole[i].at) << shown;
        }
      }
      EXPECT_LE(label.Size().y, height);
    }
  }
}

TEST_F(LabelTest, FitsItsPlace) {
  std::string text = "This is far too long for its place";
  Label& shrunk = AddLabel({300, 50}, Overflow::Shrink);
  shrunk.SetMaxLines(1);
  shrunk.SetText(text);
  EXPECT_LE(shrunk.PrintedSize().x, 300);
  EXPECT_GT(shrunk.PrintedSize().x, 270);
  EXPECT_LT(shrunk.Layout().Style().size, 34);
  // Shrinking starts from the size that was set, not from the last result, so the letters grow
  // back when there is room.
  shrunk.SetSize({1000, 50});
  EXPECT_EQ(shrunk.Layout().Style().size, 34);

  Label& cut = AddLabel({300, 50}, Overflow::Clamp);
  cut.SetText(text);
  EXPECT_TRUE(cut.Layout().IsCut());
  EXPECT_LE(cut.PrintedSize().x, 300);

  Label& free = AddLabel({}, Overflow::Resize);
  free.SetText(text);
  EXPECT_EQ(free.Size(), free.PrintedSize());
  EXPECT_EQ(free.LineCount(), 1);
}

TEST_F(LabelTest, UnderstandsMarks) {
  auto icon = Plain({5, 5, 5, 255}, 20, 10);
  // The lookup is shared by all texts and refers to the local icon, so it has to be cleared before
  // this test ends. An empty result leaves the token in the text, as with <6001>.
  RichText::SetPictureLookup([&](std::string_view token) -> std::optional<TextPicture> {
    if (token != "5001") return {};
    return TextPicture{icon, {0, 0}, {20, 10}};
  });
  struct {
    std::string text, letters;
    size_t pictures, links;
  } cases[] = {{"[FF0000]red[-] [b]bold[/b]", "red bold", 0, 0},
               {"[x] [ [] [12] a]", "[x] [ [] [12] a]", 0, 0},
               {"cost <5001> 20 <6001> 1 < 2", "cost  20 <6001> 1 < 2", 1, 0},
               {"see [url=https://example.org/a?b=1]here[/url].", "see here.", 0, 1},
               {"[-][-][/b]open [FF0000", "open [FF0000", 0, 0}};
  // A mark that is understood disappears from the letters, and so do closing marks with nothing
  // open. What is not a mark stays as typed, including a colour that lacks its bracket. A picture
  // leaves no letter, hence the two spaces after "cost".
  for (const auto& [text, letters, pictures, links] : cases) {
    RichText rich = RichText::Parse(text);
    EXPECT_EQ(rich.letters, letters);
    EXPECT_EQ(rich.pictures.size(), pictures) << text;
    EXPECT_EQ(rich.links.size(), links) << text;
  }

  Label& label = AddLabel({}, Overflow::Resize);
  label.SetText("[url=shop]here[/url] or there");
  label.GetObject().SetPosition({500, 0});
  // The label sits with its middle at 500 and is as wide as its text, so 20 units in from the left
  // is within "here" and 20 in from the right within "there". 60 units up is off the line
  // altogether.
  float left = 500 - label.Size().x / 2;
  EXPECT_EQ(label.LinkAt({left + 20, 0}), "shop");
  EXPECT_EQ(label.LinkAt({500 + label.Size().x / 2 - 20, 0}), "");
  EXPECT_EQ(label.LinkAt({left + 20, 60}), "");
  label.SetPlain(true);
  EXPECT_EQ(label.LinkAt({left + 20, 0}), "");
  EXPECT_EQ(label.Layout().Text().letters, "[url=shop]here[/url] or there");
  RichText::SetPictureLookup({});
}
}  // namespace
