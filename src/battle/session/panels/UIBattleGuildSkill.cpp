/*
 * Fills the rows of a skill list and carries the player's pick back to the battle. Open() lists
 * the master's active skills and answers with a place in SkillList, while OpenForTurn() lists the
 * manager's skills and answers through choose_. Both go through Show(), which stops time and
 * remembers the scale that disabled() later restores. GoOn() gives the battle its controls back
 * and runs before the panel is switched off.
 */
#include "battle/session/panels/UIBattleGuildSkill.h"

#include <utility>

#include "battle/rules/GuildSkillManager.h"
#include "battle/rules/lane/BattleData.h"
#include "battle/session/BattleController.h"
#include "battle/session/BattlePlayer.h"
#include "battle/session/BattleTime.h"
#include "battle/session/canvas/BattleUISystem.h"
#include "battle/session/hud/BattleControls.h"
#include "battle/session/hud/BattleWidgetSystem.h"
#include "core/texts/Caption.h"
#include "engine/loop/Time.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/skills/SkillData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/framework/lists/TypedList.h"

REGISTER_COMPONENT(GuildSkillObject);
REGISTER_COMPONENT(UIBattleGuildSkill);

void GuildSkillObject::Setup(const BattleSkillData& learned, const BattleUnitData& master,
                             const BattleUnitData& healed, std::function<void(int)> click,
                             int index) {
  // The empty callback clears clickCB, so on a row filled this way ClickThis() does nothing and
  // ClickThisWithIndex() answers.
  Setup(*learned.sdo, learned.GetInfo(master, healed), index, {});
  clickCBWithIndex = std::move(click);
}

void GuildSkillObject::Setup(const SkillInformation& skill, const std::string& description,
                             int index, std::function<void(int)> click) {
  clickCB = std::move(click);
  skillID_ = skill.id;
  index_ = index;
  skill.GetSprite(icon.Get());
  SetText(skillName, skill.GetName());
  SetText(skillInfo, description);
  SetText(learnPoint, std::to_string(skill.learnPoint));
  SetText(SPLabel, Format("{0}", skill.mpCost));
  const auto& profile = ClientData::instance().myProfile;
  SetShown(learnNotYetHint, profile && !profile->IsLearnedGuildSkill(skill.id));
  // Index 7 and skill 301 give "0007_301".
  SetupUID(Format("{0:0000}_{1}", index, skill.id));
}

void GuildSkillObject::ClickThis() {
  // The copy keeps the callback whole while it runs, even if it sets this row up anew.
  if (const auto click = clickCB) click(skillID_);
}

void GuildSkillObject::ClickThisWithIndex() {
  if (clickCBWithIndex) clickCBWithIndex(index_);
  // InitializeUI() reads this value back to mark the row at the next opening.
  ClientData::instance().SetCurrentCombatGuildSkill(skillID_);
  UpdateSelectState(true);
}

void GuildSkillObject::UpdateSelectState(bool active) { SetShown(selectingHint, active); }

void GuildSkillObject::ShowReadiness(const SkillInformation& skill) {
  const int turns = GuildSkillManager::GetInstance().GetColdDownTime(skill.id);
  SetShown(CDLabel, turns > 0);
  SetText(CDLabel, Caption::Get("2_lobby_guildSkill_object_turn", std::to_string(turns)));
  // Two turns left of a cooldown of five fill 0.4. A skill without a cooldown gets 0 instead of a
  // division by zero.
  if (CDSprite) CDSprite->SetFillAmount(skill.cd > 0 ? static_cast<float>(turns) / skill.cd : 0);
  if (auto* button = GetComponent<Button>()) {
    button->SetInteractable(GuildSkillManager::CanCast(skill));
  }
}

// ---- The picker

void UIBattleGuildSkill::Open() {
  if (!battleController) {
    battleController = GetObject().GetInParents<RBattleSystem::Client::BattleController>();
  }
  if (!Show()) return;
  // OpenForTurn() may have left its ink text here.
  SetText(MP, "");
  InitializeUI();
  if (battleController) battleController->CloseControllUI();
}

