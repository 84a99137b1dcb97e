#include "battle/session/scene/UltimateStage.h"

#include "battle/rules/lane/BattleLogEntry.h"
#include "battle/rules/lane/MasterDataAdapter.h"
#include "battle/session/scene/BattleSceneSystem.h"
#include "battle/session/scene/CharacterSpineController.h"
#include "engine/objects/Object.h"
#include "masterdata/skills/SkillData.h"

namespace RBattleSystem::Client {

REGISTER_COMPONENT(UltimateStage);

Routine UltimateStage::Play(UltimateCast cast) {
  const auto skill = Data::MasterDataAdapter::GetSkillDataWithID(cast.skillID);
  if (auto* caster = battleSceneSystem->GetCharacter(cast.act->actorIdx)) {
    caster->Attack(skill->spineAnimate);
  }
  co_return;
}

}  // namespace RBattleSystem::Client
