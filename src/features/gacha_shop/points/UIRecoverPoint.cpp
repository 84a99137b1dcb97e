/*
 * Opens the dialog that buys points or plays and keeps its numbers current while it is open. It is
 * reached directly or through the port filled here. The type, area and quest are set first, and
 * the dialog is activated only when their data is found. Area and quest then choose which
 * purchases are counted and are sent along with the request.
 */
#include "features/gacha_shop/points/UIRecoverPoint.h"

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "lobby/LobbyMode.h"
#include "lobby/ports/FeaturePorts.h"
#include "masterdata/quests/BattleAreaData.h"
#include "model/ClientData.h"
#include "ui/framework/screens/Ask.h"

REGISTER_COMPONENT(UIRecoverPoint);

namespace {
// Built at program start just to fill the port. Callers of the port name no area or quest, so both
// stay at -1.
const FillPort<FeaturePorts> filled([](FeaturePorts& ports) {
  ports.offerPoints = [](DefPointData::Type kind, FeaturePorts::Action bought) {
    UIRecoverPoint::Open(kind, std::move(bought));
  };
});
}  // namespace

void UIRecoverPoint::Open(Type type, Action recoverCB, int areaID, int questID) {
  if (!LobbyMode::IsInLobby()) return;
  auto* dialog =
      LobbyMode::instance->Screens().OpenUIByConfig<UIRecoverPoint>("2_lobby_recoverPoint", false);
  if (dialog && dialog->Initialize(type, std::move(recoverCB), areaID, questID)) {
    dialog->SetActive(true);
  }
}

bool UIRecoverPoint::Initialize(Type type, Action recovered, int area, int quest) {
  pointInfo = DefPointData::GetInstance().GetDataInfo(type);
  if (!pointInfo) return false;
  recoverCB = std::move(recovered);
  areaID = area;
  questID = quest;
  // A quest needs both numbers; one given without its area counts as no quest.
  const bool isQuest = areaID != -1 && questID != -1;
  questInfo = isQuest ? BattleMapData::GetInstance().GetDataInfo(areaID, questID) : nullptr;
  // Fails only when a quest was asked for and not found. For points or an area a null `questInfo`
  // is expected.
  return !isQuest || questInfo;
}

std::vector<int> UIRecoverPoint::Parameters() const {
  // Area 3 with quest 7 gives {3, 7}, area 3 alone gives {3}, and neither gives an empty list.
  if (questInfo) return {areaID, questID};
  return areaID == -1 ? std::vector<int>() : std::vector{areaID};
}

int UIRecoverPoint::PointsNow() const {
  const bool isArea = pointInfo->id == static_cast<int>(Type::sp_battleareatimes);
  // Plays of an area come from the area's own record. Other kinds, or an area without a record,
  // fall back on the point's entry.
  const auto area = isArea ? BattleAreaData::GetInstance().GetDataInfo(areaID) : nullptr;
  return area ? area->RestDailyTimes() : pointInfo->GetPointByInfo(questInfo.get());
}

void UIRecoverPoint::frame() {
  // Compared each frame but filled anew only on a change. A closed dialog has no `pointInfo` and
  // is passed over.
  if (pointInfo && pointInfo->isPoint && PointsNow() != shownPoints_) Show();
}

void UIRecoverPoint::Show() {
  // Remembered here, so that `frame` compares with what is on show.
  const int point = shownPoints_ = PointsNow();
  const int consume_times = pointInfo->GetRecoverPointByInfo(questInfo.get());
  const int recoverTimes =
      ClientData::instance().GetPlayLogCount(pointInfo->GetPlayLogKey(Parameters()));
  const std::string name = pointInfo->GetName();
  SetText(titleLabel, Caption::Get("2_lobby_recoverPoint_title", name));
  SetText(recoverTitleLabel, Caption::Get("2_lobby_recoverPoint_point", name));
  SetText(recoverChangeTitleLabel, Caption::Get("2_lobby_recoverPoint_pointChange", name));
  SetText(recoverLabel, CountText(consume_times));
  // Now and after the purchase: 20 points and a refill of 60 give 20 and 80. The sum is taken in
  // 64 bits so that it cannot overflow.
  SetText(recoverChangeLabel,
          Caption::Get("2_lobby_recoverPoint_change",
                       {CountText(point), CountText(int64_t{point} + consume_times)}));
  ShowPrice(PriceAfter(recoverTimes), "2_lobby_recoverPoint_change");
  // Taken as the entry has it; no benefits are added to it here.
  const int limit = pointInfo->consume_limit;
  const int left = TimesLeft(limit, recoverTimes);
  ShowLimit(left, Caption::Get("2_lobby_recoverPoint_consumeLimit",
                               {std::to_string(left), std::to_string(limit)}));
}

void UIRecoverPoint::RecoverPoint() { StartRoutine(Send(Parameters())); }

std::string UIRecoverPoint::FailureText(const Outcome& outcome) const {
  return outcome.Explain({.refused = "2_lobby_recoverPoint_failed"});
}
