// Packs text so that it can travel inside JSON: gzip, then Base64. Damaged data throws.
#pragma once

#include <string>
#include <string_view>

class GZip {
 public:
  // An empty text stays empty both ways.
  static std::string CompressString(std::string_view rawString);
  static std::string DecompressString(std::string_view zippedString);

  static std::string Decompress(std::string_view zippedData);

 private:
  static std::string Compress(std::string_view rawData);
};
