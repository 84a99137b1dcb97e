/*
 * Talks to the local server over HTTP in a session of its own. Ask goes through Try, and Try
 * through Post: Try enciphers the parameters and unpacks the reply, Post throws when no result
 * comes, and Ask throws for a refusal as well. The session has to be created first, because Post
 * sends its id and Try needs its key. TryWithoutSession uses the gateway's key instead.
 */
#include "player/SecondPlayer.h"

#include <httplib.h>

#include <chrono>
#include <stdexcept>

#include "core/files/Base64.h"
#include "core/files/DeEncode.h"
#include "engine/packages/BuiltInContent.h"
#include "localserver/LocalServer.h"

// The UID follows from the name, "Robin" becoming "U-Robin", so two players on one server need
// different names.
SecondPlayer::SecondPlayer(const LocalServer& server, const std::string& name, Start start)
    : UID("U-" + name), port_(server.Port()) {
  CreateSession();
  // A newcomer called Robin signs in from "device-Robin"; a seasoned player names the same device
  // whatever the name.
  const std::string device = start == Seasoned ? "corvina-Seasoned" : "device-" + name;
  const Json login =
      Ask("Login", {{"userCache", Json::Object({{"seqID", UID}, {"deviceID", device}})}});
  publicID = login["userDataCache"]["publicID"].ToText();
  const Json avatar = Json::Object(
      {{"birthMonth", 3}, {"birthDay", 9}, {"gender", 1}, {"hairID", 2}, {"faceID", 2}});
  Ask("CreateAvatar", {{"name", name}, {"eventName", name}, {"avatar", avatar}});
}

// ---- The wire

std::string SecondPlayer::Post(const std::string& function, const std::string& parameters) const {
  httplib::Client client("127.0.0.1", port_);
  client.set_read_timeout(std::chrono::minutes(1));
  // The session id is still empty when CreateSession posts, since that reply is what brings it.
  const Json body = Json::Object({{"sessionID", sessionID_}, {"param", parameters}});
  const httplib::Result response = client.Post("/" + function, body.Write(), "application/json");
  // This catches only a failed transport. A reply with an error status gets past it and is told by
  // its missing result below, where status and body go into the message.
  if (!response) throw std::runtime_error(function + ": no answer");
  const std::string result = Json::Parse(response->body)["result"].ToText();
  if (!result.empty()) return result;
  throw std::runtime_error(function + ": " + std::to_string(response->status) + " " +
                           response->body);
}

void SecondPlayer::CreateSession() {
  const std::string& key = BuiltInContent::Setting("gatewayCryptKey");
  const std::string& vector = BuiltInContent::Setting("gatewayCryptIV");
  const std::string who = Json::Object({{"UID", UID}}).Write();
  // No session key exists yet, so request and reply both use the gateway's key. Of the two values
  // that come back, only the id is in Base64.
  const std::string result =
      Post("CreateSession", DeEncode::EncryptString(who, key, vector).value());
  const Json session = Json::Parse(DeEncode::Decrypt(result, key, vector).value());
  sessionID_ = FromBase64(session["sessionID"].ToText());
  sessionKey_ = session["sessionKey"].ToText();
}

Json SecondPlayer::Try(const std::string& function, const Json::Members& parameters) {
  // Raised before it is sent, and not taken back when Post throws, so no number is used twice.
  // Login carries 1 and CreateAvatar 2, which leaves 3 for a test's first request.
  Json all = Json::Object({{"UID", UID}, {"token", ++token_}});
  for (const auto& [name, value] : parameters) all.Set(name, value);
  const std::string result = Post(function, DeEncode::EncryptFast(all.Write(), sessionKey_));
  // The reply is wrapped twice: the deciphered object holds the real one as Base64 text in
  // "output".
  const Json payload = Json::Parse(DeEncode::DecryptFast(result, sessionKey_));
  return Json::Parse(FromBase64(payload["output"].ToText()));
}

Json SecondPlayer::TryWithoutSession(const std::string& function, const Json& parameters) const {
  const auto sent =
      DeEncode::EncryptString(parameters.Write(), BuiltInContent::Setting("gatewayCryptKey"),
                              BuiltInContent::Setting("gatewayCryptIV"));
  // Unlike in Try, the outer object is not enciphered here, only in Base64.
  const Json payload = Json::Parse(FromBase64(Post(function, sent.value())));
  return Json::Parse(FromBase64(payload["output"].ToText()));
}

Json SecondPlayer::Ask(const std::string& function, const Json::Members& parameters) {
  Json reply = Try(function, parameters);
  // Only negative codes are refusals: -1 throws, 0 and 1 are returned.
  if (reply["errorCode"].ToInt() < 0) throw std::runtime_error(function + ": " + reply.Write());
  return reply;
}

// ---- What players often do

std::vector<std::string> SecondPlayer::List(const std::string& name) {
  // The name serves twice, as the one type that is asked for and as the key of its list in the
  // reply.
  const Json reply = Ask("GetFriendList", {{"type", Json::List{name}}});
  std::vector<std::string> uids;
  for (const Json& player : reply["socialList"][name].Items()) {
    uids.push_back(player["profile"]["UID"].ToText());
  }
  return uids;
}

std::string SecondPlayer::Chat(const std::string& chatType, const std::string& target,
                               const std::string& text) {
  const Json reply = Ask(
      "UpdateChat", {{"chatType", chatType}, {"target", target}, {"msg", text}, {"tag", "all"}});
  const Json::List& messages = reply["chatList"].Items();
  // The check comes first because back() on an empty list is undefined.
  return messages.empty() ? "" : messages.back()["msg"].ToText();
}
