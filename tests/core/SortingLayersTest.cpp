// The packer sees to it that templates name their layers; this does so for code.
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/files/Files.h"

namespace {
// What an order is set to where that is a number from 100 up; else nothing.
std::string BareLayer(std::string_view code) {
  const size_t number = code.find_first_not_of("_ =+-(");
  const size_t end = std::min(code.find_first_not_of("0123456789", number), code.size());
  return std::string(number < end && end - number > 2 ? code.substr(number, end - number) : "");
}
}  // namespace

TEST(SortingLayers, AreNamedInCode) {
  for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
    if (!entry.is_regular_file()) continue;
    const std::string code = ReadFile(entry.path()).value_or("");
    for (const std::string_view name : {"ortingOrder", "SortOrder", "spineOrder", "lineOrder"}) {
      for (size_t at = code.find(name); at != code.npos; at = code.find(name, at + 1)) {
        EXPECT_EQ(BareLayer(std::string_view(code).substr(at + name.size())), "") << entry.path();
      }
    }
  }
}
