// The chat, which everybody on this server shares. The town's captains say what account/chat.json
// gives them.
#include <algorithm>

#include "localserver/Guilds.h"
#include "localserver/LocalServer.h"
#include "localserver/People.h"
#include "localserver/ServerTime.h"

namespace {
// Keeps each conversation as one record on the server and answers UpdateChat with the messages
// that the caller has not read yet. A request opens a Channel on that record, gives the scripted
// lines their turn, adds the player's own text if there is any, and only then gathers the news, so
// the answer includes what the request itself has written.
constexpr size_t kKept = 100;
constexpr int64_t kPauseOfCaptains = 25'000;

// One conversation, as it is kept.
class Channel {
 public:
  Channel(Account& account, const Json& wanted)
      : type(wanted["chatType"].ToText()),
        target(type == "global" ? "" : wanted["target"].ToText()),
        record_(account.Server().Records().Edit("chat", KeyInStore(account.UID()))) {}

  void Say(const Json& uid, const Json& text, int64_t time = ServerTime()) {
    // Raised first, because Last() below gives the new message its number.
    Raise(record_, "last");
    record_.Set("saidAt", time);
    Json message = Json::Object({{"talkID", Last()},
                                 {"chatType", type},
                                 {"UID", uid},
                                 {"targetUID", target},
                                 {"msg", text},
                                 {"createdAt", ServerDate(time)}});
    record_.Member("messages").Add(std::move(message));
    // The oldest stand in front and go first. Numbers come from the counter and not from the
    // position, so trimming leaves them valid.
    Json::List& messages = EntriesOf(record_.Member("messages"));
    while (messages.size() > kKept) messages.erase(messages.begin());
  }

  int Last() const { return record_["last"].ToInt(); }
  int64_t Silence() const { return ServerTime() - record_["saidAt"].ToInt64(); }
  const Json::List& Messages() const { return record_["messages"].Items(); }
  // The one of those lines whose turn it is.
  const Json& NextOf(const Json& lines) {
    const auto turn = static_cast<size_t>(record_["turn"].ToInt());
    Raise(record_, "turn");
    return lines.At(turn % lines.Size());
  }
  // Under which the client keeps how far it has read.
  std::string Key() const { return target.empty() ? type : type + "_" + target; }

  // Both must stay declared above record_: members are initialised in that order, and KeyInStore
  // reads them to find the record.
  const std::string type, target;

 private:
  // Two players share theirs.
  std::string KeyInStore(const std::string& self) const {
    if (type != "personal") return Key();
    // With the smaller id in front, both players reach the same record, although Key() differs
    // between them.
    return type + "_" + std::min(self, target) + "_" + std::max(self, target);
  }

  Json& record_;
};

// A channel opens with a few lines. In the world's, more follow whenever it has been quiet.
void LetCaptainsTalk(Account& account, Channel& channel) {
  const Json& lines = account.Data()["account/chat"][channel.Key()];
  if (lines.Size() == 0) return;
  constexpr int64_t kOpening = 4;
  const bool isDue = channel.type == "global" && channel.Silence() >= kPauseOfCaptains;
  int64_t left = channel.Last() == 0 ? std::min<int64_t>(kOpening, lines.Size()) : isDue;
  while (left-- > 0) {
    const Json& line = channel.NextOf(lines);
    // With four opening lines, left is 3, 2, 1, 0 here, so they are dated from three minutes ago
    // up to now.
    channel.Say(line.At(0), line.At(1), ServerTime() - left * kMinute);
  }
}

void Write(Account& account, Channel& channel, const std::string& text) {
  constexpr int kBytesOfLetter = 4;
  // The size is in bytes: a setting of 50 letters lets 200 bytes through, enough for 50 UTF-8
  // characters of any width.
  if (std::ssize(text) > account.Data().Config("2_lobby_socialChat_msgSize") * kBytesOfLetter) {
    throw Refusal("That is a letter, not a message.");
  }
  channel.Say(account.UID(), text);
  if (channel.type == "personal" && !FindPerson(account, channel.target).IsNull()) {
    channel.Say(channel.target, channel.NextOf(account.Data()["account/chat"]["answers"]));
  }
}

const Action updateChat("UpdateChat", [](Account& account, const Json& wanted) {
  if (wanted["chatType"] == "knight" && wanted["target"] != account["userdata"]["knightUID"]) {
    throw Refusal("That is another guild's table.");
  }
  Channel channel(account, wanted);
  LetCaptainsTalk(account, channel);
  if (const std::string text = wanted["msg"].ToText(); !text.empty()) Write(account, channel, text);

  // Numbers begin at 1, so 0 lets through all that is kept.
  const int from = wanted["tag"] == "all" ? 0 : wanted["talkID"].ToInt();
  Json news = Json::Array(), senders = Json::Array();
  for (const Json& message : channel.Messages()) {
    if (message["talkID"].ToInt() <= from) continue;
    news.Add(message);
    AddOnce(senders, message["UID"]);
  }
  account.also.Set("chatList", news);
  account.also.Set("talkID", Json::Object({{channel.Key(), channel.Last()}}));
  Json profiles = TellPeopleByID(account, senders);
  // In the client they take the place of those in the guild's list of members.
  for (const Json& uid : senders.Items()) {
    if (channel.type != "knight" || !profiles.Find(uid.ToText())) continue;
    AddLongBouts(account, profiles.Member(uid.ToText()));
  }
  account.also.Set("chatProfile", profiles);
});
}  // namespace
