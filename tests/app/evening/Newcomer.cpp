/*
 * Plays the game by looking at the screen again and again and tapping what can be tapped.
 * PlayUntil repeats one step: Attend deals with whatever demands an answer, and only if it finds
 * nothing does GoOn move the story ahead. Attend also leaves word in isTired_ and hasLost_, which
 * GoOn takes up by sleeping or by tending the crew and sweeping quests. What has been met is kept
 * in known_ for the life of the object, so starting the game again does not count it as new. Luck
 * and delays come from the seed.
 */
#include "Newcomer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <iostream>
#include <utility>

#include "battle/rules/BattleDataCache.h"
#include "core/texts/Caption.h"
#include "engine/loop/Time.h"
#include "engine/values/Clock.h"
#include "engine/values/Random.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Label.h"
#include "features/gacha_shop/draw/GachaMode.h"
#include "lobby/LobbyMode.h"
#include "localserver/Account.h"
#include "masterdata/cards/Card.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/battle/Team.h"
#include "player/Road.h"
#include "player/Sight.h"
#include "story/EventMode.h"
#include "story/tutorial/TutorialAnchor.h"
#include "story/tutorial/TutorialSystem.h"

namespace {
constexpr int kSparksOfAQuest = 10;
// So many taps, and one of them is a double one.
constexpr int kTapsTwice = 5;
// A Monday at four.
const DateTime kFirstDay(2026, 3, 2, 16, 0, 0);
}  // namespace

// The delays draw from a generator of their own, so they take nothing from the shared one. Without
// a lag the server's answers are left as they are.
Newcomer::Newcomer(uint64_t seed, double lag) : SteppedTime(kFirstDay, Seen) {
  SeedChance(seed);
  Random::Shared() = Random(seed);
  if (lag <= 0) return;
  server = &Server();
  // The lambda is mutable because each draw changes its generator. With a lag of 2 and a draw of
  // 0.25, that answer comes half a second late.
  Server().Brew([lag, chance = Random(seed)](const std::string&) mutable {
    return Misbehaviour{.delay = lag * chance.Value()};
  });
}

// The battle record outlives the game.
Newcomer::~Newcomer() {
  BattleDataCache::ClearSetting();
  BattleDataCache::ClearLastCache();
  BattleDataCache::isMapOpening = false;
}

void Newcomer::SleepUntilFour() {
  // Reckoned from the first day and not from now, so hours spent playing do not shift the time:
  // with days at 1 this skips to 16:00 on 3 March, and days becomes 2.
  Skip(kFirstDay + TimeSpan::FromHours(24.0 * days) - Clock::UtcNow());
  ++days;
}

void Newcomer::Arrive() {
  // Each look does what fits the present screen and then looks anew, so the screens may come in
  // different orders or not at all.
  WaitUntil(
      [&] {
        // A battle that she left goes on without a look at the hall.
        if (LobbyMode::IsInLobby() || Sees("battle_speed")) return true;
        if (CanTap("portal_enter")) {
          Tap("name");
          Type("Yun Hai");
          Tap("portal_enter");
        }
        // Meet takes its picture first, because the tap below closes the screen.
        for (const char* what : {"settings_done", "notices_close"}) {
          if (CanTap(what)) Meet(what);
        }
        if (TapAny({"settings_done", "notices_close", "popup_ok", "download_goOn"})) return false;
        // The second tap on a Close may have opened the menu behind it.
        if (Sees("title_clear")) PressBack();
        // On the first day the notices may come up after the button to start.
        if (!known_.contains("notices_close")) return false;
        for (const char* what : {"title_start", "treaty_ok"}) {
          if (CanTap(what)) Meet(what);
        }
        if (CanTap("treaty_ok")) Use({"treaty_agree", "treaty_ok"});
        TapAny({"title_start"});
        return false;
      },
      "hall", 300);
}

void Newcomer::ComeBack() {
  StartAgain();
  Arrive();
}

