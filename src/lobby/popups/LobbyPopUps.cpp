/*
 * Turns what the lobby has to tell into entries for UIPopManager. The Trigger methods fill a PopUp
 * with up to three steps: check decides whether it is still due, create makes the screen, and
 * setup fills it. These steps may run long after the Trigger call, so they hold copies of ids,
 * keys and records and look the lobby up again. Show::InTurn only queues, while Show::Now also
 * prompts the queue. Calendars and the banner screen are kept for reuse; notifyQueue and
 * failedBanners_ keep notices and banners from being queued over and over.
 */
#include "lobby/popups/LobbyPopUps.h"

#include <vector>

#include "core/Port.h"
#include "core/Ports.h"
#include "core/files/FileManager.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "lobby/LobbyMode.h"
#include "lobby/ScreenName.h"
#include "lobby/banners/UIBanner.h"
#include "lobby/commands/Destinations.h"
#include "lobby/commands/Link.h"
#include "lobby/popups/BannerShowings.h"
#include "lobby/popups/LevelUpUI.h"
#include "lobby/popups/ServerNotices.h"
#include "lobby/ports/NoticePorts.h"
#include "lobby/ports/StoryPorts.h"
#include "masterdata/account/CurveData.h"
#include "masterdata/lobby/BannerData.h"
#include "masterdata/quests/DefPointData.h"
#include "model/ClientData.h"
#include "model/account/LoginBonus.h"
#include "model/account/Notify.h"
#include "model/account/UserInfo.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/framework/screens/UIPopManager.h"
#include "ui/framework/screens/UIPopUp_.h"
#include "ui/framework/widgets/SwitchGOButton.h"

REGISTER_COMPONENT(LobbyPopUps);

namespace {

using Show = LobbyPopUps::Show;

// The lambdas ask for Current() only when they are called, since no lobby need exist yet when the
// ports are filled.
const FillPort<NoticePorts> filled([](NoticePorts& ports) {
  ports.queueLevelUp = [](int before) { LobbyPopUps::Current().TriggerLevelUp(before); };
  ports.queueAnnouncement = [] { LobbyPopUps::Current().TriggerAnnouncement(Show::InTurn); };
  ports.queueLoginBonus = [] {
    // Set before the call, so that an empty list of bonuses brings up no message that the player
    // did not ask for.
    LobbyPopUps::Current().triggerLoginBonusByGetUserData = true;
    LobbyPopUps::Current().TriggerLoginBonusPage(Show::InTurn);
  };
  ports.queueNotice = [] { LobbyPopUps::Current().TriggerNotify(Show::InTurn); };
  ports.queueBanners = [] { LobbyPopUps::Current().TriggerLobbyPopUp(Show::InTurn); };
});

// ---- Entries of the queue

struct PopUp {
  std::string key;
  // It comes through a locked queue.
  bool isSuper = true;
  // What is left out passes.
  std::function<bool()> check;
  std::function<Object*()> create;
  std::function<bool(Object* screen)> setup;

