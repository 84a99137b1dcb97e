/*
 * Draws two shelves of skills, the guild master's own and the guild's, and lets the player pay for
 * learning, upgrading or forgetting them. InitializeUI reads skills and points anew, Pick settles
 * which skill is selected, and a press on a row stores another id and draws again. The requests go
 * through Carry, which asks, sends and then redraws, so the methods behind the buttons only put
 * together texts, cost and request. The selected id is what joins drawing and buying.
 */
#include "features/social/guild/SkillPanels.h"

#include <algorithm>
#include <utility>

#include "battle/session/panels/UIBattleGuildSkill.h"
#include "core/Ports.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/cards/growth/Growth.h"
#include "features/cards/profile/CardView.h"
#include "features/social/guild/GuildAPI.h"
#include "features/social/guild/GuildRules.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/skills/BuffData.h"
#include "masterdata/skills/SkillData.h"
#include "model/ClientData.h"
#include "model/account/GuildSkillCosts.h"
#include "model/account/UserInfo.h"
#include "model/social/KnightInfo.h"
#include "story/tutorial/TutorialPage.h"
#include "ui/framework/bound/BattleBuff.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

REGISTER_COMPONENT(GuildSkillPanel);
REGISTER_COMPONENT(KnightSkillObject);
REGISTER_COMPONENT(KnightSkillPanel);

namespace {
using std::to_string;

// What is asked of the server for either kind of skill. Upgrading is sent as learning.
constexpr int kLearn = 0, kForget = 1;

const UserInfo& Profile() { return *ClientData::instance().myProfile; }
// Needs a guild. KnightSkillPanel::InitializeUI closes the panel without one before it gets here.
const KnightInfo& Guild() { return *ClientData::instance().myKnightInfo; }

Stuff Points(ItemUsageType usage, int amount) {
  return Stuff(ItemData::GetInstance().GetIDByUsage(usage), amount);
}

// With the numbers that it has for the guild master.
std::string Describe(const SkillInformation& skill) {
  const CardView master = CardView::Of(Profile().GetGuildMasterCardData());
  // Without a guild master's card the text is made with default stats.
  const AbilityStatus::ForInt stats = master ? master.Status() : AbilityStatus::ForInt();
  return skill.GetInfo(stats.atk, stats.mag, 0, stats.skillPowerRate, 0);
}

// The points are added to the materials as one more item, so that a single check and a single
// question cover both. The guild master's skills take GUILD_PT, the guild's own KNIGHT_PT; the
// type of the skill chooses the overload.
std::vector<Stuff> ToLearn(const SkillInformation& stamp) {
  std::vector<Stuff> cost = GuildSkillCosts::ToLearn(stamp);
  cost.push_back(Points(ItemUsageType::GUILD_PT, stamp.learnPoint));
  return cost;
}

std::vector<Stuff> ToLearn(const BuffInformation& song) {
  std::vector<Stuff> cost;
  // A type of 0 or less means no materials, and the cost is the points alone.
  if (song.learnRefineType > 0) {
    cost = RefineData::GetInstance().GetRefineRequire(song, song.learnRefineType, 0);
  }
  cost.push_back(Points(ItemUsageType::KNIGHT_PT, song.learnPoint));
  return cost;
}

// The question tells what is missing.
template <typename Skill>
bool CanPayFor(const Skill& skill) {
  return skill && ClientData::instance().IsConsumeEnough(ToLearn(*skill));
}

// Null where the tables have no such entry. The button is then hidden, and ForgetAllSkill does
// nothing.
RecordPtr<RefineInformation> ForgettingAll() {
  const int type = ConfigIntData::GetInstance().GetConfig("knight_skill_forgetRefine");
  return RefineData::GetInstance().GetDataInfo(type, 0, true);
}
}  // namespace

// ---- The shelf

void SkillShelf::enabled() {
  UIViewFlow::enabled();
  InitializeUI(kListToStart);
}

void SkillShelf::ClickSkillCB(int skillID) {
  selectedID = skillID;
  InitializeUI(kListStays);
}

