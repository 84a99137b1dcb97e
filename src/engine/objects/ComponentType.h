// What the engine knows about a type of component: its name, its authored fields, the operations
// that screens may call, and which life-cycle handlers it has.
//
//   class UIGiftPanel : public UIViewFlow {
//    public:
//     void ClickReceiveAll();
//     void ShowPage(int page);
//     void created() override;
//
//    private:
//     Ref<Label> count_;
//     FIELDS(UIGiftPanel, UIViewFlow, count_)
//     OPERATIONS(UIGiftPanel, ClickReceiveAll, ShowPage)
//   };
//
// and in the source file REGISTER_COMPONENT(UIGiftPanel). Authored names leave out a trailing
// underscore. An operation takes nothing, a flag, a number, a text or an object. One that is a
// routine is started on its component.
#pragma once

#include <cmath>
#include <string>
#include <variant>

#include "engine/objects/Component.h"

// What an operation is called with.
using Argument = std::variant<std::monostate, bool, double, std::string, Ref<Object>>;

struct Operation {
  enum class Takes { Nothing, Flag, Number, Text, Object };
  std::string_view name;
  Takes takes;
  void (*call)(Component& component, const Argument& argument);
};

class ComponentType {
 public:
  std::string_view Name() const { return info_->Name(); }
  const TypeInfo& Info() const { return *info_; }
  const ComponentType* Base() const { return base_; }
  bool Is(const ComponentType& other) const;
  // This type's own operation of that name, or the nearest base's.
  const Operation* FindOperation(std::string_view name) const;
  std::vector<std::string_view> OperationNames() const;
  // Whether it only serves as a base.
  bool IsAbstract() const { return !make_; }
  // Null for such a one.
  Component* Make() const;
  // The component as its own type, which is what the fields' offsets count from.
  void* Record(Component& component) const {
    return reinterpret_cast<char*>(&component) - componentOffset_;
  }

  static const ComponentType* Find(std::string_view name);
  static std::vector<const ComponentType*> All();
  void Register() const;

 private:
  template <typename T>
  friend struct ComponentTypeMaker;
  friend class Component;
  friend class Object;
  const TypeInfo* info_ = nullptr;
  const ComponentType* base_ = nullptr;
  Component* (*make_)() = nullptr;
  std::vector<Operation> operations_;
  ptrdiff_t componentOffset_ = 0;
  uint8_t handlers_ = 0;
};

template <typename T>
const ComponentType& ComponentTypeOf();

// ---------------------------------------------------------------------------------------------

template <typename T>
struct ArgumentTraits;

double NumberOf(const Argument& argument);

template <typename T>
requires(std::is_arithmetic_v<T> || std::is_enum_v<T>) struct ArgumentTraits<T> {
  static constexpr Operation::Takes kTakes = Operation::Takes::Number;
  static T From(const Argument& argument) {
    double number = NumberOf(argument);
    if constexpr (std::is_floating_point_v<T>) {
      return static_cast<T>(number);
    } else {
      return static_cast<T>(std::abs(number) < 2e9 ? static_cast<int>(number) : 0);
    }
  }
};
template <>
struct ArgumentTraits<bool> {
  static constexpr Operation::Takes kTakes = Operation::Takes::Flag;
  static bool From(const Argument& argument) { return NumberOf(argument) != 0; }
};
template <>
struct ArgumentTraits<std::string> {
  static constexpr Operation::Takes kTakes = Operation::Takes::Text;
  static std::string From(const Argument& argument);
};
template <>
struct ArgumentTraits<Ref<Object>> {
  static constexpr Operation::Takes kTakes = Operation::Takes::Object;
  static Ref<Object> From(const Argument& argument);
};

template <typename Call>
void RunOperation(Component& component, Call call) {
  if constexpr (std::is_same_v<decltype(call()), Routine>) {
    component.StartRoutine(call());
  } else {
    call();
  }
}

template <typename T, auto kMethod>
struct OperationOf;
template <typename T, typename Owner, typename Result, Result (Owner::*kMethod)()>
struct OperationOf<T, kMethod> {
  static constexpr Operation::Takes kTakes = Operation::Takes::Nothing;
  static void Call(Component& component, const Argument&) {
    RunOperation(component, [&] { return (static_cast<T&>(component).*kMethod)(); });
  }
};
template <typename T, typename Owner, typename Result, typename Value,
          Result (Owner::*kMethod)(Value)>
struct OperationOf<T, kMethod> {
  using Traits = ArgumentTraits<std::remove_cvref_t<Value>>;
  static constexpr Operation::Takes kTakes = Traits::kTakes;
  static void Call(Component& component, const Argument& argument) {
    RunOperation(component,
                 [&] { return (static_cast<T&>(component).*kMethod)(Traits::From(argument)); });
  }
};

#define OPERATIONS(Type, ...)                               \
 public:                                                    \
  using OperationsOf = Type;                                \
  static std::vector<Operation> OwnOperations() {           \
    return {FOR_EACH(OPERATIONS_ENTRY, Type, __VA_ARGS__)}; \
  }
#define OPERATIONS_ENTRY(Type, name) \
  Operation{#name, OperationOf<Type, &Type::name>::kTakes, &OperationOf<Type, &Type::name>::Call},

template <typename T>
struct ComponentTypeMaker {
  static ComponentType Make() {
    static_assert(std::is_same_v<typename T::FieldsOf, T>, "the component needs FIELDS of its own");
    ComponentType type;
    type.info_ = &T::Info();
    if constexpr (!std::is_void_v<typename T::FieldsBase>) {
      type.base_ = &ComponentTypeOf<typename T::FieldsBase>();
    }
    if constexpr (!std::is_abstract_v<T>) type.make_ = []() -> Component* { return new T(); };
    if constexpr (requires { typename T::OperationsOf; }) {
      if constexpr (std::is_same_v<typename T::OperationsOf, T>) {
        type.operations_ = T::OwnOperations();
      }
    }
    type.componentOffset_ = BaseOffset<T, Component>();
    type.handlers_ = Component::HandlersOf<T>();
    AuthoredReference::cast<T> = [](Component& component) -> void* {
      return component.Type().Is(ComponentTypeOf<T>()) ? static_cast<T*>(&component) : nullptr;
    };
    return type;
  }
};

template <typename T>
const ComponentType& ComponentTypeOf() {
  static const ComponentType type = ComponentTypeMaker<T>::Make();
  return type;
}

// For interfaces that authored references name.
#define REGISTER_INTERFACE(Type)                                          \
  [[maybe_unused]] static const bool registered##Type = (                 \
      AuthoredReference::cast<Type> = [](Component& component) -> void* { \
        return dynamic_cast<Type*>(&component);                           \
      },                                                                  \
      true)

#define REGISTER_COMPONENT(Type) \
  [[maybe_unused]] static const bool registered##Type = (ComponentTypeOf<Type>().Register(), true)
