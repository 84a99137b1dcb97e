// The two opened font files, as shaping and glyph drawing share them.
#pragma once

#include <string>

struct FontFile {
  std::string path;
  // Which of the regional faces in the file.
  int face = 0;
};

FontFile FindFontFile(bool bold);
// Counts up whenever the files or the language change.
int FontFilesVersion();
