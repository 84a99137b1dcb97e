// Runs a test program, or the module of tests that its first argument names. What a test logs is
// kept, and printed only when it has failed.
#include <dlfcn.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <string>

#include "OpenedTemplates.h"
#include "engine/Log.h"
#include "engine/values/SystemTime.h"
#include "engine/widgets/EventSystem.h"

namespace {

class LogOfFailures : public testing::EmptyTestEventListener {
 public:
  // For a module of played tests, which says what the game has opened.
  explicit LogOfFailures(std::string module) : module_(std::move(module)) {}

 private:
  void OnTestStart(const testing::TestInfo&) override {
    SetLogStream([this](LogLevel, std::string_view line) {
      if (IsAboutFiles(line)) return;
      const std::lock_guard lock(mutex_);
      log_.append(line).push_back('\n');
      if (line.starts_with("Open ")) OpenedTemplates::names.emplace(line.substr(5));
    });
  }
  void OnTestEnd(const testing::TestInfo& test) override {
    SetLogStream({});
    constexpr size_t kMost = 2000;
    const char* end = log_.c_str() + (log_.size() > kMost ? log_.size() - kMost : 0);
    if (test.result()->Failed()) std::printf("The end of its log:\n%s", end);
    log_.clear();
  }
  // Every played test begins with hundreds of such lines.
  static bool IsAboutFiles(std::string_view line) {
    constexpr std::string_view kBeginnings[] = {
        "[Update Check]", "[Skip]",     "[AssetBundleManager] ",
        "Downloading ",   "save file ", "load file "};
    return std::ranges::any_of(kBeginnings, [&](auto start) { return line.starts_with(start); });
  }
  // For tests/app/screens.
  void OnTestProgramEnd(const testing::UnitTest&) override {
    if (module_.empty()) return;
    std::filesystem::create_directories("build/opened");
    std::ofstream note("build/opened/" + module_);
    for (const std::string& name : OpenedTemplates::names) note << name << "\n";
  }

  std::string module_;
  std::mutex mutex_;
  std::string log_;
};

// A day that ends sends everybody back to the title.
void BeginAtNoon() {
  const DateTime now = SystemTime::Now();
  SystemTime::ahead = now.Date() + TimeSpan::FromHours(12) - now;
}

}  // namespace

// The sanitizer asks this. Whoever runs a single test waits for its picture, and not for the
// second that a search for leaks takes; a folder's whole run still has one.
extern "C" int __lsan_is_turned_off() { return std::getenv("GTEST_FILTER") != nullptr; }

int main(int count, char** arguments) {
  BeginAtNoon();
  const std::string module = count > 1 && arguments[1][0] != '-' ? arguments[1] : "";
  if (!module.empty() && !dlopen(module.c_str(), RTLD_NOW)) {
    std::puts(dlerror());
    return 1;
  }
  // A test of single widgets touches them as soon as they are made.
  if (module.empty()) EventSystem::unnoticed = 0;
  testing::InitGoogleTest(&count, arguments);
  // For a test that ends the program before it can fail.
  if (!std::getenv("SHOW_LOG")) {
    testing::UnitTest::GetInstance()->listeners().Append(
        new LogOfFailures(std::filesystem::path(module).stem().string()));
  }
  const int result = RUN_ALL_TESTS();
  if (testing::UnitTest::GetInstance()->test_to_run_count() > 0) return result;
  std::puts("There is no test of that name.");
  return 1;
}
