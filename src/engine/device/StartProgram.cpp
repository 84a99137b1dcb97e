/*
 * Starts programs through posix_spawnp in two ways. StartProgram notes the process and returns; a
 * step in each frame's Requests phase collects those that have ended and reports failures.
 * ReadProgramOutput blocks its caller instead, and waits for its process itself, so that one never
 * enters the shared list.
 */
#include "engine/device/StartProgram.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>

#include "engine/Log.h"
#include "engine/loop/FrameLoop.h"

namespace {
struct Started {
  pid_t id;
  std::function<void()> failed;
};
std::vector<Started>& Running() {
  static std::vector<Started> programs;
  return programs;
}

// Programs that have ended stay in the system's list until they are asked for.
const InPhase ended(FramePhase::Requests, [] {
  std::vector<std::function<void()>> failures;
  std::erase_if(Running(), [&failures](const Started& program) {
    int status = 0;
    // 0 means that it still runs. Any other answer takes it off the list; an exit code other than
    // 0 and death by a signal both leave a status that is not 0.
    if (waitpid(program.id, &status, WNOHANG) == 0) return false;
    if (status != 0 && program.failed) failures.push_back(program.failed);
    return true;
  });
  // Called only after the list is settled, because a callback may start another program and so add
  // to it.
  for (const auto& failed : failures) failed();
});

// 0 when it cannot be started.
pid_t Spawn(std::vector<std::string>& nameAndArguments, const posix_spawn_file_actions_t* files) {
  std::vector<char*> arguments;
  for (std::string& argument : nameAndArguments) arguments.push_back(argument.data());
  arguments.push_back(nullptr);
  pid_t id = 0;
  if (posix_spawnp(&id, arguments[0], files, nullptr, arguments.data(), environ) == 0) return id;
  LogWarning("Cannot start " + nameAndArguments[0]);
  return 0;
}

std::string ReadToEnd(int file) {
  std::string text;
  char part[4096];
  // Ends at 0, when no writing end is open any more; a read broken off by a signal is tried again.
  while (const ssize_t count = read(file, part, sizeof part)) {
    if (count < 0 && errno != EINTR) break;
    if (count > 0) text.append(part, static_cast<size_t>(count));
  }
  return text;
}
}  // namespace

bool StartProgram(std::vector<std::string> nameAndArguments, std::function<void()> failed) {
  const pid_t id = Spawn(nameAndArguments, nullptr);
  if (id) Running().push_back({id, std::move(failed)});
  return id != 0;
}

std::string ReadProgramOutput(std::vector<std::string> nameAndArguments) {
  int ends[2];
  if (pipe2(ends, O_CLOEXEC) != 0) return {};
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_adddup2(&files, ends[1], STDOUT_FILENO);
  const pid_t id = Spawn(nameAndArguments, &files);
  posix_spawn_file_actions_destroy(&files);
  // Our own writing end must go first, or the read below would never see the end.
  close(ends[1]);
  // Read before waiting: a program that fills the pipe would otherwise block while we wait for it.
  std::string output = ReadToEnd(ends[0]);
  close(ends[0]);
  if (id) waitpid(id, nullptr, 0);
  return output;
}
