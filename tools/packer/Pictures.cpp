/*
 * Decodes pictures, and lays those of a folder on one sheet together with JSON that gives each
 * sprite's area by its file name without extension. The order of the sorted files ties it
 * together: index i means the same picture in the files, the sheet and the places.
 */
#include "Pictures.h"

#include <algorithm>

#include "ContentProblem.h"
#include "SourceFiles.h"
#include "figures/PictureSheet.h"

namespace fs = std::filesystem;

namespace {
// Compares the bytes with themselves one pixel of four bytes further on, so it needs at least one
// pixel.
bool HasOneColor(const Pixels& picture) {
  return std::equal(picture.rgba.begin() + 4, picture.rgba.end(), picture.rgba.begin());
}
}  // namespace

Pixels DrawPicture(const fs::path& file) {
  std::optional<Pixels> pixels = Pixels::Decode(ReadSource(file));
  if (!pixels) throw ContentProblem(file, "is no picture that can be drawn");
  return std::move(*pixels);
}

PackedAtlas PackAtlas(const fs::path& folder) {
  std::vector<fs::path> files = FilesBelow(folder);
  fs::path slicesFile = folder / "slices.json";
  std::erase(files, slicesFile);
  if (files.empty()) throw ContentProblem(folder, "an atlas without pictures");
  Json slices = fs::exists(slicesFile) ? ReadSourceJson(slicesFile) : Json::Object();

  PictureSheet sheet;
  for (const fs::path& file : files) sheet.Add(DrawPicture(file));
  std::vector<PictureSheet::Place> places = sheet.Arrange();
  if (places.empty())
    throw ContentProblem(folder, "too much for one atlas; make two folders of it");

  Json sprites = Json::Object();
  for (size_t i = 0; i < files.size(); ++i) {
    const Pixels& picture = sheet.Picture(i);
    std::string name = files[i].stem();
    Json& sprite = sprites.Member(name);
    const Json* border = slices.Find(name);
    // A picture of 10 by 6 in one color, placed at 20, 30, gets the area 25, 33, 1, 1. With a
    // border it keeps its full area.
    if (HasOneColor(picture) && !border) {
      // Read in its middle it stretches to any size, in one piece and without a blurred edge.
      sprite.Set("area", Json::List{places[i].x + picture.width / 2,
                                    places[i].y + picture.height / 2, 1, 1});
    } else {
      sprite.Set("area", Json::List{places[i].x, places[i].y, picture.width, picture.height});
    }
    if (border) sprite.Set("border", *border);
    // What remains after the loop names no picture; that is how a misspelt name is found.
    slices.Remove(name);
  }
  if (slices.Size() > 0) {
    const auto& [name, border] = slices.Entries().front();
    throw ContentProblem(slicesFile, border.Line(), "there is no picture \"" + name + "\" here");
  }
  Json data;
  data.Set("sprites", std::move(sprites));
  return {data.Write(), sheet.Draw(places).EncodePng()};
}
