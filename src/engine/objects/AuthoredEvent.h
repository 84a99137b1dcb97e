// What a screen's author wants to happen at a control's event: a list of operations, each written
// as
//
//   "Component.Operation"                  on the nearest such component upwards
//   "path:Component.Operation(argument)"   on that object
//
// The argument is nothing, true or false, a number, a text, an object's path, or $value, which is
// the event's own value.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class AuthoredEvent {
 public:
  bool IsEmpty() const { return calls_.empty(); }
  // `from` is the object whose event it is.
  void Invoke(Object& from, const Argument& value = {}) const;

 private:
  friend struct ValueTraits<AuthoredEvent>;
  struct Call {
    const ComponentType* type;
    const Operation* operation;
    // None: looked for upwards at each call, because the screen may stand anywhere.
    Ref<Object> target;
    bool hasTarget;
    bool passesValue;
    Argument argument;
  };
  std::vector<Call> calls_;
};

template <>
struct ValueTraits<AuthoredEvent> {
  static bool Read(AuthoredEvent& event, JsonCursor& json);
  static void Write(const AuthoredEvent& event, std::string& json);
  static void Redirect(AuthoredEvent& event, const CopyMap& copies);
};
