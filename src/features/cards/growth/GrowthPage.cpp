/*
 * Offers the steps by which the player's own card grows: limit, rank, awakening and level, along
 * with the level reset and the ways to potential and skins. Show works out which buttons and hints
 * appear, from the same cost functions that the steps use later. Most steps start from StepOf, add
 * their texts and request, and go through Growth::Take, whose redraw refreshes the profile. The
 * books for levels have a dialog of their own, kept in handlingItemConsumerForCardExp so that it
 * can be closed with the page. View() is read anew after waits, since a refresh may have replaced
 * the card.
 */
#include "features/cards/growth/GrowthPage.h"

#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/cards/CardAPI.h"
#include "features/cards/growth/CharaPotentialPanel.h"
#include "features/cards/profile/CharaProfile.h"
#include "features/equipment/consume/ItemConsumerForCardExp.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "lobby/buttons/TutorialButtonEvent.h"
#include "lobby/items/ItemUse.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/skills/SkillData.h"
#include "model/ClientData.h"
#include "story/tutorial/TutorialSystem.h"
#include "ui/framework/Ports.h"
#include "ui/framework/cells/UIItem.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

REGISTER_COMPONENT(GrowthPage);

namespace {
using Kind = Card::QualifyKey;
using std::to_string;

constexpr FailureCaptions kLimitBreak{"2_lobby_character_LimitBreak",
                                      "2_lobby_character_LimitBreakFailed"};
constexpr FailureCaptions kRareUp{"2_lobby_character_RareUp", "2_lobby_character_RareUpFailed"};
constexpr FailureCaptions kAwaken{"2_lobby_character_AwakenCard",
                                  "2_lobby_character_AwakenCardFailed"};
constexpr Asking kReset{
    .captions = {"2_lobby_character_level_resetAPI", "2_lobby_character_level_resetAPI_failed"},
    .followsUp = true};

int Config(std::string_view key) { return ConfigIntData::GetInstance().GetConfig(key); }

using Costs = std::optional<std::vector<Stuff>>;

// Nothing means that the limit is reached, which differs from an empty price list. Otherwise the
// price is that of the present limit: at 2 of 5, the one for 2.
Costs LimitBreakCosts(const CardView& view) {
  if (view.card->limit >= view.cardInfo->limit) return {};
  return view.cardInfo->GetLimitBreakRequire(view.card->limit);
}

// As with the limit: nothing at the highest rank, otherwise the price listed for the present one.
Costs RareUpCosts(const CardView& view) {
  if (view.card->rare >= view.cardInfo->RareMax()) return {};
  return view.cardInfo->GetRareUpRequire(view.card->rare);
}

bool CanPay(const Costs& costs, const Card& card) {
  // An empty list has to be ruled out, because all_of is true for it and the hint would light up
  // without any price.
  return costs && !costs->empty() && std::ranges::all_of(*costs, [&](const Stuff& line) {
           return ItemConsumer::HeldOf(line.id, card.assetID) >= line.amount;
         });
}

bool IsAtLevelCap(const Card& card) {
  return card.GetLevel() >= CardData::GetMaxLevel(card, false);
}

// How far her skills can be improved once she is so much awake.
int SkillLevelsWith(const std::string& qualify, const CardView& view) {
  // The best of all her skills counts, and 1 is added to each maximum: with 4 and 9 the result is
  // 10. It stays 0 for a card without skills.
  int most = 0;
  for (const CardSkillLimited& entry : view.cardInfo->GetAllSkill(view.card->limit)) {
    const auto skill = SkillData::GetInstance().GetDataInfo(entry.id);
    most = std::max(most, skill->GetEnhanceMax(true, qualify == Kind::awaken_sp) + 1);
  }
  return most;
}

bool HasBooks(const Card& card) {
  const ClientData& account = ClientData::instance();
  const auto usage = card.cardType == 1 ? ItemUsageType::MemoryCardExp : ItemUsageType::Consumables;
  // Enough for a hint, not a price check: some gold and at least one book of the kind that suits
  // the card type.
  return account.GetItemAmount(Config("itemIDForGold")) > 0 &&
         std::ranges::any_of(ItemData::GetInstance().GetAllDataInfo(), [&](const auto& item) {
           return item->usage == usage && item->param1 == ItemParam_Consumable::ADD_CARD_EXP &&
                  account.GetItemAmount(item->id) > 0;
         });
}
}  // namespace

// The books are for this card, and gone with her.
void GrowthPage::disabled() {
  // The member is emptied before No() is called, so whatever the closing sets off no longer finds
  // the dialog here.
  if (const auto books = std::exchange(handlingItemConsumerForCardExp, nullptr)) {
    if (books->IsActiveSelf()) books->Get<ItemConsumer>()->No();
  }
}

