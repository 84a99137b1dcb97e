// Keys and addresses stand nowhere in the source: they are supplied to the build, and what asks for
// one that is missing fails late, in the middle of the title. So programs check them first.
#pragma once

// Throws std::runtime_error that names what is missing or cannot serve.
void CheckBuildSettings();
