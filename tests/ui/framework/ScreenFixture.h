// A screen of 1920 × 1080 with what ships with the program, a player for it, and pictures.
#pragma once

#include <gtest/gtest.h>

#include <optional>

#include "core/Ports.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/files/Files.h"
#include "engine/graphics/Window.h"
#include "engine/input/Input.h"
#include "engine/loop/FrameLoop.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Picture.h"

// Member initialisers run before the constructor's body, so root already exists when the
// InterfaceRoot is added to it. The log sink captures this, which is why the destructor takes it
// away first, while log is still there. The frame loop and the singletons are reset after each
// test, and the screen size is put back because Draw may have changed it.
class ScreenFixture : public ::testing::Test {
 protected:
  ScreenFixture() {
    BuiltInContent::OpenPackages();
    Painter::SetScreen({1920, 1080});
    SetLogSink([this](LogLevel, std::string_view text) { log += std::string(text) + "\n"; });
    root.Add<InterfaceRoot>();
  }
  ~ScreenFixture() override {
    SetLogSink({});
    FrameLoop::Reset();
    ResetSingletons();
    Painter::SetScreen({1920, 1080});
  }

  // A copy of a template of the package "interface", or of the one that is named: "screens/Cell".
  template <typename T>
  T& Open(std::string_view name) {
    // A name without a slash gets the package put in front: "UILoading" is loaded as
    // "interface/UILoading". A template that isn't found throws here, before it would be
    // dereferenced.
    const bool hasPackage = name.find('/') != name.npos;
    kept.push_back(LoadAsset<TemplateAsset>((hasPackage ? "" : "interface/") + std::string(name)));
    if (!kept.back()) throw std::runtime_error("There is no " + std::string(name));
    return *Object::Copy(kept.back()->Original(), &root).Get<T>();
  }
  // Packages that players download.
  void OpenServed(const std::string& name) {
    served.push_back(
        Package::OpenFile(name, BuiltInContent::Folder() + "/../served/android/" + name));
  }

  void Frames(int count = 1) {
    // Time comes from the count and not from a clock: 30 frames are half a second.
    for (int i = 0; i < count; ++i) FrameLoop::Step(1 / 60.f);
  }
  void Tap(const Object& object) {
    // Worked out once before the press, so the finger is lifted where it came down even if the
    // object has moved since.
    const Vec2 place = EventSystem::ScreenPlaceOf(object);
    Input::Main().Post({.kind = InputEvent::TouchDown, .finger = 1, .position = place});
    Frames(2);
    Input::Main().Post({.kind = InputEvent::TouchUp, .finger = 1, .position = place});
    Frames(2);
  }
  void PressBack() {
    Input::Main().Post({.kind = InputEvent::KeyDown, .key = Key::Back});
    Input::Main().Post({.kind = InputEvent::KeyUp, .key = Key::Back});
    Frames();
  }

  // Shows the window and the town behind what is tested.
  void Draw(int width = 1280) {
    window.emplace("test", width, 720);
    Painter::SetScreen(window->Size());
    Object& town = Object::Create("town", &root);
    town.SetSize({2400, 1080});
    town.Add<Panel>().depth = -1000;
    town.Add<Picture>().SetTexture(BuiltInContent::Load<Texture>("2D/title-middle"));
  }
  void SavePicture(const std::string& name) {
    // Eight steps let 0.8 seconds pass before the capture. Draw has to come first, since it is
    // what fills the optional window.
    for (int i = 0; i < 8; ++i) FrameLoop::Step(0.1f);
    Painter::ShowOn(&*window);
    WriteFile("pictures/" + name + ".png", Painter::Capture().EncodePng());
    Painter::ShowOn(nullptr);
  }

  std::string log;
  std::optional<Window> window;
  std::vector<std::shared_ptr<Package>> served;
  // Shared ownership keeps the templates loaded until the fixture goes.
  std::vector<std::shared_ptr<TemplateAsset>> kept;
  Object& root = Object::Create("root");
};
