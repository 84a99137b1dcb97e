/*
 * Draws a card, an item, a piece of equipment or a qualification into one common cell. The public
 * Setup overloads store the index, id, amount and owned object, and end in Setup(specifyUUID).
 * That one has Resolve() look up the records, then either empties the cell or redraws it part by
 * part, and lets the filter decide whether it is seen. The drawing methods read the shared
 * records, of which `info` must be set. ShowStuff comes last for a line of things, because it
 * overwrites stars, frame and name with what the line says.
 */
#include "ui/framework/cells/UITemplateCard.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

#include "core/scenes/CoRoutineHub.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/objects/Object.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ColorTweens.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/TableLayout.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/BuildData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/Item.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/items/QualificationData.h"
#include "masterdata/items/Stuff.h"
#include "model/ClientData.h"
#include "model/account/Benefit.h"
#include "model/account/UserInfo.h"
#include "ui/framework/cells/CardFace.h"
#include "ui/framework/cells/RankingRow.h"
#include "ui/framework/cells/ThingPictures.h"
#include "ui/framework/sorting/UISortNFilterHint.h"
#include "ui/framework/widgets/StarAnimation.h"

REGISTER_COMPONENT(UITemplateCard);
REGISTER_INTERFACE(CardFace);
REGISTER_INTERFACE(RankingRow);

namespace {
constexpr int kMinutesOfDay = 1440;
constexpr int kLongestDays = 36499;  // more than that means for ever

std::string Name(int id) { return std::to_string(id); }

}  // namespace

// ---- Giving it something to show

void UITemplateCard::Setup(int index, std::shared_ptr<Card> card, Callback click,
                           std::shared_ptr<const UserInfo> profile,
                           const std::string& specifyUUID) {
  mainProfile = std::move(profile);
  // Set before the asset overload runs, which keeps `thisCard` only if it is the very object
  // passed as the asset.
  thisCard = card;
  Setup(index, AssetPtr(std::move(card)), std::move(click), specifyUUID);
}

bool UITemplateCard::Setup(int index, std::shared_ptr<Item> item, Callback click,
                           const std::string& specifyUUID) {
  this->index = index;
  thisAsset = nullptr;
  thisCard = nullptr;
  origin_card_info = nullptr;
  clickCB = std::move(click);
  // Without an item, `id`, `amount` and `thisItem` stay as they are, and the cell is drawn for the
  // id it already has.
  if (item) {
    id = item->id;
    amount = item->amount;
    thisItem = std::move(item);
  }
  return Setup(specifyUUID);
}

void UITemplateCard::Setup(int index, const Stuff& stuff, Callback click,
                           const std::string& specifyUUID) {
  this->index = index;
  // The account is asked for the asset only if the line names one and the thing is not an item;
  // otherwise the cell is drawn from the record alone.
  const bool isOwned = !stuff.assetID.empty() &&
                       SerialDataInfo::GetDataTypeByID(stuff.id) != SerialDataInfo::Type::ITEM;
  thisAsset = isOwned ? ClientData::instance().GetAsset(stuff.assetID) : nullptr;
  thisCard = nullptr;
  thisItem = nullptr;
  clickCB = std::move(click);
  id = stuff.id;
  amount = stuff.amount;
  // An `originID` of 1 or more names the card that was converted into this thing. ShowFace and
  // ShowRarity use it.
  origin_card_info =
      stuff.originID >= 1 ? CardData::GetInstance().GetDataInfo(stuff.originID) : nullptr;
  // ShowStuff must follow, since this call draws stars, frame and name from the record or the
  // owned asset and would undo its work.
  Setup(specifyUUID);
  ShowStuff(stuff);
}

void UITemplateCard::Setup(int index, const std::string& assetID, Callback click,
                           const std::string& specifyUUID) {
  Setup(index, ClientData::instance().GetAsset(assetID), std::move(click), specifyUUID);
}

void UITemplateCard::Setup(int index, AssetPtr asset, Callback click,
                           const std::string& specifyUUID) {
  this->index = index;
  // Drops a card left from an earlier use of the cell. Resolve() then looks for the one that
  // belongs to the new asset.
  if (thisCard != asset) thisCard = nullptr;
  thisAsset = std::move(asset);
  clickCB = std::move(click);
  origin_card_info = nullptr;
  id = thisAsset ? thisAsset->id : -1;
  if (thisAsset) amount = 1;
  Setup(specifyUUID);
}

