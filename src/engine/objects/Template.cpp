/*
 * Builds a tree of objects from a compiled template in two passes: first all objects and
 * components, then the fields of the components. A path in a field can therefore name an object
 * that comes later in the text. The readers of references and events are called from deep inside
 * the JSON code and reach the tree through the current `TemplateReader`. Problems are collected
 * with their line, and reading goes on after them where it can.
 */
#include "engine/objects/Template.h"

#include <algorithm>

#include "engine/objects/AuthoredEvent.h"
#include "engine/objects/CompiledTemplate.h"
#include "engine/objects/Object.h"

class TemplateReader {
 public:
  // Readers form a stack through `outer_`, so a template may be built while another is being read.
  // Both arguments are kept by reference and must outlive the reader.
  TemplateReader(std::vector<TemplateProblem>& problems, const std::vector<int>& lines)
      : problems_(problems), lines_(lines), outer_(current_) {
    current_ = this;
  }
  ~TemplateReader() { current_ = outer_; }

  // Reading the JSON comes back to ReadContents through the current reader, which makes the tree.
  // The result is null if no part was made, and a tree with problems is still returned.
  Object* Read(std::string text) {
    std::string reason;
    if (!ReadJson(std::move(text), compiled_, &reason)) Report(0, std::move(reason));
    return outermost_;
  }

  static TemplateReader* Current() { return current_; }

  // The rest has been read by now.
  bool ReadContents(JsonCursor& json) {
    size_t next = 0;
    if (!compiled_.parts.empty()) outermost_ = &Make(next, nullptr);
    // Taken only after Make has filled the list, because growing it would invalidate the iterator.
    // The items follow the order in which Make listed the components.
    auto component = components_.begin();
    return json.EachItem([&](JsonCursor& fields) {
      if (component != components_.end()) ReadFields(*component++, fields);
    });
  }

  // Null, with a message, when there is no such object.
  Object* Resolve(std::string_view path) {
    bool fromOutermost = path.starts_with('/');
    if (fromOutermost) path.remove_prefix(1);
    const Object* root = fromOutermost ? outermost_ : scope_;
    // From the scope, "../head/count" goes up one parent and then looks for "head/count". At the
    // top the climb stops, and what is left of the path goes to Find.
    for (; path.starts_with("../") && root->Parent(); path.remove_prefix(3)) root = root->Parent();
    Object* found = path == "." ? const_cast<Object*>(root) : root->Find(path);
    if (!found)
      Report(line_, "there is no object \"" + std::string(path) + "\" in " + root->Name());
    return found;
  }

 private:
  struct Made {
    // Null for one that this program does not know.
    Component* component;
    // Where paths in the fields of this component start, unless they begin with a slash.
    const Object* scope;
  };

  void Report(int line, std::string text) { problems_.push_back({line, std::move(text)}); }

  // Parts stand parents first, and `next` runs through them across the whole recursion. If part 0
  // has two children and part 1 has one, part 2 goes below part 1 and part 3 below part 0.
  Object& Make(size_t& next, const Object* scope) {
    const TemplatePart& part = compiled_.parts[next++];
    auto* object = new Object(part.name);
    // A part marked as root starts a scope of its own for itself and what is below it, so its
    // paths do not depend on where it was put.
    if (!scope || part.isRoot) scope = object;
    object->tag_ = part.tag;
    object->position_ = part.at;
    object->rotation_ = part.turn;
    object->scale_ = part.scale;
    object->size_ = part.size;
    object->activeSelf_ = part.active;
    object->layer_ = part.layer;
    for (const std::string& name : part.components) {
      const ComponentType* type = ComponentType::Find(name);
      Component* component = type ? type->Make() : nullptr;
      if (component) object->Adopt(*component);
      if (!component) Report(0, "there is no component " + name);
      // An unknown component is listed too; without its entry, all later fields would go to the
      // wrong component.
      components_.push_back({component, scope});
    }
    // The second condition keeps a child count that is too large from reading past the last part.
    for (int i = 0; i < part.children && next < compiled_.parts.size(); ++i) {
      Object& child = Make(next, scope);
      child.parent_ = object;
      object->children_.push_back(&child);
    }
    return *object;
  }

  void ReadFields(const Made& made, JsonCursor& fields) {
    scope_ = made.scope;
    fields.EachMember([&](std::string_view key, JsonCursor& value) {
      line_ = fieldsRead_ < lines_.size() ? lines_[fieldsRead_] : 0;
      ++fieldsRead_;
      if (made.component) ReadField(*made.component, key, value);
    });
  }

  void ReadField(Component& component, std::string_view key, JsonCursor& value) {
    // This key belongs to every component and is taken before the type's own fields are searched.
    if (key == "enabled") {
      value.Read(component.switchedOn_);
      return;
    }
    const ComponentType& type = component.Type();
    const Field* field = type.Info().Find(key);
    if (!field) {
      std::vector<std::string_view> names;
      for (const Field& known : type.Info().Fields()) names.push_back(known.name);
      return Report(line_, std::string(type.Name()) + " has no field \"" + std::string(key) + "\"" +
                               Suggestion(key, names));
    }
    // The offset counts from the start of the type's record, which need not be where the component
    // itself starts.
    void* member = static_cast<char*>(type.Record(component)) + field->offset;
    const bool fits = field->type->read(member, value);
    // Fetched even if the value fits: an event, for instance, drops a faulty call with a message
    // and still reads as a whole.
    std::string reason = value.TakeProblems();
    if (!fits) reason += "the value has the wrong type";
    if (reason.empty()) return;
    reason.erase(reason.find_last_not_of('\n') + 1);
    Report(line_, std::string(type.Name()) + "." + std::string(key) + ": " + reason);
  }

