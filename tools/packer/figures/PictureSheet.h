// Many small pictures laid out on one, with space between them so that neither smoothing nor
// smaller copies of the sheet let one show in another. Each one's edge goes on for a pixel: pieces
// that touch on the screen, like those of a shade, would else let a line of light through.
#pragma once

#include <cstddef>
#include <utility>
#include <vector>

#include "engine/graphics/Pixels.h"

class PictureSheet {
 public:
  struct Place {
    int x = 0, y = 0;
  };
  void Add(Pixels picture) { pictures_.push_back(std::move(picture)); }
  const Pixels& Picture(size_t index) const { return pictures_[index]; }

  // Finds a place for each picture, in the order in which they were added.
  std::vector<Place> Arrange();
  int Width() const { return width_; }
  int Height() const { return height_; }
  Pixels Draw(const std::vector<Place>& places) const;

 private:
  bool Fill(int width, const std::vector<size_t>& order, std::vector<Place>& places);

  std::vector<Pixels> pictures_;
  int width_ = 0, height_ = 0;
};
