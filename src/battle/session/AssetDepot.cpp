/*
 * Splits an asset id into package and name, and fills the battle rules' findClip port with the
 * depot's lookup for audio clips.
 */
#include "battle/session/AssetDepot.h"

#include "battle/rules/Ports.h"
#include "core/Port.h"
#include "engine/sound/AudioClip.h"

namespace RBattleSystem::Client {
namespace {
const FillPort<BattleRulesPorts> filled([](BattleRulesPorts& ports) {
  ports.findClip = AssetDepot::GetAssetWithID<AudioClip>;
});
}  // namespace

AssetDepot::Name AssetDepot::Resolve(const std::string& defaultPackage, const std::string& id) {
  const size_t slash = id.rfind('/');
  // "a/b/c" gives package "a/b" and asset "c"; "/hit" stays whole and goes to the default package.
  if (slash == std::string::npos || slash == 0) return {defaultPackage, id};
  return {id.substr(0, slash), id.substr(slash + 1)};
}

}  // namespace RBattleSystem::Client
