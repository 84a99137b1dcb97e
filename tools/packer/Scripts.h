// Checks the scripts of stories (the packages "event_*") and of tutorials ("tutorial_*"): unknown
// commands, tags, pictures and sounds, and choices that nobody could make.
#pragma once

#include <vector>

struct PackageSource;

// Throws std::runtime_error that names every problem with its file and line.
void CheckScripts(const std::vector<PackageSource>& packages);
