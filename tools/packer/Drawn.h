// Drawing is what takes the packer its time. So what has been drawn is kept, by the bytes that it
// was made from, in the user's cache folder: for every build and every checkout on this machine.
#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "Archive.h"

// What `draw` has answered for sources like these under that name, or else what it answers now.
std::vector<ArchiveEntry> DrawnOnce(const std::string& name,
                                    const std::vector<std::filesystem::path>& sources,
                                    const std::function<std::vector<ArchiveEntry>()>& draw);
