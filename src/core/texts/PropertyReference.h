// What a screen's author binds a text or a number to: the property of a component, written as
//
//   "Component.property"        on the nearest such component upwards
//   "path:Component.property"   on that object
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class PropertyReference {
 public:
  // `from` is the object whose field this is. Empty, or the fallback, while there is no such value.
  std::string Text(const Object& from) const;
  int Int(const Object& from, int fallback = 0) const;
  // Nothing happens while there is no such value.
  void SetInt(const Object& from, int value) const;

 private:
  friend struct ValueTraits<PropertyReference>;
  // The value as JSON; empty when there is none.
  std::string Read(const Object& from) const;
  Component* FindComponent(const Object& from) const;

  Ref<Object> target_;
  bool hasTarget_ = false;
  const ComponentType* type_ = nullptr;
  const Field* property_ = nullptr;
};

template <>
struct ValueTraits<PropertyReference> {
  static bool Read(PropertyReference& reference, JsonCursor& json);
  static void Write(const PropertyReference& reference, std::string& json);
  static void Redirect(PropertyReference& reference, const CopyMap& copies);
};
