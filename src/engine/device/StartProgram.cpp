#include "engine/device/StartProgram.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/Log.h"

namespace {
// Programs that have ended stay in the system's list until they are asked for.
void ForgetEnded(std::vector<pid_t>& started) {
  std::erase_if(started, [](pid_t id) { return waitpid(id, nullptr, WNOHANG) != 0; });
}
}  // namespace

bool StartProgram(std::vector<std::string> nameAndArguments) {
  static std::vector<pid_t> started;
  ForgetEnded(started);

  std::vector<char*> arguments;
  for (std::string& argument : nameAndArguments) arguments.push_back(argument.data());
  arguments.push_back(nullptr);
  pid_t id = 0;
  if (posix_spawnp(&id, arguments[0], nullptr, nullptr, arguments.data(), environ) != 0) {
    LogWarning("Cannot start " + nameAndArguments[0]);
    return false;
  }
  started.push_back(id);
  return true;
}
