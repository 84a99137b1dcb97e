// What an effect is made of, as people write it: one or more layers of particles, each a burst, a
// steady stream or both. All members have a use when left out; see content/README.md.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/graphics/Texture.h"
#include "engine/packages/AssetField.h"
#include "engine/values/Random.h"
#include "engine/values/VectorFields.h"

// Written as one number, or as [from, to]: each particle gets one in between.
struct ParticleRange {
  float from = 0, to = 0;
  float Pick(Random& random) const { return random.Range(from, to); }
};

template <>
struct ValueTraits<ParticleRange> {
  static bool Read(ParticleRange& range, JsonCursor& json) {
    if (json.Read(range.from)) return range.to = range.from, true;
    std::array<float, 2> ends{range.from, range.to};
    if (!ValueTraits<std::array<float, 2>>::Read(ends, json)) return false;
    range = {ends[0], ends[1]};
    return true;
  }
  static void Write(const ParticleRange& range, std::string& json) {
    ValueTraits<std::array<float, 2>>::Write({range.from, range.to}, json);
  }
};

struct ParticleLayer {
  std::shared_ptr<Texture> picture;
  // How many start together, after `delay` seconds, and how many follow each second.
  int burst = 0;
  float rate = 0;
  float delay = 0;
  // Where they start: anywhere in a rectangle around `at`.
  Vec2 at, area;
  // Seconds that each one lasts.
  ParticleRange life{1, 1};
  // Units per second, and where to: 0 is right, 90 up.
  ParticleRange speed;
  ParticleRange direction{0, 360};
  // Change of speed per second, and the share of it that the air takes in a second.
  Vec2 pull;
  float drag = 0;
  // Length of the picture's longer side. `sizes` are shares of it and `colors` what the picture is
  // multiplied with, both spread evenly over a particle's life.
  ParticleRange size{32, 32};
  std::vector<float> sizes{1};
  std::vector<Color> colors{Color()};
  // Degrees at the start, and degrees per second.
  ParticleRange turn, spin;
  // Turned the way they fly.
  bool along = false;
  // Adds light instead of covering what is below.
  bool glowing = false;

  FIELDS(ParticleLayer, void, picture, burst, rate, delay, at, area, life, speed, direction, pull,
         drag, size, sizes, colors, turn, spin, along, glowing)
};

struct ParticleData {
  // How long one round takes: in it, streams flow and bursts go off once.
  float duration = 1;
  bool loop = false;
  // Seconds that it has been going on when it is first seen.
  float warm = 0;
  std::vector<ParticleLayer> layers;

  static constexpr AssetKind kAssetKind = AssetKind::Effect;
  static std::shared_ptr<ParticleData> FromAsset(AssetBytes bytes);

  FIELDS(ParticleData, void, duration, loop, warm, layers)
};
