#include "startup/StartupMusic.h"

#include "ui/display/audio/MusicManager.h"

REGISTER_COMPONENT(StartupMusic);

void StartupMusic::Play() {
  if (MusicManager::current() != "main") Restart();
}

void StartupMusic::Restart() { MusicManager::play("main", 1, 1); }

void StartupMusic::started() {
  MusicManager::refreshVolume();
  Play();
}
