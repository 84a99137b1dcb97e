#include "engine/Log.h"

#include <cstdio>

namespace {
LogSink& Sink() {
  static LogSink sink;
  return sink;
}

void Write(LogLevel level, std::string_view text) {
  if (Sink()) return Sink()(level, text);
  const char* names[] = {"", "warning: ", "error: "};
  std::fprintf(stderr, "%s%.*s\n", names[static_cast<int>(level)], static_cast<int>(text.size()),
               text.data());
}
}  // namespace

void LogInfo(std::string_view text) { Write(LogLevel::Info, text); }
void LogWarning(std::string_view text) { Write(LogLevel::Warning, text); }
void LogError(std::string_view text) { Write(LogLevel::Error, text); }
void SetLogSink(LogSink sink) { Sink() = std::move(sink); }
