// Stages cut-ins away from the battlefield, where their own cameras film them. They take the layer
// of this object.
#pragma once

#include <memory>
#include <vector>

#include "battle/session/IBattleSceneSystem.h"
#include "engine/objects/ComponentType.h"

class Camera;
class Picture;
class TemplateAsset;
class Tweener;

namespace RBattleSystem::Client {

class BattleSceneSystem;

class CutscenePlayer : public Component {
 public:
  // Plays a cut-in and ends with it.
  Routine PlayCutscene(int unitID, int skillID, Vec3 vfxPos,
                       std::shared_ptr<TemplateAsset> vfxPrefab);
  // Darkens the background, or brings it back.
  Routine Transition(bool transIn, float durationSec);

  Ref<BattleSceneSystem> battleSceneSystem;
  // The battlefield's unless set.
  Ref<Picture> bgSprite;
  // May be missing. Runs while the background is dark.
  Ref<Tweener> uiTransEffect;

 private:
  std::vector<Ref<Camera>> ArrangeCameras(Object& cutIn) const;

  FIELDS(CutscenePlayer, Component, battleSceneSystem, bgSprite, uiTransEffect)
};

}  // namespace RBattleSystem::Client
