/*
 * Gives the whole game one music object, made on demand, and passes stopping, pausing and volume
 * on to its MusicPlayer. A request to play becomes a routine that waits and then hands the clip to
 * the player. The routine's handle lies in the shared State, where the next request finds and
 * stops it.
 */
#include "ui/display/audio/MusicManager.h"

#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/loop/Routine.h"
#include "engine/objects/Object.h"
#include "engine/sound/AudioSource.h"
#include "ui/display/audio/MusicPlayer.h"

namespace {
struct State {
  Ref<Object> me;
  Ref<MusicPlayer> mp;
  std::string current;
  // The piece that waits for its delay.
  RoutineHandle processing;
};
State& Music() { return Singleton<State>(); }

Routine PlayLater(std::shared_ptr<AudioClip> clip, float fadeOut, float fadeIn, float delayTime) {
  // Only a delay longer than the fade starts the fade-out now, which leaves silence before the new
  // piece. With delay 1 and fadeOut 0 that is about a second of it; with delay 1 and fadeOut 3 the
  // old piece plays on for a second, and playMusic then fades it.
  if (delayTime > 0 && delayTime > fadeOut) MusicManager::stop(fadeOut);
  co_await Seconds(delayTime);
  MusicManager::getMusicPlayer().playMusic(std::move(clip), fadeOut, fadeIn);
}
}  // namespace

void MusicManager::play(const std::string& name, float fadeOut, float fadeIn, float delayTime) {
  std::string music = name.empty() ? "bat1" : name;
  auto clip = FileManager::LoadBGM(music);
  if (!clip) {
    LogInfo("Could not find music \"" + music + "\" in Resources folder.");
    return;
  }
  play(std::move(clip), fadeOut, fadeIn, delayTime);
  // Set at once, even while the piece still waits for its delay. A clip passed in directly has no
  // name here and leaves the old one standing.
  Music().current = std::move(music);
}

void MusicManager::play(std::shared_ptr<AudioClip> clip, float fadeOut, float fadeIn,
                        float delayTime) {
  Music().processing.Stop();
  Music().processing = StartRoutine(PlayLater(std::move(clip), fadeOut, fadeIn, delayTime));
}

void MusicManager::stop(float fadeOut) { getMusicPlayer().stopMusic(fadeOut); }
void MusicManager::pause() { getMusicPlayer().pauseMusic(); }
void MusicManager::unpause() { getMusicPlayer().unpauseMusic(); }
void MusicManager::setLoop(bool flag) { getMusicEmitter().Get<AudioSource>()->SetLooping(flag); }
const std::string& MusicManager::current() { return Music().current; }

void MusicManager::setVolume(float volume, float duration) {
  getMusicPlayer().setMusicVolume(volume, duration);
}
float MusicManager::getVolume() { return getMusicPlayer().getMusicVolume(); }
void MusicManager::refreshVolume() {
  setVolume(ClientConfig::Get<float>(ClientConfigKey::ForNumber::volumn_bgm));
}

Object& MusicManager::getMusicEmitter() {
  State& music = Music();
  // Both references are filled together, which is why getMusicPlayer calls this before it uses
  // `mp`.
  if (!music.me) {
    Object& emitter = Object::Create("Music Emitter");
    emitter.Add<AudioSource>().SetLooping(true);
    music.me = emitter;
    music.mp = emitter.Add<MusicPlayer>();
    emitter.KeepAcrossScenes();
  }
  return *music.me;
}

MusicPlayer& MusicManager::getMusicPlayer() {
  getMusicEmitter();
  return *Music().mp;
}
