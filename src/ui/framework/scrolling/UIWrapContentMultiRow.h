// An endless list with several children in a row. Entries count from the object's position either
// way; the range is one of rows, and those below the first one count as negative.
#pragma once

#include "engine/widgets/WrapContent.h"

class WidgetContainer;

class UIWrapContentMultiRow : public WrapContent {
 public:
  // Children in a row. What the container says holds over it.
  int RowNum = 3;
  // The one on the same object, where none is named.
  Ref<WidgetContainer> Grid;

  void created() override;

 protected:
  int Steps(int children) const override { return children / PerRow(); }
  Vec2 StartPlace(int wrapIndex) const override;
  int RealIndexAt(Vec2 place) const override;
  int RangeIndexAt(float along) const override;

 private:
  int PerRow() const { return RowNum > 0 ? RowNum : 1; }

  FIELDS(UIWrapContentMultiRow, WrapContent, RowNum, Grid)
};
