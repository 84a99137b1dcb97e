/*
 * Extends the cost dialog with what a card or piece gains: changed stats, skills, stars, artwork.
 * Each Setup finds the card first, fills its own widgets and hands the Consumption to the base
 * dialog, which keeps it in cost. The awakening dialog draws its own parts in ShowList instead, so
 * they are renewed each time it is shown. OK passes through AfterQuestion before the caller's
 * action runs.
 */
#include "features/equipment/consume/ItemConsumerForCard.h"

#include "core/files/FileManager.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/values/Json.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ColorTweens.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "features/cards/skills/UISkillInfo.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/skills/SkillData.h"
#include "model/ClientData.h"
#include "ui/framework/bound/DataSource.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/lists/BaseUITable.h"
#include "ui/framework/widgets/StarAnimation.h"

REGISTER_COMPONENT(ItemConsumerForCard);
REGISTER_COMPONENT(ItemConsumerForCardRareUp);
REGISTER_COMPONENT(ItemConsumerForCardAwaken);

namespace {
constexpr float kBlinkSeconds = 0.5f;

AbilityStatus::ForInt StatsIn(const std::string& json) {
  AbilityStatus::ForDouble status;
  if (!json.empty()) ReadJson(json, status);
  return AbilityStatus::ParseToInt(status);
}

// Rates are left out. A stat that goes from 1200 to 1350 shows the old value followed by +150 in
// colour; an unchanged one gets no number after it.
std::string ChangesOf(const AbilityStatus::ForInt& before, const AbilityStatus::ForInt& after) {
  Json changes = Json::Object();
  for (const AbilityStatus::Stat& stat : AbilityStatus::Stats()) {
    if (stat.IsRate()) continue;
    // Widened before subtracting, so that the difference cannot overflow an int.
    const int64_t change = int64_t{after.*stat.whole} - before.*stat.whole;
    const std::string more = change == 0 ? "" : (change > 0 ? "+" : "") + CountText(change);
    changes.Set(stat.name, Format("{0:N0}[FFD95F]{1}[-]", before.*stat.whole, more));
  }
  return changes.Write();
}

void Blink(Sprite& mark, bool blinks) {
  // Stars are reused between set-ups. An earlier fade has to stop and the alpha return to 1, or a
  // star that no longer blinks could stay half transparent.
  if (auto* fade = mark.GetComponent<TweenAlpha>()) fade->SetEnabled(false);
  mark.SetAlpha(1);
  if (!blinks) return;
  mark.SetActive(true);
  TweenAlpha& fade = TweenAlpha::Begin(mark.GetObject(), kBlinkSeconds, 0);
  fade.style = TweenStyle::PingPong;
  fade.ease = Ease::InOutQuad;
}
}  // namespace

// ---- Any growth

void ItemConsumerForCard::Setup(Consumption given) {
  card = ShowCard(cardUI.Get(), given.assetID);
  // The ID may belong to a piece of equipment, which is looked up only when no card has it.
  const auto piece = card ? nullptr : ClientData::instance().myAssets.Get(given.assetID);
  SetShown(pieceUI, piece != nullptr);
  if (pieceUI && piece) pieceUI->Setup(0, piece);
  SetShown(skillPowerGroupObj, card && card->cardType != 1);
  // The first entry holds the stats before, the second those after; with fewer than two there is
  // nothing to compare.
  const bool compares = given.ability_json.size() > 1;
  SetShown(changeAbility, compares);
  if (changeAbility && compares) {
    changeAbility->SetSource(
        ChangesOf(StatsIn(given.ability_json[0]), StatsIn(given.ability_json[1])));
  }
  SetShown(skill_uiTable, card != nullptr);
  if (skill_uiTable && card) ShowSkills(compares ? given.ability_json[1] : "");
  // Last, because it moves given away, and the lines above still read from it.
  ItemConsumer::Setup(std::move(given));
}

void ItemConsumerForCard::ShowSkills(const std::string& statsAfter) {
  const CardView view = CardView::Of(card);
  if (!view) return;
  const AbilityStatus::ForInt stats = StatsIn(statsAfter);
  // Skills are listed and described for the next limit: a card at limit 2 shows them as at 3, with
  // the stats after the growth where these were given.
  const int limit = card->limit + 1;
  skill_uiTable->Show<UISkillInfo>(
      view.cardInfo->GetAllSkill(limit),
      [view, stats, limit](UISkillInfo& row, const CardSkillLimited& skill) {
        row.Setup({.view = view, .skill = skill});
        const SkillState state(view, skill.id);
        SetText(row.extraLabel, state.skillInfo->GetInfo(stats.atk, stats.mag, state.enhancement,
                                                         stats.skillPowerRate, limit));
      });
}

