/*
 * Fills a battle's result screen from its settlement, then reveals the panels of waterfall one by
 * one. Show() clears the old state, fills the panels and collects in skipWaterfall those with
 * nothing to show, then opens the screen. waterfallCounter is the next panel to reveal; once all
 * are through, the close button appears. Offer() runs after Show() and sets up the way to the next
 * battle, and frame() then turns panels and starts that battle by countdown if autoNext is on. The
 * arena's variant adds its ranking points.
 */
#include "battle/session/result/UIBattleRes.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "battle/rules/BattleDataCache.h"
#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/Log.h"
#include "engine/loop/Time.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/values/Contains.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Sprite.h"
#include "lobby/LobbyMode.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/account/RewardPointData.h"
#include "masterdata/cards/Card.h"
#include "masterdata/quests/BattleMapData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/battle/BattleResult.h"
#include "model/social/Ranking.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/framework/animated/ExpAnimation.h"
#include "ui/framework/bound/ConditionUI.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/UIViewFlow.h"
#include "ui/framework/widgets/StarAnimation.h"

REGISTER_COMPONENT(UIBattleRes);
REGISTER_COMPONENT(UIBattleRes_Playercpu);
REGISTER_COMPONENT(BattleRewardHint);

using std::to_string;

namespace {
using Cache = BattleDataCache;
using Setting = ClientConfigKey::ForBool;

constexpr char kBond[] = "kizuna";
// The gains of a larger crew find no room.
constexpr size_t kMostCards = 4;
constexpr float kBeforeFirstPanel = 1, kSpringStrength = 8;

// Adds as doubles and stops at the limits of int: 2000000000 twice gives 2147483647 rather than an
// overflow.
int Sum(int a, int b) { return SaturatingCast<int>(1.0 * a + b); }
// The settlement's lists may be shorter than the crew; a missing entry counts as no gain.
int EntryOf(const std::vector<int>& list, size_t index) {
  return index < list.size() ? list[index] : 0;
}

// Null for a slot beyond the crew, an empty one, or a card that is not among the account's own.
std::shared_ptr<Card> OwnCard(const UIBattleRes::Members& members, size_t slot) {
  if (slot >= members.size() || members[slot].empty()) return nullptr;
  for (const auto& card : ClientData::instance().myCards) {
    if (card->assetID == members[slot]) return card;
  }
  return nullptr;
}

// As she will be when the account has heard of her gains.
std::shared_ptr<Card> Grown(const Card& card, int experience, int bond) {
  // A copy, so the account's own card does not change.
  auto grown = std::make_shared<Card>(card);
  grown->experience = Sum(card.experience, experience);
  grown->attribute[kBond] = Sum(card.GetAttribute(kBond), bond);
  return grown;
}

void ShowReward(UITemplateCard& cell, const BattleReward& reward, int index) {
  cell.Setup(index, reward, {}, Format("{0:0000}", index));
  if (auto* note = cell.GetComponent<BattleRewardHint>()) {
    note->hint->SetText(reward.hint);
    // Set both ways, since a cell may have shown another reward before.
    note->hint->SetActive(!reward.hint.empty());
  }
}

// The first quests lead from one into the next.
bool MayGoHome() {
  auto& config = ConfigIntData::GetInstance();
  // With the default numbers, quest 12 of area 90000 gives false, while quest 13 there and every
  // quest of other areas give true.
  return Cache::areaID != config.GetConfig("battleResult_backLobbyButton_disable_areaID", 90000) ||
         Cache::questID > config.GetConfig("battleResult_backLobbyButton_disable_stageID", 12);
}
}  // namespace

// ---- Its life

void UIBattleRes::created() {
  ResetUI();
  isInitialize = true;
}

void UIBattleRes::enabled() {
  // Hides the panels only if created() has not done so yet. Switching the screen on again leaves
  // the revealed ones standing.
  if (!std::exchange(isInitialize, true)) ResetUI();
}

void UIBattleRes::ResetUI() {
  for (const Ref<Object>& panel : waterfall) SetShown(panel, false);
}

