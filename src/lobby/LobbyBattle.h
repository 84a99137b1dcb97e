// The lobby's way into a battle. It asks the server, and then either leaves for the battle scene or
// plays a quest that is only a story right here and reports it as won.
#pragma once

#include <functional>
#include <memory>

#include "battle/rules/BattleDataCache.h"
#include "core/scenes/MySceneManager.h"
#include "engine/objects/ComponentType.h"

struct BattleMapInformation;
struct Outcome;

class LobbyBattle : public Component {
 public:
  using Action = std::function<void()>;

  // Every battle that the player prepares begins here. `cb` follows a quest that is only a story,
  // and `recoverPointCB` the purchase of missing points. Nothing happens while another one begins.
  void EnterBattleInit(BattlePlan plan, Action cb = {}, Action recoverPointCB = {});
  void EnterBattleGoBattleScene();
  // Reports the present quest as won, until the server has answered.
  Routine EnterBattlePureStory(std::shared_ptr<const BattleMapInformation> quest);
  // Waits for the end of a tutorial.
  void LeaveLobby(MySceneManager::Type goWhere, Action leaveLobbyCallBack = {});

  // From LeaveLobby until the scene begins to change; no battle is entered meanwhile.
  bool isLeavingLobby = false;
  MySceneManager::Type prepareToLeaveLobby = MySceneManager::Type::NONE;

  // Whoever was still waiting to set out does so no more.
  void destroyed() override { BattleDataCache::isEnteringBattle = false; }

 private:
  Routine SetOut(BattlePlan plan, Action cb, Action recoverPointCB);
  Routine Refuse(Outcome entry);
  void BeginStoryQuest(std::shared_ptr<const BattleMapInformation> quest);
  Routine Leave(MySceneManager::Type goWhere, Action leaveLobbyCallBack);

  // From setting out until the battle has begun.
  std::unique_ptr<BattleHold> hold_;
  Action btRecoverPointCB;

  FIELDS(LobbyBattle, Component)
};
