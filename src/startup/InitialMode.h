// The splash: the logo comes and goes, then the warning, then the title follows.
#pragma once

#include "engine/objects/ComponentType.h"

class Widget;

class InitialMode : public Component {
 public:
  void created() override;
  void started() override;

 private:
  void FinishedOpenLogo();
  void FinishedCloseLogo();
  void FinishedOpenWarning();
  void FinishedCloseWarning();
  // A missing widget is no reason to wait.
  void Fade(const Ref<Widget>& widget, float alpha, float delay, void (InitialMode::*next)());

  Ref<Widget> logo_, warning_;
  FIELDS(InitialMode, Component, logo_, warning_)
};
