// Checks a screen against the components that the program has.
#pragma once

#include <filesystem>

class Json;

// Throws ContentProblem at the first component, field, operation or path that does not exist.
void CheckTemplate(const std::filesystem::path& file, const Json& screen);
