// A cut-in: the moment in which a fighter fills the screen before her skill. It counts its own time
// and destroys itself. Any of its widgets may be missing.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/objects/ComponentType.h"
#include "ui/display/artwork/CharacterCardCG.h"

class Label;
struct UserInfo;

class CutinControllor : public Component {
 public:
  // Without an avatar the signed-in player's is taken.
  void Init(int id, int skillID, std::shared_ptr<const UserInfo> avatar, bool isReverse,
            std::function<void()> OnEndCB);
  // For a caller that knows the skill by its name only.
  void ShowSkillName(const std::string& name) const;

  // The player has stopped the battle or is asked something. Whoever shows a cut-in over everything
  // else hides it meanwhile.
  static bool HidesAMenu();

  // For its clips. The first tells of the end before it has come; the second switches the effect at
  // the caster's feet.
  void End();
  void uSKill(bool isShown);

  // Seconds.
  float Life = 1.5f, HitTime = 1;
  bool IsHit = false, isEnd = false;
  std::function<void()> OnEnd;

  void frame() override;

 private:
  void ShowArtwork(const std::shared_ptr<const CardInformation>& card);

  Ref<Object> characterCardCGRoot;
  CharacterCardCG::AnimaitonType cardCGAnimationType = CharacterCardCG::AnimaitonType::AlwaysEnable;
  // Her standing picture, and her small figure.
  Ref<MyUnitSprite> MyUnit, MySDUnit;
  Ref<Label> skillNameLabel;
  float life = 0;

  FIELDS(CutinControllor, Component, Life, HitTime, characterCardCGRoot, cardCGAnimationType,
         MyUnit, MySDUnit, skillNameLabel)
  OPERATIONS(CutinControllor, End, uSKill)
};
