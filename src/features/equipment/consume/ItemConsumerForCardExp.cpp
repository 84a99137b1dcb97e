/*
 * Turns counts of experience books into a preview of level, stats and gold. SetupAbility stores
 * the offer, and ShowList rebuilds feeding_ from it and the account; feeding_ then holds the room,
 * the gold and the chosen counts. Edits in a row and the shortcuts both change feeding_ and go
 * through ShowCounts, which copies the counts to consumer and the rows and ends in ShowPreview. Ok
 * passes consumer to the caller's callback.
 */
#include "features/equipment/consume/ItemConsumerForCardExp.h"

#include <algorithm>
#include <climits>

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Sprite.h"
#include "lobby/ports/ItemDialogPorts.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/GetStatusInput.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"
#include "ui/display/effects/WidgetSpiritGatherEffect.h"
#include "ui/framework/bound/DataSource.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/cells/UIStuff.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/quantities/UIChangeQuality.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(UIChangeExperience);
REGISTER_COMPONENT(UIButtonParam);
REGISTER_COMPONENT(ItemConsumerForCardExp);

namespace {
using std::to_string;

// The experience at which that level ends.
int EndOf(int level, int curve) {
  return ExpCurveData::GetInstance().GetTotalExpByLevel(level, curve);
}

// Adds in 64 bits and clamps, so 2000000000 + 500000000 gives INT_MAX instead of wrapping, and a
// negative sum gives 0.
int Sum(int a, int64_t b) { return static_cast<int>(std::clamp<int64_t>(a + b, 0, INT_MAX)); }

void ShowBar(const Ref<ProgressBar>& bar, const Ref<Label>& now, const Ref<Label>& all,
             int progress, int span) {
  // A level without a span shows a full bar, which also avoids a division by zero.
  if (bar) bar->SetValue(span > 0 ? static_cast<float>(progress) / static_cast<float>(span) : 1);
  SetText(now, CountText(progress));
  SetText(all, CountText(span));
}

const FillPort<ItemDialogPorts> filled([](ItemDialogPorts& ports) {
  // The result tells whether the screen carries this dialog, not whether the card was accepted:
  // SetupAbility may still refuse it.
  ports.setUpCardExp = [](Object& screen, ItemDialogPorts::Feeding offer) {
    auto* dialog = screen.Get<ItemConsumerForCardExp>();
    if (dialog) dialog->SetupAbility(std::move(offer));
    return dialog != nullptr;
  };
});
}  // namespace

// ---- The bars

void UIChangeExperience::Setup(int expOrigeTotal, int curve, int lvMax, bool isOthers) {
  expOrige = expOrigeTotal;
  expCurve = curve;
  levelMax = lvMax;
  isOtherPlayerData = isOthers;
  UpdateUI(0, true);
}

void UIChangeExperience::UpdateUI(int expAdder, bool cullingWhenMax) {
  const ExpCurveData& curves = ExpCurveData::GetInstance();
  // A level's bar begins where the level before it ends. If level 1 ends at 100 and level 2 at
  // 250, a card with 180 points shows 80 of 150.
  const auto start = [this](int level) { return EndOf(level - 1, expCurve); };
  const auto span = [&](int level) { return EndOf(level, expCurve) - start(level); };
  const int before = curves.GetLevelByExp(expOrige, expCurve);
  ShowBar(expForOrigeSlider, expForOrigeLabel, expForOrigeLabel_Max, expOrige - start(before),
          span(before));

  const int total = Sum(expOrige, expAdder);
  int after = curves.GetLevelByExp(total, expCurve);
  // Past the limit the bar belongs to the limit's own level and stands one point short of full:
  // with a span of 150 it shows 149.
  const bool isCut = cullingWhenMax && after > levelMax;
  if (isCut) after = levelMax;
  ShowBar(expForAfterSlider, expForAfterLabel, expForAfterLabel_Max,
          isCut ? span(after) - 1 : total - start(after), span(after));

  SetText(levelForOrige, to_string(before));
  SetText(levelForOrige_Max, to_string(levelMax));
  SetText(levelForAfter, to_string(after));
  // For another player's card the level reached also stands as the maximum.
  SetText(levelForAfter_Max, to_string(isOtherPlayerData ? after : levelMax));
}

void UIButtonParam::UpdateUI(const std::string& labelMsg, bool btnCanUse) {
  label->SetText(labelMsg);
  button->SetInteractable(btnCanUse);
}

// ---- Setting up

