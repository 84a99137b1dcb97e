/*
 * Lets the player trade batches of an item for draws from the gacha that the item names in
 * `param1`. Refresh rebuilds the list and then, through RefreshOtherUI, the amount, hint and rates
 * for the chosen item. Each change of the amount goes to UpdateSelectionQualityCB, which sets the
 * hint and the button. The amount counts items, while the request counts merges, so it is divided
 * by the gacha's `consumeAmount` on the way. A successful merge ends in another Refresh, because
 * it has spent items.
 */
#include "features/gacha_shop/boxes/MergePanel.h"

#include <algorithm>
#include <cstdint>
#include <string>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "features/gacha_shop/draw/GachaAPI.h"
#include "features/gacha_shop/draw/GachaRules.h"
#include "features/gacha_shop/draw/UIGachaInfoPanel.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "lobby/ScreenName.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/quantities/UIQualitySelection.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

REGISTER_COMPONENT(MergePanel);

namespace {
constexpr Asking kAsking{.followsUp = true};
// Counts items, not merges, and applies where the configured cap comes to less than 1.
constexpr int kUsualCap = 100;

bool IsMergeItem(const ItemInformation& info) {
  return info.HasUsage(ItemUsageType::Merge) && info.param1 > 0;
}

int MostAtOnce(int held, int batch) {
  const int merges = ConfigIntData::GetInstance().GetConfig("2_lobby_mergeSystem_MaxQualityOnce");
  // Multiplied in 64 bits, as the product of two ints may not fit in one. With 10 merges of 5 the
  // cap is 50, so 32 held give 32 and 80 held give 50.
  const int64_t cap = int64_t{merges} * batch;
  return static_cast<int>(std::min<int64_t>(held, cap < 1 ? kUsualCap : cap));
}
}  // namespace

void MergePanel::Initialize() {
  if (CheckNeedResetData()) ResetData();
  InitializeSortNFilter();
  Refresh();
  // Must follow Refresh, which fills the `gachaIDs` that Fetch sends. Until the reply comes, the
  // panel shows what is already known.
  StartRoutine(Fetch());
}

Routine MergePanel::Fetch() {
  const Answer answer = co_await Ask(kAsking, ServerAPI::GetGachaList, gachaIDs);
  answer ? Refresh() : Close();
}

void MergePanel::Refresh() {
  if (CheckNeedResetData()) ResetData();
  InitializeItemList();
  ShowList();
  RefreshOtherUI();
}

bool MergePanel::CheckNeedResetData() const {
  // The choice lapses once none of the item is left, for instance after a merge has used up the
  // last ones.
  return !selectIteminfo || ClientData::instance().GetItemAmount(selectIteminfo->id) < 1;
}

void MergePanel::ResetData() {
  selectIteminfo = nullptr;
  selectItemQuality = -1;
}

// ---- The list

void MergePanel::InitializeItemList() {
  itemList.clear();
  gachaIDs.clear();
  for (const auto& info : ItemData::GetInstance().GetInfosByCondition(IsMergeItem)) {
    // Collected for every merge item, held or not, while `itemList` takes only those the player
    // has.
    gachaIDs.push_back(info->param1);
    if (const ItemPtr item = ClientData::instance().GetItem(info->id)) itemList.push_back(item);
  }
}

void MergePanel::SetupItem(int index, const ItemPtr& item, UITemplateCard& cell) {
  ItemPanel::SetupItem(index, item, cell);
  // Compared by item id, so the mark survives a rebuilding of the list.
  cell.SetSelector(selectIteminfo && selectIteminfo->id == item->id);
}

void MergePanel::ClickItemCB(UITemplateCard& cell) {
  if (!cell.thisItem) return;
  ResetData();
  selectIteminfo = cell.info_item;
  for (UITemplateCard* row : scrollView->Rows<UITemplateCard>()) row->SetSelector(row == &cell);
  RefreshOtherUI();
}

// ---- Beside it

std::shared_ptr<GachaInfo> MergePanel::SelectedGacha() const {
  const auto gacha = selectIteminfo ? GachaRules::Find(selectIteminfo->param1) : nullptr;
  // A gacha that consumes less than 1 counts as none. This keeps the divisions by `consumeAmount`
  // in the other methods from dividing by zero.
  return gacha && gacha->consumeAmount >= 1 ? gacha : nullptr;
}

