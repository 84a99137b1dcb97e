// A named place in the tree of a scene. It carries components, and everything that is drawn, heard
// or touched is one of them. Positions count in interface units, x to the right and y upwards.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Component.h"
#include "engine/objects/ComponentType.h"
#include "engine/values/Vector.h"

class Scene;

class Object final : public Instance {
 public:
  // ---- Making and ending. A new object is active and belongs to its parent, or without one to the
  // active scene.
  static Object& Create(std::string_view name, Object* parent = nullptr);

  struct CopyOptions {
    Object* parent = nullptr;
    // The copy's own active flag; the template's where nothing is said.
    enum class Active { AsTemplate, Yes, No } active = Active::AsTemplate;
    // Place at the parent's origin, without turn, at scale 1.
    bool resetPlace = false;
  };
  // Copies the authored fields of the whole tree; references inside it point into the copy.
  static Object& Copy(const Object& source, const CopyOptions& options);
  static Object& Copy(const Object& source, Object* parent = nullptr) {
    return Copy(source, CopyOptions{parent});
  }
  // Shows a template's tree itself. Nobody may copy it any more.
  static Object& Place(Object& hidden, const CopyOptions& options);

  // First runs `disabled` on everything in it, while every Ref still reads. The rest follows at the
  // end of the frame. Whoever still holds the object meanwhile can do no harm: what is made below
  // it goes with it, and it takes no other place.
  void Destroy();
  void DestroyAfter(float seconds);
  // Moves it, as a root, to the scene that outlives all others.
  void KeepAcrossScenes();

  // ---- The tree.
  const std::string& Name() const { return name_; }
  void SetName(std::string_view name) { name_ = name; }
  Object* Parent() const { return parent_; }
  // Walk a copy of the list where an entry may leave it on the way.
  const std::vector<Object*>& Children() const { return children_; }
  size_t ChildCount() const { return children_.size(); }
  // Keeps the local place, or the place on screen.
  void SetParent(Object* parent, bool keepWorldPlace = false);
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  // A direct child, or one further down by a path as "head/count"; null when there is none.
  Object* Find(std::string_view path) const;
  // The names from the root down, for messages.
  std::string Path() const;
  bool IsChildOf(const Object& other) const;
  ::Scene* GetScene() const;

  // ---- Showing and hiding. Showing what is shown runs nothing.
  void SetActive(bool active);
  bool IsActiveSelf() const { return activeSelf_; }
  bool IsActive() const { return activeInHierarchy_; }

  // ---- Components. Subclasses and interfaces count; null when there is none.
  template <typename T>
  T& Add();
  Component& Add(const ComponentType& type);
  void Remove(Component& component);
  template <typename T>
  T* Get() const;
  template <typename T>
  std::vector<T*> GetAll() const;
  template <typename T>
  T& GetOrAdd();
  // The nearest on this object or upwards.
  template <typename T>
  T* GetInParents() const;
  // On this object and everything below it, parents first.
  template <typename T>
  T* GetInChildren(bool includeInactive = false) const;
  template <typename T>
  std::vector<T*> GetAllInChildren(bool includeInactive = false) const;
  Component* Get(const ComponentType& type) const;
  const std::vector<Component*>& Components() const { return components_; }

  // Calls the operation of that name on every component here that has one. None is no error.
  void SendMessage(std::string_view operation, const Argument& argument = {});
  void BroadcastMessage(std::string_view operation, const Argument& argument = {});

  // ---- Place. Rotation in degrees about x, then y, then z.
  Vec3 Position() const { return position_; }
  Vec3 Rotation() const { return rotation_; }
  Vec3 Scale() const { return scale_; }
  void SetPosition(Vec3 position);
  void SetRotation(Vec3 degrees);
  void SetScale(Vec3 scale);
  const Affine& World() const;
  Vec3 WorldPosition() const { return World().origin; }
  void SetWorldPosition(Vec3 position);
  Vec3 ToWorld(Vec3 local) const { return World().Point(local); }
  Vec3 ToLocal(Vec3 world) const { return World().Inverse().Point(world); }

  // What it covers around its position, for whatever draws, is touched or lays out.
  Vec2 Size() const { return size_; }
  void SetSize(Vec2 size);

  // Which cameras see it.
  int Layer() const { return layer_; }
  void SetLayer(int layer);
  const std::string& Tag() const { return tag_; }
  void SetTag(std::string_view tag) { tag_ = tag; }

