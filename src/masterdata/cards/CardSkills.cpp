// Which skills a card has, and what its next steps ask for.
#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/skills/SkillData.h"

int CardInformation::GetSkill1LimitBonusID(int skillID, int limit) {
  // The bonus starts above LimitBonusValue, not at it. A skill whose bonusSkillID is below 1 has
  // no stronger form and keeps its own ID.
  if (limit <= LimitBonusValue) return skillID;
  int bonusID = SkillData::GetInstance().GetDataInfo(skillID)->bonusSkillID;
  return bonusID >= 1 ? bonusID : skillID;
}

int CardInformation::GetSkill1(int limit) const {
  // The list goes before the single field: skill1 counts only for cards whose skills list is
  // empty.
  return GetSkill1LimitBonusID(skills.empty() ? skill1 : skills.front(), limit);
}
int CardInformation::GetUltimateSkill(int limit) const {
  return GetSkill1LimitBonusID(ultimate, limit);
}
int CardInformation::GetPassiveSkill(int limit) const {
  return GetSkill1LimitBonusID(pskill, limit);
}

// The ultimate is compared in the form it has at this limit, so pass the ID that is in use there.
// Other skills are matched by position: with skills {10, 11, 12} and awakenSkills {20, 21}, 11
// gives 21, while 12 and unknown IDs give -1.
int CardInformation::GetAwakenSkill(int skillID, int limit) const {
  if (skillID == GetUltimateSkill(limit)) return awakenUltimate;
  size_t place = std::find(skills.begin(), skills.end(), skillID) - skills.begin();
  return place < skills.size() && place < awakenSkills.size() ? awakenSkills[place] : -1;
}

std::vector<CardSkillLimited> CardInformation::GetAllSkill(int limit) const {
  std::vector<CardSkillLimited> all;
  auto add = [&all](int skillID, int learnBreak = 0) {
    if (skillID > 0) all.push_back({.learnBreak = learnBreak, .id = skillID});
  };
  for (int skillID : skills) all.push_back({.id = skillID});
  for (int skillID : {classSkill, counterSkill, comboSkill}) add(skillID);
  add(GetUltimateSkill(limit));
  int learnBreak = 0;
  for (int skillID :
       {breakSkill1, breakSkill2, breakSkill3, breakSkill4, breakSkill5, breakSkill6}) {
    // The count rises for empty slots too, so a card with only breakSkill3 learns it at break 3.
    add(skillID, ++learnBreak);
  }
  // Tests the plain ID first, so that no bonus is looked up for a card without a passive skill.
  if (pskill > 0) add(GetPassiveSkill(limit));
  return all;
}

std::optional<std::vector<Stuff>> CardInformation::GetLimitBreakRequire(int _limit) const {
  // The empty braces make an empty optional, not an empty list: there is no further step, which
  // callers can tell from a step that costs nothing. Here `limit` is the card's highest and
  // `_limit` the present one.
  if (_limit >= limit || refineType_limitBreak < 0) return {};
  return RefineData::GetInstance().GetRefineRequire(*this, refineType_limitBreak, _limit);
}

std::optional<std::vector<Stuff>> CardInformation::GetRareUpRequire(int _rare) const {
  if (_rare >= RareMax() || refineType_rareUp < 0) return {};
  return RefineData::GetInstance().GetRefineRequire(*this, refineType_rareUp, _rare);
}

std::vector<Stuff> CardInformation::GetAwakenRequire(std::string_view kind) const {
  // Every kind but "awaken_sp" takes the ordinary recipe, and both are asked for at level 0, as
  // awakening has no further levels here.
  int type = kind == "awaken_sp" ? awakenSPRefineType : awakenRefineType;
  return RefineData::GetInstance().GetRefineRequire(*this, type, 0);
}

int CardInformation::GetKizunaMax() const {
  // A value below 1 means that the card has none of its own and follows the general setting.
  return kizunaMax >= 1 ? kizunaMax : ConfigIntData::GetInstance().GetConfig("kizuna_max");
}

int CardInformation::GetKizunaCurve() const {
  return kizunaCurve >= 1 ? kizunaCurve : ConfigIntData::GetInstance().GetConfig("kizuna_curve");
}
