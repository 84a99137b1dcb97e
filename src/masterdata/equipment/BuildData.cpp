/*
 * Works out the stats that affixes give a piece and writes the affixes' names into labels.
 * GetStatus finds both affixes of a piece and adds up GetStatus_base of each, which asks
 * BuildRandom for every stat. The rolls are seeded from the piece's instance id, so the same piece
 * gets the same stats at each call and nothing has to be saved. On the display side, both label
 * setters end in GetPrefixName when there is a piece to show.
 */
#include "masterdata/equipment/BuildData.h"

#include <algorithm>

#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "core/texts/ReplaceAll.h"
#include "engine/widgets/Label.h"
#include "masterdata/equipment/SeededRoll.h"
#include "masterdata/equipment/VariedStat.h"
#include "masterdata/items/Asset.h"
#include "masterdata/skills/AttributeKey.h"

REGISTER_TABLE(BuildData, "Build.json");

namespace {

// Which of the rolls of a piece is this stat's. Stats that are not in the list share one.
int PositionOf(std::string_view ability) {
  // The position goes into the seed, so reordering this list or inserting into it changes the
  // stats of existing pieces.
  const auto& stats = ProjectConfig::ABILITY_INDEX();
  auto found = std::ranges::find(stats, ability);
  return found == stats.end() ? -1 : static_cast<int>(found - stats.begin());
}

std::string AsAffix(const std::string& text) { return Caption::Get("2_lobby_build_hasTag", text); }

}  // namespace

AbilityStatus::ForDouble BuildInformation::GetStatus_base(std::string_view hashKey) const {
  AbilityStatus::ForDouble status;
  for (const AbilityStatus::Stat& stat : AbilityStatus::Stats()) {
    // Each stat makes its own roll from its own seed, so the order of this loop does not affect
    // the rolls.
    status.*stat.real = BuildRandom(stat.name, hashKey, stat.Of(*this), !stat.IsRate());
  }
  return status;
}

double BuildInformation::BuildRandom(std::string_view ability, std::string_view hashKey,
                                     double origValue, bool isInt) const {
  if (ability.empty() || hashKey.empty() || grade < 0) return 0;
  // A stat that the affix does not have stays 0, and grade 0 skips the roll.
  if (grade == 0 || origValue == 0) return origValue;
  // The sum is unsigned so that it may wrap around. Stats outside the list add -1, which makes
  // them share a seed.
  auto seed = static_cast<uint32_t>(SeededRoll::HashOf(hashKey)) + PositionOf(ability);
  int roll = SeededRoll(static_cast<int32_t>(seed)).Draw(grade);
  // The highest roll keeps the written value.
  return VariedStat("build_random_config_", ability, origValue, roll - (grade - 1), grade, isInt);
}

RecordPtr<BuildInformation> BuildData::GetDataInfo(int id) const {
  return id > 0 ? Table::GetDataInfo(id) : nullptr;
}

AbilityStatus::ForDouble BuildData::GetStatus(const Asset& equip) const {
  AbilityStatus::ForDouble status;
  // The ids are looked up together and each record comes once, so a piece with the same affix in
  // both places counts it once. Two different affixes of equal grade draw the same roll for the
  // same stat, because the seed knows only the piece and the stat.
  for (const auto& build :
       GetDataInfos({equip.GetAttribute(AttributeKey::Equip::buildID),
                     equip.GetAttribute(AttributeKey::Equip::buildID_suffix)})) {
    AbilityStatus::MergeAbility(status, build->GetStatus_base(equip.assetID));
  }
  return status;
}

std::string BuildData::GetPrefixName(int buildID, int buildID_suffix) const {
  // The caption is a pattern: {0} and {1} take the two names, and {2} takes the joining text,
  // which is there only when both ids are at least 1.
  std::string text = Caption::Get("2_lobby_build_prefix_combine");
  auto fill = [&](std::string_view place, int id) {
    // The place of a build that is missing stays to be seen.
    if (id < 1) {
      text = ReplaceAll(text, place, "");
    } else if (auto build = GetDataInfo(id)) {
      text = ReplaceAll(text, place, build->GetName());
    }
  };
  fill("{0}", buildID);
  fill("{1}", buildID_suffix);
  bool hasBoth = buildID >= 1 && buildID_suffix >= 1;
  text = ReplaceAll(text, "{2}", hasBoth ? Caption::Get("2_lobby_build_prefix_combine_tag") : "");
  return text.empty() ? text : AsAffix(text);
}

bool BuildData::SetPrefixName_byID(Label* origName, Label* prefixLabel, int buildID,
                                   int buildID_suffix, bool zeroIsRandom) const {
  if (!prefixLabel) return false;
  if (origName && HasBuildID(buildID, buildID_suffix, zeroIsRandom)) {
    // This wraps the text that the label holds now, so the plain name has to be set before each
    // call.
    origName->SetText(AsAffix(origName->Text()));
  }
  std::string name = GetPrefixName(buildID, buildID_suffix);
  prefixLabel->SetText(name.empty() ? "" : AsAffix(name));
  prefixLabel->SetActive(!name.empty());
  return !name.empty();
}

bool BuildData::SetPrefixName_byAsset(Label* origName, Label* prefixLabel,
                                      const Asset* equip) const {
  if (!prefixLabel) return false;
  if (equip) {
    return SetPrefixName_byID(origName, prefixLabel,
                              equip->GetAttribute(AttributeKey::Equip::buildID),
                              equip->GetAttribute(AttributeKey::Equip::buildID_suffix));
  }
  // Without a piece the affix label is emptied and hidden, while the name label is left alone.
  prefixLabel->SetText("");
  prefixLabel->SetActive(false);
  return false;
}

bool BuildData::HasBuildID(int buildID, int buildID_suffix, bool zeroIsRandom) {
  // An id of 0 counts only when it stands for an affix still to be drawn; a negative id never
  // counts. So 0 and -1 give true with zeroIsRandom and false without.
  int least = zeroIsRandom ? 0 : 1;
  return buildID >= least || buildID_suffix >= least;
}