// ---- The story

std::string Newcomer::PlayUntil(int areaID, int questID) {
  // Winning alone is not enough: she must also be back in the lobby, so that the next stretch
  // starts there.
  PlayUntil(
      [=] {
        const bool isWon = ClientData::instance().IsPassedBattle(areaID, questID);
        return isWon && LobbyMode::IsInLobby();
      },
      "end of quest " + std::to_string(questID));
  AttendToAll();
  Note("quest " + std::to_string(questID) + " is won");
  // Hands over the names met since the last call and empties the list. known_ stays, so no name is
  // handed over twice.
  return std::exchange(met_, {});
}

void Newcomer::PlayUntil(const std::function<bool()>& condition, std::string_view what) {
  WaitUntil(
      [&] {
        // The condition is looked at only after a step and a pause, so at least one step is made
        // even if it already holds.
        if (!Attend()) GoOn();
        Wait(0.5f);
        return condition();
      },
      what, 3000);
}

void Newcomer::GoOn() {
  // Each mark is cleared as it is read. If both are set, she sleeps now and the loss waits for a
  // later call.
  if (std::exchange(isTired_, false)) {
    Note("sleeps");
    SleepUntilFour();
    StartAgain();
    Arrive();
    SeeToTheCrew();
  } else if (std::exchange(hasLost_, false)) {
    SeeToTheCrew();
    Practise();
  } else {
    // A lesson may have left her anywhere.
    const bool knowsTheWay = TapAny({"prepare_go", "map_next", "lobby_setOut", "home"});
    puzzled_ = knowsTheWay ? 0 : puzzled_ + 1;
    // Whoever does not see how to go on tries the way back.
    if (puzzled_ % 20 == 19) PressBack();
  }
}

void Newcomer::AttendToAll() {
  // The screen counts as quiet after five looks in a row, half a second apart, that find nothing;
  // one find starts the count again.
  for (int quiet = 0; quiet < 5; Wait(0.5f)) quiet = Attend() ? 0 : quiet + 1;
}

// True means that something was done or that she has to wait, so GoOn must hold still. The order
// of the checks matters: a lesson goes first, and questions to be refused go before the list that
// begins with popup_yes.
bool Newcomer::Attend() {
  if (TutorialSystem::InTutorial() && !EventMode::eventRunning()) return Learn();
  if (Sees("avatar_ok")) Meet("profile");
  if (Sees("battle_speed")) {
    Fight();
    return true;
  }
  if (Sees("unlock_ok")) {
    Wait(2);
    EXPECT_TRUE(Sees("unlock_ok")) << "what has opened is told until she has read it";
  }
  // Going back once too often brings this question, and a yes would leave the game.
  if (Sees("Leave the quay?")) return TapAny({"popup_no"});
  if (Sees(Caption::Get("2_lobby_recoverPoint_askAP"))) {
    isTired_ = true;
    return TapAny({"popup_no"});
  }
  // Waiting until the button can be tapped keeps earlier looks at the same screen from counting
  // the loss again.
  if (Sees(Caption::Get("loss_title")) && CanTap("result_home")) {
    ++defeats;
    hasLost_ = true;
    Note("LOST");
  }
  if (TapAny({"popup_yes",   "popup_ok",      "story_skip",     "avatar_ok",     "draw_skip",
              "reveal_next", "gacha_skipAll", "result_next",    "result_close",  "result_home",
              "reward_ok",   "gacha_back",    "unlock_ok",      "levelUp_ok",    "relogin_ok",
              "help_close",  "banner_close",  "calendar_close", "notices_close", "close",
              "consume_no",  "settings_close"}))
    return true;
  // Outside the lobby, during a story or in a draw, there is nothing for GoOn to do.
  return !LobbyMode::IsInLobby() || EventMode::eventRunning() || GachaMode::IsOpen();
}

