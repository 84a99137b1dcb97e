/*
 * Drives a lane fighter's figure: it picks the animation for each act, settles what may replace
 * what, and adds flash, shake and slash effects. The acts go through Play, which puts an animation
 * on track 0, remembers its name and can lead back to idle at its end. Wound and Die set a beaten
 * flag that Idle, Run and Stun check first, so that these do not interrupt a fall. Events of the
 * running animation come back through the handler that created adds. Inside an ultimate's sequence
 * Idle and Run do nothing and the speed stays at 1.
 */
#include "battle/session/scene/CharacterSpineController.h"

#include <algorithm>
#include <utility>

#include "battle/rules/lane/BattleUnit.h"
#include "battle/session/AssetDepot.h"
#include "battle/session/scene/LaneSpace.h"
#include "engine/Log.h"
#include "engine/figures/Figure.h"
#include "engine/tweens/TweenShake.h"
#include "engine/values/TextFormat.h"
#include "masterdata/cards/CardData.h"
#include "ui/display/character/SpineFlashEffect.h"

REGISTER_COMPONENT(CharacterSpineController);

namespace {
constexpr char kIdle[] = "idle_f", kAttack[] = "attack_f", kWalk[] = "walk_f", kRun[] = "run_f",
               kWound[] = "wound_f", kDie[] = "die_f";
// Only some figures have it; the others hold the end of their wound.
constexpr char kStun[] = "stun";
// A blow, given or taken, does not wait for the pose before it to fade.
constexpr float kSharpMix = 0.05f;
constexpr float kSlashSeconds = 1;

// A figure's name is its card's id, whose first digit tells its class.
const char* AttackOfClass(const std::string& name) {
  constexpr const char* kByDigit[] = {"attack_shielder_f", "attack_lancer_f",   "attack_saber_f",
                                      "attack_warlock_f",  "attack_assassin_f", "attack_saber_f",
                                      "attack_lancer_f"};
  // The range is checked before the digit becomes an index: a name that begins with 3 gives '3' -
  // '1' = 2, the saber's attack, while an empty name or one that begins with 0, 8 or a letter gets
  // the general attack.
  return !name.empty() && name[0] >= '1' && name[0] <= '7' ? kByDigit[name[0] - '1'] : kAttack;
}
}  // namespace

std::shared_ptr<TemplateAsset> CharacterSpineController::LoadTemplate(const CardInformation* card,
                                                                      const std::string& id) {
  const std::string package =
      card && !card->bt3DBundle.empty() ? card->bt3DBundle : "battleunitprefabs";
  // Package and asset fall back separately, so a card may name only one of them.
  const std::string asset = card && !card->bt3DAsset.empty() ? card->bt3DAsset : id;
  auto found = RBattleSystem::Client::AssetDepot::GetAssetWithID<TemplateAsset>(package, asset);
  if (!found) LogError(package + ": " + asset);
  return found;
}

void CharacterSpineController::created() {
  if (!spineAnim) spineAnim = GetObject().GetInChildren<Figure>(true);
  // Asked before the return below, so that a missing figure is logged by hasAnimation.
  hasRunAnimation = hasAnimation(kRun);
  if (!spineAnim) return;
  flashEffect = spineAnim->GetObject().GetOrAdd<::SpineFlashEffect>();
  if (FigurePlayer* animState = spineAnim->Player()) {
    // The handler is held by the figure's player, so it checks that this component still exists.
    animState->AddEventHandler([self = Ref(this)](FigureTrack&, const FigureEvent& event) {
      if (self) self->OnAnimationEvent(event);
    });
  }
}

void CharacterSpineController::frame() {
  if (IsTimelineObject) SetAnimSpeed(1);
}

bool CharacterSpineController::hasAnimation(const std::string& name) const {
  if (!spineAnim) LogWarning("請指定 SkeletonAnimation 物件");
  return spineAnim && spineAnim->HasAnimation(name);
}

// ---- Animations

std::shared_ptr<FigureTrack> CharacterSpineController::Play(const std::string& animName,
                                                            Playing how) {
  // Asking again for the present animation leaves it running, so that repeated calls of Run do not
  // restart the step. The caller gets null, as for an animation that cannot be played.
  if (!how.allowRewind && currentAnimName == animName) return nullptr;
  FigurePlayer* animState = spineAnim ? spineAnim->Player() : nullptr;
  if (!animState) return nullptr;
  // Noted before the checks below: IsWalking and CurrentAnimName tell what was last asked for,
  // even if the figure is hidden or lacks that animation.
  currentAnimName = animName;
  isStunned_ = false;
  if (!IsActive() || !spineAnim->HasAnimation(animName)) return nullptr;
  std::shared_ptr<FigureTrack> track = animState->Play(0, animName, how.loop);
  // Only ever shortens the mix: 0.2 becomes 0.05, and 0 stays 0. Loops keep their own.
  if (!how.loop) track->mixDuration = std::min(track->mixDuration, kSharpMix);
  if (how.toIdle) {
    // Goes to idle only if the ended track is still the one on track 0; otherwise it would cut off
    // its successor.
    track->onComplete = [self = Ref(this)](FigureTrack& ended) {
      if (self && self->spineAnim->Player()->At(0).get() == &ended) self->Idle();
    };
  }
  return track;
}

RoutineOf<bool> CharacterSpineController::PlayAnimation(std::string animName, Playing how) {
  const std::shared_ptr<FigureTrack> track = Play(animName, how);
  if (!track) co_return false;
  // Waits for either event, since a track that is replaced may never complete.
  co_await Until([track] { return track->IsComplete() || track->HasEnded(); });
  co_return true;
}