void MergePanel::RefreshOtherUI() {
  const auto gacha = SelectedGacha();
  // Clears the amount of the former item first, which also switches the button off; if there is no
  // gacha, it stays that way.
  UpdateSelectionQualityCB(-1);
  if (!gacha) {
    mergeHint->SetText(Caption::Get("2_lobby_mergeSystem_UnavailableHint"));
    mergeStuffSelection->SetActive(false);
    return gachaRateList->SetActive(false);
  }
  const int id = selectIteminfo->id, batch = gacha->consumeAmount;
  mergeStuffSelection->Setup(Stuff(id, 1), Stuff(id, batch),
                             MostAtOnce(ClientData::instance().GetItemAmount(id), batch), {}, {},
                             {}, {}, [this](int quality) { UpdateSelectionQualityCB(quality); });
  // It begins at one merge.
  mergeStuffSelection->SetValue(std::min(batch, mergeStuffSelection->Max()));
  // Brings the hint and the button in line with the starting value. With 3 held and a batch of 5,
  // the value is 3, which makes no merge, and the button stays off.
  UpdateSelectionQualityCB(mergeStuffSelection->Value());
  gachaRateList->Setup(*gacha);
}

void MergePanel::UpdateSelectionQualityCB(int quality) {
  selectItemQuality = quality;
  const auto gacha = SelectedGacha();
  // Whole merges only: 17 items at 5 each make 3 merges, which use 15 and leave 2.
  const int times = gacha ? quality / gacha->consumeAmount : 0;
  mergeButton->SetInteractable(times > 0);
  if (!gacha) return;
  const int batch = gacha->consumeAmount;
  std::string hint = Caption::Get("2_lobby_mergeSystem_MergeHint", std::to_string(batch));
  if (times > 0) {
    hint +=
        "\n" + Caption::Get("merge_makes", {std::to_string(times * batch), std::to_string(times)});
  }
  mergeHint->SetText(hint);
}

// ---- Merging

Routine MergePanel::DoMerge() {
  const auto gacha = SelectedGacha();
  if (!gacha) co_return;
  const int batch = gacha->consumeAmount, times = selectItemQuality / batch;
  // Checked here as well, so the request does not depend on the state of the button.
  if (times < 1) {
    co_return UIPopUpNoReply::Quick(
        Caption::Get("2_lobby_mergeSystem_askWarning", std::to_string(batch)));
  }
  // Names the items that will really be spent, which can be fewer than the amount selected.
  const std::string question = Caption::Get(
      "2_lobby_mergeSystem_askContent",
      {selectIteminfo->GetName(), std::to_string(times * batch), std::to_string(times)});
  if (co_await Confirm(Caption::Get("2_lobby_mergeSystem_asktitle"), question)) {
    // Hands on the gacha and the number worked out before the question, so the order is what the
    // player agreed to.
    co_await Merge(gacha, times);
  }
}

Routine MergePanel::Merge(std::shared_ptr<GachaInfo> gacha, int times) {
  RequestParameters order;
  order.Add("id", gacha->id);
  order.Add("amount", times);
  order.Add("isReplace", false);
  order.Add("isRetryEnd", false);
  order.Add("gachaIDs", gachaIDs);
  const Answer answer = co_await Ask(kAsking, ServerAPI::Gacha, order);
  // A lost answer closes the panel; any other failure leaves it as it was, without showing
  // rewards.
  if (answer.isLost) Close();
  if (!answer) co_return;
  LobbyMode& lobby = *LobbyMode::instance;
  // Without one of its own it would name the reveal of cards, which waits to be set up.
  const ScreenName animation{gacha->gachaAnimBundle(), gacha->gachaAnimAsset()};
  if (animation.asset != GachaInfo().gachaAnimAsset() && animation.Exists()) {
    lobby.Screens().OpenUI(animation.bundle, animation.asset, true);
  }
  lobby.Rewards().ShowList(
      {"2_lobby_mergeSystem_Result", ClientData::MergeSameContent(RewardsOf(answer))});
  // Updates the amounts held and drops the choice if the item is used up.
  Refresh();
}
