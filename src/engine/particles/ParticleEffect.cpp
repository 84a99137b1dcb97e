/*
 * Moves particles through time and turns them into meshes. frame cuts the elapsed time into short
 * steps; in each, Advance ages and moves what flies, drops what has outlived its life and lets
 * Spawn add what falls due. AddDrawCalls then rebuilds the mesh of each layer that has particles.
 * `layers_` matches the layers of `data_` index by index, so whatever changes `data_` has to be
 * followed by Restart.
 */
#include "engine/particles/ParticleEffect.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/graphics/Texture.h"
#include "engine/loop/Quality.h"
#include "engine/loop/Time.h"

REGISTER_COMPONENT(ParticleEffect);

namespace {

constexpr float kRadians = std::numbers::pi_v<float> / 180;
// However badly an effect is written, the frame must go on.
constexpr size_t kMostParticles = 2000;
// Flight is followed in steps no longer than this, so that hitches do not change its path.
constexpr float kLongestStep = 0.05f;

Color Mix(const Color& a, const Color& b, float t) {
  return {std::lerp(a.r, b.r, t), std::lerp(a.g, b.g, t), std::lerp(a.b, b.b, t),
          std::lerp(a.a, b.a, t)};
}
float Mix(float a, float b, float t) { return std::lerp(a, b, t); }

// Where `share` of a life stands among values that are spread evenly over it.
template <typename T>
T At(const std::vector<T>& values, float share) {
  // Three values and a share of 0.75 give the place 1.5, halfway between the second and the third.
  // The list must not be empty, since size() - 1 would wrap around; ParticleData::FromAsset sees
  // to that for loaded effects.
  float place = std::clamp(share, 0.f, 1.f) * static_cast<float>(values.size() - 1);
  size_t index = std::min(static_cast<size_t>(place), values.size() - 1);
  size_t next = std::min(index + 1, values.size() - 1);
  return Mix(values[index], values[next], place - static_cast<float>(index));
}

}  // namespace

void ParticleEffect::SetData(std::shared_ptr<ParticleData> data) {
  data_ = std::move(data);
  Restart();
}

void ParticleEffect::Restart() {
  layers_.clear();
  time_ = 0;
  isStopped_ = false;
  if (!data_) return;
  for (size_t i = 0; i < data_->layers.size(); ++i) layers_.push_back(std::make_unique<Layer>());
  while (time_ < data_->warm) Advance(kLongestStep);
}

bool ParticleEffect::IsDone() const {
  if (!data_) return true;
  bool isOver = isStopped_ || (!data_->loop && time_ >= data_->duration);
  return isOver &&
         std::ranges::all_of(layers_, [](auto& layer) { return layer->particles.empty(); });
}

void ParticleEffect::enabled() { Restart(); }

void ParticleEffect::frame() {
  // Of a hitch longer than a second the rest is dropped. 0.12 seconds become steps of 0.05, 0.05
  // and 0.02.
  float left = std::min(Time::Delta() * timeScale, 1.f);
  while (data_ && left > 0) {
    float step = std::min(left, kLongestStep);
    Advance(step);
    left -= step;
  }
}

void ParticleEffect::Advance(float seconds) {
  for (size_t i = 0; i < layers_.size(); ++i) {
    const ParticleLayer& data = data_->layers[i];
    std::vector<Particle>& particles = layers_[i]->particles;
    // The exponential slows by the same amount however the time is cut: the factors of two steps
    // of 0.05 multiply to that of one step of 0.1.
    float slower = std::exp(-data.drag * seconds);
    for (Particle& particle : particles) {
      particle.age += seconds;
      particle.way = particle.way * slower + data.pull * seconds;
      particle.at = particle.at + particle.way * seconds;
      particle.turn += particle.spin * seconds;
    }
    std::erase_if(particles,
                  [](const Particle& particle) { return particle.age >= particle.life; });
    // Comes after the movement, so that a new particle is not moved by the step in which it
    // begins.
    if (!isStopped_) Spawn(data, *layers_[i], time_, time_ + seconds);
  }
  time_ += seconds;
}