// Turns `id` into records and, for a card, finds the player's own copy and its skin. After a true
// result `info` is set, and `info_skin_card` is set for every card.
bool UITemplateCard::Resolve() {
  info_skin_card = nullptr;
  std::shared_ptr<const QualificationInformation> qualify;
  info = SerialDataInfo::GetDataInfoByID(id, info_card, info_item, qualify, info_equip);
  if (!info) return false;
  // Skipped when `thisCard` already is the asset's card. Otherwise the account's cards are
  // searched by asset id, and a card that is not among them leaves `thisCard` null.
  if (info_card && thisAsset && (!thisCard || thisCard->assetID != thisAsset->assetID)) {
    const auto& cards = ClientData::instance().myCards;
    auto owned = std::find_if(cards.begin(), cards.end(), [this](const auto& card) {
      return card->assetID == thisAsset->assetID;
    });
    thisCard = owned == cards.end() ? nullptr : *owned;
  }
  if (info_card && thisCard) info_skin_card = thisCard->GetSkinInfo();
  // A card that is not owned or has no skin record is drawn with its ordinary face.
  if (!info_skin_card) info_skin_card = info_card;
  return true;
}

// Answers whether there is a record for `id`, not whether the cell is visible: a card that the
// filter rejects is hidden, yet the result is true.
bool UITemplateCard::Setup(const std::string& specifyUUID) {
  const bool isThere = Resolve();
  // Set even if nothing was found, so that enabled() does not repeat the lookup until
  // ResetAllData() clears the mark.
  isInitialComplete_ = true;
  if (!isThere) return ResetUI(specifyUUID), false;
  RefreshUI(specifyUUID);
  // Without a filter hint the cell is always switched on, which also brings back one that an
  // earlier filter had hidden.
  SetActive(!sfoHint || PassesFilter());
  if (clickContainer) {
    clickContainer->buttonID = Name(id);
    clickContainer->RegisterID();
  }
  return true;
}

// Needs `sfoHint` and resolved records. A thing that is neither card, item nor equipment passes
// every filter.
bool UITemplateCard::PassesFilter() const {
  const auto& [filter, isAll] = std::tie(sfoHint->filterList, sfoHint->isIntersection);
  if (info_card) return info_card->CanDisplay(filter, thisCard.get(), isAll);
  if (info_item) return info_item->CanDisplay(filter, isAll);
  return !info_equip || info_equip->CanDisplay(filter, thisAsset.get(), isAll);
}

void UITemplateCard::enabled() {
  // Covers a cell that becomes active before any Setup: it is drawn from the `id` it has, and
  // hidden if that leads to no record.
  if (!isInitialComplete_ && !Setup(std::string())) SetActive(false);
}

// Prepares the cell for another use. With `isInitialComplete_` false again, the next enabled()
// resolves `id` anew.
void UITemplateCard::ResetAllData() {
  index = id = -1;
  amount = 0;
  thisAsset = nullptr;
  thisCard = nullptr;
  clickCB = longPressCB = nullptr;
  refreshPanelCB = nullptr;
  info = nullptr;
  info_card = info_skin_card = nullptr;
  info_item = nullptr;
  info_equip = nullptr;
  isInitialComplete_ = false;
  if (stuffTweener) stuffTweener->SetEnabled(false);
}

// Only stores the place. The bonus mark is drawn during Setup, so this has to be called before it
// to have an effect there.
void UITemplateCard::SetAreaQuestIDForBonus(int areaID, int questID) {
  this->areaID = areaID;
  this->questID = questID;
}

// ---- Drawing