// Has to run before the panels are filled, because filling them adds to skipWaterfall.
void UIBattleRes::InactiveAll() {
  skipWaterfall.clear();
  ResetUI();
  waterfallCounter = 0;
  autoNext = canCDNextQuest = false;
  timePassed = secondCounter = 0;
  SetShown(closeBtn, false);
  for (const auto& hint : {endHint_v1, autoNextHint_click, autoNextHint_end}) SetShown(hint, false);
  for (const auto& button : {bt_autoNextBtn, bt_backLobbyBtn}) SetShown(button, false);
  CloseNext();
}

// ---- Filling it

void UIBattleRes::Initialize(const std::string& titleKey, Result settle, const Members& memberList,
                             Action close, bool nowExpAlreadyUpdated) {
  if (!Show(titleKey, settle, memberList, std::move(close), nowExpAlreadyUpdated)) return;
  // The screen is already open here, with its counter set. RevealNext() settles the counter again
  // before it shows a panel, so this late entry still counts.
  if (bt_autoNextBtn) skipWaterfall.push_back(PanelOf(bt_autoNextBtn->GetObject()));
}

void UIBattleRes::Initialize(const std::string& titleKey, Result settle, const Members& memberList,
                             Action close, Action next, bool isAutoContinuous) {
  if (!Show(titleKey, settle, memberList, std::move(close), false)) return;
  Offer(isAutoContinuous ? Onward::Series : Onward::NextQuest, std::move(next));
}

void UIBattleRes::Initialize_PVE(const std::string& titleKey, Result settle,
                                 const Members& memberList, Action close, Action next) {
  if (!Show(titleKey, settle, memberList, std::move(close), false)) return;
  Offer(Onward::Loop, std::move(next));
}

bool UIBattleRes::Show(const std::string& titleKey, const Result& settle, const Members& memberList,
                       Action close, bool nowExpAlreadyUpdated) {
  // Stored before the check, so that Close() runs the caller's action even without a settlement.
  closeCB = std::move(close);
  if (!settle) {
    LogWarning("No settle data!?");
    Close();
    return false;
  }
  InactiveAll();
  SetText(title, Caption::Get(titleKey));
  SetShown(lobbyBackdrop, static_cast<bool>(LobbyMode::instance));
  ShowStars(*settle);
  SetText(damageLabel, CountText(settle->damage));

  const int gain = settle->experience_player;
  // The total after the battle. With 900 in the profile and a gain of 50 it is 950, or 900 if the
  // profile already has the gain.
  const int after =
      Sum(ClientData::instance().myProfile->experience, nowExpAlreadyUpdated ? 0 : gain);
  if (playerStatus) {
    playerStatus->Setup(after, gain, ConfigIntData::GetInstance().GetConfig("playerExpCurve"),
                        UserInfo::GetLevelMax());
  }
  ShowCrew(*settle, memberList, nowExpAlreadyUpdated);
  ShowStuffList(*settle);
  ShowOwnParts(*settle);
  // Comes last, because opening sets the counter to the first panel that is not skipped.
  Open();
  return true;
}

void UIBattleRes::SetPlace(const std::string& path) {
  const auto [package, asset] = FileManager::AnalysisPath(path);
  const auto place =
      lobbyBackdrop && !asset.empty() ? FileManager::LoadPrefab(package, asset) : nullptr;
  // Without a backdrop, an asset name or a prefab the present backdrop stays.
  if (!place) return;
  // The old children are switched off before the copy joins them, or it would go dark as well.
  for (Object* own : lobbyBackdrop->Children()) own->SetActive(false);
  Object::Copy(place->Original(),
               {.parent = lobbyBackdrop.Get(), .active = Object::CopyOptions::Active::Yes});
}

void UIBattleRes::ShowStars(const BattleResult& settle) {
  const std::vector<bool>& stars = settle.starCondition;
  // A star beyond the end of the list counts as not won.
  const auto isLit = [&](size_t star) { return star < stars.size() && stars[star]; };
  SetShown(noStarsHint, stars.empty());
  for (size_t i = 0; i < starCondition.size(); ++i) {
    starCondition[i]->SetActive(!stars.empty());
    if (!stars.empty()) starCondition[i]->Setup(isLit(i), false);
  }
  // Without stars or with a negative area there is no map to ask, and all the lines are hidden.
  const auto map = stars.empty() || Cache::areaID < 0
                       ? nullptr
                       : BattleMapData::GetInstance().GetDataInfo(Cache::areaID, Cache::questID);
  for (size_t i = 0; i < starLines.size(); ++i) {
    const bool isAsked = map && i < map->starType.size();
    starLines[i]->SetActive(isAsked);
    if (isAsked) starLines[i]->Setup(static_cast<int>(i), *map, isLit(i));
  }
}