// This runs at every look during a battle, so it taps only where the setting is not yet as wanted;
// a blind tap would switch it back.
void Newcomer::Fight() {
  if (Read("battle_speed") == "1") TapAny({"battle_speed"});
  if (Sees("Auto: off")) TapAny({"battle_auto"});
}

bool Newcomer::Learn() {
  const Ref<TutorialSystem> tutorial = TutorialSystem::GetInstance();
  std::string name = tutorial->GetObject().Name();
  // Cuts away whatever stands before "Tutorial_". A name without that part becomes empty.
  name.erase(0, name.find("Tutorial_"));
  Meet(name);
  const Object* bubble =
      ClientData::instance().HasFlag("TutorialEnd") ? nullptr : Find("speech/line");
  EXPECT_FALSE(bubble && CanBeRead(*bubble->Get<Label>())) << "she is not in the hall yet";
  if (Sees("home") && known_.insert("visit " + name).second) {
    Wait(2);
    Picture("evening-visit-" + name);
  }
  // Time passes in Meet and in the wait above, and the lesson may have ended meanwhile, so the
  // reference is checked again before use.
  if (!tutorial) return true;
  const Object* pointer = Find("pointer");
  Object* target = pointer ? pointer->Get<TutorialAnchor>()->Target() : nullptr;
  // If the lesson waits for no control, a tap in the middle reads on. If it waits for one that is
  // not there yet, nothing is tapped and the next look tries again.
  if (tutorial->GetCurrentWaittingEventID().empty()) {
    TapAt({640, 360});
  } else if (target) {
    Tap(*target);
  }
  return true;
}

void Newcomer::Meet(const std::string& what) {
  if (!known_.insert(what).second) return;
  met_ += what + " ";
  Wait(2.5f);
  Picture("evening-" + what);
}

// ---- The crew

// Whenever she comes home, a lesson may wait there and lead her elsewhere.
void Newcomer::GoHome() {
  WaitUntil(
      [this] {
        AttendToAll();
        if (CanTap("home")) Use({"home"});
        return CanTap("lobby_team");
      },
      "hall", 300);
}

// Each errand begins with GoHome, because returning to the lobby can bring up dialogs or a lesson
// that would lie over the next button.
void Newcomer::SeeToTheCrew() {
  GoHome();
  TakeGifts();
  GoHome();
  TakeRewards();
  GoHome();
  RingForCompany();
  GoHome();
  Use({"lobby_team", "team_auto", "auto_ok"});
  for (int place = 0; place < 4; ++place) Teach(place);
  Use({"team_done"});
  Note("saw to the crew");
}

void Newcomer::TakeGifts() {
  if (!Sees("lobby_gifts/badge")) return;
  Use({"lobby_gifts"});
  if (CanUse("gift_all")) Use({"gift_all"});
  while (TapAny({"reward_ok", "popup_ok"})) Settle();
  Use({"home"});
}

void Newcomer::TakeRewards() {
  if (!Sees("lobby_tasks/badge")) return;
  Use({"lobby_tasks"});
  for (const char* tab : {"daily", "weekly", "noLimit", "achievement"}) {
    if (!Sees(std::string(tab) + "/corner/badge")) continue;
    Use({tab});
    if (CanUse("task_all")) Use({"task_all"});
    while (TapAny({"reward_ok", "popup_ok"})) Settle();
  }
  Use({"home"});
}

void Newcomer::RingForCompany() {
  if (!Sees("draw/badge")) return;
  Use({"lobby_draw"});
  for (int visits = 0; visits < 5; ++visits) {
    // Prefers ten draws, falls back to one, and stops when neither can be used.
    const char* button = CanUse("gacha_ten") ? "gacha_ten" : "gacha_one";
    if (!CanUse(button)) break;
    Use({button, "popup_yes"});
    // A draw is over after four looks in a row, half a second apart, with nothing left to tap.
    for (int quiet = 0; quiet < 4; Wait(0.5f)) {
      quiet = TapAny({"draw_skip", "gacha_skipAll", "reveal_next", "story_skip", "popup_yes",
                      "reward_ok", "popup_ok"})
                  ? 0
                  : quiet + 1;
    }
  }
  Use({"gacha_back"});
}

