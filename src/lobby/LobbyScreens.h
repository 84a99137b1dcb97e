// The screens of all features. Each is loaded when first asked for, stays as long as the lobby, and
// opens again as it was left. Its key is its package, "_" and its asset; "[lang]" in the package's
// name chooses the player's language and is no part of the key.
//
// What is opened comes to the front. Where the screen lies open below others, it stays there with
// all that it shows, and a second one opens.
//
// A root screen first closes all others. Closing a screen only hides it.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/values/OrderedMap.h"
#include "lobby/LobbyScreen.h"

class LobbyScreens : public Component {
 public:
  using Action = std::function<void()>;

  // Null while the lobby is not in front, when there is no such screen, and for a root screen that
  // already shows. A hidden one waits until its caller has set it up and shows it.
  Object* OpenUI(std::string bundleName, const std::string& uiName, bool active,
                 bool isRoot = false, Object* overwriteRoot = nullptr);
  // Of several the one in front.
  Object* GetUI(const std::string& bundleName, const std::string& uiName) const;
  // The next time it is loaded anew.
  void ReleaseUI(const std::string& bundleName, const std::string& uiName);
  // But for tutorials, the busy overlay and the notice of a gained level.
  void CloseAllUI();
  std::vector<Object*> GetActiveUIs() const;
  Object* GetRootTransform() const;

  // By the configuration's `key` + "_uiBundle" and `key` + "_uiAsset".
  Object* OpenByConfig(const std::string& key, bool active, bool isRoot = false);
  template <typename T>
  T* OpenUIByConfig(const std::string& key, bool active, bool isRoot = false) {
    Object* screen = OpenByConfig(key, active, isRoot);
    return screen ? screen->Get<T>() : nullptr;
  }
  // For the getters that features have for their screens.
  Object* OpenScreen(LobbyScreen screen, bool active);
  template <typename T>
  T* GetScreen(LobbyScreen screen, bool active = false) {
    Object* object = OpenScreen(screen, active);
    return object ? object->Get<T>() : nullptr;
  }
  bool IsShown(LobbyScreen screen) const;

  // The interface's camera; screens stand below it.
  Ref<Object> WidgetCamera;

 private:
  void CloseOthers();
  void Close(const std::string& key);
  void OpenInStages(const std::string& key, Object& screen, bool active);
  std::string FrontKey(std::string key) const;

  // By key; one that was opened again while it lay below others follows under a key of its own.
  OrderedMap<std::string, Ref<Object>> uiList_;
  OrderedMap<std::string, Action> closeCBList_;
  std::string lastSelectUIKey_;

  FIELDS(LobbyScreens, Component, WidgetCamera)
};
