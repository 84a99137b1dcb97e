// A list of 400 × 500 in the middle of the screen, still hidden, and a player for it.
#pragma once

#include <gtest/gtest.h>

#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/input/Input.h"
#include "engine/loop/FrameLoop.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

// The objects at the end are made before the constructor's body runs, in the order in which they
// are declared. Each needs the one before it: the list its screen, the panel and the view their
// holder.
class ListFixture : public ::testing::Test {
 protected:
  ListFixture() {
    Painter::SetScreen({1920, 1080});
    Object::Create("root").Add<InterfaceRoot>();
    SetLogSink([this](LogLevel, std::string_view text) { log += std::string(text) + "\n"; });
    // Hidden, so that a test can finish its settings before the list comes to life.
    screen.SetActive(false);
    panel.clipping = true;
  }
  ~ListFixture() override {
    // The sink writes to `log` of this fixture, so it goes first, before anything can report while
    // the rest is taken down.
    SetLogSink({});
    FrameLoop::Reset();
    ResetSingletons();
  }

  static Object& Make(std::string_view name, Object& parent, Vec2 size = {}) {
    Object& object = Object::Create(name, &parent);
    object.SetSize(size);
    return object;
  }

  void Frames(int count = 1) {
    for (int i = 0; i < count; ++i) FrameLoop::Step(1 / 60.f);
  }
  void Post(InputEvent::Kind kind, Vec2 at) {
    // Tests count from the middle of the screen, input from a corner: half of 1920 × 1080 lies
    // between. Each event gets a frame of its own.
    Input::Main().Post({.kind = kind, .finger = 1, .position = at + Vec2{960, 540}});
    Frames();
  }
  void Drag(Vec2 from, Vec2 to) {
    Post(InputEvent::TouchDown, from);
    // Four even steps, so that the finger passes the places between instead of leaping to the end.
    for (int i = 1; i <= 4; ++i) {
      Post(InputEvent::TouchMove, from + (to - from) * (static_cast<float>(i) / 4));
    }
    Post(InputEvent::TouchUp, to);
  }

  std::string log;
  Object& screen = Object::Create("screen");
  Object& holder = Make("scroll", screen, {400, 500});
  Panel& panel = holder.Add<Panel>();
  ScrollView& view = holder.Add<ScrollView>();
};
