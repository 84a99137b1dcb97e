/*
 * Turns the tables and the captions into one archive in two parallel passes: the first reads each
 * table as JSON and writes it out again, the second enciphers the entries. The captions join in
 * between, so they are enciphered like the tables. TableFiles lists both folders, because the
 * archive depends on both.
 */
#include "Tables.h"

#include "Archive.h"
#include "Captions.h"
#include "ContentProblem.h"
#include "Parallel.h"
#include "SourceFiles.h"
#include "core/files/DeEncode.h"

namespace fs = std::filesystem;

std::vector<fs::path> TableFiles(const fs::path& content) {
  std::vector<fs::path> files = FilesBelow(content / "tables");
  std::vector<fs::path> captions = FilesBelow(content / "captions");
  files.insert(files.end(), captions.begin(), captions.end());
  return files;
}

std::string PackTables(const fs::path& content) {
  fs::path folder = content / "tables";
  std::vector<fs::path> files = FilesBelow(folder);
  // Each worker fills the slot of its own index, so no lock is needed and the order stays that of
  // the files.
  std::vector<ArchiveEntry> entries(files.size());
  ForEachInParallel(files.size(), [&](size_t i) {
    if (files[i].extension() != ".json") throw ContentProblem(files[i], "is no table");
    entries[i] = {files[i].lexically_relative(folder).generic_string(),
                  ReadSourceJson(files[i]).Write()};
  });
  entries.push_back({"LanguageClient.json", ReadCaptions(content).client.Write()});

  ForEachInParallel(entries.size(), [&](size_t i) {
    std::optional<std::string> enciphered =
        DeEncode::EncryptString(entries[i].bytes, DeEncode::cryptKey(), DeEncode::cryptIV());
    if (!enciphered) throw ContentProblem(folder, "the settings cryptKey and cryptIV do not serve");
    entries[i].bytes = *std::move(enciphered);
  });
  return WriteArchive(std::move(entries));
}
