// Makes figures that the client loads from their drawings and the settings that people write.
#pragma once

#include <filesystem>
#include <string>

struct PackedFigure {
  // The text that FigureData reads.
  std::string data;
  // All parts on one sheet, as PNG.
  std::string picture;
};

// `settings` is a file of content/figures. Throws std::runtime_error with file and reason.
PackedFigure PackFigure(const std::filesystem::path& settings);
