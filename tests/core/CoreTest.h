// What tests of the core services share: a folder of their own, a clock that stands still, fresh
// process-wide objects and a record of the log.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <functional>
#include <string>
#include <thread>
#include <vector>

#include "OwnFolder.h"
#include "core/Ports.h"
#include "core/files/DeEncode.h"
#include "core/files/LocalDatabase.h"
#include "core/texts/LanguageLoader.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/files/Files.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Time.h"
#include "engine/values/Clock.h"

class CoreTest : public testing::Test {
 protected:
  CoreTest() {
    ResetSingletons();
    FrameLoop::Reset();
    SetPersistentFolder(folder);
    // A Wednesday, 20:00 where the device is.
    Clock::Fix(DateTime(2024, 4, 3, 12), TimeSpan::FromHours(8));
    SetLogSink([this](LogLevel, std::string_view text) { log.emplace_back(text); });
  }
  ~CoreTest() override {
    SetLogSink({});
    Clock::Use({});
    SetPersistentFolder(before);
    ResetSingletons();
    FrameLoop::Reset();
  }

  // Captions and everything else that the client has once its tables are there.
  void UseCaptions(const std::string& json) {
    LocalDatabase::AddTable("LanguageClient.json", Encipher(json));
    LanguageLoader::GetInstance().InitLanguageFile(true);
    CorePorts::Current().isMasterDataSetup = [] { return true; };
  }
  static std::string Encipher(const std::string& text) {
    return *DeEncode::EncryptString(text, DeEncode::cryptKey(), DeEncode::cryptIV());
  }

  // Runs frames until the condition holds; false when it does not within some seconds.
  static bool RunUntil(const std::function<bool()>& condition, float secondsPerFrame = 0.02f) {
    // What is waited for runs on other threads, so a count of frames would be no measure.
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(3);
    while (std::chrono::steady_clock::now() < end) {
      if (condition()) return true;
      FrameLoop::Step(secondsPerFrame);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
  }

  // For what must not happen.
  static void RunFor(int seconds) {
    int frames = 0;
    RunUntil([&] { return ++frames > seconds * 1000; }, 0.001f);
  }

  long Logged(std::string_view part) const {
    return std::count_if(log.begin(), log.end(), [part](const std::string& line) {
      return line.find(part) != std::string::npos;
    });
  }

  const OwnFolder own;
  const std::string& folder = own.path;
  std::string before = PersistentFolder();
  std::vector<std::string> log;
};
