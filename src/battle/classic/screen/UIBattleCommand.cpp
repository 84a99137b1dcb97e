/*
 * Turns the player's touches into orders for one unit. Show fills the wheel with a button for each
 * skill that can be chosen and finds a slot, and adds the extra action; a touched button writes
 * its skill into the unit, settles the target or opens the target panel, and closes the wheel. A
 * guild skill goes another way: it is kept in the field's guildCommand, apart from the unit's own
 * order. Stepping back from the panel opens the wheel again for the same unit.
 */
#include "battle/classic/screen/UIBattleCommand.h"

#include <utility>

#include "battle/classic/FixedIDs.h"
#include "battle/classic/TurnBaseBattleController.h"
#include "battle/classic/TurnBaseBattleUIBase.h"
#include "battle/classic/TurnBattle.h"
#include "battle/classic/TurnUnit.h"
#include "battle/rules/GuildSkillManager.h"
#include "battle/session/panels/UIBattleGuildSkill.h"
#include "core/texts/Caption.h"
#include "engine/tweens/AxisTweens.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "masterdata/skills/SkillData.h"
#include "model/social/PlayerData.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/behaviours/Followers.h"

REGISTER_COMPONENT(UIBattleAction);
REGISTER_COMPONENT(UIBattleCommand);
REGISTER_COMPONENT(UITargetSelectPanel);

namespace {
using Sound = SystemSFX::ClipName;

// Instance is not checked, so these helpers may be used only while a battle controller exists.
TurnBaseBattleController& Controller() { return *TurnBaseBattleController::Instance; }
TurnBaseBattleUIBase& Screen() { return *Controller().turnBaseBattleUI; }
TurnField::GuildCommand& GuildCommand() { return Controller().battle()->field().guildCommand; }
void Play(const char* sound) { SystemSFX::GetInstance().Play(sound); }

bool IsOnItsUser(const SkillInformation& skill) { return skill.target == -1; }
// A skill with target 1 and num 1 asks for one enemy. With target 1 and num 3 nothing is asked,
// and with target -1 the user is the target.
bool NeedsTarget(const SkillInformation& skill) { return !IsOnItsUser(skill) && skill.num == 1; }
}  // namespace

// ---- A skill

void UIBattleAction::frame() {
  if (!sdo) return;
  // A free skill can be used even by a sealed unit. One that costs 50 needs an unsealed unit with
  // at least 50 mp.
  canUse = sdo->mpCost <= 0 || (!current->IsSealed() && current->mp >= sdo->mpCost);
  SetShown(unusableHint, !canUse);
  SetShown(costLabel, sdo->mpCost > 0);
  SetText(costLabel, Caption::Get("turn_nerve", std::to_string(sdo->mpCost)));
}

void UIBattleAction::OnAciton() {
  Play(Sound::click);
  if (!canUse) return;
  current->NextSkillID = sdo->id;
  if (IsOnItsUser(*sdo)) Screen().SetBattleCommandCurrentNextTarget(current.get());
  if (NeedsTarget(*sdo)) Screen().ShowTargetSelectPanel(sdo->target == 1, current, sdo->id, false);
  // The wheel closes last, after the skill and a target on the user are stored or the panel has
  // been asked for.
  Screen().CloseBattleCommand();
}

// ---- The wheel

void UIBattleCommand::Show(std::shared_ptr<TurnUnit> u) {
  // RefreshUI is static and works on ins, so this must be set before it is called below.
  ins = this;
  current = std::move(u);
  const auto look = current->GetSkinInfoOverride();
  const auto avatar = current->playerDataRef ? current->playerDataRef->profile : nullptr;
  MyUnitSprite->Setup_small(look, avatar);
  ::StartRoutine(MyUnitSprite->Setup_big(look, avatar, false, {}, 0));
  RefreshUI();
  // Who chooses for herself is asked and passed over within one frame.
  if (!Controller().isAuto) Play("hint");
  ShowActions();
  SetActive(true);
}

void UIBattleCommand::ShowActions() {
  // The exchange leaves the member empty, so AddAction counts slots from 0 again while the old
  // buttons are destroyed.
  for (const Ref<UIBattleAction>& action : std::exchange(uIBattleActions, {})) {
    action->SetActive(false);
    action->GetObject().Destroy();
  }
  const ForeseenUnit she(*current);
  // With 5 slots at most 4 skills get a button, and the fifth slot takes the extra action. Further
  // skills are left out.
  for (const auto& skill : current->SkillList) {
    // The last slot is kept for the extra action.
    if (skill->sdo->IsPassive() || uIBattleActions.size() + 1 >= slots.size()) continue;
    AddAction(skill->sdo, skill->GetInfo(*she, *she));
  }
  const auto extra = SkillData::GetInstance().GetDataInfo(FixedSkill::kExtraAction);
  AddAction(extra, extra->GetInfo(100, 100, 0, 0, 0));
}

