#include "engine/objects/Template.h"

#include <algorithm>
#include <cctype>
#include <deque>

#include "engine/objects/AuthoredEvent.h"
#include "engine/objects/Object.h"

class TemplateReader {
 public:
  TemplateReader(const TemplateIncludes& includes, std::vector<TemplateProblem>& problems)
      : includes_(includes), problems_(problems), outer_(current_) {
    current_ = this;
  }
  ~TemplateReader() { current_ = outer_; }

  Object& Read(const Json& json) {
    Object& root = ReadObject(json, nullptr, kScreen, 0);
    outermost_ = &root;
    // References may point forwards, so fields are read when the whole tree stands.
    for (const Pending& pending : pending_) ReadFields(pending);
    return root;
  }

  static TemplateReader* Current() { return current_; }

  // Null, with a message, when there is no such object.
  Object* Resolve(std::string_view path) {
    bool fromOutermost = path.starts_with('/');
    if (fromOutermost) path.remove_prefix(1);
    const Object* root = fromOutermost ? outermost_ : scope_;
    for (; path.starts_with("../") && root->Parent(); path.remove_prefix(3)) root = root->Parent();
    Object* found = path == "." ? const_cast<Object*>(root) : root->Find(path);
    if (!found)
      Report(line_, "there is no object \"" + std::string(path) + "\" in " + root->Name());
    return found;
  }
  void Report(std::string text) { Report(line_, std::move(text)); }
  const Object& Scope() const { return *scope_; }

 private:
  // What a root's box counts from.
  static constexpr Vec2 kScreen{1920, 1080};

  struct Pending {
    Component* component;
    const Json* fields;
    const Object* scope;
  };

  void Report(int line, std::string text) { problems_.push_back({line, std::move(text)}); }

  Object& ReadObject(const Json& written, const Object* scope, Vec2 around, int depth) {
    const bool isIncluded = written.Find("include");
    const Json& json = isIncluded ? merged_.emplace_back(Included(written, depth)) : written;
    auto* object = new Object(json["name"].ToText());
    if (!scope || isIncluded) scope = object;
    for (const auto& [key, value] : json.Entries()) {
      if (key == "box") {
        ReadBox(*object, value, around);
      } else if (key.empty() || !std::isupper(static_cast<unsigned char>(key[0]))) {
        ReadProperty(*object, key, value);
      } else if (!value.IsNull()) {
        ReadComponent(*object, key, value, scope);
      }
    }
    for (const Json& child : json["children"].Items()) {
      Object& made = ReadObject(child, scope, object->size_, depth);
      made.parent_ = object;
      object->children_.push_back(&made);
    }
    return *object;
  }

  // The included template with what stands beside the include put over it.
  Json Included(const Json& json, int depth) {
    std::string name = json["include"].ToText();
    const Json* found = includes_ ? includes_(name) : nullptr;
    if (!found) Report(json.Line(), "there is no template \"" + name + "\"");
    if (!found || depth > 20) return Without(json, {"include", "with"});
    Json merged = *found;
    if (merged.Find("include")) merged = Included(merged, depth + 1);
    Merge(merged, Without(json, {"include", "with"}));
    for (const auto& [path, changes] : json["with"].Entries()) {
      if (!ChangePart(merged, path, changes)) {
        Report(changes.Line(), "\"" + name + "\" has no object \"" + path + "\"");
      }
    }
    return merged;
  }

  static Json Without(Json json, std::initializer_list<std::string_view> keys) {
    for (std::string_view key : keys) json.Remove(key);
    return json;
  }

  static void Merge(Json& target, const Json& changes) {
    for (const auto& [key, value] : changes.Entries()) {
      // Of these the one that is said last counts.
      if (key == "at" || key == "size" || key == "box") target.Remove(key);
      Json& member = target.Member(key);
      if (key == "with") {
        for (const auto& [path, inner] : value.Entries()) Merge(member.Member(path), inner);
      } else if (key == "children") {
        for (const Json& child : value.Items()) member.Add(child);
      } else if (member.IsObject() && value.IsObject()) {
        for (const auto& [field, content] : value.Entries()) member.Set(field, content);
      } else {
        member = value;
      }
    }
  }

  // False when there is no such object.
  static bool ChangePart(Json& json, std::string_view path, const Json& changes) {
    if (path.empty()) return Merge(json, changes), true;
    std::string_view name = path.substr(0, path.find('/'));
    std::string_view rest = path.substr(std::min(path.size(), name.size() + 1));
    for (const Json& child : json["children"].Items()) {
      if (child["name"].ToText() == name)
        return ChangePart(const_cast<Json&>(child), rest, changes);
    }
    if (!json.Find("include")) return false;
    // It stands in what this one includes, and is looked for when that is read.
    Merge(json.Member("with").Member(path), changes);
    return true;
  }

