// Sections of a text between a start tag and an end tag, as announcements mark them for one edition
// or another.
#pragma once

#include <string>
#include <string_view>

class HTMLlikeParser {
 public:
  // Takes the tags out and leaves what stood between them.
  static std::string KeepContent(std::string content, std::string_view tag);
  // Puts `replaceTo` in the place of each section, at most a hundred of them.
  static std::string RemoveContent(std::string content, std::string_view tag,
                                   std::string_view replaceTo = {});
};