void CharacterSpineController::Idle() {
  if (!IsTimelineObject && !isBeaten_) Play(kIdle, {.loop = true});
}

void CharacterSpineController::Run(bool isRun) {
  if (IsTimelineObject || isBeaten_) return;
  // A figure without a run animation walks, whatever is asked of it.
  Play(hasRunAnimation && (isRun || alwaysRuns) ? kRun : kWalk, {.loop = true});
}

bool CharacterSpineController::IsWalking() const {
  return currentAnimName == kWalk || currentAnimName == kRun;
}

void CharacterSpineController::Attack(const std::string& animName) {
  std::string name = animName.empty() ? AttackOfClass(GetObject().Name()) : animName;
  // Replaces a class attack or a given name that this figure does not have.
  if (spineAnim && !spineAnim->HasAnimation(name)) name = kAttack;
  Play(name, {.toIdle = true, .allowRewind = true});
}

void CharacterSpineController::Wound(bool willDie) {
  // Stands before the check, so that a beaten figure still flashes when it is hit.
  SpineFlashEffect();
  if (isBeaten_) return;
  if (willDie) {
    // Set before the routine starts, so that a second mortal blow does not begin another fall.
    isBeaten_ = true;
    StartRoutine(Fall());
  } else if (currentAnimName == kIdle) {
    // Only an idle figure reels; a walk or an attack goes on under the flash.
    Shake(0.2f, 0.25f);
    Play(kWound, {.toIdle = true});
  }
}

Routine CharacterSpineController::Fall() {
  // When the figure lacks this animation, or already has it as the present one, the wait ends at
  // once and the fall follows directly.
  co_await PlayAnimation(kWound, {});
  co_await Die();
}

void CharacterSpineController::WoundOneshot() {
  if (!spineAnim || !spineAnim->HasAnimation(kWound)) return;
  Shake(0.5f, 0.4f);
  SpineFlashEffect();
  // Set directly, because the speed may be 0 while the battle stands still and the figure would
  // then not move.
  spineAnim->timeScale = 1;
  Play(kWound, {.toIdle = true, .allowRewind = true});
  spineAnim->Refresh();
}

void CharacterSpineController::Stun() {
  if (isBeaten_) return;
  const bool hasOwn = spineAnim && spineAnim->HasAnimation(kStun);
  // Its own stun loops, while the wound plays once and, without toIdle, holds its last pose.
  Play(hasOwn ? kStun : kWound, {.loop = hasOwn, .allowRewind = true});
  // Must follow Play, which clears the flag.
  isStunned_ = true;
}

void CharacterSpineController::EndStun() {
  // Another animation played since then has cleared the flag, so a stun that ends late does not
  // interrupt it.
  if (isStunned_) Idle();
}

Routine CharacterSpineController::Die() {
  isBeaten_ = true;
  // Without this animation the figure is hidden at once.
  co_await PlayAnimation(kDie, {});
  SetActive(false);
}

// ---- Looks

void CharacterSpineController::SpineFlashEffect() {
  if (flashEffect) flashEffect->PlayFlash();
}

// Along the ground only, so that the feet stay on it.
void CharacterSpineController::Shake(float seconds, float radius) {
  if (!spineAnim) return;
  TweenShake::Begin(spineAnim->GetObject(), seconds, radius * LaneSpace::kSceneUnit, 1).shakeY =
      false;
}

void CharacterSpineController::SetAnimSpeed(float speed) {
  // A negative speed counts as 0, which holds the pose.
  if (spineAnim) spineAnim->timeScale = IsTimelineObject ? 1 : std::max(speed, 0.f);
}

void CharacterSpineController::SetOrientation(bool dir) {
  GetObject().SetScale(LaneSpace::ConvertToLocalScale(dir ? -1 : 1));
}

void CharacterSpineController::SetupShadowCharacter() {
  FigurePose* pose = spineAnim ? spineAnim->Pose() : nullptr;
  for (size_t slot = 0; pose && slot < pose->Data().slots.size(); ++slot) {
    pose->SetSlotColor(static_cast<int>(slot), {0.5f, 0.5f, 0.8f, 1});
  }
}

void CharacterSpineController::OnAnimationEvent(const FigureEvent& event) {
  LogInfo(Format("spine event: eventName = {0}, int = {1}, float = {2}, string = {3}", event.name,
                 event.intValue, event.floatValue, event.text));
  // Null for an event of another name and for a slash whose effect is not set; both end here.
  const TemplateAsset* slash = event.name == "cb_slash_up"     ? VFX_SlashUp.get()
                               : event.name == "cb_slash_down" ? VFX_SlashDown.get()
                               : event.name == "cb_slash_stab" ? VFX_SlashStab.get()
                                                               : nullptr;
  if (!slash) return;
  // Below the figure, it looks the same way.
  Object& effect = LaneSpace::CopyInto(slash->Original(), Middle());
  effect.SetActive(true);
  effect.DestroyAfter(kSlashSeconds);
}

// ---- Its unit

const RBattleSystem::Data::BattleUnit* CharacterSpineController::GetBattleUnit() const {
  return observableBattleUnitData ? observableBattleUnitData->battleUnit.get() : nullptr;
}

int CharacterSpineController::GetFaction() const {
  return observableBattleUnitData ? observableBattleUnitData->faction : -1;
}

const CardInformation* CharacterSpineController::GetCardInfo() const {
  return GetBattleUnit() ? GetBattleUnit()->data->infoRef.get() : nullptr;
}
