// Starts another program and lets it go its own way.
#pragma once

#include <string>
#include <vector>

// The program is looked up by name, and its arguments reach it as they are: no shell reads them.
// False when it cannot be started.
bool StartProgram(std::vector<std::string> nameAndArguments);
