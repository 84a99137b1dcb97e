/*
 * Moves children so that their contents stand in rows and columns. Arrange first measures each
 * child and lets the largest content set the width of its column and the height of its row, then
 * places the cells around the pivot and shifts each child by the way its content still has to go.
 */
#include "engine/widgets/TableLayout.h"

#include <algorithm>

#include "engine/widgets/Areas.h"

REGISTER_COMPONENT(TableLayout);

namespace {
// The cells of one direction: how long each is and where it begins.
struct Cells {
  std::vector<float> lengths, starts;
  float whole = 0;

  explicit Cells(size_t count) : lengths(count), starts(count) {}
  void Fit(size_t index, float length) { lengths[index] = std::max(lengths[index], length); }
  void Place(float gap) {
    for (size_t i = 0; i < lengths.size(); ++i) {
      starts[i] = whole + (i > 0 ? gap : 0);
      whole = starts[i] + lengths[i];
    }
  }
};
}  // namespace

void TableLayout::Arrange(const std::vector<Object*>& children) {
  const size_t count = children.size();
  if (count == 0) return;
  const size_t perRow = columns > 0 ? std::min<size_t>(static_cast<size_t>(columns), count) : count;
  Cells across(perRow), down((count + perRow - 1) / perRow);
  std::vector<Rect> areas(count);
  for (size_t i = 0; i < count; ++i) {
    // A child without a content area counts as a point at its position but still takes a cell.
    areas[i] = ContentArea(GetObject(), *children[i]).value_or(Rect{children[i]->Position().XY()});
    across.Fit(i % perRow, areas[i].size.x);
    down.Fit(i / perRow, areas[i].size.y);
  }
  across.Place(gap.x);
  down.Place(gap.y);

  const Vec2 corner{-pivot.x * across.whole, (1 - pivot.y) * down.whole};
  for (size_t i = 0; i < count; ++i) {
    const size_t column = i % perRow, row = i / perRow;
    const Vec2 size = areas[i].size;
    // With a cell of 50, a content of 30 and a pivot of 0.5, the spare 20 leaves 10 on each side.
    const float spareX = across.lengths[column] - size.x, spareY = down.lengths[row] - size.y;
    const Vec2 middle{corner.x + across.starts[column] + spareX * pivot.x + size.x / 2,
                      corner.y - down.starts[row] - spareY * (1 - pivot.y) - size.y / 2};
    const Vec2 way = middle - areas[i].center;
    children[i]->SetPosition(children[i]->Position() + Vec3{way.x, way.y, 0});
  }
}
