/*
 * Plays the game by chance that follows from a seed, while the server may delay, damage or refuse
 * its answers, and finds the way back to the lobby afterwards. Rage draws one weighted deed after
 * another, SetOff walks a written way or enters a battle, and Fidget presses about within a single
 * battle. Their touches go through Touch and their time through Pass, which steps the game in
 * fixed frames and starts it again when it is over. Deeds and departures each set chance_ anew, so
 * that what one draws does not depend on how much the earlier ones drew.
 */
#include "PlayerInStorm.h"

#include <gtest/gtest.h>
#include <sanitizer/common_interface_defs.h>

#include <algorithm>
#include <cmath>
#include <deque>
#include <exception>
#include <iostream>

#include "Errands.h"
#include "Riches.h"
#include "battle/classic/TurnBaseBattleController.h"
#include "battle/rules/BattleDataCache.h"
#include "battle/session/BattleScene.h"
#include "core/scenes/AndroidBackComponent.h"
#include "core/scenes/AndroidBackManager.h"
#include "engine/Log.h"
#include "engine/device/Device.h"
#include "engine/device/SystemBrowser.h"
#include "engine/input/Input.h"
#include "engine/loop/BesideFrame.h"
#include "engine/loop/Time.h"
#include "engine/sound/AudioDevice.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/TouchTarget.h"
#include "features/gacha_shop/draw/GachaMode.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "localserver/ServerTime.h"
#include "masterdata/cards/Card.h"
#include "masterdata/items/Item.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "model/ClientData.h"
#include "model/account/LocalDataCacheObject.h"
#include "model/features/CampaignInfo.h"
#include "net/ServerAPI.h"
#include "player/Road.h"
#include "player/Sight.h"
#include "player/Ways.h"
#include "story/EventMode.h"
#include "ui/framework/screens/UILoading.h"
#include "ui/framework/screens/UIPopUp_.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {
constexpr float kFrame = 1 / 20.f;
// Of the deeds, for a report.
constexpr size_t kRemembered = 40;

struct NoBrowser : SystemBrowser {
  bool OpenPage(const std::string&) override { return true; }
};

// A morning in the spring; each seed has a day of its own.
DateTime StartOf(uint64_t seed) {
  // Seed 0 begins on 1 March and seed 59 on 29 April; seed 60 is back at 1 March.
  return DateTime(2026, 3, 1, 9, 0, 0) + TimeSpan::FromDays(static_cast<double>(seed % 60));
}

// What the player would call it: rows of one list are the same.
std::string NameOf(const Object& control) {
  const Button* button = control.Get<Button>();
  std::string name = button && !button->buttonID.empty() ? button->buttonID : control.Name();
  // Without digits, "card_12" and "card_7" are both "card_". They share one count of touches and
  // one chance in Choose, so a long list does not crowd out the other controls.
  std::erase_if(name, [](char c) { return c >= '0' && c <= '9'; });
  const UIViewFlow* screen = control.GetInParents<UIViewFlow>();
  return (screen ? screen->GetObject().Name() + "/" : "") + name;
}

void ChangeDevice() {
  Device::Current().browser = std::make_shared<NoBrowser>();
  // Without it, what can be heard follows the frames.
  AudioDevice::Main().Close();
}

// Kept outside the player because the sanitizer's callback takes no arguments and could not find
// her. Each new player empties it.
std::deque<std::string> lastDeeds;

void TellLastDeeds() {
  std::cout << "The last deeds:\n";
  for (const std::string& deed : lastDeeds) std::cout << "  " << deed << "\n";
  // The process may be about to die, and what is still in the buffer would be lost.
  std::cout << std::flush;
}

// The same one on any screen.
std::string KindOf(const std::string& control) { return control.substr(control.rfind('/') + 1); }

// How much it draws the player. Whoever leaves at once sees little, and whoever agrees sees more.
float Charm(const std::string& control) {
  // True if the name has one of the given ends. With equal wear, a control ending in "_ok" is
  // sixty times as likely to be drawn as one ending in "close": 3 against 0.05.
  const auto isA = [&](auto... ends) { return (control.ends_with(ends) || ...); };
  if (isA("back", "home", "close")) return 0.05f;
  return isA("_ok", "_yes", "_go", "_up") ? 3 : 1;
}

