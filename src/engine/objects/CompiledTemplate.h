// A template as a package holds it: whatever it includes stands in its place, so that a screen
// opens without looking for other texts and putting them together.
#pragma once

#include <string>
#include <vector>

#include "engine/values/VectorFields.h"

struct TemplatePart {
  std::string name, tag;
  Vec3 at, turn, scale{1, 1, 1};
  Vec2 size;
  bool active = true;
  int layer = 0;
  // Paths count from it: the template's root, or that of something included.
  bool isRoot = false;
  int children = 0;
  std::vector<std::string> components;

  FIELDS(TemplatePart, void, name, tag, at, turn, scale, size, active, layer, isRoot, children,
         components)
};

// The fields of the components, a record for each. They are read straight into these when the whole
// tree stands, because references may point forwards.
struct TemplateContents {};
template <>
struct ValueTraits<TemplateContents> {
  static bool Read(TemplateContents& contents, JsonCursor& json);
  static void Write(const TemplateContents&, std::string& json) { json += "[]"; }
};

struct CompiledTemplate {
  // Parents first, each followed by all that is below it.
  std::vector<TemplatePart> parts;
  TemplateContents contents;

  FIELDS(CompiledTemplate, void, parts, contents)
};
