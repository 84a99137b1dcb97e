/*
 * Blends keyed values onto object properties through slots, one for each property of an object
 * that any bound channel drives. Bind turns channels into slot numbers, Add sums weighted values
 * into those slots, and Apply fills up with the rest value, divides by the weight, writes, and
 * clears the sums for the next frame. Slots are appended and never removed, so a binding stays
 * good for as long as the pose that made it, and means nothing to another pose. Channels must be
 * bound before they are added, and Apply belongs after the last Add of a frame.
 */
#include "engine/clips/KeyedPose.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/Log.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ProgressBar.h"

namespace {
using Kind = KeyedProperty::Kind;

// The result has no type, so whoever casts it must have checked the field's type first.
void* MemberOf(Component& component, const ComponentType& type, const Field& field) {
  return static_cast<char*>(type.Record(component)) + field.offset;
}

// Widgets, figures, particles and models all call it "color".
Color* ColorOf(Component& component) {
  // The type is compared as well as the name, since the cast below takes the memory for a Color.
  const Field* field = component.Type().Info().Find("color");
  if (!field || field->type != &kTypeOf<Color>) return nullptr;
  return static_cast<Color*>(MemberOf(component, component.Type(), *field));
}

// A component that is no widget must have a colour here; HolderOf picks only such ones for
// Kind::Color.
void SetColor(Component& component, Color color) {
  if (Widget* widget = ComponentAs<Widget>(&component)) return widget->SetColor(color);
  *ColorOf(component) = color;
}

// Null where the object has nothing for that property.
Component* HolderOf(const Object& object, const KeyedProperty& property) {
  if (property.kind == Kind::Number) return object.Get(*property.component);
  // A panel's own alpha goes before any colour on the object; Read and Write make the same choice.
  if (property.kind == Kind::Alpha && object.Get<Panel>()) return object.Get<Panel>();
  for (Component* component : object.Components()) {
    if (ColorOf(*component)) return component;
  }
  return nullptr;
}

// Goes by way of text so that one path serves each number type: an int field of 7 is written as
// "7" and parsed back to 7.0f.
float ReadNumber(Component& component, const KeyedProperty& property) {
  std::string text;
  property.field->type->write(MemberOf(component, *property.component, *property.field), text);
  return static_cast<float>(Json::Parse(text).ToDouble());
}

void WriteNumber(Component& component, const KeyedProperty& property, float number) {
  const Field& field = *property.field;
  // Halves round away from zero, so an int keyed from 2 to 3 changes at 2.5.
  const auto whole = [number] { return static_cast<int>(std::lround(number)); };
  // These keep something that follows from the number.
  if (auto* bar = ComponentAs<ProgressBar>(&component); bar && field.name == "value") {
    return bar->SetValue(number);
  }
  if (auto* label = ComponentAs<Label>(&component); label && field.name == "size") {
    return label->SetFontSize(number);
  }
  Widget* widget = ComponentAs<Widget>(&component);
  if (widget && field.name == "depth") return widget->SetDepth(whole());
  if (widget && field.name == "shaderAmount") {
    // Only the amount is keyed, so the rest of the shader is handed back as it was.
    Shader shader = widget->Shader();
    shader.amount = number;
    return widget->SetShader(shader);
  }

  void* member = MemberOf(component, *property.component, field);
  if (field.type->kind == ValueKind::Float) {
    *static_cast<float*>(member) = number;
  } else if (field.type->kind == ValueKind::Double) {
    *static_cast<double*>(member) = number;
  } else if (field.type->kind == ValueKind::Int) {
    *static_cast<int*>(member) = whole();
  } else {
    // Other types are filled by their own JSON reader, as their layout is not known here.
    ReadJsonValue(WriteJson(number), member, *field.type, nullptr);
  }
  // A plain store tells the widget nothing, unlike the setters above, which return before this
  // line.
  if (widget) widget->Redraw();
}

KeyValue ValueOf(Vec3 vector) { return {vector.x, vector.y, vector.z}; }
KeyValue ValueOf(Color color) { return {color.r, color.g, color.b, color.a}; }
}  // namespace

KeyValue KeyedPose::Slot::Read() const {
  switch (property.kind) {
    case Kind::At:
      return ValueOf(object->Position());
    case Kind::Turn:
      return ValueOf(object->Rotation());
    case Kind::Scale:
      return ValueOf(object->Scale());
    case Kind::Shown:
      return {object->IsActiveSelf() ? 1.f : 0.f};
    case Kind::Color:
      return ValueOf(*ColorOf(*component));
    case Kind::Alpha:
      if (const Panel* panel = ComponentAs<Panel>(component.Get())) return {panel->alpha};
      return {ColorOf(*component)->a};
    case Kind::Number:
      break;
  }
  return {ReadNumber(*component, property)};
}

