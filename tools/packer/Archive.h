// A zip archive whose bytes depend on its entries alone: the same content gives the same digest on
// every machine.
#pragma once

#include <string>
#include <vector>

struct ArchiveEntry {
  std::string name;
  std::string bytes;
};

std::string WriteArchive(std::vector<ArchiveEntry> entries);
