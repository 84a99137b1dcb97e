// The display over a lane battle: the crew's plates, the boss's bar, the bars over the opponents,
// the clock, what floats over the fighters, the banner of an ultimate skill and the cover between
// waves. BattlePlayer tells it what happens; it only asks for ultimate skills in return.
#pragma once

#include <utility>

#include "battle/session/IBattleUISystem.h"
#include "battle/session/hud/OverheadBars.h"
#include "engine/objects/ComponentType.h"
#include "engine/values/Color.h"
#include "engine/values/VectorFields.h"

class BattleSpeedUp;
class BattleWaveTransitionPanel;
class Button;
class Label;
class Panel;
class PopUpLabel;
class Sprite;

namespace RBattleSystem::Client {

class BattleController;
class EffectResultObjectPool;
class PopUpLabelPool;
class WidgetBattleUnitController;

// "01:15". Whole hours and the sign are dropped.
std::string CountdownText(float seconds);

class BattleWidgetSystem : public Component, public IBattleUISystem {
 public:
  using UnitWidget = WidgetBattleUnitController;
  static inline Ref<BattleWidgetSystem> Instance;

  void SetBattleDataRef(std::shared_ptr<const Data::BattleData> battleData) override;
  void SetupUIForUnit(const ShownUnit& unit, IndexCallback useUltimate) override;
  void SetupPlayerSkillListUI(const std::vector<int>& skillIDs, IndexCallback) override;
  void SetupWorldSpaceHPBar(const ShownUnit& unit, Object& head) override;
  void SetupUIForBoss(const ShownUnit& unit) override;
  Camera* GetUICamera() override;
  // Shows that one of the guild master's skills as her present one.
  void PlayerSkillButtonSelectCallback(int index);

  void CountdownUpdateCallback(float secondsLeft) override;
  void SetHideWorldSpaceHPBar(bool hide) override { hpBarObjs.SetHidden(hide); }
  void PopDamageText(Vec3 position, int number, int colorIndex);
  void PopEffectResultText(Vec3 position, int number, EffectResultType type, float size) override;
  void PopSkillText(Vec3 position, const std::string& text) override;

  void PlayUltPreloadVFX(Vec3 position) override;
  void ShowUltText(const std::string& text) override;
  void HideUIWhenUlt() override;
  void ShowUIWhenUltOver() override;
  void HideUltText() override;

  void RefreshUnitBuff(const ShownUnit& unit) override;
  void HandleBuffStart(const ShownUnit& unit, int) override { RefreshUnitBuff(unit); }
  void HandleBuffEnd(const ShownUnit& unit, int) override { RefreshUnitBuff(unit); }
  void HandleAOEStart(const ShownUnit&, int, int, int) override { RefreshAllBuffs(); }
  void HandleAOEEnd(const ShownUnit&, int) override { RefreshAllBuffs(); }
  void HandleEndMoving(const ShownUnit& unit) override { RefreshUnitBuff(unit); }
  void HandleUnitTeleport(const ShownUnit& unit) override { RefreshUnitBuff(unit); }
  void HandleUnitStartSkillMove(const ShownUnit& unit) override { RefreshUnitBuff(unit); }
  void HandleUnitSkillMoving(const ShownUnit& unit) override { RefreshUnitBuff(unit); }
  void HandleUnitEndSkillMove(const ShownUnit& unit) override { RefreshUnitBuff(unit); }

  void WaveTransitionFadeIn(std::function<void()> fadedIn) override;
  void WaveTransitionFadeInEnd();
  void WaveTransitionFadeOut() override;
  void WaveTransitionFadeOutEnd();
  void Shutdown() override;

  // Kept for the next battle too.
  void SetAutoUlt(bool isOn);

  // Played at the caster's feet.
  Ref<Object> USkillPreloadVFX;

  void created() override;

 private:
  // The widget follows the unit for as long as it shows her.
  static void Bind(Ref<UnitWidget> widget, const ShownUnit& unit);
  void ServeUltimate(UnitWidget& plate, const ShownUnit& unit, const IndexCallback& useUltimate);
  UnitWidget& MakePlate();
  void RefreshUnitBuff(UnitWidget& widget) const;
  void RefreshAllBuffs() const;
  Routine TriggerTutorial();
  float SecondsOfLaterWaves() const;

  // Found above it unless set.
  Ref<BattleController> battleController;
  Ref<BattleSpeedUp> battleSpeedUp;
  // Lies over the display once the battle has ended, and takes all touches.
  Ref<Object> inputBlocker;
  Ref<Button> autoUltButton;
  Ref<Label> autoUltLabel;
  Ref<Object> autoUltHint;
  std::vector<Ref<Panel>> hideWhenUltPanelList;
  Ref<BattleWaveTransitionPanel> battleWaveTransitionPanel;
  // On the overlay of the start, and on the cover between waves.
  Ref<Label> questLabel, waveLabel;
  Ref<UnitWidget> bossStatusUI;
  // The clock, with all that belongs to it, is hidden in a battle without a limit.
  Ref<Label> countdownLabel;
  Ref<Object> countdownObject;
  // The plates stand in this one's grid, which shrinks when they are more than `platesInRow`.
  Ref<UnitWidget> battleUnitUIPrefab;
  int platesInRow = 4;
  // The guild master's own plate; without one she gets the usual kind. The controls come with her.
  Ref<UnitWidget> heroineUI;
  Ref<Object> heroineControls;
  Ref<Sprite> currentIconImg;
  Ref<UnitWidget> hpBarPrefab;
  Ref<EffectResultObjectPool> effectResultObjectPool;
  Ref<PopUpLabelPool> popUpTextPool, skillTextPool;
  Ref<PopUpLabel> ultLabel;
  std::vector<Color> textColorConfig;

  OverheadBars hpBarObjs;
  std::vector<Ref<UnitWidget>> battleUnitUIs;
  Observable<bool> isAutoUlt;
  std::shared_ptr<const Data::BattleData> initBattleData;
  std::vector<std::pair<Ref<Panel>, float>> hidingPanelWhenUltDic;
  std::function<void()> waveTransitionFadeInEndCallback;
  std::vector<int> playerSkillIDs_;
  int shownSecond_ = -1;

  FIELDS(BattleWidgetSystem, Component, battleController, battleSpeedUp, inputBlocker,
         USkillPreloadVFX, autoUltButton, autoUltLabel, autoUltHint, hideWhenUltPanelList,
         battleWaveTransitionPanel, questLabel, waveLabel, bossStatusUI, countdownLabel,
         countdownObject, battleUnitUIPrefab, platesInRow, heroineUI, heroineControls,
         currentIconImg, hpBarPrefab, effectResultObjectPool, popUpTextPool, skillTextPool,
         ultLabel, textColorConfig)
  OPERATIONS(BattleWidgetSystem, PlayerSkillButtonSelectCallback, WaveTransitionFadeInEnd,
             WaveTransitionFadeOutEnd)
};

}  // namespace RBattleSystem::Client
