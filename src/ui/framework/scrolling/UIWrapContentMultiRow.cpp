/*
 * Turns the index of an entry into a place in rows of PerRow() and back again; a horizontal list
 * takes its places from WrapContent.
 */
#include "ui/framework/scrolling/UIWrapContentMultiRow.h"

#include <cstdlib>

#include "engine/Log.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/TableLayout.h"

REGISTER_COMPONENT(UIWrapContentMultiRow);

void UIWrapContentMultiRow::created() {
  if (!Grid) Grid = GetComponent<WidgetContainer>();
  if (!Grid) return;
  const auto* grid = Grid->GetComponent<::Grid>();
  const auto* table = Grid->GetComponent<TableLayout>();
  // A Grid's number goes before a TableLayout's; RowNum stays where there is neither.
  const int perLine = grid ? grid->maxPerLine : table ? table->columns : RowNum;
  size_t objectSize = 0;
  if (perLine != RowNum) {
    RowNum = perLine;
    objectSize = Grid->GetObject().ChildCount();
  }
  LogWarning(Format("row num:{0}, objSize:{1}", RowNum, objectSize));
}

Vec2 UIWrapContentMultiRow::StartPlace(int wrapIndex) const {
  if (IsHorizontal()) return WrapContent::StartPlace(wrapIndex);
  // With 3 in a row and an item size of 100, index 7 gets column 1 and row 2, at (100, -200).
  return {static_cast<float>(itemSize * (wrapIndex % PerRow())),
          static_cast<float>(-itemSize * (wrapIndex / PerRow()))};
}

int UIWrapContentMultiRow::RealIndexAt(Vec2 place) const {
  // The reverse of StartPlace: (100, -200) gives 1 + 2 * 3 = 7.
  return std::abs(RangeIndexAt(place.x)) + std::abs(RangeIndexAt(place.y)) * PerRow();
}

int UIWrapContentMultiRow::RangeIndexAt(float along) const {
  return RoundToInt(along / static_cast<float>(itemSize));
}
