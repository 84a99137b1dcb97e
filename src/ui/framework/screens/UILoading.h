// The busy overlay: while anyone waits for the server it takes all touches and locks the back key,
// and after half a second it says so. Whoever waits holds a cover, which lets go on every path:
//
//   auto cover = UILoading::Cover();
//   Send(request, [cover](...) { ... });
//
// Open and Close are the same by hand; each Open needs its Close.
#pragma once

#include <memory>

#include "engine/objects/ComponentType.h"

class Sprite;

class UILoading : public Component {
 public:
  // 0 blocks and shows the indicator, 1 fades the screen out.
  static void Open(int style = 0);
  static void Close(int style = 0);
  // Until the last copy is let go. One that outlives ResetAll closes nothing.
  [[nodiscard]] static std::shared_ptr<void> Cover(int style = 0);
  // Takes everything down, whoever still waits, and lets go of the back key.
  static void ResetAll();
  static bool IsUILoading(const Object* object);
  static int Count(int style = 0);

  // The lobby's, made when first needed there. A scene without the lobby may hold one of its own;
  // without any, waits are counted and lock the back key, and nothing is shown.
  static inline Ref<UILoading> ins;

  Ref<Object> uiVer0;
  Ref<Object> uiVer0_connectObject;
  float connectingOpenWhenWaitSec = 0.5f;
  Ref<Sprite> uiVer1;
  float uiVer1_speed = 0.3f;
  bool tracingCounter = false;

  void created() override;
  void fixedStep() override;

 private:
  static void Initialize();
  static void TraceLog(int style, bool isOpening, int count);
  void Trigger();
  void TriggerV0();
  void TriggerV1();
  void FadeV1(float to);

  // Below 0 while nothing is waited for.
  float handlingConnecting_countTimePassedDelta = -1;
  // The fade layer is there, or on its way.
  bool isDark_ = false;

  FIELDS(UILoading, Component, uiVer0, uiVer0_connectObject, connectingOpenWhenWaitSec, uiVer1,
         uiVer1_speed, tracingCounter)
};

// Does that when its object is shown.
class UILoadingComponent : public Component {
 public:
  bool openLoading = false, closeLoading = false, resetAll = false;
  void enabled() override;

 private:
  FIELDS(UILoadingComponent, Component, openLoading, closeLoading, resetAll)
};
