/*
 * Plays clips as one-shots through one source, whose own volume also serves as the record of the
 * effects volume. Clips asked for by name are loaded on first use and kept in a map. SetSFXVolume
 * passes the same value to the listener, which reaches the sources that do not ignore it. UI code
 * comes in through the playSound port.
 */
#include "ui/display/audio/SystemSFX.h"

#include <algorithm>

#include "core/Port.h"
#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "engine/objects/Object.h"
#include "engine/sound/AudioSource.h"
#include "ui/framework/Ports.h"

REGISTER_COMPONENT(SystemSFX);

static const FillPort<UIPorts> filled([](UIPorts& ports) {
  // Asks for the instance at each call, so a sound still plays after an earlier manager has gone
  // with its scene.
  ports.playSound = [](const std::string& name) { SystemSFX::GetInstance().Play(name); };
});

namespace {
Ref<SystemSFX> ins;
}  // namespace

SystemSFX& SystemSFX::GetInstance() {
  if (!ins) ins = Object::Create("_SystemSFXManager").Add<SystemSFX>();
  return *ins;
}

void SystemSFX::created() { GetObject().GetOrAdd<AudioSource>().SetIgnoresListenerVolume(true); }
void SystemSFX::enabled() { RefreshVolume(); }

AudioSource* SystemSFX::GetAudioSource() const { return GetObject().Get<AudioSource>(); }

void SystemSFX::Play(const std::string& clipName) {
  auto known = AudioClips_.find(clipName);
  if (known == AudioClips_.end()) {
    // Whatever the load returns is kept, even null, so a missing name is not searched for again.
    known = AudioClips_.emplace(clipName, FileManager::LoadSFX(clipName)).first;
  }
  Play(known->second);
}

void SystemSFX::Play(std::shared_ptr<AudioClip> clip) {
  GetAudioSource()->PlayOneShot(std::move(clip), GetSFXVolume());
}

void SystemSFX::Play(AudioSource& audioSource, std::shared_ptr<AudioClip> clip) {
  audioSource.SetVolume(GetSFXVolume());
  audioSource.PlayOneShot(std::move(clip), GetSFXVolume());
}

void SystemSFX::SetSFXVolume(float volume) {
  volume = std::clamp(volume, 0.f, 1.f);
  GetAudioSource()->SetVolume(volume);
  AudioSource::SetListenerVolume(volume);
}

float SystemSFX::GetSFXVolume() const { return GetAudioSource()->Volume(); }
void SystemSFX::RefreshVolume() {
  SetSFXVolume(ClientConfig::Get<float>(ClientConfigKey::ForNumber::volumn_sfx));
}