std::vector<std::string_view> ShuffledWays() {
  std::vector<std::string_view> ways(std::begin(kWays), std::end(kWays));
  ways.insert(ways.end(), std::begin(kErrands), std::end(kErrands));
  // The seed is fixed, so all players get the same order. SetOff counts on that when it gives each
  // seed its own stretch of the list.
  Random chance(1);
  for (size_t i = 1; i < ways.size(); ++i) {
    std::swap(ways[i], ways[chance.Range(0, static_cast<int>(i) + 1)]);
  }
  return ways;
}

// The list must not be empty, or the place drawn would be its end. Stepping with an iterator lets
// this work for maps too, which have no index.
template <typename List>
auto& AnyOf(List& list, Random& chance) {
  auto place = std::begin(list);
  std::advance(place, chance.Range(0, static_cast<int>(std::size(list))));
  return *place;
}
}  // namespace

PlayerInStorm::PlayerInStorm(uint64_t seed) : SteppedTime(StartOf(seed), Blank), seed_(seed) {
  server = &Server();
  lastDeeds.clear();
#if __has_feature(address_sanitizer)
  // The sanitizer ends the process without unwinding, so the destructor would not get to tell the
  // deeds.
  __sanitizer_set_death_callback(TellLastDeeds);
#endif
  // Both sources are set before the first screen, so that what is drawn on the way into the lobby
  // follows from the seed as well.
  SeedChance(seed);
  Random::Shared() = Random(seed);
  ChangeDevice();
  GoToTitle(*this, "Seasoned");
  GoFromTitleToDownload(*this);
  GoToLobby(*this);
  OnServer([&](Account& account) { Enrich(account, seed); });
  // Enrich has changed the account on the server only; the client has to fetch it before the
  // player can use any of it.
  Refresh();
  ComeHome();
  // What only tells of the server's faults.
  AllowError(Server().Address());
  for (const char* fault :
       {"cannot be read", "Failed downloading bundle", "is not a valid asset bundle",
        "The list of packages is empty or damaged",
        // What a damaged answer may name, and no table knows.
        "a barrel of herrings"}) {
    AllowError(fault);
  }
}

void PlayerInStorm::StartAgain() {
  // The game that has just been started needs the same changes to its device as the first one got
  // from the constructor.
  Player::StartAgain();
  ChangeDevice();
}

PlayerInStorm::~PlayerInStorm() {
  // GoogleTest notes an exception as a failure only once it has caught it, which is after this
  // destructor has run. So an exception on its way is asked for separately.
  if (testing::Test::HasFailure() || std::uncaught_exceptions() > 0) TellLastDeeds();
  // The battle record outlives the game.
  BattleDataCache::ClearSetting();
  BattleDataCache::ClearLastCache();
  BattleDataCache::isMapOpening = BattleDataCache::noMoreAutoNext = false;
  BattleDataCache::autoContinuousCounter = 0;
}

void PlayerInStorm::OnServer(const std::function<void(Account& account)>& read) {
  Server().ChangeAccount(ClientData::instance().myLocalDataCache->seqID, read);
}

void PlayerInStorm::Refresh() {
  // The callback writes to this local, so the method must not return before the answer has come.
  bool isThere = false;
  ServerAPI::GetUserData({"UserData", "Item", "Qualify", "Card", "Asset", "Team", "Gift", "Task",
                          "BattleProgress", "Flag", "PlayLog", "Farming"},
                         {}, [&] { isThere = true; });
  WaitUntil([&] { return isThere; }, "account");
}

// ---- Time

void PlayerInStorm::Pass(float seconds) {
  Painter::Rest(true);
  for (float passed = 0; passed < seconds && !TheGame().IsOver(); passed += kFrame) {
    TheGame().Step(kFrame);
  }
  Painter::Rest(false);
  if (!TheGame().IsOver()) return;
  Note("starts the game again");
  StartAgain();
}

