/*
 * Keeps the stored archive equal to the one whose MD5 digest the server names, unpacks it into
 * table files and hands out their deciphered text. InitialDownload guards the run and catches its
 * runtime errors, while BringUpToDate compares digests, fetches through Download and ends in
 * ExtractZipFile. Both the archive and its entries are written through Store. Flags, progress and
 * added tables sit in one shared State, which the title can poll while the routine waits between
 * frames. GetTable reads whatever is in place at that moment and does not wait for a run.
 */
#include "core/files/LocalDatabase.h"

#include <zip.h>

#include <filesystem>
#include <memory>
#include <optional>
#include <stdexcept>

#include "core/Ports.h"
#include "core/files/DeEncode.h"
#include "core/time/RetryPause.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/files/Files.h"
#include "engine/files/SafePath.h"
#include "engine/values/OrderedMap.h"
#include "engine/values/Random.h"
#include "engine/web/WebRequest.h"

namespace {
struct State {
  bool processing = false;
  bool hasLocalCache = false;
  LocalDatabase::Failure failure{};
  float progress = 0;
  // Enciphered, as the files are.
  OrderedMap<std::string, std::string> serverAdd;
};
State& Current() { return Singleton<State>(); }

// However the routine ends, the title must not wait for it any longer.
struct Processing {
  Processing() {
    Current().processing = true;
    Current().hasLocalCache = false;
    // This is the assumption to begin with; Store and BringUpToDate replace it when they know a
    // more exact reason.
    Current().failure = LocalDatabase::Failure::Damaged;
  }
  ~Processing() { Current().processing = false; }
};

constexpr int kDownloads = 2;
constexpr float kSecondsAfterMismatch = 5;
constexpr int kTransfers = 5;
// Of all tables together. An archive says itself how much memory its entries need.
constexpr zip_uint64_t kLargestUnpacked = 1 << 30;

// None when it did not come.
RoutineOf<std::optional<std::string>> Download(std::string url) {
  RetryPause pause;
  // There is a pause before each transfer but the first, so five failures mean four pauses before
  // the answer is none.
  for (int transfer = 0; transfer < kTransfers; ++transfer) {
    if (transfer > 0) co_await pause.Next();
    WebRequest request = WebRequest::Get(url);
    request.Send();
    while (!request.IsDone()) {
      Current().progress = request.Progress();
      co_await NextFrame();
    }
    // The loop ends without a reading once the request is done, so the last value is taken here.
    Current().progress = request.Progress();
    if (request.Succeeded()) co_return request.TakeBody();
    LogWarning("The master data did not come: " + request.Error());
  }
  co_return std::nullopt;
}

// What is there already needs no room a second time.
void Store(const std::string& path, std::string_view content) {
  // A missing file reads as none, which differs from any content, so even an empty one is written
  // the first time.
  if (ReadFile(path) == content) return;
  try {
    WriteFile(path, content);
  } catch (const std::runtime_error&) {
    // The reason is noted before the error goes on, because the caller that catches it sees only a
    // message.
    Current().failure = LocalDatabase::Failure::CannotStore;
    throw;
  }
}

std::optional<std::string> DigestOf(const std::string& file) {
  auto content = ReadFile(file);
  return content ? std::optional(DeEncode::GetMd5Hash(*content)) : std::nullopt;
}

using Archive = std::unique_ptr<zip_t, decltype(&zip_discard)>;

std::string ReadEntry(zip_t* archive, zip_uint64_t index, const zip_stat_t& entry) {
  // The declared size sets the buffer, so ExtractZipFile must check it against the remaining room
  // before calling. An entry that cannot be opened counts as -1 bytes and so throws even when its
  // size is 0.
  std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(archive, index, 0),
                                                          zip_fclose);
  std::string content(entry.size, '\0');
  zip_int64_t read = file ? zip_fread(file.get(), content.data(), content.size()) : -1;
  if (read != static_cast<zip_int64_t>(content.size())) {
    throw std::runtime_error(std::string("The archive is damaged at ") + entry.name);
  }
  return content;
}
}  // namespace

std::string LocalDatabase::dir() { return PersistentFolder() + "/localcache/"; }

bool LocalDatabase::IsInitialFinish() { return !Current().processing; }
bool LocalDatabase::HasLocalCache() { return Current().hasLocalCache; }
LocalDatabase::Failure LocalDatabase::LastFailure() { return Current().failure; }
float LocalDatabase::DownloadingProgress() { return Current().progress; }
void LocalDatabase::ClearStaticData() { Current().processing = false; }

void LocalDatabase::ClearLocalCache() {
  std::error_code ignored;  // what stays in the way shows at the next try
  // The path ends in a slash, and parent_path only takes that off: "/data/localcache/" removes
  // "/data/localcache", not "/data".
  std::filesystem::remove_all(std::filesystem::path(dir()).parent_path(), ignored);
  Current().hasLocalCache = false;
}

