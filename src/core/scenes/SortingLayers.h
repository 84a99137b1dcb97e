// What lies above what, from back to front. Whatever belongs above or below the screens names its
// layer, in templates ("cover", or "cover + 2" for what stands higher in it) and in code. Inside a
// screen, orders are plain numbers from -9 to 99; a screen that opens is lifted above the others.
#pragma once

#include <string_view>

struct SortingLayer {
  std::string_view name;
  // It reaches as far as the next one.
  int order;
};

inline constexpr SortingLayer kSortingLayers[] = {
    {"hall", -50},       // of the lobby, with its ways
    {"screens", -9},     // with orders of their own
    {"results", 100},    // of a battle
    {"account", 500},    // where the maker's platform signs players in
    {"reveals", 900},    // of what was drawn, made or sent out
    {"curtain", 9000},   // between a battle and what follows
    {"skip", 12000},     // past everything that a draw reveals
    {"help", 13000},     // of a feature
    {"papers", 14000},   // of the Captain
    {"notices", 15000},  // and what else is news: a new level, a feature that opens
    {"lessons", 16000},  // for new players
    {"web", 17000},      // what a browser would show
    {"blocker", 19000},  // hides how the lobby changes
    {"stories", 19100},  // with their own dialogs and menus
    {"cover", 20000},    // takes all touches while the server is asked
    {"dialogs", 21000},  // also above stories
    {"toasts", 22000},   // which go by themselves
    {"puzzle", 23000},   // without which the server answers nothing
    {"scenes", 30000},   // hides how one gives way to the next
    {"fade", 40000},     // of the whole picture
};

// OrderOfLayer("cover") + 2
consteval int OrderOfLayer(std::string_view layer) {
  for (const SortingLayer& known : kSortingLayers) {
    if (known.name == layer) return known.order;
  }
  throw "there is no such layer";
}
