// The debug log. Keys, tokens, passwords and request parameters are never written to it.
#pragma once

#include <functional>
#include <string>
#include <string_view>

enum class LogLevel { Info, Warning, Error };

void LogInfo(std::string_view text);
void LogWarning(std::string_view text);
void LogError(std::string_view text);

// Takes the lines instead of the stream, for tests and the on-screen log; an empty function gives
// the stream back.
using LogSink = std::function<void(LogLevel, std::string_view text)>;
void SetLogSink(LogSink sink);
// Takes the place of the standard error stream; its lines begin with their level.
void SetLogStream(LogSink stream);
// Hears every error besides, wherever it goes.
void WatchErrors(std::function<void(std::string_view text)> watcher);
