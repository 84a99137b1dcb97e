// The channels of the chat, and what to bring of them.
#pragma once

#include <string>
#include <string_view>

enum class ChatType {
  system = 0,
  global = 1,
  knight = 2,
  personal = 3,
  marquee = 4,
  card = 5,
  none = 999,
};

enum class ChatTag {
  // The whole conversation, or what is new in it.
  all = 0,
  update = 1,
};

std::string_view NameOf(ChatType type);
std::string_view NameOf(ChatTag tag);
// Under which the account keeps how far a chat has been read (ClientData::talkID). Guilds, players
// and cards have a chat each.
std::string GetTalkIDKey(ChatType type, std::string_view uid);
