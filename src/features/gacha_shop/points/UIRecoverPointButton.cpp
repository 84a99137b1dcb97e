/*
 * Shows one kind of point and, for action points, works out between the server's answers when the
 * next one comes. Setting up is tried again each frame until its data is there. From then on a
 * check about once a second either redraws the gauge or asks the server for new user data, whose
 * arrival redraws it and restarts both timers. `UpdateAPTime` must run before the countdown is
 * drawn, since it sets the time that the countdown shows.
 */
#include "features/gacha_shop/points/UIRecoverPointButton.h"

#include <cmath>

#include "core/Ports.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/loop/Time.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "features/gacha_shop/points/UIRecoverPoint.h"
#include "lobby/LobbyMode.h"
#include "lobby/ports/ReminderPorts.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "net/CollectionName.h"
#include "net/ServerAPI.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(UIRecoverPointButton);

namespace {

const UserInfo* Profile() { return ClientData::instance().myProfile.get(); }

// What is not known, or has no end.
std::string PointText(int count) { return count == -1 ? "-" : CountText(count); }

}  // namespace

void UIRecoverPointButton::InitializeData() {
  defPointInfo = DefPointData::GetInstance().Find(static_cast<int>(type));
  // Only action points need the profile. Leaving here keeps `isInitializeFinished` false, so
  // `frame` tries again.
  if (!defPointInfo || (IsAP() && !Profile())) return;
  if (IsAP()) {
    recoverAPInterval = ClientData::GetAPInterval();
    // A wait already under way is kept when the object is enabled again.
    if (nextRecoverAPTime == 0) nextRecoverAPTime = Profile()->GetLastActionPoint();
  }
  UpdateUI();
  // Set after the update, because `UpdateAPTime` takes a false value as a sign of the first pass.
  isInitializeFinished = true;
}

// ---- What it shows

void UIRecoverPointButton::UpdateUI() {
  if (!defPointInfo || (IsAP() && !Profile())) return;
  if (pointName) pointName->SetText(defPointInfo->GetName());
  if (IsAP()) UpdateAPTime();
  const double stored = Profile() ? Profile()->GetPoint(defPointInfo->key) : 0;
  const bool isFixed = defPointInfo->max_type == "fixed";
  // Action points are cut, so that 12.9 shows as 12 until the next one is complete; other kinds
  // are rounded.
  const int now = IsAP() ? SaturatingCast<int>(std::floor(NowAP)) : RoundToInt(stored);
  const int most = IsAP() ? MaxAP : isFixed ? defPointInfo->max_value : -1;
  if (myPoint) myPoint->SetText(PointText(now));
  if (pointMax) pointMax->SetText(PointText(most));
  ShowCountdown();
  if (auto* button = GetComponent<Button>()) button->SetInteractable(!IsButtonClosed());
}

void UIRecoverPointButton::ShowCountdown() {
  if (!recoverTime) return;
  const bool isCounting = IsAP() && nextUpdateTime != DateTime::MinValue;
  recoverTime->SetActive(isCounting);
  if (!isCounting) return;
  const TimeSpan rest = nextUpdateTime - CorePorts::Current().serverTime();
  const int seconds = RoundToInt(rest.TotalSeconds());
  // 125 seconds show as 2:05. Minutes do not turn into hours, so 3600 seconds show as 60:00.
  const std::string countdown = Format("{0:0}:{1:00}", seconds / 60, seconds % 60);
  recoverTime->SetText(prefixKey.empty() ? countdown : Caption::Get(prefixKey, countdown));
}

bool UIRecoverPointButton::HasRoomForRefill() const {
  const int64_t now = defPointInfo->GetPointByInfo(nullptr);
  // The whole refill must fit: with a limit of 200 and a refill of 60, 140 points leave room and
  // 141 do not. -1 counts as room.
  return now == -1 || defPointInfo->max_limit >= now + defPointInfo->GetRecoverPointByInfo(nullptr);
}

bool UIRecoverPointButton::IsButtonClosed() const {
  // Without this setting the button stays active, and `RecoverPoint` tells the player of the limit
  // instead.
  return ConfigIntData::GetInstance().GetConfig("2_lobby_RecoverAP_OverMaxDontPOP") == 1 &&
         !HasRoomForRefill();
}

// ---- The way to the next point

