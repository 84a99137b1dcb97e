// Plays short sounds, one over the other:
//
//   SystemSFX::GetInstance().Play(SystemSFX::ClipName::click);
//
// There is one, made when first asked for. It goes with its scene unless its object is kept.
#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/objects/ComponentType.h"

class AudioClip;
class AudioSource;

class SystemSFX : public Component {
 public:
  struct ClipName {
    static constexpr const char* click = "ui_click";
    static constexpr const char* yes = "ui_yes";
    static constexpr const char* no = "ui_no";
    static constexpr const char* open = "ui_open";
    static constexpr const char* ui_lock = "ui_lock";
    static constexpr const char* ui_unlock = "ui_unlock";
  };

  static SystemSFX& GetInstance();

  // Each clip is loaded once; a name without a clip stays silent.
  void Play(const std::string& clipName);
  void Play(std::shared_ptr<AudioClip> clip);
  // From another place, as loud as the others.
  void Play(AudioSource& audioSource, std::shared_ptr<AudioClip> clip);

  // From 0 to 1; all sounds of scenes follow it as well.
  void SetSFXVolume(float volume);
  float GetSFXVolume() const;
  // Takes over the player's setting.
  void RefreshVolume();
  AudioSource* GetAudioSource() const;

  void created() override;
  void enabled() override;

 private:
  std::map<std::string, std::shared_ptr<AudioClip>> AudioClips_;

  FIELDS(SystemSFX, Component)
};
