/*
 * Lets the player buy idle time and shows its price, the uses left and the likely finds. Open has
 * Initialize fill the panel before it becomes active, because enabled() draws from that data.
 * `pointInfo` also marks the panel as filled: Close clears it, and both enabled() and
 * AccountFetched check it. A successful use hands the rewards to the lobby, calls the finish
 * callback and closes the panel.
 */
#include "features/expeditions/idle/QuickIdleGamePanel.h"

#include <cmath>
#include <utility>

#include "core/Ports.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "features/expeditions/ExpeditionRewards.h"
#include "lobby/LobbyAPI.h"
#include "lobby/LobbyMode.h"
#include "masterdata/quests/DefPointData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "model/ClientData.h"
#include "model/account/AccountGrowth.h"
#include "model/account/Benefit.h"
#include "ui/framework/lists/BaseScrollView.h"

REGISTER_COMPONENT(QuickIdleGamePanel);

using std::to_string;

namespace {
constexpr Asking kUse{.captions = {"", "2_lobby_quickIdleGame_failed"}};
}

// A point without a limit returns the defaults, and benefits do not matter then. Otherwise they go
// into the limit and are also summed by origin: one of 2 without qualifications and one of 1 with
// them give `byEvents` 2 and `byQualifications` 1.
QuickIdleUses QuickIdleUses::Of(const DefPointInformation& point, int groupID) {
  if (point.consume_limit == kNoLimit) return {};
  const auto benefits = ClientData::instance().GetBenefit("times", "idlegame", groupID);
  QuickIdleUses uses{Benefit::CalculateValue(point.consume_limit, benefits).value};
  for (const auto& benefit : benefits) {
    (benefit->qualifications.empty() ? uses.byEvents : uses.byQualifications) += benefit->value;
  }
  return uses;
}

void QuickIdleGamePanel::Open(Action finishCB, int groupID, int expedID) {
  auto* panel = LobbyMode::instance->Screens().OpenUIByConfig<QuickIdleGamePanel>(
      "2_lobby_QuickIdleGame", false);
  // Without point data the panel is not shown.
  if (panel && panel->Initialize(std::move(finishCB), groupID, expedID)) panel->SetActive(true);
}

bool QuickIdleGamePanel::Initialize(Action finishCB, int groupID, int expedID) {
  pointInfo = DefPointData::GetInstance().GetDataInfo(DefPointData::Type::sp_quickidlegame);
  if (!pointInfo) return false;
  this->finishCB = std::move(finishCB);
  this->groupID = groupID;
  this->expedID = expedID;
  // The uses already made, logged per group. Both the price and the number left depend on this
  // count.
  recoverTimes = ClientData::instance().GetPlayLogCount(pointInfo->GetPlayLogKey({groupID}));
  return true;
}

void QuickIdleGamePanel::enabled() {
  UIViewFlow::enabled();
  // Covers a panel that becomes active without having been filled by Open.
  if (!pointInfo) return Close();
  const auto info = ExpeditionData::GetInstance().Find(expedID);
  const int minutes = ConfigIntData::GetInstance().GetConfig("expedition_quickExpedition_time");
  // The caption gets both whole hours and minutes: 150 minutes are passed as 2 and 150.
  titleLabel->SetText(Format(Caption::Get("2_lobby_quickIdleGame_title"),
                             info ? info->GetName() : "", std::floor(minutes / 60.0), minutes));
  ShowPrice();
  ShowUses();
  ExpeditionRewards::ShowPredicted(*predictedStuff_ScrollView, expedID);
}

// A use whose answer was lost may have counted, and the next one be dearer.
void QuickIdleGamePanel::AccountFetched() {
  // A closed panel must not be filled again, hence the check before Initialize. That takes the
  // callback by value, so the member is copied and survives being assigned to itself this way.
  if (!pointInfo || !Initialize(finishCB, groupID, expedID)) return;
  ShowPrice();
  ShowUses();
}

void QuickIdleGamePanel::ShowPrice() {
  const int price = QuickIdleGame::GetConsumeValue(*pointInfo, recoverTimes);
  const int64_t gems = ClientData::instance().GetGemAmount(ItemData::Currency::GEM);
  consumeLabel->SetText(CountText(price));
  consumeChangeLabel->SetText(
      Format(Caption::Get("2_lobby_quickIdleGame_change"), gems, gems - price));
  // A price below 1 counts as free.
  SetShown(freeHint, price < 1);
}

void QuickIdleGamePanel::ShowUses() {
  const QuickIdleUses uses = QuickIdleUses::Of(*pointInfo, groupID);
  const bool hasLimit = uses.limit != QuickIdleUses::kNoLimit;
  // A limit of 3 with 1 use made leaves 2. Without a limit the number has no meaning; the label is
  // then hidden and the button does not depend on it.
  const int64_t left = int64_t{uses.limit} - recoverTimes;
  dailyTimesLabel->SetActive(hasLimit);
  dailyTimesLabel->SetText(
      Caption::Get("2_lobby_quickIdleGame_consumeLimit", {to_string(left), to_string(uses.limit)}));
  yesBtn->SetInteractable(!hasLimit || left > 0);

  timeHint_base->SetText(
      Caption::Get("2_lobby_quickIdleGame_time_base", to_string(pointInfo->consume_limit)));
  timeHint_quality->SetText(
      Caption::Get("2_lobby_quickIdleGame_time_quality", to_string(uses.byQualifications)));
  timeHint_event->SetText(
      Caption::Get("2_lobby_quickIdleGame_time_event", to_string(uses.byEvents)));
  // Rows that add nothing are hidden, and so is the base row when there is no limit, as that is
  // -1. The grid is laid out again afterwards to close the gaps.
  timeHintRoot_base->SetActive(pointInfo->consume_limit > 0);
  timeHintRoot_qualify->SetActive(uses.byQualifications > 0);
  timeHintRoot_event->SetActive(uses.byEvents > 0);
  timeHintGrid->RepositionLater();
}

Routine QuickIdleGamePanel::StartQuickIdleGame() {
  ServerAPI::Numbers where{groupID, expedID};
  // During the tutorial the request carries a third number, 1, after the group and the expedition.
  if (CorePorts::Current().inTutorial()) where.push_back(1);
  const ExpeditionAnswer answer =
      co_await AskExpedition(kUse, ServerAPI::RecoverPoint, pointInfo->key, where);
  // After a failure the panel stays open and the finish callback is not called.
  if (!answer) co_return;
  // Runs on the lobby and is not waited for, so the panel can close while the rewards are still
  // being shown.
  LobbyMode::instance->StartRoutine(
      ExpeditionRewards::Present(answer->finalRewards, {.key = "IdleGame", .playsEach = false}));
  // Called from a copy, which stays intact even if the callback opens the panel again and
  // Initialize replaces the member.
  if (const Action finished = finishCB) finished();
  Close();
}

void QuickIdleGamePanel::Close() {
  // Until the next Open, this keeps AccountFetched from drawing and makes enabled() close the
  // panel again.
  pointInfo = nullptr;
  UIViewFlow::Close();
}
