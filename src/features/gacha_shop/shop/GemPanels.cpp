/*
 * Fills two gem dialogs: one shows the balances and the batches held, the other a history of gains
 * and losses. The history is painted first from the copy kept in ClientConfig, then a query
 * replaces both list and copy when the refresh button's pause allows it. created() has to load the
 * stored list and settle the ids before enabled() uses them. Either panel closes itself when it
 * has no scroll view.
 */
#include "features/gacha_shop/shop/GemPanels.h"

#include "core/settings/ClientConfig.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "core/time/TimePeriod.h"
#include "engine/values/Json.h"
#include "engine/values/StableSort.h"
#include "engine/widgets/Optional.h"
#include "features/gacha_shop/shop/ShopAPI.h"
#include "masterdata/items/Item.h"
#include "model/ClientData.h"
#include "net/LogResult.h"
#include "ui/framework/animated/RefreshButton.h"
#include "ui/framework/cells/UIItemAsset.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/CloseOrHide.h"

REGISTER_COMPONENT(UIItemAssetPanel);
REGISTER_COMPONENT(UIGemLogItem);
REGISTER_COMPONENT(UIGemLogPanel);

namespace {
constexpr char kStoredLog[] = "gem_log_list";
// The request does not announce its own failures, because Query() must first see whether the
// refusal is just a cooldown, which it passes on to the button without a message.
constexpr Asking kQuery{.captions = {"2_lobby_", "2_lobby__failed"}, .showsFailure = false};

int Config(const char* key) { return ConfigIntData::GetInstance().GetConfig(key); }

std::string Gems(ItemData::Currency kind) {
  return CountText(ClientData::instance().GetGemAmount(kind));
}

TimeSpan RefreshPause() {
  constexpr int kUsualSeconds = 60;
  const int seconds = Config("gem_log_refresh_cdsec");
  return {(ConfigIntData::IsValidConfig(seconds) ? seconds : kUsualSeconds) * TimeSpan::kPerSecond};
}
}  // namespace

void UIItemAssetPanel::enabled() {
  if (!scrollView) return Close();
  using enum ItemData::Currency;
  message->SetText(
      Caption::Get("2_lobby_system_gemInfoMsg", {Gems(FREE_GEM), Gems(PAID_GEM), Gems(GEM)}));
  RecordList<Item> batches = ClientData::instance().myItemAsset;
  StableSort(batches,
             [](const auto& a, const auto& b) { return a->GetEndTime() > b->GetEndTime(); });
  scrollView->Show<UIItemAsset>(batches, [](UIItemAsset& row, const auto& batch) {
    // Each batch is shown as the Android gem item, whatever id it came with, so this has to
    // precede Setup().
    batch->id = Config("itemIDForAndroidGem");
    row.Setup(batch);
  });
}

void UIItemAssetPanel::Close() { CloseOrHide(*this); }

void UIGemLogItem::Setup(const Log_Stuff& log) {
  titleLabel->SetText(Caption::Get("2_system_gemHistory_type_" + std::to_string(log.type)));
  stuffCard->Setup(0, std::make_shared<Item>(log.id, log.amount));
  // A card says nothing of an amount below 0.
  stuffCard->stuffAmount->SetText((log.amount > 0 ? "+" : "") + CountText(log.amount));
  stuffCard->stuffAmount->SetActive(true);
  timeLabel->SetText(TimePeriod::GetTimeFormat(Caption::Get("market_bookedAt"), log.createdAt));
}

void UIGemLogPanel::created() {
  if (ids.empty()) {
    ids = {Config("itemIDForFreeGem"), Config("itemIDForiOSGem"), Config("itemIDForAndroidGem")};
  }
  const std::string stored = ClientConfig::Get<std::string>(kStoredLog);
  // Unreadable text counts as no history; clearing also drops whatever a failed read may have left
  // in the list.
  if (stored.empty() || !ReadJson(stored, logList)) logList.clear();
}

void UIGemLogPanel::enabled() {
  if (!scrollView) return Close();
  SetShown(loadingUI, false);
  ShowList();
  if (refreshLogBtn) {
    const auto always = [] { return true; };
    refreshLogBtn->Setup(
        always, always, [this] { StartRoutine(Query()); }, true, "gem_log_refresh_cd");
  }
  // Without a button there is no pause to respect, so each opening asks the server.
  if (!refreshLogBtn || refreshLogBtn->CanRefresh()) StartRoutine(Query());
}

Routine UIGemLogPanel::Query() {
  SetShown(loadingUI, true);
  const auto answer = co_await AskFor<APIData::LogResult<Log_Stuff>>(
      kQuery, ServerAPI::QueryLog, std::string("stuff"), ids, Json());
  SetShown(loadingUI, false);
  if (answer) {
    logList = answer->list;
    const std::string json = WriteJson(logList);
    if (json != ClientConfig::Get<std::string>(kStoredLog)) ClientConfig::Set(kStoredLog, json);
    if (refreshLogBtn) refreshLogBtn->UpdateRefreshTime();
    ShowList();
  } else if (refreshLogBtn && answer.reply && answer->cdTimeSec > 0) {
    // The reply tells how many seconds are still to wait, while the button is handed the part that
    // has passed: with a pause of 60 and 45 to go, it gets 15.
    refreshLogBtn->UpdateRefreshTime(RefreshPause() - TimeSpan::FromSeconds(answer->cdTimeSec));
  } else {
    co_await ShowFailure(kQuery.captions, answer);
    if (answer.isLost) Close();
  }
}

void UIGemLogPanel::ShowList() {
  // Sorting a copy leaves logList in the order the server sent, which is also the order of the
  // stored text that Query() compares.
  std::vector<Log_Stuff> rows = logList;
  StableSort(rows, [](const auto& a, const auto& b) { return a.createdAt > b.createdAt; });
  scrollView->Show<UIGemLogItem>(rows, [](UIGemLogItem& row, const auto& log) { row.Setup(log); });
}

void UIGemLogPanel::Close() { CloseOrHide(*this); }