void PlayerInStorm::Touch(Vec2 from, Vec2 to, float seconds) {
  Input::Main().Post({.kind = InputEvent::TouchDown, .finger = 1, .position = from});
  // With no seconds the loop is skipped, which leaves a plain tap. A drag of 0.1 seconds makes two
  // moves, at its start and halfway, and the finger then lifts at the end point.
  for (float passed = 0; passed < seconds; passed += kFrame) {
    Pass(kFrame);
    const Vec2 place = from + (to - from) * std::min(passed / seconds, 1.f);
    Input::Main().Post({.kind = InputEvent::TouchMove, .finger = 1, .position = place});
  }
  Pass(kFrame);
  // Noted before the finger lifts, and so ahead of anything that the release sets off.
  acted_.insert(ServerTime());
  Input::Main().Post({.kind = InputEvent::TouchUp, .finger = 1, .position = to});
  Pass(kFrame);
}

// ---- Choices

Vec2 PlayerInStorm::AnyPlace() {
  const Vec2 size = Painter::ScreenSize();
  return {chance_.Range(0.f, size.x), chance_.Range(0.f, size.y)};
}

Object* PlayerInStorm::Choose(const std::map<std::string, int>& touched) {
  // The map is ordered by name, so the same screen and the same draw lead to the same control,
  // wherever the objects lie in memory.
  std::map<std::string, std::vector<Object*>> controls;
  TouchTarget::Shown().ForEach([&](TouchTarget& target) {
    if (target.IsControl()) controls[NameOf(target.GetObject())].push_back(&target.GetObject());
  });
  while (!controls.empty()) {
    float sum = 0;
    const auto worn = [&](const std::string& name, float by) {
      const auto times = touched.find(name);
      return times == touched.end() ? 1 : std::pow(1.f + static_cast<float>(times->second), -by);
    };
    // A control touched three times, whose kind has been touched three times as well, keeps 1/16
    // of its charm for itself and half of that for its kind: 1/32. The kind counts across screens,
    // so a button seen everywhere wears out slowly everywhere.
    const auto weight = [&](const std::string& name) {
      return Charm(name) * worn(name, 2) * worn(KindOf(name), 0.5f);
    };
    for (const auto& [name, objects] : controls) sum += weight(name);
    float drawn = chance_.Range(0.f, sum);
    // Takes one weight after another from the number drawn until nothing is left. With weights 1
    // and 3, a draw of 2.5 leaves 1.5 and then less than zero, which is the second. The test for
    // the last entry keeps rounding from running off the end.
    auto chosen = controls.begin();
    while ((drawn -= weight(chosen->first)) > 0 && std::next(chosen) != controls.end()) ++chosen;
    Object* object = AnyOf(chosen->second, chance_);
    // Only the object drawn is tested. One that is covered or clipped leaves the lists and the
    // draw is made again, so the result is a control in reach, or null when none is left.
    if (!IsClippedAway(*object) && IsReached(*object)) return object;
    std::erase(chosen->second, object);
    if (chosen->second.empty()) controls.erase(chosen);
  }
  return nullptr;
}

// ---- Deeds

const std::vector<PlayerInStorm::Deed> PlayerInStorm::kDeeds = {
    {120, &PlayerInStorm::TouchSomething}, {8, &PlayerInStorm::TouchTwice},
    {4, &PlayerInStorm::HoldSomething},    {10, &PlayerInStorm::DragSomething},
    {6, &PlayerInStorm::TouchAnywhere},    {8, &PlayerInStorm::GoBack},
    {4, &PlayerInStorm::TypeSomething},    {12, &PlayerInStorm::Travel},
    {4, &PlayerInStorm::SetOut},           {8, &PlayerInStorm::WatchTheBattle},
    {1, &PlayerInStorm::LetTimePass},
};

void PlayerInStorm::TouchSomething() {
  Object* object = Choose(touched_);
  if (!object) return Note("finds nothing to touch");
  const std::string name = NameOf(*object);
  ++touched_[name];
  // A control outside any screen has no slash, and its kind is its whole name: it would be counted
  // twice.
  if (KindOf(name) != name) ++touched_[KindOf(name)];
  Note("touches " + name);
  const Vec2 place = EventSystem::ScreenPlaceOf(*object);
  Touch(place, place, 0);
}

void PlayerInStorm::TouchTwice() {
  Object* object = Choose(touched_);
  if (!object) return;
  Note("touches twice " + NameOf(*object));
  // Both touches go to the place worked out now. If the first one closes the screen, the second
  // falls on whatever has come up there.
  const Vec2 place = EventSystem::ScreenPlaceOf(*object);
  Touch(place, place, 0);
  Touch(place, place, 0);
}