  void Queue() const {
    // The steps are copied into the lambdas because the PopUp is a local of the Trigger method and
    // is gone by then. Without a running lobby no entry is due, so create and setup can rely on
    // LobbyMode::instance.
    auto isDue = [check = check](auto&) { return LobbyMode::instance && (!check || check()); };
    // A create that returns null fails the entry; an entry without create passes with no screen.
    auto make = [create = create](auto&, Object*& screen) {
      return !create || (screen = create());
    };
    auto fill = [setup = setup](auto&, Object* screen) { return !setup || setup(screen); };
    UIPopManager::GetInstance().EnqueueData(std::make_shared<PopUIData>(
        PopUIData::Parameters{{"key", key}, {"isSuper", isSuper}}, isDue, make, fill));
  }
};

std::function<void()> EndOf(const std::string& key) {
  return [key] { UIPopManager::GetInstance().TriggerPOPUI(key); };
}

void Prompt(Show show, const std::string& key) {
  if (show == Show::Now) UIPopManager::GetInstance().TriggerPOPUI(key);
}

bool IsPastTutorial() { return ClientData::instance().HasFlag(ProjectConfig::TUTORIAL_FLAG_END); }

// ---- What a level brings

std::vector<SuccessUI::ParamValue> GainsSince(int before) {
  // Needs a profile, which the check of the level-up entry has made sure of.
  const UserInfo& profile = *ClientData::instance().myProfile;
  const int after = profile.GetLevel();
  auto onCurve = [](int curve, int level) {
    const auto step = CurveData::GetInstance().GetDataInfo(curve, level);
    return step ? step->param : 0;
  };
  const auto points = DefPointData::GetInstance().GetDataInfo(UserInfo::AP_KEY);
  // For action points max_value names a curve, and the size at a level is read from that curve.
  const int pointCurve = points ? points->max_value : 0;
  // Each row is a name with its old and new value. From level 9 to 10 the first row is 9 and 10;
  // the current action points count up from 0.
  return {{"player_level", before, after},
          {"ap_max_size", onCurve(pointCurve, before), onCurve(pointCurve, after)},
          {"ap_now", 0, UserInfo::GetNowActionPoint()},
          {"friend_size", UserInfo::MostFriends(before), UserInfo::MostFriends(after)}};
}

// ---- Banners

void ShowBanner(UIBannerPopUpVer& screen, const BannerInformation& banner) {
  const Ref<SwitchGOButton> shutter = screen.GetComponent<SwitchGOButton>();
  // Only what is urgent comes over the place that the banner leads to.
  auto follow = [shutter](const std::string& link) {
    // Banners are queued with isSuper off, so the ones still waiting stay behind this lock while
    // the player follows the link.
    UIPopManager::GetInstance().LockPopup();
    UIPopManager::GetInstance().ExitPopUP();
    shutter->ForceClose();
    Link::Follow(link);
  };
  SystemSFX::GetInstance().Play(SystemSFX::ClipName::click);
  screen.Initialize(banner.id, banner, follow, [shutter] { shutter->ForceClose(); });
  shutter->ForceOpen();
  // Recorded once the shutter is open, so only a banner that got this far is left out for the rest
  // of the day.
  BannerShowings::Record(banner);
}

}  // namespace

LobbyPopUps& LobbyPopUps::Current() {
  // Needs a running lobby. The component is added to the lobby's object on first use, so its
  // memory of notices and failures belongs to that lobby.
  return LobbyMode::instance->GetObject().GetOrAdd<LobbyPopUps>();
}

void LobbyPopUps::TriggerLevelUp(int before_level) {
  PopUp popUp{.key = Format("levelUP_{0}", before_level)};
  // Judged when the turn comes, not when it is queued. A level equal to before_level leaves
  // nothing to tell.
  popUp.check = [before_level] {
    const auto& profile = ClientData::instance().myProfile;
    return IsPastTutorial() && !CorePorts::Current().inTutorial() && profile &&
           profile->GetLevel() != before_level;
  };
  popUp.create = [] {
    // The new level counts as told once the screen is being made; the closing callback takes this
    // back when a tutorial cuts in.
    LobbyMode::toldLevel() = ClientData::instance().myProfile->GetLevel();
    return LobbyMode::instance->Screens().OpenByConfig("ui_anim_playerUpgrade", false);
  };
  popUp.setup = [before_level, key = popUp.key](Object* screen) {
    auto* levelUp = screen->Get<LevelUpUI>();
    if (!levelUp) return false;
    levelUp->Setup(Caption::Get("2_lobby_levelUp_title"), GainsSince(before_level));
    levelUp->Initialize({}, [key, before_level] {
      // One that gives way to a tutorial comes again.
      if (CorePorts::Current().inTutorial()) LobbyMode::toldLevel() = before_level;
      UIPopManager::GetInstance().TriggerPOPUI(key);
    });
    return true;
  };
  popUp.Queue();
}

void LobbyPopUps::TriggerAnnouncement(Show show) {
  PopUp popUp{.key = "announcement"};
  popUp.check = [] { return !StoryPorts::Current().isStoryRunning(); };
  popUp.create = [] {
    return LobbyMode::instance->Screens().OpenUI("lobbyui1", "OshirasePanel", true);
  };
  popUp.Queue();
  Prompt(show, popUp.key);
}

// ---- Login calendars

void LobbyPopUps::TriggerLoginBonusPage(Show show) {
  if (ClientData::instance().loginBonus.empty() && !triggerLoginBonusByGetUserData) {
    UIPopUp_::Open(Caption::Get("2_lobby_system_loginBonusEmptyTitle"),
                   Caption::Get("2_lobby_system_loginBonusEmptyMsg"), [] {});
  }
  // Also reached after the message above: with no bonuses the loop there queues nothing.
  OpenLoginPanel(show);
}

