// Shows an ultimate skill while the battle stands still: its cut-in, then the caster's attack or
// the skill's own staged scene, in which copies of its targets take the places of stand-ins.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "battle/session/IBattleSceneSystem.h"
#include "engine/objects/ComponentType.h"

class TimelineDirector;

namespace RBattleSystem::Client {

class BattleSceneSystem;
class CutscenePlayer;

class UltimateStage : public Component {
 public:
  // Shows the cast from its cut-in to its last picture.
  Routine Play(UltimateCast cast);

  Ref<BattleSceneSystem> battleSceneSystem;
  Ref<CutscenePlayer> cutscenePlayer;
  // Staged scenes stand here, on its layer. Their cameras see what the battle's would, so that
  // numbers float over the right heads.
  Ref<Object> ultSeqMark;
  // Time to read the banner where there is neither cut-in nor scene.
  float announceSeconds = 0;

 private:
  struct Targets {
    std::vector<Ref<Object>> enemies, allies;
    // All of them, by the indices of their originals.
    std::map<int, Ref<Object>> byIndex;
  };

  // False when there is none to show.
  RoutineOf<bool> PlayCutIn(UltimateCast cast, std::string name);
  Routine PlaySequence(UltimateCast cast, std::string name);
  Targets CloneTargets(const UltimateCast& cast, Object& sequence) const;
  static void Bind(TimelineDirector& director, const Targets& targets);
  void PopResult(const UltimateCast& cast, const Targets& targets, int index) const;

  FIELDS(UltimateStage, Component, battleSceneSystem, cutscenePlayer, ultSeqMark, announceSeconds)
};

}  // namespace RBattleSystem::Client
