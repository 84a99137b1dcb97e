// The player's name, level and experience in the lobby's header.
#pragma once

#include "engine/objects/ComponentType.h"

class Label;
class ProgressBar;

class LobbyProfileUI : public Component {
 public:
  void UpdateUI();

  // The account has changed since.
  static inline bool needForceUpdateUI = false;

  Ref<Label> MyLvel, MyName, MyExpRate, MyExpLabel;
  Ref<ProgressBar> MyExpProgress;

  void enabled() override;
  void frame() override;

 private:
  double secondsTimer = 0;

  FIELDS(LobbyProfileUI, Component, MyLvel, MyName, MyExpRate, MyExpLabel, MyExpProgress)
};
