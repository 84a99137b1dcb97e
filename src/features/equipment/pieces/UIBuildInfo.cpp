/*
 * Draws one build, made of a prefix, a suffix or both, and the list of builds that a card wears.
 * Both setups of the block store the records and end in RefreshUI, which draws the name, the buffs
 * and the stats, or falls back to RestUI when neither record exists. ShowBuffs and ShowStats also
 * add to buildAbilityCounter, so it has to be reset around them. The list counts how often each
 * build is worn and hands that number to its cells as their state.
 */
#include "features/equipment/pieces/UIBuildInfo.h"

#include <algorithm>

#include "battle/session/overlays/UIBuffInfo.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "features/equipment/pieces/Pieces.h"
#include "lobby/LobbyMode.h"
#include "masterdata/skills/BuffData.h"
#include "ui/framework/lists/TypedList.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(UIBuildInfo);
REGISTER_COMPONENT(UIBuildInfoList);

// ---- One build

void UIBuildInfo::Setup_byID(int buildID, int buildID_suffix, int state,
                             const std::string& hashKey) {
  const BuildData& builds = BuildData::GetInstance();
  Setup_byInfo(builds.GetDataInfo(buildID), builds.GetDataInfo(buildID_suffix), state, hashKey);
}

void UIBuildInfo::Setup_byInfo(Build info, Build info_suffix, int state,
                               const std::string& hashKey) {
  buildInfo_prefix = std::move(info);
  buildInfo_suffix = std::move(info_suffix);
  buildState = state;
  this->hashKey = hashKey;
  RefreshUI();
}

// The prefix comes first when there is one, and RefreshUI takes the icon and the text from the
// first part.
std::vector<UIBuildInfo::Build> UIBuildInfo::Parts() const {
  std::vector<Build> parts{buildInfo_prefix, buildInfo_suffix};
  std::erase(parts, nullptr);
  return parts;
}

void UIBuildInfo::RestUI() {
  buildInfo_prefix = buildInfo_suffix = nullptr;
  if (buildName) buildName->SetText(Caption::Get("x_none"));
  SetText(buildText, "");
  SetShown(build_none, true);
  SetShown(build_have, false);
  SetShown(icon, false);
  // With both builds null these two empty their lists.
  ShowBuffs();
  ShowStats();
  // Has to come last, because ShowStats can raise the counter even without a build.
  buildAbilityCounter = 0;
}

void UIBuildInfo::RefreshUI() {
  const std::vector<Build> parts = Parts();
  if (parts.empty()) return RestUI();
  bool isReached = false;
  int64_t needed = 0;
  for (const Build& part : parts) {
    // One part that has its number is enough for isReached, while needed adds up both. With parts
    // that need 2 and 4 and a state of 2, the build counts as reached and the hint says 6.
    isReached |= buildState >= part->conditionNumber;
    needed += part->conditionNumber;
  }
  // Set to 0 before ShowBuffs and ShowStats add their shares; otherwise each redraw would count on
  // from the last.
  buildAbilityCounter = 0;
  // A state of -1 makes the name active but leaves reachHint to the real comparison.
  ShowName(isReached || buildState == -1);
  if (icon) icon->SetActive(parts.front()->GetSprite(icon.Get()));
  SetText(buildText, parts.front()->GetInfo());
  SetShown(build_none, false);
  SetShown(build_have, true);
  ShowBuffs();
  ShowStats();
  SetText(stateHint, std::to_string(buildState));
  SetText(matchNumber, std::to_string(needed));
  if (conditionHint) {
    conditionHint->SetText(Caption::Get("2_lobby_equip_build_affectHint", std::to_string(needed)));
    conditionHint->SetActive(needed > 0);
  }
  SetShown(reachHint, isReached);
}