// What begins after `from` up to `to`, in the rounds of the effect.
void ParticleEffect::Spawn(const ParticleLayer& data, Layer& layer, float from, float to) {
  float round = data_->loop ? std::floor(from / data_->duration) * data_->duration : 0;
  // The start of a step is left out and its end included, so that two neighbouring steps do not
  // both claim one moment. Time zero has no step before it and is let in separately.
  auto isDue = [&](float time) { return time <= to && (time > from || (time == 0 && from == 0)); };
  const bool isThinned = Quality::Current().level == Quality::kLow;
  int count = 0;
  // A step may cross into the next round. With rounds of 1 second, a step from 0.98 to 1.03 begins
  // in the first round, yet the burst due at 1.0 belongs to the second.
  for (float start : {round, round + data_->duration}) {
    // Half a burst is rounded up, so that a single particle still appears.
    if (isDue(start + data.delay)) count += isThinned ? (data.burst + 1) / 2 : data.burst;
    if (!data_->loop) break;
  }
  const float rate = isThinned ? data.rate / 2 : data.rate;
  if (data_->loop || from < data_->duration) layer.due += rate * (to - from);
  // At 30 per second a step of 0.05 adds 1.5: one particle starts and 0.5 is saved, so the next
  // step starts two.
  count += static_cast<int>(layer.due);
  layer.due -= std::floor(layer.due);
  // This can go below zero, and then the loop below adds none. Particles held back here are lost,
  // not postponed, as `due` has already been lowered.
  if (maxParticles >= 0) count = std::min(count, maxParticles - int(layer.particles.size()));
  for (int i = 0; i < count && layer.particles.size() < kMostParticles; ++i) Add(data, layer);
}

void ParticleEffect::Add(const ParticleLayer& data, Layer& layer) {
  Random& random = Random::Shared();
  Particle particle;
  particle.at =
      data.at + Vec2{data.area.x * (random.Value() - 0.5f), data.area.y * (random.Value() - 0.5f)};
  float direction = data.direction.Pick(random) * kRadians;
  particle.way = Vec2{std::cos(direction), std::sin(direction)} * data.speed.Pick(random);
  // FillMesh divides by the life, so it must stay above zero.
  particle.life = std::max(data.life.Pick(random), 0.01f);
  particle.size = data.size.Pick(random);
  particle.turn = data.turn.Pick(random);
  particle.spin = data.spin.Pick(random);
  layer.particles.push_back(particle);
}

void ParticleEffect::AddDrawCalls(std::vector<DrawCall>& calls) {
  for (size_t i = 0; i < layers_.size(); ++i) {
    const ParticleLayer& data = data_->layers[i];
    Layer& layer = *layers_[i];
    if (layer.particles.empty()) continue;
    FillMesh(data, layer);
    DrawCall call;
    // The call points into the layer, so it is good only until Restart clears the layers.
    call.mesh = &layer.mesh;
    call.texture = (data.picture ? data.picture : Texture::White()).get();
    call.count = static_cast<uint32_t>(layer.mesh.vertices.size());
    call.tint = color;
    call.glowing = data.glowing;
    call.loose = true;
    calls.push_back(call);
  }
}

void ParticleEffect::FillMesh(const ParticleLayer& data, Layer& layer) const {
  Vec2 picture = data.picture ? data.picture->Size() : Vec2{1, 1};
  // A picture of 64 by 32 gives halves of 0.5 and 0.25, so that its longer side comes out exactly
  // `size` units long.
  Vec2 half = picture * (0.5f / std::max(picture.x, picture.y));
  layer.mesh.vertices.clear();
  for (const Particle& particle : layer.particles) {
    float share = particle.age / particle.life;
    float size = particle.size * At(data.sizes, share);
    uint32_t packed = At(data.colors, share).Packed();
    float angle = particle.turn * kRadians;
    if (data.along) angle += std::atan2(particle.way.y, particle.way.x);
    Vec2 x = Vec2{std::cos(angle), std::sin(angle)} * (half.x * size);
    Vec2 y = Vec2{-std::sin(angle), std::cos(angle)} * (half.y * size);
    layer.mesh.vertices.push_back({particle.at - x - y, {0, 1}, packed});
    layer.mesh.vertices.push_back({particle.at + x - y, {1, 1}, packed});
    layer.mesh.vertices.push_back({particle.at + x + y, {1, 0}, packed});
    layer.mesh.vertices.push_back({particle.at - x + y, {0, 0}, packed});
  }
  layer.mesh.Changed(0, layer.mesh.vertices.size());
}