  void ReadBox(Object& object, const Json& box, Vec2 around) {
    if (box.Size() != 4) return Report(box.Line(), "a box is [left, top, width, height]");
    if (around == Vec2()) return Report(box.Line(), "a box needs a parent with a size");
    auto number = [&box](size_t index) { return static_cast<float>(box.At(index).ToDouble()); };
    const Vec2 corner{number(0), number(1)};
    Vec2 size{number(2), number(3)};
    if (size.x <= 0) size.x += around.x - corner.x;
    if (size.y <= 0) size.y += around.y - corner.y;
    const Vec2 middle = corner + (size - around) * 0.5f;
    object.size_ = size;
    object.position_ = {middle.x, -middle.y, 0};
  }

  void ReadProperty(Object& object, const std::string& key, const Json& value) {
    static const std::vector<std::string_view> kKeys = {"name",     "at",      "turn",  "scale",
                                                        "size",     "active",  "layer", "tag",
                                                        "children", "include", "with",  "box"};
    auto vector = [&value](Vec3 fallback) {
      if (!value.IsArray()) return fallback;
      return Vec3{static_cast<float>(value.At(0).ToDouble(fallback.x)),
                  static_cast<float>(value.At(1).ToDouble(fallback.y)),
                  static_cast<float>(value.At(2).ToDouble(fallback.z))};
    };
    auto number = static_cast<float>(value.ToDouble());
    if (key == "at") {
      object.position_ = vector({});
    } else if (key == "turn") {
      object.rotation_ = vector({0, 0, number});
    } else if (key == "scale") {
      object.scale_ = value.IsNumber() ? Vec3{number, number, number} : vector({1, 1, 1});
    } else if (key == "size") {
      object.size_ = vector({number, number, 0}).XY();
    } else if (key == "active") {
      object.activeSelf_ = value.ToBool(true);
    } else if (key == "layer") {
      object.layer_ = value.ToInt();
    } else if (key == "tag") {
      object.tag_ = value.ToText();
    } else if (std::find(kKeys.begin(), kKeys.end(), key) == kKeys.end()) {
      Report(value.Line(), "an object has no \"" + key + "\"" + Suggestion(key, kKeys));
    }
  }

  void ReadComponent(Object& object, const std::string& name, const Json& fields,
                     const Object* scope) {
    const ComponentType* type = ComponentType::Find(name);
    Component* component = type ? type->Make() : nullptr;
    if (!component) {
      std::vector<std::string_view> names;
      for (const ComponentType* known : ComponentType::All()) names.push_back(known->Name());
      return Report(fields.Line(), "there is no component " + name + Suggestion(name, names));
    }
    object.Adopt(*component);
    pending_.push_back({component, &fields, scope});
  }

  void ReadFields(const Pending& pending) {
    Component& component = *pending.component;
    const ComponentType& type = component.Type();
    scope_ = pending.scope;
    for (const auto& [key, value] : pending.fields->Entries()) {
      line_ = value.Line();
      if (key == "enabled") {
        component.switchedOn_ = value.ToBool(true);
        continue;
      }
      const Field* field = type.Info().Find(key);
      if (!field) {
        std::vector<std::string_view> names;
        for (const Field& known : type.Info().Fields()) names.push_back(known.name);
        Report(std::string(type.Name()) + " has no field \"" + key + "\"" + Suggestion(key, names));
        continue;
      }
      std::string reason;
      void* member = static_cast<char*>(type.Record(component)) + field->offset;
      if (!ReadJsonValue(value.Write(), member, *field->type, &reason)) {
        reason.erase(reason.find_last_not_of('\n') + 1);
        Report(std::string(type.Name()) + "." + key + ": " + reason);
      }
    }
  }

  static TemplateReader* current_;
  const TemplateIncludes& includes_;
  std::vector<TemplateProblem>& problems_;
  TemplateReader* outer_;
  std::vector<Pending> pending_;
  // What was made of the includes.
  std::deque<Json> merged_;
  const Object* outermost_ = nullptr;
  const Object* scope_ = nullptr;
  int line_ = 0;
};

TemplateReader* TemplateReader::current_ = nullptr;

Object& ReadTemplate(const Json& json, const TemplateIncludes& includes,
                     std::vector<TemplateProblem>& problems) {
  return TemplateReader(includes, problems).Read(json);
}

