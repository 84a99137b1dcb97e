// A figure's drawing: an SVG whose top-level groups are its parts, and beside it a JSON file that
// says how they are joined. In both, y runs downwards.
#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/Pixels.h"
#include "engine/values/Json.h"
#include "engine/values/Vector.h"

struct DrawingPart {
  std::string name, parent;
  Vec2 pivot;
  float left = 0, top = 0, right = 0, bottom = 0;
  // Other parts whose turns it shares in.
  Json follow;
  // One of several looks, "hair2", and the part whose place it takes; that part's own name for the
  // first look. Both are empty for a part that is always the same.
  std::string look, slot;

  bool IsOtherLook() const { return !slot.empty() && slot != name; }
};

class Drawing {
 public:
  // `name` without an ending. Throws std::runtime_error with the reason.
  explicit Drawing(const std::filesystem::path& name);

  const std::vector<DrawingPart>& Parts() const { return parts_; }
  const DrawingPart* Find(std::string_view name) const;
  // The part alone, `scale` pixels for each unit.
  Pixels Draw(const DrawingPart& part, float scale) const;

 private:
  std::string Group(const std::string& name) const;

  std::filesystem::path name_;
  std::string svg_, definitions_;
  std::vector<DrawingPart> parts_;
};

std::string ReadWholeFile(const std::filesystem::path& file);
// Throws std::runtime_error with file, line and reason.
Json ReadJsonFile(const std::filesystem::path& file);