void Newcomer::Teach(int place) {
  const std::string member = "team_member" + std::to_string(place);
  if (!Sees(member)) return;
  Hold(member);
  Settle();
  // Holding a place does not always open a profile; without one there is nothing to teach.
  if (!Sees("profile_level")) return;
  if (CanUse("profile_level")) {
    Use({"profile_level"});
    for (const char* more : {"consume_all", "consume_some", "consume_ok"}) {
      if (!Sees(more) || !CanUse(more)) continue;
      Use({more});
      if (Sees("popup_yes")) Use({"popup_yes"});
      // The result lies over the buttons, so the next one has to wait until it is gone.
      WaitUntil([&] { return !Sees("growth_result"); }, "the result's end");
    }
    if (Sees("consume_no")) Use({"consume_no"});
  }
  Use({"profile_gear"});
  PutOn(0);
  PutOn(2);
  Use({"back"});
}

// "Quests won with all their stars can be swept for more finds."
void Newcomer::Practise() {
  // With 35 sparks she sweeps three times, with 100 four times. With 7 the division gives 0, so
  // she is marked tired and the next GoOn sleeps instead.
  const int times =
      std::min(ClientData::instance().myProfile->GetActionPoint() / kSparksOfAQuest, 4);
  isTired_ = times == 0;
  if (isTired_) return;
  GoHome();
  Use({"lobby_setOut", "map_areas", "quests_sweep", "sweep_row"});
  for (int time = 0; time < times; ++time) Use({"stepper_more"});
  Use({"sweep_go"});
  AttendToAll();
  Use({"home"});
  Note("has practised");
}

// The best piece stands first.
void Newcomer::PutOn(int slot) {
  Use({"EquipedEquipment_" + std::to_string(slot)});
  // Without a piece to choose, the list has to be closed by the back key, or it would cover the
  // next slot.
  Sees("gear_row") ? Use({"gear_row"}) : PressBack();
  Settle();
}

// ---- Hands

void Newcomer::Use(std::initializer_list<std::string> buttons) {
  // Unlike TapAny, this does not first ask whether a button is there, so callers check the
  // optional ones themselves.
  for (const std::string& button : buttons) {
    Tap(button);
    Settle();
  }
}

bool Newcomer::CanTap(std::string_view name) const {
  const Object* control = Find(name);
  return control && IsReached(*control);
}

// Taps at most one control, the first in the list that can be reached and is not disabled. A
// control without a Button counts as enabled.
bool Newcomer::TapAny(std::initializer_list<std::string_view> controls) {
  for (const std::string_view name : controls) {
    if (!CanTap(name)) continue;
    const Object& control = *Find(name);
    const Button* button = control.Get<Button>();
    if (button && !button->IsInteractable()) continue;
    const Vec2 place = EventSystem::ScreenPlaceOf(control);
    // The second tap must not reach what lies behind.
    ++taps_ % kTapsTwice == 0 ? TapTwiceAt(place) : TapAt(place);
    return true;
  }
  return false;
}

void Newcomer::Note(std::string_view what) const {
  const ClientData& account = ClientData::instance();
  std::cout << "Day " << days << ": " << what << ", sparks " << account.myProfile->GetActionPoint()
            << ", crew";
  for (const std::string& assetID : account.GetTeam("normal", 0)->member) {
    for (const auto& card : account.myCards) {
      // Prints the last two digits of the id and the level, so id 1207 at level 30 reads 7:30. The
      // outer loop keeps the order of the team.
      if (card->assetID == assetID) std::cout << " " << card->id % 100 << ":" << card->GetLevel();
    }
  }
  std::cout << ", " << Time::UnscaledNow() << " s" << std::endl;
}