void UIBattleCommand::AddAction(std::shared_ptr<const SkillInformation> skill,
                                const std::string& description) {
  const Object& original = BattleAction->GetObject();
  Object& object = Object::Copy(original, original.Parent());
  const size_t slot = uIBattleActions.size();
  // The slot is the number of buttons made so far, so the first is 0. at() throws if the template
  // has no such slot.
  object.Get<UIFollower>()->target = slots.at(slot);
  object.Get<Button>()->buttonID = Format("turn_action_{0}", slot);
  UIBattleAction& action = *object.Get<UIBattleAction>();
  action.SkillName->SetText(skill->GetName());
  action.SkillInfo->SetText(description);
  // The pointer is moved away here, so the name must be read before.
  action.sdo = std::move(skill);
  action.commander = this;
  action.current = current;
  // Called by hand so that canUse, the cost and the hint are right before the button is first
  // seen.
  action.frame();
  object.SetActive(true);
  uIBattleActions.emplace_back(&action);
}

void UIBattleCommand::enabled() {
  // Each time the wheel is enabled it starts at 90 degrees and turns to 0 in 0.42 seconds, slowing
  // towards the end.
  Wheel->SetRotation({0, 0, 90});
  TweenClock::Begin(*Wheel, 0.42f, 0).ease = Ease::OutCubic;
}

void UIBattleCommand::RefreshUI() {
  if (!ins) return;
  const bool canUse = TurnBaseBattleController::CanUseGuildSkill(BattleDataCache::areaID);
  ins->GuillSkillButton->SetActive(canUse);
  if (!canUse) return;
  const auto& chosen = GuildCommand().skill;
  ins->GuildSkillLabel->SetActive(chosen != nullptr);
  if (chosen) ins->GuildSkillLabel->SetText(chosen->GetName());
  ins->GuildSkillSPLabel->SetText(
      Format("{0}/{1}", GuildSkillManager::SP, GuildSkillManager::MaxSP));
}

// Stores no order itself; OnAuto and OnAutoAll use it as their common ending.
void UIBattleCommand::OnSkill() {
  Play(Sound::click);
  Close();
}

void UIBattleCommand::OnAuto() {
  Controller().ChooseAutomatically(*current);
  OnSkill();
}

void UIBattleCommand::OnAutoAll() {
  Controller().ToggleAuto();
  OnSkill();
}

void UIBattleCommand::OnBack() {
  Play(Sound::no);
  // Show does not reset this flag, so it stays set until someone clears it from outside.
  isBack = true;
  Close();
}

void UIBattleCommand::OnGuildSkill() {
  Play(Sound::click);
  const BattleSetup& battle = Controller().Setup();
  const auto master = BattleSetup::MakeGuildMaster(*battle.map, *battle.myPlayerData->profile);
  if (!master) return;
  GuildSkill->OpenForTurn(master, current, GuildCommand().skill, [self = Ref(this)](auto skill) {
    self->ChooseGuildSkill(std::move(skill));
  });
}

void UIBattleCommand::ChooseGuildSkill(std::shared_ptr<const SkillInformation> skill) {
  // Replaces the whole command, so a target picked for an earlier guild skill is dropped too. A
  // null skill clears the choice.
  GuildCommand() = {skill};
  RefreshUI();
  if (!skill || !NeedsTarget(*skill)) return;
  Screen().ShowTargetSelectPanel(skill->target == 1, current, skill->id, true);
  Close();
}

// ---- The target

void UITargetSelectPanel::Show(bool isToEnemy, std::shared_ptr<TurnUnit> u, int skillID,
                               bool isForGuildSkill) {
  isBack = false;
  isGuildSkill = isForGuildSkill;
  if (u) {
    current = std::move(u);
    SkillID = skillID;
  }
  Team = isToEnemy ? TurnUnit::kEnemies : TurnUnit::kAllies;
  SetText(skillLabel, SkillData::GetInstance().GetDataInfo(SkillID)->GetName());
  ToEnemy->SetActive(isToEnemy);
  ToAlly->SetActive(!isToEnemy);
  SetActive(true);
}

// Only a unit's own skill reports the step back through isBack. For a guild skill the choice is
// dropped and the flag stays false.
void UITargetSelectPanel::OnBack() {
  Play(Sound::no);
  if (isGuildSkill) {
    GuildCommand() = {};
  } else {
    isBack = true;
  }
  Screen().ShowBattleCommand(current);
  Close();
}
