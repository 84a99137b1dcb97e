// Blows and what comes with them: effects, voices and the camera's shakes.
#include <cstdlib>

#include "battle/rules/BattleDataCache.h"
#include "battle/rules/lane/BattleLogEntry.h"
#include "battle/rules/lane/MasterDataAdapter.h"
#include "battle/session/AssetDepot.h"
#include "battle/session/BattlePlayer.h"
#include "battle/session/scene/BattleSceneSystem.h"
#include "battle/session/scene/CharacterSpineController.h"
#include "battle/session/scene/EffectPools.h"
#include "engine/tweens/TweenShake.h"
#include "engine/values/Random.h"
#include "engine/values/TextFormat.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/skills/BuffData.h"
#include "masterdata/skills/SkillData.h"
#include "masterdata/skills/SkillEffectData.h"
#include "ui/display/audio/CVManager.h"

namespace RBattleSystem::Client {
namespace {
using Data::MasterDataAdapter;

// Towards the camera, so that they are seen in front of the figures.
constexpr Vec3 kHitOffset{0, 0, -0.3f}, kProjectileOffset{0, 0, -1};
// Each chance is the limit for a random draw, and a draw above it keeps the voice out. With 1 as
// the limit, no draw between 0 and 1 does.
constexpr float kAlways = 1, kAttackVoice = 0.3333f, kHealVoice = 0.333f, kBuffVoice = 0.3333f;
}  // namespace

// try_emplace enters an empty pointer first, and the depot is asked only when the name is new. Its
// answer stays in the map even if it is null, so no name is asked for twice.
const std::shared_ptr<TemplateAsset>& BattleSceneSystem::Effect(const std::string& name) {
  auto [found, isNew] = effects_.try_emplace(name);
  if (isNew) found->second = AssetDepot::GetAssetWithID<TemplateAsset>("effects", name);
  return found->second;
}

void BattleSceneSystem::PlayCVWithProbability(int index, VoiceSituation situation,
                                              float probability) {
  const CharacterSpineController* figure = GetCharacter(index);
  const CardInformation* card = figure ? figure->GetCardInfo() : nullptr;
  // The number is drawn last, so calls without a card and those in lobby mode leave the shared
  // random sequence as it was.
  if (!card || BattleDataCache::isLobbyMode || Random::Shared().Value() > probability) return;
  if (auto clip = MasterDataAdapter::GetCVClip(card->cv, card->dialog, situation, -1)) {
    CVManager::GetManager().PlayVoice_canbeCovered(std::move(clip));
  } else {
    LogWarning(Format("ID:{0} -> no cv for failed !!", card->dialog));
  }
}

void BattleSceneSystem::Shake(float seconds, float radius, bool inRealTime) {
  // Callers give the radius unscaled. With ignoreTimeScale set, the shake keeps its length even
  // while the game's time is slowed.
  TweenShake::Begin(*mainCameraObj, seconds, radius * LaneSpace::kSceneUnit, 1).ignoreTimeScale =
      inRealTime;
}

void BattleSceneSystem::ShakeCamera(float seconds) { Shake(seconds, 0.5f, true); }

// ---- Striking

void BattleSceneSystem::HandleStartAttack(const Entry& entry) {
  CharacterSpineController* figure = GetCharacter(entry.actorIdx);
  if (!figure) return;
  const auto skill =
      MasterDataAdapter::GetSkillDataWithIdx(figure->GetBattleUnit(), entry.skillIndex);
  // A skill that moves its user strikes when she has arrived.
  if (!skill || !skill->IsSpecialMoveSkill()) figure->Attack(skill ? skill->spineAnimate : "");
  // Index 0 gets no voice. A skill that moves its user has its voice drawn here too, at the start
  // and not on arrival.
  if (entry.skillIndex > 0)
    PlayCVWithProbability(entry.actorIdx, VoiceSituation::attack, kAttackVoice);
}

// Plays the strike that HandleStartAttack held back for a skill that moves its user.
void BattleSceneSystem::HandleUnitEndSkillMove(const Entry& entry) {
  CharacterSpineController* figure = GetCharacter(entry.actorIdx);
  if (!figure) return;
  const auto skill =
      MasterDataAdapter::GetSkillDataWithIdx(figure->GetBattleUnit(), entry.skillIndex);
  figure->Attack(skill ? skill->spineAnimate : "");
}

void BattleSceneSystem::HandleEndAttack(const Entry& entry) {
  if (auto* figure = GetCharacter(entry.actorIdx)) figure->Idle();
}

void BattleSceneSystem::HandleLaunchEffect(const Entry& entry) {
  const CharacterSpineController* actor = GetCharacter(entry.actorIdx);
  const float speed = MasterDataAdapter::GetSkillEffectSpeed(entry.skillEffectID);
  // A speed of zero or less means that nothing flies. It also must not reach the division below.
  if (!actor || speed <= 0) return;
  const auto& effect = Effect(MasterDataAdapter::GetSkillEffectPrefabName(entry.skillEffectID));
  if (!effect) return;
  // Distance over speed gives ticks, and the tick rate turns them into seconds: 300 units at speed
  // 10 take 30 ticks. All targets of the entry share this time, however far away each one stands.
  const float seconds = static_cast<float>(std::abs(entry.skillEffectPos - entry.actorPos)) /
                        speed / BattlePlayer::kTicksPerSecond;
  // Flights that are over leave the list before new ones join, or it would grow through the whole
  // battle. SetPause and Shutdown go through what is left.
  std::erase_if(tweenMotionHandles, [](const Motion& flight) { return !flight.IsActive(); });
  for (const Data::EffectResult& result : entry.effectResults) {
    const CharacterSpineController* target = GetCharacter(result.targetIdx);
    if (!target) continue;
    // Both ends are read once, at launch, so the projectile does not follow a target that moves
    // on.
    tweenMotionHandles.push_back(projectilePool->SpawnProjectile(
        actor->Middle().WorldPosition() + kProjectileOffset,
        target->Middle().WorldPosition() + kProjectileOffset, seconds, effect->Original()));
  }
}

// ---- What arrives

void BattleSceneSystem::PlayHitVFX(int index, const std::string& hitPrefabName) {
  const CharacterSpineController* figure = GetCharacter(index);
  if (!figure || hitPrefabName.empty()) return;
  // There is one pool for each prefab name, made at its first hit. The reference matters: the new
  // pool has to land in the dictionary, or the next hit would build another.
  Ref<BattleVFXObjectPool>& pool = battleVFXObjectPoolDictionary[hitPrefabName];
  if (!pool) {
    pool = battleVFXRoot->Add<BattleVFXObjectPool>();
    pool->Setup(Effect(hitPrefabName), vfxPoolCapacity, vfxPoolMaxSize, vfxDefaultLifeTime);
  }
  BattleVFX* effect = pool->SpawnVFX(figure->Middle().WorldPosition() + kHitOffset);
  if (!effect) return;
  // Blows are drawn going to the right, and come from where the figure looks.
  Vec3 scale = effect->GetObject().Scale();
  // A pooled effect may still be mirrored from its last use, so abs drops the old sign first. At x
  // scale 2 on a figure with 1 it becomes -2; used again on a figure with -1, it becomes 2.
  scale.x = -std::abs(scale.x) * figure->GetObject().Scale().x;
  effect->GetObject().SetScale(scale);
}

// An effect that names no hit prefab shows nothing, as PlayHitVFX returns on an empty name.
void BattleSceneSystem::PlayHitOf(int index, int skillEffectID) {
  PlayHitVFX(index, MasterDataAdapter::GetSkillEffectHitPrefabName(skillEffectID));
}

void BattleSceneSystem::HandleDealDamage(int index, const Blow& blow) {
  CharacterSpineController* figure = GetCharacter(index);
  if (!figure) return;
  PlayHitOf(index, blow.skillEffectID);
  // A miss still shows the hit effect above, but no wound. A miss that is also marked toDie goes
  // on, so that the death is not lost.
  if (blow.isMiss && !blow.toDie) return;
  figure->Wound(blow.toDie);
  if (blow.isCritical) PlayHitVFX(index, criticalVFX);
  if (blow.toDie) {
    PlayHitVFX(index, beatenVFX);
    PlayCVWithProbability(index, VoiceSituation::failed, kAlways);
  } else if (Random::Shared().Range(0, 3) == 1 && !blow.fromDoT) {
    // Only some of the blows that are survived get here, and none with fromDoT. The draw above has
    // already thinned them out, so the voice needs no chance of its own. Unlike ShakeCamera, this
    // shake follows the game's time.
    Shake(0.25f, 0.2f, false);
    PlayCVWithProbability(index, VoiceSituation::beenAttacked, kAlways);
  }
}

// Shows only the hit itself; a death is not handled here. The camera shakes even when no figure
// has this index.
void BattleSceneSystem::HandleUltimateHit(int index, const std::string& hitPrefabName) {
  if (auto* figure = GetCharacter(index)) figure->WoundOneshot();
  PlayHitVFX(index, hitPrefabName);
  ShakeCamera(0.2f);
}

void BattleSceneSystem::HandleHeal(int index, int skillEffectID, bool fromHoT) {
  PlayHitOf(index, skillEffectID);
  // Healing with fromHoT keeps its effect but stays silent, or the voice could come back with each
  // portion.
  if (!fromHoT) PlayCVWithProbability(index, VoiceSituation::beenHelped, kHealVoice);
}

// Buffs that come with it show the same.
void BattleSceneSystem::HandleAddShield(int index, int skillEffectID) {
  // When buf is filled, HandleBuffStart plays the hit effect, and playing it here as well would
  // show it twice.
  const auto effect = SkillEffectData::GetInstance().GetDataInfo(skillEffectID);
  if (effect && effect->buf.empty()) PlayHitVFX(index, effect->hitPrefabName);
}

void BattleSceneSystem::HandleCharacterDeath(int index) {
  CharacterSpineController* figure = GetCharacter(index);
  // An inactive figure is already out of sight and must not start dying again. Die runs as a
  // routine on the figure, so this call does not wait for its end.
  if (!figure || !figure->IsActive()) return;
  PlayHitVFX(index, beatenVFX);
  figure->StartRoutine(figure->Die());
}

// ---- Buffs

void BattleSceneSystem::HandleStun(int index) {
  if (auto* figure = GetCharacter(index)) figure->Stun();
}

void BattleSceneSystem::HandleBuffStart(int index, int skillEffectID, int buffID) {
  // Comes before the check for duplicates, so a buff that is given again shows its hit effect
  // again, but gets no second aura, voice or stun.
  PlayHitOf(index, skillEffectID);
  const CharacterSpineController* figure = GetCharacter(index);
  const auto buff = MasterDataAdapter::GetBuffDataWithID(buffID);
  // Only buffs with an aura are entered in buffVFXs. One whose prefab could not be had is not
  // recognised as a repeat and passes here each time.
  if (!figure || !buff || buffVFXs.contains({index, buffID})) return;
  if (!buff->isDebuff) PlayCVWithProbability(index, VoiceSituation::beenHelped, kBuffVoice);
  if (const auto& aura = Effect(buff->prefabName)) {
    // Stars circle the head.
    Object& copy =
        LaneSpace::CopyInto(aura->Original(), buff->isStun ? figure->Top() : figure->Middle());
    copy.SetActive(true);
    buffVFXs[{index, buffID}] = copy;
  }
  if (buff->isStun) HandleStun(index);
}

void BattleSceneSystem::HandleBuffEnd(int index, int buffID) {
  // extract takes the entry out even if the aura's object is already gone, so the same buff can
  // start afresh later. A missing key gives an empty handle, which the condition catches.
  if (auto aura = buffVFXs.extract({index, buffID}); aura && aura.mapped())
    aura.mapped()->Destroy();
  const auto buff = MasterDataAdapter::GetBuffDataWithID(buffID);
  // Does not depend on the aura, because HandleBuffStart stuns even when there was none to show.
  if (auto* figure = GetCharacter(index); figure && buff && buff->isStun) figure->EndStun();
}

// ---- Fields

void BattleSceneSystem::HandleAOEStart(int index, int skillID, int pos, int dir) {
  // A unit has at most one field for each skill. A second start leaves the first in place, since
  // overwriting its entry would leave HandleAOEEnd no way to find it.
  if (unitAOEMap.contains({index, skillID})) {
    return LogError(Format("Unit {0} already using AOE skill {1}!", index, skillID));
  }
  const auto skill = MasterDataAdapter::GetSkillDataWithID(skillID);
  const auto& effect = Effect(skill ? skill->prefabName : "");
  // Without an effect an empty object takes its place, so the handle is still entered and
  // HandleAOEEnd finds something to end.
  Object& field = effect ? LaneSpace::CopyInto(effect->Original(), GetObject())
                         : Object::Create(Format("Dummy_AOE_{0}", skillID), &GetObject());
  const Vec3 caster = GetObject().ToLocal(GetCharacterPosition(index));
  // The field lies at the logged position along the lane, but at the caster's height and depth.
  // These are first brought from world into local coordinates, because SetPosition expects those.
  field.SetPosition({LaneSpace::XOf(pos), caster.y, caster.z});
  VFXHandle& handle = field.GetOrAdd<VFXHandle>();
  handle.SetOrientation(dir);
  field.SetActive(true);
  unitAOEMap[{index, skillID}] = handle;
}

void BattleSceneSystem::HandleAOEEnd(int index, int skillID) {
  if (auto field = unitAOEMap.extract({index, skillID}); field && field.mapped()) {
    field.mapped()->Kill();
  }
}

}  // namespace RBattleSystem::Client