void PlayerInStorm::HoldSomething() {
  // With no touches to go by, wear plays no part and charm alone decides.
  Object* object = Choose({});
  if (!object) return;
  Note("holds " + NameOf(*object));
  const Vec2 place = EventSystem::ScreenPlaceOf(*object);
  Touch(place, place, 1);
}

void PlayerInStorm::DragSomething() {
  Note("drags");
  Touch(AnyPlace(), AnyPlace(), chance_.Range(0.1f, 0.6f));
}

void PlayerInStorm::TouchAnywhere() {
  Note("touches anywhere");
  const Vec2 place = AnyPlace();
  Touch(place, place, 0);
}

void PlayerInStorm::GoBack() {
  Note("goes back");
  Input::Main().Post({.kind = InputEvent::KeyDown, .key = Key::Back});
  Input::Main().Post({.kind = InputEvent::KeyUp, .key = Key::Back});
  Pass(kFrame);
}

void PlayerInStorm::TypeSomething() {
  const char* kTexts[] = {"NINTHBELL", "7", "-1", "99999999999", "Wenna", "鐘", "{0}", " "};
  const char* text = AnyOf(kTexts, chance_);
  Note(std::string("types ") + text);
  TypeText(text);
}

void PlayerInStorm::TypeText(const std::string& text) {
  // No field is chosen here. A way that types must touch its field in the step before.
  Input::Main().Post({.kind = InputEvent::Text, .text = text});
  Pass(kFrame);
}

CommandData PlayerInStorm::AnyCommand() {
  using enum CommandType;
  static constexpr CommandType kTypes[] = {
      SHOP,          SHOP_ABOVE,    TASK,        GACHA,      QUEST,
      MEMORY_STORY,  CARD_PROFILE,  CASHIER,     PVP,        EQUIP_PROFILE,
      PVE,           MOBUP,         EXPEDITION,  YGGDRASILL, EXPEDITION_COLLECTION,
      GUILD_SKILL,   TEAM_TRAINING, FARMING,     CRAFTING,   CHARACTER_CARD,
      BACKPACK_ITEM, SPEED_ACCESS,  CAMPAIGN_UI, TASK_GROUP, BACKPACK_EQUIP};
  const ClientData& account = ClientData::instance();
  // These values stay for a type without a case below, and where the account owns nothing to
  // choose from.
  CommandData command(AnyOf(kTypes, chance_), -1, -1);
  switch (command.type) {
    case QUEST:
      command.param1 = AnyOf(*BattleAreaData::GetInstance().GetTable(), chance_).id;
      break;
    case CARD_PROFILE: {
      if (account.myCards.empty()) break;
      const Card& card = *AnyOf(account.myCards, chance_);
      command.param1 = card.id;
      command.strParam1 = card.assetID;
      break;
    }
    case EQUIP_PROFILE:
      if (account.myAssets.empty()) break;
      command.strParam1 = AnyOf(account.myAssets, chance_).first;
      break;
    case SPEED_ACCESS:
    case MOBUP:
      if (account.myItems.empty()) break;
      command.param1 = AnyOf(account.myItems, chance_)->id;
      command.param2 = 1;
      break;
    case PVP: {
      const char* kArenas[] = {"playercpu", "player3v3", "choose", ""};
      command.strParam1 = AnyOf(kArenas, chance_);
      break;
    }
    case EXPEDITION: {
      const char* kPlaces[] = {"", "isntEternal", "quickBattle"};
      command.strParam1 = AnyOf(kPlaces, chance_);
      break;
    }
    case CAMPAIGN_UI: {
      if (account.campaignInfo.empty()) break;
      const auto& [key, campaign] = AnyOf(account.campaignInfo, chance_);
      command.strParam1 = campaign->uiPrefabBundle;
      command.strParam2 = campaign->uiPrefabAsset;
      command.strParam3 = key;
      break;
    }
    default:
      break;
  }
  return command;
}

