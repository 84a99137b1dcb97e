/*
 * Merges messages into a map keyed by talkID, so a repeated number overwrites its entry and
 * trimming starts at the lowest.
 */
#include "features/social/chat/ChatHistory.h"

#include "engine/Singleton.h"

ChatHistory& ChatHistory::OfTheWorld() { return Singleton<ChatHistory>(); }

void ChatHistory::Add(const std::vector<std::shared_ptr<ChatLog>>& news, int most) {
  for (const auto& message : news) {
    if (message) messages_.insert_or_assign(message->talkID, *message);
  }
  while (most > 0 && std::ssize(messages_) > most) messages_.erase(messages_.begin());
}
