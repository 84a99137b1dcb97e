// Somebody else on the same local server, who plays through the game server's functions alone,
// without a client:
//
//   SecondPlayer robin(player.Server(), "Robin");
//   robin.Ask("AddFriend", {{"targetUID", PlayerInLobby::kUID}, {"applyMsg", "Hello"}});
#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "localserver/Handler.h"
#include "localserver/LocalServer.h"

class SecondPlayer {
 public:
  enum Start { Newcomer, Seasoned };

  // Signs in and makes an avatar.
  SecondPlayer(LocalServer& server, const std::string& name, Start start = Newcomer)
      : UID("U-" + name), server_(server) {
    const std::string device = start == Seasoned ? "corvina-Seasoned" : "device-" + name;
    const Json login =
        Ask("Login", {{"userCache", Json::Object({{"seqID", UID}, {"deviceID", device}})}});
    publicID = login["userDataCache"]["publicID"].ToText();
    const Json avatar = Json::Object(
        {{"birthMonth", 3}, {"birthDay", 9}, {"gender", 1}, {"hairID", 2}, {"faceID", 2}});
    Ask("CreateAvatar", {{"name", name}, {"eventName", name}, {"avatar", avatar}});
  }

  // The reply, also a refusal.
  Json Try(const std::string& function, const Json::Members& parameters = {}) {
    const Handler::Answer* answer = Handler::Find(function);
    if (!answer) throw std::runtime_error("the server has no function " + function);
    Call call{server_, function, Json::Object({{"UID", UID}}), {}};
    for (const auto& [name, value] : parameters) call.parameters.Set(name, value);
    Json reply;
    server_.Records().Transact([&] { reply = (*answer)(call); });
    return reply;
  }
  // Throws for a refusal.
  Json Ask(const std::string& function, const Json::Members& parameters = {}) {
    Json reply = Try(function, parameters);
    if (reply["errorCode"].ToInt() < 0) throw std::runtime_error(function + ": " + reply.Write());
    return reply;
  }

  // The ids in "mylist", "applylist" or "confirmlist".
  std::vector<std::string> List(const std::string& name) {
    const Json reply = Ask("GetFriendList", {{"type", Json::List{name}}});
    std::vector<std::string> uids;
    for (const Json& player : reply["socialList"][name].Items()) {
      uids.push_back(player["profile"]["UID"].ToText());
    }
    return uids;
  }
  // Answers the channel's last message. Without a text it only reads.
  std::string Chat(const std::string& chatType, const std::string& target,
                   const std::string& text = {}) {
    const Json reply = Ask(
        "UpdateChat", {{"chatType", chatType}, {"target", target}, {"msg", text}, {"tag", "all"}});
    const Json::List& messages = reply["chatList"].Items();
    return messages.empty() ? "" : messages.back()["msg"].ToText();
  }

  const std::string UID;
  std::string publicID;

 private:
  LocalServer& server_;
};
