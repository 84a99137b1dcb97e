// The thread that moves the bytes of all web requests.
#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/loop/BesideFrame.h"
#include "engine/web/WebRequest.h"

// What a request and the thread share. The request writes the first group before it sends; the
// thread writes the last group before it sets `done`.
struct WebTransfer {
  std::string address;
  std::string body;
  bool isPost = false;
  std::vector<std::string> headers;
  bool hasContentType = false;
  double timeLimit = 0;

  std::atomic<float> progress = 0;
  std::atomic<bool> cancelled = false;
  std::atomic<bool> done = false;

  WebRequest::Outcome outcome = WebRequest::Outcome::InProgress;
  int status = 0;
  std::string error;
  std::string answer;
  std::optional<BusyThread> running;

  void Finish(WebRequest::Outcome with, std::string text);
};

namespace WebNetwork {
// So many are on their way to one server at once; the others wait for them.
constexpr int kMostAtOnce = 8;
void Start(std::shared_ptr<WebTransfer> transfer);
// Called whenever one has started.
inline std::function<void()> onStart;
}
