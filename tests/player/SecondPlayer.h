// Somebody else on the same local server, who plays through requests alone, without a client. They
// go over the wire as the game's do, in a session of their own:
//
//   SecondPlayer robin(player.Server(), "Robin");
//   robin.Ask("AddFriend", {{"targetUID", PlayerInLobby::kUID}, {"applyMsg", "Hello"}});
#pragma once

#include <string>
#include <vector>

#include "engine/values/Json.h"

class LocalServer;

class SecondPlayer {
 public:
  enum Start { Newcomer, Seasoned };

  // Signs in and makes an avatar.
  SecondPlayer(const LocalServer& server, const std::string& name, Start start = Newcomer);

  // The reply, also a refusal. Throws when none comes.
  Json Try(const std::string& function, const Json::Members& parameters = {});
  // For what the title may ask before anybody is signed in.
  Json TryWithoutSession(const std::string& function, const Json& parameters) const;
  // Throws for a refusal too.
  Json Ask(const std::string& function, const Json::Members& parameters = {});

  // The ids in "mylist", "applylist" or "confirmlist".
  std::vector<std::string> List(const std::string& name);
  // Answers the channel's last message. Without a text it only reads.
  std::string Chat(const std::string& chatType, const std::string& target,
                   const std::string& text = {});

  const std::string UID;
  std::string publicID;

 private:
  void CreateSession();
  // Both `parameters` and the result are enciphered.
  std::string Post(const std::string& function, const std::string& parameters) const;

  const int port_;
  std::string sessionID_, sessionKey_;
  // By which the server tells a new request from one that is sent again.
  int token_ = 0;
};
