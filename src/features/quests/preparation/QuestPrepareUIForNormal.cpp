/*
 * Adds a limit on the team's cost and two quick ways to play, sweeps and series, to the common
 * preparation. The base's Setup already reaches the UpdateAP here, which draws both steppers; they
 * write the chosen numbers into countMopUp and countAutoContinuous, and the two start methods read
 * them. A sweep then goes to mopUpCB, a series through SetOutFor with the plan.
 */
#include "features/quests/preparation/QuestPrepareUIForNormal.h"

#include <algorithm>
#include <limits>

#include "core/settings/ConfigIntData.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/gacha_shop/points/UIRecoverPoint.h"
#include "features/quests/entry/PlaysLeft.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/quests/BattleAreaData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/battle/Team.h"
#include "model/social/Ranking.h"
#include "ui/framework/quantities/UIChangeQuality.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(QuestPrepareUIForNormal);

namespace {
using Speed = BattleMapInformation::MapSpeedBattleType;

// A configured 150 becomes 99, while 20 stays 20.
int ConfiguredCap(const char* key) {
  constexpr int kMost = 99;
  return std::min(ConfigIntData::GetInstance().GetConfig(key), kMost);
}

// The configured cap counts only for a quest without a play limit; otherwise the plays left are
// the cap, even where they exceed it.
int SweepCap(const BattleMapInformation& quest) {
  const int left = PlaysLeft(quest);
  return left == kNoPlayLimit ? ConfiguredCap("2_mopUp_uiLimit") : left;
}

// The area's limit does not count here.
int SeriesCap(const BattleMapInformation& quest) {
  const int cap = ConfiguredCap("2_autoContinuous_uiLimit");
  // With a cap of 10 and 4 plays left today, a series can have 4 battles.
  return quest.HasDailyLimit() ? std::min(cap, quest.RestDailyTimes()) : cap;
}

void Say(const char* caption) {
  UIPopUp_::Open(Caption::Get("uipop_system"), Caption::Get(caption), [] {});
}
}  // namespace

bool QuestPrepareUIForNormal::Setup(Quest quest, BattlePlan chosen, SetOut cb, Opposition against) {
  // Has to run first, as it sets the mapInfo that the lines below read.
  const bool takesTeam =
      QuestPrepareUI::Setup(std::move(quest), std::move(chosen), std::move(cb), std::move(against));
  SetShown(noTeamHint, !takesTeam);
  SetText(areaTitle, BattleAreaData::GetInstance().GetAreaName(mapInfo->areaID));
  UpdateGoBattleState();
  SetText(teamCostMax, mapInfo->teamCostMax == -1
                           ? Caption::Get("2_lobby_questInfo_teamCostUnlimit")
                           : std::to_string(mapInfo->teamCostMax));

  const bool isWon = mapInfo->IsPassedThisQuest();
  SetShown(wasWin, isWon);
  for (const Ref<Object>& mark : wasWinObjList) SetShown(mark, isWon);
  const bool isBoss = std::ranges::count(ProjectConfig::IS_BOSS_UI(), mapInfo->teamType()) > 0;
  for (const Ref<Object>& mark : bossUI) SetShown(mark, isBoss);
  return takesTeam;
}

// ---- One battle

void QuestPrepareUIForNormal::UpdateGoBattleState() {
  QuestPrepareUI::UpdateGoBattleState();
  if (!goBattleBtn) return;
  ClientData& account = ClientData::instance();
  const std::string type = mapInfo->teamType();
  const int cost = account.GetTeam(type, account.GetTeamStatus(type))->GetTotalCost();
  // Reaching the limit is allowed: with a maximum of 50, a cost of 50 passes and 51 does not. -1
  // means no limit.
  costTooMuch = mapInfo->teamCostMax != -1 && mapInfo->teamCostMax < cost;
}

bool QuestPrepareUIForNormal::CheckTeamCost() {
  if (costTooMuch) Say("2_lobby_questInfo_costTooMuch");
  return !costTooMuch;
}

void QuestPrepareUIForNormal::GoBattle() {
  if (CheckTeamCost()) QuestPrepareUI::GoBattle();
}

// ---- Sweeps and series

bool QuestPrepareUIForNormal::CanDisplayMopup() const {
  const auto& ranking = opposition.ranking;
  // In a raid the sweep stays hidden until the player has scored there. Without a ranking this
  // condition does not apply.
  const bool isUnscoredRaid = ranking && ranking->type == "raidboss" && ranking->highestPoint <= 0;
  return mapInfo->mapSpeedBattleType == Speed::MopUp && !isUnscoredRaid;
}