void KeyedPose::Slot::Write(const KeyValue& value) const {
  const Vec3 vector{value[0], value[1], value[2]};
  switch (property.kind) {
    case Kind::At:
      return object->SetPosition(vector);
    case Kind::Turn:
      return object->SetRotation(vector);
    case Kind::Scale:
      return object->SetScale(vector);
    case Kind::Shown:
      // Shown is blended as a number. If the object was hidden (0) and a clip shows it (1) at
      // weight 0.4, the blend is 0.4 and it stays hidden; from 0.5 on it shows.
      return object->SetActive(value[0] >= 0.5f);
    case Kind::Color:
      return SetColor(*component, {value[0], value[1], value[2], value[3]});
    case Kind::Alpha:
      if (Panel* panel = ComponentAs<Panel>(component.Get())) return void(panel->alpha = value[0]);
      return SetColor(*component, ColorOf(*component)->WithAlpha(value[0]));
    case Kind::Number:
      return WriteNumber(*component, property, value[0]);
  }
}

void KeyedPose::Slot::Add(KeyValue value, float share) {
  for (size_t i = 0; i < value.size(); ++i) {
    // Turns are blended the short way round.
    if (property.kind == Kind::Turn && weight > 0) {
      // The mean so far is the reference, and the new turn is shifted by whole rounds to within
      // 180 degrees of it. With 350 at weight 0.5, then 10 at 0.5, the 10 becomes 370 and the sum
      // 360, where a plain mean would give 180. The first value has no mean to go by, and its
      // weight of 0 could not be divided by.
      const float near = sum[i] / weight;
      value[i] = near + std::remainder(value[i] - near, 360.f);
    }
    sum[i] += value[i] * share;
  }
  weight += share;
}

// Clips that key the same property of the same object get the same slot, which is how their
// weights meet in one sum. For place, turn, scale and shown the holder stays null.
int KeyedPose::SlotFor(Object& object, const KeyedProperty& property) {
  Component* holder = nullptr;
  if (property.kind == Kind::Color || property.kind == Kind::Alpha ||
      property.kind == Kind::Number) {
    holder = HolderOf(object, property);
    if (!holder) {
      LogWarning(object.Path() + " lacks the component that its keys are for");
      return -1;
    }
  }
  const auto found = std::find_if(slots_.begin(), slots_.end(), [&](const Slot& slot) {
    return slot.object == &object && slot.component == holder && slot.property == property;
  });
  if (found != slots_.end()) return static_cast<int>(found - slots_.begin());
  slots_.push_back({.object = object, .component = holder, .property = property});
  return static_cast<int>(slots_.size()) - 1;
}

KeyedPose::Binding KeyedPose::Bind(Object& root, const std::vector<KeyChannel>& channels) {
  Binding binding;
  for (const KeyChannel& channel : channels) {
    Object* object = FindKeyed(root, channel.path);
    // A missing object still takes an entry, so that binding and channels can be walked by one
    // index.
    binding.push_back(object ? SlotFor(*object, channel.property) : -1);
  }
  return binding;
}

void KeyedPose::Add(const std::vector<KeyChannel>& channels, const Binding& binding, float time,
                    float weight) {
  for (size_t i = 0; i < channels.size(); ++i) {
    if (binding[i] < 0) continue;
    Slot& slot = slots_[static_cast<size_t>(binding[i])];
    // Kept apart from the weight: a clip added at weight 0 still counts, and Apply then writes the
    // rest value.
    slot.isAdded = true;
    slot.Add(channels[i].At(time), weight);
  }
}

void KeyedPose::Apply() {
  // By number: showing an object runs handlers, which may start another clip.
  for (size_t i = 0; i < slots_.size(); ++i) {
    Slot& slot = slots_[i];
    // The mark moves on for slots without keys too, so one that was left out for a frame reads a
    // new rest value when keys come back.
    const bool wasAdded = std::exchange(slot.wasAdded, slot.isAdded);
    if (!std::exchange(slot.isAdded, false)) continue;
    // An id with nothing behind it means that the holder was destroyed; a slot that never had a
    // holder has no id.
    const bool isGone = !slot.object || (slot.component.InstanceID() && !slot.component);
    // Read only as keys take hold, before the first write. Later the property holds a blend, which
    // would creep into the rest value.
    if (!isGone && !wasAdded) slot.rest = slot.Read();
    // With a rest of 10 and a clip at 30 of weight 0.25, the sum is 7.5 + 7.5 = 15. Weights above
    // 1 in all get no rest and are scaled down by the division.
    if (slot.weight < 1) slot.Add(slot.rest, 1 - slot.weight);
    KeyValue value = std::exchange(slot.sum, {});
    for (float& part : value) part /= slot.weight;
    // Cleared before the write, since handlers that run from it may add to this pose again.
    slot.weight = 0;
    if (!isGone) slot.Write(value);
  }
}