  // ---- For what keeps drawn geometry. An observed object is put on the list below once whenever
  // its place on screen, size or layer may have changed; whoever draws takes the list each frame.
  // Whoever takes the list reads World() of each, or it is not listed again.
  void Observe(bool observed);
  static std::vector<Ref<Object>> TakeMoved();
  // Grows whenever a parent changes somewhere, so that "the panel above me" can be kept.
  static uint32_t TreeVersion();

 private:
  friend class Component;
  friend class FrameLoop;
  friend class RoutinePin;
  friend class SceneManager;
  friend class TemplateReader;

  explicit Object(std::string_view name);
  ~Object() override;

  Object& Enter(Object* parent);
  void Attach(Object* parent);
  void Detach();
  // Null where it stands nowhere.
  std::vector<Object*>* Siblings() const;
  void UpdateActive();
  void Activate();
  void Deactivate();
  void Start(Component& component);
  void Stop(Component& component);
  void MarkMoved();
  void ListAsMoved();
  void Bury();
  void Adopt(Component& component);
  void Unlink() const;
  // A copy that stands nowhere yet.
  static Object& CopyLoose(const Object& source);
  // Copies the children of `content` into the active scene, together, so that their references to
  // each other hold.
  static void CopyRoots(const Object& content);
  Object& CopyTree(std::vector<std::pair<Component*, Component*>>& components) const;
  template <typename Visit>
  bool VisitTree(bool includeInactive, Visit visit) const;

  std::string name_, tag_;
  Object* parent_ = nullptr;
  ::Scene* scene_ = nullptr;  // roots only
  std::vector<Object*> children_;
  std::vector<Component*> components_;
  Vec3 position_, rotation_, scale_{1, 1, 1};
  Vec2 size_;
  mutable Affine world_;
  mutable bool worldIsOld_ = true;
  bool activeSelf_ = true;
  bool activeInHierarchy_ = false;
  bool observed_ = false;
  bool listedAsMoved_ = false;
  bool destroyed_ = false;
  int layer_ = 0;
  // Grows at each showing, so that a showing that a handler undid and did again stops.
  uint32_t showing_ = 0;
  // Routines that still run on one of its components and need the memory.
  int pins_ = 0;
};

// ---------------------------------------------------------------------------------------------

template <typename T>
T* ComponentAs(Component* component) {
  if constexpr (HasFields<T> && std::is_base_of_v<Component, T>) {
    return component->Type().Is(ComponentTypeOf<T>()) ? static_cast<T*>(component) : nullptr;
  } else {
    return dynamic_cast<T*>(component);
  }
}

template <typename T>
T& Object::Add() {
  return static_cast<T&>(Add(ComponentTypeOf<T>()));
}

template <typename T>
T* Object::Get() const {
  for (Component* component : components_) {
    if (T* found = ComponentAs<T>(component)) return found;
  }
  return nullptr;
}

template <typename T>
std::vector<T*> Object::GetAll() const {
  std::vector<T*> found;
  for (Component* component : components_) {
    if (T* match = ComponentAs<T>(component)) found.push_back(match);
  }
  return found;
}

template <typename T>
T& Object::GetOrAdd() {
  T* found = Get<T>();
  return found ? *found : Add<T>();
}

template <typename T>
T* Object::GetInParents() const {
  for (const Object* object = this; object; object = object->parent_) {
    if (T* found = object->Get<T>()) return found;
  }
  return nullptr;
}

template <typename Visit>
bool Object::VisitTree(bool includeInactive, Visit visit) const {
  if (!includeInactive && !activeSelf_) return false;
  if (visit(*this)) return true;
  for (Object* child : children_) {
    if (child->VisitTree(includeInactive, visit)) return true;
  }
  return false;
}

template <typename T>
T* Object::GetInChildren(bool includeInactive) const {
  T* found = nullptr;
  VisitTree(includeInactive, [&found](const Object& object) { return (found = object.Get<T>()); });
  return found;
}

template <typename T>
std::vector<T*> Object::GetAllInChildren(bool includeInactive) const {
  std::vector<T*> found;
  VisitTree(includeInactive, [&found](const Object& object) {
    for (Component* component : object.components_) {
      if (T* match = ComponentAs<T>(component)) found.push_back(match);
    }
    return false;
  });
  return found;
}

template <typename T>
T* Component::GetComponent() const {
  return object_->Get<T>();
}
