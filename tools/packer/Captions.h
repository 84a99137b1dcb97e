// The texts that players read. In content/captions, files are merged: a caption id has a text,
// which is the English one, or a text for each language tag.
#pragma once

#include <filesystem>

#include "engine/values/Json.h"

struct CaptionTables {
  Json client;
  // What can be shown before the tables have been downloaded; the client's table holds it too.
  Json system;
};

CaptionTables ReadCaptions(const std::filesystem::path& content);
