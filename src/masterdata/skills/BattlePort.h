// What the skill and buff tables ask of the battle's arithmetic, which stands above them. The
// battle rules fill it in at start; a test fills in what it needs. Until then a skill has no power.
#pragma once

#include <functional>
#include <optional>
#include <string_view>

struct SkillBase;

struct BattlePort {
  static BattlePort& Current();

  std::function<double()> damageP = [] { return 0.0; };
  using Damage =
      std::function<int(double attack, const SkillBase& skill, int enhance, double skillPowerRate)>;
  Damage damageAD = [](double, const SkillBase&, int, double) { return 0; };
  Damage damageAP = [](double, const SkillBase&, int, double) { return 0; };
  std::function<double(double mag, double powerAP, int level, double skillPowerRate)> heal =
      [](double, double, int, double) { return 0.0; };
  std::function<double(double attack, double rate, int level)> shield = [](double, double, int) {
    return 0.0;
  };
  // Draws from the generator that every client of a battle shares.
  std::function<double(double min, double max)> randomRange = [](double min, double) {
    return min;
  };

  // The quests, as a JSON list, that the server has sent for the battle being set up. They take the
  // place of the area's own.
  struct OverwriteMap {
    int areaID;
    std::string_view mapData;
  };
  std::function<std::optional<OverwriteMap>()> overwriteMap = [] {
    return std::optional<OverwriteMap>();
  };
};
