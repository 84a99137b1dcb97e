// The base of everything that can be put on an object. The engine calls the handlers below; each is
// public, and a type pays only for those it overrides.
#pragma once

#include <type_traits>
#include <utility>

#include "engine/loop/Routine.h"
#include "engine/objects/Ref.h"
#include "engine/values/Fields.h"

class ComponentType;
class JsonCursor;
class Object;

class Component : public Instance {
 public:
  // Once, when the object is first active in the hierarchy. A copy that is made hidden has not been
  // created yet when it is set up, so defaults belong in constructors.
  virtual void created() {}
  // Whenever the object becomes active in the hierarchy, or the component is enabled on one.
  virtual void enabled() {}
  // Once, before the first frame step.
  virtual void started() {}
  virtual void frame() {}
  // Every 0.02 s of game time.
  virtual void fixedStep() {}
  // After routines, tweens and layout: what is written here wins over what others wrote.
  virtual void afterFrame() {}
  virtual void disabled() {}
  // At the end of the frame in which it was destroyed, and only where `created` ran. Refs to it
  // read none by now.
  virtual void destroyed() {}

  // The object it sits on. Another one never takes its place.
  Object& GetObject() const { return *object_; }
  const ComponentType& Type() const { return *type_; }

  // Its own switch; `enabled` and `disabled` run when that changes anything.
  void SetEnabled(bool enabled);
  bool IsEnabled() const { return switchedOn_; }
  bool IsActiveAndEnabled() const { return running_; }

  // Runs to its first wait at once. Ends when the object is hidden or destroyed; disabling the
  // component alone stops nothing.
  RoutineHandle StartRoutine(Routine routine, std::string_view name = {});
  void StopRoutine(std::string_view name);
  void StopAllRoutines();

  // The object's own operations and those around it, without writing GetObject() each time.
  template <typename T>
  T* GetComponent() const;
  bool IsActive() const;
  void SetActive(bool active);

 protected:
  Component() = default;

 private:
  // For the engine's own lists of what is shown. The object sees to both, before `enabled` and
  // before `disabled`, so that nothing stays in a list that it has left.
  virtual void JoinLists() {}
  virtual void LeaveLists() {}

  friend class ComponentType;
  friend class TemplateReader;
  friend class FrameLoop;
  friend class Object;

  enum Handler : uint8_t {
    kCreated = 1,
    kEnabled = 2,
    kStarted = 4,
    kFrame = 8,
    kFixedStep = 16,
    kAfterFrame = 32,
    kDisabled = 64,
    kDestroyed = 128
  };
  template <typename T>
  friend struct ComponentTypeMaker;
  // Which handlers the type overrides: a member that is inherited unchanged has Component's type.
  template <typename T>
  static constexpr uint8_t HandlersOf() {
    using Inherited = void (Component::*)();
    return !std::is_same_v<decltype(&T::created), Inherited> * kCreated |
           !std::is_same_v<decltype(&T::enabled), Inherited> * kEnabled |
           !std::is_same_v<decltype(&T::started), Inherited> * kStarted |
           !std::is_same_v<decltype(&T::frame), Inherited> * kFrame |
           !std::is_same_v<decltype(&T::fixedStep), Inherited> * kFixedStep |
           !std::is_same_v<decltype(&T::afterFrame), Inherited> * kAfterFrame |
           !std::is_same_v<decltype(&T::disabled), Inherited> * kDisabled |
           !std::is_same_v<decltype(&T::destroyed), Inherited> * kDestroyed;
  }

  Object* object_ = nullptr;
  const ComponentType* type_ = nullptr;
  uint8_t handlers_ = 0;
  bool switchedOn_ = true;
  bool running_ = false;
  bool wasCreated_ = false;
  bool wasStarted_ = false;
  bool hasRoutines_ = false;
  // What fails in every frame is logged once in each showing.
  bool hasFailed_ = false;
  // Its place in the frame lists, so that it leaves them without a search; -1 outside.
  int frameSlots_[3] = {-1, -1, -1};

  FIELDS(Component, void)
};

// How a path that a template gives becomes a Ref. Headers need not know the type they refer to: its
// cast is filled in where the component is registered.
struct AuthoredReference {
  using Cast = void* (*)(Component&);
  template <typename T>
  static inline Cast cast = nullptr;

  // False leaves the Ref alone; the reason is reported.
  static bool Read(JsonCursor& json, Cast cast, std::string_view type, void*& target, uint64_t& id);

  template <typename T>
  static bool Read(Ref<T>& ref, JsonCursor& json) {
    void* target = nullptr;
    uint64_t id = 0;
    if (Read(json, cast<T>, TypeName<T>(), target, id)) {
      ref.target_ = static_cast<T*>(target);
      ref.id_ = id;
    }
    return true;
  }
};

template <typename T>
struct ValueTraits<Ref<T>> {
  static bool Read(Ref<T>& ref, JsonCursor& json) { return AuthoredReference::Read(ref, json); }
  static void Write(const Ref<T>& ref, std::string& json) { AppendJson(json, ref.InstanceID()); }
  static void Redirect(Ref<T>& ref, const CopyMap& copies) { copies.Redirect(ref); }
};
