// The order of equal elements decides who is hit and which number is drawn for whom. So every
// client must sort in exactly these steps; std::sort and std::stable_sort both take others.
#pragma once

#include <bit>
#include <span>
#include <utility>

namespace RBattleSystem {

// isAfter(a, b): a belongs behind b. Equal elements do not belong behind one another.
template <class T, class IsAfter>
class LaneSorter {
 public:
  LaneSorter(std::span<T> list, IsAfter isAfter) : list_(list), isAfter_(isAfter) {}

  void Sort() {
    int count = static_cast<int>(list_.size());
    if (count > 1) Sort(0, count - 1, 2 * static_cast<int>(std::bit_width(list_.size())));
  }

 private:
  static constexpr int kShort = 16;

  void Sort(int first, int last, int depth) {
    while (last - first >= kShort) {
      if (depth-- == 0) return HeapSort(first, last);
      int middle = Part(first, last);
      Sort(middle + 1, last, depth);
      last = middle - 1;
    }
    int count = last - first + 1;
    if (count == 2) {
      Order(first, last);
    } else if (count == 3) {
      Order(first, first + 1);
      Order(first, last);
      Order(first + 1, last);
    } else if (count > 3) {
      Insert(first, last);
    }
  }

  void Order(int a, int b) {
    if (isAfter_(list_[a], list_[b])) std::swap(list_[a], list_[b]);
  }

  void Insert(int first, int last) {
    for (int i = first + 1; i <= last; ++i) {
      T moved = list_[i];
      int place = i;
      for (; place > first && isAfter_(list_[place - 1], moved); --place) {
        list_[place] = list_[place - 1];
      }
      list_[place] = moved;
    }
  }

  // Around the median of the first, the middle and the last element; answers where that one stands.
  int Part(int first, int last) {
    int middle = first + (last - first) / 2;
    Order(first, middle);
    Order(first, last);
    Order(middle, last);
    T pivot = list_[middle];
    std::swap(list_[middle], list_[last - 1]);
    int left = first;
    int right = last - 1;
    while (left < right) {
      while (isAfter_(pivot, list_[++left])) {
      }
      while (isAfter_(list_[--right], pivot)) {
      }
      if (left >= right) break;
      std::swap(list_[left], list_[right]);
    }
    std::swap(list_[left], list_[last - 1]);
    return left;
  }

  void HeapSort(int first, int last) {
    int count = last - first + 1;
    for (int root = count / 2; root >= 1; --root) Sink(root, count, first);
    for (int rest = count; rest > 1; --rest) {
      std::swap(list_[first], list_[first + rest - 1]);
      Sink(1, rest - 1, first);
    }
  }

  void Sink(int root, int count, int first) {
    T moved = list_[first + root - 1];
    while (root <= count / 2) {
      int child = 2 * root;
      if (child < count && isAfter_(list_[first + child], list_[first + child - 1])) ++child;
      if (!isAfter_(list_[first + child - 1], moved)) break;
      list_[first + root - 1] = list_[first + child - 1];
      root = child;
    }
    list_[first + root - 1] = moved;
  }

  std::span<T> list_;
  IsAfter isAfter_;
};

template <class T, class IsAfter>
void LaneSort(std::span<T> list, IsAfter isAfter) {
  LaneSorter<T, IsAfter>(list, isAfter).Sort();
}

}  // namespace RBattleSystem
