// Music and sound effects.
#include <gtest/gtest.h>

#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "engine/sound/AudioSource.h"
#include "engine/widgets/Label.h"
#include "ui/display/DisplayTest.h"
#include "ui/display/audio/CVManager.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/display/audio/MusicPlayer.h"
#include "ui/display/audio/Radio.h"
#include "ui/display/audio/RandomPitch.h"
#include "ui/display/audio/SFXVolumeTrigger.h"
#include "ui/display/audio/SoundSynchronize.h"
#include "ui/display/audio/SystemSFX.h"

namespace {
// Starts each test at a music volume of 0.8, which the numbers below build on. The helpers read
// the one source that MusicManager plays through, and Piece() is empty while it is silent.
class MusicTest : public DisplayTest {
 protected:
  MusicTest() { MusicManager::setVolume(0.8f); }
  AudioSource& Source() { return *MusicManager::getMusicEmitter().Get<AudioSource>(); }
  std::string Piece() { return Source().IsPlaying() ? Source().Clip()->Name() : ""; }
  float Volume() { return Source().Volume(); }
  // One channel of equal samples at 44100 a second, so Clip(0.05f) has 2205 of them. Tests that
  // depend on a sound's length use this and no packed sound.
  static std::shared_ptr<AudioClip> Clip(float seconds) {
    return AudioClip::FromSamples("clip", std::vector<float>(size_t(seconds * 44100), 0.1f), 1,
                                  44100);
  }
};

TEST_F(MusicTest, FadesOnePieceIntoTheNext) {
  // The second argument is the time in which the old piece fades out, the third that in which the
  // new one fades in. Nothing plays yet, so "title" starts at once and is on its way to 0.8 after
  // half a second.
  MusicManager::play("title", 1, 1);
  Play(0.5f);
  EXPECT_EQ(Piece(), "title");
  EXPECT_GT(Volume(), 0.1f);
  EXPECT_LT(Volume(), 0.7f);
  Play(0.7f);
  EXPECT_FLOAT_EQ(Volume(), 0.8f);

  MusicManager::play("calm", 1, 0);
  Play(0.5f);
  EXPECT_EQ(Piece(), "title");
  // "calm" is still waiting for the one-second fade of "title" to end. The stop replaces that fade
  // with a shorter one but does not cancel what waits, and "calm" then starts at full volume, as
  // its own fade is 0.
  MusicManager::stop(0.4f);
  Play(0.6f);
  EXPECT_EQ(Piece(), "calm") << "what waits for its turn still comes";
  EXPECT_FLOAT_EQ(Volume(), 0.8f);

  // An unknown name leaves the current piece playing and is logged once.
  MusicManager::play("no such music", 1, 1);
  Play(1);
  EXPECT_EQ(Piece(), "calm");
  EXPECT_EQ(Logged("Could not find music \"no such music\" in Resources folder."), 1);
}

TEST_F(MusicTest, OfTwoThatAreAskedForOnlyTheLaterPlays) {
  // The fourth argument is a delay. At 0.4 seconds neither has begun, and at 0.6 the later request
  // has won.
  MusicManager::play("title", 0, 0, 0.5f);
  MusicManager::play("calm", 0, 0, 0.5f);
  Play(0.4f);
  EXPECT_EQ(Piece(), "");
  Play(0.2f);
  EXPECT_EQ(Piece(), "calm");
}

TEST_F(MusicTest, ComesToANewVolumeSmoothly) {
  MusicManager::play("title", 0, 0);
  Play(0.2f);
  // One round goes down and one goes up: from 0.8 to 0.3 the middle is 0.55, from 0.3 to 0.6 it is
  // 0.45. The tolerance of 0.03 covers a few frames, as one frame moves the volume by less than
  // 0.01.
  for (float volume : {0.3f, 0.6f}) {
    const float before = Volume();
    MusicManager::setVolume(volume, 1);
    Play(0.5f);
    EXPECT_NEAR(Volume(), (before + volume) / 2, 0.03f);
    Play(0.6f);
    EXPECT_FLOAT_EQ(Volume(), volume);
  }
  MusicManager::play("calm", 0, 1);
  Play(0.3f);
  // A volume set in the middle of a fade-in becomes the new end of that fade.
  MusicManager::setVolume(0.2f);
  Play(1);
  EXPECT_FLOAT_EQ(Volume(), 0.2f) << "a fade leads there";
}

TEST_F(MusicTest, StepsBackWhileSomebodySpeaks) {
  MusicManager::play("title", 0, 0);
  Play(0.2f);
  CVManager::GetManager().PlayVoice(Clip(1));
  Play(0.5f);
  // Half of 0.8 while the voice sounds. The volume that was set stays as it is, so the music can
  // return to it once the one-second clip is over.
  EXPECT_FLOAT_EQ(Volume(), 0.4f);
  EXPECT_FLOAT_EQ(MusicManager::getVolume(), 0.8f);
  Play(1);
  EXPECT_FLOAT_EQ(Volume(), 0.8f);
}

TEST_F(MusicTest, TheRadioGoesRoundAndRemembers) {
  auto& radio = Object::Create("radio").Add<Radio>();
  radio.NameLabel = Object::Create("name", &radio.GetObject()).Add<Label>();
  EXPECT_EQ(radio.currentBGM(), "lobby");
  // "title" comes before "lobby" and "calm" after it, as the steps below show.
  radio.Prev();
  EXPECT_EQ(radio.NameLabel->Text(), "Ninebells");
  Play(1.1f);
  EXPECT_EQ(Piece(), "title");
  radio.Next();
  EXPECT_EQ(radio.currentBGM(), "lobby");
  radio.Next();
  // A second Radio begins where the first one stopped, so the choice outlives the object that made
  // it.
  EXPECT_EQ(Object::Create("next day").Add<Radio>().currentBGM(), "calm");

  // Text that cannot be read is refused and the five pieces stay. Next and Prev therefore still
  // work, and an index of -1 changes nothing.
  EXPECT_FALSE(Radio::SetDataInfo("{"));
  EXPECT_EQ(Radio::table().size(), 5u);
  EXPECT_FALSE(Radio::SetDataInfo(""));
  radio.Next();
  radio.Prev();
  radio.Play(-1);
  EXPECT_EQ(radio.currentBGM(), "calm");
}

TEST_F(MusicTest, SoundEffectsSetTheVolumeOfTheScene) {
  SystemSFX& sounds = SystemSFX::GetInstance();
  EXPECT_FLOAT_EQ(sounds.GetSFXVolume(), 0.8f);
  // Values are held between 0 and 1. The order matters: 0.4 comes last and is the volume expected
  // of the scene's sound at the end.
  for (auto [asked, volume] : {std::pair{1.5f, 1.f}, {-1.f, 0.f}, {0.4f, 0.4f}}) {
    sounds.SetSFXVolume(asked);
    EXPECT_FLOAT_EQ(sounds.GetSFXVolume(), volume);
    EXPECT_FLOAT_EQ(AudioSource::ListenerVolume(), volume);
  }
  sounds.Play(SystemSFX::ClipName::click);
  EXPECT_TRUE(sounds.GetAudioSource()->IsPlaying());

  // Sounds of a scene's piece follow the player's settings before they are heard.
  Object& piece = Object::Create("piece");
  // Hidden while it is put together, because playWhenShown acts when the object appears, and by
  // then the clip and the synchronizer must be in place.
  piece.SetActive(false);
  auto& waves = piece.Add<AudioSource>();
  waves.playWhenShown = true;
  waves.SetClip(Clip(1));
  piece.Add<SfxSynchronize>();
  piece.SetActive(true);
  EXPECT_TRUE(waves.IsPlaying());
  EXPECT_FLOAT_EQ(waves.Volume(), 0.4f);
}

TEST_F(MusicTest, OneSoundIsHeardOnceInAWhile) {
  SystemSFX& sounds = SystemSFX::GetInstance();
  // Shorter than the first wait of 0.1 seconds, so a source that plays after the second show()
  // could only be playing a new sound. That one is held back, while the third, 0.25 seconds after
  // the first, is heard.
  auto clip = Clip(0.05f);
  auto show = [&clip] {
    Object& object = Object::Create("spark");
    object.SetActive(false);
    // The clip has to be set while the object is hidden, since showing it sets off the sound.
    object.Add<SFXVolumeTrigger>().sfx = clip;
    object.SetActive(true);
  };
  show();
  EXPECT_TRUE(sounds.GetAudioSource()->IsPlaying());
  Play(0.1f);
  show();
  EXPECT_FALSE(sounds.GetAudioSource()->IsPlaying());
  Play(0.15f);
  show();
  EXPECT_TRUE(sounds.GetAudioSource()->IsPlaying());
}
}  // namespace
