/*
 * Measures the heap, counts open packages, silences the log and asks git for a commit.
 */
#include "devtools/logs/Probes.h"

#include <malloc.h>

#include "engine/Log.h"
#include "engine/device/StartProgram.h"
#include "engine/objects/Object.h"
#include "engine/packages/PackageCount.h"
#include "engine/values/TextFormat.h"

REGISTER_COMPONENT(MemoryLogger);
REGISTER_COMPONENT(OverwriteDebugHandler);
REGISTER_COMPONENT(LifecycleTrigger);
REGISTER_COMPONENT(ScreenCaptureWithGit);

MemoryLogger::Totals MemoryLogger::Totals::Now() {
  // Mapped blocks count as both allocated and reserved, so reserved less allocated still leaves
  // the unused part.
  const struct mallinfo2 heap = mallinfo2();
  // Large blocks are mapped one by one, beside the heap.
  return {heap.uordblks + heap.hblkhd, heap.arena + heap.hblkhd, heap.fordblks};
}

std::string MemoryLogger::Totals::Line() const {
  // The shift rounds down, so 1.9 MB is written as 1MB.
  const auto megabytes = [](uint64_t bytes) { return static_cast<int>(bytes >> 20); };
  return Format("[Memory] Allocated: {0}MB | Reserved: {1}MB | Unused: {2}MB", megabytes(allocated),
                megabytes(reserved), megabytes(unused));
}

void MemoryLogger::started() {
  // The routine below must outlive the scene, so the object is kept first.
  GetObject().KeepAcrossScenes();
  StartRoutine(KeepLogging());
}

Routine MemoryLogger::KeepLogging() {
  while (true) {
    // The wait comes first, so nothing is written in the first five seconds.
    co_await Seconds(5);
    LogMemory();
  }
}

void MemoryLogger::LogMemory() {
  constexpr int kFewPackages = 5;
  LogInfo(Totals::Now().Line());
  const int packages = CountOpenPackages();
  if (packages <= kFewPackages) return;
  LogWarning(
      Format("{0} packages are open. Check that those no longer needed are unloaded.", packages));
}

void OverwriteDebugHandler::created() {
  SetLogSink([](LogLevel, std::string_view) {});
}

void LifecycleTrigger::TriggerLog() { LogInfo("Trigger Log"); }

std::string ScreenCaptureWithGit::GetGitCommitHash() {
  constexpr char kSpace[] = " \t\r\n";
  std::string hash = ReadProgramOutput({"git", "rev-parse", "HEAD"});
  // Blank output finds nothing, and npos + 1 wraps to 0, so all of it is erased. The next erase
  // then starts at 0 of an empty string, which is allowed.
  hash.erase(hash.find_last_not_of(kSpace) + 1);
  return hash.erase(0, hash.find_first_not_of(kSpace));
}
