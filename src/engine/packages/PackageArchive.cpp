/*
 * Reads the entries of a zip archive by their index, called place, through libzip. Each archive
 * has two readers: one for Read(), and one for ReadBeside() that is opened at its first call and
 * guarded by a mutex. Both end in ReadFrom(), which checks size and content.
 */
#include "engine/packages/PackageArchive.h"

#include <fcntl.h>
#include <unistd.h>
#include <zip.h>

#include <algorithm>
#include <utility>

namespace {
// Limits what ReadFrom() sets aside, as it goes by the size the archive states.
constexpr uint64_t kLargestAsset = uint64_t{1} << 30;

// Holds a file that may be replaced meanwhile.
class OpenedFile {
 public:
  // The descriptor stays with this file even when another takes over its path, so places keep
  // their meaning for the second reader.
  explicit OpenedFile(const std::string& file)
      : number_(open(file.c_str(), O_RDONLY | O_CLOEXEC)) {}
  ~OpenedFile() {
    if (number_ >= 0) close(number_);
  }
  OpenedFile(const OpenedFile&) = delete;

  zip* Open() {
    zip* archive = number_ < 0 ? nullptr : zip_fdopen(number_, 0, nullptr);
    // The archive closes it from now on.
    if (archive) number_ = -1;
    return archive;
  }

 private:
  int number_;
};
}  // namespace

// Closes without writing anything back.
void PackageArchive::Close::operator()(zip* archive) const { zip_discard(archive); }

std::shared_ptr<PackageArchive> PackageArchive::OpenFile(const std::string& file) {
  auto archive = std::make_shared<PackageArchive>();
  archive->reader_.reset(zip_open(file.c_str(), ZIP_RDONLY, nullptr));
  // Shared because std::function needs something it can copy, which an OpenedFile is not.
  archive->openBeside_ = [opened = std::make_shared<OpenedFile>(file)] {
    return Reader(opened->Open());
  };
  return archive->reader_ ? archive : nullptr;
}

std::shared_ptr<PackageArchive> PackageArchive::OpenBytes(std::string bytes) {
  auto archive = std::make_shared<PackageArchive>();
  archive->bytes_ = std::move(bytes);
  archive->reader_ = archive->OpenOwnBytes();
  // A plain pointer, since a shared one would make the archive own itself and never end.
  archive->openBeside_ = [own = archive.get()] { return own->OpenOwnBytes(); };
  return archive->reader_ ? archive : nullptr;
}

PackageArchive::Reader PackageArchive::OpenOwnBytes() const {
  // The 0 leaves the bytes with bytes_, which must not change while a reader is open. It is
  // declared before the readers and so outlives them.
  zip_source_t* source = zip_source_buffer_create(bytes_.data(), bytes_.size(), 0, nullptr);
  zip* archive = source ? zip_open_from_source(source, ZIP_RDONLY, nullptr) : nullptr;
  // Only a successful open takes over the source.
  if (source && !archive) zip_source_free(source);
  return Reader(archive);
}

std::vector<std::string> PackageArchive::Names() const {
  std::vector<std::string> names;
  for (int64_t i = 0, count = zip_get_num_entries(reader_.get(), 0); i < count; ++i) {
    const char* name = zip_get_name(reader_.get(), static_cast<uint64_t>(i), ZIP_FL_ENC_GUESS);
    const bool isFile = name && !std::string_view(name).ends_with('/');
    names.emplace_back(isFile ? name : "");
  }
  return names;
}

bool PackageArchive::Read(int64_t place, std::string& bytes, size_t most) const {
  return ReadFrom(reader_.get(), place, bytes, most);
}

bool PackageArchive::ReadBeside(int64_t place, std::string& bytes) {
  const std::lock_guard lock(mutex_);
  // Emptied before the call, so there is one attempt; if it fails, later calls answer false too.
  if (openBeside_) beside_ = std::exchange(openBeside_, {})();
  return beside_ && ReadFrom(beside_.get(), place, bytes, SIZE_MAX);
}

bool PackageArchive::ReadFrom(zip* archive, int64_t place, std::string& bytes, size_t most) {
  if (place < 0) return false;
  zip_stat_t about;
  if (zip_stat_index(archive, static_cast<uint64_t>(place), 0, &about) != 0) return false;
  if (!(about.valid & ZIP_STAT_SIZE) || about.size > kLargestAsset) return false;
  std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(
      zip_fopen_index(archive, static_cast<uint64_t>(place), 0), zip_fclose);
  if (!file) return false;
  const uint64_t size = std::min<uint64_t>(about.size, most);
  bytes.resize(size);
  // On failure `bytes` may already be resized and partly filled.
  if (zip_fread(file.get(), bytes.data(), size) != static_cast<int64_t>(size)) return false;
  // The checksum is compared when the end is reached.
  char beyond;
  // The first 4096 of 10000 bytes pass without this check. After a whole entry the extra read must
  // give 0; an error gives -1.
  return size < about.size || zip_fread(file.get(), &beyond, 1) == 0;
}
