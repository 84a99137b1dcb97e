// A plain display for a lane battle, which lies on a canvas of any size and takes its icons from
// packages of single pictures. No battle drives it; the workshop shows it.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/session/hud/OverheadBars.h"
#include "engine/values/Color.h"
#include "engine/values/VectorFields.h"

class Button;
class Camera;
class Label;
class Picture;
class PopUpLabel;

namespace RBattleSystem::Data {
struct BattleData;
}

namespace RBattleSystem::Client {

class PopUpTextPool;
class UIBattleUnitController;

class BattleUISystem : public Component {
 public:
  using IndexCallback = std::function<void(int index)>;

  void SetBattleDataRef(std::shared_ptr<const Data::BattleData> battleData);
  void SetupUIForUnit(const ShownUnit& unit, IndexCallback useUltimate);
  void SetupPlayerSkillListUI(const std::vector<int>& skillIDs, IndexCallback select);
  void SetupWorldSpaceHPBar(const ShownUnit& unit, Object& head);
  void PlayerSkillButtonSelectCallback(int index);

  void CountdownUpdateCallback(float secondsLeft);
  void SetHideWorldSpaceHPBar(bool hide) { hpBarObjs.SetHidden(hide); }
  void PopDamageText(Vec3 position, int number, int colorIndex);
  void PopSkillText(Vec3 position, const std::string& text);
  void ShowUltText(const std::string& text);
  void HideUltText();
  void HandleBuffStart(const ShownUnit& unit, int buffID);
  void HandleBuffEnd(const ShownUnit& unit, int buffID);
  void Shutdown();

  void created() override;

 private:
  using UnitWidget = UIBattleUnitController;

  // Null, and an error, when she has none.
  UnitWidget* WidgetOf(const ObservableBattleUnitData& unit) const;
  Vec2 OnCanvas(Vec3 world, float lift);

  Ref<Object> canvas;
  // Takes all touches after Shutdown; without it the canvas is hidden.
  Ref<Object> inputBlocker;
  // The main one unless set.
  Ref<Camera> mainCam;
  Ref<Button> autoUltButton;
  Ref<Label> autoUltText, countdownText;
  Ref<UnitWidget> battleUnitUIPrefab, hpBarPrefab;
  Ref<PopUpTextPool> popUpTextPool, skillTextPool;
  Ref<PopUpLabel> ultText;
  Ref<Button> playerSkillBtnPrefab;
  Ref<Picture> currentIconImg;
  std::vector<Color> textColorConfig;
  // The packages of the icons.
  std::string unitIcons = "CharIcon_", frameIcons = "Rare_", skillIcons = "PSkill_",
              buffIcons = "BuffIcon_";

  OverheadBars hpBarObjs;
  std::vector<Ref<UnitWidget>> battleUnitUIs;
  Observable<bool> isAutoUlt;
  std::shared_ptr<const Data::BattleData> initBattleData;
  std::vector<Ref<Picture>> playerSkillImgs;

  FIELDS(BattleUISystem, Component, canvas, inputBlocker, mainCam, autoUltButton, autoUltText,
         countdownText, battleUnitUIPrefab, hpBarPrefab, popUpTextPool, skillTextPool, ultText,
         playerSkillBtnPrefab, currentIconImg, textColorConfig, unitIcons, frameIcons, skillIcons,
         buffIcons)
};

}  // namespace RBattleSystem::Client
