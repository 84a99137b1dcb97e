#include "lobby/LobbyLessons.h"

#include <algorithm>
#include <utility>

#include "core/Ports.h"
#include "core/scenes/MySceneManager.h"
#include "core/settings/ProjectConfig.h"
#include "engine/objects/Object.h"
#include "engine/values/Contains.h"
#include "lobby/AfterRefresh.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyScreens.h"
#include "lobby/LobbyStories.h"
#include "lobby/MainInfo.h"
#include "lobby/QuestMapScreen.h"
#include "lobby/ScreenName.h"
#include "lobby/ports/StoryPorts.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/lobby/NextData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/battle/Team.h"
#include "model/features/Expedition.h"
#include "ui/framework/Ports.h"
#include "ui/framework/screens/UILoading.h"
#include "ui/framework/screens/UIPopManager.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(LobbyLessons);

namespace {

// A flag of the account; one that begins with "#" is named by the configuration under that key.
struct FlagCondition {
  const char* name = nullptr;
  bool isSet = false;

  bool Holds() const {
    if (!name) return true;
    return ClientData::instance().HasFlag(ResolveName(name, Hash::IsConfigKey)) == isSet;
  }
};
constexpr const char* kDrawFlag = ProjectConfig::TUTORIAL_FLAG_GACHA;
constexpr char kSettleFlag[] = "#flag_tutorial_settleExpedition";
constexpr char kQuickIdleFlag[] = "#flag_tutorial_quickIdleGame";

bool KnowsNoStamp() {
  const auto& profile = ClientData::instance().myProfile;
  return profile && profile->guildSkills.empty();
}

bool HasNoSouvenir() {
  const auto& profile = ClientData::instance().myProfile;
  return profile && profile->GetTotalExpeditionCollectionLevel() == 0;
}

bool HasNoShipOut() {
  return std::ranges::none_of(ClientData::instance().myExpedition, [](const auto& voyage) {
    const auto info = ExpeditionData::GetInstance().GetDataInfo(voyage->id);
    return voyage->isStarted && info && !info->isEternal;
  });
}

bool HasPlantedNothing() { return ClientData::instance().myFarming.empty(); }

// Somebody has come who finds the last place in the crew free.
bool HasNewcomer() {
  constexpr size_t kLastPlace = 3;
  ClientData& account = ClientData::instance();
  const auto team = account.GetTeam("normal", account.GetTeamStatus("normal"));
  const auto& crew = team->member;
  if (crew.size() > kLastPlace && !crew[kLastPlace].empty()) return false;
  return std::ranges::any_of(account.myCards, [&](const auto& card) {
    const auto info = CardData::GetInstance().Find(card->id);
    return info && info->cardType == static_cast<int>(CardType::Unit) &&
           !CharBaseData::GetInstance().IsBaseChar(card->id) && !Contains(crew, card->assetID);
  });
}

size_t QuestsWon() {
  size_t won = 0;
  for (const auto& [area, quests] : ClientData::instance().myQuestProgress) won += quests.size();
  return won;
}

struct ForcedTutorial {
  const char* asset;
  // Quests of the main story, the first won and the second not; 0 for none.
  int won = 0, notWon = 0;
  FlagCondition flags[2];
  // A feature that is open.
  const char* feature = nullptr;
  bool (*condition)() = nullptr;
  // It goes on where the one before has ended.
  bool goesOn = false;
  // It calls the player home from the quests' map.
  bool callsHome = false;

