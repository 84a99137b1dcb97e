/*
 * Packs pictures onto one sheet, each laid where it rests lowest on those before it. Arrange has
 * Fill try the same order of pictures at a range of sheet widths and keeps the smallest result.
 * Draw copies the pixels to the chosen places and takes the sheet's size from what Arrange left
 * behind, so Arrange has to run first.
 */
#include "figures/PictureSheet.h"

#include <algorithm>
#include <climits>
#include <cstring>
#include <numeric>

namespace {

constexpr int kSpace = 8;
// Any graphics card that the game runs on takes this.
constexpr int kLargestSide = 4096;

// The upper edge of what is laid out so far, as steps from left to right.
class Skyline {
 public:
  explicit Skyline(int width) : steps_{{0, 0, width}} {}

  // Lays a rectangle as low as it goes; its place, or false when it is too wide.
  bool Lay(int width, int height, PictureSheet::Place& place) {
    size_t best = steps_.size();
    int lowest = INT_MAX;
    for (size_t i = 0; i < steps_.size(); ++i) {
      // With steps 100 wide at 30 and 156 wide at 10, a rectangle 120 wide rests at 30 from the
      // first but at 10 from the second, so it goes to x 100. Of equal heights the leftmost wins.
      int y = RestOn(i, width);
      if (y >= 0 && y < lowest) lowest = y, best = i;
    }
    if (best == steps_.size()) return false;
    place = {steps_[best].x, lowest};
    Cover(best, width, lowest + height);
    return true;
  }

 private:
  struct Step {
    int x, y, width;
  };
  // The highest step beneath the rectangle carries it; -1 means that it would stick out on the
  // right.
  int RestOn(size_t first, int width) const {
    int y = 0;
    for (size_t i = first; width > 0; ++i) {
      if (i == steps_.size()) return -1;
      y = std::max(y, steps_[i].y);
      width -= steps_[i].width;
    }
    return y;
  }
  // Steps touch each other and span the whole width. Those wholly beneath the new one go, and one
  // that reaches further keeps the rest: 120 laid at x 100 leaves 36 of a step from 100 to 256.
  void Cover(size_t first, int width, int y) {
    Step step{steps_[first].x, y, width};
    int end = step.x + width;
    while (first < steps_.size() && steps_[first].x + steps_[first].width <= end) {
      steps_.erase(steps_.begin() + static_cast<ptrdiff_t>(first));
    }
    if (first < steps_.size()) {
      Step& next = steps_[first];
      // Needs the old x, so it comes before x moves.
      next.width -= end - next.x;
      next.x = end;
    }
    steps_.insert(steps_.begin() + static_cast<ptrdiff_t>(first), step);
  }

  std::vector<Step> steps_;
};

}  // namespace

bool PictureSheet::Fill(int width, const std::vector<size_t>& order, std::vector<Place>& places) {
  Skyline skyline(width);
  height_ = 0;
  for (size_t i : order) {
    const Pixels& picture = pictures_[i];
    Place place;
    if (!skyline.Lay(picture.width + kSpace, picture.height + kSpace, place)) return false;
    // Half the space lies on each side: a 20 by 10 picture takes up 28 by 18 and starts 4 pixels
    // in.
    places[i] = {place.x + kSpace / 2, place.y + kSpace / 2};
    height_ = std::max(height_, place.y + picture.height + kSpace);
  }
  width_ = width;
  return height_ <= kLargestSide;
}

std::vector<PictureSheet::Place> PictureSheet::Arrange() {
  std::vector<size_t> order(pictures_.size());
  std::iota(order.begin(), order.end(), 0);
  // Tallest first; the index settles ties, as this sort may swap equals.
  std::ranges::sort(order, {}, [&](size_t i) { return std::pair(-pictures_[i].height, i); });

  std::vector<Place> places(pictures_.size()), best;
  long smallest = LONG_MAX;
  int bestWidth = 0, bestHeight = 0;
  for (int width = 256; width <= kLargestSide; width += 64) {
    if (!Fill(width, order, places)) continue;
    // Of equal areas, the squarer sheet.
    long size = static_cast<long>(width_) * height_ + std::max(width_, height_);
    if (size >= smallest) continue;
    smallest = size;
    best = places;
    bestWidth = width_;
    bestHeight = height_;
  }
  // Fill has left the measures of its last try here. When no width fits, both become 0 and no
  // places are returned.
  width_ = bestWidth;
  height_ = bestHeight;
  return best;
}

Pixels PictureSheet::Draw(const std::vector<Place>& places) const {
  Pixels sheet(width_, height_);
  for (size_t i = 0; i < places.size(); ++i) {
    const Pixels& picture = pictures_[i];
    const int right = picture.width - 1, bottom = picture.height - 1;
    // One row and one column beyond each side repeat the nearest pixels, corners too, within the 4
    // pixels left free around the picture.
    for (int y = -1; y <= picture.height; ++y) {
      const int row = std::clamp(y, 0, bottom);
      const auto copy = [&](int to, int from, int count) {
        std::memcpy(sheet.At(places[i].x + to, places[i].y + y), picture.At(from, row),
                    static_cast<size_t>(count) * 4);
      };
      copy(0, 0, picture.width);
      copy(-1, 0, 1);
      copy(picture.width, right, 1);
    }
  }
  return sheet;
}