void ItemConsumerForCard::Ok() {
  // Names the base version on purpose: a plain Ok() would dispatch back here and ask the question
  // again.
  AfterQuestion([this] { ItemConsumer::Ok(); });
}

void ItemConsumerForCard::Ok_withoutClose() {
  AfterQuestion([this] {
    // Runs a copy, since the action may set the still open dialog up anew and so replace cost.
    if (const Action ok = cost.okCB) ok();
  });
}

void ItemConsumerForCard::OkAvailible(bool availible) { okBtn->SetInteractable(availible); }
void ItemConsumerForCard::SetOKVisible(bool isVisible) { okBtn->SetActive(isVisible); }

// ---- A higher rank

void ItemConsumerForCardRareUp::Setup(Consumption given) {
  ItemConsumerForCard::Setup(std::move(given));
  // Reads cost, not given, which was moved away by the call above. The second message line decides
  // whether this part is shown.
  SetShown(levelMaxRoot, cost.lines.size() > 1 && !cost.lines[1].empty());
  if (msgTable) msgTable->Reposition();
  // Places count from 0, so place card->rare is the star to be gained: at rank 3, places 0 to 3
  // are lit and only place 3 is marked as new and blinks. Without a card the loop does not run.
  for (int place = 0; card && place < static_cast<int>(stars.size()); ++place) {
    StarAnimation& star = *stars[static_cast<size_t>(place)];
    star.Setup(place <= card->rare, place == card->rare);
    Blink(*star.reach_new, place == card->rare);
  }
}

// ---- An awakening

void ItemConsumerForCardAwaken::Setup(Consumption given) {
  // The card must be set before the base Setup, which may call ShowList at once. Unlike the plain
  // card dialog, this one refuses an empty ID too.
  card = ShowCard(cardUI.Get(), given.assetID);
  card ? ItemConsumer::Setup(std::move(given)) : Refuse();
}

void ItemConsumerForCardAwaken::Ok() {
  AfterQuestion([this] { ItemConsumer::Ok(); });
}

void ItemConsumerForCardAwaken::ShowList() {
  okBtn->SetInteractable(ShowCosts());
  const auto cardInfo = card ? CardData::GetInstance().GetDataInfo(card->id) : nullptr;
  if (!cardInfo) return;
  // Any key other than awaken uses the level of the second awakening.
  const bool isFirst = cardQualify == Card::QualifyKey::awaken;
  const int level = isFirst ? cardInfo->awakenLevel : cardInfo->awakenSPLevel;
  // A level of 0 means no condition, so the line is hidden. A card exactly at the level has
  // reached it.
  SetShown(otherConditionUIPrefab, level > 0);
  const std::string isReached =
      Caption::Get(card->GetLevel() >= level ? "x_isReach" : "x_isntReach");
  SetText(otherConditionUIPrefab,
          Caption::Get("2_lobby_cardAwaken_needLv", {std::to_string(level), isReached}));
  ShowArtwork(*cardInfo);
  ShowPassiveSkill(*cardInfo);
}

void ItemConsumerForCardAwaken::ShowPassiveSkill(const CardInformation& cardInfo) {
  // Keys other than these two give 0, which hides the skill.
  const int id = cardQualify == Card::QualifyKey::awaken      ? cardInfo.awaken_pskill
                 : cardQualify == Card::QualifyKey::awaken_sp ? cardInfo.awakenSP_pskill
                                                              : 0;
  SetShown(extraSkillPrefab, id > 0);
  if (!extraSkillPrefab || id <= 0) return;
  extraSkillPrefab->Setup({.view = CardView::Of(card), .skill = {.id = id}});
}

void ItemConsumerForCardAwaken::ShowArtwork(const CardInformation& cardInfo) {
  // ShowList runs at every showing, so the former picture has to go first or they would pile up
  // under CGRoot.
  if (artwork_) artwork_->Destroy();
  const CardAsset artwork = cardInfo.GetCardCG(cardQualify);
  // Both the bundle and the asset name are needed to open a picture; without either, the place
  // stays empty.
  if (!CGRoot || artwork.bundle.empty() || artwork.asset.empty()) return;
  artwork_ = FileManager::OpenUI(artwork.bundle, artwork.asset, CGRoot.Get());
  RefreshViewFlowPanels();
}
