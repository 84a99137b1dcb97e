/*
 * Fills the day cells and labels of a login calendar from the account's data, and puts the panel
 * away again. Open asks BonusToShow for the bonus and then has cells, period and message drawn;
 * with nothing to show it goes to Close instead. Close hides the panel and starts a countdown to
 * its destruction, which the next successful Open stops. Cells and entries find one another by day
 * number, not by position.
 */
#include "features/events/calendar/UILoginBonusPanel.h"

#include <algorithm>
#include <utility>

#include "core/texts/Caption.h"
#include "core/texts/ReplaceAll.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Optional.h"
#include "lobby/popups/LobbyPopUps.h"
#include "masterdata/SerialDataInfo.h"
#include "masterdata/items/Stuff.h"
#include "model/ClientData.h"
#include "model/account/LoginBonus.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(UILoginBonusObject);
REGISTER_COMPONENT(UILoginBonusPanel);
REGISTER_COMPONENT(OpenLoginBonusButton);

namespace {
constexpr float kSecondsKept = 5;
// A calendar that runs longer has no period worth telling.
constexpr int kLongestPeriodDays = 365;

// The sum is made in 64 bits so that it cannot overflow. With today at 7, an offset of 1 looks for
// day 8, and a calendar without that day gives null.
const LoginBonusObject* EntryOf(const LoginBonus& bonus, int daysFromToday) {
  const auto found = std::ranges::find_if(bonus.content, [&](const LoginBonusObject& entry) {
    return entry.day == int64_t{bonus.today} + daysFromToday;
  });
  return found == bonus.content.end() ? nullptr : &*found;
}

std::string GiftName(const LoginBonusObject* entry) {
  if (!entry) return {};
  const auto info = SerialDataInfo::GetDataInfoByID(entry->id);
  if (!info) LogWarning(Format("Cannot find data info (id:{0})", entry->id));
  return info ? info->GetName() : "";
}

// The default caption goes through the same replacements as a gift's own message. A neighbouring
// day without an entry turns its placeholder into nothing.
std::string MessageOf(const LoginBonus& bonus) {
  const LoginBonusObject* today = EntryOf(bonus, 0);
  std::string text = today ? today->giftMsg : "";
  if (text.empty()) text = Caption::Get("2_lobby_system_loginBonus_nullMsg");
  text = ReplaceAll(text, "<todayGift>", GiftName(today));
  text = ReplaceAll(text, "<tomorrowGift>", GiftName(EntryOf(bonus, 1)));
  text = ReplaceAll(text, "<yesterdayGift>", GiftName(EntryOf(bonus, -1)));
  return ReplaceAll(text, "\\n", "\n");
}

Routine DestroyLater(Ref<Object> panel) {
  co_await Seconds(kSecondsKept);
  if (panel) panel->Destroy();
}
}  // namespace

void UILoginBonusObject::Setup(bool isGot, const LoginBonusObject& entry, int today) {
  if (entry.day != day) {
    return LogWarning(
        Format("input bonus day didnt match witch UI (input: {0}, ui: {1})", entry.day, day));
  }
  SetActive(true);
  GetObject().SetName("Day" + std::to_string(day));
  SetText(dayLabel, Caption::Get("2_lobby_login_bonus_day", std::to_string(day)));
  bonus->Setup(1, Stuff(entry.id, entry.amount, entry.rare, entry.limit, entry.buildID,
                        entry.buildID_suffix));
  if (!entry.overwriteContent.empty()) SetText(bonus->stuffName, entry.overwriteContent);
  SetShown(todayReceived, isGot && day == today);
  SetShown(received, isGot ? day < today : day <= today);
}

// ---- The calendar

const LoginBonus* UILoginBonusPanel::BonusToShow(const std::string& campaign) const {
  const auto& all = ClientData::instance().loginBonus;
  if (all.empty()) return LogInfo("No login bonus"), nullptr;
  if (bonusList.empty()) {
    return LogWarning("Please attach LoginBonusObject into bonusList in Hierarchy."), nullptr;
  }
  const auto bonus = all.Get(campaign);
  if (!bonus) return LogWarning("Cannot find login bonus campagin: " + campaign), nullptr;
  // While the flag is up, a bonus whose gift has not been got is held back; OpenLoginBonusButton
  // lowers the flag to let it through. The pointer returned is borrowed from the account's data,
  // so it is for use at once, not for keeping.
  const bool isEarly = LobbyPopUps::Current().triggerLoginBonusByGetUserData && !bonus->isGot;
  return isEarly ? nullptr : bonus.get();
}

bool UILoginBonusPanel::Open(const std::string& campaign, std::function<void()> closed) {
  const LoginBonus* bonus = BonusToShow(campaign);
  // Close also runs a callback left from an earlier opening. The new one is dropped uncalled, and
  // false tells the caller so.
  if (!bonus) return Close(), false;
  // A countdown left from the last Close would otherwise destroy the panel while it is open.
  selfDestruction_.Stop();
  SystemSFX::GetInstance().Play(SystemSFX::ClipName::click);
  closeCB = std::move(closed);
  SetActive(true);
  if (isDialog) UIViewFlow::PutUIToTheTop(GetObject());

  ShowDays(*bonus);
  SetText(timeLabel, PeriodOf(*bonus));
  const std::string message = MessageOf(*bonus);
  SetShown(MsgWidget, !message.empty());
  SetText(msg, message);
  SetText(titleLabel, bonus->GetUITitle());
  SetText(subTitleLabel, bonus->GetUISubTitle());
  return true;
}

void UILoginBonusPanel::ShowDays(const LoginBonus& bonus) {
  for (const auto& cell : bonusList) cell->SetActive(false);
  for (const LoginBonusObject& entry : bonus.content) {
    const auto cell =
        std::ranges::find_if(bonusList, [&](const auto& each) { return each->day == entry.day; });
    if (cell == bonusList.end()) {
      LogWarning(Format("Cannot find day {0} in UI", entry.day));
    } else {
      (*cell)->Setup(bonus.isGot, entry, bonus.today);
    }
  }
}

std::string UILoginBonusPanel::PeriodOf(const LoginBonus& bonus) const {
  // What counts is the time left: with 365 days to go there is no period, with 364 there is.
  if (bonus.time.GetRestTime().Days() >= kLongestPeriodDays) return {};
  const std::string begin = bonus.time.GetTC_DateBegin(timeFormat_begin);
  const std::string end = bonus.time.GetTC_DateEnd(timeFormat_end, 0);
  // Without a beginning the end stands alone; without an end the text is empty.
  return begin.empty() || end.empty() ? end : begin + "～" + end;
}

void UILoginBonusPanel::Close() {
  SetActive(false);
  selfDestruction_.Stop();
  selfDestruction_ = ::StartRoutine(DestroyLater(GetObject()));
  // Last, because it may open this calendar again.
  if (const auto closed = std::exchange(closeCB, {})) closed();
}

void OpenLoginBonusButton::Trigger() {
  // Lowered first, because the pages may open during the next call and BonusToShow reads the flag.
  LobbyPopUps::Current().triggerLoginBonusByGetUserData = false;
  LobbyPopUps::Current().TriggerLoginBonusPage(LobbyPopUps::Show::Now);
}