  bool Holds() const {
    if (won && !MainInfo::IsCleared(won)) return false;
    if (notWon && MainInfo::IsCleared(notWon)) return false;
    if (!flags[0].Holds() || !flags[1].Holds()) return false;
    std::string hint;
    if (feature && !NextData::GetInstance().IsUnlock(hint, feature)) return false;
    return !condition || condition();
  }
};
using Config = ProjectConfig;
// The first one whose conditions all hold.
constexpr ForcedTutorial kForcedTutorials[] = {
    {"Tutorial_3", 5, 8},
    {"Tutorial_4", 8, 9},
    {"Tutorial_5_gacha", 9, 11, {{kDrawFlag, false}}},
    {"Tutorial_5_goStage", 9, 11, {{kDrawFlag, true}}, nullptr, HasNewcomer, true},
    {"Tutorial_6", 11, 12},
    {"Tutorial_8_1", 12, 13, {{kSettleFlag, false}}},
    // Before the others, and as soon as the quay is done: from then on somebody stands in the hall,
    // and a new level is told.
    {.asset = "Tutorial_9",
     .won = 13,
     .flags = {{Config::TUTORIAL_FLAG_SYSTEM_WARNING_AND_TACHIE, false}},
     .callsHome = true},
    // The next quest may be won before its turn comes.
    {"Tutorial_8_2", 12, 0, {{kSettleFlag, true}, {kQuickIdleFlag, false}}},
    {"Tutorial_8_3", 12, 13, {{kSettleFlag, true}, {kQuickIdleFlag, true}}},
    {"Tutorial_cardLevelUp", 13, 0, {{Config::TUTORIAL_FLAG_CARD_LEVEL_UP, false}}},
    // Whoever has opened such a screen herself has read its help, which left the second flag.
    {"Tutorial_idleGameCollection",
     13,
     0,
     {{Config::TUTORIAL_FLAG_IDLE_GAME_COLLECTION, false}, {"EXPEDITION_COLLECTION", false}},
     nullptr,
     HasNoSouvenir},
    {"Tutorial_rune", 0, 0, {{"GUILD_SKILL", false}}, "RUNE", KnowsNoStamp},
    {"Tutorial_mission",
     0,
     0,
     {{Config::TUTORIAL_FLAG_MISSION, false}, {"EXPEDITION_isntEternal", false}},
     "MISSION_EXP",
     HasNoShipOut},
    {"Tutorial_crafting",
     0,
     0,
     {{Config::TUTORIAL_FLAG_CRAFTING, false}, {"FARMING", false}},
     "CRAFTING",
     HasPlantedNothing},
};

}  // namespace

bool LobbyLessons::TriggerTutorial() {
  isOneWaiting_ = isMapEnough_ = false;
  const size_t won = QuestsWon();
  for (const ForcedTutorial& tutorial : kForcedTutorials) {
    if (Contains(passedOver_, tutorial.asset) || !tutorial.Holds()) continue;
    if (wonBefore_ == won && !tutorial.goesOn) {
      isOneWaiting_ = true;
    } else if (!LiesOpen(tutorial.callsHome)) {
      isOneWaiting_ = true;
      isMapEnough_ |= tutorial.callsHome;
    } else if (Open(tutorial.asset)) {
      wonBefore_ = won;
      return isOneWaiting_ = true;
    } else {
      passedOver_.emplace_back(tutorial.asset);
    }
  }
  return false;
}

// Also counts as having dealt with the arrival. False for one that has nothing to show.
bool LobbyLessons::Open(const char* uiName) {
  LobbyScreens& screens = GetComponent<LobbyMode>()->Screens();
  Object* screen = screens.OpenUI("tutorialforce", uiName, false, false, nullptr);
  if (!screen || !StoryPorts::Current().hasLesson(*screen)) {
    screens.ReleaseUI("tutorialforce", uiName);
    return false;
  }
  screen->SetActive(true);
  MySceneManager::LastScene() = MySceneManager::Type::LOBBY;
  LobbyMode::isBackLobby = false;
  return true;
}

bool LobbyLessons::LiesOpen(bool isMapEnough) const {
  if (!LobbyMode::IsInLobby() || UIPorts::Current().isGachaOpen()) return false;
  if (UIPopManager::GetInstance().IsPopping() || StoryPorts::Current().isStoryRunning()) {
    return false;
  }
  if (UIPopUp_::ins && UIPopUp_::ins->IsActive()) return false;
  const std::vector<Object*> screens = GetComponent<LobbyMode>()->Screens().GetActiveUIs();
  return std::ranges::all_of(screens, [isMapEnough](const Object* screen) {
    return UILoading::IsUILoading(screen) || (isMapEnough && screen->Get<QuestMapScreen>());
  });
}

void LobbyLessons::afterFrame() {
  // What follows an answer is still to come.
  const bool wasOpen = std::exchange(isOpen_, UILoading::Count() == 0 && LiesOpen(isMapEnough_));
  if (wasOpen || !isOpen_) return;
  AfterRefresh& refresh = GetComponent<LobbyMode>()->Refresh();
  if (isOneWaiting_ || refresh.HasNews()) refresh.MustTriggerAfterEveryGetUserData();
}
