// Runs after all other tests, and wants each screen to be opened by one of them: a screen that no
// player comes to is a fault, or a leftover.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <regex>
#include <set>
#include <string>
#include <vector>

#include "engine/files/Files.h"

namespace {

using std::filesystem::directory_iterator;

// What the last run of each module has opened; tests/main.cpp notes it.
std::set<std::string> Opened() {
  std::set<std::string> opened;
  for (const auto& note : directory_iterator("build/opened")) {
    std::ifstream lines(note.path());
    for (std::string name; std::getline(lines, name);) opened.insert(name);
  }
  return opened;
}

// The templates that each one includes.
std::map<std::string, std::vector<std::string>> Includes() {
  static const std::regex kInclude(R"re("include": "([^"]+)")re");
  std::map<std::string, std::vector<std::string>> includes;
  for (const char* content : {"content/packages", "content/shipped"}) {
    for (const auto& package : directory_iterator(content)) {
      if (!std::filesystem::exists(package.path() / "template")) continue;
      for (const auto& file : directory_iterator(package.path() / "template")) {
        const std::string text = *ReadFile(file.path().string());
        auto& found = includes[package.path().filename().string() + "/" +
                               file.path().stem().string()];
        for (std::sregex_iterator at(text.begin(), text.end(), kInclude), end; at != end; ++at) {
          found.push_back((*at)[1]);
        }
      }
    }
  }
  return includes;
}

TEST(Screens, EachIsOpenedBySomeTest) {
  if (!std::filesystem::exists("build/opened")) GTEST_SKIP() << "Only a run of all tests can tell.";
  const std::set<std::string> opened = Opened();
  const auto includes = Includes();
  std::set<std::string> shown;
  const std::function<void(const std::string&)> show = [&](const std::string& name) {
    const auto found = includes.find(name);
    if (found == includes.end() || !shown.insert(name).second) return;
    for (const std::string& part : found->second) show(part);
  };
  const auto isScreen = [](const std::string& name) { return name.starts_with("screens/"); };
  for (const auto& [name, parts] : includes) {
    const bool isOfTools = name.starts_with("workshop/");
    if (isScreen(name) ? opened.contains(name) : !isOfTools) show(name);
  }
  for (const auto& [name, parts] : includes) {
    if (isScreen(name)) EXPECT_TRUE(shown.contains(name)) << "No test opens " << name;
  }
}

}  // namespace
