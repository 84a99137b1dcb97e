// What the account asks of the folders above it: requests to send and messages to show. Until
// someone fills it in (see core/Port.h) no request leaves, and messages go to the log.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/Port.h"

struct Notify;
struct ServerResponseObject;
struct Team;

// How the server's answer to a request has ended, once it has been merged into the account.
using MergeCallback =
    std::function<void(bool isFailed, int errorCode, const std::string& errorRes)>;
using ResponseCallback = std::function<void(ServerResponseObject&)>;

struct ModelPorts {
  static ModelPorts& Current();

  // ---- Requests of the game server. The answers to the first two are merged into the account; the
  // lobby follows up on the first one.
  std::function<void(int totalCardBp, MergeCallback done)> updateTotalCardBp =
      Unfilled{"updateTotalCardBp"};
  std::function<void(const std::string& flag, MergeCallback done)> setFlag = Unfilled{"setFlag"};
  std::function<void(std::shared_ptr<Team> team, ResponseCallback cb)> updateTeam =
      Unfilled{"updateTeam"};
  std::function<void(const Notify& notify)> setNotifyFinish = Unfilled{"setNotifyFinish"};

  // ---- Screens.
  // A dialog with one button that only closes it.
  std::function<void(const std::string& title, const std::string& message)> showMessage;

  ModelPorts();
};
