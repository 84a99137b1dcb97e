/*
 * Shows one unit of a lane battle at a time, with its stats, its buffs and a moving figure. Open
 * splits the given state into our side and the opponents of one wave, and ShowSide picks a side
 * and a unit in it. Step moves through that side, and both finish in Setup, which fills the
 * widgets. Figures are made when first needed and kept by unit id, so going back to a unit doesn't
 * build another.
 */
#include "battle/session/panels/BattleUnitAbilityInfoPanel.h"

#include <algorithm>

#include "battle/rules/lane/BattleData.h"
#include "battle/session/overlays/UIBattleStatus.h"
#include "battle/session/overlays/UIBuffInfo.h"
#include "battle/session/scene/CharacterSpineController.h"
#include "battle/session/scene/LaneSpace.h"
#include "engine/figures/Figure.h"
#include "engine/figures/FigurePlayer.h"
#include "engine/loop/Time.h"
#include "engine/widgets/Optional.h"
#include "ui/framework/lists/TypedList.h"

REGISTER_COMPONENT(BattleUnitAbilityInfoPanel);

using RBattleSystem::Client::IsHeroineIndex;
using RBattleSystem::Client::ObservableBattleUnitData;

void BattleUnitAbilityInfoPanel::Open(const RBattleSystem::Data::BattleState& state, int unitIndex,
                                      int wave) {
  SetActive(true);
  allies_.clear();
  enemies_.clear();
  if (state.heroineUnit) allies_.push_back(state.heroineUnit);
  for (const auto& unit : state.units) {
    if (unit->Faction() == 0) {
      allies_.push_back(unit);
    } else if (unit->data->wave_id == wave) {
      enemies_.push_back(unit);
    }
  }
  // An index unknown to the state refills the lists but leaves the unit on display as it was.
  if (const Unit* unit = state.GetUnit(unitIndex)) ShowSide(unit->Faction() == 0, unitIndex);
}

void BattleUnitAbilityInfoPanel::ShowSide(bool allies, int forceUnitIndex) {
  const Units& units = allies ? allies_ : enemies_;
  // A side with no units can't be chosen: the marks, the side and the current unit all stay.
  if (units.empty()) return;
  showsAllies_ = allies;
  SetShown(allyMark, allies);
  SetShown(enemyMark, !allies);
  const auto wanted = std::ranges::find_if(
      units, [=](const auto& unit) { return unit->actorIndex == forceUnitIndex; });
  // If the wanted unit isn't on this side, its first one is shown.
  currentIndex = wanted == units.end() ? 0 : static_cast<int>(wanted - units.begin());
  Setup(*units[currentIndex]);
}

void BattleUnitAbilityInfoPanel::Step(int way) {
  const int count = static_cast<int>(unitDataList().size());
  if (count < 2) return;
  // Wraps at both ends. Of three units, a step of -1 from index 0 gives (0 - 1 + 3) % 3 = 2;
  // adding the count keeps the remainder from going negative.
  currentIndex = (currentIndex + way + count) % count;
  Setup(*unitDataList()[currentIndex]);
}

void BattleUnitAbilityInfoPanel::Setup(const Unit& unit) {
  // The last figure is hidden before currentSpineObject moves on, or both would stand at the same
  // spot.
  SetShown(currentSpineObject, false);
  if (spineRoot) {
    Ref<Object>& figure = figures_[unit.data->id];
    // `figure` refers to the entry in the map, so the assignment stores it. A figure that couldn't
    // be made stays null and is tried again next time.
    if (!figure) figure = MakeFigure(unit);
    currentSpineObject = figure;
    SetShown(currentSpineObject, true);
  }
  unitStatusUI->Setup(unit.data);
  if (!buffList) return;
  UIBuffInfo::ShowAll(
      *buffList, BuffManager::GetInstance().GetBuff(unit.data->Key(), unit.Faction(), unit.Pos()));
}

Object* BattleUnitAbilityInfoPanel::MakeFigure(const Unit& unit) {
  const auto asset = CharacterSpineController::LoadTemplate(
      unit.data->infoRef.get(),
      IsHeroineIndex(unit.actorIndex) ? ObservableBattleUnitData::kHeroineID : unit.ID());
  if (!asset) return nullptr;
  Object& copy = LaneSpace::CopyInto(asset->Original(), *spineRoot);
  // The copy drops the original's placement and scale, so that spineRoot alone decides where it
  // stands and how large it is.
  copy.SetPosition({});
  copy.SetRotation({});
  copy.SetScale({1, 1, 1});
  copy.SetActive(true);
  if (auto* figure = copy.GetInChildren<Figure>()) {
    figure->SetSortingOrder(spineSortingOrder);
    // Keeps the figure from advancing by itself; frame() alone drives it.
    figure->timeScale = 0;
    // A figure without this animation is left as it came.
    if (figure->HasAnimation(spineAnimationName)) figure->SetAnimation(spineAnimationName);
  }
  return &copy;
}

// The battle's time stands still, so the figure is moved by hand.
void BattleUnitAbilityInfoPanel::frame() {
  auto* figure = currentSpineObject ? currentSpineObject->GetInChildren<Figure>() : nullptr;
  // Uses the unscaled time, which goes on while the battle is paused.
  if (figure && figure->Player()) figure->Player()->Update(Time::UnscaledDelta());
}
