// The messages of one channel that the client holds: each once, oldest first.
#pragma once

#include <map>
#include <memory>
#include <vector>

#include "model/social/ChatLog.h"

class ChatHistory {
 public:
  // The world chat's, which outlives all windows.
  static ChatHistory& OfTheWorld();

  // One that is told again may read otherwise, in another language. Only the newest `most` stay;
  // all of them for 0 or less.
  void Add(const std::vector<std::shared_ptr<ChatLog>>& news, int most);
  void Clear() { messages_.clear(); }
  // By their numbers.
  const std::map<int, ChatLog>& Messages() const { return messages_; }

 private:
  std::map<int, ChatLog> messages_;
};