void UITemplateCard::ResetUI(const std::string& specifyUUID) {
  if (cardFace) cardFace->Clear(false);
  for (const Ref<Sprite>& sprite : {cardIcon, stuffIcon, stuffIcon_small, borderIcon}) {
    ThingPictures::Hide(sprite.Get());
  }
  for (const Ref<Sprite>& sprite : decorateIcon) ThingPictures::Hide(sprite.Get());
  SetText(stuffName, "");
  SetText(stuffInfo, "");
  if (stuffAmount) stuffAmount->SetActive(false);
  if (namePrefix) namePrefix->SetActive(false);
  StarAnimation::AutoInitializeList(stuffStarGrid.Get(), stuffStars, 0, 0, 0);
  StarAnimation::AutoInitializeList(stuffLimitGrid.Get(), stuffLimits, 0, 0, 0);
  SetSelector(false);
  SetSelecting(false);
  // Index 7 becomes "0007"; the zeros keep names in numeric order when they are compared as text,
  // up to 9999.
  if (BaseScrollView) SetupUID(specifyUUID.empty() ? Format("{0:0000}", index) : specifyUUID);
  RefreshWidget();
}

// Needs a successful Resolve(). It draws only what the records and the owned object tell;
// selection marks are taken off each time.
void UITemplateCard::RefreshUI(const std::string& specifyUUID) {
  ShowFace();
  SerialDataInfo::SetDecorateIcons(decorateIcon, info.get(), decorateIcon_originDepth_);
  ShowBonus();
  const bool isPaidGem = needClarifyGem && ItemData::IsPaidGem(id);
  SetText(stuffName, isPaidGem ? Caption::Get("x_paidGem") : info->GetName());
  SetText(stuffInfo, info_card ? info_card->GetTitle() : info->GetInfo());
  if (stuffInfoView) stuffInfoView->ResetPosition();
  ShowAmount();
  SetText(ItemParam2, info_item && info_item->param2 > 0 ? Name(info_item->param2) : "");
  ShowRarity();
  SetSelector(false);
  SetSelecting(false);
  ShowSortValue(specifyUUID);
  // Has to come after the name was written, because it works on the same label.
  BuildData::GetInstance().SetPrefixName_byAsset(stuffName.Get(), namePrefix.Get(),
                                                 thisAsset.get());
  ShowOwnStatus();
  // Asked for at the end, when texts and marks that can change the layout are in place.
  RefreshWidget();
}

void UITemplateCard::ShowFace() {
  // Only equipment uses this icon here, and only if its sprite was found; for other things it is
  // switched off.
  const bool hasCardIcon = info_equip && info->GetSprite(cardIcon.Get());
  if (cardIcon) cardIcon->SetActive(hasCardIcon);
  if (info_card) {
    ShowCardFace();
  } else if (cardFace) {
    cardFace->Clear(true);
  }
  // Cards and equipment end here, so the converted card further down is shown only over an item or
  // a qualification.
  if (info_card || info_equip) {
    ThingPictures::Hide(stuffIcon.Get());
    ThingPictures::Hide(stuffIcon_small.Get());
    return;
  }
  info->GetSprite(stuffIcon.Get());
  if (info_item) {
    info_item->GetSmallSprite(stuffIcon_small.Get());
  } else {
    ThingPictures::Hide(stuffIcon_small.Get());
  }
  // A card that was converted shows its face for a moment.
  if (!cardIcon || !cardFace || !origin_card_info) return;
  cardFace->Setup_small(origin_card_info, nullptr);
  cardFace->OpenTweener();
  OpenTweener();
}

void UITemplateCard::ShowCardFace() {
  if (!cardFace) return;
  if (isSmallCard) {
    cardFace->Setup_small(info_skin_card, mainProfile);
  } else if (cardFace->HasBigPlace()) {
    // The big face is set up by a routine, so it may be finished after this method returns. A card
    // that is not owned counts as limit 0.
    CoRoutineHub::GetInstance().StartRoutine(
        cardFace->Setup_big(info_skin_card, mainProfile, true, {}, thisCard ? thisCard->limit : 0));
  }
  if (cardFace->HasBattlePlace()) cardFace->Setup_btChar_spine(info_skin_card, mainProfile);
}

void UITemplateCard::ShowAmount() {
  if (!stuffAmount) return;
  // Both flags make the number visible, contrary to their names: an amount of 1 is hidden by
  // default and shown with `invisibleAmountOne`, while `invisibleAmountAll` shows even 0.
  bool isVisible = invisibleAmountAll || amount > (invisibleAmountOne ? 0 : 1);
  // May turn `isVisible` on, so the label can be switched only after this call.
  const std::string text = AmountText(isVisible);
  stuffAmount->SetText(text);
  stuffAmount->SetActive(isVisible);
}

