// Every change between the modes of the game goes through here. While a scene is on its way the
// loading cover is shown and the back key is locked.
#pragma once

#include <string>

#include "engine/objects/Scene.h"

class MySceneManager {
 public:
  enum class Type {
    NONE = 0,
    TITLE = 1,
    DOWNLOAD = 2,
    AVATAR = 3,  // the same scene as DOWNLOAD
    LOBBY = 4,
    GACHA = 5,
    BATTLE = 6,
    CASTLE_EDITOR = 7,
    GACHA_ANIM = 20,
    FORCE_RE_LOGIN = 80,
    CORVINA_INITIAL = 201,  // the same as TITLE
    RESOURCE_CHECK = 999,
  };

  // Leaves for another mode; out of the lobby its blocker fades in first. A kind that has no mode
  // of its own changes nothing.
  static void SwitchScene(Type type);

  // A scene that was asked for, as the lobby waits for it.
  class LoadingScene {
   public:
    LoadingScene() = default;
    LoadingScene(std::string name, LoadMode mode);
    // Whether there is such a scene at all.
    bool IsValid() const { return !name_.empty(); }
    const std::string& Name() const { return name_; }
    // Also when it could not be had: then there is no scene.
    bool IsDone() const { return operation_.IsDone(); }
    Scene* GetScene() const { return IsDone() ? SceneManager::Find(name_) : nullptr; }

   private:
    std::string name_;
    AsyncOperation operation_;
  };
  // For the scenes that the lobby loads into itself: GACHA, GACHA_ANIM and CASTLE_EDITOR.
  static LoadingScene GoScene(Type type, LoadMode mode);

  // Where the latest switch led, and where it came from. The lobby sets LastScene itself once it
  // has dealt with the arrival.
  static Type& LastScene();
  static Type& NextScene();
};
