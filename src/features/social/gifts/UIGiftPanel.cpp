/*
 * Shows the account's gifts and lets the player take them. Fill draws whatever ClientData holds,
 * so it runs at once on opening, again when the list has been fetched, and again after gifts were
 * received. A tap leads to the detail if there is one, whose own tap receives the gift; without a
 * detail the row's tap receives it directly. The log is fetched when asked for and drawn over its
 * own scroll view.
 */
#include "features/social/gifts/UIGiftPanel.h"

#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "engine/values/StableSort.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/social/gifts/GiftAPI.h"
#include "features/social/gifts/UIGift.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "model/ClientData.h"
#include "model/things/Gift.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(UIGiftPanel);

namespace {
constexpr Asking kList{.captions = {"2_lobby_gift_getList", "2_lobby_gift_getListFailed"},
                       .followsUp = true};
constexpr Asking kLog{.captions = {"", "2_lobby_gift_getListFailed"}, .followsUp = true};
constexpr Asking kReceive{
    .captions = {"2_lobby_gift_receiveList", "2_lobby_gift_receiveFailed", "uipop_receiving"},
    .followsUp = true};

// Among equals the later one in the account's list comes first.
template <typename List, typename Key>
List LatestFirst(List list, Key key) {
  // Empty entries have to go first, since the key reads through each pointer. Reversing before a
  // stable sort settles ties: A, B, C with keys 5, 7, 5 become C, B, A and then B, C, A.
  std::erase(list, nullptr);
  std::reverse(list.begin(), list.end());
  StableSort(list, [&](const auto& a, const auto& b) { return key(*a) > key(*b); });
  return list;
}
}  // namespace

void UIGiftPanel::enabled() {
  UIViewAnimate::enabled();
  // Fill uses the scroll view without a check, so a panel lacking it closes here.
  if (!scrollView) return Close();
  SetShown(logUI, false);
  Fill();
  StartRoutine(Fetch());
}

Routine UIGiftPanel::Fetch() {
  const Answer answer = co_await Ask(kList, ServerAPI::GetGiftList);
  if (answer.isLost) Close();
  if (answer) Fill();
}

void UIGiftPanel::Fill() {
  const auto& gifts = ClientData::instance().giftList;
  // Rebuilt with the rows, so ReceiveAll asks for the gifts that were in the account at the last
  // Fill.
  allGiftUIDList.clear();
  for (const auto& gift : gifts) {
    if (gift) allGiftUIDList.push_back(gift->uuid);
  }
  const auto tapped = [this](UIGift& cell) {
    giftDetail ? GiftClickShowDetail(cell) : GiftClickReceiveCB(cell);
  };
  scrollView->Show<UIGift>(LatestFirst(gifts, [](const Gift& gift) { return gift.ticks; }),
                           [tapped](UIGift& row, const auto& gift, int index) {
                             row.Setup(index, gift.get(), tapped);
                             // Clears a mark that the row may still carry from an earlier
                             // selection.
                             row.SetSelectState(false);
                           });
  const std::vector<UIGift*> rows = scrollView->Rows<UIGift>();
  SetShown(giftDetail, !rows.empty());
  // The first row, the latest gift, is selected each time the box is filled, so an earlier
  // selection is not kept.
  if (giftDetail && !rows.empty()) GiftClickShowDetail(*rows.front());

  const int limit = ConfigIntData::GetInstance().GetConfig("gift_max_size");
  // A limit of -1 hides the label. Otherwise 3 rows with a limit of 50 read "3/50".
  sizeLabel->SetActive(limit != -1);
  sizeLabel->SetText(std::to_string(rows.size()) + "/" + std::to_string(limit));
  receiveAllBtn->SetInteractable(!rows.empty());
}

void UIGiftPanel::GiftClickShowDetail(UIGift& cell) {
  // The old mark goes before the new one is set, so tapping the selected row again leaves it
  // marked.
  if (lastSelectedGift) lastSelectedGift->SetSelectState(false);
  lastSelectedGift = cell;
  cell.SetSelectState(true);
  const auto& gifts = ClientData::instance().giftList;
  // The cell keeps just the id, so the gift is looked up in the account. If it is gone, the detail
  // is given null and hides.
  const auto gift = std::find_if(gifts.begin(), gifts.end(), [&](const auto& entry) {
    return entry && entry->uuid == cell.gift_uuid;
  });
  giftDetail->Setup(0, gift == gifts.end() ? nullptr : gift->get(),
                    [this](UIGift& detail) { GiftClickReceiveCB(detail); });
}

void UIGiftPanel::GiftClickReceiveCB(UIGift& cell) { StartRoutine(Receive({cell.gift_uuid})); }

// The ids are held by value: a Fill during the request may clear allGiftUIDList or give the cell
// another gift without changing what was asked for.
Routine UIGiftPanel::Receive(std::vector<std::string> uuids) {
  const Answer answer = co_await Ask(kReceive, ServerAPI::ReceiveGifts, uuids);
  if (answer.isLost) Close();
  if (!answer) co_return;
  // The rewards are presented to the end before the box is drawn again.
  co_await LobbyMode::instance->Rewards().Present(answer, "2_lobby_resultTitle_receiveGifts");
  Fill();
}

Routine UIGiftPanel::BtnReceiveLog() {
  if (!logUI) co_return;
  const Answer answer = co_await Ask(kLog, ServerAPI::GetExtraData, ServerAPI::Texts{"gift_log"});
  if (answer.isLost) Close();
  if (!answer) co_return;
  // Shown after a good answer, so a failure leaves the gift box as it was.
  logUI->SetActive(true);
  logScrollView->Show<UIGiftLog>(
      LatestFirst(ClientData::instance().giftLog,
                  [](const GiftReceived& gift) { return gift.GetReceivedTime(); }),
      [](UIGiftLog& row, const auto& gift, int index) { row.Setup(index, *gift); });
}

void UIGiftPanel::BtnCloseLog() { SetShown(logUI, false); }

// The lobby opens it inside a screen of the stack, which goes with it.
void UIGiftPanel::Close() {
  // Without a screen around it, the panel just hides itself.
  UIViewFlow* screen = GetObject().GetInParents<UIViewFlow>();
  screen ? screen->Close() : SetActive(false);
}
