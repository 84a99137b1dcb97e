/*
 * Builds a small view of a battle for the lobby: its background, the figures on both sides and the
 * role icons of the crew. Setup decides whether the quest's own teammates or the player's team
 * editor is shown, fills the enemies if asked to, and swaps the background last. The player's team
 * fills its slots over several frames and can change later, so its role icons are not set in
 * Setup; frame reads them from the editor's slots each time. Both ways share isRolePlayQuest,
 * which keeps the two sets of icons from showing together.
 */
#include "features/quests/team/BattlePreviewAtLobby.h"

#include "core/files/FileManager.h"
#include "core/settings/ConfigStringData.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Picture.h"
#include "features/quests/team/UIMember.h"
#include "features/quests/team/UITeamForNormal.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/widgets/RoleIconDisplayer.h"

REGISTER_COMPONENT(BattlePreviewAtLobby);

namespace {
using PointType = BattleMapPoint::PointType;

// Cheap enough to call in every frame: Show runs only when the icon was hidden or the role differs
// from the one it shows.
void ShowRole(RoleIconDisplayer& icon, const CardInformation* card) {
  if (!card) return icon.SetActive(false);
  if (!icon.GetObject().IsActiveSelf() || icon.Role() != card->role) icon.Show(card->role);
}
}  // namespace

void ShowPlace(const std::string& path, Object& root, Ref<Object>& shown, std::string& shownPath) {
  const auto [package, asset] = FileManager::AnalysisPath(path);
  if (path == shownPath || package.empty() || asset.empty()) return;
  // The new place is loaded before the old one is destroyed. If loading fails, the old place and
  // its path stay, so a later call with the same path tries again.
  Object* place = FileManager::OpenUI(package, asset, &root, false);
  if (!place) return;
  if (shown) shown->Destroy();
  shown = place;
  shownPath = path;
  // The layers of a battle's place have panels of their own. Here all lie behind the crew.
  int depth = 0;
  // Pictures are numbered from 0 in the order in which their panels are found, which keeps the
  // layers' order among themselves once the panels are gone.
  for (Panel* panel : place->GetAllInChildren<Panel>(true)) {
    if (auto* layer = panel->GetComponent<Picture>()) layer->SetDepth(depth++);
    panel->GetObject().Remove(*panel);
  }
  place->SetActive(true);
}

void BattlePreviewAtLobby::Setup(std::shared_ptr<const BattleMapInformation> mapInfo,
                                 std::shared_ptr<BattlePlan> plan) {
  isRolePlayQuest = mapInfo->IsRolePlay();
  // The empty list hides all the figures of the quest's own team, as no index finds a card.
  UpdateRolePlayUI(isRolePlayQuest ? mapInfo->GetMembers(PointType::Teammate) : std::vector<int>());
  if (teammate && !isRolePlayQuest) teammate->SetupForQuest(mapInfo, std::move(plan), {});
  SetShown(teammate, !isRolePlayQuest);
  if (needCreateEnemy) ShowEnemies(mapInfo->GetMembers(PointType::Enemy));
  ShowPlace(mapInfo->BG.empty() ? ConfigStringData::GetInstance().GetConfig("4_battle_default_bg")
                                : mapInfo->BG,
            *sceneTransform, sceneObject, lastSceneBG);
}

void BattlePreviewAtLobby::UpdateRolePlayUI(const std::vector<int>& cardIDs) {
  // There may be more icons than figures, and the loop below does not reach those, so all are
  // hidden first.
  for (const auto& icon : rolePlayRoleIconList) icon->SetActive(false);
  for (size_t i = 0; i < rolePlayTeammate.size(); ++i) {
    const auto card = i < cardIDs.size() ? CardData::GetInstance().Find(cardIDs[i]) : nullptr;
    rolePlayTeammate[i]->SetActive(card != nullptr);
    if (card) rolePlayTeammate[i]->Setup_btChar_spine(card, nullptr);
    if (i < rolePlayRoleIconList.size()) ShowRole(*rolePlayRoleIconList[i], card.get());
  }
}

void BattlePreviewAtLobby::ShowEnemies(const std::vector<int>& cardIDs) {
  for (size_t i = 0; i < enemy.size(); ++i) {
    // With 5 slots and 3 ids, slots 3 and 4 are hidden; ids beyond the last slot are not shown.
    if (i < cardIDs.size())
      enemy[i]->Setup(int(i), std::make_shared<Card>("", cardIDs[i], 0, 0, 0, 0));
    enemy[i]->SetActive(i < cardIDs.size());
  }
}

void BattlePreviewAtLobby::frame() {
  for (size_t i = 0; i < teammateRoleIconList.size(); ++i) {
    // Slots that are missing, or belong to the hidden editor of a role play quest, count as empty,
    // so their icons go out.
    const bool hasSlot = teammate && !isRolePlayQuest && i < teammate->targetMembers.size();
    const UIMember* slot = hasSlot ? teammate->targetMembers[i].Get() : nullptr;
    ShowRole(*teammateRoleIconList[i],
             slot && slot->myCard ? slot->card->info_card.get() : nullptr);
  }
}
