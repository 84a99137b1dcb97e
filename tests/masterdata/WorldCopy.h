// A test that changes content/world and runs make/tables on it.
#pragma once

#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

#include "OwnFolder.h"

// Works on a copy of everything that make/tables reads.
class WorldCopy : public testing::Test {
 protected:
  // Paths are relative, so the test has to run from the folder that holds content. Without python3
  // it is skipped before anything is copied.
  void SetUp() override {
    if (std::system("python3 --version >/dev/null")) GTEST_SKIP() << "needs python3";
    for (const char* part : {"make/tables", "world", "answers/account"}) {
      std::filesystem::create_directories(content_ / part);
      std::filesystem::copy(std::filesystem::path("content") / part, content_ / part,
                            std::filesystem::copy_options::recursive);
    }
  }

  std::string Read(const std::filesystem::path& file) const {
    std::ifstream in(content_ / file);
    return {std::istreambuf_iterator(in), {}};
  }

  // Replaces the first occurrence only. A missing text fails the test, which otherwise might pass
  // on unchanged tables. The file is read completely before the output stream truncates it.
  void Change(const std::filesystem::path& file, const std::string& from,
              const std::string& to) const {
    std::string text = Read(file);
    const size_t place = text.find(from);
    ASSERT_NE(place, text.npos) << file << " has no " << from;
    std::ofstream(content_ / file) << text.replace(place, from.size(), to);
  }

  // What it says; `succeeded_` tells how it ended.
  std::string MakeTables(const std::string& option = "") {
    // The option stays unquoted, so it may hold several arguments or none. Errors join the normal
    // output and can be checked the same way.
    const std::string command =
        "python3 '" + (content_ / "make/tables").string() + "' " + option + " 2>&1";
    FILE* pipe = popen(command.c_str(), "r");
    std::string said;
    // An int, because a char could not tell EOF from a byte of the text.
    for (int letter; (letter = std::fgetc(pipe)) != EOF;) said += static_cast<char>(letter);
    succeeded_ = pclose(pipe) == 0;
    return said;
  }

  // Must stay above content_, which is initialized from it.
  const OwnFolder own_;
  const std::filesystem::path content_ = own_.path;
  bool succeeded_ = false;
};