void UIBattleRes::ShowCrew(const BattleResult& settle, const Members& memberList, bool isUpdated) {
  const std::vector<int> bonds = settle.attribute_card.Get(kBond);
  // Gains given to the whole crew at once. They count for every card shown, though the lists by
  // slot may be empty.
  const bool allGain = settle.cardExperience > 0 || settle.cardAttribute.Get(kBond) > 0;
  bool hasGain = false;
  // One slot number serves the cell, the member and both lists of gains, so an empty slot hides
  // its cell without shifting the others.
  for (size_t slot = 0; slot < cardList.size(); ++slot) {
    UICard& cell = *cardList[slot];
    cell.SetActive(false);
    const std::shared_ptr<Card> card = OwnCard(memberList, slot);
    if (!card) continue;
    const int experience = EntryOf(settle.experience_card, slot), bond = EntryOf(bonds, slot);
    cell.SetExpAdder(experience);
    cell.SetAttributeAdder(kBond, bond);
    // An account that is already up to date has the gains in the card; growing it again would
    // count them twice.
    cell.Setup(static_cast<int>(slot), isUpdated ? card : Grown(*card, experience, bond));
    cell.SetActive(true);
    hasGain |= allGain || experience > 0 || bond > 0;
  }
  if (!cardGrid) return;
  cardGrid->Reposition();
  const bool isCrowded = std::max(settle.experience_card.size(), bonds.size()) > kMostCards;
  // The crew's panel is passed over with more than four entries in either list, or when nobody
  // shown gains anything.
  if (isCrowded || !hasGain) skipWaterfall.push_back(PanelOf(cardGrid->GetObject()));
}

void UIBattleRes::ShowStuffList(const BattleResult& settle) {
  const std::vector<BattleReward> rewards = settle.GetRewardStuffs();
  if (itemScrollView) return itemScrollView->Show<UITemplateCard>(rewards, ShowReward);
  if (!itemGrid || !itemPrefab) return;
  // The list is emptied as its old cells are destroyed, so the size used as index below begins at
  // 0 again.
  for (const Ref<UITemplateCard>& cell : std::exchange(stuffList, {})) cell->GetObject().Destroy();
  for (const BattleReward& reward : rewards) {
    Object& copy = Object::Copy(*itemPrefab, &itemGrid->GetObject());
    ShowReward(*copy.Get<UITemplateCard>(), reward, static_cast<int>(stuffList.size()));
    stuffList.emplace_back(copy.Get<UITemplateCard>());
    copy.SetActive(true);
  }
  itemGrid->RepositionLater();
}

// ---- One panel after the other

void UIBattleRes::Open() {
  SetActive(true);
  if (!GetComponent<UIViewFlow>()) UIViewFlow::PutUIToTheTop(GetObject());
  SetCounter(0);
  // A screen opened twice in quick succession would otherwise reveal two panels.
  firstPanel_.Stop();
  firstPanel_ = CallAfter(kBeforeFirstPanel, [self = Ref(this)] {
    if (self && self->IsActive()) self->NextWaterfallCB();
  });
}

// The place in waterfall of the panel that is this object or holds it. An object outside them
// gives -1, which is harmless in skipWaterfall because counters start at 0.
int UIBattleRes::PanelOf(const Object& object) const {
  const auto holder = std::ranges::find_if(waterfall, [&](const Ref<Object>& panel) {
    return panel && (panel.Get() == &object || object.IsChildOf(*panel));
  });
  return holder == waterfall.end() ? -1 : static_cast<int>(holder - waterfall.begin());
}

