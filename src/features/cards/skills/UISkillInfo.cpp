/*
 * Fills the widgets of a row or a detail with one skill of one card. Setup keeps the subject,
 * works out a SkillState from it once, and hands that state to the steps that set buttons, levels,
 * texts and numbers, so they all agree. The button operations read the kept subject again and pass
 * the skill's id to the owner's callbacks; nothing here changes the card. Other players' cards go
 * through the same path, but the state then offers no step.
 */
#include "features/cards/skills/UISkillInfo.h"

#include "core/texts/Caption.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/skills/AttributeKey.h"
#include "masterdata/skills/SkillData.h"
#include "ui/framework/cells/TagLabels.h"
#include "ui/framework/widgets/SwitchGOButton.h"

REGISTER_COMPONENT(UISkillInfo);

namespace {
using std::to_string;

// The first match wins, so an id that fills two roles gets the caption listed earlier. An id that
// matches none is captioned as an ordinary skill.
const char* KindOf(int id, const CardInformation& info, int limit) {
  const std::pair<int, const char*> kinds[] = {
      {info.GetUltimateSkill(limit), "2_lobby_character_skillHint_ultimate"},
      {info.spUltimate, "2_lobby_character_skillHint_spUltimate"},
      {info.GetPassiveSkill(limit + 1), "2_lobby_character_skillHint_pskill"},
      {info.awaken_pskill, "2_lobby_character_skillHint_pskill_awaken"},
      {info.classSkill, "2_lobby_character_skillHint_classskill"},
      {info.sup_skill, "2_lobby_character_skillHint_sup_skill"},
      {info.sup_pskill, "2_lobby_character_skillHint_sup_pskill"}};
  for (const auto& [skill, caption] : kinds) {
    if (skill == id) return caption;
  }
  return "2_lobby_character_skillHint_skill";
}

// An empty text hides it.
void ShowText(const Ref<Label>& label, const std::string& text) {
  SetText(label, text);
  SetShown(label, !text.empty());
}

// The id carries the skill's number, so it is registered again each time the row is given another
// skill.
void NameButton(const Ref<Button>& button, const std::string& id) {
  if (!button) return;
  button->buttonID = id;
  button->RegisterID();
}
}  // namespace

// Needs a card in the view and an id that SkillData knows, since both are used unchecked.
SkillState::SkillState(const CardView& view, int id)
    : skillInfo(SkillData::GetInstance().GetDataInfo(id)) {
  const Card& card = *view.card;
  enhancement = card.GetAttribute(AttributeKey::Card::skill + to_string(id));
  isSkillAwakened = card.GetAttribute(AttributeKey::Card::awakenSkill + to_string(id)) > 0;
  isAwaken = card.HasExtraQualify(Card::QualifyKey::awaken);
  isAwakenSP = card.HasExtraQualify(Card::QualifyKey::awaken_sp);
  cap = skillInfo->GetEnhanceMax(isAwaken, isAwakenSP);
  // For another player's card the three flags of possible steps keep their false.
  if (!view.IsOwn()) return;
  std::vector<Stuff> costs;
  // Awakening is asked about the level after the present one: with enhancement 4 it asks for 5.
  // The call also fills lacksForAwakening, while the costs are not kept.
  isAwakenable = skillInfo->CanAwaken(enhancement + 1, &card, lacksForAwakening, costs);
  canRefine = skillInfo->CanRefine(enhancement, isAwaken, isAwakenSP);
}

void UISkillInfo::Setup(Subject subject) {
  subject_ = std::move(subject);
  const CardView& view = subject_.view;
  // Taken after subject_ is replaced, and only once, so that the steps below work from the same
  // reading of the card.
  const SkillState state(view, subject_.skill.id);
  if (hintLabel) {
    hintLabel->SetText(Caption::Get(KindOf(subject_.skill.id, *view.cardInfo, view.card->limit)));
  }
  if (disableReasonLabel) ShowText(disableReasonLabel, WhyNotLearned(state));
  ShowButtons(state);
  ShowLevel(state);
  UpdateDisplayUI(state);
  // The texts above may have changed their size, so the table is laid out again before the view
  // goes back to its start.
  if (infoTable) infoTable->Reposition();
  if (infoView) infoView->ResetPosition();
}

// With isUseMyCards off she counts as level 1 and limit 0: a skill with learnLV 1 and learnBreak 0
// is open, one with learnLV 20 is locked.
bool UISkillInfo::IsLocked() const {
  const Card& card = *subject_.view.card;
  return (subject_.isUseMyCards ? card.GetLevel() : 1) < subject_.skill.learnLV ||
         (subject_.isUseMyCards ? card.limit : 0) < subject_.skill.learnBreak;
}

std::string UISkillInfo::WhyNotLearned(const SkillState& state) const {
  const CardSkillLimited& skill = subject_.skill;
  const CardView& view = subject_.view;
  if ((subject_.isUseMyCards ? view.card->GetLevel() : 1) < skill.learnLV) {
    return Caption::Get("2_lobby_character_learnSkillLv", to_string(skill.learnLV));
  }
  // Too low a level has already returned above, so only a missing limit break can be the cause
  // here.
  if (IsLocked()) {
    return Caption::Get("2_lobby_character_learnSkillBreak", to_string(skill.learnBreak));
  }
  if (skill.id == view.cardInfo->awaken_pskill && !state.isAwaken) {
    return Caption::Get("2_lobby_character_learnSkillAwaken");
  }
  if (skill.id == view.cardInfo->awakenSP_pskill && !state.isAwakenSP) {
    return Caption::Get("2_lobby_character_learnSkillAwakenSP");
  }
  return {};
}

