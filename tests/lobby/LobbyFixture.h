// A lobby with nothing in it but what a test puts there, and the screens that the game brings.
#pragma once

#include "core/scenes/AndroidBackManager.h"
#include "engine/objects/Object.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/widgets/Sprite.h"
#include "lobby/AfterRefresh.h"
#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "lobby/LobbyScenes.h"
#include "lobby/LobbyScreens.h"
#include "model/ModelTest.h"
#include "ui/framework/screens/UIViewFlow.h"

// Holds one bare LobbyMode on an inactive object, so that a test can add to it before Enter
// switches it on and runs two seconds of frames.
class LobbyFixture : public ModelTest {
 protected:
  LobbyFixture() {
    // Static, so the two packages are opened once and stay open for the later tests of the same
    // run.
    static const auto packages = std::array{Open("interface"), Open("screens")};
    // Inactive until Enter, so that the lobby has its root, camera and blocker before its first
    // frame.
    top.SetActive(false);
    lobby.WidgetRoot = Object::Create("hall", &top);
    lobby.Screens().WidgetCamera = top;
    lobby.Blocker().customBlackBlocker = Object::Create("black", &top).Add<Sprite>();
  }
  void Enter() {
    top.SetActive(true);
    Play(2);
  }

  static void Play(float seconds) {
    constexpr float kStep = 1 / 60.f;
    for (float passed = 0; passed < seconds; passed += kStep) FrameLoop::Step(kStep);
  }

  // Declared before lobby, whose initializer adds the component to it.
  Object& top = Object::Create("lobby");
  LobbyMode& lobby = top.Add<LobbyMode>();

 private:
  static std::shared_ptr<Package> Open(const std::string& name) {
    return Package::OpenFile(name, BuiltInContent::Folder() + "/../served/android/" + name);
  }
};
