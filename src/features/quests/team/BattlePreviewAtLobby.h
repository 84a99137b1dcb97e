// The crew in the quest's place, inside the preparation: the player's team or the one that the
// quest brings, each under the sign of her role. Set it up again when the team has changed.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class MyUnitSprite;
class RoleIconDisplayer;
class UITeamForNormal;
class UITemplateCard;
struct BattleMapInformation;
struct BattlePlan;

// Puts the template of that path below `root`, in place of `shown`. One that is there already, or
// cannot be loaded, changes nothing.
void ShowPlace(const std::string& path, Object& root, Ref<Object>& shown, std::string& shownPath);

class BattlePreviewAtLobby : public Component {
 public:
  void Setup(std::shared_ptr<const BattleMapInformation> mapInfo, std::shared_ptr<BattlePlan> plan);

  void frame() override;

 private:
  void UpdateRolePlayUI(const std::vector<int>& cardIDs);
  void ShowEnemies(const std::vector<int>& cardIDs);

  Ref<Object> sceneTransform;
  Ref<UITeamForNormal> teammate;
  std::vector<Ref<MyUnitSprite>> rolePlayTeammate;
  std::vector<Ref<RoleIconDisplayer>> teammateRoleIconList, rolePlayRoleIconList;
  bool needCreateEnemy = false;
  std::vector<Ref<UITemplateCard>> enemy;

  bool isRolePlayQuest = false;
  std::string lastSceneBG;
  Ref<Object> sceneObject;

  FIELDS(BattlePreviewAtLobby, Component, sceneTransform, teammate, rolePlayTeammate,
         teammateRoleIconList, rolePlayRoleIconList, needCreateEnemy, enemy)
};