// ---- What is offered

void GrowthPage::Show() {
  const CardView& view = View();
  SetShown(rightSideObj, view.IsOwn());
  // Nothing below is worked out for a card of somebody else; its whole side is hidden.
  if (!view.IsOwn()) return;
  const Card& card = *view.card;
  const bool mayRise = ClientData::instance().CanRareUpCard(card);
  if (resetLevelBtn) resetLevelBtn->SetInteractable(card.GetLevel() > 1);
  SetShown(hint_limitBreak, CanPay(LimitBreakCosts(view), card));
  SetShown(disableBtnReason_rareUp, !mayRise);
  // Both are needed: a rank that can be paid for is not hinted at while the account's conditions
  // for it are unmet.
  SetShown(hint_rareUp, mayRise && CanPay(RareUpCosts(view), card));
  SetShown(hint_upgradeLevel, !IsAtLevelCap(card) && HasBooks(card));
  SetShown(skinBtn, CardData::CheckCardSkin(card.id));
  SetShown(potentialBtn, view.cardInfo->potentialType > 0);
  ShowAwakening();
  ShowMaterials();
  // Last, because the tables can only close the gaps once it is settled which buttons are shown.
  for (const auto& table : tables) table->Reposition();
}

void GrowthPage::ShowAwakening() {
  const Card& card = *View().card;
  const CardInformation& info = *View().cardInfo;
  // The two stages are separate marks on the card. The first is on offer while neither is set, the
  // second once the first is set alone, and each needs a refine type above 0 in the record.
  const bool isAwake = card.HasExtraQualify(Kind::awaken);
  const bool isWideAwake = card.HasExtraQualify(Kind::awaken_sp);
  const bool hasFirst = !isAwake && !isWideAwake && info.awakenRefineType > 0;
  const bool hasSecond = isAwake && !isWideAwake && info.awakenSPRefineType > 0;
  if (awakenBtn) awakenBtn->SetInteractable(hasFirst);
  if (awakenSPBtn) awakenSPBtn->SetInteractable(hasSecond);
  // They take turns in one place.
  if (awakenSPBtn) SetShown(awakenBtn, !isAwake);
  SetShown(awakenSPBtn, isAwake);
  // The button is open as soon as the stage exists; the hint also wants the level and the
  // materials.
  SetShown(hint_awaken, hasFirst && card.GetLevel() >= info.awakenLevel &&
                            CanPay(info.GetAwakenRequire(Kind::awaken), card));
  SetShown(hint_awakenSP, hasSecond && card.GetLevel() >= info.awakenSPLevel &&
                              CanPay(info.GetAwakenRequire(Kind::awaken_sp), card));
  // The order matters: a card that is awake gets the first text while a second stage is open to
  // it, and the next one if there is none or it is done. Null is left for a card whose first stage
  // is still to come.
  const char* state = hasSecond                   ? "2_lobby_character_awaken_done"
                      : isAwake                   ? "2_lobby_character_awakenSP_done"
                      : info.awakenRefineType < 1 ? "2_lobby_character_awakenNone"
                                                  : nullptr;
  SetShown(hint_awakenLock, state);
  if (state) SetText(hint_awakenLock, Caption::Get(state));
}

void GrowthPage::ShowMaterials() {
  // This cell's item depends on the card, so it is set before the loop reads it. The other two
  // keep the ids they have.
  if (charaMemory) charaMemory->itemID = View().cardInfo->id_extraRequire1;
  for (const auto& cell : {charaMemory, charaMemoryCrystal, charaAwakenStone}) {
    if (!cell) continue;
    cell->SetActive(cell->itemID > 0);
    // A cell without an item has just been hidden and is not filled.
    if (cell->itemID < 1) continue;
    cell->PreSetup(ClientData::instance().GetItem(cell->itemID), 0,
                   [](UIItem& pressed) { UIPorts::Current().speedAccess(pressed.itemID, 1); });
  }
}

// ---- Steps with a price

Growth::Step GrowthPage::StepOf(const std::string& dialogKey, const std::string& titleKey,
                                std::vector<Stuff> costs, const Card* after) const {
  // What the priced steps share. Captions and request are missing here and have to be set by the
  // caller before Take.
  Growth::Step step{.dialogKey = dialogKey,
                    .cost = {.assetID = View().card->assetID,
                             .fixedConsume = std::move(costs),
                             .title = Caption::Get(titleKey)},
                    .screen = Profile(),
                    .redraw = Profile().Refresher()};
  // With a card as it would be afterwards, the dialog gets two sets of stats, first the present
  // and then the future. Without one, as for awakening, there is no comparison.
  if (after) {
    // The view gets its own copy, as `after` belongs to the caller.
    const CardView grown{std::make_shared<Card>(*after), View().cardInfo};
    step.cost.ability_json = {WriteJson(View().Status()), WriteJson(grown.Status())};
  }
  return step;
}