std::string Suggestion(std::string_view name, const std::vector<std::string_view>& known) {
  auto distance = [](std::string_view a, std::string_view b) {
    std::vector<size_t> row(b.size() + 1);
    for (size_t j = 0; j <= b.size(); ++j) row[j] = j;
    for (size_t i = 1; i <= a.size(); ++i) {
      size_t diagonal = std::exchange(row[0], i);
      for (size_t j = 1; j <= b.size(); ++j) {
        bool same = std::tolower(static_cast<unsigned char>(a[i - 1])) ==
                    std::tolower(static_cast<unsigned char>(b[j - 1]));
        size_t changed = diagonal + (same ? 0 : 1);
        diagonal = row[j];
        row[j] = std::min({changed, row[j] + 1, row[j - 1] + 1});
      }
    }
    return row.back();
  };
  size_t best = name.size() / 2 + 1;
  std::string_view nearest;
  for (std::string_view candidate : known) {
    size_t steps = distance(name, candidate);
    if (steps < best) best = steps, nearest = candidate;
  }
  return nearest.empty() ? "" : "; did you mean \"" + std::string(nearest) + "\"?";
}

// ---- References

bool AuthoredReference::Read(JsonCursor& json, Cast cast, bool wantsObject, void*& target,
                             uint64_t& id) {
  std::string path;
  if (!json.Read(path)) return json.Report("a reference is the path of an object"), false;
  if (path.empty()) return true;
  TemplateReader* reader = TemplateReader::Current();
  Object* object = reader ? reader->Resolve(path) : nullptr;
  if (!object) return false;
  if (wantsObject) {
    target = object;
    id = object->InstanceID();
    return true;
  }
  for (Component* component : object->Components()) {
    target = cast ? cast(*component) : nullptr;
    if (!target) continue;
    id = component->InstanceID();
    return true;
  }
  json.Report("\"" + path + "\" has no component of the type that is wanted");
  return false;
}

// ---- Events

bool ValueTraits<AuthoredEvent>::Read(AuthoredEvent& event, JsonCursor& json) {
  TemplateReader* reader = TemplateReader::Current();
  std::vector<std::string> calls(1);
  if (!json.Read(calls[0]) && !ValueTraits<std::vector<std::string>>::Read(calls, json))
    return false;
  event.calls_.clear();
  for (const std::string& written : calls) {
    std::string_view text = written;
    if (text.empty()) continue;
    AuthoredEvent::Call call{};
    std::string_view argument;
    if (size_t bracket = text.find('('); bracket != std::string_view::npos) {
      argument = text.substr(bracket + 1, text.rfind(')') - bracket - 1);
      text = text.substr(0, bracket);
    }
    if (size_t colon = text.find(':'); colon != std::string_view::npos) {
      call.hasTarget = true;
      call.target = reader ? reader->Resolve(text.substr(0, colon)) : nullptr;
      if (!call.target) continue;
      text.remove_prefix(colon + 1);
    }
    std::string_view component = text.substr(0, text.find('.'));
    std::string_view operation = text.substr(std::min(text.size(), component.size() + 1));
    call.type = ComponentType::Find(component);
    if (!call.type) {
      std::vector<std::string_view> names;
      for (const ComponentType* known : ComponentType::All()) names.push_back(known->Name());
      json.Report("there is no component \"" + std::string(component) + "\"" +
                  Suggestion(component, names));
      continue;
    }
    call.operation = call.type->FindOperation(operation);
    if (!call.operation) {
      json.Report(std::string(component) + " has no operation \"" + std::string(operation) + "\"" +
                  Suggestion(operation, call.type->OperationNames()));
      continue;
    }
    if (call.target && !call.target->Get(*call.type)) {
      json.Report(call.target->Name() + " has no component " + std::string(component));
      continue;
    }
    call.passesValue = argument == "$value";
    if (argument.size() >= 2 && (argument.front() == '"' || argument.front() == '\'')) {
      argument = argument.substr(1, argument.size() - 2);
    }
    switch (call.operation->takes) {
      case Operation::Takes::Nothing:
        break;
      case Operation::Takes::Flag:
        call.argument = argument == "true";
        break;
      case Operation::Takes::Number:
        call.argument = Json::Parse(argument).ToDouble();
        break;
      case Operation::Takes::Text:
        call.argument = std::string(argument);
        break;
      case Operation::Takes::Object:
        if (!call.passesValue && !argument.empty() && reader) {
          call.argument = Ref<Object>(reader->Resolve(argument));
        }
        break;
    }
    event.calls_.push_back(std::move(call));
  }
  return true;
}

void ValueTraits<AuthoredEvent>::Write(const AuthoredEvent& event, std::string& json) {
  json += '[';
  for (const AuthoredEvent::Call& call : event.calls_) {
    if (json.back() != '[') json += ',';
    AppendJson(json, std::string_view(std::string(call.type->Name()) + "." +
                                      std::string(call.operation->name)));
  }
  json += ']';
}

void ValueTraits<AuthoredEvent>::Redirect(AuthoredEvent& event, const CopyMap& copies) {
  for (AuthoredEvent::Call& call : event.calls_) {
    copies.Redirect(call.target);
    if (auto* object = std::get_if<Ref<Object>>(&call.argument)) copies.Redirect(*object);
  }
}
