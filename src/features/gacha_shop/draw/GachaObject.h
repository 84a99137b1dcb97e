// A reveal of one card as a show of lights, which is the greater the rarer she is, and after which
// her artwork fades in. It waits until the player goes on.
#pragma once

#include <functional>
#include <memory>

#include "engine/loop/Routine.h"
#include "engine/objects/Object.h"

class CharacterCardCG;
class ClipPlayer;
class GachaBrand;
class Panel;
struct CardInformation;

class GachaObject : public Component {
 public:
  // Only a first draw plays the clip "gachaClip" from its beginning.
  void Setup(std::shared_ptr<const CardInformation> cardInfo, bool isFirstGacha,
             std::function<void()> cb);
  // The clip's last event.
  void Wait();
  void ShowCG() { StartRoutine(ShowArtwork()); }
  void ClickEnd();

  void enabled() override;
  void started() override { Jen->SetActive(false); }
  void afterFrame() override;

 private:
  Routine ShowLight();
  Routine ShowArtwork();
  void Sway(Object& part, float scale, float rise);

  // From 1 to 4; with 0 it hides.
  int Level = 0;
  Ref<Object> Step1, Step2, Step3, Step4, L2, L3, L4, explosion, Blank;
  // What the player touches to see one of the two highest levels.
  Ref<Object> Jen;
  Ref<Panel> UI_fade;
  Ref<Object> CG, continueBtn;
  Ref<ClipPlayer> gachaAnimation;
  // Either may be missing.
  Ref<ClipPlayer> infoAnimation;
  Ref<GachaBrand> infoBrand;

  Ref<CharacterCardCG> cgObject;
  std::function<void()> endCallback;

  FIELDS(GachaObject, Component, Level, Step1, Step2, Step3, Step4, L2, L3, L4, explosion, Blank,
         Jen, UI_fade, CG, continueBtn, gachaAnimation, infoAnimation, infoBrand)
  OPERATIONS(GachaObject, Wait, ShowCG, ClickEnd)
};

// For a control that does not stand inside it.
class GachaObjectListener : public Component {
 public:
  void ShowCG() { obj->ShowCG(); }

 private:
  Ref<GachaObject> obj;

  FIELDS(GachaObjectListener, Component, obj)
  OPERATIONS(GachaObjectListener, ShowCG)
};
