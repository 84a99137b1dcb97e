/*
 * Turns a figure's text into shared data and answers lookups by name on it. FromAsset goes through
 * Read, then attaches the picture, and yields a figure only when both succeed. PartFor builds on
 * the other lookups to choose what a slot draws, and an index of -1 or a null pointer carries a
 * miss back to the caller.
 */
#include "engine/figures/FigureData.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/figures/FigureReader.h"
#include "engine/graphics/Texture.h"

namespace {

template <typename List>
int IndexOf(const List& list, std::string_view name) {
  // Of entries with the same name the first wins. The projection returns a reference, so no name
  // is copied while searching.
  auto found = std::ranges::find(
      list, name, [](const auto& entry) -> auto& { return entry.name; });
  return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

}  // namespace

void FigureSkin::Add(const FigureSkin& other) {
  // Where both skins name the same slot and look, the other's part replaces this one's, so the
  // order of calls matters.
  for (const auto& [key, part] : other.parts_) parts_[key] = part;
}

int FigureSkin::Find(int slot, const std::string& look) const {
  auto found = parts_.find({slot, look});
  return found == parts_.end() ? -1 : found->second;
}

std::shared_ptr<FigureData> FigureData::Read(std::string_view text, std::string* error) {
  FigureReader reader;
  auto data = reader.Read(text);
  if (!data && error) *error = reader.Problem();
  return data;
}

std::shared_ptr<FigureData> FigureData::FromAsset(AssetBytes bytes) {
  std::string problem;
  auto data = Read(bytes.data, &problem);
  if (!data) {
    LogWarning("Unreadable figure: " + bytes.path + ": " + problem);
    return nullptr;
  }
  data->texture = Texture::FromFile(std::move(bytes.file), bytes.path);
  return data->texture ? data : nullptr;
}

int FigureData::FindBone(std::string_view name) const { return IndexOf(bones, name); }
int FigureData::FindSlot(std::string_view name) const { return IndexOf(slots, name); }
int FigureData::FindPart(std::string_view name) const { return IndexOf(parts, name); }

std::shared_ptr<const FigureSkin> FigureData::FindSkin(std::string_view name) const {
  auto found = std::ranges::find(
      skins, name, [](const auto& skin) -> auto& { return skin->Name(); });
  return found == skins.end() ? nullptr : *found;
}

const FigureAnimation* FigureData::FindAnimation(std::string_view name) const {
  // A name may stand for one that stands for another, but not for ever.
  for (size_t i = 0; i < otherNames.size(); ++i) {
    auto other = otherNames.find(name);
    if (other == otherNames.end()) break;
    name = other->second;
  }
  int index = IndexOf(animations, name);
  // Points into the list, and FigurePlayer keys its mixes by this address, so the list must not
  // change once players use it.
  return index < 0 ? nullptr : &animations[index];
}

int FigureData::PartFor(const FigureSkin* skin, int slot, const std::string& look) const {
  if (look.empty()) return -1;
  // A stored -1 counts as silence, so a skin cannot use it to hide a part that a later step finds.
  int part = skin ? skin->Find(slot, look) : -1;
  if (part >= 0) return part;
  auto base = FindSkin("default");
  part = base ? base->Find(slot, look) : -1;
  return part >= 0 ? part : FindPart(look);
}
