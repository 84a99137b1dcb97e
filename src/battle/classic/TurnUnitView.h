// What the rules ask of the widget of one unit. Bars, numbers and the shield are not among it: the
// widget reads them from its TurnUnit. The defaults show nothing and take no time.
#pragma once

#include "engine/loop/Routine.h"
#include "engine/values/Vector.h"

struct SkillInformation;

class TurnUnitView {
 public:
  TurnUnitView() = default;
  TurnUnitView(const TurnUnitView&) = delete;
  virtual ~TurnUnitView() = default;

  // Where blows land, in the world.
  virtual Vec3 GetPosition() const { return {}; }
  virtual Vec3 GetBuffRowPosition() const { return {}; }

  virtual void RefreshBuff() {}
  // It has fallen, and no buff revives it: it turns grey.
  virtual void ShowDeath() {}

  // ---- One action, in this order. The screen's cut-in comes between the first two.
  // The standing picture shows, unless "system_shadowMode" is set, and the figure attacks.
  virtual void BeginAction() {}
  // The skill's cut-in in 3D, or else the model's "Action", up to its hit. The skill stays alive.
  virtual Routine PlayActionUntilHit(const SkillInformation* skill) { co_return; }
  virtual Routine Lunge() { co_return; }
  // Undoes BeginAction and an enemy's growth.
  virtual Routine Rest() { co_return; }
  virtual void IdleAnimation() {}

  // ---- Being hit.
  // Shakes an enemy's picture, or an ally's whole widget.
  virtual void Shake(float seconds, float radius) {}
  // The model's "BeenAttacked", to its end.
  virtual Routine PlayBeenAttacked() { co_return; }
  // The widget sinks by 500 and fades, in game time.
  virtual void SlideDown(float seconds) {}

  virtual void PlayCVAttack() {}
  virtual void PlayCVSkill() {}
  virtual void PlayCVWound() {}
  virtual void PlayCVDead() {}
};
