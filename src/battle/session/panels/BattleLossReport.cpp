/*
 * Explains a lost battle when its screen is enabled. EndingAround first gathers the facts into a
 * BattleEnding: both sides, the wave and, where there is one, the turn. Reason and Advice each
 * pick a caption from that same record and from the static battle result, and the opponents left
 * standing fill the rows. As everything is worked out in enabled(), the ending must be known
 * before the screen is switched on.
 */
#include "battle/session/panels/BattleLossReport.h"

#include <algorithm>

#include "battle/rules/lane/BattleUnit.h"
#include "battle/rules/lane/MasterDataAdapter.h"
#include "battle/session/BattleController.h"
#include "battle/session/BattleEnding.h"
#include "battle/session/BattlePlayer.h"
#include "battle/session/BattleSettlement.h"
#include "battle/session/hud/WidgetBattleUnitController.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Label.h"

namespace RBattleSystem::Client {

REGISTER_COMPONENT(BattleLossReport);

namespace {
constexpr size_t kFullCrew = 4;

// An ending held by the settlement above goes first; otherwise one is built from the battle that
// the player was shown. With neither it comes back empty, which leads to the "unknown" reason
// unless the player retreated.
BattleEnding EndingAround(const Object& screen) {
  const auto* settlement = screen.GetInParents<BattleSettlement>();
  if (settlement && settlement->ending) return *settlement->ending;
  const auto* controller = screen.GetInParents<BattleController>();
  const auto* state = controller ? controller->battlePlayer->CurrentBattleStatus() : nullptr;
  if (!state) return {};
  // The state counts waves from 0, the captions from 1.
  BattleEnding sides{.wave = state->wave + 1, .waves = controller->battlePlayer->TotalWave()};
  for (const ShownUnit& unit : state->units) {
    // Our side is kept whole, the beaten included, because its size and the hit points left decide
    // the captions. Opponents count only while they have hit points.
    if (unit->faction == 0) {
      sides.crew.push_back(unit);
    } else if (unit->hp.Value() > 0) {
      sides.standing.push_back(unit);
    }
  }
  return sides;
}

// The average, rounded down: levels 10, 11 and 11 give 32 / 3 = 10. No units give 0, which also
// avoids dividing by zero.
int UsualLevel(const std::vector<ShownUnit>& units) {
  int sum = 0;
  for (const ShownUnit& unit : units) sum += unit->battleUnit->data->level;
  return units.empty() ? 0 : sum / static_cast<int>(units.size());
}

// In a lost battle, a crew member with hit points left means that the crew was not beaten, so time
// must have ended it.
bool RanOutOfTime(const BattleEnding& sides) {
  return std::ranges::any_of(sides.crew, [](const auto& unit) { return unit->hp.Value() > 0; });
}

std::string Reason(const BattleEnding& sides) {
  // Has to be asked first: after a retreat the crew may still be alive, and the checks below would
  // call that running out of time.
  if (BattleDataCache::result == BATTLE_RESULT::RETREAT) return Caption::Get("loss_retreat");
  if (sides.crew.empty()) return Caption::Get("loss_unknown");
  if (sides.turn) {
    return Caption::Get(RanOutOfTime(sides) ? "turn_loss_time" : "turn_loss_beaten",
                        std::to_string(*sides.turn));
  }
  if (sides.waves == 1) return Caption::Get(RanOutOfTime(sides) ? "loss_timeUp" : "loss_allBeaten");
  return Caption::Get(RanOutOfTime(sides) ? "loss_time" : "loss_beaten",
                      {std::to_string(sides.wave), std::to_string(sides.waves)});
}

std::string Advice(const BattleEnding& sides) {
  // Levels are compared before all else, so crew 10 against opponents 12 gets this advice even
  // after a retreat. A crew that was given to the player skips it, and the advice on crew size
  // too.
  const int ours = UsualLevel(sides.crew), theirs = UsualLevel(sides.standing);
  if (ours < theirs && !sides.isCrewGiven) {
    return Caption::Get("loss_advice_levels", {std::to_string(theirs), std::to_string(ours)});
  }
  if (sides.crew.empty() || BattleDataCache::result == BATTLE_RESULT::RETREAT) {
    return Caption::Get("loss_advice_later");
  }
  if (sides.crew.size() < kFullCrew && !sides.isCrewGiven) return Caption::Get("loss_advice_crew");
  if (sides.turn) {
    return Caption::Get(RanOutOfTime(sides) ? "turn_loss_advice_strike" : "turn_loss_advice_guard");
  }
  return Caption::Get(RanOutOfTime(sides) ? "loss_advice_strike" : "loss_advice_guard");
}
}  // namespace

void BattleLossReport::enabled() {
  const BattleEnding sides = EndingAround(GetObject());
  reason->SetText(Reason(sides));
  advice->SetText(Advice(sides));
  heading->SetActive(!sides.standing.empty());
  for (size_t i = 0; i < rows.size(); ++i) {
    // Spare rows are hidden; opponents beyond the last row are not shown.
    rows[i]->SetActive(i < sides.standing.size());
    if (i >= sides.standing.size()) continue;
    const ObservableBattleUnitData& unit = *sides.standing[i];
    rows[i]->Show(unit, WidgetBattleUnitController::Face::Small);
    rows[i]->SetName(Data::MasterDataAdapter::GetUnitName(*unit.battleUnit, false, 0, {}));
  }
}

}  // namespace RBattleSystem::Client