void QuestPrepareUIForNormal::UpdateAP() {
  QuestPrepareUI::UpdateAP();
  // Forgets the chosen counts, so SetupStepper starts again from the steppers' own values.
  countMopUp = countAutoContinuous = 0;
  ShowSteppers();
}

void QuestPrepareUIForNormal::PointsChanged() {
  // Calls the base's version by name, because the override would reset the counts the player has
  // just chosen.
  QuestPrepareUI::UpdateAP();
  ShowSteppers();
}

void QuestPrepareUIForNormal::ShowSteppers() {
  const Speed speed = mapInfo->mapSpeedBattleType;
  // Sweeping takes every star: 2 of 3 are not enough, while a quest without star conditions passes
  // with 0 of 0.
  canMopUp = speed == Speed::MopUp && starCounter >= std::ssize(mapInfo->starType);
  SetShown(btnMopUp, CanDisplayMopup());
  SetShown(cannotMopUpHint, !canMopUp);
  SetShown(bossMopupHint, mapInfo->IsBossQuest());
  SetShown(btnContinuous, speed == Speed::AutoContinuous);
  if (CanDisplayMopup()) SetupStepper(qualityMopUp, SweepCap(*mapInfo), countMopUp);
  if (qualityMopUp) qualityMopUp->SetPlusState(canMopUp, false);
  if (startMopUp) startMopUp->SetReady(canMopUp);
  if (speed == Speed::AutoContinuous) {
    SetupStepper(qualityContinuous, SeriesCap(*mapInfo), countAutoContinuous);
  }
}

void QuestPrepareUIForNormal::SetupStepper(const Ref<UIChangeQuality>& stepper, int cap,
                                           int& count) {
  if (!stepper) return;
  const Stuff price(ItemData::GetInstance().GetIDByUsage(ItemUsageType::AP), mapInfo->GetCost());
  // With a cap of 10, 45 points and a cost of 10, this is 4. An earlier count of 7 then drops to
  // 4, and a count of 0 rises to whatever the stepper starts with.
  const int most = std::min(cap, effectByAP());
  // The callback keeps a reference to `count`, so callers must pass a member that lives as long as
  // the stepper uses it, not a local.
  stepper->Setup(price, most, [&count](int, int chosen) { count = chosen; });
  count = std::max(std::min(count, most), stepper->Count());
  stepper->ForceUpdateQuality(count, false);
}

int QuestPrepareUIForNormal::effectByAP() const {
  const int cost = mapInfo->GetCost();
  // Avoids dividing by zero; a free quest is then bounded by the cap alone. Otherwise the division
  // rounds down: 25 points at a cost of 10 pay for 2.
  if (cost < 1) return std::numeric_limits<int>::max();
  return UserInfo::GetNowActionPoint() / cost;
}

// The offer runs as a routine of its own while the caller gets false at once, so buying points
// does not start the battle; the player has to press again.
bool QuestPrepareUIForNormal::CheckPoints(int count) {
  const bool isEnough = effectByAP() >= count;
  if (!isEnough) StartRoutine(OfferPoints());
  return isEnough;
}

Routine QuestPrepareUIForNormal::OfferPoints() {
  const std::string question = Caption::Get("2_lobby_questInfo_restAPNotEnough") + "\n" +
                               Caption::Get("2_lobby_recoverPoint_askAP");
  if (!co_await Confirm(Caption::Get("uipop_system"), question)) co_return;
  UIRecoverPoint::Open(DefPointData::Type::ap, RefreshUICallback());
}

QuestPrepareUI::Action QuestPrepareUIForNormal::RefreshUICallback() {
  // The callback may outlive the screen, so it holds a Ref and checks it.
  return [self = Ref(this)] {
    if (self) self->UpdateAP();
  };
}

void QuestPrepareUIForNormal::MopUpBattle() {
  if (!canMopUp) return Say("2_lobby_questInfo_mopup_hint");
  if (countMopUp < 1 || !CheckPoints(countMopUp)) return;
  if (const auto sweep = mopUpCB) sweep(mapInfo, countMopUp, RefreshUICallback());
}

void QuestPrepareUIForNormal::AutoContinuousBattle() {
  // The checks stop at the first failure, so a team that costs too much brings one message and no
  // offer of points.
  if (countAutoContinuous < 1 || !CheckTeamCost() || !CheckPoints(countAutoContinuous)) return;
  SetOutFor(countAutoContinuous);
}
