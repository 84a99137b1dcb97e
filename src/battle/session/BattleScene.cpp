/*
 * Chooses and opens the battle's template once, when the scene component is created. The choice
 * rests on the map named in the shared BattleDataCache, or in replay mode on the one named by the
 * stored battle, whose map override goes into the cache before the map is looked up.
 */
#include "battle/session/BattleScene.h"

#include <exception>

#include "battle/rules/BattleReplayLog.h"
#include "core/files/FileManager.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "masterdata/quests/BattleMapData.h"
#include "net/Ports.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(BattleScene);

namespace {
using Cache = BattleDataCache;

const FillPort<NetPorts> filled([](NetPorts& ports) {
  ports.isInBattle = [] { return SceneManager::Find("4_battle") != nullptr; };
});

// The server may have sent a map of its own for it.
void TakeMapOf(const BattleLog& stored) {
  try {
    const auto log = BattleReplayLog::Unpack(stored.battleReplayLog);
    Cache::isOverwriteRes = log->isOverwriteRes;
    Cache::overwriteRes = log->overwriteRes;
  } catch (const std::exception&) {
    // Either battle's set-up reports the damage.
  }
}

bool IsNextInTurns() {
  const BattleLog* stored = Cache::replayMode() ? Cache::replayRawData.get() : nullptr;
  if (stored) TakeMapOf(*stored);
  const auto map = BattleMapData::GetInstance().GetDataInfo(
      stored ? stored->areaID : Cache::areaID, stored ? stored->questID : Cache::questID);
  // A map that cannot be found counts as one for the lane.
  return map && BattleScene::IsFoughtInTurns(*map);
}
}  // namespace

bool BattleScene::IsFoughtInTurns(const BattleMapInformation& map) {
  return map.IsGvGBattle() || !map.script.empty();
}

void BattleScene::created() {
  UIPopUp_::InitUIPopUp(nullptr, dialog.Get());
  FileManager::Path battle = FileManager::AnalysisPath(turnBattle);
  // The map alone is not enough: without a turn template to open, even a scripted map falls back
  // to the lane's.
  if (!IsNextInTurns() || !FileManager::HasUI(battle.package, battle.asset)) {
    battle = FileManager::AnalysisPath(laneBattle);
  }
  FileManager::OpenUI(battle.package, battle.asset, &GetObject());
}