std::string UITemplateCard::AmountText(bool& isVisible) const {
  if (info->GetDataType() != SerialDataInfo::Type::QUALIFY) {
    return isVisible ? amountPrefix + CountText(amount) : "";
  }
  // The minutes for which it is valid.
  const int days = std::abs(amount / kMinutesOfDay);
  // Part days are dropped: 3000 minutes count as 2 days. Beyond the longest span the text stays
  // empty.
  if (days > kLongestDays) return "";
  const std::string unit = Caption::Get(days > 1 ? "ui_time_days" : "ui_time_day");
  // 2880 minutes give "+2" and the unit for several days.
  if (amount >= 0) return Format("+{0} {1}", days, unit);
  // A negative amount would fail the test in ShowAmount, so visibility is forced: -4320 is shown
  // as a hint with 3 days, without a sign.
  isVisible = true;
  return Caption::Get("ui_qualify_time_hint", {Name(days), unit});
}

void UITemplateCard::ShowRarity() {
  const Asset* owned = thisCard ? thisCard.get() : thisAsset.get();
  // The player's own copy may have a higher rarity than its record. With a record of 2, a copy of
  // 4 and a possible 5, the stars get 2, 4 and, with `previewMaximumStar`, 5 as the most; a
  // RareMax() of 0 means the present rarity is also the most.
  const int now = owned ? owned->rare : info->rare;
  const int most = previewMaximumStar && info->RareMax() != 0 ? info->RareMax() : now;
  SetRareStar(info->rare, now, most);
  StarAnimation::AutoInitializeList(stuffLimitGrid.Get(), stuffLimits, info->limit,
                                    owned ? owned->limit : 0, info->limit);
  ThingPictures::ShowRareIcon(rareIcon.Get(), info->rare);
  // A card that was converted is framed as the heroine whose face is seen.
  const int framed = origin_card_info ? origin_card_info->rare : now;
  // Each frame is tried only if the one before it failed, and the plain one for the present rarity
  // is the last resort.
  if (!ThingPictures::ShowRankBorder(borderIcon.Get(), borderPrefix, framed) &&
      !ThingPictures::ShowOwnBorder(borderIcon.Get(), *info)) {
    SetBorderIcon(info->rare, now, most);
  }
  ThingPictures::ShowSecondIcons(secondIcon, *info);
}

void UITemplateCard::SetRareStar(int rare_orig, int rare_now, int rare_max) {
  // The order turns round here: the star list takes the most first, then the present, then the
  // original rarity.
  StarAnimation::AutoInitializeList(stuffStarGrid.Get(), stuffStars, rare_max, rare_now, rare_orig);
}

void UITemplateCard::SetBorderIcon(int, int rare_now, int) {
  // Only the present rarity chooses the frame; the two unnamed values have no influence.
  ThingPictures::ShowBorder(borderIcon.Get(), rare_now);
}

void UITemplateCard::ShowSortValue(const std::string& specifyUUID) {
  // Filled in by GetSortUID below. It stays -1 if the caller gave a name or there is no filter
  // hint.
  double value = -1;
  std::string uid = specifyUUID;
  if (sfoHint && specifyUUID.empty()) {
    const std::string& sortType = sfoHint->sortType;
    // An owned card is sorted by the values of the player's copy. One without a copy falls through
    // to the later `info_card` case, which uses the record alone, and a thing of no known kind is
    // sorted by its index.
    uid = info_card && thisCard ? info_card->GetSortUID(sortType, index, *thisCard, value)
          : info_item           ? info_item->GetSortUID(sortType, index, thisItem.get(), value)
          : info_equip          ? info_equip->GetSortUID(sortType, index, thisAsset.get(), value)
          : info_card           ? info_card->GetSortUID(sortType, index, value)
                                : Format("{0:0000}", index);
  }
  if (BaseScrollView && !uid.empty()) SetupUID(uid);
  const bool hasValue =
      ThingPictures::ShowSortValue(sfoAbilityNameLabel.Get(), sfoAbilityValueLabel.Get(),
                                   sfoHint ? sfoHint->sortType : "", value);
  for (const Ref<Object>& object : sfoAbilityEmptyOpen) SetShown(object, !hasValue);
}

