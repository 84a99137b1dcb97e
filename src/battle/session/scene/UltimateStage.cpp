#include "battle/session/scene/UltimateStage.h"

#include <cstdlib>
#include <set>

#include "battle/rules/lane/BattleLogEntry.h"
#include "battle/rules/lane/MasterDataAdapter.h"
#include "battle/session/AssetDepot.h"
#include "battle/session/AtEnd.h"
#include "battle/session/overlays/UICutinSetting.h"
#include "battle/session/scene/BattleSceneSystem.h"
#include "battle/session/scene/CharacterSpineController.h"
#include "battle/session/scene/LaneSpace.h"
#include "battle/session/ultimate/CutscenePlayer.h"
#include "battle/session/ultimate/SequenceController.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/clips/CameraImpulseSource.h"
#include "engine/clips/SignalReceiver.h"
#include "engine/clips/TimelineDirector.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "masterdata/skills/SkillData.h"
#include "ui/display/artwork/SignalReceiverProxy.h"

namespace RBattleSystem::Client {

REGISTER_COMPONENT(UltimateStage);

namespace {
using CutIns = UICutinSetting::CutinSettingType;

constexpr Vec3 kCutInPlace{1000.5f, 1004, 0.5f};
constexpr float kNumberSize = 1.5f;
constexpr int kNumberColor = 3;

// Since the game was started.
struct PlayedCutScenes {
  std::set<std::string> keys;
};

// A missing component is logged and then added, so the clone has it either way.
template <typename T>
void Require(Object& clone, const char* complaint) {
  if (clone.Get<T>()) return;
  LogError(complaint + clone.Name());
  clone.Add<T>();
}

Object& Clone(const CharacterSpineController& original, Object& sequence) {
  Object& clone = LaneSpace::CopyInto(original.GetObject(), sequence);
  Require<SignalReceiver>(clone, "[No SignalReceiver] ");
  Require<CameraImpulseSource>(clone, "[No CameraImpulseSource] ");
  // The copy has left the parent that scaled the battle figure, so that parent's scale is put on
  // the copy itself.
  clone.SetScale(original.GetObject().Parent()->Scale());
  clone.GetOrAdd<SignalReceiverProxy>();
  auto& figure = *clone.Get<CharacterSpineController>();
  figure.IsTimelineObject = true;
  figure.SetAnimSpeed(1);
  const ShownUnit& unit = original.observableBattleUnitData;
  if (unit && unit->isShadow) figure.SetupShadowCharacter();
  // The figure's own director is switched off, which leaves the clone to the director of the
  // staged scene.
  if (auto* own = clone.Get<TimelineDirector>()) own->SetEnabled(false);
  return clone;
}

void TakePlace(Object& clone, const Object& standIn) {
  const Vec3 scale = clone.Scale();
  clone.SetParent(standIn.Parent());
  clone.SetPosition(standIn.Position());
  clone.SetRotation(standIn.Rotation());
  clone.SetScale({scale.x * standIn.Scale().x, scale.y, scale.z});
  clone.SetActive(true);
}
}  // namespace

Routine UltimateStage::Play(UltimateCast cast) {
  const auto skill = Data::MasterDataAdapter::GetSkillDataWithID(cast.skillID);
  // The cut-in covers the change.
  if (skill->IsImmediateSkill()) battleSceneSystem->SetBGRoot(false);
  const bool wasAnnounced = co_await PlayCutIn(cast, skill->cutScene);
  if (skill->IsImmediateSkill()) co_return co_await PlaySequence(cast, skill->timeline);
  // Only a skill without a staged scene gets here. With announceSeconds at 2 the attack comes 2
  // seconds later when no cut-in ran, and at once when one did.
  if (!wasAnnounced && announceSeconds > 0) co_await Seconds(announceSeconds);
  // Looked up after the waits, since the figure may be gone by then; in that case nothing is
  // played. The attack is started but not awaited, so Play ends while it still runs.
  if (auto* caster = battleSceneSystem->GetCharacter(cast.act->actorIdx)) {
    caster->Attack(skill->spineAnimate);
  }
}

RoutineOf<bool> UltimateStage::PlayCutIn(UltimateCast cast, std::string name) {
  const CutIns setting = UICutinSetting::Current();
  if (setting == CutIns::Off || !cutscenePlayer) co_return false;
  if (name.empty()) {
    LogWarning(Format("skillID:{0} Ult_{1}", cast.skillID, name));
    co_return false;
  }
  // The faction is part of the key, so the same unit fighting on the other side has a first
  // showing of its own.
  const std::string key = Format("{0}_{1}_{2}", cast.unitID, name, cast.faction);
  // Noted under every setting that gets this far, not just Once. A cut-in seen before the player
  // changes to Once therefore counts as already shown.
  const bool isNew = Singleton<PlayedCutScenes>().keys.insert(key).second;
  if (setting == CutIns::Once && !isNew) co_return false;
  const auto cutIn = AssetDepot::GetAssetWithID<TemplateAsset>("cutscene", name);
  if (!cutIn) {
    LogWarning(Format("skillID:{0} cannot find prefab cutscene/{1}", cast.skillID, name));
    co_return false;
  }
  co_await cutscenePlayer->PlayCutscene(cast.unitID, cast.skillID, kCutInPlace, cutIn);
  co_return true;
}

Routine UltimateStage::PlaySequence(UltimateCast cast, std::string name) {
  BattleSceneSystem& scene = *battleSceneSystem;
  const auto asset = AssetDepot::GetAssetWithID<TemplateAsset>("timeline", name);
  if (!asset) co_return LogWarning(Format("Missing ultimate timeline prefab \"{0}\" !", name));
  LogWarning("Play timeline: " + name + " !!!!!!!!!!");

  // The copy comes inactive, and stays so until targets, tracks and mirroring are settled, so none
  // of this is seen happening.
  const Ref<Object> object = LaneSpace::CopyInto(asset->Original(), *ultSeqMark);
  for (SignalReceiver* receiver : object->GetAllInChildren<SignalReceiver>(true)) {
    receiver->GetObject().GetOrAdd<SignalReceiverProxy>();
  }
  const Ref<SequenceController> sequence = object->Get<SequenceController>();
  TimelineDirector& director = sequence->GetPlayableDirector();
  // Without this, showing the object below could start the timeline before the markers and the
  // number callback are set. PlaySequence starts it instead.
  director.playWhenShown = false;
  if (scene.uiCam) sequence->AddOverlayCamera(*scene.uiCam);
  if (Picture* background = scene.GetBackground()) sequence->SetCurrentBG(background->GetTexture());
  scene.ShowPlaceIn(*object);

  const Targets targets = CloneTargets(cast, *object);
  Bind(director, targets);
  if (cast.isReverse) sequence->Mirror();
  object->SetActive(true);
  director.Evaluate();
  sequence->SetVFXTargets(targets.enemies, true);
  sequence->SetVFXTargets(targets.allies, false);
  // The sequence keeps this callback and calls it later, at its damage signals, so it holds its
  // own copies of the cast and the targets.
  sequence->SetDamageTextEventAndData(
      [this, cast, targets](int index) { PopResult(cast, targets, index); });

  scene.mainCameraObj->SetActive(false);
  // As a local of the routine, this also runs when the routine is dropped during its wait, so the
  // main camera comes back in either case. It holds the object and the camera themselves and does
  // not need the stage to be alive.
  const AtEnd end([object, camera = scene.mainCameraObj] {
    if (object) object->Destroy();
    SetShown(camera, true);
  });
  co_await sequence->PlaySequence();
  object->SetActive(false);
  sequence->ResetVFXTargets();
  if (scene.uiCam) sequence->RemoveOverlayCamera(*scene.uiCam);
}

UltimateStage::Targets UltimateStage::CloneTargets(const UltimateCast& cast,
                                                   Object& sequence) const {
  Targets targets;
  for (const Data::EffectResult& result : cast.act->effectResults) {
    const int index = result.targetIdx;
    const CharacterSpineController* original = battleSceneSystem->GetCharacter(index);
    // One clone per figure, however often it is hit. If caster 1 hits opponents 5, 6 and 5 again,
    // the enemies are 5 at place 0 and 6 at place 1. The caster gets no clone, and neither does an
    // index without a figure.
    if (!original || index == cast.act->actorIdx || targets.byIndex.contains(index)) continue;
    const Ref<Object> clone = targets.byIndex[index] = Clone(*original, sequence);
    (original->GetFaction() == cast.faction ? targets.allies : targets.enemies).push_back(clone);
  }
  return targets;
}

// A track "Target1" is for the second opponent that is hit, "Ally0" for the first of her own side.
void UltimateStage::Bind(TimelineDirector& director, const Targets& targets) {
  for (const TimelineTrack* track : director.Tracks()) {
    const std::string& name = track->name;
    const bool isForEnemy = name.find("Target") != name.npos;
    if (!isForEnemy && name.find("Ally") == name.npos) continue;
    Object* standIn = director.BoundTo(name);
    if (!standIn) continue;
    standIn->SetActive(false);
    const std::vector<Ref<Object>>& clones = isForEnemy ? targets.enemies : targets.allies;
    // Only the last character counts, so places run from 0 to 9. A name that ends in a letter
    // gives a number far beyond the list, and the range test below passes it over.
    const int place = name.back() - '0';
    if (place < 0 || place >= std::ssize(clones)) continue;
    // Done only for a track that has a clone; the others keep the muting they have in the prefab.
    director.SetMuted(name, false);
    TakePlace(*clones[place], *standIn);
    if (track->kind == "figure") {
      LogError("Can not to bind spine track!");
    } else {
      director.Bind(name, clones[place].Get());
    }
  }
}

// The index counts the damage signals of the timeline and is used directly as a place in
// effectResults. A result that is neither damage nor healing uses up its signal and shows nothing,
// and signals beyond the last result are ignored.
void UltimateStage::PopResult(const UltimateCast& cast, const Targets& targets, int index) const {
  using Type = Data::EffectResult::EffectType;
  if (index < 0 || index >= std::ssize(cast.act->effectResults)) return;
  const Data::EffectResult& result = cast.act->effectResults[index];
  const auto clone = targets.byIndex.find(result.targetIdx);
  const bool heals = result.type == Type::Healing;
  if (!heals && result.type != Type::Damage) return;
  if (clone == targets.byIndex.end() || !clone->second->IsActive()) return;

  const Vec3 place = clone->second->Get<CharacterSpineController>()->Top().WorldPosition();
  // Shown without its sign: -120 and 120 both appear as 120, and the kind tells them apart.
  const int number = std::abs(result.value);
  // The first match wins: healing stays Heal even when critical, and a miss stays Miss even when
  // marked critical.
  const EffectResultType kind = heals               ? EffectResultType::Heal
                                : result.isMiss     ? EffectResultType::Miss
                                : result.isCritical ? EffectResultType::Critical
                                                    : EffectResultType::Damage;
  const BattleSceneSystem& scene = *battleSceneSystem;
  if (scene.dmgTxtEvent) scene.dmgTxtEvent(place, number, kNumberColor);
  if (scene.effectResultEvent) scene.effectResultEvent(place, number, kind, kNumberSize);
}

}  // namespace RBattleSystem::Client
