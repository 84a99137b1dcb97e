/*
 * Shows the battlefield's brief effects and takes them back when they are done. Hits and particles
 * are placed and then recycled by a routine after their time; a projectile is a pooled carrier
 * with a fresh copy of an effect below it, moved by a motion whose end clears both. Fields on the
 * lane are not pooled: Kill stops their particles and destroys them shortly after.
 */
#include "battle/session/scene/EffectPools.h"

#include <cmath>
#include <numbers>
#include <utility>

#include "engine/clips/ClipPlayer.h"
#include "engine/loop/Time.h"
#include "engine/sound/AudioSource.h"
#include "engine/widgets/Sprite.h"

REGISTER_COMPONENT(BattleVFX);
REGISTER_COMPONENT(BattleVFXPool);
REGISTER_COMPONENT(BattleVFXObjectPool);
REGISTER_COMPONENT(ParticleSystemPool);
REGISTER_COMPONENT(TestProjectile);
REGISTER_COMPONENT(TestProjectilePool);
REGISTER_COMPONENT(VFXHandle);

namespace {
void Put(Object& object, Vec3 position, Vec3 rotation) {
  object.SetWorldPosition(position);
  object.SetRotation(rotation);
}
}  // namespace

// ---- Hits

BattleVFX* BattleVFXPool::SpawnVFX(Vec3 position, Vec3 rotation) {
  BattleVFX* effect = SpawnObject();
  if (!effect) return nullptr;
  Put(effect->GetObject(), position, rotation);
  // A blow that lands on five is heard once, not five times as loud.
  if (std::exchange(lastFrame_, Time::FrameCount()) == Time::FrameCount()) {
    // The exchange has already stored this frame. With -1 stored, the first hit in frame 120
    // compares -1 with 120 and is heard; the next compares 120 with 120 and is silenced.
    for (AudioSource* source : effect->GetObject().GetAllInChildren<AudioSource>()) source->Stop();
  }
  if (effect->lifeTime > 0) StartRoutine(RecycleAfter(effect->lifeTime, effect));
  return effect;
}

void BattleVFXObjectPool::Setup(std::shared_ptr<TemplateAsset> effect, int newCapacity,
                                int newMaxSize, float newDefaultLifeTime) {
  if (!effect) return;
  prefab = std::move(effect);
  defaultLifeTime = newDefaultLifeTime;
  // Begin and not the base's Setup, which would return without a componentPrefab. It also destroys
  // waiting copies of the former effect.
  Begin(newCapacity, newMaxSize);
}

void BattleVFXObjectPool::created() { Setup(prefab, capacity, maxSize, defaultLifeTime); }

BattleVFX& BattleVFXObjectPool::CreatePooledItem() {
  Object& copy = LaneSpace::CopyInto(prefab->Original(), GetObject());
  // A template with its own BattleVFX keeps its own lifeTime; the default is only for those
  // without one.
  if (!copy.Get<BattleVFX>()) copy.Add<BattleVFX>().lifeTime = defaultLifeTime;
  return *copy.Get<BattleVFX>();
}

void ParticleSystemPool::SpawnPS(float lifeSpanSec, Vec3 position, Vec3 rotation) {
  ParticleEffect* particles = SpawnObject();
  if (!particles) return;
  Put(particles->GetObject(), position, rotation);
  StartRoutine(RecycleAfter(lifeSpanSec, particles));
}

// ---- Projectiles

void TestProjectile::created() {
  if (!spriteRenderer) spriteRenderer = GetComponent<Sprite>();
  if (!anim) anim = GetComponent<ClipPlayer>();
}

void TestProjectile::enabled() {
  // Carriers are reused, so the clip is started whenever one is shown and not once in created.
  if (anim) anim->Play({});
}

void TestProjectile::disabled() {
  if (anim) anim->Stop();
}

void TestProjectile::SetSprite(const std::string& name) { spriteRenderer->SetSpriteName(name); }

Motion TestProjectilePool::SpawnProjectile(Vec3 posFrom, Vec3 posTo, float sec,
                                           const Object& effect) {
  const Ref<TestProjectile> carrier = SpawnObject();
  if (!carrier) return {};
  const Vec3 way = posTo - posFrom;
  // Turns the carrier's x axis along the flight: a way of (100, 100) gives 45 degrees, and one
  // straight to the left 180.
  Put(carrier->GetObject(), posFrom,
      {0, 0, std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>});
  const Ref<Object> load = LaneSpace::CopyInto(effect, carrier->GetObject());
  load->SetPosition({});
  load->SetActive(true);
  auto fly = [carrier](Vec3 place) { carrier->GetObject().SetWorldPosition(place); };
  return Motion::Between<Vec3>(posFrom, posTo, sec, fly)
      .SetEase(Ease::Linear)
      .TieTo(carrier)
      .OnEnd([self = Ref(this), carrier, load] {
        // The load goes before the carrier is recycled, or the next flight would show it beside
        // its own.
        if (load) load->Destroy();
        if (self) self->Recycle(carrier);
      });
}

// ---- Fields

void VFXHandle::SetOrientation(int dir) {
  const Vec3 scale = GetObject().Scale();
  // Only the sign of dir counts, and 0 looks to the right.
  GetObject().SetScale({dir < 0 ? -1.f : 1.f, scale.y, scale.z});
}

void VFXHandle::Kill() {
  for (ParticleEffect* particles : GetObject().GetAllInChildren<ParticleEffect>())
    particles->Stop();
  GetObject().DestroyAfter(0.5f);
}
