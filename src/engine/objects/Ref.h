// Handles to everything that can be destroyed while others still know it. The scene owns its
// objects; everyone else keeps a Ref, which reads as none once its target is destroyed.
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string_view>
#include <type_traits>

// Thrown where code goes through a Ref that reads none. The engine catches it at every handler,
// callback and operation, logs the object's path and goes on.
struct MissingTarget : std::runtime_error {
  explicit MissingTarget(std::string_view type);
};
[[noreturn]] void ThrowMissing(std::string_view type);

// As the code writes it, also where only a forward declaration is known.
template <typename T>
constexpr std::string_view TypeName() {
  std::string_view text = __PRETTY_FUNCTION__;
  text.remove_prefix(text.find("T = ") + 4);
  return text.substr(0, text.find_first_of(";]"));
}

// What a Ref can point at. Ids are never used twice.
class Instance {
 public:
  Instance();
  virtual ~Instance();
  Instance(const Instance&) = delete;
  Instance& operator=(const Instance&) = delete;

  uint64_t InstanceID() const { return id_; }
  static bool IsAlive(uint64_t id) { return slots_[static_cast<uint32_t>(id)].id == id && id != 0; }

 protected:
  // From here on every Ref to this reads none; the memory stays until its owner lets go.
  void Retire();

 private:
  friend class CopyMap;
  // The lower half of an id is a place in this table, the upper half tells its users apart.
  struct Slot {
    uint64_t id;
    Instance* instance;
  };
  static Slot* slots_;
  uint64_t id_;
  // Its copy, while a tree that holds it is being copied.
  mutable Instance* copy_ = nullptr;
};

template <typename T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : target_(target), id_(IdOf(target)) {}
  Ref(T& target) : Ref(&target) {}
  template <typename U>
    requires std::is_convertible_v<U*, T*>
  Ref(const Ref<U>& other) : target_(other.Get()), id_(other.InstanceID()) {}

  // Null once the target is destroyed.
  T* Get() const { return Instance::IsAlive(id_) ? target_ : nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!Instance::IsAlive(id_)) ThrowMissing(TypeName<T>());
    return *target_;
  }
  explicit operator bool() const { return Instance::IsAlive(id_); }
  uint64_t InstanceID() const { return id_; }

  // Refs to one target stay equal after its death, so that it can still be found in lists.
  friend bool operator==(const Ref& a, const Ref& b) { return a.id_ == b.id_; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

 private:
  static uint64_t IdOf(const T* target) {
    if (!target) return 0;
    if constexpr (std::is_base_of_v<Instance, T>) {
      return target->InstanceID();
    } else {
      return dynamic_cast<const Instance&>(*target).InstanceID();
    }
  }

  friend class CopyMap;
  friend struct AuthoredReference;
  T* target_ = nullptr;
  uint64_t id_ = 0;
};

// While a tree is copied: leads from each part of the source to its copy.
class CopyMap {
 public:
  template <typename T>
  void Redirect(Ref<T>& ref) const {
    if (!ref) return;
    const Instance* source = Instance::slots_[static_cast<uint32_t>(ref.id_)].instance;
    if (!source->copy_) return;
    // Both are of one type, so the target stands at the same distance from its instance.
    ptrdiff_t offset =
        reinterpret_cast<const char*>(ref.target_) - reinterpret_cast<const char*>(source);
    ref.target_ = reinterpret_cast<T*>(reinterpret_cast<char*>(source->copy_) + offset);
    ref.id_ = source->copy_->id_;
  }

 private:
  friend class Object;
  static void Link(const Instance& source, Instance* copy) { source.copy_ = copy; }
};

template <typename T>
struct std::hash<Ref<T>> {
  size_t operator()(const Ref<T>& ref) const { return std::hash<uint64_t>()(ref.InstanceID()); }
};
