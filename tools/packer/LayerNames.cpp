/*
 * Walks a template's JSON and puts plain numbers where its components name a drawing layer.
 * NumberLayers goes through the tree, NumberFields picks out the order fields of a component, and
 * NumberOf works out a single text. Problems are gathered in the caller's list instead of thrown,
 * so that one run can tell several.
 */
#include "LayerNames.h"

#include <algorithm>
#include <charconv>
#include <string>

#include "core/scenes/SortingLayers.h"
#include "engine/objects/ComponentType.h"

namespace {
// IsInside takes the order of the next entry as the end of a layer, which holds only while the
// table is sorted.
static_assert(std::ranges::is_sorted(kSortingLayers, {}, &SortingLayer::order));
constexpr const SortingLayer* kEnd = std::end(kSortingLayers);

const SortingLayer* FindLayer(std::string_view name) {
  return std::ranges::find(kSortingLayers, name, &SortingLayer::name);
}

bool IsInside(const SortingLayer* layer, int order) {
  return order >= layer->order && (layer + 1 == kEnd || order < layer[1].order);
}

// "cover" or "cover + 2".
int NumberOf(std::string_view text, std::string& problem) {
  const std::string_view name = text.substr(0, text.find(" + "));
  const SortingLayer* layer = FindLayer(name);
  if (layer == kEnd) {
    std::vector<std::string_view> names;
    for (const SortingLayer& known : kSortingLayers) names.push_back(known.name);
    problem = "there is no layer \"" + std::string(name) + "\"" + Suggestion(name, names);
    return 0;
  }
  if (name == text) return layer->order;
  int above = 0;
  const char* end = text.data() + text.size();
  // The number starts after the name and the three characters of " + ", and must reach the end of
  // the text: "cover + 2x" stops at the x and is refused.
  if (std::from_chars(text.data() + name.size() + 3, end, above).ptr != end) {
    problem = "a layer is written \"cover\" or \"cover + 2\"";
  } else if (!IsInside(layer, layer->order + above)) {
    problem = "\"" + std::string(text) + "\" lies outside of its layer";
  }
  return layer->order + above;
}

bool IsOrder(const ComponentType& type, std::string_view field) {
  const Field* known = field.ends_with("Order") ? type.Info().Find(field) : nullptr;
  return known && known->type->kind == ValueKind::Int;
}

void NumberFields(const ComponentType& type, Json& component,
                  std::vector<TemplateProblem>& problems) {
  for (const auto& [field, value] : component.Entries()) {
    if (!IsOrder(type, field)) continue;
    // Read first, because Set puts a new number in this value's place.
    const int line = value.Line();
    std::string problem;
    if (value.IsText()) {
      component.Set(field, NumberOf(value.ToText(), problem));
    } else if (!IsInside(FindLayer("screens"), value.ToInt())) {
      problem = value.Write() + " lies outside of a screen: name its layer, as in \"cover + 2\"";
    }
    if (problem.empty()) continue;
    problems.push_back({line, std::string(type.Name()) + "." + field + ": " + problem});
  }
}
}  // namespace

void NumberLayers(Json& object, std::vector<TemplateProblem>& problems) {
  for (const auto& [key, value] : object.Entries()) {
    const ComponentType* type = value.IsObject() ? ComponentType::Find(key) : nullptr;
    if (type) NumberFields(*type, object.Member(key), problems);
  }
  // Member adds what an object lacks, so Find asks first.
  if (object.Find("with")) {
    Json& with = object.Member("with");
    for (const auto& [path, changes] : with.Entries()) NumberLayers(with.Member(path), problems);
  }
  if (!object.Find("children")) return;
  // Each child is numbered as a copy; the new list then replaces the old one, in the same order.
  Json children = Json::Array();
  for (Json child : object["children"].Items()) {
    NumberLayers(child, problems);
    children.Add(std::move(child));
  }
  object.Set("children", std::move(children));
}
