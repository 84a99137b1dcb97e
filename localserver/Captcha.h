// The puzzle that a session may have to begin with.
#pragma once

#include <mutex>
#include <string>

class Captcha {
 public:
  // Before the next session: the hole's place, "NotPass" or "Expire".
  void Demand(const std::string& offset);
  // What to ask of whoever wants a session and shows that token; empty when they may have one.
  std::string Ask(const std::string& token);
  // A token for the answer; empty when the piece lies beside its hole.
  std::string Check(const std::string& answer);

 private:
  std::mutex mutex_;
  std::string offset_, token_;
};