// Passes over skipped panels: with 1 and 2 skipped, asking for 1 gives 3. If none is left, the
// continue button gives way to the close button.
void UIBattleRes::SetCounter(int counter) {
  while (Contains(skipWaterfall, counter)) ++counter;
  waterfallCounter = counter;
  if (!closeBtn || !IsRevealed()) return;
  CloseNext();
  closeBtn->SetActive(true);
}

void UIBattleRes::NextWaterfallCB() {
  SystemSFX::GetInstance().Play(SystemSFX::ClipName::click);
  RevealNext();
}

void UIBattleRes::RevealNext() {
  // Settles the counter once more, as panels may have been added to skipWaterfall since it was
  // set.
  SetCounter(waterfallCounter);
  if (IsRevealed()) return;
  const Ref<Object>& last = waterfall[lastWaterfallCounter];
  // Only panels listed in needCloseWhenNext make room for their successor; the others stay
  // visible.
  if (Contains(needCloseWhenNext, last)) SetShown(last, false);
  lastWaterfallCounter = waterfallCounter;
  SetShown(waterfall[waterfallCounter], true);
  const bool showsCrew =
      !cardList.empty() && PanelOf(cardList.front()->GetObject()) == waterfallCounter;
  // Called after the panel is shown, so the listener finds the cards on the screen.
  if (onCrewShown && showsCrew) onCrewShown();
  // Moving on at once brings up the close button together with the last panel.
  SetCounter(waterfallCounter + 1);
}

// Restarts the waiting time, so that each panel gets the full countdown.
void UIBattleRes::Next() {
  timePassed = 0;
  NextWaterfallCB();
}

// Like Next() but without the click sound, and it leaves the countdown alone once everything is
// revealed.
void UIBattleRes::Advance() {
  if (IsRevealed()) return;
  timePassed = 0;
  RevealNext();
}

void UIBattleRes::OpenNext() { SetShown(continueBtn, !IsRevealed()); }
void UIBattleRes::CloseNext() { SetShown(continueBtn, false); }

// ---- Going on

void UIBattleRes::Offer(Onward onward, Action next) {
  onward_ = onward;
  autoNextCB = std::move(next);
  const bool loops = onward == Onward::Loop || onward == Onward::Arena;
  // A series goes on by itself regardless of settings. The loop and the arena follow
  // battle_loopMode, the next quest battle_autoNextQuest.
  autoNext =
      onward == Onward::Series ||
      ClientConfig::Get<bool>(loops ? Setting::battle_loopMode : Setting::battle_autoNextQuest);
  // The arena never shows this hint, and a hidden hint does not count down, so there the timer
  // turns no panels.
  SetShown(autoNextHint_click, autoNext && onward != Onward::Arena);
  SetShown(autoNextHint_end, autoNext);
  ShowHints();
  SetShown(bt_autoNextBtn, true);
  SetText(bt_autoNextLabel, Caption::Get(loops                      ? "bt_autoLoopButton"
                                         : onward == Onward::Series ? "bt_autoContinuousButton"
                                                                    : "bt_autoNextButton"));
  SetShown(bt_backLobbyBtn, loops || MayGoHome());
  canCDNextQuest = true;
}

void UIBattleRes::WithholdNext(const std::string& reason) {
  // Stops frame(), whose countdown would write over the reason put into the hint below. Offer()
  // sets all of this anew, so it has to come before this call.
  autoNext = false;
  SetShown(autoNextHint_click, false);
  SetShown(autoNextHint_end, true);
  SetText(autoNextHint_end, reason);
  if (bt_autoNextBtn) bt_autoNextBtn->SetInteractable(false);
  SetShown(bt_backLobbyBtn, true);
}

int UIBattleRes::waitNextQuestSec() {
  // Negative means not read yet. The value is kept after the first reading, so onward_ has to be
  // set before that, as Offer() does.
  if (_waitNextQuestSec < 0) {
    _waitNextQuestSec = ConfigIntData::GetInstance().GetConfig(
        onward_ == Onward::Series ? "bt_autoContinuousCDsec" : "bt_autoNextQuestCDsec");
  }
  return _waitNextQuestSec;
}

