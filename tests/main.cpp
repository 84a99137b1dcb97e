// Runs a test program, or the module of tests that its first argument names. What a test logs is
// kept, and printed only when it has failed.
#include <dlfcn.h>
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <string>

#include "engine/Log.h"

namespace {

class LogOfFailures : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    SetLogStream([this](LogLevel, std::string_view line) {
      const std::lock_guard lock(mutex_);
      log_.append(line).push_back('\n');
    });
  }
  void OnTestEnd(const testing::TestInfo& test) override {
    SetLogStream({});
    constexpr size_t kMost = 2000;
    const char* end = log_.c_str() + (log_.size() > kMost ? log_.size() - kMost : 0);
    if (test.result()->Failed()) std::printf("The end of its log:\n%s", end);
    log_.clear();
  }

  std::mutex mutex_;
  std::string log_;
};

}  // namespace

int main(int count, char** arguments) {
  if (count > 1 && arguments[1][0] != '-' && !dlopen(arguments[1], RTLD_NOW)) {
    std::puts(dlerror());
    return 1;
  }
  testing::InitGoogleTest(&count, arguments);
  // For a test that ends the program before it can fail.
  if (!std::getenv("SHOW_LOG")) {
    testing::UnitTest::GetInstance()->listeners().Append(new LogOfFailures);
  }
  const int result = RUN_ALL_TESTS();
  if (testing::UnitTest::GetInstance()->test_to_run_count() > 0) return result;
  std::puts("There is no test of that name.");
  return 1;
}
