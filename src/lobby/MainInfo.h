// How far the player has come in the main story.
#pragma once

struct MainInfo {
  // Where the story begins: the smallest id among its areas; -1 without any.
  static int areaID();
  // Whether that quest of it has been won.
  static bool IsCleared(int questID);
};
