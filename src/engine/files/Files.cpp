#include "engine/files/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <stdexcept>
#include <utility>

namespace {
// Each program has a folder of its own name, so that tests never touch a player's data.
std::string UserDataFolder() {
  std::string name = program_invocation_short_name;
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && data[0] == '/') {
    return std::string(data) + "/" + name;
  }
  const char* home = std::getenv("HOME");
  return std::string(home && *home ? home : ".") + "/.local/share/" + name;
}

std::string& CurrentFolder() {
  static std::string folder = UserDataFolder();
  return folder;
}

class OpenFile {
 public:
  explicit OpenFile(int descriptor) : descriptor_(descriptor) {}
  ~OpenFile() { Close(); }
  OpenFile(const OpenFile&) = delete;
  OpenFile& operator=(const OpenFile&) = delete;

  explicit operator bool() const { return descriptor_ >= 0; }
  int Descriptor() const { return descriptor_; }

  bool Write(std::string_view content) {
    while (!content.empty()) {
      ssize_t written = write(descriptor_, content.data(), content.size());
      if (written < 0 && errno == EINTR) continue;
      if (written < 0) return false;
      content.remove_prefix(written);
    }
    return true;
  }

  bool Close() {
    int descriptor = std::exchange(descriptor_, -1);
    return descriptor < 0 || close(descriptor) == 0;
  }

 private:
  int descriptor_;
};

// What a new file is open to when nothing else is asked.
mode_t SharedMode() {
  static const mode_t mode = [] {
    mode_t mask = umask(0);
    umask(mask);
    return 0666 & ~mask;
  }();
  return mode;
}

bool WriteBeside(std::string& path, std::string_view content, FileAccess access) {
  // The new file is its owner's alone until it is complete.
  OpenFile file(mkstemp(path.data()));
  if (!file) return false;
  bool shared = access == FileAccess::Shared;
  // On the disk before it gets its name, or a loss of power could leave an empty file there.
  return file.Write(content) && (!shared || fchmod(file.Descriptor(), SharedMode()) == 0) &&
         fsync(file.Descriptor()) == 0 && file.Close();
}
}  // namespace

const std::string& PersistentFolder() { return CurrentFolder(); }

void SetPersistentFolder(std::string folder) {
  while (folder.size() > 1 && folder.ends_with('/')) folder.pop_back();
  CurrentFolder() = std::move(folder);
}

std::optional<std::string> ReadFile(const std::string& path) {
  OpenFile file(open(path.c_str(), O_RDONLY | O_CLOEXEC));
  struct stat facts {};
  if (!file || fstat(file.Descriptor(), &facts) != 0 || !S_ISREG(facts.st_mode)) return {};
  std::string content(facts.st_size, '\0');
  size_t filled = 0;
  while (filled < content.size()) {
    ssize_t count = read(file.Descriptor(), content.data() + filled, content.size() - filled);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) return {};
    if (count == 0) break;
    filled += count;
  }
  content.resize(filled);
  return content;
}

void WriteFile(const std::string& path, std::string_view content, FileAccess access) {
  std::error_code ignored;  // what is wrong shows when the file is opened
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
  std::string beside = path + ".XXXXXX";
  if (WriteBeside(beside, content, access) && rename(beside.c_str(), path.c_str()) == 0) return;
  std::string reason = std::strerror(errno);
  unlink(beside.c_str());
  throw std::runtime_error("Cannot write " + path + ": " + reason);
}

bool FileExists(const std::string& path) { return access(path.c_str(), F_OK) == 0; }

bool RemoveFile(const std::string& path) { return unlink(path.c_str()) == 0 || errno == ENOENT; }
