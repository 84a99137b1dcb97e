/*
 * Keeps the registered component types by name, makes components, and answers questions about a
 * type by walking from it up through its bases. Register fills one shared map, which Find and All
 * read. The functions at the end turn an Argument into what an operation takes, with a neutral
 * value where it holds another kind.
 */
#include "engine/objects/ComponentType.h"

#include <algorithm>
#include <map>

#include "engine/objects/Object.h"

namespace {

// Made at first use, since types register from static initialisers of several source files, whose
// order is not fixed.
std::map<std::string_view, const ComponentType*>& Registry() {
  static std::map<std::string_view, const ComponentType*> types;
  return types;
}

}  // namespace

bool ComponentType::Is(const ComponentType& other) const {
  for (const ComponentType* type = this; type; type = type->base_) {
    if (type == &other) return true;
  }
  return false;
}

Component* ComponentType::Make() const {
  if (!make_) return nullptr;
  Component* component = make_();
  // Object reads both: the type for fields and operations, the bits to skip handlers that are not
  // overridden.
  component->type_ = this;
  component->handlers_ = handlers_;
  return component;
}

const Operation* ComponentType::FindOperation(std::string_view name) const {
  for (const ComponentType* type = this; type; type = type->base_) {
    for (const Operation& operation : type->operations_) {
      if (operation.name == name) return &operation;
    }
  }
  return nullptr;
}

// A name that a type shares with its base comes twice, the nearest type's first.
std::vector<std::string_view> ComponentType::OperationNames() const {
  std::vector<std::string_view> names;
  for (const ComponentType* type = this; type; type = type->base_) {
    for (const Operation& operation : type->operations_) names.push_back(operation.name);
  }
  return names;
}

// A later type of the same name takes the earlier one's place.
void ComponentType::Register() const { Registry()[Name()] = this; }

const ComponentType* ComponentType::Find(std::string_view name) {
  auto found = Registry().find(name);
  return found == Registry().end() ? nullptr : found->second;
}

std::vector<const ComponentType*> ComponentType::All() {
  std::vector<const ComponentType*> types;
  for (const auto& [name, type] : Registry()) types.push_back(type);
  return types;
}

double NumberOf(const Argument& argument) {
  if (const double* number = std::get_if<double>(&argument)) return *number;
  // True counts as 1; false, nothing, a text or an object as 0.
  const bool* flag = std::get_if<bool>(&argument);
  return flag && *flag ? 1 : 0;
}

std::string ArgumentTraits<std::string>::From(const Argument& argument) {
  const std::string* text = std::get_if<std::string>(&argument);
  return text ? *text : std::string();
}

Ref<Object> ArgumentTraits<Ref<Object>>::From(const Argument& argument) {
  const Ref<Object>* object = std::get_if<Ref<Object>>(&argument);
  return object ? *object : Ref<Object>();
}
