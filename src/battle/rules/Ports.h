// What the battle rules ask of the folders above them. Until someone fills it in (see core/Port.h)
// nobody speaks.
#pragma once

#include <functional>
#include <memory>
#include <string>

class AudioClip;

struct BattleRulesPorts {
  static BattleRulesPorts& Current();

  // The sound of that package and name, from those that the battle has loaded.
  std::function<std::shared_ptr<AudioClip>(const std::string& bundleName,
                                           const std::string& assetID)>
      findClip = [](const std::string&, const std::string&) { return nullptr; };
};
