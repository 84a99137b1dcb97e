// What is asked about guilds.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "model/social/KnightInfo.h"
#include "net/Request.h"

// Declared without its values, which is enough here: a scoped enum has int beneath it by default,
// so it can be passed by value.
enum class KnightPosition;

namespace ServerAPI {

// The player's guild.
void AddKnightUID(RequestParameters& parameters, const char* key);

// ---- Finding one.
inline constexpr Query<> GetRecommandOfKnightList{"GetRecommandOfKnightList"};
// Sends no guild id, unlike the query for applications below.
inline constexpr Query<> GetInvitationOfKnightList{"GetInvitationOfKnightList"};
// A key paired with a function gets its value from that function, so the caller passes nothing for
// it.
inline constexpr Query<> GetApplyOfKnightList{"GetApplyOfKnightList",
                                              {{"knightUID", AddKnightUID}}};
// By ids, which may be none, or by name; `None` stands for any mode or policy.
inline constexpr Query<std::shared_ptr<Texts>, std::string, KnightInfo::Recruit::Mode,
                       KnightInfo::Recruit::Policy>
    SearchKnight{"SearchKnight",
                 {"knightUID", "name", {"mode", Unless{"-1"}}, {"policy", Unless{"-1"}}}};
// Here knightUID is a plain key: the caller names the guild, and the profile's own is not used.
inline constexpr Request<std::string, bool> ReplyInvitationOfKnight{"ReplyInvitationOfKnight",
                                                                    {"knightUID", "agree"}};
// The guild's id comes first, then the message. Both are strings, so the compiler does not notice
// a swap.
inline constexpr Request<std::string, std::string> SendKnightApply{"SendKnightApply",
                                                                   {"knightUID", "applyMsg"}};
// Again the caller names the guild.
inline constexpr Request<std::string> CancelKnightApply{"CancelKnightApply", {"knightUID"}};
// No guild id goes along. The first and last arguments are both strings: the name, then the
// notice.
inline constexpr Request<std::string, KnightInfo::Recruit, KnightInfo::Flag, std::string>
    CreateKnight{"CreateKnight", {"name", "recruitment", "flag", "bulletinBoard"}};

// ---- The player's own.
inline constexpr Query<> GetMyKnightInfo{"GetMyKnightInfo", {{"knightUID", AddKnightUID}}};
// The caller gives just the invitee; the other two values are filled in.
inline constexpr Request<std::string> SendKnightInvitation{
    "SendKnightInvitation",
    {{"inviterUID", AddLocalUserID}, "inviteeUID", {"knightUID", AddKnightUID}}};
// Takes a list of ids, where the invitation itself takes one.
inline constexpr Request<Texts> CancelKnightInvitation{
    "CancelKnightInvitation", {{"knightUID", AddKnightUID}, "inviteeUIDs"}};
inline constexpr Query<> GetKnightApplyAndInvitationOfPlayers{
    "GetKnightApplyAndInvitationOfPlayers", {{"knightUID", AddKnightUID}}};
// One `agree` holds for all the ids in the list.
inline constexpr Request<Texts, bool> ReplyApplyOfKnight{
    "ReplyApplyOfKnight", {"senderUIDs", "agree", {"knightUID", AddKnightUID}}};
// The filled-in guild id does not count among the arguments, wherever it stands.
inline constexpr Request<Texts> KickOutFromKnight{"KickOutFromKnight",
                                                  {"kickedUIDs", {"knightUID", AddKnightUID}}};
// The guild is the one that the profile names.
inline constexpr Request<> LeaveKnight{"LeaveKnight", {{"knightUID", AddKnightUID}}};
// Sends no parameters, not even the guild's id, and is the one request here with Tell::Always.
inline constexpr Request<> DonateKnight{"DonateKnight", {}, kFree, Tell::Always};
// Everyone in the list gets the same position. It is the second argument, though its key stands
// third.
inline constexpr Request<Texts, KnightPosition> ChangePositionOfKnight{
    "ChangePositionOfKnight", {"changedUIDs", {"knightUID", AddKnightUID}, "knightPosition"}};
// Sends only what is given and new.
bool ChangeRecruitmentOfKnight(const std::optional<KnightInfo::Recruit>& recruit,
                               const std::optional<KnightInfo::Flag>& flag,
                               const std::string& bulletinBoard, callback_sro cb);
inline constexpr Query<> GetActionLogOfKnight{"GetActionLogOfKnight",
                                              {{"knightUID", AddKnightUID}}};

// ---- Skills. With the kind of change: 0 learns, 1 forgets; a guild forgets all at once, -1.
inline constexpr Request<int, int> ChangeGuildSkill{
    "ChangeGuildSkill", {"changeType", "skillID"}, kBusy};
// Both arguments are ints, the kind of change first: 0, 12 learns skill 12, and 1, 12 forgets it.
inline constexpr Request<int, int> ChangeKnightSkill{
    "ChangeKnightSkill", {"changeType", "skillID"}, kBusy};

}  // namespace ServerAPI
