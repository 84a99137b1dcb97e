/*
 * Walks down a copy of a reply by random steps and spoils the member at which it stops; one
 * generator, made from the seed, makes every choice, so changing the order of the draws changes
 * what a seed does.
 */
#include "localserver/Damage.h"

#include <limits>

#include "engine/values/Random.h"
#include "localserver/Account.h"

namespace {
// So often in a hundred it is this member and not one inside it.
constexpr int kStops = 30;

Json SomethingElse(Random& chance) {
  const Json kinds[] = {nullptr,
                        -1,
                        0,
                        std::numeric_limits<int64_t>::max(),
                        "",
                        "a barrel of herrings",
                        true,
                        Json::Array(),
                        Json::Object(),
                        Json::List{nullptr}};
  return kinds[chance.Range(0, static_cast<int>(std::size(kinds)))];
}

void DamageInside(Json& value, Random& chance) {
  const int size = static_cast<int>(value.Size());
  if (size == 0) return;
  const auto place = static_cast<size_t>(chance.Range(0, size));
  const std::string name = value.IsObject() ? value.Entries()[place].first : "";
  Json& member = value.IsObject() ? value.Member(name) : EntriesOf(value)[place];
  // Rolls of 30 to 99 go on into a member that holds something, so damage also lands deep down;
  // size 0 ends the walk at once.
  if (member.Size() > 0 && chance.Range(0, 100) >= kStops) return DamageInside(member, chance);
  // A list's entries have no names, so they are replaced and not removed.
  if (value.IsObject() && chance.Range(0, 2) == 0) return value.Remove(name);
  member = SomethingElse(chance);
}
}  // namespace

Json Damage(Json reply, uint64_t seed) {
  Random chance(seed);
  DamageInside(reply, chance);
  return reply;
}
