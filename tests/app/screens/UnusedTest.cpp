// What the code offers to templates, and none of them takes up: a component, a reference to a
// widget, an operation that the code does not call either. Each is a mistake, or stands in
// unused.txt with its reason.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>
#include <string>

#include "engine/files/Files.h"
#include "engine/objects/ComponentType.h"
#include "engine/values/Json.h"

namespace {

constexpr char kList[] = "tests/app/screens/unused.txt";

// What the templates use. The workshop shows things to developers, which does not count.
struct Uses {
  std::set<const ComponentType*> types;
  // By the first type of the line that has the field.
  std::set<std::pair<const ComponentType*, std::string_view>> fields;
  std::set<std::pair<const ComponentType*, std::string>> calls;
};

const ComponentType* OwnerOf(const ComponentType* type, std::string_view field) {
  while (type->Base() && type->Base()->Info().Find(field)) type = type->Base();
  return type;
}

// Events call "Component.Operation(argument)", also behind the path of another object.
void ReadCalls(std::string_view text, Uses& uses) {
  const auto isLetter = [](char c) {
    return std::isalnum(static_cast<unsigned char>(c)) || c == '_';
  };
  for (size_t dot = text.find('.'); dot != text.npos; dot = text.find('.', dot + 1)) {
    size_t begin = dot, end = dot + 1;
    while (begin > 0 && isLetter(text[begin - 1])) --begin;
    while (end < text.size() && isLetter(text[end])) ++end;
    const ComponentType* type = ComponentType::Find(text.substr(begin, dot - begin));
    if (type) uses.calls.emplace(type, text.substr(dot + 1, end - dot - 1));
  }
}

void ReadUses(const Json& json, Uses& uses) {
  if (json.IsText()) ReadCalls(json.ToText(), uses);
  for (const Json& item : json.Items()) ReadUses(item, uses);
  for (const auto& [key, value] : json.Entries()) {
    ReadUses(value, uses);
    const ComponentType* type = value.IsObject() ? ComponentType::Find(key) : nullptr;
    if (!type) continue;
    for (const auto& [name, to] : value.Entries()) {
      const Field* field = type->Info().Find(name);
      if (field && !to.IsNull()) uses.fields.emplace(OwnerOf(type, name), field->name);
    }
    for (; type; type = type->Base()) uses.types.insert(type);
  }
}

Uses UsesOfTheContent() {
  Uses uses;
  for (const char* content : {"content/packages", "content/shipped", "content/resources"}) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(content)) {
      const std::string path = file.path().string();
      if (file.path().extension() != ".json" || path.find("/workshop/") != path.npos) continue;
      ReadUses(Json::Parse(*ReadFile(path)), uses);
    }
  }
  return uses;
}

std::string Code() {
  std::string all;
  for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
    if (file.is_regular_file()) all += *ReadFile(file.path().string());
  }
  return all;
}

bool IsReference(const Field& field) {
  return field.type->redirect && field.type->kind != ValueKind::Record;
}

bool IsMadeIn(const std::string& code, const std::string& component) {
  return code.find("Add<" + component + ">") != code.npos ||
         code.find("PartOf<" + component + ">") != code.npos;
}

// Anywhere but in its declaration and definition: there a type stands in front, or "::".
bool IsCalledIn(const std::string& code, const std::string& operation) {
  for (size_t at = code.find(operation + "("); at != code.npos;
       at = code.find(operation + "(", at + 1)) {
    const size_t before = code.find_last_not_of(" \n", at - 1);
    const bool isArrow = code[before] == '>' && code[before - 1] == '-';
    if (isArrow || std::string_view(".(){};!,=?|").find(code[before]) != std::string::npos) {
      return true;
    }
  }
  return false;
}

// By its name on this type, on a base that it overrides or on one that derives from it.
bool IsCalled(const ComponentType& type, std::string_view operation, const Uses& uses) {
  return std::ranges::any_of(uses.calls, [&](const auto& call) {
    return call.second == operation && (call.first->Is(type) || type.Is(*call.first));
  });
}

// "Component", "Component.widget" and "Component.Operation()".
std::set<std::string> Unused() {
  const Uses uses = UsesOfTheContent();
  const std::string code = Code();
  std::set<std::string> unused;
  for (const ComponentType* type : ComponentType::All()) {
    const std::string name(type->Name());
    if (!uses.types.contains(type)) {
      if (!type->IsAbstract() && !IsMadeIn(code, name)) unused.insert(name);
      continue;
    }
    for (const Field& field : type->Info().Fields()) {
      if (!IsReference(field) || OwnerOf(type, field.name) != type) continue;
      if (!uses.fields.contains({type, field.name})) {
        unused.insert(name + "." + std::string(field.name));
      }
    }
    for (const std::string_view operation : type->OperationNames()) {
      const bool isOwn =
          !type->Base() || type->FindOperation(operation) != type->Base()->FindOperation(operation);
      if (!isOwn || IsCalled(*type, operation, uses)) continue;
      if (IsCalledIn(code, std::string(operation))) continue;
      unused.insert(name + "." + std::string(operation) + "()");
    }
  }
  return unused;
}

// A line names a component, or after a colon what of it is unused. Above each group stands why.
std::set<std::string> Excused() {
  std::set<std::string> excused;
  std::ifstream list(kList);
  for (std::string line; std::getline(list, line);) {
    if (line.starts_with('#')) continue;
    std::istringstream words(line);
    std::string component, part;
    words >> component;
    if (component.empty()) continue;
    if (component.back() != ':') excused.insert(component);
    component.back() = '.';
    while (words >> part) excused.insert(component + part);
  }
  return excused;
}

TEST(Templates, UseWhatTheCodeOffers) {
  if (!ComponentType::Find("WorkshopPages")) GTEST_SKIP() << "The developers' tools are left out.";
  const std::set<std::string> unused = Unused(), excused = Excused();
  for (const std::string& name : unused) {
    EXPECT_TRUE(excused.contains(name))
        << "No template uses " << name << ". Bind it, or say in " << kList << " why not";
  }
  for (const std::string& name : excused) {
    EXPECT_TRUE(unused.contains(name))
        << name << " is used after all, or gone: take it out of " << kList;
  }
}

}  // namespace
