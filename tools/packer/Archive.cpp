/*
 * Packs entries into a zip archive in memory and returns its bytes. Whatever could differ between
 * two runs is fixed: the entries are sorted by name, and time and attributes are the same for
 * each. Failing to add an entry or to write the archive throws.
 */
#include "Archive.h"

#include <zip.h>

#include <algorithm>
#include <stdexcept>

namespace {
// Zip keeps the day in the lowest five bits, the month above them and the years since 1980 above
// those.
constexpr zip_uint16_t kFirstDay = (1 << 5) | 1;  // 1 January 1980, the earliest that zip can say

// Pictures and sounds are compressed in their own way already.
bool IsCompressed(const std::string& name) {
  return name.ends_with(".png") || name.ends_with(".jpg") || name.ends_with(".ogg");
}
}  // namespace

std::string WriteArchive(std::vector<ArchiveEntry> entries) {
  std::sort(entries.begin(), entries.end(),
            [](const ArchiveEntry& a, const ArchiveEntry& b) { return a.name < b.name; });
  zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, nullptr);
  // zip_close gives up the archive's hold on the target; this second one keeps it alive for
  // reading back.
  zip_source_keep(target);
  zip_t* archive = zip_open_from_source(target, ZIP_CREATE | ZIP_TRUNCATE, nullptr);
  for (const ArchiveEntry& entry : entries) {
    // The bytes are not copied, and zip_close reads them, so entries must stay unchanged until
    // then.
    zip_source_t* source = zip_source_buffer(archive, entry.bytes.data(), entry.bytes.size(), 0);
    zip_int64_t index = zip_file_add(archive, entry.name.c_str(), source, ZIP_FL_ENC_UTF_8);
    if (index < 0) throw std::runtime_error("Cannot pack " + entry.name);
    auto at = static_cast<zip_uint64_t>(index);
    zip_set_file_compression(archive, at, IsCompressed(entry.name) ? ZIP_CM_STORE : ZIP_CM_DEFLATE,
                             0);
    zip_file_set_dostime(archive, at, 0, kFirstDay, 0);
    zip_file_set_external_attributes(archive, at, 0, ZIP_OPSYS_DOS, 0);
  }
  if (zip_close(archive) != 0) throw std::runtime_error("Cannot write an archive");

  zip_source_open(target);
  zip_source_seek(target, 0, SEEK_END);
  std::string bytes(static_cast<size_t>(zip_source_tell(target)), '\0');
  zip_source_seek(target, 0, SEEK_SET);
  zip_source_read(target, bytes.data(), bytes.size());
  zip_source_close(target);
  zip_source_free(target);
  return bytes;
}
