/*
 * Turns the stages of the curves and the bonuses of items into labels. For a card, Show copies it,
 * picks its present or its highest values, and sends each through ShowLine, which finds the
 * reached and the next stage and writes their texts; ShowSkill first works out the enhancement and
 * then takes the same path. The item panel stands apart: it adds up what the held items give and
 * redraws when the sums differ from those last shown.
 */
#include "features/cards/collection/CollectionAbilities.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Optional.h"
#include "features/cards/skills/UISkillInfo.h"
#include "masterdata/items/Item.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/skills/AttributeKey.h"
#include "masterdata/skills/SkillData.h"
#include "model/ClientData.h"
#include "ui/framework/widgets/StarAnimation.h"

REGISTER_COMPONENT(UICardLibraryAbilityObject);
REGISTER_COMPONENT(CollectionGainsPage);
REGISTER_COMPONENT(UIAbilityItemInfoPanel);

using std::to_string;

namespace {
// The text is set even when empty, so a hidden label does not keep an old one.
void ShowUnlessEmpty(const Ref<Label>& label, const std::string& text) {
  SetText(label, text);
  SetShown(label, !text.empty());
}
}  // namespace

// Expects the rows in rising order of `ordinal`: the last one reached wins, and the first one
// beyond is next. With stages at 1, 5 and 10, a value of 6 gives 5 and 10; 0 gives none and 1; 10
// gives 10 and none.
CurveStages CurveStages::At(const std::vector<Row>& rows, int value) {
  CurveStages stages;
  for (const Row& row : rows) {
    if (row->ordinal <= value) {
      stages.current = row;
    } else if (!stages.next) {
      stages.next = row;
    }
  }
  return stages;
}

// ---- One card

std::string UICardLibraryAbilityObject::GetCurveAbilityDataString(
    const CurveAbilityInformation* row) {
  if (!row) return {};
  AbilityStatus::ForDouble sum;
  AbilityStatus::MergeAbility(sum, AbilityStatus::ForDouble(*row));
  std::string text;
  for (const auto& [name, value] :
       AbilityStatus::ParseToDictionary(AbilityStatus::ParseForView(sum))) {
    // Skipped before the link symbol is added, so that the symbol stands only between two written
    // entries.
    if (value == 0) continue;
    // A negative number brings its own sign, so just the plus is added: 5 becomes "+5", -2 stays
    // "-2".
    const std::string sign = value < 0 ? "" : "+", number = Format("{0}", value);
    if (!text.empty()) text += Caption::Get("ability_link_symbol");
    // Captions for targeted abilities take the number inside their text; for the others it follows
    // after a space.
    text += AbilityStatus::IsTargetAbilityDouble(name)
                ? Caption::Get("2_lobby_build_extra_" + name, sign + number)
                : Caption::Get("ability_" + name) + ' ' + sign + number;
  }
  return text;
}

void UICardLibraryAbilityObject::Show(const Card* card, Reach reach) {
  // Works on a copy because ShowSkill may raise the enhancement in it. A null card leads to an
  // empty view, which hides the object.
  view_ = CardView::Of(card ? std::make_shared<Card>(*card) : nullptr);
  SetActive(static_cast<bool>(view_));
  if (!view_) return;
  const CardInformation& info = *view_.cardInfo;
  const bool isNow = reach == Reach::Now;
  const int breaks = isNow ? card->limit : info.limit;
  const int levels = isNow ? card->GetLevel(&info) : CardData::GetMaxLevelPossible(info);
  StarAnimation::AutoInitializeList(nullptr, limits, info.limit, breaks, info.limit);
  ShowLine(limit, info.libraryAbilityLimit, breaks, reach);
  SetText(levelLabel, to_string(levels));
  ShowLine(level, info.libraryAbilityLevel, levels, reach);
  ShowSkill(skill1, skill1InfoObj.Get(), info.GetSkill1(card->limit), reach);
  ShowSkill(skillUlt, skillUltInfoObj.Get(), info.GetUltimateSkill(card->limit), reach);
}

