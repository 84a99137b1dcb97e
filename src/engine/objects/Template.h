// Screens, cells and scenes are written as JSON. The packer compiles them, and the program builds a
// hidden tree of the result, which is then copied wherever it is needed.
//
//   { "name": "UIGiftPanel", "size": [1920, 1080], "Panel": { "depth": 10 },
//     "UIGiftPanel": { "count": "head/count" },
//     "children": [
//       { "name": "head", "at": [0, 460], "children": [ { "name": "count", "Label": {} } ] },
//       { "include": "interface/button-main", "name": "all", "at": [700, -460],
//         "Button": { "onClick": "UIGiftPanel.ClickReceiveAll" },
//         "with": { "caption": { "Localizer": { "key": "gift_takeAll" } } } } ] }
//
// A key that begins with a capital letter is a component with its fields, and "enabled": false to
// switch it off. The object's own keys are name, at, turn (degrees), scale, size, active, layer,
// tag and children. "box": [left, top, width, height] says place and size at once, from the
// parent's upper left corner; a width or height of 0 or less ends that far from the other edge.
//
// An object that includes another template adds to it and overrides it, and null takes a component
// away; "with" does so for objects inside it, also through further includes. A reference is a path
// that counts from the template's root (the included one's, where it stands in or beside an
// include); a leading "../" counts from that root's parent, a leading "/" from the outermost root.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/values/Json.h"

class Object;

struct TemplateProblem {
  int line;
  std::string text;
};

// The included template's text by its name "package/name"; null when there is none.
using TemplateIncludes = std::function<const Json*(const std::string& name)>;

// Takes in all that the template includes. Whatever the text is, this and what follows take as much
// of it as they can: an unknown name is left out and told in `problems`. `lines` gets where each
// field was written, which packages do without.
std::string CompileTemplate(const Json& json, const TemplateIncludes& includes,
                            std::vector<TemplateProblem>& problems,
                            std::vector<int>* lines = nullptr);
// Null when this was never compiled. End the hidden tree with Destroy().
Object* BuildTemplate(std::string compiled, std::vector<TemplateProblem>& problems,
                      const std::vector<int>& lines = {});
// Both at once.
Object& ReadTemplate(const Json& json, const TemplateIncludes& includes,
                     std::vector<TemplateProblem>& problems);

// `; did you mean "..."?` with the name that is most like it, or nothing when none is.
std::string Suggestion(std::string_view name, const std::vector<std::string_view>& known);
