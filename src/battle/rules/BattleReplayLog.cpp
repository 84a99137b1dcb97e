/*
 * Turns a battle's record into compressed JSON and back, and copies the player's profile into the
 * record and out again. Both directions of the profile copy run over the record's own field list
 * and match by name.
 */
#include "battle/rules/BattleReplayLog.h"

#include <stdexcept>

#include "core/files/GZip.h"

namespace {
// Each member of the replay's record is one of the profile's too, but the profile's attributes stay
// out of it.
template <typename To, typename From>
void CopyProfile(const From& from, To& to) {
  for (const Field& field : BattleReplayLogUserInfo::Info().Fields()) {
    if (field.name == "attribute") continue;
    // Each name must exist on both sides with the same type, because the value is copied straight
    // between the two offsets.
    const Field& source = *From::Info().Find(field.name);
    const Field& target = *To::Info().Find(field.name);
    field.type->copy(reinterpret_cast<char*>(&to) + target.offset,
                     reinterpret_cast<const char*>(&from) + source.offset);
  }
}
}  // namespace

void BattleReplayLogUserInfo::SetUserInfo(const UserInfo& profile) { CopyProfile(profile, *this); }

UserInfo BattleReplayLogUserInfo::ToUserInfo() const {
  // What the record does not hold, and the attributes, keep the defaults of a fresh profile.
  UserInfo profile;
  CopyProfile(*this, profile);
  return profile;
}

std::string BattleReplayLog::Pack() const { return GZip::CompressString(WriteJson(*this)); }

std::shared_ptr<BattleReplayLog> BattleReplayLog::Unpack(const std::string& packed) {
  auto log = std::make_shared<BattleReplayLog>();
  std::string problems;
  if (!ReadJson(GZip::DecompressString(packed), *log, &problems)) {
    throw std::invalid_argument("The replay log cannot be read: " + problems);
  }
  return log;
}
