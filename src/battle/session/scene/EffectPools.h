// What flashes, flies and lies on the battlefield for a moment, and the pools that it comes from.
// Turns are in degrees.
#pragma once

#include <memory>

#include "battle/session/scene/ComponentPool.h"
#include "engine/packages/AssetField.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/particles/ParticleEffect.h"
#include "engine/tweens/Motion.h"

class ClipPlayer;
class Sprite;

class BattleVFX : public Component {
 public:
  // Seconds until it goes back to its pool; with 0 or less it never does.
  float lifeTime = 1;

  FIELDS(BattleVFX, Component, lifeTime)
};

class BattleVFXPool : public ComponentPool<BattleVFX> {
 public:
  // Null when the pool has nothing to show.
  BattleVFX* SpawnVFX(Vec3 position, Vec3 rotation = {});
  // Shows the effect where the pool's object stands.
  void Spawn() { SpawnVFX(GetObject().WorldPosition()); }

 private:
  long lastFrame_ = -1;

  FIELDS(BattleVFXPool, Component, componentPrefab, capacity, maxSize)
  OPERATIONS(BattleVFXPool, Spawn)
};

// The same for a template that need not be a BattleVFX.
class BattleVFXObjectPool : public BattleVFXPool {
 public:
  void Setup(std::shared_ptr<TemplateAsset> effect, int newCapacity, int newMaxSize,
             float newDefaultLifeTime);

  std::shared_ptr<TemplateAsset> prefab;
  float defaultLifeTime = 1;

  void created() override;

 protected:
  BattleVFX& CreatePooledItem() override;

 private:
  FIELDS(BattleVFXObjectPool, BattleVFXPool, prefab, defaultLifeTime)
};

class ParticleSystemPool : public ComponentPool<ParticleEffect> {
 public:
  void SpawnPS(float lifeSpanSec, Vec3 position, Vec3 rotation = {});
  void Spawn(float lifeSpanSec) { SpawnPS(lifeSpanSec, GetObject().WorldPosition()); }

 private:
  FIELDS(ParticleSystemPool, Component, componentPrefab, capacity, maxSize)
  OPERATIONS(ParticleSystemPool, Spawn)
};

// Carries a projectile's effect through the air.
class TestProjectile : public Component {
 public:
  void SetSprite(const std::string& name);

  // Those on the same object unless set; either may be missing.
  Ref<Sprite> spriteRenderer;
  Ref<ClipPlayer> anim;

  void created() override;
  void enabled() override;
  void disabled() override;

 private:
  FIELDS(TestProjectile, Component, spriteRenderer, anim)
};

class TestProjectilePool : public ComponentPool<TestProjectile> {
 public:
  // The carrier comes back when the flight ends, and stays out when it is cancelled.
  Motion SpawnProjectile(Vec3 posFrom, Vec3 posTo, float sec, const Object& effect);

 private:
  FIELDS(TestProjectilePool, Component, componentPrefab, capacity, maxSize)
};

// A field on the lane.
class VFXHandle : public Component {
 public:
  void SetOrientation(int dir);
  // Ends the field's effect. The particles that are there have half a second to fade.
  virtual void Kill();

 private:
  FIELDS(VFXHandle, Component)
};
