// Knows from which sources each result was made, so that a second run does nothing.
#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

// Another text whenever one of the files, or the packer itself, has changed.
std::string StateOf(const std::vector<std::filesystem::path>& files);

class ChangeMemory {
 public:
  // `file` keeps the memory from one run to the next.
  explicit ChangeMemory(std::filesystem::path file);

  // Writes `result` anew when it is missing or a source has changed; answers whether it did.
  bool Update(const std::filesystem::path& result,
              const std::vector<std::filesystem::path>& sources,
              const std::function<std::string()>& make);

  // Runs `check`, which throws at a problem, unless it has passed with these sources before.
  void Check(const std::string& name, const std::vector<std::filesystem::path>& sources,
             const std::function<void()>& check);

 private:
  void Remember(const std::string& name, std::string state);

  std::filesystem::path file_;
  std::map<std::string, std::string> states_;
};
