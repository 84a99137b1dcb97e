/*
 * Checks path joining, whole-file writes, the key-value stores, page opening, desktop reminders,
 * locale parsing and deep links. The basic fixture points the persistent folder at a folder of its
 * own and resets Device before and after a test, so a test can also reset it midway to see what
 * was really stored. A second fixture builds on it and puts small scripts first on PATH; they
 * write their arguments to a file, which the test then reads back.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <cstdlib>
#include <filesystem>
#include <stdexcept>

#include "OwnFolder.h"
#include "engine/device/DeepLinks.h"
#include "engine/device/Device.h"
#include "engine/device/LocalNotifications.h"
#include "engine/device/SystemBrowser.h"
#include "engine/files/Files.h"
#include "engine/files/KeyValueStore.h"
#include "engine/files/SafePath.h"
#include "engine/values/Clock.h"

namespace {
class FilesTest : public testing::Test {
 protected:
  void SetUp() override {
    before = PersistentFolder();
    SetPersistentFolder(folder + "/");
    Device::Reset();
  }
  void TearDown() override {
    SetPersistentFolder(before);
    Device::Reset();
  }

  const OwnFolder own;
  // Refers into own, so own has to be declared before it: members are built in the order of their
  // declaration.
  const std::string& folder = own.path;
  std::string before;
};

// Gives the nine permission bits. A failed stat gives -1, which no mode can equal, so a missing
// file also fails a comparison with 0600.
int ModeOf(const std::string& path) {
  struct stat facts {};
  return stat(path.c_str(), &facts) == 0 ? facts.st_mode & 0777 : -1;
}

TEST(SafePath, StaysInItsFolder) {
  // Dots are refused only where they make up a whole part of the path, so "..a", "a.." and "..."
  // are ordinary names.
  for (const char* name : {"a", "a/b.json", "Map/..a", "a..", "..."}) {
    EXPECT_EQ(SafePath("/data", name), std::string("/data/") + name) << name;
  }
  EXPECT_EQ(SafePath("/data/", "a"), "/data/a");
  using namespace std::string_view_literals;
  // The views carry their length, so "a\0b" arrives with three characters; as a plain C string it
  // would be the harmless name "a". "a/.." is refused although it would lead no higher than the
  // folder itself.
  for (std::string_view name : {""sv, "/etc/passwd"sv, ".."sv, "../a"sv, "a/../../b"sv, "a/.."sv,
                                "\\a"sv, "a\\..\\b"sv, "C:\\a"sv, "c:a"sv, "a\0b"sv}) {
    EXPECT_EQ(SafePath("/data", name), std::nullopt) << name;
  }
}

TEST_F(FilesTest, ReplacesWholeFiles) {
  std::string path = folder + "/deep/file";
  EXPECT_EQ(ReadFile(path), std::nullopt);
  // Nothing has made "deep" yet, so writing also has to create the folders above the file.
  WriteFile(path, "first, and longer");
  // Shorter than the first content, so a leftover tail would show. The length is given because the
  // text holds a zero byte.
  WriteFile(path, std::string_view("a\0b", 3), FileAccess::OwnerOnly);
  EXPECT_EQ(ReadFile(path), std::string("a\0b", 3));
  EXPECT_EQ(ModeOf(path), 0600);
  auto files = std::filesystem::directory_iterator(folder + "/deep");
  EXPECT_EQ(std::distance(begin(files), end(files)), 1) << "something was left beside the file";
  EXPECT_EQ(ReadFile(folder), std::nullopt);
  EXPECT_TRUE(RemoveFile(path));
  EXPECT_FALSE(FileExists(path));
}

TEST_F(FilesTest, TellsWhenItCannotWrite) {
  WriteFile(folder + "/file", "");
  EXPECT_THROW(WriteFile(folder + "/file/below", "x"), std::runtime_error);
  // A folder with something in it cannot be replaced by a file.
  std::filesystem::create_directories(folder + "/taken/x");
  EXPECT_THROW(WriteFile(folder + "/taken", "x"), std::runtime_error);
  // Counts "file" and "taken" but not what lies below them, so a third entry would be the remains
  // of a failed write.
  auto files = std::filesystem::directory_iterator(folder);
  EXPECT_EQ(std::distance(begin(files), end(files)), 2);
}

TEST_F(FilesTest, KeepsPreferencesAndSecrets) {
  Device::Current().preferences->Set("name", "貓 \"\n");
  Device::Current().preferences->SetInt("language", 41);
  Device::Current().preferences->Set("gone", "x");
  Device::Current().preferences->Remove("gone");
  // An empty value is still a value: Find must later give "" and not nullopt.
  Device::Current().protectedStore->Set("token", "");
  std::string id = Device::Current().ID();
  EXPECT_EQ(id.size(), 32u);

  // From here on the values have to come from the folder, not from the stores that were just
  // written to.
  Device::Reset();
  KeyValueStore& preferences = *Device::Current().preferences;
  EXPECT_EQ(preferences.GetText("name"), "貓 \"\n");
  EXPECT_EQ(preferences.GetInt("language"), 41);
  // The text under "name" is no number, so the fallback is returned.
  EXPECT_EQ(preferences.GetInt("name", 3), 3);
  EXPECT_EQ(preferences.Find("gone"), std::nullopt);
  EXPECT_EQ(Device::Current().protectedStore->Find("token"), "");
  EXPECT_EQ(ModeOf(folder + "/protected"), 0600);
  EXPECT_EQ(Device::Current().ID(), id);
}

TEST_F(FilesTest, ADamagedStoreStartsAnew) {
  WriteFile(folder + "/preferences", "{\"a\": ");
  EXPECT_EQ(Device::Current().preferences->Find("a"), std::nullopt);
  Device::Current().preferences->Set("a", "1");
  Device::Reset();
  EXPECT_EQ(Device::Current().preferences->GetInt("a"), 1);
}

TEST(Device, OpensOnlyWebAddresses) {
  struct Recorder : SystemBrowser {
    std::string opened;
    // The comma keeps the address and then returns true, so Open succeeds here once it has let the
    // address through.
    bool OpenPage(const std::string& address) override { return opened = address, true; }
  } browser;
  EXPECT_TRUE(browser.Open("HTTPS://example.com/?a=b&c=$(d)"));
  EXPECT_EQ(browser.opened, "HTTPS://example.com/?a=b&c=$(d)");
  // A host is required, blanks and line breaks are refused, and "httpx" must not pass for
  // beginning with "http".
  for (const char* address : {"", "http://", "file:///etc/passwd", "--help", "javascript:1",
                              "https://a b", "https://a\n", "httpx://a"}) {
    EXPECT_FALSE(browser.Open(address)) << address;
  }
}

// Programs that would show something write down here what they were asked.
class StartedProgramsTest : public FilesTest {
 protected:
  void SetUp() override {
    FilesTest::SetUp();
    searched = std::getenv("PATH");
    setenv("PATH", (folder + ":" + searched).c_str(), 1);
    for (std::string program : {"xdg-open", "notify-send"}) {
      std::string log = folder + "/asked";
      // The script writes to a second name and then renames it, so Asked never reads a
      // half-written answer. Brackets show where one argument ends and the next begins.
      WriteFile(folder + "/" + program,
                "#!/bin/sh\nprintf '[%s]' \"$@\" >" + log + ".new\nmv " + log + ".new " + log);
      std::filesystem::permissions(folder + "/" + program, std::filesystem::perms::owner_all);
    }
  }
  void TearDown() override {
    setenv("PATH", searched.c_str(), 1);
    Clock::Use({});
    FilesTest::TearDown();
  }

  // The program runs beside the test, so this waits up to 500 times 10 ms, about five seconds. It
  // removes the answer afterwards, so that the next call waits for a new one.
  std::string Asked() {
    for (int i = 0; i < 500 && !FileExists(folder + "/asked"); ++i) usleep(10'000);
    std::string asked = ReadFile(folder + "/asked").value_or("nothing");
    RemoveFile(folder + "/asked");
    return asked;
  }

  std::string searched;
};

TEST_F(StartedProgramsTest, NoShellReadsAnAddress) {
  EXPECT_TRUE(Device::Current().browser->Open("https://example.com/?a=1&b=$(id);'`x`"));
  EXPECT_EQ(Asked(), "[https://example.com/?a=1&b=$(id);'`x`]");
}

TEST_F(StartedProgramsTest, RemindersComeWhenTheyAreDue) {
  DesktopNotifications notifications;
  DateTime evening(2024, 5, 1, 21);
  Clock::Fix(evening - TimeSpan::FromSeconds(1));
  notifications.Schedule({.title = "--Once", .text = "a b", .fireTime = evening});
  notifications.Schedule({.title = "Daily",
                          .fireTime = evening + TimeSpan::FromHours(1),
                          .repeatInterval = TimeSpan::FromDays(1)});
  notifications.Update();
  EXPECT_EQ(notifications.Scheduled().size(), 2u);

  Clock::Fix(evening);
  notifications.Update();
  // The "--" ends the options, so a title that begins with dashes is still taken as a title.
  EXPECT_EQ(Asked(), "[--][--Once][a b]");
  // This is 4 May, 21:00. The daily reminder was due on 1, 2 and 3 May at 22:00, yet it is shown
  // once and moves on to 4 May, 22:00.
  Clock::Fix(evening + TimeSpan::FromDays(3));
  notifications.Update();
  EXPECT_EQ(Asked(), "[--][Daily][]");
  ASSERT_EQ(notifications.Scheduled().size(), 1u);
  EXPECT_EQ(notifications.Scheduled()[0].fireTime, DateTime(2024, 5, 4, 22));
}

TEST(Device, KnowsTheLanguage) {
  EXPECT_EQ(LanguageOfLocale("zh_TW.UTF-8"), SystemLanguage::ChineseTraditional);
  EXPECT_EQ(LanguageOfLocale("zh_CN"), SystemLanguage::ChineseSimplified);
  EXPECT_EQ(LanguageOfLocale("C.UTF-8"), SystemLanguage::Unknown);
}

TEST(DeepLinks, ListenersMayLeaveWhileTheyAreCalled) {
  DeepLinks links;
  std::string heard;
  // Captured by reference, because the listener needs the number that Listen returns only after
  // the listener was made.
  int first = 0;
  first = links.Listen([&](const std::string& link) {
    heard += "1" + link;
    links.StopListening(first);
  });
  links.Listen([&](const std::string& link) { heard += "2" + link; });
  links.Deliver("a");
  links.Deliver("b");
  EXPECT_EQ(heard, "1a2a2b");
}
}  // namespace
