/*
 * Sets up a battle when the controller starts, then hands control to the derived class's battle,
 * to the lobby or to its replay exit. Playing the music reads the prepared map, so it must wait
 * until the set-up has succeeded.
 */
#include "battle/session/BattleControllerBase.h"

#include "battle/rules/BattleDataCache.h"
#include "battle/session/BattleSettlement.h"
#include "battle/session/ReplayCheck.h"
#include "core/files/FileManager.h"
#include "core/settings/ProjectConfig.h"
#include "engine/device/StayAwake.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "ui/display/audio/MusicManager.h"

REGISTER_COMPONENT(BattleControllerBase);

BattleControllerBase::BattleControllerBase() = default;
BattleControllerBase::~BattleControllerBase() = default;

void BattleControllerBase::started() {
  awake_ = std::make_unique<StayAwake>();
  switch (setup_.Prepare()) {
    case BattleSetup::Outcome::Ready:
      return StartBattle();
    case BattleSetup::Outcome::CannotStart:
      return BackToLobby();
    case BattleSetup::Outcome::StoryOnly:
      // Without a battle there is nothing to compare, so an empty problem goes with the success
      // reported next.
      ReplayCheckPort::Current().setCheckProblem({});
      return ExitReplay(true);
    case BattleSetup::Outcome::Damaged:
      return ExitReplay(false);
  }
}

void BattleControllerBase::PlayBGM() const {
  if (BattleDataCache::isLobbyMode) return;
  auto clip = setup_.map->bgm.empty() ? nullptr : FileManager::LoadBGM(setup_.map->bgm);
  // An empty name and a load that yields null both end at the default track.
  MusicManager::play(clip ? clip : FileManager::LoadBGM(ProjectConfig::BATTLE_DEFAULT_BGM), 1, 0);
}

void BattleControllerBase::BackToLobby() { settlement->BackToLobby(); }