void LobbyPopUps::OpenLoginPanel(Show show) {
  // A player who asks for the calendars gets them even before the tutorial has ended.
  if (show == Show::InTurn && !IsPastTutorial()) return;
  for (const auto& [name, bonus] : ClientData::instance().loginBonus) {
    // Only the ID is kept, and the bonus is looked up again when its turn comes, as the list may
    // have changed by then.
    const std::string campaignID = bonus->campaignID;
    PopUp popUp{.key = "loginBonus_" + campaignID};
    popUp.create = [campaignID] { return Current().CreateLoginPanel(campaignID); };
    popUp.setup = [campaignID, key = popUp.key](Object* screen) {
      return screen->Get<LoginBonusScreen>()->Open(campaignID, EndOf(key));
    };
    popUp.Queue();
  }
  Prompt(show, "LoginBonus");
}

Object* LobbyPopUps::CreateLoginPanel(const std::string& campaignID) {
  // A calendar opened before is used again as long as its screen exists.
  if (const Ref<Object> known = loginBonusPanelList.Get(campaignID)) return known.Get();
  const auto bonus = ClientData::instance().loginBonus.Get(campaignID);
  if (!bonus || !ScreenName{bonus->bannerBundle, bonus->bannerAsset}.Exists()) return nullptr;
  Object* screen = FileManager::OpenUI(bonus->bannerBundle, bonus->bannerAsset,
                                       LobbyMode::instance->Screens().GetRootTransform(), false);
  if (!screen) return nullptr;
  if (!screen->Get<LoginBonusScreen>()) {
    LogWarning("Please attach UILoginBonusPanel into prefab. Prefab name: " + bonus->bannerAsset);
    // Not remembered either, so a later call tries afresh instead of finding a screen that cannot
    // be opened as a calendar.
    screen->Destroy();
    return nullptr;
  }
  loginBonusPanelList[campaignID] = screen;
  return screen;
}

// ---- The server's notices

void LobbyPopUps::TriggerNotify(Show show) {
  const auto& latest = ClientData::instance().myNotify;
  if (!latest || !LobbyMode::IsInLobby() || notifyQueue.contains(latest->stamp)) return;
  // There is no create: the notice opens what it needs by itself, and setup ignores the screen.
  PopUp popUp{.key = ServerNotices::KeyOf(*latest), .check = LobbyMode::IsInLobby};
  // Copies the notice, since the account's latest may be another one by the time this runs.
  popUp.setup = [notice = *latest](Object*) {
    // Comes before the routine starts, because Present calls TriggerNotify at its end and would
    // otherwise queue the same notice again.
    Current().notifyQueue.insert(notice.stamp);
    ::StartRoutine(ServerNotices::Present(notice));
    return true;
  };
  popUp.Queue();
  Prompt(show, popUp.key);
}

// ---- Banners

void LobbyPopUps::TriggerLobbyPopUp(Show show) {
  if (!LobbyMode::IsInLobby()) return;
  for (const auto& banner : ClientData::instance().popupBanner) QueueBanner(banner, show);
  for (const auto& banner :
       BannerData::GetInstance().GetActiveList(BannerData::Type::LOBBY_POPUP)) {
    QueueBanner(banner, show);
  }
  Prompt(show, "LobbyPopUp");
}

void LobbyPopUps::QueueBanner(std::shared_ptr<const BannerInformation> banner, Show show) {
  if (!banner || BannerShowings::WasToday(*banner) ||
      failedBanners_.contains(BannerShowings::KeyOf(*banner)))
    return;
  PopUp popUp{.key = Format("bannerPOPUP_{0}", banner->id), .isSuper = false};
  // The tutorial holds back only banners that come by themselves, not those asked for with
  // Show::Now.
  popUp.check = [show] {
    return LobbyMode::IsInLobby() && (show == Show::Now || IsPastTutorial());
  };
  popUp.create = [banner]() -> Object* {
    // Until it shows. An empty queue would otherwise ask for it again without end.
    Current().failedBanners_.insert(BannerShowings::KeyOf(*banner));
    UIBannerPopUpVer* screen = Current().OpenBannerScreen();
    return screen ? &screen->GetObject() : nullptr;
  };
  popUp.setup = [banner](Object* screen) {
    ShowBanner(*screen->Get<UIBannerPopUpVer>(), *banner);
    Current().failedBanners_.erase(BannerShowings::KeyOf(*banner));
    return true;
  };
  popUp.Queue();
}

UIBannerPopUpVer* LobbyPopUps::OpenBannerScreen() {
  // One screen serves the banners in turn, so what the last one left is cleared first.
  if (popupBanner) {
    popupBanner->Clear();
  } else {
    popupBanner = LobbyMode::instance->Screens().OpenUIByConfig<UIBannerPopUpVer>(
        "2_lobby_popupBanner", false);
  }
  return popupBanner.Get();
}