void ItemConsumerForCardExp::SetupAbility(ItemDialogPorts::Feeding offer) {
  card = ShowCard(cardUI.Get(), offer.assetID);
  cardInfo = card ? CardData::GetInstance().GetDataInfo(card->id) : nullptr;
  // Without a record of the card the callback is dropped as well, so Ok on a refused dialog does
  // nothing.
  okCB_select = cardInfo ? std::move(offer.okCB) : nullptr;
  if (!cardInfo) return Refuse();
  // ShowList reads these members, so they have to be in place before Setup is called.
  fixedConsume = offer.fixedCost;
  consumer = std::move(offer.offered);
  expPreview->Setup(card->experience, cardInfo->expCurve, CardData::GetMaxLevel(*card, false),
                    false);
  Setup({.assetID = offer.assetID,
         .noCB = std::move(offer.noCB),
         .title = std::move(offer.title),
         .ability_json = {offer.ability_json, offer.ability_json}});
}

void ItemConsumerForCardExp::ShowList() {
  if (!cardInfo) return;
  const ClientData& account = ClientData::instance();
  // One point below the end of the highest level. If that level ends at 1000 and the card has 900
  // points, the room is 99.
  const int most = EndOf(CardData::GetMaxLevel(*card, false), cardInfo->expCurve) - 1;
  feeding_ = {.room = int64_t{most} - card->experience,
              .goldPerPoint = fixedConsume.amount,
              .goldHeld = account.GetAmount(fixedConsume.id)};
  // The lines of feeding_ are added in the order of consumer, and the list is filled from consumer
  // too, so one index serves all three. Counts restart at 0, and a book without a record is worth
  // no points.
  for (Stuff& line : consumer) {
    const auto book = ItemData::GetInstance().GetDataInfo(line.id);
    line.amount = 0;
    feeding_.lines.push_back({book ? book->param2 : 0, account.GetAmount(line.id)});
  }
  targetFixedStuff->Setup(fixedConsume, 0);
  scrollView->Show<UIChangeQuality>(consumer, [this](auto& row, const Stuff& line, int index) {
    row.Setup(line, feeding_.MostOf(static_cast<size_t>(index)),
              [this](int id, int count) { ChangeConsumerCB(id, count); });
  });
  // Draws the state with nothing chosen. It stays if there are no books or the default index names
  // no button, because UseDefaultShortcut then changes nothing.
  ShowPreview();
  for (const auto& shortcut : upgradeLevelButtons) {
    // Only sets the labels here; the counts are worked out on a copy of feeding_.
    CalculateQualityByUpgradeLevelButton(*shortcut, false);
  }
  UseDefaultShortcut();
}

// ---- Counts

int ItemConsumerForCardExp::Gain() const {
  // With showNumNotEnough the whole total counts, otherwise no more than the cap. Sum brings the
  // 64-bit total into the range of an int.
  return Sum(0, showNumNotEnough ? feeding_.Total() : std::min(feeding_.Total(), feeding_.Cap()));
}

void ItemConsumerForCardExp::ChangeConsumerCB(int id, int quality) {
  for (size_t i = 0; i < consumer.size(); ++i) {
    if (consumer[i].id == id) feeding_.lines[i].count = quality;
  }
  ShowCounts();
}

void ItemConsumerForCardExp::ShowCounts() {
  const auto rows = scrollView->Rows<UIChangeQuality>();
  for (size_t i = 0; i < consumer.size(); ++i) {
    consumer[i].amount = feeding_.lines[i].count;
    // The amount is stored before this test, because Ok and ListOfCosts read consumer even for a
    // book that has no row.
    if (i >= rows.size()) continue;
    rows[i]->UpdateQualityMax(feeding_.MostOf(i));
    rows[i]->ForceUpdateQuality(consumer[i].amount, false);
  }
  ShowPreview();
}

void ItemConsumerForCardExp::ShowPreview() {
  targetFixedStuff->UpdatePredice(Gain());
  expPreview->UpdateUI(Gain(), true);
  ShowStatsAfter(Gain());
  okBtn->SetInteractable(Gain() > 0);
}

void ItemConsumerForCardExp::ShowStatsAfter(int gain) {
  if (!newAbility) return;
  // Works on a copy, so the preview leaves the player's card as it is.
  Card fed = *card;
  // The last book may pass her limit; she does not.
  fed.experience = Sum(fed.experience, std::clamp<int64_t>(feeding_.room, 0, gain));
  const GetStatusInput input(fed, true, ClientData::instance().myProfile.get());
  // A card whose cardType is not 0 is shown with its base stats, the others with all of them.
  const auto status =
      cardInfo->cardType != 0 ? cardInfo->GetStatus_base(input) : cardInfo->GetStatus_all(input);
  newAbility->SetSource(WriteJson(AbilityStatus::ParseToInt(status)));
}

// ---- Shortcuts

