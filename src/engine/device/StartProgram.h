// Starts another program and lets it go its own way or waits for what it says.
#pragma once

#include <functional>
#include <string>
#include <vector>

// The program is looked up by name, and its arguments reach it as they are: no shell reads them.
// False when it cannot be started; `failed` is called in a later frame when it ends with an error.
bool StartProgram(std::vector<std::string> nameAndArguments, std::function<void()> failed = {});
// Waits for its end, and answers all that it wrote to its standard output; nothing when it cannot
// be started.
std::string ReadProgramOutput(std::vector<std::string> nameAndArguments);
