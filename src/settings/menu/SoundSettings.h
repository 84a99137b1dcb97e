// The three volumes with their test sounds, in the settings menu and on the title. A slider or a
// label may be missing; that volume is then not offered.
#pragma once

#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/objects/EventList.h"

class Label;
class Slider;

class SoundSettings : public Component {
 public:
  // A slider has moved: heard and stored at once.
  void ChangeBGM();
  void ChangeSFX();
  void ChangeCV();
  // Each keeps a pause, so that a dragged slider may call it all the way.
  void PlaySFXTest();
  void PlayCVTest();

  void enabled() override;

 private:
  struct Volume;
  void Show(const Volume& volume);
  void Take(const Volume& volume);
  bool IsDue(double& lastTime, double pause) const;

  Ref<Slider> bgm, sfx, cv;
  Ref<Label> bgmLabel, sfxLabel, cvLabel;
  // The cards of which one speaks in the test.
  std::vector<int> testVoices;
  // The player has moved the music's slider.
  EventList onMusic;

  double lastTimeSV = -2, lastTimeCV = -2;
  // The sliders are being set, and not by the player.
  bool isShowing_ = false;

  static const Volume kMusic, kSounds, kVoices;

  FIELDS(SoundSettings, Component, bgm, sfx, cv, bgmLabel, sfxLabel, cvLabel, testVoices, onMusic)
  OPERATIONS(SoundSettings, ChangeBGM, ChangeSFX, ChangeCV, PlaySFXTest, PlayCVTest)
};
