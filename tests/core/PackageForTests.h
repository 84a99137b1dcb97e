// Content packages made of a few lines in a test.
#pragma once

#include <unistd.h>
#include <zip.h>

#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "engine/files/Files.h"
#include "engine/objects/Template.h"

using PackageFiles = std::vector<std::pair<std::string, std::string>>;

// Takes the files by value, because the JSON of templates is replaced by its compiled form before
// packing. Problems found in them are not reported.
inline std::string MakePackage(PackageFiles files) {
  std::vector<TemplateProblem> problems;
  for (auto& [name, text] : files) {
    if (name.starts_with("template/")) text = CompileTemplate(Json::Parse(text), {}, problems);
  }
  // The process ID keeps tests that run side by side from sharing a file.
  std::string path = std::filesystem::temp_directory_path() / ("made" + std::to_string(getpid()));
  std::filesystem::remove(path);
  zip_t* archive = zip_open(path.c_str(), ZIP_CREATE, nullptr);
  for (const auto& [name, text] : files) {
    zip_file_add(archive, name.c_str(), zip_source_buffer(archive, text.data(), text.size(), 0), 0);
  }
  // libzip reads the buffers only here, so the texts must stay unchanged until then.
  zip_close(archive);
  std::string bytes = *ReadFile(path);
  std::filesystem::remove(path);
  return bytes;
}
