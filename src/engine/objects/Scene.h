// A scene owns the objects that stand in it without a parent, and through them all others.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Ref.h"
#include "engine/values/Signal.h"

class Object;

class Scene : public Instance {
 public:
  const std::string& Name() const { return name_; }
  const std::vector<Object*>& Roots() const { return roots_; }
  // A root by its name, or an object below one by a path.
  Object* Find(std::string_view path) const;

 private:
  friend class Object;
  friend class SceneManager;
  explicit Scene(std::string_view name) : name_(name) {}

  std::string name_;
  std::vector<Object*> roots_;
};

enum class LoadMode { Single, Additive };

// A step that takes until a later frame. Copies mean the same one.
class AsyncOperation {
 public:
  AsyncOperation() : done_(std::make_shared<bool>(false)) {}
  bool IsDone() const { return *done_; }
  void Finish() { *done_ = true; }

 private:
  std::shared_ptr<bool> done_;
};

// Loads and leaves scenes. Changes happen at the end of the frame: the old scene goes completely,
// the new one runs `created` and `enabled`, then the listeners hear of it, and `started` follows in
// the next frame.
class SceneManager {
 public:
  // The scenes by index, and where their objects come from: a hidden tree whose children become the
  // scene's roots, or null when the scene cannot be had.
  static void SetBuildList(std::vector<std::string> names);
  static void SetSource(std::function<Object*(const std::string& name)> source);
  static int BuildIndex(std::string_view name);

  static AsyncOperation Load(std::string_view name, LoadMode mode = LoadMode::Single);
  static AsyncOperation Load(int buildIndex, LoadMode mode = LoadMode::Single);
  // Whether another scene takes the place of all at the end of this frame.
  static bool IsLeavingAll();
  static void Unload(std::string_view name);
  // Lets go of what nothing uses any more, at the end of the frame.
  static AsyncOperation ReleaseUnused();

  // There always is one; it is where new objects without a parent go.
  static Scene& Active();
  static void SetActive(Scene& scene);
  static Scene* Find(std::string_view name);
  // The scene that outlives all others.
  static Scene& Persistent();
  static std::vector<Scene*> All();

  static Signal<Scene&, LoadMode>& OnLoaded();
  static Signal<Scene&>& OnActiveChanged();
  // For caches that can let go of what nothing uses. They listen for the whole run.
  static Signal<>& OnReleaseUnused();

 private:
  friend class FrameLoop;
  static void ApplyChanges();
  static void DestroyAll();
};