  static TemplateReader* current_;
  std::vector<TemplateProblem>& problems_;
  const std::vector<int>& lines_;
  TemplateReader* outer_;
  CompiledTemplate compiled_;
  std::vector<Made> components_;
  size_t fieldsRead_ = 0;
  Object* outermost_ = nullptr;
  const Object* scope_ = nullptr;
  int line_ = 0;
};

TemplateReader* TemplateReader::current_ = nullptr;

bool ValueTraits<TemplateContents>::Read(TemplateContents&, JsonCursor& json) {
  return TemplateReader::Current()->ReadContents(json);
}

Object* BuildTemplate(std::string compiled, std::vector<TemplateProblem>& problems,
                      const std::vector<int>& lines) {
  return TemplateReader(problems, lines).Read(std::move(compiled));
}

Object& ReadTemplate(const Json& json, const TemplateIncludes& includes,
                     std::vector<TemplateProblem>& problems) {
  std::vector<int> lines;
  std::string compiled = CompileTemplate(json, includes, problems, &lines);
  return *BuildTemplate(std::move(compiled), problems, lines);
}

// ---- References

bool AuthoredReference::Read(JsonCursor& json, Cast cast, std::string_view type, void*& target,
                             uint64_t& id) {
  std::string path;
  if (!json.Read(path)) return json.Report("a reference is the path of an object"), false;
  // An empty path is valid and leaves the target as it was.
  if (path.empty()) return true;
  TemplateReader* reader = TemplateReader::Current();
  Object* object = reader ? reader->Resolve(path) : nullptr;
  if (!object) return false;
  if (type == TypeName<Object>()) {
    target = object;
    id = object->InstanceID();
    return true;
  }
  for (Component* component : object->Components()) {
    // The first component that the cast accepts wins. The target may point at an interface inside
    // it, so the id is taken from the component itself.
    target = cast ? cast(*component) : nullptr;
    if (!target) continue;
    id = component->InstanceID();
    return true;
  }
  json.Report("\"" + path + "\" has no component " + std::string(type));
  return false;
}

// ---- Events

bool ValueTraits<AuthoredEvent>::Read(AuthoredEvent& event, JsonCursor& json) {
  TemplateReader* reader = TemplateReader::Current();
  // Accepts one call as a plain string, or a list of them.
  std::vector<std::string> calls(1);
  if (!json.Read(calls[0]) && !ValueTraits<std::vector<std::string>>::Read(calls, json))
    return false;
  event.calls_.clear();
  for (const std::string& written : calls) {
    std::string_view text = written;
    if (text.empty()) continue;
    AuthoredEvent::Call call{};
    std::string_view argument;
    // A call reads "target:Component.operation(argument)", with target and argument optional. The
    // argument is cut off first, so in "head:Label.SetText('a:b.c')" its colon and dot split
    // nothing. The last closing bracket ends it, which leaves brackets inside it whole.
    if (size_t bracket = text.find('('); bracket != std::string_view::npos) {
      argument = text.substr(bracket + 1, text.rfind(')') - bracket - 1);
      text = text.substr(0, bracket);
    }
    if (size_t colon = text.find(':'); colon != std::string_view::npos) {
      call.hasTarget = true;
      call.target = reader ? reader->Resolve(text.substr(0, colon)) : nullptr;
      // Only this call is dropped; the others still count.
      if (!call.target) continue;
      text.remove_prefix(colon + 1);
    }
    std::string_view component = text.substr(0, text.find('.'));
    // Without a dot the operation is empty; the minimum keeps the start within the text, where
    // substr would otherwise throw.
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
    // Compared before the quotes come off, so "$value" within quotes is ordinary text.
    call.passesValue = argument == "$value";
    if (argument.size() >= 2 && (argument.front() == '"' || argument.front() == '\'')) {
      argument = argument.substr(1, argument.size() - 2);
    }
    switch (call.operation->takes) {
      case Operation::Takes::Nothing:
        break;
      case Operation::Takes::Flag:
        // Anything but exactly "true" means false, an empty argument too.
        call.argument = argument == "true";
        break;
      case Operation::Takes::Number:
        call.argument = Json::Parse(argument).ToDouble();
        break;
      case Operation::Takes::Text:
        call.argument = std::string(argument);
        break;
      case Operation::Takes::Object:
        // "$value" is no path and must not be looked up. A path that leads nowhere is reported,
        // but the call stays, with a Ref that reads none.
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
    // The text ends in an opening bracket only before the first entry, so no comma leads the list.
    if (json.back() != '[') json += ',';
    AppendJson(json, std::string_view(std::string(call.type->Name()) + "." +
                                      std::string(call.operation->name)));
  }
  json += ']';
}

// A copied event still points into the source tree. Targets and object arguments inside that tree
// move to their copies, and those outside it stay.
void ValueTraits<AuthoredEvent>::Redirect(AuthoredEvent& event, const CopyMap& copies) {
  for (AuthoredEvent::Call& call : event.calls_) {
    copies.Redirect(call.target);
    if (auto* object = std::get_if<Ref<Object>>(&call.argument)) copies.Redirect(*object);
  }
}
