// The music of the game: one piece at a time, whatever the scene.
//
//   MusicManager::play("market", 1, 1);
#pragma once

#include <memory>
#include <string>

class AudioClip;
class MusicPlayer;
class Object;

class MusicManager {
 public:
  // After the delay the old piece fades out and then the new one in, over so many seconds each. A
  // later call takes the place of one that still waits. An unknown name leaves everything as it is.
  static void play(const std::string& name, float fadeOut, float fadeIn, float delayTime = 0);
  static void play(std::shared_ptr<AudioClip> clip, float fadeOut, float fadeIn,
                   float delayTime = 0);
  static void stop(float fadeOut);
  static void pause();
  static void unpause();
  static void setLoop(bool flag);
  // The piece that was last asked for by name.
  static const std::string& current();

  // From 0 to 1, reached after so many seconds.
  static void setVolume(float volume, float duration = 0);
  static float getVolume();
  // Takes over the player's setting.
  static void refreshVolume();

  // Made when first asked for, and kept for the life of the process.
  static Object& getMusicEmitter();
  static MusicPlayer& getMusicPlayer();
};
