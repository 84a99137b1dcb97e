/*
 * Passes each line to one outlet: the sink if there is one, else the stream, else standard error.
 * The watcher hears errors before that, whichever outlet follows.
 */
#include "engine/Log.h"

#include <cstdio>

namespace {
struct Outlets {
  LogSink sink, stream;
  std::function<void(std::string_view)> watcher;
};
Outlets& Current() {
  // Made at the first use, so that even a log call during static initialization finds it.
  static Outlets outlets;
  return outlets;
}

void Write(LogLevel level, std::string_view text) {
  const Outlets& outlets = Current();
  if (level == LogLevel::Error && outlets.watcher) outlets.watcher(text);
  if (outlets.sink) return outlets.sink(level, text);
  // In the order of LogLevel. A sink gets the bare text with its level, the other outlets a line
  // such as "error: no file".
  const char* names[] = {"", "warning: ", "error: "};
  const std::string line = names[static_cast<int>(level)] + std::string(text);
  if (outlets.stream) return outlets.stream(level, line);
  std::fprintf(stderr, "%s\n", line.c_str());
}
}  // namespace

void LogInfo(std::string_view text) { Write(LogLevel::Info, text); }
void LogWarning(std::string_view text) { Write(LogLevel::Warning, text); }
void LogError(std::string_view text) { Write(LogLevel::Error, text); }
void SetLogSink(LogSink sink) { Current().sink = std::move(sink); }
void SetLogStream(LogSink stream) { Current().stream = std::move(stream); }
void WatchErrors(std::function<void(std::string_view)> watcher) {
  Current().watcher = std::move(watcher);
}