// Where there may be a link: neither below a question nor in a story or while something is drawn.
bool PlayerInStorm::CanSetOff() {
  const bool isAsked = UIPopUp_::ins && UIPopUp_::ins->IsActive();
  // While the draw's screen is open, its button in reach is the sign that nothing is being drawn.
  const Object* draw = GachaMode::IsOpen() ? Find("gacha_one") : nullptr;
  const bool isDrawing = GachaMode::IsOpen() && !(draw && IsReached(*draw));
  const bool isBusy = isAsked || isDrawing || EventMode::eventRunning();
  // Choose serves only to ask whether anything can be touched, but it draws from chance_. Leaving
  // it out would change all later draws of the same deed.
  return LobbyMode::IsInLobby() && !isBusy && Choose({});
}

// As a link on the present screen would.
void PlayerInStorm::Travel() {
  if (!CanSetOff()) return;
  const CommandData command = AnyCommand();
  if (!CommandManager::HasScreen(command)) return;
  Note("follows " + WriteJson(command));
  // The command goes past Touch, so the time has to be noted here for HasActed.
  acted_.insert(ServerTime());
  CommandManager::Execute(command);
  Pass(kFrame);
}

void PlayerInStorm::SetOut() {
  if (!CanSetOff()) return;
  EnterBattle(Luck(40));
  Pass(3);
}

// Needs the lobby to be there, since the battle is entered through LobbyMode::instance. Areas and
// quests count as open when their lock gives no reason.
void PlayerInStorm::EnterBattle(bool isInTurns) {
  std::vector<std::shared_ptr<const BattleMapInformation>> quests;
  for (const BattleAreaInformation& area : *BattleAreaData::GetInstance().GetTable()) {
    if (!area.GetLockStatus().lockReason.empty()) continue;
    const auto inArea = BattleMapData::GetInstance().GetDataInfos(area.id, &area);
    for (const auto& quest : inArea.value_or(BattleMapData::Infos())) {
      const bool isOpen = quest->hasBattle() && quest->GetLockStatus().lockReason.empty();
      if (isOpen && BattleScene::IsFoughtInTurns(*quest) == isInTurns) quests.push_back(quest);
    }
  }
  // Not a failure here: a storm goes on with its next deed. Fidget notices for itself that no
  // battle scene comes.
  if (quests.empty()) return Note("finds no quest");
  const auto quest = AnyOf(quests, chance_);
  Note("sets out for " + std::to_string(quest->areaID) + "_" + std::to_string(quest->questID));
  acted_.insert(ServerTime());
  LobbyMode::instance->Battle().EnterBattleInit(PlanFor(*quest));
}

bool PlayerInStorm::IsInBattle() const {
  // The scene stays for the result, so the battle counts as over once a name with "result_" is in
  // reach.
  return SceneManager::Find("4_battle") && InReach().find("result_") == std::string::npos;
}

void PlayerInStorm::WatchTheBattle() {
  if (!SceneManager::Find("4_battle")) return;
  Note("watches the battle");
  if (Sees("turn_autoAll")) Take("turn_autoAll");
  for (int wait = 0; wait < 60 && IsInBattle(); ++wait) Pass(1);
}

void PlayerInStorm::Fidget(bool isInTurns, int deeds) {
  // The way into the lobby has drawn from chance_ too; from here the draws depend on the seed
  // alone.
  chance_ = Random(seed_);
  EnterBattle(isInTurns);
  for (int wait = 0; wait < 200 && !SceneManager::Find("4_battle"); ++wait) Pass(kFrame);
  if (!SceneManager::Find("4_battle")) Fail("No battle begins. " + WhatHoldsUp());
  // Whoever agrees to retreat sees little of it.
  touched_["popup_yes"] = 100;
  for (int end = deeds_ + deeds; deeds_ < end && IsInBattle(); ++deeds_) {
    // Of ten draws, five go back, three touch twice and two touch once.
    const int drawn = chance_.Range(0, 10);
    drawn < 5 ? GoBack() : drawn < 8 ? TouchTwice() : TouchSomething();
    // The cube makes most pauses short: a draw of 0.5 waits a quarter of a second, and only one
    // near 1 comes close to two seconds.
    Pass(2 * std::pow(chance_.Value(), 3.f));
    if (Time::Scale() == 0 && !CanGoOn()) Fail("What stops the battle is hidden. " + WhatHoldsUp());
  }
}

