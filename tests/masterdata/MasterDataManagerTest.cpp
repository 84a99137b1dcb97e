/*
 * Runs the set-up of the master data frame by frame over tables placed in LocalDatabase or fetched
 * from a local server. The manager then reports either IsSetup or HasFailed, and the captions and
 * config values can be read from their singletons. Tables have to be in place before the set-up
 * starts.
 */
#include "core/ArchiveDigest.h"
#include "core/CoreTest.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "masterdata/MasterDataManager.h"

namespace {
class MasterDataManagerTest : public CoreTest {
 protected:
  // The number of frames that the set-up took.
  int RunSetup() {
    RoutineHandle setup = StartRoutine(MasterDataManager::instance().Setup());
    // Starting the routine counts as the first frame.
    int frames = 1;
    for (; setup.IsRunning(); ++frames) FrameLoop::Step(0.02f);
    return frames;
  }
};
}  // namespace

TEST_F(MasterDataManagerTest, FillsTheTablesInSixFrames) {
  LocalDatabase::AddTable("LanguageClient.json", Encipher(R"({"greeting":{"en":"Welcome"}})"));
  LocalDatabase::AddTable("ConfigInt.json", Encipher(R"([{"key":"a","content":1}])"));
  EXPECT_EQ(Caption::Get("greeting"), "\"greeting\"");
  EXPECT_EQ(RunSetup(), 6);
  EXPECT_TRUE(MasterDataManager::instance().IsSetup());
  EXPECT_EQ(Caption::Get("greeting"), "Welcome");
  EXPECT_EQ(ConfigIntData::GetInstance().GetConfig("a"), 1);
}

TEST_F(MasterDataManagerTest, TakesWhatTheServerHas) {
  LocalServer server;
  // Comes before the download, so that the digests are asked for at the local server too.
  AskForDigestsAt(server);
  StartRoutine(LocalDatabase::InitialDownload(server.Address() + "table/clientData.zip"));
  ASSERT_TRUE(RunUntil(LocalDatabase::IsInitialFinish));
  ASSERT_TRUE(LocalDatabase::HasLocalCache());
  RunSetup();
  EXPECT_TRUE(MasterDataManager::instance().IsSetup());
  EXPECT_FALSE(LanguageLoader::GetInstance().IsEmptyCaption("uipop_system"));
}

TEST_F(MasterDataManagerTest, TellsWhenATableCannotBeRead) {
  LocalDatabase::AddTable("Card.json", Encipher(R"([{"id":1}])"));
  // One text deciphers to JSON that is cut off, the other is not enciphered at all. Both stop the
  // set-up in its second frame; a damaged LanguageClient stops it in the first, as the captions
  // are read before the config. A later run with sound tables clears the failure.
  for (const std::string& damage : {Encipher("[{\"key\":"), std::string("<html>")}) {
    LocalDatabase::AddTable("ConfigInt.json", damage);
    EXPECT_EQ(RunSetup(), 2);
    EXPECT_TRUE(MasterDataManager::instance().HasFailed());
    EXPECT_FALSE(MasterDataManager::instance().IsSetup());
  }
  LocalDatabase::AddTable("ConfigInt.json", Encipher("[]"));
  LocalDatabase::AddTable("LanguageClient.json", "<html>");
  EXPECT_EQ(RunSetup(), 1);
  EXPECT_TRUE(MasterDataManager::instance().HasFailed());
  LocalDatabase::AddTable("LanguageClient.json", Encipher("{}"));
  RunSetup();
  EXPECT_FALSE(MasterDataManager::instance().HasFailed());
  EXPECT_TRUE(MasterDataManager::instance().IsSetup());
}
