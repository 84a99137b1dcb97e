// In the game no port stands at its default: each of their functions is filled somewhere.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <regex>
#include <string>
#include <vector>

#include "engine/files/Files.h"

namespace {

// Filled by the developers' tools while they run.
constexpr const char* kOfTools = "ReplayCheckPort";
// Their defaults ask a port below.
const std::vector<std::string> kAskBelow = {"AccountPort.serverTime", "AccountPort.storyText"};

std::vector<std::string> Sources() {
  std::vector<std::string> sources;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
    if (entry.is_regular_file()) sources.push_back(ReadFile(entry.path().string()).value_or(""));
  }
  return sources;
}

// From the bracket there to the one that closes it.
std::string Block(const std::string& code, size_t open) {
  int depth = 0;
  for (size_t i = open; i < code.size(); ++i) {
    if (code[i] == '{') ++depth;
    if (code[i] == '}' && --depth == 0) return code.substr(open, i + 1 - open);
  }
  return {};
}

std::vector<std::string> Find(const std::string& code, const char* pattern) {
  const std::regex regex(pattern);
  std::vector<std::string> found;
  for (std::sregex_iterator at(code.begin(), code.end(), regex), end; at != end; ++at) {
    found.push_back((*at)[1]);
  }
  return found;
}

// What stands in a struct itself, without comments and inner brackets.
std::vector<std::string> FunctionsOf(const std::string& port) {
  std::string members;
  int depth = 0;
  for (const char letter : std::regex_replace(port, std::regex("//[^\n]*"), "")) {
    if (letter == '}') --depth;
    if (depth == 1) members += letter;
    if (letter == '{') ++depth;
  }
  return Find(members, R"((?:std::function<[^;=]*>|\n  [A-Z]\w*)\s+(\w+)(?: =[^;]*)?;)");
}

TEST(Port, EachIsFilled) {
  const std::vector<std::string> sources = Sources();
  int functions = 0;
  for (const std::string& header : sources) {
    for (const std::string& port : Find(header, R"(static (\w+Ports?)& Current\(\))")) {
      if (port == kOfTools) continue;
      std::string fills;
      for (const std::string& source : sources) {
        const std::string filler = "const FillPort<" + port + "> ";
        for (size_t at = source.find(filler); at != source.npos; at = source.find(filler, at + 1)) {
          fills += Block(source, source.find('{', at));
        }
      }
      const size_t begin = header.find('{', header.find("struct " + port + " {"));
      for (const std::string& function : FunctionsOf(Block(header, begin))) {
        ++functions;
        const std::string name = port + "." + function;
        if (std::ranges::find(kAskBelow, name) != kAskBelow.end()) continue;
        EXPECT_TRUE(std::regex_search(fills, std::regex("\\w\\." + function + "\\s*="))) << name;
      }
    }
  }
  EXPECT_GT(functions, 100);
}

}  // namespace
