#include "masterdata/skills/SkillData.h"

#include <algorithm>
#include <map>

#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/skills/AttributeKey.h"
#include "masterdata/skills/SkillEffectData.h"

REGISTER_TABLE(SkillData, "Skill.json");

std::shared_ptr<const SkillBase> SkillInformation::GetSibling(int id) const {
  return SkillData::GetInstance().GetDataInfo(id);
}

const std::vector<int>& SkillInformation::Effects() const {
  // `effects` is mutable so that this const getter can fill it; the returned list is never empty.
  if (effects.empty()) effects.push_back(id);
  return effects;
}

bool SkillInformation::IsSpecialMoveSkill() const {
  return std::ranges::any_of(effects, [](int effect) {
    return SkillEffectData::GetInstance().GetDataInfo(effect)->specialMoveSpeed >= 1;
  });
}

std::string SkillInformation::GetEffectInfo(double atk, double mag, int enhance,
                                            double skillPowerRate, int limitBreak) const {
  std::string text;
  for (int effect : effects) {
    text += SkillEffectData::GetInstance().GetDataInfo(effect)->GetInfo(atk, mag, enhance,
                                                                        skillPowerRate, limitBreak);
  }
  return text;
}

std::vector<Stuff> SkillInformation::GetAwakenRequire(const Card* card,
                                                      std::string& failedReason) const {
  // Set before the checks so that each early return carries a caption; only an already awakened
  // skill replaces it, and success clears it.
  failedReason = "2_lobby_enhance_cant_find_refineType";
  if (!card || awakenRefineType <= 0) return {};
  if (card->GetAttribute(AttributeKey::Card::awakenSkill + std::to_string(id)) > 0) {
    failedReason = "2_lobby_enhance_skill_alreadyAwaken";
    return {};
  }
  auto cardInfo = CardData::GetInstance().GetDataInfo(card->id);
  if (!cardInfo || cardInfo->GetAwakenSkill(id, card->limit) <= 0) return {};

  // The materials are the card's own.
  std::map<int, int> materials{{1, cardInfo->id_extraRequire1}};
  auto require =
      RefineData::GetInstance().GetRefineRequire(*this, awakenRefineType, 0, {}, &materials);
  failedReason = require.empty() ? "2_lobby_enhance_refine_require_empty" : "";
  return require;
}

bool SkillInformation::CanAwaken(int skillLevel, const Card* card, bool& notEnough,
                                 std::vector<Stuff>& require) const {
  notEnough = false;
  require.clear();
  // The level has to exceed the maximum: if that is 10, level 10 is refused and level 11 goes on.
  if (skillLevel <= GetEnhanceMax(false, false)) return false;
  std::string failedReason;
  require = GetAwakenRequire(card, failedReason);
  notEnough = !HasAll(require);
  return !require.empty();
}
