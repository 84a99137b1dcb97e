/*
 * Checks the saving and loading of small files, plain or enciphered, inside the test's folder.
 * Many tests save with one value of the enciphered flag and load with the other, to see the text
 * as it lies on disk or to place damaged text there.
 */
#include "core/CoreTest.h"
#include "core/files/LocalFileHandler.h"
#include "core/settings/BuildSettings.h"
#include "engine/packages/BuiltInContent.h"

using LocalFileHandlerTest = CoreTest;

TEST_F(LocalFileHandlerTest, ReadsWhatItWrote) {
  LocalFileHandler& files = LocalFileHandler::instance();
  for (bool enciphered : {false, true}) {
    files.Save("{\"a\":\"貓\"}", "file", enciphered);
    EXPECT_EQ(files.Load("file", enciphered), "{\"a\":\"貓\"}");
  }
  // The last round of the loop enciphered the file, so a plain load shows the cipher text.
  EXPECT_NE(files.Load("file", false), "{\"a\":\"貓\"}");
  EXPECT_EQ(files.Load("missing", true), "");
  files.Save("", "empty", false);
  EXPECT_EQ(files.Load("empty", true), "");
}

TEST_F(LocalFileHandlerTest, EnciphersPlainFilesWhereTheyShouldNotBe) {
  LocalFileHandler& files = LocalFileHandler::instance();
  files.Save("{\"a\":1}", "file", false);
  EXPECT_EQ(files.Load("file", true), "{\"a\":1}");
  // The load above has rewritten the file. The same key and vector give the same cipher text each
  // time, so the two can be compared.
  EXPECT_EQ(files.Load("file", false), Encipher("{\"a\":1}"));
}

TEST_F(LocalFileHandlerTest, ReadsDamagedFilesAsEmpty) {
  LocalFileHandler& files = LocalFileHandler::instance();
  // No Base64 at all, then three bytes, which are no whole block, then sixteen, which are one but
  // do not decipher.
  for (const char* damage : {"no base64!", "QUJD", "QUJDREVGR0hJSktMTU5PUA=="}) {
    files.Save(damage, "file", false);
    EXPECT_EQ(files.Load("file", true), "") << damage;
  }
  EXPECT_EQ(Logged("is damaged and reads as empty"), 3);
}

TEST_F(LocalFileHandlerTest, KeepsTheOldFileWhenTheNewOneCannotBeEnciphered) {
  LocalFileHandler& files = LocalFileHandler::instance();
  files.Save("old", "file", true);
  // A copy, put back before the last load, which needs the right key to read the old text.
  std::string key = DeEncode::cryptKey();
  BuiltInContent::SetSetting("cryptKey", "too short");
  // Enciphering has to fail before the file is opened for writing, or the old text would be lost.
  EXPECT_THROW(files.Save("new", "file", true), std::runtime_error);
  EXPECT_THROW(CheckBuildSettings(), std::runtime_error);
  BuiltInContent::SetSetting("cryptKey", key);
  EXPECT_NO_THROW(CheckBuildSettings());
  EXPECT_EQ(files.Load("file", true), "old");
}

TEST_F(LocalFileHandlerTest, StaysInItsFolder) {
  LocalFileHandler& files = LocalFileHandler::instance();
  // A path that leaves the folder throws, unlike a missing file, which reads as empty.
  EXPECT_THROW(files.Save("x", "../file", false), std::invalid_argument);
  EXPECT_THROW(files.Load("/etc/hostname", false), std::invalid_argument);
}

TEST_F(LocalFileHandlerTest, HandsOverPicturesAndTheirAbsence) {
  int calls = 0;
  // Counts only calls without a picture, so 1 means that the callback ran with null exactly once.
  auto none = [&](const std::shared_ptr<Texture>& picture) { calls += !picture; };
  EXPECT_FALSE(LocalFileHandler::instance().LoadLocalCachedImage("missing.png", none));
  EXPECT_EQ(calls, 1);
}
