/*
 * Edits a text by plain search for a start and an end tag, both built from configured patterns and
 * the tag's name. KeepContent replaces the two tags with nothing, wherever they stand.
 * RemoveContent cuts from a start tag to the first end tag after it, tags included.
 */
#include "core/texts/HTMLlikeParser.h"

#include "core/settings/ConfigStringData.h"
#include "core/texts/ReplaceAll.h"
#include "engine/values/TextFormat.h"

namespace {
constexpr int kMostSections = 100;

std::string StartTag(std::string_view tag) {
  return Format(ConfigStringData::GetInstance().GetConfig("x_HTMLlike_tagStart"), tag);
}
std::string EndTag(std::string_view tag) {
  return Format(ConfigStringData::GetInstance().GetConfig("x_HTMLlike_tagEnd"), tag);
}
}  // namespace

std::string HTMLlikeParser::KeepContent(std::string content, std::string_view tag) {
  return ReplaceAll(ReplaceAll(std::move(content), StartTag(tag), ""), EndTag(tag), "");
}

std::string HTMLlikeParser::RemoveContent(std::string content, std::string_view tag,
                                          std::string_view replaceTo) {
  std::string startTag = StartTag(tag), endTag = EndTag(tag);
  if (startTag.empty() || endTag.empty()) return content;
  // Each search begins at the front again, so the limit also ends the loop when `replaceTo` itself
  // contains both tags.
  for (int section = 0; section < kMostSections; ++section) {
    size_t start = content.find(startTag);
    if (start == std::string::npos) break;
    size_t end = content.find(endTag, start + startTag.size());
    // A start tag that is never closed stays in the text, with all that follows it.
    if (end == std::string::npos) break;
    content.replace(start, end + endTag.size() - start, replaceTo);
  }
  return content;
}
