/*
 * Maps file names to the functions that fill their tables; REGISTER_TABLE adds the entries and
 * Fill runs them.
 */
#include "masterdata/Table.h"

#include <map>

namespace {
using FillTable = std::function<bool(std::string)>;
// Made on first use, as tables register from other source files during static initialization, in
// no fixed order.
std::map<std::string_view, FillTable>& Files() {
  static std::map<std::string_view, FillTable> files;
  return files;
}
}  // namespace

TableFile::TableFile(std::string_view file, FillTable fill) { Files()[file] = std::move(fill); }

bool TableFile::Fill(std::string_view file, std::string json) {
  auto found = Files().find(file);
  return found == Files().end() || found->second(std::move(json));
}