Routine LocalDatabase::InitialDownload(std::string url) {
  // A call during a run ends here and leaves the running one's state alone; the guard below must
  // therefore come after this check.
  if (Current().processing) co_return;
  Processing processing;
  try {
    // When the routine throws, this assignment is skipped and the false set by Processing stands.
    Current().hasLocalCache = co_await BringUpToDate(std::move(url));
  } catch (const std::runtime_error& problem) {
    LogWarning(problem.what());
  }
}

RoutineOf<bool> LocalDatabase::BringUpToDate(std::string url) {
  // The port fills in the digest through this pointer. If it stays empty, the run ends before any
  // file is touched.
  auto wanted = std::make_shared<std::optional<std::string>>();
  co_await CorePorts::Current().requestArchiveDigest(wanted);
  if (!*wanted) co_return false;

  std::string archive = dir() + localDataFileName;
  std::optional<std::string> stored = DigestOf(archive);
  // Without a stored archive the digest is none and differs from the wanted one. The counter goes
  // from 2 to 1 to 0 and gives up at -1, so there are at most two downloads, each of up to five
  // transfers. An empty answer uses one up as well.
  for (int downloads = kDownloads; stored != *wanted;) {
    if (--downloads < 0) co_return false;
    LogInfo("Download master data (" + std::to_string(downloads) + "): " + url);
    auto answer = co_await Download(url + "?r=" + std::to_string(Random::Shared().Range(0, 500)));
    if (!answer) {
      Current().failure = Failure::NeverCame;
      co_return false;
    }
    if (answer->empty()) continue;
    // An archive with the wrong digest is stored too, but it is not unpacked, and the next run
    // sees the mismatch and downloads again.
    Store(archive, *answer);
    stored = DeEncode::GetMd5Hash(*answer);
    if (stored != *wanted) co_await RealSeconds(kSecondsAfterMismatch);
  }
  LogInfo("Extracting zip file");
  // This also runs when the stored archive was already right, which restores table files that are
  // missing or changed; Store leaves equal ones alone.
  ExtractZipFile(archive, "", dir());
  co_return true;
}

std::string LocalDatabase::GetTable(std::string_view tableName) {
  auto path = SafePath(dir(), tableName);
  std::optional<std::string> text;
  // An added table wins over the file of the same name, and its name need not pass SafePath. Both
  // kinds are enciphered, so one Decrypt below serves them.
  if (const std::string* added = Current().serverAdd.Find(tableName)) {
    text = *added;
  } else if (path) {
    text = ReadFile(*path);
  }
  if (!text) {
    LogWarning("[LocalDatabase] Get Table Failed: " + dir() + std::string(tableName) +
               " load nothing.");
    return {};
  }
  return DeEncode::Decrypt(*text, DeEncode::cryptKey(), DeEncode::cryptIV()).value_or("");
}

void LocalDatabase::AddTable(std::string_view name, std::string_view table) {
  // A second table of the same name replaces the first.
  if (!name.empty()) Current().serverAdd[name] = table;
}

void LocalDatabase::ClearTable() { Current().serverAdd.clear(); }

void LocalDatabase::ExtractZipFile(const std::string& archiveFilenameIn,
                                   const std::string& password, const std::string& outFolder) {
  Archive archive(zip_open(archiveFilenameIn.c_str(), ZIP_RDONLY, nullptr), zip_discard);
  if (!archive) throw std::runtime_error(archiveFilenameIn + " is no archive");
  if (!password.empty()) zip_set_default_password(archive.get(), password.c_str());
  zip_int64_t count = zip_get_num_entries(archive.get(), 0);
  zip_uint64_t room = kLargestUnpacked;
  for (zip_int64_t i = 0; i < count; ++i) {
    zip_stat_t entry;
    if (zip_stat_index(archive.get(), i, ZIP_FL_ENC_UTF_8, &entry) != 0) {
      throw std::runtime_error(archiveFilenameIn + " is damaged");
    }
    // The check comes before the subtraction, so the unsigned room cannot wrap. With 1024 MiB to
    // begin with, an entry of 600 leaves 424, and a following one of 500 throws; entries before it
    // are already written by then.
    if (entry.size > room) throw std::runtime_error(archiveFilenameIn + " unpacks too large");
    room -= entry.size;
    std::string_view name = entry.name;
    auto path = SafePath(outFolder, name);
    // Folder entries have no content to store, and are passed over before the warning about paths.
    if (name.ends_with('/')) continue;
    if (!path) {
      LogWarning("An entry of the archive would lie outside its folder: " + std::string(name));
      continue;
    }
    Store(*path, ReadEntry(archive.get(), i, entry));
  }
}
