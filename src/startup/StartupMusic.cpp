#include "startup/StartupMusic.h"

#include "ui/display/audio/MusicManager.h"

REGISTER_COMPONENT(StartupMusic);

void StartupMusic::Play() {
  if (MusicManager::current() != "main") MusicManager::play("main", 1, 1);
}

void StartupMusic::started() {
  MusicManager::refreshVolume();
  Play();
}
