/*
 * Ties three sliders to their stored volumes and to the players of music, effects and voices. One
 * Volume row describes each of them, so Show and Take serve all three. Opening loads the stored
 * values through Show; a moved slider goes through Take, which updates the label, applies the
 * volume and stores it. While isShowing_ is set, slider callbacks neither write back nor sound a
 * test.
 */
#include "settings/menu/SoundSettings.h"

#include <string>

#include "core/settings/ClientConfig.h"
#include "engine/loop/Time.h"
#include "engine/values/Random.h"
#include "engine/values/Rounding.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Slider.h"
#include "ui/display/audio/CVManager.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/display/audio/SystemSFX.h"

REGISTER_COMPONENT(SoundSettings);

namespace {
using Key = ClientConfigKey::ForNumber;

// The least time between two test sounds of a kind, by the unscaled clock.
constexpr double kSoundPause = 0.5, kVoicePause = 2;

// A share of 0.5 becomes "50", without a percent sign.
std::string Percent(float share) { return std::to_string(RoundToInt(share * 100)); }
}  // namespace

// Slider and label are pointers to members, so one static row fits every instance and is resolved
// through this.
struct SoundSettings::Volume {
  const char* key;
  Ref<Slider> SoundSettings::*slider;
  Ref<Label> SoundSettings::*label;
  void (*apply)(float volume);
};

const SoundSettings::Volume SoundSettings::kMusic{
    Key::volumn_bgm, &SoundSettings::bgm, &SoundSettings::bgmLabel,
    [](float volume) { MusicManager::setVolume(volume); }};
const SoundSettings::Volume SoundSettings::kSounds{
    Key::volumn_sfx, &SoundSettings::sfx, &SoundSettings::sfxLabel,
    [](float volume) { SystemSFX::GetInstance().SetSFXVolume(volume); }};
const SoundSettings::Volume SoundSettings::kVoices{
    Key::volumn_cv, &SoundSettings::cv, &SoundSettings::cvLabel,
    [](float volume) { CVManager::GetManager().SetVolume(volume); }};

void SoundSettings::enabled() {
  // Must be set before the sliders are, because setting one may call its Change method.
  isShowing_ = true;
  for (const Volume& volume : {kMusic, kSounds, kVoices}) Show(volume);
  isShowing_ = false;
}

void SoundSettings::Show(const Volume& volume) {
  const Ref<Slider>& slider = this->*volume.slider;
  if (!slider) return;
  slider->SetValue(ClientConfig::Get<float>(volume.key));
  // Read back from the slider, so the label agrees with what it really holds.
  SetText(this->*volume.label, Percent(slider->Value()));
}

void SoundSettings::Take(const Volume& volume) {
  const Ref<Slider>& slider = this->*volume.slider;
  const Ref<Label>& label = this->*volume.label;
  // A missing label stops the change as well, not just a missing slider.
  if (isShowing_ || !slider || !label) return;
  label->SetText(Percent(slider->Value()));
  volume.apply(slider->Value());
  ClientConfig::Set(volume.key, slider->Value());
}

void SoundSettings::ChangeBGM() {
  Take(kMusic);
  // The event follows the same flag as Take, so loading the stored volume does not raise it.
  if (!isShowing_) onMusic.Invoke(GetObject());
}
void SoundSettings::ChangeSFX() { Take(kSounds); }
void SoundSettings::ChangeCV() { Take(kVoices); }

bool SoundSettings::IsDue(double& lastTime, double pause) const {
  // The pause must be exceeded: with 0.5 and a last sound at 10.0, a call at 10.5 is refused and
  // one at 10.6 passes. Refused calls leave lastTime alone, so a steady drag still sounds at
  // intervals.
  if (isShowing_ || Time::UnscaledNow() - lastTime <= pause) return false;
  lastTime = Time::UnscaledNow();
  return true;
}

void SoundSettings::PlaySFXTest() {
  if (IsDue(lastTimeSV, kSoundPause)) SystemSFX::GetInstance().Play(SystemSFX::ClipName::click);
}

void SoundSettings::PlayCVTest() {
  // Emptiness is tested first, so IsDue does not use up the pause when there is no card to draw.
  if (testVoices.empty() || !IsDue(lastTimeCV, kVoicePause)) return;
  const int drawn = Random::Shared().Range(0, static_cast<int>(testVoices.size()));
  CVManager::GetManager().PlayCV(testVoices[static_cast<size_t>(drawn)], CVManager::Type::stage);
}
