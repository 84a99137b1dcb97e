// How much the game's main thread holds in memory. The local server runs in the same process, but
// its threads have heaps of their own, which are left out. So are those of the threads that decode
// pictures; for these there is Texture::BytesInUse.
#pragma once

#include <malloc.h>

#include <cstdio>
#include <cstdlib>
#include <string>

// Without the largest pieces, which lie outside the heap; they are mostly pictures.
inline double HeapMegabytes() {
  char* text = nullptr;
  size_t length = 0;
  FILE* file = open_memstream(&text, &length);
  malloc_info(0, file);
  std::fclose(file);
  // The main thread's heap comes first: what the system gave, without what is free.
  const std::string all(text, length);
  std::free(text);
  const std::string heap = all.substr(0, all.find("</heap>"));
  const auto size = [&](const char* what) {
    return std::stod(heap.substr(heap.find("size=\"", heap.find(what)) + 6));
  };
  const double held = size("<system type=\"current\"") - size("<total type=\"fast\"") -
                      size("<total type=\"rest\"");
  return held / 1e6;
}

inline double GameMegabytes() {
  return HeapMegabytes() + static_cast<double>(mallinfo2().hblkhd) / 1e6;
}
