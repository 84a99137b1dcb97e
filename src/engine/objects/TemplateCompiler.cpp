/*
 * Turns a template into one text in a single walk over its objects. Add() lets Included() replace
 * an include by the template it names, sorts the keys into properties and components, and goes on
 * to the children. Included() puts the including object's keys over that template with Merge(),
 * and ChangePart() carries the changes under "with" to objects further in. The result is two lists
 * in step, the parts and the fields of their components. Problems are noted on the way and do not
 * stop the walk.
 */
#include <algorithm>
#include <cctype>
#include <utility>

#include "engine/objects/ComponentType.h"
#include "engine/objects/Template.h"
#include "engine/values/Vector.h"

namespace {

// Serves for one Compile(): its lists grow with the objects and are not emptied, and the includes
// and problems are held by reference.
class TemplateCompiler {
 public:
  TemplateCompiler(const TemplateIncludes& includes, std::vector<TemplateProblem>& problems,
                   std::vector<int>* lines)
      : includes_(includes), problems_(problems), lines_(lines) {}

  std::string Compile(const Json& json) {
    // What a root's box counts from.
    constexpr Vec2 kScreen{1920, 1080};
    Add(json, true, kScreen, 0);
    return R"({"parts":)" + parts_.Write() + R"(,"contents":)" + contents_.Write() + "}";
  }

 private:
  void Report(int line, std::string text) { problems_.push_back({line, std::move(text)}); }

  // Parts form a flat list, a parent before its children, each with the number of its children. A
  // root with "head", which holds "count", and then "all" gives root (2), head (1), count, all.
  // `size` is what the boxes of the children count from, and stays zero when the object gives
  // none.
  void Add(const Json& written, bool isRoot, Vec2 around, int depth) {
    const bool isIncluded = written.Find("include");
    // Must live until the children are done, since `json` and `children` refer to it.
    const Json merged = isIncluded ? Included(written, depth) : Json();
    const Json& json = isIncluded ? merged : written;

    Json part = Json::Object({{"name", json["name"].ToText()}});
    if (isRoot || isIncluded) part.Set("isRoot", true);
    Vec2 size;
    Json components = Json::Array();
    for (const auto& [key, value] : json.Entries()) {
      if (key == "box") {
        AddBox(part, size, value, around);
      } else if (key.empty() || !std::isupper(static_cast<unsigned char>(key[0]))) {
        AddProperty(part, size, key, value);
      } else if (!value.IsNull()) {
        AddComponent(components, key, value);
      }
    }
    if (components.Size() > 0) part.Set("components", std::move(components));
    const Json::List& children = json["children"].Items();
    if (!children.empty()) part.Set("children", static_cast<int>(children.size()));
    parts_.Add(std::move(part));
    for (const Json& child : children) Add(child, false, size, depth);
  }