void UIBuildInfo::ShowName(bool isActive) {
  if (!buildName) return;
  if (!isSimpleUI) {
    // The full name comes from the pair of ids, with 0 for a missing half.
    return buildName->SetText(BuildData::GetInstance().GetPrefixName(
        buildInfo_prefix ? buildInfo_prefix->id : 0, buildInfo_suffix ? buildInfo_suffix->id : 0));
  }
  std::string text;
  for (const Build& part : Parts()) {
    // Each part gets its own caption with its own needed number, but both share isActive.
    text += Caption::Get(
        isActive ? "2_lobby_character_build_active" : "2_lobby_character_build_inactive",
        {part->GetName(), std::to_string(buildState), std::to_string(part->conditionNumber)});
  }
  buildName->SetText(text);
}

// A buff that both halves have is listed once: {1, 2} and {2, 3} give {1, 2, 3}.
std::vector<int> UIBuildInfo::MergeBuffIDs() const {
  std::vector<int> ids = buildInfo_prefix ? buildInfo_prefix->buffID : std::vector<int>();
  if (!buildInfo_suffix) return ids;
  for (const int id : buildInfo_suffix->buffID) {
    if (std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
  }
  return ids;
}

void UIBuildInfo::ShowBuffs() {
  buffInfos.clear();
  std::string names;
  for (const int id : MergeBuffIDs()) {
    const auto buff = BuffData::GetInstance().GetDataInfo(id);
    // Ids without a record are left out of the names, the list and the counter.
    if (!buff) continue;
    if (buffList)
      names += (names.empty() ? "" : Caption::Get("ability_link_symbol")) + buff->GetName();
    buffInfos.push_back(buff);
  }
  SetText(buffList, names);
  SetShown(buffList, !names.empty());
  if (uiBuffList) uiBuffList->Setup_byInfos(buffInfos);
  buildAbilityCounter += static_cast<int>(buffInfos.size());
}

void UIBuildInfo::ShowStats() {
  if (!extraInfo_uiTable) return;
  AbilityStatus::ForDouble total;
  // Stats that both halves raise are merged first, so that they share one line.
  for (const Build& part : Parts())
    AbilityStatus::MergeAbility(total, part->GetStatus_base(hashKey));
  extraInfo_uiTable->Show<Label>(Pieces::ExtraLines(total),
                                 [](Label& row, const std::string& line) { row.SetText(line); });
  buildAbilityCounter += static_cast<int>(AbilityStatus::Stats().size());
}

void UIBuildInfo::ShowDetail() {
  if (!buildInfo_prefix) return;
  // When no record was found for the buffs, the list gets the bare ids instead.
  buffInfos.empty() ? UIBuffInfoList::OpenList(MergeBuffIDs())
                    : UIBuffInfoList::OpenList(std::nullopt, buffInfos);
}

// ---- Those of a card

void UIBuildInfoList::OpenList(const std::vector<int>& builds, const Infos& infos) {
  // The list is opened on the lobby's screens, so outside the lobby nothing happens.
  if (builds.empty() || !LobbyMode::instance) return;
  auto* list = LobbyMode::instance->Screens().OpenUIByConfig<UIBuildInfoList>("ui_buildList", true);
  if (list) list->Setup(builds, infos);
}

void UIBuildInfoList::Setup(std::vector<int> worn, Infos records) {
  builds = std::move(worn);
  // `builds` keeps its duplicates, as UpdateList counts them.
  infos = records.empty() ? BuildData::GetInstance().GetDataInfos(builds) : std::move(records);
  UpdateList();
}

void UIBuildInfoList::UpdateList() {
  if (!scrollView) return;
  scrollView->Show<UIBuildInfo>(infos, [worn = builds](UIBuildInfo& cell, const auto& info) {
    // With worn ids {7, 7, 9}, the cell of build 7 gets a state of 2 and that of 9 gets 1. The
    // lambda has its own copy of the ids, so it does not depend on this object.
    cell.Setup_byInfo(info, nullptr, static_cast<int>(std::ranges::count(worn, info->id)), {});
  });
}

void UIBuildInfoList::Close() {
  // A list that is no screen of its own is just switched off.
  auto* screen = GetComponent<UIViewFlow>();
  screen ? screen->Close() : SetActive(false);
}
