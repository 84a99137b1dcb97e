// Asked before a button, a toggle or a long press does anything, so that a tutorial can let the
// player use one control and no other.
#pragma once

#include <functional>
#include <string>

class Object;

class PressGate {
 public:
  using Question = std::function<bool(const Object& control, const std::string& id)>;

  static bool Allows(const Object& control, const std::string& id) {
    return !Keeper() || Keeper()(control, id);
  }
  // For the whole life of the process, from a static object of the folder that knows.
  explicit PressGate(Question question) { Keeper() = std::move(question); }

 private:
  static Question& Keeper() {
    static Question keeper;
    return keeper;
  }
};
