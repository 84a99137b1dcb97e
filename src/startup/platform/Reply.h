// How a request to the account platform ends: with a record, with none, or by throwing a Failure.
#pragma once

#include <exception>
#include <optional>
#include <stdexcept>
#include <string>

#include "startup/platform/MsgBox.h"

namespace VuzevaZovazidu::SDK {

template <typename T>
struct Reply : std::optional<T> {
  // There is none because the platform said that the user has no game account. Any other none
  // tells nothing: the connection may have been lost.
  bool saysNoGameAccount = false;
};

// Its message is for the player.
class Failure : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
  // For whoever cannot go on with none.
  static Failure NoReply();
};

// Its message is the body of a reply that is not the platform's JSON, and so may hold anything.
class UnreadableReply : public Failure {
 public:
  using Failure::Failure;
};

// The failure's message, unless that could give a secret away.
std::string ForLog(const std::exception& failure);

// Shows an error reply of the platform in the player's language. False when the text is none.
bool ShowErrorResponseMsgBox(const std::string& errorJson, MsgBox::callback ok = {});
// The same, and any other message under the caption with that key.
void ShowFailure(std::string_view captionKey, const std::string& message, MsgBox::callback ok = {});

}  // namespace VuzevaZovazidu::SDK