void UITemplateCard::ShowOwnStatus() {
  const ClientData& account = ClientData::instance();
  // Compares the kind of card, not the single copy, so any copy in the account counts as owned.
  const bool isOwnedCard =
      info_card && std::any_of(account.myCards.begin(), account.myCards.end(),
                               [this](const auto& card) { return card->id == id; });
  SetShown(alreadyOwnCard, isOwnedCard);
  if (!stuffOwnStatus) return;
  std::string text;
  if (info_item) {
    // The version picks the wording: with 2 the caption is "ui_stuff_ownStatus_item_2", filled
    // with the held amount.
    text = Caption::Get(Format("ui_stuff_ownStatus_item_{0}", stuffOwnStatus_version),
                        CountText(account.GetAmount(id)));
  } else if (info_card) {
    text = Caption::Get(isOwnedCard ? "ui_stuff_ownStatus_card" : "ui_stuff_ownStatus_card_notOwn");
  }
  // Equipment and qualifications get an empty text, which also removes that of an earlier use.
  stuffOwnStatus->SetText(text);
}

// ---- What a mere line of things tells beyond its record

void UITemplateCard::ShowStuff(const Stuff& stuff) {
  // Both are dropped before anything else, so that a reused cell keeps no object from the line
  // before, even if `info` is missing.
  fake_card_ = nullptr;
  fake_asset_ = nullptr;
  if (!info) return;
  if (stuff.rare > 0) {
    // The result is not needed: if there is no such frame, the one that Setup has drawn remains.
    ThingPictures::ShowRankBorder(borderIcon.Get(), borderPrefix, stuff.rare);
    const int most = previewMaximumStar ? info->RareMax() : stuff.rare;
    StarAnimation::AutoInitializeList(stuffStarGrid.Get(), stuffStars, most, stuff.rare,
                                      info->rare);
  }
  // A line without a limit passes three zeros, which replaces what ShowRarity drew. With a record
  // limit of 5 and a line limit of 2 the list gets 5, 2 and 5.
  const bool hasLimit = stuff.limit >= 1;
  StarAnimation::AutoInitializeList(stuffLimitGrid.Get(), stuffLimits, hasLimit ? info->limit : 0,
                                    hasLimit ? stuff.limit : 0, hasLimit ? info->limit : 0);

  const auto rareOf = [&](const SerialDataInfo& record) {
    // A rarity below 1 means the line does not say, so the record's own is taken.
    return stuff.rare >= 1 ? stuff.rare : record.rare;
  };
  // Builds a card with the line's rarity and limit and no asset id. For a converted card it is the
  // origin card, not the thing received.
  if (const auto& card = info_card ? info_card : origin_card_info) {
    fake_card_ = std::make_shared<Card>("", card->id, rareOf(*card), stuff.limit, 0, 0);
  } else if (info_equip && stuff.assetID.empty()) {
    // Equipment with an asset id is left out, as the account was already asked for it in Setup.
    fake_asset_ = std::make_shared<Asset>();
    fake_asset_->id = stuff.id;
    fake_asset_->rare = rareOf(*info_equip);
    fake_asset_->limit = stuff.limit;
    if (stuff.buildID > 0) fake_asset_->attribute["buildID"] = stuff.buildID;
    if (stuff.buildID_suffix > 0) fake_asset_->attribute["buildID_suffix"] = stuff.buildID_suffix;
  }
  // Replaces the prefix that RefreshUI took from the asset by the one that the line itself names.
  BuildData::GetInstance().SetPrefixName_byID(stuffName.Get(), namePrefix.Get(), stuff.buildID,
                                              stuff.buildID_suffix, zeroIsRandom);
}

// ---- Bonuses

std::shared_ptr<Benefit> UITemplateCard::FindBonusBenefit(int cardID, int areaID, int questID) {
  const auto holds = [](const std::vector<int>& list, int wanted) {
    return std::find(list.begin(), list.end(), wanted) != list.end();
  };
  // A place of -1 matches every benefit, and an empty list in the benefit matches every place.
  const auto isFor = [&](const std::vector<int>& list, int wanted) {
    return wanted == -1 || list.empty() || holds(list, wanted);
  };
  for (const auto& benefit : ClientData::instance().benefit) {
    // The card list is stricter than the two places: an empty one matches no card. If several
    // benefits fit, the first in the account's order is returned.
    if (isFor(benefit->paramArray1, areaID) && isFor(benefit->paramArray2, questID) &&
        holds(benefit->paramArray4, cardID)) {
      return benefit;
    }
  }
  return nullptr;
}

