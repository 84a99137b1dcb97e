/*
 * Holds the guild requests' parts that need the account: filling in the player's own guild id, and
 * leaving an unchanged notice out of a recruitment change.
 */
#include "features/social/guild/GuildAPI.h"

#include "model/ClientData.h"
#include "model/account/UserInfo.h"

namespace ServerAPI {

// Without a profile the key is still added, with an empty text.
void AddKnightUID(RequestParameters& parameters, const char* key) {
  const auto& profile = ClientData::instance().myProfile;
  parameters.Add(key, profile ? profile->knightUID : std::string());
}

bool ChangeRecruitmentOfKnight(const std::optional<KnightInfo::Recruit>& recruit,
                               const std::optional<KnightInfo::Flag>& flag,
                               const std::string& bulletinBoard, callback_sro cb) {
  constexpr Request<std::optional<KnightInfo::Recruit>, std::optional<KnightInfo::Flag>,
                    std::optional<std::string>>
      kRequest{"ChangeRecruitmentOfKnight",
               {{"knightUID", AddKnightUID}, "recruitment", "flag", "bulletinBoard"}};
  const auto& knight = ClientData::instance().myKnightInfo;
  std::optional<std::string> notice = bulletinBoard;
  // An unchanged notice is dropped; one that the player has emptied differs from the old text and
  // is sent as "".
  if (knight && knight->bulletinBoard == bulletinBoard) notice.reset();
  return kRequest(recruit, flag, notice, std::move(cb));
}

}  // namespace ServerAPI
