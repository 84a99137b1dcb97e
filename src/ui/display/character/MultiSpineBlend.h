// Plays several animations of a figure at once, each with a weight of its own.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class FigureTrack;

class MultiSpineBlend : public Component {
 public:
  // From 0 to 1.
  void SetWeight(int index, float alpha);
  void ReplaceAnimations(std::vector<std::string> names, std::vector<float> newWeights);

  std::vector<std::string> animationNames;
  // One for each; all count fully when there is another number of them.
  std::vector<float> weights;
  bool loop = true;
  // In seconds.
  float mixDuration = 0.2f;
  float timeScale = 1;

  void started() override;

 private:
  // Null where nothing plays.
  std::vector<std::shared_ptr<FigureTrack>> trackEntries_;

  FIELDS(MultiSpineBlend, Component, animationNames, weights, loop, mixDuration, timeScale)
};
