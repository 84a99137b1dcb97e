// A player who has never been here goes from the portal to the end of the tutorials, by nothing but
// taps on what is shown. The battles are fought to their end.
#include <gtest/gtest.h>

#include <set>
#include <string>

#include "battle/rules/BattleDataCache.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Label.h"
#include "features/gacha_shop/draw/GachaMode.h"
#include "lobby/LobbyMode.h"
#include "lobby/MainInfo.h"
#include "model/ClientData.h"
#include "player/ForcedQuests.h"
#include "player/Road.h"
#include "player/Sight.h"
#include "story/EventMode.h"
#include "story/tutorial/TutorialSystem.h"

namespace {

constexpr int kLastForced = 5;

class Beginner : public Player {
 public:
  // The battle record outlives the game.
  ~Beginner() override {
    BattleDataCache::ClearSetting();
    BattleDataCache::ClearLastCache();
    BattleDataCache::isMapOpening = false;
  }

  // Answers what was met on the way there, and until the lobby has nothing more to say.
  std::string Play(int quest) {
    met_.clear();
    const std::string node = "node_90000_" + std::to_string(quest);
    WaitUntil(
        [&] {
          if (!Attend() && quest > kLastForced) TapAny({"prepare_go", node, "lobby_setOut"});
          Wait(0.5f);
          return MainInfo::IsCleared(quest) && LobbyMode::IsInLobby();
        },
        "end of quest " + std::to_string(quest), 400);
    for (int quiet = 0; quiet < 5; Wait(0.5f)) quiet = Attend() ? 0 : quiet + 1;
    return met_;
  }

 private:
  // Deals with what asks for it. False if nothing does.
  bool Attend() {
    if (TutorialSystem::InTutorial() && !EventMode::eventRunning()) return Learn();
    if (Sees("avatar_ok")) Meet("profile");
    if (TapAny({"popup_yes", "story_skip", "avatar_ok", "result_next", "result_close",
                "result_home", "reward_ok", "gacha_back", "unlock_ok"}))
      return true;
    return !LobbyMode::IsInLobby() || EventMode::eventRunning() || GachaMode::IsOpen();
  }

  bool Learn() {
    const Ref<TutorialSystem> tutorial = TutorialSystem::GetInstance();
    std::string name = tutorial->GetObject().Name();
    name.erase(0, name.find("Tutorial_"));
    Meet(name);
    const Object* bubble = Find("speech/line");
    EXPECT_FALSE(bubble && CanBeRead(*bubble->Get<Label>())) << "she is not in the hall yet";
    if (Sees("home") && known_.insert("visit " + name).second) {
      Wait(2);
      Picture("first-day-visit-" + name);
    }
    if (!tutorial) return true;
    const std::string awaited = tutorial->GetCurrentWaittingEventID();
    awaited.empty() ? TapAt({640, 360}) : Tap(awaited);
    return true;
  }

  void Meet(const std::string& what) {
    if (!known_.insert(what).second) return;
    met_ += what + " ";
    Wait(2.5f);
    Picture("first-day-" + what);
  }

  bool TapAny(std::initializer_list<std::string_view> controls) {
    for (const std::string_view name : controls) {
      const Object* control = Find(name);
      if (!control || !IsReached(*control)) continue;
      TapAt(EventSystem::ScreenPlaceOf(*control));
      return true;
    }
    return false;
  }

  std::string met_;
  std::set<std::string> known_;
};

TEST(FirstDay, LeadsThroughTheQuayToTheEndOfTheTutorials) {
  const ForcedQuests forced;
  Beginner player;
  GoToDownload(player);
  GoToLobby(player);
  // Up to the fifth the quests begin by themselves, one after the other.
  player.WaitUntil(EventMode::eventRunning, "first story");
  // What each stretch brings. A result's "Next" leads from the fifth straight into the sixth.
  const std::pair<int, const char*> expected[] = {
      {5, "Tutorial_1_battle Tutorial_2_battle profile Tutorial_3 "},
      {6, ""},
      {7, "Tutorial_mission "},
      {8, "Tutorial_4 "},
      {9, "Tutorial_5_gacha Tutorial_5_goStage "},
      {10, "Tutorial_rune Tutorial_crafting "},
      {11, "Tutorial_6 "},
      {12, "Tutorial_7_battle Tutorial_8_1 Tutorial_8_2 Tutorial_8_3 "},
      {13, "Tutorial_cardLevelUp Tutorial_idleGameCollection Tutorial_9 "}};
  for (const auto& [quest, met] : expected) ASSERT_EQ(player.Play(quest), met) << "quest " << quest;
  EXPECT_TRUE(ClientData::instance().HasFlag("TutorialEnd"));
  EXPECT_TRUE(player.Sees("lobby_character"));
  player.Picture("first-day-end");
}

}  // namespace
