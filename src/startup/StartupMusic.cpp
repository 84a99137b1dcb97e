/*
 * Refreshes the volume and then starts the piece "main", unless that piece is already current and
 * sounding, so a new scene doesn't restart it.
 */
#include "startup/StartupMusic.h"

#include "engine/objects/Object.h"
#include "engine/sound/AudioSource.h"
#include "ui/display/audio/MusicManager.h"

REGISTER_COMPONENT(StartupMusic);

void StartupMusic::Play() {
  const bool isPlaying = MusicManager::getMusicEmitter().Get<AudioSource>()->IsPlaying();
  if (!isPlaying || MusicManager::current() != "main") MusicManager::play("main", 1, 1);
}

void StartupMusic::started() {
  MusicManager::refreshVolume();
  Play();
}