void GrowthPage::AddQuestion(Growth::Step& step, const char* configKey,
                             const std::string& titleKey) const {
  // Without the configured wish both texts stay empty.
  if (!Growth::Asks(configKey)) return;
  const CardInformation& info = *View().cardInfo;
  step.cost.preAsk_title = Caption::Get(titleKey);
  // The question's text lies under the title's key with an ending: for "2_lobby_character_rareUp"
  // it is "2_lobby_character_rareUp_ask".
  step.cost.preAsk_content = Caption::Get(titleKey + "_ask", {info.GetTitle(), info.GetName()});
}

Routine GrowthPage::LimitBreak() {
  // After each success the next step is offered, until the player declines, a request fails or the
  // maximum is reached. View() is read again in each round, as the redraw has brought the new
  // card.
  while (View().IsOwn()) {
    const Costs costs = LimitBreakCosts(View());
    // This also ends a row of successes: after the last possible step the next round finds no
    // price and says so.
    if (!costs) co_return co_await Growth::Refuse("2_lobby_character_limitBreak_max");
    // A copy raised by one, for the preview and the texts. The player's card itself changes
    // through the server's answer.
    Card after = *View().card;
    ++after.limit;
    Growth::Step step =
        StepOf("2_lobby_itemConsume_limitbreak", "2_lobby_character_breakLimit", *costs, &after);
    // `after` is already raised, so the present limit is one less: from 2 to 3 the lines say 2 and
    // 3.
    step.cost.lines = {Caption::Get("cards_limit_now", to_string(after.limit - 1)),
                       Caption::Get("cards_limit_next", to_string(after.limit))};
    AddQuestion(step, "charaProfile_AskForBreakLimit", "2_lobby_character_breakLimit");
    step.captions = kLimitBreak;
    step.send = Asked::Bind(ServerAPI::LimitBreakCard, after.assetID, after.cardType);
    if (!co_await Growth::Take(std::move(step))) co_return;
  }
}

Routine GrowthPage::RareUp() {
  while (View().IsOwn()) {
    // Asked before the price, so a card that does not meet the conditions gets that reason and not
    // the one about the maximum.
    if (!ClientData::instance().CanRareUpCard(*View().card)) {
      co_return co_await Growth::Refuse("2_lobby_character_rareUp_condition_detail");
    }
    const Costs costs = RareUpCosts(View());
    if (!costs) co_return co_await Growth::Refuse("2_lobby_character_rareUp_max");
    Card after = *View().card;
    ++after.rare;
    Growth::Step step =
        StepOf("2_lobby_itemConsume_rareUp", "2_lobby_character_rareUp", *costs, &after);
    // The key ends in the rank to be reached: from 3 to 4 it ends in "toRare4".
    const int levels = Config("2_rareUp_cardLevelMaxExtra_toRare" + to_string(after.rare));
    // The first line tells of the points for the guild. The second stays empty when the new rank
    // adds no levels.
    step.cost.lines = {
        Caption::Get("cards_rank_points", to_string(ClientData::cardPerRareProvideGuildPoint())),
        levels < 1 ? "" : Caption::Get("cards_rank_levels", to_string(levels))};
    AddQuestion(step, "charaProfile_AskForRareUp", "2_lobby_character_rareUp");
    step.captions = kRareUp;
    step.send = Asked::Bind(ServerAPI::RareUpCard, after.assetID);
    if (!co_await Growth::Take(std::move(step))) co_return;
  }
}

Routine GrowthPage::AwakenCard() { return OpenAwakenCheckUI(Kind::awaken); }
Routine GrowthPage::AwakenSPCard() { return OpenAwakenCheckUI(Kind::awaken_sp); }

// Taken by value, so the text lives as long as the routine does. Unlike limit and rank this is a
// single step without a loop.
Routine GrowthPage::OpenAwakenCheckUI(std::string qualify) {
  if (!View().IsOwn()) co_return;
  // The stage is not checked here; ShowAwakening opens just the button of the stage that is due.
  Growth::Step step = StepOf("2_lobby_itemConsume_awaken", "2_lobby_character_awaken",
                             View().cardInfo->GetAwakenRequire(qualify));
  step.cost.lines = {
      Caption::Get("cards_awaken_skills", to_string(SkillLevelsWith(qualify, View())))};
  AddQuestion(step, "charaProfile_AskForAwaken", "2_lobby_character_AwakenCard");
  // The dialog needs the stage as well as the server does, so it is set here and again in the
  // request.
  step.cardQualify = qualify;
  step.captions = kAwaken;
  step.send =
      Growth::Action("card", "awaken", View().card->assetID, Json::Object({{"qualify", qualify}}));
  co_await Growth::Take(std::move(step));
}

