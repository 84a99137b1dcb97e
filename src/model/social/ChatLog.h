// A chat message.
#pragma once

#include <string>

#include "engine/values/DateFields.h"

struct ChatLog {
  // Its number in its channel: later ones are higher.
  int talkID = 0;
  std::string chatType;
  // Who wrote it, and to whom where it is private.
  std::string UID, targetUID;
  std::string msg;
  DateTime createdAt;
  FIELDS(ChatLog, void, talkID, chatType, UID, targetUID, msg, createdAt)
};
