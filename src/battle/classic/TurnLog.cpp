/*
 * Takes each event given to LogBattle in two forms: a short entry in the shared event log, and a
 * coloured line if somebody watches. A replay is checked by the entries, so their letters, order
 * and numbers must not change, or stored logs no longer match. PrintHPLock and PrintHint reach the
 * screen alone and leave the log as it is.
 */
#include "battle/classic/TurnLog.h"

#include "battle/classic/TurnBaseBattleUIBase.h"
#include "battle/classic/TurnColors.h"
#include "battle/classic/TurnUnit.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "masterdata/skills/BuffData.h"
#include "masterdata/skills/SkillData.h"

using namespace TurnColors;

namespace {
// Blue for what the player's side does, red for what is done to it.
Color AsActor(const TurnUnit* unit) { return unit && unit->IsAlly() ? kBlue : kRed; }
// The mirror of AsActor: a hit on an ally is red and one on an enemy blue. Without a unit the
// actor is red and the target blue.
Color AsTarget(const TurnUnit* unit) { return unit && unit->IsAlly() ? kRed : kBlue; }
}  // namespace

void TurnLog::LogBattle(const TurnEvent& event) {
  // Written whether or not anybody watches, so both kinds of battle give the same log.
  Append(event);
  if (ui_.IsWatched()) Print(event);
}

void TurnLog::Append(const TurnEvent& event) {
  const auto add = [this](char letter, int value) {
    (entries_ += letter) += std::to_string(value);
  };
  add('t', static_cast<int>(event.type));
  if (event.unit) {
    add('c', event.unit->id);
    if (!event.isGuildMaster) (entries_ += '#') += event.unit->assetID;
  }
  // Ids of 0 or below are left out, so a skill with id 0 adds no "s" part.
  if (event.skill && event.skill->id > 0) add('s', event.skill->id);
  if (event.buff && event.buff->id > 0) add('b', event.buff->id);
  // An amount of 0 is still written, as "d0", for only a missing one is skipped. A turn of 0
  // counts as missing.
  if (event.amount) add('d', *event.amount);
  if (event.turn > 0) add('p', event.turn);
  // Closes the entry, so that its last number cannot run into the next entry.
  entries_ += ';';
}

void TurnLog::Print(const TurnEvent& event) {
  // An invisible buff hides the whole line, though its entry is already in the log.
  if (event.buff && event.buff->invisible) return;
  const std::string unit = event.unit ? event.unit->Name : "";
  const std::string used = event.skill ? event.skill->GetName() : "";
  const std::string buff = event.buff ? event.buff->GetName() : "";
  const std::string amount = CountText(event.amount.value_or(0));
  // An event names a single unit, which is the doer in some cases and the receiver in others. Each
  // case picks its colour accordingly: an ally's skill is blue, the damage it takes is red.
  const Color actor = AsActor(event.unit), target = AsTarget(event.unit);
  const auto print = [this](std::string_view caption, Color color,
                            std::initializer_list<std::string_view> params) {
    ui_.PrintLog(Caption::Get(caption, params), color);
  };
  switch (event.type) {
    using enum BtLogType;
    case turnStart:
      // The temporary string lives until print has returned, so the view of it stays valid.
      return print("4_btLog_turnStart", kBlack, {std::to_string(event.turn)});
    case pskill:
      return print("4_btLog_pskill", actor, {unit, used});
    case reverseAction:
      return print("4_btLog_reverseAction", kBlue, {});
    // Has an entry in the log but no line of its own.
    case mskill:
      return;
    case buff_recoverHP:
      return print("4_btLog_buff_recoverHP", kYellow, {buff, unit, amount});
    case buff_recoverMP:
      return print("4_btLog_buff_recoverMP", kYellow, {buff, unit, amount});
    case buff_loseHP:
      return print("4_btLog_buff_loseHP", kGreen, {buff, unit, amount});
    case buff_loseMP:
      return print("4_btLog_buff_loseMP", kGreen, {buff, unit, amount});
    case buff_cantMove:
      return print("4_btLog_buff_cantMove", kBlack, {buff, unit});
    case buff_self:
      return print("4_btLog_buffSelf", actor, {unit, buff});
    case buff_ridicule:
      // The caption takes the unit's name twice, before and after the buff.
      return print("4_btLog_buff_ridicule", kYellow, {unit, buff, unit});
    case skill:
      return print("4_btLog_skill", actor, {unit, used});
    case recoverHP:
      return print("4_btLog_recoverHP", target, {unit, amount});
    case damage:
      return print("4_btLog_damage", target, {unit, amount});
    case addBuff:
      return print("4_btLog_addBuff", target, {unit, buff});
    case reduceBuff:
      return print("4_btLog_reduceBuff", target, {unit, buff});
    case kill:
      return print("4_btLog_kill", actor, {unit});
    case recover:
      return print("4_btLog_recover", actor, {unit});
    case miss:
      return print("4_btLog_miss", target, {unit});
  }
}

void TurnLog::PrintHPLock(const TurnUnit& unit, const BuffInformation& buff) {
  // Spares the caption lookup when nobody watches.
  if (!ui_.IsWatched()) return;
  ui_.PrintLog(Caption::Get("4_btLog_lockHP", {unit.Name, buff.GetName()}), AsTarget(&unit));
}

void TurnLog::PrintHint(const std::string& text) { ui_.PrintLog(text, kWhite); }