// What the back key would press can be touched too.
bool PlayerInStorm::CanGoOn() {
  const auto canBeTouched = [] {
    const AndroidBackComponent* way = AndroidBackManager::GetInstance().Top();
    return !way || !way->GetComponent<Button>() || IsReached(way->GetObject());
  };
  // Up to twenty frames, one second, for a window that is still on its way in. The topmost entry
  // is looked up anew each time, as it may change meanwhile.
  for (int wait = 0; wait < 20 && !canBeTouched(); ++wait) Pass(kFrame);
  return canBeTouched();
}

void PlayerInStorm::SeeTheBattleThrough() {
  constexpr int kLongest = 1500;
  for (int second = 0; IsInBattle(); ++second) {
    if (second == kLongest) Fail("The battle stands still. " + WhatHoldsUp());
    // Saying no keeps the battle going. At most one of the two is touched in a round, and the
    // round then starts over, as another question may follow.
    const bool isAsked = TouchIfReached("popup_no") || TouchIfReached("tutorialSkip");
    if (isAsked) continue;
    if (Time::Scale() == 0) GoBack();
    const auto& turns = TurnBaseBattleController::Instance;
    // Otherwise a battle in turns would wait for orders that nobody gives here.
    if (turns && !turns->isAuto) TouchIfReached("turn_autoAll");
    Pass(1);
  }
}

void PlayerInStorm::LetTimePass() {
  const double hours = chance_.Range(0.1f, 9.f);
  Note("puts the game aside for " + std::to_string(hours) + " hours");
  // Stepping through nine hours at twenty frames a second would take 648,000 steps.
  Skip(TimeSpan::FromHours(hours));
  Pass(1);
}

// ---- The weather

void PlayerInStorm::BeginTheStorm() {
  Server().Brew([this](const std::string& path) { return MeetTheWeather(path); });
}

std::optional<Misbehaviour> PlayerInStorm::MeetTheWeather(const std::string& path) {
  constexpr int kSpoilt = 10;
  // The weather has its own chance, from the seed and the number of the answer. Drawn from
  // chance_, each answer would shift what the player does next.
  Random chance(seed_ << 32 ^ ++answers_);
  const auto luck = [&](int percent) { return chance.Range(0, 100) < percent; };
  // Counts are kept by the first part of the path: "shop/buy?id=3" counts for "shop".
  Answers& known = answers[path.substr(0, path.find_first_of("/?"))];
  ++known.all;
  Misbehaviour how;
  if (IsLineSlow()) {
    how.delay = 4 * std::pow(chance.Value(), 2.f);
    how.lag = 4 * std::pow(chance.Value(), 2.f);
  } else if (luck(5)) {
    how.delay = 6 * std::pow(chance.Value(), 3.f);
  }
  // Ten answers in a hundred are spoilt, and only while AreAnswersSpoilt says so. A delay drawn
  // above holds for whole and spoilt answers alike.
  if (!AreAnswersSpoilt() || !luck(kSpoilt)) {
    return how.delay > 0 ? std::optional(how) : std::nullopt;
  }
  ++known.spoilt;
  // One draw settles on one kind. The bounds are running sums and must rise: 50 in a hundred are
  // damaged, 10 cut, 7 empty, 5 nonsense, 8 get a status, 11 a refusal, and 7 and 2 the two
  // errors.
  const int kind = chance.Range(0, 100);
  if (kind < 50) {
    how.damage = chance.Next() | 1;
  } else if (kind < 60) {
    how.cut = true;
  } else if (kind < 67) {
    how.empty = true;
  } else if (kind < 72) {
    how.nonsense = true;
  } else if (kind < 80) {
    how.status = 500;
  } else if (kind < 91) {
    how.refusal = luck(90) ? -1 : -2;
  } else if (kind < 98) {
    how.error = "401";
  } else {
    how.error = "800";
  }
  LogInfo("Weather for " + path + ": " + WriteJson(how));
  return how;
}

// ---- Into the game