// Has to run before the rows are drawn, as they compare themselves with the id it stores. An id
// that is not on the shelf falls back to the first skill: with ids 3, 5 and 8, a selected 0
// becomes 3. An empty shelf gives null and leaves the id alone.
template <typename Skill>
Skill SkillShelf::Pick(const std::vector<Skill>& skills) {
  if (skills.empty()) return nullptr;
  const auto picked = std::ranges::find(skills, selectedID, [](const Skill& it) { return it->id; });
  const Skill skill = picked == skills.end() ? skills.front() : *picked;
  selectedID = skill->id;
  return skill;
}

RoutineOf<bool> SkillShelf::Carry(Change change) {
  const bool isDone = co_await Growth::Take(
      {.dialogKey = "2_lobby_itemConsume",
       .cost = {.fixedConsume = change.cost, .title = change.title, .lines = {change.message}},
       .screen = this,
       .send = change.send});
  // The panel may have been closed during the wait. If it is still open it is drawn again, whether
  // or not the change went through.
  if (IsActive()) InitializeUI(kListStays);
  co_return isDone;
}

// ---- The guild master's

void GuildSkillPanel::created() {
  SkillShelf::created();
  if (!helper) return;
  // The helper shows its target only during the tutorial. The condition is set before the helper
  // is switched on.
  helper->isTargetObjectOpening = [] { return CorePorts::Current().inTutorial(); };
  helper->SetEnabled(true);
}

void GuildSkillPanel::InitializeUI(ListPlace place) {
  const auto skills = SkillData::GetInstance().GetGuildSkills();
  const auto picked = Pick(skills);
  const auto fill = [this](GuildSkillObject& row, const auto& skill, int index) {
    row.Setup(*skill, Describe(*skill), index, [this](int id) { ClickSkillCB(id); });
    row.UpdateSelectState(skill->id == selectedID);
  };
  scrollView->Show<GuildSkillObject>(skills, fill, place);
  point->SetText(CountText(Profile().GetRestGuildPoint()));
  if (resetAllBtn) resetAllBtn->SetInteractable(!Profile().guildSkills.empty());

  const bool isLearned = picked && Profile().IsLearnedGuildSkill(picked->id);
  // The detail view reuses the setup of a row, but with no callback for presses.
  if (picked) selectSkill_subUI->Setup(*picked, Describe(*picked), 0, {});
  // At most one of the two buttons shows. A learned skill with a forgetRefineType of -1 cannot be
  // forgotten and shows neither.
  learnBtn->SetActive(picked && !isLearned);
  learnBtn->SetReady(CanPayFor(picked));
  forgetBtn->SetActive(isLearned && picked->forgetRefineType != -1);
}

Routine GuildSkillPanel::LearnSkill() {
  // Relies on the id that Pick stored at the last drawing.
  const auto skill = SkillData::GetInstance().GetDataInfo(selectedID);
  co_await Carry({Caption::Get("2_lobby_guildSkill_title_learn"),
                  Caption::Get("2_lobby_guildSkill_msg_learn", skill->GetName()), ToLearn(*skill),
                  Asked::Bind(ServerAPI::ChangeGuildSkill, kLearn, skill->id)});
}

Routine GuildSkillPanel::ForgetSkill() {
  const auto skill = SkillData::GetInstance().GetDataInfo(selectedID);
  // The button is already hidden for such a skill; this refuses the press if it comes all the
  // same.
  if (skill->forgetRefineType == -1) {
    co_return UIPopUpNoReply::Quick(Caption::Get("2_lobby_guildSkill_cannot_forget"));
  }
  co_await Carry({Caption::Get("2_lobby_guildSkill_title_forget"),
                  Caption::Get("2_lobby_guildSkill_msg_forget", skill->GetName()),
                  GuildSkillCosts::ToForget(*skill),
                  Asked::Bind(ServerAPI::ChangeGuildSkill, kForget, skill->id)});
}

// ---- The guild's

