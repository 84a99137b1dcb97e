/*
 * Lets the game fetch its settings from a server in the test's own process and checks which source
 * wins. The fixture points the root address at that server, Download runs the loading routine to
 * its end, and the tests then read the values from the shared instance. That instance keeps its
 * values until Reset, so a test that changes a source must reset before it reads again.
 */
#include "core/CoreTest.h"
#include "core/settings/SystemConfig.h"
#include "engine/device/Device.h"
#include "engine/packages/BuiltInContent.h"
#include "localserver/LocalServer.h"

namespace {
class SystemConfigTest : public CoreTest {
 protected:
  SystemConfigTest() {
    // Members are initialized before this body runs, so the old address is already kept and the
    // server already has its own.
    BuiltInContent::SetSetting("config_url_root", server.Address() + "config/");
  }
  ~SystemConfigTest() override {
    // Both settings are shared by the whole process and would otherwise carry over into the next
    // test.
    SystemConfig::LoadFromURL = true;
    BuiltInContent::SetSetting("config_url_root", before);
  }
  void Download() {
    RoutineHandle download = StartRoutine(SystemConfig::LoadConfigFromURL());
    ASSERT_TRUE(RunUntil([&] { return !download.IsRunning(); }, 0.5f));
  }

  std::string before = SystemConfig::config_url_root();
  LocalServer server;
};
}  // namespace

TEST_F(SystemConfigTest, DownloadsTheSettings) {
  EXPECT_EQ(SystemConfig::instance().global().size(), 2u);
  Download();
  EXPECT_EQ(SystemConfig::instance().global().Get("game_server_port"),
            std::to_string(server.Port()));
  EXPECT_EQ(SystemConfig::instance().global().Get("product_id"), "kx27_jp_android");
  EXPECT_EQ(SystemConfig::instance().global().Get("game_version"), Device::Current().version);

  SystemConfig::Reset();
  EXPECT_EQ(SystemConfig::instance().global().Get("isLocalStaticData"), "false");
}

TEST_F(SystemConfigTest, TriesAgainUntilTheAnswerIsOurs) {
  // Each call spoils one answer, in this order: the first request gets status 500, the second
  // nonsense and the third the real settings. That makes three requests and two logged failures.
  server.Misbehave({.status = 500});
  server.Misbehave({.nonsense = true});
  Download();
  EXPECT_EQ(server.Asked().size(), 3u);
  EXPECT_EQ(Logged("Download config failed from ["), 2);
  EXPECT_EQ(SystemConfig::instance().global().Get("game_server_address"), "127.0.0.1");
}

TEST_F(SystemConfigTest, TakesNewSettingsAtEachReturnToTheTitle) {
  Download();
  // The second server has a port of its own, which shows whether the settings were really fetched
  // again.
  LocalServer other;
  BuiltInContent::SetSetting("config_url_root", other.Address() + "config/");
  SystemConfig::Reset();
  Download();
  EXPECT_EQ(SystemConfig::instance().global().Get("game_server_port"),
            std::to_string(other.Port()));
}

TEST_F(SystemConfigTest, CanDoWithoutADownload) {
  SystemConfig::LoadFromURL = false;
  WriteFile(folder + "/Global.txt", "{}");
  EXPECT_EQ(SystemConfig::instance().global().Get("isLocalStaticData"), "false");
  WriteFile(folder + "/Global.txt", "{\"isLocalStaticData\":\"true\",\"product_id\":\"other\"}");
  // The settings from the first file are already loaded, so the new file counts only after this.
  // It can change isLocalStaticData but not product_id.
  SystemConfig::Reset();
  EXPECT_EQ(SystemConfig::instance().global().Get("isLocalStaticData"), "true");
  EXPECT_EQ(SystemConfig::instance().global().Get("product_id"), "kx27_jp_android");
}

TEST_F(SystemConfigTest, HidesTheVersionInAddressesThatNeedNoEscapes) {
  std::string path = SystemConfig::GetPath("1.2.3", "product", "cn", "7");
  EXPECT_TRUE(path.starts_with("1.2.3"));
  // These characters have a meaning of their own in addresses and would have to be escaped.
  EXPECT_EQ(path.find_first_of("=+/"), std::string::npos);
  EXPECT_NE(path, SystemConfig::GetPath("1.2.3", "product", "", "7"));
}
