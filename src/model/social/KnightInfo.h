// A guild: the player's own, that of another player, or one of the guild finder's lists.
#pragma once

#include <string>
#include <vector>

#include "engine/values/Fields.h"

struct KnightInfo {
  // How it takes in members.
  struct Recruit {
    // `None` and `Max` are no settings.
    enum class Mode { None = -1, Auto = 0, Manully = 1, Max = 2 };
    enum class Policy { None = -1, Free = 0, Fun = 1, Normal = 2, Seriously = 3, Max = 4 };

    friend bool operator==(const Recruit&, const Recruit&) = default;

    std::string message;
    bool isOpening = true;
    Mode mode = Mode::Auto;
    Policy policy = Policy::Free;
    FIELDS(Recruit, void, message, isOpening, mode, policy)
  };
  // The emblem.
  struct Flag {
    friend bool operator==(const Flag&, const Flag&) = default;

    int iconID = 0, iconColor = 0;
    int backgroundID = 0, backgroundColor = 0;
    FIELDS(Flag, void, iconID, iconColor, backgroundID, backgroundColor)
  };

  int contribution() const { return contribution_; }
  // Also finds the level that it gives.
  void SetContribution(int contribution);
  int level() const { return level_; }
  // How far the present level has come, and how much of it there is.
  int nowLevelContribution() const { return nowLevelContribution_; }
  int nextLevelContribution() const { return nextLevelContribution_; }

  // Each level gives a point, each entry of `knightSkills` has spent one. A `usedPoint` below 0
  // stands for those.
  int GetRestKnightPoint(int usedPoint = -1) const;
  bool IsLearnedKnightSkill(int id) const { return GetKnightSkillLevel(id) > 0; }
  int GetKnightSkillLevel(int id) const;

  std::string knightUID;
  std::string name;
  std::string presidentName;
  int memberCount = 0;
  int rank = 0;
  Recruit recruitment;
  Flag flag;
  std::string bulletinBoard;
  // Learned skills, each as often as it was learned.
  std::vector<int> knightSkills;

 private:
  int contribution_ = 0;
  int level_ = 0;
  int nowLevelContribution_ = 0;
  int nextLevelContribution_ = 0;
  FIELDS(KnightInfo, void, knightUID, name, presidentName, memberCount, rank, recruitment, flag,
         bulletinBoard, (contribution, contribution, SetContribution), knightSkills)
};
