// What the tables of skills and of skill effects have in common.
#pragma once

#include <memory>
#include <vector>

#include "masterdata/Table.h"
#include "masterdata/skills/SkillBase.h"

template <typename Record>
class SkillTable : public Table<Record> {
 public:
  using Table<Record>::Table;

  // Never none, so that a battle can go on: what is missing is one plain hit on one opponent.
  RecordPtr<Record> GetDataInfo(int id) const {
    if (RecordPtr<Record> found = this->Find(id)) return found;
    auto standIn = std::make_shared<Record>();
    standIn->StandInFor(id);
    return standIn;
  }

  // Those that a guild can learn.
  std::vector<RecordPtr<Record>> GetGuildSkills() const {
    return this->FindAll([](const Record& skill) { return skill.IsGuildSkill(); });
  }
};