// The guild master has the profile's skills in their order, the passive ones too.
void UIBattleGuildSkill::InitializeUI() {
  const auto* state = battleController ? battleController->GetCurrentBattleState() : nullptr;
  const auto master = state && state->heroineUnit ? state->heroineUnit->data : nullptr;
  std::vector<int> places;
  // Without a master no place is collected, and the list is shown empty.
  for (int place = 0; master && place < std::ssize(master->SkillList); ++place) {
    // Places in the full SkillList are kept, not row numbers: with an active, a passive and an
    // active skill the rows report 0 and 2.
    if (master->SkillList[place]->sdo->passiveFlag == 0) places.push_back(place);
  }
  ScrollView->Show<GuildSkillObject>(places, [this, master](GuildSkillObject& row, int place) {
    const BattleSkillData& skill = *master->SkillList[place];
    row.Setup(
        skill, *master, *master, [this](int index) { ClickSkillCB(index); }, place);
    row.UpdateSelectState(skill.ID == ClientData::instance().GetCurrentCombatGuildSkill());
  });
}

void UIBattleGuildSkill::OpenForTurn(Unit master, Unit healed, Skill present,
                                     std::function<void(Skill)> choose) {
  // If time cannot be stopped, choose is dropped without being called.
  if (!Show()) return;
  choose_ = std::move(choose);
  SetText(MP, Caption::Get("turn_inkLeft", {std::to_string(GuildSkillManager::SP),
                                            std::to_string(GuildSkillManager::MaxSP)}));
  ScrollView->Show<GuildSkillObject>(
      GuildSkillManager::GetInstance().GetSkill(),
      [=, this](GuildSkillObject& row, const Skill& skill, int place) {
        row.Setup(
            GuildSkillManager::AsUsed(*skill), *master, *healed,
            [this, skill](int) { ChooseForTurn(skill); }, place);
        // Compares pointers, so the present choice has to be the very object that the manager
        // lists. Null marks no row.
        row.UpdateSelectState(skill == present);
        row.ShowReadiness(*skill);
      });
}

void UIBattleGuildSkill::ChooseForTurn(Skill skill) {
  SystemSFX::GetInstance().Play(SystemSFX::ClipName::click);
  // Closing comes first, so choose_ runs when the panel is already off and the controls are back.
  Close();
  if (choose_) choose_(std::move(skill));
}

void UIBattleGuildSkill::OnCancel() { ChooseForTurn(nullptr); }

bool UIBattleGuildSkill::Show() {
  // A panel that is already open keeps its origTimeScale. Reading the scale again would remember
  // the stopped one.
  if (GetObject().IsActive()) return true;
  // Has to be read before Stop() changes it.
  const float before = Time::Scale();
  if (!BattleTime::Stop()) return false;
  origTimeScale = before;
  SetActive(true);
  return true;
}

void UIBattleGuildSkill::disabled() { Time::SetScale(origTimeScale); }

void UIBattleGuildSkill::ClickSkillCB(int index) {
  OnAciton(index);
  SetActive(false);
}

void UIBattleGuildSkill::OnAciton(int index) {
  SystemSFX::GetInstance().Play(SystemSFX::ClipName::click);
  if (battleController) battleController->battlePlayer->SetHeroineSkillIndex(index);
  if (battleUISystem) battleUISystem->PlayerSkillButtonSelectCallback(index);
  if (battleWidgetSystem) battleWidgetSystem->PlayerSkillButtonSelectCallback(index);
  GoOn();
}

void UIBattleGuildSkill::Close() {
  GoOn();
  SetActive(false);
}

// Each way of closing calls this once, since the pause is toggled and not set. The panel goes off
// afterwards, so the scale restored by disabled() is set last.
void UIBattleGuildSkill::GoOn() {
  if (battleSpeedUp) battleSpeedUp->TogglePause();
  if (battleController) battleController->OpenControllUI();
}
