/*
 * Reads the command line, starts one LocalServer and sleeps until a signal ends the program. The
 * server's address goes to standard output for whoever started it. The exit code is 0 after a
 * signal or --help, 1 when a standard exception comes out of the server's start, and 2 for
 * arguments that are not understood.
 */
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "localserver/LocalServer.h"
#include "localserver/Replays.h"

namespace {
constexpr const char* kHelp =
    "localserver [--port N] [--accounts FILE] [--replays]\n"
    "Answers as game server, content server, remote configuration and portals for this machine.\n"
    "Without a port it takes a free one and prints it. Players are forgotten at the end unless\n"
    "there is a file (SQLite) to keep them in. Ends with Ctrl+C.\n"
    "With --replays it hands the kept battles of all players to whoever asks: for the replay "
    "tools.\n"
    "To make it misbehave, post JSON to /misbehave, as in\n"
    "  curl -d '{\"path\":\"GetUserData\",\"status\":502,\"times\":2}' "
    "http://127.0.0.1:N/misbehave\n";

// The signals that end the program; the server's threads must not take them.
sigset_t EndingSignals() {
  sigset_t signals;
  sigemptyset(&signals);
  sigaddset(&signals, SIGINT);
  sigaddset(&signals, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &signals, nullptr);
  return signals;
}
}  // namespace

int main(int count, char** arguments) {
  LocalServer::Options options;
  bool handsOutBattles = false;
  for (int i = 1; i < count; ++i) {
    // An option without its value, such as a closing --port, matches no branch and so ends in the
    // help text and exit code 2.
    if (std::strcmp(arguments[i], "--port") == 0 && i + 1 < count) {
      options.port = std::atoi(arguments[++i]);
    } else if (std::strcmp(arguments[i], "--accounts") == 0 && i + 1 < count) {
      options.accounts = arguments[++i];
    } else if (std::strcmp(arguments[i], "--replays") == 0) {
      handsOutBattles = true;
    } else {
      bool isAsked = std::strcmp(arguments[i], "--help") == 0;
      std::fputs(kHelp, isAsked ? stdout : stderr);
      return isAsked ? 0 : 2;
    }
  }
  // Threads inherit the signal mask of their maker, so this comes before the server. sigwait needs
  // the signals blocked too.
  sigset_t signals = EndingSignals();
  try {
    LocalServer server(options);
    if (handsOutBattles) HandOutBattles(server);
    std::printf("%s\n", server.Address().c_str());
    // Output into a pipe is held in a buffer, and a reader would wait for the address while this
    // program sleeps in sigwait.
    std::fflush(stdout);
    int signal = 0;
    sigwait(&signals, &signal);
    return 0;
  } catch (const std::exception& problem) {
    std::fprintf(stderr, "%s\n", problem.what());
    return 1;
  }
}
