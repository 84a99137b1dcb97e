/*
 * Reads an effect from JSON and brings its values into the ranges that ParticleEffect counts on;
 * unreadable data is logged and gives null.
 */
#include "engine/particles/ParticleData.h"

#include <algorithm>

#include "engine/Log.h"

std::shared_ptr<ParticleData> ParticleData::FromAsset(AssetBytes bytes) {
  auto data = std::make_shared<ParticleData>();
  std::string problems;
  if (!ReadJson(std::move(bytes.data), *data, &problems)) {
    LogWarning("Unreadable effect: " + bytes.path + ": " + problems);
    return nullptr;
  }
  // ParticleEffect::Spawn divides by the duration, so it must not be zero.
  data->duration = std::max(data->duration, 0.05f);
  // Restart plays this time through at once in steps of 0.05 seconds, so 20 seconds already mean
  // about 400 steps.
  data->warm = std::clamp(data->warm, 0.f, 20.f);
  for (ParticleLayer& layer : data->layers) {
    if (layer.sizes.empty()) layer.sizes = {1};
    if (layer.colors.empty()) layer.colors = {Color()};
  }
  return data;
}
