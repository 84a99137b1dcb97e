// Particles around an object: a burst that ends by itself, or a loop. It begins anew whenever its
// object is shown.
#pragma once

#include <memory>
#include <vector>

#include "engine/graphics/Mesh.h"
#include "engine/packages/AssetField.h"
#include "engine/particles/ParticleData.h"
#include "engine/widgets/Renderer.h"

class ParticleEffect : public Renderer {
 public:
  void SetData(std::shared_ptr<ParticleData> data);
  const std::shared_ptr<ParticleData>& Data() const { return data_; }

  // From the beginning, without what is still in the air.
  void Restart();
  // Nothing new starts; what flies flies on.
  void Stop() { isStopped_ = true; }
  // Whether there is nothing left to come or to see.
  bool IsDone() const;

  float timeScale = 1;
  // Multiplies the colours of all particles.
  ::Color color;
  // No layer starts more while it has so many in the air; below 0: as many as fit.
  int maxParticles = -1;

  void enabled() override;
  void frame() override;
  void AddDrawCalls(std::vector<DrawCall>& calls) override;

 private:
  struct Particle {
    Vec2 at, way;
    float age = 0, life = 1, size = 0, turn = 0, spin = 0;
  };
  struct Layer {
    std::vector<Particle> particles;
    // Parts of a particle that the stream has saved up.
    float due = 0;
    Mesh mesh;
  };
  void Advance(float seconds);
  void Spawn(const ParticleLayer& data, Layer& layer, float from, float to);
  static void Add(const ParticleLayer& data, Layer& layer);
  void FillMesh(const ParticleLayer& data, Layer& layer) const;

  std::shared_ptr<ParticleData> data_;
  std::vector<std::unique_ptr<Layer>> layers_;
  float time_ = 0;
  bool isStopped_ = false;

  FIELDS(ParticleEffect, Renderer, data_, timeScale, color)
  OPERATIONS(ParticleEffect, Restart, Stop)
};
