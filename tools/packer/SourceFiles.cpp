/*
 * Finds and reads the source files, and writes results so that an unchanged one is not touched.
 * Unreadable files and wrong JSON become a ContentProblem. The flag isForPlayers changes what
 * FilesBelow finds for the whole program, so it has to be set before the first folder is listed.
 */
#include "SourceFiles.h"

#include <algorithm>
#include <cstdio>
#include <fstream>

#include "ContentProblem.h"

namespace fs = std::filesystem;

std::string ReadSource(const fs::path& file) {
  std::ifstream stream(file, std::ios::binary);
  if (!stream) throw ContentProblem(file, "cannot be read");
  return std::string(std::istreambuf_iterator<char>(stream), {});
}

Json ReadSourceJson(const fs::path& file) {
  std::string error;
  Json json = Json::Parse(ReadSource(file), &error);
  if (error.empty()) return json;
  int line = 0, length = 0;
  std::sscanf(error.c_str(), "line %d: %n", &line, &length);
  throw ContentProblem(file, line, error.substr(length));
}

namespace {
bool isForPlayers = false;

bool IsHidden(const fs::path& file) {
  const std::string name = file.filename();
  if (name.starts_with('.')) return true;
  // The numbers of the developers' scenes begin with 99.
  const std::string path = file.generic_string();
  return isForPlayers && (path.find("/scenes/template/99") != path.npos ||
                          path.find("/packages/workshop/") != path.npos);
}
}  // namespace

void LeaveOutDevelopersContent() { isForPlayers = true; }

std::vector<fs::path> FilesBelow(const fs::path& folder) {
  std::vector<fs::path> files;
  if (!fs::exists(folder)) return files;
  // What ships twice is linked to and not copied.
  constexpr auto kFollow = fs::directory_options::follow_directory_symlink;
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder, kFollow)) {
    if (entry.is_regular_file() && !IsHidden(entry.path())) files.push_back(entry.path());
  }
  // The directory gives its entries in no fixed order.
  std::sort(files.begin(), files.end());
  return files;
}

void WriteResult(const fs::path& file, std::string_view bytes) {
  std::error_code error;
  // A missing file answers the largest number as its size, so it does not compare equal and is not
  // read.
  if (fs::file_size(file, error) == bytes.size() && ReadSource(file) == bytes) return;
  fs::create_directories(file.parent_path());
  fs::path part = file;
  part += ".part";
  std::ofstream stream(part, std::ios::binary);
  stream.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
  // Closing writes out what is still buffered, so only after it does the stream tell whether the
  // writing went well.
  stream.close();
  if (!stream) throw ContentProblem(file, "cannot be written");
  fs::rename(part, file);
}
