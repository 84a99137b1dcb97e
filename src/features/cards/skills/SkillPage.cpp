/*
 * Shows the skills of the profile's card and lets the player refine or awaken them. `Show` draws
 * the badge and tab, `ShowContent` the rows and whichever dialogs are open. Each row receives a
 * subject whose callbacks build an `Offer`, a step together with the reason it may be refused, and
 * pass it to `Take`. A step carries the profile's `Refresher` as its redraw, which leads back to
 * both drawing methods.
 */
#include "features/cards/skills/SkillPage.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/cards/profile/CharaProfile.h"
#include "features/equipment/consume/ItemConsumerForCard.h"
#include "masterdata/skills/SkillData.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/widgets/SwitchGOButton.h"

REGISTER_COMPONENT(UISkillFlowObj);
REGISTER_COMPONENT(UISkillFlow);
REGISTER_COMPONENT(SkillPage);

namespace {
constexpr FailureCaptions kEnhance{"2_lobby_character_EnhanceSkill",
                                   "2_lobby_character_EnhanceSkillFailed"};

std::vector<CardSkillLimited> SkillsOf(const CardView& view) {
  return view.cardInfo->GetAllSkill(view.card->limit);
}

// A skill whose effects have no words of their own is described as a whole.
std::string EffectOf(const SkillInformation& skill, const AbilityStatus::ForInt& stats, int at,
                     int limit) {
  const std::string text =
      skill.GetEffectInfo(stats.atk, stats.mag, at, stats.skillPowerRate, limit);
  // Text made of spaces and line breaks alone counts as having no words.
  if (text.find_first_not_of(" \n") != std::string::npos) return text;
  return skill.GetInfo(stats.atk, stats.mag, at, stats.skillPowerRate, limit);
}

// The sequence holds places in the card's skills.
void ShowSequence(const Ref<BaseScrollView>& table, const UISkillInfo::Subject& subject,
                  std::vector<int> sequence, bool repeats) {
  if (!table) return;
  const std::vector<int>& skills = subject.view.cardInfo->skills;
  // Places outside the card's skills go before the last row is worked out, so the loop mark lands
  // on a row that exists. With three skills, {0, 2, 5} becomes {0, 2} and the second row gets the
  // mark. The sequence is a copy, so the card's record stays as it is.
  std::erase_if(sequence, [&](int place) { return place < 0 || place >= std::ssize(skills); });
  const auto last = std::ssize(sequence) - 1;
  table->Show<UISkillFlowObj>(sequence, [=](UISkillFlowObj& row, int place, int index) {
    SetShown(row.nextSkill, index > 0);
    SetShown(row.loop, repeats && index == last);
    // Each row needs its own subject: the view and callbacks are shared, and only the skill
    // differs.
    UISkillInfo::Subject one = subject;
    one.skill = {.id = skills[static_cast<size_t>(place)]};
    row.Setup(std::move(one));
  });
}
}  // namespace

void UISkillFlow::Setup(const UISkillInfo::Subject& subject) {
  const CardInformation& info = *subject.view.cardInfo;
  // A card without a starting sequence hides these parts and shows the loop alone.
  for (const auto& part : startUIList) part->SetActive(!info.startSkillSequence.empty());
  ShowSequence(startTable, subject, info.startSkillSequence, false);
  ShowSequence(loopTable, subject, info.loopSkillSequence, true);
}

// ---- What is shown

void SkillPage::Show() {
  const auto skills = SkillsOf(View());
  SetShown(hint_enhanceSkill, std::ranges::any_of(skills, [this](const CardSkillLimited& skill) {
             return SkillState(View(), skill.id).CanEnhance();
           }));
  if (skillBtn) skillBtn->SetInteractable(!skills.empty());
  SetText(skillToggle, Caption::Get(View().isOtherPlayerData ? "2_lobby_character_skillHint_title"
                                                             : "2_lobby_character_skillPowerUp"));
}

