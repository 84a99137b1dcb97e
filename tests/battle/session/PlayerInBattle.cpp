/*
 * Gives an account a prepared crew, sends it from the lobby into battles and holds the test until
 * a battle, a result or the lobby stands. An ordinary battle is asked for directly, while arena
 * and boss go through routines that first fetch a map from the server; both ways meet in the
 * lobby's EnterBattleInit. The battle's settings are static in BattleDataCache: Stored reads them,
 * ReplayNext writes them and the destructor clears them. The waits for battle and result look at
 * the controller in the active scene, so the result can be awaited only once a battle stands.
 */
#include "PlayerInBattle.h"

#include <algorithm>

#include "battle/rules/BattleReplayLog.h"
#include "battle/session/BattleSettlement.h"
#include "battle/session/EventAPI.h"
#include "core/settings/ProjectConfig.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "model/ClientData.h"
#include "model/battle/BattleEnemyData.h"
#include "net/BattleReplies.h"
#include "ui/framework/screens/Ask.h"

using RBattleSystem::Client::BattleController;

namespace {
// A card that already has the level keeps its experience; one below it starts again from 20.
void Muster(Account& account, const PlayerInBattle::Crew& crew) {
  Json members = Json::Array();
  for (int id : crew.cards) {
    if (!account.Find("card", "id", id)) account.Give(Json::Object({{"id", id}, {"amount", 1}}));
    Json& card = account.Get("card", "id", id);
    // A level that the card cannot reach stops the search too.
    for (int experience = 0; account.CardLevel(card) < crew.level && experience < 1'000'000;) {
      // The steps grow with the sum, 20, 41, 63 and so on, so high levels take few rounds.
      card.Set("experience", experience += 20 + experience / 20);
    }
    members.Add(card["assetID"]);
  }
  account["team"] = Json::Array();
  for (const char* type : {"normal", "playercpu", "worldboss"}) {
    // The same crew stands in the team of each battle type used here, in place of whatever teams
    // the account had.
    account["team"].Add(Json::Object(
        {{"type", type}, {"id", 0}, {"member", members}, {"memoryCard", Json::Array()}}));
  }
  account["flags"].Add(ProjectConfig::TUTORIAL_BATTLE_GUILD_SKILL);
}

void EnterOn(const OverwriteMapResult& map, const std::string& type,
             const std::string& enemyUID = {}) {
  LobbyMode::instance->Battle().EnterBattleInit(
      {.areaID = map.areaID,
       .questID = map.questID,
       .type = type,
       .enemyUID = enemyUID,
       .sentMap = std::make_shared<OverwriteMapResult>(map)});
}

// The parameters are taken by value because the routine goes on after its caller has returned.
Routine EnterArena(std::string type, Json mapMembers) {
  co_await Ask(FailureCaptions{}, ServerAPI::GetPVPInfo, type);
  // The list is read only after the answer to GetPVPInfo; an empty one throws here.
  const std::string enemyUID = ClientData::instance().GetBattleList(type).at(0).UID;
  const auto bout = co_await AskFor<APIData::OverwriteMapResult>(
      FailureCaptions{},
      [type, enemyUID](auto cb) { return ServerAPI::EnterPVP(type, enemyUID, cb); });
  OverwriteMapResult changed = *bout.reply;
  // The map data is text holding a list. Its first record is changed and written back as a list of
  // one.
  Json map = Json::Parse(changed.mapData).At(0);
  for (const auto& [member, value] : mapMembers.Entries()) map.Set(member, value);
  changed.mapData = Json(Json::List{map}).Write();
  EnterOn(changed, type, enemyUID);
}

Routine EnterBoss(std::string type) {
  const auto boss = co_await AskFor<APIData::OverwriteMapResult>(
      FailureCaptions{}, ServerAPI::EnterPVE, type, 301, 0, false);
  EnterOn(*boss.reply, type);
}
}  // namespace

// The change runs after the mustering, so a test can undo or replace teams and flags.
PlayerInBattle::PlayerInBattle(const Crew& crew, const Change& change)
    : PlayerInLobby([&](Account& account) {
        Muster(account, crew);
        if (change) change(account);
      }) {}

