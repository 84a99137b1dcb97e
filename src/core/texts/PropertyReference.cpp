/*
 * Binds to a property of a component by name and reads or writes it as JSON. Loading resolves the
 * written names to a component type and a field once. The component itself is searched for at each
 * use, so the binding follows objects that change their place. Text, Int and SetInt all go through
 * FindComponent and do without a value when it finds none.
 */
#include "core/texts/PropertyReference.h"

#include "engine/objects/Object.h"
#include "engine/objects/Template.h"
#include "engine/values/Json.h"
#include "engine/values/TextFormat.h"

Component* PropertyReference::FindComponent(const Object& from) const {
  // A reference without a property is unset or failed to resolve. Wherever `property_` is set,
  // `type_` is set too, so the lines below may use it.
  if (!property_) return nullptr;
  // A reference with a path never falls back on the search upwards, even when its target is gone.
  if (hasTarget_) return target_ ? target_->Get(*type_) : nullptr;
  for (const Object* object = &from; object; object = object->Parent()) {
    if (Component* found = object->Get(*type_)) return found;
  }
  return nullptr;
}

std::string PropertyReference::Read(const Object& from) const {
  std::string json;
  if (Component* component = FindComponent(from)) {
    // The field's offset counts from the record that the type hands out, not from the component's
    // own address.
    const char* record = static_cast<char*>(type_->Record(*component));
    property_->type->write(record + property_->offset, json);
  }
  return json;
}

std::string PropertyReference::Text(const Object& from) const {
  std::string json = Read(from);
  Json value = Json::Parse(json);
  if (value.IsText() || value.IsNull()) return value.ToText();
  // A text comes without its JSON quotes, and a number with a fraction goes through Format.
  // Everything else, such as 12 or true, shows as its JSON.
  return value.IsNumber() && !value.IsInt() ? Format("{0}", value.ToDouble()) : json;
}

int PropertyReference::Int(const Object& from, int fallback) const {
  return Json::Parse(Read(from)).ToInt(fallback);
}

void PropertyReference::SetInt(const Object& from, int value) const {
  if (Component* component = FindComponent(from)) {
    char* record = static_cast<char*>(type_->Record(*component));
    // Passing the number as JSON lets the field's own type take it in, whatever that type is.
    ReadJsonValue(std::to_string(value), record + property_->offset, *property_->type, nullptr);
  }
}

bool ValueTraits<PropertyReference>::Read(PropertyReference& reference, JsonCursor& json) {
  std::string written;
  if (!json.Read(written)) return false;
  // Clears the old target, type and property, so that none of them survives into the new binding.
  reference = {};
  if (written.empty()) return true;
  std::string_view text = written;
  if (size_t colon = text.find(':'); colon != text.npos) {
    reference.hasTarget_ = true;
    // The path is made a JSON string again because the target reads itself from JSON.
    // "Panel:Label.text" gives the path "Panel", the component "Label" and the property "text".
    if (!ReadJson(WriteJson(written.substr(0, colon)), reference.target_)) return false;
    text.remove_prefix(colon + 1);
  }
  std::string_view component = text.substr(0, text.find('.'));
  // Without a dot the property is empty: "Label" has five characters, and substr from position six
  // would throw.
  std::string_view property = text.substr(std::min(text.size(), component.size() + 1));
  reference.type_ = ComponentType::Find(component);
  if (!reference.type_) {
    json.Report("there is no component \"" + std::string(component) + "\"");
    // An unknown component is reported but still counts as read; the reference stays unset and
    // finds nothing.
    return true;
  }
  reference.property_ = reference.type_->Info().Find(property);
  if (!reference.property_) {
    std::vector<std::string_view> names;
    for (const Field& field : reference.type_->Info().Fields()) names.push_back(field.name);
    json.Report(std::string(component) + " has no property \"" + std::string(property) + "\"" +
                Suggestion(property, names));
  }
  return true;
}

void ValueTraits<PropertyReference>::Write(const PropertyReference& reference, std::string& json) {
  std::string text;
  if (reference.property_) {
    text.append(reference.type_->Name()).append(".").append(reference.property_->name);
  }
  AppendJson(json, std::string_view(text));
}

void ValueTraits<PropertyReference>::Redirect(PropertyReference& reference, const CopyMap& copies) {
  // Only the target is an object that a copy may replace; the type and the field are the same for
  // all copies.
  copies.Redirect(reference.target_);
}
