// Stages cut-ins away from the battlefield, where their own cameras film them. They take the layer
// of this object.
#pragma once

#include <memory>

#include "battle/session/IBattleSceneSystem.h"
#include "engine/objects/ComponentType.h"

class Picture;
class TemplateAsset;
class Tweener;

namespace RBattleSystem::Client {

class BattleSceneSystem;

class CutscenePlayer : public Component {
 public:
  // Ends with the cut-in.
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
  void ArrangeCameras(Object& cutIn) const;

  FIELDS(CutscenePlayer, Component, battleSceneSystem, bgSprite, uiTransEffect)
};

}  // namespace RBattleSystem::Client