void UIBattleRes::ShowHints() {
  // Whole seconds, never below 0: a wait of 10 with 3.7 passed shows 7.
  const std::string left =
      to_string(std::max(0, waitNextQuestSec() - static_cast<int>(timePassed)));
  const char* click =
      onward_ == Onward::Loop ? "bt_autoLoopClickQuestCDsec" : "bt_autoNextClickCDsec";
  const char* end = onward_ == Onward::NextQuest ? "bt_autoNextQuestCDsec"
                    : onward_ == Onward::Series  ? "bt_autoContinuousCDsec"
                                                 : "bt_autoLoopQuestCDsec";
  SetText(autoNextHint_click, Caption::Get(click, left));
  SetText(autoNextHint_end, Caption::Get(end, left));
}

// True at most once per second counted, and only when the waiting time is over. secondCounter
// merely paces the redrawing; the end is judged by timePassed, which frame() adds up.
bool UIBattleRes::CountDown(const Ref<Label>& hint) {
  // The order matters: a missing or hidden hint returns before any time is added to secondCounter.
  if (!hint || !hint->IsActive() || (secondCounter += Time::Delta()) < 1) return false;
  secondCounter = 0;
  ShowHints();
  return timePassed >= static_cast<float>(waitNextQuestSec());
}

void UIBattleRes::frame() {
  if (!autoNext) return;
  timePassed += Time::Delta();
  if (CountDown(autoNextHint_click)) Next();
  if (canCDNextQuest && CountDown(autoNextHint_end)) {
    // Cleared first, so that the next battle is started only once per offer.
    canCDNextQuest = false;
    GoNextQuest();
  }
}

void UIBattleRes::GoNextQuest() {
  // Runs from a copy, which stays whole even if autoNextCB is replaced meanwhile.
  if (const Action next = autoNextCB) next();
  SetActive(false);
}

void UIBattleRes::Close() {
  // The action may destroy the screen, which has to leave the stack all the same.
  UIViewFlow* viewFlow = GetComponent<UIViewFlow>();
  if (const Action close = closeCB) close();
  if (auto* view = scrollView ? scrollView->Get<ScrollView>() : nullptr) {
    view->SpringTo(initScrollViewPos.XY(), kSpringStrength);
  }
  // A screen with a view flow leaves through it; one without is just switched off.
  if (viewFlow) return viewFlow->Close();
  SetActive(false);
}

// ---- The arena

void UIBattleRes_Playercpu::Initialize(const std::string& titleKey, Result settle,
                                       const Members& memberList, Action close, Action next, bool) {
  if (!Show(titleKey, settle, memberList, std::move(close), false)) return;
  // The last argument is ignored: the arena has its own kind of offer.
  Offer(Onward::Arena, std::move(next));
}

void UIBattleRes_Playercpu::ShowOwnParts(const BattleResult& settle) {
  // A battle without a ranking leaves the point widgets untouched.
  if (settle.ranking_type.empty()) return;
  // The sign is written out: 1250 becomes +1,250.
  SetText(point_add, Format("{0:+#,##0;-#,##0}", settle.point));
  const auto record = ClientData::instance().GetRanking(settle.ranking_type, settle.ranking_id);
  // Without a record only the gain above is shown.
  if (!record) return;
  // The record is taken as the score before this battle, and a negative one counts as 0: -1 with a
  // gain of 20 goes from 0 to 20.
  const int before = std::max(0, record->point), after = Sum(before, settle.point);
  SetText(point_before, CountText(before));
  SetText(point_after, CountText(after));
  const auto reached =
      RewardPointData::GetInstance().GetDataInfo(settle.ranking_rewardPointType, after);
  if (!reached) return;
  // From the highest level on there is no next one to fill towards, so the bar is not set.
  if (point_bar && reached->level < record->GetRewardPointMax()) {
    const double way = ExpCurveData::GetInstance().GetNowLevelRatioByExp(reached->curve, after);
    // Only the fraction within the level fills the bar: 3.25 gives 0.25.
    point_bar->SetValue(static_cast<float>(way - std::floor(way)));
  }
  SetText(rank, reached->GetRankName());
  SerialDataInfo::GetSprite(rankIcon.Get(), reached->atlasName, reached->iconName);
}
