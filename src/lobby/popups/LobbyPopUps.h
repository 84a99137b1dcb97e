// What the lobby shows without being asked: a level gained, the notice board, login calendars, the
// server's notices and banners. Each becomes an entry of the queue (UIPopManager.h), which shows
// them one after the other.
//
//   LobbyPopUps::Current().TriggerAnnouncement(LobbyPopUps::Show::Now);
#pragma once

#include <cstdint>
#include <memory>
#include <set>
#include <string>

#include "engine/objects/ComponentType.h"
#include "engine/values/OrderedMap.h"

class UIBannerPopUpVer;
struct BannerInformation;

class LobbyPopUps : public Component {
 public:
  // Those of the running lobby.
  static LobbyPopUps& Current();

  // `Now` is for what the player has asked for: it also sets the queue going.
  enum class Show { InTurn, Now };

  void TriggerLevelUp(int before_level);
  void TriggerAnnouncement(Show show);
  // Tells a player who has no login bonus so.
  void TriggerLoginBonusPage(Show show);
  void OpenLoginPanel(Show show);
  // The campaign's calendar, hidden when it is new; null when it has none.
  Object* CreateLoginPanel(const std::string& campaignID);
  // The account's latest notice, once.
  void TriggerNotify(Show show);
  // The banners that this device has not shown today.
  void TriggerLobbyPopUp(Show show);

  // The day's calendars have been queued without the player's asking.
  bool triggerLoginBonusByGetUserData = false;

 private:
  void QueueBanner(std::shared_ptr<const BannerInformation> banner, Show show);
  UIBannerPopUpVer* OpenBannerScreen();

  // The stamps of the notices that were taken up.
  std::set<int64_t> notifyQueue;
  OrderedMap<std::string, Ref<Object>> loginBonusPanelList;
  Ref<UIBannerPopUpVer> popupBanner;
  // Those whose turn has come without their being shown.
  std::set<std::string> failedBanners_;

  FIELDS(LobbyPopUps, Component)
};
