// Where keys meet objects. Each frame whoever plays adds the clips that count, each with its
// weight, and applies the sum. What the weights leave of a property is what it was before keys took
// it.
#pragma once

#include <vector>

#include "engine/clips/AnimationClip.h"

class KeyedPose {
 public:
  // For each channel, which property of the pose it drives; -1 where the object is missing.
  using Binding = std::vector<int>;
  Binding Bind(Object& root, const std::vector<KeyChannel>& channels);

  void Add(const std::vector<KeyChannel>& channels, const Binding& binding, float time,
           float weight);
  // Sets what was added since the last time. All else stays as it is.
  void Apply();

 private:
  struct Slot {
    Ref<Object> object;
    // The one that holds the colour or the number.
    Ref<Component> component;
    KeyedProperty property;
    KeyValue rest{}, sum{};
    float weight = 0;
    bool isAdded = false, wasAdded = false;

    KeyValue Read() const;
    void Write(const KeyValue& value) const;
    void Add(KeyValue value, float share);
  };
  int SlotFor(Object& object, const KeyedProperty& property);

  std::vector<Slot> slots_;
};
