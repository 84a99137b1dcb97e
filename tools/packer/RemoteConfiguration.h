// The settings that the client fetches at every title start, enciphered, under an enciphered name.
#pragma once

#include <filesystem>
#include <string>

struct RemoteConfiguration {
  std::string name;
  std::string content;
};

// `file` holds the settings as texts. Throws ContentProblem.
RemoteConfiguration PackConfiguration(const std::filesystem::path& file);