void PlayerInStorm::SetOff() {
  // Rage builds its seeds from the same parts; turning all the bits over keeps the two from
  // drawing the same numbers.
  chance_ = Random(~(seed_ << 32 | static_cast<uint64_t>(departures_)));
  BeginTheStorm();
  // Every fifth time to a battle.
  constexpr int kBattle = 5;
  const int departure = departures_++;
  if (departure % 8 == 1) SendWord();
  if (departure % kBattle == kBattle - 1) {
    // Departures 4, 9 and 14 go to battle, and the kind changes each time: for seed 0, departure 4
    // gives 0 and departure 9 gives 1, which is in turns.
    EnterBattle((seed_ + departure / kBattle) % 2);
    Pass(3);
    return Luck(50) ? WatchTheBattle() : void();
  }
  static const std::vector<std::string_view> ways = ShuffledWays();
  constexpr int kApart = 40;
  // Battles are taken out of the count, so that no way is skipped: departure 3 is walk 3, and
  // departure 5 is walk 4. Seeds start forty ways apart, so a player can walk forty before she
  // comes to the next one's.
  Walk(ways[(seed_ * kApart + departure - departure / kBattle) % ways.size()]);
}

void PlayerInStorm::SendWord() {
  OnServer([this](Account& account) {
    account["_notices"].Add(Json::Object(
        {{"type", "msg"}, {"title", "A bell"}, {"msg", "It rang."}, {"stamp", departures_}}));
  });
}

// The way "a > ?b > =7" touches a, touches b if it turns up, and types 7. A missing step without
// the question mark ends the walk with a note, not a failure.
void PlayerInStorm::Walk(std::string_view way) {
  Note("walks " + std::string(way));
  constexpr std::string_view kThen = " > ";
  while (!way.empty()) {
    std::string_view control = way.substr(0, way.find(kThen));
    way.remove_prefix(std::min(control.size() + kThen.size(), way.size()));
    const bool isAlwaysThere = control[0] != '?';
    if (!isAlwaysThere) control.remove_prefix(1);
    if (control[0] == '=') {
      TypeText(std::string(control.substr(1)));
      continue;
    }
    if (!Take(control) && isAlwaysThere) return Note("finds no " + std::string(control));
  }
}

bool PlayerInStorm::Take(std::string_view control) {
  // Whoever sees that the game is waiting too has more patience.
  const auto patience = [] { return UILoading::Count() > 0 ? 60 : 12; };
  // The limit is asked for anew in each round: 12 rounds are about three seconds, 60 about
  // fifteen. If loading ends in round 20, the search gives up at once.
  for (int wait = 0; wait < patience(); ++wait) {
    if (TouchIfReached(control)) return true;
    // A page's help opens by itself the first time.
    if (!TouchIfReached("help_close")) Pass(0.25f);
  }
  return false;
}

// True means that the finger met the control, not that anything came of it. The half second gives
// the game time to respond.
bool PlayerInStorm::TouchIfReached(std::string_view control) {
  const Object* object = Find(control);
  if (!object || !IsReached(*object)) return false;
  const Vec2 place = EventSystem::ScreenPlaceOf(*object);
  Touch(place, place, 0);
  Pass(0.5f);
  return true;
}

// ---- The storm

void PlayerInStorm::Rage(int deeds) {
  int sum = 0;
  for (const Deed& deed : kDeeds) sum += deed.weight;
  for (int end = deeds_ + deeds; deeds_ < end && !testing::Test::HasFailure(); ++deeds_) {
    // Deed 17 draws the same numbers however many the deeds before it used.
    chance_ = Random(seed_ << 32 | static_cast<uint64_t>(deeds_));
    // Whoever can do nothing waits.
    for (int wait = 0; wait < 40 && !Choose({}); ++wait) Pass(0.25f);
    // The weights add up to 185. A draw from 0 to 119 is the first deed; 120 leaves 0 after the
    // first and falls below zero at the second.
    int drawn = chance_.Range(0, sum);
    auto deed = kDeeds.begin();
    while ((drawn -= deed->weight) >= 0) ++deed;
    (this->*deed->act)();
    // Neither the title nor one battle is all that there is.
    away_ = LobbyMode::IsInLobby() ? 0 : away_ + 1;
    // Reached when twenty-one deeds in a row have ended outside the lobby; one that ends inside
    // sets the count back to 0.
    if (away_ > 20) ComeHome();
    const float patience = LobbyMode::IsInLobby() ? 1.f : 3.f;
    Pass(patience * std::pow(chance_.Value(), 2.f));
  }
}

// ---- The way home

