// The battlefield of the lane battle: a figure for each fighter, their walks, blows and falls, what
// flies and what lies on the lane, the voices, the camera's shakes and the place behind it all.
// What it leaves to chance comes from the shared generator, never from the battle's.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "battle/session/IBattleSceneSystem.h"
#include "engine/objects/ComponentType.h"
#include "engine/tweens/Motion.h"
#include "masterdata/cards/VoiceSituation.h"

class BattleVFXObjectPool;
class CharacterSpineController;
class Picture;
class TemplateAsset;
class TestProjectilePool;
class VFXHandle;

namespace RBattleSystem::Client {

class UltimateStage;

class BattleSceneSystem : public Component, public IBattleSceneSystem {
 public:
  static inline Ref<BattleSceneSystem> Instance;
  // The middle of all figures that are shown.
  static inline Vec3 UnitCenter;

  void SetupBackground(const std::string& package, const std::string& asset) override;
  void SetBattleDataRef(std::shared_ptr<const Data::BattleData> battleData) override;
  void SetUICamera(Camera* camera) override;
  void SetPopEffectResultEvent(PopEffectResult pop) override { effectResultEvent = std::move(pop); }
  Object& CreateNewUnit(const ShownUnit& unit) override;
  void ResetCount() override;
  void SetPause(bool toPause) override;
  void Shutdown() override;
  Camera* GetCamera() const override;
  Vec3 GetCharacterPosition(int index) const override;
  Vec3 GetCharacterTop(int index) const override;

  void HandleStartMoving(const Entry& entry) override;
  void HandleEndMoving(const Entry& entry) override;
  void HandleEndWait(const Entry& entry) override { Place(entry); }
  void HandleStartKnockback(const Entry& entry) override;
  void HandleKnockbacking(const Entry& entry) override { HandleStartKnockback(entry); }
  void HandleUnitTeleport(const Entry& entry) override { Place(entry); }
  void HandleUnitStartSkillMove(const Entry& entry) override;
  void HandleUnitSkillMoving(const Entry& entry) override { HandleUnitStartSkillMove(entry); }
  void HandleUnitEndSkillMove(const Entry& entry) override;

  void HandleStartAttack(const Entry& entry) override;
  void HandleLaunchEffect(const Entry& entry) override;
  void HandleEndAttack(const Entry& entry) override;
  void HandleDealDamage(int index, const Blow& blow) override;
  void HandleHeal(int index, int skillEffectID, bool fromHoT) override;
  void HandleAddShield(int index, int skillEffectID) override;
  void HandleCharacterDeath(int index) override;
  void HandleBuffStart(int index, int skillEffectID, int buffID) override;
  void HandleBuffEnd(int index, int buffID) override;
  void HandleAOEStart(int index, int skillID, int pos, int dir) override;
  void HandleAOEEnd(int index, int skillID) override;
  void HandleStun(int index);

  Routine HandleUltimateSkill(UltimateCast cast) override;
  void HandleUltimateHit(int index, const std::string& hitPrefabName) override;
  void PlayHitVFX(int index, const std::string& hitPrefabName) override;
  Object* SetBGRoot(bool active) override;

  // Null for a number that nobody has.
  CharacterSpineController* GetCharacter(int index) const;
  // The farthest picture of the place; null without one.
  Picture* GetBackground() const;
  // The stage's pictures that are called like layers of the place show the same.
  void ShowPlaceIn(Object& stage) const;
  // Shakes for so long in real time, whatever the battle's speed is.
  void ShakeCamera(float seconds);

  // For the sequences of ultimate skills; each may be missing.
  Ref<Camera> uiCam;
  PopEffectResult effectResultEvent;
  std::function<void(Vec3 position, int value, int colorIndex)> dmgTxtEvent;
  void SetPopDmgTxtEvent(decltype(dmgTxtEvent) pop) { dmgTxtEvent = std::move(pop); }

  // Each side fills its lanes in this order, and then again. A heroine has the third.
  std::vector<Ref<Object>> playerLanes, enemyLanes;
  Ref<TestProjectilePool> projectilePool;
  Ref<UltimateStage> ultimateStage;
  // The parent of the effects of hits, with a pool for each kind.
  Ref<Object> battleVFXRoot;
  int vfxPoolCapacity = 10, vfxPoolMaxSize = 20;
  float vfxDefaultLifeTime = 1;
  // Effects on top of a blow's own: for a telling one, and for the last that a fighter takes.
  std::string criticalVFX, beatenVFX;
  Ref<Object> mainCameraObj;
  // The place, and what stands for it during a sequence.
  Ref<Object> BG_Root, BG_Root_VFX;

  void created() override;
  void afterFrame() override;
  void destroyed() override;

 private:
  struct Fighter {
    // The root is moved and the figure on it is turned.
    Ref<Object> root;
    Ref<CharacterSpineController> figure;
    // Its place on the lane, and how far behind it the figure is shown.
    float x = 0, behind = 0;
    // Where it walks on the lane, and how much of the seconds for it has passed.
    float from = 0, to = 0, seconds = 0, passed = 0;

    void PutAt(float place);
  };
  // A unit's index with a skill's or a buff's id.
  using Key = std::pair<int, int>;

  Fighter* Find(int index);
  const Fighter* Find(int index) const;
  Object& ChooseLane(const ObservableBattleUnitData& unit);
  CharacterSpineController& MakeFigure(const ObservableBattleUnitData& unit, Object& root);
  void Place(const Entry& entry);
  void Slide(const Entry& entry);
  void MoveFighters();
  void StandApart(int faction);

  const std::shared_ptr<TemplateAsset>& Effect(const std::string& name);
  void PlayHitOf(int index, int skillEffectID);
  void Shake(float seconds, float radius, bool inRealTime);
  void PlayCVWithProbability(int index, VoiceSituation situation, float probability);

  std::shared_ptr<const Data::BattleData> initBattleData;
  int playerCount = 0, enemyCount = 0;
  // By their indices, and the heroines.
  std::vector<Fighter> battleCharCtrls, heroineCharCtrls;
  // The flights of projectiles.
  std::vector<Motion> tweenMotionHandles;
  bool isPaused_ = false;
  std::map<std::string, std::shared_ptr<TemplateAsset>, std::less<>> effects_;
  std::map<std::string, Ref<BattleVFXObjectPool>, std::less<>> battleVFXObjectPoolDictionary;
  std::map<Key, Ref<VFXHandle>> unitAOEMap;
  std::map<Key, Ref<Object>> buffVFXs;

  FIELDS(BattleSceneSystem, Component, playerLanes, enemyLanes, projectilePool, ultimateStage,
         battleVFXRoot, vfxPoolCapacity, vfxPoolMaxSize, vfxDefaultLifeTime, criticalVFX, beatenVFX,
         mainCameraObj, BG_Root, BG_Root_VFX)
};

}  // namespace RBattleSystem::Client
