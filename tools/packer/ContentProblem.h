// What is wrong in a file that a person wrote: it ends the packing with file, line and reason.
#pragma once

#include <filesystem>
#include <stdexcept>
#include <string>

struct ContentProblem : std::runtime_error {
  ContentProblem(const std::filesystem::path& file, int line, const std::string& reason)
      : std::runtime_error(file.string() + ":" + (line > 0 ? std::to_string(line) + ":" : "") +
                           " " + reason) {}
  ContentProblem(const std::filesystem::path& file, const std::string& reason)
      : ContentProblem(file, 0, reason) {}
};
