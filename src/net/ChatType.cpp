/*
 * Turns channels and tags into names and builds from them the keys for reading positions.
 */
#include "net/ChatType.h"

std::string_view NameOf(ChatType type) {
  switch (type) {
    case ChatType::system:
      return "system";
    case ChatType::global:
      return "global";
    case ChatType::knight:
      return "knight";
    case ChatType::personal:
      return "personal";
    case ChatType::marquee:
      return "marquee";
    case ChatType::card:
      return "card";
    // Also catches numbers outside the enum.
    default:
      return "none";
  }
}

std::string_view NameOf(ChatTag tag) { return tag == ChatTag::all ? "all" : "update"; }

std::string GetTalkIDKey(ChatType type, std::string_view uid) {
  std::string key(NameOf(type));
  // A knight chat with uid "a1" gets "knight_a1"; global ignores the uid and gets "global".
  bool hasSeveral =
      type == ChatType::knight || type == ChatType::personal || type == ChatType::card;
  return hasSeveral ? key + "_" + std::string(uid) : key;
}
