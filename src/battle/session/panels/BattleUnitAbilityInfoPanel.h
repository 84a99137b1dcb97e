// One fighter of a lane battle at a time, as the simulation has her: figure, stats and buffs.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class Figure;
class TypedList;
class UIBattleStatus;

namespace RBattleSystem::Data {
class BattleUnit;
struct BattleState;
}  // namespace RBattleSystem::Data

class BattleUnitAbilityInfoPanel : public Component {
 public:
  // The opponents are those of that wave.
  void Open(const RBattleSystem::Data::BattleState& state, int unitIndex, int wave);
  void ShowAlly() { ShowSide(true, -1); }
  void ShowEnemy() { ShowSide(false, -1); }
  void NextUnit() { Step(1); }
  void LastUnit() { Step(-1); }
  void Close() { SetActive(false); }

  void frame() override;

 private:
  using Unit = RBattleSystem::Data::BattleUnit;
  using Units = std::vector<std::shared_ptr<const Unit>>;

  const Units& unitDataList() const { return showsAllies_ ? allies_ : enemies_; }
  // Begins with the unit of that index, or else with the first.
  void ShowSide(bool allies, int forceUnitIndex);
  void Step(int way);
  void Setup(const Unit& unit);
  Object* MakeFigure(const Unit& unit);

  // Each marks its tab as the chosen one.
  Ref<Object> allyMark, enemyMark;
  Ref<Object> spineRoot;
  std::string spineAnimationName = "idle_f";
  int spineSortingOrder = 0;
  Ref<UIBattleStatus> unitStatusUI;
  // Its rows are UIBuffInfo.
  Ref<TypedList> buffList;

  Units allies_, enemies_;
  bool showsAllies_ = true;
  int currentIndex = 0;
  // By their cards.
  std::map<int, Ref<Object>> figures_;
  Ref<Object> currentSpineObject;

  FIELDS(BattleUnitAbilityInfoPanel, Component, allyMark, enemyMark, spineRoot, spineAnimationName,
         spineSortingOrder, unitStatusUI, buffList)
  OPERATIONS(BattleUnitAbilityInfoPanel, ShowAlly, ShowEnemy, NextUnit, LastUnit, Close)
};
