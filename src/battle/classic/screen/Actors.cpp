/*
 * Runs the clips of a unit's model, the lifetime of effects and the clock of cut scenes. Models
 * and effects both raise `IsHit` when a blow lands, the model by an event of its clip and the
 * effect by counting down.
 */
#include "battle/classic/screen/Actors.h"

#include "core/settings/ClientConfig.h"
#include "engine/clips/ClipPlayer.h"
#include "engine/loop/Time.h"
#include "engine/objects/Object.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/sound/AudioSource.h"
#include "engine/widgets/Picture.h"
#include "ui/display/character/MyUnitSprite.h"

REGISTER_COMPONENT(Actor3D);
REGISTER_COMPONENT(AutoDelete);
REGISTER_COMPONENT(Cutin);
REGISTER_COMPONENT(CutsceneObject);

void Actor3D::started() {
  AnimClips->AddClip("Idle", AnimationIdle);
  AnimClips->AddClip("Action", AnimationAction);
  AnimClips->AddClip("BeenAttacked", AnimationBeenAttacked);
  AnimClips->AddClip("InCutin", AnimationInCutin);
  AnimClips->Play("Idle");
}

Routine Actor3D::DoAnimate(std::string animnName) {
  IsHit = false;
  // Without such a clip the routine ends at once, so nobody waits for a blow that can't come.
  if (!AnimClips->CrossFade(animnName, 0.2f)) co_return;
  AnimClips->CrossFadeQueued("Idle", 0.3f);
  co_await Seconds(AnimClips->Length(animnName));
  IsHit = false;
  co_await NextFrame();
}

void AutoDelete::started() {
  const auto volume = ClientConfig::Get<float>(ClientConfigKey::ForNumber::volumn_sfx);
  for (AudioSource* source : GetObject().GetAllInChildren<AudioSource>(true)) {
    // The setting scales the source's own loudness: 0.5 at a setting of 0.4 plays at 0.2.
    source->SetVolume(source->Volume() * volume);
  }
}

void AutoDelete::afterFrame() {
  time += Time::Delta();
  HitTime -= Time::Delta();
  // With the default HitTime of 0 the blow lands in the first frame.
  IsHit = HitTime <= 0;
  if (time > LifeTime) GetObject().Destroy();
}

void CutsceneObject::Play(const std::string& filePath) {
  const auto scene = BuiltInContent::Load<TemplateAsset>(filePath);
  if (!scene || !scene->Original().Get<CutsceneObject>()) return;
  // Called here directly, so that LeftTime() and GetCurrent() already tell of the scene when Play
  // returns.
  Object::Copy(scene->Original()).Get<CutsceneObject>()->TakeTheStage();
}

void CutsceneObject::TakeTheStage() {
  GetObject().SetPosition(GetObject().Position() + Vec3{1000, 1000, 1000});
  current = this;
  leftTime = LifeTime;
}

void CutsceneObject::frame() {
  if (leftTime <= 0) return;
  leftTime -= Time::Delta();
  if (leftTime > 0) return;
  leftTime = 0;
  current = nullptr;
  GetObject().Destroy();
}