// ---- Levels

void GrowthPage::UpgradeCard() {
  if (!View().IsOwn()) return;
  // Feed comes back here after each success, but checks the cap itself first, so this message
  // answers a press of the button.
  if (IsAtLevelCap(*View().card)) {
    return UIPopUpNoReply::Quick(Caption::Get("2_lobby_character_level_lvMax"));
  }
  // The dialog can outlast the page, so the books are used only if the page is still there and
  // active.
  const auto chosen = [self = Ref(this)](const std::vector<Stuff>& books) {
    if (self && self->IsActive()) self->StartRoutine(self->Feed(books));
  };
  // Kept so that disabled() can close the dialog with the page, and Feed when the cap is reached.
  handlingItemConsumerForCardExp = ItemUse::OpenItemConsume_CardExp(
      View().card->assetID, chosen, Profile().Refresher(), !Profile().IsMemory());
  if (auto* tutorial = TutorialSystem::GetInstance()) {
    tutorial->SendEvent(TutorialButtonEvent::UPGRADE_CARD);
  }
}

Routine GrowthPage::Feed(std::vector<Stuff> books) {
  // The tutorial is tested first, so the question cannot get in its way.
  if (!TutorialSystem::InTutorial() && Growth::Asks("charaProfile_AskForUpgrate_chara") &&
      !co_await Confirm(Caption::Get("2_lobby_item_itemConsume_cardExp_title"),
                        Caption::Get("2_lobby_character_upgradeCard_askInfo"))) {
    co_return;
  }
  // No dialogKey, because the books were already chosen in their own dialog.
  Growth::Step step{.screen = Profile(),
                    .send = Growth::UseItems(View().card->assetID, books),
                    .redraw = Profile().Refresher()};
  // After a failure the dialog is left as it is, and the player can try again.
  if (!co_await Growth::Take(std::move(step))) co_return;
  // The redraw has run by now, so this is the new level. Below the cap the dialog is opened for
  // more books; at the cap it is closed instead.
  if (!IsAtLevelCap(*View().card)) co_return UpgradeCard();
  if (handlingItemConsumerForCardExp) handlingItemConsumerForCardExp->Get<ItemConsumer>()->No();
}

Routine GrowthPage::ResetCardLevel() {
  // A copy and not a reference, so that the question, the request and the card stay the same while
  // the routine waits.
  const CardView view = View();
  if (!view.IsOwn()) co_return;
  // Level 1 has nothing to give back. The button is off then too, but this holds for other ways
  // in.
  if (view.card->GetLevel() < 2) {
    co_return UIPopUpNoReply::Quick(Caption::Get("2_lobby_character_level_cannot_reset"));
  }
  const int costID = Config("resetCardLevelConsume_id");
  const auto cost = ItemData::GetInstance().GetDataInfo(costID);
  // A price in paid gems is shown under the id of the free ones, while the name beside it is still
  // that of the configured item. An id of 12 goes into the text as "<12>".
  const int shownID = ItemData::IsPaidGem(costID) ? Config("itemIDForFreeGem") : costID;
  const std::string question = Caption::Get(
      "2_lobby_character_level_reset",
      {view.cardInfo->GetTitle(), view.cardInfo->GetName(), Format("<{0}>", shownID),
       cost ? cost->GetName() : "", CountText(Config("resetCardLevelConsume_amount"))});
  if (!co_await Confirm(Caption::Get("2_lobby_character_level_reset_title"), question,
                        Caption::Get("2_lobby_character_level_reset_yes"))) {
    co_return;
  }
  // Sent without Growth::Take, since success is shown as a list of rewards and not as a result
  // screen. The closing on a lost answer and the refresh therefore have to be done here.
  const Answer answer =
      co_await Asked::Merged(kReset, Growth::Action("card", "resetLevel", view.card->assetID));
  if (answer.isLost) Profile().Close();
  // On a failure no rewards are listed, and the profile stays as it was.
  if (!answer) co_return;
  LobbyMode::instance->Rewards().ShowList(
      {"2_lobby_character_level_reset_success", RewardsOf(answer)});
  Profile().RefreshUI();
}

// ---- Other screens

void GrowthPage::OpenPotential() { CharaPotentialPanel::OpenFor(View(), Profile().Refresher()); }

void GrowthPage::OpenSkinPanel() {
  // For a card that is not the player's the press does nothing.
  if (View().IsOwn()) UIPorts::Current().previewSkin(View().card->id, 0, Profile().Refresher());
}