bool PlayerInStorm::IsHome() const {
  // Being in the lobby is not enough: nothing may be loading, hold the back key or lie open on
  // top, and the button for setting out must be in reach and not merely exist.
  if (!LobbyMode::IsInLobby() || UILoading::Count(0) > 0 || UILoading::Count(1) > 0) return false;
  if (AndroidBackManager::GetInstance().islock() > 0 || UIViewFlow::GetTop()) return false;
  const Object* hall = Find("lobby_setOut");
  return hall && IsReached(*hall);
}

std::string PlayerInStorm::InReach() const {
  // Sorted and without repeats, so that the same controls give the same text. ComeHome recognises
  // by it a state that it has met before.
  std::set<std::string> names;
  TouchTarget::Shown().ForEach([&](const TouchTarget& target) {
    const Object& object = target.GetObject();
    if (target.IsControl() && !IsClippedAway(object) && IsReached(object)) {
      names.insert(NameOf(object));
    }
  });
  std::string all;
  for (const std::string& name : names) all += name + " ";
  return all;
}

Object* PlayerInStorm::Inwards() const {
  for (const char* button : {"relogin_ok", "portal_enter", "title_start", "download_goOn"}) {
    Object* object = Find(button);
    if (object && IsReached(*object)) return object;
  }
  return nullptr;
}

std::string PlayerInStorm::WhatHoldsUp() const {
  const Object* touched = EventSystem::ObjectAt(Painter::ScreenSize() * 0.5f);
  const UIViewFlow* top = UIViewFlow::GetTop();
  return "A finger meets " + (touched ? touched->Path() : "nothing") + ", the topmost screen is " +
         (top ? top->GetObject().Path() : "none") + ", the back key is held " +
         std::to_string(AndroidBackManager::GetInstance().islock()) + " times";
}

// Waits for five frames in a row with nothing under way. One would not do, as an answer may lead
// to the next request. The -1 becomes 0 as the loop steps on, which starts the count again.
void PlayerInStorm::AwaitAnswers() {
  for (int quiet = 0; quiet < 5; ++quiet) {
    Pass(kFrame);
    if (BesideFrame::Count() > 0) quiet = -1;
  }
}

void PlayerInStorm::ComeHome() {
  // First of all, as the way home needs answers that arrive whole.
  Server().Behave();
  Note("the sky clears");
  // Where the back key has been tried, something has to be touched.
  std::set<std::string> known;
  // Kept apart from touched_, so that controls worn out in the storm are fresh again for the way
  // home.
  std::map<std::string, int> touched;
  constexpr int kLongestWay = 600;
  // A second passes before each look, the first one included. Rounds spent on loading count as
  // steps too, so endless loading also ends in the failure below.
  for (int step = 0; Pass(1), !IsHome(); ++step) {
    if (step == kLongestWay) Fail("There is no way home. " + WhatHoldsUp());
    if (UILoading::Count() > 0) continue;
    if (Sees("portal_enter")) Find("name")->Get<InputField>()->SetText("Seasoned");
    Object* object = Inwards();
    const std::string reach = InReach();
    // A set of controls met for the first time gets the back key. If the same set is there again,
    // a control is touched, and its growing wear leads to others in later rounds. Buttons that
    // lead into the game go before both.
    if (!object && (reach.empty() || known.insert(reach).second)) {
      GoBack();
    } else if (object || (object = Choose(touched))) {
      ++touched[NameOf(*object)];
      Note("tries " + NameOf(*object));
      // What was typed in the storm may be refused.
      if (InputField* field = object->Get<InputField>()) field->SetText("Seasoned");
      const Vec2 place = EventSystem::ScreenPlaceOf(*object);
      Touch(place, place, 0);
    }
  }
}

// ---- Notes

void PlayerInStorm::Note(const std::string& deed) {
  // The number in front is the one that Rage seeds a deed with.
  lastDeeds.push_back(std::to_string(deeds_) + " " + deed);
  LogInfo("Deed " + lastDeeds.back());
  if (lastDeeds.size() > kRemembered) lastDeeds.pop_front();
}

// The start is left out and the end counts: after a touch at 10, asking from 9 until 10 gives
// true, and from 10 until 12 false.
bool PlayerInStorm::HasActed(int64_t after, int64_t until) const {
  const auto next = acted_.upper_bound(after);
  return next != acted_.end() && *next <= until;
}