UISkillInfo::Subject SkillPage::SubjectOf(CardSkillLimited skill) {
  return {.view = View(),
          .skill = skill,
          .refineCB = [this](int id) { StartRoutine(Take(GetRefineSkillParam(id))); },
          .awakenCB = [this](int id) { StartRoutine(Take(GetAwakenSkillParam(id))); }};
}

void SkillPage::ShowContent() {
  SetShown(refineListBtn, View().IsOwn());
  if (skillScrollView) {
    // The first drawing after `Left` begins at the top. Later ones, such as the redraw after a
    // refinement, keep the place the player had scrolled to.
    skillScrollView->Show<UISkillInfo>(
        SkillsOf(View()),
        [this](UISkillInfo& row, const CardSkillLimited& skill) {
          row.detailSwitchGO = detailSwitch;
          row.detailSkillInfo = detailSkillInfo;
          row.Setup(SubjectOf(skill));
        },
        std::exchange(isAtStart_, false) ? kListToStart : kListStays);
  }
  if (detailSkillInfo && detailSkillInfo->IsActive()) {
    // Set up again with the skill it already shows, so an open detail follows a change of the
    // card.
    detailSkillInfo->Setup(SubjectOf(detailSkillInfo->Shown().skill));
  }
  ShowFixedRow(passiveSkillInfo, View().cardInfo->GetPassiveSkill(View().card->limit));
  ShowFixedRow(ultimateSkillInfo, View().cardInfo->GetUltimateSkill(View().card->limit));
  // The skill is left empty because `ShowSequence` puts one in for each row.
  if (skillFlow && skillFlow->IsActive()) skillFlow->Setup(SubjectOf({}));
  if (skillRefineScrollView && skillRefineScrollView->IsActive()) RefreshSkillRefineList();
}

void SkillPage::ShowFixedRow(const Ref<UISkillInfo>& row, int id) {
  // An id of 0 or less means that the card has no such skill, and the row is hidden.
  SetShown(row, id > 0);
  if (row && id > 0) row->Setup(SubjectOf({.id = id}));
}

void SkillPage::Left() {
  isAtStart_ = true;
  for (const auto& dialog : {detailSwitch, flowSwitch, refineSwitch}) {
    if (dialog) dialog->ForceClose();
  }
}

void SkillPage::OpenFlow() {
  // Opened first, since `ShowContent` fills the flow only while it is active.
  flowSwitch->ForceOpen();
  ShowContent();
}

void SkillPage::OpenRefineList() {
  if (!View().IsOwn()) return;
  refineSwitch->ForceOpen();
  RefreshSkillRefineList();
}

void SkillPage::RefreshSkillRefineList() {
  std::vector<Offer> offers;
  for (const CardSkillLimited& skill : SkillsOf(View())) {
    // A skill that cannot be refined at all gets no row.
    if (SkillState(View(), skill.id).cap < 1) continue;
    Offer offer = GetRefineSkillParam(skill.id);
    // One that is at its cap keeps its row.
    if (!offer.failedReason.empty() && offer.failedReason != "2_lobby_enhance_no_refineType")
      continue;
    // The row is the dialog.
    offer.step.dialogKey.clear();
    offers.push_back(std::move(offer));
  }
  const auto fill = [this](ItemConsumerForCard& row, const Offer& offer) {
    // The row's callback holds a copy of the offer made before `okCB` is set, so the offer does
    // not contain its own callback. It is the offer of the last drawing, which is why
    // `ShowContent` refreshes this list while it is open.
    ItemConsumer::Consumption cost = offer.step.cost;
    cost.okCB = [this, offer] { StartRoutine(Take(offer)); };
    row.Setup(std::move(cost));
    // A skill at its cap shows its row without the button.
    row.SetOKVisible(offer.failedReason.empty());
  };
  skillRefineScrollView->Show<ItemConsumerForCard>(offers, fill, kListStays);
}

// ---- The steps

