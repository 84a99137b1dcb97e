#include "engine/graphics/PictureHeader.h"

namespace {
// The highest byte first.
int64_t NumberAt(std::string_view file, size_t at, size_t length) {
  int64_t number = 0;
  for (unsigned char byte : file.substr(at, length)) number = number << 8 | byte;
  return number;
}

std::optional<PictureHeader> ReadPng(std::string_view file) {
  if (file.size() < 24 || file.substr(12, 4) != "IHDR") return {};
  return PictureHeader{NumberAt(file, 16, 4), NumberAt(file, 20, 4),
                       file.ends_with("IEND\xAE\x42\x60\x82")};
}

// Segments follow each other, each with 0xFF, its kind and its length; a frame's has the size.
std::optional<PictureHeader> ReadJpeg(std::string_view file) {
  for (size_t at = 2; at + 9 <= file.size() && file[at] == '\xFF';) {
    int64_t kind = NumberAt(file, at + 1, 1);
    bool isFrame = kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC;
    if (isFrame) {
      return PictureHeader{NumberAt(file, at + 7, 2), NumberAt(file, at + 5, 2),
                           file.ends_with("\xFF\xD9")};
    }
    // These have no length, or begin the picture itself: none belongs before the frame.
    if (kind < 0xC0 || (kind >= 0xD0 && kind <= 0xDA)) break;
    bool isFilling = kind == 0xFF;
    at += isFilling ? 1 : 2 + static_cast<size_t>(NumberAt(file, at + 2, 2));
  }
  return {};
}
}  // namespace

std::optional<PictureHeader> PictureHeader::Read(std::string_view file) {
  if (file.starts_with("\x89PNG\r\n\x1A\n")) return ReadPng(file);
  if (file.starts_with("\xFF\xD8")) return ReadJpeg(file);
  return {};
}
