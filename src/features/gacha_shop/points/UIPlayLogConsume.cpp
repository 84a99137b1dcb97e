/*
 * Opens and fills the dialog for one more use, at a price that can depend on how many there have
 * been. Opening hands over the type, the callback and the parameters, and activates the dialog
 * only when the type has an entry. The parameters then choose the count that is read, the shop or
 * arena that may be free and the benefits that change the limit, and they go out with the request.
 */
#include "features/gacha_shop/points/UIPlayLogConsume.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "lobby/LobbyMode.h"
#include "model/ClientData.h"
#include "model/account/Benefit.h"
#include "model/features/CampaignInfo.h"
#include "model/shop/ShopInfo.h"
#include "ui/framework/screens/Ask.h"

REGISTER_COMPONENT(UIPlayLogConsume);

void UIPlayLogConsume::Open(Type type, Action cb, std::vector<int> paramList) {
  // The dialog belongs to the lobby's screens; elsewhere nothing opens and the callback is never
  // run.
  if (!LobbyMode::IsInLobby()) return;
  auto* dialog =
      LobbyMode::instance->Screens().OpenUIByConfig<UIPlayLogConsume>("2_lobby_playLog", false);
  if (dialog) dialog->Setup(type, std::move(cb), std::move(paramList));
}

void UIPlayLogConsume::Setup(Type type, Action cb, std::vector<int> parameters) {
  pointInfo = DefPointData::GetInstance().GetDataInfo(type);
  if (!pointInfo) return;
  recoverCB = std::move(cb);
  paramList = std::move(parameters);
  // Comes last, because enabling the dialog reads what was set above.
  SetActive(true);
}

bool UIPlayLogConsume::IsFree() const {
  const ClientData& account = ClientData::instance();
  const int id = Parameter(0);
  auto isFreeArena = [&](Type list, CampaignInfo::Type type) {
    // Free only for the arena that the first parameter names, and only while that arena has a
    // daily play left.
    if (pointInfo->id != static_cast<int>(list)) return false;
    auto arena = account.GetPVPInfo(CampaignInfo::GetType(type));
    return arena && arena->id == id && arena->RestDailyTimes() >= 1;
  };
  if (pointInfo->id == static_cast<int>(Type::sp_randomgoods)) {
    return std::any_of(account.shopList.begin(), account.shopList.end(), [id](const auto& shop) {
      return shop->shopID == id && shop->RestDailyTimes() >= 1;
    });
  }
  return isFreeArena(Type::sp_playercpulist, CampaignInfo::Type::PLAYER_CPU) ||
         isFreeArena(Type::sp_player3v3list, CampaignInfo::Type::PLAYER_3v3);
}

int UIPlayLogConsume::Limit() const {
  // Returned before the benefits are applied, so that they cannot turn "no limit" into a number.
  if (pointInfo->consume_limit == -1) return -1;
  auto benefits = ClientData::instance().GetBenefit("", "", Parameter(0), Parameter(1));
  return Benefit::CalculateValue(pointInfo->consume_limit, benefits).value;
}

void UIPlayLogConsume::Show() {
  const std::string action = pointInfo->GetActionName();
  const int count = ClientData::instance().GetPlayLogCount(pointInfo->GetPlayLogKey(paramList));
  const int price = IsFree() ? 0 : PriceAfter(count);
  SetText(titleLabel, Caption::Get("2_lobby_playLog_title", {action, pointInfo->GetName()}));
  ShowPrice(price, "2_lobby_playLog_change");
  // The hints go by the price, so a curve step that costs 0 shows them as well.
  if (freeHintObject) freeHintObject->SetActive(price < 1);
  if (freeHintLabel) freeHintLabel->SetActive(price < 1);
  const int limit = Limit();
  const int left = TimesLeft(limit, count);
  // Without a limit this text would hold -1, but `ShowLimit` then hides the label and does not use
  // it.
  ShowLimit(left, Caption::Get("2_lobby_playLog_consumeLimit",
                               {action, std::to_string(left), std::to_string(limit)}));
  SetText(yesLabel, action);
}

std::string UIPlayLogConsume::FailureText(const Outcome& outcome) const {
  const std::string opening = Caption::Get("2_lobby_playLog_failed", pointInfo->GetActionName());
  return outcome.Explain(opening, opening);
}