// The battle record outlives the game.
PlayerInBattle::~PlayerInBattle() {
  // These values are static and would otherwise reach the next player in the same process.
  BattleDataCache::ClearSetting();
  BattleDataCache::ClearLastCache();
  BattleDataCache::noMoreAutoNext = false;
  BattleDataCache::autoContinuousCounter = 0;
}

BattleController* PlayerInBattle::Controller() {
  // Searched anew at each call, since the controller goes with its scene and a kept pointer would
  // dangle.
  for (Object* root : SceneManager::Active().Roots()) {
    if (auto* controller = root->GetInChildren<BattleController>()) return controller;
  }
  return nullptr;
}

void PlayerInBattle::SetOut(int area, int quest, const std::string& type) {
  LobbyMode::instance->Battle().EnterBattleInit({area, quest, type});
  WaitForBattle();
}

void PlayerInBattle::EnterTheArena(const std::string& type, const Json& mapMembers) {
  StartRoutine(EnterArena(type, mapMembers));
}

void PlayerInBattle::ChallengeInTheArena() {
  EnterTheArena("playercpu");
  WaitForBattle();
}

void PlayerInBattle::ChallengeTheBoss() {
  StartRoutine(EnterBoss("worldboss"));
  WaitForBattle();
}

void PlayerInBattle::WaitForBattle() {
  // The order matters, as Playback dereferences the controller. A battle that has ended does not
  // count, so this can also wait for the one that follows it.
  WaitUntil(
      [] { return Controller() && Controller()->GetBattleSystem() && !Playback().HasEnded(); },
      "battle");
}

void PlayerInBattle::FightToTheEnd() {
  for (const auto& unit : Playback().CurrentBattleStatus()->units) {
    if (unit->faction == 0 && !unit->autoImmediately.Value()) {
      Playback().UnitUseUltSkillEvent(unit->idx);
    }
  }
  for (int second = 0; !Playback().HasEnded(); ++second) {
    // Fails after 601 waits of one second, rather than hanging.
    if (second > 600) Fail("the battle does not end");
    Wait(1);
  }
}

void PlayerInBattle::Win() {
  Controller()->TriggerBattleEndWin();
  WaitForResult();
}

void PlayerInBattle::GoHome() {
  WaitForResult();
  // The battle scene may already be gone by the end of the wait.
  if (Controller()) Controller()->BackToLobby();
  WaitForLobby();
}

void PlayerInBattle::WaitForResult() {
  // The reference is taken once and turns false when the settlement is destroyed, which counts as
  // a result too.
  const Ref<BattleSettlement> settlement = Controller()->settlement;
  WaitUntil([&] { return !settlement || settlement->isEndingWhenBackLobby; }, "result");
}

void PlayerInBattle::WaitForLobby() {
  WaitUntil(LobbyMode::IsInLobby, "lobby");
  Settle();
}

std::shared_ptr<BattleLog> PlayerInBattle::Stored() {
  using Cache = BattleDataCache;
  const ClientData& account = ClientData::instance();
  // Type and team number come from the current settings, so this has to run before they are
  // cleared.
  const auto team = account.GetTeam(Cache::type(), Cache::teamID);
  auto stored = std::make_shared<BattleLog>();
  stored->type = Cache::type();
  stored->areaID = Cache::areaID;
  stored->questID = Cache::questID;
  stored->targetUID = Cache::enemyUID;
  stored->member = team->member;
  stored->memoryCard = team->memoryCard;
  stored->card = account.myCards;
  stored->item = account.myItems;
  for (const auto& [assetID, asset] : account.myAssets) stored->asset.push_back(asset);
  stored->result = BATTLE_RESULT::WIN;
  return stored;
}

void PlayerInBattle::ReplayNext(std::shared_ptr<BattleLog> stored) {
  // Clearing comes first, so that it cannot wipe the two values set below. The battle itself still
  // has to be entered.
  BattleDataCache::ClearSetting();
  BattleDataCache::battleMode = BATTLE_MODE::REPLAY;
  BattleDataCache::replayRawData = std::move(stored);
}

int PlayerInBattle::TimesAsked(const std::string& function) {
  // Counts from the start of this player's server, so a test with several battles has to compare
  // with an earlier count.
  return static_cast<int>(std::ranges::count(Server().Asked(), function));
}
