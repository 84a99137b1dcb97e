/*
 * Takes each fighting unit through its buffs at the start of a turn, showing every gain or loss of
 * HP and MP before the next, and then settles whether its ultimate is ready. DrawBlock decides by
 * chance whether a buff stops a unit, and ShowBlock tells it. Draws and log entries follow the
 * order of units and buffs, so changing that order changes the battle and its log.
 */
#include "battle/classic/TurnBuffs.h"

#include "battle/classic/TurnColors.h"
#include "battle/rules/BattleFormula.h"
#include "masterdata/skills/BuffData.h"

namespace {
struct TickLook {
  BtLogType type;
  const char* sound;
  Color color;
  bool isAtBuffRow;
};
constexpr TickLook kGainHP{BtLogType::buff_recoverHP, "heal", TurnColors::kYellow, true};
constexpr TickLook kGainMP{BtLogType::buff_recoverMP, "buff", TurnColors::kMP, false};
constexpr TickLook kLoseHP{BtLogType::buff_loseHP, "hit", TurnColors::kWhite, true};
constexpr TickLook kLoseMP{BtLogType::buff_loseMP, "down", TurnColors::kMP, false};

// Stacks do not count.
Routine TickBuff(TurnField* field, TurnUnit* unit, const BuffInformation* buff) {
  // Logs and shows at once and returns only the wait. The amount keeps its sign, so a loss of 50
  // is logged as "d-50".
  const auto tell = [=](const TickLook& look, int amount) {
    field->log.LogBattle({.type = look.type, .unit = unit, .buff = buff, .amount = amount});
    field->PlaySound(look.sound);
    const TurnUnitView& view = field->View(*unit);
    field->ui.ShowDamageObject(
        {.value = amount,
         .color = look.color,
         .position = look.isAtBuffRow ? view.GetBuffRowPosition() : view.GetPosition(),
         .scale = 0.75f});
    return field->WaitForSecondsGame(0.25f);
  };
  // The HP of a revival buff is the share its holder rises with in DoDamage, not a gain per turn.
  const double hpShare = FixedBuff::IsRevival(buff->id) ? 0 : buff->hp;
  const int hp = BattleFormula::ToInt(hpShare * unit->maxHp);
  const int mp = BattleFormula::ToInt(buff->mp * TurnUnit::kFullMP);
  if (hpShare > 0) {
    unit->DoDamage(-static_cast<double>(hp));
    co_await tell(kGainHP, hp);
  }
  if (buff->mp > 0) {
    // Widened before the minus, since the lowest int has no positive counterpart.
    unit->DoCharge(-int64_t{mp});
    co_await tell(kGainMP, mp);
  }
  if (hpShare < 0) {
    // Unlike DoDamage this stops at 1 HP, so a buff cannot kill. With 2000 maxHp a share of -0.1
    // asks for 200.
    unit->DoBuffDamage(-static_cast<double>(hp));
    co_await tell(kLoseHP, hp);
  }
  if (buff->mp < 0) {
    unit->DoCharge(-int64_t{mp});
    co_await tell(kLoseMP, mp);
  }
}
}  // namespace

Routine TurnBuffs::Tick(TurnField* field) {
  for (TurnUnit* unit : field->ListUnitData) {
    if (!unit->IsFighting()) continue;
    unit->ClearCommand();
    // Buffs() returns a copy, so the loop holds even if the buffs change during the waits.
    for (const Buff& buff : unit->Buffs()) {
      if (buff.record->hp != 0 || buff.record->mp != 0) co_await TickBuff(field, unit, buff.record);
    }
    field->View(*unit).RefreshBuff();
    // Must follow the buffs, so that MP gained or lost just now counts.
    unit->canCastUltimateSkill = unit->UltimateID() != 0 && unit->mp >= TurnUnit::kFullMP;
  }
}

const BuffInformation* TurnBuffs::DrawBlock(TurnField& field, const TurnUnit& unit) {
  for (const Buff& buff : unit.Buffs()) {
    const int chance = FixedBuff::BlockChance(buff.BuffID);
    // A certain block uses up no random number. For a chance of 30, a draw of 29 blocks and a draw
    // of 30 does not.
    if (chance == FixedBuff::kAlways || (chance > 0 && field.random.Int(0, 100) < chance)) {
      return buff.record;
    }
  }
  return nullptr;
}

Routine TurnBuffs::ShowBlock(TurnField* field, TurnUnit* unit, const BuffInformation* buff) {
  field->log.LogBattle({.type = BtLogType::buff_cantMove, .unit = unit, .buff = buff});
  field->PlaySound("down");
  field->View(*unit).Shake(0.83f, 30);
  co_await field->WaitForSecondsGame(1.6f);
}