  // The included template with what stands beside the include put over it.
  Json Included(const Json& json, int depth) {
    std::string name = json["include"].ToText();
    const Json* found = includes_ ? includes_(name) : nullptr;
    if (!found) Report(json.Line(), "there is no template \"" + name + "\"");
    // Cuts a chain of roots that include each other, which might lead back to its start. The
    // object then keeps only what it says itself.
    if (!found || depth > 20) return Without(json, {"include", "with"});
    Json merged = *found;
    // Resolved first, so that the keys nearer to the including object win and no include is left
    // at this level.
    if (merged.Find("include")) merged = Included(merged, depth + 1);
    Merge(merged, Without(json, {"include", "with"}));
    for (const auto& [path, changes] : json["with"].Entries()) {
      // Comes after Merge(), so that a path also finds children that were added beside the
      // include.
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

  // Components are joined field by field, one level deep: {"b": 3} over {"a": 1, "b": 2} gives
  // {"a": 1, "b": 3}. Children go behind those already there, and "with" is joined path by path.
  // Other values replace the old one, as does null, which Add() then passes over.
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
    // "head/count" leaves "count". After a last name min() keeps substr() within the path, and the
    // empty rest ends the search.
    std::string_view rest = path.substr(std::min(path.size(), name.size() + 1));
    for (const Json& child : json["children"].Items()) {
      // The first child of that name decides; a later one of the same name is not tried.
      if (child["name"].ToText() == name)
        return ChangePart(const_cast<Json&>(child), rest, changes);
    }
    if (!json.Find("include")) return false;
    // It stands in what this one includes, and is looked for when that is read.
    Merge(json.Member("with").Member(path), changes);
    return true;
  }

  void AddBox(Json& part, Vec2& size, const Json& box, Vec2 around) {
    if (box.Size() != 4) return Report(box.Line(), "a box is [left, top, width, height]");
    if (around == Vec2()) return Report(box.Line(), "a box needs a parent with a size");
    auto number = [&box](size_t index) { return static_cast<float>(box.At(index).ToDouble()); };
    const Vec2 corner{number(0), number(1)};
    size = {number(2), number(3)};
    // In a parent of 1920 by 1080, [100, 50, 0, 200] becomes 1820 wide and stays 200 high.
    if (size.x <= 0) size.x += around.x - corner.x;
    if (size.y <= 0) size.y += around.y - corner.y;
    // The distance between the two middles. In the example x is 100 + (1820 - 1920) / 2 = 50 and y
    // is 50 + (200 - 1080) / 2 = -390. A box counts downwards and "at" upwards, so "at" becomes
    // [50, 390].
    const Vec2 middle = corner + (size - around) * 0.5f;
    part.Set("size", Json(Json::List{size.x, size.y}));
    part.Set("at", Json(Json::List{middle.x, -middle.y}));
  }

  void AddProperty(Json& part, Vec2& size, const std::string& key, const Json& value) {
    static const std::vector<std::string_view> kKeys = {"name",     "at",      "turn",  "scale",
                                                        "size",     "active",  "layer", "tag",
                                                        "children", "include", "with",  "box"};
    // A lone number is short for a list: "turn": 90 gives [0, 0, 90], "scale": 2 gives [2, 2, 2]
    // and "size": 40 gives [40, 40].
    const bool isNumber = value.IsNumber();
    if (key == "turn" && isNumber) {
      part.Set(key, Json(Json::List{0, 0, value}));
    } else if (key == "scale" && isNumber) {
      part.Set(key, Json(Json::List{value, value, value}));
    } else if (key == "size") {
      const Json& height = isNumber ? value : value.At(1);
      const Json& width = isNumber ? value : value.At(0);
      size = {static_cast<float>(width.ToDouble()), static_cast<float>(height.ToDouble())};
      part.Set(key, Json(Json::List{size.x, size.y}));
    } else if (key == "at" || key == "turn" || key == "scale" || key == "active" ||
               key == "layer" || key == "tag") {
      part.Set(key, value);
    } else if (std::find(kKeys.begin(), kKeys.end(), key) == kKeys.end()) {
      // Known keys without a branch above, such as "name" and "children", are handled elsewhere
      // and pass in silence.
      Report(value.Line(), "an object has no \"" + key + "\"" + Suggestion(key, kKeys));
    }
  }

  void AddComponent(Json& components, const std::string& name, const Json& fields) {
    const ComponentType* type = ComponentType::Find(name);
    if (!type || type->IsAbstract()) {
      std::vector<std::string_view> names;
      for (const ComponentType* known : ComponentType::All()) names.push_back(known->Name());
      return Report(fields.Line(), "there is no component " + name + Suggestion(name, names));
    }
    // Name and fields are added together, so that the n-th name over all parts belongs to the n-th
    // entry of contents_. Fields that are no object still get an empty one to keep this.
    components.Add(name);
    contents_.Add(fields.IsObject() ? fields : Json::Object());
    if (!lines_) return;
    for (const auto& [key, value] : fields.Entries()) lines_->push_back(value.Line());
  }

  const TemplateIncludes& includes_;
  std::vector<TemplateProblem>& problems_;
  std::vector<int>* lines_;
  Json parts_ = Json::Array(), contents_ = Json::Array();
};

}  // namespace

std::string CompileTemplate(const Json& json, const TemplateIncludes& includes,
                            std::vector<TemplateProblem>& problems, std::vector<int>* lines) {
  return TemplateCompiler(includes, problems, lines).Compile(json);
}

std::string Suggestion(std::string_view name, const std::vector<std::string_view>& known) {
  // Counts the letters to change, insert or drop, whatever their case, keeping one row of the
  // table. `diagonal` saves the value of the row before, which is overwritten on the way.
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
  // Up to half as many steps as the name has letters are allowed: "siz" starts at 3 / 2 + 1 = 2,
  // so "size" at one step is found. Among equals the earlier name stays.
  size_t best = name.size() / 2 + 1;
  std::string_view nearest;
  for (std::string_view candidate : known) {
    size_t steps = distance(name, candidate);
    if (steps < best) best = steps, nearest = candidate;
  }
  return nearest.empty() ? "" : "; did you mean \"" + std::string(nearest) + "\"?";
}