void UITemplateCard::ShowBonus() {
  if (!bonusIconHint) return;
  const std::shared_ptr<Benefit> benefit = FindBonusBenefit(id, areaID, questID);
  bonusIconHint->SetActive(benefit != nullptr);
  // Runs before the early return with an empty list, so that the item picture of an earlier bonus
  // is hidden too.
  ShowBonusItem(benefit ? benefit->paramArray3 : std::vector<int>());
  if (!benefit) return;
  // A rate of 1.25 gives 25 percent; rounding absorbs the small error of the floating-point
  // product. A rate of 1 gives 0 and the general caption.
  const int percent = RoundToInt((benefit->rate - 1) * 100);
  // One that gives things has no rate.
  SetText(bonusIconHint->GetInChildren<Label>(true),
          percent == 0 ? Caption::Get("team_bonus") : Caption::Get("x_bonusHint", Name(percent)));
  if (bonusItemTable) bonusItemTable->RepositionLater();
}

// There is room for the first one only.
void UITemplateCard::ShowBonusItem(const std::vector<int>& items) {
  if (!bonusItemSprite) return;
  bonusItemSprite->SetActive(!items.empty());
  // Leaves before front(), which must not be called on an empty list.
  if (items.empty()) return;
  bonusItemSprite->GetObject().SetName(Format("icon_item_{0}", items.front()));
  if (const auto item = ItemData::GetInstance().GetDataInfo(items.front())) {
    item->GetSmallSprite(bonusItemSprite.Get());
  } else {
    ThingPictures::Hide(bonusItemSprite.Get());
  }
}

// ---- Marks

void UITemplateCard::SetSelector(bool isSelected, int selectOrder) {
  SetShown(selectorUI, isSelected);
  if (!selectorOrder) return;
  // The order counts from 0 and is shown from 1: 0 is written as "1", while -1 hides the label.
  selectorOrder->SetActive(selectOrder != -1);
  selectorOrder->SetText(Name(selectOrder + 1));
}

void UITemplateCard::SetSelecting(bool isSelecting) { SetShown(selectingUI, isSelecting); }
void UITemplateCard::SetOwnHint(bool active) { SetShown(obj_OwnHint, active); }

// Hints without a value are hidden: with three hints and a single true, only the first is seen.
void UITemplateCard::UpdateExtraHintUI(const std::vector<bool>& shown) {
  for (size_t i = 0; i < extraHint.size(); ++i)
    SetShown(extraHint[i], i < shown.size() && shown[i]);
}

void UITemplateCard::OpenTweener() {
  if (!stuffTweener) return;
  stuffTweener->PlayForward();
  stuffTweener->ResetToBeginning();
}

void UITemplateCard::RefreshWidget() {
  for (const Ref<WidgetContainer>& widget : widgets) {
    auto* arrangement = widget ? widget->GetComponent<Arrangement>() : nullptr;
    if (arrangement) arrangement->RepositionLater();
  }
}

// Writes name and description into labels passed by the caller, and leaves them untouched as long
// as no record has been resolved.
void UITemplateCard::ForceSetDetail(Label* name, Label* detail) const {
  if (!info) return;
  SetText(name, info->GetName());
  SetText(detail, info_card ? info_card->GetTitle() : info->GetInfo());
}

// Takes up a changed skin without a full Setup: only the face is redrawn, while stars, frame and
// texts stay as they are.
void UITemplateCard::UpdateSkin() {
  if (!info_card || !thisCard) return;
  const auto& cards = ClientData::instance().myCards;
  // Searches by the kind of card rather than by asset id, and takes the first match.
  auto owned = std::find_if(cards.begin(), cards.end(),
                            [this](const auto& card) { return card->id == thisCard->id; });
  // A card that the account does not hold is kept, and its own skin is read.
  if (owned != cards.end()) thisCard = *owned;
  info_skin_card = thisCard->GetSkinInfo();
  if (!info_skin_card) info_skin_card = info_card;
  ShowFace();
}
