/*
 * Fills the tuning values of a battle from the configuration, and turns them into one text and
 * back. FromConfig reads each field under its own key, while ToDBString and FromDBString both go
 * through the field list in WithAll and so agree on the order.
 */
#include "battle/rules/lane/BattleSettings.h"

#include "battle/rules/PackedBytes.h"
#include "core/settings/ConfigDoubleData.h"
#include "core/settings/ConfigIntData.h"

namespace RBattleSystem::Data {
namespace {
// The order of this list is the format of the text, so moving or inserting a field changes how
// stored text is read. Settings is deduced as const for writing and as non-const for reading,
// which lets one list serve both.
template <class Settings, class Visit>
auto WithAll(Settings& all, Visit visit) {
  return visit(all.UnitSpawnPos, all.UnitSpawnOffset, all.HeroineUnitSpawnPos,
               all.HeroineFollowAllyFarthestDistance, all.HeroineFollowAllyNearestDistance,
               all.HeroineCheckFollowAllyCooldown, all.MoveDistance, all.MoveTime,
               all.WaitingTimeAfterAttacking, all.KnockbackSpeed, all.WallPos, all.MaxMP,
               all.AddMPPerAction, all.AddMPPerBeDamagedRate, all.AddMPPerKill,
               all.HeroineAddMPPerAction, all.HeroinAddMPPerBeDamaged, all.HeroinAddMPPerKill,
               all.CheckUnitAbutFactor);
}

int Whole(const char* key, int fallback = -1) {
  return ConfigIntData::GetInstance().GetConfig(key, fallback);
}
double Real(const char* key, double fallback = -1) {
  return ConfigDoubleData::GetInstance().GetConfig(key, fallback);
}
}  // namespace

BattleSettings BattleSettings::FromConfig() {
  // The fallbacks passed here take the place of the member defaults: without its key MoveDistance
  // becomes 5, not the 8 of a default BattleSettings, and MaxMP becomes -1, not 1000.
  return {
      .UnitSpawnPos = Whole("btf_unitSpawnPos"),
      .UnitSpawnOffset = Whole("btf_unitSpawnOffset"),
      .HeroineUnitSpawnPos = Whole("btf_heroineUnitSpawnPos"),
      .HeroineFollowAllyFarthestDistance = Whole("btf_heroineFollowAllyFarthestDistance", 300),
      .HeroineFollowAllyNearestDistance = Whole("btf_heroineFollowAllyNearestDistance", 100),
      .HeroineCheckFollowAllyCooldown = Whole("btf_heroineCheckFollowAllyCooldown", 6),
      .MoveDistance = Whole("btf_moveDistance", 5),
      .MoveTime = Whole("btf_moveTime"),
      .WaitingTimeAfterAttacking = Whole("btf_waitingTimeAfterAttacking"),
      .KnockbackSpeed = Whole("btf_knockbackSpeed"),
      .WallPos = Whole("btf_wallPos"),
      .MaxMP = Whole("btf_maxMP"),
      .AddMPPerAction = Whole("btf_addMPPerAction"),
      .AddMPPerBeDamagedRate = Real("btf_addMPPerBeDamagedRate"),
      .AddMPPerKill = Whole("btf_addMPPerKill"),
      .HeroineAddMPPerAction = Whole("btf_heroineAddMPPerAction"),
      .HeroinAddMPPerBeDamaged = Whole("btf_heroinAddMPPerBeDamaged"),
      .HeroinAddMPPerKill = Whole("btf_heroinAddMPPerKill"),
      .CheckUnitAbutFactor = Real("btf_CheckUnitAbutFactor", 0.5),
  };
}

std::string BattleSettings::ToDBString() const {
  return WithAll(*this, [](const auto&... fields) { return PackBytes(fields...); });
}

void BattleSettings::FromDBString(std::string_view base64) {
  WithAll(*this, [&](auto&... fields) { UnpackBytes(base64, fields...); });
}

}  // namespace RBattleSystem::Data