void KnightSkillObject::Setup(std::shared_ptr<const BuffInformation> skill, int index,
                              std::function<void(int)> clickCB) {
  this->clickCB = std::move(clickCB);
  info->Setup(skill, nullptr);
  const int level = Guild().GetKnightSkillLevel(skill->id);
  SetText(learnPoint, to_string(skill->learnPoint));
  SetShown(learnNotYetHint, level == 0);
  // An unlearned skill shows just its highest level, a learned one both: with a highest level of
  // 5, that is "5" at level 0 and "2/5" at level 2.
  SetText(level_title,
          Caption::Get(level > 0 ? "2_lobby_knightSkill_level" : "2_lobby_knightSkill_levelMax"));
  SetText(level_content, (level > 0 ? to_string(level) + "/" : "") + to_string(skill->levelMax));
  // The index is padded to four digits, so that names sort as the numbers do: index 7 with id 120
  // becomes "0007_120".
  SetupUID(Format("{0:0000}_{1}", index, skill->id));
}

void KnightSkillObject::ClickThis() {
  // Works on a copy, because the press redraws the shelf, and Setup then replaces clickCB while it
  // is still running.
  if (const auto click = clickCB) click(info->dataInfo->id);
}

void KnightSkillObject::UpdateSelectState(bool isSelected) { SetShown(selectingHint, isSelected); }

void KnightSkillPanel::InitializeUI(ListPlace place) {
  // The guild can be lost while the panel is open, and each redraw checks for that before anything
  // below reads it.
  if (GuildRules::GuildID().empty() || !ClientData::instance().myKnightInfo) return Close();
  const auto skills = BuffData::GetInstance().GetKnightSkills();
  const auto picked = Pick(skills);
  const auto fill = [this](KnightSkillObject& row, const auto& skill, int index) {
    row.Setup(skill, index, [this](int id) { ClickSkillCB(id); });
    row.UpdateSelectState(skill->id == selectedID);
  };
  scrollView->Show<KnightSkillObject>(skills, fill, place);
  point->SetText(CountText(Guild().GetRestKnightPoint()));

  const bool isPresident = Profile().knightPosition == KnightPosition::President;
  if (resetAllBtn) {
    // Forgetting all is for the president, and only where the tables know its cost. With nothing
    // learned the button stays but cannot be pressed.
    resetAllBtn->SetActive(isPresident && ForgettingAll());
    resetAllBtn->SetInteractable(!Guild().knightSkills.empty());
  }
  const int level = picked ? Guild().GetKnightSkillLevel(picked->id) : 0;
  if (picked) selectSkill_subUI->Setup(picked, 0);
  // Level 0 brings the button for learning, any higher level the one for upgrading, and only for
  // the president. At the highest level the latter stays in sight but cannot be pressed.
  learnBtn->SetActive(isPresident && picked && level == 0);
  upgradeBtn->SetActive(isPresident && level > 0);
  upgradeBtn->SetInteractable(picked && level < picked->levelMax);
  for (const auto& button : {learnBtn, upgradeBtn}) button->SetReady(CanPayFor(picked));
}

Routine KnightSkillPanel::LearnSkill() {
  // Picks again from the shelf, so an id that is no longer there leads to the first skill.
  const auto skill = Pick(BuffData::GetInstance().GetKnightSkills());
  // Only the texts differ between the two; cost and request are the same.
  const std::string mode = Guild().IsLearnedKnightSkill(skill->id) ? "upgrade" : "learn";
  co_await Carry({Caption::Get("2_lobby_knightSkill_title_" + mode),
                  Caption::Get("2_lobby_knightSkill_msg_" + mode, skill->GetName()),
                  ToLearn(*skill), Asked::Bind(ServerAPI::ChangeKnightSkill, kLearn, skill->id)});
}

Routine KnightSkillPanel::ForgetAllSkill() {
  const auto cost = ForgettingAll();
  if (!cost) co_return;
  const bool isDone =
      co_await Carry({Caption::Get("2_lobby_guildSkill_title_forgetAll"),
                      Caption::Get("2_lobby_guildSkill_msg_forgetAll"), cost->GetAllRequire(),
                      Asked::Bind(ServerAPI::ChangeKnightSkill, kForget, -1)});
  if (!isDone) co_return;
  // Carry has redrawn with the old selection and place. Clearing the id and drawing once more puts
  // the shelf back to its start.
  selectedID = 0;
  InitializeUI(kListToStart);
}
