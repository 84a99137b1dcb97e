// The lowest and highest value that a table's records have, for the choices of a filter.
#pragma once

struct ValueRange {
  void Include(int low, int high) {
    if (min == -1 || low < min) min = low;
    if (high > max) max = high;
  }
  void Include(int value) { Include(value, value); }

  // Both -1 while nothing counted.
  int min = -1;
  int max = -1;
};
