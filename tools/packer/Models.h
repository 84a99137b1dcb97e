// A model in glTF 2.0 (one .glb file) becomes a template of rigid parts, with the meshes, pictures
// and clips that it names: for "models/dinghy" the mesh "models/dinghy-0", the picture
// "models/dinghy-0" and the clip "models/dinghy-action". Its root has a ClipPlayer that knows the
// clips by their own names and plays the first. An animation whose extras say "loop" goes round.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "Archive.h"

// Throws ContentProblem.
std::vector<ArchiveEntry> PackModel(const std::filesystem::path& file, const std::string& package,
                                    const std::string& name);
