/*
 * Tests sound without hearing it: the mixer renders into memory, and the result is compared with
 * samples that can be worked out by hand. Ramp and Level make mono clips at 44100 Hz, the rate at
 * which the mixer plays them sample for sample. Listen moves the mixer on by the frames it
 * returns, so the order and length of the calls decide where in a clip a check falls. The Ogg
 * tests read files by a relative path and depend on the working directory.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <fstream>
#include <iterator>

#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioDevice.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/OggStream.h"

namespace {
using Clip = std::shared_ptr<const AudioClip>;

// Every sample differs from its neighbours and none is zero, so a lost, repeated or silent frame
// shows. Ramp(100) runs from 0.005 to 0.5.
Clip Ramp(int frames, float height = 0.5f) {
  std::vector<float> samples(frames);
  for (int i = 0; i < frames; ++i) samples[i] = height * (i + 1) / frames;
  return AudioClip::FromSamples("ramp", samples, 1, 44100);
}

Clip Level(float height, int frames = 44100) {
  return AudioClip::FromSamples("level", std::vector<float>(frames, height), 1, 44100);
}

// The left channel of the next frames.
std::vector<float> Listen(AudioMixer& mixer, int frames) {
  std::vector<float> stereo(2 * frames), left(frames);
  mixer.Render(stereo.data(), frames);
  for (int i = 0; i < frames; ++i) left[i] = stereo[2 * i];
  return left;
}

// The default of 512 frames is longer than the 256-frame fade seen in APauseHoldsThePlace, so the
// last frame has its settled volume.
float LastOf(AudioMixer& mixer, int frames = 512) { return Listen(mixer, frames).back(); }

// 441 Hz at half height, which closes after each whole second.
std::string Tone(const std::string& name) {
  // A file that cannot be opened gives an empty string here, and the failure shows only later,
  // when FromOgg returns null.
  std::ifstream file("tests/engine/data/" + name, std::ios::binary);
  return std::string(std::istreambuf_iterator<char>(file), {});
}
}  // namespace

TEST(Sound, PlaysAClipSampleForSampleAndEnds) {
  AudioMixer mixer;
  const auto source = mixer.NewSource();
  mixer.Play(source, Ramp(100), {});
  const auto heard = Listen(mixer, 300);
  for (int i = 0; i < 300; ++i) ASSERT_FLOAT_EQ(heard[i], i < 100 ? 0.5f * (i + 1) / 100 : 0) << i;
  EXPECT_FALSE(mixer.IsPlaying(source));
}

TEST(Sound, LoopsWithoutAGap) {
  AudioMixer mixer;
  // 5000 frames cross the seam seven times. Frame 700 must be the first sample again, 0.5 / 700.
  mixer.Play(mixer.NewSource(), Ramp(700), {.loop = true});
  const auto heard = Listen(mixer, 5000);
  for (int i = 0; i < 5000; ++i) ASSERT_FLOAT_EQ(heard[i], 0.5f * (i % 700 + 1) / 700) << i;
}

TEST(Sound, PitchChangesHowFastAClipPasses) {
  AudioMixer mixer;
  const auto source = mixer.NewSource();
  // At double pitch, output frame 1000 is clip frame 2000, with the value 0.5 * 2001 / 4000. After
  // 1999 frames 3998 of the 4000 are used, so the source still plays.
  mixer.Play(source, Ramp(4000), {.pitch = 2});
  const auto heard = Listen(mixer, 1999);
  EXPECT_NEAR(heard[1000], 0.5f * 2001 / 4000, 1e-4);
  EXPECT_TRUE(mixer.IsPlaying(source));
  Listen(mixer, 10);
  EXPECT_FALSE(mixer.IsPlaying(source));
}

TEST(Sound, AStormOfBlowsLeavesASentenceAlone) {
  AudioMixer mixer;
  const auto speaker = mixer.NewSource(), music = mixer.NewSource(), blows = mixer.NewSource();
  // The sentence and the music start before the blows, so a mixer that made room by dropping its
  // oldest voices would lose them. Nothing is rendered, so no voice ends by itself.
  mixer.PlayOneShot(speaker, Level(0.1f, 44100), {});
  mixer.Play(music, Level(0.1f, 100), {.loop = true});
  for (int i = 0; i < 200; ++i) mixer.PlayOneShot(blows, Level(0, 2000), {});
  EXPECT_TRUE(mixer.IsPlaying(speaker));
  EXPECT_TRUE(mixer.IsPlaying(music));
}

TEST(Sound, OneShotsOverlapAndAreStoppedWithTheirSource) {
  AudioMixer mixer;
  const auto source = mixer.NewSource(), other = mixer.NewSource();
  mixer.PlayOneShot(source, Level(0.2f), {.volume = 0.5f});
  mixer.PlayOneShot(source, Level(0.2f), {.volume = 0.5f}, 0.5f);
  mixer.Play(other, Level(0.3f), {});
  // The one-shots give 0.2 * 0.5 = 0.1 and, with the extra scale of 0.5, 0.05; the other source
  // adds 0.3.
  EXPECT_FLOAT_EQ(LastOf(mixer), 0.1f + 0.05f + 0.3f);
  mixer.Stop(source);
  // This block is thrown away because the stopped voices may still be fading out in it.
  LastOf(mixer);
  EXPECT_FLOAT_EQ(LastOf(mixer), 0.3f);
}

TEST(Sound, ListenerVolumeReachesWhoDoesNotIgnoreIt) {
  AudioMixer mixer;
  mixer.Play(mixer.NewSource(), Level(0.2f), {});
  mixer.Play(mixer.NewSource(), Level(0.4f), {.ignoreListenerVolume = true});
  mixer.SetListenerVolume(0.5f);
  // Only the first source is halved: 0.2 * 0.5 + 0.4 = 0.5.
  EXPECT_FLOAT_EQ(LastOf(mixer), 0.5f);
}

TEST(Sound, APauseHoldsThePlace) {
  AudioMixer mixer;
  const auto source = mixer.NewSource();
  mixer.Play(source, Ramp(4000), {});
  Listen(mixer, 256);
  mixer.Pause(source, true);
  Listen(mixer, 2560);
  EXPECT_FALSE(mixer.IsPlaying(source));
  mixer.Pause(source, false);
  // The place is 256 frames heard, 256 more used by the fade-out, and 256 after resuming: 768. The
  // pause itself uses none. The last factor is the fade-in, which has reached 255 / 256 on its
  // last frame.
  EXPECT_FLOAT_EQ(LastOf(mixer, 256), 0.5f * 768 / 4000 * 255 / 256);
}

TEST(Sound, LongPiecesAreStreamedAndCloseOnTheSample) {
  const auto piece = AudioClip::FromOgg("piece", Tone("tone-13s.ogg"));
  ASSERT_TRUE(piece && piece->IsStreamed());
  EXPECT_FLOAT_EQ(piece->Length(), 13);
  AudioMixer mixer;
  mixer.Play(mixer.NewSource(), piece, {.loop = true});
  // Half a second of the piece is left, so the loop's seam falls in the middle of the second
  // heard. The tone repeats every 100 frames; 12.5 seconds and 22050 frames both end half a period
  // in, so the formula below has the right phase. The tolerance allows for lossy coding.
  mixer.Skip(12.5);
  const auto heard = Listen(mixer, 44100);
  for (int i = 0; i < 44100; ++i) {
    const double tone = 0.5 * std::sin(2 * M_PI * 441 * (i + 22050) / 44100);
    ASSERT_NEAR(heard[i], tone, 0.1) << i;
  }
}

TEST(Sound, ShortPiecesOfAnotherRateKeepTheirLength) {
  const auto clip = AudioClip::FromOgg("clip", Tone("tone-1s-22050.ogg"));
  ASSERT_TRUE(clip && !clip->IsStreamed());
  AudioMixer mixer;
  const auto source = mixer.NewSource();
  mixer.Play(source, clip, {});
  // One second at 22050 Hz must fill 44100 mixer frames: still playing after 44099, over after
  // 44101.
  Listen(mixer, 44099);
  EXPECT_TRUE(mixer.IsPlaying(source));
  Listen(mixer, 2);
  EXPECT_FALSE(mixer.IsPlaying(source));
}

TEST(Sound, DamagedBytesAreNoSound) {
  const std::string cut = Tone("tone-13s.ogg").substr(0, 2000);
  for (const std::string& bytes : {cut, std::string(99, 'a'), std::string()})
    EXPECT_EQ(AudioClip::FromOgg("damaged", bytes), nullptr);
}

// The page that holds the byte gets the checksum that fits, so that the damage reaches the decoder.
static std::string Damage(std::string ogg, size_t at) {
  ogg[at] ^= 0x15;
  // The page runs from the last marker at or before the byte to the next marker, so another page
  // must follow. Its checksum is in bytes 22 to 25, which count as zero while the sum is taken.
  // The sum is a CRC-32 fed from the highest bit and stored lowest byte first.
  const size_t page = ogg.rfind("OggS", at), end = ogg.find("OggS", at);
  ogg.replace(page + 22, 4, 4, '\0');
  uint32_t sum = 0;
  for (size_t i = page; i < end; ++i) {
    sum ^= uint32_t{static_cast<uint8_t>(ogg[i])} << 24;
    for (int bit = 0; bit < 8; ++bit) sum = sum << 1 ^ (sum >> 31 ? 0x04C11DB7 : 0);
  }
  for (int i = 0; i < 4; ++i) ogg[page + 22 + i] = static_cast<char>(sum >> 8 * i);
  return ogg;
}

TEST(Sound, HeadersThatMakeNoDecoderAreNoSound) {
  const std::string whole = Tone("tone-13s.ogg");
  // The setup header starts with byte 5 and "vorbis", seven bytes in all. The eighth is the
  // codebook count, so the damage starts in the first codebook.
  const size_t codebooks = whole.find("\5vorbis") + 8;
  int undecodable = 0;
  for (size_t at = codebooks; at < codebooks + 60; ++at) {
    const auto ogg = std::make_shared<const std::string>(Damage(whole, at));
    OggStream stream(ogg);
    float** planes = nullptr;
    // Many damaged bytes either stop the stream from opening or still let it decode. Only streams
    // that open and then yield nothing matter here.
    if (!stream.IsOpen() || stream.Read(planes, 1) > 0) continue;
    ++undecodable;
    stream.Seek(50000);
    EXPECT_EQ(AudioClip::FromOgg("damaged", *ogg), nullptr) << at;
  }
  // Without this the test would pass even if every position had been skipped.
  EXPECT_GT(undecodable, 0);
}

TEST(Sound, TimePassesWithoutADevice) {
  AudioMixer mixer;
  AudioDevice device(mixer);
  const auto source = mixer.NewSource(), music = mixer.NewSource();
  mixer.Play(source, Level(0.2f), {});
  mixer.Play(music, Level(0.2f), {.loop = true});
  // Level's clip lasts one second, so 0.9 leaves it playing and 1.1 in all ends it, while the loop
  // goes on.
  device.Step(0.9);
  EXPECT_TRUE(mixer.IsPlaying(source));
  device.Step(0.2);
  EXPECT_FALSE(mixer.IsPlaying(source));
  EXPECT_TRUE(mixer.IsPlaying(music));
}
