/*
 * Plays each named animation on the track with the same index, so one index serves the names, the
 * weights and the kept tracks alike. New animations go through the same setup as the first ones.
 */
#include "ui/display/character/MultiSpineBlend.h"

#include <algorithm>

#include "engine/figures/Figure.h"

REGISTER_COMPONENT(MultiSpineBlend);

void MultiSpineBlend::started() {
  auto* figure = GetComponent<Figure>();
  if (weights.size() != animationNames.size()) weights.assign(animationNames.size(), 1);
  // Entries start as null, so an animation that the figure lacks keeps its index and SetWeight
  // passes over it.
  trackEntries_.assign(animationNames.size(), nullptr);
  for (size_t i = 0; i < animationNames.size(); ++i) {
    if (!figure || !figure->HasAnimation(animationNames[i])) continue;
    auto track = figure->Player()->Play(static_cast<int>(i), animationNames[i], loop);
    track->mixDuration = mixDuration;
    track->timeScale = timeScale;
    trackEntries_[i] = track;
    SetWeight(static_cast<int>(i), weights[i]);
  }
}

void MultiSpineBlend::SetWeight(int index, float alpha) {
  // Also false for any index before started() has filled the list.
  bool isThere = index >= 0 && index < static_cast<int>(trackEntries_.size());
  FigureTrack* track = isThere ? trackEntries_[static_cast<size_t>(index)].get() : nullptr;
  if (track) track->alpha = std::clamp(alpha, 0.f, 1.f);
}

void MultiSpineBlend::ReplaceAnimations(std::vector<std::string> names,
                                        std::vector<float> newWeights) {
  animationNames = std::move(names);
  weights = std::move(newWeights);
  started();
}