void UIRecoverPointButton::UpdateAPTime() {
  const double lastDiff = nextRecoverTimeDiff;
  // Reset first, so that a full gauge does not keep an old time.
  nextUpdateTime = DateTime::MinValue;
  MaxAP = Profile()->GetMaxActionPoint();
  NowAP = UserInfo::GetNowAPPoint();
  if (NowAP < MaxAP) {
    // The missing part of the current point, in seconds: 12.25 points at 180 seconds each leave
    // 0.75 of a point, or 135 seconds.
    nextRecoverTimeDiff = (std::floor(NowAP) - NowAP + 1) * recoverAPInterval;
    nextUpdateTime = CorePorts::Current().serverTime() + TimeSpan::FromSeconds(nextRecoverTimeDiff);
    // The old wait starts at 0, so the first pass with points missing asks the server.
    if (!isInitializeFinished && lastDiff < nextRecoverTimeDiff) UpdateUserAP();
  }
  TellNotifications();
  if (ApTable) ApTable->RepositionLater();
}

void UIRecoverPointButton::TellNotifications() const {
  DateTime fullAt = nextUpdateTime;
  // Points still missing once the next one has come. With 12.25 of 15 these are 2, so at 180
  // seconds each the gauge is full 360 seconds after the next point.
  const double missing = MaxAP - std::floor(NowAP + 1);
  if (fullAt != DateTime::MinValue && missing > 0) {
    fullAt = fullAt + TimeSpan::FromSeconds(missing * recoverAPInterval);
  }
  ReminderPorts::Current().tellWhenPointsAreFull(fullAt);
}

void UIRecoverPointButton::frame() {
  if (!isInitializeFinished) return InitializeData();
  if (!IsAP()) return;
  if (secondsTimer >= 1) return CheckOncePerSecond();
  secondsTimer += Time::Delta();
  apTimer += Time::Delta();
}

void UIRecoverPointButton::CheckOncePerSecond() {
  secondsTimer = 0;
  if (apTimer >= nextRecoverAPTime) {
    // The wait starts over before asking, so it runs anew even when `UpdateUserAP` holds the
    // request back.
    apTimer = 0;
    nextRecoverAPTime = recoverAPInterval;
    return UpdateUserAP();
  }
  UpdateUI();
  if (NowAP >= MaxAP) {
    nextRecoverAPTime = recoverAPInterval;
    return;
  }
  // Put on the scale of `apTimer`: with 50 seconds counted and 100 to go, it is due at 150.
  nextRecoverAPTime = nextRecoverTimeDiff + apTimer;
  // A longer sum means that a point has come since `apTimer` started. With 100 seconds to go of
  // 180 and 130 counted, the last point came 80 seconds ago; 230 is then cut to 50 and the server
  // is asked at once.
  if (nextRecoverAPTime <= recoverAPInterval) return;
  nextRecoverAPTime = std::fmod(nextRecoverAPTime, recoverAPInterval);
  UpdateUserAP();
}

void UIRecoverPointButton::UpdateUserAP() {
  const bool isReady = ClientData::instance().HasFlag(ProjectConfig::TUTORIAL_FLAG_END);
  // No request goes out before the tutorial's end flag is set, during a tutorial or while
  // `isBackLobby` is set.
  if (!isReady || CorePorts::Current().inTutorial() || LobbyMode::isBackLobby) return;
  auto updated = [self = Ref(this)] {
    // The gauge may be gone when the answer comes.
    if (!self) return;
    self->UpdateUI();
    self->secondsTimer = self->apTimer = 0;
  };
  ServerAPI::GetUserData({"UserData"}, {.needRetryWhenFailed = true, .triggerLobbyThings = true},
                         updated);
}

// ---- Buying some

void UIRecoverPointButton::RecoverPoint() {
  if (type == DefPointData::Type::none || !defPointInfo) return;
  // Checked here too, since the button is closed for lack of room only under one setting.
  if (!HasRoomForRefill()) {
    return UIPopUp_::Open(Caption::Get("2_lobby_recoverPoint_systemLimit_title"),
                          Caption::Get("2_lobby_recoverPoint_systemLimit_msg"), [] {});
  }
  UIRecoverPoint::Open(type, [self = Ref(this)] {
    if (self) self->RecoverCallback();
  });
}
