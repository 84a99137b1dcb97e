/*
 * Merges the caption files into a table for the client and a smaller one for the system. Files
 * directly in captions/system go into both.
 */
#include "Captions.h"

#include <unordered_set>

#include "ContentProblem.h"
#include "SourceFiles.h"

namespace fs = std::filesystem;

namespace {
class Table {
 public:
  void Add(const fs::path& file, const Json& captions) {
    for (const auto& [id, text] : captions.Entries()) {
      // Each table has its own ids, so a system caption in both is no duplicate.
      if (!ids_.insert(id).second) {
        throw ContentProblem(file, text.Line(), "a second caption \"" + id + "\"");
      }
      // A plain "Yes" becomes {"en": "Yes"}.
      entries_.emplace_back(id, text.IsText() ? Json::Object({{"en", text}}) : text);
    }
  }
  Json Take() { return Json::Object(std::move(entries_)); }

 private:
  std::unordered_set<std::string> ids_;
  Json::Members entries_;
};
}  // namespace

CaptionTables ReadCaptions(const fs::path& content) {
  Table client, system;
  fs::path systemFolder = content / "captions" / "system";
  for (const fs::path& file : FilesBelow(content / "captions")) {
    Json captions = ReadSourceJson(file);
    client.Add(file, captions);
    if (file.parent_path() == systemFolder) system.Add(file, captions);
  }
  return {client.Take(), system.Take()};
}
