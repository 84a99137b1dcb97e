/*
 * Checks the download of the archive of tables and the reading of tables from it. The fixture runs
 * a local server and has the digest asked for there. Update starts the download and runs frames
 * until it ends, and Downloads counts the requests for the archive, which tells a fresh transfer
 * from a reused file. The later tests skip the download and place files or tables themselves.
 */
#include <zip.h>

#include "core/ArchiveDigest.h"
#include "core/CoreTest.h"
#include "core/files/LocalDatabase.h"

namespace {
class LocalDatabaseTest : public CoreTest {
 protected:
  LocalDatabaseTest() { AskForDigestsAt(server); }

  bool Update() {
    // IsInitialFinish is true before any download, and RunUntil asks before its first frame. The
    // routine must therefore mark itself unfinished while it is being started, or the wait would
    // end at once.
    StartRoutine(LocalDatabase::InitialDownload(server.Address() + "table/clientData.zip"));
    // Half a second per frame lets the pauses between attempts pass quickly.
    EXPECT_TRUE(RunUntil(LocalDatabase::IsInitialFinish, 0.5f));
    return LocalDatabase::HasLocalCache();
  }
  // Failed requests count as well: two refusals and one success make 3.
  long Downloads() const {
    auto asked = server.Asked();
    return std::count_if(asked.begin(), asked.end(), [](const std::string& path) {
      return path.find("clientData.zip") != std::string::npos;
    });
  }

  LocalServer server;
};
}  // namespace

TEST_F(LocalDatabaseTest, DownloadsTheArchiveOnlyWhenItDiffers) {
  EXPECT_TRUE(LocalDatabase::IsInitialFinish());
  EXPECT_TRUE(Update());
  EXPECT_EQ(Downloads(), 1);
  EXPECT_EQ(LocalDatabase::DownloadingProgress(), 1);
  EXPECT_TRUE(LocalDatabase::GetTable("LanguageClient.json").starts_with('{'));

  // Only the table is gone and the archive still matches its digest, so it is unpacked again
  // without a download. Changing the archive itself, as below, costs a second one.
  std::filesystem::remove(LocalDatabase::dir() + "LanguageClient.json");
  EXPECT_TRUE(Update());
  EXPECT_EQ(Downloads(), 1);
  EXPECT_TRUE(LocalDatabase::GetTable("LanguageClient.json").starts_with('{'));

  WriteFile(LocalDatabase::dir() + LocalDatabase::localDataFileName, "an old one");
  EXPECT_TRUE(Update());
  EXPECT_EQ(Downloads(), 2);
}

TEST_F(LocalDatabaseTest, EndsWithoutTablesWhenTheServerDoesNotAnswer) {
  // Without a digest the archive is not asked for at all. The fault is used up by one answer, so
  // the second Update succeeds.
  server.Misbehave({.path = "GetClientDataMD5", .status = 502});
  EXPECT_FALSE(Update());
  EXPECT_EQ(Downloads(), 0);
  EXPECT_TRUE(Update());
}

TEST_F(LocalDatabaseTest, TriesAFailedTransferAgainAfterAPause) {
  server.Misbehave({.path = "table/clientData.zip", .times = 2, .status = 503});
  double start = Time::UnscaledNow();
  EXPECT_TRUE(Update());
  EXPECT_EQ(Downloads(), 3);
  EXPECT_GE(Time::UnscaledNow() - start, 3);
}

TEST_F(LocalDatabaseTest, GivesUpAfterTwoForeignArchives) {
  // These transfers succeed but bring the wrong content, every time. That allows one more attempt,
  // not the patience shown for a failed transfer.
  server.Misbehave({.path = "table/clientData.zip", .times = -1, .nonsense = true});
  EXPECT_FALSE(Update());
  EXPECT_EQ(Downloads(), 2);
}

TEST_F(LocalDatabaseTest, EndsWhenTheArchiveCannotBeWritten) {
  // With a file in its place the folder cannot be created. The routine must end all the same, or
  // Update would wait until RunUntil gives up.
  WriteFile(folder + "/localcache", "a file where the folder should be");
  EXPECT_FALSE(Update());
  EXPECT_TRUE(LocalDatabase::IsInitialFinish());
}

TEST_F(LocalDatabaseTest, ReadsTablesFromFilesAndFromMemory) {
  WriteFile(LocalDatabase::dir() + "Map/Quay.json", Encipher("[1]"));
  EXPECT_EQ(LocalDatabase::GetTable("Map/Quay.json"), "[1]");
  // A table in memory goes before the file of the same name, and ClearTable brings the file back
  // into view.
  LocalDatabase::AddTable("Map/Quay.json", Encipher("[2]"));
  EXPECT_EQ(LocalDatabase::GetTable("Map/Quay.json"), "[2]");
  LocalDatabase::ClearTable();
  EXPECT_EQ(LocalDatabase::GetTable("Map/Quay.json"), "[1]");

  EXPECT_EQ(LocalDatabase::GetTable("Missing.json"), "");
  // Properly enciphered and really there, so only the check of the path can make the result empty.
  // Together with the missing table that makes two log lines.
  WriteFile(folder + "/secret", Encipher("secret"));
  EXPECT_EQ(LocalDatabase::GetTable("../secret"), "");
  EXPECT_EQ(Logged("[LocalDatabase] Get Table Failed: "), 2);
  WriteFile(LocalDatabase::dir() + "Foreign.json", "<html>");
  // A file that is there but no Base64 throws, while a missing one reads as empty.
  EXPECT_THROW(LocalDatabase::GetTable("Foreign.json"), std::invalid_argument);
}

TEST_F(LocalDatabaseTest, WritesNoEntryOutsideTheFolder) {
  std::string file = folder + "/archive.zip";
  std::filesystem::create_directories(folder);
  zip_t* archive = zip_open(file.c_str(), ZIP_CREATE, nullptr);
  // From "out", the first name would lead to "outside" in the test's folder, which is where the
  // check looks. libzip reads the buffer only in zip_close, and the literal lives long enough for
  // that.
  for (const char* name : {"../outside", "/outside", "deep/inside"}) {
    zip_file_add(archive, name, zip_source_buffer(archive, "text", 4, 0), ZIP_FL_ENC_UTF_8);
  }
  zip_dir_add(archive, "empty", 0);
  zip_close(archive);

  LocalDatabase::ExtractZipFile(file, "", folder + "/out");
  EXPECT_EQ(ReadFile(folder + "/out/deep/inside"), "text");
  EXPECT_FALSE(FileExists(folder + "/outside"));
  // A zip file has its directory at the end, so the first 60 bytes alone cannot be opened.
  WriteFile(file, ReadFile(file)->substr(0, 60));
  EXPECT_THROW(LocalDatabase::ExtractZipFile(file, "", folder + "/out"), std::runtime_error);
}
