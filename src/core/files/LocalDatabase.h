// The master data on the device: an archive, brought up to date at the title, and one enciphered
// file for each of its tables.
#pragma once

#include <string>
#include <string_view>

#include "engine/loop/Routine.h"

class LocalDatabase {
 public:
  // Downloads the archive when the stored one is not the server's, and unpacks it. One runs at a
  // time; when IsInitialFinish answers true again, HasLocalCache tells how it went.
  static Routine InitialDownload(std::string url);
  static bool IsInitialFinish();
  static bool HasLocalCache();
  // Why there is none. A damaged archive may be whole the next time; one that never came may have
  // been looked for in the wrong place.
  enum class Failure { Damaged, NeverCame, CannotStore };
  static Failure LastFailure();
  // Removes the archive and its tables, so that a new try begins with nothing of the last one.
  static void ClearLocalCache();
  // How much of the running download has come, 0 to 1.
  static float DownloadingProgress();

  // The JSON text of a table ("Card.json", "Map/area1.json"); empty when it is missing or cannot be
  // deciphered. Throws when the file is none of ours at all.
  static std::string GetTable(std::string_view tableName);

  // Enciphered tables that take the place of files, until ClearTable.
  static void AddTable(std::string_view name, std::string_view table);
  static void ClearTable();
  // For the start of the title.
  static void ClearStaticData();

  // Entries that would lie outside the folder are left out. Throws when the archive is damaged or
  // unpacks beyond all measure, or a file cannot be written.
  static void ExtractZipFile(const std::string& archiveFilenameIn, const std::string& password,
                             const std::string& outFolder);

  static std::string dir();
  static constexpr const char* localDataFileName = "local.zip";

 private:
  static RoutineOf<bool> BringUpToDate(std::string url);
};