void UISkillInfo::ShowButtons(const SkillState& state) {
  const bool isOwn = subject_.view.IsOwn();
  const bool isOffered = isOwn && subject_.refineCB && state.enhancement < state.cap;
  SetShown(awakenBtn, state.isAwakenable);
  NameButton(awakenBtn, "AwakenSkill_" + to_string(subject_.skill.id));
  // Gives way to the awakening button, and goes for good once the skill is awakened. At the cap it
  // stays but goes flat, unless invisibleCannotEnhance hides it.
  SetShown(upgradeBtn, isOwn && state.cap > 0 && !state.isAwakenable && !state.isSkillAwakened &&
                           (isOffered || !invisibleCannotEnhance));
  if (upgradeBtn) upgradeBtn->SetInteractable(isOffered);
  NameButton(upgradeBtn, "EnhanceSkill_" + to_string(subject_.skill.id));
  SetShown(hint_canEnhance, isOffered && !IsLocked() && state.CanEnhance());
  SetShown(hint_canAwake, state.isAwakenable && !state.lacksForAwakening);
}

void UISkillInfo::ShowLevel(const SkillState& state) {
  const bool hasLevels = state.enhancement != 0 || state.cap != 0;
  SetShown(levelLabel, hasLevels);
  SetShown(levelMaxLabel, hasLevels);
  // With type 1, enhancement 0 of cap 4 reads as 1 of 5; with other types it reads as 0 of 4.
  const int first = levelDisplayType == 1 ? 1 : 0;
  SetText(levelLabel, Caption::Get("2_equip_level_type_" + to_string(levelDisplayType),
                                   to_string(state.enhancement + first)));
  SetText(levelMaxLabel, to_string(state.cap + first));
}

void UISkillInfo::UpdateDisplayUI(const SkillState& state) {
  const CardView& view = subject_.view;
  const int limit = view.card->limit;
  // An awakened skill is shown as the skill it turns into, while its level is still the one stored
  // under the original id. With -1 the original is shown.
  const int awakenedID =
      state.isSkillAwakened ? view.cardInfo->GetAwakenSkill(subject_.skill.id, limit) : -1;
  const auto shown =
      awakenedID > 0 ? SkillData::GetInstance().GetDataInfo(awakenedID) : state.skillInfo;
  SetShown(hint_awaken, awakenedID > 0);
  SetText(nameLabel, shown->GetName());
  SetShown(fackIcon, !(icon && shown->GetSprite(icon.Get())));
  // Costs are looked up by a level that counts from 1, the texts below by the enhancement that
  // counts from 0.
  ShowNumbers(*shown, state.enhancement + 1);
  if (tagTable && tagPrefab) {
    TagLabels::Explanations unused;
    TagLabels::Show(shown->tag, *tagPrefab, *tagTable, tagList, unused);
  }
  // The card's stats are worked out only if a label will use them.
  if (!infoLabel && !effectInfoLabel) return;
  const AbilityStatus::ForInt stats = view.Status();
  SetText(infoLabel,
          shown->GetInfo(stats.atk, stats.mag, state.enhancement, stats.skillPowerRate, limit));
  SetText(effectInfoLabel, shown->GetEffectInfo(stats.atk, stats.mag, state.enhancement,
                                                stats.skillPowerRate, limit));
}

void UISkillInfo::ShowNumbers(const SkillInformation& shown, int level) {
  // Zero and below become an empty text, which makes ShowText hide the label.
  const auto above0 = [](int number) { return number > 0 ? to_string(number) : ""; };
  ShowText(mpCostLabel, shown.IsPassive() ? "" : above0(shown.GetMPCost(level)));
  ShowText(spCostLabel, above0(shown.GetSPCost(level)));
  ShowText(cdLabel, shown.cd > 0 && showCDHint ? Format("CD：{0}", shown.cd) : above0(shown.cd));
  // A range from 1 to 1 reads "1", one from 1 to 3 reads "1～3".
  SetText(rangeLabel, shown.rangeMin == shown.rangeMax
                          ? to_string(shown.rangeMin)
                          : Format("{0}～{1}", shown.rangeMin, shown.rangeMax));
  if (targetLabel) targetLabel->SetText(Caption::GetSkillTarget(shown.target));
}

void UISkillInfo::ClkSkill() {
  // Called through a copy, because the callback may set up this row anew and so replace the one in
  // subject_ while it runs. AwakeSkill does the same.
  if (const Callback refine = subject_.refineCB; refine && subject_.view.IsOwn()) {
    refine(subject_.skill.id);
  }
}

void UISkillInfo::AwakeSkill() {
  if (const Callback awaken = subject_.awakenCB; awaken && subject_.view.IsOwn()) {
    awaken(subject_.skill.id);
  }
}

void UISkillInfo::OpenDetailInfo() {
  if (detailSwitchGO) detailSwitchGO->ForceOpen();
  // The whole subject goes along, callbacks included, so the detail offers the same steps as the
  // row.
  if (detailSkillInfo) detailSkillInfo->Setup(subject_);
}