Growth::Step SkillPage::StepOf(const char* action, int id) const {
  // Both kinds of step share this: the request names the card and the skill, and the caller adds
  // title, lines and cost. It reads the card directly, so the view must have one.
  const std::string& assetID = View().card->assetID;
  Growth::Step step{.dialogKey = "2_lobby_itemConsume_enhance",
                    .cost = {.assetID = assetID},
                    .captions = kEnhance,
                    .screen = Profile(),
                    .send = Growth::Action("card", action, assetID, Json::Object({{"id", id}})),
                    .redraw = Profile().Refresher()};
  // The extra question is filled in only if `Asks` says so for this key.
  if (Growth::Asks("charaProfile_AskForUpgrate_skill")) {
    step.cost.preAsk_title = Caption::Get("2_lobby_character_skillPowerUp");
    step.cost.preAsk_content = Caption::Get("2_lobby_character_skillPowerUp_askInfo");
  }
  return step;
}

SkillPage::Offer SkillPage::GetRefineSkillParam(int id) const {
  const SkillState state(View(), id);
  const AbilityStatus::ForInt stats = View().Status();
  Offer offer{StepOf("refine", id)};
  ItemConsumer::Consumption& cost = offer.step.cost;
  cost.title = state.skillInfo->GetName();
  // First the present stage, then the next one, each as an effect followed by its level. Stages
  // count from 0 and levels from 1: stage 2 with cap 5 shows levels 3 and 4. At the cap nothing is
  // added, so stage 5 shows level 6 twice.
  for (const int at : {state.enhancement, state.enhancement + (state.enhancement < state.cap)}) {
    cost.lines.push_back(EffectOf(*state.skillInfo, stats, at, View().card->limit));
    cost.lines.push_back(Caption::Get("2_lobby_item_itemConsume_cardExp_level") +
                         std::to_string(at + 1));
  }
  // The reason is passed along with the cost request; an empty one afterwards means that the step
  // can be taken.
  cost.fixedConsume = state.skillInfo->GetRefineRequire(state.enhancement, offer.failedReason,
                                                        state.isAwaken, state.isAwakenSP);
  return offer;
}

SkillPage::Offer SkillPage::GetAwakenSkillParam(int id) const {
  const SkillState state(View(), id);
  const Card& card = *View().card;
  Offer offer{StepOf("awakenSkill", id)};
  ItemConsumer::Consumption& cost = offer.step.cost;
  cost.fixedConsume = state.skillInfo->GetAwakenRequire(&card, offer.failedReason);
  // Returns before the awakened skill is looked up, so that record is followed only for an offer
  // that can be taken.
  if (!offer.failedReason.empty()) return offer;
  const auto stats =
      AbilityStatus::ParseToInt(View().cardInfo->GetStatus_all(GetStatusInput(card)));
  const auto describe = [&](const SkillInformation& skill, int at) {
    return Caption::Get("2_lobby_enhance_skill_Awaken_info",
                        {skill.GetName(), skill.GetInfo(stats.atk, stats.mag, at,
                                                        stats.skillPowerRate, card.limit)});
  };
  const auto awakened =
      SkillData::GetInstance().GetDataInfo(View().cardInfo->GetAwakenSkill(id, card.limit));
  cost.title = Caption::Get("2_lobby_enhance_skill_Awaken_title", state.skillInfo->GetName());
  // Two descriptions, each followed by its caption. The awakened skill is described one stage
  // higher: from stage 2 the texts are for 2 and 3.
  cost.lines = {describe(*state.skillInfo, state.enhancement),
                Caption::Get("2_lobby_enhance_skill_notAwaken"),
                describe(*awakened, state.enhancement + 1),
                Caption::Get("2_lobby_enhance_skill_Awaken")};
  return offer;
}

// The offer is taken by value because a routine can outlive its caller, and its own parameter
// lives as long as it does. A refusal ends the routine, so the step is not sent.
Routine SkillPage::Take(Offer offer) {
  if (!offer.failedReason.empty()) co_return co_await Growth::Refuse(offer.failedReason);
  co_await Growth::Take(std::move(offer.step));
}
