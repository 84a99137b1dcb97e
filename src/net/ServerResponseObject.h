// How one request to the game server ended.
#pragma once

#include <string>

struct ServerResponseObject {
  // The server's answer did not come, or the transport could not read it.
  bool HasNoReply() const { return IsFailed || IsDisconnect; }
  // Before the same request is sent again.
  void Init();

  // The reply's JSON text. After a failure a caption's id or the server's words.
  std::string Result;
  bool IsFailed = true;
  bool IsDisconnect = false;
  // The player is on the way to a new sign-in, because of the server's answer or because a new day
  // has begun there. Most callers then hear nothing.
  bool IsDuplicateLogin = false;
  bool IsPassDay = false;
  // What was asked may change the account, so that a lost answer leaves that in doubt.
  bool LeavesDoubt = true;
  // Another change was answered while this one was on its way, so that the account may know better.
  bool IsOvertaken = false;
};