void ItemConsumerForCardExp::CalculateQualityByUpgradeLevelButton(UIButtonParam& upLvBtn,
                                                                  bool needUpdateConsumer) {
  // Without books the shortcut keeps its label and state.
  if (consumer.empty()) return;
  const int level = card->GetLevel(), limit = CardData::GetMaxLevel(*card, false);
  Feeding plan = feeding_;
  // Tries the largest step first. For a card at level 5 and a step of 3 the goal is the end of
  // level 7, where level 8 begins; the points needed are that end less her experience. If no step
  // down to min works, the label names max and the button is disabled.
  int levels = upLvBtn.max;
  for (; levels >= upLvBtn.min; --levels) {
    const int end = EndOf(level + levels - 1, cardInfo->expCurve);
    if (plan.Choose(int64_t{end} - card->experience) && level + levels <= limit) break;
  }
  const bool isFound = levels >= upLvBtn.min;
  upLvBtn.UpdateUI(
      Caption::Get("2_lobby_character_upgradeCard", to_string(isFound ? levels : upLvBtn.max)),
      isFound);
  if (!needUpdateConsumer) return;
  feeding_ = std::move(plan);
  ShowCounts();
}

void ItemConsumerForCardExp::UseDefaultShortcut() {
  // The cast turns a negative index into a huge one, so the single comparison below rejects both
  // ends.
  const auto index = static_cast<size_t>(defaultUpgradeLvButtonIndex);
  if (index >= upgradeLevelButtons.size()) return;
  CalculateQualityByUpgradeLevelButton(*upgradeLevelButtons[index], true);
}

void ItemConsumerForCardExp::ClickBySpecifyLevel(int level_max) {
  const auto shortcut = std::ranges::find_if(
      upgradeLevelButtons, [level_max](const auto& button) { return button->max == level_max; });
  if (!cardInfo || shortcut == upgradeLevelButtons.end()) return;
  if (shortcut - upgradeLevelButtons.begin() == defaultUpgradeLvButtonIndex) return;
  CalculateQualityByUpgradeLevelButton(**shortcut, true);
  if (Gain() == 0) return;
  // The last book may bring more than the shortcut promises.
  const int level = std::min(
      CardData::GetMaxLevel(*card, false),
      ExpCurveData::GetInstance().GetLevelByExp(Sum(card->experience, Gain()), cardInfo->expCurve));
  // The shortcut's counts are already in the rows when the question appears. Agreeing feeds them;
  // declining runs the default shortcut again to replace them.
  const Ref<ItemConsumerForCardExp> self(this);
  UIPopUp_::Open(
      Caption::Get("2_lobby_character_upgradeCard_doubleCheck_title", to_string(level)),
      Caption::Get("2_lobby_character_upgradeCard_doubleCheck_msg", ListOfCosts()),
      [self] { self->Ok(); }, [self] { self->UseDefaultShortcut(); });
}

std::string ItemConsumerForCardExp::ListOfCosts() const {
  std::vector<Stuff> lines = consumer;
  // The gold is read from its widget, which ShowPreview has to bring up to date first; ShowCounts
  // does so after each change of the counts.
  lines.emplace_back(fixedConsume.id, Sum(0, targetFixedStuff->GetRequireResult()));
  std::string list;
  for (const Stuff& line : lines) {
    if (line.amount < 1) continue;
    const auto item = ItemData::GetInstance().GetDataInfo(line.id);
    // The separator goes in only once something is listed, so skipped lines leave no stray one.
    if (!list.empty()) list += Caption::Get("2_lobby_character_upgradeCard_doubleCheck_combine");
    list += Caption::Get(
        "2_lobby_character_upgradeCard_doubleCheck_resource",
        {Format("<{0}>", line.id), item ? item->GetName() : "", CountText(line.amount)});
  }
  return list;
}

void ItemConsumerForCardExp::Ok() {
  if (feeding_.Total() == 0 || !okCB_select) return;
  if (SpiritGatherEffect) {
    std::vector<Ref<Object>>& sources = SpiritGatherEffect->sourcePoints;
    // One source for the gold and one for each row, with a particle for each: three rows make
    // four.
    sources = {targetFixedStuff->GetObject()};
    for (const UIChangeQuality* row : scrollView->Rows<UIChangeQuality>()) {
      sources.push_back(row->target->stuffIcon->GetObject());
    }
    SpiritGatherEffect->particleCount = static_cast<int>(sources.size());
    SpiritGatherEffect->Play();
  }
  // Both the callback and the counts are copied for the call, because the caller may set the
  // dialog up again and so replace these members while the callback runs.
  const OkCallback feed = okCB_select;
  feed(std::vector(consumer));
}
