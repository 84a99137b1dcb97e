// Shows pictures one after the other, each for its time, and goes on to a scene. Any key or touch
// skips the rest.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class SplashSceneManager : public Component {
 public:
  void Next();
  void Skip() { index = -1; }

  void started() override;
  void frame() override;

 private:
  bool IsTouched() const;

  std::vector<Ref<Object>> splashList;
  std::vector<float> splashTimeList;
  std::vector<bool> splashDisabledList;
  bool isInactiveLastSplash = false;
  std::string nextSceneName;
  // Which picture shows; -1 for none.
  int index = -1;

  FIELDS(SplashSceneManager, Component, splashList, splashTimeList, splashDisabledList,
         isInactiveLastSplash, nextSceneName)
  OPERATIONS(SplashSceneManager, Skip)
};

// Lets go of what an earlier run of the scenes has left behind.
class ClearStaticData : public Component {
 public:
  void started() override;

 private:
  FIELDS(ClearStaticData, Component)
};
