/*
 * Speaks and listens through one request, which starts from the talkID the account holds for this
 * chat. An empty msg makes it a Query; any other goes out WithoutDoubt.
 */
#include "features/social/SocialAPI.h"

#include "model/ClientData.h"

bool ServerAPI::UpdateChat(ChatType type, ChatTag tag, const std::string& uid,
                           const std::string& msg, callback_sro cb) {
  constexpr Request<int, std::string, std::string, std::string, std::string> kSay{
      "UpdateChat", {"talkID", "chatType", "target", "msg", "tag"}};
  // What was said comes with the next update.
  const auto request = msg.empty() ? Query(kSay) : kSay.WithoutDoubt();
  return request(ClientData::instance().talkID.Get(GetTalkIDKey(type, uid)),
                 std::string(NameOf(type)), uid, msg, std::string(NameOf(tag)), std::move(cb));
}