void UICardLibraryAbilityObject::ShowLine(const Line& line, int curve, int value,
                                          Reach reach) const {
  auto stages = CurveStages::At(
      CurveAbilityData::GetInstance().GetDataInfos(curve, view_.cardInfo->rare), value);
  // At the highest values there is nothing to look forward to; without a next stage both of its
  // labels come out empty and are hidden.
  if (reach == Reach::AtMost) stages.next = nullptr;
  ShowUnlessEmpty(line.currentValueLabel, GetCurveAbilityDataString(stages.current.get()));
  ShowUnlessEmpty(line.nextValueLabel, GetCurveAbilityDataString(stages.next.get()));
  ShowUnlessEmpty(
      line.nextOrdinalLabel,
      stages.next ? Caption::Get("collection_next_at", to_string(stages.NextOrdinal())) : "");
  SetShown(line.disableObject, !stages.current);
}

void UICardLibraryAbilityObject::ShowSkill(const Line& line, UISkillInfo* row, int skillID,
                                           Reach reach) const {
  const auto skill = SkillData::GetInstance().GetDataInfo(skillID);
  // A reference into the copied card: raising it here also changes what Setup shows below, so it
  // has to happen first.
  int& enhancement = view_.card->attribute[AttributeKey::Card::skill + to_string(skillID)];
  if (skill && reach == Reach::AtMost) enhancement = skill->GetEnhanceMax(false, false);
  // The curve is asked for one more than the enhancement, so a skill at 0 already stands at 1, and
  // one at 3 stands at 4.
  ShowLine(line, view_.cardInfo->libraryAbilitySkill, enhancement + 1, reach);
  if (row && skill) row->Setup({.view = view_, .skill = {.id = skillID}});
}

void CollectionGainsPage::Show() {
  // A record without collection abilities is passed on as null, which hides the whole object.
  const Card* card = View().cardInfo->HasLibraryAbility() ? View().card.get() : nullptr;
  showsMax ? uiCardLibraryAbilityObject->ShowMax(card)
           : uiCardLibraryAbilityObject->ShowCurrent(card);
}

// ---- The items

void UIAbilityItemInfoPanel::Refresh() {
  // The order is hp, mp, atk, def, agi, mag, mdef. `adds` and `lines` are matched with it by
  // index, so all three must change together.
  std::array<int64_t, 7> sums{};
  for (const auto& item : ClientData::instance().myItems) {
    const auto info = ItemData::GetInstance().Find(item->id);
    // An item counts once however many are held, as `amount` is just tested here and not
    // multiplied in.
    if (!info || info->usage != ItemUsageType::AbilityItem || item->amount < 1) continue;
    const std::array adds{info->hp,  info->mp,  info->atk, info->def,
                          info->agi, info->mag, info->mdef};
    for (size_t i = 0; i < sums.size(); ++i) sums[i] += adds[i];
  }
  // Stores the new sums and compares the old ones. This runs every frame, so unchanged sums end
  // here. Before the first drawing the optional is empty and equals nothing, so even sums of zero
  // get drawn once.
  if (std::exchange(shownSums_, sums) == sums) return;

  const std::pair<const char*, Ref<Label>> lines[] = {
      {"hp", hpLabel},   {"mp", mpLabel},   {"atk", atkLabel},  {"def", defLabel},
      {"agi", agiLabel}, {"mag", magLabel}, {"mdef", mdefLabel}};
  for (size_t i = 0; i < sums.size(); ++i) {
    const std::string caption = std::string("2_lobby_library_reward_") + lines[i].first;
    ShowUnlessEmpty(lines[i].second, sums[i] ? Caption::Get(caption, CountText(sums[i])) : "");
  }
  SetShown(noneLabel, std::ranges::all_of(sums, [](int64_t sum) { return sum == 0; }));
  // Comes last, when it is settled which labels are shown.
  if (grid) grid->Reposition();
}
